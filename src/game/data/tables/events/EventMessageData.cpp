/*
 * Fills an event message row from its three columns in order.
 */
#include "game/data/tables/events/EventMessageData.h"

#include "game/data/tables/StringArrayStream.h"

void EventMessageData::Load(StringArrayStream& columns) { columns.Read(id_, type_, text_); }
