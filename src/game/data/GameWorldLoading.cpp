/*
 * Rebuilds a running game from its save. LoadGameOrCopy tries the whole copies in turn, each from
 * a fresh start; LoadGame parses one into save_ and lets GameLoader read the blocks into the
 * world. Blocks refer to each other by id or floor, so they are read in a fixed order and linked
 * at the end. A failed check throws in the middle of this, and the half-loaded world is then left
 * for the next attempt, or for the end of LoadGameOrCopy, to clear.
 */
#include <algorithm>
#include <tuple>

#include "framework/runtime/Log.h"
#include "framework/runtime/time/ClockTime.h"
#include "framework/service/client/Attempt.h"
#include "game/data/GameWorld.h"
#include "game/data/SaveContext.h"
#include "game/data/SaveFile.h"
#include "game/data/SavedTable.h"
#include "game/data/tables/Balance.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/FurnitureData.h"
#include "game/data/tables/games/AwardData.h"
#include "game/data/tables/games/PlatformData.h"
#include "game/data/tables/games/SaleTaskData.h"
#include "game/data/tables/people/HelperData.h"
#include "game/model/company/Player.h"
#include "game/model/office/Room.h"
#include "game/model/people/Company.h"
#include "game/model/people/FriendCompany.h"
#include "game/model/people/FriendGameData.h"
#include "game/model/projects/Proposal.h"
#include "game/online/mail/MailManager.h"
#include "game/screens/toolkit/Popups.h"
#include "game/store/service/NuvraService.h"

namespace {

/// Reads the blocks of the container in GameWorld::save_ into the world. GameWorldSaving.cpp describes them.
class GameLoader : SaveSlots {
 public:
  // Keeps a reference to the container itself, so save_ must be set before and must not be
  // replaced while the loader works.
  explicit GameLoader(GameWorld& world) : world_(world), save_(*world.save_), tables_(*world.dataMan_) {}

  // The order matters. Floors are put into the player, CheckInts looks floors up, and
  // LinkCompanies needs the player's companies as well as both lists. OfferOpenPlansAgain must
  // know whether a project was read.
  void Load() {
    ReadTables();
    ReadPlayer();
    ReadRooms();
    CheckInts();
    ReadProposal();
    world_.OnProjectLoaded();
    ReadPopupMessages();
    ReadScreenShots();
    NuvraService::GetInstance()->LoadGame(Block(SAVEB_NUVRA_SERVICE));
    MailManager::GetInstance()->LoadMailList(Block(SAVEB_MAIL), Version());
    ReadCompanies();
    ReadFriendCompanies();
    LinkCompanies();
    world_.player_->DeserializeFinal();
    MailManager::GetInstance()->DeserializeFinal();
    OfferOpenPlansAgain();
    LogFirstCoins();
  }

 private:
  // Elements of a popup message's array
  static constexpr int POPUP_START = 0, POPUP_ID = 1, POPUP_EQUIP = 3;

  int Version() const { return save_.ints[SAVEI_SAVEDATA_VERSION]; }
  // False for a save older than the block. The callers then leave the world as it was before the
  // load.
  bool Has(int bin) const { return Version() >= SaveFile::FirstVersionOf(bin); }

  // A block that is missing is created empty in the container, so the returned reference stays
  // valid after the call.
  const Bytes& Block(int bin) {
    std::optional<Bytes>& block = save_.bins[bin];
    return block ? *block : block.emplace();
  }

  SaveReader Open(int bin) { return SaveReader(std::span(Block(bin)), Version()); }

  template <class Element>
  Array<Ref<Element>> ReadList(int bin) {
    SaveReader in = Open(bin);
    Array<Ref<Element>> list;
    for (int count = in.ReadCount(); count > 0; --count) list.emplace_back(New<Element>())->Deserialize(in);
    return list;
  }

  void ReadTables() {
    int position = 0;
    for (const SavedTable& saved : world_.GetDataList()) {
      Log::Info("load data i = " + std::to_string(position++));
      // The rows of a skipped table keep the values they had before the load.
      if (world_.IsSkipDeserialize(saved.bin)) continue;
      SaveReader in = Open(saved.bin);
      saved.table->Deserialize(in);
    }
  }

  void ReadPlayer() {
    world_.player_ = New<Player>();
    SaveReader in = Open(SAVEB_PLAYER);
    world_.player_->Deserialize(in);
    for (HelperData* helper : tables_.helperData_) helper->DeserializeFinal();
  }

