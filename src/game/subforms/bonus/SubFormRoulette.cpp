/*
 * Runs the login roulette as a state machine: wait, accelerate, rotate, brake, show the prize, and
 * then offer another spin or say goodbye. UpdateRoulette moves the reel, lets RunState react and
 * clicks as boxes pass, while RouletteReel holds the prizes and their positions. A spin is paid
 * for in StartSpin and its prize granted in Win, and HoldsSaves covers the time between. The
 * drawing methods choose button, banner and farewell by the same state. Notices that need a screen
 * of their own wait until after the banner or until closing.
 */
#include "framework/runtime/text/StringUtil.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/RouletteData.h"
#include "game/data/tables/events/EventData.h"
#include "game/data/tables/events/TalkData.h"
#include "game/data/tables/people/HelperData.h"
#include "game/model/company/Player.h"
#include "game/subforms/Screen.h"
#include "game/subforms/bonus/BonusDates.h"
#include "game/subforms/bonus/RouletteReel.h"
#include "game/subforms/dialogs/FacingAvatar.h"
#include "game/subforms/widgets/Balloons.h"
#include "game/subforms/widgets/Buttons.h"
#include "game/subforms/widgets/Figures.h"
#include "game/subforms/widgets/Rewards.h"
#include "resources/ResCom.h"
#include "resources/ResSound.h"

/// The login roulette: one spin a day, with better prizes for more days in a row.
class SubFormRoulette final : public SubForm {
 public:
  // The first day arrives as 0 and has level 1; loginDays 9 means day 10 and level 7. rareLevel_
  // is computed from days_, so days_ must stay declared before it.
  explicit SubFormRoulette(int loginDays)
      : SubForm(TYPE_ROULETTE), days_(loginDays + 1), rareLevel_(std::clamp(days_, 1, HIGHEST_LEVEL)) {}

  /// From the spin to its prize.
  bool HoldsSaves() const override {
    // In these three states the spin is already deducted but the prize not yet given, so a save
    // would keep the loss without the gain.
    return processStep_ > ROULETTE_STATE_START_WAIT && processStep_ < ROULETTE_STATE_GET_PRIZE;
  }

 private:
  // HoldsSaves and DrawRoulette compare states by order, so a new one must be inserted where it
  // occurs in the course of a spin.
  enum State : int {
    ROULETTE_STATE_START_WAIT,
    ROULETTE_STATE_START,
    ROULETTE_STATE_ROTATION,
    ROULETTE_STATE_STOP,
    ROULETTE_STATE_GET_PRIZE,
    ROULETTE_STATE_WAIT,
    ROULETTE_STATE_NEXT_TIME,
  };
  static constexpr int HIGHEST_LEVEL = 7;
  static constexpr int GENRE_UNITS = 3, COMMAND_UNITS = 3, SPEED_DEVELOP_COMMAND = 3;
  // The banner waits and slides in; then the prize's name rises into it.
  static constexpr int BANNER_DELAY = 10, NAME_FRAME = 16, NAME_RISE_FRAMES = 15;
  static constexpr int WIDTH = 240, HEIGHT = 212;
  static constexpr int CENTERED = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;

  void InitMode() override { InitRoulette(); }
  void UpdateMode() override { UpdateRoulette(); }
  void DrawMode(Graphics& g) override { DrawRoulette(g); }

  void InitRoulette() {
    bannerFrame_ = lastIndex_ = spinTime_ = 0;
    hasTicked_ = false;
    // The reel is filled before AwaitSpin, which looks at its prizes to decide whether a spin is
    // possible.
    reel_.Fill(rareLevel_);
    AwaitSpin();
    StartEvent(EventIds::EV_FIRST_ROULETTE);
  }

