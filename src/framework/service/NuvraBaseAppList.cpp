#include <map>

#include "framework/io/codecs/Encrypter.h"
#include "framework/io/storage/Storage.h"
#include "framework/io/streams/StreamUtil.h"
#include "framework/language/Language.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/text/NumberText.h"
#include "framework/runtime/text/StringEx.h"
#include "framework/runtime/text/StringUtil.h"
#include "framework/service/NuvraBase.h"
#include "framework/service/client/Attempt.h"

// A list is an int32 date and a text. Its first line names the columns by their ids; each further one is a game.

namespace {

constexpr int COLUMN_IDS = 50;

int ParseDate(const std::string& text) {
  const std::int64_t date = JLong::ParseLong(text);
  return date < -1 ? 0 : static_cast<int>(date);
}

using ColumnReader = void (*)(GameAppli& game, const std::string& cell);
const std::map<int, ColumnReader> COLUMNS = {
    {0, [](auto& game, auto& cell) { game.Pid = JInteger::ParseInt(cell); }},
    {1, [](auto& game, auto& cell) { game.Language = StringEx::ToLowerCase(StringUtil::Trim(cell)); }},
    {2, [](auto& game, auto& cell) { game.Name = cell; }},
    {10, [](auto& game, auto& cell) { game.AndPkg = cell; }},
    {11, [](auto& game, auto& cell) { game.AndPrice = JInteger::ParseInt(cell); }},
    {12, [](auto& game, auto& cell) { game.AndDate = ParseDate(cell); }},
    {20, [](auto& game, auto& cell) { game.IOSId = cell; }},
    {21, [](auto& game, auto& cell) { game.IOSPrice = JInteger::ParseInt(cell); }},
    {22, [](auto& game, auto& cell) { game.IOSDate = ParseDate(cell); }},
    {23, [](auto& game, auto& cell) { game.IOSPkg = cell; }},
};

Array<int> ParseHeader(const std::string& line) {
  Array<int> ids;
  for (const std::string& cell : StringUtil::Cut(line, ",")) {
    ids.push_back(JInteger::ParseInt(cell));
    if (ids.back() < 0 || ids.back() >= COLUMN_IDS) throw IllegalFileException("app list with the column " + cell);
  }
  return ids;
}

GameAppli ParseGame(const Array<int>& ids, const std::string& line) {
  const Array<std::string> cells = StringUtil::Cut(line, ",");
  if (cells.Length() < ids.Length()) throw IllegalFileException("app list with the short line \"" + line + "\"");
  GameAppli game;
  for (int column = 0; column < ids.Length(); ++column) {
    if (const auto reader = COLUMNS.find(ids[column]); reader != COLUMNS.end()) reader->second(game, cells[column]);
  }
  return game;
}

bool IsInLanguage(const GameAppli& game) {
  if (game.Language.empty()) return true;
  if (Language::Japanese()) return game.Language == "ja";
  return !Language::English() || game.Language == "en";
}

bool IsReleased(const GameAppli& game) {
  if (Config::APPLI_TYPE == Config::APPLITYPE_ANDROID) return game.IsReleaseAndroid();
  if (Config::APPLI_TYPE == Config::APPLITYPE_IPHONE) return game.IsReleaseIOS();
  return Config::APPLI_TYPE != Config::APPLITYPE_STEAM;
}

}  // namespace

Array<GameAppli> NuvraBase::GetAppList(bool languageOnly, bool releaseOnly) {
  const auto all = [this] {
    const std::lock_guard lock(lock_);
    return appList_;
  };
  if (all().empty()) LoadAppList();
  Array<GameAppli> games = all();
  std::erase_if(games, [&](const GameAppli& game) {
    return (languageOnly && !IsInLanguage(game)) || (releaseOnly && !IsReleased(game));
  });
  return games;
}

void NuvraBase::LoadAppList() {
  TakeAppList(Storage::MEDIA_RESOURCE, APPLIST_RESOURCE);
  TakeAppList(Storage::MEDIA_DATAFOLDER, APPLIST_FILE);
}

void NuvraBase::TakeAppList(int media, const std::string& file) {
  // After a failure the other list, or none, will do.
  service::Attempt(file, [&] {
    Bytes data = Storage::Read(media, false, file).value_or(Bytes());
    if (media != Storage::MEDIA_RESOURCE) Encrypter::Decode(data);
    int date = 0;
    Array<GameAppli> games = LoadAppList(data, date);
    const std::lock_guard lock(lock_);
    if (date <= appListDate_) return;
    appList_ = std::move(games);
    appListDate_ = date;
  });
}

std::optional<Bytes> NuvraBase::ConnectAppList(int localFileDate) {
  if (!IsUpdateAppList) return std::nullopt;
  Bytes list = Connect(GetCommonServer() + "com/cgi/appli.php?mode=update&date=" + std::to_string(localFileDate));
  return list.empty() ? std::nullopt : std::optional(std::move(list));
}

void NuvraBase::UpdateAppList() {
  std::unique_lock lock(lock_);
  int date = appListDate_;
  lock.unlock();
  std::optional<Bytes> list = ConnectAppList(date);
  if (!list) return;
  Array<GameAppli> games = LoadAppList(*list, date);

  lock.lock();
  appList_ = std::move(games);
  appListDate_ = date;
  lock.unlock();
  Encrypter::Encode(*list);
  Storage::Write(Storage::MEDIA_DATAFOLDER, true, APPLIST_FILE, *list);
}

Array<GameAppli> NuvraBase::LoadAppList(const Bytes& data, int& date) {
  date = -1;
  if (data.empty()) return {};
  ByteArrayInputStream stream{std::span(data)};
  date = StreamUtil::ReadInt(stream);
  const Array<std::string> lines = StringUtil::Cut(StreamUtil::ReadText(stream), "\n");
  const Array<int> ids = ParseHeader(lines[0]);
  Array<GameAppli> games;
  for (int line = 1; line < lines.Length(); ++line) games.push_back(ParseGame(ids, lines[line]));
  return games;
}
