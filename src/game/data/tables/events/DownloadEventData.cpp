/*
 * Fills a download milestone from its row, in column order.
 */
#include "game/data/tables/events/DownloadEventData.h"

#include "game/data/tables/StringArrayStream.h"

void DownloadEventData::Load(StringArrayStream& columns) {
  columns.Read(id_, downloads, text_, iconU_, iconV_, shareText_);
}
