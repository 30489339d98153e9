/*
 * Cuts a text into words in one pass: outside quotes a blank ends the word so far, a double quote
 * always does, and other bytes are added to it. So `a "b c" d` gives "a", "b c" and "d".
 */
#include "framework/app/LaunchArguments.h"

namespace {

constexpr std::string_view BLANKS[] = {" ", "\u3000"};

/// The blank at the start of a text, empty when there is none.
std::string_view BlankOf(std::string_view text) {
  for (const std::string_view blank : BLANKS) {
    if (text.starts_with(blank)) return blank;
  }
  return {};
}

bool IsArgumentGap(std::string_view text) { return text.find_first_not_of(" \t\r\n") == text.npos; }

}  // namespace

std::vector<std::string> LaunchArguments::Split(std::string_view text) {
  std::vector<std::string> words;
  std::string word;
  bool quoted = false;
  const auto endWord = [&] {
    // A quoted word stays even when empty, so `""` gives an empty word; the nothing between two
    // neighbouring blanks is dropped.
    if (quoted || !IsArgumentGap(word)) words.push_back(word);
    word.clear();
  };
  while (!text.empty()) {
    const std::string_view blank = quoted ? std::string_view() : BlankOf(text);
    const bool quote = text.front() == '"';
    if (quote || !blank.empty()) {
      endWord();
    } else {
      word += text.front();
    }
    if (quote) quoted = !quoted;
    // The wide blank takes three bytes in UTF-8, so the step is the length of the blank found.
    text.remove_prefix(blank.empty() ? 1 : blank.size());
  }
  quoted = false;
  endWord();
  return words;
}
