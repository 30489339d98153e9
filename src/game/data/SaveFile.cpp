/*
 * Stores the system save and the game save in several copies each and finds the ones that can
 * still be loaded. Write puts the same bytes into two records and a preference, while BackUp
 * copies the record into a fourth place and so has to run before Write replaces it. For loading,
 * WholeCopies reads the places, drops what is missing or doesn't parse and puts the rest in order.
 * Damage and failure to read are kept apart: a damaged copy gives way to another, but one that
 * can't be read stops the loading, so that nothing is written over it.
 */
#include "game/data/SaveFile.h"

#include <algorithm>
#include <functional>
#include <utility>

#include "engine/system/Files.h"
#include "framework/io/codecs/CRC64.h"
#include "framework/io/codecs/EncodeUtil.h"
#include "framework/io/storage/RecordStore.h"
#include "framework/language/Language.h"
#include "framework/platform/NuvraPlugin.h"
#include "framework/runtime/FrameworkExceptions.h"
#include "framework/runtime/Log.h"
#include "framework/runtime/time/JCalendar.h"
#include "framework/service/client/Attempt.h"
#include "game/data/SaveSlots.h"
#include "game/model/company/Player.h"

namespace {

/// The entries of a save before anything is loaded. What isn't listed is 0 or empty.
struct SaveDefaults : SaveSlots {
  struct Entry {
    int index, value;
  };
  static constexpr Entry SYSTEM_INTS[] = {
      {SYSSAVEI_VER, 251},
      {SYSSAVEI_BGM_LEVEL, 5},
      {SYSSAVEI_SE_LEVEL, 5},
      {SYSSAVEI_SAVE1_DATE, -1},
      {SYSSAVEI_SAVE2_DATE, -1},
      {SYSSAVEI_AUTO1_DATE, -1},
      {SYSSAVEI_AUTO2_DATE, -1},
      {SYSSAVEI_PADMODE, 1},
      {SYSSAVEI_FIRST_VERSION, -1},
      {SYSSAVEI_SCHEDULE_0_NOTIFICATION_ID, -1},
      {SYSSAVEI_SCHEDULE_1_NOTIFICATION_ID, -1},
      {SYSSAVEI_SCHEDULE_2_NOTIFICATION_ID, -1},
      {SYSSAVEI_PLANNING_NOTIFICATION_ID, -1},
  };
  // Parse loads a save over these, so an entry that an older save lacks takes its value from here.
  // Changing one also changes how such saves are read.
  static constexpr Entry GAME_INTS[] = {
      {SAVEI_INIT, 1},
      {SAVEI_QUALITY, 1},
      {SAVEI_SAVEDATA_VERSION, 1},
      {SAVEI_LAST_AWARD_DATA, -1},
      {SAVEI_LAST_PLATFORM, -1},
      {SAVEI_LAST_GENRE, -1},
      {SAVEI_LAST_CONTENT, -1},
      {SAVEI_LAST_METHOD, -1},
      {SAVEI_LAST_AVATAR_EVENT, -1},
      {SAVEI_LOGIN_FOLLOW, 3},
      {SAVEI_MONTH, 3},
      {SAVEI_BEST_WEEKLY_RANK, 999},
      {SAVEI_SALE_TASK_DOWNLOADS_LEVEL, 1},
      {SAVEI_SALE_TASK_GENRE_RANK_LEVEL, 1},
      {SAVEI_SALE_TASK_PROCEEDS_LEVEL, 1},
      {SAVEI_SALE_TASK_REVIEW_LEVEL, 1},
      {SAVEI_SALE_TASK_WEEKLY_RANK_LEVEL, 1},
      {SAVEI_AVATAR_SAVEDATA_VERSION, 102},
      {SAVEI_NOTIFICATION_STAMINA, 1},
      {SAVEI_NOTIFICATION_SCHEDULE, 1},
      {SAVEI_CURRENT_FESTIVAL_DATA_ID, -1},
      {SAVEI_RELEASE_PROCCESS_STEP, -1},
      {SAVEI_RELEASE_PROCCESS_STEP + 1, -1},  // reserved
      {SAVEI_ADDED_INIT_COIN_LOG, 1},
  };
  static constexpr int PROFILE_LINES = 16;

