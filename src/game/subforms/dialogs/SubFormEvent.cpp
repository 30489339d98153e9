/*
 * Shows one news item as a dialog: a small animated scene on top and, below it, a message that is
 * uncovered row by row. The factories at the end fill in the text and build the form; the event
 * type then picks the figures, the jingle, the movement and the drawing. A pass of UpdateEvent
 * moves the scene, uncovers one more row and looks for a press. A press on a half-shown text
 * completes it; one on a complete text goes through Dismiss, which pays the reward and closes the
 * form. An award follows its own course in awardStep_: Hold, Toss, then Cheer.
 */
#include "framework/runtime/text/StringUtil.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/events/EventCommands.h"
#include "game/data/tables/events/EventMessageData.h"
#include "game/data/tables/games/PlatformData.h"
#include "game/model/company/Player.h"
#include "game/model/staff/Staff.h"
#include "game/subforms/Screen.h"
#include "game/subforms/dialogs/FacingAvatar.h"
#include "game/subforms/dialogs/PaperStorm.h"
#include "game/subforms/widgets/Buttons.h"
#include "game/subforms/widgets/Figures.h"
#include "game/subforms/widgets/Rewards.h"
#include "resources/ResCom.h"
#include "resources/ResEvent.h"
#include "resources/ResGame.h"
#include "resources/ResHuman.h"
#include "resources/ResSound.h"

/// Good or bad news below a small scene. The reward is paid when the player dismisses it.
class SubFormEvent final : public SubForm {
 public:
  SubFormEvent(int eventType, std::string eventText, int value, Array<int> reward)
      : SubForm(TYPE_EVENT), eventType_(eventType), eventText_(std::move(eventText)), reward_(std::move(reward)) {
    // `value` matters for a contract alone, as the index into platformData_. DrawScene uses
    // platform_ for that type without a null check, so it has to be set here.
    if (eventType_ == EVENT_TYPE_CONTRACT) platform_ = DataManager::GetInstance()->platformData_[value];
    if (IsCelebration()) paperStorm_.Scatter();
  }

 private:
  static constexpr int FAST_PASSES = 4;
  static constexpr int TEXT_HEIGHT = 77;
  static constexpr int SCENE_X = 2, SCENE_Y = 27, FLOOR_Y = 75;
  static constexpr int CENTERED = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;

  static constexpr int CRY_CHANCE = 2;  // in 101, for each figure and frame
  static constexpr std::array<std::string_view, 9> CRIES{
      "ｷﾞｬｰ", "ｷﾞｮｴｰ", "ｳﾜｰ", "きゃーきゃー!", "ぐはー", "あれー", "ありゃまー", "ﾎﾞｷﾞｬｱ", "ｱﾜﾜ"};

  // The award scene: the two in the middle of the row toss the trophy
  enum class AwardStep { Hold, Toss, Cheer };
  // The inner ends of the two groups that AddRow(4, ...) makes: the left group has the indices 0
  // to 3, the right one 4 to 7. Another group size there would put the trophy into the wrong
  // hands.
  static constexpr int LEFT_BEARER = 3, RIGHT_BEARER = 4;
  static constexpr int HOLD_FRAMES = 21, BEARER_HOLDS_FRAME = 20, BEARER_THROWS_FRAME = 22;
  // Heights count downwards. From 38 the speeds -8 to -1 lift the trophy to 2, speed 0 holds it
  // there for a pass, and 1 to 7 bring it down to 30 on the sixteenth pass, where TossTrophy sets
  // it to 29.
  static constexpr int TROPHY_HELD_Y = 38, TROPHY_LANDED_Y = 29, TROPHY_TOSS_SPEED = -8;

  void InitMode() override { InitEvent(); }
  void UpdateMode() override {
    RunPasses(FAST_PASSES, [this] { UpdateEvent(); });
  }
  void DrawMode(Graphics& g) override { DrawEvent(g); }

  bool IsCelebration() const {
    return eventType_ == EVENT_TYPE_HAPPY || eventType_ == EVENT_TYPE_AWARD || eventType_ == EVENT_TYPE_CONTRACT;
  }
  bool IsTextShown() const { return shownHeight_ >= TEXT_HEIGHT; }
  bool Rewards(int command) const { return !reward_.empty() && reward_[0] == command; }

