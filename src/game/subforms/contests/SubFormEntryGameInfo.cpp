/*
 * Presents up to four of the player's newest titles with an evaluation of each for the current
 * award, then passes on to the ceremony. Initialisation fixes the evaluation and an onlooker for
 * each row, and drawing only reads them. One counter, slideFrame_, drives the rows: each derives
 * its own frame from it, slides in, and reveals its evaluation a little later. A key press
 * completes the slide, another starts the fade, and the end of the fade opens the awards form and
 * closes this one.
 */
#include "game/data/tables/events/TalkData.h"
#include "game/data/tables/people/StaffData.h"
#include "game/model/company/GameRecord.h"
#include "game/model/company/Player.h"
#include "game/model/office/Room.h"
#include "game/model/staff/Staff.h"
#include "game/subforms/Screen.h"
#include "game/subforms/contests/Awards.h"
#include "game/subforms/widgets/Buttons.h"
#include "game/subforms/widgets/Figures.h"
#include "game/subforms/widgets/IdlingStaff.h"
#include "game/subforms/widgets/Nominations.h"
#include "resources/ResCom.h"
#include "resources/ResHuman.h"

/// The newest titles and their chances at the current award. It leads on to the ceremony.
class SubFormEntryGameInfo final : public SubForm {
 public:
  SubFormEntryGameInfo() : SubForm(TYPE_ENTRY_GAME_INFO) {}

 private:
  enum Step { STEP_SLIDE_IN, STEP_WAIT, STEP_FADE_OUT };

  struct Entry {
    Ref<GameRecord> game;
    int eval;        // a NominateEval
    int onlookerId;  // of a StaffData row; -1 when the floor is empty
  };

  // A row sets off every ROW_FRAMES and needs as many to arrive, so each row starts to move just
  // as the one above it stops.
  static constexpr int ENTRIES_MAX = 4, ROW_FRAMES = 10, FADE_FRAMES = 10, PANEL_W = 216;
  /// By NominateEval.
  static constexpr std::array<int, 4> ONLOOKER_SEBS{RESHUMAN_SEB_FURIFURI_DOWN, RESHUMAN_SEB_TYPING_DOWN,
                                                    RESHUMAN_SEB_WAIT_DOWN, RESHUMAN_SEB_TORNADE};

  void InitMode() override { InitEntryGameInfo(); }
  void UpdateMode() override { UpdateEntryGameInfo(); }
  void DrawMode(Graphics& g) override { DrawEntryGameInfo(g); }

  void InitEntryGameInfo() {
    const Player& player = *apdat_->player_;
    entries_.clear();
    for (int i = 0; i < std::min(ENTRIES_MAX, player.gameRecordList_.Size()); ++i) {
      const Ref<GameRecord> game = player.gameRecordList_.ElementAt(i);
      const Ref<Staff> onlooker = player.GetRoom(0)->GetStaffRandom();
      entries_.push_back({game, GetNominateEval(CurrentAward(), *game), onlooker ? onlooker->staffData_->id_ : -1});
    }
    processStep_ = STEP_SLIDE_IN;
  }

