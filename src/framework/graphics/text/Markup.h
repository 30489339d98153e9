#pragma once

#include <cstddef>
#include <string>
#include <string_view>

#include "base/Array.h"

/// The tags of marked-up text. What is no tag of this list is drawn as written; "<br>" is a line break.
namespace Markup {

enum class Kind {
  None,
  TooLong,    // a "<" whose ">" is too far away: it takes no room
  Color,      // <co=RRGGBB> or <co=r,g,b> ... </co>
  Size,       // <si=n> ... </si>
  Style,      // <st=n> ... </st>, a style of Font
  Blink,      // <bl=frames> ... </bl>
  Border,     // <bo=colour> ... </bo>, an outline
  Emphasis,   // <em> ... </em>, dots over Japanese characters
  Ruby,       // <ruby=reading> ... </ruby>; a reading for each character, "a/b", ends by itself
  Position,   // <po=letters>: l, c or r and t, m or b align the whole text
  Picture,    // <pic=key,frame,wait,x,y>, a Pictograph; frame "∞" animates
  Button,     // <btn=frame,layer>, the glyph of a controller's button
  PageBreak,  // <ff>
  Particle,   // <kr=n>, the Korean particle that suits the character before it
};

struct Tag {
  Kind kind = Kind::None;
  bool isEnd = false;
  std::string_view value;
  std::size_t length = 0;  // bytes
};

Tag TagAt(std::string_view text, std::size_t position);

/// 0 when it is no number.
int ReadNumber(std::string_view value);
/// Opaque.
int ReadColor(std::string_view value);
/// The pieces between separators, untrimmed; at least one.
Array<std::string> Fields(std::string_view value, char separator);
/// Empty for an unknown `kind`. `before` is 0 at the start of a text.
std::string_view KoreanParticle(int kind, char32_t before);

/// Puts every page break on a line of its own.
std::string IsolatePageBreaks(std::string_view text);

enum class Tags { Formatting, Position, Color };
/// Replaces `plain`, whose memory is used again, by the text without those tags.
void Remove(Tags tags, std::string_view text, std::string& plain);

}  // namespace Markup
