/*
 * Plays a contract talk as a scene in three steps, kept in `processStep_`. The offer waits until
 * the player negotiates or goes back; Negotiate() checks the terms, takes the fee and sends the
 * managers walking; WalkOver() brings them to the staff; the next press lets Conclude() sign the
 * contract and close the form. The same step decides what is drawn and whether saves are held
 * back, and `walkFrame_` alone determines where the managers stand.
 */
#include "game/data/tables/DataManager.h"
#include "game/data/tables/events/EventIds.h"
#include "game/data/tables/games/PlatformData.h"
#include "game/model/company/Player.h"
#include "game/model/staff/Staff.h"
#include "game/subforms/Screen.h"
#include "game/subforms/widgets/Boxes.h"
#include "game/subforms/widgets/Buttons.h"
#include "game/subforms/widgets/Figures.h"
#include "resources/ResCom.h"
#include "resources/ResEvent.h"
#include "resources/ResHuman.h"

/// The talks about a contract with a platform's maker: three of the staff face three of its managers.
class SubFormPlatformNegotiation final : public SubForm {
 public:
  explicit SubFormPlatformNegotiation(PlatformData* platform)
      : SubForm(TYPE_PLATFORM_NEGOTIATION), platform_(platform) {}

  /// From the payment to the contract.
  bool HoldsSaves() const override { return processStep_ != STEP_MAIN; }

 private:
  enum Step : int { STEP_MAIN, STEP_HANDSHAKE, STEP_COMPLETE };
  static constexpr int PARTY_SIZE = 3, FLOOR_Y = 71, WALK_FRAMES = 30;
  static constexpr int WIDTH = 230, CENTER = WIDTH / 2;
  static constexpr TouchMargin PLATFORM_NEGOTIATION_BUTTON_MARGIN{80, 80, 40, 40};

  void InitMode() override { InitPlatformNegotiation(); }
  void UpdateMode() override { UpdatePlatformNegotiation(); }
  void DrawMode(Graphics& g) override { DrawPlatformNegotiation(g); }

  // The managers come out from behind the platform's sign, and each stops an arm's length from one of the staff.
  static int NegotiatorX(int i) { return 26 + 38 * i; }
  void PlaceManagers() const {
    for (int i = 0; i < PARTY_SIZE; ++i) {
      // Manager 0 goes from x 160 to 42 and manager 2 from 196 to 118, each ending 16 pixels to
      // the right of the staff member at 26 or 102.
      managers_[i]->SetPos(Graph::Easing(160 + 18 * i, NegotiatorX(i) + 16, WALK_FRAMES, walkFrame_, 20), FLOOR_Y + 3);
    }
  }

  /// `first` is the row of platform 1; the other makers' rows follow it.
  void StartMakerEvent(int first) const { StartEvent(first + platform_->id_ - 1); }

  void InitPlatformNegotiation() {
    // The pointer is used unchecked from here on, so a missing platform is stopped before the
    // scene is built.
    if (!platform_) throw ArgumentOutOfRangeException("a negotiation without a platform");
    // Emptying both lists lets the form be set up again without doubling the figures.
    negotiators_.clear();
    managers_.clear();
    for (int i = 0; i < PARTY_SIZE; ++i) {
      AddRandomFigure(negotiators_, apdat_->player_->GetRoom(0), NegotiatorX(i), FLOOR_Y, RESHUMAN_SEB_WAIT_RIGHT);
    }
    for (int i = 0; i < PARTY_SIZE; ++i) {
      // The managers are new figures made from the maker's character, not members of the player's
      // staff.
      const Ref<Staff>& manager = managers_.emplace_back(Staff::CreateStaff(platform_->managerChara_));
      manager->state_ = Staff::STATE_NORMAL;
      manager->ChangeSeb(RESHUMAN_SEB_WALK_LEFT);
    }
    SetEvent(EVENT_TYPE_SAD);
    processStep_ = STEP_MAIN;
    walkFrame_ = 0;
    // Needs the three managers in the list and `walkFrame_` at 0, which puts them at their
    // starting places.
    PlaceManagers();
    StartMakerEvent(EventIds::EV_SELECT_PLATFORM_NEGOTIATION1);
  }

  void UpdatePlatformNegotiation() {
    // A return inside the function ends just the current pass, so a change of step takes effect
    // from the next pass. The managers aren't animated while the offer is open.
    RunPasses(4, [this] {
      AdvanceFigures(negotiators_);
      if (processStep_ == STEP_MAIN) return AwaitOffer();
      AdvanceFigures(managers_);
      if (processStep_ == STEP_HANDSHAKE) return WalkOver();
      if (TakeNextPress()) Conclude();
    });
  }

