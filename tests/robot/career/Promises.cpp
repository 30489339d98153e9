/*
 * Describes the company as a set of text lines, so that two moments, even in different processes,
 * can be compared by plain set operations. ListBelongings lets five helpers each add their part to
 * one Summary, and ListScreensToCome does the same for open and queued screens. The lines use ids
 * and fixed English words, which keeps them equal when the game's language changes. WatchLife
 * stores them one to a line in a file and hands them to Difference in the next life.
 */
#include "robot/career/Promises.h"

#include <algorithm>
#include <map>
#include <sstream>
#include <string_view>

#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/FurnitureData.h"
#include "game/data/tables/company/ItemData.h"
#include "game/data/tables/company/PrizeData.h"
#include "game/data/tables/company/RoomData.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/data/tables/games/PlatformContentData.h"
#include "game/data/tables/games/PlatformData.h"
#include "game/data/tables/people/HelperData.h"
#include "game/data/tables/people/ScheduleData.h"
#include "game/model/company/GameRecord.h"
#include "game/model/company/Player.h"
#include "game/model/office/Room.h"
#include "game/model/projects/Meeting.h"
#include "game/model/projects/Outsourcing.h"
#include "game/model/projects/Proposal.h"
#include "game/model/projects/Reinforce.h"
#include "game/model/staff/Staff.h"
#include "game/play/develop/DevelopForm.h"
#include "game/screens/AppData.h"
#include "game/screens/FormManager.h"
#include "game/subforms/SubForm.h"
#include "robot/career/Judgement.h"

namespace career {
namespace {

// The name goes into the promise and so into the notes; the type is what a form is matched by.
struct GivingScreen {
  int type;
  const char* name;
};

/// That bring something, or let the player choose something that can't be had otherwise.
constexpr GivingScreen GIVING_SCREENS[] = {{SubForm::TYPE_EVENT, "news"},
                                           {SubForm::TYPE_GAMEFEST, "exhibition"},
                                           {SubForm::TYPE_GAME_AWARDS, "award ceremony"},
                                           {SubForm::TYPE_GAME_AWARDS_SELECT, "choice of an award"},
                                           {SubForm::TYPE_GAME_FEST_SELECT, "invitation to the exhibition"},
                                           {SubForm::TYPE_GET_PRIZE, "trophy prize"},
                                           {SubForm::TYPE_HOPE_JOIN, "applicant"},
                                           {SubForm::TYPE_LOGIN_BONUS, "login bonus"},
                                           {SubForm::TYPE_NEWCOMER, "newcomer"},
                                           {SubForm::TYPE_NEW_PLATFORM_EVENT, "new platform"},
                                           {SubForm::TYPE_OUTSOURCING, "outsourced job"},
                                           {SubForm::TYPE_OUTSOURCING_RESULT, "result of an outsourced job"},
                                           {SubForm::TYPE_PLATFORM_COMPLETE, "finished platform"},
                                           {SubForm::TYPE_PROPOSAL_ARRIVAL, "plans"},
                                           {SubForm::TYPE_PUBLISH_GAME_REPORT, "report on the running titles"},
                                           {SubForm::TYPE_REINFORCE_COMPLETE, "finished reinforcement"},
                                           {SubForm::TYPE_SELLING_END, "end of a sale"},
                                           {SubForm::TYPE_SELLING_START, "release ceremony"},
                                           {SubForm::TYPE_TREASURE_LIST, "boxes"}};

// Has to stand before Summary: the template Add finds it by ordinary lookup from where Add is
// defined, as argument-dependent lookup doesn't search this namespace.
std::ostream& operator<<(std::ostream& out, const Array<int>& numbers) {
  for (const int number : numbers) out << number << ',';
  return out;
}

class Summary {
 public:
  template <class... Parts>
  void Add(const Parts&... parts) {
    // Puts a space after each part, so Add("item", 7, "x", 2) gives "item 7 x 2 " with the last
    // space kept. Equal lines merge in the set, so things that may occur twice need a number or a
    // place in their line. No part may hold a line break, since a note is read back line by line.
    std::ostringstream line;
    ((line << parts << ' '), ...);
    lines_.insert(line.str());
  }
  // Moves the lines out, so it comes last.
  Promises Take() { return std::move(lines_); }

