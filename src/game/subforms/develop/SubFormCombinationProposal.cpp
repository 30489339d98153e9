/*
 * Plays the interlude in which staff suggest ideas before the player picks one. The speakers are
 * drawn in the constructor and their lines made at initialisation; after that processStep_ drives
 * both updating and drawing, from the falling curtain through cards and banner to the pushed idea
 * select, and back up with the curtain. The suggestions are for show: the select is given the idea
 * type alone, not what the speakers said.
 */
#include "game/data/tables/games/IdeaData.h"
#include "game/data/tables/people/StaffData.h"
#include "game/model/projects/Proposal.h"
#include "game/model/staff/Staff.h"
#include "game/subforms/Screen.h"
#include "game/subforms/develop/ChoosableIdeas.h"
#include "game/subforms/develop/Curtain.h"
#include "game/subforms/widgets/IdlingStaff.h"
#include "resources/ResCom.h"
#include "resources/ResHuman.h"

/// The break between two steps of the battle: the staff suggest ideas, then the idea choice opens over the curtain.
class SubFormCombinationProposal final : public SubForm {
 public:
  SubFormCombinationProposal(int ideaType, const Array<Ref<Staff>>& team)
      : SubForm(TYPE_COMBINATION_PROPOSAL), ideaType_(ideaType) {
    // Draws with replacement, one speaker per member up to four: a team of two gives two cards,
    // perhaps both of the same person. With an empty team the loop ends before drawing from zero
    // members.
    for (int i = 0; i < std::min(team.Length(), SPEAKERS_MAX); ++i) {
      const int member = Lib::Random(team.Length());
      speakers_.push_back(team[member]);
    }
  }

 private:
  enum Step {
    COMBINATION_PROPOSAL_STEP_CURTAIN_DOWN,
    COMBINATION_PROPOSAL_STEP_SLIDE,
    COMBINATION_PROPOSAL_STEP_WAIT,   // the suggestions are read
    COMBINATION_PROPOSAL_STEP_WAIT2,  // the banner
    COMBINATION_PROPOSAL_STEP_COMBINATION,
    COMBINATION_PROPOSAL_STEP_CURTAIN_UP,
  };
  static constexpr int SPEAKERS_MAX = 4, STEP_FRAMES = 15, CARD_PITCH = 60;
  /// <0> is the genre, <1> the suggested idea.
  static inline const Array<std::string> COMBINATION_PROPOSAL_TEXTS{
      "<co=f59851><0></co>ゲームか…\n<co=4d6aff><1></co>を組み合せると\n面白いんじゃないでしょうか!",
      "<co=f59851><0></co>ゲームですね!\n<co=4d6aff><1></co>を組み合せるのが\n私はベストと思います!",
      "<co=f59851><0></co>ゲーム･･･\n<co=4d6aff><1></co>を組み合せるのは\nいかがでしょうか。",
      "<co=f59851><0></co>でしたら…\n<co=4d6aff><1></co>を組み合せましょう!\n絶対です!",
      "<co=f59851><0></co>といえば･･･\n<co=4d6aff><1></co>を組み合せたら\nいい気がしません？",
      "ついに<co=f59851><0></co>ですね。\n<co=4d6aff><1></co>を組み合せるのを\nずっと夢見てきました。",
      "うーん。<co=f59851><0></co>か…\n<co=4d6aff><1></co>を組み合せたら…\nあるいは･･･",
      "ほほう、<co=f59851><0></co>ですね。\n<co=4d6aff><1></co>を組み合せは\n自信がありますよ。",
      "あ、<co=f59851><0></co>といえば!\n<co=4d6aff><1></co>を組み合せたら\n面白くないですか？",
      "私の考えでは･･･\n<co=4d6aff><1></co>の組合せが･･･\nいい気がしております。",
      "社長、<co=4d6aff><1></co>の\n組合せで名作になるんじゃないか!…\nという夢を見ました。",
      "名案があります。\n<co=4d6aff><1></co>のアイデアなら\nヒットしますよ!たぶん。",
      "温めてきた案なのですが、\n<co=4d6aff><1></co>のアイデアを\nぜひ組み込みましょう!",
      "うーん…。\n今回は、わたし･･･\n何も思いつきませんでした…。",
      "<co=4d6aff><1></co>を用いると\n面白いんじゃないでしょうか!\n私の案を採用して下さい!",
  };

  void InitMode() override { InitCombinationProposal(); }
  void UpdateMode() override { UpdateCombinationProposal(); }
  void DrawMode(Graphics& g) override { DrawCombinationProposal(g); }

  const IdeaData& Genre() const { return *apdat_->proposal_->GetGenre(); }

  void InitCombinationProposal() {
    processStep_ = COMBINATION_PROPOSAL_STEP_CURTAIN_DOWN;
    curtainFrame_ = cardFrame_ = 0;
    banner_ = {};
    // Types other than method and content leave the banner without text.
    text_ = ideaType_ == IdeaData::TYPE_METHOD    ? LT("次はどの開発手法に\n注力しましょうか。")
            : ideaType_ == IdeaData::TYPE_CONTENT ? LT("次のステップ\nゲーム内容を決めましょう。")
                                                  : "";
    MakeSuggestions();
  }

  // Makes one line per speaker, so suggestions_ and speakers_ share their index. Idea and wording
  // are drawn separately, and both may repeat between cards.
  void MakeSuggestions() {
    const Array<IdeaData*> ideas = ListChoosableIdeas(ideaType_);
    suggestions_.clear();
    while (suggestions_.size() < speakers_.size()) {
      const int idea = Lib::Random(ideas.Length());
      const int line = Lib::Random(COMBINATION_PROPOSAL_TEXTS.Length());
      // The tab parts the values that fill <0> and <1>, so the genre must come first. Some
      // wordings use one of them or neither.
      suggestions_.push_back(LT(COMBINATION_PROPOSAL_TEXTS[line], Genre().name_ + "\t" + ideas[idea]->name_));
    }
  }

