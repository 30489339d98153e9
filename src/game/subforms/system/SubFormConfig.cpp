/*
 * Lets the player change the drawing quality and two volumes. UpdateConfig moves the selected row
 * and steps its value by key, while the Draw methods also register touch areas that select a row
 * or set a value directly. Values aren't stored here: they are read and written through the touch
 * value kinds in SETTINGS, apart from the quality, which GetValue reads from AppData. The back key
 * ends in SaveAndLeave.
 */
#include "game/screens/toolkit/DirectionKeys.h"
#include "game/subforms/Screen.h"
#include "resources/ResCom.h"

/// Screen quality and volumes. A change takes effect at once. The volumes are saved on leaving, the quality with the
/// company.
class SubFormConfig final : public SubForm {
 public:
  SubFormConfig() : SubForm(TYPE_CONFIG) {}

 private:
  /// Values of `select_`.
  enum Row : int { CONFIG_QUALITY, CONFIG_BGM, CONFIG_SE, CONFIG_END };
  struct Setting {
    const char* name;
    int valueKind;  // the touch value through which it is read and written
    int valuesNum;
  };
  // Indexed by Row, so the order must match that enum. A value runs from 0 to valuesNum - 1, which
  // makes the volumes 0 to 5.
  static constexpr std::array<Setting, CONFIG_END> SETTINGS{{
      {"画面", GameView::VALUE_QUALITY, 2},
      {"BGM", GameView::VALUE_BGM_VOLUME, 6},
      {"効果音", GameView::VALUE_SE_VOLUME, 6},
  }};
  // Indexed by the quality that GetValue returns: 0 for drawing, 1 for speed.
  static constexpr std::array QUALITY_NAMES{"描画優先", "速度優先"};
  static constexpr int BOB_FRAMES = 40;
  static constexpr int ROW_H = 24, BAR_H = 14, BAR_COLOR = AppData::Rgb(159, 189, 255);
  static constexpr int CONTROLS_X = 50, TO_THE_EDGE = 240;

  void UpdateMode() override { UpdateConfig(); }
  void DrawMode(Graphics& g) override { DrawConfig(g); }

  int GetValue(int row) {
    // A new game may begin with a third quality, which draws everything as the first does.
    if (row == CONFIG_QUALITY) return AppData::IsDrawingPriority() ? 0 : 1;
    return GetTouchValue(SETTINGS[row].valueKind, 0);
  }

