/*
 * Checks how pictures drawn in code colours become finished lettering, and how queued texts end up
 * as files. Two tests call the static steps of GraphicsFontForm directly on small columns and
 * lines of colours. The last one queues texts with GraphicsFont::Create, steps the game until the
 * form has left the stack, and then looks into the test's own folder.
 */
#include <filesystem>

#include "base/Finally.h"
#include "engine/gui/Dialogs.h"
#include "engine/system/Files.h"
#include "framework/forms/DeviceGame.h"
#include "framework/forms/stock/GraphicsFontForm.h"
#include "framework/graphics/Graphics.h"

namespace {

using GraphicsFontFormTest = DeviceGameTest;

/// A column of coded pixels between two of background, converted; the result's ARGB from the top.
std::vector<int> ConvertColumn(const GraphicsFont::Data& data, std::vector<int> coded) {
  coded.insert(coded.begin(), Graphics::BLUE);
  // The background is cropped again: five coded pixels padded to nine come back as five. Three
  // rows below leave room for a shadow, which makes three coded pixels come back as five in the
  // second case.
  coded.insert(coded.end(), 3, Graphics::BLUE);
  const Ref<Image> image = Image::CreateImage(1, static_cast<int>(coded.size()), Image::Format::ARGB32);
  image->SetARGBPixels(0, 0, 1, image->GetHeight(), coded);
  const Ref<Image> result = GraphicsFontForm::Convert(data, *image);
  return result->GetARGBPixels(0, 0, 1, result->GetHeight());
}

}  // namespace

TEST_F(GraphicsFontFormTest, CodedColoursBecomeFillOutlinesAndShadow) {
  constexpr int R = Graphics::RED, K = Graphics::BLACK, W = Graphics::WHITE;
  constexpr int lime = Graphics::LIME, aqua = Graphics::AQUA, yellow = Graphics::YELLOW;
  // Red becomes the fill, black the first outline and white the second. In the third case three
  // fill colours spread over four rows, half a section per row: black, halfway to 0,200,0, that
  // colour itself, then halfway to 0,200,100.
  const struct {
    const char *fill, *shadow, *outlines;
    std::vector<int> coded, expected;
  } CASES[] = {
      {"0,255,0", "", "0,255,255|255,255,0", {K, W, R, W, K}, {aqua, yellow, lime, yellow, aqua}},
      {"0,255,0", "255,255,0", "0,255,255", {K, R, K}, {aqua, lime, aqua, yellow, yellow}},
      {"0,0,0|0,200,0|0,200,100", "", "0,0,0", {R, R, R, R}, {K, int(0xFF006400), int(0xFF00C800), int(0xFF00C832)}},
  };
  for (const auto& [fill, shadow, outlines, coded, expected] : CASES) {
    EXPECT_EQ(ConvertColumn({"a", "a", 12, 0, fill, "0", shadow, outlines}, coded), expected) << fill;
  }
  const GraphicsFont::Data plain("a", "a", 12, 0, Array<int>{lime}, {}, 0, {});
  // A pixel mixed of red 0x80 and blue 0x7F turns into the fill colour with alpha 0x80, so the
  // share of red becomes the opacity.
  EXPECT_THAT(ConvertColumn(plain, {R, int(0xFF80007F)}), testing::ElementsAre(lime, int(0x8000FF00)));
}

TEST_F(GraphicsFontFormTest, OnlyTheRepeatsOfAStaircaseAreSmoothed) {
  const engine::Color dark{0, 0, 0, 1}, light{0, 0, 1, 1}, body{1, 0, 0, 1};
  const auto marks = [](const std::vector<engine::Color>& line) {
    std::vector<bool> check(line.size());
    GraphicsFontForm::AntiAliasing(line, check);
    return check;
  };
  // The run dark, dark, light occurs twice. Only its second occurrence, at indexes 3 to 5, is
  // marked; the first one and the lone dark at the end stay as they are.
  EXPECT_THAT(marks({dark, dark, light, dark, dark, light, dark}), testing::ElementsAre(0, 0, 0, 1, 1, 1, 0));
  EXPECT_THAT(marks({dark, dark, body, dark, dark, body, dark}), testing::Each(false));
}

TEST_F(GraphicsFontFormTest, QueuedTextsAreWrittenAndAnEmptyOneIsSkipped) {
  // The working directory belongs to the whole process. The old path is captured here, before the
  // next line changes it, and comes back however the test ends.
  const Finally restore([before = std::filesystem::current_path()] { std::filesystem::current_path(before); });
  std::filesystem::current_path(folder_.Path());
  const auto title =
      New<GraphicsFont::Data>("title", "Vantro", 24, 1, "255,255,0|255,0,0", "0", "0,0,0", "0,0,128|255,255,255");
  engine::Dialogs::AnswerNext(0);
  form_->onDraw = [](SurfaceBase& view) { Graphics::GetCurrent()->Scale(view.GetScaleRatio()); };
  Config::FENRO_EDITOR = true;
  GraphicsFont::Create(New<GraphicsFont::Data>("blank", " ", 24, 0, "0,0,0", "0", "", "0,0,0"), true);
  GraphicsFont::Create(title, true);
  Config::FENRO_EDITOR = false;
  // Two texts were queued, but only one form was added on top of Office.
  EXPECT_EQ(Manager().GetFormsNum(), 2);
  StepUntil([&] { return Manager().GetFormsNum() == 1; }, 10);

  EXPECT_THAT(TakeCalls(), testing::Contains(testing::HasSubstr("グラフィックフォントを作成しました")).Times(1));
  const std::string written = folder_.Path() + "/Assets/Resources/Data/" + GraphicsFont::GetFolder();
  EXPECT_THAT(engine::Files::List(written), testing::ElementsAre("title.png.bytes", "title_hash.txt"));
  // Six letters of 24 pixels plus 8 make 152, so widths from 146 to 158 pass.
  EXPECT_NEAR(Image::Load(*engine::Files::Read(written + "/title.png.bytes"))->GetWidth(), 6 * 24 + 8, 6);
  EXPECT_EQ(title->image_->GetPixel(0, title->image_->GetHeight() - 1).a, 0);  // beside the foot of the V
  title->Dispose();
}
