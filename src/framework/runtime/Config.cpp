#include "framework/runtime/Config.h"

#include <algorithm>
#include <array>
#include <map>
#include <mutex>

#include "engine/Device.h"

#define CONFIG_KEY(Type, Name, Default) Type Config::Name{Default};
#include "framework/runtime/ConfigKeys.inc"
#undef CONFIG_KEY

int Config::drawImageCount_ = 0, Config::drawStringCount_ = 0, Config::drawShapeCount_ = 0;
int Config::drawImageArea_ = 0, Config::drawSourceImageArea_ = 0, Config::createImageArea_ = 0;
std::atomic<int> Config::checkCount_ = 0;

namespace {

using Key = std::variant<int*, bool*, std::atomic<bool>*, std::string*>;

const std::map<std::string_view, Key>& Keys() {
  static const std::map<std::string_view, Key> keys = {
#define CONFIG_KEY(Type, Name, Default) {#Name, &Config::Name},
#include "framework/runtime/ConfigKeys.inc"
#undef CONFIG_KEY
  };
  return keys;
}

/// What a hosted game may not change.
constexpr std::array<std::string_view, 21> SKIP_OVERRIDE_STATIC_FIELD_NAMES = {
    "DEBUG",        "PTW",           "COUNT_ENABLE",   "PRINT",         "USE_UNUSE_CHECK", "NUMPADCONTROL",
    "FENRO_EDITOR", "AD_UNIT_ID",    "DEBUG_CMD",      "DEBUG_SEND_SC", "DEBUG_CMD_DEV",   "SHOW_DEBUG",
    "SHOW_FPS",     "SHOW_MEM",      "MUTE_SE",        "FPS_UNLIMITED", "SHOW_GUIDEPOINT", "DEBUG_SLOW",
    "DEBUG_FAST",   "DEBUG_MONEYUP", "MU_VC_APPEND_JA"};

bool BelongsToHost(std::string_view name) { return std::ranges::count(SKIP_OVERRIDE_STATIC_FIELD_NAMES, name) > 0; }

void Assign(std::string_view name, const Key& key, const Config::Value& value) {
  const bool assigned = std::visit(
      [](auto* target, const auto& source) {
        if constexpr (requires { *target = source; } &&
                      (std::is_same_v<std::decay_t<decltype(source)>, std::string> ==
                       std::is_same_v<std::decay_t<decltype(*target)>,
                                      std::string>)&&(std::is_same_v<std::decay_t<decltype(source)>, int> ==
                                                      std::is_same_v<decltype(target), int*>)) {
          *target = source;
          return true;
        }
        return false;
      },
      key, value);
  if (!assigned) throw InvalidCastException("configuration key " + std::string(name) + " has another type");
}

void ReplaceAll(std::string& text, std::string_view from, std::string_view to) {
  for (std::size_t at = text.find(from); at != std::string::npos; at = text.find(from, at + to.size())) {
    text.replace(at, from.size(), to);
  }
}

}  // namespace

void Config::Create(const std::vector<Entry>& overrides, bool hosted) {
  for (const Entry& entry : overrides) {
    const auto key = Keys().find(entry.name);
    if (key == Keys().end() || (hosted && BelongsToHost(entry.name))) continue;
    // The kind of device is the build's own, except in the editor, which emulates others.
    if (entry.name == "APPLI_TYPE") continue;
    Assign(entry.name, key->second, entry.value);
  }
  for (const Entry& entry : overrides) {
    if (FENRO_EDITOR && entry.name == "APPLI_TYPE") Assign(entry.name, &APPLI_TYPE, entry.value);
  }
  // Developers try every language.
  for (const auto& [name, key] : Keys()) {
    if (DEBUG && name.starts_with("LANG_")) Assign(name, key, true);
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
  if (APPLI_TYPE < APPLITYPE_ANDROID || APPLI_TYPE > APPLITYPE_STEAM) return file;
  std::string converted = file;
  ReplaceAll(converted, ".gif", ".png");
  ReplaceAll(converted, ".mld", ".ogg");
  return converted;
}