  // Resets the text and the trophy and casts the scene anew. figures_ has to be emptied before the
  // switch, since the bearers are found by their index in it. A type without a case here, such as
  // EVENT_TYPE_SHIITAKE, gets no figures.
  void InitEvent() {
    shownHeight_ = holdFrame_ = trophySpeed_ = 0;
    trophyY_ = TROPHY_HELD_Y;
    awardStep_ = AwardStep::Hold;
    SetEvent(eventType_);
    figures_.clear();
    switch (eventType_) {
      case EVENT_TYPE_HAPPY:
        AddRow(4, 52, RESHUMAN_SEB_BANZAI_SIMPLE_RIGHT, RESHUMAN_SEB_BANZAI_SIMPLE_DOWN);
        break;
      case EVENT_TYPE_SAD:
        AddMourners();
        jingle_ = RESSOUND_SND_SE_KANASHIMI;
        break;
      case EVENT_TYPE_AWARD:
        AddRow(4, 52, RESHUMAN_SEB_WAIT_RIGHT, RESHUMAN_SEB_WAIT_DOWN);
        // AddRow leaves these two at x 75 and 145. The shifts bring them to 100 and 117, close
        // enough to hold the trophy between them.
        MakeBearer(LEFT_BEARER, 25, RESHUMAN_SEB_EIEIO_RIGHT);
        MakeBearer(RIGHT_BEARER, -28, RESHUMAN_SEB_EIEIO_DOWN);
        break;
      case EVENT_TYPE_CONTRACT:
        AddRow(3, 83, RESHUMAN_SEB_BANZAI_SIMPLE_RIGHT, RESHUMAN_SEB_BANZAI_SIMPLE_DOWN);
        break;
    }
    if (IsCelebration()) jingle_ = RESSOUND_SND_SE_YOROKOBI;
  }

  /// Two groups that face each other across a gap.
  void AddRow(int groupSize, int gap, int leftSeb, int rightSeb) {
    for (int i = 0; i < 2 * groupSize; ++i) {
      const bool isLeft = i < groupSize;
      // Figures stand 18 apart, and the gap is added to the right group alone. With a group of 4
      // and a gap of 52 that gives 21, 39, 57, 75 and then 145, 163, 181, 199, which leaves the
      // middle free.
      AddRandomFigure(figures_, apdat_->player_->GetRoom(0), 21 + 18 * i + (isLeft ? 0 : gap), FLOOR_Y,
                      isLeft ? leftSeb : rightSeb);
    }
  }

  void MakeBearer(int index, int shiftX, int sebId) {
    if (index >= figures_.Length()) return;
    Staff& bearer = *figures_[index];
    bearer.SetPos(bearer.x_ + shiftX, 68);
    bearer.sebId_ = sebId;
    // The bearers stay on this frame until the throw, since AdvanceOnlookers passes them over.
    bearer.sebFrame_ = BEARER_HOLDS_FRAME;
  }

  void AddMourners() {
    for (int i = 0; i < 4; ++i) {
      const Ref<Staff> figure = AddRandomFigure(figures_, apdat_->player_->GetRoom(0), 0, 0, RESHUMAN_SEB_WOW_TORNADE);
      // When no figure is to be had, the rest of the row is left out too. The others stand around
      // x 25, 75, 125 and 175, shifted a little at random.
      if (!figure) return;
      const int shiftX = AppData::Random(-5, 5);
      const int shiftY = AppData::Random(-5, 5);
      figure->SetPos(25 + 50 * i + shiftX, 70 + shiftY);
    }
  }

  void UpdateEvent() {
    UpdateScene();
    // Taken before the text grows, so the pass that uncovers the last row can't also close the
    // form: a press in it still counts as one on unfinished text.
    const bool wasShown = IsTextShown();
    shownHeight_ = std::min(shownHeight_ + 1, TEXT_HEIGHT);
    if (!TakeNextPress(wasShown)) return;
    if (wasShown) return Dismiss();
    shownHeight_ = TEXT_HEIGHT;
  }

  void UpdateScene() {
    if (eventType_ == EVENT_TYPE_SAD) return Mourn();
    if (eventType_ == EVENT_TYPE_AWARD && awardStep_ == AwardStep::Hold) return HoldTrophy();
    if (eventType_ == EVENT_TYPE_AWARD && awardStep_ == AwardStep::Toss) return TossTrophy();
    // An award gets this far only in its Cheer step, so its paper starts to move when the trophy
    // has landed.
    AdvanceFigures(figures_);
    paperStorm_.Update();
  }

  void Mourn() {
    for (const Ref<Staff>& figure : figures_) {
      const int draw = AppData::Random(101);
      if (draw < CRY_CHANCE) figure->AddFukidashi(CRIES);
      figure->UpdateFukidashi();
      figure->AdvanceSebFrame(1);
    }
  }

  static bool IsBearer(int index) { return index == LEFT_BEARER || index == RIGHT_BEARER; }

