/*
 * Shows the displayable apps of the current language in a scrolling grid, where the player can
 * open a store page or collect coins for the installed ones once per bonus day. ListApps fills
 * apps_ and counts_ together, and the grid, the button caption and the accept screen are all fed
 * from these two. Updates either slide the screen or browse the list, sharing stepFrame_ as their
 * counter. What the select key does depends on isTakeChosen_, which touches set through
 * SetTouchValue. The day limit rests on the player's lastInstallBonusGetTime_, which the accept
 * screen writes.
 */
#include "framework/io/storage/RecordStore.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/Install.h"
#include "game/data/tables/events/EventIds.h"
#include "game/model/company/Player.h"
#include "game/subforms/Screen.h"
#include "game/subforms/bonus/AppLinks.h"
#include "game/subforms/bonus/BonusDates.h"
#include "game/subforms/bonus/InstallBonus.h"
#include "game/subforms/widgets/Arrows.h"
#include "game/subforms/widgets/Balloons.h"
#include "game/subforms/widgets/Boxes.h"
#include "resources/ResCom.h"

/// Our other apps. Those that are installed bring coins once a day.
class SubFormInstallBonus final : public SubForm {
 public:
  SubFormInstallBonus() : SubForm(TYPE_INSTALL_BONUS) {}

  // Reads back the value that SetTouchValue stores for VALUE_1, so both methods have to treat the
  // type alike. Other types go to the base class.
  int GetTouchValue(int type, int index) override {
    return GameView::TypeOf(type) == GameView::VALUE_1 ? isTakeChosen_ : SubForm::GetTouchValue(type, index);
  }
  // The last touch decides what select means: touching an app gives select to the app, touching
  // the button gives it to the button. The base class still sees both, as it handles the selection
  // itself.
  void SetTouchValue(int type, int value) override {
    SubForm::SetTouchValue(type, value);
    if (GameView::TypeOf(type) == GameView::VALUE_SELECT) isTakeChosen_ = false;
    if (GameView::TypeOf(type) == GameView::VALUE_1) isTakeChosen_ = value != 0;
  }
  bool Finish() override {
    // The entries belong to the table in dataMan_ and outlast this screen, so the icons that
    // ListApps loaded into them are released here.
    for (Install* app : apps_) app->DisposeIcon();
    return SubForm::Finish();
  }

 private:
  enum Step : int { INSTALL_BONUS_STEP_SLIDE_IN, INSTALL_BONUS_STEP_LIST, INSTALL_BONUS_STEP_SLIDE_OUT };
  static constexpr int SLIDE_FRAMES = 3, TITLE_FRAMES = 60;
  static constexpr int SIZE = 240, CENTER_X = SIZE / 2;
  // The grid area follows from these numbers: five pitches of 30 and one cell of 28 give the width
  // 178, two pitches of 38 and one cell give the height 104. Changing columns, rows or pitch means
  // changing GRID_W and GRID_H too. ICON_SIZE is the size of the source image, which the grid
  // shrinks to CELL_SIZE.
  static constexpr int COLUMNS = 6, ROWS = 3, ICON_SIZE = 57, CELL_SIZE = 28, PITCH_X = 30, PITCH_Y = 38;
  static constexpr int GRID_X = 31, GRID_Y = 56, GRID_W = 178, GRID_H = 104;
  static constexpr int CENTERED = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;

  void InitMode() override { InitInstallBonus(); }
  void UpdateMode() override { UpdateInstallBonus(); }
  void DrawMode(Graphics& g) override { DrawInstallBonus(g); }

  void InitInstallBonus() {
    // Has to come first, because the element counts below are the length of the list it builds.
    ListApps();
    select_ = stepFrame_ = 0;
    processStep_ = INSTALL_BONUS_STEP_SLIDE_IN;
    numMaxViewW_ = COLUMNS;
    numMaxViewH_ = ROWS;
    numElements_ = numMaxElements_ = apps_.Length();
    StartEvent(EventIds::EV_FIRST_INSTALL_BONUS);
  }

