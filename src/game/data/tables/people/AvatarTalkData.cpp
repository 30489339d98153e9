/*
 * Fills a talk topic from its table row, column by column.
 */
#include "game/data/tables/people/AvatarTalkData.h"

#include "game/data/tables/StringArrayStream.h"

void AvatarTalkData::Load(StringArrayStream& columns) { columns.Read(id_, name_, profileType_, strDat_); }
