#pragma once

#include <cstddef>
#include <string>
#include <string_view>
#include <vector>

#include "framework/graphics/text/TextBlock.h"

/// A word with the reading that is set in small characters above it.
struct Ruby {
  struct Inline;

  /// `reading`: one for the word, or one for each character with "/" between them.
  Ruby(std::string_view word, std::string_view reading);
  /// Gives the blocks their ruby characters: those of tags, and those of the dictionary when it is asked for.
  static void Place(std::vector<TextBlock>& blocks, const Font& font, const std::vector<Inline>& inlines,
                    bool useDictionary);

  std::u32string word;
  std::vector<std::u32string> readings;
};

/// One that a tag opened.
struct Ruby::Inline {
  /// Collects a character that lies at that byte of that block. False when the word is complete with it.
  bool Add(char32_t character, std::size_t inBlock, std::size_t atOffset);

  Ruby ruby;
  std::size_t block = 0, offset = 0;  // of the word's first character
};
