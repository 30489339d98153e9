/*
 * Turns a text with markup into positioned blocks and measures them. SetText replaces words and
 * hands over to LayOut, which translates, typesets at falling font sizes until the text fits, and
 * then derives the length, the fitted size and the ruby. The measures read the blocks of the last
 * typesetting. The word and icon tables are shared by all layouts, so changing a word or adding an
 * icon makes cached layouts stale.
 */
#include "framework/graphics/text/TextLayout.h"

#include <algorithm>
#include <map>
#include <utility>

#include "base/Numbers.h"
#include "framework/graphics/Graphics.h"
#include "framework/graphics/text/Markup.h"
#include "framework/graphics/text/Typesetter.h"
#include "framework/language/Language.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/Host.h"
#include "framework/runtime/text/StringUtil.h"

// Settings, fitting and measures, and the tables that all texts share.

namespace {

std::vector<std::pair<std::string, std::string>> replaceTable;  // in the order of adding
std::map<std::string, Pictograph> pictographList;

// Ignores an excess below a tenth of a pixel: 20.05 becomes 20, while 20.2 becomes 21.
int RoundUp(float length) { return ToInt(length + 0.9f); }

std::string Without(Markup::Tags tags, std::string_view text) {
  std::string plain;
  Markup::Remove(tags, text, plain);
  return plain;
}

}  // namespace

TextLayout::TextLayout() : TextLayout(!Host::Get().Japanese(), true) {}

TextLayout::TextLayout(bool autoScale, bool localizeFontEnable)
    : color_(Graphics::BLACK),
      lineSpace_(Graphics::GetLineSpace()),
      anchor_(Graphics::ANCHOR_DEFAULT),
      scaleRatio_(Host::Get().ScaleRatio()),
      autoScale_(autoScale),
      localizeFontEnable_(localizeFontEnable) {}

// Settings

void TextLayout::SetSize(float width, float height) {
  width_ = width;
  height_ = height;
}

void TextLayout::AdjustSize() {
  const auto space = static_cast<float>(lineSpace_), step = static_cast<float>(GetLineStep());
  // The last line has no space below it, hence one space is added before dividing and taken off
  // after: a height of 100 with space 4 and step 24 holds 104 / 24 = 4 lines, which makes 92.
  height_ = step * static_cast<float>(ToInt((height_ + space) / step)) - space;
}

void TextLayout::SetTextCheckSize(int size) {
  if (Config::DEBUG) textCheckSize_ = size;
}

// Laying out

void TextLayout::SetText(std::string_view text) {
  const std::string replaced = Replace(text);
  text_ = Markup::IsolatePageBreaks(Language::TranslateConsoleText(replaced).value_or(replaced));
  pos_ = timeOffset_ = 0;
  beginTime_ = 0;
  if (Host::Get().CheckUiThread()) return LayOut();
  *this = Host::Get().AskOnUiThread([pending = *this] {
    // The captured copy is const in here, so laying out needs another one; the finished layout
    // then replaces this object.
    TextLayout layout = pending;
    layout.LayOut();
    return layout;
  });
}

Font TextLayout::GetLineFont(Font font) const {
  if (localizeFontEnable_) font = font.Localized(TextFormat());
  font.AdjustFontSize(scaleRatio_);
  return font;
}

void TextLayout::LayOut() {
  const std::string text = Language::UnicodeToChanakya(Host::Get().TranslateText(text_, true));
  const Language::ChanakyaOff converted;
  std::vector<Ruby::Inline> rubies;
  Font font = font_;
  requestFontSize_ = GetLineFont(font).GetHeight();
  // Each run overwrites blocks, shown text, rubies and width, so the last run is the one that
  // counts.
  const auto typeset = [&](float lineWidth) {
    Typesetter::Result result = Typesetter::Run(*this, GetLineFont(font), text, lineWidth);
    textBlocks_ = std::move(result.blocks);
    shownText_ = std::move(result.plainText);
    rubies = std::move(result.rubies);
    textWidth_ = result.width;
    return !result.tearsWords;
  };
  // A font of base size 12 is tried at 12, 11 and so on; size 1 is the last try, even if the text
  // still doesn't fit.
  for (int size = font.GetBaseSize();;) {
    typeset(width_);
    if (--size < 1 || !NeedsShrinking()) break;
    font.SetSize(size, false);
  }
  // The search may end on a trial that was too narrow, so the width found is typeset once more.
  if (evenLines_) typeset(FindEvenLineWidth(typeset));
  // At size 1, or within the pixel that NeedsShrinking lets pass, the text can still be higher
  // than the box, which then grows.
  if (autoScale_ && multiLine_ && height_ > 0) height_ = std::max(height_, static_cast<float>(GetHeight()));

  fittedFontSize_ = GetLineFont(font).GetHeight();
  length_ = 0;
  for (const TextBlock& block : textBlocks_) length_ += block.units;
  overArea_ = !autoScale_ && Overflows();
  if (Host::Get().Japanese()) Ruby::Place(textBlocks_, GetLineFont(font), rubies, rubyEnable_);
}

