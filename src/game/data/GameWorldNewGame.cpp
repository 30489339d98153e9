/*
 * Sets up a fresh game in memory: a blank save, a new player, reset tables, the first ideas, and
 * one room with staff and furniture. NewGame drives it and relies on its order: save_ must exist
 * before values go into it, and InitGameData empties ideaList_ before the first ideas are added.
 * The tables are reset through GetDataList, the same list that saving walks.
 */
#include <algorithm>

#include "framework/app/IApplication.h"
#include "framework/app/screen/Canvas.h"
#include "game/data/GameWorld.h"
#include "game/data/MyConfig.h"
#include "game/data/SaveFile.h"
#include "game/data/SavedTable.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/FurnitureData.h"
#include "game/data/tables/company/ItemData.h"
#include "game/data/tables/company/RoomData.h"
#include "game/data/tables/games/AwardData.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/data/tables/people/StaffData.h"
#include "game/model/company/Player.h"
#include "game/model/office/Camera.h"
#include "game/model/office/ObjChip.h"
#include "game/model/office/Room.h"
#include "game/model/people/Avatar.h"
#include "game/model/staff/Staff.h"
#include "game/online/mail/MailManager.h"
#include "game/screens/toolkit/Sprites.h"
#include "game/store/service/NuvraService.h"

namespace {

constexpr int FIRST_IDEAS_OF_TYPE = 3;
constexpr int FIRST_FLOOR_SIZE = 14;
// With a SCREEN_WIDTH of 240 the x is 120 - 200 = -80, so the camera starts at a negative x.
constexpr int FIRST_CAMERA_X = MyConfig::SCREEN_WIDTH / 2 - 200, FIRST_CAMERA_Y = 117;
/// A screen no larger than this, either way, starts with filtered drawing.
constexpr int SMALL_SCREEN_SIZE = 480;

// Adds up to three ideas of the type, drawing again when a drawn one is already held. The goal
// counts from the present length: with one idea in the list it is 4. The loop relies on Add to put
// the idea into ideaList_. The all_of test ends it when there are too few candidates; for an empty
// list it is true at once, so Random isn't called with 0.
void DealFirstIdeas(GameWorld& world, int type) {
  const Array<IdeaData*> candidates = world.GetStartIdeas(type);
  const auto isHeld = [&](IdeaData* idea) { return std::ranges::count(world.ideaList_, idea) > 0; };
  const int goal = world.ideaList_.Length() + FIRST_IDEAS_OF_TYPE;
  while (world.ideaList_.Length() < goal && !std::ranges::all_of(candidates, isHeld)) {
    const int drawn = GameWorld::Random(candidates.Length());
    if (!isHeld(candidates[drawn])) candidates[drawn]->Add(1);
  }
}

void HireFounders(Player& player, Room& room, const Array<Ref<Staff>>& founders) {
  room.PlaceDesk(founders.Length());
  // The founders passed in only lend their ids: a new Staff is created for each, and the one in
  // slot 0 leads.
  for (int slot = 0; slot < founders.Length(); ++slot) {
    const Ref<Staff> staff = Staff::CreateStaff(founders[slot]->staffData_->id_);
    if (slot == 0) staff->SetLeader(true);
    room.AddStaff(staff, slot, true);
    player.Employ(staff);
  }
}

void PlaceFirstFurniture(Room& room, const Table<FurnitureData>& furniture) {
  const FastVector<ObjChip*> places = room.GetEmptyObjChipList(ObjChip::OBJ_TYPE_EQUIP);
  int next = 0;
  for (FurnitureData* piece : furniture) {
    // Having more flagged pieces than free places is no error: the rest stay unplaced.
    if (next == places.Size()) return;
    if (piece->Check(FurnitureData::FLAG_INIT_PLACE)) places.ElementAt(next++)->PlaceObj(piece, true);
  }
}

int FirstQuality() {
  const IApplication& application = IApplication::GetCurrentApp();
  // The shorter side decides: 480 x 800 gives 480 and so high quality, 1080 x 1920 gives normal.
  const bool isSmall = std::min(application.GetWidth(), application.GetHeight()) <= SMALL_SCREEN_SIZE;
  return isSmall ? Sprites::DRAWQUALITY_HIGH : Sprites::DRAWQUALITY_NORMAL;
}

}  // namespace

void GameWorld::ForgetGame() {
  // Runs first, while the player, the proposal and the ideas are still set.
  OnForgetGame();
  friendCompany_ = nullptr;
  proposal_ = nullptr;
  ideaList_.clear();
  player_ = nullptr;
}

void GameWorld::InitGameData() {
  ForgetGame();
  player_ = New<Player>();
  player_->avatar_->InitProfile();
  player_->avatar_->SetName("???");
  for (ItemData* item : dataMan_->itemData_) item->RemoveAll();
  for (const SavedTable& saved : GetDataList()) saved.table->NewGame();
  InitCompanyList();
  MailManager::GetInstance()->NewGame();
}

bool GameWorld::NewGame(const std::string& companyName, int firstGenreId, const Array<Ref<Staff>>& initStaffs) {
  save_ = New<Property>(SaveFile::Game().Blank());
  save_->strs[SAVES_NAME] = companyName;
  InitGameData();
  player_->NewGame(companyName);
  NuvraService::GetInstance()->NewGame(false);

  dataMan_->ideaData_[firstGenreId]->Add(1);
  DealFirstIdeas(*this, IdeaData::TYPE_CONTENT);
  DealFirstIdeas(*this, IdeaData::TYPE_METHOD);

  player_->rooms_.clear();
  Room& room = *player_->rooms_.emplace_back(
      std::make_unique<Room>(FIRST_FLOOR_SIZE, FIRST_FLOOR_SIZE, 0, dataMan_->roomData_[0], false));
  HireFounders(*player_, room, initStaffs);
  PlaceFirstFurniture(room, dataMan_->furnitureData_);

  const auto isFirstAward = [](const AwardData* award) { return award->Check(AwardData::FLAG_INIT_CHALLENGE); };
  // If no award has the flag, the entry is left as it was.
  if (const AwardData* award = dataMan_->awardData_.FindIf(isFirstAward)) {
    save_->ints[SAVEI_CURRENT_GAME_AWARD] = award->id_;
  }
  Camera::GetInstance()->Init(FIRST_CAMERA_X, FIRST_CAMERA_Y);
  save_->ints[SAVEI_QUALITY] = FirstQuality();
  Canvas::GetInstance().SetLinearFilterEnable(save_->ints[SAVEI_QUALITY] == Sprites::DRAWQUALITY_HIGH);
  return true;
}
