/*
 * Shows the chosen project with its platform and hardware, and lets the player change the
 * hardware, pick another proposal, rename the game or adopt it. The form holds its own reference
 * to the project, while the hardware is looked up afresh through the platform, so a change made in
 * the hardware form shows at once. Adopting fixes the hardware and leads on to the development
 * policy if the stamina suffices. Closing hands the current proposal back to another such form on
 * the stack, if there is one.
 */
#include "game/data/tables/DataManager.h"
#include "game/data/tables/events/EventIds.h"
#include "game/data/tables/games/HardwareData.h"
#include "game/data/tables/games/PlatformData.h"
#include "game/model/company/Player.h"
#include "game/model/projects/Proposal.h"
#include "game/screens/MainPanel.h"
#include "game/screens/toolkit/DirectionKeys.h"
#include "game/subforms/Screen.h"
#include "game/subforms/planning/PlanningBoxes.h"
#include "game/subforms/planning/ProposalCard.h"
#include "game/subforms/widgets/Boxes.h"
#include "game/subforms/widgets/Buttons.h"
#include "resources/ResCom.h"

/// The chosen plan with its name, platform and hardware, before it is adopted. Its card opens the list again, so
/// several of these can be on the stack; each keeps its own project.
class SubFormProposalDecide final : public SubForm {
 public:
  explicit SubFormProposalDecide(bool fromStock) : SubForm(TYPE_PROPOSAL_DECIDE), fromStock_(fromStock) {}

 private:
  // The order matters: renaming must stay last because a series drops it by shortening the count,
  // and the two boxes must stay first because the cursor's position is calculated from their
  // values.
  enum Entry : int { ENTRY_HARDWARE, ENTRY_PROPOSAL, ENTRY_ADOPT, ENTRY_RENAME, ENTRIES_NUM };
  static constexpr int SLIDE_FRAMES = 10, CARD_DELAY = 5, BOX_X = 6;
  static constexpr int CENTERED = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;

  void InitMode() override { InitProposalDecide(); }
  void UpdateMode() override { UpdateProposalDecide(); }
  void DrawMode(Graphics& g) override { DrawProposalDecide(g); }

  Player& Company() const { return *apdat_->player_; }
  // The platform's last hardware is the single source for drawing, stamina cost and adoption, so
  // none of them can disagree.
  HardwareData* Hardware() const { return dataMan_->hardwareData_[platform_->lastHardwareId_]; }
  int NeededStamina() const { return Hardware()->staminaCost_ + project_->GetStaminaCost(); }

  void InitProposalDecide() {
    select_ = ENTRY_ADOPT;
    // The shared proposal may be replaced by a list opened from the card, so this form keeps its
    // own reference from the start.
    project_ = apdat_->proposal_;
    project_->DecidePlanName();
    platform_ = GetPlannedPlatform(*project_, fromStock_);
    int& highestRank = apdat_->save_->ints[AppData::SAVEI_HIGHEST_HARDWARE_RANK];
    // The comparison has to precede the update. With a saved rank of 1 and a platform of rank 2,
    // the sign shows and 2 is saved, so a later form for the same rank shows none.
    hasNewHardware_ = highestRank < platform_->hardwareRank_;
    if (hasNewHardware_) highestRank = platform_->hardwareRank_;
    hasExplainedHardware_ = false;
  }

