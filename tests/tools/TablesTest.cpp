/*
 * Checks how tab-separated sources become the text entries of a pack, from one cell up to several
 * files. The column cases turn a cell into fields by the type in its column's description. The
 * table and translation tests write files through TableSources and read the entries back with
 * EntryTexts. Broken input is compared by its whole message, which has to name the place that a
 * person must correct.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "framework/runtime/text/StringUtil.h"
#include "support/TestFolder.h"
#include "tools/pack/Column.h"
#include "tools/pack/Tables.h"
#include "tools/pack/TextFile.h"
#include "tools/pack/Translations.h"

using testing::ElementsAre;
using testing::Pair;

namespace {

class TableSources {
 public:
  std::string Write(const std::string& name, const std::string& text) const {
    std::ofstream(folder_ / name) << text;
    return folder_ / name;
  }

  pack::PackEntries MakeTables() const {
    std::vector<std::string> files;
    return pack::MakeTables(Folder(), files);
  }

  /// Without the folder.
  template <class Step>
  std::string MistakeOf(Step step) const {
    try {
      step();
    } catch (const pack::Mistake& mistake) {
      // The folder is taken out wherever it occurs, because one message can name several files.
      return StringUtil::Replace(mistake.Message(), Folder() + "/", "");
    }
    return "none";
  }

 private:
  std::string Folder() const { return std::filesystem::path(folder_ / "any").parent_path(); }

  TestFolder folder_;
};

// The map sorts entries by name, so the expected lists below stand in byte order, with capitals
// first, whatever the order in the pack.
std::map<std::string, std::string> EntryTexts(const pack::PackEntries& entries) {
  std::map<std::string, std::string> texts;
  for (const auto& [name, content] : entries) texts[name] = {content.begin(), content.end()};
  return texts;
}

}  // namespace

TEST(Column, MakesCountedFieldsOrSaysWhatIsWrong) {
  // Lists are written with their count in front: [[6, 5, 1], [9]] gives 2 lists, then 3 and its
  // items, then 1 and its item. A size fixed in the type, as in [2], is checked but still written.
  // A sign in the brackets joins the items into one field, so an empty list leaves a 0 and an
  // empty field.
  const struct {
    const char *column, *cell, *result;
  } cases[] = {
      {"a", "-12", "-12"},
      {"a:long", "5000000000", "5000000000"},
      {"a:text", " [\"as it stands\\n", " [\"as it stands\\n"},
      {"a:int[]", "[]", "0"},
      {"a:int[][]", "[[6, 5, 1], [9]]", "2|3|6|5|1|1|9"},
      {"a:int[2][][2]", "[[[8,1]],[]]", "2|1|2|8|1|0"},
      {"a:text[]", R"(["a, b]","","\"c\"\n"])", R"(3|a, b]||"c"\n)"},
      {"a:text[&]", R"(["a","b"])", "2|a&b"},
      {"a:text[&]", "[]", "0|"},
      {"a:text[<br>]", R"(["a","b"])", "2|a<br>b"},
      {"a", "", "f: \"\" is no whole number"},
      {"a", "1.5", "f: \"1.5\" is no whole number"},
      {"a", "5000000000", "f: 5000000000 is too large"},
      {"a:int[]", "0", "f: \"[\" is wanted before 0"},
      {"a:int[]", "[1,2", "f: \",\" or \"]\" is wanted at the end"},
      {"a:int[]", "[1]]", "f: \"]\" means nothing here"},
      {"a:int[][2]", "[[1,2],[3]]", "f: a list of 1 instead of 2"},
      {"a:text[]", "[\"a]", "f: a closing quote is wanted at the end"},
      {"a:text[&]", R"(["salt & pepper"])", "f: no text here may hold &"},
      {"a:float", "1", "f: \"float\" is no type"},
      {"a:int[&]", "[]", "f: \"int[&]\" is no type"},
  };
  for (const auto& [column, cell, result] : cases) {
    std::string made;
    try {
      // The bars show where one field ends and the next begins; "f" stands for the place that
      // messages start with.
      made = pack::Join(pack::Column::Parse({"f"}, column).MakeFields({"f"}, cell), "|");
    } catch (const pack::Mistake& mistake) {
      made = mistake.Message();
    }
    EXPECT_EQ(made, result) << column << " " << cell;
  }
}

TEST(Tables, AreMadeOnceForEachLanguageAndListedInOrder) {
  TableSources sources;
  // The indented line continues the columns of talk, while the line with # is a comment.
  sources.Write("tables.txt", "# all\ntalk id:row name:text\n  lines:text[] mood\nevent id:key\nempty id:row\n");
  // Each text column is followed by its .en twin. The empty line and the // line give no rows, and
  // the row ids must count up from 0.
  sources.Write("talk.tsv",
                "id\tname\tname.en\tlines\tlines.en\tmood\n"
                "0\t猫\tCat\t[\"あ\",\"い\"]\t[\"A\",\"B\"]\t3\n\n// dogs\n"
                "1\t犬\tDog\t[]\t[]\t4\n");
  sources.Write("event.tsv", "id\n7\n2\n");
  sources.Write("empty.tsv", "id\n");
  // Only talk has texts, so it alone gets an English entry, where ["A","B"] becomes the fields 2,
  // A and B. Inside scr.inf the tables keep the order of tables.txt.
  EXPECT_THAT(EntryTexts(sources.MakeTables()),
              ElementsAre(Pair("English.lproj/talk.txt", "0\tCat\t2\tA\tB\t3\n1\tDog\t0\t4"), Pair("empty.txt", ""),
                          Pair("event.txt", "7\n2"), Pair("scr.inf", "talk.txt\nevent.txt\nempty.txt"),
                          Pair("talk.txt", "0\t猫\t2\tあ\tい\t3\n1\t犬\t0\t4")));
}

TEST(Tables, NameFileLineAndColumnOfAMistake) {
  const struct {
    const char *columns, *source, *message;
  } cases[] = {
      {"a b:text", "", "t.tsv: the header row is missing: a b b.en"},
      {"a b:text", "a\tb\n", "t.tsv:1: column 3 must be b.en, as in tables.txt"},
      {"a", "a\tb\n", "t.tsv:1: column 2 isn't in tables.txt"},
      {"a b", "a\tb\n1\t2\t3\n", "t.tsv:2: 3 cells for 2 columns"},
      {"a:text b", "a\ta.en\tb\n// note\nx\ty\tz\n", "t.tsv:3: column b: \"z\" is no whole number"},
      {"a:text[]", "a\ta.en\n[\"x\",\"y\"]\t[\"x\"]\n", "t.tsv:2: column a.en: 1 texts for 2 in Japanese"},
      {"id:row", "id\n0\n2\n", "t.tsv:3: column id: this is row 1"},
      {"id:key", "id\n5\n5\n", "t.tsv:3: column id: 5 again"},
  };
  for (const auto& [columns, source, message] : cases) {
    // A new folder for each case keeps the files of one from reaching the next.
    TableSources sources;
    sources.Write("tables.txt", std::string("t ") + columns);
    sources.Write("t.tsv", source);
    EXPECT_EQ(sources.MistakeOf([&] { sources.MakeTables(); }), message);
  }
}

TEST(Translations, AreJoinedWithoutRepeats) {
  TableSources sources;
  // The file name decides the entry: softkeys.tsv and japanese.tsv have one each, and the others
  // are joined into the English text.txt. A pair that occurs twice is kept once, at its first
  // place. "\\t" is a backslash and a t within a text, not the tab that parts the two sides, and
  // an empty translation stays.
  const std::vector<std::string> files = {sources.Write("a.tsv", "// menu\n戻る\tGo back\nはい\\tいいえ\tYes\\tNo\n"),
                                          sources.Write("b.tsv", "戻る\tGo back\n\n人\t\n"),
                                          sources.Write("softkeys.tsv", "戻る\tBack\n"),
                                          sources.Write("japanese.tsv", "戻る\tもどる\n")};
  EXPECT_THAT(EntryTexts(pack::JoinTranslations(files)),
              ElementsAre(Pair("English.lproj/softkey.txt", "戻る\tBack"),
                          Pair("English.lproj/text.txt", "戻る\tGo back\nはい\\tいいえ\tYes\\tNo\n人\t"),
                          Pair("Japanese.lproj/text.txt", "戻る\tもどる")));
}

TEST(Translations, NameBothPlacesOfTwoThatDifferAndEveryBrokenLine) {
  TableSources sources;
  // The first line of b.tsv has a blank where the tab belongs. Checking goes on after it, so one
  // message lists both mistakes.
  const std::vector<std::string> files = {sources.Write("a.tsv", "社長\tBoss\n"),
                                          sources.Write("b.tsv", "社員 Staff\n社長\tChief\n")};
  EXPECT_EQ(sources.MistakeOf([&] { pack::JoinTranslations(files); }),
            "b.tsv:1: a source, a tab and its translation are wanted\n"
            "b.tsv:2: \"社長\" is \"Chief\" here and \"Boss\" in a.tsv:1");
}
