/*
 * Sets up a crowd of waiting figures and makes it cheer. StartCheering has to come before
 * VaryCheering, which takes any figure without a downward cheering animation for one that faces
 * right.
 */
#include "game/subforms/bonus/Cheering.h"

#include "framework/resources/ResourceManager.h"
#include "framework/resources/sprites/Seb.h"
#include "game/model/staff/Staff.h"
#include "game/screens/AppData.h"
#include "resources/ResHuman.h"

Figures GatherCrowd(Room* room) {
  constexpr int ROWS = 3, COLUMNS = 8, GROUP_COLUMNS = 4;
  Figures crowd;
  for (int i = 0; i < ROWS * COLUMNS; ++i) {
    const bool isLeft = i % COLUMNS < GROUP_COLUMNS;
    AddRandomFigure(crowd, room, 0, 0, isLeft ? RESHUMAN_SEB_WAIT_RIGHT : RESHUMAN_SEB_WAIT_DOWN);
  }
  for (int i = 0; i < crowd.Length(); ++i) {
    const int row = i / COLUMNS, column = i % COLUMNS;
    const int shiftX = AppData::Random(-5, 5);
    const int shiftY = AppData::Random(-3, 3);
    // Without the random shift, row 1 and column 5 give x 10 + 100 + 78 = 188 and y 69; the 78 is
    // the gap between the groups.
    crowd[i]->SetPos(10 + 20 * column + 78 * (column / GROUP_COLUMNS) + shiftX, 63 + 6 * row + shiftY);
  }
  for (const Ref<Staff>& figure : crowd) {
    // Different starting frames keep the figures from moving in step, and spread out the draws in
    // VaryCheering.
    figure->sebFrame_ = AppData::Random(AppData::GetInstance()->resHuman_->seb[figure->sebId_]->GetMaxFrame());
  }
  return crowd;
}

void StartCheering(const Figures& figures) {
  for (const Ref<Staff>& figure : figures) {
    const bool facesDown = figure->sebId_ == RESHUMAN_SEB_WAIT_DOWN;
    figure->sebId_ = facesDown ? RESHUMAN_SEB_BANZAI_SIMPLE_DOWN : RESHUMAN_SEB_BANZAI_SIMPLE_RIGHT;
  }
}

void VaryCheering(const Figures& figures, int chance) {
  for (const Ref<Staff>& figure : figures) {
    // Changing only at frame 0 avoids cutting a movement short.
    if (figure->sebFrame_ != 0) continue;
    const int draw = AppData::Random(101);
    int& seb = figure->sebId_;
    const bool facesDown = seb == RESHUMAN_SEB_BANZAI_SIMPLE_DOWN || seb == RESHUMAN_SEB_BANZAI_DOWN;
    if (draw <= chance) {
      seb = facesDown ? RESHUMAN_SEB_BANZAI_DOWN : RESHUMAN_SEB_BANZAI_RIGHT;
    } else {
      seb = facesDown ? RESHUMAN_SEB_BANZAI_SIMPLE_DOWN : RESHUMAN_SEB_BANZAI_SIMPLE_RIGHT;
    }
  }
}
