#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "base/Array.h"
#include "base/Ref.h"
#include "engine/render/Geometry.h"

class Graphics;
class Image;

/// Decorated texts that were rendered beforehand, for each language, at twice their design size. UI thread only.
class GraphicsFont {
 public:
  /// How one such text looks.
  struct Data {
    Data();
    /// `file` loses its extension; `text` is translated.
    Data(const std::string& file, const std::string& text, int fontSize, int wideSize, Array<engine::Color> fontColors,
         Array<int> fontColorEasing, engine::Color shadowColor, Array<engine::Color> outlineColors);
    /// With ARGB colours.
    Data(const std::string& file, const std::string& text, int fontSize, int wideSize, const Array<int>& fontColors,
         Array<int> fontColorEasing, int shadowColor, const Array<int>& outlineColors);
    /// With colours as GetColor reads them, and "|" between them.
    Data(const std::string& file, const std::string& text, int fontSize, int wideSize, std::string_view fontColors,
         std::string_view fontColorEasing, std::string_view shadowColor, std::string_view outlineColors);

    /// Of all that decides the picture; it is stored beside it.
    int GetHashCode() const;
    void Dispose();

    std::string File, Text;
    int FontSize = 12;
    int WideSize = 0;                                  // pixels by which strokes are wider
    Array<engine::Color> FontColors = {{0, 0, 0, 1}};  // one: flat; two: a gradient; more: one for each half
    Array<int> FontColorEasing;
    Array<engine::Color> OutlineColors;  // outer, inner
    engine::Color ShadowColor{0, 0, 0, 0};
    Ref<Image> image_;
    std::string langCode_;
    int hashCode_ = 0;  // from the file; 0: none
  };

  /// False when there is no such picture. `widthMax` -1: any width.
  static bool Draw(Graphics& g, const std::string& file, float x, float y, int widthMax, int anchor);
  /// Null when there is no picture, or when its stored hash isn't `hashCode`; 0 takes any.
  static Ref<Data> Search(const std::string& file, int hashCode = 0);
  /// In the editor: queues the text for the generator, unless its picture is up to date.
  static void Create(const Ref<Data>& data, bool enforce);
  /// Of the current language, in the packaged data.
  static std::string GetFolder();

  /// "r,g,b" or "r,g,b,a", each 0 to 255; clear for an empty text.
  static engine::Color GetColor(std::string_view text);
  static Array<int> GetInts(std::string_view text);

  /// The generator's queue.
  static inline std::vector<Ref<Data>> taskList_;
  /// Brings the generator's screen to the top; defined with that screen.
  static std::function<void()> showGenerator_;

 private:
  static void Forget(const std::string& file);

  static std::map<std::string, Ref<Data>> renderData_;
};