  void ReadRooms() {
    SaveReader in = Open(SAVEB_ROOMS);
    const int count = in.ReadCount();
    // A count of 0 can't come from a real game, so it is treated as damage, not as an empty
    // office.
    if (count == 0) SaveReader::Fail("a company without a floor");
    auto& rooms = world_.player_->rooms_;
    rooms.clear();
    for (int floor = 0; floor < count; ++floor) rooms.emplace_back(std::make_unique<Room>())->Deserialize(in);
    // A second pass, so that all floors have been read before any of them is finished.
    for (const auto& room : rooms) room->DeserializeFinal();
  }

  /// Those that are rows of tables, or floors.
  void CheckInts() const {
    const auto& ints = save_.ints;
    const int platform = ints[SAVEI_LAST_PLATFORM];
    if (platform != -1) SaveReader::CheckId(tables_.platformData_, platform);  // else there was none yet
    SaveReader::CheckId(tables_.awardData_, ints[SAVEI_CURRENT_GAME_AWARD]);
    for (int task = SAVEI_SALE_TASK_DOWNLOADS_LEVEL; task <= SAVEI_SALE_TASK_WEEKLY_RANK_LEVEL; ++task) {
      // A level above MAX_LEVEL stands for no row, so there is nothing to look up.
      if (ints[task] <= SaleTaskData::MAX_LEVEL) SaveReader::CheckId(tables_.saleTaskData_, ints[task]);
    }
    for (const int floor : {ints[SAVEI_LAST_PLATFORM_TEAM], ints[SAVEI_DEVELOP_ROOM]}) {
      if (!world_.player_->GetRoom(floor)) SaveReader::Fail("no floor " + std::to_string(floor));
    }
  }

  void ReadProposal() {
    // Cleared first, because a save without a project is normal and returns before a new one is
    // made.
    world_.proposal_ = nullptr;
    SaveReader in = Open(SAVEB_PROPOSAL);
    if (!in.ReadPresence()) return;
    world_.proposal_ = New<Proposal>();
    world_.proposal_->Deserialize(in);
  }

  void ReadPopupMessages() {
    world_.player_->popupMessages_.RemoveAllElements();
    SaveReader in = Open(SAVEB_POPUP);
    // An empty block means that no messages were waiting; it doesn't even hold a count.
    if (in.AtEnd()) return;
    for (int count = in.ReadCount(); count > 0; --count) {
      const std::string text = in.ReadString();
      const Array<int> fields = in.ReadIntArray();
      // -1 means that the message shows no furniture; any other number must be a row.
      if (fields[POPUP_EQUIP] != -1) SaveReader::CheckId(tables_.furnitureData_, fields[POPUP_EQUIP]);
      Popups::AddPopupMessage(fields[POPUP_ID], text, fields[POPUP_START], fields[POPUP_EQUIP]);
    }
  }

  void ReadScreenShots() {
    if (save_.ints[SAVEI_FENRO_VIERSION] <= 0) return;
    const std::int64_t time = save_.lngs[SAVEL_SCREEN_SHOT_TIME];
    // A time later than now, as after the device's clock was set back, is replaced by -1, the
    // value the field has before any screenshot.
    world_.screenShotTime_ = time > ClockTime::GetTime() ? -1 : time;
    world_.screenShotNum_ = save_.ints[SAVEI_SCREEN_SHOT_NUM];
  }

  void ReadCompanies() {
    if (Has(SAVEB_COMPANY_LIST)) world_.companyList_ = ReadList<Company>(SAVEB_COMPANY_LIST);
  }

  void ReadFriendCompanies() {
    if (!Has(SAVEB_FRIEND_COMPANY_LIST)) return;
    world_.friendCompanyList_ = ReadList<FriendCompany>(SAVEB_FRIEND_COMPANY_LIST);
    Log::Info("friendCompanyList_の件数 = " + std::to_string(world_.friendCompanyList_.size()));
    world_.friendGameDataList_.clear();
    for (const Ref<FriendCompany>& company : world_.friendCompanyList_) {
      // GetFriendCompanyByFriendId reads the friend of every entry without a test, and
      // friendGameDataList_ must match this list place by place.
      if (!company->friend_) SaveReader::Fail("a friend's company without its friend");
      world_.friendGameDataList_.push_back(company->friend_);
    }
  }

  /// A contracted company is stored twice, and must be one object again.
  void LinkCompanies() {
    // Gives each friend's company in the registry the friend data read with the friend companies;
    // its id is the friend's id. One whose friend is gone stays without this step.
    for (const Ref<Company>& company : world_.companyList_) {
      if (company->type_ != Company::TYPE_FRIEND) continue;
      const Ref<FriendCompany> owner = world_.GetFriendCompanyByFriendId(company->id_);
      if (owner) company->DeserializeFinal(owner->friend_);
    }
    // `contracted` is the player's own reference, so assigning to it below makes the player share
    // the registry's object. Changes to the partnership then show in both places. A company that
    // the registry doesn't list keeps its separate object.
    for (Ref<Company>& contracted : world_.player_->companyList_.Elements()) {
      const auto listed = std::ranges::find_if(world_.companyList_, [&](const Ref<Company>& company) {
        return company->type_ == contracted->type_ && company->id_ == contracted->id_;
      });
      if (listed == world_.companyList_.end()) continue;
      // Without a stored registry, only the company's own entry knows how far the partnership has come.
      if (!Has(SAVEB_COMPANY_LIST)) (*listed)->friendly_ = contracted->friendly_;
      contracted = *listed;
    }
  }