  int GetSpinsLeft() const { return apdat_->player_->GetLoginRouletteCount(); }
  void AwaitSpin() {
    // With no prizes for the level, the form goes to the farewell even if spins are left, rather
    // than start a reel without boxes.
    const bool canSpin = GetSpinsLeft() > 0 && !reel_.GetPrizes().empty();
    processStep_ = canSpin ? ROULETTE_STATE_START_WAIT : ROULETTE_STATE_NEXT_TIME;
  }
  std::string GetLevelText() const {
    return std::to_string(rareLevel_) + (rareLevel_ == HIGHEST_LEVEL ? " (Max)" : "");
  }
  bool TakeSelect() const { return canvas_->CheckKeyPulse(Canvas::KEY_SELECT); }

  void UpdateRoulette() {
    // Clears the flag while reading it, so the dialog opens once; the roulette itself rests for
    // that frame.
    if (std::exchange(apdat_->player_->rouletteLevelUp_, false)) {
      Push(CreateDialog(LT("ﾚｱﾚﾍﾞﾙが\nLv<0>\nになりました!", GetLevelText())));
      return;
    }
    reel_.Move();
    RunState();
    // An empty reel has no box at the cursor to ask for.
    if (processStep_ != ROULETTE_STATE_START_WAIT && !reel_.GetPrizes().empty()) Tick();
  }

