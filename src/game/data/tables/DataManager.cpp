/*
 * Reads the master tables from an archive into the members of DataManager. A list file in the
 * archive names the table files, and the position of a name in that list decides which reader gets
 * the lines. For most tables the reader parses one row object from each line, while helpTexts_
 * keeps the lines as they are and BalanceNumber distributes them itself. Load tracks the current
 * table and row outside its try block, so that a failure is logged with its place before it goes
 * on to the caller.
 */
#include "game/data/tables/DataManager.h"

#include <functional>
#include <typeinfo>

#include "framework/io/storage/RecordStore.h"
#include "framework/resources/JarInflater.h"
#include "framework/runtime/text/StringUtil.h"
#include "game/data/tables/Balance.h"
#include "game/data/tables/RowSupport.h"
#include "game/data/tables/StringArrayStream.h"
#include "game/data/tables/company/AreaData.h"
#include "game/data/tables/company/CompanyData.h"
#include "game/data/tables/company/FurnitureData.h"
#include "game/data/tables/company/Install.h"
#include "game/data/tables/company/ItemData.h"
#include "game/data/tables/company/LoginBonusData.h"
#include "game/data/tables/company/ManagementData.h"
#include "game/data/tables/company/PrizeData.h"
#include "game/data/tables/company/RoomData.h"
#include "game/data/tables/company/RouletteData.h"
#include "game/data/tables/company/TrophyData.h"
#include "game/data/tables/events/AvatarEventData.h"
#include "game/data/tables/events/DownloadEventData.h"
#include "game/data/tables/events/EventData.h"
#include "game/data/tables/events/EventMessageData.h"
#include "game/data/tables/events/FestivalData.h"
#include "game/data/tables/events/MailData.h"
#include "game/data/tables/events/MailWordData.h"
#include "game/data/tables/events/ManagementEventData.h"
#include "game/data/tables/events/NewsData.h"
#include "game/data/tables/events/ReleaseEventData.h"
#include "game/data/tables/events/TalkData.h"
#include "game/data/tables/events/TodayEventData.h"
#include "game/data/tables/games/AwardData.h"
#include "game/data/tables/games/ContentMatchListData.h"
#include "game/data/tables/games/EnemySkillData.h"
#include "game/data/tables/games/GameFestData.h"
#include "game/data/tables/games/HardwareData.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/data/tables/games/MethodMatchListData.h"
#include "game/data/tables/games/PlatformContentData.h"
#include "game/data/tables/games/PlatformData.h"
#include "game/data/tables/games/SaleTaskData.h"
#include "game/data/tables/people/AvatarTalkData.h"
#include "game/data/tables/people/FavoriteData.h"
#include "game/data/tables/people/HelperData.h"
#include "game/data/tables/people/HistoryData.h"
#include "game/data/tables/people/JobData.h"
#include "game/data/tables/people/ProfileData.h"
#include "game/data/tables/people/ScheduleData.h"
#include "game/data/tables/people/SkillData.h"
#include "game/data/tables/people/StaffData.h"

