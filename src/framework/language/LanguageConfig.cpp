/*
 * Parses the language list of a build and answers with the settings of a single code. Load goes
 * through the text line by line; section headers decide whether the values below them are read,
 * and each "code" line starts an entry that the following lines fill. Afterwards the position in
 * the file is added to the priorities. GetLanguageSettings then looks up a code and fills what is
 * unset from the global flag and the build's defaults, so a useful answer needs enable_ to be set
 * and Load to be finished first.
 */
#include "framework/language/LanguageConfig.h"

#include <algorithm>
#include <set>

#include "framework/language/Language.h"
#include "framework/language/LanguageText.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/text/StringEx.h"
#include "framework/runtime/text/StringUtil.h"

namespace {

/// Leaves room for the place in the file, which decides between equal priorities.
constexpr int PRIORITY_STEP = 100;
// On the same scale as the file's priorities: "priority = 2" becomes at least 201 and so ranks
// above the default of the current language.
constexpr int OWN_LANGUAGE_PRIORITY = 200, OTHER_BUILT_IN_PRIORITY = 100;

std::string TrimmedLower(std::string_view text) { return StringEx::ToLowerCase(StringUtil::Trim(text)); }

std::string_view BuildKind() {
  if (Config::LANGUAGE == Language::JAPANESE) return "ja";
  return Config::LANGUAGE == Language::ENGLISH ? "en" : "mu";
}

/// For a line that is the header of a section of this name: the kind of build that it names, empty for all.
std::optional<std::string> FindSectionHeader(std::string_view line, std::string_view name) {
  std::string compact = StringEx::ToLowerCase(line);
  std::erase_if(compact, [](char c) { return c == ' ' || c == '\t'; });
  // Without the opening part begin is npos, and the search for "]" from there fails as well, so
  // one test covers both.
  const std::size_t begin = compact.find("[" + std::string(name)), end = compact.find(']', begin);
  if (end == compact.npos) return std::nullopt;
  const std::string rest = compact.substr(begin + 1 + name.size(), end - begin - 1 - name.size());
  // "[Language Settings.mu]" leaves ".mu", which gives "mu". With another kind, such as ".fr", the
  // line is no header and is handled like a value.
  if (rest.size() <= 1) return "";
  const std::string kind = rest.substr(rest.size() - 2);
  if (rest.size() > 3 || (kind != "ja" && kind != "en" && kind != "mu")) return std::nullopt;
  return kind;
}

std::optional<int> TryReadInt(std::string_view value) { return value.empty() ? -1 : lang::TryParseInt(value); }

std::optional<int> TryReadFlag(std::string_view value) {
  if (value.empty()) return LanguageConfig::Empty;
  int flags = 0;
  for (const std::string& name : StringUtil::Split(StringEx::ToLowerCase(value), "|", true)) {
    if (name == "switch") {
      flags |= LanguageConfig::Switch;
    } else if (name == "create") {
      flags |= LanguageConfig::Create;
    } else if (name == "disable") {
      flags |= LanguageConfig::Disable;
    } else {
      return std::nullopt;
    }
  }
  return flags;
}

}  // namespace

void LanguageConfig::Load(std::span<const std::uint8_t> content) {
  settings_.clear();
  flag_ = Empty;
  Section section = Section::Skipped;
  std::set<Section> opened;
  const auto open = [&](Section next, const std::string& kind) {
    // A general section is read only if none of its name has been read yet, while one for this
    // kind of build is read regardless. So in a "ja" build a general section after the ".ja" one
    // is skipped, but in the opposite order both are read. Skipped sections don't count as opened.
    const bool isRead = kind.empty() ? !opened.contains(next) : kind == BuildKind();
    section = isRead ? next : Section::Skipped;
    opened.insert(section);
  };

  int number = 0;
  for (const std::string& piece : StringUtil::Split(StringUtil::GetString(content), "\n", false, true, false)) {
    // Counted before comments are skipped, so that the message of the exception gives the place in
    // the file.
    ++number;
    const std::string_view line = StringUtil::Trim(piece);
    if (line.empty() || line.starts_with(';')) continue;
    if (FindSectionHeader(line, "config")) {
      section = Section::Config;
    } else if (const auto globalKind = FindSectionHeader(line, "globalsettings")) {
      open(Section::Global, *globalKind);
    } else if (const auto languageKind = FindSectionHeader(line, "languagesettings")) {
      open(Section::Language, *languageKind);
    } else if (section != Section::Skipped && !ReadValue(section, line)) {
      throw FormatException("Failed to load language setting.\r\n" + std::to_string(number) + ":" +
                            StringUtil::Replace(line, "\t", " "));
    }
  }
  // Earlier entries get more, which settles ties: three languages with priorities 1, 1 and 2 end
  // at 103, 102 and 201. Without priorities they start at -1 and end at 2, 1 and 0.
  int bonus = static_cast<int>(settings_.size());
  for (Settings& settings : settings_) settings.priority_ += bonus--;
}

