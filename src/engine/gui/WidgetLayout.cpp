/*
 * Computes sizes and positions of a tree of widgets in two passes. Measure offers each child a
 * width, wraps texts to it and sums up the sizes on the way back; Place then hands out boxes in
 * the coordinates of the one it is given. Place relies on the sizes from Measure and on
 * `scrolled`, which has to be set before it. Columns and scrolls stack their children, rows set
 * them side by side.
 */
#include "engine/gui/WidgetLayout.h"

#include <algorithm>

#include "base/Text.h"
#include "engine/gui/Widgets.h"

namespace engine::gui {

namespace {

// In parts of the text's size.
constexpr float BUTTON_HEIGHT = 2.15f, BUTTON_MARGIN = 0.9f, FIELD_HEIGHT = 1.8f;

float Limited(float value, float limit) { return limit > 0 ? std::min(value, limit) : value; }

float HeightOf(const Style& style, float usual) { return style.height > 0 ? style.height : usual * style.size; }

/// Between Japanese characters a line may end anywhere, but none begins with one of these.
bool MayBreakBefore(char32_t previous, char32_t next) {
  constexpr std::u32string_view NEVER_FIRST =
      U"、。，．・：；？！）」』】〕〉》ー゛゜々ぁぃぅぇぉっゃゅょァィゥェォッャュョ｡､｣ｰ";
  // One wide neighbour is enough, so a line may also end between a Latin letter and a kana. Before
  // 。 it may not, so す in です。 moves down along with it.
  const bool wide = previous >= 0x2E80 || next >= 0x2E80;
  return previous == ' ' || (wide && NEVER_FIRST.find(next) == NEVER_FIRST.npos);
}

}  // namespace

std::string Wrap(std::string_view text, const Style& style, float width) {
  std::string wrapped;
  std::size_t breakAt = 0;  // in `wrapped`, 0: nowhere in this line
  float lineWidth = 0, widthAtBreak = 0;
  char32_t previous = '\n';
  for (std::size_t position = 0; position < text.size();) {
    const std::size_t start = position;
    const char32_t character = NextCharacter(text, position);
    const std::string_view bytes = text.substr(start, position - start);
    if (character == '\n') {
      wrapped += '\n';
      lineWidth = 0;
      breakAt = 0;
      previous = character;
      continue;
    }
    if (previous != '\n' && MayBreakBefore(previous, character)) {
      breakAt = wrapped.size();
      widthAtBreak = lineWidth;
    }
    const float characterWidth = style.font->Width(bytes, style.size);
    // Spaces may hang over the edge. With a width of 50 and 10 per character, "ab cdef" overflows
    // at e: the feed goes in at 3, behind the space, and the new line starts with 50 - 30 = 20 for
    // "cd". A single character wider than the line stays where it is, as lineWidth is 0.
    if (lineWidth > 0 && lineWidth + characterWidth > width && character != ' ') {
      const bool inWord = breakAt == 0;
      wrapped.insert(inWord ? wrapped.size() : breakAt, 1, '\n');
      lineWidth = inWord ? 0 : lineWidth - widthAtBreak;
      breakAt = 0;
    }
    wrapped += bytes;
    lineWidth += characterWidth;
    previous = character;
  }
  return wrapped;
}

void Widget::Measure(float available) {
  switch (kind) {
    case Kind::Space:
      size = {width, height};
      break;
    case Kind::Text:
      MeasureText(available);
      break;
    case Kind::Button: {
      const float natural = style.font->Width(text, style.size) + 2 * BUTTON_MARGIN * style.size;
      // The upper limits come last and win: a natural width of 60 with `width` 80 and `maxWidth`
      // 70 gives 70.
      size = {Limited(Limited(std::max(natural, width), maxWidth), available), HeightOf(style, BUTTON_HEIGHT)};
      break;
    }
    case Kind::Field:
      size = {Limited(width, available), HeightOf(style, FIELD_HEIGHT)};
      break;
    case Kind::Column:
    case Kind::Row:
    case Kind::Scroll:
      MeasureChildren(available);
  }
}

void Widget::MeasureText(float available) {
  const float outer = width > 0 ? Limited(width, available) : available;
  // Replaces the text by the wrapped one; its feeds are counted here for the height and split the
  // lines again when painting.
  text = Wrap(text, style, outer - 2 * style.padding);
  const auto lines = std::ranges::count(text, '\n') + 1;
  size = {outer, height > 0 ? height : lines * LINE_HEIGHT * style.size + 2 * style.padding};
}

void Widget::MeasureChildren(float available) {
  const float inner = Limited(available, maxWidth);
  size = {};
  for (const auto& child : children) {
    // In a row each child is offered what those before it have left over.
    child->Measure(kind == Kind::Row ? std::max(inner - size.x, 0.0f) : inner);
    if (kind == Kind::Row) {
      size = {size.x + child->size.x, std::max(size.y, child->size.y)};
    } else {
      size = {std::max(size.x, child->size.x), size.y + child->size.y};
    }
  }
  // Cuts only the visible height. ContentHeight still gives the full one, and the difference is
  // how far the list can scroll.
  if (kind == Kind::Scroll) size.y = Limited(size.y, maxHeight);
}

float Widget::ContentHeight() const {
  float sum = 0;
  for (const auto& child : children) sum += child->size.y;
  return sum;
}

void Widget::Place(const Rect& place) {
  box = place;
  if (kind == Kind::Row) {
    PlaceRow();
  } else {
    PlaceColumn();
  }
}

void Widget::PlaceColumn() {
  float y = box.y - scrolled;
  for (const auto& child : children) {
    // These take the full width, so that a row can centre its children in it and its background
    // reaches from edge to edge.
    const bool fills = child->kind == Kind::Row || child->kind == Kind::Text;
    child->Place({box.x, y, fills ? box.width : child->size.x, child->size.y});
    y += child->size.y;
  }
}

void Widget::PlaceRow() {
  // Children of 50 and 70 in a row of 200 start at 40; if they are wider than the row, they start
  // at its left edge.
  float x = box.x + std::max(box.width - size.x, 0.0f) / 2;
  for (const auto& child : children) {
    child->Place({x, box.y + (box.height - child->size.y) / 2, child->size.x, child->size.y});
    x += child->size.x;
  }
}

}  // namespace engine::gui
