#pragma once

#include <cstddef>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "framework/graphics/text/TextLayout.h"

/// The layouts of one-shot texts. It grows only while more texts are in use within two frames than it has slots.
class LayoutCache {
 public:
  static constexpr int DEFAULT_CACHE_SIZE = 20;

  /// All that decides a layout, besides its text.
  struct Key {
    float width, height;
    int color, lineSpace, anchor, fontSize;
    bool ruby;
    float scaleRatio;    // of the context
    float displayRatio;  // at which fonts measure
    bool operator==(const Key&) const = default;
  };

  explicit LayoutCache(int size = DEFAULT_CACHE_SIZE);
  /// Null when there is none.
  TextLayout* Search(std::string_view text, const Key& key, int frame);
  /// The result lives at least until the frame after the next, or Clear.
  TextLayout& Add(std::string_view text, const Key& key, int frame, TextLayout layout);
  void Clear();
  int Size() const { return static_cast<int>(slots_.size()); }

 private:
  struct Slot {
    std::size_t hash = 0;
    std::string text;
    Key key{};
    int lastAccess = 0;
    std::unique_ptr<TextLayout> layout;  // null: empty
  };

  Slot& FindRoom(int frame);

  std::vector<Slot> slots_;
};
