/*
 * Puts proposals and released titles straight into the model, without playing through a
 * development. PlanTitle makes the proposal; one ReleaseTitle fills it in, and the other clears
 * the company's proposals, adds a game record and makes the title the current one. EndSale and
 * AddSoldTitle build on that and then edit the record added last, so no other release may come in
 * between.
 */
#include "robot/Sales.h"

#include "game/data/tables/games/IdeaData.h"
#include "game/model/company/GameRecord.h"
#include "game/model/company/Player.h"
#include "game/model/projects/Develop.h"
#include "game/model/projects/Proposal.h"
#include "game/model/staff/Staff.h"
#include "game/screens/AppData.h"
#include "robot/Companies.h"
#include "robot/Robot.h"

Ref<Proposal> PlanTitle(Robot& robot, int planQuality) {
  constexpr int FIRST_PLATFORM = 1;
  AppData& world = *AppData::GetInstance();
  // A reference into the save: when it holds -1, the default is written there too, and the next
  // plan finds platform 1.
  int& platformId = world.save_->ints[AppData::SAVEI_LAST_PLATFORM];
  if (platformId == -1) platformId = FIRST_PLATFORM;

  Player& company = robot.Company();
  const IdeaData* genre = world.GetIdeaList(IdeaData::TYPE_GENRE, false)[0];
  const Ref<Proposal> plan = company.AddProposal(genre->id_, company.GetLeader()->uniqueId_, planQuality);
  plan->platformId_ = platformId;
  return plan;
}

void ReleaseTitle(Robot& robot, const Ref<Proposal>& title) {
  const Ref<GameRecord> record = New<GameRecord>(*title, robot.Company().GetCurrentTime());
  AppData& world = *AppData::GetInstance();
  robot.Company().RemoveAllProposals();
  robot.Company().AddGameRecord(record);
  ++world.save_->ints[AppData::SAVEI_GAMES_NUM];
  world.proposal_ = title;
}

Ref<Proposal> ReleaseTitle(Robot& robot, int developPolicy) {
  const Ref<Proposal> title = PlanTitle(robot);
  title->developPolicy_ = developPolicy;
  title->gameName_ = "Robo Quest";
  title->params_.assign(Develop::PARAM_END, 120);
  ReleaseTitle(robot, title);
  return title;
}

void Companies::Selling(Robot& robot) { ReleaseTitle(robot, Proposal::DEVELOP_POLICY_FREE)->StartSales(); }

Ref<Proposal> EndSale(Robot& robot, const SaleResults& results) {
  const Ref<Proposal> title = ReleaseTitle(robot, Proposal::DEVELOP_POLICY_FREE);
  title->StartSales();
  title->restTime_ = 0;
  title->BitOn(Proposal::FLAG_IS_LAST_PERIOD_REVIEWED);
  title->rank_ = results.rank;
  title->bestWeeklyRank_ = results.weeklyRank;
  title->totalProceeds_ = results.proceeds;
  const Ref<GameRecord> record = robot.Company().GetLastGameRecord();
  // Review and downloads have to agree in two places, the title and its record. The title keeps
  // the downloads under its first period.
  record->review_ = title->review_ = results.review;
  record->downloads_ = title->periodDownloads_[0] = results.downloads;
  return title;
}

Ref<GameRecord> AddSoldTitle(Robot& robot, const std::string& name, int developPolicy) {
  ReleaseTitle(robot, developPolicy);
  AppData::GetInstance()->proposal_ = nullptr;
  const Ref<GameRecord> record = robot.Company().GetLastGameRecord();
  record->SetName(name);
  // Figures that vary with the id but repeat from run to run. Id 3 gives rank 43, review 305 + 171
  // % 190 = 476 and 4 * 24680 = 98720 downloads; the review stays between 305 and 494.
  record->rank_ = 40 + record->id_;
  record->review_ = 305 + record->id_ * 57 % 190;
  record->downloads_ = 24680 * (record->id_ + 1);
  return record;
}
