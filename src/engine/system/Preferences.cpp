/*
 * Keeps typed settings in memory and stores them as a text file in the data folder. Access goes
 * through WithValues(), which locks the store and loads the file on first use, so the data folder
 * must be set before that or Reload() called afterwards. Setters change the memory alone; Save()
 * writes a copy made under the lock. A file that can't be read blocks saving, while one that can't
 * be understood is moved aside and the settings start empty.
 */
#include "engine/system/Preferences.h"

#include <charconv>
#include <map>
#include <mutex>
#include <sstream>
#include <variant>

#include "base/Text.h"
#include "engine/system/Console.h"
#include "engine/system/Files.h"
#include "engine/system/Percent.h"

namespace engine {

namespace {

// The file: one setting a line as "kind key value", both percent-encoded, between these two lines.
constexpr std::string_view FIRST_LINE = "preferences 1", LAST_LINE = "end";

using Value = std::variant<int, float, std::string>;  // kinds "int", "float" and "text"
using Values = std::map<std::string, Value>;

struct Store {
  std::mutex mutex;
  std::mutex saving;  // keeps an older state from being written over a newer one
  std::optional<Values> values;
  bool changed = false;
  bool refused = false;  // the file can't be read, and is left alone
};

Store& TheStore() {
  static Store& store = *new Store;  // workers may outlive main()
  return store;
}

std::string FileName() { return Files::DataFolder() + "/preferences.txt"; }

template <class Number>
Number ParseNumber(const std::string& text) {
  Number number{};
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  // The whole text must be a number: "12a" stops early and is refused, as is one out of range.
  if (error != std::errc() || end != text.data() + text.size()) throw FormatException("no number: " + text);
  return number;
}

Value ParseValue(const std::string& kind, const std::string& text) {
  if (kind == "int") return ParseNumber<int>(text);
  if (kind == "float") return ParseNumber<float>(text);
  const std::optional<std::string> decoded = PercentDecode(text);
  if (kind != "text" || !decoded) throw FormatException("no setting: " + kind + " " + text);
  return *decoded;
}

Values Parse(const std::string& content) {
  Values values;
  std::istringstream lines(content);
  std::string line;
  if (!std::getline(lines, line) || line != FIRST_LINE) throw FormatException("no preferences");
  while (std::getline(lines, line) && line != LAST_LINE) {
    // In "int volume 7" the blanks are at 3 and 10, so the key is the 6 characters from 4. Without
    // a blank, npos + 1 wraps to 0 and the second search fails too.
    const std::size_t afterKind = line.find(' '), afterKey = line.find(' ', afterKind + 1);
    if (afterKey == line.npos) throw FormatException("no setting: " + line);
    const std::optional<std::string> key = PercentDecode(line.substr(afterKind + 1, afterKey - afterKind - 1));
    if (!key) throw FormatException("no key: " + line);
    values[*key] = ParseValue(line.substr(0, afterKind), line.substr(afterKey + 1));
  }
  // A file that was cut off lacks this line; getline() then leaves `line` empty.
  if (line != LAST_LINE) throw FormatException("the end is missing");
  return values;
}

std::string ToLine(const std::string& key, const Value& value) {
  const std::string name = PercentEncode(key) + " ";
  if (const int* number = std::get_if<int>(&value)) return "int " + name + std::to_string(*number);
  if (const std::string* text = std::get_if<std::string>(&value)) return "text " + name + PercentEncode(*text);
  char digits[32];
  // The shortest digits that read back as the same float, "0.1" for 0.1f, whatever the locale.
  const auto end = std::to_chars(digits, digits + sizeof digits, std::get<float>(value)).ptr;
  return "float " + name + std::string(digits, end);
}

std::string ToText(const Values& values) {
  std::string text = std::string(FIRST_LINE) + "\n";
  for (const auto& [key, value] : values) text += ToLine(key, value) + "\n";
  return text + std::string(LAST_LINE) + "\n";
}

Values Load(bool& refused) {
  const std::string file = FileName();
  // Assumed until Read() returns, so that the handler can tell two failures apart: if still true,
  // the file may be good and Save() must leave it alone; if false, its content was read but not
  // understood.
  refused = true;
  try {
    const std::optional<Bytes> content = Files::Read(file);
    refused = false;
    return content ? Parse(std::string(content->begin(), content->end())) : Values{};
  } catch (const Exception& e) {
    if (refused) {
      Console::Error("The preferences won't be saved: " + e.Message());
      return {};
    }
    const std::string aside = file + ".unreadable";
    Console::Error("The preferences can't be read and are kept as " + aside + ": " + e.Message());
    try {
      Files::Rename(file, aside);
    } catch (const Exception& refused) {
      Console::Error(refused.Message());
    }
    return {};
  }
}

/// Runs `use` on the values, with the lock held.
template <class Use>
auto WithValues(Use use) {
  Store& store = TheStore();
  const std::lock_guard lock(store.mutex);
  if (!store.values) store.values = Load(store.refused);
  // `use` must not call Preferences itself, as the mutex can't be locked twice; TheStore() takes
  // no lock.
  return use(*store.values);
}

template <class T>
T Get(const std::string& key, const T& otherwise) {
  return WithValues([&](const Values& values) {
    const auto found = values.find(key);
    const T* const value = found == values.end() ? nullptr : std::get_if<T>(&found->second);
    // A value of another kind counts as absent: 3 stored as an int isn't found by GetFloat().
    return value ? *value : otherwise;
  });
}

void Set(const std::string& key, Value value) {
  WithValues([&](Values& values) {
    const auto [entry, isNew] = values.try_emplace(key, value);
    // Setting the same value again leaves the flag alone and so costs no write; the same number in
    // another kind is a change.
    TheStore().changed |= isNew || entry->second != value;
    entry->second = std::move(value);
  });
}

}  // namespace

int Preferences::GetInt(const std::string& key, int otherwise) { return Get(key, otherwise); }
float Preferences::GetFloat(const std::string& key, float otherwise) { return Get(key, otherwise); }
std::string Preferences::GetString(const std::string& key, const std::string& otherwise) { return Get(key, otherwise); }

void Preferences::SetInt(const std::string& key, int value) { Set(key, value); }
void Preferences::SetFloat(const std::string& key, float value) { Set(key, value); }
void Preferences::SetString(const std::string& key, const std::string& value) { Set(key, value); }

bool Preferences::Has(const std::string& key) {
  return WithValues([&](const Values& values) { return values.contains(key); });
}

void Preferences::Remove(const std::string& key) {
  WithValues([&](Values& values) { TheStore().changed |= values.erase(key) > 0; });
}

void Preferences::Clear() {
  WithValues([](Values& values) {
    TheStore().changed |= !values.empty();
    values.clear();
  });
}

void Preferences::Save() {
  Store& store = TheStore();
  // Taken before `mutex` and held to the end: getters and setters go on during the slow write, yet
  // two saves can't overtake each other.
  const std::lock_guard saving(store.saving);
  std::string text;
  {
    const std::lock_guard lock(store.mutex);
    if (!store.changed || store.refused) return;
    text = ToText(*store.values);
    // Cleared together with the copy: a change during the write raises it again for the next
    // Save().
    store.changed = false;
  }
  try {
    Files::Replace(FileName(), BytesOf(text));
  } catch (...) {
    const std::lock_guard lock(store.mutex);
    // This state wasn't saved, so a later Save() must try again.
    store.changed = true;
    throw;
  }
}

void Preferences::Reload() {
  Store& store = TheStore();
  const std::lock_guard lock(store.mutex);
  // Nothing is read yet: the next access loads the file and settles `refused` anew. Changes that
  // weren't saved are lost.
  store.values.reset();
  store.changed = false;
}

}  // namespace engine
