/*
 * Shrinks the pack text that a translator gets. The constructor splits it into a header and
 * entries by id, paired with their template records; WriteFormulas turns repeats into formulas,
 * TakeOverFromProducts fills in translations from the archive, and Write assembles the output.
 * Formulas must come first, as the take-over skips entries that have a base. Lines stay in their
 * written form, with doubled quotes, from reading to writing.
 */
#include "framework/language/packs/PackOptimizer.h"

#include <algorithm>
#include <cctype>

#include "base/Numbers.h"
#include "base/Text.h"
#include "framework/language/LanguageList.h"
#include "framework/language/LanguageText.h"
#include "framework/language/packs/PackRows.h"
#include "framework/resources/JarInflater.h"
#include "framework/runtime/Log.h"
#include "framework/runtime/text/StringEx.h"
#include "framework/runtime/text/StringUtil.h"

namespace {

/// A name and the number at its end, such as "Desk" and "+2".
struct NameElement {
  // Works on UTF-16 units so that a Roman numeral is one character of the set. If the source has
  // nothing else, the search gives npos, npos + 1 is 0 and Text is empty.
  explicit NameElement(const std::string& source) {
    const std::u16string units = ToUtf16(source);
    const std::size_t length = units.find_last_not_of(u"+-0123456789ⅠⅡⅢⅣⅤⅥⅦⅧⅨⅩ") + 1;
    Text = ToUtf8(units.substr(0, length));
    Footer = ToUtf8(units.substr(length));
  }

  std::string Text, Footer;
};

/// None unless it gives exactly `line`.
std::optional<std::string> FormulaFor(const std::string& line, const std::string& footer, const LangPackRecord& base,
                                      const std::string& baseLine) {
  // With a base source "Desk+1" translated as "Bureau+1", cut is 2 and kept is 8 - 2 = 6. For the
  // footer "+2" the line must be "Bureau" + "+2", and with base 12 the formula is
  // =MID(#00012,1,-2)&'+2'. A translation that writes the number differently stays plain text.
  const std::string reference = lang::RecordKey(base.Id);
  const int cut = StringEx::Length(NameElement(base.From[0]).Footer), kept = StringEx::Length(baseLine) - cut;
  if (cut == 0) return line == baseLine ? std::optional("=" + reference) : std::nullopt;
  if (kept < 0 || StringEx::SubstringJ(baseLine, 0, kept) + footer != line) return std::nullopt;
  return "=MID(" + reference + ",1,-" + std::to_string(cut) + ")&'" + footer + "'";
}

int LengthOfLines(const Array<std::string>& lines) { return StringEx::Length(lang::Join(lines, "")); }

// Keeps the slash; without one, npos + 1 is 0 and the folder is empty.
std::string FolderOf(const std::string& file) { return file.substr(0, file.rfind('/') + 1); }

/// 2 for the device's locale, 1 for its language, else 0.
int FitToDevice(const SharedBytes& pack) {
  const std::string locale = StringEx::ToLowerCase(JLocale::GetDefault().ToString());
  const std::optional<std::string> code = Language::GetLanguagePackInfo(pack).Code;
  if (!code) return 0;
  return StringEx::EqualsIgnoreCase(*code, locale) ? 2 : StringEx::EqualsIgnoreCase(*code, lang::BaseOf(locale));
}

/// "fr" of "game_fr.csv".
std::optional<std::string> FooterOfFile(const std::string& file) {
  // The last underscore counts, so "game_pt_BR.csv" gives "BR". One in a folder name, as in
  // "my_app/text.csv", gives "app/text", which the slash rules out.
  const std::size_t begin = file.rfind('_') + 1;
  const std::string footer = file.substr(begin, file.rfind('.') - begin);
  const bool isWord = !footer.empty() && std::ranges::all_of(footer, [](unsigned char c) { return std::isalpha(c); });
  return begin > 0 && isWord ? std::optional(footer) : std::nullopt;
}

}  // namespace

PackOptimizer::Result PackOptimizer::OptimizeLanguagePack(const std::string& pack, const std::string& templateText,
                                                          bool separate) {
  PackOptimizer optimizer(pack, templateText);
  optimizer.WriteFormulas();
  optimizer.TakeOverFromProducts();
  // The saved length is that of the replaced lines, without regard to the formulas: two equal
  // texts of 8 units are logged as 16 => 8, or -50%.
  const int total = optimizer.totalLength_, saved = optimizer.savedLength_;
  Log::Println("言語パックの最適化:" + std::to_string(total) + " => " + std::to_string(total - saved) + " 文字 (-" +
               std::to_string(Div(saved * 100, total)) + "%)");
  return optimizer.Write(separate);
}

