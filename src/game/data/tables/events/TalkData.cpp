/*
 * Fills a talk row from its three columns in order.
 */
#include "game/data/tables/events/TalkData.h"

#include "game/data/tables/StringArrayStream.h"

void TalkData::Load(StringArrayStream& columns) { columns.Read(id_, charIndex_, strDat_); }