  static Property OfSystem() {
    const Array<int> ints = Ints(SYSSAVEI_END, SYSTEM_INTS);
    Array<std::string> strings(SYSSAVES_END);
    strings[SYSSAVES_HIGHSCORE_NAME] = strings[SYSSAVES_MONEY_HIGHSCORE_NAME] = "記録がありません";
    strings[SYSSAVES_SAVE1_MONEY] = strings[SYSSAVES_SAVE2_MONEY] = "500000";
    strings[SYSSAVES_AVATAR_LAST_NAME] = strings[SYSSAVES_AVATAR_FIRST_NAME] = strings[SYSSAVES_PROFILE] = "???";
    // The first line is set above, so this adds 15 more to make 16.
    for (int line = 1; line < PROFILE_LINES; ++line) strings[SYSSAVES_PROFILE] += "\n???";
    return {Array<Property>(SYSSAVEP_END), ints, Array<std::int64_t>(SYSSAVEL_END), strings, Bins(SYSSAVEB_END)};
  }

  static Property OfGame() {
    const Array<int> ints = Ints(SAVEI_END, GAME_INTS);
    Array<std::int64_t> longs(SAVEL_END);
    // The last index is included: slots 3 to 22, twenty in all.
    for (int i = SAVEL_TOTAL_USERS_NUM_0; i <= SAVEL_TOTAL_USERS_NUM_19; ++i) longs[i] = -1;
    longs[SAVEL_SCREEN_SHOT_TIME] = -1;
    return {Array<Property>(SAVEP_END), ints, longs, Array<std::string>(SAVES_END), Bins(SAVEB_END)};
  }

  static Array<int> Ints(int length, std::span<const Entry> entries) {
    Array<int> values(length);
    for (const auto& [index, value] : entries) values[index] = value;
    return values;
  }

  // The arrays are present but empty, not null.
  static Array<std::optional<Bytes>> Bins(int length) { return Array<std::optional<Bytes>>(length, Bytes()); }
};

// Byte arrays of the game save that came later, and their first versions.
constexpr std::pair<int, int> LATER_BINS[] = {
    {SaveSlots::SAVEB_INSTALL, 3},    {SaveSlots::SAVEB_STAFF, 8},         {SaveSlots::SAVEB_HELPER, 12},
    {SaveSlots::SAVEB_MAIL_DATA, 38}, {SaveSlots::SAVEB_COMPANY_LIST, 49}, {SaveSlots::SAVEB_FRIEND_COMPANY_LIST, 53},
};

// The order counts: AreOfOneSave compares neighbours in it, and copies of equal age keep it.
constexpr SaveFile::Place PLACES[] = {SaveFile::RECORD, SaveFile::MIRROR, SaveFile::PREFERENCE, SaveFile::BACKUP};
constexpr int NO_RECORD = -1;

/// The message of the first cause: which file it was, and why.
std::string ReasonOf(const Exception& failure) {
  // Follows the causes down to the innermost. A stored exception can be looked at only by throwing
  // it again, hence the rethrow.
  if (!failure.Cause()) return failure.Message();
  try {
    std::rethrow_exception(failure.Cause());
  } catch (const Exception& cause) {
    return ReasonOf(cause);
  }
}

std::int64_t ClockOfSystem(const Property& save) { return save.lngs[SaveSlots::SYSSAVEL_LAST_AUTO_SAVE_TIME]; }
// The time lies inside the player's block. Without that block it is 0, which sorts the copy behind
// those with a time.
std::int64_t ClockOfGame(const Property& save) {
  const auto& company = save.bins[SaveSlots::SAVEB_PLAYER];
  return company ? Player::SavedTime(*company) : 0;
}

/// Wherever a save was interrupted, its copies come first, and then only those of the version before. Without the last
/// two copies that tells nothing: an old one in front may have been restored.
bool AreOfOneSave(const std::vector<SaveFile::Copy>& copies) {
  // Counts where neighbours differ. A finished save gives new, new, new, old, and one that stopped
  // after the record gives new, old, old, old: one change each. New, old, new, old gives three and
  // must be sorted by time. No copy or a single one gives 0.
  int changes = 0;
  for (std::size_t i = 1; i < copies.size(); ++i) changes += copies[i].data != copies[i - 1].data;
  // One change means at least two copies, so the index size - 2 is valid.
  return changes == 0 || (changes == 1 && copies.back().place == SaveFile::BACKUP &&
                          copies[copies.size() - 2].place == SaveFile::PREFERENCE);
}

// To be called inside a catch block, for the exception being handled there becomes the cause of
// the new one.
[[noreturn]] void Refuse(const Exception& failure) {
  const std::string reason = ReasonOf(failure);
  const std::string notice = Language::LT("セーブデータを読めません。\nデータには触れていません。\n<0>", reason);
  throw NotPermitException(NotPermitException::PermissionType::Storage, reason, notice, std::current_exception());
}

}  // namespace