namespace {

/// Names the file of each table, a line each.
constexpr const char* TABLE_LIST_FILE = "scr.inf";

using TableLines = Array<std::string>;
/// Fills a table from the lines of its file; `row` follows the one that is being read.
using TableReader = std::function<void(const TableLines& lines, int& row)>;

// Turns a missing file into an exception, so callers always get lines to work with.
TableLines ReadTableFile(const JarInflater& archive, const std::string& file) {
  std::optional<TableLines> lines = StringUtil::LoadStringArray(archive, file, true);
  if (!lines) throw FileNotFoundException("the master data has no " + file);
  return std::move(*lines);
}

// The reader keeps a reference to the table, so it must not outlive it; Load uses its readers up
// before it returns.
template <class Row>
TableReader Into(Table<Row>& table) {
  return [&table](const TableLines& lines, int& row) {
    // Without this, a second load would append its rows to those of the first.
    table.Clear();
    for (row = 0; row < lines.Length(); ++row) {
      auto data = std::make_unique<Row>();
      StringArrayStream columns(lines[row]);
      try {
        data->Load(columns);
        // A row class has to read exactly the columns of its line. If it reads 6 of 7, this check
        // throws; if it asks for an eighth, the stream itself throws.
        if (!columns.AtEnd()) throw FormatException(std::string(typeid(Row).name()) + " leaves columns unread");
      } catch (const std::exception&) {
        // The row class is known only here, so it is logged before the exception moves on
        // unchanged to Load, which adds the positions.
        rows::Trace("★data[i]=", typeid(Row).name());
        throw;
      }
      table.Add(std::move(data));
    }
  };
}

// For a table of plain texts, without columns. It leaves the row number alone, so that stays at
// -1.
TableReader Into(TableLines& texts) {
  return [&texts](const TableLines& lines, int&) { texts = lines; };
}

}  // namespace

// The first call creates the manager, once even if several threads arrive together. That reads
// nothing: the tables have no rows until Load has run.
DataManager* DataManager::GetInstance() {
  static DataManager* const instance = new DataManager;  // never destroyed: workers may hold rows until the end
  return instance;
}

// The temporary archive lives until the inner Load returns, which is long enough because the
// readers get only lines and keep no reference to it.
void DataManager::Load() { Load(JarInflater(RecordStore::ReadRecord(GameWorld::RS_RESOURCE, GameWorld::RSRES_XLS))); }

// The readers must stand in the order of the list file. Counting from 0, eventData_ is number 3
// and takes the fourth file, and BalanceNumber::Load is number 43 and takes the 44th. A table
// inserted in one place but not the other would shift all later files to the wrong readers.
void DataManager::Load(const JarInflater& archive) {
  // clang-format off
  const Array<TableReader> readers{
      Into(talkData_), Into(eventMessageData_), Into(newsData_), Into(eventData_),
      Into(helpTexts_), Into(itemData_), Into(staffData_), Into(ideaData_),
      Into(trophyData_), Into(scheduleData_), Into(loginBonusData_), Into(profileData_),
      Into(historyData_), Into(avatarTalkData_), Into(avatarEventData_), Into(roomData_),
      Into(furnitureData_), Into(todayEventData_), Into(platformData_), Into(areaData_),
      Into(enemySkillData_), Into(hardwareData_), Into(jobData_), Into(favoriteData_),
      Into(awardData_), Into(helperData_), Into(managementData_), Into(prizeData_),
      Into(companyData_), Into(gameFestData_), Into(contentMatchListData_), Into(methodMatchListData_),
      Into(platformContentData_), Into(releaseEventData_), Into(installData_), Into(skillData_),
      Into(downloadEventData_), Into(saleTaskData_), Into(rouletteData_), Into(mailData_),
      Into(mailWordData_), Into(festivalData_), Into(managementEventData_), BalanceNumber::Load,
  };
  // clang-format on
  int table = -1, row = -1;
  // Both numbers start at -1, which means not reached: -1 and -1 in the log point to the list file
  // itself, while 4 and -1 mean that the fifth file failed before its first row.
  try {
    const TableLines files = ReadTableFile(archive, TABLE_LIST_FILE);
    for (table = 0; table < files.Length(); ++table) {
      row = -1;
      const TableLines lines = ReadTableFile(archive, files[table]);
      // Files listed beyond the last reader still have to exist, but their lines are ignored.
      if (table < readers.Length()) readers[table](lines, row);
    }
    // Has to wait until the rows are loaded, since it sorts them by the ids they hold. It stays
    // inside the try block so that a bad id is logged too, with a table number one past the last
    // file.
    eventData_.IndexById();
  } catch (const std::exception&) {
    if (table >= 0) rows::Trace("★a=", table);
    rows::Trace("xls load err : errIndex = ", table, ", errDataIndex = ", row);
    throw;
  }
}
