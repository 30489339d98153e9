// The company's block of the game save. Each Write... function has its Read... twin below it, and together they are the
// format: the sections follow each other in the order in which Serialize calls them.

#include <algorithm>
#include <ranges>

#include "framework/runtime/Config.h"
#include "framework/runtime/Log.h"
#include "game/data/GameWorld.h"
#include "game/data/SaveContext.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/CompanyData.h"
#include "game/data/tables/events/EventData.h"
#include "game/data/tables/events/ReleaseEventData.h"
#include "game/data/tables/games/PlatformContentData.h"
#include "game/data/tables/games/PlatformData.h"
#include "game/data/tables/people/ScheduleData.h"
#include "game/model/company/DelayEvent.h"
#include "game/model/company/GameRecord.h"
#include "game/model/company/Player.h"
#include "game/model/people/Avatar.h"
#include "game/model/people/Company.h"
#include "game/model/people/FriendLocalData.h"
#include "game/model/projects/Meeting.h"
#include "game/model/projects/Outsourcing.h"
#include "game/model/projects/Proposal.h"
#include "game/model/projects/Reinforce.h"
#include "game/model/staff/Staff.h"

namespace {

/// The save versions from which on the block holds each field.
struct Since {
  // These numbers describe saves that already exist, so they must not change. They tell whether a
  // field is there, not where: REINFORCES, 2, is read after ROULETTE, 24. A new field needs a
  // number of its own and a matching test in its reader.
  static constexpr int COIN_LOG = 2, REINFORCES = 2, PLANNING_TIME = 4, WAITING_ROOM = 6, BATTLE = 7, FLAGS = 9,
                       SPEED_DEVELOP = 14, PROPOSAL_STOCK = 15, ELEVENTH_MENU = 16, TREASURE_BOXES = 19,
                       PLATFORM_TIME = 21, PLATFORM_KNOWLEDGE = 23, ROULETTE = 24, GIFTS = 31, ONE_FRIEND_WAIT = 33,
                       FRIEND_WAITS = 35, GIFTS_SENT = 37, RELEASE_OPTIONS = 38, BONUS_TIMES = 42, OUTSOURCING = 44,
                       WHOLE_COMPANIES = 47, FRIEND_LOCAL_DATA = 50, NET_USER_TIME = 51, MEETING = 116,
                       WAITS_BY_FRIEND = 255;
};

/// Saves that list companies by id tell friends from partners by this.
constexpr int PARTNER_ID_MAX = 1000;
// A coin entry holds time, type, and the number of coins before and after, in that order.
constexpr int TREASURE_LENGTH_MIN = 3, COIN_ENTRY_LENGTH = 4;

// Lists are an int32 count and the elements; an optional object stands behind a presence byte.

template <class List>
void WriteObjects(SaveWriter& out, const List& list) {
  out.WriteInt(list.Size());
  for (const auto& object : list) object->Serialize(out);
}

template <class T>
Ref<T> ReadObject(SaveReader& in) {
  Ref<T> object = New<T>();
  object->Deserialize(in);
  return object;
}

// Appends without clearing first, so loading expects a company whose lists are still empty.
template <class T, template <class> class List>
void ReadObjects(SaveReader& in, List<Ref<T>>& list) {
  for (int left = in.ReadCount(); left > 0; --left) list.AddElement(ReadObject<T>(in));
}

// The object is written only behind a set presence byte, so a reader must ask for the byte before
// it reads the object.
template <class T>
void WriteOptional(SaveWriter& out, const Ref<T>& object) {
  if (out.WritePresence(object != nullptr)) object->Serialize(out);
}

void WriteIntArrays(SaveWriter& out, std::span<const Array<int>> arrays) {
  out.WriteInt(static_cast<int>(arrays.size()));
  for (const Array<int>& array : arrays) out.WriteIntArray(array);
}

void ReadIntArrays(SaveReader& in, FastVector<Array<int>>& list, int leastLength) {
  for (int left = in.ReadCount(); left > 0; --left) {
    Array<int> array = in.ReadIntArray();
    // Shorter records are refused here, so that code using the numbers by index can count on the
    // least length.
    if (array.Length() < leastLength) SaveReader::Fail("a record of " + std::to_string(array.Length()) + " numbers");
    list.AddElement(std::move(array));
  }
}

/// The numbers of a stored event, in their order. Null is one without a meaning.
std::array<int*, 15> NumbersOf(UserReview& review) {
  // The order is the save format: moving an entry would load old values into other fields. The
  // pointers lead into the given review and are valid as long as it is.
  return {&review.step,
          &review.frame,
          &review.x,
          &review.grade,
          &review.age,
          &review.buyer.sprite,
          &review.buyer.frame,
          &review.word,
          &review.gender,
          &review.companion.sprite,
          &review.companion.frame,
          &review.friends,
          &review.hardware,
          &review.y,
          &review.copies};
}
std::array<int*, 12> NumbersOf(ReleaseEvent& event) {
  // The null places are written as 0 and passed over when read. Removing them would shift the
  // numbers behind them.
  return {nullptr,           &event.step,  &event.frame, &event.x,    &event.y,      &event.drift,
          &event.driftSpeed, &event.angle, &event.age,   &event.spin, &event.chosen, nullptr};
}

template <class Event>
void WriteEvents(SaveWriter& out, const FastVector<Event>& events) {
  out.WriteInt(events.Size());
  // Works on a copy, because NumbersOf hands out pointers that can write and the list is const.
  for (Event event : events.Elements()) {
    Array<int> numbers;
    for (const int* number : NumbersOf(event)) numbers.push_back(number ? *number : 0);
    out.WriteIntArray(numbers);
  }
}

/// The last number of old events may be missing.
template <class Event>
void ReadEvents(SaveReader& in, FastVector<Event>& events) {
  for (int left = in.ReadCount(); left > 0; --left) {
    const Array<int> stored = in.ReadIntArray();
    Event event{};
    const auto numbers = NumbersOf(event);
    const int length = std::min(stored.Length(), static_cast<int>(numbers.size()));
    // One missing number is accepted, two are not. A review has 15, so 14 load and leave copies at
    // its default, while 13 fail. Numbers beyond the fifteenth are ignored.
    if (length + 1 < std::ssize(numbers)) SaveReader::Fail("an event of " + std::to_string(length) + " numbers");
    for (int i = 0; i < length; ++i) {
      if (numbers[i]) *numbers[i] = stored[i];
    }
    events.AddElement(event);
  }
}

/// Stored values replace those of a new company. Where fewer were stored, the rest stay.
template <class T>
void Overlay(Array<T>& values, const Array<T>& stored) {
  // With 10 values and 8 stored, the last 2 keep their initial state; with 12 stored, the table
  // grows to 12. This lets tables gain entries without a new save version.
  if (stored.size() > values.size()) values.resize(stored.size());
  std::copy(stored.begin(), stored.end(), values.begin());
}

/// `make` turns a stored number into an element.
template <class T, class Make = std::identity>
void ReadTable(SaveReader& in, Array<Array<T>>& table, Make make = {}) {
  const int rows = in.ReadCount();
  // Rows the save doesn't have stay as they were, just like the missing values within a row.
  if (rows > table.Length()) table.resize(rows);
  for (int row = 0; row < rows; ++row) {
    Array<T> stored;
    // Each row is converted as a whole before it is laid over the table, so make sees nothing but
    // stored numbers.
    std::ranges::transform(in.ReadIntArray(), std::back_inserter(stored), make);
    Overlay(table[row], stored);
  }
}

// The president's looks: 0 for an owned part, 1 for a missing one.

void WriteParts(SaveWriter& out, const Array<Array<bool>>& parts) {
  out.WriteInt(parts.Length());
  for (const Array<bool>& kind : parts) {
    // The marks run opposite to the bool, so the array can't be written as it is.
    out.WriteIntArray(kind | std::views::transform([](bool isOwned) { return isOwned ? 0 : 1; }));
  }
}

void ReadParts(SaveReader& in, Array<Array<bool>>& parts) {
  // Any mark other than 0 counts as missing. Parts that the save doesn't know keep the state they
  // have in a new company.
  ReadTable(in, parts, [](int mark) { return mark == 0; });
}

/// A game that is stored a second time: the listed record, while there is one.
Ref<GameRecord> ReadListedGame(SaveReader& in, const Player& player) {
  // The stored copy has to be read in any case to reach what follows it. Returning the listed
  // record lets comparisons by reference, as in IsPublishing, work for winners and entries too.
  // The game records must have been loaded before.
  Ref<GameRecord> stored = ReadObject<GameRecord>(in);
  Ref<GameRecord> listed = player.FindGameRecord(stored->id_);
  return listed ? listed : stored;
}

// SavedTime reaches currentTime_ by a fixed distance from the start, so a change to the fields
// before it must be made there as well.
void WriteStanding(SaveWriter& out, const Player& player) {
  out.WriteLong(player.playTime_);
  out.WriteLong(player.staminaTime_);
  out.WriteInt(player.stamina_);
  out.WriteInt(player.numCoins_);
  out.WriteLong(player.money_);
  out.WriteLong(player.currentTime_);
  out.WriteLong(player.updateTime_);
  out.WriteLong(player.loginTime_);
  out.WriteInt(player.loginDays_);
  WriteObjects(out, player.delayEventStock_);
  out.WriteInt(player.itemCapacity_);
  out.WriteInt(player.meetingPoint_);
  out.WriteInt(player.inspirationPoint_);
  out.WriteInt(player.rank_);
  out.WriteInt(player.rankExp_);
  // No count is written, so the number of slots is itself part of the format.
  for (const ScheduleData* schedule : player.schedules_) out.WriteRow(schedule);
}

void ReadStanding(SaveReader& in, Player& player) {
  const DataManager& tables = *DataManager::GetInstance();
  player.playTime_ = in.ReadLong();
  player.staminaTime_ = in.ReadLong();
  player.stamina_ = in.ReadInt();
  // Both start equal, so loading leaves no difference between the old and the present number of
  // coins.
  player.oldCoinNum_ = player.numCoins_ = in.ReadInt();
  player.money_ = in.ReadLong();
  player.currentTime_ = in.ReadLong();
  player.updateTime_ = in.ReadLong();
  player.loginTime_ = in.ReadLong();
  player.loginDays_ = in.ReadInt();
  ReadObjects(in, player.delayEventStock_);
  for (const Ref<DelayEvent>& event : player.delayEventStock_) {
    // -1 marks a delayed event without a table row. Other ids must exist in the table.
    if (event->eventID_ != -1) SaveReader::CheckId(tables.eventData_, event->eventID_);
  }
  player.itemCapacity_ = in.ReadInt();
  player.meetingPoint_ = in.ReadInt();
  player.inspirationPoint_ = in.ReadInt();
  player.rank_ = in.ReadIntIn(Player::RANK_DEFAULT, Player::RANK_MAX);
  player.rankExp_ = in.ReadInt();
  for (ScheduleData*& schedule : player.schedules_) schedule = in.ReadOptionalRow(tables.scheduleData_);
}

void WriteGamesAndFans(SaveWriter& out, const Player& player) {
  WriteObjects(out, player.gameRecordList_);
  out.WriteInt(player.planFrame_);
  out.WriteInt(player.planPauseFrame_);
  out.WriteInt(player.publishGameList_.Length());
  // Slots store ids rather than copies, so the records must come first in the block. -1 stands for
  // an empty slot.
  for (const Ref<GameRecord>& game : player.publishGameList_) out.WriteInt(game ? game->id_ : -1);
  out.WriteString(player.companyName_);
  out.WriteInt(player.fans_.Length());
  for (const Fan& fan : player.fans_) fan.Serialize(out);
  out.WriteInt(player.totalPlayDays_);
  // The empty list holds the place of an older section, because the reader still expects a count
  // here.
  WriteIntArrays(out, {});  // once the helpers
}

void ReadGamesAndFans(SaveReader& in, Player& player) {
  ReadObjects(in, player.gameRecordList_);
  player.planFrame_ = in.ReadInt();
  player.planPauseFrame_ = in.ReadInt();
  const int slots = in.ReadInt();
  // More slots than the company has can't be placed, so the save is refused. With fewer, the
  // remaining slots are left alone.
  if (slots > Player::PUBLISH_GAMES_NUM_MAX) SaveReader::Fail(std::to_string(slots) + " published games");
  // An id of -1, or of a game no longer listed, finds nothing and leaves the slot empty.
  for (int slot = 0; slot < slots; ++slot) player.publishGameList_[slot] = player.FindGameRecord(in.ReadInt());

  player.companyName_ = in.ReadString();
  std::string& savedName = GameWorld::GetInstance()->save_->strs[GameWorld::SAVES_NAME];
  // A name already in the general save data wins; the company's name just fills a gap.
  if (savedName.empty()) savedName = player.companyName_;

  Array<Fan> fans(in.ReadCount());
  for (Fan& fan : fans) fan.Deserialize(in);
  // Fan segments beyond those stored keep their starting state.
  Overlay(player.fans_, fans);
  player.totalPlayDays_ = in.ReadInt();
  // Older saves may hold arrays here. They are read and dropped to reach the next section.
  for (int left = in.ReadCount(); left > 0; --left) in.ReadIntArray();
}

void WritePlatformAndPartners(SaveWriter& out, const Player& player) {
  out.WriteInt(player.platformContents_.Size());
  for (const PlatformContentData* content : player.platformContents_) out.WriteRow(content);
  // ReadPlatformAndPartners picks the layout of the companies by version. Whole companies under a
  // lower version would be read as bare ids.
  out.RaiseVersion(Since::WHOLE_COMPANIES);
  WriteObjects(out, player.companyList_);
  WriteEvents(out, player.userReview_);
  out.WriteString(player.platformName_);
  out.WriteInt(player.platformDevelopFrame_);
  out.WriteInt(player.oldPlatformDevelopProgressRate_);
}

Ref<Company> ReadCompanyById(SaveReader& in) {
  const int id = in.ReadInt();
  // An id of 1000 is still a partner and must be in the company table; 1001 is a friend and isn't
  // checked against it.
  if (id > PARTNER_ID_MAX) return New<Company>(Company::TYPE_FRIEND, id);
  return New<Company>(Company::TYPE_GAME_DATA, SaveReader::CheckId(DataManager::GetInstance()->companyData_, id));
}

void ReadPlatformAndPartners(SaveReader& in, Player& player) {
  for (int left = in.ReadInt(); left > 0; --left) {
    player.platformContents_.AddElement(in.ReadRow(DataManager::GetInstance()->platformContentData_));
  }
  for (int left = in.ReadCount(); left > 0; --left) {
    const bool isWhole = in.Version() >= Since::WHOLE_COMPANIES;
    // Both layouts share the same count, and only the elements differ: a whole object or a single
    // id.
    player.companyList_.AddElement(isWhole ? ReadObject<Company>(in) : ReadCompanyById(in));
  }
  ReadEvents(in, player.userReview_);
  player.platformName_ = in.ReadName(player.GetMyPlatformData()->GetOriginalName());
  player.platformDevelopFrame_ = in.ReadInt();
  player.oldPlatformDevelopProgressRate_ = in.ReadInt();
}

void WriteOffice(SaveWriter& out, const Player& player) {
  out.WriteLong(player.lastPublishGameReportTime_);
  WriteEvents(out, player.releaseEvent_);
  out.WriteInt(player.releaseEventList_.Size());
  for (const ReleaseEventData* event : player.releaseEventList_) out.WriteRow(event);
  player.avatar_->Serialize(out);
  WriteParts(out, player.avatarPartList_);
  WriteIntArrays(out, player.platformAgeGroup_);
  out.WriteInt(player.frame_);
  out.WriteIntArray(player.eventStringsOffsetY_);
  out.WriteInt(player.weather_);
  out.WriteInt(player.weatherAlpha_);
  out.WriteInt(player.rainbowAlpha_);
  // Still written to keep the layout, although ReadOffice drops it.
  out.WriteLong(player.adjustTime_);
}

void ReadOffice(SaveReader& in, Player& player) {
  player.lastPublishGameReportTime_ = in.ReadLong();
  ReadEvents(in, player.releaseEvent_);
  for (int left = in.ReadCount(); left > 0; --left) {
    player.releaseEventList_.AddElement(in.ReadOptionalRow(DataManager::GetInstance()->releaseEventData_));
  }
  // The avatar already exists and is filled in place, so pointers to it stay valid.
  player.avatar_->Deserialize(in);
  ReadParts(in, player.avatarPartList_);
  ReadTable(in, player.platformAgeGroup_);
  player.frame_ = in.ReadInt();
  // The array may be absent from a save, unlike the plain int arrays read elsewhere.
  player.eventStringsOffsetY_ = in.ReadOptionalIntArray();
  player.weather_ = in.ReadInt();
  player.weatherAlpha_ = in.ReadInt();
  player.rainbowAlpha_ = in.ReadInt();
  in.ReadLong();  // the developers' clock offset doesn't outlive a run
}

void WriteAwards(SaveWriter& out, const Player& player) {
  // Always set now, but ReadAwards still handles a save in which the list is absent.
  out.WritePresence(true);
  out.WriteInt(player.winningGameList_.Length());
  for (const Array<Ref<GameRecord>>& winners : player.winningGameList_) {
    // A group without categories takes one byte and no length, and ReadAwards then leaves it
    // empty.
    if (!out.WritePresence(!winners.empty())) continue;
    out.WriteInt(winners.Length());
    // A category can be without a winner, so each place has its own presence byte.
    for (const Ref<GameRecord>& game : winners) WriteOptional(out, game);
  }
  out.WritePresence(true);
  WriteObjects(out, player.entryGameList_);
}

Array<Ref<GameRecord>> ReadWinners(SaveReader& in, const Player& player) {
  Array<Ref<GameRecord>> winners(in.ReadCount());
  for (Ref<GameRecord>& game : winners) {
    // Places without a game stay null, which keeps each winner at the index of its category.
    if (in.ReadPresence()) game = ReadListedGame(in, player);
  }
  return winners;
}

void ReadAwards(SaveReader& in, Player& player) {
  // An absent list counts as no groups, and Overlay then leaves the company's own table unchanged.
  Array<Array<Ref<GameRecord>>> groups(in.ReadPresence() ? in.ReadCount() : 0);
  for (Array<Ref<GameRecord>>& winners : groups) {
    if (in.ReadPresence()) winners = ReadWinners(in, player);
  }
  Overlay(player.winningGameList_, groups);
  // The count exists only behind a set presence byte, so the byte must be read first.
  for (int left = in.ReadPresence() ? in.ReadCount() : 0; left > 0; --left) {
    player.entryGameList_.AddElement(ReadListedGame(in, player));
  }
}

void WriteMenusAndProposals(SaveWriter& out, const Player& player) {
  out.WriteIntArray(player.menuStates_);
  WriteObjects(out, player.proposalList_);
}

void ReadMenusAndProposals(SaveReader& in, Player& player) {
  Overlay(player.menuStates_, in.ReadIntArray());
  // Appended after the stored states are in place, so that the older menus keep their positions.
  if (in.Version() < Since::ELEVENTH_MENU) player.menuStates_.push_back(0);
  ReadObjects(in, player.proposalList_);
}

void WriteCoinLog(SaveWriter& out, const Player& player) {
  out.WriteInt(static_cast<int>(player.coinHistory_.size()));
  for (const CoinHistory& entry : player.coinHistory_) {
    // Types and numbers of coins are widened to 64 bits so that an entry is a single array.
    // ReadCoinLog narrows them again.
    out.WriteLongArray(
        std::array<std::int64_t, COIN_ENTRY_LENGTH>{entry.time_, entry.type_, entry.before_, entry.after_});
  }
}

void ReadCoinLog(SaveReader& in, Player& player) {
  for (int left = in.ReadCount(); left > 0; --left) {
    const std::optional<Array<std::int64_t>> entry = in.ReadOptionalLongArray();
    // An absent entry is left out, while one of the wrong length makes the save fail.
    if (!entry) continue;
    if (entry->Length() != COIN_ENTRY_LENGTH) SaveReader::Fail("a damaged entry in the coin log");
    const auto number = [&](int index) { return static_cast<int>((*entry)[index]); };
    player.coinHistory_.push_back({(*entry)[0], number(1), number(2), number(3)});
  }
}

void WriteWaitingRoom(SaveWriter& out, const Player& player) {
  out.WriteInt(player.subStaffCapacity_);
  // The count covers the places up to the capacity, while the loop visits the whole array. They
  // agree as long as nobody sits beyond the capacity, a limit that AddSubStaff keeps.
  out.WriteInt(player.GetSubStaffsNum(false));
  for (const Ref<Staff>& staff : player.subStaffs_) {
    if (staff) staff->Serialize(out);
  }
}

void ReadWaitingRoom(SaveReader& in, Player& player) {
  constexpr int places = Player::SUB_STAFFS_MAX_NUM;
  in.ReadInt();  // the capacity is fixed now
  // The limit matters for the search below: with no more members than places, a free one is always
  // found.
  for (int left = in.ReadIntIn(0, places); left > 0; --left) {
    const Ref<Staff> staff = ReadObject<Staff>(in);
    // A reference, so stepping to another place also corrects the member's id_. If two members
    // claim place 3, the second moves to 4, or further on if that is taken, and from the last
    // place the search wraps to 0.
    int& place = staff->id_;
    if (place < 0 || place >= places) SaveReader::Fail("no place " + std::to_string(place) + " in the waiting room");
    while (player.subStaffs_[place]) place = (place + 1) % places;
    player.subStaffs_[place] = staff;
    // The waiting room isn't saved through staffs_, so its members are entered in the company's
    // list here.
    player.Employ(staff);
    staff->BitOn(Staff::FLAG_WAITING_ROOM);
  }
}

/// A loaded battle counts too while the office has not yet gone back into it.
void WriteBattle(SaveWriter& out, const Player& player) {
  const GameWorld& world = *GameWorld::GetInstance();
  // The presence byte doubles as the stored value of continueDevelop_, and the battle's data
  // follows only when it is set.
  if (!out.WritePresence(player.continueDevelop_ || world.IsInBattle())) return;
  Log::Info("開発中にセーブ");
  world.WriteBattle(out);
}

void ReadBattle(SaveReader& in, Player& player) {
  player.continueDevelop_ = in.ReadPresence();
  // The battle must be read right here, since its data lies in the middle of the company's block.
  if (player.continueDevelop_) GameWorld::GetInstance()->ReadBattle(in);
}

std::span<const Array<int>> LastingBoxes(const Player& player, int kind) {
  const std::span boxes = player.treasureBoxList_[kind].Elements();
  if (kind != Player::TREASURE_BOX_GAME_DEVELOP) return boxes;
  // Boxes of the step in progress stand at the end of the list and are not saved: of 5 boxes, 2
  // from this step, the first 3 are written. The result is a view into the player's list and ends
  // with any change to it.
  return boxes.first(boxes.size() - GameWorld::GetInstance()->CountBoxesOfStep());
}

void WriteProjects(SaveWriter& out, const Player& player) {
  out.WriteInt(player.flag_);
  out.WriteInt(player.speedDevelopNum_);
  WriteObjects(out, player.proposalStock_);
  const int kinds = player.treasureBoxList_.Length();
  out.WriteInt(kinds);
  // The index of a list is its kind, so kinds may be added at the end but not reordered.
  for (int kind = 0; kind < kinds; ++kind) WriteIntArrays(out, LastingBoxes(player, kind));
  out.WriteLong(player.platformDevelopElapsedTime_);
  out.WriteInt(player.platformKnowledgeValue_);
  out.WriteInt(player.loginRouletteCount_);
  out.WriteInt(player.reinforces_.Length());
  // The place in the array is the floor, so empty floors are written too, as a single byte.
  for (const Ref<Reinforce>& reinforce : player.reinforces_) WriteOptional(out, reinforce);
}

void ReadProjects(SaveReader& in, Player& player) {
  const int version = in.Version();
  // The tests follow the order in which WriteProjects writes. A field the save lacks must not be
  // read, or each later one would start at the wrong byte; the player keeps its initial value
  // instead.
  if (version >= Since::FLAGS) player.flag_ = in.ReadInt();
  if (version >= Since::SPEED_DEVELOP) player.speedDevelopNum_ = in.ReadInt();
  if (version >= Since::PROPOSAL_STOCK) ReadObjects(in, player.proposalStock_);
  if (version >= Since::TREASURE_BOXES) {
    const int kinds = in.ReadIntIn(0, Player::TREASURE_BOX_END);
    // A save with fewer kinds leaves the remaining lists empty.
    for (int kind = 0; kind < kinds; ++kind) ReadIntArrays(in, player.treasureBoxList_[kind], TREASURE_LENGTH_MIN);
  }
  if (version >= Since::PLATFORM_TIME) player.platformDevelopElapsedTime_ = in.ReadLong();
  if (version >= Since::PLATFORM_KNOWLEDGE) player.platformKnowledgeValue_ = in.ReadInt();
  if (version >= Since::ROULETTE) player.loginRouletteCount_ = in.ReadInt();
  if (version >= Since::REINFORCES) {
    Array<Ref<Reinforce>> reinforces(in.ReadCount());
    for (Ref<Reinforce>& reinforce : reinforces) {
      if (in.ReadPresence()) reinforce = ReadObject<Reinforce>(in);
    }
    // Floors beyond those stored keep their empty place, so the array doesn't shrink to the size
    // it had in the save.
    Overlay(player.reinforces_, reinforces);
  }
}

void WriteFriends(SaveWriter& out, const Player& player) {
  out.WriteInts(player.giftStates_);
  // ReadFriends takes this zero as the length of an empty array of waits.
  out.WriteInt(0);  // friends' waits, when they went by the place in the list
  out.WriteInt(player.giftSendCount_);
  out.WriteInts(player.releaseOptionEventsNum_);
  out.WriteLong(player.lastLoginRouletteTime_);
  out.WriteLong(player.lastInstallBonusGetTime_);
  WriteOptional(out, player.outsourcing_);
  // The version must reach that of the section written next, because ReadFriends passes over it
  // otherwise.
  out.RaiseVersion(Since::FRIEND_LOCAL_DATA);
  WriteObjects(out, player.friendLocalDataList_);
  out.RaiseVersion(Since::NET_USER_TIME);
  out.WriteLong(player.lastNetUserReceivedTime_);
}

void ReadFriends(SaveReader& in, Player& player) {
  const int version = in.Version();
  if (version >= Since::GIFTS) Overlay(player.giftStates_, in.ReadInts());
  // From version 35 the waits are an array, in 33 and 34 a single number, and before that nothing.
  // The values are dropped, but the bytes must be consumed.
  if (version >= Since::FRIEND_WAITS) {
    in.ReadLongs();
  } else if (version >= Since::ONE_FRIEND_WAIT) {
    in.ReadLong();
  }
  if (version >= Since::GIFTS_SENT) player.giftSendCount_ = in.ReadInt();
  if (version >= Since::RELEASE_OPTIONS) Overlay(player.releaseOptionEventsNum_, in.ReadInts());
  if (version >= Since::BONUS_TIMES) {
    player.lastLoginRouletteTime_ = in.ReadLong();
    player.lastInstallBonusGetTime_ = in.ReadLong();
  }
  // The version test stands first, so that no presence byte is taken from a save that doesn't have
  // one.
  if (version >= Since::OUTSOURCING && in.ReadPresence()) player.outsourcing_ = ReadObject<Outsourcing>(in);
  if (version >= Since::FRIEND_LOCAL_DATA) ReadObjects(in, player.friendLocalDataList_);
  if (version >= Since::NET_USER_TIME) player.lastNetUserReceivedTime_ = in.ReadLong();
}

void ReadMeeting(SaveReader& in, Player& player) {
  // Counterpart of WriteOptional in Serialize. Meetings come from CreateMeeting rather than from a
  // plain New, so ReadObject can't be used.
  if (!in.ReadPresence()) return;
  constexpr bool isReplay = true, isSkipBattle = true;
  player.meeting_ = Meeting::CreateMeeting(isReplay, isSkipBattle);
  // Fills the meeting just made; DeserializeFinal completes it once the rest of the game is
  // loaded.
  player.meeting_->Deserialize(in);
}

void WriteFriendWaits(SaveWriter& out, const Player& player) {
  out.RaiseVersion(Since::WAITS_BY_FRIEND);
  out.WriteInt(static_cast<int>(player.friendMeetingRevivalTimes_.size()));
  // Waits are stored with the friend's id, so they don't depend on the order of any list.
  for (const auto& [friendId, wait] : player.friendMeetingRevivalTimes_) {
    out.WriteInt(friendId);
    out.WriteLong(wait);
  }
}

void ReadFriendWaits(SaveReader& in, Player& player) {
  for (int left = in.ReadCount(); left > 0; --left) {
    const int friendId = in.ReadInt();
    // If an id appears twice, the later wait replaces the earlier one.
    player.friendMeetingRevivalTimes_[friendId] = in.ReadLong();
  }
}

/// The list of finished schedules is not saved. Without its entry, the next update would count a schedule again.
void RelistFinishedSchedules(Player& player) {
  for (int slot = 0; slot < player.schedules_.Length(); ++slot) {
    ScheduleData* schedule = player.schedules_[slot];
    // A row that isn't running counts as finished if it was completed at least once. With a count
    // of 0 it is left to UpdateSchedule, which can still complete it.
    if (!schedule || schedule->IsRunning() || schedule->completeNum_ == 0) continue;
    schedule->BitOn(ScheduleData::FLAG_COMPLETE);
    // Listed without CompleteSchedule, which would raise the counters a second time.
    player.completedScheduleStock_.AddElement({schedule->id_, slot});
  }
}

}  // namespace

