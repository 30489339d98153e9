/*
 * Sees to the company's business beside the making of titles, such as income, mail, the boss's
 * diary, meetings, purchases, reinforcement, outsourcing, platforms and partners. The methods read
 * the game's model directly to decide whether a step is worth taking, then carry it out by taps on
 * the screens and wait for a screen or a change in the model. Many rows are tapped by index, so
 * the lists built here must have the order of the screens. Reinforcement and platform building
 * draw on the same idle floors, so whichever comes first takes one from the other.
 */
#include <algorithm>

#include "game/data/tables/Balance.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/ItemData.h"
#include "game/data/tables/events/MailData.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/data/tables/games/PlatformContentData.h"
#include "game/data/tables/people/ScheduleData.h"
#include "game/data/tables/people/StaffData.h"
#include "game/model/company/Player.h"
#include "game/model/office/Room.h"
#include "game/model/people/Avatar.h"
#include "game/model/people/Company.h"
#include "game/model/staff/Staff.h"
#include "game/online/mail/MailForm.h"
#include "game/online/mail/MailManager.h"
#include "game/online/mail/MailTexts.h"
#include "game/play/office/GameForm.h"
#include "game/screens/AppData.h"
#include "game/screens/surfaces/GameView.h"
#include "game/subforms/SubForm.h"
#include "game/subforms/ideas/Reinforcing.h"
#include "game/subforms/shops/ShopGoods.h"
#include "robot/Outsourcings.h"
#include "robot/Platforms.h"
#include "robot/career/Judgement.h"
#include "robot/career/Sitting.h"

