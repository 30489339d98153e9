/*
 * Slides a panel in from the right, lets the player work its three buttons and slides it out to
 * the left, then hands over to the develop form's talk. UpdateGameNameEdit() passes a press on to
 * Press() only in the edit step; during the slides it moves slideFrame_ instead. Changes of the
 * name go straight to the proposal taken from apdat_, and drawing asks that proposal for the name
 * anew, so closing has nothing left to store.
 */
#include "game/model/projects/Proposal.h"
#include "game/play/develop/DevelopForm.h"
#include "game/screens/MainPanel.h"
#include "game/screens/toolkit/DirectionKeys.h"
#include "game/subforms/Screen.h"
#include "game/subforms/develop/TitleNumberBalloon.h"
#include "game/subforms/widgets/Buttons.h"

/// The name of a finished title: the player keeps the proposed one, draws another or types one.
class SubFormGameNameEdit final : public SubForm {
 public:
  SubFormGameNameEdit() : SubForm(TYPE_GAME_NAME_EDIT) {}

 private:
  enum Step { GAME_NAME_EDIT_STEP_SLIDE_IN, GAME_NAME_EDIT_STEP_EDIT, GAME_NAME_EDIT_STEP_SLIDE_OUT };
  // Listed as they stand on the panel from left to right, because the left and right keys step
  // through these values. END is the number of buttons, not a button.
  enum Button {
    GAME_NAME_EDIT_BUTTON_INPUT,
    GAME_NAME_EDIT_BUTTON_DECIDE,
    GAME_NAME_EDIT_BUTTON_RANDOM,
    GAME_NAME_EDIT_BUTTON_END,
  };
  static constexpr int GAME_NAME_MAX_LENGTH = 24, GAME_NAME_MAX_LEN_EN = 22;
  // The exit slide takes 5 frames, and the form closes when the counter passes 10, so some frames
  // go by with the panel already gone.
  static constexpr int SLIDE_FRAMES = 5, CLOSE_FRAME = 10;
  static constexpr int PANEL_W = 230, PANEL_H = 80, MIDDLE = 115;

  void InitMode() override { InitGameNameEdit(); }
  void UpdateMode() override { UpdateGameNameEdit(); }
  void DrawMode(Graphics& g) override { DrawGameNameEdit(g); }

  std::string GameName() const { return proposal_->GetName(Proposal::NAME_TYPE_GAME); }

  void InitGameNameEdit() {
    slideFrame_ = 0;
    // A press without moving the cursor first accepts the proposed name.
    select_ = GAME_NAME_EDIT_BUTTON_DECIDE;
    processStep_ = GAME_NAME_EDIT_STEP_SLIDE_IN;
    proposal_ = apdat_->proposal_;
    // Chosen once and kept, so the phrase stays the same while the panel is redrawn and the name
    // changes.
    catchPhrase_ = LT(proposal_->ChooseCatchPhrase());
  }

  void UpdateGameNameEdit() {
    const bool pressed = canvas_->CheckKeyPulse(Canvas::KEY_SELECT);
    if (processStep_ == GAME_NAME_EDIT_STEP_EDIT) {
      StepSelection(*canvas_, select_, GAME_NAME_EDIT_BUTTON_END, Canvas::KEY_LEFT, Canvas::KEY_RIGHT);
      if (pressed) Press();
      return;
    }
    // On the way in, a press sets 6, which is above SLIDE_FRAMES, so editing starts in the same
    // pass. The counter then rests at 6, as the edit step returns before this line.
    slideFrame_ = pressed ? SLIDE_FRAMES + 1 : slideFrame_ + 1;
    if (processStep_ == GAME_NAME_EDIT_STEP_SLIDE_IN) {
      if (slideFrame_ > SLIDE_FRAMES) processStep_ = GAME_NAME_EDIT_STEP_EDIT;
    } else if (slideFrame_ > CLOSE_FRAME) {
      Pop();
      apdat_->frmDevelop_->ExecDevelopCompleteTalk();
    }
  }

  void Press() {
    if (select_ == GAME_NAME_EDIT_BUTTON_INPUT) return AskForName();
    if (select_ == GAME_NAME_EDIT_BUTTON_RANDOM) return proposal_->DecideGameName();
    // The counter still holds its value from the entry and has to start again for the exit.
    slideFrame_ = 0;
    processStep_ = GAME_NAME_EDIT_STEP_SLIDE_OUT;
  }