// The numbers are stored in the order of the enum Place, not in that of the parameters, because a
// Place serves as the index.
SaveFile::SaveFile(int record, int mirror, int backup, const char* preference, Clock clock, const char* lossNotice,
                   Property defaults)
    : records_{record, mirror, NO_RECORD, backup},
      preference_(preference),
      clock_(clock),
      lossNotice_(lossNotice),
      defaults_(std::move(defaults)) {}

const SaveFile& SaveFile::System() {
  static const SaveFile file(SaveSlots::RSSYS_SYSSAVE, SaveSlots::RSSYS_SYSSAVE_MIRROR, SaveSlots::RSSYS_SYSSAVE_BACKUP,
                             SaveSlots::PREFERENCE_SYSSAVE, ClockOfSystem,
                             "設定とコインの記録が壊れていました。\n<0>に\n保管してあります。",
                             SaveDefaults::OfSystem());
  return file;
}

const SaveFile& SaveFile::Game() {
  static const SaveFile file(SaveSlots::RSSYS_SAVE1, SaveSlots::RSSYS_SAVE_MIRROR, SaveSlots::RSSYS_SAVE_BACKUP,
                             SaveSlots::PREFERENCE_SAVE, ClockOfGame,
                             "会社のデータが壊れていました。\n<0>に\n保管してあります。\n新しい会社を始めましょう。",
                             SaveDefaults::OfGame());
  return file;
}

// A byte array that isn't listed gives 0, so it is expected in a save of whatever version.
// SAVEB_STAFF gives 8, SAVEB_PLAYER 0.
int SaveFile::FirstVersionOf(int bin) {
  for (const auto& [laterBin, version] : LATER_BINS) {
    if (laterBin == bin) return version;
  }
  return 0;
}

Property SaveFile::Parse(std::span<const std::uint8_t> data) const {
  Property save = Blank();
  save.Load(data);
  return save;
}

std::int64_t SaveFile::TimeOf(const Property& save) const {
  std::int64_t time = 0;
  // When the clock throws, the time stays 0 and the copy counts as the oldest.
  service::Attempt("time of a save", [&] { time = clock_(save); });
  return time;
}

std::string SaveFile::KeyOf(Place place) const {
  // Must be asked first, for the preference's entry in records_ is NO_RECORD.
  if (place == PREFERENCE) return preference_;
  return RecordStore::GetFileName(SaveSlots::RS_SYSTEM, records_[place]);
}

Bytes SaveFile::ReadOrRefuse(const std::function<Bytes()>& read) {
  try {
    // Handlers are tried in order, so damage leaves by the first one, before a broader one could
    // turn it into a refusal. ReadWhole relies on that to pass over a damaged copy.
    return read();
  } catch (const IllegalFileException&) {
    throw;
  } catch (const IOException& failure) {
    Refuse(failure);
  } catch (const NotPermitException& failure) {
    Refuse(failure);
  }
}

Bytes SaveFile::Read(Place place) const {
  return ReadOrRefuse([&] {
    return place == PREFERENCE ? ReadPreference() : RecordStore::ReadRecord(SaveSlots::RS_SYSTEM, records_[place]);
  });
}

