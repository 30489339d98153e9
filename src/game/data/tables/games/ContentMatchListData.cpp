/*
 * Fills a content's match row from its three columns in order.
 */
#include "game/data/tables/games/ContentMatchListData.h"

#include "game/data/tables/StringArrayStream.h"

void ContentMatchListData::Load(StringArrayStream& columns) { columns.Read(id_, contentId_, list_); }
