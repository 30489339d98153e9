/*
 * Loads an exhibition booth's row and draws its icon, with the booth's rank choosing the cell of
 * the shared icon image.
 */
#include "game/data/tables/games/GameFestData.h"

#include "game/data/tables/RowSupport.h"
#include "game/data/tables/StringArrayStream.h"
#include "resources/ResCom.h"

void GameFestData::Load(StringArrayStream& columns) {
  columns.Read(id_, name_, rank_, cost_, currency_, guests_, helperRates_);
}

void GameFestData::DrawIcon(Graphics& g, int x, int y) const {
  rows::DrawCell(g, RESCOM_IMG_ICON_GAME_FEST, rank_, 0, ICON_WIDTH, x, y);
}
