/*
 * Turns a text with tags into positioned blocks in a single walk over its characters. Run
 * alternates between Apply, which changes the style or places an icon or button, and
 * PlaceCharacter, which adds to the current block or opens a new one when needsBlock_ is set. The
 * pen penX_ moves along the line until BreakLine gives the line's blocks their x and y, which mean
 * nothing before that. Finish places the last line and only then shifts the blocks vertically,
 * because the alignment needs the total height.
 */
#include "framework/graphics/text/Typesetter.h"

#include <algorithm>
#include <optional>
#include <span>
#include <utility>

#include "base/Numbers.h"
#include "base/Text.h"
#include "framework/graphics/Graphics.h"
#include "framework/graphics/text/TextLayout.h"
#include "framework/language/Language.h"
#include "framework/runtime/text/StringEx.h"
#include "framework/runtime/text/StringUtil.h"

using Markup::Kind;

namespace {

// Limits on what a tag can ask for
constexpr int LARGEST_TAG_SIZE = 256, LONGEST_BLINK = 1'000'000;
constexpr int BUTTON_MARGIN = 2;

Pictograph::Options ReadIconOptions(Array<std::string> fields) {
  fields.resize(5);
  const auto number = [&](int index) {
    return fields[index].empty() ? std::nullopt : std::optional(Markup::ReadNumber(fields[index]));
  };
  return {fields[1] == "∞" ? Pictograph::ALL_FRAMES : number(1), number(2), number(3), number(4)};
}

// Serves both PlaceItem and MeasureWord, so that an icon is measured ahead with the width it later
// gets. A button in a font 20 high is 22 wide.
TextBlock MakeItem(const Markup::Tag& tag, const TextBlock::Style& style) {
  const Array<std::string> fields = Markup::Fields(tag.value, ',');
  TextBlock item;
  item.style = style;
  if (tag.kind == Kind::Button) {
    item.kind = TextBlock::Kind::Button;
    item.buttonFrame = Markup::ReadNumber(fields[0]);
    item.buttonLayer = fields.Length() > 1 ? Markup::ReadNumber(fields[1]) : 0;
    item.width = static_cast<float>(style.font.GetHeight() + BUTTON_MARGIN);
    return item;
  }
  item.kind = TextBlock::Kind::Icon;
  item.text = fields[0];
  item.icon = ReadIconOptions(fields);
  if (const Pictograph* icon = TextLayout::GetPictograph(item.text)) item.width = icon->GetWidth(style.font, item.icon);
  return item;
}

/// Where a part begins in a box, or beside the origin when there is no box.
float AlignedStart(float box, float part, bool isCentred, bool isAtEnd) {
  // With a box of 100 and a part of 40 this gives 30 centred, 60 at the end and 0 at the start.
  // Without a box the values are -20, -40 and 0.
  const float room = (box == TextLayout::UNBOUNDED ? 0 : box) - part;
  return isCentred ? room / 2 : isAtEnd ? room : 0;
}

}  // namespace

// Members are initialised in the order of their declaration, so text_ and isJapaneseStyle_ have to
// stay declared ahead of wrapsWords_. A text without a space isn't wrapped by words.
Typesetter::Typesetter(const TextLayout& layout, const Font& font, std::string text, float lineWidth)
    : layout_(layout),
      font_(font),
      text_(StringUtil::Replace(text, "<br>", "\n")),
      lineWidth_(lineWidth),
      isJapaneseStyle_(Language::IsJapaneseStyleTextLayout()),
      lastPlainCharacter_(Language::GetLanguageCode() == "hi" ? 128 : 255),
      style_{.font = font, .color = layout.color_},
      horizontal_(layout.anchor_),
      vertical_(layout.anchor_),
      wrapsWords_(!isJapaneseStyle_ && layout.multiLine_ && text_.find(' ') != text_.npos),
      lineHeight_(font.GetHeight()) {}