  void AwaitOffer() {
    CommonSeb(RESCOM_SEB_FINGER).Frame();
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) return Negotiate();
    if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) Pop();
  }

  void Negotiate() {
    // The terms come before the money, so a refusal costs nothing.
    if (!platform_->CheckTerms()) return StartMakerEvent(EventIds::EV_PLATFORM_NEGOTIATION_FAIL1);
    // The first contract is signed on credit, too: without one a company can't earn the fee.
    const auto isOpen = [](const PlatformData* platform) { return platform->IsFind() && platform->IsContracted(); };
    // A platform counts when it is both found and contracted. With none like that this is false,
    // and UseMoney() is told not to check the balance.
    const bool checksMoney = std::ranges::any_of(dataMan_->platformData_, isOpen);
    // A failed payment returns with the step still at STEP_MAIN, so the player can try again or go
    // back.
    if (!apdat_->player_->UseMoney(platform_->GetCost(), checksMoney)) return StartEventNoMoney(platform_->GetCost());
    // The back key is read in AwaitOffer() alone, so its label goes as soon as the fee is paid.
    SetSoftLabel(AppData::SOFT_NONE, AppData::SOFT_NONE);
    StartMakerEvent(EventIds::EV_PLATFORM_NEGOTIATION1);
    processStep_ = STEP_HANDSHAKE;
  }

  void WalkOver() {
    PlaceManagers();
    // The managers are placed before the counter moves on, so they are placed for frames 0 to 30,
    // 31 passes in all. With `<` the last placing would be for frame 29, short of the end of the
    // walk.
    if (++walkFrame_ <= WALK_FRAMES) return;
    ChangeFigureSprites(negotiators_, RESHUMAN_SEB_TYPING_RIGHT, RESHUMAN_SEB_TYPING_RIGHT);
    ChangeFigureSprites(managers_, RESHUMAN_SEB_TYPING_LEFT, RESHUMAN_SEB_TYPING_LEFT);
    processStep_ = STEP_COMPLETE;
  }

  void Conclude() {
    // The contract is entered before the save is reserved. HoldsSaves() still returns true at this
    // point, as the step remains STEP_COMPLETE.
    platform_->Contract();
    apdat_->ReserveAutoSave();
    StartEvent(EventIds::EV_PLATFORM_CONTRACTED, platform_->GetName(), platform_->id_);
    StartMakerEvent(EventIds::EV_PLATFORM_CONTRACTED1);
    Pop();
  }

  void DrawPlatformNegotiation(Graphics& g) {
    DrawDevelopMenuBg(g, 0, 0);  // the list below would look out between the panels
    AppData::SetOffsetPosCenter(g, WIDTH, 170);
    AppData::DrawInfoBar(g, 0, 0, WIDTH, 40);
    g.SetColor(AppData::DEF_COLOR_WHITE);
    Lib::DrawString2(g, LT("新しいプラットフォームと契約"), 0, 0, WIDTH, 40,
                     Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE, 5);
    AppData::DrawMiniStatus(g, WIDTH);
    DrawRoom(g);

    AppData::DrawInfoBar(g, 0, 130, WIDTH, 39);
    g.DrawString(LT("<0>社", platform_->GetName()), CENTER, 135, Graphics::ANCHOR_CENTER, AppData::DEF_COLOR_WHITE);
    if (processStep_ == STEP_MAIN) return DrawOffer(g);
    DrawNextMark(g, WIDTH, 169);
    GameView::AddTouch(processStep_ == STEP_HANDSHAKE ? GameView::ID_KEYPRESS : GameView::ID_DLGCMD);
  }

  void DrawRoom(Graphics& g) const {
    for (int x = -5; x <= 175; x += 60) g.DrawImage(apdat_->resCom_->img[RESCOM_IMG_CONTRACT_BACK], x, 45);
    // Both groups share the offset of the back wall, so their positions are relative to the room:
    // FLOOR_Y 71 comes out at 116, level with the maker's figure drawn below.
    DrawFigures(g, negotiators_, -5, 45);
    DrawFigures(g, managers_, -5, 45);
    // Drawn after the managers so that it covers them where they overlap at the start of their
    // walk.
    resEvents_->DrawSeb(g, 141, 52, HAPPY_SEB_FRAME);
    platform_->DrawIcon(g, 174, 83);
    Staff::DrawStaff(g, 195, 116, RESHUMAN_SEB_WAIT_DOWN, platform_->managerChara_);
    g.SetColor(AppData::DEF_COLOR_BLACK);
    const std::string line = LT(processStep_ == STEP_MAIN ? "どうでしょう" : "ヨロシクお願いします");
    AppData::DrawFukidashiStr(g, line, std::min(174, WIDTH - g.StringWidth(line) / 2), 64 + frame_ / 10 % 2);
  }

  void DrawOffer(Graphics& g) const {
    const int textW = g.StringWidth(LT("費用")) + g.StringWidth(LT("契約する")), cost = platform_->GetCost();
    g.FillRect(CENTER - (textW + 109) / 2, 150, textW + 109, 15, AppData::DEF_CURSOR_COLOR);
    g.DrawString(LT("費用"), CENTER - (textW + 95) / 2, 152, Graphics::ANCHOR_LEFT, AppData::DEF_COLOR_BLACK);
    // Centres the money icon and the price as one group. A price 40 wide gives (40 + 22) / 2 = 31,
    // so the icon starts at 84 and the digits end at 146.
    const int half = (AppData::NumImageWidth(cost, RESCOM_SEB_NUM4) + 22) / 2;
    apdat_->resCom_->DrawSeb(g, CENTER - half, 150, RESCOM_SEB_ROLL_MONEY, 0);
    AppData::DrawPrice(g, cost, CENTER + half, 153, Graphics::ANCHOR_RIGHT);
    DrawMeetingButton(g, LT("交渉する"), CENTER, 171, 90, 0, true, true, -15, PLATFORM_NEGOTIATION_BUTTON_MARGIN);
  }

  PlatformData* const platform_;
  Figures negotiators_, managers_;
  int processStep_ = STEP_MAIN;
  int walkFrame_ = 0;  // of the managers
};

Ref<SubForm> SubFormFactories::CreatePlatformNegotiation(PlatformData* platform) {
  return New<SubFormPlatformNegotiation>(platform);
}