  void AdvanceOnlookers() {
    for (int i = 0; i < figures_.Length(); ++i) {
      if (!IsBearer(i)) figures_[i]->AdvanceSebFrame(1);
    }
  }

  void HoldTrophy() {
    AdvanceOnlookers();
    if (++holdFrame_ < HOLD_FRAMES) return;
    trophySpeed_ = TROPHY_TOSS_SPEED;
    awardStep_ = AwardStep::Toss;
    // The step has changed by now, so a scene with too few figures goes on as well; just the
    // throwing pose is skipped.
    if (figures_.Length() <= RIGHT_BEARER) return;
    figures_[LEFT_BEARER]->sebFrame_ = figures_[RIGHT_BEARER]->sebFrame_ = BEARER_THROWS_FRAME;
  }

  void TossTrophy() {
    if (frame_ % 2 == 0 && figures_.Length() > RIGHT_BEARER) {
      figures_[LEFT_BEARER]->x_ -= 1;
      figures_[RIGHT_BEARER]->x_ += 1;
    }
    AdvanceOnlookers();
    trophyY_ += trophySpeed_++;
    // The speed has to be tested too: after the first pass the trophy is at 30, past the landing
    // height already, but still on its way up with speed -7.
    if (trophySpeed_ < 1 || trophyY_ < TROPHY_LANDED_Y) return;

    trophyY_ = TROPHY_LANDED_Y;
    apdat_->AddEffect(effects::FireFlower{113, 68, 0}, AppData::FORMID_SUB);
    for (int i = 0; i < figures_.Length(); ++i) {
      figures_[i]->sebId_ = i <= LEFT_BEARER ? RESHUMAN_SEB_BANZAI_SIMPLE_RIGHT : RESHUMAN_SEB_BANZAI_SIMPLE_DOWN;
      figures_[i]->sebFrame_ = 0;
    }
    awardStep_ = AwardStep::Cheer;
  }

  void Dismiss() {
    if (!reward_.empty()) GrantReward(*apdat_->player_);
    Pop();
  }

  void GrantReward(Player& player) const {
    // Needs a reward_ that isn't empty, which Dismiss checks. The commands below read reward_[1],
    // and SCR_SPECIAL_COMMAND reads reward_[2] as well. An award pays money, and a command without
    // a case pays nothing.
    switch (reward_[0]) {
      case EventCommands::SCR_GET_ITEM:
        player.AddItem(reward_[1]);
        break;
      case EventCommands::SCR_GET_AWARD:
      case EventCommands::SCR_GET_MONEY:
        player.AddMoney(reward_[1]);
        break;
      case EventCommands::SCR_GET_COIN:
        GrantCoins(reward_[1], CoinHistoryType::IN_GAME);
        break;
      case EventCommands::SCR_SPECIAL_COMMAND:
        player.AddReleaseOptionEvent(reward_[1], reward_[2]);
        break;
      case EventCommands::SCR_GET_MEETING_POINT:
        player.AddInspirationPoint(reward_[1], false);
        break;
    }
  }

  void DrawEvent(Graphics& g) {
    AppData::DrawWindow(g, AppData::WINDOW_TYPE_EVENT, LT("イベント"), 224, 196, 0, true, false);
    resEvents_->DrawSeb(g, SCENE_X, SCENE_Y, RESEVENT_SEB_STAGE);
    DrawScene(g);
    AppData::DrawInfoBar(g, 10, 111, 205, 81);
    DrawNextMark(g, 203, 182, RESCOM_SEB_PUSH);
    DrawMessage(g);
    if (eventType_ == EVENT_TYPE_SHIITAKE && IsTextShown()) {
      DrawButton(g, LT("そうですか"), 112, 161, 100, 0, true, isTouchEnable_);
    }
    GameView::AddTouch(GameView::ID_DLGCMD);
  }

