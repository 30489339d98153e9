/*
 * Makes the CSV sheet that a translator fills in. MakeLangPackTemplate reads the packaged
 * template, lets a SheetWriter write the header and records, stores that text, has it optimized
 * and names the result. A record's lines come from the loaded pack, from the built-in framework
 * texts or from the source itself. Records must run before FileName, because it sets usedPack_, on
 * which the default file name depends.
 */
#include <cctype>

#include "engine/system/Preferences.h"
#include "framework/io/storage/Storage.h"
#include "framework/language/Language.h"
#include "framework/language/LanguageState.h"
#include "framework/language/LanguageText.h"
#include "framework/language/packs/BuiltInPack.h"
#include "framework/language/packs/PackOptimizer.h"
#include "framework/language/packs/PackRows.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/Log.h"
#include "framework/runtime/text/StringEx.h"
#include "framework/runtime/text/StringUtil.h"

namespace {

constexpr std::pair<std::string_view, const char*> EMULATED_TITLES[] = {
    {"zh-CN", "简体字"},        {"zh-TW", "繁體字"},   {"ko-KR", "한국어"},     {"th-TH", "ไทย"},
    {"fr-FR", "フランス語"},    {"de-DE", "ドイツ語"}, {"it-IT", "イタリア語"}, {"es-ES", "スペイント語"},
    {"pt-BR", "ポルトガル語"},  {"ru-RU", "ロシア語"}, {"tr-TR", "トルコ語"},   {"hi-IN", "ヒンディ語"},
    {"id-ID", "インドネシア語"}};

// Gives the form that PackRow::Text expects, since that adds the outer quotes but doubles none
// inside.
std::string WithDoubledQuotes(std::string_view text) { return StringUtil::Replace(text, "\"", "\"\""); }

/// Writes the texts of a template as a pack, with the translations that are known already.
class SheetWriter {
 public:
  explicit SheetWriter(bool japanese) : japanese_(japanese) {
    if (Config::DEBUG) pack_ = LanguageState::Current()->pack;
    if (Config::FENRO_EDITOR) emulated_ = engine::Preferences::GetString("LANGUAGE_EMULATION");
    // Without a loaded pack, a sheet that isn't Japanese takes the framework texts of the current
    // language. Otherwise an emulated language supplies them; with none, builtIn_ stays empty.
    if (!pack_ && !japanese_) {
      builtIn_ = lang::GetBuiltInLanguagePack(Language::GetLanguageCode(), false);
    } else if (!emulated_.empty()) {
      builtIn_ = lang::GetBuiltInLanguagePack(emulated_, japanese_);
    }
  }

  std::string Header(int version) const {
    // Version 205 gives "2.05", where the remainder 5 needs its leading zero.
    const std::string versionText =
        std::to_string(version / 100) + "." + StringUtil::FormatString(version % 100, 2, '0');
    const lang::PackRow rows[] = {{"@title", Title()},
                                  {"@language", Code()},
                                  {"@scale", "auto"},
                                  {"@appli", std::to_string(Config::PID) + " - Do not change"},
                                  {"@version", versionText + " - Do not change"},
                                  {"@author", "nuvrawerk"}};
    Array<std::string> lines;
    for (const lang::PackRow& row : rows) lines.push_back(row.Text());
    // There is no line feed at the end, as RecordText begins its rows with one.
    return lang::Join(lines, "\n");
  }

  std::string Records(const LangPackTemplate& sources) {
    std::string text;
    for (const LangPackRecord& source : sources.All()) {
      if (FrameworkTexts::IsMultiLangSource(source.From[0])) continue;
      const LangPackRecord* const translated = pack_ ? pack_->Records().Find(source.Id) : nullptr;
      const bool isFromPack = translated && !translated->To.empty();
      text += lang::RecordText(source.Id, isFromPack ? TranslatedLines(*translated) : SourceLines(source));
      usedPack_ |= isFromPack;
    }
    return text;
  }

