/*
 * Fills a row from its columns: id, method, then list.
 */
#include "game/data/tables/games/MethodMatchListData.h"

#include "game/data/tables/StringArrayStream.h"

void MethodMatchListData::Load(StringArrayStream& columns) { columns.Read(id_, methodId_, list_); }
