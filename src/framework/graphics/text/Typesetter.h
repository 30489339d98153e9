#pragma once

#include <cstddef>
#include <string>
#include <string_view>
#include <vector>

#include "framework/graphics/text/Markup.h"
#include "framework/graphics/text/Ruby.h"
#include "framework/graphics/text/TextBlock.h"

class TextLayout;

/// One pass over a translated text: follows its tags, breaks its lines and places its blocks.
class Typesetter {
 public:
  /// Widths are sums of floats: what exceeds a box by less than this still fits.
  static constexpr float TOLERANCE = 0.01f;

  struct Result {
    std::vector<TextBlock> blocks;
    std::vector<Ruby::Inline> rubies;
    std::string plainText;
    float width = 0;  // of the widest line
    bool tearsWords = false;
  };

  /// In the box and with the settings of `layout`, but in `font` and with lines no longer than `lineWidth`.
  static Result Run(const TextLayout& layout, const Font& font, std::string text, float lineWidth);

 private:
  Typesetter(const TextLayout& layout, const Font& font, std::string text, float lineWidth);

  // Tags
  void Apply(const Markup::Tag& tag);
  void SetFontSize(const Markup::Tag& tag);
  void Align(std::string_view letters);
  void PlaceItem(const Markup::Tag& tag);

  // Characters
  void PlaceCharacter();
  /// Whether the character from `begin` to the position is a mark on the one before it.
  bool IsCombining(char32_t character, std::size_t begin) const;
  float GetAdvance(std::string_view character) const;
  void Append(std::size_t begin, bool isCombining);

  // Lines
  bool Exceeds(float advance) const;
  /// At the start of a word in word-wrap mode: whether it has to go to the next line. `itemWidth`: of an icon that the
  /// word begins with.
  bool WrapsWord(std::size_t begin, float itemWidth);
  float MeasureWord(std::size_t begin) const;
  void Advance(float width);
  void BreakLine();
  void PlaceLine();
  void SkipToNextPage();
  void Finish();

  const TextLayout& layout_;
  const Font font_;
  std::string text_;
  const float lineWidth_;
  const bool isJapaneseStyle_;
  const char32_t lastPlainCharacter_;  // none up to this one combines
  Result result_;

  std::size_t position_ = 0;
  char32_t previous_ = 0;         // the character before the position
  std::size_t clusterBegin_ = 0;  // the last character that is no combining mark
  TextBlock::Style style_;
  int horizontal_, vertical_;
  bool isRubyOpen_ = false, isPageBreakDue_ = false;

  bool needsBlock_ = true;
  std::size_t blockEnd_ = 0;  // behind the last character of the current block
  std::string measured_;      // the characters of that block that take room

  bool wrapsWords_;
  bool isWordStart_ = true, hasVisibleText_ = false;
  float penX_ = 0, lineY_ = 0;
  int lineHeight_;
  std::size_t lineBegin_ = 0;  // its first block
};
