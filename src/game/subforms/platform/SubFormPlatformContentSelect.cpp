/*
 * Lets the player pick up to four contents from a scrolling grid and passes them on to the team
 * selection. Choose checks a pick, Toggle adds or removes it and keeps cost_ in step, and Confirm
 * opens the dialog. A later update finds the answer in dialog_ and, on a yes, ChooseTeam checks
 * the money again and opens the next form with the contents, the cost and the knowledge. A refusal
 * leaves the choice as it was.
 */
#include "game/data/tables/DataManager.h"
#include "game/data/tables/events/EventIds.h"
#include "game/data/tables/games/PlatformContentData.h"
#include "game/model/company/Player.h"
#include "game/subforms/Screen.h"
#include "game/subforms/platform/SubFormPlatformContentDialog.h"
#include "game/subforms/widgets/Boxes.h"
#include "game/subforms/widgets/Buttons.h"
#include "resources/ResCom.h"

/// Chooses what is built into the company's own platform next. Nothing is paid before a floor is chosen too.
class SubFormPlatformContentSelect final : public SubForm {
 public:
  SubFormPlatformContentSelect() : SubForm(TYPE_PLATFORM_CONTENT_SELECT) {}

 private:
  static constexpr int CHOICES_MAX = 4, COLUMNS = 5, ROWS = 3;
  static constexpr int WIDTH = 224, GRID_X = 21, GRID_Y = 40, CELL_W = 33, CELL_H = 32, PITCH_X = 37, PITCH_Y = 40;
  static constexpr int GRID_H = (ROWS - 1) * PITCH_Y + CELL_H, CONFIRM_Y = 196, CONFIRM_H = 27;

  void InitMode() override { InitPlatformContentSelect(); }
  void UpdateMode() override { UpdatePlatformContentSelect(); }
  void DrawMode(Graphics& g) override { DrawPlatformContentSelect(g); }
  bool Covers(const SubForm& lower) const override { return lower.type_ != TYPE_PLATFORM_DEVELOP_MENU; }

  // Compares addresses, which works because both arrays hold pointers to the same table entries.
  bool IsChosen(const PlatformContentData& content) const { return std::ranges::count(chosen_, &content) > 0; }
  /// The money that it takes to choose this content, or to take it back.
  int RequiredMoney(const PlatformContentData& content) const {
    // With 300 already chosen, a new content of 200 needs 500. One that is chosen is part of cost_
    // already, so its own 200 is enough.
    return content.cost_ + (IsChosen(content) ? 0 : cost_);
  }
  bool CanPay(const PlatformContentData& content) const { return apdat_->player_->CheckMoney(RequiredMoney(content)); }

  void InitPlatformContentSelect() {
    contents_.clear();
    for (PlatformContentData* content : dataMan_->platformContentData_) contents_.push_back(content);
    chosen_.clear();
    // cost_ must equal the summed cost of chosen_, so the two are reset together.
    cost_ = 0;
    numMaxViewW_ = COLUMNS;
    numMaxViewH_ = ROWS;
    numElements_ = numMaxElements_ = contents_.Length();
    // The regular event gets its turn only if the first one does not start.
    if (!StartEvent(EventIds::EV_FIRST_PLATFORM_DEVELOP_SELECT)) StartEvent(EventIds::EV_PLATFORM_DEVELOP);
  }

