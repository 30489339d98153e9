/*
 * Shows one management event in a small window that opens over the first few frames. The name and
 * success rate stand at the top, the spinning leader with a speech bubble in the middle and two
 * entries below. The event comes in through the constructor and is only read here. The inherited
 * frame_ drives the opening and the animation, and the back key pops the screen.
 */
#include "game/data/tables/events/ManagementEventData.h"
#include "game/subforms/Screen.h"
#include "game/subforms/SubForm.h"
#include "game/subforms/widgets/Figures.h"
#include "resources/ResCom.h"
#include "resources/ResHuman.h"

/// One management event. The game can't hold it: the buttons have no effect.
class SubFormManagementEventMenu final : public SubForm {
 public:
  explicit SubFormManagementEventMenu(ManagementEventData* event)
      : SubForm(TYPE_MANAGEMENT_EVENT_MENU), managementEvent_(event) {}

 private:
  void UpdateMode() override {
    wipeRatio_ = Graph::Easing(0, 100, 3, frame_, 80);
    if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) Pop();
  }

  void DrawMode(Graphics& g) override {
    AppData::DrawMiniWindow(g, 228, 205, wipeRatio_);
    // DrawMiniWindow() leaves a clip in force for the contents; this removes it however the method
    // is left.
    const Finally endWindow([&] { g.PopClip(); });
    DrawHeader(g);
    Lib::DrawRepeatImageW(g, apdat_->resCom_->img[RESCOM_IMG_OFFICE_BACK00], 3, 61, 222);
    DrawSpinningLeader(g, 114, 130);
    g.SetColor(107, 155, 182);
    // The bubble bobs by one pixel every ten frames: y is 101 for frames 0 to 9 and 102 for 10 to
    // 19.
    AppData::DrawFukidashiStr(g, LT("がんばるぞ"), 105, 101 + frame_ / 10 % 2);
    DrawEntry(g, "助っ人を投入", 142);
    DrawEntry(g, "イベント開始", 171);
  }

  void DrawHeader(Graphics& g) const {
    constexpr int Y = 32, LEFT = Graphics::ANCHOR_LEFT | Graphics::ANCHOR_MIDDLE;
    Lib::FillBox2(g, 10, 8, 207, 49, AppData::Rgb(149, 163, 251), AppData::Rgb(25, 55, 247));
    g.SetColor(227, 247, 254);
    g.DrawText(managementEvent_->name_, 27, Y, 128, LEFT);
    g.DrawText(LT(Jp() ? "成功" : "成功確率"), 159, Y, 27, LEFT);
    g.DrawString(LT("<0>%", managementEvent_->successRate_), 206, Y, Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_MIDDLE);
  }

  void DrawSpinningLeader(Graphics& g, float x, float y) const {
    constexpr int DEGREES_PER_FRAME = 10;
    const LinearFilterGuard smooth(g, true);
    // A full turn takes 36 frames; frame 40 gives 400 % 360 = 40 degrees.
    const MatrixGuard spin(g, Matrix::Rotate(frame_ * DEGREES_PER_FRAME % 360));
    const LocalCoordinationGuard pivot(g, x, y);
    DrawLeaderAtDesk(g, ToInt(x) - 9, ToInt(y) - 6, RESHUMAN_SEB_TYPING_UP, frame_);
  }

  void DrawEntry(Graphics& g, std::string_view caption, int y) const {
    g.DrawImage(apdat_->resCom_->img[RESCOM_IMG_MENU_BUTTON], 29, y);
    // The caption sits in the middle of the 168 by 26 touch area: 29 + 84 = 113 and y + 13.
    g.DrawString(LT(caption), 113, y + 13, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE, AppData::DEF_COLOR_WHITE);
    GameView::AddTouch(g, GameView::ID_LIST, 29, y, 168, 26, GameView::VALUE_SELECT);
  }

  ManagementEventData* const managementEvent_;
};

Ref<SubForm> SubFormFactories::CreateManagementEventMenu(ManagementEventData* data) {
  return New<SubFormManagementEventMenu>(data);
}
