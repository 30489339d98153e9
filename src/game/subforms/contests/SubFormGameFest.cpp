/*
 * Plays the exhibition day as a chain of steps. InitGameFest settles the outcome, the helper and
 * the prize before the first step runs. From then on UpdateGameFest hands a running frame number
 * to the handler of the current step, which moves on through ChangeStep until one of the two
 * endings calls Close. The handlers write values such as darkness_, curtainY_ and resultSize_, and
 * the drawing reads them: first the scene, then the darkness, then the result window.
 */
#include <optional>

#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/ItemData.h"
#include "game/data/tables/events/EventIds.h"
#include "game/data/tables/games/GameFestData.h"
#include "game/data/tables/people/HelperData.h"
#include "game/model/company/Player.h"
#include "game/model/projects/Proposal.h"
#include "game/model/staff/Staff.h"
#include "game/play/develop/Treasure.h"
#include "game/screens/toolkit/MusicWithOpening.h"
#include "game/subforms/Screen.h"
#include "game/subforms/contests/FestHall.h"
#include "game/subforms/contests/FestOutcome.h"
#include "resources/ResCom.h"
#include "resources/ResEffect.h"
#include "resources/ResEvent.h"
#include "resources/ResHuman.h"
#include "resources/ResSound.h"

/// The day of the game exhibition. It boosts the title on sale and ends with a prize; sometimes a helper is caught. All
/// that is the company's from the start, so that no restart in between takes it back.
class SubFormGameFest final : public SubForm {
 public:
  explicit SubFormGameFest(GameFestData* gameFestData) : SubForm(TYPE_GAMEFEST), gameFestData_(gameFestData) {}

  /// Its booth is paid for, but the day hasn't begun.
  bool HoldsSaves() const override { return !hall_; }

 private:
  // The result is followed by the five steps of the helper, or by the normal end.
  enum Step {
    // The order counts: DrawCounter takes a value above GAMEFEST_STEP_SHOWTIME to mean that the
    // show is over.
    GAMEFEST_STEP_FADE_IN,
    GAMEFEST_STEP_SHOWTIME,
    GAMEFEST_STEP_RESULT,
    GAMEFEST_STEP_NUVRAKUN_KYOROKYORO,
    GAMEFEST_STEP_NUVRAKUN_DASH,
    GAMEFEST_STEP_NUVRAKUN_CAPTURE,
    GAMEFEST_STEP_NUVRAKUN_FADE_OUT,
    GAMEFEST_STEP_END_WAIT,
    GAMEFEST_STEP_NORMAL_END
  };
  static constexpr int CENTER = Graphics::ANCHOR_CENTER, MIDDLE = CENTER | Graphics::ANCHOR_MIDDLE;
  static constexpr int SIZE = FestHall::SIZE, FAST_PASSES = 4, FADE_FRAMES = 20, DIMMED = 128;
  static constexpr int BAR_Y = 182, BAR_H = SIZE - BAR_Y;
  static constexpr int SHOWTIME_FRAMES = 300, COUNT_INTERVAL = 10;
  static constexpr int NO_RECORD = -1, RECORD_BLINK_FRAMES = 100;
  static constexpr int HELPER_STAFF_ID = 44, CURTAIN_X = 180, CURTAIN_FLOOR_Y = 110;
  /// The second of a booth's helper rates holds from so many calls on.
  static constexpr int HELPER_RATE_CALLS = 3;

  void InitMode() override { InitGameFest(); }
  void UpdateMode() override { UpdateGameFest(); }
  void DrawMode(Graphics& g) override { DrawGameFest(g); }

  bool ShowsResult() const { return processStep_ == GAMEFEST_STEP_RESULT || processStep_ == GAMEFEST_STEP_NORMAL_END; }

  // Set-up

  void InitGameFest() {
    // The rest of the set-up reads gameFestData_ without a check, so null is replaced by the first
    // booth here.
    if (!gameFestData_) gameFestData_ = dataMan_->gameFestData_[0];
    // From here on HoldsSaves returns false, because it only asks whether the hall exists.
    hall_.emplace(gameFestData_->guests_);
    staff_ = Staff::CreateStaff(HELPER_STAFF_ID);
    staff_->SetPos(55, 144);
    staff_->sebId_ = RESHUMAN_SEB_WAIT_UP;
    outcome_ = FestOutcome::Of(*apdat_->player_, gameFestData_->rank_);
    if (apdat_->proposal_) {
      apdat_->proposal_->BoostDownloads(outcome_.downloadRatio);
      Lib::Log("ｹﾞｰﾑﾌｪｽﾀによるDL数増加率 = " + std::to_string(outcome_.downloadRatio));
    }
    helper_ = ChooseHelper();
    if (helper_) apdat_->player_->AddHelper(helper_);
    WinPrize();
    SetEvent(EVENT_TYPE_GAMEFEST);
  }