  void UpdateEntryGameInfo() {
    CommonSeb(RESCOM_SEB_FINGER).Frame();
    if (processStep_ == STEP_SLIDE_IN) {
      // The last row needs 40 frames of its own: 20 to the reveal and 20 for a rejected onlooker
      // to sink. Four rows give 70, at which row 3 stands at 70 - 30 = 40. Without entries it is
      // 30.
      const int lastFrame = entries_.Length() * ROW_FRAMES + 30;
      if (++slideFrame_ > lastFrame) processStep_ = STEP_WAIT;
      // The maximum keeps a press from turning the count back once it has passed lastFrame. The
      // press is spent in this branch, so it cannot also start the fade.
      if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) slideFrame_ = std::max(slideFrame_, lastFrame);
    } else if (processStep_ == STEP_WAIT) {
      if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) processStep_ = STEP_FADE_OUT;
    } else if (++fadeFrame_ > FADE_FRAMES) {
      Push(CreateGameAwards(CurrentAward().id_));
      Pop();
    }
  }

  void DrawEntryGameInfo(Graphics& g) {
    AppData::SetOffsetPosCenter(g, PANEL_W, 141);
    AppData::DrawInfoBar(g, 0, 0, PANEL_W, 23);
    const auto nominated =
        std::ranges::count_if(entries_, [](const Entry& e) { return e.eval != NOMINATE_EVAL_REJECT; });
    g.DrawString(LT("<0>作のﾉﾐﾈｰﾄ作品と期待値", nominated), PANEL_W / 2, 11,
                 Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE, AppData::DEF_COLOR_WHITE);
    DrawEntries(g);
    if (processStep_ == STEP_SLIDE_IN) {
      GameView::AddTouch(GameView::ID_DLGCMD);
      return;
    }
    DrawMeetingButton(g, LT("会場へ向かう"), PANEL_W / 2, 114, 106, 0, true, false, 0);
    if (processStep_ != STEP_FADE_OUT) return;
    Lib::FillView(g, Lib::BLACK, Graph::Easing(0, 255, FADE_FRAMES, fadeFrame_, 80));
  }

  void DrawEntries(Graphics& g) {
    constexpr int LEFT = 3, TOP = 27, WIDTH = 210, HEIGHT = 83;
    AppData::DrawInfoBar(g, 0, 24, PANEL_W, 89);
    Lib::FillGradationRectV(g, LEFT, TOP, WIDTH, HEIGHT, AppData::Rgb(244, 244, 244), AppData::Rgb(221, 221, 221), 2);
    constexpr std::array<Lib::Position, 4> CORNERS{
        {{LEFT, TOP}, {LEFT + WIDTH, TOP}, {LEFT + WIDTH, TOP + HEIGHT}, {LEFT, TOP + HEIGHT}}};
    for (int i = 0; i < 4; ++i) apdat_->resCom_->DrawSeb(g, CORNERS[i].x, CORNERS[i].y, RESCOM_SEB_LIST_CORNER, i);

    // The clip lasts to the end of the method, so it crops the operator as well as the rows that
    // come in from the right.
    const ClipGuard clip(g, LEFT, TOP, WIDTH, HEIGHT);
    for (int row = 0; row < entries_.Length(); ++row) DrawRow(g, row);
    DrawTalkChara(g, 192, 109, TalkData::TYPE_OPERATOR, 0, 0);
  }

  void DrawRow(Graphics& g, int row) {
    constexpr int REVEAL_FRAME = 20;
    constexpr int FEET_Y = 5;  // of the onlooker, whose head then fills the window
    const Entry& entry = entries_[row];
    // Negative until the row's turn. Row 2 starts at slide frame 20, arrives at 30 and is revealed
    // at 40.
    const int frame = slideFrame_ - ROW_FRAMES * row;
    const bool isRevealed = frame >= REVEAL_FRAME, isRejected = isRevealed && entry.eval == NOMINATE_EVAL_REJECT;
    const OriginGuard origin(g, Graph::Easing(188, 0, ROW_FRAMES, frame, 80), 55 + 16 * row);

    ResourceManager& common = *apdat_->resCom_;
    g.SetColor(isRejected ? AppData::Rgb(169, 169, 180) : AppData::DEF_COLOR_BLACK);
    g.DrawText(entry.game->GetName(), 46, -18, 89);
    if (isRejected) {
      common.DrawSeb(g, 27, -19, RESCOM_SEB_EVAL, NOMINATE_EVAL_REJECT);
    } else {
      if (isRevealed) common.DrawSeb(g, 25, -18, RESCOM_SEB_NOMINATE_ICON);
      common.DrawSeb(g, 136, -20, RESCOM_SEB_EVAL_BOX);
      // Until the reveal the icon runs through the evaluations with frame_, so the result stays
      // open.
      common.DrawSeb(g, 141, -19, RESCOM_SEB_EVAL, isRevealed ? entry.eval : frame_ % NOMINATE_EVAL_END);
    }

    // Leaves before the row of a missing staff member would be looked up.
    if (entry.onlookerId == -1) return;
    // Sinking by 20 pixels carries the head out of the window, which is only 15 high.
    const int sunk = isRejected ? Graph::Easing(0, 20, 20, frame - REVEAL_FRAME, 0) : 0;
    // The evaluation indexes ONLOOKER_SEBS directly, so that table needs an entry for each value
    // that GetNominateEval can give.
    const int seb = isRevealed ? ONLOOKER_SEBS[entry.eval] : RESHUMAN_SEB_TORNADE;
    const ClipGuard window(g, 163, -20, 20, 15);
    DrawIdlingStaff(g, 173, FEET_Y + sunk, seb, entry.onlookerId, frame_);
  }

  Array<Entry> entries_;
  Step processStep_ = STEP_SLIDE_IN;
  int slideFrame_ = 0, fadeFrame_ = 0;
};

Ref<SubForm> NewSubFormEntryGameInfo() { return New<SubFormEntryGameInfo>(); }
