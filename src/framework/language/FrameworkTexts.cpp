/*
 * Builds the tables that turn the built-in texts into the chosen language and looks up console
 * wording in them. The pack's records are matched to the rows of the translate and soft label
 * tables, with English as the fallback. The longer constructor runs the shorter one first, then
 * fills multiLang from the table in this file and the built-in pack for the code. On a console, or
 * with joystick emulation, it also loads consoleWording from two packaged sources, which
 * FindConsoleWording searches.
 */
#include "framework/language/FrameworkTexts.h"

#include <algorithm>
#include <array>
#include <map>

#include "framework/language/BuiltInTexts.h"
#include "framework/language/LanguageList.h"
#include "framework/language/LanguageText.h"
#include "framework/language/packs/BuiltInPack.h"
#include "framework/language/packs/LanguagePack.h"
#include "framework/resources/JarInflater.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/text/StringEx.h"
#include "framework/runtime/text/StringUtil.h"

namespace {

// The values index both the rows of BUILTIN_MULTI_LANG_TABLE and CONSOLE_TAGS, so the order must
// be the same in all three. Rows with fewer than six strings leave the remaining columns empty.
enum Column { JAPANESE_COLUMN, ENGLISH_COLUMN, SIMPLIFIED_COLUMN, TRADITIONAL_COLUMN, KOREAN_COLUMN, THAI_COLUMN };

/// Where a column is empty, the English counts.
constexpr std::array<std::string_view, 6> BUILTIN_MULTI_LANG_TABLE[] = {
    {"広告まで <0>秒", "Ad in <0> sec.", "广告播放前 <0>秒", "廣告播放前 <0>秒", "광고까지 <0>초"},
    {"アプリ情報>権限から権限を許可して頂く必要があります。", "Permission is needed by going to App info> Permissions.",
     "需要从应用信息>权限管理中开启权限。", "需要從應用程式咨詢>權限管理中開啟權限。",
     "앱 정보>권한 에서 권한을 허가해 주십시오."},
    {"有償", "Paid", "付費", "收费", "유료"},
    {"無償", "Free", "免費", "免费", "무료"},
    {"スクリーンショットを端末へ保存する為に次の画面でストレージ権限を許可してください。",
     "In order to save the screenshot to your device, please allow storage permission on the next screen."},
    {"オファーウォールをご利用の際は、<br>端末の「設定 > プライバシー > "
     "広告」で<br>追跡の制限を解除し、アプリを再起動して下さい。",
     "To use the offer wall, turn off the limit on ad tracking<br>in Settings > Privacy > Advertising,<br>then restart "
     "the app."},
    {"広告読み込み中", "Loading Advert"},
    {"この後、動画広告が表示されるよ", "After this, ads video will be played."},
    {"この後、オファーウォールが表示されるよ", "After this, an offerwall is shown up."},
    {"カレンシーセールが\n始まりました！", "We're having\na currency sale."},
    {"データ受信", "Recieve Data"},
    {"ｺｰﾄﾞ入力", "Enter Code"},
    {"最終更新[<0>]<br>ヌブラアカウントに紐づいたデータが見つかりました。<br>このデータで復元しますか?",
     "Last updated <0><br> We've found data associated with your Nuvra's account. <br> Do you want to restore with "
     "this data?"},
    {"ヌブラランドの<br>フレンドから探す", "Find from<br>NuvraLand's friend."},
    {"ﾊｲｽｺｱ", "High Score", "纪录", "最高得分", "최고 점수", "คะแนนสูงสุด"},
    {"ロードに失敗しました<br>１つ前のデータへ戻しますか？", "Load failed. Return to previous data?"},
};

/// For each column: its name in "console_NAME.txt", and at the start of its lines in "cstext.txt".
constexpr std::pair<const char*, const char*> CONSOLE_TAGS[] = {{"ja", "ja"}, {"en", "en"}, {"zh-cn", "sc"},
                                                                {"zh", "tc"}, {"ko", "ko"}, {"th", "th"}};

// Expects a code in lower case. The tests for zh-cn and zh-sg must come before the general one for
// zh, which takes the rest, such as zh-tw, as traditional. English is matched exactly, so en-gb
// gives none and the caller chooses the fallback.
std::optional<Column> ColumnOf(const std::string& code) {
  if (code.starts_with("ja")) return JAPANESE_COLUMN;
  if (code == "en" || code == "en-us") return ENGLISH_COLUMN;
  if (code.starts_with("zh-cn") || code.starts_with("zh-sg")) return SIMPLIFIED_COLUMN;
  if (code.starts_with("zh")) return TRADITIONAL_COLUMN;
  if (code.starts_with("ko")) return KOREAN_COLUMN;
  if (code.starts_with("th")) return THAI_COLUMN;
  return std::nullopt;
}

TranslationTable MakeBuiltInMultiLangTable(const std::string& code, Column column) {
  TranslationTable table;
  // The sources are Japanese themselves, so there is nothing to look up.
  if (column == JAPANESE_COLUMN) return table;
  for (const auto& row : BUILTIN_MULTI_LANG_TABLE) {
    // In the Thai column the row for "有償" is empty, so its wording is "Paid", whereas "ﾊｲｽｺｱ" has
    // a Thai text of its own.
    table.Put(std::string(row[JAPANESE_COLUMN]), std::string(row[row[column].empty() ? ENGLISH_COLUMN : column]));
  }
  for (const auto& [source, translation] : lang::GetBuiltInLanguagePack(code, true)) table.Put(source, translation);
  return table;
}

/// Hands the translations of a pack to the rows of the built-in tables. A record serves a row for each of its
/// positions.
class PackTranslations {
 public:
  // Gathers the pack's records for the framework's texts, then the ids under which the packaged
  // Japanese template lists each source text. Without a pack, or with no such records, both
  // collections stay empty and Translate gives English throughout.
  explicit PackTranslations(const LanguagePack* pack) {
    if (!pack) return;
    for (const LangPackRecord* record : pack->Records().OfFile(LangPackTemplate::FRAMEWORK_FILE)) {
      unused_.push_back({record, record->Positions.size()});
    }
    if (unused_.empty()) return;
    const LangPackTemplate japanese = LangPackTemplate::ReadPackaged(true);
    for (const LangPackRecord* record : japanese.OfFile(LangPackTemplate::FRAMEWORK_FILE)) {
      // One Japanese text can stand under several ids, kept here in the template's order.
      ids_[record->From[0]].push_back(record->Id);
    }
  }