  /// Null when nobody comes.
  HelperData* ChooseHelper() const {
    Array<HelperData*> helpers;
    for (HelperData* helper : dataMan_->helperData_) {
      if (helper->GameFestTermIsOk()) helpers.push_back(helper);
    }
    if (helpers.empty()) return nullptr;
    // One candidate is drawn and no second one is tried. If it already stands at MAX_NUM, or the
    // chance below fails, nobody comes.
    const int index = AppData::Random(helpers.Length());
    const int calls = helpers[index]->GetNum();
    if (calls >= HelperData::MAX_NUM) return nullptr;

    const Array<int>& rates = gameFestData_->helperRates_;
    const int chance = Graph::Easing(rates[0], rates[1], HELPER_RATE_CALLS, calls, 0);
    Lib::Log("ゲームフェスタ助っ人出現率 = " + std::to_string(chance) + "%");
    const int draw = Lib::Random(100);
    return draw < chance ? helpers[index] : nullptr;
  }

  // The day

  void UpdateGameFest() {
    music_.Play();
    // While the dimming behind the result clears, only Brighten runs. Visitors, lights and the
    // helper's turns stand still until darkness_ is 0.
    if (processStep_ == GAMEFEST_STEP_NUVRAKUN_KYOROKYORO && darkness_ > 0) return Brighten();
    RunPasses(FAST_PASSES, [this] {
      // The count goes up before the handler runs, so the 0 set by ChangeStep survives and a new
      // step begins at frame 0. Raised after the call, it would begin at 1 and LookAround would
      // miss its opening event.
      RunStep(stepFrame_++);
      hall_->MoveVisitors();
    });
    hall_->SweepLights();
  }

  void RunStep(int frame) {
    switch (processStep_) {
      case GAMEFEST_STEP_FADE_IN:
        return FadeIn(frame);
      case GAMEFEST_STEP_SHOWTIME:
        return Showtime(frame);
      case GAMEFEST_STEP_RESULT:
        return ShowResult(frame);
      case GAMEFEST_STEP_NUVRAKUN_KYOROKYORO:
        return LookAround(frame);
      case GAMEFEST_STEP_NUVRAKUN_DASH:
        return Dash(frame);
      case GAMEFEST_STEP_NUVRAKUN_CAPTURE:
        return Struggle(frame);
      case GAMEFEST_STEP_NUVRAKUN_FADE_OUT:
        return FadeOut(frame);
      case GAMEFEST_STEP_END_WAIT:
        return EndWithHelper(frame);
      case GAMEFEST_STEP_NORMAL_END:
        return EndNormally(frame);
    }
  }

  void ChangeStep(Step step) {
    processStep_ = step;
    stepFrame_ = 0;
  }

  void FadeIn(int frame) {
    darkness_ = Graph::Easing(255, 0, FADE_FRAMES, frame, 80);
    if (frame >= FADE_FRAMES) ChangeStep(GAMEFEST_STEP_SHOWTIME);
  }

  // Visitors are admitted in frames 0 to 299. After that the step waits for the hall to empty, so
  // its length isn't fixed.
  void Showtime(int frame) {
    if (frame < SHOWTIME_FRAMES) {
      hall_->AdmitVisitors(frame, outcome_.visitorRatio);
      if (frame % COUNT_INTERVAL == 0) CountVisitors();
    } else if (hall_->IsEmpty()) {
      ChangeStep(GAMEFEST_STEP_RESULT);
    }
    if (recordBlink_ > 0) --recordBlink_;
  }

  // The total is added in 30 equal parts, at frames 0, 10 and so on to 290. Whole-number division
  // drops the rest: 1000 visitors give 33 a time and end at 990. Against an old record of 500, the
  // 16th part brings 528 at frame 150, and from there the saved record follows the count.
  void CountVisitors() {
    countedVisitors_ += outcome_.visitors / (SHOWTIME_FRAMES / COUNT_INTERVAL);
    int& record = apdat_->save_->ints[AppData::SAVEI_VISITORS_NUM_RECORD];
    if (countedVisitors_ <= record) return;
    record = countedVisitors_;
    // Only the first count above the old record starts the blinking. Without the check, later
    // counts would start it over.
    if (recordBlink_ == NO_RECORD) recordBlink_ = RECORD_BLINK_FRAMES;
  }

