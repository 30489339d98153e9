// Holds the Japanese texts of the sources against the English tables. That a text really goes through the tables on
// its way to the screen is for the robot's watch to see.

#include <gmock/gmock.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <set>
#include <sstream>

#include "base/Text.h"
#include "framework/language/Language.h"
#include "framework/language/LanguageText.h"
#include "framework/runtime/text/StringUtil.h"
#include "robot/GameTest.h"

namespace {

namespace fs = std::filesystem;

/// Japanese that needs no English: the texts that contain `text`, in the files whose path contains `place`.
struct Exemption {
  std::string_view place, text;
};

constexpr Exemption EXEMPTIONS[] = {
    // Below or beside the tables: the English stands next to the Japanese.
    {"engine/"},
    {"localservice/"},
    {"RetryDialog.cpp"},
    {"BillingManager.cpp", "復元"},
    // In branches for Japanese only
    {"MyFormBaseTexts.cpp", "万"},
    {"NumberTexts.cpp", "人"},
    {"PlanningBoxes.cpp", "万人"},
    {"subforms/platform/", "<0>万"},
    {"SubFormPlayPoint.cpp", "万人"},
    {"Proposal.cpp", "<1>"},
    {"SubFormAdditionFloor.cpp", "個"},
    {"SubFormAdditionFloor.cpp", "名"},
    {"SubFormCoinHistory.cpp", "有料のコイン"},
    // Names of languages, each in its own
    {"language/Language.cpp"},
    {"LanguageList.cpp"},
    // Compared with, never shown
    {"DigitSheet.cpp"},
    {"NuvraBasePayment.cpp", "保留中"},
    {"StringUtil.cpp", "さん"},
    // Logged by way of a table or a variable
    {"MailManager.cpp", "ﾒｰﾙを削除"},
    {"NewsForm.cpp", "失敗"},
    {"RequestBatch.cpp", "通信バッチ"},
    {"StaffConstants.h"},
    // No notification is ever posted
    {"Notifier.h"},
    // Tools and warnings for developers and translators
    {"BillingFormShop.cpp", "の購入"},
    {"FormManagerChange.cpp"},
    {"GraphicsImage.cpp"},
    {"Http.cpp", "UIスレッド"},
    {"ImageAtlasManager.cpp"},
    {"LanguageFormButton.cpp", "自動テキスト"},
    {"LanguageSelectFormSheets.cpp"},
    {"Links.cpp"},
    {"NuvraBase.cpp", "サーバー"},
    {"NuvraBaseStart.cpp", "ドメイン"},
    {"RecordTestData.cpp"},
    {"TranslatorSheet.cpp"},
};

/// Log lines and the messages of exceptions are for developers.
bool IsDiagnostic(std::string_view function) {
  static const std::set<std::string_view> others = {"Lib::Log", "LogMillis", "LogPush", "Note", "FailMember"};
  return function.find("Log::") != function.npos || function.ends_with("::Trace") || function.ends_with("Exception") ||
         others.contains(function);
}

struct Literal {
  std::string file, text;
  bool isDiagnostic = false;
};

/// Finds the string literals of C++ code. Neighbouring ones are joined, as the compiler does.
class LiteralReader {
 public:
  LiteralReader(std::string file, std::string code) : file_(std::move(file)), code_(std::move(code)) {}

  void ReadInto(std::vector<Literal>& literals) {
    for (SkipBlanks(); at_ < code_.size(); SkipBlanks()) {
      const std::string name = ReadName();
      if (name == "R" && Take("\"(")) {
        SkipPast(")\"");
      } else if (Sees("\"")) {
        std::string text;
        for (; Take("\""); SkipBlanks()) text += ReadUntil('"');
        literals.push_back({file_, text, std::ranges::any_of(calls_, IsDiagnostic)});
      } else if (Take("'")) {
        ReadUntil('\'');
      } else if (Take("(")) {
        calls_.push_back(name);
      } else if (Take(")")) {
        if (!calls_.empty()) calls_.pop_back();
      } else if (name.empty()) {
        ++at_;
      }
    }
    EXPECT_THAT(calls_, testing::IsEmpty()) << file_ << " was misread";
  }

 private:
  bool Sees(std::string_view mark) const { return std::string_view(code_).substr(at_).starts_with(mark); }

  bool Take(std::string_view mark) {
    if (!Sees(mark)) return false;
    at_ += mark.size();
    return true;
  }

  void SkipPast(std::string_view mark) {
    at_ = std::min(code_.find(mark, at_), code_.size() - mark.size()) + mark.size();
  }