  void UpdateProposalDecide() {
    // A project can leave the stock while another form lies on top, and there is nothing left to
    // decide then.
    if (fromStock_ && !Company().proposalStock_.Contains(project_)) return Close();
    // The flag is set on the first update whatever the rank, so the event starts at most once
    // after each initialisation. The keys are not read on that update.
    if (!std::exchange(hasExplainedHardware_, true) && platform_->hardwareRank_ > 0) {
      StartEvent(EventIds::EV_FIRST_MOBILE_PHONE_USE);
      return;
    }
    // For a series the count is 3, which ends the selection at `ENTRY_ADOPT`.
    const int entries = project_->IsSeries() ? ENTRY_RENAME : ENTRIES_NUM;
    StepSelection(*canvas_, select_, entries, Canvas::KEY_UP, Canvas::KEY_DOWN);
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
      if (frame_ >= SLIDE_FRAMES) return OpenEntry();
      // A press during the entrance only shortens it. The hardware box is then in place, while the
      // card, five frames behind, still finishes its way.
      frame_ = SLIDE_FRAMES;
    }
    if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) Close();
    CommonSeb(RESCOM_SEB_NEW).Frame();
  }

  // A project that was left behind would go on sale in the office without ever being developed.
  void Close() {
    apdat_->proposal_ = nullptr;
    for (const Ref<SubForm>& form : OnStack()) {
      const Ref<SubFormProposalDecide> lower = RefCast<SubFormProposalDecide>(form);
      // With several such forms on the stack, the last one that `OnStack` yields wins. Without
      // another one the current proposal stays null.
      if (lower && lower.get() != this) apdat_->proposal_ = lower->project_;
    }
    Pop();
  }

  void OpenEntry() {
    if (select_ == ENTRY_ADOPT) return Adopt();
    if (select_ == ENTRY_RENAME) return Rename();
    Push(select_ == ENTRY_HARDWARE ? CreateHardSelect(fromStock_) : CreateProposalSelect(fromStock_));
  }

  void Adopt() {
    // The hardware is only written into the project here, so changes made before adoption cost
    // nothing to undo.
    project_->hardware_ = Hardware();
    for (HardwareData* hardware : dataMan_->hardwareData_) {
      // Each entry is written, not just the chosen one, which takes the mark off the previous
      // hardware.
      hardware->last_ = hardware == project_->hardware_;
    }
    // Three cases: with a need of 30, a passed check goes on to the policy. If it fails and the
    // maximum is 25, the player is told that stamina is short, as no refill could help. With a
    // maximum of 40, the stamina dialog opens instead.
    if (Company().CheckStamina(NeededStamina())) {
      Push(CreateDevelopPolicy(fromStock_));
    } else if (Company().GetStaminaMax() < NeededStamina()) {
      Push(LT("スタミナが足りません"));
    } else {
      Push(CreateSubForm(TYPE_STAMINA_DIALOG));
    }
  }

  void Rename() {
    if (project_->IsSeries()) {
      Push(LT("続編の名前は変更できません。"));
      return;
    }
    const int longestName = En() ? 22 : 24;
    // The callback holds a plain `this`, so the form must still exist when the name comes in. It
    // also marks the name as changed, even if the same text is entered.
    AskForText(*New<panel::MainPanel>(LT("ゲーム名の入力"), project_->gameName_, longestName),
               [this](const std::string& name) {
                 project_->gameName_ = name;
                 project_->BitOn(Proposal::FLAG_NAME_CHANGED);
               });
  }

  void DrawProposalDecide(Graphics& g) {
    DrawBackground(g);
    AppData::SetOffsetPosCenter(g, 240, 234, -14, VIEW_H);
    DrawPlanningTitle(g, LT("企画書の決定!!"), 120, 15);
    DrawStaminaCost(g, 13, 22);
    AppData::DrawMiniStatus(g, 240);
    DrawNamePanel(g);
    if (!project_->IsSeries()) DrawRenameButton(g);
    DrawPlatform(g);

    // The hardware box comes from the right during frames 0 to 10, and the card from the left
    // during frames 5 to 15.
    const int hardwareX = Graph::Easing(VIEW_W, BOX_X, SLIDE_FRAMES, frame_, 80);
    DrawHardwareBox2(g, hardwareX, 131);
    const int cardX = Graph::Easing(-PROPOSAL_BOX_W, BOX_X, SLIDE_FRAMES, frame_ - CARD_DELAY, 80);
    DrawProposalBox(g, cardX, 176, *project_, frame_);
    DrawSpecialProposalMark(g, cardX, 176, *project_, frame_);
    AddEntryTouch(g, ENTRY_PROPOSAL, cardX, 176, PROPOSAL_BOX_W, PROPOSAL_BOX_H, TouchOption::FLAG_MARKER);
    // The two boxes are 45 apart, so the cursor's top is 129 for the hardware and 174 for the
    // card, two above each box. Its x follows the card even when the hardware is selected.
    if (select_ <= ENTRY_PROPOSAL) DrawCursorRect(g, cardX - 2, 129 + 45 * select_, 230, 47);

    DrawButton(g, LT("採用!!"), 120, 222, 96, ENTRY_ADOPT, select_ == ENTRY_ADOPT, isTouchEnable_);
    // During the entrance this extra touch area takes a press, which `UpdateProposalDecide` uses
    // to shorten the slide.
    if (frame_ < SLIDE_FRAMES) GameView::AddTouch(GameView::ID_DLGCMD);
  }

  static void AddEntryTouch(Graphics& g, int entry, int x, int y, int w, int h, int flags) {
    GameView::AddTouch(g, GameView::ID_LIST, x, y, w, h, GameView::VALUE_SELECT | entry,
                       TouchOption::Create(flags).Margin(0, 0, 0, 0));
  }

  void DrawBackground(Graphics& g) const {
    const Array<Ref<Image>>& images = apdat_->resCom_->img;
    for (int x = 0; x < VIEW_W; x += 32) g.DrawImage(images[RESCOM_IMG_ITEM_THROW_BACK], x, 0);
    if (!AppData::IsDrawingPriority()) return;
    const Ref<Image>& light = images[RESCOM_IMG_TOP_LIGHT];
    g.DrawScaledImage(light, 0, 0, VIEW_W, VIEW_H, 0, 0, light->GetDesignWidth(), light->GetDesignHeight());
  }

  void DrawStaminaCost(Graphics& g, int x, int y) const {
    const int widening = Ko() ? 4 : 0;
    AppData::DrawGradationBox3(g, x, y, 55, 16, {{104, 233, 255}}, {214, 255, 248}, {136, 255, 236});
    apdat_->resCom_->DrawSeb(g, x + 8 - widening, y + 5, RESCOM_SEB_STAMINA_01);
    AppData::DrawMaxRedNumImage(g, NeededStamina(), Company().GetStamina(), RESCOM_SEB_NUM_YELLOW_2, x + 49 + widening,
                                y + 4, Graphics::ANCHOR_RIGHT);
  }

  void DrawNamePanel(Graphics& g) const {
    g.DrawRect2(7, 44, 226, 87, AppData::Rgb(166, 166, 166));
    g.DrawRect2(8, 45, 224, 85, AppData::Rgb(231, 231, 231));
    // The fourth background tile starts at 189, and whatever runs past 231 is cut off. The clip
    // lasts to the end of the method, so it bounds the name field as well.
    const ClipGuard clip(g, 9, 46, 222, 83);
    for (int x = 9; x <= 189; x += 60) g.DrawImage(apdat_->resCom_->img[RESCOM_IMG_OFFICE_BACK00], x, 49);
    g.FillRect(9, 46, 222, 3, AppData::Rgb(95, 134, 158));

    g.DrawRect2(30, 54, 180, 16, AppData::Rgb(104, 233, 255));
    AppData::FillRect(g, 31, 55, 178, 14, AppData::Rgb(214, 255, 248), AppData::Rgb(129, 255, 234), 1);
    g.SetColor(AppData::DEF_COLOR_INDIGO2);
    g.DrawText(project_->GetName(Proposal::NAME_TYPE_GAME), 30, 62, 180, CENTERED);
  }

  void DrawRenameButton(Graphics& g) const {
    constexpr int BLUE = AppData::Rgb(39, 101, 170);
    g.DrawRect2(99, 70, 43, 19, BLUE);
    g.DrawRect2(100, 71, 41, 17, AppData::Rgb(104, 189, 247));
    AppData::FillRect(g, 101, 72, 39, 15, AppData::Rgb(190, 227, 255), AppData::Rgb(128, 199, 255), 1);
    g.SetColor(BLUE);
    g.DrawText(LT("変更"), 101, 80, 39, CENTERED);
    if (select_ == ENTRY_RENAME) DrawCursorRect(g, 99, 70, 42, 18, false);
    AddEntryTouch(g, ENTRY_RENAME, 99, 70, 43, 19, 0);
  }

  void DrawPlatform(Graphics& g) const {
    platform_->DrawIcon(g, 32, 102);
    DrawBox(g, 58, 89, 173, 24, AppData::DEF_COLOR_WHITE, AppData::Rgb(49, 81, 255));
    g.SetColor(AppData::DEF_COLOR_WHITE);
    g.DrawString(LT("会員数"), 65, 94);
    g.DrawString(AppData::GetPeopleNumberString(platform_->GetUsersNum()), 226, 94, Graphics::ANCHOR_RIGHT);
  }

  void DrawHardwareBox2(Graphics& g, int x, int y) const {
    ResourceManager& common = *apdat_->resCom_;
    const HardwareData& hardware = *Hardware();
    common.DrawSeb(g, x, y, RESCOM_SEB_HARD_BOX2);
    common.DrawSeb(g, x + 6, y + 7, RESCOM_SEB_HARD, hardware.id_);
    if (hardware.last_) DrawLastTimeTag(g, x + 182, y + 4);
    g.DrawString(hardware.name_, x + 59, y + 9, Graphics::ANCHOR_LEFT, AppData::DEF_COLOR_BLACK);
    const int costW = AppData::DrawNumImage(g, hardware.staminaCost_, RESCOM_SEB_NUM_YELLOW_2, x + 172, y + 14,
                                            Graphics::ANCHOR_RIGHT);
    // The drawn width centres the icon over the right-aligned number: at a width of 20 it sits at
    // x + 162.
    common.DrawSebAnchor(g, x + 172 - costW / 2, y + 5, RESCOM_SEB_STAMINA_01, Graphics::ANCHOR_CENTER);
    DrawHardwareKnowHow(g, hardware, x + 50, x + 119, y + 27);
    DrawHardwareUsers(g, hardware, x + 129, x + PROPOSAL_BOX_W - 6, y + 27);
    if (hasNewHardware_) common.DrawSeb(g, x + 46, y - 2, RESCOM_SEB_NEW);
    // The area is placed at the box's current x, so it travels with the box while it slides in.
    AddEntryTouch(g, ENTRY_HARDWARE, x, y, PROPOSAL_BOX_W, PROPOSAL_BOX_H,
                  TouchOption::FLAG_MARKER | TouchOption::FLAG_TOUCH_F_RECT);
  }

  const bool fromStock_;
  Ref<Proposal> project_;
  PlatformData* platform_ = nullptr;
  bool hasNewHardware_ = false;  // no platform before has allowed as much
  bool hasExplainedHardware_ = false;
};

Ref<SubForm> SubFormFactories::CreateProposalDecide(bool stockOnly) { return New<SubFormProposalDecide>(stockOnly); }
