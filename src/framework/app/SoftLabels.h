#pragma once

#include <array>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

/// The labels of the four soft keys. They are set for the next frame and shown from Update on.
class SoftLabels {
 public:
  using Label = std::optional<std::string>;
  static constexpr int SOFT_KEY_1 = 0, SOFT_KEY_2 = 1, SOFT_KEY_3 = 2, SOFT_KEY_4 = 3;

  SoftLabels();
  void Set(Label first, Label second, Label third = {}, Label fourth = {});
  void Set(int key, Label label);
  void Update();
  const Label& Get(int key) const { return shown_.at(static_cast<std::size_t>(key)); }

  // Texts, in any case, that mean "back" and "menu"
  void RegisterBack(std::string_view label);
  void UnregisterBack(std::string_view label);
  void RegisterMenu(std::string_view label);
  void UnregisterMenu(std::string_view label);
  /// The key bit of the soft key that shows such a text, 0 when none does.
  int ShownBackKey() const;
  int ShownMenuKey() const;

 private:
  std::array<Label, 4> pending_, shown_;
  std::vector<std::string> back_, menu_;
};
