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

  SoftLabels();
  void Set(Label first, Label second, Label third = {}, Label fourth = {});
  void Set(int key, Label label);
  void Update() { shown_ = pending_; }
  const Label& Get(int key) const { return shown_.at(static_cast<std::size_t>(key)); }

  // Texts, in any case, that mean "back" and "menu"
  void RegisterBack(std::string_view label) { Register(back_, label); }
  void UnregisterBack(std::string_view label) { Unregister(back_, label); }
  void RegisterMenu(std::string_view label) { Register(menu_, label); }
  void UnregisterMenu(std::string_view label) { Unregister(menu_, label); }
  /// The key bit of the soft key that shows such a text, -1 when none does. Only the first `keys` soft keys count.
  int ShownBackKey(int keys = 2) const { return FindKey(back_, keys); }
  int ShownMenuKey(int keys = 2) const { return FindKey(menu_, keys); }

 private:
  using Texts = std::vector<std::string>;
  static void Register(Texts& texts, std::string_view label);
  static void Unregister(Texts& texts, std::string_view label);
  int FindKey(const Texts& texts, int keys) const;

  std::array<Label, 4> pending_, shown_;
  Texts back_, menu_;
};
