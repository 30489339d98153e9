#include "framework/graphics/text/TextLayout.h"

#include <algorithm>
#include <optional>
#include <utility>
#include <vector>

#include "base/Finally.h"
#include "framework/graphics/Graphics.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/language/Language.h"
#include "framework/runtime/Host.h"

bool TextLayout::pictographVisible_ = true;
bool TextLayout::buttonVisible_ = true;
std::map<std::string, Pictograph> TextLayout::pictographs_;

namespace {

constexpr std::size_t LONGEST_TAG = 32;

/// Characters of one colour, or a picture.
struct Run {
  std::string text;
  int color;
  std::optional<Pictograph> picture;

  float Width(const Font& font) const { return picture ? picture->GetWidth(font) : font.MeasureWidth(text); }
  void Draw(Graphics& g, const Font& font, float x, float y) const {
    if (!picture) {
      g.DrawString(text, x, y, Graphics::ANCHOR_DEFAULT, color);
    } else if (TextLayout::pictographVisible_) {
      picture->Draw(g, font, x, y, color);
    }
  }
};

struct Line {
  std::vector<Run> runs;

  float Width(const Font& font) const {
    float width = 0;
    for (const Run& run : runs) width += run.Width(font);
    return width;
  }
};

struct Layout {
  std::vector<Line> lines;
  Font font;

  float Width() const {
    float width = 0;
    for (const Line& line : lines) width = std::max(width, line.Width(font));
    return width;
  }
};

/// The tag that begins at a position; empty when there is none.
std::string_view TagAt(std::string_view text, std::size_t position) {
  if (text[position] != '<') return {};
  const std::size_t end = text.find('>', position);
  return end == text.npos || end - position > LONGEST_TAG ? "" : text.substr(position, end + 1 - position);
}

int ParseColor(std::string_view value) {
  return Graphics::BLACK | static_cast<int>(std::strtol(std::string(value).c_str(), nullptr, 16));
}

/// The picture of "<pic=key,frame,wait,x,y>".
std::optional<Pictograph> FindPicture(std::string_view tag) {
  constexpr std::size_t begin = std::string_view("<pic=").size();
  const std::string parameters(tag.substr(begin, tag.size() - begin - 1));
  const std::size_t keyEnd = std::min(parameters.find(','), parameters.size());
  const Pictograph* const picture = TextLayout::GetPictograph(parameters.substr(0, keyEnd));
  if (!picture) return std::nullopt;
  return keyEnd == parameters.size() ? *picture : picture->With(parameters.substr(keyEnd + 1));
}

Layout LayOut(const Font& font, std::string_view text, int color, const TextFormat& format) {
  const std::string shown = Host::Get().TranslateText(std::string(text), true);
  Layout layout{{Line()}, font.Localized(format)};
  int current = color;
  for (std::size_t position = 0; position < shown.size(); ++position) {
    const std::string_view tag = TagAt(shown, position);
    if (tag == "<br>" || shown[position] == '\n') {
      layout.lines.emplace_back();
    } else if (tag.starts_with("<co=")) {
      current = ParseColor(tag.substr(4));
    } else if (tag == "</co>") {
      current = color;
    } else if (tag.starts_with("<pic=")) {
      if (const auto picture = FindPicture(tag)) layout.lines.back().runs.push_back({"", current, picture});
    } else if (tag.empty()) {
      std::vector<Run>& runs = layout.lines.back().runs;
      if (runs.empty() || runs.back().color != current || runs.back().picture) runs.push_back({"", current, {}});
      runs.back().text += shown[position];
    }
    if (!tag.empty()) position += tag.size() - 1;
  }
  return layout;
}

/// Where a part begins in a box, or beside a point when there is no box.
float Align(float box, float part, bool middle, bool end) {
  const float room = (box < 0 ? 0 : box) - part;
  return middle ? room / 2 : end ? room : 0;
}

}  // namespace

float TextLayout::Draw(Graphics& g, std::string_view text, float x, float y, int color, int anchor,
                       const TextFormat& format) {
  return Draw(g, text, x, y, -1, -1, color, Graphics::GetLineSpace(), anchor, format);
}

float TextLayout::Draw(Graphics& g, std::string_view text, float x, float y, float width, float height, int color,
                       int lineSpace, int anchor, const TextFormat& format) {
  Layout layout = LayOut(g.GetFont(), text, color, format);
  while (width >= 0 && layout.font.GetHeight() > 1 && layout.Width() > width) {
    layout.font.SetSize(layout.font.GetHeight() - 1, false);
  }
  if (!Host::Get().Japanese()) {
    x = format.GetX(x);
    y = format.GetY(y);
    anchor = format.GetAnchor(anchor);
  }
  const FontGuard font(g, layout.font);
  const float lineHeight = static_cast<float>(layout.font.GetHeight()),
              step = lineHeight + static_cast<float>(lineSpace);
  const float textHeight = static_cast<float>(layout.lines.size() - 1) * step + lineHeight;
  y += Align(height, textHeight, anchor & Graphics::ANCHOR_MIDDLE, anchor & Graphics::ANCHOR_BOTTOM);

  Graphics::PushAutoTextLayout(false);
  Font::PushLocalizeSetting(false);
  const bool translates = std::exchange(Language::InternalTranslateEnable, false);
  const Finally restore([translates] {
    Language::InternalTranslateEnable = translates;
    Font::PopLocalizeSetting();
    Graphics::PopAutoTextLayout();
  });
  for (const Line& line : layout.lines) {
    const float lineWidth = line.Width(layout.font);
    float left = x + Align(width, lineWidth, anchor & Graphics::ANCHOR_CENTER, anchor & Graphics::ANCHOR_RIGHT);
    for (const Run& run : line.runs) {
      run.Draw(g, layout.font, left, y);
      left += run.Width(layout.font);
    }
    y += step;
  }
  return layout.Width();
}

float TextLayout::StringWidthF(const Font& font, std::string_view text, const TextFormat& format) {
  return LayOut(font, text, Graphics::BLACK, format).Width();
}

Pictograph& TextLayout::AddPictograph(const std::string& key, Ref<Seb> seb, int frame, int wait, int x, int y,
                                      int margin, int scale, bool enableColor) {
  const Pictograph picture(key, std::move(seb), frame, wait, x, y, margin, scale, enableColor);
  return pictographs_.insert_or_assign(key, picture).first->second;
}

Pictograph* TextLayout::GetPictograph(const std::string& key) {
  const auto found = pictographs_.find(key);
  return found == pictographs_.end() ? nullptr : &found->second;
}

std::string TextLayout::RemoveColorTag(std::string_view text) {
  std::string plain;
  for (std::size_t position = 0; position < text.size(); ++position) {
    const std::string_view tag = TagAt(text, position);
    if (tag.starts_with("<co=") || tag == "</co>") {
      position += tag.size() - 1;
    } else {
      plain += text[position];
    }
  }
  return plain;
}

void TextLayout::ClearCache() {}
