/*
 * Shows the develop tab as five buttons and opens the form behind the chosen one. BUTTONS ties
 * each entry to its caption, its unlocking menu, its handler and its place, and both update and
 * drawing work from that table. select_ is the entry under the cursor. A handler either pushes the
 * next form or explains through a talk or message why it can't. What is hidden, locked or busy is
 * asked from the player again on each call, so the buttons follow the state of the game.
 */
#include <array>
#include <cmath>
#include <numbers>

#include "game/data/tables/Balance.h"
#include "game/data/tables/events/EventIds.h"
#include "game/data/tables/events/TalkData.h"
#include "game/model/company/FestivalManager.h"
#include "game/model/company/Player.h"
#include "game/screens/MenuForm.h"
#include "game/subforms/Screen.h"
#include "game/subforms/planning/PlanningBoxes.h"
#include "game/subforms/widgets/Balloons.h"
#include "game/subforms/widgets/Boxes.h"
#include "game/subforms/widgets/Buttons.h"
#include "game/subforms/widgets/Figures.h"
#include "game/subforms/widgets/MenuEntries.h"
#include "resources/ResCom.h"
#include "resources/ResWindow.h"

/// The develop tab of the main menu. It keeps its selection between visits.
class SubFormDevelopMenu final : public SubForm {
 public:
  SubFormDevelopMenu() : SubForm(TYPE_DEVELOP_MAIN_MENU) {}

 private:
  // These values are indices into BUTTONS, the values of select_ and the numbers in the touch
  // areas. The cursor also walks in this order.
  enum Entry : int { ENTRY_START, ENTRY_STOCK, ENTRY_LEVEL_UP, ENTRY_PUBLISHED, ENTRY_PLATFORM, ENTRIES_NUM };
  struct Button {
    std::string_view caption;
    int menu;  // which unlocks it
    void (SubFormDevelopMenu::*open)();
    int x, y, w, h;
  };
  static const std::array<Button, ENTRIES_NUM> BUTTONS;
  static constexpr int ALWAYS = -1, MENU_W = 169;
  static constexpr int CENTERED = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;

  void UpdateMode() override { UpdateDevelopMenu(); }
  void DrawMode(Graphics& g) override { DrawDevelopMenu(g); }

  Player& Company() const { return *apdat_->player_; }
  int GamesNum() const { return apdat_->save_->ints[AppData::SAVEI_GAMES_NUM]; }
  // Gives 1 up to the full interval, never 0. With an interval of 4, 3 finished games leave 1 to
  // go, and 4 games leave 4 again.
  int GamesToAwards() const { return Balance::GAMES_PER_AWARDS - GamesNum() % Balance::GAMES_PER_AWARDS; }
  // The stock entry exists only while something is in the stock. The other entries are shown even
  // when locked, under the caption for unknown menus.
  bool IsShown(int entry) const { return entry != ENTRY_STOCK || Company().GetProposalStocksNum() > 0; }
  // ALWAYS is no menu number, so it has to be caught before CheckMenu.
  bool IsUnlocked(const Button& button) const { return button.menu == ALWAYS || Company().CheckMenu(button.menu); }

