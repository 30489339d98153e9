#include <gtest/gtest.h>

#include "framework/language/Language.h"

TEST(Language, ShowsTextsAsTheyAreMeant) {
  const struct {
    std::string text, shown;
  } cases[] = {
      {"", ""},
      {"\\100です", "¥100です"},
      {"\bSAVE\b", "SAVE"},
      {"電源キーを押さないでください。", ""},
      {"はい\tいいえ", "はい\tいいえ"},
  };
  for (const auto& [text, shown] : cases) EXPECT_EQ(Language::TranslateText(text, true), shown);
  EXPECT_EQ(Language::LT("\\<1>の<0>", "社長\t5"), "¥5の社長");
  EXPECT_EQ(Language::LT("あと<0>日", 3), "あと3日");
  EXPECT_EQ(Language::LT("失敗:<0>", IOException("lost")), "失敗:IOException: lost");
}
