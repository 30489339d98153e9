/*
 * Chooses idea cards in a running project and checks their price, their scores, their order and
 * the way into a meeting. Held gives the list that the cards follow, so a card's index is the
 * idea's position in it, with the meeting card directly behind the last one. A choice changes the
 * stock, the project and the battle's parameters, and the combination counts as found only when
 * the battle goes on after the report. Several tests restart in between and expect each effect
 * once.
 */
#include "game/data/tables/Balance.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/model/company/Player.h"
#include "game/model/projects/Meeting.h"
#include "game/model/projects/Proposal.h"
#include "game/play/develop/DevelopForm.h"
#include "game/screens/AppData.h"
#include "game/screens/FormManager.h"
#include "game/screens/surfaces/GameView.h"
#include "game/subforms/SubForm.h"
#include "game/subforms/widgets/IdeaScores.h"
#include "robot/Battles.h"
#include "robot/Developing.h"
#include "robot/GameTest.h"
#include "robot/Meetings.h"

namespace {

class IdeaChoiceTest : public GameTest {
 protected:
  static Proposal& Project() { return *World().proposal_; }
  static IdeaData* Genre() { return Project().GetIdea(IdeaData::TYPE_GENRE); }
  static Array<IdeaData*> Held(int type) { return World().GetIdeaList(type, false); }

  // Ideas with infinite stock are passed over, because their number would not show whether a card
  // was paid.
  static IdeaData* FirstLimited(int type) {
    return World().dataMan_->ideaData_.FindIf(
        [type](const IdeaData* idea) { return idea->type_ == type && !idea->IsInfinity(); });
  }