Typesetter::Result Typesetter::Run(const TextLayout& layout, const Font& font, std::string text, float lineWidth) {
  Typesetter setter(layout, font, std::move(text), lineWidth);
  while (setter.position_ < setter.text_.size()) {
    const Markup::Tag tag = Markup::TagAt(setter.text_, setter.position_);
    if (tag.kind == Kind::None) {
      setter.PlaceCharacter();
    } else {
      setter.position_ += tag.length;
      setter.Apply(tag);
      // Set after Apply, because a particle is chosen by the character before its tag. Since '>'
      // is a plain character, IsCombining never joins what follows a tag to what stands before it.
      setter.previous_ = '>';
    }
  }
  setter.Finish();
  return std::move(setter.result_);
}

// Tags

void Typesetter::Apply(const Markup::Tag& tag) {
  const int number = Markup::ReadNumber(tag.value);
  switch (tag.kind) {
    case Kind::None:
    case Kind::TooLong:
      return;
    case Kind::Picture:
    case Kind::Button:
      PlaceItem(tag);
      break;
    case Kind::Color:
      style_.color = tag.isEnd ? layout_.color_ : Markup::ReadColor(tag.value);
      break;
    case Kind::Size:
      SetFontSize(tag);
      break;
    case Kind::Style:
      style_.font.SetStyle(tag.isEnd ? font_.GetStyle() : std::clamp(number, Font::STYLE_PLAIN, Font::STYLE_ITALIC));
      break;
    case Kind::Blink:
      style_.blink = std::clamp(number, 0, LONGEST_BLINK);
      break;
    case Kind::Border:
      style_.isBold = !tag.isEnd;
      if (!tag.isEnd) style_.borderColor = Markup::ReadColor(tag.value);
      break;
    case Kind::Emphasis:
      style_.isEmphasis = !tag.isEnd;
      break;
    case Kind::Ruby:
      isRubyOpen_ = !tag.isEnd;
      if (isRubyOpen_) result_.rubies.push_back({.ruby = Ruby({}, tag.value)});
      break;
    case Kind::Position:
      Align(tag.value);
      break;
    case Kind::PageBreak:
      isPageBreakDue_ = true;
      break;
    case Kind::Particle:
      text_.insert(position_, Markup::KoreanParticle(number, previous_));
      break;
  }
  needsBlock_ = true;
}

void Typesetter::SetFontSize(const Markup::Tag& tag) {
  if (tag.isEnd) {
    style_.font.SetSize(font_.GetSize(), font_.UsePreset());
  } else {
    style_.font.SetSize(std::clamp(Markup::ReadNumber(tag.value), 0, LARGEST_TAG_SIZE));
  }
  lineHeight_ = std::max(lineHeight_, style_.font.GetHeight());
}

// When letters contradict each other the one checked last wins: "lr" aligns right. A line takes
// the horizontal setting in force when it ends, the whole text the last vertical one.
void Typesetter::Align(std::string_view letters) {
  const auto has = [letters](char letter) { return letters.find(letter) != letters.npos; };
  if (has('l')) horizontal_ = Graphics::ANCHOR_LEFT;
  if (has('c')) horizontal_ = Graphics::ANCHOR_CENTER;
  if (has('r')) horizontal_ = Graphics::ANCHOR_RIGHT;
  if (has('t')) vertical_ = Graphics::ANCHOR_TOP;
  if (has('m')) vertical_ = Graphics::ANCHOR_MIDDLE;
  if (has('b')) vertical_ = Graphics::ANCHOR_BOTTOM;
  lineY_ = 0;
}

void Typesetter::PlaceItem(const Markup::Tag& tag) {
  TextBlock item = MakeItem(tag, style_);
  // The position is already behind the tag, so the rest of the word is measured from there and the
  // item's own width is added.
  const bool wraps = WrapsWord(position_, item.width);
  if (wraps || Exceeds(item.width)) BreakLine();
  Advance(item.width);
  result_.blocks.push_back(std::move(item));
}

// Characters