void Player::Serialize(SaveWriter& out) const {
  // The play time is also copied to the system save, so writing the company changes data outside
  // the given writer.
  GameWorld::GetInstance()->sysSave_->lngs[GameWorld::SYSSAVEL_PLAY_TIME] = playTime_;
  WriteStanding(out, *this);
  WriteGamesAndFans(out, *this);
  WritePlatformAndPartners(out, *this);
  WriteOffice(out, *this);
  WriteAwards(out, *this);
  WriteMenusAndProposals(out, *this);
  WriteCoinLog(out, *this);
  out.WriteLong(planningElapsedTime_);
  WriteWaitingRoom(out, *this);
  WriteBattle(out, *this);
  WriteProjects(out, *this);
  WriteFriends(out, *this);
  // The meeting and the friends' waits must stay last, because Deserialize leaves them unread on
  // platforms other than Android.
  WriteOptional(out, meeting_);
  WriteFriendWaits(out, *this);
}

void Player::Deserialize(SaveReader& in) {
  const int version = in.Version();
  // The sections up to the menus belong to the block in each version, so they are called without a
  // test. Their order also matters for lookups: winners and publish slots search the game records.
  ReadStanding(in, *this);
  ReadGamesAndFans(in, *this);
  ReadPlatformAndPartners(in, *this);
  ReadOffice(in, *this);
  ReadAwards(in, *this);
  ReadMenusAndProposals(in, *this);
  AddMeetingPoint(0, false);  // moves what old saves hold beyond the maximum to the overflow
  if (version >= Since::COIN_LOG) ReadCoinLog(in, *this);
  if (version >= Since::PLANNING_TIME) planningElapsedTime_ = in.ReadLong();
  if (version >= Since::WAITING_ROOM) ReadWaitingRoom(in, *this);
  if (version >= Since::BATTLE) ReadBattle(in, *this);
  ReadProjects(in, *this);
  // Needs the game records and both lists of plans, and the second of these is loaded by
  // ReadProjects.
  UpdateWaitingSequels();  // which older versions left to titles that had one
  ReadFriends(in, *this);
  // What follows is not skipped but left in the reader, so nothing that other platforms need may
  // be added below.
  if (Config::APPLI_TYPE != Config::APPLITYPE_ANDROID) return;
  if (version >= Since::MEETING) ReadMeeting(in, *this);
  if (version >= Since::WAITS_BY_FRIEND) ReadFriendWaits(in, *this);
}

std::int64_t Player::SavedTime(std::span<const std::uint8_t> block) {
  // Two longs, two ints and one long come before currentTime_: 8 + 8 + 4 + 4 + 8 = 32 bytes.
  constexpr int offset = 32;  // in what WriteStanding writes
  // Version 0 will do, because the fields up to the time are stored alike in each version.
  SaveReader in(block, 0);
  in.Skip(offset);
  return in.ReadLong();
}

void Player::DeserializeFinal() {
  // Must run once the rooms are loaded. UpdateReinforce uses the floor of a reinforcement as an
  // index into rooms_, so one without a room is refused here.
  for (int floor = GetRoomsNum(); floor < reinforces_.Length(); ++floor) {
    if (reinforces_[floor]) SaveReader::Fail("a reinforcement on missing floor " + std::to_string(floor));
  }
  for (const Ref<Staff>& staff : subStaffs_) {
    if (staff) staff->DeserializeFinal();
  }
  if (meeting_) meeting_->DeserializeFinal();
  if (outsourcing_) outsourcing_->DeserializeFinal();
  // Deserialize restores just which row sits in which slot. Whether it has finished is read from
  // the row itself, so this waits for the final pass.
  RelistFinishedSchedules(*this);
}
