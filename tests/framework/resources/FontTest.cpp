/*
 * Checks how a font gets its height and how wide texts become. Height depends on a preset or pixel
 * size, a static scale and, for translated texts, the language of the host. Tests that change
 * static settings set them back at the end, since later tests read the same ones.
 */
#include <gtest/gtest.h>

#include "framework/graphics/Graphics.h"
#include "framework/graphics/text/Font.h"
#include "framework/io/FakeHost.h"

namespace {

// Fonts ask the living host when they measure, so a test can change code and scale between two
// calls.
struct Language : FakeHost {
  std::string LanguageCode() override { return code; }
  bool Japanese() override { return code == "ja-JP"; }
  float ScaleRatio() override { return scale; }

  std::string code = "en-US";
  float scale = 333;
};

}  // namespace

TEST(Font, SizesArePresetsOrPixels) {
  // Sizes 0, 1 and 2 stand for 12, 24 and 30 pixels. A number past the presets, such as 5, means
  // pixels even when presets are asked for.
  const struct {
    int size;
    bool usePreset;
    int height;
  } cases[] = {{0, true, 12}, {1, true, 24}, {2, true, 30}, {2, false, 2}, {5, true, 5}};
  for (const auto& expected : cases) {
    Font font;
    font.SetSize(expected.size, expected.usePreset);
    EXPECT_EQ(font.GetHeight(), expected.height);
  }
}

TEST(Font, FollowsTheScaleOfTheLanguage) {
  Font before(2), small;
  small.SetSize(2, false);
  // Results are cut, not rounded: 12 gives 10.2 and so 10, 30 gives 25.5 and so 25. A font made
  // earlier keeps its height until UpdateFontScale.
  Font::SetScale(85);
  EXPECT_EQ(Font().GetHeight(), 10);
  EXPECT_EQ(before.GetHeight(), 30);
  before.UpdateFontScale();
  small.UpdateFontScale();
  EXPECT_EQ(before.GetHeight(), 25);
  EXPECT_EQ(small.GetHeight(), 1);  // two pixels stay no preset
  Font::SetScale(100);
}

TEST(Font, MeasuresInDesignUnits) {
  Language language;
  language.code = "ja-JP";
  for (const float scale : {100.f, 200.f, 450.f}) {
    language.scale = scale;
    // Two full characters of 12 and three half ones of 6 make 42, whatever the scale of the
    // screen.
    EXPECT_EQ(Font().StringWidth("社員 ab"), 42);
  }
  // Here tags are measured as text: 21 half characters and two full ones, 126 + 24. StringWidth2
  // obeys them and returns the widest line, 24.
  EXPECT_EQ(Font().StringWidth("<co=ff0000>赤</co>い<br>a"), 150);
  EXPECT_EQ(Font().StringWidth2("<co=ff0000>赤</co>い<br>a"), 24);
  Graphics::PushAutoTextLayout(true);
  EXPECT_EQ(Font().StringWidth("<co=ff0000>赤</co>い"), 24);
  EXPECT_FALSE(Graphics::IsAutoTextLayout());
  Graphics::PopAutoTextLayout();
  EXPECT_EQ(Font().StringWidth(""), 0);
}

TEST(Font, MeasuresNothingBetweenDisposeAndSet) {
  Language language;
  language.code = "";  // has the default typeface
  language.scale = 200;
  Font font;
  font.Dispose();
  EXPECT_EQ(font.StringWidth("社員"), 0);
  EXPECT_EQ(font.StringWidth2("社員"), 0);
  font.Set(Font(24));
  EXPECT_EQ(font.StringWidth("社員"), 40);
}

TEST(Font, TranslatedTextsAreSmaller) {
  Language language;
  // 12, 24, 30 and 6 shrink to exactly five sixths, while 5 is not made smaller.
  const std::pair<int, int> sizes[] = {{12, 10}, {24, 20}, {30, 25}, {10, 8}, {9, 8}, {6, 5}, {5, 5}};
  for (const auto& [size, smaller] : sizes) EXPECT_EQ(Font(size).Localized({}).GetHeight(), smaller);
  // A size in the format wins over the shrinking, but it is ignored in Japanese, as the last check
  // shows.
  EXPECT_EQ(Font().Localized(TextFormat("20")).GetHeight(), 20);

  Font::PushLocalizeSetting(false);
  EXPECT_EQ(Font().Localized({}).GetHeight(), 12);
  Font::PopLocalizeSetting();
  Font::LockLocalizeSetting();
  EXPECT_EQ(Font().Localized({}).GetHeight(), 12);
  Font::UnlockLocalizeSetting();

  language.code = "zh-TW";
  Config::ASIA_FONT_SCALE = true;
  EXPECT_EQ(Font().Localized({}).GetHeight(), 11);
  Config::ASIA_FONT_SCALE = false;
  language.code = "ja-JP";
  EXPECT_EQ(Font().Localized(TextFormat("20")).GetHeight(), 12);
}

TEST(Font, ShrinksToFit) {
  Language language;
  language.code = "ja-JP";
  // Five characters of 12 fill 60 exactly, and 50 leaves 10 for each. Shrinking stops at 3, even
  // if the text is still too wide.
  EXPECT_EQ(Font().FitTo("社員が五人", 60).GetHeight(), 12);
  EXPECT_EQ(Font().FitTo("社員が五人", 50).GetHeight(), 10);
  EXPECT_EQ(Font().FitTo("社員が五人", 1).GetHeight(), 3);
}