  // After a pause of 20 frames come three stages of 20: the scene dims from frame 20 to 40, the
  // window grows from 40 to 60, and its white cover fades from 60 to 80. TakeNextPress isn't
  // called before frame 80.
  void ShowResult(int frame) {
    darkness_ = Graph::Easing(0, DIMMED, FADE_FRAMES, frame - FADE_FRAMES, 80);
    resultSize_ = Graph::Easing(0, 100, FADE_FRAMES, frame - 2 * FADE_FRAMES, 80);
    resultFlash_ = Graph::Easing(255, 0, FADE_FRAMES, frame - 3 * FADE_FRAMES, 80);
    if (frame < 4 * FADE_FRAMES || !TakeNextPress()) return;
    ChangeStep(helper_ ? GAMEFEST_STEP_NUVRAKUN_KYOROKYORO : GAMEFEST_STEP_NORMAL_END);
  }

  // Carries on from the dimmed level that ShowResult left, so the brightness doesn't jump.
  void EndNormally(int frame) {
    darkness_ = Graph::Easing(DIMMED, 255, FADE_FRAMES, frame, -100);
    if (frame >= FADE_FRAMES) Close();
  }

  // The helper

  void Brighten() { darkness_ = Graph::Easing(DIMMED, 0, FADE_FRAMES, ++brightenFrame_, 0); }

  /// The helper turns faster and faster, then runs off.
  void LookAround(int frame) {
    constexpr int QUICKENING = 2, FRANTIC_TURNS = 21;
    // Restarting the step puts the frame back to 0, so the event below still starts once Brighten
    // is done.
    if (darkness_ > 0) return ChangeStep(processStep_);  // the passes that are left after the press
    if (frame == 0) StartEvent(EventIds::EV_FIRST_GAME_FEST_HELPER);
    staff_->AdvanceSebFrame(1);
    // The wait is one pass longer than poseInterval_: 21 passes, then 19, and so on down to 1,
    // which makes 11 turns in 121 passes.
    if (++poseFrame_ <= poseInterval_) return;
    poseFrame_ = 0;
    ChangePose();
    poseInterval_ -= QUICKENING;
    if (poseInterval_ >= 0) return;
    poseInterval_ = 0;
    // The turn at interval 0 counts as the first frantic one. From then on each pass brings a
    // turn, until the 21st.
    if (++franticTurns_ < FRANTIC_TURNS) return;
    staff_->ChangeSeb(RESHUMAN_SEB_WALK_LEFT);
    ChangeStep(GAMEFEST_STEP_NUVRAKUN_DASH);
  }

  // Moves 1 to 3 places on among four consecutive poses, so the same one never comes twice
  // running: place 2 with a turn of 3 gives 5 % 4 = 1. The current pose must be one of the four.
  void ChangePose() {
    constexpr int FIRST_POSE = RESHUMAN_SEB_WAIT_RIGHT, POSES = 4;
    const int turn = AppData::Random(1, POSES - 1);
    staff_->ChangeSeb(FIRST_POSE + (staff_->sebId_ - FIRST_POSE + turn) % POSES);
  }

  /// Off to the left, back across the stage, and under the falling curtain.
  void Dash(int frame) {
    // The numbers depend on each other. From x 55 the helper runs 50 frames by 4 to the left, to
    // -145, then 38 frames by 9 to the right, to 197. The curtain leaves -39 in frame 84 and
    // passes -9, 21, 51 and 81. In frame 88, when the helper has stopped, it would reach 111 and
    // is held at 110.
    constexpr int TURN_FRAME = 50, DROP_FRAME = 84, STOP_FRAME = 88, FALL_SPEED = 30;
    if (frame == TURN_FRAME) staff_->ChangeSeb(RESHUMAN_SEB_WALK_UP);
    if (frame < TURN_FRAME) {
      staff_->x_ -= 4;
      staff_->AdvanceSebFrame(3);
    } else if (frame < STOP_FRAME) {
      staff_->x_ += 9;
      staff_->AdvanceSebFrame(6);
      if (frame < DROP_FRAME && frame % 3 == 0) AddEffect(ToInt(staff_->x_), ToInt(staff_->y_), RESEFFECT_SEB_DUST);
    }
    if (frame >= DROP_FRAME) curtainY_ += FALL_SPEED;
    if (curtainY_ <= CURTAIN_FLOOR_Y) return;
    curtainY_ = CURTAIN_FLOOR_Y;
    AddEffect(CURTAIN_X + 3, 122, RESEFFECT_SEB_DESTROY_EXPLOSION);
    apdat_->PlaySe(RESSOUND_SND_SE_BOMB_A);
    ChangeStep(GAMEFEST_STEP_NUVRAKUN_CAPTURE);
  }

