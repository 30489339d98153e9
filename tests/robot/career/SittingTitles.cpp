/*
 * Takes a title from the choice of a platform through planning, battle and release to its sale,
 * and notes in the ledger how each stage went. Plans and ideas are compared by one measure,
 * Appeal, which sets the reward of a card against what the team can beat. The screen handlers are
 * called again and again, take a small step at a time and pass their choices on in members:
 * ChoosePlan sets hardwareId_ and sparePlan_ for the menus that follow, ChoosePolicy keeps the
 * rank and experience that Release and NoteSale need, and Fight gathers the figures of the cards.
 */
#include <algorithm>

#include "game/data/tables/Balance.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/games/HardwareData.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/data/tables/games/PlatformData.h"
#include "game/data/tables/people/HelperData.h"
#include "game/model/company/GameRecord.h"
#include "game/model/company/Player.h"
#include "game/model/office/Room.h"
#include "game/model/projects/Proposal.h"
#include "game/model/staff/Staff.h"
#include "game/play/develop/BattleSupport.h"
#include "game/play/develop/DevelopForm.h"
#include "game/play/office/GameForm.h"
#include "game/screens/AppData.h"
#include "game/screens/surfaces/GameView.h"
#include "game/subforms/SubForm.h"
#include "game/subforms/develop/ChoosableIdeas.h"
#include "game/subforms/widgets/IdeaScores.h"
#include "robot/Battles.h"
#include "robot/career/Judgement.h"
#include "robot/career/Sitting.h"

