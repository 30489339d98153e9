/*
 * Grows a white flash to the size of the card, lets it fade while the coins count up, and then
 * waits for a press that pays them. The amount is fixed when the screen starts, so the number
 * counted up to and the sum paid are the same. A press in the first two steps skips that step's
 * animation, and only one in the last step grants coins, reserves a save and closes the card.
 */
#include "game/data/tables/Balance.h"
#include "game/data/tables/events/EventIds.h"
#include "game/model/company/Player.h"
#include "game/subforms/Screen.h"
#include "game/subforms/widgets/Rewards.h"
#include "resources/ResCom.h"

/// A card that counts up the coins for the days in a row on which the game was started, and pays them.
class SubFormLoginBonus final : public SubForm {
 public:
  SubFormLoginBonus() : SubForm(TYPE_LOGIN_BONUS) {}

 private:
  enum Step : int { LOGIN_BONUS_STEP_SHINING, LOGIN_BONUS_STEP_APPEAR, LOGIN_BONUS_STEP_GET };
  static constexpr int GROW_FRAMES = 20, FLASH_FADE_SPEED = 20, PAUSE_FRAMES = 11;
  static constexpr int COUNT_TICKS = 10, LAST_TICK = 14;  // a tick takes two frames
  static constexpr int WIDTH = 184, HEIGHT = 79, CENTER_X = WIDTH / 2;
  static constexpr int LOGIN_BONUS_BG_START_COLOR = AppData::Rgb(255, 169, 129),
                       LOGIN_BONUS_BG_END_COLOR = AppData::Rgb(255, 185, 96);

  void InitMode() override { InitLoginBonus(); }
  void UpdateMode() override { UpdateLoginBonus(); }
  void DrawMode(Graphics& g) override { DrawLoginBonus(g); }

  void InitLoginBonus() {
    stepFrame_ = countTick_ = flashAlpha_ = size_ = shownCoins_ = 0;
    // The amount grows with the days in a row until it meets the maximum; further days add
    // nothing.
    coins_ = std::min<int>(Balance::LOGIN_COINS_PER_DAY * apdat_->player_->loginDays_, Balance::LOGIN_COINS_MAX);
    processStep_ = LOGIN_BONUS_STEP_SHINING;
    StartEvent(EventIds::EV_FIRST_LOGIN_BONUS);
  }

  void UpdateLoginBonus() {
    // Read once per update and handed to a single step, so one press cannot both skip the
    // animation and take the coins.
    const bool isPressed = TakeNextPress(processStep_ == LOGIN_BONUS_STEP_GET);
    switch (processStep_) {
      case LOGIN_BONUS_STEP_SHINING:
        return Shine(isPressed);
      case LOGIN_BONUS_STEP_APPEAR:
        return Appear(isPressed);
      case LOGIN_BONUS_STEP_GET:
        return Offer(isPressed);
    }
  }

  void Shine(bool skips) {
    // 21 is past the limit tested below, so the step ends in this same update.
    if (skips) stepFrame_ = GROW_FRAMES + 1;
    flashAlpha_ = Graph::Easing(0, 255, GROW_FRAMES, stepFrame_, 80);
    size_ = Graph::Easing(0, 100, GROW_FRAMES, stepFrame_, 80);
    if (stepFrame_ > GROW_FRAMES) {
      processStep_ = LOGIN_BONUS_STEP_APPEAR;
      stepFrame_ = 0;
    }
    // Runs after the reset as well, so Appear starts with stepFrame_ at 1.
    ++stepFrame_;
  }

  void Appear(bool skips) {
    // Removes the flash and the pause and jumps to the last tick, so CountUp finishes in this very
    // update.
    if (skips) flashAlpha_ = 0, stepFrame_ = PAUSE_FRAMES, countTick_ = LAST_TICK;
    if (stepFrame_ >= PAUSE_FRAMES) CountUp();
    flashAlpha_ = std::max(flashAlpha_ - FLASH_FADE_SPEED, 0);
    // The frame counter stands still until the flash is gone. From 255 in steps of 20 that takes
    // 13 updates, and the pause before the counting comes after it.
    if (flashAlpha_ == 0) ++stepFrame_;
    CommonSeb(RESCOM_SEB_COIN).Frame();
  }