  /// Only the end of a planning opens the list of plans. A save made while the player chose ends that planning again.
  void OfferOpenPlansAgain() {
    Player& player = *world_.player_;
    // Nothing to do while a project exists, when no plans are open, or when the planning is still
    // running and will end by itself.
    if (world_.proposal_ || player.proposalList_.IsEmpty() || player.IsWaitingPlan()) return;
    player.planningElapsedTime_ = player.GetPlanningTimeMillis();
  }

  /// The coins that a company starts with become the oldest entry of its history.
  void LogFirstCoins() {
    if (world_.IsFirstCoinLogged()) return;
    Player& player = *world_.player_;
    // The last entry of the history is its oldest, and the new one takes the same time so that it
    // doesn't appear to be later. Without any history it takes the present.
    const std::int64_t time = player.coinHistory_.empty() ? ClockTime::GetTime() : player.coinHistory_.back().time_;
    player.AddCoinHistory(time, CoinHistoryType::IN_GAME, 0, Balance::COIN_DEFAULT_NUM, false);
    // Set only after the entry was added; it keeps the next load from adding the coins again.
    world_.SetFirstCoinLogged();
  }

  GameWorld& world_;
  Property& save_;
  DataManager& tables_;
};

}  // namespace

void GameWorld::LoadGame(std::optional<std::span<const std::uint8_t>> data) {
  // Without data the method calls itself with the bytes of the record.
  if (!data) return LoadGame(SaveFile::Game().Read());
  service::Attempt("system save", [this] { SaveSystem(); });  // on a full disk the game can still be played
  // Must come before the loader is made, which binds to this container and takes the version from
  // it.
  save_ = New<Property>(SaveFile::Game().Parse(*data));
  Log::Info("セーブデータバージョン = " + std::to_string(save_->ints[SAVEI_SAVEDATA_VERSION]));
  GameLoader(*this).Load();
  // Only the blocks are emptied, as their content now lives in the world. The numbers and texts of
  // save_ remain in use during the game.
  for (std::optional<Bytes>& block : save_->bins) block = Bytes();  // the next save writes them anew
}

std::optional<SaveFile::Place> GameWorld::LoadGameOrCopy() {
  // The friends outlive a game, so InitGameData would keep those of a failed attempt.
  const auto friends = std::tuple(companyList_, friendCompanyList_, friendGameDataList_);
  // Copies the lists back instead of moving them, since every attempt needs them again.
  const auto restoreFriends = [&] { std::tie(companyList_, friendCompanyList_, friendGameDataList_) = friends; };
  const SaveFile& file = SaveFile::Game();
  const auto load = [&](const Bytes& data) {
    restoreFriends();
    // A blank container serves InitGameData until LoadGame puts the parsed one in its place.
    save_ = New<Property>(file.Blank());
    InitGameData();
    LoadGame(data);
  };

  for (const auto& [place, data] : file.WholeCopies()) {
    // A copy that throws is passed over, and the next one starts again from the friends as they
    // were before.
    if (!service::Attempt("game save", [&] { load(data); })) continue;
    if (place != SaveFile::RECORD) file.Repair(data);
    return place;
  }
  // After the last failure the world still holds parts of that copy, so the friends are put back
  // and the game is dropped.
  restoreFriends();
  ForgetGame();
  save_ = nullptr;
  return std::nullopt;
}

// Only the tables named here can be skipped; for any other the answer is false, whatever the
// version. A table that starts being saved in a later version needs a line here, or ReadTables
// would read it from older saves, which have no such block.
bool GameWorld::IsSkipDeserialize(int binId) const {
  const char* name = binId == SAVEB_INSTALL     ? "SAVEB_INSTALL"
                     : binId == SAVEB_STAFF     ? "SAVEB_STAFF"
                     : binId == SAVEB_HELPER    ? "SAVEB_HELPER"
                     : binId == SAVEB_MAIL_DATA ? "SAVEB_MAIL_DATA"
                                                : nullptr;
  if (!name || save_->ints[SAVEI_SAVEDATA_VERSION] >= SaveFile::FirstVersionOf(binId)) return false;
  Log::Info(std::string("AppData.isSkipDeserialize: ") + name);
  return true;
}
