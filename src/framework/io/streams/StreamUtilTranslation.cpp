// The texts in saves, translated by a packaged table.
#include <algorithm>
#include <map>
#include <mutex>
#include <optional>
#include <set>

#include "engine/system/Files.h"
#include "framework/io/storage/Storage.h"
#include "framework/io/streams/StreamUtil.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/Host.h"
#include "framework/runtime/Log.h"
#include "framework/runtime/text/JString.h"
#include "framework/runtime/text/StringEx.h"
#include "framework/runtime/text/StringUtil.h"

namespace {

constexpr const char* TABLE_FILE = "translate_table.txt";
constexpr int MAX_LENGTH = 127;

// Guards the two tables below. loaded_ is atomic because LoadOnce looks at it without the lock.
std::mutex mutex_;
// Keys and translations are both held in escaped form, as in the file.
std::map<std::string, std::string> translateTable_;
std::set<std::string> translations_;
std::atomic<bool> loaded_ = false;

// The caller holds mutex_. A repeated key takes the later translation, while translations_
// remembers both.
void Add(const std::string& key, const std::string& translation) {
  translateTable_[key] = translation;
  translations_.insert(translation);
}

/// Empty when there is none that can be read: every text stays as it is then.
std::string ReadTable() {
  try {
    return JString::New(Storage::Read(Storage::MEDIA_RESOURCE, false, TABLE_FILE).value_or(Bytes()));
  } catch (const Exception& failure) {
    Log::Info(failure);
    return {};
  }
}

/// Runs on the UI thread, so only once.
void Load() {
  if (loaded_) return;
  // Read before locking, so that the lock isn't held during file access.
  const std::string table = ReadTable();
  const std::lock_guard lock(mutex_);
  for (const std::string& line : StringUtil::Cut(table, "\n")) {
    const Array<std::string> fields = StringUtil::Cut(line, "\t");
    // A line without a tab has no translation and is skipped; fields after the second are ignored.
    if (fields.Length() >= 2) Add(fields[0], fields[1]);
  }
  // Set last: a thread that sees it true may rely on a filled table.
  loaded_ = true;
}

// Call it before locking mutex_, because Load takes that lock itself and std::mutex can't be
// locked twice.
void LoadOnce() {
  if (!loaded_) Host::Get().RunOnUiThread(Load, true);
}

/// How the table names the text; none for one that isn't translated.
std::optional<std::string> Key(std::string_view text) {
  // Holds for an empty text as well, which therefore stays untranslated. Signs and points aren't
  // digits, so "-5" and "1.5" count as texts.
  const bool isNumber = std::ranges::all_of(text, [](char c) { return c >= '0' && c <= '9'; });
  const bool isAddress = text.starts_with("http://") || text.starts_with("https://");
  if (isNumber || isAddress || text.starts_with("GPA.") || StringEx::Length(text) > MAX_LENGTH) return std::nullopt;
  // CR LF has to be folded before the line feeds are escaped, or the carriage return would stay in
  // the key. Both kinds of line break thus find the same entry, and no raw line feed or tab can
  // split a row of the table.
  std::string key = StringUtil::Replace(text, "\r\n", "\n");
  key = StringUtil::Replace(key, "\n", "\\n");
  key = StringUtil::Replace(key, "\t", "\\t");
  return StringUtil::Replace(key, "\b", "");
}

// Rewrites the whole table in the order of the map's keys. The caller holds mutex_.
void Save() {
  std::string table;
  for (const auto& [key, translation] : translateTable_) {
    if (!table.empty()) table += '\n';
    table += key + '\t' + translation;
  }
  engine::Files::Replace(Host::Get().DataPath() + "/Resources/Data/" + Config::ROOT_FOLDER + TABLE_FILE,
                         StringEx::GetBytes(table));
}

}  // namespace

std::string StreamUtil::ReadTranslate(std::string text) {
  const std::optional<std::string> key = TranslateEnable ? Key(text) : std::nullopt;
  if (!key) return text;
  LoadOnce();
  const std::lock_guard lock(mutex_);
  const auto entry = translateTable_.find(*key);
  // A text without an entry comes back exactly as it was, with its own line breaks.
  if (entry == translateTable_.end()) return text;
  return StringUtil::Replace(StringUtil::Replace(entry->second, "\\n", "\n"), "\\t", "\t");
}

void StreamUtil::WriteTranslate(std::string_view text) {
  const std::optional<std::string> key = Config::FENRO_EDITOR && TranslateEnable ? Key(text) : std::nullopt;
  if (!key) return;
  LoadOnce();  // or the file would lose the translations that it has
  const std::lock_guard lock(mutex_);
  // The second test catches texts that were translated on loading and are now saved again; without
  // it a translation would become a new source text.
  if (translateTable_.contains(*key) || translations_.contains(*key)) return;
  Log::Info(std::to_string(StringEx::Length(text)) + ":" + *key);
  // The text stands as its own translation until someone edits the table, so reading it changes
  // nothing meanwhile.
  Add(*key, *key);
  Save();
}