void Typesetter::PlaceCharacter() {
  const std::size_t begin = position_;
  const char32_t character = NextCharacter(text_, position_);
  const std::string_view spelling = std::string_view(text_).substr(begin, position_ - begin);
  const bool isCombining = IsCombining(character, begin), isSpace = character == ' ';
  // Must follow IsCombining, which compares with the character before, and precede Append, which
  // hands this one to the ruby.
  previous_ = character;
  if (character == '\r') return;
  result_.plainText += spelling;
  if (isCombining) return Append(begin, true);
  clusterBegin_ = begin;
  if (character == '\n') {
    isWordStart_ = false;
    return BreakLine();
  }

  const float advance = GetAdvance(spelling);
  const bool wraps = !isSpace && WrapsWord(begin, 0), exceeds = Exceeds(advance);
  // An ideographic comma or full stop that no longer fits causes no break when format_ is set;
  // plainText has it already.
  if (exceeds && layout_.format_ && (character == U'、' || character == U'。')) return;
  if (wraps || exceeds) BreakLine();
  result_.tearsWords |= exceeds && !wraps && !isSpace;
  const bool endsWord = isSpace && !isJapaneseStyle_;
  // Outside Japanese style, a space that would overflow ends its line and isn't carried to the
  // next one. A character without width isn't added now but picked up by the next Append to the
  // same block.
  if (advance > 0 && !(endsWord && exceeds)) Append(begin, false);
  isWordStart_ |= endsWord;
  hasVisibleText_ |= !isSpace;
}

bool Typesetter::IsCombining(char32_t character, std::size_t begin) const {
  if (character <= lastPlainCharacter_ || previous_ <= lastPlainCharacter_) return false;
  const std::string_view cluster = std::string_view(text_).substr(clusterBegin_, position_ - clusterBegin_);
  return style_.font.MeasureWidth(cluster) == style_.font.MeasureWidth(cluster.substr(0, begin - clusterBegin_));
}

/// Measured together with the block's text, so that kerning counts.
float Typesetter::GetAdvance(std::string_view character) const {
  if (needsBlock_) return style_.font.MeasureWidth(character);
  // The block's width is that of measured_, so the difference is the room this character adds:
  // with "A" at 10 and "AV" at 18 the V advances by 8.
  return style_.font.MeasureWidth(measured_ + std::string(character)) - result_.blocks.back().width;
}

void Typesetter::Append(std::size_t begin, bool isCombining) {
  const std::string_view character = std::string_view(text_).substr(begin, position_ - begin);
  // Has to come before needsBlock_ is cleared, since GetAdvance would otherwise measure against
  // the previous block or none at all.
  const float advance = isCombining ? 0 : GetAdvance(character);
  if (std::exchange(needsBlock_, false)) {
    result_.blocks.emplace_back().style = style_;
    measured_.clear();
    blockEnd_ = begin;
  }
  TextBlock& block = result_.blocks.back();
  // What took no room since the block's last character is shown all the same.
  for (std::size_t skipped = blockEnd_; skipped < begin; ++skipped) {
    if (text_[skipped] != '\r') block.text += text_[skipped];
  }
  if (isRubyOpen_ && !isCombining) {
    isRubyOpen_ = result_.rubies.back().Add(previous_, result_.blocks.size() - 1, block.text.size());
  }
  block.text += character;
  blockEnd_ = position_;
  if (!isCombining) measured_ += character;
  block.width += advance;
  Advance(advance);
}

// Lines

bool Typesetter::Exceeds(float advance) const {
  const bool wraps = layout_.multiLine_ && lineWidth_ != TextLayout::UNBOUNDED;
  // The first thing on a line never exceeds, so a character or icon wider than the line is placed
  // there instead of leaving an empty line before it.
  return wraps && penX_ > 0 && penX_ + advance > lineWidth_ + TOLERANCE;
}