  void UpdateDevelopMenu() {
    // The selection outlives a visit, and the stock may have run empty since then.
    if (!IsShown(select_)) select_ = ENTRY_START;
    if (canvas_->CheckKeyRepeat(Canvas::KEY_DOWN)) MoveCursor(1);
    // A step of ENTRIES_NUM - 1 is one step back without going negative: from 0 it leads to 4 % 5
    // = 4.
    if (canvas_->CheckKeyRepeat(Canvas::KEY_UP)) MoveCursor(ENTRIES_NUM - 1);
    // Returns at once, so the back key can't close this form in the same update in which a handler
    // has pushed another.
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) return (this->*BUTTONS[select_].open)();
    if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) {
      formMan_->menuForm_->SelectDevelopMenu();
      Pop();
    }
    CommonSeb(RESCOM_SEB_MENU_NEW).Frame();
  }

  void MoveCursor(int step) {
    // Steps over the hidden stock entry: from 2 upwards, (2 + 4) % 5 = 1 is skipped and 0 is
    // taken. The loop ends because the start entry is always shown.
    do {
      select_ = (select_ + step) % ENTRIES_NUM;
    } while (!IsShown(select_));
  }

  void StartTitle() {
    // While a plan is awaited no second title can begin, and a talk says so. DrawStartExtras
    // shades the button on the same condition.
    if (Company().IsWaitingPlan()) {
      StartEvent(EventIds::EV_ALREADY_DEVELOP_NEW_TITLE);
    } else {
      Push(CreateSubForm(TYPE_PLATFORM_SELECT));
    }
  }

  void OpenStock() {
    // An unlocked stock is refused while a game is on sale, before EnterMenu is called. A locked
    // one goes on to EnterMenu, whose result decides.
    if (Company().CheckMenu(Player::MENU_STOCK) && Company().IsSelling()) {
      Push(LT("ゲーム公開中のため\n開発できません。"));
    } else if (EnterMenu(Player::MENU_STOCK)) {
      StartEvent(EventIds::EV_FIRST_STOCK_DEVELOP);
      Push(CreateProposalSelect(true));
    }
  }

  void OpenLevels() {
    if (EnterMenu(Player::MENU_MANAGEMENT_LV_UP)) Push(CreateSubForm(TYPE_MANAGEMENT_LIST));
  }

  void OpenPlatform() {
    if (EnterMenu(Player::MENU_PLATFORM_DEV)) Push(CreateSubForm(TYPE_PLATFORM_DEVELOP_MENU));
  }

  void OpenPublishedGames() {
    if (!EnterMenu(Player::MENU_PUBLISH_GAME)) return;
    // A waiting report comes before the list of published games.
    const bool hasReport = Company().GetPublishGameReportCount() > 0;
    Push(hasReport ? CreateDuePublishGameReport(true, 0) : CreatePublishGameList(false));
  }

  void DrawDevelopMenu(Graphics& g) {
    const int center = VIEW_W / 2;
    // x_ shifts the whole tab sideways, so the positions below count from it.
    g.SetOrigin(x_, 0);
    DrawDevelopMenuBg(g, 0, 0);
    AppData::DrawMiniStatus(g, VIEW_W);
    {
      const OriginGuard origin(g, 0, (VIEW_H - 51) / 2 - 64);
      DrawPlanningTitle(g, LT("ゲームの開発"), center, 0);
      // Backwards, so the start button comes last and its balloon and raised cursor lie over its
      // neighbours.
      for (int entry = ENTRIES_NUM - 1; entry >= 0; --entry) {
        if (IsShown(entry)) DrawEntry(g, entry);
      }
    }
    // The tab separates the two values that fill <0> and <1>.
    const std::string award = GetEnteredAwardName() + "\t" + std::to_string(GamesToAwards());
    DrawAwardBox(g, LT("<0> 登録中\n次回はあと<1>作で開催", award), center - 73, VIEW_H - 32, 30);
    Company().DrawAvatar(g, center - 102, VIEW_H - 4);
    DrawTalkChara(g, center + 102, VIEW_H - 4, TalkData::TYPE_OPERATOR, 0, 0);
  }

  void DrawEntry(Graphics& g, int entry) {
    // A copy, because position and width are adjusted for this drawing and the table has to stay
    // as it is.
    Button button = BUTTONS[entry];
    // The table counts x from the left edge of the menu, 169 wide, which is centred here: in a
    // view of 240 it starts at 120 - 84 = 36.
    button.x += VIEW_W / 2 - MENU_W / 2;
    // Without the stock button beside it, the start button grows from 99 to the full 169.
    if (entry == ENTRY_START && !IsShown(ENTRY_STOCK)) button.w = MENU_W;
    const auto& [caption, menu, open, x, y, w, h] = button;

    DrawMenuButton(g, x, y, w, h, entry == select_);
    DrawCaption(g, entry, button);
    if (entry == select_) {
      const int raise = entry == ENTRY_START ? 1 : 0;
      DrawCursorRect(g, x, y - raise, w - 1, h - 1 + raise);
    }
    if (entry == ENTRY_START) {
      DrawStartExtras(g, button);
    } else if (entry == ENTRY_STOCK) {
      if (IsUnlocked(button)) DrawStockExtras(g, button);
    } else {
      DrawMarks(g, entry, button);
    }
    // No touch areas while the menu slides, so a tap can't hit a button that is still moving.
    if (IsMenuSliding()) return;
    GameView::AddTouch(g, GameView::ID_LIST, x, y, w, h, GameView::VALUE_SELECT | entry,
                       TouchOption::Create().Margin(0, 0, 0, 0));
  }

  void DrawCaption(Graphics& g, int entry, const Button& button) const {
    const bool isSelected = entry == select_;
    const std::string caption = LT(IsUnlocked(button) ? button.caption : UNKNOWN_MENU_STR);
    // In English the caption of the published games would run into the badge at the left, so it
    // gives up the badge's width. A locked entry has no badge and needs no inset.
    const bool avoidsBadge = En() && entry == ENTRY_PUBLISHED && IsUnlocked(button);
    const int inset = avoidsBadge ? CommonSeb(RESCOM_SEB_PICKUP_NUM_FRAME).GetSprite(0, 0).W : 0;
    g.SetColor(isSelected ? AppData::COLOR_SELECT_DEVELOP_MENU_STR : AppData::DEF_COLOR_BLACK);
    Lib::DrawString2(g, (isSelected ? "<bo=af6704>" : "<bo=fefefe>") + caption + "</bo>", button.x + inset, button.y,
                     button.w - inset, button.h, CENTERED, 1);
  }

  void DrawStartExtras(Graphics& g, const Button& button) const {
    const auto& [caption, menu, open, x, y, w, h] = button;
    if (Company().IsWaitingPlan()) Lib::FillRectAlpha(g, x, y, w, h);
    if (FestivalManager::GetInstance()->IsFestivalWanted()) DrawFestivalRibbon(g, x + w / 2 - 47, y + h - 15);
    // Counts the title about to be made: with no game finished yet it shows 1.
    DrawFukidashi3(g, LT("<0>作目", GamesNum() + 1), x - 10, y + 13 + GetBalloonBob(frame_), -13,
                   Graphics::ANCHOR_CENTER, Graphics::FLIP_HORIZONTAL, 32);
  }

  void DrawFestivalRibbon(Graphics& g, int x, int y) const {
    apdat_->resWindow_->DrawSeb(g, x, y, RESWINDOW_SEB_FESTIVAL_RIBBON);
    // One flash in every 40 frames, during frames 0 to 10. The sine gets 18 degrees per frame, so
    // the flash rises from 0 to about 178 (0.7 * 255) at frame 5 and is back at 0 at frame 10.
    if (frame_ % 40 > 10) return;
    const double wave = std::sin(frame_ % 20 * 18 * std::numbers::pi / 180);
    const int flash = ToInt(wave * wave * 0.7 * 255);
    if (flash > 0) Lib::FillRectAlpha(g, x, y, 95, 13, Lib::WHITE, flash);
  }

  void DrawStockExtras(Graphics& g, const Button& button) const {
    const auto& [caption, menu, open, x, y, w, h] = button;
    ResourceManager& common = *apdat_->resCom_;
    // Shaded on the same condition on which OpenStock refuses.
    if (Company().IsSelling()) {
      Lib::FillRectAlpha(g, x, y, w, h);
      common.DrawSebAnchor(g, x + w / 2, y - 1 + h / 2, RESCOM_SEB_PREPARATION, CENTERED);
    }
    AppData::DrawNumberOverEllipse(g, Company().GetProposalStocksNum(), x + 55, y + 35, 0, 0, RESCOM_SEB_NUM_YELLOW_2);
    if (Company().IsMenuDrawNew(menu))
      common.DrawSebAnchor(g, x + w / 2, y, RESCOM_SEB_MENU_NEW, Graphics::ANCHOR_CENTER);
  }

  void DrawMarks(Graphics& g, int entry, const Button& button) const {
    if (entry == ENTRY_PUBLISHED && IsUnlocked(button)) {
      AppData::DrawPickupNumber(g, button.x + 6, button.y + 4, AppData::BADGE_PUBLISHED_GAMES);
    }
    // The platform entry also announces news of the company menu, besides that of its own menu.
    const bool hasNewPartners = entry == ENTRY_PLATFORM && Company().IsMenuDrawNew(Player::MENU_COMPANY);
    if (Company().IsMenuDrawNew(button.menu) || hasNewPartners) {
      apdat_->resCom_->DrawSeb(g, button.x - 17, button.y - 1, RESCOM_SEB_MENU_NEW);
    }
  }
};

