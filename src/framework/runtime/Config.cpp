/*
 * Gives every configuration key its storage and overlays a table of overrides on the defaults by
 * name. One key list is expanded twice, into definitions and into a map from name to pointer, so a
 * key added to the list can be overridden with no further edit. Create looks up each entry in the
 * map and assigns through the pointer, and its later steps read keys that the loop may just have
 * written.
 */
#include "framework/runtime/Config.h"

#include <algorithm>
#include <map>

#include "engine/device/Device.h"
#include "engine/system/Preferences.h"
#include "framework/runtime/text/StringUtil.h"
#include "framework/runtime/time/JCalendar.h"

#define CONFIG_KEY(Type, Name, Default) Type Config::Name{Default};
#include "framework/runtime/ConfigKeys.inc"
#undef CONFIG_KEY

int Config::drawImageCount_ = 0, Config::drawStringCount_ = 0, Config::drawShapeCount_ = 0;
int Config::drawImageArea_ = 0, Config::drawSourceImageArea_ = 0, Config::createImageArea_ = 0;
std::atomic<int> Config::checkCount_ = 0;

const std::array<std::string_view, 21> Config::SKIP_OVERRIDE_STATIC_FIELD_NAMES = {
    "DEBUG",        "PTW",           "COUNT_ENABLE",   "PRINT",         "USE_UNUSE_CHECK", "NUMPADCONTROL",
    "FENRO_EDITOR", "AD_UNIT_ID",    "DEBUG_CMD",      "DEBUG_SEND_SC", "DEBUG_CMD_DEV",   "SHOW_DEBUG",
    "SHOW_FPS",     "SHOW_MEM",      "MUTE_SE",        "FPS_UNLIMITED", "SHOW_GUIDEPOINT", "DEBUG_SLOW",
    "DEBUG_FAST",   "DEBUG_MONEYUP", "MU_VC_APPEND_JA"};

namespace {

using Key = std::variant<int*, bool*, std::atomic<bool>*, std::string*>;

// Built on the first call. A key's type must be one of the four pointers in Key, or the map does
// not compile.
const std::map<std::string_view, Key>& Keys() {
  static const std::map<std::string_view, Key> keys = {
#define CONFIG_KEY(Type, Name, Default) {#Name, &Config::Name},
#include "framework/runtime/ConfigKeys.inc"
#undef CONFIG_KEY
  };
  return keys;
}

bool BelongsToHost(std::string_view name) {
  return std::ranges::count(Config::SKIP_OVERRIDE_STATIC_FIELD_NAMES, name) > 0;
}

template <class T>
T ValueOf(const Config::Entry& entry) {
  // The type must match exactly: an int 1 for a bool key throws and is not converted.
  if (const T* const value = std::get_if<T>(&entry.value)) return *value;
  throw InvalidCastException("configuration key " + std::string(entry.name) + " has another type");
}

template <class T>
void Assign(T* key, const Config::Entry& entry) {
  *key = ValueOf<T>(entry);
}
// An entry holds a plain bool and no atomic, so atomic keys need this overload, which is preferred
// over the template.
void Assign(std::atomic<bool>* key, const Config::Entry& entry) { *key = ValueOf<bool>(entry); }

/// The editor behaves like the build that the developer names.
void EmulateBuild(const std::vector<Config::Entry>& overrides) {
  const std::map<std::string, int> languages = {{"mu", -1}, {"ja", 0}, {"en", 1}};
  const auto language = languages.find(engine::Preferences::GetString("BUILD_EMULATION"));
  // An unknown name leaves LANGUAGE as the table set it.
  if (language != languages.end()) Config::LANGUAGE = language->second;
  if (Config::BUILD_TIMESTAMP.empty()) Config::BUILD_TIMESTAMP = JCalendar().GetString("[YY]/[M]/[D] [HH]:[mm]");
  const auto type = std::ranges::find(overrides, "APPLI_TYPE", &Config::Entry::name);
  if (type != overrides.end()) Assign(&Config::APPLI_TYPE, *type);
}

}  // namespace

// An empty table returns at once, so the editor and DEBUG steps are skipped too. When a name
// occurs twice the later entry wins, and when an entry throws, those before it stay applied.
void Config::Create(const std::vector<Entry>& overrides, bool hosted) {
  if (overrides.empty()) return;
  for (const Entry& entry : overrides) {
    const auto key = Keys().find(entry.name);
    if (key == Keys().end() || (hosted && BelongsToHost(entry.name))) continue;
    if (entry.name == "APPLI_TYPE") continue;  // the kind of device is the build's own
    std::visit([&](auto* target) { Assign(target, entry); }, key->second);
  }
  // Must follow the loop, which may set FENRO_EDITOR, LANGUAGE and BUILD_TIMESTAMP. Only here is
  // APPLI_TYPE taken from the table.
  if (FENRO_EDITOR) EmulateBuild(overrides);
  if (!DEBUG) return;
  // Developers try every language.
  for (const auto& [name, key] : Keys()) {
    // Overrides even a false from the table. A key with this prefix that is not a plain bool would
    // make std::get throw.
    if (name.starts_with("LANG_")) *std::get<bool*>(key) = true;
  }
}

Config::Platforms Config::Platform() { return Platforms::Android; }

bool Config::IsConsole() {
  return Platform() == Platforms::NSwitch || Platform() == Platforms::PS4 || Platform() == Platforms::x86;
}

bool Config::IsPS4() { return Platform() == Platforms::PS4; }

std::string Config::GetPlatform() {
  static const std::string model = engine::Device::Get().Model();
  return model;
}

std::string Config::ConvertExtension(const std::string& file) {
  // Kinds 2 to 4 convert names; 0 and 1 keep them.
  if (APPLI_TYPE < APPLITYPE_ANDROID || APPLI_TYPE > APPLITYPE_STEAM) return file;
  return StringUtil::Replace(StringUtil::Replace(file, ".gif", ".png"), ".mld", ".ogg");
}