  void UpdateCombinationProposal() {
    switch (processStep_) {
      case COMBINATION_PROPOSAL_STEP_CURTAIN_DOWN:
        if (!PlayOut(curtainFrame_)) break;
        // Unless IsFirst() holds for the genre, the cards are skipped and the banner follows at
        // once.
        processStep_ = Genre().IsFirst() ? COMBINATION_PROPOSAL_STEP_SLIDE : COMBINATION_PROPOSAL_STEP_WAIT2;
        break;
      case COMBINATION_PROPOSAL_STEP_SLIDE:
        if (PlayOut(cardFrame_)) processStep_ = COMBINATION_PROPOSAL_STEP_WAIT;
        break;
      case COMBINATION_PROPOSAL_STEP_WAIT:
        if (TakeNextPress()) processStep_ = COMBINATION_PROPOSAL_STEP_WAIT2;
        break;
      case COMBINATION_PROPOSAL_STEP_WAIT2:
        if (banner_.Update(TakeNextPress())) processStep_ = COMBINATION_PROPOSAL_STEP_COMBINATION;
        break;
      case COMBINATION_PROPOSAL_STEP_COMBINATION:
        AwaitChoice();
        break;
      case COMBINATION_PROPOSAL_STEP_CURTAIN_UP:
        formMan_->DrawAllForms();
        // The fall leaves curtainFrame_ at 16, so the rise takes 17 updates, down to -1, before
        // the form closes.
        if (--curtainFrame_ < 0) Pop();
        break;
    }
  }

  /// Counts a frame of an animation that select cuts short. True when it is over.
  bool PlayOut(int& frame) {
    // A press jumps to frame 15, which is not yet past the end. The animation thus gets a frame at
    // its final position, and the next update without a press ends the step.
    frame = canvas_->CheckKeyPulse(Canvas::KEY_SELECT) ? STEP_FRAMES : frame + 1;
    return frame > STEP_FRAMES;
  }

  void AwaitChoice() {
    // form_ tells two visits apart. On the first it is null and the select opens; on the next it
    // is still set from that push, so it is cleared and the curtain starts to rise. What was
    // chosen is not read here.
    if (std::exchange(form_, nullptr)) {
      processStep_ = COMBINATION_PROPOSAL_STEP_CURTAIN_UP;
    } else {
      Push(form_ = CreateIdeaSelect(ideaType_));
    }
  }

  void DrawCombinationProposal(Graphics& g) {
    DrawFallingCurtain(g, curtainFrame_);
    if (processStep_ == COMBINATION_PROPOSAL_STEP_SLIDE || processStep_ == COMBINATION_PROPOSAL_STEP_WAIT) {
      for (int i = 0; i < speakers_.Length(); ++i) DrawSuggestion(g, i);
      DrawNextMark(g, VIEW_W / 2 + 120, VIEW_H / 2 + CARD_PITCH / 2 * speakers_.Length() + 16);
    }
    if (processStep_ == COMBINATION_PROPOSAL_STEP_WAIT2) banner_.Draw(g, text_, *this);
    if (processStep_ != COMBINATION_PROPOSAL_STEP_COMBINATION) GameView::AddTouch(GameView::ID_DLGCMD);
  }

  void DrawSuggestion(Graphics& g, int index) {
    const bool fromLeft = index % 2 == 0;
    // Cards from the left rest 24 pixels further right than the others, because their speaker
    // stands at the left edge, while the others have theirs at x + 211.
    const int restX = (VIEW_W - 240) / 2 + (fromLeft ? 26 : 2);
    // Cards set off three frames apart: index 3 starts at cardFrame_ 9 and lands at 14, within the
    // 15 frames of the step. A fifth card would land at 17, too late for it.
    const int x = Graph::Easing(fromLeft ? -VIEW_W : VIEW_W, restX, 5, cardFrame_ - 3 * index, 80);
    // Centres the stack on the view: four cards start 120 above the middle and follow 60 apart.
    const int y = VIEW_H / 2 - CARD_PITCH / 2 * speakers_.Length() + CARD_PITCH * index;
    apdat_->resCom_->DrawSeb(g, x, y, RESCOM_SEB_TEXT_BOARD, index % 2);
    g.SetColor(84, 84, 84);
    Lib::DrawString2(g, suggestions_[index], x + 12, y, 194, 53, Graphics::ANCHOR_LEFT | Graphics::ANCHOR_MIDDLE,
                     AppData::IsEn() ? 2 : 5);
    const int pose = fromLeft ? RESHUMAN_SEB_WAIT_RIGHT : RESHUMAN_SEB_WAIT_DOWN;
    DrawIdlingStaff(g, fromLeft ? x - 3 : x + 211, y + 53, pose, speakers_[index]->staffData_->id_, frame_);
  }

  const int ideaType_;
  Array<Ref<Staff>> speakers_;  // one member may speak twice
  Array<std::string> suggestions_;
  std::string text_;
  Step processStep_ = COMBINATION_PROPOSAL_STEP_CURTAIN_DOWN;
  int curtainFrame_ = 0, cardFrame_ = 0;
  CurtainBanner banner_;
};

Ref<SubForm> SubFormFactories::CreateCombinationProposal(int ideaType, const Array<Ref<Staff>>& staffs) {
  return New<SubFormCombinationProposal>(ideaType, staffs);
}
