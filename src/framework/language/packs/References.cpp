/*
 * Replaces formulas in the translations by their results, changing the records in place. A
 * Resolver follows references depth first, so a source gets its final lines before a dependent
 * record reads them. The set seen_ holds the records that were opened and resolved_ those that
 * finished with no reference left; a record in the first but not the second is still open or had
 * to stay. CompleteLine puts back the position tags, which are left out while a formula is worked
 * out.
 */
#include "framework/language/packs/References.h"

#include <algorithm>
#include <set>

#include "framework/language/LanguageText.h"
#include "framework/language/packs/PackRows.h"
#include "framework/runtime/text/StringEx.h"
#include "framework/runtime/text/StringUtil.h"

namespace lang {

namespace {

/// Formulas that double each other's results must not fill the memory.
constexpr std::size_t MAX_FORMULA_RESULT = 0x10000;

/// The numbers behind the "#" signs of a text.
std::vector<int> ReferredIds(std::string_view text) {
  std::vector<int> ids;
  for (std::size_t at = text.find('#'); at != text.npos; at = text.find('#', at + 1)) {
    const std::string_view rest = text.substr(at + 1), digits = rest.substr(0, rest.find_first_not_of("0123456789"));
    if (!digits.empty()) ids.push_back(TryParseInt(digits).value_or(-1));
  }
  return ids;
}

/// What stands behind the "=" of a reference or a formula; none for a plain line.
std::optional<std::string_view> FormulaOf(std::string_view line) {
  const std::string_view text = StringUtil::Trim(WithoutPositionTags(line));
  // Both the "=" and a number behind a "#" are needed, so a translation such as "= 3" stays plain
  // text. The result points into the line.
  if (!text.starts_with('=') || ReferredIds(text).empty()) return std::nullopt;
  return text.substr(text.find_first_not_of('='));
}

bool IsPlainReference(std::string_view formula) {
  formula = StringUtil::Trim(formula);
  return formula.starts_with('#') && formula.find_first_not_of("0123456789", 1) == formula.npos;
}

std::string_view SkipBlanks(std::string_view text) {
  constexpr std::string_view wideBlank = "\u3000";
  while (text.starts_with(' ') || text.starts_with(wideBlank))
    text.remove_prefix(text[0] == ' ' ? 1 : wideBlank.size());
  return text;
}

class Resolver {
 public:
  explicit Resolver(LangPackTemplate& records) : records_(records) {}

  /// Depth first, with a stack of its own: a pack may chain thousands of records.
  void Resolve(int first) {
    // If 1 is "=#2" and 2 is "=#1", both are opened; 2 finds 1 seen but not resolved and stays as
    // written, and then so does 1.
    std::vector<int> open;
    if (seen_.insert(first).second) open.push_back(first);
    while (!open.empty()) {
      LangPackRecord& record = *records_.Find(open.back());
      if (const std::optional<int> next = FindUnseenSource(record)) {
        seen_.insert(*next);
        open.push_back(*next);
        continue;
      }
      if (ResolveLines(record)) resolved_.insert(record.Id);
      open.pop_back();
    }
  }

 private:
  std::optional<int> FindUnseenSource(const LangPackRecord& record) const {
    for (const std::string& line : record.To) {
      for (const int id : ReferredIds(FormulaOf(line).value_or(""))) {
        if (records_.Find(id) && !seen_.contains(id)) return id;
      }
    }
    return std::nullopt;
  }

  /// Null unless the first number of the text names a record that has its final lines.
  const LangPackRecord* FindResolved(std::string_view text) const {
    const std::vector<int> ids = ReferredIds(text);
    return !ids.empty() && resolved_.contains(ids[0]) ? records_.Find(ids[0]) : nullptr;
  }

  /// False when a reference had to stay.
  bool ResolveLines(LangPackRecord& record) const {
    for (std::string& line : record.To) {
      const std::optional<std::string_view> formula = FormulaOf(line);
      if (!formula) continue;
      // A plain reference stands for the whole record, so its other lines are dropped. The loop
      // has to end here, as TakeOver replaces the array that it runs over.
      if (IsPlainReference(*formula)) return TakeOver(record, FindResolved(*formula));
      line = CompleteLine(record, Evaluate(record, *formula));
    }
    return true;
  }

