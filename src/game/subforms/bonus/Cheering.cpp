#include "game/subforms/bonus/Cheering.h"

#include "game/data/AppData.h"
#include "game/model/staff/Staff.h"
#include "resources/ResHuman.h"

void StartCheering(const Figures& figures) {
  for (const Ref<Staff>& figure : figures) {
    const bool facesDown = figure->sebId_ == RESHUMAN_SEB_WAIT_DOWN;
    figure->sebId_ = facesDown ? RESHUMAN_SEB_BANZAI_SIMPLE_DOWN : RESHUMAN_SEB_BANZAI_SIMPLE_RIGHT;
  }
}

void VaryCheering(const Figures& figures, int chance) {
  for (const Ref<Staff>& figure : figures) {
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