namespace career {
namespace {

// A reference into the save itself, so an assignment to it would change the game.
int& Saved(int index) { return World().save_->ints[index]; }

/// A plan in stock keeps the platform that it was made for.
PlatformData& PlatformFor(const Proposal& plan) {
  return *Tables().platformData_[plan.IsStock() ? plan.platformId_ : Saved(AppData::SAVEI_LAST_PLATFORM)];
}

// The company's own platform needs no contract.
bool IsOpen(const PlatformData& platform) {
  return platform.IsContracted() || platform.Check(PlatformData::FLAG_MY_COMPANY);
}

/// Of the cards within the team's reach the most rewarding one is best; of the others the weakest.
int Appeal(const Proposal& plan, const IdeaData& idea, int reward) {
  // With a reach of 500, a card of 400 hit points counts its reward, while cards of 600 and 800
  // count -600 and -800. A positive reward thus beats any card out of reach, and the sign alone
  // tells whether the card can be beaten.
  return CardHp(plan, idea) <= TeamReach(idea) ? reward : -CardHp(plan, idea);
}

/// What a beaten card brings in experience and, through its bonus, in the title's values.
int RewardOf(const Proposal& plan, const IdeaData& idea) {
  constexpr int BONUS_WORTH = 10;  // of a point, in hit points
  int bonus = 0;
  for (int type = 0; type < DevelopForm::PARAM_END; ++type) bonus += idea.GetBonusParamByTypeOf(type);
  // A card of 300 hit points whose bonuses add up to 4 is worth 340.
  return CardHp(plan, idea) + BONUS_WORTH * bonus;
}

/// Of the known ideas, in a battle for this plan; 0 when all are beyond the team's reach.
int BestReward(const Proposal& plan, int type) {
  // Starting at 0 cuts off the negative values of cards that are too strong.
  int best = 0;
  for (const IdeaData* idea : World().GetIdeaList(type, false))
    best = std::max(best, Appeal(plan, *idea, RewardOf(plan, *idea)));
  return best;
}

/// The grade hardens all three cards.
int PlanAppeal(const Proposal& plan) {
  const IdeaData& genre = *plan.GetIdea(IdeaData::TYPE_GENRE);
  // The plan fixes only the genre. Content and method are chosen during the battle, so the best
  // known ones are assumed.
  const int others = BestReward(plan, IdeaData::TYPE_CONTENT) + BestReward(plan, IdeaData::TYPE_METHOD);
  // The hoped-for rewards count only if the genre can be beaten; otherwise Appeal ignores them and
  // the plan comes out negative.
  return Appeal(plan, genre, RewardOf(plan, genre) + others);
}

/// The fresh ones or those in stock, in the order of their screen.
Array<Ref<Proposal>> ListedPlans(bool inStock) {
  Array<Ref<Proposal>> plans = (inStock ? Firm().proposalStock_ : Firm().proposalList_).ToArray();
  // A fresh plan is dropped when its author can't be found among the staff, while one in stock
  // stays. A plan left in by mistake would shift the rows after it.
  std::erase_if(plans, [](const Ref<Proposal>& plan) {
    return !plan->IsStock() && !Firm().GetStaffByUniqueId(plan->staffUniqueId_);
  });
  // Sorted by the game's own routine with the player's saved order, because the place in this list
  // is the row that gets tapped.
  AppData::SortProposalList(plans, Saved(AppData::SAVEI_PROPOSAL_LIST_SORT_ORDER));
  return plans;
}

/// The best device that the platforms of all these plans know.
int BestHardware(const Array<Ref<Proposal>>& plans) {
  // Devices are counted by their place in the table, and each platform limits how far up it goes.
  // For platforms that allow 4 and 2 the result is 2, which suits both.
  int best = Tables().hardwareData_.Length() - 1;
  for (const Ref<Proposal>& plan : plans) best = std::min(best, PlatformFor(*plan).hardwareRank_);
  return best;
}

/// The entered award judges this genre alone, and no title for the next ceremony has it yet.
bool IsDueForAward(const IdeaData& genre) {
  // The titles made since the last ceremony, which are the first in the record list. Right after a
  // ceremony this is 0 and the genre counts as not yet used.
  const int titles = Saved(AppData::SAVEI_GAMES_NUM) % Balance::GAMES_PER_AWARDS;
  return &genre == JudgedGenre() &&
         std::ranges::none_of(Firm().gameRecordList_.Elements().first(titles),
                              [&](const auto& title) { return title->genreId_ == genre.id_; });
}

/// The row of the best plan that takes no more than this stamina, its device included; -1 when there is none.
int FindBestPlan(const Array<Ref<Proposal>>& plans, int hardwareId, int stamina) {
  int best = -1;
  std::pair<bool, int> bestMerit;
  for (int row = 0; row < plans.Length(); ++row) {
    const Proposal& plan = *plans[row];
    const IdeaData& genre = *plan.GetIdea(IdeaData::TYPE_GENRE);
    const bool isSpecial = plan.Check(Proposal::FLAG_SPECIAL_DEVELOP);
    if (plan.GetStaminaCost() + Tables().hardwareData_[hardwareId]->staminaCost_ > stamina) continue;
    // A genre that can run out and has none left can't be developed.
    if (!genre.IsInfinity() && genre.GetNum() == 0) continue;
    // A special development may take at most a quarter of the money, so 250 out of 1,000.
    if (isSpecial && plan.GetSpecialDevelopCost() * 4 > Firm().GetMoney()) continue;
    const int appeal = PlanAppeal(plan);
    // Pairs compare the first part first, so a plan for the award beats any other plan, but only
    // if its genre can be beaten.
    const std::pair merit(appeal > 0 && IsDueForAward(genre), appeal);
    // The first plan that can be paid is taken whatever its merit. A negative one would lose to
    // the empty pair, and there would be no plan at all when everything is out of reach.
    if (best == -1 || merit > bestMerit) best = row, bestMerit = merit;
  }
  return best;
}

/// The row of a plan that is worth keeping beside the best one; -1 when there is none, or no room for it.
int FindSparePlan(const Array<Ref<Proposal>>& plans, int best) {
  if (Firm().GetProposalStocksNum() >= Firm().GetProposalStockMaxNum()) return -1;
  for (int row = 0; row < plans.Length(); ++row) {
    const Proposal& plan = *plans[row];
    const IdeaData& genre = *plan.GetIdea(IdeaData::TYPE_GENRE);
    const bool isOrdinary =
        !plan.IsSeries() && !plan.Check(Proposal::FLAG_SPECIAL_DEVELOP | Proposal::FLAG_FESTIVAL_DEVELOP);
    // At least nine tenths of the best: beside one of 1,000 a spare needs 900.
    const bool isAsGood = PlanAppeal(plan) > 0 && PlanAppeal(plan) * 10 >= PlanAppeal(*plans[best]) * 9;
    // An endless genre can't be used up while the plan waits in stock.
    if (row != best && isOrdinary && isAsGood && genre.IsInfinity()) return row;
  }
  return -1;
}

/// As a helper, who heals the team once a title.
constexpr int BOSS = 0;

bool WantsBoss(const DevelopForm& battle) {
  constexpr int WORN_PERCENT = 50;
  HelperData& boss = *Tables().helperData_[BOSS];
  if (!battle.CanAdvanceTimeGauge() || battle.IsDebug() || battle.HelperIsShutdown()) return false;
  // The boss may cost at most a tenth of the money.
  if (boss.GetNum() < 1 || boss.IsUsed() || !boss.CanExeEffect() || boss.GetCost() * 10 > Firm().GetMoney())
    return false;
  int hp = 0;
  for (const Ref<Staff>& member : battle.staffs_) hp += member->GetHpRatio();
  // Compares the sum with the limit times the number of members, which is the average without a
  // division. At 30, 40 and 70 percent the sum is 140, below 150, so the boss is called.
  return hp < WORN_PERCENT * battle.staffs_.Length();
}

}  // namespace

// Planning

/// The one with the most members, of those that will have the company and that it can pay.
PlatformData& Sitting::BestPlatform() const {
  PlatformData* best = nullptr;
  for (PlatformData* const platform : Tables().platformData_) {
    if (!platform->IsFind() || (!IsOpen(*platform) && !platform->CheckTerms())) continue;
    // The whole way to a free title is counted: planning, development and, where there is none
    // yet, the contract.
    const std::int64_t cost = platform->GetPlanningCost() + platform->GetDevelopCost(Proposal::DEVELOP_POLICY_FREE) +
                              (IsOpen(*platform) ? 0 : platform->GetCost());
    // The first candidate is taken whatever it costs, so there is a result as long as one platform
    // qualifies. A later one must be payable and have more users.
    if (!best || (Firm().CheckMoney(cost) && platform->GetUsersNum() > best->GetUsersNum())) best = platform;
  }
  return *best;
}

// Looks ahead to the end of planning: the stamina at hand and what comes back by then must cover
// the device and a plan. The plan's cost isn't known yet, so that of the last one chosen stands
// in.
bool Sitting::HasStaminaForTitle() const {
  const PlatformData& platform = BestPlatform();
  // Whole points only; the division drops a point that is still building up.
  const int regained = static_cast<int>(platform.GetPlanningTimeMillis() / 1000 / Balance::RECOVER_STAMINA_TIME);
  const int device = Tables().hardwareData_[platform.hardwareRank_]->staminaCost_;
  return Firm().GetStamina() + regained >= device + ledger_.planStamina;
}

// Leafs to the platform and starts, signing a contract first where that is needed. That takes two
// passes, as the loop goes on until a plan is awaited.
void Sitting::StartPlanning() {
  PlatformData& platform = BestPlatform();
  // The screen shows only found platforms, so the others are removed to make its page number an
  // index here.
  Array<PlatformData*> pages = Tables().platformData_.ToArray();
  std::erase_if(pages, [](const PlatformData* row) { return !row->IsFind(); });
  while (!Firm().IsWaitingPlan()) {
    GoTo(SubForm::TYPE_PLATFORM_SELECT);
    const int shown = RefCast<SubForm>(robot_.Top())->select_;
    if (pages[shown] != &platform) {
      robot_.Tap(GameView::ID_ARROWPRESS, GameView::KEYID_RIGHT);
      robot_.Skip(15);
      continue;
    }
    // Kept from before the tap, because the contract changes the answer and the wait below must
    // know which button was pressed.
    const bool wasOpen = IsOpen(platform);
    robot_.Tap(wasOpen ? "開発スタート" : "契約する");
    Until([&] { return wasOpen ? Firm().IsWaitingPlan() : IsOpen(platform); });
  }
}

/// A stocked plan needs no wait. False when there is none that the stamina allows.
bool Sitting::OpenStockedPlan() {
  constexpr int ENTRY_STOCK = 1;
  const Array<Ref<Proposal>> plans = ListedPlans(true);
  // Checked with the best device before leaving the office, so no screen is opened in vain.
  if (plans.empty() || FindBestPlan(plans, BestHardware(plans), Firm().GetStamina()) == -1) return false;
  GoTo(SubForm::TYPE_DEVELOP_MAIN_MENU);
  Choose(ENTRY_STOCK);
  // ChoosePlan reads this while the wait below runs and then lists the stock. It has to be reset
  // afterwards, or the next fresh plans would be looked up in the wrong list.
  choosesFromStock_ = true;
  Until([] { return World().proposal_ != nullptr; });
  choosesFromStock_ = false;
  ++ledger_.deeds[Ledger::STOCKED_PLAN];
  return true;
}

void Sitting::ChoosePlan() {
  if (robot_.TapAnywhere()) return;  // the plans were still sliding in
  const Array<Ref<Proposal>> plans = ListedPlans(choosesFromStock_);
  if (plans.empty()) return robot_.Step();
  // Starts with the best device and steps down only when no plan can be had with it. The member
  // keeps the device for AdoptPlan, which sets it on the plan.
  for (hardwareId_ = BestHardware(plans); hardwareId_ >= 0; --hardwareId_) {
    const int best = FindBestPlan(plans, hardwareId_, Firm().GetStamina());
    if (best == -1) continue;
    // The spare is put into stock before the best plan is taken. A later call sees it gone from
    // the fresh plans and goes on to the next spare or to the best.
    if (const int spare = choosesFromStock_ ? -1 : FindSparePlan(plans, best); spare != -1) {
      sparePlan_ = plans[spare];
      return Choose(spare);
    }
    // The plan alone, without the device, as HasStaminaForTitle adds that itself.
    ledger_.planStamina = plans[best]->GetStaminaCost();
    return Choose(best);
  }
  // Nothing is affordable even with the simplest device. Below full stamina waiting would help, so
  // the sitting ends; at full stamina it wouldn't, so new plans are asked for.
  if (!Firm().IsMaxStamina()) throw Over();
  robot_.Tap(GameView::ID_SHORTCUT, AppData::SHORTCUT_AGAIN);
}

/// Takes the plan, or puts it by.
void Sitting::AnswerPlanMenu() {
  constexpr int ADOPT = 0, STOCK = 1;
  // Once the spare is in stock it is no longer among the fresh plans, so the same menu then adopts
  // the next one chosen.
  const bool isSpare = Firm().proposalList_.Contains(sparePlan_.lock());
  if (!TryButton(isSpare ? STOCK : ADOPT)) MoveOn();
}

void Sitting::AdoptPlan() {
  constexpr int ENTRY_HARDWARE = 0;
  if (robot_.TapAnywhere()) return;
  robot_.Skip(12);  // it slides in
  if (!IsOn(SubForm::TYPE_PROPOSAL_DECIDE)) return;
  // Adopts only when the platform already has the wanted device. Otherwise the device is chosen
  // first and a later call finds it set.
  if (PlatformFor(*World().proposal_).lastHardwareId_ == hardwareId_) return robot_.Tap("採用!!");
  Choose(ENTRY_HARDWARE);
  AwaitScreen(SubForm::TYPE_HARD_SELECT);
  Choose(hardwareId_);
}

void Sitting::ChoosePolicy() {
  // The steps below belong to one showing of the screen; a second run would overwrite the noted
  // values and tap again.
  if (!IsFirstLook()) return robot_.Step();
  robot_.Skip(10);
  const auto awaitScreen = [&] { AwaitScreen(SubForm::TYPE_DEVELOP_POLICY); };
  const int floors = Firm().GetRoomsNum();
  // Follows the pages from the floor that was used last to the team's, one tap for each. The saved
  // number is clamped in case it doesn't fit the present floors.
  for (int floor = std::clamp(Saved(AppData::SAVEI_LAST_TEAM), 0, floors - 1); floor != TeamFloor().floor_;) {
    awaitScreen();
    robot_.Tap(GameView::ID_ARROWPRESS, GameView::KEYID_RIGHT);
    // Floors without staff have no page: with four floors and floor 2 empty, a tap on 1 leads to 3
    // and the next to 0. The team's floor must therefore have somebody, or the loop wouldn't end.
    do floor = (floor + 1) % floors;
    while (Firm().GetRoom(floor)->GetStaffsNum() == 0);
  }
  awaitScreen();
  // Noted now because the rank may rise before the sale, and NoteSale must book the title under
  // the rank it was made at.
  titleRank_ = std::min(Firm().GetRank(), lastRank_);
  expBeforeBattle_ = Firm().GetRankExp();
  // The policies begin at row 1.
  Choose(1 + BestPolicy());
}

/// A title that will run, when a slot has gone stale; else paid and free ones in turn, for money and for downloads.
int Sitting::BestPolicy() const {
  const Proposal& plan = *World().proposal_;
  // A special development still has to be paid, so its cost is set aside before the policies are
  // compared.
  const std::int64_t money =
      Firm().GetMoney() - (plan.Check(Proposal::FLAG_SPECIAL_DEVELOP) ? plan.GetSpecialDevelopCost() : 0);
  const auto costOf = [&](int policy) { return PlatformFor(plan).GetDevelopCost(policy); };
  const std::int64_t running = costOf(Proposal::DEVELOP_POLICY_FREE_AND_PUBLISH);
  if (HasStaleSlot() && running <= money) return Proposal::DEVELOP_POLICY_FREE_AND_PUBLISH;
  // The count goes up with each release, so every second title is a paid one if the money allows.
  // Free development is the fallback and isn't checked.
  const bool isPaid = ledger_.titles % 2 == 1 && costOf(Proposal::DEVELOP_POLICY_PAY) <= money;
  return isPaid ? Proposal::DEVELOP_POLICY_PAY : Proposal::DEVELOP_POLICY_FREE;
}

// The battle

void Sitting::Fight() {
  // Called over and over during the battle; each call notes the figures and presses at most one
  // button.
  constexpr int GLANCE_FRAMES = 15;
  DevelopForm& battle = Battle();
  const int step = battle.GetStep();
  // Between two cards the step and the enemy may not match, and the figures would end up under the
  // wrong card.
  if (step < DevelopForm::STEP_END && battle.enemy_.currentIdea_ == World().proposal_->GetIdea(step)) {
    cardHps_[step] = battle.enemy_.GetMaxHp();
    cardsBeaten_[step] = battle.enemy_.GetHp() < 1;
  }
  // Comes after the figures above are stored and before any tap, as a finished card is rated by
  // its hit points.
  NoteYields(battle, step);
  if (robot_.TryTap(GameView::ID_KEYPRESS, 0)) return robot_.Skip(GLANCE_FRAMES);
  // Healing comes before the members' auras.
  if (WantsBoss(battle) && TryButton(DevelopForm::HELPER_TOUCH_BASE + BOSS)) return;
  for (int position = 0; position < battle.staffs_.Length(); ++position) {
    const Staff& member = *battle.staffs_[position];
    const bool fires = battle.CanAdvanceTimeGauge() && !battle.IsDebug() && battling::CanSpendAura(member);
    // Returns after one button, so the next call judges the battle as it then stands.
    if (fires && !member.IsAura() && TryButton(position)) return;
  }
  robot_.Skip(GLANCE_FRAMES);
}

void Sitting::NoteYields(const DevelopForm& battle, int step) {
  if (step != step_) {
    // What goes beyond the next rank is lost, and can't be counted.
    const bool isCounted = step > 0 && step <= DevelopForm::STEP_END && !Firm().IsRankUpOk();
    // The step has just moved on, so the card that was beaten is the one before it. Its experience
    // is the gain since the last glance.
    if (isCounted) ledger_.exp.Add(Firm().GetRankExp() - expBeforeClear_, cardHps_[step - 1]);
    // With 0 as the last known value, the first glance at a new card counts no damage, whatever
    // its hit points.
    step_ = step, cardHp_ = 0;
  }
  if (!battle.CanAdvanceTimeGauge() || battle.IsDebug()) return;
  const int hp = battle.enemy_.GetHp();
  // From 500 to 420 hit points counts 80; a card that has gained some counts 0, not less.
  ledger_.damage.Add(std::max(cardHp_ - hp, 0), TeamReach(*battle.enemy_.currentIdea_));
  cardHp_ = hp, expBeforeClear_ = Firm().GetRankExp();
}

void Sitting::ChooseIdea() {
  constexpr int NEW_PAIR_WORTH = 50;  // in hit points that bring as much experience
  // The cards aren't ready to be chosen before this shows.
  if (!robot_.Has(GameView::ID_CAMERA, 0)) return robot_.Step();
  const Proposal& plan = *World().proposal_;
  const bool isContent = Battle().GetStep() == DevelopForm::STEP_CONTENT;
  const Array<IdeaData*> ideas = ListChoosableIdeas(isContent ? IdeaData::TYPE_CONTENT : IdeaData::TYPE_METHOD);
  const auto best = std::ranges::max_element(ideas, {}, [&](IdeaData* idea) {
    const int match = GetMatchingScore(plan.GetIdea(IdeaData::TYPE_GENRE), idea);
    const bool isNewPair = !plan.GetIdea(IdeaData::TYPE_GENRE)->CheckFindCombi(idea->id_);
    // Rises with the square of the rank: 50 at rank 1, 450 at rank 3.
    const int novelty = isNewPair ? NEW_PAIR_WORTH * idea->GetRank() * idea->GetRank() : 0;
    // The match shifts the worth by a share: 100 points make it a third more, as 400 stands
    // against 300. A card out of reach still counts only its hit points, so neither novelty nor
    // match can lift it above one that can be beaten.
    return Appeal(plan, *idea, (RewardOf(plan, *idea) + novelty) * (300 + match));
  });
  Choose(static_cast<int>(best - ideas.begin()));
}

// Books the finished battle under the present rank and releases the title. The figures have to be
// read first, because the battle is gone after the release.
void Sitting::Release() {
  if (!robot_.Has(GameView::ID_LIST, GameView::VALUE_SELECT)) return MoveOn();
  const Proposal& title = *World().proposal_;
  Ledger::Rank& row = Figures();
  const Array<Ref<Staff>> team = Battle().room_->GetStaffsVector().ToArray();
  row.team.Add(team.Length());
  for (const Ref<Staff>& member : team) {
    row.strength.Add(Strength(*member));
    row.hp.Add(member->GetParam(Staff::PARAM_HP));
  }
  for (int step = 0; step < DevelopForm::STEP_END; ++step) {
    row.ideaRank.Add(title.GetIdea(step)->GetRank());
    row.cardHp.Add(cardHps_[step]);
    row.blow.Add(CardBlow(title, *title.GetIdea(step)));
    // Counting 100 or 0 makes the average a percentage: two cards out of three give about 67.
    row.won.Add(cardsBeaten_[step] ? 100 : 0);
  }
  row.grade.Add(title.grade_);
  row.param.Add(title.GetTotalParams() / static_cast<double>(DevelopForm::PARAM_END));
  // What goes beyond the next rank is lost, and can't be counted.
  if (!Firm().IsRankUpOk() || expBeforeBattle_ == 0) row.exp.Add(Firm().GetRankExp() - expBeforeBattle_);
  // BestPolicy takes turns by this number.
  ++ledger_.titles;
  Choose(0);
  // Waits for the battle's form to go, so this screen isn't handled twice and the title isn't
  // counted again.
  robot_.WaitUntil([] { return !Battle().IsAlive(); });
}

// The sale

void Sitting::NoteSale() {
  // Without a title the first look isn't asked for, and with one the sale is booked only once
  // however often the screen comes up.
  if (const Ref<Proposal> title = World().proposal_; title && IsFirstLook()) {
    Ledger::Rank& row = ledger_.ranks[titleRank_];
    // The takings are set back to 0 as they are booked, so the next title starts afresh.
    ledger_.sales.Add(static_cast<double>(std::exchange(takings_, 0)), title->GetTotalParams());
    (title->IsFree() ? row.freeProceeds : row.paidProceeds).Add(static_cast<double>(title->totalProceeds_));
    int running = 0;
    for (const Ref<GameRecord>& game : Firm().publishGameList_) running += RunningIncome(game);
    // Nothing is noted while no game brings income, so the average speaks only of times when some
    // did.
    if (running > 0) row.running.Add(running);
  }
  MoveOn();
}

void Sitting::RunNewestTitle() {
  const Ref<GameRecord> newest = Firm().GetLastGameRecord();
  // Passes on when there is no title, when the newest can't run, or when it is running already.
  if (!World().proposal_ || !newest->IsPublishable() || Firm().IsPublishing(newest)) return MoveOn();
  // The new title takes the place of the slot that is worth least.
  Choose(WeakestSlot());
  // The two screens come one after the other, and the first entry is right on both, the newest
  // title being on top of the list.
  for (const int screen : {SubForm::TYPE_PUBLISH_GAME_MENU, SubForm::TYPE_RELEASED_GAME_LIST}) {
    AwaitScreen(screen);
    Choose(0);
  }
}

/// Uses a button of the office that is worth it now. False when there is none.
bool Sitting::GiveOrder() {
  constexpr int TIRED_PERCENT = 50;
  // Two and a half minutes; a shorter wait isn't worth one of the limited speed-ups.
  constexpr std::int64_t LONG_WAIT_MILLIS = 150'000;
  const Player& firm = Firm();
  const auto tap = [&](int button) { return robot_.TryTap(GameView::ID_DLGCMD, button); };
  const auto has = [&](int order) { return firm.GetReleaseOptionEventNum(order) > 0; };
  // The speed-up is used only when the whole team sits at its desks and the sitting isn't about to
  // end. The tap stands last, so it is tried only if everything else holds.
  if (firm.IsWaitingPlan()) {
    const bool areSeated = std::ranges::all_of(Team(), &Staff::IsSitting);
    return areSeated && firm.GetSpeedDevelopNum() > 0 && !firm.IsSpeedDevelop() &&
           firm.GetRemainingPlanningTime() > LONG_WAIT_MILLIS && !isLeaving_ &&
           tap(GameForm::DLGCMD_VALUE_SPEED_DEVELOP_BUTTON);
  }
  if (!firm.IsSelling()) return false;
  const bool isTired = TeamFloor().GetAllStaffsHpRatio() < TIRED_PERCENT;
  // Tries improvement, advert and rest in this order and stops at the first button that takes the
  // tap, so one call gives at most one order. Rest also needs a tired team, below 50 percent.
  return (has(Player::RELEASE_OPTION_EVENT_IMPROVEMENT) && !firm.Check(Player::FLAG_IMPROVEMENT_EXECUTED) &&
          tap(GameForm::DLGCMD_VALUE_RELEASE_EVENT_IMPROVEMENT)) ||
         (has(Player::RELEASE_OPTION_EVENT_AD) && !firm.Check(Player::FLAG_ADVERT_EXECUTED) &&
          tap(GameForm::DLGCMD_VALUE_RELEASE_EVENT_AD)) ||
         (has(Player::RELEASE_OPTION_EVENT_REST) && isTired && tap(GameForm::DLGCMD_VALUE_RELEASE_EVENT_REST));
}

}  // namespace career