 private:
  Promises lines_;
};

void AddPurse(Summary& summary) {
  const Player& firm = Firm();
  // A changed amount shows as two lines in a difference: 500 that became 480 gives "- money 500"
  // and "+ money 480".
  summary.Add("money", firm.GetMoney());
  summary.Add("coins", firm.GetNumGameCoins(), "bought", firm.GetNumPurchaseCoins());
  summary.Add("rank", firm.GetRank(), "experience", firm.GetRankExp());
  summary.Add("meeting points", firm.GetMeetingPoint(), "inspiration", firm.GetInspirationPoint());
  summary.Add("hurries", firm.GetSpeedDevelopNum(), "roulette", firm.GetLoginRouletteCount());
  summary.Add("sale orders", firm.releaseOptionEventsNum_, "gifts", firm.giftStates_);
  summary.Add("item places", firm.GetItemCapacity());
}

void AddStocks(Summary& summary) {
  for (const ItemData* item : Tables().itemData_) {
    // What has run out gets no line, so an item that was used up after the save shows as missing
    // or extra, not as a count of 0.
    if (item->GetNum() > 0) summary.Add("item", item->id_, "x", item->GetNum());
  }
  for (const IdeaData* idea : Tables().ideaData_) {
    // Ideas are listed even at a count of 0, because know-how, rank and the beaten mark outlast
    // the pieces.
    summary.Add("idea", idea->id_, "x", idea->GetNum(), "know-how", idea->GetKnowHow(), "rank", idea->GetRank(),
                idea->IsInfinity() ? "endless" : "", idea->clear_ ? "beaten" : "", "goes with", idea->findCombi_);
  }
  for (const HelperData* helper : Tables().helperData_) {
    if (helper->GetNum() > 0) summary.Add("helper", helper->id_, "x", helper->GetNum());
  }
  for (const PrizeData* prize : Tables().prizeData_) {
    if (prize->IsComplete()) summary.Add("won prize", prize->id_);
  }
  for (int kind = 0; kind < Player::TREASURE_BOX_END; ++kind) {
    // Numbered within its kind, which keeps two boxes with the same contents apart and makes their
    // order part of the promise.
    int place = 0;
    for (const Array<int>& box : Firm().GetTreasureBoxList(kind)) summary.Add("box", kind, place++, box);
  }
}

void AddMember(Summary& summary, const Staff& member, const char* place, int floor) {
  // Place and slot belong to the line, so a member who only changed seats counts as a difference
  // too.
  summary.Add("member", member.uniqueId_, place, floor, "slot", member.id_, "job", member.GetJobId(), "level",
              member.level_, "skill", member.skillId_, member.IsLeader() ? "leads" : "");
}

void AddFloors(Summary& summary) {
  for (const auto& room : Firm().rooms_) {
    summary.Add("floor", room->floor_, "design", room->roomData_->id_);
    for (const ObjChip& tile : room->objChips_) {
      if (tile.furnitureData_)
        summary.Add("piece", tile.furnitureData_->id_, "floor", room->floor_, "tile", tile.GetId());
    }
    for (const Ref<Staff>& member : room->GetStaffsVector()) AddMember(summary, *member, "floor", room->floor_);
  }
  for (const Ref<Staff>& member : Firm().subStaffs_) {
    // Bench places may be empty. The floor given here is a filler that keeps the line's form.
    if (member) AddMember(summary, *member, "bench", 0);
  }
}

void AddTitle(Summary& summary, const char* what, int place, const Proposal& title) {
  Array<int> ideas;
  // An empty place becomes -1 so that the others keep their positions: ideas 12, none and 5 read
  // "12,-1,5,".
  for (const IdeaData* idea : title.ideas_) ideas.push_back(idea ? idea->id_ : -1);
  summary.Add(what, place, "by", title.staffUniqueId_, "ideas", ideas, "grade", title.grade_, "quality", title.quality_,
              "platform", title.platformId_, "marks", title.flag_, title.IsSeries() ? "sequel" : "");
}

void AddWork(Summary& summary) {
  const Player& firm = Firm();
  // Runs on from the plans into the stock: after three plans, the first stocked one has number 3.
  // One plan more or less therefore changes the lines of the whole stock.
  int place = 0;
  for (const Ref<Proposal>& plan : firm.proposalList_) AddTitle(summary, "plan", place++, *plan);
  for (const Ref<Proposal>& plan : firm.proposalStock_) AddTitle(summary, "stocked plan", place++, *plan);
  summary.Add("running", firm.GetPublishGamesNum(), "released", firm.gameRecordList_.Size());
  for (const ScheduleData* task : firm.schedules_) {
    if (task) summary.Add("the boss does", task->id_);
  }
  for (const Ref<Reinforce>& work : firm.reinforces_) {
    // The outcome is part of the line, so a reinforcement that was going well must still do so
    // after loading.
    if (work) summary.Add("floor", work->floor_, "reinforces", work->idea_->id_, work->IsSuccess() ? "well" : "badly");
  }
  if (firm.outsourcing_) summary.Add("outsourced", firm.outsourcing_->ideaPiece_->id_);
  if (const Ref<Meeting> meeting = firm.meeting_)
    summary.Add("meeting", meeting->type_, "with", meeting->meetingCount_);
  if (firm.IsInPlatformDevelop()) summary.Add("platform with parts", firm.platformContents_.Size());
  for (const Ref<GameRecord>& title : firm.entryGameList_) summary.Add("award entry", title->id_);
}

bool HasBoxes() {
  return std::ranges::any_of(Firm().treasureBoxList_, [](const auto& boxes) { return !boxes.IsEmpty(); });
}

// Either sign is enough, so a battle that is marked to be continued counts even when its form
// isn't the one below.
bool IsBattling() {
  return Firm().continueDevelop_ || FormManager::GetInstance()->GetDownForm() == World().frmDevelop_;
}

void AddProject(Summary& summary) {
  const Ref<Proposal> title = World().proposal_;
  // While the screen for deciding on a plan is open, the title isn't counted as begun, even though
  // proposal_ is already set.
  if (!title || FormManager::GetInstance()->CountSubFormTypeOf(SubForm::TYPE_PROPOSAL_DECIDE) > 0) return;
  // There is only one title in the making, so the place carries its development policy instead of
  // an index.
  AddTitle(summary, "title", title->developPolicy_, *title);
  summary.Add("title's exhibition", title->downloadRatio_, "values", title->params_);
  // The battle form keeps values of its own beside the title's; they are read only while a battle
  // is on.
  if (!IsBattling()) return;
  const DevelopForm& battle = *World().frmDevelop_;
  summary.Add("battle step", battle.GetStep(), "values", battle.params_, "bugs", battle.GetBugsNum());
}

}  // namespace

// Needs a company, as the helpers go through Firm. Their order doesn't matter, since the set sorts
// the lines.
Promises ListBelongings() {
  Summary summary;
  AddPurse(summary);
  AddStocks(summary);
  AddFloors(summary);
  AddWork(summary);
  AddProject(summary);
  return summary.Take();
}

Promises ListScreensToCome() {
  Summary summary;
  std::map<std::string_view, int> numbers;  // two of a kind are two promises
  const auto add = [&](const Ref<FormBase>& form) {
    const int type = SubForm::TypeOf(form.get());
    if (type == SubForm::TYPE_TREASURE_LIST && !HasBoxes()) return;  // it has paid, and lingers
    const auto known = std::ranges::find(GIVING_SCREENS, type, &GivingScreen::type);
    // The number counts within this one listing and doesn't identify a screen: two applicants give
    // "applicant 1" and "applicant 2", and when one has gone, the other is listed as 1. Forms of
    // other types add nothing.
    if (known != std::end(GIVING_SCREENS)) summary.Add(known->name, ++numbers[known->name]);
  };
  for (const Ref<FormBase>& form : FormManager::GetInstance()->EnumerateForms()) add(form);
  for (const Ref<FormBase>& form : Firm().eventFormStock_) add(form);
  for (const Ref<FormBase>& form : Firm().delayEventFormStock_) add(form);
  return summary.Take();
}

std::string Difference(const Promises& promised, const Promises& kept) {
  std::string text;
  // Promised a and b against kept b and c give "- a" and "+ c". With an empty second set, as
  // WatchLife passes for the screens, each promised line is reported.
  for (const std::string& line : promised) {
    if (!kept.contains(line)) text += "- " + line + "\n";
  }
  for (const std::string& line : kept) {
    if (!promised.contains(line)) text += "+ " + line + "\n";
  }
  return text;
}

}  // namespace career