  /// English where the pack has nothing.
  Array<TranslationTable::Row> Translate(std::span<const BuiltInText> table) {
    Array<TranslationTable::Row> rows;
    for (const BuiltInText& text : table) {
      rows.push_back({std::string(text.japanese), std::string(text.english)});
      const auto ids = ids_.find(rows.back()[0]);
      // The English search serves Japanese texts that the template doesn't know. A known text
      // whose ids yield no record isn't searched for again and keeps its English.
      const auto found = ids != ids_.end() ? FindByIds(ids->second) : FindByEnglish(text.english);
      if (found == unused_.end()) continue;
      // A record without a translation leaves the English in place but still uses up one of its
      // rows.
      if (!found->record->To.empty()) rows.back()[1] = found->record->To[0];
      // A record with two positions serves two rows and is then removed, so a third row with the
      // same text has to find another record. The erase invalidates the iterator, which isn't used
      // afterwards.
      if (--found->rowsLeft == 0) unused_.erase(found);
    }
    return rows;
  }

 private:
  struct Unused {
    const LangPackRecord* record;
    std::size_t rowsLeft;
  };
  using Place = std::vector<Unused>::iterator;

  /// The last of the ids that has a record left, provided that the first one has.
  Place FindByIds(const std::vector<int>& ids) {
    // With ids 4, 9 and 12, of which 12 is used up, the result is the record of 9. If 4 is used
    // up, the loop stops at once and finds nothing, even when 9 is left.
    Place found = unused_.end();
    for (const int id : ids) {
      const Place place = std::ranges::find(unused_, id, [](const Unused& each) { return each.record->Id; });
      if (place != unused_.end()) found = place;
      if (found == unused_.end()) break;
    }
    return found;
  }

  // Searches from the back and passes over records without a translation.
  Place FindByEnglish(std::string_view english) {
    const auto last = std::find_if(unused_.rbegin(), unused_.rend(), [&](const Unused& each) {
      return each.record->From[0] == english && !each.record->To.empty();
    });
    // The base of a reverse iterator points one element past its own, so it is advanced once to
    // reach the record that was found.
    return last == unused_.rend() ? unused_.end() : std::next(last).base();
  }