  // The limit depends on the language: 22 in English, 24 otherwise. The callback captures this, so
  // the form has to be alive when the answer arrives.
  void AskForName() {
    const int maxLength = AppData::IsEn() ? GAME_NAME_MAX_LEN_EN : GAME_NAME_MAX_LENGTH;
    AskForText(*New<panel::MainPanel>(LT("ゲーム名の入力"), GameName(), maxLength),
               [this](const std::string& name) { proposal_->gameName_ = name; });
  }

  void DrawGameNameEdit(Graphics& g) {
    const auto [restX, y] = Lib::GetAnchorPos(PANEL_W, PANEL_H);
    const bool leaves = processStep_ == GAME_NAME_EDIT_STEP_SLIDE_OUT;
    const int x = Graph::Easing(leaves ? restX : VIEW_W, leaves ? -VIEW_W : restX, SLIDE_FRAMES, slideFrame_, 80);
    const AbsoluteOriginGuard panel(g, x, y);
    AppData::DrawInfoBar(g, 0, 0, PANEL_W, PANEL_H);
    const int balloonEnd = DrawTitleNumberBalloon(g, (Jp() ? 19 : 14) + frame_ / 12 % 2);
    // Centred on MIDDLE unless that would run into the balloon. A phrase 100 wide would start at
    // 65; if the balloon ends at 80, it starts at 80 and has 230 - 3 - 80 = 147 left.
    const int phraseX = std::max(MIDDLE - g.StringWidth(catchPhrase_) / 2, balloonEnd);
    g.SetColor(AppData::DEF_COLOR_WHITE);
    g.DrawText(catchPhrase_, phraseX, 6, PANEL_W - 3 - phraseX);
    DrawName(g);
    DrawSmallButton(g, LT("入力"), 3, GAME_NAME_EDIT_BUTTON_INPUT);
    DrawMeetingButton(g, LT("これにする"), MIDDLE, 66, 90, GAME_NAME_EDIT_BUTTON_DECIDE,
                      select_ == GAME_NAME_EDIT_BUTTON_DECIDE);
    DrawSmallButton(g, LT("ﾗﾝﾀﾞﾑ"), 184, GAME_NAME_EDIT_BUTTON_RANDOM);
  }

  void DrawName(Graphics& g) {
    g.SetColor(AppData::DEF_COLOR_WHITE);
    int nameEnd = MIDDLE;
    {
      const FontGuard large(g, 24);
      const int y = Jp() ? 28 : 23;
      // The name is centred, so half its drawn width added to MIDDLE gives its right end. The
      // large font ends with this block, so the mark below is measured and drawn in the font set
      // before.
      nameEnd += ToInt(g.DrawTextBold(GameName(), 2, y, 226, AppData::Rgb(33, 101, 173), Graphics::ANCHOR_CENTER)) / 2;
    }
    const std::string mark = LT("(仮)");
    // A name 160 wide ends at 195, so a mark 20 wide fits beside it. With a name 200 wide the mark
    // would reach 235, past the panel's 230, and goes below the name instead.
    if (Jp() && nameEnd + g.StringWidth(mark) <= PANEL_W) {
      g.DrawString(mark, nameEnd, 39);
    } else {
      g.DrawString(mark, MIDDLE, Jp() ? 53 : 48, Graphics::ANCHOR_CENTER);
    }
  }

  void DrawSmallButton(Graphics& g, std::string_view caption, int x, int button) const {
    constexpr int Y = 58, W = 43, H = 19;
    Lib::FillGradationRect3(g, x, Y, W, H, AppData::Rgb(33, 101, 173), AppData::Rgb(107, 190, 247),
                            AppData::Rgb(190, 227, 255), AppData::Rgb(128, 199, 255));
    g.SetColor(AppData::DEF_COLOR_BLACK);
    g.DrawText(caption, x + 2, Y + H / 2, W - 4, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
    if (button == select_) DrawCursorRect(g, x, Y, W - 1, H - 1, false);
    // The touch value carries the same button number that the keys put into select_.
    GameView::AddTouch(g, GameView::ID_DLGCMD, x, Y, W, H, GameView::VALUE_SELECT | button,
                       TouchOption::Create().Margin(5, 5, 5, 5));
  }

  Ref<Proposal> proposal_;
  std::string catchPhrase_;
  Step processStep_ = GAME_NAME_EDIT_STEP_SLIDE_IN;
  int slideFrame_ = 0;
};

Ref<SubForm> NewSubFormGameNameEdit() { return New<SubFormGameNameEdit>(); }