  void RunState() {
    switch (processStep_) {
      case ROULETTE_STATE_START_WAIT:
        if (TakeSelect()) return StartSpin();
        if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) Close();
        break;
      case ROULETTE_STATE_START:
        if (reel_.Accelerate()) processStep_ = ROULETTE_STATE_ROTATION;
        break;
      case ROULETTE_STATE_ROTATION:
        // The stop press is read only here, so pressing during the acceleration does nothing.
        if (TakeSelect()) reel_.BeginBraking(), processStep_ = ROULETTE_STATE_STOP;
        break;
      case ROULETTE_STATE_STOP:
        if (reel_.Brake()) Win();
        break;
      case ROULETTE_STATE_GET_PRIZE:
        // The counter starts at -10 and has to pass 31, so the banner takes 42 updates before a
        // key can dismiss it.
        if (++bannerFrame_ > NAME_FRAME + NAME_RISE_FRAMES) EndBanner();
        break;
      case ROULETTE_STATE_WAIT:
        // Goes back through AwaitSpin, which either offers the next spin or turns to the farewell.
        if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU, Canvas::KEY_SELECT)) AwaitSpin();
        break;
      case ROULETTE_STATE_NEXT_TIME:
        if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU, Canvas::KEY_SELECT)) Close();
        break;
    }
  }

  void StartSpin() {
    reel_.BeginSpin();
    processStep_ = ROULETTE_STATE_START;
    apdat_->player_->SubLoginRouletteCount(1);
    // The start of the spin is remembered here but reaches the player in Win, together with the
    // prize.
    spinTime_ = AppData::GetTime();
    SetSoftLabel(AppData::SOFT_NONE, AppData::SOFT_NONE);
  }

  /// The prize is in sight now, and is saved before its banner: nobody spins anew by closing the game.
  void Win() {
    bannerFrame_ = -BANNER_DELAY;
    // The state has to change before AutoSave below, because HoldsSaves is true while it is still
    // ROULETTE_STATE_STOP.
    processStep_ = ROULETTE_STATE_GET_PRIZE;
    SetSoftLabel(AppData::SOFT_NONE, AppData::SOFT_MODORU);
    Grant(reel_.GetPrizeAtCursor(), *apdat_->player_);
    if (spinTime_ > 0) apdat_->player_->lastLoginRouletteTime_ = spinTime_;
    apdat_->AutoSave();
  }

  void EndBanner() {
    apdat_->PlayChime();
    processStep_ = ROULETTE_STATE_WAIT;
    if (std::exchange(isPurseFull_, false)) CheckRoomForCoins(reel_.GetPrizeAtCursor().prize_);  // says so
  }

  /// Opens no screen, for the banner is still to come.
  void Grant(const RouletteData& row, Player& player) {
    // What the number means depends on the type: an amount for money, coins and points, an ID for
    // ideas, helpers and items, and a command number for special commands.
    const int prize = row.prize_;
    switch (row.type_) {
      case RouletteData::TYPE_MONEY:
        return player.AddMoney(prize);
      case RouletteData::TYPE_COIN:
        // A refusal is only noted here; EndBanner reports it once the banner is over.
        isPurseFull_ = !player.AddCoin(prize, CoinHistoryType::IN_GAME);
        return;
      case RouletteData::TYPE_GENRE_IDEA:
        if (!dataMan_->ideaData_.FindRow(prize))
          return Lib::Log("SubForm.updateRoulette: ｼﾞｬﾝﾙｱｲﾃﾞｱのIDが配列の範囲外");
        return player.AddIdea(prize, GENRE_UNITS);
      case RouletteData::TYPE_HELPER:
        if (!dataMan_->helperData_.Find(prize)) return Lib::Log("SubForm.updateRoulette: 助っ人のIDが配列の範囲外");
        player.AddHelper(dataMan_->helperData_[prize]);
        dataMan_->eventData_[EventIds::EV_ADD_MENU_HELPER]->ExeAutoEvent(true, /*term=*/false);
        return;
      case RouletteData::TYPE_MEETING_POINT:
        player.AddInspirationPoint(prize, false);
        return;
      case RouletteData::TYPE_SPECIAL_COMMAND:
        // Numbers 0 to 2 release an option event and 3 charges the fast development; a higher one
        // has no effect.
        if (prize < SPEED_DEVELOP_COMMAND) player.AddReleaseOptionEvent(prize, COMMAND_UNITS);
        if (prize == SPEED_DEVELOP_COMMAND) player.ChargeSpeedDevelop(COMMAND_UNITS);
        return;
      case RouletteData::TYPE_ITEM:
        if (!dataMan_->itemData_.FindRow(prize)) return Lib::Log("SubForm.updateRoulette: ｱｲﾃﾑのID画配列の範囲外");
        return player.AddItem(prize);
    }
  }

  void Close() {
    // Prizes are added without a look at the space in the item box, so an overflow is dealt with
    // on the way out.
    if (apdat_->player_->ItemboxIsOverflowing()) Push(CreateSubForm(TYPE_ITEM_BOX_FULL));
    Pop();
  }

  /// Clicks when a new box reaches the cursor, but not in two frames running.
  void Tick() {
    const int index = reel_.GetIndexAtCursor();
    // Stores the new index and compares the old one in a single step.
    const bool isNewBox = std::exchange(lastIndex_, index) != index;
    if (isNewBox && !hasTicked_) apdat_->PlaySe(RESSOUND_SND_SE_PURIN_B);
    // Remembers the change of box, not the sound. For indices 3, 4, 5, 5, 6 the reel clicks at 4,
    // stays silent at 5 and clicks again at 6; while a box passes in each frame it remains silent.
    hasTicked_ = isNewBox;
  }

  void DrawRoulette(Graphics& g) {
    AppData::SetOffsetPosCenter(g, WIDTH, HEIGHT, 0, VIEW_H);
    DrawCabinet(g);
    DrawStrip(g);
    if (processStep_ == ROULETTE_STATE_START_WAIT) Lib::FillRectAlpha(g, 28, 30, 183, 146, Lib::BLACK, 64);
    // The frame around the cursor appears from the moment the reel can be stopped.
    if (processStep_ >= ROULETTE_STATE_ROTATION) DrawCursorRect(g, 20, 93, 198, 21, false);
    if (processStep_ == ROULETTE_STATE_GET_PRIZE || processStep_ == ROULETTE_STATE_WAIT) DrawBanner(g);
    DrawFacingAvatar(g, *apdat_->player_->avatar_, 21, 208, false);
    DrawTalkChara(g, 220, 208, TalkData::TYPE_OPERATOR, 0, 0);
    if (const std::string caption = GetCaption(); !caption.empty())
      DrawMeetingButton(g, caption, 120, 179, 90, 0, true);
    if (processStep_ == ROULETTE_STATE_NEXT_TIME) DrawFarewell(g);
    if (apdat_->player_->lastLoginRouletteTime_ > 0) DrawLastSpin(g);
  }

  void DrawCabinet(Graphics& g) const {
    Lib::FillGradationRectV(g, 0, 0, WIDTH, HEIGHT, AppData::Rgb(255, 255, 250), AppData::Rgb(255, 252, 128), 5);
    for (const int y : {0, 2, 209, 211}) g.FillRect(0, y, WIDTH, 1, AppData::Rgb(184, 181, 7));
    Lib::FillGradationRect2(g, 15, 26, 210, 160, AppData::Rgb(191, 164, 95), AppData::Rgb(205, 176, 120),
                            AppData::Rgb(205, 187, 149));
    AppData::DrawInfoBar(g, 12, 4, 216, 23, AppData::INFO_BAR_COLOR_ORANGE5);
    TextLayout::Draw(g, LT("連続<0>日目 「ﾚｱﾚﾍﾞﾙ <1>」", StringUtil::Join("\t", days_, GetLevelText())), 12, 4, 216, 23,
                     AppData::DEF_COLOR_DARK_BROWN, 0, CENTERED);
    Lib::DrawShadowRect2(g, 27, 29, 186, 149, AppData::Rgb(112, 86, 20), AppData::Rgb(149, 136, 109));
  }

  void DrawStrip(Graphics& g) const {
    constexpr int TOP = 30, VISIBLE_H = 146;
    const ClipGuard clip(g, 28, TOP, 184, VISIBLE_H);
    for (int i = 0; i < reel_.GetPrizes().Length(); ++i) {
      // A box at position 0 lies completely above the window, its lower edge at TOP, and moves
      // into sight as its position grows. The clip cuts boxes that are partly outside.
      const int y = TOP - RouletteReel::ROULETTE_BOX_H + reel_.GetBoxY(i);
      if (y < TOP + VISIBLE_H) DrawRouletteBox(g, *reel_.GetPrizes()[i], 28, y);
    }
  }

  void DrawRouletteBox(Graphics& g, const RouletteData& row, int x, int y) const {
    g.FillRect(x, y, RouletteReel::ROULETTE_BOX_W, RouletteReel::ROULETTE_BOX_H, AppData::DEF_COLOR_WHITE);
    g.FillRect(x + 1, y + 1, 31, 19, AppData::Rgb(227, 228, 251));
    CommonSeb(RESCOM_SEB_LV).Draw(g, x + 3, y + 7);
    AppData::DrawNumImage(g, row.rareLevel_, RESCOM_SEB_NUM3, x + 30, y + 5, Graphics::ANCHOR_RIGHT);
    g.SetColor(AppData::DEF_COLOR_GRAY5);
    g.DrawText(GetPrizeText(row), x + 30, y + 12, 149, Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_MIDDLE);
  }

  static std::string GetPrizeText(const RouletteData& row) {
    return (row.type_ == RouletteData::TYPE_MONEY ? "<pic=pic_icon_money>" : "") + row.GetPrizeName();
  }

  void DrawBanner(Graphics& g) const {
    // Added before the early return, so the touch area exists during the delay as well.
    AddTouchAroundButton();
    if (bannerFrame_ < 0) return;
    const int x = Graph::Easing(VIEW_W, 5, 10, bannerFrame_, 80);
    AppData::DrawInfoBar(g, x, 76, 230, 60, AppData::INFO_BAR_COLOR_YELLOW2);
    DrawBorderString(g, LT("景品を手に入れた!"), x + 115, 83, AppData::DEF_COLOR_BLACK, AppData::DEF_COLOR_WHITE,
                     Graphics::ANCHOR_CENTER);

    // The name starts 35 lower, at 136 and thus below the clip's end at 134, and rises from frame
    // 16 to its place at frame 31.
    const int sunk = Graph::Easing(35, 0, NAME_RISE_FRAMES, bannerFrame_ - NAME_FRAME, 80);
    const ClipGuard clip(g, x + 2, 78, 226, 56);
    const FontGuard large(g, 24);
    g.SetColor(AppData::DEF_COLOR_WHITE);
    g.DrawTextBold(GetPrizeText(reel_.GetPrizeAtCursor()), x + 2, 101 + sunk, 226, AppData::Rgb(46, 46, 46),
                   Graphics::ANCHOR_CENTER);
  }

  static void AddTouchAroundButton() {
    GameView::AddTouch(GameView::ID_DLGCMD, TouchOption::Create(TouchOption::FLAG_MIN_PRIORITY));
  }

  /// Of the button; empty while there is none.
  std::string GetCaption() const {
    switch (processStep_) {
      case ROULETTE_STATE_START_WAIT:
        return LT("あと<0>回", GetSpinsLeft());
      case ROULETTE_STATE_ROTATION:
        return LT("ｽﾄｯﾌﾟ!!");
      case ROULETTE_STATE_WAIT:
        // The spin was deducted at its start, so the count already tells whether another is left.
        return LT(GetSpinsLeft() > 0 ? "もう１回" : "また明日");
      case ROULETTE_STATE_NEXT_TIME:
        return LT("また明日");
      case ROULETTE_STATE_START:
      case ROULETTE_STATE_STOP:
      case ROULETTE_STATE_GET_PRIZE:
        break;
    }
    return {};
  }

  static void DrawFarewell(Graphics& g) {
    Lib::FillRectAlpha(g, 0, 0, WIDTH, HEIGHT);
    AppData::DrawInfoBar(g, 5, 87, 230, 39, AppData::INFO_BAR_COLOR_ORANGE5);
    TextLayout::Draw(g, LT("また明日 挑戦してね!\n日付は明け方ころに変わります。"), 5, 87, 230, 39,
                     AppData::DEF_COLOR_BLACK, 5, CENTERED);
    AddTouchAroundButton();
  }

  /// Between the panel and the menu's tabs.
  void DrawLastSpin(Graphics& g) const {
    constexpr int BAR_H = 23, TABS_H = 34;
    // Measured from the view rather than the centred panel, since the bar has to keep clear of the
    // tabs at the foot.
    const AbsoluteOriginGuard origin(g, (VIEW_W - WIDTH) / 2, 0);
    // Takes the higher of two places. With a view 320 high, 5 below the panel would be 271, but
    // the tabs allow 263; at 400 the bar stays by the panel at 311.
    const int y = std::min((VIEW_H + HEIGHT) / 2 + 5, VIEW_H - TABS_H - BAR_H);
    Lib::FillGradationRect3(g, 5, y, 230, BAR_H, AppData::Rgb(69, 69, 69), AppData::Rgb(238, 238, 238),
                            AppData::Rgb(168, 168, 168), AppData::Rgb(140, 140, 140));
    g.DrawString(LT("前回ﾌﾟﾚｲ <0>/<1>/<2> <3>:<4> 頃", GetDateValues(apdat_->player_->lastLoginRouletteTime_)),
                 WIDTH / 2, y + BAR_H / 2, CENTERED, AppData::DEF_COLOR_WHITE);
  }

  const int days_, rareLevel_;
  RouletteReel reel_;
  State processStep_ = ROULETTE_STATE_START_WAIT;
  int bannerFrame_ = 0;
  int lastIndex_ = 0;  // of the prize that was at the cursor
  bool hasTicked_ = false;
  // Set by Grant when the coins were refused and cleared by EndBanner.
  bool isPurseFull_ = false;
  std::int64_t spinTime_ = 0;
};

Ref<SubForm> SubFormFactories::CreateRoulette(int loginDays) { return New<SubFormRoulette>(loginDays); }
