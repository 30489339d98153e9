/*
 * Asks for a last confirmation and then starts the job. On the select key PlaceJob takes the
 * stamina, closes the open screens, records the job on the player, opens the work scene and saves;
 * the back key leaves without changing anything.
 */
#include "game/data/tables/Balance.h"
#include "game/data/tables/company/ItemData.h"
#include "game/model/company/Player.h"
#include "game/model/people/Avatar.h"
#include "game/model/people/FriendCompany.h"
#include "game/model/people/FriendGameData.h"
#include "game/model/projects/Outsourcing.h"
#include "game/subforms/Screen.h"
#include "game/subforms/outsourcing/OutsourcingScreen.h"
#include "game/subforms/widgets/Boxes.h"
#include "game/subforms/widgets/Buttons.h"
#include "resources/ResEvent.h"
#include "resources/ResHuman.h"

/// Confirms the job, for stamina. The piece is used up only with the result.
class SubFormOutsourcingRequest final : public OutsourcingScreen {
 public:
  // No company is passed in, yet InitMode already uses `friendCompany_`, so it has to be set by
  // the time that runs.
  explicit SubFormOutsourcingRequest(ItemData* ideaPiece)
      : OutsourcingScreen(TYPE_OUTSOURCING_REQUEST, ideaPiece, nullptr) {}

 private:
  static constexpr int WIDTH = 230, PRESIDENT_X = 45, LEADER_X = 179, FLOOR_Y = 71;
  static constexpr int CENTERED = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;

  void InitMode() override {
    friendCompany_->avatar_->ResetFrame();
    SetEvent(EVENT_TYPE_SAD);
  }

  void UpdateMode() override {
    friendCompany_->avatar_->Frame();
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
      PlaceJob();
    } else if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) {
      Pop();
    }
  }

  void PlaceJob() {
    Player& player = *apdat_->player_;
    // Comes before every other change: if the stamina does not suffice, the dialog opens over this
    // screen, no job exists and the player can try again.
    if (!player.UseStamina(Balance::OUTSOURCING_USE_STAMINA)) {
      Push(CreateSubForm(TYPE_STAMINA_DIALOG));
      return;
    }
    // Clears the screens that led here before the scene is pushed, so the player cannot step back
    // to them and place the job twice.
    apdat_->RemoveAllSubForms(false);
    player.outsourcing_ = New<Outsourcing>(friendCompany_, item_);
    Push(CreateOutsourcing(item_, friendCompany_));
    // Saved last, so that the save holds the recorded job together with the stamina it cost.
    apdat_->AutoSave();
  }

  void DrawMode(Graphics& g) override {
    AppData::SetOffsetPosCenter(g, WIDTH, 154);
    resEvents_->DrawSeb(g, 5, 0, RESEVENT_SEB_STAGE);
    resEvents_->DrawSebAnchor(g, 114, 40, HAPPY_SEB_FRAME, CENTERED);
    DrawItemBox(g, 98, 25, false);
    item_->DrawIcon(g, 96, 23);
    DrawFriendPresident(g, *friendCompany_, PRESIDENT_X, FLOOR_Y);
    DrawRemark(g, LT("おまかせあれ"), PRESIDENT_X, Graphics::FLIP_NONE);
    DrawFriendLeader(g, *friendCompany_, LEADER_X, FLOOR_Y, RESHUMAN_SEB_WAIT_DOWN, frame_);
    // The balloon needs someone to speak it, so it is left out for a company without a leader.
    if (friendCompany_->leader_) DrawRemark(g, LT("がんばるね"), LEADER_X, Graphics::FLIP_HORIZONTAL);

    AppData::DrawInfoBar(g, 0, 86, WIDTH, 41, AppData::INFO_BAR_COLOR_PURPLE);
    // Both placeholders are filled from one string, split at the tab: name A and cost 5 become
    // "A", tab, "5", for <0> and <1>.
    const std::string values = friendCompany_->friend_->name_ + "\t" + std::to_string(Balance::OUTSOURCING_USE_STAMINA);
    g.SetColor(AppData::DEF_COLOR_WHITE);
    Lib::DrawString2(g, LT("<0>さんの会社に依頼\nスタミナを<1>消費します。", values), 0, 86, WIDTH, 41, CENTERED, 5);
    DrawButton(g, LT("依頼する"), WIDTH / 2, 127, 96, 0, true, isTouchEnable_);
  }

  static void DrawRemark(Graphics& g, std::string_view text, int x, int flip) {
    AppData::DrawFukidashi2(g, text, x, 48, 4, Graphics::ANCHOR_CENTER, flip, 0);
  }
};

Ref<SubForm> SubFormFactories::CreateOutsourcingRequest(ItemData* ideaPiece) {
  return New<SubFormOutsourcingRequest>(ideaPiece);
}