// The order has to be that of Entry, as the entries index this table. Start and stock share the
// first row, 99 and 69 wide with a gap of 1, which adds up to MENU_W. The rows below follow every
// 30.
const std::array<SubFormDevelopMenu::Button, SubFormDevelopMenu::ENTRIES_NUM> SubFormDevelopMenu::BUTTONS{{
    {"開発をはじめる", ALWAYS, &SubFormDevelopMenu::StartTitle, 0, 31, 99, 48},
    {"ｽﾄｯｸから\n開発する", Player::MENU_STOCK, &SubFormDevelopMenu::OpenStock, 100, 31, 69, 48},
    {"レベルアップ", Player::MENU_MANAGEMENT_LV_UP, &SubFormDevelopMenu::OpenLevels, 0, 83, MENU_W, 26},
    {"運営中のゲーム", Player::MENU_PUBLISH_GAME, &SubFormDevelopMenu::OpenPublishedGames, 0, 113, MENU_W, 26},
    {"ﾌﾟﾗｯﾄﾌｫｰﾑの開発", Player::MENU_PLATFORM_DEV, &SubFormDevelopMenu::OpenPlatform, 0, 143, MENU_W, 26},
}};

Ref<SubForm> NewSubFormDevelopMenu() { return New<SubFormDevelopMenu>(); }
