#pragma once

#include <array>
#include <atomic>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "base/Array.h"

/// The switches, names and addresses of a build, by key. Defaults are a developer's; at start the game overlays its own
/// table. Written on the UI thread before workers start; the few that change later are atomic.
class Config {
 public:
  // Values of APPLI_TYPE, the kind of device. This program is an APPLITYPE_ANDROID for good: that decides which fields
  // of a save are read, and the addresses of the service. Branches for other kinds run only in tests.
  static constexpr int APPLITYPE_DOCOMO = 0, APPLITYPE_SOFTBANK = 1, APPLITYPE_ANDROID = 2, APPLITYPE_IPHONE = 3,
                       APPLITYPE_STEAM = 4;
  // Values of BUILD_TYPE
  static constexpr int BUILDTYPE_NORMAL = 0, BUILDTYPE_AMAZON = 1, BUILDTYPE_AU = 2, BUILDTYPE_SUGO = 3,
                       BUILDTYPE_HATCH = 4, BUILDTYPE_ARCADE = 5;
  // Values of SAFEAREA_TYPE_BOTTOM
  static constexpr int SAFEAREA_B_NONE = 0, SAFEAREA_B_PORTRAIT = 1, SAFEAREA_B_LANDSCAPE = 2, SAFEAREA_B_ALL = 3;
  // Values of RATING_CERTIFICATION
  static constexpr int RATINGCERT_CERO = 0, RATINGCERT_IARC = 1, RATINGCERT_PS4_UNION = 2;

  enum class Platforms { Android, iOS, NSwitch, PS4, x86 };

#define CONFIG_KEY(Type, Name, Default) static Type Name;
#include "framework/runtime/ConfigKeys.inc"
#undef CONFIG_KEY

  /// The keys that a hosted game may not change.
  static const std::array<std::string_view, 21> SKIP_OVERRIDE_STATIC_FIELD_NAMES;

  using Value = std::variant<int, bool, std::string>;
  struct Entry {
    std::string_view name;
    Value value;
  };

  /// Overlays the game's table on the defaults. Names that are no key are the game's own and ignored; a value of
  /// another type throws. While a hosted game is booted, `hosted`, keys that belong to the host keep their values.
  static void Create(const std::vector<Entry>& overrides, bool hosted = false);
  /// Called by the game when its table is in place: builds the addresses of sites and services from the hosts, the
  /// product and the kind of build.
  static void Init(const std::string& sourceUrl);

  static Platforms Platform();
  static bool IsConsole();
  static bool IsPS4();
  static bool IsXbox() { return false; }
  static bool IsXboxConsole() { return false; }
  static bool IsXboxDesktop() { return false; }
  /// An editor run on any kind of Unix.
  static bool IsMacEditor() { return FENRO_EDITOR; }
  static bool CheckVRAM() { return false; }
  /// The device's model.
  static std::string GetPlatform();
  /// Packaged pictures and sounds lie in other formats than the texts of the game name them.
  static std::string ConvertExtension(const std::string& file);

  // What the current frame drew, for the debug overlay.
  static int drawImageCount_, drawStringCount_, drawShapeCount_;
  static int drawImageArea_, drawSourceImageArea_, createImageArea_;
  /// Counts drawn frames: pictures are stamped with it to know when they were last used.
  static std::atomic<int> checkCount_;
};
