/*
 * Sets readings in small characters above the words of laid-out blocks. AddRuby fills rubyTable,
 * the dictionary that all layouts share, and a change to it drops the cached layouts, which were
 * made with the old entries. Ruby::Place walks the characters and looks first for a tag's word
 * that begins there, then in the dictionary; RubyPlacer splits the word over the blocks that it
 * crosses and adds the reading to their rubies. The blocks need their positions by then, since the
 * reading's are derived from them.
 */
#include "framework/graphics/text/Ruby.h"

#include <algorithm>
#include <map>

#include "base/Numbers.h"
#include "base/Text.h"
#include "framework/graphics/text/Markup.h"
#include "framework/graphics/text/TextLayout.h"
#include "framework/runtime/Log.h"
#include "framework/runtime/text/StringUtil.h"

namespace {

/// A reading keeps a little away from its neighbours.
constexpr float RUBY_SPAN = 0.97f;

/// By the first character of the word, in the order of adding.
std::map<char32_t, std::vector<Ruby>> rubyTable;

class RubyPlacer {
 public:
  RubyPlacer(std::vector<TextBlock>& blocks, const Font& font) : blocks_(blocks), font_(font) {}

  /// The word may go on in the next block, but not past an icon.
  const Ruby* LookUp(char32_t first, std::size_t block, std::size_t offset) const {
    const auto entries = rubyTable.find(first);
    if (entries == rubyTable.end()) return nullptr;
    std::u32string text = ToUtf32(blocks_[block].text.substr(offset));
    if (block + 1 < blocks_.size() && blocks_[block + 1].kind == TextBlock::Kind::Text) {
      text += ToUtf32(blocks_[block + 1].text);
    }
    // The entry added first wins, not the longest: a word added before a longer one that begins
    // with it hides the longer one. The returned pointer holds only until the dictionary changes.
    const auto found =
        std::ranges::find_if(entries->second, [&](const Ruby& ruby) { return text.starts_with(ruby.word); });
    return found == entries->second.end() ? nullptr : &*found;
  }

  void Place(const Ruby& ruby, std::size_t block, std::size_t offset) {
    const std::vector<Part> parts = Split(ruby.word.size(), block, offset);
    if (ruby.readings.size() == ruby.word.size()) {
      PlaceByCharacter(ruby, parts);
    } else if (ruby.readings.size() == 1) {
      PlaceOverWord(ruby, parts);
    }
  }

 private:
  /// The characters of a word that lie in one block.
  struct Part {
    TextBlock* block;
    float left;
    std::u32string text;
  };

  float Width(std::string_view text) const { return static_cast<float>(ToInt(font_.MeasureWidth(text) + 0.01f)); }

  std::vector<Part> Split(std::size_t length, std::size_t first, std::size_t offset) {
    std::vector<Part> parts;
    // The offset applies to the first block alone. A word of 4 characters with 3 of them in its
    // first block gives parts of 3 and 1.
    for (std::size_t index = first; index < blocks_.size() && length > 0; ++index, offset = 0) {
      TextBlock& block = blocks_[index];
      if (block.kind != TextBlock::Kind::Text) continue;
      const float left = static_cast<float>(ToInt(block.x)) + Width(block.text.substr(0, offset));
      parts.push_back({&block, left, ToUtf32(block.text.substr(offset)).substr(0, length)});
      length -= parts.back().text.size();
    }
    return parts;
  }

  // There are as many readings as characters in the word, so the iterator, which runs on across
  // the parts, can't pass the end.
  void PlaceByCharacter(const Ruby& ruby, const std::vector<Part>& parts) {
    auto reading = ruby.readings.begin();
    for (const Part& part : parts) {
      float left = part.left;
      for (const char32_t character : part.text) left += Spread(*reading++, {part.block, left, {character}});
    }
  }

  /// A word that is broken shares its reading out in proportion.
  void PlaceOverWord(const Ruby& ruby, const std::vector<Part>& parts) {
    const std::u32string_view reading = ruby.readings[0];
    // With 3 of 4 characters in the first part the share is 75, so of a reading of 5 characters
    // (375 + 50) / 100 = 4 go there and 1 goes to the next part. The first part gets at least one,
    // unless the reading is empty.
    const std::size_t share = parts[0].text.size() * 100 / ruby.word.size();
    const std::size_t count = std::min(std::max<std::size_t>((reading.size() * share + 50) / 100, 1), reading.size());
    Spread(reading.substr(0, count), parts[0]);
    if (parts.size() > 1) Spread(reading.substr(count), parts[1]);
  }