  void UpdateConfig() {
    frame_ = (frame_ + 1) % BOB_FRAMES;
    StepSelection(*canvas_, select_, CONFIG_END, Canvas::KEY_UP, Canvas::KEY_DOWN);

    const Setting& setting = SETTINGS.at(select_);
    const int oldValue = GetValue(select_);
    int value = oldValue;
    // Adding valuesNum - 1 steps back without going below zero: of 6 values, 0 becomes (0 + 5) % 6
    // = 5. To the right, 5 wraps to 0.
    if (canvas_->CheckKeyRepeat(Canvas::KEY_LEFT)) value = (value + setting.valuesNum - 1) % setting.valuesNum;
    if (canvas_->CheckKeyRepeat(Canvas::KEY_RIGHT)) value = (value + 1) % setting.valuesNum;
    // Written just on a real change, so an idle frame doesn't set the value again.
    if (value != oldValue) SetTouchValue(setting.valueKind, value);

    if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) SaveAndLeave();
  }

  // A failed save is logged and the screen closes all the same, so the player isn't held here by a
  // storage error.
  void SaveAndLeave() {
    try {
      apdat_->SaveSystem();
    } catch (const std::exception& failure) {
      Log::Info("settings", failure);
    }
    Pop();
  }

  void DrawConfig(Graphics& g) {
    AppData::DrawWindow(g, LT("設定"), 224, 156);
    AppData::DrawBox(g, 10, 24, 205, 120);
    for (int row = 0; row < CONFIG_END; ++row) {
      const int y = 34 + ROW_H * row;
      DrawName(g, row, y);
      row == CONFIG_QUALITY ? DrawQuality(g, y) : DrawVolume(g, row, y);
    }
    const std::string explanation = select_ == CONFIG_QUALITY
                                        ? LT("速度優先は一部の演出や表示が") + "<br>" + LT("カットされ速度が改善します")
                                        : LT("ゲーム中のボリュームを") + "<br>" + LT("設定します");
    TextLayout::Draw(g, explanation, 25, 108, 175, 30, AppData::DEF_COLOR_BLACK, 4, Graphics::ANCHOR_DEFAULT);
  }

  // The area starts 6 above the text and is as high as the row pitch, so neighbours meet without
  // overlapping: the row at 34 covers 28 to 52, the one at 58 covers 52 to 76.
  static void AddRowTouch(Graphics& g, int id, int x, int y, int width, int value, const TouchOption& option = {}) {
    GameView::AddTouch(g, id, x, y - 6, width, ROW_H, value, option);
  }

  void DrawName(Graphics& g, int row, int y) const {
    const int barWidth = AppData::IsEn() ? 48 : row == CONFIG_QUALITY ? 38 : 56;
    if (row == select_) g.FillRect(19, y - 1, barWidth, BAR_H, BAR_COLOR);
    // Reaches from far left of the window up to CONTROLS_X, where the areas of the controls begin.
    // A touch on the name selects the row and leaves its value alone.
    AddRowTouch(g, GameView::ID_KEYDOWN, CONTROLS_X - 170, y, 170, GameView::VALUE_SELECT | row);
    g.DrawString(LT(SETTINGS[row].name), 20, y, Graphics::ANCHOR_DEFAULT, AppData::DEF_COLOR_BLACK);
  }

  // Places three touch areas side by side: minus from 50 to 105, the track from 110 to 172, plus
  // from 177 outward. Each also carries the row's select value, since the keys in UpdateConfig act
  // on the selected row.
  void DrawVolume(Graphics& g, int row, int y) {
    constexpr int TRACK_X = 110, TRACK_W = 62;
    g.SetColor(AppData::DEF_COLOR_BLACK);
    g.DrawString(GetValue(row), 73, y, Graphics::ANCHOR_RIGHT);

    const int selectRow = GameView::VALUE_SELECT | row;
    AddRowTouch(g, GameView::ID_MINUS, CONTROLS_X, y, 55, selectRow,
                TouchOption::Create().ExtendValues(GameView::VALUE_KEY | GameView::KEYID_LEFT));
    AddRowTouch(g, GameView::ID_PLUS, 177, y, TO_THE_EDGE, selectRow,
                TouchOption::Create().ExtendValues(GameView::VALUE_KEY | GameView::KEYID_RIGHT));
    // The cells need the graphics origin added by hand, unlike the area below, which is given
    // relative to g. Six columns over 62 pixels make about 10 pixels per volume step.
    const TouchOption::Cells track{.x = g.GetOriginX() + TRACK_X, .width = TRACK_W, .columns = SETTINGS[row].valuesNum};
    AddRowTouch(g, GameView::ID_TRACKBAR, TRACK_X, y, TRACK_W, SETTINGS[row].valueKind,
                TouchOption::Drag(track, TouchOption::FLAG_MAX_PRIORITY).ExtendValues(selectRow));
  }

  void DrawQuality(Graphics& g, int y) {
    constexpr int LEFT = 85, RIGHT = 197, GAP = 2, BAR_W = 54, CELLS = QUALITY_NAMES.size();
    const TouchOption selectsRow = TouchOption::Create().ExtendValues(GameView::VALUE_SELECT | CONFIG_QUALITY);
    for (int quality = 0; quality < CELLS; ++quality) {
      const auto [start, end] = AppData::GetEvenlyDivisionArea(LEFT, RIGHT, GAP, quality, CELLS);
      const int center = (start + end) / 2;
      if (quality == GetValue(CONFIG_QUALITY)) g.FillRect(center - BAR_W / 2, y - 1, BAR_W, BAR_H, BAR_COLOR);
      g.DrawString(LT(QUALITY_NAMES[quality]), center, y, Graphics::ANCHOR_CENTER, AppData::DEF_COLOR_BLACK);
      // The outer sides are stretched, the first cell back to CONTROLS_X and the other far to the
      // right, so a touch beside a name still counts.
      const int touchX = quality == 0 ? CONTROLS_X : start - GAP;
      const int touchWidth = quality == 0 ? end + GAP - CONTROLS_X : TO_THE_EDGE;
      AddRowTouch(g, GameView::ID_KEYDOWN, touchX, y, touchWidth, GameView::VALUE_QUALITY | quality, selectsRow);
    }
    // Goes through 0, 1, 2 and 3, ten frames each, and moves the arrows apart: the left one from
    // 77 to 74, the right one from 199 to 202.
    const int outward = frame_ % BOB_FRAMES / 10;
    CommonSeb(RESCOM_SEB_SCROLL_ARW).Draw(g, LEFT - 8 - outward, y, 0, 0);
    CommonSeb(RESCOM_SEB_SCROLL_ARW).Draw(g, RIGHT + 2 + outward, y, 0, 1);
  }
};

Ref<SubForm> NewSubFormConfig() { return New<SubFormConfig>(); }
