#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "framework/graphics/text/Font.h"
#include "framework/graphics/text/Pictograph.h"
#include "framework/graphics/text/TextBlock.h"
#include "framework/graphics/text/TextFormat.h"
#include "framework/runtime/geometry/RectF.h"

class Graphics;

/// A marked-up text (Markup.h lists the tags), translated, laid out in a box and revealed like a typewriter's. A screen
/// keeps one for a message; all other texts go through the static Draw, which caches its layouts. UI thread only.
class TextLayout {
 public:
  /// As a width: no wrapping. As a height: no fitting.
  static constexpr float UNBOUNDED = -1;

  /// Shrinks to fit in every language but Japanese.
  TextLayout();
  /// `autoScale`: the font shrinks until the text fits the box. `localizeFontEnable`: translations are a little
  /// smaller.
  TextLayout(bool autoScale, bool localizeFontEnable);
  /// Back to a new layout with the same two switches.
  void Init() { *this = TextLayout(autoScale_, localizeFontEnable_); }
  void Dispose() { Init(); }

  // Settings; they take effect with the next SetText
  void SetSize(float width, float height);
  /// Cuts the box down to whole lines.
  void AdjustSize();
  void SetFont(const Font& font) { font_ = font; }
  void SetFontSize(int size) { font_.SetSize(size); }
  const Font& GetFont() const { return font_; }
  void SetColor(int color) { color_ = color; }
  int GetColor() const { return color_; }
  void SetLineSpace(int pixels) { lineSpace_ = pixels; }
  int GetLineSpace() const { return lineSpace_; }
  void SetAnchor(int anchor) { anchor_ = anchor; }
  int GetAnchor() const { return anchor_; }
  /// Off: lines break only where the text says so, and fitting goes by the width.
  void SetMultiLine(bool enable) { multiLine_ = enable; }
  /// A "、" or "。" that doesn't fit is dropped instead of starting the next line.
  void SetTextFormat(bool enable) { format_ = enable; }
  void SetLocalizeFontEnable(bool enable) { localizeFontEnable_ = enable; }
  /// Lines break as early as their number allows, so that the last one is no lonely word.
  void SetEvenLines(bool enable) { evenLines_ = enable; }
  /// Words of the ruby dictionary get their readings.
  void SetRubyEnable(bool enable) { rubyEnable_ = enable; }
  void SetGraphicsScale(float scaleRatio) { scaleRatio_ = scaleRatio; }
  /// Debug builds frame a text in red that had to shrink below this size; -1: below its font's.
  void SetTextCheckSize(int size);

  /// Lays the text out; nothing of it is revealed yet.
  void SetText(std::string_view text);
  /// Untranslated.
  const std::string& GetText() const { return text_; }

  // Measures
  int GetHeight() const;
  /// Of the widest line.
  int GetTextWidth() const;
  float GetTextWidthF() const { return textWidth_; }
  int GetLineHeight() const;
  int GetLineStep() const { return GetLineHeight() + lineSpace_; }
  /// After and before fitting; -1 without a text.
  int GetRenderingFontSize() const;
  int GetRenderingRequestFontSize() const { return textBlocks_.empty() ? -1 : requestFontSize_; }
  /// The box, which fitting may have made higher.
  int GetRenderingWidth() const;
  int GetRenderingHeight() const;
  float GetRenderingWidthF() const { return width_; }
  float GetRenderingHeightF() const { return height_; }
  /// Around all blocks; 0 wide and high without any.
  RectF GetBounds() const;
  const std::vector<TextBlock>& GetBlocks() const { return textBlocks_; }

  // The reveal, by the wall clock
  /// Thousandths of a character in 50 ms; half as fast again in languages of long words.
  void SetSpeed(int speed);
  int GetSpeed() const { return speed_; }
  /// Once an update. Each further call within a frame skips 50 ms.
  void Frame();
  void Flush();
  void Reset();
  bool IsEnd() const { return GetRevealed() >= length_; }
  /// Characters and icons that are shown.
  int GetRevealed() const { return pos_ / UNIT; }
  /// The bottom of the lowest line that the clock has reached.
  int GetNextHeight() const;
  /// From the start of the text to the end of what is revealed.
  int StringWidth() const;

  /// What is revealed, moved up by `scrollV` within the box.
  void Draw(Graphics& g, float x, float y, int scrollV = 0);

