/*
 * Reads column headings such as "ids:int[3]" and turns the cells below them into flat lists of
 * text fields. Column::Parse splits the heading into name, kind, list lengths and joiner;
 * MakeFields then hands a cell to a CellReader, which follows that description from left to right.
 * The reader eats its input from the front of rest_ and appends to fields_, so each method relies
 * on the ones before having taken exactly their part. Anything unexpected ends in a Mistake with
 * the given place.
 */
#include "tools/pack/Column.h"

#include <charconv>
#include <cstdint>
#include <map>
#include <string_view>
#include <utility>

namespace pack {

namespace {

const std::map<std::string, Column::Kind> COLUMN_KINDS = {{"row", Column::Kind::ROW},   {"key", Column::Kind::KEY},
                                                          {"int", Column::Kind::INT},   {"long", Column::Kind::LONG},
                                                          {"text", Column::Kind::TEXT}, {"plain", Column::Kind::PLAIN}};

std::optional<std::int64_t> ParseWhole(std::string_view text) {
  std::int64_t number = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  // The whole text must be the number: "12a", an empty text and a number beyond 64 bits all give
  // nothing.
  if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
  return number;
}

// The other kinds, ROW and KEY included, are read as numbers.
bool HoldsTexts(const Column& column) {
  return column.kind == Column::Kind::TEXT || column.kind == Column::Kind::PLAIN;
}

/// Reads one cell from left to right.
class CellReader {
 public:
  CellReader(const Column& column, const Place& place, std::string_view cell)
      : column_(column), place_(place), rest_(cell) {}

  std::vector<std::string> Read() {
    // A single text stands in its cell as it is, without quotes or escapes; only texts in lists
    // are quoted.
    if (HoldsTexts(column_) && column_.lengths.empty()) return {std::string(rest_)};
    ReadValue(0);
    SkipBlanks();
    if (!rest_.empty()) Fail("\"" + std::string(rest_) + "\" means nothing here");
    if (!column_.joiner.empty()) JoinValues();
    return std::move(fields_);
  }

 private:
  void ReadValue(std::size_t depth) {
    SkipBlanks();
    if (depth < column_.lengths.size()) return ReadList(depth);
    HoldsTexts(column_) ? ReadQuoted() : ReadNumber();
  }

  void ReadList(std::size_t depth) {
    Expect('[');
    // The count goes before the values but is known only after them, so its field is reserved
    // here. It is kept as an index, since growing the vector would leave a reference dangling.
    // [[1,2],[3]] becomes 2, 2, 1, 2, 1, 3.
    const std::size_t countField = fields_.size();
    fields_.emplace_back();
    int count = 0;
    for (; !TakeIf(']'); ++count) {
      if (count > 0 && !TakeIf(',')) FailWanting("\",\" or \"]\"");
      ReadValue(depth + 1);
    }
    // A list without a fixed length takes any count, as it is then compared with itself.
    const int wanted = column_.lengths[depth].value_or(count);
    if (count != wanted) Fail("a list of " + std::to_string(count) + " instead of " + std::to_string(wanted));
    fields_[countField] = std::to_string(count);
  }

  void ReadNumber() {
    const std::string word(rest_.substr(0, rest_.find_first_of(",] ")));
    const std::optional<std::int64_t> number = ParseWhole(word);
    if (!number) Fail("\"" + word + "\" is no whole number");
    // Only LONG may go beyond 32 bits.
    if (column_.kind != Column::Kind::LONG && !std::in_range<std::int32_t>(*number)) Fail(word + " is too large");
    rest_.remove_prefix(word.size());
    // Written anew from the number, so "007" becomes "7".
    fields_.push_back(std::to_string(*number));
  }

  /// Only \" is an escape: other backslashes are for the program.
  void ReadQuoted() {
    Expect('"');
    std::string& text = fields_.emplace_back();
    while (!rest_.starts_with('"')) {
      if (rest_.empty()) FailWanting("a closing quote");
      // Drops the backslash, and the quote after it is then added like any other character. Since
      // the loop checks for a quote before this, an escaped one doesn't end the text.
      if (rest_.starts_with("\\\"")) rest_.remove_prefix(1);
      text += rest_.front();
      rest_.remove_prefix(1);
    }
    rest_.remove_prefix(1);
  }

  void JoinValues() {
    std::string joined;
    for (std::size_t i = 1; i < fields_.size(); ++i) {
      // Joined texts can be told apart only if none of them contains the joiner.
      if (fields_[i].find(column_.joiner) != std::string::npos) Fail("no text here may hold " + column_.joiner);
      joined += (i > 1 ? column_.joiner : "") + fields_[i];
    }
    // Field 0 is the count of the list. With the joiner "|", ["a","b"] becomes "2" and "a|b", and
    // an empty list "0" and an empty text.
    fields_ = {fields_[0], joined};
  }

  void SkipBlanks() {
    while (rest_.starts_with(' ')) rest_.remove_prefix(1);
  }

  bool TakeIf(char mark) {
    SkipBlanks();
    if (!rest_.starts_with(mark)) return false;
    rest_.remove_prefix(1);
    return true;
  }

  void Expect(char mark) {
    if (!TakeIf(mark)) FailWanting(mark == '"' ? "a quote" : std::string{'"', mark, '"'});
  }

  [[noreturn]] void FailWanting(const std::string& what) const {
    Fail(what + " is wanted " + (rest_.empty() ? "at the end" : "before " + std::string(rest_)));
  }

  [[noreturn]] void Fail(const std::string& message) const { throw Mistake(place_, message); }

  const Column& column_;
  const Place& place_;
  // A view into the caller's cell, which must live as long as the reader.
  std::string_view rest_;
  std::vector<std::string> fields_;
};

}  // namespace

Column Column::Parse(const Place& place, const std::string& word) {
  const std::size_t colon = word.find(':');
  Column column{.name = word.substr(0, colon)};
  if (colon == std::string::npos) return column;

  const Mistake unknown(place, "\"" + word.substr(colon + 1) + "\" is no type");
  std::size_t next = word.find('[', colon);
  // Without a bracket next is npos; substr then takes the rest of the word, and the loop below
  // doesn't run.
  const auto kind = COLUMN_KINDS.find(word.substr(colon + 1, next - colon - 1));
  if (kind == COLUMN_KINDS.end()) throw unknown;
  column.kind = kind->second;

  while (next < word.size()) {
    const std::size_t close = word.find(']', next);
    if (word[next] != '[' || close == std::string::npos) throw unknown;
    const std::string inside = word.substr(next + 1, close - next - 1);
    // A number in the brackets fixes the length, and empty brackets leave it open. Anything else
    // is the joiner, also with an open length: "names:text[|]" is a list of any length joined by
    // "|".
    const std::optional<std::int64_t> length = ParseWhole(inside);
    column.lengths.push_back(length ? std::optional(static_cast<int>(*length)) : std::nullopt);
    if (!length && !inside.empty()) column.joiner = inside;
    next = close + 1;
  }
  // JoinValues expects one count followed by texts, so a joiner is allowed only for a single list
  // of texts.
  if (!column.joiner.empty() && (!HoldsTexts(column) || column.lengths.size() > 1)) throw unknown;
  return column;
}

std::vector<std::string> Column::MakeFields(const Place& place, const std::string& cell) const {
  return CellReader(*this, place, cell).Read();
}

}  // namespace pack
