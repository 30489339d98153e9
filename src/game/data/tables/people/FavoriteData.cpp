/*
 * Fills a row; the order of the arguments is the column order.
 */
#include "game/data/tables/people/FavoriteData.h"

#include "game/data/tables/StringArrayStream.h"

void FavoriteData::Load(StringArrayStream& columns) { columns.Read(id_, name_, type_, fitItem_); }
