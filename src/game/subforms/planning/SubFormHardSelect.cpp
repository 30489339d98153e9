/*
 * Lists the hardware table and lets the player pick an entry that the planned platform allows. The
 * pick goes both into the current proposal and into the platform's `lastHardwareId_`, which also
 * decides where the cursor starts the next time. Entries above the platform's rank stay in the
 * list with a question mark, but choosing them does nothing.
 */
#include "game/data/tables/DataManager.h"
#include "game/data/tables/games/HardwareData.h"
#include "game/data/tables/games/PlatformData.h"
#include "game/model/projects/Proposal.h"
#include "game/screens/toolkit/DirectionKeys.h"
#include "game/subforms/Screen.h"
#include "game/subforms/planning/PlanningBoxes.h"
#include "resources/ResCom.h"

/// The hardware for which the project is made, as far as its platform allows.
class SubFormHardSelect final : public SubForm {
 public:
  explicit SubFormHardSelect(bool isStock) : SubForm(TYPE_HARD_SELECT), isStock_(isStock) {}

 private:
  static constexpr int ROW_X = 19, ROW_W = 204, ROW_H = 36;
  static constexpr int CENTERED = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;

  void InitMode() override { InitHardSelect(); }
  void UpdateMode() override { UpdateHardSelect(); }
  void DrawMode(Graphics& g) override { DrawHardSelect(g); }

  // Hardware ids double as ranks, so a platform of rank 2 allows ids 0, 1 and 2. The table has to
  // keep its ids in rising order of rank for this to hold.
  bool IsAllowed(const HardwareData& hardware) const { return hardware.id_ <= platform_->hardwareRank_; }

  void InitHardSelect() {
    // The current proposal must be set before this form opens. `platform_` stays null until this
    // line, and both the drawing and the permission test read through it.
    platform_ = GetPlannedPlatform(*apdat_->proposal_, isStock_);
    // An id is used as a row here, and `select_` is later used as an index into the table, so each
    // entry's id must equal its position.
    select_ = platform_->lastHardwareId_;
  }

  void UpdateHardSelect() {
    const int rows = dataMan_->hardwareData_.Length();
    StepSelection(*canvas_, select_, rows, Canvas::KEY_UP, Canvas::KEY_DOWN);
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) return Choose(*dataMan_->hardwareData_[select_]);
    if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) Pop();
  }

  void Choose(HardwareData& hardware) {
    // Cursor and touch can both reach a forbidden row, so the refusal is made here; the form
    // simply stays open.
    if (!IsAllowed(hardware)) return;
    apdat_->proposal_->hardware_ = &hardware;
    // SubFormProposalDecide looks its hardware up through this id, so the new choice appears there
    // without being passed back.
    platform_->lastHardwareId_ = hardware.id_;
    Pop();
  }

  void DrawHardSelect(Graphics& g) {
    DrawPlanningBg(g);
    AppData::SetOffsetPosCenter(g, 240, 171);
    Lib::AddOriginY(g, -5);
    DrawPlanningTitle(g, LT("ハードの選択"), 120, 15);
    // Rows are 37 apart, the height plus a gap of one: row 0 starts at 48 and row 2 at 122.
    const auto rowY = [](int row) { return 48 + (ROW_H + 1) * row; };
    for (const HardwareData* hardware : dataMan_->hardwareData_)
      DrawHardwareBox(g, ROW_X, rowY(hardware->id_), *hardware);
    DrawCursorRect(g, ROW_X, rowY(select_), ROW_W - 1, ROW_H - 1);
    g.DrawString(LT("新しいほど少しよく売れます"), 120, 204, Graphics::ANCHOR_CENTER, AppData::DEF_COLOR_BLACK);
  }

  void DrawHardwareBox(Graphics& g, int x, int y, const HardwareData& hardware) const {
    apdat_->resCom_->DrawSeb(g, x, y, RESCOM_SEB_HARD_BOX, 1);
    if (IsAllowed(hardware)) {
      DrawDetails(g, x, y, hardware);
    } else {
      apdat_->resCom_->DrawSebAnchor(g, x + 22, y + 18, RESCOM_SEB_QUESTION_MARK, CENTERED);
    }
    // `DrawDetails` has filled a white field under the name of an allowed entry, so the name is
    // black there. A forbidden entry has no such field and gets a white name. The name must
    // therefore come after the details.
    g.SetColor(IsAllowed(hardware) ? AppData::DEF_COLOR_BLACK : AppData::DEF_COLOR_WHITE);
    g.DrawText(hardware.name_, x + 48, y + 17, 61, CENTERED);
    GameView::AddTouch(g, GameView::ID_LIST, x, y, ROW_W, ROW_H, GameView::VALUE_SELECT | hardware.id_,
                       TouchOption::Create().Margin(0, 0, 0, 0));
  }

  void DrawDetails(Graphics& g, int x, int y, const HardwareData& hardware) const {
    ResourceManager& common = *apdat_->resCom_;
    common.DrawSeb(g, x + 2, y + 2, RESCOM_SEB_HARD, hardware.id_);
    common.DrawSeb(g, x + 3, y + 25, RESCOM_SEB_STAMINA_01);
    AppData::DrawNumImage(g, hardware.staminaCost_, RESCOM_SEB_NUM_YELLOW_2, x + 42, y + 23, Graphics::ANCHOR_RIGHT);
    // The tag marks the hardware of the latest adoption; `last_` is set in
    // `SubFormProposalDecide::Adopt`, not when a row is chosen here.
    if (hardware.last_) DrawLastTimeTag(g, x + 2, y);
    g.FillRect(x + 48, y + 2, 61, 32, AppData::DEF_COLOR_WHITE);
    DrawHardwareKnowHow(g, hardware, x + 111, x + 199, y + 4);
    DrawHardwareUsers(g, hardware, x + (Ko() ? 105 : 111), x + 199, y + 19);
  }

  const bool isStock_;
  PlatformData* platform_ = nullptr;
};

Ref<SubForm> SubFormFactories::CreateHardSelect(bool isStock) { return New<SubFormHardSelect>(isStock); }