  // The records that can still serve rows. It shrinks during Translate, so the order of the calls
  // influences the result.
  std::vector<Unused> unused_;
  std::map<std::string, std::vector<int>> ids_;  // by Japanese text
};

/// Wherever they stand.
std::string WithoutAnyPositionTag(std::string_view marked) {
  std::string text = StringUtil::Replace(marked, lang::POSITION_END, "");
  // Removes tags made of "po=", at least one small letter and the closing bracket; one without
  // letters stays. After a removal the position isn't advanced, so a tag directly behind is found
  // too, and otherwise the step by one keeps the loop moving.
  for (std::size_t at = 0; (at = text.find("<po=", at)) != text.npos;) {
    const std::size_t end = text.find_first_not_of("abcdefghijklmnopqrstuvwxyz", at + 4);
    if (end != text.npos && end > at + 4 && text[end] == '>') {
      text.erase(at, end + 1 - at);
    } else {
      ++at;
    }
  }
  return text;
}

/// A line with the source, then one with its wording; "//" begins a comment.
void ReadConsoleFile(const std::string& tag, TranslationTable& table) {
  // Holds the source while its wording is awaited. It is empty at the start and after each pair,
  // so lines alternate between the two roles.
  std::optional<std::string> source;
  for (std::string& line :
       StringUtil::Split(lang::ReadPackagedText("console_" + tag + ".txt").value_or(""), "\n", true)) {
    // Skipped before the roles change, so a comment may stand between a source and its wording.
    if (line.starts_with("//")) continue;
    line.erase(0, lang::PositionTagLength(line));
    if (source) table.Put(*source, line);
    // A last source without a wording is dropped, since a pair is stored at its second line.
    source = source ? std::nullopt : std::optional(line);
  }
}

/// Lines such as en:"source"=>"wording".
void ReadSharedConsoleFile(const std::string& tag, TranslationTable& table) {
  const std::optional<Bytes> content = lang::ReadPackaged(LanguageList::ARCHIVE);
  if (!content) return;
  // Spaces go first, as they would shield the quotation marks from being trimmed; position tags go
  // last.
  const auto clean = [](std::string_view text) {
    return WithoutAnyPositionTag(lang::TrimAny(StringUtil::Trim(text), "\""));
  };
  const auto lines = StringUtil::LoadStringArray(JarInflater(*content), "cstext.txt");
  for (const std::string& line : lines.value_or(Array<std::string>())) {
    // Cuts off the language tag: th:"A"=>"B" leaves "A"=>"B". Without a colon, find gives npos,
    // which plus 1 is 0, so the whole line is kept.
    const std::string pair = line.substr(line.find(':') + 1);
    // The last arrow divides the line, so a source may contain "=>" but a wording can't.
    const std::size_t arrow = pair.rfind("=>");
    if (!line.starts_with(tag) || arrow == pair.npos) continue;
    const std::string wording = clean(pair.substr(arrow + 2));
    // A line whose wording is still blank adds nothing to the table.
    if (!wording.empty()) table.Put(clean(pair.substr(0, arrow)), wording);
  }
}

}  // namespace

FrameworkTexts::FrameworkTexts(const LanguagePack* pack) {
  // One object serves both tables: records used up by the first are gone for the second, so
  // swapping the next two lines could change which wording a row gets.
  PackTranslations translations(pack);
  texts = TranslationTable::OfTexts(translations.Translate(BUILTIN_TRANSLATE_TABLE), true);
  softLabels = TranslationTable::OfLabels(translations.Translate(BUILTIN_SOFTLABEL_TABLE));
}

FrameworkTexts::FrameworkTexts(const LanguagePack* pack, const std::string& code, bool japanese)
    : FrameworkTexts(pack) {
  // The flag decides just for codes that ColumnOf doesn't know.
  const Column column = ColumnOf(StringEx::ToLowerCase(code)).value_or(japanese ? JAPANESE_COLUMN : ENGLISH_COLUMN);
  multiLang = MakeBuiltInMultiLangTable(code, column);
  // Elsewhere consoleWording stays empty.
  if (!Config::IsConsole() && !Language::IsJoystickEmulation()) return;
  ReadConsoleFile(CONSOLE_TAGS[column].first, consoleWording);
  ReadSharedConsoleFile(CONSOLE_TAGS[column].second, consoleWording);
}

bool FrameworkTexts::IsMultiLangSource(std::string_view text) {
  return std::ranges::any_of(BUILTIN_MULTI_LANG_TABLE, [&](const auto& row) {
    // The line feed may also be spelt as a backslash and an n, as in the row about the currency
    // sale.
    return text == row[JAPANESE_COLUMN] || text == StringUtil::Replace(row[JAPANESE_COLUMN], "\n", "\\n");
  });
}

std::optional<std::string> FrameworkTexts::FindConsoleWording(const std::string& text) const {
  // The tag in front is set aside for the search and put back before the wording, so the text
  // keeps its place on the screen.
  const std::string position = text.substr(0, lang::PositionTagLength(text));
  // With a tag in front, those further inside are removed as well; a text without one is searched
  // for as it is.
  const std::string source = position.empty() ? text : WithoutAnyPositionTag(text);
  // The text as it stands goes before its form with break tags, and each is tried a second time
  // without carriage returns at its end.
  for (const std::string& key : {source, lang::WithBreakTags(source)}) {
    const std::string* wording = consoleWording.Find(key);
    if (!wording) wording = consoleWording.Find(key.substr(0, key.find_last_not_of('\r') + 1));
    if (wording) return position + *wording;
  }
  return std::nullopt;
}