  /// Comments too.
  void SkipBlanks() {
    while (true) {
      at_ = std::min(code_.find_first_not_of(" \n", at_), code_.size());
      if (code_[at_] != '/') return;
      if (Take("//")) {
        SkipPast("\n");
      } else if (Take("/*")) {
        SkipPast("*/");
      } else {
        return;
      }
    }
  }

  /// A name with its scopes, or a number with its digit separators.
  std::string ReadName() {
    const std::size_t begin = at_;
    const bool isNumber = std::isdigit(static_cast<unsigned char>(code_[at_]));
    const auto belongs = [&](unsigned char c) { return std::isalnum(c) || c == '_' || c == (isNumber ? '\'' : ':'); };
    while (belongs(code_[at_])) ++at_;
    return code_.substr(begin, at_ - begin);
  }

  std::string ReadUntil(char quote) {
    std::string text;
    for (char c; (c = code_.at(at_++)) != quote; text += c) {
      if (c != '\\') continue;
      c = code_.at(at_++);
      c = c == 'n' ? '\n' : c == 't' ? '\t' : c == 'b' ? '\b' : c;
    }
    return text;
  }

  const std::string file_, code_;
  std::size_t at_ = 0;
  std::vector<std::string> calls_;  // whose brackets are open
};

std::string ContentOf(const fs::path& path) {
  std::ostringstream content;
  content << std::ifstream(path).rdbuf();
  return content.str();
}

/// All texts of the code but the framework's tables, and the one that comes as a file.
std::vector<Literal> GatherLiterals() {
  const fs::path root = REPOSITORY, slogan = "assets/banner/friend_banner.txt";
  std::vector<Literal> literals = {{slogan, std::string(lang::TrimAny(ContentOf(root / slogan), "\n"))}};
  for (const fs::directory_entry& entry : fs::recursive_directory_iterator(root / "src")) {
    const fs::path& path = entry.path();
    if (path.extension() != ".cpp" && path.extension() != ".h") continue;
    if (path.filename() == "BuiltInTexts.h" || path.filename() == "FrameworkTexts.cpp") continue;
    LiteralReader(path.lexically_relative(root), ContentOf(path)).ReadInto(literals);
  }
  return literals;
}

bool HasKanaOrKanji(std::string_view text) {
  return std::ranges::any_of(ToUtf32(text), [](char32_t c) {
    return (c >= U'ぁ' && c <= U'ヺ') || (c >= U'一' && c <= U'鿿') || (c >= U'ｦ' && c <= U'ﾝ');
  });
}

bool Covers(const Exemption& exemption, const Literal& literal) {
  return literal.file.find(exemption.place) != std::string::npos &&
         literal.text.find(exemption.text) != std::string::npos;
}

}  // namespace

TEST_F(GameTest, EveryJapaneseTextThatCanBeShownHasItsEnglish) {
  setup_.language = "en";
  Play([](Robot& robot) {
    robot.Start();
    std::set<const Exemption*> needed;
    for (const Literal& literal : GatherLiterals()) {
      if (literal.isDiagnostic || !HasKanaOrKanji(literal.text)) continue;
      if (!HasKanaOrKanji(Language::TranslateText(literal.text, true))) continue;
      const Exemption* exemption =
          std::ranges::find_if(EXEMPTIONS, [&](const Exemption& each) { return Covers(each, literal); });
      if (exemption == std::end(EXEMPTIONS)) ADD_FAILURE() << literal.file << ": no English for " << literal.text;
      needed.insert(exemption);
    }
    for (const Exemption& exemption : EXEMPTIONS) {
      EXPECT_TRUE(needed.contains(&exemption)) << "needless exemption: " << exemption.place << " " << exemption.text;
    }
  });
}

TEST(EnglishTest, EveryTranslationStillHasItsSource) {
  std::set<std::string> sources;  // as the tables may spell them
  for (const Literal& literal : GatherLiterals()) {
    const std::string text = StringUtil::Replace(literal.text, "\n", "\\n");
    sources.insert({StringUtil::Replace(text, "\t", "\\t"), lang::WithBreakTags(literal.text)});
    for (const std::string& label : StringUtil::Cut(text, "\t")) sources.insert(label);
  }
  for (const fs::directory_entry& entry : fs::recursive_directory_iterator(fs::path(REPOSITORY) / "src/game")) {
    const fs::path& path = entry.path();
    if (path.extension() != ".tsv") continue;
    for (const std::string& line : StringUtil::Cut(ContentOf(path), "\n")) {
      if (line.empty() || line.starts_with("//")) continue;
      EXPECT_TRUE(sources.contains(line.substr(0, line.find('\t')))) << path << ": nothing shows " << line;
    }
  }
}
