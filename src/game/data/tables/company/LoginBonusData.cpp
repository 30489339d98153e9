/*
 * Reads a login bonus row, which is just id and name.
 */
#include "game/data/tables/company/LoginBonusData.h"

#include "game/data/tables/StringArrayStream.h"

void LoginBonusData::Load(StringArrayStream& columns) { columns.Read(id_, name_); }
