/*
 * Holds the labels of the soft keys and finds the key whose label means "back" or "menu". New
 * labels wait in pending_ until Update copies them to shown_, where the search looks.
 */
#include "framework/app/input/SoftLabels.h"

#include <algorithm>

#include "framework/app/input/KeyBits.h"
#include "framework/runtime/text/StringEx.h"

// shown_ copies pending_, so pending_ must stay declared before it.
SoftLabels::SoftLabels() : pending_{"", "", std::nullopt, std::nullopt}, shown_(pending_) {
  for (const char* label : {"戻る", "Back", "中止", "Cancel", "ｷｬﾝｾﾙ"}) RegisterBack(label);
  for (const char* label : {"メニュー", "ﾒﾆｭｰ", "Menu"}) RegisterMenu(label);
}

void SoftLabels::Set(Label first, Label second, Label third, Label fourth) {
  pending_ = {std::move(first), std::move(second), std::move(third), std::move(fourth)};
}

// Shows at once, along with whatever else is pending. A key outside 0 to 3 throws.
void SoftLabels::Set(int key, Label label) {
  pending_.at(static_cast<std::size_t>(key)) = std::move(label);
  Update();
}

void SoftLabels::Register(Texts& texts, std::string_view label) {
  const std::string text = StringEx::ToLowerCase(label);
  if (std::ranges::count(texts, text) == 0) texts.push_back(text);
}

void SoftLabels::Unregister(Texts& texts, std::string_view label) { std::erase(texts, StringEx::ToLowerCase(label)); }

int SoftLabels::FindKey(const Texts& texts, int keys) const {
  // The order of the registered texts goes before that of the keys.
  for (const std::string& text : texts) {
    for (int key = 0; key < keys; ++key) {
      const Label& label = Get(key);
      if (label && StringEx::ToLowerCase(*label) == text) return KeyBits::KEY_SOFT1 << key;
    }
  }
  return -1;
}