namespace career {
namespace {

/// The highest of a genre that can't run out.
int EndlessGenreRank() {
  // Stays 0 when no genre is endless, which puts the limit in SwitchGenres at -1 and lets
  // SpendCoins take an endless genre of any rank above 0.
  int rank = 0;
  for (const IdeaData* genre : World().GetIdeaList(IdeaData::TYPE_GENRE, false)) {
    if (genre->IsInfinity()) rank = std::max(rank, genre->GetRank());
  }
  return rank;
}

/// Of a raised genre, which the team must still be able to beat, and of one that would run out, the best.
const IdeaData* FindIdeaFor(const ItemData& item) {
  const bool makesEndless = item.reinforceEffect_ == ItemData::REINFORCE_EFFECT_INFINITY;
  const IdeaData* best = nullptr;
  for (const IdeaData* genre : World().GetIdeaList(IdeaData::TYPE_GENRE, false)) {
    // An item that makes a genre endless is wasted on one that already is. Any other item is kept
    // for endless genres that still have a rank to gain.
    const bool canGain =
        makesEndless ? !genre->IsInfinity() : genre->IsInfinity() && genre->GetRank() < IdeaData::RANK_MAX;
    // The genre may have at most half of what the team can beat: with a reach of 1000, one of 500
    // hit points passes and one of 501 doesn't.
    if (!canGain || genre->GetHp() * 2 > TeamReach(*genre) || Firm().CheckIdeaIsReinforcing(genre)) continue;
    if (!best || genre->GetRank() > best->GetRank()) best = genre;
  }
  return best;
}

/// Beside the team's, for long work; null when there is none.
const Room* FindIdleFloor() {
  for (const auto& floor : Firm().rooms_) {
    // A floor does one long job at a time, so planning, platform work and reinforcement each rule
    // it out.
    const bool isBusy = floor->IsInPlanning() || floor->IsInPlatformDevelop() || floor->IsInReinforce();
    if (floor.get() != &TeamFloor() && floor->GetStaffsNum() > 0 && !isBusy) return floor.get();
  }
  return nullptr;
}

/// Beside the team, whom a partner asks for next; null when there is nobody.
Ref<Staff> FindWantedMember() {
  for (const Ref<Company>& partner : World().companyList_) {
    if (!partner->IsDisplay() || partner->CheckRequireStaffs() || !Firm().CheckStamina(partner->GetCost())) continue;
    // Only the first entry of the partner's first requirement is looked at; further ones get their
    // turn in a later search.
    const int wanted = partner->GetRequireStaffs()[0][0];
    for (const Ref<Staff>& member : Firm().staffs_) {
      const Room* const floor = member->room_;
      // The floor must keep somebody after the member has left, and platform work isn't disturbed.
      // Members without a floor are not spare either.
      const bool isSpare = floor && floor != &TeamFloor() && floor->GetStaffsNum() > 1 && !floor->IsInPlatformDevelop();
      if (isSpare && member->staffData_->id_ == wanted) return member;
    }
  }
  return nullptr;
}

}  // namespace

// Each visit has its own condition, so with nothing to fetch this only returns to the office.
void Sitting::CollectIncome() {
  if (Firm().GetLoginRouletteCount() > 0)
    OpenOnGrounds({454, 56}, GameForm::DLGCMD_VALUE_ROULETTE, SubForm::TYPE_ROULETTE);
  if (Firm().GetPublishGamesNum() > 0 && Firm().GetPublishGameReportCount() > 0) GoTo(SubForm::TYPE_PUBLISH_GAME);
  if (!Firm().prizeEvent_.IsEmpty()) GoTo(SubForm::TYPE_HISTORY);
  GoToOffice();
}

/// The mailbox opens with an unread mail on top.
void Sitting::ReadMail() {
  constexpr int MAIL_BOX = SubForm::VALUE_SELECT2 | 0, TAKE_PRESENT = MailForm::VALUE_SELECT2 | 1;
  MailManager& mailbox = *MailManager::GetInstance();
  const auto awaitMail = [&] { Until([&] { return RefCast<MailForm>(robot_.Top()) && robot_.IsReady(); }); };
  // Each pass goes through the system menu again, because only a freshly opened mailbox has an
  // unread mail in row 0. The loop ends when the model counts no unread mail.
  while (mailbox.GetUnopenedMailsNum(Mail::TYPE_ALL) > 0) {
    GoTo(SubForm::TYPE_SYSTEM_MENU);
    robot_.Tap(GameView::ID_DLGCMD, MAIL_BOX);
    // The title, the end of the communication notice and the form are all awaited, so that the
    // front of mailList_ is the mail that row 0 shows.
    robot_.SettleUntil(
        [&] { return robot_.Shows("メールボックス") && !robot_.Shows("通信中") && RefCast<MailForm>(robot_.Top()); });
    // Held by reference from here on, so the wait at the end of the pass asks about this mail even
    // if the list changes meanwhile.
    const Ref<Mail> mail = mailbox.mailList_.front();
    Choose(0);
    robot_.Skip(10);
    // A mail without a row in the table counts as one without a present.
    if (const MailData* const row = GetMailRow(*mail); row && row->CheckPresent()) {
      robot_.Tap(GameView::ID_DLGCMD, TAKE_PRESENT);
      awaitMail();
    }
    Until([&] { return mail->IsOpened(); });
  }
}

/// Once a sitting: collects what the boss has finished and fills the diary with offers that can be paid.
void Sitting::KeepBossBusy() {
  // The flag is set only once the menu exists, since the exchange isn't reached before that. A
  // call that comes too early doesn't use up the sitting's one visit.
  if (!Firm().CheckMenu(Player::MENU_PRESIDENT) || std::exchange(hasSeenBoss_, true)) return;
  // A finished activity may report a little late, so one quiet look isn't enough: the screen has
  // to stay without a command button through three glances and the skips between them.
  const auto isAtRest = [&] {
    for (int glances = 0; glances < 3; ++glances, robot_.Skip(10)) {
      if (!IsOn(SubForm::TYPE_PRESIDENT_HOME) || robot_.Has(GameView::ID_DLGCMD, 0)) return false;
    }
    // The last skip comes after the last glance, so the screen is checked once more, along with
    // the stock of finished activities.
    return IsOn(SubForm::TYPE_PRESIDENT_HOME) && !robot_.Has(GameView::ID_DLGCMD, 0) &&
           Firm().completedScheduleStock_.IsEmpty();
  };
  for (int slot = 0; slot < Player::SCHEDULES_NUM; ++slot) {
    // GoTo runs before each check, so the home screen is entered again after every answer.
    while (GoTo(SubForm::TYPE_PRESIDENT_HOME), !isAtRest()) {
      if (!IsOn(SubForm::TYPE_PRESIDENT_HOME) || robot_.Has(GameView::ID_DLGCMD, 0)) Answer();
    }
    if (Firm().GetSchedule(slot)) continue;
    Choose(slot);
    robot_.SettleUntil(SubForm::TYPE_SCHEDULE_SETTING);
    // FindBestActivity goes by the names on the screen, so the offers get some steps to appear.
    robot_.Step(8);
    if (const int row = FindBestActivity(); row != -1) Choose(row);
  }
}

/// Of the offers on the screen; -1 when none suits.
int Sitting::FindBestActivity() const {
  // Money is spent sparingly, as an activity for 1,000 needs 10,000 to spare, while energy may be
  // used up entirely. Any other kind of cost counts as too dear.
  const auto canPay = [&](const ScheduleData& activity) {
    if (activity.costType_ == ScheduleData::COST_TYPE_MONEY) return activity.cost_ * 10 <= Spendable();
    return activity.costType_ == ScheduleData::COST_TYPE_ENERGY &&
           activity.cost_ <= Firm().avatar_->GetParam(Avatar::PARAM_ENERGY);
  };
  // The row counts only activities whose names are shown, which relies on the offers having the
  // order of the table. As bestExp starts at 0, an activity without experience isn't chosen.
  int row = 0, best = -1, bestExp = 0;
  for (const ScheduleData* activity : Tables().scheduleData_) {
    if (!robot_.Shows(activity->name_)) continue;
    // An unsuitable offer is passed over but still takes up a row.
    const bool suits = !activity->Check(ScheduleData::FLAG_CHANGE_OF_CLOTHES) && !activity->IsAvatarTypeChange();
    if (activity->IsRunning()) continue;  // it shows in the diary behind
    if (suits && canPay(*activity) && activity->exp_ > bestExp) best = row, bestExp = activity->exp_;
    ++row;
  }
  // The row is returned only if it can be tapped.
  return robot_.Has(GameView::ID_LIST, GameView::VALUE_SELECT | best) ? best : -1;
}

// Uses up the free meeting points first, then pays for full meetings with coins that aren't being
// kept.
void Sitting::HoldMeetings() {
  constexpr int QUICK = 0, FULL = 1;
  const auto hold = [&](int entry) {
    GoTo(SubForm::TYPE_MEETING_MENU);
    robot_.Tap(GameView::ID_LIST, GameView::VALUE_SELECT | entry);
    AwaitScreen(SubForm::TYPE_MEETING);
    GoToOffice();
    ++ledger_.deeds[Ledger::MEETING];
  };
  while (Firm().GetMeetingPoint() > 0) hold(QUICK);
  // At rank 9 this keeps 4 coins; at rank 30 it would be 15, which the loop below cuts to 10.
  const int kept = Firm().GetRank() / 2;  // for the next genre in the shop
  while (Firm().CheckMenu(Player::MENU_REAL_MEETING) &&
         Firm().CheckCoin(Balance::MEETING_COIN_NUM + std::min(kept, 10)))
    hold(FULL);
}

/// On a box with room for a title's finds, and on an endless genre that is a match for the team.
void Sitting::SpendCoins() {
  constexpr int ROOMY_BOX = 20, ENTRY_ITEM_BOX = 3;
  if (!Firm().CheckMenu(Player::MENU_ITEM_SHOP)) return;
  // The box grows by one step a call until it holds 20.
  if (Firm().GetItemCapacity() < ROOMY_BOX && Firm().CheckCoin(Balance::EXPAND_ITEM_CAPACITY_COIN_NUM)) {
    GoTo(SubForm::TYPE_ITEM_SHOP_MENU);
    robot_.Tap(GameView::ID_LIST, GameView::VALUE_SELECT | ENTRY_ITEM_BOX);
    AwaitScreen(SubForm::TYPE_SHOP_BUY);
  }

  const Array<IdeaData*> offers = GetSaleGenreList();
  // Walks from the last offer to the first without reordering them, so row stays the row on the
  // screen.
  for (int row = offers.Length() - 1; row >= 0; --row) {
    const IdeaData& genre = *offers[row];
    if (!genre.IsInfinity() || genre.GetRank() <= EndlessGenreRank() || genre.GetHp() > TeamReach(genre) ||
        !Firm().CheckCoin(genre.GetPrice()))
      continue;
    GoTo(SubForm::TYPE_GENRE_SHOP);
    Choose(row);
    // At most one genre is bought a call, since the purchase makes both the offers and the best
    // endless rank out of date.
    return AwaitScreen(SubForm::TYPE_SHOP_BUY);
  }
}

// Opens the menu of one idea. It must be the game's own object, as it is found by address, and be
// in the list built here, as its place there is the row to tap.
void Sitting::OpenIdea(const IdeaData& idea) {
  constexpr int FIRST_TYPE_TAB = 1;
  const Array<IdeaData*> cards = World().GetIdeaList(idea.type_, false, false, true);
  GoTo(SubForm::TYPE_IDEA_LIST);
  // The tabs of the types begin at 1, so an idea of type 2 is under tab 3.
  robot_.Tap(GameView::ID_OVER, GameView::VALUE_PAGE | (FIRST_TYPE_TAB + idea.type_));
  Choose(static_cast<int>(std::ranges::find(cards, &idea) - cards.begin()));
  AwaitScreen(SubForm::TYPE_IDEA_MENU);
}

/// The staff shall propose what the team hasn't outgrown, and what the entered award judges.
void Sitting::SwitchGenres() {
  constexpr int SWITCH = GameView::VALUE_FOCUS, ON = 0, OFF = 1, BUTTON_CLOSE = 1;
  for (const IdeaData* genre : World().GetIdeaList(IdeaData::TYPE_GENRE, false, false, true)) {
    // With 5 as the best endless rank, genres of rank 4 and above are wanted.
    const bool isWanted = genre == JudgedGenre() || genre->GetRank() >= EndlessGenreRank() - 1;
    // A genre that is already set as wanted needs no visit, and a used-up one is left alone.
    if (isWanted == genre->active_ || (!genre->IsInfinity() && genre->GetNum() == 0)) continue;
    OpenIdea(*genre);
    robot_.Tap(GameView::ID_DLGCMD, SWITCH | (isWanted ? ON : OFF));
    Choose(BUTTON_CLOSE);
  }
}

/// The idea that gains most by each item, on a floor beside the team's.
void Sitting::Reinforce() {
  constexpr int BUTTON_REINFORCE = 0;
  const Array<ItemData*> units = GetReinforceItemUnits();
  for (int unit = 0; unit < units.Length(); ++unit) {
    const Room* const floor = FindIdleFloor();
    const IdeaData* const idea = FindIdeaFor(*units[unit]);
    // The next unit may suit an idea where this one didn't, so the search goes on.
    if (!floor || !idea) continue;
    OpenIdea(*idea);
    Choose(BUTTON_REINFORCE);
    AwaitScreen(SubForm::TYPE_REINFORCE_ITEM_SELECT);
    Choose(unit);
    AwaitScreen(SubForm::TYPE_REINFORCE_TEAM_SELECT);
    Choose(floor->floor_);
    GoToOffice();
    // The menus were worked by row numbers alone; this proves that they led to the right idea.
    if (!Firm().CheckIdeaIsReinforcing(idea)) robot_.Fail("the idea isn't being reinforced");
    ++ledger_.deeds[Ledger::REINFORCEMENT];
    // One reinforcement a call: it changes both the units held and the floors that are idle.
    return;
  }
}

// The conditions are read again before each order, because the pieces and the stamina may have run
// out.
void Sitting::Outsource() {
  while (World().GetItemsNum(ItemData::TYPE_IDEA_PIECE) > 0 && !World().friendCompanyList_.empty() &&
         Firm().CheckStamina(Balance::OUTSOURCING_USE_STAMINA)) {
    OpenOnGrounds({716, 121}, GameForm::DLGCMD_VALUE_OUTSOURCING, SubForm::TYPE_OUTSOURCING_FRIEND_SELECT);
    PlaceOutsourcing(robot_);
    GoToOffice();
    ++ledger_.deeds[Ledger::OUTSOURCING];
  }
}

/// On a floor beside the team's.
void Sitting::BuildPlatform() {
  if (!Firm().CheckMenu(Player::MENU_PLATFORM_DEV) || Firm().IsInPlatformDevelop()) return;
  const Room* const floor = FindIdleFloor();
  const std::vector<int> contents = Platforms::GetBuildable(robot_);
  std::int64_t cost = 0;
  for (const int id : contents) cost += Tables().platformContentData_[id]->cost_;
  // The cost is that of all contents together, so it is all of them or nothing.
  if (!floor || contents.empty() || cost > Spendable()) return;

  GoTo(SubForm::TYPE_PLATFORM_DEVELOP_MENU);
  Platforms::ChooseContents(robot_, contents);
  Platforms::Confirm(robot_);
  Choose(floor->floor_);
  // The deed is counted only after the model shows the work under way.
  Until([] { return Firm().IsInPlatformDevelop(); });
  ++ledger_.deeds[Ledger::PLATFORM];
}

/// They bring users to the company's own platform, for stamina and people of the waiting room.
void Sitting::WinPartners() {
  constexpr int TO_WAITING_ROOM = 5;
  if (!Firm().CheckMenu(Player::MENU_COMPANY)) return;
  // The waiting room is filled before any partner is approached, because the people they ask for
  // must be there. A full room gives null and ends the loop, as does a search without a result.
  while (const Ref<Staff> member = Firm().GetEmptySubStaffNum() > 0 ? FindWantedMember() : nullptr) {
    OpenMember(*member);
    TryButton(TO_WAITING_ROOM);
    Until([&] { return member->IsSubStaff(); });
  }
  while (true) {
    // Asked anew after each win, which may have used up what the next partner needs.
    const std::vector<int> winnable = Platforms::GetWinnable(robot_);
    if (winnable.empty()) return GoToOffice();
    // If the list is still open after a win, the way through the menu is saved.
    if (!IsOn(SubForm::TYPE_COMPANY_LIST)) {
      GoTo(SubForm::TYPE_PLATFORM_DEVELOP_MENU);
      Platforms::OpenPartners(robot_);
    }
    Platforms::WinPartner(robot_, winnable.front());
    ++ledger_.deeds[Ledger::PARTNER];
  }
}

}  // namespace career
