/*
 * Shows one idea and leads to its reinforcement; for a genre it also edits whether staff propose
 * it. The edit happens on a copy: InitMode loads active_ into focus_, keys and taps change focus_,
 * and ApplyAndClose writes it back, so leaving with the back key drops the change. hasSwitch_ bars
 * the edit in two places: UpdateMode ignores the keys for it, and the drawing adds no touch area.
 */
#include "game/data/tables/events/EventIds.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/data/tables/people/JobData.h"
#include "game/model/company/Player.h"
#include "game/model/office/Room.h"
#include "game/screens/toolkit/DirectionKeys.h"
#include "game/subforms/Screen.h"
#include "game/subforms/SubForm.h"
#include "game/subforms/ideas/Reinforcing.h"
#include "game/subforms/widgets/IdeaScores.h"
#include "game/subforms/widgets/IdeaStock.h"
#include "resources/ResCom.h"

/// One idea: the way to its reinforcement and, for a genre, the switch whether staff propose it (`focus_`).
class SubFormIdeaMenu final : public SubForm {
 public:
  explicit SubFormIdeaMenu(IdeaData* idea) : SubForm(TYPE_IDEA_MENU), idea_(idea) {}

  bool OnTouchEvent(const TouchEvent& e) override {
    const TouchComponent& area = *e.component;
    if (area.id != GameView::ID_DLGCMD) return SubForm::OnTouchEvent(e);
    // The switch. Left to the view, a tap on it would press the current button as well.
    if (e.type == TouchEvent::TYPE_CLICK) focus_ = area.value & ~GameView::VALUE_FOCUS;
    return false;
  }

 private:
  enum Button : int { IDEA_MENU_BUTTON_REINFORCE, IDEA_MENU_BUTTON_CLOSE, BUTTONS_NUM };
  static constexpr int ON = 0, OFF = 1, SIDES_NUM = 2;
  static constexpr int TEAMS_NEEDED = 2;
  static constexpr int WIDTH = 200, CENTER_X = WIDTH / 2, BOX_X = 15, BOX_Y = 55, BOX_W = 170, BOX_H = 69;
  static constexpr int CENTRED = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;
  static constexpr int NAVY = AppData::Rgb(0, 10, 105);

  bool IsGenre() const { return idea_->type_ == IdeaData::TYPE_GENRE; }

  void InitMode() override {
    focus_ = idea_->active_ ? ON : OFF;
    hasSwitch_ = IsGenre() && MayBeSwitched();
    // Counted on opening; the check in BeginReinforcement and the number drawn on the button both
    // use this value.
    itemsNum_ = GetReinforceItemUnits().Length();
  }

  /// Planning needs one genre that can't run out.
  bool MayBeSwitched() const {
    const auto lasts = [](const IdeaData* genre) { return genre->active_ && genre->IsInfinity(); };
    const auto lasting = std::ranges::count_if(apdat_->GetIdeaList(IdeaData::TYPE_GENRE, false), lasts);
    // With two lasting genres, either can be turned off. A finite genre does not count towards the
    // rule, and one that is off may be turned on beside the last lasting one. An infinite genre
    // that is itself the only lasting one stays barred.
    return lasting > 1 || !idea_->IsInfinity() || (lasting == 1 && !idea_->active_);
  }

