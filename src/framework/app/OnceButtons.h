#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

class FormBase;

/// Signs of pad buttons that a player sees once in the life of the game.
class OnceButtons {
 public:
  /// Whether the sign of this name is to be drawn on the current screen now.
  static bool Show(int button, const std::string& key);
  /// In each drawing, before the screens: signs that were seen go for good.
  static void Update();
  /// All are shown again.
  static void Reset();

 private:
  static constexpr int NEVER = -1;
  struct Sign {
    int button = 0;
    std::string key;  // with the screen's name in front
    bool visible = true;
    std::weak_ptr<FormBase> form;  // on which it was drawn in this run
    int lastDrawFrame = NEVER;
  };
  static std::vector<Sign>& Signs();
  static std::vector<Sign> Load();
  static void Save();
  static bool WasSeen(const Sign& sign);

  static constexpr const char* ONCEBUTTON_PREF_KEY = "@ONCE_BUTTONS2";
  static inline std::optional<std::vector<Sign>> signs_;  // read at the first use
};