  void ListApps() {
    const JarInflater icons(RecordStore::ReadRecord(AppData::RS_RESOURCE, AppData::RSRES_LINEUP));
    // Both results start afresh, so running the listing again does not double the apps or the
    // counts.
    apps_.clear();
    counts_ = Array<int>(INSTALL_BONUS_CLASSES);
    for (Install* app : dataMan_->installData_) {
      if (!app->IsCurrentLanguageApp() || !app->IsDisplay()) continue;
      // The answer is kept in the entry, so counting, dimming and the captions agree until the
      // next listing.
      app->isInstall_ = Lib::IsInstalledApplication(app->GetAppID());
      LoadIcon(*app, icons);
      apps_.push_back(app);
      // An app is counted in the class whose coin amount equals its own: two installed apps with
      // the amount of class 0 make counts_[0] 2. An amount that matches no class still shows in
      // the grid but adds nothing to the sum.
      for (int i = 0; i < INSTALL_BONUS_CLASSES; ++i) {
        if (app->isInstall_ && app->getNum_.Get() == GetCoinsOfInstallClass(i)) ++counts_[i];
      }
    }
  }

  /// An app without an icon still brings its coins.
  static void LoadIcon(Install& app, const JarInflater& icons) {
    // A missing file is logged and the loop in ListApps goes on; other exceptions pass through.
    // DrawIcon skips an app whose icon_ is null.
    try {
      app.LoadIcon(icons);
    } catch (const FileNotFoundException& failure) {
      Log::Info("app icon", failure);
    }
  }

  /// Null without apps.
  Install* GetFocusedApp() const { return apps_.empty() ? nullptr : apps_[select_]; }
  // True while the bonus can be collected. A stored time of zero or less counts as not yet
  // collected. Otherwise the remaining time must be below 1: a value of 1 still refuses, 0 allows.
  bool IsPassOneDay() const {
    const Player& player = *apdat_->player_;
    return player.lastInstallBonusGetTime_ <= 0 || player.GetNextDay4HourSec(player.lastInstallBonusGetTime_) < 1;
  }

  void UpdateInstallBonus() {
    // Without a known time the daily limit cannot be judged, so the screen gives way to a message.
    // Popping first makes the dialog replace this screen instead of lying on top of it.
    if (apdat_->player_->IsFailedToGetTime()) {
      Pop();
      Push(CreateDialog(LT("時刻の取得に失敗しています<br>電波のよいところで再起動してください。")));
      return;
    }
    for (const int seb : {RESCOM_SEB_ASSIST_CLAP_R, RESCOM_SEB_ASSIST_CLAP_L, RESCOM_SEB_FINGER_L}) {
      CommonSeb(seb).Frame();
    }
    processStep_ == INSTALL_BONUS_STEP_LIST ? Browse() : Slide();
  }