bool Typesetter::WrapsWord(std::size_t begin, float itemWidth) {
  // The exchange uses up the word start, so a word is tested just once, at its first character or
  // icon. At pen 70 in a line of 100, a word of 40 has to wrap.
  if (!wrapsWords_ || !std::exchange(isWordStart_, false) || lineWidth_ == TextLayout::UNBOUNDED) return false;
  if (penX_ + itemWidth + MeasureWord(begin) <= lineWidth_ + TOLERANCE) return false;
  // A text whose very first word is too long breaks at any character.
  if (!hasVisibleText_) wrapsWords_ = false;
  return hasVisibleText_ && penX_ > 0;
}

/// Up to the next space, with the icons that stand in it.
float Typesetter::MeasureWord(std::size_t begin) const {
  float width = 0;
  for (std::size_t position = begin; position < text_.size() && text_[position] != ' ' && text_[position] != '\n';) {
    const std::size_t first = position;
    if (const Markup::Tag tag = Markup::TagAt(text_, position); tag.kind != Kind::None) {
      if (tag.kind == Kind::Picture || tag.kind == Kind::Button) width += MakeItem(tag, style_).width;
      position += tag.length;
    } else {
      NextCharacter(text_, position);
      width += style_.font.MeasureWidth(std::string_view(text_).substr(first, position - first));
    }
  }
  return width;
}

void Typesetter::Advance(float width) {
  penX_ += width;
  result_.width = std::max(result_.width, penX_);
}

void Typesetter::BreakLine() {
  // Comes first, since it needs the pen, height and first block of the old line, which are reset
  // below. A page break tag acts only here, at the next line end, and as a plain line break when
  // autoScale_ is set.
  PlaceLine();
  if (std::exchange(isPageBreakDue_, false) && !layout_.autoScale_) {
    SkipToNextPage();
  } else {
    lineY_ += static_cast<float>(lineHeight_ + layout_.lineSpace_);
  }
  penX_ = 0;
  lineBegin_ = result_.blocks.size();
  needsBlock_ = true;
  lineHeight_ = style_.font.GetHeight();
}

void Typesetter::PlaceLine() {
  float x =
      AlignedStart(layout_.width_, penX_, horizontal_ & Graphics::ANCHOR_CENTER, horizontal_ & Graphics::ANCHOR_RIGHT);
  for (TextBlock& block : std::span(result_.blocks).subspan(lineBegin_)) {
    block.x = x;
    block.y = lineY_ + static_cast<float>((lineHeight_ - block.style.font.GetHeight()) / 2);
    x += block.width;
  }
}

/// The line of the page break itself takes no room.
void Typesetter::SkipToNextPage() {
  const auto step = static_cast<float>(lineHeight_ + layout_.lineSpace_);
  if (step <= 0) return;
  const int linesPerPage = std::max(ToInt((layout_.height_ + static_cast<float>(layout_.lineSpace_)) / step), 1);
  // With a height of 100, lines of 20 and a spacing of 5, a step is 25 and a page has 4 lines. At
  // lineY_ 50 two are used, so it moves on by 50 to 100; at a page start it stays. The 0.1 absorbs
  // float error in the quotient.
  const int linesUsed = ToInt(lineY_ / step + 0.1f) % linesPerPage;
  if (linesUsed > 0) lineY_ += static_cast<float>(linesPerPage - linesUsed) * step;
}

void Typesetter::Finish() {
  if (lineBegin_ < result_.blocks.size()) {
    PlaceLine();
    lineY_ += static_cast<float>(lineHeight_);
  }
  float top =
      AlignedStart(layout_.height_, lineY_, vertical_ & Graphics::ANCHOR_MIDDLE, vertical_ & Graphics::ANCHOR_BOTTOM);
  // A text taller than its box starts at the top instead of above it.
  if (layout_.height_ != TextLayout::UNBOUNDED) top = std::max(top, 0.f);
  for (TextBlock& block : result_.blocks) {
    block.y += top;
    block.units = block.kind == TextBlock::Kind::Text ? StringEx::Length(block.text) : 1;
  }
}