  void DrawScene(Graphics& g) {
    constexpr int GOLDEN_CUP = 3;
    // Keeps figures and paper inside the stage. What is drawn later lies in front: the trophy
    // covers its bearers, while the platform's icon is behind the figures.
    const ClipGuard clip(g, SCENE_X + 2, SCENE_Y + 2, 216, 76);
    switch (eventType_) {
      case EVENT_TYPE_HAPPY:
        DrawFigures(g, figures_, SCENE_X, SCENE_Y);
        if (!Rewards(EventCommands::SCR_SPECIAL_COMMAND)) break;
        apdat_->resGame_->DrawSebAnchor(g, 112, 47, RESGAME_SEB_RELEASE_EVENT_BUTTON, reward_[1], CENTERED);
        break;
      case EVENT_TYPE_SAD:
        DrawMourners(g);
        break;
      case EVENT_TYPE_AWARD:
        DrawDisplayFrame(g);
        DrawFigures(g, figures_, SCENE_X, SCENE_Y);
        // trophyY_ is relative to 34, so in the window the trophy goes from 72 up to 36 and lands
        // at 63.
        apdat_->resCom_->DrawSebAnchor(g, 111, 34 + trophyY_, RESCOM_SEB_ICON_TROPHY, GOLDEN_CUP, CENTERED);
        break;
      case EVENT_TYPE_CONTRACT:
        DrawDisplayFrame(g);
        platform_->DrawIcon(g, 111, 68);
        DrawFigures(g, figures_, SCENE_X, SCENE_Y);
        break;
      case EVENT_TYPE_SHIITAKE:
        DrawMushroomGuest(g);
        break;
    }
    paperStorm_.Draw(g);
  }

  void DrawDisplayFrame(Graphics& g) const {
    resEvents_->DrawSebAnchor(g, 110, 34, HAPPY_SEB_FRAME, Graphics::ANCHOR_CENTER);
  }

  void DrawMourners(Graphics& g) const {
    Lib::FillRectAlpha(g, SCENE_X, SCENE_Y, 220, 80);
    for (const Ref<Staff>& figure : figures_) {
      figure->Draw(g, SCENE_X, SCENE_Y);
      figure->DrawFukidashi(g, SCENE_X, SCENE_Y);
    }
  }

  void DrawMushroomGuest(Graphics& g) const {
    constexpr int ARMCHAIR_SEB = 1, SUIT_IMAGE = 0, MUSHROOM_HEAD_IMAGE = 54;
    resEvents_->DrawSeb(g, 80, 57, ARMCHAIR_SEB);
    {
      const FlipGuard mirrored(g, Graphics::FLIP_HORIZONTAL);
      g.DrawImage(apdat_->resAvatarBody_->img[SUIT_IMAGE], 100, 81, 210, 63, 30, 21);
    }
    g.DrawImage(apdat_->resChip_->img[MUSHROOM_HEAD_IMAGE], 95, 49);
    DrawFacingAvatar(g, *apdat_->player_->avatar_, 85, 102, false);
  }

  void DrawMessage(Graphics& g) const {
    // The whole message is laid out at each draw and the clip cuts it off below shownHeight_, so
    // lines don't shift while it appears. At 77 the clip leaves 2 pixels of the info bar free
    // above and below.
    const ClipGuard revealed(g, 12, 113, 203, shownHeight_);
    if (AppData::IsEn()) {
      const LocalizeSettingGuard fullSize(false);
      TextLayout::Draw(g, eventText_, 15, 116, 195, 71, AppData::DEF_COLOR_WHITE, 5, CENTERED);
    } else {
      g.SetColor(AppData::DEF_COLOR_WHITE);
      Lib::DrawString2(g, eventText_, 10, 111, 205, 81, CENTERED, 6);
    }
  }

  const int eventType_;
  const std::string eventText_;
  const Array<int> reward_;  // {EventCommands::SCR_..., value, second value}
  const PlatformData* platform_ = nullptr;

  Figures figures_;
  PaperStorm paperStorm_;
  int shownHeight_ = 0;  // of the message, which is revealed from the top
  AwardStep awardStep_ = AwardStep::Hold;
  int holdFrame_ = 0, trophyY_ = 0, trophySpeed_ = 0;
};

Ref<SubForm> SubFormFactories::CreateEvent(int eventType, std::string_view eventText, const Replacement& repParam,
                                           int value, Array<int> scr) {
  std::string text = repParam ? StringUtil::Replace(eventText, *repParam) : std::string(eventText);
  return New<SubFormEvent>(eventType, std::move(text), value, std::move(scr));
}

Ref<SubForm> SubFormFactories::CreateEvent(const EventMessageData* data, const Replacement& repParam, int value,
                                           Array<int> scr) {
  return CreateEvent(data->type_, data->text_, repParam, value, std::move(scr));
}

Ref<SubForm> SubFormFactories::CreateEvent(int index, const Replacement& repParam, int value, Array<int> scr) {
  return CreateEvent(DataManager::GetInstance()->eventMessageData_[index], repParam, value, std::move(scr));
}

Ref<SubForm> SubFormFactories::MakeEvent(std::string_view eventText, const Replacement& repParam) {
  // The value 0 goes unread, as it counts for contracts alone, and the empty array means that
  // dismissing pays nothing.
  return CreateEvent(SubForm::EVENT_TYPE_HAPPY, eventText, repParam, 0, {});
}