  void AddEffect(int x, int y, int seb) { apdat_->AddEffect(effects::FireFlower{x, y, seb}, AppData::FORMID_SUB); }

  void Struggle(int frame) {
    constexpr int FRAMES = 60, SHAKE_ONE_IN = 8;
    const bool shakes = AppData::Random(SHAKE_ONE_IN) == 0;
    // A pass without a shake puts the curtain back in its place.
    curtainShake_ = shakes ? AppData::Random(-2, 2) : 0;
    if (frame >= FRAMES) ChangeStep(GAMEFEST_STEP_NUVRAKUN_FADE_OUT);
  }

  void FadeOut(int frame) {
    constexpr int FRAMES = 53;  // the fade, then a pause in the dark
    // With the count one ahead, black is reached in the 20th pass. The other 33 stay dark.
    darkness_ = Graph::Easing(0, 255, FADE_FRAMES, frame + 1, -100);
    if (frame + 1 < FRAMES) return;
    ChangeStep(GAMEFEST_STEP_END_WAIT);
    StartEvent(EventIds::EV_HELPER_GET);
  }

  void EndWithHelper(int frame) {
    // helper_ can't be null here, since ShowResult takes this branch only when there is one.
    if (frame < FADE_FRAMES) return;
    Push(CreateHelperTalk(helper_->helloTalk_, helper_));
    Push(CreateGetHelper(helper_));
    isSkipDraw_ = true;
    Close();
  }

  /// The office opens its box.
  void WinPrize() const {
    const ItemData* item = ChooseGameFestItem(*gameFestData_);
    if (!item) return;
    const int scatter = AppData::Random(-1, 1);
    // The box's rank is the item's, give or take one, but at least 1: rank 1 with a scatter of -1
    // stays 1.
    apdat_->player_->AddTreasureBox(Player::TREASURE_BOX_GAME_FEST,
                                    {Treasure::TYPE_ITEM, item->id_, std::max(item->rank_ + scatter, 1), 0, 0, 0});
  }

  /// Null when no item fits the booth's rank.
  const ItemData* ChooseGameFestItem(const GameFestData& gameFest) const {
    // A row holds the lowest and the highest rank, both included. The booth's rank_ is the row
    // number and has to lie within the table.
    const Array<int>& ranks = GameFestData::ITEM_RANK_RANGE_TABLE[gameFest.rank_];
    Array<const ItemData*> items;
    for (const ItemData* item : dataMan_->itemData_) {
      if (item->Check(ItemData::FLAG_GAMEFEST) && item->rank_ >= ranks[0] && item->rank_ <= ranks[1]) {
        items.push_back(item);
      }
    }
    if (items.empty()) return nullptr;
    const int index = AppData::Random(items.Length());
    return items[index];
  }

  void Close() {
    if (!StartEvent(EventIds::EV_FIRST_GAME_FEST_END)) StartEvent(EventIds::EV_GAME_FEST_END);
    Pop();
  }

  // Drawing

  void DrawGameFest(Graphics& g) {
    DrawSpaceBg(g);
    AppData::SetOffsetPosCenter(g, SIZE, SIZE, 0, VIEW_H);
    GameView::AddTouch(ShowsResult() ? GameView::ID_DLGCMD : GameView::ID_KEYPRESS);
    if (processStep_ == GAMEFEST_STEP_END_WAIT) return;
    // Rounded up, so that an odd remainder is covered too: with 41 pixels to spare, reach is 21,
    // where 20 would leave a column bare.
    const int reach = (VIEW_W - SIZE + 1) / 2, width = SIZE + 2 * reach;
    g.SetClip(-reach, 0, width, SIZE);  // also for the effects
    DrawScene(g, reach);
    AppData::DrawInfoBar(g, -reach, BAR_Y, width, BAR_H);
    DrawCounter(g);
    if (darkness_ > 0) {
      // The clip is lifted to let the darkness cover the whole view. The result window is drawn
      // later and so stays bright.
      const ClipEnableGuard overAll(g, false);
      Lib::FillView(g, Lib::BLACK, darkness_);
    }
    if (ShowsResult()) DrawResult(g);
  }

