/*
 * Sets up the company, starts a new game and runs the office tick. The constructor gives each list
 * its size, which later code relies on when it indexes by menu, floor or slot; NewGame then names
 * the company and locks the menus. Update drives the tick: greetings, planning, records and
 * announcements come first, then a rank-up or the gift offer, and Frame last. Frame can also run
 * alone, so the shop restocks by the same counter while the office is covered.
 */
#include "game/model/company/Player.h"

#include <algorithm>
#include <limits>

#include "base/Text.h"
#include "game/data/GameWorld.h"
#include "game/data/tables/Balance.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/ItemData.h"
#include "game/data/tables/events/EventData.h"
#include "game/data/tables/events/TalkData.h"
#include "game/data/tables/games/PlatformData.h"
#include "game/model/company/FestivalManager.h"
#include "game/model/company/Surroundings.h"
#include "game/model/office/Astar.h"
#include "game/model/office/Room.h"
#include "game/model/people/Avatar.h"
#include "game/model/staff/Staff.h"
#include "game/screens/toolkit/FormOperations.h"
#include "game/screens/toolkit/Lib.h"
#include "game/subforms/friends/SubForm2.h"

namespace {

// The length of both word lists, and the bound of the random index into either.
constexpr int NAME_WORDS_NUM = 14;
constexpr std::array<std::string_view, NAME_WORDS_NUM> FIRST_NAME_WORDS{
    "ほがらか", "にこやか", "きらめき", "さわやか", "もりもり", "すまいる", "はりきり",
    "ﾄﾞｷﾄﾞｷ",   "ﾊｰﾄﾌﾙ",    "モウレツ", "にぎやか", "すっきり", "かたかた", "ぴこぴこ"};
constexpr std::array<std::string_view, NAME_WORDS_NUM> SECOND_NAME_WORDS{
    "物産", "商事", ".inc", "ｿﾌﾄ", "ﾜｰｸｽ", "企画", "堂", "電機", "社", "開発", "工房", "ﾁｰﾑ", "ﾒｰｶｰ", "ｼｽﾃﾑ"};
constexpr int NAME_TRIES = 9;
// In UTF-16 units, so a kana counts once although it takes three bytes in UTF-8.
constexpr std::size_t NAME_LENGTH_MAX = 12;

constexpr int MENUS_NUM = 10;
// The two new states differ in what clears them: MENU_NEW ends when the entry is opened,
// MENU_STILL_NEW when its screen is left.
constexpr int MENU_LOCKED = 0, MENU_NEW = 1, MENU_STILL_NEW = 2, MENU_SEEN = 3;

constexpr int FAN_AREAS_NUM = 6, GIFT_MAX_NUM = 3;
/// Idle ticks after which the assistant asks for the next title.
constexpr int IDLE_TICKS_MAX = 300;

// The order is a contract, for segments are found by index: the age groups come first, each male
// then female, then the overseas areas likewise. Area 1, female, is at 8 + 1 * 2 + 1 = 11. A -1
// marks the dimension that a segment doesn't have.
Array<Fan> MakeFans() {
  constexpr bool known = true, unknown = false;
  Array<Fan> fans;
  for (int age = Fan::AGE_10; age <= Fan::AGE_40; ++age) {
    for (int gender : {Fan::GENDER_MALE, Fan::GENDER_FEMALE}) fans.emplace_back(age, -1, gender, known);
  }
  for (int area = 0; area < FAN_AREAS_NUM; ++area) {
    for (int gender : {Fan::GENDER_MALE, Fan::GENDER_FEMALE}) fans.emplace_back(-1, area, gender, unknown);
  }
  return fans;
}

/// Each of the first three members of the ground floor says hello once.
void GreetWithFirstStaff(const Player& player) {
  constexpr std::array greetings{EventData::EV_FIRST_STAFF_HELLO_1, EventData::EV_FIRST_STAFF_HELLO_2,
                                 EventData::EV_FIRST_STAFF_HELLO_3};
  // The slot picks both the greeting and the member, so an empty slot only delays its own
  // greeting. The ground floor must exist by now.
  for (int slot = 0; slot < std::ssize(greetings); ++slot) {
    EventData* event = DataManager::GetInstance()->eventData_.Find(greetings[slot]);
    if (!event || event->IsExecuted()) continue;
    const Ref<Staff> staff = player.rooms_[0]->GetStaff(slot);
    if (!staff) continue;
    const bool namesJob = event->id_ == EventData::EV_FIRST_STAFF_HELLO_2;
    event->StartEvent(TalkData::TYPE_STAFF, staff->uniqueId_, namesJob ? staff->GetJobName() : "");
    GameWorld::GetInstance()->ReserveAutoSave();  // or whoever only looks in is welcomed anew every day
  }
}

/// One unit of each item whose interval ends with this tick.
void RestockShop(int tick) {
  for (ItemData* item : DataManager::GetInstance()->itemData_) {
    // An interval of 0 or less means no restocking, and the test before the modulo also prevents a
    // division by zero. With an interval of 300 the item gains a unit at ticks 300, 600 and so on.
    const int interval = item->GetReloadTime();
    if (interval > 0 && tick % interval == 0) item->ReloadStock(1);
  }
}

// Counts only ticks with neither planning nor sale; either one resets the count and takes the
// announcement down. Once the count is full, the announcement is made again on each idle tick.
void AskForNextTitle(Player& player) {
  if (player.IsWaitingPlan() || player.IsSelling()) {
    player.develop_announce_frame_ = 0;
    surroundings::ClearAnnounce();
  } else if (player.develop_announce_frame_ < IDLE_TICKS_MAX) {
    ++player.develop_announce_frame_;
  } else if (FestivalManager::GetInstance()->IsFestivalWanted()) {
    surroundings::Announce(GameWorld::LT("現在おまつり開発開催中です。"));
  } else {
    surroundings::Announce();
  }
}

/// The company earns one chance to send a gift with every few ranks.
void OfferGiftChance(const Player& player) {
  const int chances = player.rank_ / Balance::GIFT_CHANCE_RANK_STEP;
  const int cancelled = GameWorld::GetInstance()->save_->ints[GameWorld::SAVEI_GIFT_CANCEL_COUNT];
  // Sent and cancelled gifts are compared separately, not as a sum: with 3 chances, 2 cancelled
  // and 2 sent still leave an offer.
  if (cancelled < chances && player.giftSendCount_ < chances)
    FormOperations::Push(SubForm2::CreateGiftPresentChance(false));
}

}  // namespace