float TextLayout::FindEvenLineWidth(const std::function<bool(float lineWidth)>& typeset) {
  const int height = GetHeight();
  float tooNarrow = 0, fits = width_;
  // Bisects to within a pixel: of 200 the first trial is 100, and if that takes more lines or
  // tears a word the next is 150. An unbounded width of -1 skips the loop and comes back
  // unchanged.
  while (fits - tooNarrow > 1) {
    const float width = (tooNarrow + fits) / 2;
    (typeset(width) && GetHeight() == height ? fits : tooNarrow) = width;
  }
  return fits;
}

bool TextLayout::NeedsShrinking() const {
  if (!autoScale_ || height_ <= 0) return false;
  // One pixel of excess is let pass: a box of 40 takes a text of 41 but shrinks one of 42.
  if (multiLine_) return height_ + 1 < static_cast<float>(GetHeight());
  return width_ > 0 && width_ + Typesetter::TOLERANCE < textWidth_;
}

bool TextLayout::Overflows() const {
  const RectF bounds = GetBounds();
  return (width_ != UNBOUNDED && bounds.Right() > width_ + Typesetter::TOLERANCE) ||
         (height_ != UNBOUNDED && bounds.Bottom() > height_);
}

// Measures

int TextLayout::GetHeight() const {
  float bottom = 0;
  for (const TextBlock& block : textBlocks_) {
    if (block.kind == TextBlock::Kind::Text) bottom = std::max(bottom, block.Bottom());
  }
  return RoundUp(bottom);
}

int TextLayout::GetTextWidth() const { return RoundUp(textWidth_); }

int TextLayout::GetLineHeight() const {
  return textBlocks_.empty() ? GetLineFont(font_).GetHeight() : GetRenderingFontSize();
}

int TextLayout::GetRenderingFontSize() const {
  return textBlocks_.empty() ? -1 : textBlocks_.front().style.font.GetHeight();
}

int TextLayout::GetRenderingWidth() const { return ToInt(width_); }

int TextLayout::GetRenderingHeight() const { return ToInt(height_); }

RectF TextLayout::GetBounds() const {
  if (textBlocks_.empty()) return {};
  const TextBlock& first = textBlocks_.front();
  // Starts at the first block, not at 0, so that a text set off from the corner gets no empty
  // margin.
  RectangleF all{first.x, first.y, first.x, first.y};
  for (const TextBlock& block : textBlocks_) {
    all = {std::min(all.left, block.x), std::min(all.top, block.y), std::max(all.right, block.x + block.width),
           std::max(all.bottom, block.Bottom())};
  }
  return all.ToRect();
}

// Texts

std::string TextLayout::Replace(std::string_view text, std::string_view arguments) {
  std::string replaced = StringUtil::Replace(text, arguments);
  // Runs in the order of adding, so a later pair also replaces what an earlier one, or an
  // argument, has put in.
  for (const auto& [from, to] : replaceTable) replaced = StringUtil::Replace(replaced, from, to);
  return replaced;
}

void TextLayout::SetReplaceWord(const std::string& from, const std::string& to) {
  const auto known = std::ranges::find_if(replaceTable, [&](const auto& pair) { return pair.first == from; });
  if (known == replaceTable.end()) {
    replaceTable.emplace_back(from, to);
  } else if (std::exchange(known->second, to) == to) {
    return;
  }
  ClearCache();  // which knows texts as they were before the replacing
}

std::string TextLayout::RemoveTag(std::string_view text) { return Without(Markup::Tags::Formatting, text); }

std::string TextLayout::RemovePositionTag(std::string_view text) { return Without(Markup::Tags::Position, text); }

std::string TextLayout::RemoveColorTag(std::string_view text) { return Without(Markup::Tags::Color, text); }

// Icons

Pictograph& TextLayout::AddPictograph(const std::string& key, Ref<Seb> seb, int frame, int wait, int x, int y,
                                      int margin, int scale, bool enableColor) {
  ClearCache();  // a cached text would keep the room of the icon that it had
  const Pictograph picture(key, std::move(seb), frame, wait, x, y, margin, scale, enableColor);
  // Map nodes stay where they are, so the reference holds until the key is removed, and adding the
  // key again changes the picture behind it.
  return pictographList.insert_or_assign(key, picture).first->second;
}

Pictograph* TextLayout::GetPictograph(const std::string& key) {
  const auto found = pictographList.find(key);
  return found == pictographList.end() ? nullptr : &found->second;
}

void TextLayout::RemovePictograph(const std::string& key) { pictographList.erase(key); }

void TextLayout::ClearPictographs() { pictographList.clear(); }
