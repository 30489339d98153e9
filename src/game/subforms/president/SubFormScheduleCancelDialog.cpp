/*
 * Shows the name and cost of the activity in a slot and asks whether to cancel it. The activity is
 * looked up once, when the form starts. The form changes nothing itself: it passes the answer to
 * Pop, and acting on it is left to the form that opened it.
 */
#include "game/data/tables/people/ScheduleData.h"
#include "game/model/company/Player.h"
#include "game/subforms/Screen.h"
#include "game/subforms/SubForm.h"
#include "game/subforms/president/ScheduleSubForm.h"
#include "game/subforms/widgets/DialogBase.h"

/// Asks whether an activity of the president shall be given up. The result is the answer.
class SubFormScheduleCancelDialog final : public SubForm {
 public:
  explicit SubFormScheduleCancelDialog(int slot) : SubForm(TYPE_SCHEDULE_CANCEL_DIALOG), slot_(slot) {}

  bool Finish() override {
    window_.Dispose();
    return SubForm::Finish();
  }

 private:
  static constexpr int SCHEDULE_CANCEL_DIALOG_WIDTH = 212, SCHEDULE_CANCEL_DIALOG_HEIGHT = 133;

  void InitMode() override {
    // No is marked at first, so a hasty press gives nothing up.
    select_ = AppData::NO;
    // May be null, in which case DrawMode shows only the window.
    schedule_ = apdat_->player_->GetSchedule(slot_);
    window_.title_ = LT("スケジュールのキャンセル");
    // `select_` is both the marked button and the result, so the order of the labels must match
    // the AppData answers.
    window_.SetButtons(LT("はい\tいいえ"));
    window_.InitDialogBase(SCHEDULE_CANCEL_DIALOG_WIDTH, SCHEDULE_CANCEL_DIALOG_HEIGHT);
  }

  void UpdateMode() override {
    window_.UpdateDialogBase(frame_, select_);
    // Keys are ignored until the window is fully open.
    if (!window_.IsOpen()) return;
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
      Pop(select_);
    } else if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU) || AppData::IsPushSoftLabel(AppData::SOFT_DEBUG)) {
      // Leaving counts as no, whichever button is marked.
      Pop(AppData::NO);
    }
  }

  void DrawMode(Graphics& g) override {
    window_.DrawDialogBase(g, select_);
    if (!window_.IsOpen() || !schedule_) return;
    g.SetColor(AppData::DEF_COLOR_WHITE);
    g.DrawStringBold(LT(schedule_->name_), 106, 34, AppData::Rgb(0, 6, 47), Graphics::ANCHOR_CENTER);
    g.DrawString(LT("費用"), 61, 52, Graphics::ANCHOR_LEFT, AppData::DEF_COLOR_BLACK);
    ScheduleSubForm::DrawScheduleCost(g, *schedule_, 151, 52, false);
    g.SetColor(AppData::DEF_COLOR_BLACK);
    Lib::DrawString2(g, LT("キャンセルしますか?\n(費用は戻りません)"), 7, 54, 201, 71,
                     Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE, 5);
  }

  const int slot_;
  const ScheduleData* schedule_ = nullptr;
  DialogBase window_;
};

Ref<SubForm> SubFormFactories::CreateScheduleCancelDialog(int scheduleIndex) {
  return New<SubFormScheduleCancelDialog>(scheduleIndex);
}
