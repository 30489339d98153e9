/*
 * Fills a news row from its three columns in order.
 */
#include "game/data/tables/events/NewsData.h"

#include "game/data/tables/StringArrayStream.h"

void NewsData::Load(StringArrayStream& columns) { columns.Read(id_, headline_, text_); }
