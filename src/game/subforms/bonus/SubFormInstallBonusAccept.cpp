/*
 * Lists how many installed apps there are in each coin class and what they bring, and on select
 * starts the event that carries the coins. The counts come from the list screen, and the rows, the
 * total and the amount handed over are all worked out from them. Accept writes the time that
 * closes the offer until the next bonus day, saves, and passes the sum on in an SCR_GET_COIN
 * command instead of adding it to the player itself.
 */
#include "game/data/tables/company/Install.h"
#include "game/data/tables/events/EventCommands.h"
#include "game/data/tables/events/EventMessageData.h"
#include "game/model/company/Player.h"
#include "game/subforms/Screen.h"
#include "game/subforms/bonus/InstallBonus.h"
#include "game/subforms/widgets/Rewards.h"
#include "resources/ResCom.h"

/// Itemises today's coins for installed apps and hands them over.
class SubFormInstallBonusAccept final : public SubForm {
 public:
  SubFormInstallBonusAccept(Array<int> counts, Install* install)
      : SubForm(TYPE_INSTALL_BONUS_ACCEPT), counts_(std::move(counts)), install_(install) {
    // Rows are read by class number, so the array is brought to the full number of classes even if
    // the caller's is shorter.
    counts_.resize(INSTALL_BONUS_CLASSES);
  }

 private:
  static constexpr int WIDTH = 150, CENTER_X = WIDTH / 2;

  void UpdateMode() override { UpdateInstallBonusAccept(); }
  void DrawMode(Graphics& g) override { DrawInstallBonusAccept(g); }

  void UpdateInstallBonusAccept() {
    CommonSeb(RESCOM_SEB_FINGER_L).Frame();
    CommonSeb(RESCOM_SEB_COIN).Frame();
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) return Accept(*apdat_->player_);
    if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) Pop();
  }

  void Accept(Player& player) {
    const int coins = SumInstallBonus(counts_);
    // Tested before anything is written: if there is no room, the time stays unchanged and the
    // bonus can still be collected later.
    if (!CheckRoomForCoins(coins)) return;
    // The times are set before AutoSave below, so that the save already holds them and the same
    // day's bonus cannot be collected again after loading.
    player.lastInstallBonusGetTime_ = player.GetCurrentTime();
    // The app that had the focus in the list gets the time as well; install_ may be null.
    if (install_) install_->getTime_ = player.GetCurrentTime();
    // In this order the popup lies over the save screen, so its coins are saved.
    Pop();
    apdat_->AutoSave();
    // The amount goes along twice, as text with separators for the message and as a number for the
    // command.
    Push(CreateEvent(EventMessageData::ID_GET_COIN, Comma(coins), 0, {EventCommands::SCR_GET_COIN, coins}));
  }

  void DrawInstallBonusAccept(Graphics& g) {
    AppData::SetOffsetPosCenter(g, WIDTH, 114, 0, VIEW_H);
    DrawInstallBonusBox(g, 23, 0, 105, 24);
    DrawInstallBonusDate(g);
    DrawInstallBonusBox(g, 0, 29, WIDTH, 90);
    // Rows lie 15 pixels apart, at 35, 50 and 65. A fourth would start at 80 and run into the
    // total at 81.
    for (int i = 0; i < INSTALL_BONUS_CLASSES; ++i) DrawClass(g, GetCoinsOfInstallClass(i), counts_[i], 35 + 15 * i);
    DrawTotal(g, 81);
    DrawCommand(g);
  }

  void DrawClass(Graphics& g, int coins, int count, int y) const {
    g.DrawString(LT("ｺｲﾝ<0>枚ｱﾌﾟﾘ", coins), 5, y - 1, Graphics::ANCHOR_LEFT, AppData::DEF_COLOR_WHITE);
    AppData::DrawNumImage(g, LT("×<0>", count), RESCOM_SEB_NUM_BLUE, 105, y, Graphics::ANCHOR_RIGHT);
    // The width of the number decides where the coin goes: for a number 20 pixels wide, the coin's
    // right edge is at 123.
    const int width = AppData::DrawNumImage(g, coins * count, RESCOM_SEB_NUM_BLUE, 145, y, Graphics::ANCHOR_RIGHT);
    CommonSeb(RESCOM_SEB_COIN).DrawAnchor(g, 143 - width, y - 1, Graphics::ANCHOR_RIGHT);
  }

  void DrawTotal(Graphics& g, int y) const {
    constexpr int SPACE = 20;  // between the word and the number, for the coin
    const std::string label = LT("合計");
    const int total = SumInstallBonus(counts_), labelW = g.StringWidth(label);
    // Centres word, coin and number as one group. A label of 24 and a number of 16 make 60 with
    // the space, so x is 45, the middle of the coin 79 and the number starts at 89.
    const int x = CENTER_X - (labelW + SPACE + AppData::NumImageWidth(total, RESCOM_SEB_NUM_BLUE)) / 2;
    g.DrawString(label, x, y, Graphics::ANCHOR_LEFT, AppData::DEF_COLOR_WHITE);
    CommonSeb(RESCOM_SEB_COIN).DrawAnchor(g, x + labelW + SPACE / 2, y, Graphics::ANCHOR_CENTER);
    AppData::DrawNumImage(g, total, RESCOM_SEB_NUM_BLUE, x + labelW + SPACE, y + 1, Graphics::ANCHOR_LEFT);
  }

  void DrawCommand(Graphics& g) const {
    const std::string caption = LT("今日の分をうけとる");
    const int width = g.StringWidth(caption) + 10, left = CENTER_X - width / 2;
    g.FillRect(left, 96, width, 18, AppData::DEF_CURSOR_COLOR);
    g.DrawString(caption, left + 5, 99, Graphics::ANCHOR_LEFT, AppData::DEF_COLOR_BLACK);
    CommonSeb(RESCOM_SEB_FINGER_L).Draw(g, left + width + 5, 106);
    GameView::AddTouch(g, GameView::ID_LIST, left, 96, width, 18, GameView::VALUE_SELECT);
  }

  Array<int> counts_;  // of installed apps, by class
  Install* const install_;
};

Ref<SubForm> SubFormFactories::CreateInstallBonusAccept(Array<int> installNumList, Install* install) {
  return New<SubFormInstallBonusAccept>(std::move(installNumList), install);
}