  std::string FileName(std::optional<std::string> footer) const {
    if (!footer) footer = DefaultFooter();
    // A footer that begins with an underscore gets no second one. The cleaning that follows
    // removes hyphens and dots too, so ".csv" has to be added last.
    std::string name = Config::OUTPUT_CSV_NAME + (footer->empty() || footer->starts_with('_') ? "" : "_") + *footer;
    std::erase_if(name, [](unsigned char c) { return !std::isalnum(c) && c != '_'; });
    return name + ".csv";
  }

 private:
  std::string Code() const {
    // A loaded pack takes precedence over the emulated language, and that over the sheet's own.
    if (pack_) return pack_->Code();
    if (!emulated_.empty()) return emulated_;
    return japanese_ ? "ja-JP" : "en-US";
  }

  std::string Title() const {
    if (pack_) return LanguageState::Current()->title;
    for (const auto& [code, title] : EMULATED_TITLES) {
      if (StringEx::EqualsIgnoreCase(code, emulated_)) return title;
    }
    return japanese_ ? "日本語" : "English";
  }

  std::string DefaultFooter() const {
    const std::string emulated = StringEx::ToLowerCase(emulated_);
    // Both Chinese variants would be shortened to the same language, so they get names of their
    // own, while "fr-FR" gives "fr".
    if (emulated == "zh-cn") return "sc";
    if (emulated == "zh-tw") return "tc";
    if (!emulated.empty()) return lang::BaseOf(emulated);
    if (japanese_) return "ja";
    // A pack for "pt-BR" gives "pt_BR", because FileName would drop the hyphen and run the parts
    // together.
    return usedPack_ && !StringEx::EqualsIgnoreCase(Code(), "en-US") ? StringUtil::Replace(Code(), "-", "_") : "";
  }

  /// Quotes that are doubled already stay one pair.
  static Array<std::string> TranslatedLines(const LangPackRecord& record) {
    // A line with ""hi"" is first reduced to "hi" and then doubled again, so both spellings come
    // out alike.
    Array<std::string> lines;
    for (const std::string& line : record.To)
      lines.push_back(WithDoubledQuotes(StringUtil::Replace(line, "\"\"", "\"")));
    return lines;
  }

  /// Without position tags, which the loader adds again, and without the lines that are empty then.
  Array<std::string> SourceLines(const LangPackRecord& record) {
    Array<std::string> lines;
    for (std::string line : record.From) {
      // The lookup uses the line with its position tags, so it comes before they are removed.
      // Extracting uses up an entry: a later record with the same line keeps its source text, and
      // a second call of Records can give another result.
      if (record.File == LangPackTemplate::FRAMEWORK_FILE && builtIn_.contains(line))
        line = builtIn_.extract(line).mapped();
      const std::string_view text = lang::WithoutPositionTags(line);
      // If no line is left, RecordText writes nothing and the record is missing from the sheet.
      if (!text.empty()) lines.push_back(WithDoubledQuotes(text));
    }
    return lines;
  }

  const bool japanese_;
  std::shared_ptr<const LanguagePack> pack_;  // only developers get the translations of the loaded one
  std::string emulated_;                      // the language code that the editor pretends to have
  std::map<std::string, std::string> builtIn_;
  bool usedPack_ = false;
};

}  // namespace

Language::TranslatorSheet Language::MakeLangPackTemplate(bool japanese, int version, bool separate) {
  const std::string templateText = LangPackTemplate::ReadPackagedText(japanese);
  SheetWriter writer(japanese);
  PackOptimizer::Result pack{writer.Header(version) + writer.Records(LangPackTemplate(templateText))};
  Storage::Write(Storage::MEDIA_DATAFOLDER, true, "text.txt", StringEx::GetBytes(pack.original));
  try {
    // The assignment happens after success alone, so after a failure the variable still holds the
    // plain text and the sheet is made from that, except in debug mode.
    pack = PackOptimizer::OptimizeLanguagePack(pack.original, templateText,
                                               separate && japanese && !LanguageState::Current()->pack);
  } catch (const Exception& failure) {
    if (Config::DEBUG) throw;
    Log::Info("OptimizeLanguagePack", failure);
  }
  TranslatorSheet sheet{writer.FileName(pack.fileFooter), pack.original};
  if (!pack.copy.empty()) sheet.copyData = pack.copy;
  Log::Println("OUTPUT_NAME    file[" + sheet.file + "]");
  return sheet;
}