  void UpdatePlatformContentSelect() {
    CommonSeb(RESCOM_SEB_FINGER).Frame();
    // Taking the dialog out of dialog_ makes sure that its answer is handled once. Input is
    // ignored for that update.
    if (const Ref<SubForm> answer = std::exchange(dialog_, nullptr)) {
      // The cast relies on Confirm, which stores this type of form in dialog_.
      if (answer->GetResult() == AppData::YES) ChooseTeam(answer->As<SubFormPlatformContentDialog>().KnowledgePutIn());
      return;
    }
    ScrollList(CELL_H, PITCH_Y - CELL_H);
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
      if (Lib::CheckLength(contents_, select_)) Choose(*contents_[select_]);
    } else if (AppData::IsPushSoftLabel(AppData::SOFT_KETTEI)) {
      if (!chosen_.empty()) Confirm();
    } else if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) {
      Pop();
    }
  }

  // The first failing test decides the message. With four chosen, a fifth that is also too
  // expensive reports the missing money, not the limit.
  void Choose(PlatformContentData& content) {
    if (!content.IsUnlocked()) {
      Push(LT("発見していません。"));
    } else if (content.GetDevelopGauge() < 1) {
      Push(LT("ゲージが足りません。"));
    } else if (!CanPay(content)) {
      StartEventNoMoney(RequiredMoney(content));
    } else if (chosen_.Length() == CHOICES_MAX && !IsChosen(content)) {
      Push(LT("プラットフォーム内容は\n４つまで選ぶことができます"));
    } else {
      Toggle(content);
    }
  }

  void Toggle(PlatformContentData& content) {
    formMan_->DrawAllForms();
    StartEvent(EventIds::EV_FIRST_PLATFORM_CONTENT_SELECT);
    if (IsChosen(content)) {
      // Erasing needs a valid position, which the IsChosen test guarantees. The return below keeps
      // a removal from opening the dialog.
      chosen_.erase(std::ranges::find(chosen_, &content));
      cost_ -= content.cost_;
      return;
    }
    chosen_.push_back(&content);
    cost_ += content.cost_;
    // The fourth choice opens the dialog by itself; with fewer, the player has to confirm.
    if (chosen_.Length() == CHOICES_MAX) Confirm();
  }

  void Confirm() {
    // Stored before it is pushed, so that the update can read the result once the dialog has
    // closed.
    dialog_ = CreatePlatformContentDialog(chosen_, cost_);
    Push(dialog_);
  }

  void ChooseTeam(int knowledge) {
    // Only a check: the cost is handed on and not taken from the player here.
    if (!apdat_->player_->CheckMoney(cost_)) return StartEventNoMoney(cost_);
    Push(CreatePlatformTeamSelect(chosen_, cost_, knowledge));
  }

  void DrawPlatformContentSelect(Graphics& g) {
    AppData::DrawWindow(g, AppData::WINDOW_TYPE_MENU, WIDTH, 194);
    DrawTotals(g);
    AppData::DrawMiniStatus(g, WIDTH);
    DrawGrid(g);
    // Comes after the grid, whose clip reaches down to 164, and so covers cells that scroll below
    // 158.
    AppData::DrawInfoBar(g, -3, 158, 230, 39);
    if (Lib::CheckLength(contents_, select_)) DrawDetails(g, *contents_[select_]);
    if (!chosen_.empty()) DrawConfirmButton(g);
  }

  void DrawTotals(Graphics& g) const {
    AppData::DrawInfoBar(g, -3, -3, 230, 39);
    g.SetColor(AppData::DEF_COLOR_WHITE);
    g.DrawString(LT("ﾌﾟﾗｯﾄﾌｫｰﾑ内容を選ぶ"), 4, 2);
    g.DrawString(LT("選択 <0>/<1>", std::to_string(chosen_.Length()) + "\t" + std::to_string(CHOICES_MAX)), 7, 20);
    DrawDevelopMinutes(g, GetDevelopMinutes(chosen_), 223, 2, Graphics::ANCHOR_RIGHT);
    DrawDevelopCost(g, cost_, 217, 20, Graphics::ANCHOR_RIGHT);
  }

  void DrawGrid(Graphics& g) {
    AppData::DrawScrollBar(g, 211, GRID_Y, 5, GRID_H, GetLinesNum(), ROWS, scrollValue_, scrollBarAlpha_);
    AddScrollListAreaTouch(g, GRID_X, GRID_Y, (COLUMNS - 1) * PITCH_X + CELL_W, GRID_H);

    const ClipGuard clip(g, 0, 38, WIDTH, 126);
    // One extra row on each side covers cells that are partly scrolled in. With scrollValue_ at 2
    // the range runs from 5 up to 30, or to the end of the contents.
    const int first = std::max(scrollValue_ - 1, 0) * COLUMNS;
    const int end = std::min((scrollValue_ + ROWS + 1) * COLUMNS, contents_.Length());
    // Backward, since the finger and the time tag reach into later cells.
    for (int index = end - 1; index >= first; --index) {
      // Rows are placed by their absolute number, so touchScroll_ has to carry the whole scroll:
      // row 2 reaches the top of the grid at -80.
      const int x = GRID_X + PITCH_X * (index % COLUMNS), y = GRID_Y + PITCH_Y * (index / COLUMNS) + touchScroll_;
      DrawCell(g, *contents_[index], x, y, index == select_);
      AddScrollListTouch(g, x, y, CELL_W, CELL_H, GRID_Y, GRID_H, index);
    }
  }

  void DrawCell(Graphics& g, const PlatformContentData& content, int x, int y, bool isSelected) const {
    ResourceManager& common = *apdat_->resCom_;
    const bool isChosen = IsChosen(content);
    DrawItemBox(g, x, y, isSelected, isChosen);
    if (content.IsUnlocked()) {
      content.DrawIcon(g, x + 9, y + 5);
    } else {
      common.DrawSebAnchor(g, x + 16, y + 5, RESCOM_SEB_QUESTION_SMALL, Graphics::ANCHOR_CENTER);
    }
    for (int pip = 0; pip < PlatformContentData::DEVELOP_GAUGE_MAX; ++pip) {
      // The comparison picks the picture: with a gauge of 2, pips 0 and 1 use picture 1 and the
      // rest use 0.
      common.DrawSeb(g, x + 6 + 8 * pip, y + 22, RESCOM_SEB_PLATFORM_CONTENT_GAUGE, pip < content.GetDevelopGauge());
    }
    // Repeats the tests of Choose except for the limit of four. Chosen cells are never shaded.
    const bool isAvailable = content.IsUnlocked() && content.GetDevelopGauge() > 0 && CanPay(content);
    if (!isChosen && !isAvailable) Lib::FillRectAlpha(g, x, y, CELL_W, CELL_H);
    if (content.param_ > 0) {
      AppData::DrawNumImage(g, content.param_, RESCOM_SEB_NUM_MINI, x + 21, y, Graphics::ANCHOR_RIGHT);
      common.DrawSeb(g, x + 24, y - 3, RESCOM_SEB_GRADE, content.GetGrade());
    }
    if (isSelected) DrawCursorRect(g, x - 2, y - 2, CELL_W + 3, CELL_H + 3);
    if (isSelected && content.GetDevelopGauge() > 0) {  // else the time to build it would read as a wait
      DrawBox(g, x, y + 28, CELL_W, 11, AppData::Rgb(82, 170, 203), AppData::Rgb(162, 231, 255));
      AppData::DrawNumImage(g, std::to_string(content.developTime_) + ":00", RESCOM_SEB_NUM00, x + 16, y + 30,
                            Graphics::ANCHOR_CENTER);
    }
    if (isChosen) {
      common.DrawSebAnchor(g, x + 16, y + 30, RESCOM_SEB_CHECK, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
    }
  }

  void DrawDetails(Graphics& g, const PlatformContentData& content) const {
    g.SetColor(AppData::Rgb(251, 235, 180));
    g.DrawText(content.IsUnlocked() ? content.name_ : "????", 6, 165, 150);
    if (!content.IsUnlocked()) return;
    // A content that cannot be paid on top of the chosen ones passes its price negated, 200 as
    // -200.
    const int price = IsChosen(content) || CanPay(content) ? content.cost_ : -content.cost_;
    const int priceW = AppData::DrawPrice(g, price, 220, 165, Graphics::ANCHOR_RIGHT, AppData::CURRENCY_MONEY, false);
    // The width returned for the price places the coin to its left, however long the number is.
    apdat_->resCom_->DrawSeb(g, 200 - priceW, 162, RESCOM_SEB_ROLL_MONEY, 0);
    g.SetColor(AppData::DEF_COLOR_LIGHT_BEIGE);
    g.DrawText(content.explain_, 2, 181, 220, Graphics::ANCHOR_CENTER);
  }

  void DrawConfirmButton(Graphics& g) const {
    DrawButton(g, 59, CONFIRM_Y, 106);
    g.DrawString(LT("決定"), 112, CONFIRM_Y + 14, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE,
                 AppData::DEF_COLOR_BLACK);
    apdat_->resCom_->DrawSeb(g, 145, CONFIRM_Y + 10, RESCOM_SEB_FINGER);
    GameView::AddTouch(g, GameView::ID_KEYCLICK, 59, CONFIRM_Y, 106, CONFIRM_H,
                       GameView::VALUE_KEY | GameView::KEYID_SOFT1, TouchOption::Create().Margin(10, 10, 10, 10));
  }

  // Neither array owns its entries; they belong to the data tables and must outlive this form.
  PlatformContents contents_, chosen_;
  int cost_ = 0;  // of the chosen ones
};

Ref<SubForm> NewSubFormPlatformContentSelect() { return New<SubFormPlatformContentSelect>(); }
