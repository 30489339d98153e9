/*
 * Plays a fixed timeline on `frame_`: the background comes in tile by tile, the parameter rows
 * drop in one after another, and their bonuses count up. Once it has run out, a press closes the
 * form. Nothing here changes the member; the bonus is only split off from the finished value for
 * display.
 */
#include "game/data/tables/people/JobData.h"
#include "game/model/staff/Staff.h"
#include "game/subforms/Screen.h"
#include "game/subforms/SubForm.h"
#include "game/subforms/widgets/StaffCards.h"
#include "resources/ResCom.h"

/// Shows the bonus that a member gets at the last level of a job: the panel, then the rows, then their bonuses.
class SubFormStaffLevelMax final : public SubForm {
 public:
  explicit SubFormStaffLevelMax(Ref<Staff> staff) : SubForm(TYPE_STAFF_LEVEL_MAX), staff_(std::move(staff)) {}

 private:
  static constexpr int STAFF_LEVEL_MAX_FORM_W = 232, STAFF_LEVEL_MAX_FORM_H = 168;
  // In `frame_`
  static constexpr int ROWS_START = 31, BONUSES_START = ROWS_START + 60, LAST_FRAME = BONUSES_START + 60;
  // Shifts both the rows and their bonuses: row 2 appears after frame 51 and its bonus counts from
  // frame 111.
  static constexpr int ROW_DELAY = 10;

  void InitMode() override { InitStaffLevelMax(); }
  void UpdateMode() override { UpdateStaffLevelMax(); }
  void DrawMode(Graphics& g) override { DrawStaffLevelMax(g); }

  void InitStaffLevelMax() {
    CreateOffScreen(STAFF_LEVEL_MAX_FORM_W, STAFF_LEVEL_MAX_FORM_H);
    // Rendered once in advance, so that DrawTiles can cut its pieces from a finished picture.
    Offscreen::Render(imgOffScreen_, [](Graphics& g, Offscreen&) {
      DrawStaffLevelMaxBg(g);
      return true;
    });
  }

  void UpdateStaffLevelMax() {
    // The frame is tested first, so a press during the animation is not taken here.
    if (frame_ > LAST_FRAME && TakeNextPress()) Pop();
  }

  void DrawStaffLevelMax(Graphics& g) const {
    AppData::SetOffsetPosCenter(g, STAFF_LEVEL_MAX_FORM_W, STAFF_LEVEL_MAX_FORM_H);
    if (frame_ < ROWS_START) return DrawTiles(g);
    DrawStaffLevelMaxBg(g);
    for (int param = 0; param < Staff::PARAM_END; ++param) DrawRow(g, param, 58 + 19 * param);
    if (frame_ < LAST_FRAME) return;
    DrawNextMark(g, 221, 160, RESCOM_SEB_PUSHBLINK_2);
    GameView::AddTouch(GameView::ID_DLGCMD);
  }

  static void DrawStaffLevelMaxBg(Graphics& g) {
    Lib::FillGradationRect3(g, 0, 0, STAFF_LEVEL_MAX_FORM_W, STAFF_LEVEL_MAX_FORM_H, Lib::WHITE,
                            AppData::Rgb(61, 115, 18), AppData::Rgb(97, 202, 65), AppData::Rgb(63, 154, 32));
    Lib::FillGradationRectV(g, 2, 7, 228, 42, AppData::Rgb(52, 121, 35), AppData::Rgb(49, 112, 31), 2);
    g.SetColor(AppData::DEF_COLOR_WHITE);
    Lib::DrawString2(g, LT("レベルが最大になりました!\n基礎ﾊﾟﾗﾒｰﾀにﾎﾞｰﾅｽ GET"), 2, 7, 228, 42,
                     Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE, 7);
  }

  // They come in diagonally, each one faint at first.
  void DrawTiles(Graphics& g) const {
    constexpr int TILE_W = 29, TILE_H = 28, FAINT_FRAMES = 3, FAINT = 85;
    const RenderModeGuard mode(g);
    // The tiles fit the form exactly, in 6 rows of 8. The last one starts at frame 2 * (5 + 7) =
    // 24 and is solid from 27, before the rows begin at 31.
    for (int row = 0; row < STAFF_LEVEL_MAX_FORM_H / TILE_H; ++row) {
      for (int column = 0; column < STAFF_LEVEL_MAX_FORM_W / TILE_W; ++column) {
        const int age = frame_ - 2 * (row + column), x = TILE_W * column, y = TILE_H * row;
        if (age < 0) continue;
        age < FAINT_FRAMES ? Lib::SetAlpha(g, FAINT) : Lib::ClearAlpha(g);
        g.DrawImage(imgOffScreen_, x, y, x, y, TILE_W, TILE_H);
      }
    }
  }

  void DrawRow(Graphics& g, int param, int y) const {
    constexpr int DROP_FRAMES = 5, COUNT_FRAMES = 10;
    const int age = frame_ - ROWS_START - ROW_DELAY * param;
    if (age <= 0) return;
    const int bonus = staff_->GetJob()->GetMasterLvBonusParam(param);
    const RenderModeGuard mode(g);
    Lib::SetAlpha(g, Graph::Easing(0, 255, DROP_FRAMES, age, 80));
    y += Graph::Easing(-15, 0, DROP_FRAMES, age, 80);
    DrawStaffParamLabel(g, param, 38, y);
    // Shows the value without the bonus, so that this number and the counted one add up to the
    // member's present value.
    AppData::DrawNumImage(g, staff_->GetParam(param) - bonus, RESCOM_SEB_NUM_BLUE, 127, y, Graphics::ANCHOR_RIGHT);

    const int counted = Graph::Easing(0, bonus, COUNT_FRAMES, frame_ - BONUSES_START - ROW_DELAY * param, 80);
    // Hides the bonus until its turn comes, and a bonus of 0 for good, so no "+0" appears.
    if (counted <= 0) return;
    AppData::DrawNumImage(g, "+" + std::to_string(counted), RESCOM_SEB_NUM_YELLOW_2, 193, y, Graphics::ANCHOR_RIGHT);
  }

  const Ref<Staff> staff_;
};

Ref<SubForm> SubFormFactories::CreateStaffLevelMax(const Ref<Staff>& staff) { return New<SubFormStaffLevelMax>(staff); }