  void Slide() {
    formMan_->DrawAllForms();
    // One formula serves both directions. Entering counts stepFrame_ from 0 up to 3; leaving
    // counts from 3 down to 0, so the screen goes back out to the right and is popped once the
    // counter falls below zero.
    slideX_ = Graph::Easing(VIEW_W, 0, SLIDE_FRAMES, stepFrame_, 80);
    if (processStep_ == INSTALL_BONUS_STEP_SLIDE_OUT) {
      if (--stepFrame_ < 0) Pop();
      return;
    }
    if (++stepFrame_ > SLIDE_FRAMES) processStep_ = INSTALL_BONUS_STEP_LIST;
    // Going back during the entry reverses the slide from the frame it has reached.
    if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) processStep_ = INSTALL_BONUS_STEP_SLIDE_OUT;
  }

  void Browse() {
    // The third title shows the last collection time. It joins the cycle just when IsPassOneDay is
    // false, which implies that a time above zero is stored.
    const int titles = IsPassOneDay() ? 2 : 3;
    // The cycle lasts 120 or 180 updates, and DrawTitle divides by 60 to find the title: 130 gives
    // title 2. If collecting becomes possible at that moment, 131 wraps to 11 and title 0 follows.
    stepFrame_ = (stepFrame_ + 1) % (titles * TITLE_FRAMES);
    ScrollList(CELL_SIZE, PITCH_Y - CELL_SIZE, false, true, true);
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
      if (isTakeChosen_) return TakeBonus();
      if (const Install* app = GetFocusedApp()) OpenStorePage(*app);
    } else if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) {
      // The counter has been running through the titles and may be as high as 179, so it is put
      // back to the end of the slide before counting down.
      stepFrame_ = SLIDE_FRAMES;
      processStep_ = INSTALL_BONUS_STEP_SLIDE_OUT;
    }
  }

  void TakeBonus() {
    // isTakeChosen_ can still be set after today's coins were collected, so the select key may
    // lead here although the button has no touch area then. The limit is therefore tested again.
    if (!IsPassOneDay()) return;
    // A sum of at least 1 needs a listed, installed app, so the focused app handed to the accept
    // screen is not null.
    Push(SumInstallBonus(counts_) < 1 ? CreateSubForm(TYPE_INSTALL_NONE)
                                      : CreateInstallBonusAccept(counts_, GetFocusedApp()));
  }

  void DrawInstallBonus(Graphics& g) {
    // Covers a draw that comes before UpdateInstallBonus has closed the screen.
    if (apdat_->player_->IsFailedToGetTime()) return;
    DrawInstallBonusBox(g, (VIEW_W - 199) / 2, 1, 199, 22);
    g.DrawString(LT("本日あと<0>回受取れます", IsPassOneDay() ? 1 : 0), VIEW_W / 2, 12, CENTERED,
                 AppData::DEF_COLOR_WHITE);

    // The box with the remaining count is drawn before this and stays in place; what follows
    // slides with slideX_.
    g.SetOrigin((VIEW_W - SIZE) / 2 + slideX_, (VIEW_H - SIZE) / 2);
    DrawInstallBonusBox(g, 0, 0, SIZE, SIZE, AppData::Rgb(35, 96, 101), AppData::Rgb(115, 217, 230),
                        AppData::Rgb(118, 201, 230), AppData::Rgb(64, 137, 230));
    DrawTitle(g);
    g.FillRect(3, 178, 234, 59, AppData::Rgb(37, 78, 184));
    if (const Install* app = GetFocusedApp()) {
      DrawGrid(g);
      DrawInstallBonusAppliBox(g, *app, 11, 180);
      // Touching the details selects the app already under the cursor. That also clears
      // isTakeChosen_, so select opens its page even if the button was chosen before.
      GameView::AddTouch(g, GameView::ID_LIST, 10, 178, 217, 61, GameView::VALUE_SELECT | select_,
                         TouchOption::Create().Margin(30, -30, 0, 0));
      DrawArrows(g);
    }
    DrawTakeButton(g);
  }

  void DrawTitle(Graphics& g) const {
    DrawInstallBonusBox(g, 4, 0, 232, 39, AppData::Rgb(216, 224, 255), AppData::Rgb(151, 188, 192),
                        AppData::Rgb(24, 133, 255), AppData::Rgb(2, 98, 255));
    CommonSeb(RESCOM_SEB_ASSIST_CLAP_R).Draw(g, 15, 36);
    CommonSeb(RESCOM_SEB_ASSIST_CLAP_L).Draw(g, 224, 36);
    // The counter is small during both slides, so they show title 0.
    const int title = stepFrame_ / TITLE_FRAMES;
    if (title == 0) return DrawSlogan(g);
    if (title == 1) {
      g.SetColor(209, 226, 255);
      g.DrawString(LT("まずは無料ゲームで試してみてね!"), CENTER_X, 5, Graphics::ANCHOR_CENTER);
      g.DrawString(LT("※Google Play版のみ対応※"), CENTER_X, 22, Graphics::ANCHOR_CENTER);
    } else {
      g.DrawString(LT("前回  <0>/<1>/<2> <3>:<4>  受取り", GetDateValues(apdat_->player_->lastInstallBonusGetTime_)),
                   CENTER_X, 14, Graphics::ANCHOR_CENTER, AppData::DEF_COLOR_WHITE);
    }
  }

  void DrawSlogan(Graphics& g) const {
    constexpr int OUTLINE = AppData::Rgb(2, 146, 177), LEFT = Graphics::ANCHOR_LEFT;
    const std::string before = LT("ゲームを"), word = LT("インストール"), after = LT("して");
    // The parts are measured separately to centre the line as a whole. The middle word blinks, and
    // its width stays reserved when it is not drawn, so the last part does not jump.
    const int x = (SIZE - g.StringWidth(before) - g.StringWidth(word) - g.StringWidth(after)) / 2;
    // Changes every ten counts: a loopCounter_ of 15 gives 1, 25 gives 0.
    const int wordX = x + g.StringWidth(before), beat = loopCounter_ / 10 % 2;
    DrawBorderString(g, before, x, 6, AppData::DEF_COLOR_WHITE, OUTLINE, LEFT);
    if (beat == 1) DrawBorderString(g, word, wordX, 6, AppData::Rgb(241, 227, 114), AppData::Rgb(109, 101, 14), LEFT);
    DrawBorderString(g, after, wordX + g.StringWidth(word), 6, AppData::DEF_COLOR_WHITE, OUTLINE, LEFT);
    DrawBorderString(g, LT("コインをゲット！！"), CENTER_X, 21 + beat, AppData::Rgb(243, 165, 135),
                     AppData::Rgb(125, 43, 12), Graphics::ANCHOR_CENTER);
  }

  // Cells fill row by row. Index 8 is column 2 of row 1: x is 31 + 60 = 91, and y is 56 + 38 = 94
  // before scrolling.
  int CellX(int index) const { return GRID_X + PITCH_X * (index % COLUMNS); }
  int CellY(int index) const { return GRID_Y + PITCH_Y * (index / COLUMNS) + touchScroll_; }

  void DrawGrid(Graphics& g) {
    AppData::DrawScrollBar(g, 226, GRID_Y, 5, GRID_H, GetLinesNum(), ROWS, scrollValue_, scrollBarAlpha_);
    // The cursor starts 2 pixels outside its cell, so it needs this wider clip. The narrower one
    // for the cells ends with its block, before the cursor is drawn.
    const ClipGuard withCursor(g, GRID_X - 3, GRID_Y - 3, GRID_W + 6, GRID_H + 6);
    {
      const ClipGuard cells(g, GRID_X, GRID_Y, GRID_W, GRID_H);
      AddScrollListAreaTouch(g, GRID_X, GRID_Y, GRID_W, GRID_H);
      for (int i = 0; i < apps_.Length(); ++i) {
        // Skips cells wholly outside the grid: one at y 28 would end at 56, just where the grid
        // begins. Skipped cells get no touch area either, since DrawCell adds it.
        if (CellY(i) > GRID_Y - CELL_SIZE && CellY(i) < GRID_Y + GRID_H) DrawCell(g, i, CellX(i), CellY(i));
      }
    }
    DrawCursorRect(g, CellX(select_) - 2, CellY(select_) - 2, 31, 31, false);
  }

  void DrawCell(Graphics& g, int index, int x, int y) {
    const Install& app = *apps_[index];
    DrawIcon(g, app, x, y, CELL_SIZE);
    if (app.isInstall_) {
      const int centerX = x + CELL_SIZE / 2, centerY = y + CELL_SIZE / 2;
      CommonSeb(RESCOM_SEB_INSTALL_BONUS_RING).Draw(g, centerX, centerY);
      DrawBorderString(g, "+" + std::to_string(app.getNum_.Get()), centerX, centerY, AppData::DEF_COLOR_WHITE,
                       AppData::Rgb(71, 67, 11), CENTERED);
    }
    AddScrollListTouch(g, x, y, CELL_SIZE, CELL_SIZE, GRID_Y, GRID_H, index);
  }

  /// An installed app's is dimmed.
  static void DrawIcon(Graphics& g, const Install& app, int x, int y, int size) {
    if (!app.icon_) return;
    // Restores the render mode on return, so the dimming of one icon does not spread to whatever
    // is drawn next.
    const RenderModeGuard mode(g);
    if (app.isInstall_) AppData::SetRenderMode(g, Graphics::OP_REPL, 128, 0);
    g.DrawScaledImage(app.icon_, x, y, size, size, 0, 0, ICON_SIZE, ICON_SIZE);
  }

  static void DrawInstallBonusAppliBox(Graphics& g, const Install& app, int x, int y) {
    DrawIcon(g, app, x, y, ICON_SIZE);
    DrawBox(g, x + 59, y, 165, 57, AppData::Rgb(62, 101, 136), AppData::Rgb(67, 182, 255));
    Lib::FillGradationRectV(g, x + 61, y + 19, 161, 36, AppData::Rgb(4, 122, 219), AppData::Rgb(1, 134, 234), 2);
    g.FillRect(x + 61, y + 2, 161, 17, AppData::Rgb(0, 34, 148));
    g.SetColor(AppData::DEF_COLOR_WHITE);
    g.DrawString(LT(app.free_ ? "無料" : "有料"), x + 66, y + 5);
    g.DrawString(app.GetAppName(), x + 218, y + 5, Graphics::ANCHOR_RIGHT);
    if (app.isInstall_) {
      g.DrawString(LT("ｲﾝｽﾄｰﾙ済"), x + 141, y + 22, Graphics::ANCHOR_CENTER);
      // The veil covers what has been drawn in the box so far. The coin line below follows it and
      // stays clear.
      Lib::FillRectAlpha(g, x + 59, y, 165, 57);
    } else {
      g.DrawString(LT("ｲﾝｽﾄｰﾙする"), x + 141, y + 22, Graphics::ANCHOR_CENTER, AppData::Rgb(247, 255, 0));
    }
    g.DrawString(LT("毎日ｺｲﾝ  +<0>枚もらえる!", app.getNum_.Get()), x + 141, y + 40, Graphics::ANCHOR_CENTER,
                 AppData::Rgb(119, 165, 204));
  }

  void DrawArrows(Graphics& g) const {
    // Steps through 0, 1 and 2, twelve frames each, and moves the arrows apart: frame 30 gives 2,
    // so they stand at 5 and 232.
    const int outward = frame_ / 12 % 3;
    DrawArrowPair(g, GameView::ID_ARROWPRESS, 7 - outward, 230 + outward, 205, {}, {});
  }

  void DrawTakeButton(Graphics& g) const {
    constexpr int X = 36, Y = 240, W = 168, H = 22;
    DrawInstallBonusBox(g, X, Y, W, H);
    // Returning here leaves the button without a touch area until the next collection is allowed.
    if (!IsPassOneDay()) return g.DrawString(LT("また明日"), CENTER_X, Y + H / 2, CENTERED, AppData::DEF_COLOR_WHITE);

    const bool isLit = frame_ / 12 % 2 == 1;
    Lib::FillGradationRectV(g, X + 2, Y + 2, W - 4, H - 4,
                            isLit ? AppData::Rgb(229, 210, 28) : AppData::Rgb(255, 149, 46),
                            isLit ? AppData::Rgb(210, 192, 22) : AppData::Rgb(235, 129, 40), 4);
    const int coins = SumInstallBonus(counts_);
    // With nothing installed the button keeps its touch area, and TakeBonus then opens the screen
    // that says so.
    DrawBorderString(g, coins > 0 ? LT("ｺｲﾝ<0>枚うけとる", coins) : LT("ｲﾝｽﾄｰﾙ 0件"), CENTER_X, Y + H / 2,
                     AppData::Rgb(255, 253, 117), AppData::DEF_COLOR_BLACK, CENTERED);
    // The 1 is the value that SetTouchValue receives and turns into isTakeChosen_.
    GameView::AddTouch(g, GameView::ID_DRUG_CLICK, X, Y, W, H, GameView::VALUE_1 | 1);
  }

  // Pointers into the table of dataMan_, not owned. The index is both the cell in the grid and the
  // value of select_.
  Array<Install*> apps_;
  Array<int> counts_;  // of installed apps, by class
  Step processStep_ = INSTALL_BONUS_STEP_SLIDE_IN;
  int stepFrame_ = 0;  // of the slide, or of the cycle of titles
  int slideX_ = 0;
  bool isTakeChosen_ = false;  // select means the button, not the app under the cursor
};

Ref<SubForm> NewSubFormInstallBonus() { return New<SubFormInstallBonus>(); }
