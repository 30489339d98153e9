/*
 * Draws the box for one group of fans: a frame, and once the group has been found, its figure with
 * the level centred below. Everything is placed relative to the box's corner, and the picture
 * comes from one of two tables, depending on where the fans live.
 */
#include "game/subforms/widgets/FanBox.h"

#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/AreaData.h"
#include "game/data/tables/people/StaffData.h"
#include "game/model/company/Fan.h"
#include "game/subforms/Screen.h"
#include "resources/ResCom.h"
#include "resources/ResHuman.h"

namespace {

/// In the set of people.
int GetFanPicture(const Fan& fan) {
  const DataManager& tables = *DataManager::GetInstance();
  if (fan.IsOverseas()) return tables.areaData_[fan.areaDataId_]->charaImgIds_[fan.gender_];
  // Each age has two neighbouring rows, the higher one for gender 0: age 1 gives row 3 for gender
  // 0 and row 2 for gender 1.
  return tables.staffData_[fan.age_ * 2 - fan.gender_ + 1]->img_;
}

void DrawFanLevel(Graphics& g, int centerX, int y, const Fan& fan) {
  constexpr int LV_FRAME = 12, GAP = 3;
  ResourceManager& common = *AppData::GetInstance()->resCom_;
  // Must measure the same sprite or digits that are drawn below, or label and value drift off
  // centre.
  const int valueW = fan.IsLvMax() ? common.seb[RESCOM_SEB_MAX00]->GetSprite(0, 0).W
                                   : AppData::NumImageWidth(fan.GetLv(), RESCOM_SEB_NUM_MINI);
  const int width = common.seb[RESCOM_SEB_NUM_MINI]->GetSprite(LV_FRAME, 0).W + GAP + valueW;
  const int left = centerX - width / 2;
  common.DrawSeb(g, left, y, RESCOM_SEB_NUM_MINI, LV_FRAME);
  if (fan.IsLvMax()) {
    common.DrawSebAnchor(g, left + width, y, RESCOM_SEB_MAX00, Graphics::ANCHOR_RIGHT);
  } else {
    AppData::DrawNumImage(g, fan.GetLv(), RESCOM_SEB_NUM_MINI, left + width, y, Graphics::ANCHOR_RIGHT);
  }
}

}  // namespace

void DrawFanBox(Graphics& g, int x, int y, Fan& fan) {
  const AppData& world = *AppData::GetInstance();
  world.resCom_->DrawSeb(g, x, y, RESCOM_SEB_CHARA_BOX, fan.IsFind() ? 1 : 0);
  // An unfound group shows only the box, so neither its picture nor its level is given away.
  if (!fan.IsFind()) return;
  const ResourceManager& people = *world.resHuman_;
  AppData::DrawSeb(g, x + 22, y + 34, people.seb[RESHUMAN_SEB_WAIT_RIGHT], people.img[GetFanPicture(fan)], 0);
  DrawFanLevel(g, x + 22, y + 40, fan);
}