  void CountUp() {
    shownCoins_ = Graph::Easing(0, coins_, COUNT_TICKS, countTick_, 80);
    // The number is eased over 10 ticks but the step ends at tick 14, which leaves the finished
    // amount standing for a moment before the fireworks.
    if (countTick_ >= LAST_TICK) {
      apdat_->AddEffect(effects::FireFlower{CENTER_X, 48, 0}, AppData::FORMID_SUB);
      apdat_->PlayChime();
      processStep_ = LOGIN_BONUS_STEP_GET;
    }
    // stepFrame_ grows by one per update here, so testing for even values gives one tick every two
    // updates.
    if (stepFrame_ % 2 == 0) ++countTick_;
  }

  void Offer(bool isTaken) {
    CommonSeb(RESCOM_SEB_COIN).Frame();
    if (!isTaken) return;
    // Pays the full amount from coins_, not the displayed counter. The save is reserved after the
    // grant so that it includes the coins.
    GrantCoins(coins_, CoinHistoryType::LOGIN_BONUS);
    ReserveAutoSave();
    Pop();
  }

  void DrawLoginBonus(Graphics& g) {
    // At 50 percent the flash is 92 by 39. Centring by the current size makes it grow from the
    // middle.
    const int w = WIDTH * size_ / 100, h = HEIGHT * size_ / 100;
    AppData::SetOffsetPosCenter(g, w, h);
    if (processStep_ != LOGIN_BONUS_STEP_SHINING) DrawCard(g);
    if (processStep_ == LOGIN_BONUS_STEP_GET) DrawCommand(g);
    // Drawn over the card, which therefore seems to emerge as the flash fades.
    if (flashAlpha_ > 0) Lib::FillRectAlpha(g, 0, 0, w, h, Lib::WHITE, flashAlpha_);
    // Added in all three steps, because a tap also skips the animation.
    GameView::AddTouch(GameView::ID_DLGCMD);
  }

  void DrawCard(Graphics& g) const {
    g.DrawRect2(0, 0, WIDTH, HEIGHT, AppData::Rgb(176, 125, 78));
    g.DrawRect2(1, 1, WIDTH - 2, HEIGHT - 2, AppData::DEF_COLOR_WHITE);
    g.DrawRect2(2, 2, WIDTH - 4, HEIGHT - 4, AppData::Rgb(255, 233, 204));
    AppData::FillRect(g, 3, 3, WIDTH - 6, HEIGHT - 6, LOGIN_BONUS_BG_START_COLOR, LOGIN_BONUS_BG_END_COLOR, 2);
    g.SetColor(AppData::DEF_COLOR_BLACK);
    // The text shows one day more than loginDays_, while the coins are reckoned from loginDays_
    // itself: at 1 the card speaks of 2 days and pays for one.
    Lib::DrawString2(g, LT("日付が変わりました\n<0>日連続起動!", apdat_->player_->loginDays_ + 1), CENTER_X, 7,
                     Graphics::ANCHOR_CENTER, 5);

    g.FillRect(CENTER_X - 75, 39, 151, 18, AppData::Rgb(255, 227, 133));
    // Half the width of number and coin together, to centre them as a pair: a number 24 wide gives
    // 20, so the coin is drawn at 72 and the number ends at 112.
    const int reach = (AppData::NumImageWidth(shownCoins_, RESCOM_SEB_NUM3) + 16) / 2;
    CommonSeb(RESCOM_SEB_COIN).Draw(g, CENTER_X - reach, 43);
    AppData::DrawNumImage(g, shownCoins_, RESCOM_SEB_NUM3, CENTER_X + reach, 42, Graphics::ANCHOR_RIGHT);
    g.DrawImage(apdat_->resCom_->img[RESCOM_IMG_GET], 137, 44);
  }

  void DrawCommand(Graphics& g) const {
    const std::string caption = LT("ﾎﾞｰﾅｽをうけとる");
    const int width = g.StringWidth(caption) + 16;
    g.FillRect(CENTER_X - width / 2, 59, width, 15, AppData::DEF_CURSOR_COLOR);
    g.DrawString(caption, CENTER_X, 61, Graphics::ANCHOR_CENTER, AppData::DEF_COLOR_BLACK);
    DrawNextMark(g, CENTER_X + width / 2 - 5, 62, RESCOM_SEB_FINGER);
  }

  Step processStep_ = LOGIN_BONUS_STEP_SHINING;
  int stepFrame_ = 0, countTick_ = 0;
  int coins_ = 0, shownCoins_ = 0;
  int flashAlpha_ = 0;
  int size_ = 0;  // of the card, in percent
};

Ref<SubForm> SubFormFactories::CreateLoginBonus(int /*mode*/) { return New<SubFormLoginBonus>(); }