  // One-shot drawing in the context's font size. The result's x and width are those of the text within the layout.
  static RectF Draw(Graphics& g, std::string_view text, float x, float y, int color, int anchor, bool ruby = false);
  static RectF Draw(const TextFormat& format, Graphics& g, std::string_view text, float x, float y, int color,
                    int anchor, bool ruby = false);
  /// In a box. With a `lineSpace` of 1 or more the text wraps and shrinks to the height; else it shrinks to the width.
  static RectF Draw(Graphics& g, std::string_view text, float x, float y, float width, float height, int color,
                    int lineSpace, int anchor, bool ruby = false);
  static RectF Draw(const TextFormat& format, Graphics& g, std::string_view text, float x, float y, float width,
                    float height, int color, int lineSpace, int anchor, bool ruby = false);
  static int StringWidth(const Font& font, std::string_view text) { return StringWidth(TextFormat(), font, text); }
  static int StringWidth(const TextFormat& format, const Font& font, std::string_view text);
  static float StringWidthF(const Font& font, std::string_view text) { return StringWidthF(TextFormat(), font, text); }
  static float StringWidthF(const TextFormat& format, const Font& font, std::string_view text);
  /// Forgets the cached layouts and translations. From any thread.
  static void ClearCache();
  static void SetCacheSize(int size);

  // Texts
  /// Fills "<0>", "<1>" from the tab-separated `arguments`, then replaces the registered words.
  static std::string Replace(std::string_view text, std::string_view arguments = {});
  /// Replaced in every text before it is translated.
  static void SetReplaceWord(const std::string& from, const std::string& to);
  static std::string RemoveTag(std::string_view text);
  static std::string RemovePositionTag(std::string_view text);
  static std::string RemoveColorTag(std::string_view text);

  // Icons that texts show by "<pic=" and the key
  /// An earlier one with that key changes.
  static Pictograph& AddPictograph(const std::string& key, Ref<Seb> seb, int frame, int wait = 1, int x = 0, int y = 0,
                                   int margin = 0, int scale = 100, bool enableColor = false);
  /// Null when there is none.
  static Pictograph* GetPictograph(const std::string& key);
  static void RemovePictograph(const std::string& key);
  static void ClearPictographs();

  // The ruby dictionary. Of the words that match, the one added first wins.
  /// `ruby`: one reading for the word, or one for each character with "/" between them.
  static void AddRuby(std::string_view word, std::string_view ruby);
  /// Lines of "word|ruby".
  static void AddRuby(std::string_view source);
  static void ClearRuby();
  // Percent of the text's size
  static constexpr int GetRubyFontScale() { return 40; }
  static constexpr int GetEmphasisFontScale() { return 75; }

  // Switches of all drawing
  static void SetRenderRectVisible(bool visible) { renderRectVisible_ = visible; }
  static bool GetRenderRectVisible() { return renderRectVisible_; }
  static void SetPictographVisible(bool visible) { pictographVisible_ = visible; }
  static bool IsPictographVisible() { return pictographVisible_; }
  static void SetButtonVisible(bool visible) { buttonVisible_ = visible; }
  static bool IsButtonVisible() { return buttonVisible_; }
  /// For developers: every box is framed in green.
  static inline bool renderRectVisible_ = false;
  /// Off while the outline or shadow of a text is drawn; the items keep their room.
  static inline bool pictographVisible_ = true, buttonVisible_ = true;

 private:
  friend class Typesetter;
  static constexpr int UNIT = 1000;  // of pos_

  /// The base font as lines begin with it.
  Font GetLineFont(Font font) const;
  void LayOut();
  /// The least at which the text has as many lines as now. `typeset` returns false when it tears a word.
  float FindEvenLineWidth(const std::function<bool(float lineWidth)>& typeset);
  bool NeedsShrinking() const;
  bool Overflows() const;
  int GetPositionAt(std::int64_t elapsedMillis) const;
  void DrawFrames(Graphics& g, float x, float y) const;
  void DrawBlocks(Graphics& g, float x, float y, int scrollV) const;
  void Report(const Graphics& g, float x, float y, int scrollV) const;

  // Settings
  Font font_;
  int color_, lineSpace_, anchor_;
  float width_ = UNBOUNDED, height_ = UNBOUNDED;
  float scaleRatio_;
  bool autoScale_, localizeFontEnable_;
  bool multiLine_ = true, format_ = false, rubyEnable_ = false, evenLines_ = false;
  int textCheckSize_ = 0;

  // The text and its layout
  std::string text_;
  std::string shownText_;  // translated and without tags
  std::vector<TextBlock> textBlocks_;
  int length_ = 0;  // units to reveal
  float textWidth_ = 0;
  int requestFontSize_ = -1, fittedFontSize_ = -1;  // of the base font
  bool overArea_ = false;                           // drawing clips to the box

  // The reveal
  int pos_ = 0, speed_ = UNIT;
  std::int64_t beginTime_ = 0;  // 0: not started
  std::int64_t lastTime_ = 0;   // to notice a clock that is set back
  int timeOffset_ = 0;
  int lastAppFrame_ = -1;
  int draw_ = 0;
};