/// The container behind its checksum. Older versions stored it without one: then its number of sections comes first,
/// where a checksum has zeros.
Bytes SaveFile::ReadPreference() const {
  Bytes stored = NuvraPlugin::GetPreference(preference_).value_or(Bytes());
  // The size is tested first, since the number needs its four bytes.
  const bool isBare = stored.size() >= sizeof(int) && EncodeUtil::ByteAryToInt(stored, true) == Property::GetTypeNum();
  if (stored.empty() || isBare) return stored;
  std::optional<Bytes> data = CRC64::RemoveFrom(stored);
  // Thrown as damage, so that another copy can take over. A missing preference returned empty
  // above instead.
  if (!data) throw IllegalFileException("preference " + KeyOf(PREFERENCE) + " is damaged");
  return *std::move(data);
}

std::optional<Bytes> SaveFile::ReadWhole(Place place) const {
  Bytes data;
  try {
    // Damage leaves the data empty, which then counts like a missing copy. A refusal isn't caught
    // here and ends the whole search.
    data = Read(place);
  } catch (const IllegalFileException& damage) {
    Log::Info(damage);
  }
  // Parsed only as a test: the caller gets the bytes, which can be compared and written again
  // unchanged.
  if (data.empty() || !service::Attempt("save", [&] { Parse(data); })) return std::nullopt;
  return data;
}

std::vector<SaveFile::Copy> SaveFile::WholeCopies() const {
  std::vector<Copy> copies;
  for (const Place place : PLACES) {
    if (std::optional<Bytes> data = ReadWhole(place)) copies.push_back({place, *std::move(data)});
  }
  // A restored folder may hold old copies beside new ones.
  if (!AreOfOneSave(copies)) {
    // Newest first. The sort is stable, so with equal times the record stays ahead of the mirror.
    std::ranges::stable_sort(copies, std::greater(), [this](const Copy& copy) { return TimeOf(Parse(copy.data)); });
  }
  return copies;
}

void SaveFile::WriteRecord(Place place, const Bytes& data) const {
  RecordStore::WriteRecord(SaveSlots::RS_SYSTEM, records_[place], data);
}

void SaveFile::BackUp() const {
  service::Attempt("backup", [this] {
    const std::optional<Bytes> data = ReadWhole(RECORD);
    // The older backup stays, for it may be the better copy.
    if (!data) return;
    // The preference is written last, so if it equals the record, the save was finished.
    // Otherwise, say with new, old, old, the new bytes go to all three first. Without that, the
    // next save, if it stopped after its record, would leave newest, old, old, new: two changes,
    // which AreOfOneSave doesn't accept.
    if (ReadWhole(PREFERENCE) != data) Write(*data);  // an interrupted save must not leave a third version
    WriteRecord(BACKUP, *data);
  });
}

void SaveFile::Write(const Bytes& data) const {
  const engine::Files::Batch copies;
  for (const Place place : {RECORD, MIRROR}) WriteRecord(place, data);
  NuvraPlugin::PutPreference(preference_, CRC64::AddTo(data));
}

// Only the record is written. If the preference differs from it, the next BackUp brings the other
// copies into line.
void SaveFile::Repair(const Bytes& data) const {
  service::Attempt("repair", [&] { WriteRecord(RECORD, data); });
}

std::string SaveFile::SetAside() const {
  // Formed once, so that the copies land in the same folder even if the second changes meanwhile.
  const std::string folder = JCalendar().GetString("damaged-[YYYY][MM][DD]-[HH][mm][ss]");
  int count = 0;
  // Records are moved by the same call as the preference, under the file names that KeyOf gives
  // for them.
  for (const Place place : PLACES) count += NuvraPlugin::SetAsidePreference(KeyOf(place), folder);
  return count == 0 ? "" : Language::LT(lossNotice_, folder);
}

// Changes only the system save in memory; the caller still has to write it.
void NoteGameSave(Property& systemSave, const Property& gameSave) {
  const auto& ints = gameSave.ints;
  // Year 2, month 3, week 4 gives 20304. Later dates are greater as long as month and week stay
  // below 100.
  const int date =
      ints[SaveSlots::SAVEI_YEAR] * 10000 + ints[SaveSlots::SAVEI_MONTH] * 100 + ints[SaveSlots::SAVEI_WEEK];
  systemSave.ints[SaveSlots::SYSSAVEI_SAVE1_DATE] = std::max(date, 1);  // -1 stands for no save
  systemSave.strs[SaveSlots::SYSSAVES_SAVE1_NAME] = gameSave.strs[SaveSlots::SAVES_NAME];
}
