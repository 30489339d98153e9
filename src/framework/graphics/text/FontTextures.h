#pragma once

#include <string>
#include <vector>

#include "base/Ref.h"
#include "engine/render/Font.h"
#include "framework/graphics/images/Image.h"

/// Cache of text textures; unused ones expire.
class FontTextures {
 public:
  struct Text {
    std::string text;
    int size = 0;  // pixels
    engine::FontStyle style = engine::FontStyle::Normal;
    int color = 0;    // opaque: a text that fades keeps its picture
    int outline = 0;  // pixels by which the strokes are wider on each side
    bool operator==(const Text&) const = default;
  };

  static Ref<Image> Get(const engine::Font& font, const Text& text);

 private:
  struct Entry {
    Text text;
    Ref<Image> image;
  };
  static std::vector<Entry> entries_;  // the last one used comes first
};