  // The idea must be held. For one that is not, find returns the end, and the index would be that
  // of the meeting card.
  static int CardOf(const IdeaData* idea) {
    const Array<IdeaData*> held = Held(idea->type_);
    return static_cast<int>(std::ranges::find(held, idea) - held.begin());
  }
};

TEST_F(IdeaChoiceTest, ACardIsPaidOnceEvenWhenTheProgramEndsUnderItsReport) {
  Play([](Robot& robot) {
    robot.Start();
    IdeaData* const content = FirstLimited(IdeaData::TYPE_CONTENT);
    // Two in stock, so that after one payment the idea is still held and a second payment would
    // show.
    content->Add(2);
    StartFight(robot);
    OpenIdeaChoice(robot);
    const Array<int> before = Battle().params_;

    ConfirmEntry(robot, CardOf(content));
    // Declining returns to the choice with the stock untouched; the payment belongs to the yes.
    robot.Tap("いいえ");
    robot.WaitFor(SubForm::TYPE_IDEA_SELECT);
    EXPECT_EQ(content->GetNum(), 2);

    TakeIdeaCard(robot, CardOf(content));
    EXPECT_EQ(content->GetNum(), 1);
    EXPECT_EQ(World().save_->ints[AppData::SAVEI_LAST_CONTENT], content->id_);
    for (int param = 0; param < DevelopForm::PARAM_END; ++param) EXPECT_GT(Battle().params_[param], before[param]);
  });
  Play([](Robot& robot) {
    // The first run ended under the report without saving, so all that is found here was written
    // by the choice itself.
    const Array<int> saved = ContinueBattle(robot).params_;
    robot.SettleUntil([] { return Battle().GetState() == DevelopForm::STATE_ENEMY_APPEAR; }, 200);
    EXPECT_EQ(Battle().GetStep(), DevelopForm::STEP_CONTENT);
    // The parameters must stay as loaded; applying the card a second time would raise them again.
    EXPECT_EQ(Battle().params_, saved);
    EXPECT_EQ(Project().GetIdea(IdeaData::TYPE_CONTENT), FirstLimited(IdeaData::TYPE_CONTENT));
    EXPECT_EQ(FirstLimited(IdeaData::TYPE_CONTENT)->GetNum(), 1);

    // The rank is changed before the experience is read, so the comparison sees just what the new
    // combination brings.
    robot.Company().SetRank(20);  // with room for the experience
    const int experience = robot.Company().GetRankExp();
    ReachBattleState(robot, DevelopForm::STATE_ENEMY_WAIT);
    EXPECT_GT(robot.Company().GetRankExp(), experience);  // the combination is new
    EXPECT_TRUE(Genre()->CheckFindCombi(FirstLimited(IdeaData::TYPE_CONTENT)->id_));
  });
}

TEST_F(IdeaChoiceTest, ACompanyWithoutMethodsIsLentAStartIdea) {
  Play([](Robot& robot) {
    robot.Start();
    StartFight(robot);
    ReachStep(robot, DevelopForm::STEP_CONTENT);
    for (IdeaData* method : Held(IdeaData::TYPE_METHOD)) {
      // Both the infinity and the stock are taken away, so that no method is left to be held.
      method->flag_ &= ~IdeaData::FLAG_INFINITY;
      method->Add(-IdeaData::NUM_MAX);
    }
    // The project may already have a method, which has to go as well for the choice to start with
    // none.
    Project().SetIdea(IdeaData::TYPE_METHOD, nullptr);
    OpenIdeaChoice(robot);
    EXPECT_FALSE(robot.Has(GameView::ID_LIST, GameView::VALUE_SELECT | 1));

    ConfirmEntry(robot, 0);
    robot.WaitFor(SubForm::TYPE_COMBINATION_REPORT);
    const IdeaData* method = Project().GetIdea(IdeaData::TYPE_METHOD);
    EXPECT_TRUE(method->Check(IdeaData::FLAG_INIT_FIND));
    // The idea is lent: it is set in the project while its stock stays at 0.
    EXPECT_EQ(method->GetNum(), 0);

    // Under the report the combination is not yet marked as found; that happens once the battle
    // moves on.
    EXPECT_FALSE(Genre()->CheckFindCombi(method->id_));
    HurryShow(robot);
    ReachBattleState(robot, DevelopForm::STATE_ENEMY_WAIT);
    EXPECT_TRUE(Genre()->CheckFindCombi(method->id_));
  });
}

TEST_F(IdeaChoiceTest, TheScoresAreThoseOfTheCardUnderTheCursorAlsoAfterSorting) {
  Play([](Robot& robot) {
    robot.Start();
    StartFight(robot);
    const IdeaData* first = Held(IdeaData::TYPE_CONTENT)[0];
    // A different match with the genre makes the scores of the two ideas differ, so showing those
    // of the wrong card cannot pass.
    IdeaData* const other = World().dataMan_->ideaData_.FindIf([&](const IdeaData* idea) {
      return idea->type_ == IdeaData::TYPE_CONTENT && idea->GetRank() > first->GetRank() &&
             idea->CheckMatching(Genre()) != first->CheckMatching(Genre());
    });
    other->Add(1);
    // Enough know-how to bring this idea to the first card once the list is sorted by it.
    other->AddKnowHow(50);
    // The expected scores are worked out from the ideas alone. A grade of 3 and a boom of 1 give
    // 20 * 3 = 60 and (3 + 1) * 10 - 10 = 30; the middle one is the average stability, rounded by
    // the integer division.
    const auto scoresOf = [](const IdeaData* idea) {
      const int grade = idea->CheckMatching(Genre());
      return Array<int>{20 * grade, (Genre()->stability_ + idea->stability_) / 2,
                        (grade + Genre()->GetBoom()) * 10 - 10};
    };
    OpenIdeaChoice(robot);
    EXPECT_EQ(Project().combinationScores_, scoresOf(first));

    robot.Tap("並び順");
    robot.WaitFor(SubForm::TYPE_SORT_MENU);
    robot.Step(5);
    robot.Tap(GameView::ID_LIST, GameView::VALUE_SELECT | SORT_IDEA_LIST_ORDER_KNOWHOW);
    robot.WaitFor(SubForm::TYPE_IDEA_SELECT);
    // The cursor is on the first card again, which now holds the other idea, so the scores must
    // have been renewed without a key press.
    EXPECT_EQ(Project().combinationScores_, scoresOf(other));
    TakeIdeaCard(robot, 0);
    EXPECT_EQ(Project().GetIdea(IdeaData::TYPE_CONTENT), other);
  });
}

TEST_F(IdeaChoiceTest, SortingKeepsTypesTiesAndMeetingCardsInPlace) {
  Play([](Robot& robot) {
    robot.Start();
    const auto contents = World().GetIdeaList(IdeaData::TYPE_CONTENT, true);
    const auto methods = World().GetIdeaList(IdeaData::TYPE_METHOD, true);
    contents[2]->AddKnowHow(10);
    methods[1]->AddKnowHow(90);
    const int a = contents[0]->id_, b = contents[1]->id_, c = contents[2]->id_, m = methods[0]->id_,
              n = methods[1]->id_;
    // Only c has 10 and n has 90 points added. Still, n stays behind the contents, because each
    // type is sorted by itself; a and b tie and keep their order, and the meeting cards stay last.
    // The empty second page has to pass through as well.
    Array<Array<int>> pages{{a, b, c, m, n, CARD_TYPE_MEETING_NORMAL, CARD_TYPE_MEETING_REAL}, {}};
    SortIdeaList(pages, SORT_IDEA_LIST_ORDER_KNOWHOW);
    EXPECT_EQ(pages[0], (Array<int>{c, a, b, n, m, CARD_TYPE_MEETING_NORMAL, CARD_TYPE_MEETING_REAL}));
  });
}

TEST_F(IdeaChoiceTest, AMethodsMatchStaysWithinTheGrades) {
  Play([](Robot& robot) {
    robot.Start();
    StartBattle(robot);
    std::set<int> scores;
    for (IdeaData* content : World().GetIdeaList(IdeaData::TYPE_CONTENT, true)) {
      // The content is set first because the score of a method is taken while the project holds
      // that content.
      Project().SetIdea(IdeaData::TYPE_CONTENT, content);
      for (IdeaData* method : World().GetIdeaList(IdeaData::TYPE_METHOD, true)) {
        scores.insert(GetMatchingScore(Genre(), method));
      }
    }
    // Comparing whole sets demands two things: no score lies outside the seven grades, and each
    // grade is reached by some pair.
    EXPECT_EQ(scores, (std::set{0, 20, 40, 60, 80, 100, 120}));
  });
}

TEST_F(IdeaChoiceTest, TheMeetingCardNeedsRoomAndAPointAndReturnsToTheChoice) {
  Play([](Robot& robot) {
    robot.Start();
    Player& company = robot.Company();
    StartFight(robot);
    OpenIdeaChoice(robot);
    // Counting from 0, the length of the list is the first index behind the ideas, which is the
    // meeting card.
    const int meetingCard = Held(IdeaData::TYPE_CONTENT).Length();
    EXPECT_FALSE(robot.Has(GameView::ID_LIST, GameView::VALUE_SELECT | (meetingCard + 1)));

    company.ideaCapacity_ = 1;  // overfull
    ConfirmEntry(robot, meetingCard);
    EXPECT_EQ(robot.TopType(), SubForm::TYPE_IDEA_SELECT);
    // Room is restored before the points are taken, so the next refusal can only come from the
    // missing point.
    company.ideaCapacity_ = Balance::IDEA_CAPACITY_DEFAULT;

    company.UseMeetingPoint(company.GetMeetingPoint());
    ConfirmEntry(robot, meetingCard);
    EXPECT_EQ(robot.TopType(), SubForm::TYPE_TALK);
    robot.SettleUntil(SubForm::TYPE_IDEA_SELECT);

    company.AddMeetingPoint(1, true);
    ConfirmEntry(robot, meetingCard);
    robot.SettleUntil(SubForm::TYPE_MEETING);
    // Adding an idea during the meeting makes the list longer, so the last check finds the meeting
    // card only if the cards were built anew.
    FirstLimited(IdeaData::TYPE_CONTENT)->Add(1);
    FinishMeeting(robot);
    robot.SettleUntil(SubForm::TYPE_IDEA_SELECT);
    EXPECT_TRUE(robot.Has(GameView::ID_LIST, GameView::VALUE_SELECT | Held(IdeaData::TYPE_CONTENT).Length()));
  });
}

TEST_F(IdeaChoiceTest, AMeetingThatWasCutShortBringsItsIdeasBeforeTheChoice) {
  Play([](Robot& robot) {
    robot.Start();
    StartFight(robot);
    OpenIdeaChoice(robot);
    ConfirmEntry(robot, Held(IdeaData::TYPE_CONTENT).Length());
    robot.SettleUntil(SubForm::TYPE_MEETING);
    robot.Tap("スタート");
    // The meeting exists only some time after the start button; ending the run earlier would leave
    // nothing to resume.
    robot.SettleUntil([&] { return robot.Company().meeting_ != nullptr; });
    robot.Step(5);  // it saves itself
  });
  Play([](Robot& robot) {
    robot.GoToTitle();
    robot.Tap("ゲームスタート");
    // The office leads straight into the interrupted meeting, before the battle and its choice of
    // ideas.
    robot.SettleUntil(SubForm::TYPE_MEETING);
    const Ref<Meeting> meeting = robot.Company().meeting_;
    const IdeaData* won = meeting->ideaDataList_[0];
    const int stock = won->GetNum(), knowHow = won->GetKnowHow();
    FinishMeeting(robot);
    // A won idea may add to the stock or to the know-how, so the sum is compared and either gain
    // counts.
    EXPECT_GT(won->GetNum() + won->GetKnowHow(), stock + knowHow);

    OpenIdeaChoice(robot);
    EXPECT_EQ(Battle().GetStep(), DevelopForm::STEP_CONTENT);
    // The finished meeting is gone from the company, so it cannot hand out its ideas again.
    EXPECT_FALSE(robot.Company().meeting_);
  });
}

}  // namespace
