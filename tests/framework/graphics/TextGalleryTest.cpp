/*
 * Draws sample texts with many tags, and balloons, once in each of two languages, and saves the
 * pictures. The test itself checks what the fixture's listener noted: the left and right ends of
 * the drawn texts, not their heights. Resources are loaded and static switches set before the loop
 * and are put back after it, since they would outlive the test.
 */
#include <filesystem>

#include "framework/app/services/Nuvralib.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/graphics/GraphicsRoads.h"
#include "framework/graphics/TextFixture.h"
#include "framework/graphics/text/Balloon.h"

// Marked-up texts and balloons for a person's eye: pictures/markup-*.png in the folder where the test runs.

namespace {

struct Samples {
  int language;
  const char *name, *message, *styles, *extras, *phrase;
};

// The English extras repeat the ruby tag of the Japanese ones, although it gives no reading in
// that language.
constexpr Samples SAMPLES[] = {
    {Language::JAPANESE, "ja",
     "社長、<co=ff2121>新しい企画書</co>が完成しました。<pic=wheel>300コインで開発を始めましょう！",
     "<co=254,233,1><bo=60,100,200>ふちどり</bo></co><si=18>大</si><si=8>小</si><st=1>太字</st><st=2>斜体</"
     "st><btn=0>決定",
     "<em>とても</em><ruby=たいせつ>大切</ruby>な<ruby=かい/しゃ>会社の<abc>話", "がんばるぞ！"},
    {Language::ENGLISH, "en",
     "Boss, <co=ff2121>the new plan</co> is ready. Let's start developing for <pic=wheel>300 coins!",
     "<co=254,233,1><bo=60,100,200>Outline</bo></co> <si=18>big</si> <si=8>small</si> <st=1>bold</st> "
     "<st=2>italic</st> "
     "<btn=0>OK",
     "<em>No dots</em>, <ruby=x>no ruby</ruby>, <abc> as written", "Let's do this!"},
};

void DrawTexts(Graphics& g, const Samples& samples) {
  constexpr int centred = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;
  TextLayout::Draw(g, samples.message, 8, 8, 108, 60, Graphics::BLACK, 3, 0);
  TextLayout::Draw(g, samples.message, 124, 8, 108, 60, Graphics::NAVY, 3, centred);
  TextLayout::Draw(g, samples.message, 8, 76, 108, 26, Graphics::BLACK, 1, Graphics::ANCHOR_RIGHT);
  TextLayout::Draw(g, samples.message, 8, 110, 224, 12, Graphics::BLACK, 0, centred);
  TextLayout scrolled(false, true);
  scrolled.SetSize(108, 26);
  scrolled.SetLineSpace(3);
  scrolled.SetText(samples.message);
  // Without this the layout would have revealed none of its text yet. The last argument of Draw
  // then scrolls the text up by 6.
  scrolled.Flush();
  scrolled.Draw(g, 124, 76, 6);
  g.DrawString2(samples.styles, 8, 128);
  g.DrawStringBold2(samples.extras, 8, 160, Graphics::WHITE);
  const MatrixGuard enlarged(g, Matrix::Scale(1.5f, 1.5f));
  g.DrawString2(std::string("<pic=wheel><co=008000>") + samples.phrase, 8, 178);
}

void DrawBalloons(Graphics& g, const Samples& samples, float y) {
  const std::pair<const char*, float> balloons[] = {{"!", 14}, {"♪♪", 38}, {"ﾋﾟｺﾋﾟｺ", 74}, {samples.phrase, 130}};
  for (const auto& [text, x] : balloons) Balloon(text, Balloon::COLOR_BLUE).Draw(g, x, y);
  Balloon large(std::string("<co=ff3838>") + samples.phrase);
  large.FontSize = 11;
  large.SetSpace(Nuvralib::NewText(), 0, nullptr, 0, 1, 1);
  large.Scale = 0.6f;
  large.Draw(g, 205, y);
}

}  // namespace

using TextGallery = TextFixture;

TEST_F(TextGallery, EveryTextStaysOnTheScreen) {
  std::filesystem::create_directories("pictures");
  // At four pixels a unit the 240 units are 960 pixels wide, which is the limit checked at the
  // end.
  display_.scale = 400;
  Draw(1, 1, [] {});  // opens a window
  // Comes before the pictograph and the balloons, which take sprites from Nuvralib.
  Nuvralib::Load();
  TextLayout::AddPictograph("wheel", Nuvralib::ButtonCancel(), 0, 1, 6, 6, 1).Transform = Matrix::Scale(0.17f, 0.17f);
  TextLayout::renderRectVisible_ = true;
  Graphics::SetOutlineQuality(1);
  for (const Samples& samples : SAMPLES) {
    // Has to come before the drawing, since the fixture's display answers by the language chosen.
    Choose(samples.language);
    const auto gallery = [&](Graphics& g) {
      g.FillRect(0, 0, 240, 240, 0xFFD8E4F0);
      DrawTexts(g, samples);
      DrawBalloons(g, samples, 230);
    };
    DrawThrough(Road::Screen, 400, 240, 240, gallery).SavePng(std::string("pictures/markup-") + samples.name + ".png");
    Balloon::MakeTemplate();  // the English balloons are drawn from it
  }
  TextLayout::renderRectVisible_ = false;
  Graphics::SetOutlineQuality(0);
  Nuvralib::resource = nullptr;
  // Made once more after the resource is gone, so that later tests do not draw balloons from the
  // template of this one.
  Balloon::MakeTemplate();
  // Without a noted text the loop below would pass and check nothing.
  ASSERT_FALSE(seen_.empty());
  for (const Seen& seen : seen_) EXPECT_TRUE(seen.rect.X >= 0 && seen.rect.Right() <= 960) << seen.text;
}
