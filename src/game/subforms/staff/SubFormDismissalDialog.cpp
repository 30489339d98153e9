/*
 * Shows the member with a yes or no question and hands the answer back through Pop. Nothing about
 * the member changes here; acting on the answer is left to whoever receives the result.
 */
#include "framework/runtime/text/StringUtil.h"
#include "game/data/tables/people/StaffData.h"
#include "game/model/staff/Staff.h"
#include "game/subforms/Screen.h"
#include "game/subforms/widgets/DialogBase.h"
#include "resources/ResCom.h"
#include "resources/ResHuman.h"

/// Asks whether to part with a member. The result is the button.
class SubFormDismissalDialog final : public SubForm {
 public:
  explicit SubFormDismissalDialog(Ref<Staff> staff) : SubForm(TYPE_DISMISSAL_DIALOG), staff_(std::move(staff)) {}

 private:
  static constexpr int WIDTH = 212, HEIGHT = 113;

  void InitMode() override { InitDismissalDialog(); }
  void UpdateMode() override { UpdateDismissalDialog(); }
  void DrawMode(Graphics& g) override { DrawDismissalDialog(g); }

  void InitDismissalDialog() {
    // The order of the labels is the order of the results: select_ is the index of the marked
    // button and also the value popped. Swapping the two labels would turn the answer round.
    selectButtons_ = StringUtil::Split(LT("はい\tいいえ"), "\t");
    // No is marked at first, so a hasty press parts with nobody.
    select_ = AppData::NO;
  }

  void UpdateDismissalDialog() {
    CommonSeb(RESCOM_SEB_FINGER).Frame();
    StepDialogButtons(select_, selectButtons_.Length());
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
      Pop(select_);
    } else if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) {
      // Going back counts as no, whichever button is marked.
      Pop(AppData::NO);
    }
  }

  void DrawDismissalDialog(Graphics& g) const {
    AppData::DrawWindow(g, LT("メッセージ"), WIDTH, HEIGHT);
    AppData::DrawBox(g, 7, 22, 201, 71);
    Staff::DrawStaff(g, WIDTH / 2, 49, RESHUMAN_SEB_WAIT_RIGHT, staff_->staffData_->id_);
    g.SetColor(AppData::DEF_COLOR_BLACK);
    Lib::DrawString2(g, LT("<0>さんと\nお別れしますか", staff_->GetFullName()), 7, 54, 201, 30,
                     Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE, 5);
    DrawDialogButtons(g, selectButtons_, select_, WIDTH / 2, 97);
  }

  const Ref<Staff> staff_;
  Array<std::string> selectButtons_;
};

Ref<SubForm> SubFormFactories::CreateDismissalDialog(const Ref<Staff>& staff) {
  return New<SubFormDismissalDialog>(staff);
}