  // Goes from back to front: the curtain must follow the helper to hide it, and the aisle lies
  // before both.
  void DrawScene(Graphics& g, int reach) {
    hall_->DrawBooth(g, resEvents_, reach);
    if (helper_) {
      Staff::DrawStaff(g, ToInt(staff_->x_), ToInt(staff_->y_), staff_->sebId_, helper_->img_, staff_->sebFrame_);
    }
    g.DrawImage(resEvents_->img[RESEVENT_GAMEFEST_CURTAIN], CURTAIN_X + curtainShake_, curtainY_);
    hall_->DrawAisle(g, *resEvents_, reach);
    g.DrawScaledImage(apdat_->resCom_->img[RESCOM_IMG_CORNER_BLUR], -reach, 0, SIZE + 2 * reach, SIZE, 0, 0, 240, 380);
  }

  void DrawCounter(Graphics& g) {
    g.SetColor(AppData::DEF_COLOR_WHITE);
    if (processStep_ > GAMEFEST_STEP_SHOWTIME) {
      return Lib::DrawString2(g, LT("終了しました"), 0, BAR_Y, SIZE, BAR_H, MIDDLE, 5);
    }
    Seb& badge = CommonSeb(RESCOM_SEB_NEW_RECORD);
    // At 0 the badge is steady, above 0 it shows for 10 frames out of 20, and at NO_RECORD it is
    // hidden. Its width stays reserved in any case, so the text doesn't shift.
    if (recordBlink_ == 0 || (recordBlink_ > 0 && frame_ / 10 % 2 == 0)) badge.Draw(g, 4, 204);
    DrawVisitorCount(g, badge.GetSprite(0, 0).W + 8, 203, 205);
  }

  void DrawVisitorCount(Graphics& g, int left, int right, int y) const {
    g.SetColor(AppData::DEF_COLOR_WHITE);
    g.DrawString(LT("ブース来場者"), left, y);
    g.DrawString(LT("<0>人", Comma(countedVisitors_)), right, y, Graphics::ANCHOR_RIGHT);
  }

  void DrawResult(Graphics& g) const {
    // At size 50 the window is 102 by 39. At size 1 the height rounds down to 0 and nothing is
    // drawn.
    const int w = 205 * resultSize_ / 100, h = 78 * resultSize_ / 100;
    const int x = SIZE / 2 - w / 2, y = SIZE / 2 - h / 2;
    if (h == 0) return;
    AppData::DrawInfoBar(g, x, y, w, h);
    if (resultSize_ == 100) {
      DrawVisitorCount(g, 33, 193, 94);
      Lib::DrawString2(g, LT(outcome_.verdict), SIZE / 2, 121, MIDDLE, 0);
      // A ratio of 100 means no gain, so 130 is shown as 30 percent.
      g.DrawString(LT("DL数 <0>％アップ!!", outcome_.downloadRatio - 100), SIZE / 2, 138, CENTER,
                   AppData::Rgb(255, 246, 0));
    }
    DrawNextMark(g, x + w, y + h);
    // The cover keeps its full 255 while the window grows, and the text comes out as it fades.
    if (resultFlash_ > 0) Lib::FillRectAlpha(g, x, y, w, h, Lib::WHITE, resultFlash_);
  }

  GameFestData* gameFestData_;
  FestOutcome outcome_;
  std::optional<FestHall> hall_;
  Step processStep_ = GAMEFEST_STEP_FADE_IN;
  MusicWithOpening music_{RESSOUND_SND_BGM_GAMESHOW_MAE, RESSOUND_SND_BGM_GAMESHOW_USHIRO};
  int stepFrame_ = 0, darkness_ = 0;
  int countedVisitors_ = 0;
  int recordBlink_ = NO_RECORD;  // frames until the badge is steady
  int resultSize_ = 0, resultFlash_ = 255;

  HelperData* helper_ = nullptr;  // null when nobody comes
  Ref<Staff> staff_;              // the helper's place and animation
  int brightenFrame_ = 0, poseFrame_ = 0, poseInterval_ = 20, franticTurns_ = 0;
  int curtainY_ = -39, curtainShake_ = 0;
};

Ref<SubForm> SubFormFactories::CreateGameFest(GameFestData* gameFestData) { return New<SubFormGameFest>(gameFestData); }
