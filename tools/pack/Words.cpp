/*
 * Cuts a line into words and reads them as numbers, runs, points, sizes or constants. The Take
 * methods share one position that moves to the right, so callers must ask in the order of the
 * line. Failures go through Fail, which throws a Mistake with the place of the line.
 */
#include "tools/pack/Words.h"

#include <algorithm>
#include <charconv>
#include <sstream>

namespace pack {

namespace {

constexpr int LARGEST = 32767;  // sprite animations keep 16 bits

// The whole text must be a number, so "12a", "+3" and an empty text give nothing. The limit holds
// on both sides of 0.
std::optional<int> ParseNumber(std::string_view text) {
  int number = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  const bool isNumber = error == std::errc() && end == text.data() + text.size() && std::abs(number) <= LARGEST;
  return isNumber ? std::optional(number) : std::nullopt;
}

/// Two numbers with a sign between them: "24x32".
std::optional<Point> ParsePair(std::string_view word, char sign) {
  const std::size_t middle = word.find(sign);
  if (middle == std::string_view::npos) return std::nullopt;
  const auto first = ParseNumber(word.substr(0, middle)), second = ParseNumber(word.substr(middle + 1));
  return first && second ? std::optional(Point{*first, *second}) : std::nullopt;
}

// An empty word is no constant, and this ends the loop of TakeConstants when the line runs out,
// since Next gives "" there.
bool IsConstant(std::string_view word) {
  const auto isCapital = [](char c) { return c >= 'A' && c <= 'Z'; };
  const auto fits = [&](char c) { return isCapital(c) || (c >= '0' && c <= '9') || c == '_'; };
  return !word.empty() && isCapital(word.front()) && std::ranges::all_of(word, fits);
}

}  // namespace

Words::Words(Place place, const std::string& line) : place_(std::move(place)) {
  // A "#" starts a comment even inside a word: "ab#c" leaves "ab".
  std::istringstream words(line.substr(0, line.find('#')));
  for (std::string word; words >> word;) words_.push_back(word);
}

std::string Words::Take(const char* what) {
  if (IsEmpty()) Fail(std::string("missing ") + what);
  return words_[next_++];
}

bool Words::TakeIf(const std::string& word) {
  const bool isNext = !IsEmpty() && words_[next_] == word;
  if (isNext) ++next_;
  return isNext;
}

std::vector<Range> Words::TakeRanges(const char* what) {
  const std::string word = Take(what);
  std::istringstream parts(word);
  std::vector<Range> ranges;
  for (std::string part; std::getline(parts, part, ',');) {
    // A single number becomes a run from itself to itself, so "3,5-9" makes 3 to 3 and 5 to 9. It
    // is tried first, so "-3" reads as a negative number and is refused below. The order of the
    // runs and their overlaps aren't checked.
    const auto number = ParseNumber(part);
    const auto run = number ? std::optional(Point{*number, *number}) : ParsePair(part, '-');
    if (!run || run->x < 0 || run->y < run->x) Fail("\"" + word + "\" is no " + what);
    ranges.push_back({run->x, run->y});
  }
  return ranges;
}

Range Words::TakeRange(const char* what) {
  const std::vector<Range> ranges = TakeRanges(what);
  if (ranges.size() != 1) Fail(std::string("one run of ") + what + "s is wanted");
  return ranges[0];
}

// "3" and "3-3" make the same range, so both are taken as 3.
int Words::TakeNumber(const char* what) {
  const Range range = TakeRange(what);
  if (range.Count() != 1) Fail(std::string("a run where one ") + what + " is wanted");
  return range.first;
}

Point Words::TakePoint(const char* what) {
  const std::string word = Take(what);
  const auto point = ParsePair(word, ',');
  if (!point) Fail("\"" + word + "\" is no " + what);
  return *point;
}

// A word that isn't a pair stays in place for the next Take. A pair such as "0x32" has the form of
// a size and is therefore a mistake, not a missing size.
std::optional<Size> Words::TakeSizeIf() {
  const auto pair = ParsePair(Next(), 'x');
  if (!pair) return std::nullopt;
  if (pair->x <= 0 || pair->y <= 0) Fail("a size must be above 0");
  ++next_;
  return Size{pair->x, pair->y};
}

Size Words::TakeSize(const char* what) {
  const std::optional<Size> size = TakeSizeIf();
  // TakeSizeIf hasn't moved on, so Next is still the word that didn't fit, or empty at the end of
  // the line.
  if (!size) Fail("\"" + Next() + "\" is no " + what);
  return *size;
}

std::vector<std::string> Words::TakeConstants() {
  std::vector<std::string> names;
  while (IsConstant(Next())) names.push_back(Take("constant"));
  return names;
}

}  // namespace pack
