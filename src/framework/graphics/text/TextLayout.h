#pragma once

#include <map>
#include <string>
#include <string_view>

#include "framework/graphics/text/Font.h"
#include "framework/graphics/text/Pictograph.h"
#include "framework/graphics/text/TextFormat.h"

class Graphics;

/// Text with markup: tags in "<>" change colour, size and more within a text.
class TextLayout {
 public:
  /// Draws in the context's font and returns the width it took.
  static float Draw(Graphics& g, std::string_view text, float x, float y, int color, int anchor,
                    const TextFormat& format = {});
  /// The same in a box: a text that is too wide is drawn smaller, or broken when `lineSpace`, the pixels between lines,
  /// isn't 0. -1: any width.
  static float Draw(Graphics& g, std::string_view text, float x, float y, float width, float height, int color,
                    int lineSpace, int anchor, const TextFormat& format = {});
  static float StringWidthF(const Font& font, std::string_view text, const TextFormat& format = {});

  // Pictures that texts show by "<pic=" and the key
  /// An earlier one with that key changes.
  static Pictograph& AddPictograph(const std::string& key, Ref<Seb> seb, int frame, int wait, int x, int y, int margin,
                                   int scale, bool enableColor);
  /// Null when there is none.
  static Pictograph* GetPictograph(const std::string& key);
  static void RemovePictograph(const std::string& key) { pictographs_.erase(key); }
  static void ClearPictographs() { pictographs_.clear(); }

  static std::string RemoveColorTag(std::string_view text);
  /// After a change of language.
  static void ClearCache();

  // Off while the outline of a text is drawn, which has none for pictures
  static bool pictographVisible_, buttonVisible_;

 private:
  static std::map<std::string, Pictograph> pictographs_;
};
