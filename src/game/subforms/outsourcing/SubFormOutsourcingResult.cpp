/*
 * Shows what a job brought in, then closes it. InitMode works out the downloads and the rewards,
 * and UpdateMode walks through the steps in order: fade in, slide the rows in, wait for a press,
 * send the result to the other player, fade out. Nothing is paid before EndJob, which runs after
 * the fade; until then `rewards_` is just a list for display.
 */
#include "game/data/tables/company/ItemData.h"
#include "game/model/company/Player.h"
#include "game/model/people/Avatar.h"
#include "game/model/people/Company.h"
#include "game/model/people/FriendCompany.h"
#include "game/model/people/FriendGameData.h"
#include "game/subforms/Screen.h"
#include "game/subforms/friends/SubForm2.h"
#include "game/subforms/outsourcing/OutsourcingResultBox.h"
#include "game/subforms/outsourcing/OutsourcingRewards.h"
#include "game/subforms/outsourcing/OutsourcingScreen.h"
#include "resources/ResCom.h"
#include "resources/ResHuman.h"

/// Lists the rewards of a job, tells the other player of it, and pays.
class SubFormOutsourcingResult final : public OutsourcingScreen {
 public:
  SubFormOutsourcingResult(ItemData* ideaPiece, const Ref<FriendCompany>& company)
      : OutsourcingScreen(TYPE_OUTSOURCING_RESULT, ideaPiece, company) {}

 private:
  enum Step : int {
    OUTSOURCING_RESULT_STEP_FADE_IN,
    OUTSOURCING_RESULT_STEP_SLIDE,
    OUTSOURCING_RESULT_STEP_WAIT,
    OUTSOURCING_RESULT_STEP_SEND_RESULT,
    OUTSOURCING_RESULT_STEP_FADE_OUT
  };
  static constexpr int OUTSOURCING_RESULT_SLIDE_FRAME_LENGTH = 10, FADE_FRAMES = 10;
  static constexpr int WIDTH = 230, LIST_Y = 57, ROW_PITCH = 39;

  void InitMode() override {
    friendCompany_->avatar_->ResetFrame();
    downloads_ = GetOutsourcingDownloads(*friendCompany_);
    // Chosen once and kept, so the rows on show are exactly what EndJob grants. The choice depends
    // on the downloads, which are therefore computed first.
    rewards_ = ChooseOutsourcingRewards(*item_, *friendCompany_, downloads_);
  }

  void UpdateMode() override {
    friendCompany_->avatar_->Frame();
    switch (processStep_) {
      case OUTSOURCING_RESULT_STEP_FADE_IN:
        if (++fadeFrame_ > FADE_FRAMES) Enter(OUTSOURCING_RESULT_STEP_SLIDE);
        break;
      case OUTSOURCING_RESULT_STEP_SLIDE:
        // Each row gets 10 frames of its own, so three rewards move on to the wait at the 31st
        // update. No rewards means no slide, just one update.
        if (++slideFrame_ > OUTSOURCING_RESULT_SLIDE_FRAME_LENGTH * rewards_.Length())
          Enter(OUTSOURCING_RESULT_STEP_WAIT);
        break;
      case OUTSOURCING_RESULT_STEP_WAIT:
        if (TakeNextPress()) Enter(OUTSOURCING_RESULT_STEP_SEND_RESULT);
        break;
      case OUTSOURCING_RESULT_STEP_SEND_RESULT:
        // Runs twice. The first time `form_` is null and SendResult pushes the sending form; when
        // control comes back `form_` is set, so it is cleared and the fade starts. The outcome of
        // the sending is not looked at, so a failed one does not hold back the rewards.
        std::exchange(form_, nullptr) ? Enter(OUTSOURCING_RESULT_STEP_FADE_OUT) : SendResult();
        break;
      case OUTSOURCING_RESULT_STEP_FADE_OUT:
        if (++fadeFrame_ > FADE_FRAMES) EndJob();
        break;
    }
  }

  // Both fades share `fadeFrame_`, hence the reset. `slideFrame_` is left alone, or the rows would
  // leave the view again.
  void Enter(Step step) {
    processStep_ = step;
    fadeFrame_ = 0;
  }

  void SendResult() {
    Lib::ConnectAccessCounter("outsrc", Lib::COUNT_STATE_NUVRA_SERVICE);
    const FriendGameData& other = *friendCompany_->friend_;
    form_ = SubForm2::CreateFriendData(SubForm2::FRIEND_DATA_MODE_SEND_TO_FRIEND,
                                       {SubForm2::FRIEND_DATA_TYPE_OUTSOURCING, other.friendId_, other.recordNumber_});
    Push(form_);
  }

  // All in one update, so that a save holds either the job or its rewards.
  void EndJob() {
    Player& player = *apdat_->player_;
    apdat_->RemoveAllSubForms(false);  // first: a reward may push a talk
    for (const OutsourcingReward& reward : rewards_) GrantOutsourcingReward(reward);
    item_->Sub(1);
    player.outsourcing_ = nullptr;
    ++player.outsourcingCount_;
    // Counted before RaiseFriendliness, which compares this total and must include the job just
    // done.
    ++friendCompany_->friend_->outsourcingRequestCount_;
    friendCompany_->isRegisteredFriend_ ? RaiseFriendliness() : DismissStranger();
    // Checked after the rewards are in and the piece is out, since both can change what the box
    // holds.
    if (player.ItemboxIsOverflowing()) Push(CreateSubForm(TYPE_ITEM_BOX_FULL));
    apdat_->friendCompany_ = nullptr;
    apdat_->ReserveAutoSave();
  }