  static bool TakeOver(LangPackRecord& record, const LangPackRecord* source) {
    if (!source) return false;
    record.To = source->To;
    if (PositionTagLength(record.From[0]) == 0) return true;
    // The copied lines may carry the other record's position tags, which are exchanged for this
    // record's own.
    for (std::string& line : record.To) line = CompleteLine(record, std::string(WithoutPositionTags(line)));
    return true;
  }

  /// Joins the items MID(...) and &'...'; whatever else stands there ends the formula.
  std::string Evaluate(const LangPackRecord& record, std::string_view rest) const {
    // With "Bureau2" as text 12, MID(#00012,1,-1)&'3' first yields the arguments #00012, 1 and -1
    // and the item "Bureau", then the literal "3", together "Bureau3". An item without its closing
    // sign ends the formula with the result so far.
    std::string result;
    for (;;) {
      rest = SkipBlanks(rest);
      const bool isLiteral = rest.starts_with('&');
      if (!isLiteral && !StringEx::EqualsIgnoreCase(rest.substr(0, 3), "MID")) return result;
      rest = SkipBlanks(rest.substr(isLiteral ? 1 : 3));
      const std::size_t end = rest.find(isLiteral ? '\'' : ')', 1);
      if (end == rest.npos) return result;
      const std::string inner(TrimAny(StringUtil::Trim(rest.substr(0, end + 1)), "()'\""));
      const std::optional<std::string> item = isLiteral ? inner : Mid(StringUtil::Split(inner, ","));
      // The limit counts bytes. If records join the one before to itself, 1 byte grows to 65536 in
      // 16 steps, and the next step throws.
      if (!item || result.size() + item->size() > MAX_FORMULA_RESULT) {
        throw FormatException("The formula of " + RecordKey(record.Id) + " doesn't fit its text.");
      }
      result += *item;
      rest.remove_prefix(end + 1);
    }
  }

  /// Text, start from 1 and count, in UTF-16 units. A negative start or count is taken from the end.
  std::optional<std::string> Mid(const Array<std::string>& arguments) const {
    if (arguments.Length() < 2) return std::nullopt;
    const LangPackRecord* const source = FindResolved(arguments[0]);
    const std::string_view text = source && !source->To.empty() ? WithoutPositionTags(source->To[0]) : arguments[0];
    const bool hasCount = arguments.Length() > 2;
    const std::optional<std::int64_t> start = TryParseInt(arguments[1]),
                                      count = hasCount ? TryParseInt(arguments[2]) : 0;
    if (!start || !count) return std::nullopt;
    const int length = StringEx::Length(text);
    // In a text of 7 units, 1 and -1 give 0 to 6, 2 and 3 give 1 to 4, and -3 without a count
    // gives 4 to 7. A start of 0 gives -1 and is refused.
    const std::int64_t begin = arguments[1].starts_with('-') ? length + *start : *start - 1;
    const std::int64_t end = !hasCount || arguments[2].starts_with('-') ? length + *count : begin + *count;
    if (begin < 0 || end < begin || end > length) return std::nullopt;
    return StringEx::SubstringJ(text, static_cast<int>(begin), static_cast<int>(end));
  }

  LangPackTemplate& records_;
  std::set<int> seen_, resolved_;
};

}  // namespace

// Needs a source with at least one line. Leading copies of the position are removed before one is
// added, so a second call changes nothing more.
std::string CompleteLine(const LangPackRecord& record, std::string line) {
  const std::string& source = record.From[0];
  if (source.ends_with(POSITION_END) && !line.ends_with(POSITION_END)) line += POSITION_END;
  const std::string position = source.substr(0, PositionTagLength(source));
  std::string_view text = line;
  while (!position.empty() && text.starts_with(position)) text.remove_prefix(position.size());
  return position + std::string(text);
}

void ResolveReferences(LangPackTemplate& records) {
  // One resolver serves all records, so its sets keep a record from being worked out twice. An
  // exception leaves earlier records already changed.
  Resolver resolver(records);
  for (const LangPackRecord& record : records.All()) resolver.Resolve(record.Id);
}

}  // namespace lang
