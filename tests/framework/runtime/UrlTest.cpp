/*
 * Checks percent-encoding of texts and its reverse, in UTF-8 by default and in Shift_JIS.
 */
#include <gtest/gtest.h>

#include "base/Exceptions.h"
#include "framework/runtime/text/URLDecoder.h"
#include "framework/runtime/text/URLEncoder.h"

namespace {

TEST(Url, EncodesAndDecodes) {
  // Even letters and digits are encoded; only "-", "_", "." and "*" stay, and a space becomes "+".
  const std::pair<std::string, std::string> cases[] = {
      {"", ""},
      {"a b", "%61+%62"},
      {"A-Z_0.9*", "%41-%5A_%30.%39*"},
      {"~+%", "%7E%2B%25"},
      {"あ", "%E3%81%82"},
      {"😀", "%F0%9F%98%80"},
  };
  for (const auto& [text, encoded] : cases) {
    EXPECT_EQ(URLEncoder::Encode(text), encoded);
    EXPECT_EQ(URLDecoder::Decode(encoded), text);
  }
  EXPECT_EQ(URLDecoder::Decode("a+b%e3%81%82😀"), "a bあ😀");
  // E3 begins a character of three bytes that doesn't go on, so it turns into U+FFFD and the "a"
  // survives.
  EXPECT_EQ(URLDecoder::Decode("%E3a"), "\uFFFDa");
  for (const char* text : {"a%", "%4", "%zz", "%+1", "% 1"}) {
    EXPECT_THROW(URLDecoder::Decode(text), FormatException) << text;
  }
}

TEST(Url, SpeaksShiftJis) {
  // The second byte of the wide backslash equals an ASCII "_", yet it must be encoded as part of
  // its character.
  EXPECT_EQ(URLEncoder::Encode("＼ _", "Shift_JIS"), "%81%5F+_");
  EXPECT_EQ(URLDecoder::Decode("%81%5F+あ", "Shift_JIS"), "＼ あ");
  EXPECT_THROW(URLEncoder::Encode("a", "EBCDIC"), ArgumentException);
}

}  // namespace