bool LanguageConfig::ReadValue(Section section, std::string_view line) {
  const std::size_t equals = line.find('=');
  if (equals == line.npos || equals == 0) return false;
  const std::string key = TrimmedLower(line.substr(0, equals));
  const std::string_view value = StringUtil::Trim(line.substr(equals + 1));
  const auto store = [](int& target, std::optional<int> read) {
    target = read.value_or(target);
    return read.has_value();
  };
  // Unknown keys are accepted and ignored; a known key with an unreadable value makes the line
  // faulty and leaves the old value.
  if (section == Section::Config) return key != "version" || store(version_, TryReadInt(value));
  if (section == Section::Global) return key != "flag" || store(flag_, TryReadFlag(value));
  return ReadLanguageValue(key, value);
}

bool LanguageConfig::ReadLanguageValue(const std::string& key, std::string_view value) {
  if (key == "code") {
    std::string code(value);
    const bool isDisabled = std::erase(code, '!') > 0;
    settings_.push_back({.code_ = TrimmedLower(code), .flag_ = isDisabled ? Disable : Empty});
    return true;
  }
  if (key != "priority" && key != "flag") return true;
  const std::optional<int> read = key == "flag" ? TryReadFlag(value) : TryReadInt(value);
  // A priority or flag belongs to the last "code" line, so it is faulty before the first one.
  if (!read || settings_.empty()) return false;
  Settings& latest = settings_.back();
  if (key == "flag") {
    // Empty has all the lower bits set, so combining with it would lose the new flags; it is
    // replaced instead. After "!fr", "flag = switch" gives 4 | 1 = 5, still disabled.
    latest.flag_ = latest.flag_ == Empty ? *read : latest.flag_ | *read;
  } else {
    latest.priority_ = *read * PRIORITY_STEP;
  }
  return true;
}

LanguageConfig::Settings LanguageConfig::GetLanguageSettings(const std::string& code) const {
  const std::string key = TrimmedLower(code), base = lang::BaseOf(key);
  Settings settings{key};
  // The full code comes second so that its entry replaces that of the base as a whole; nothing is
  // merged. Among entries with equal codes the last one wins.
  for (const std::string& wanted : {base, key}) {
    for (const Settings& listed : settings_) {
      if (listed.code_ == wanted) settings = listed;
    }
  }
  const Settings defaults = GetDefaults(base);
  if (settings.priority_ == -1) settings.priority_ = defaults.priority_;
  // Empty must not get out, since Check would find Switch, Create and Disable all set in it.
  if (settings.flag_ == Empty) settings.flag_ = flag_ == Empty ? defaults.flag_ : flag_;
  return settings;
}

LanguageConfig::Settings LanguageConfig::GetDefaults(const std::string& base) const {
  const auto make = [&](int priority, int flag) { return Settings{base, priority, flag}; };
  // A build that has no fixed language but lacks English counts as Japanese.
  const int build = Config::LANGUAGE == -1 && !Config::LANG_EN_ENABLE ? Language::JAPANESE : Config::LANGUAGE;
  if (build < -1 || build > Language::ENGLISH) return make(0, 0);

  const bool isOwn = base == ((build == -1 ? Language::Get() : build) == Language::JAPANESE ? "ja" : "en");
  const bool isAlone = !enable_ || build == Language::JAPANESE;
  if (isAlone && !isOwn) return make(0, Disable);
  // The only language offers no switching, hence no flags.
  if (isAlone) return make(enable_ || build == -1 ? OWN_LANGUAGE_PRIORITY : 0, 0);
  if (isOwn) return make(OWN_LANGUAGE_PRIORITY, Switch | Create);
  // With "language.dat" and no fixed language, a game running in Japanese gives "ja" 200, "en" 100
  // and "fr" 0.
  return make(base == "ja" || base == "en" ? OTHER_BUILT_IN_PRIORITY : 0, Switch | Create);
}