Player::Player() {
  money_ = Balance::MONEY_DEFAULT;
  stamina_ = Balance::STAMINA_DEFAULT;
  meetingPoint_ = Balance::MEETING_POINT_DEFAULT;
  itemCapacity_ = Balance::ITEM_CAPACITY_DEFAULT;
  ideaCapacity_ = Balance::IDEA_CAPACITY_DEFAULT;
  speedDevelopNum_ = Balance::DEFAULT_SPEED_DEVELOP_NUM;

  avatar_ = New<Avatar>(false, Avatar::SAVEDATA_VERSION);
  companyName_ = GenerateCompanyName();
  // Each kind of part gets two flags per part, all starting as not owned: 5 parts make 10 flags.
  for (int partsNum : Avatar::PARTS_NUM) avatarPartList_.emplace_back(2 * partsNum, false);
  menuStates_.resize(MENUS_NUM);

  releaseOptionEventsNum_.resize(RELEASE_OPTION_EVENT_END);
  treasureBoxList_.resize(TREASURE_BOX_END);
  giftStates_.resize(GIFT_MAX_NUM, GIFT_STATE_NONE);

  astar_ = std::make_unique<Astar>();
  subStaffs_.resize(SUB_STAFFS_MAX_NUM);
  schedules_.resize(SCHEDULES_NUM);
  reinforces_.resize(Room::FLOOR_MAX);
  platformAgeGroup_.resize(PlatformData::AGE_GROUP_END, Array<int>(PlatformData::AGE_GROUP_GENDER_END));

  publishGameList_.resize(PUBLISH_GAMES_NUM_MAX);
  winningGameList_.resize(AWARD_PARAM_TYPES.size());
  fans_ = MakeFans();
}