PackOptimizer::PackOptimizer(const std::string& pack, const std::string& templateText) : template_(templateText) {
  // The header ends before the line feed, which RecordText supplies again in front of each row.
  // The search needs quoted keys, as PackRow::Text writes them.
  const std::size_t headerEnd = pack.find("\n\"#");
  if (headerEnd == pack.npos) throw FormatException("the pack has no record");
  header_ = pack.substr(0, headerEnd);
  for (const auto& [id, lines] : lang::ReadLangPackRecords(pack)) {
    entries_[id] = {lines, template_.Find(id)};
    totalLength_ += LengthOfLines(lines);
  }
}

void PackOptimizer::WriteFormulas() {
  std::map<std::string, const Entry*> bases;
  for (auto& [id, entry] : entries_) {
    if (!entry.source || entry.source->From.Length() != 1 || entry.lines.Length() != 1) continue;
    const NameElement name(entry.source->From[0]);
    // Texts of nothing but digits and signs would otherwise share the empty name.
    if (name.Text.empty()) continue;
    // The entries come in id order and emplace keeps what is there, so the lowest id becomes the
    // base of a name and is itself never turned into a formula here. The pointers hold because map
    // nodes don't move.
    const Entry* const base = bases.emplace(name.Text, &entry).first->second;
    if (base == &entry) continue;
    const std::optional<std::string> formula = FormulaFor(entry.lines[0], name.Footer, *base->source, base->lines[0]);
    if (!formula) continue;
    savedLength_ += LengthOfLines(entry.lines);
    entry.lines = {*formula};
    entry.base = base;
  }
}

void PackOptimizer::TakeOverFromProducts() {
  const std::optional<Bytes> content = lang::ReadPackaged(LanguageList::ARCHIVE);
  if (!content) return;
  JarInflater archive(*content);
  archive.useLanguagePack_ = false;
  std::map<std::string, std::pair<int, std::string>> best;  // fit and file, by folder
  for (const std::string& file : archive.GetFiles()) {
    if (FolderOf(file).empty() || !file.ends_with(".csv")) continue;
    const int fit = FitToDevice(archive.GetData(file).value());
    // A folder starts with fit 0, so a pack that doesn't fit is not chosen, and among equals the
    // first file stays.
    if (fit > best[FolderOf(file)].first) best[FolderOf(file)] = {fit, file};
  }
  for (const auto& [folder, choice] : best) {
    if (choice.first > 0) TakeOver(archive, choice.second);
  }
}

void PackOptimizer::TakeOver(const JarInflater& archive, const std::string& file) {
  const std::string templateFile = FolderOf(file) + LangPackTemplate::FileName(true);
  const std::optional<SharedBytes> templateData = archive.GetData(templateFile);
  if (!templateData) throw FileNotFoundException(templateFile);
  const LangPackTemplate sources(StringUtil::Replace(StringUtil::GetString(*templateData), "\r", ""));
  const std::string pack = lang::DecodeText(archive.GetData(file).value());
  TakeOverHeader(pack);
  if (const std::optional<std::string> footer = FooterOfFile(file)) fileFooter_ = footer;

  // Ids count within one product's template, so translations are matched by file and complete
  // source lines instead.
  std::map<std::pair<std::string, std::vector<std::string>>, Array<std::string>> translations;  // by file and source
  for (const auto& [id, lines] : lang::ReadLangPackRecords(pack)) {
    const LangPackRecord* const source = sources.Find(id);
    // A formula names ids of the other product, which may stand for different texts here.
    const bool hasFormula = std::ranges::any_of(lines, [](const std::string& line) { return line.starts_with('='); });
    if (source && !hasFormula) translations.insert({{source->File, source->From}, lines});
  }
  for (auto& [id, entry] : entries_) {
    if (!entry.source || entry.base) continue;
    const auto found = translations.find({entry.source->File, entry.source->From});
    if (found == translations.end()) continue;
    savedLength_ += LengthOfLines(entry.lines);
    entry.lines = found->second;
    entry.isTakenOver = true;
  }
}

void PackOptimizer::TakeOverHeader(const std::string& pack) {
  const std::vector<lang::PackRow> theirs = lang::ReadPackRows(pack);
  Array<std::string> lines;
  for (lang::PackRow& row : lang::ReadPackRows(header_)) {
    if (row.key == "@title" || row.key == "@language" || row.key == "@author") {
      const auto found = std::ranges::find(theirs, row.key, &lang::PackRow::key);
      // A field that the other pack lacks becomes empty; the remaining rows keep this pack's
      // values.
      row.value = found == theirs.end() ? "" : found->value;
    }
    lines.push_back(row.Text());
  }
  header_ = lang::Join(lines, "\n");
}

PackOptimizer::Result PackOptimizer::Write(bool separate) const {
  Result result{header_, "", fileFooter_};
  for (const auto& [id, entry] : entries_) {
    // A formula follows its base, so the reference and the text that it needs end up in the same
    // output.
    const bool isCopy = separate && (entry.base ? *entry.base : entry).isTakenOver;
    (isCopy ? result.copy : result.original) += lang::RecordText(id, entry.lines);
  }
  if (!result.copy.empty()) result.copy.insert(0, header_);
  return result;
}