  /// Centres a row of characters over a part and returns the width that was covered.
  float Spread(std::u32string_view reading, const Part& part) {
    const float width = Width(ToUtf8(part.text)) * RUBY_SPAN, count = static_cast<float>(reading.size());
    // Comes before the division by the count, which is 0 here. The width still takes
    // PlaceByCharacter on to the next character.
    if (reading.empty()) return width;
    // The characters stand no closer than the ruby font's height, so a long reading sticks out
    // equally on both sides: 4 characters over a width of 20, at a height of 10, are centred at
    // -5, 5, 15 and 25 from the part's left.
    const float pitch =
        std::max(width / count, static_cast<float>(font_.GetHeight() * TextLayout::GetRubyFontScale() / 100));
    float x = part.left + width * 0.5f - pitch * (count - 1) * 0.5f;
    for (std::size_t i = 0; i < reading.size(); ++i, x += pitch) {
      part.block->rubies.push_back({ToUtf8(reading.substr(i, 1)), x});
    }
    return width;
  }

  std::vector<TextBlock>& blocks_;
  const Font& font_;
};

}  // namespace

Ruby::Ruby(std::string_view word, std::string_view reading) : word(ToUtf32(word)) {
  for (const std::string& part : Markup::Fields(reading, '/')) readings.push_back(ToUtf32(part));
}

// With a single reading this is true for every character, as the word's length isn't known. With
// "a/b" it is true for the first character and false for the second.
bool Ruby::Inline::Add(char32_t character, std::size_t inBlock, std::size_t atOffset) {
  if (ruby.word.empty()) {
    block = inBlock;
    offset = atOffset;
  }
  ruby.word += character;
  return ruby.readings.size() < 2 || ruby.word.size() < ruby.readings.size();
}

void Ruby::Place(std::vector<TextBlock>& blocks, const Font& font, const std::vector<Inline>& inlines,
                 bool useDictionary) {
  if (inlines.empty() && !useDictionary) return;
  RubyPlacer placer(blocks, font);
  for (std::size_t block = 0; block < blocks.size(); ++block) {
    if (blocks[block].kind != TextBlock::Kind::Text) continue;
    for (std::size_t next = 0; next < blocks[block].text.size();) {
      const std::size_t offset = next;
      const char32_t character = NextCharacter(blocks[block].text, next);
      const auto tagged = std::ranges::find_if(inlines, [&](const Inline& each) {
        // An inline that collected no character still has block and offset 0 and would otherwise
        // match the start of the first block.
        return each.block == block && each.offset == offset && !each.ruby.word.empty();
      });
      const Ruby* ruby = tagged == inlines.end() ? nullptr : &tagged->ruby;
      if (!ruby && useDictionary) ruby = placer.LookUp(character, block, offset);
      if (ruby) placer.Place(*ruby, block, offset);
    }
  }
}

// The dictionary

void TextLayout::AddRuby(std::string_view word, std::string_view reading) {
  word = StringUtil::Trim(word);
  reading = StringUtil::Trim(reading);
  const Ruby ruby(word, reading);
  if (ruby.word.empty()) return;
  // The entry is stored despite the mismatch, but RubyPlacer::Place sets no reading for it.
  if (ruby.readings.size() > 1 && ruby.readings.size() != ruby.word.size()) {
    Log::Info("ルビの数が不一致:" + std::string(word) + "|" + std::string(reading));
  }
  rubyTable[ruby.word[0]].push_back(ruby);
  ClearCache();
}

void TextLayout::AddRuby(std::string_view source) {
  // A line reads "word|reading". Further pieces are ignored, and a line without "|" is logged
  // while the others still load.
  for (const std::string& line : StringUtil::Split(source, "\n", true)) {
    const Array<std::string> pieces = Markup::Fields(line, '|');
    if (pieces.Length() < 2) {
      Log::Info("ルビの解析失敗:" + line);
    } else {
      AddRuby(pieces[0], pieces[1]);
    }
  }
}

void TextLayout::ClearRuby() {
  rubyTable.clear();
  ClearCache();
}