  // A stranger works for the player once: removed from both lists, the company is no longer
  // offered for the next job.
  void DismissStranger() {
    std::erase(apdat_->friendCompanyList_, friendCompany_);
    std::erase(apdat_->friendGameDataList_, friendCompany_->friend_);
  }

  void RaiseFriendliness() {
    /// Outsourced jobs that raise a friend's company above each level.
    constexpr std::array<int, Company::FRIENDLY_MAX> FRIEND_REQUIRE_OUTSOURCING_COUNTS{10, 30, 100};
    const Ref<FriendGameData>& other = friendCompany_->friend_;
    const auto found = std::ranges::find(apdat_->companyList_, other, &Company::friendGameData_);
    // Also keeps the index below in range: past this point the level is under FRIENDLY_MAX, the
    // size of the table.
    if (found == apdat_->companyList_.end() || (*found)->IsFriendlyMax()) return;
    const Ref<Company> partner = *found;
    const int level = std::max(partner->GetFriendly(), Company::FRIENDLY_MIN);
    // The counts are totals, not jobs since the last level: a partner at level 1 needs 30 in all.
    // One job raises at most one level, even if the total would do for two.
    if (other->outsourcingRequestCount_ < FRIEND_REQUIRE_OUTSOURCING_COUNTS.at(level)) return;
    partner->PlusFriendly();
    Push(SubForm::CreateGetCompany(partner, apdat_->player_->GetRoom(0)));
  }

  void DrawMode(Graphics& g) override {
    DrawBackdrop(g);
    // Up to four rewards fit the minimum, as 57 + 39 * 4 - 1 is 212; a fifth makes it 251, and the
    // block is centred by that height.
    AppData::SetOffsetPosCenter(g, WIDTH, std::max(212, LIST_Y + ROW_PITCH * rewards_.Length() - 1));
    DrawHeading(g);
    for (int i = 0; i < rewards_.Length(); ++i) {
      constexpr int LENGTH = OUTSOURCING_RESULT_SLIDE_FRAME_LENGTH;
      // Rows start 10 frames apart. At slide frame 15 the first has arrived, the second is halfway
      // through its time and the third is still outside. Later rows can only be further behind, so
      // the loop stops at the first one out of view.
      const int x = Graph::Easing(VIEW_W, 0, LENGTH, slideFrame_ - LENGTH * i, 80);
      if (x >= VIEW_W) break;
      DrawOutsourcingResultBox(g, rewards_[i], x, LIST_Y + ROW_PITCH * i, friendCompany_->isRegisteredFriend_, frame_);
    }
    DrawNextMark(g, WIDTH - 14, LIST_Y + ROW_PITCH * rewards_.Length() - 12, RESCOM_SEB_PUSHBLINK_2);
    const int fade = Graph::Easing(0, 255, FADE_FRAMES, fadeFrame_, 80);
    // White fades away here because the screen before ended in white; the job itself closes to
    // black.
    if (processStep_ == OUTSOURCING_RESULT_STEP_FADE_IN) Lib::FillView(g, Lib::WHITE, 255 - fade);
    if (processStep_ == OUTSOURCING_RESULT_STEP_FADE_OUT) Lib::FillView(g, AppData::DEF_COLOR_BLACK, fade);
    GameView::AddTouch(GameView::ID_DLGCMD);
  }

  void DrawHeading(Graphics& g) const {
    constexpr int CENTERED = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;
    AppData::DrawInfoBar(g, 7, 0, 216, 23, AppData::INFO_BAR_COLOR_ORANGE5);
    Lib::FillGradationRect3(g, 16, 24, 199, 32, Lib::WHITE, 0xFF97AFC7, 0xFF6DA1FF, 0xFF0C5CE9);
    g.DrawString(LT("<0>さんが頑張りました。", friendCompany_->friend_->name_), WIDTH / 2, 11, CENTERED,
                 AppData::DEF_COLOR_DARK_BROWN);
    g.DrawString(LT("結果:<0>DL", AppData::CommaSeparate(downloads_)), WIDTH / 2, 40, CENTERED, Graphics::WHITE);
    // The figures stand at 59, below the clip's lower edge at 54, so the band cuts them off and
    // shows only their upper parts.
    const ClipGuard clip(g, 18, 26, 195, 28);
    DrawFriendPresident(g, *friendCompany_, 28, 59);
    DrawFriendLeader(g, *friendCompany_, 202, 59, RESHUMAN_SEB_WAIT_DOWN, frame_);
  }

  Step processStep_ = OUTSOURCING_RESULT_STEP_FADE_IN;
  int fadeFrame_ = 0, slideFrame_ = 0;
  std::int64_t downloads_ = 0;
  Array<OutsourcingReward> rewards_;
};

Ref<SubForm> SubFormFactories::CreateOutsourcingResult(ItemData* ideaPiece, const Ref<FriendCompany>& friendCompany) {
  return New<SubFormOutsourcingResult>(ideaPiece, friendCompany);
}
