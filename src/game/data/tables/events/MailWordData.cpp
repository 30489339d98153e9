/*
 * Fills a mail word row from its five columns in order.
 */
#include "game/data/tables/events/MailWordData.h"

#include "game/data/tables/StringArrayStream.h"

void MailWordData::Load(StringArrayStream& columns) {
  columns.Read(id_, group_, word_, display_, sortId_);
}