// Defined here because the header only declares Astar and Room, and destroying their unique_ptr
// members needs the full types.
Player::~Player() = default;

std::string Player::GenerateCompanyName() {
  std::string name;
  for (int tries = 0; tries < NAME_TRIES; ++tries) {
    const int first = Lib::Random(NAME_WORDS_NUM);
    const int second = Lib::Random(NAME_WORDS_NUM);
    name = GameWorld::LT(FIRST_NAME_WORDS[first]) + (GameWorld::IsEn() ? " " : "") +
           GameWorld::LT(SECOND_NAME_WORDS[second]);
    // Leaves the loop at the first name that fits. If none of the tries does, the last one is
    // kept, however long.
    if (ToUtf16(name).size() <= NAME_LENGTH_MAX) break;
  }
  // The control character is added after the length check, so a result can be one unit longer than
  // the limit.
  return name + '\b';
}

void Player::NewGame(std::string companyName) {
  GameWorld* world = GameWorld::GetInstance();
  companyName_ = std::move(companyName);
  // Copies from the member, as the parameter has already been moved from.
  world->sysSave_->strs[GameWorld::SYSSAVES_HIGHSCORE_NAME] = companyName_;
  // Without a platform of its own the company keeps the platform name it had.
  if (const PlatformData* platform = GetMyPlatformData()) platformName_ = platform->GetOriginalName();
  std::ranges::fill(menuStates_, MENU_LOCKED);

  AddCoin(Balance::COIN_DEFAULT_NUM);
  world->SetFirstCoinLogged();  // or a load would log them again
}

PlatformData* Player::GetMyPlatformData() const {
  return DataManager::GetInstance()->platformData_.FindIf(
      [](const PlatformData* platform) { return platform->Check(PlatformData::FLAG_MY_COMPANY); });
}

// Marks the entry as new even if it was seen before. The index must be below MENUS_NUM; nothing
// checks it here.
void Player::AddMenu(int menu) { menuStates_[menu] = MENU_NEW; }

void Player::NoteMenuSeen(int menu) {
  if (menuStates_[menu] == MENU_NEW) menuStates_[menu] = MENU_SEEN;
}

void Player::NoteMenuLeft(int menu) {
  if (menuStates_[menu] == MENU_STILL_NEW) menuStates_[menu] = MENU_SEEN;
}

bool Player::IsMenuDrawNew(int menu) const {
  return menuStates_[menu] == MENU_NEW || menuStates_[menu] == MENU_STILL_NEW;
}

// The item shop is open whatever its stored state, so it works even right after NewGame has locked
// everything.
bool Player::CheckMenu(int menu) const { return menu == MENU_ITEM_SHOP || menuStates_[menu] != MENU_LOCKED; }

void Player::Update() {
  GreetWithFirstStaff(*this);
  // Passes no elapsed time: planning is already complete, and this call only lets it be handled
  // within the tick.
  if (IsCompletedPlanning()) UpdatePlanning(0);

  NoteMoneyRecord();
  AskForNextTitle(*this);
  UpdateInspirationPoint();

  // At most one rank is gained per tick; experience for several is worked off over the following
  // ticks. The gift check waits until no rank-up is due, so it counts the ranks just gained.
  if (IsRankUpOk()) {
    RankUp();
    FormOperations::Push(SubForm::CreateSubForm(SubForm::TYPE_RANK_UP));
  } else if (!hasCheckedGift_) {
    // Set even when no offer follows, so the check happens once per Player object.
    hasCheckedGift_ = true;
    OfferGiftChance(*this);
  }
  Frame();
}

void Player::Frame() {
  // Tick 0 is left out, since 0 is a multiple of every interval and would restock all items at
  // once.
  if (frame_ > 0) RestockShop(frame_);
  // The counter returns to 0 after the largest int minus one, so the addition can't overflow.
  frame_ = (frame_ + 1) % std::numeric_limits<int>::max();
}