  void UpdateMode() override {
    EaseWipe(wipeFrame_);
    StepSelection(*canvas_, select_, BUTTONS_NUM, Canvas::KEY_LEFT, Canvas::KEY_RIGHT);
    // Without the switch focus_ keeps its value from InitMode, so ApplyAndClose writes back what
    // was there.
    if (hasSwitch_) StepSelection(*canvas_, focus_, SIDES_NUM, Canvas::KEY_UP, Canvas::KEY_DOWN);
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
      select_ == IDEA_MENU_BUTTON_REINFORCE ? BeginReinforcement() : ApplyAndClose();
    } else if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) {
      Pop();
    }
  }

  void BeginReinforcement() {
    const Player& company = *apdat_->player_;
    const auto teams = std::ranges::count_if(company.rooms_, [](const auto& room) { return room->GetStaffsNum() > 0; });
    // The first obstacle that applies is the one reported: for an idea not yet in progress, one
    // staffed room and no items give the message about the rooms.
    if (company.CheckIdeaIsReinforcing(idea_)) {
      Push(LT("<0>は現在強化中です", idea_->name_));
    } else if (teams < TEAMS_NEEDED) {
      Push(LT("強化できません。\n複数の階に\nスタッフがいる必要があります。"));
    } else if (itemsNum_ == 0) {
      Push(LT("強化用アイテムを持っていません"));
    } else {
      Push(CreateReinforceItemSelect(idea_));
    }
  }

  void ApplyAndClose() {
    if (IsGenre()) {
      const bool isOn = focus_ == ON;
      // Compared before the assignment below, since afterwards the two would be equal and no save
      // would be reserved.
      if (idea_->active_ != isOn) ReserveAutoSave();
      idea_->active_ = isOn;
      // Started on each close with the switch off, whether or not it was changed.
      if (!isOn) StartEvent(EventIds::EV_FIRST_IDEA_NO_PROPOSAL, idea_->name_);
    }
    Pop();
  }

  void DrawMode(Graphics& g) override {
    {
      AppData::DrawMiniWindow(g, WIDTH, 187, wipeRatio_);
      // Ends the window's clip with this block. The balloon drawn later is placed at -5 or -4,
      // above the window's top, and would be cut off.
      const Finally endWindow([&] { g.PopClip(); });
      idea_->Draw(g, 84, 5);
      AppData::DrawStar(g, CENTER_X, 42, idea_->GetRank(), 0, Graphics::ANCHOR_CENTER);
    }
    // Until the window is fully open the buttons and the switch are not drawn and add no touch
    // areas.
    if (wipeRatio_ < 100) return;
    const int bob = frame_ / 10 % 2;
    DrawIdeaStockBalloon(g, CENTER_X, bob - 5, idea_->num_, idea_->IsInfinity());
    Lib::FillBox2(g, BOX_X, BOX_Y, BOX_W, BOX_H, NAVY, AppData::DEF_COLOR_WHITE);
    IsGenre() ? DrawProposalQuestion(g) : DrawDetails(g);
    DrawMenuEntry(g, IDEA_MENU_BUTTON_REINFORCE, "強化する", 39);
    DrawMenuEntry(g, IDEA_MENU_BUTTON_CLOSE, "閉じる", 102);
    AppData::DrawNumberOverEllipse(g, itemsNum_, 26, 123 + bob);
  }

  void DrawDetails(Graphics& g) const {
    g.DrawString(idea_->name_, CENTER_X, 62, Graphics::ANCHOR_CENTER, AppData::DEF_COLOR_DARK_BROWN);
    g.SetColor(AppData::DEF_COLOR_BLACK);
    if (idea_->dislikeAttribute_ != -1) {
      const std::string text = LT("<0>が得意", LT(JobData::ATTRIBUTE_STRS[idea_->dislikeAttribute_]));
      g.DrawText(text, BOX_X + 2, 84, BOX_W - 4, Graphics::ANCHOR_CENTER);
    }
    g.DrawLine(16, 100, 182, 100, 1, AppData::Rgb(186, 232, 255));
    g.DrawText(LT("ﾉｳﾊｳ"), 20, 106, 46);
    AppData::DrawNumImage(g, idea_->knowHow_, RESCOM_SEB_NUM_YELLOW_2, 85, 107, Graphics::ANCHOR_RIGHT);

    const int difficulty = idea_->GetRankingDifficulty();
    // Laid out from the right, because the number's width varies. A number 20 wide puts the grade
    // at 181 - 20 - 11 = 150 and leaves the label at 114 a width of 34.
    const int width = AppData::DrawNumImage(g, difficulty, RESCOM_SEB_NUM_MINI, 181, 109, Graphics::ANCHOR_RIGHT);
    const int gradeX = 181 - width - 11;
    apdat_->resCom_->DrawSeb(g, gradeX, 105, RESCOM_SEB_GRADE, GetDifficultyGrade(difficulty));
    const int labelX = AppData::IsEn() ? 94 : 114;
    g.DrawText(LT("難度"), labelX, 106, gradeX - labelX - 2);
  }

  void DrawProposalQuestion(Graphics& g) const {
    g.SetColor(AppData::DEF_COLOR_BLACK);
    Lib::DrawString2(
        g, LT("<co=5a65e3>ｼﾞｬﾝﾙ</co> <co=725902><bo=fddeaf><0></bo></co>は\n企画書で提案をしますか", idea_->name_), 20,
        BOX_Y, 160, 38, CENTRED, 3);
    if (hasSwitch_) return DrawSwitch(g);
    Lib::FillRectAlpha(g, BOX_X, BOX_Y, BOX_W, BOX_H);
    Lib::FillBox2(g, 16, 91, 168, 31, AppData::DEF_COLOR_WHITE, AppData::Rgb(249, 206, 134));
    g.SetColor(AppData::DEF_COLOR_BLACK);
    Lib::DrawString2(g, LT("無限のジャンルの設定が\n1つは必要です"), 16, 91, 168, 31, CENTRED, 2);
  }

  void DrawSwitch(Graphics& g) const {
    constexpr int KNOB_X = 73, KNOB_TRAVEL = 53;
    ResourceManager& common = *apdat_->resCom_;
    common.DrawSeb(g, 25, 95, RESCOM_SEB_YES_NO, 0);
    g.FillRect(27, 97, 40, 20, AppData::DEF_COLOR_WHITE);
    g.SetColor(AppData::DEF_COLOR_BLACK);
    g.DrawText(LT("開発"), 27, 107, 40, CENTRED);
    // focus_ 0 puts the knob at 73 with sprite 1, and focus_ 1 puts it at 126 with sprite 2.
    common.DrawSeb(g, KNOB_X + KNOB_TRAVEL * focus_, 97, RESCOM_SEB_YES_NO, focus_ + 1);
    // The area lies on the side the knob is not on and carries that side's number, so a tap there
    // moves the switch across: with focus_ 0 it is at 126 and carries 1.
    GameView::AddTouch(g, GameView::ID_DLGCMD, KNOB_X + KNOB_TRAVEL * (1 - focus_), 97, 48, 20,
                       GameView::VALUE_FOCUS | (1 - focus_), TouchOption::Create().Margin(0, 0, 0, 0));
  }

  void DrawMenuEntry(Graphics& g, Button button, std::string_view caption, int x) const {
    constexpr int Y = 125, SIZE = 59;
    const bool isSelected = select_ == button;
    apdat_->resCom_->DrawSeb(g, x, Y, RESCOM_SEB_RELEASE_MENU_BUTTON, isSelected ? 1 : 0);
    g.SetColor(isSelected ? NAVY : AppData::DEF_COLOR_WHITE);
    g.DrawTextBold(LT(caption), x + 2, 154, SIZE - 5, isSelected ? AppData::DEF_COLOR_WHITE : NAVY, CENTRED);
    GameView::AddTouch(g, GameView::ID_LIST, x, Y, SIZE, SIZE, GameView::VALUE_SELECT | static_cast<int>(button),
                       TouchOption::Create().Margin(0, 0, 0, 0));
  }

  // Not a copy: what ApplyAndClose sets is set in the idea that the caller passed.
  IdeaData* const idea_;
  bool hasSwitch_ = false;
  int itemsNum_ = 0;
  int wipeFrame_ = 0;
};

Ref<SubForm> SubFormFactories::CreateIdeaMenu(IdeaData* idea) { return New<SubFormIdeaMenu>(idea); }
