/*
 * Draws three sheets of shapes, modes and images, saves them for viewing, and checks that all
 * roads give the same picture. ExpectSameOnEveryRoad takes the screen as the reference and
 * compares the batched and offscreen roads with it pixel by pixel. So the test finds differences
 * between roads, while a mistake that all of them share can be seen only by looking at the saved
 * files. MakeFace supplies a lopsided test image, on which a wrong flip or turn is easy to spot.
 */
#include <gtest/gtest.h>

#include <filesystem>

#include "framework/graphics/GraphicsGuards.h"
#include "framework/graphics/GraphicsRoads.h"

// Everything that a context can draw, as pictures for a person's eye: pictures/*.png in the folder where the test runs.
// Each is drawn on every road, and all must look the same.

namespace {

constexpr int WIDTH = 240, HEIGHT = 160;

void ExpectSameOnEveryRoad(const std::string& name, const std::function<void(Graphics& g)>& draw) {
  std::filesystem::create_directories("pictures");
  const Picture screen = DrawThrough(Road::Screen, 300, WIDTH, HEIGHT, draw);
  screen.SavePng("pictures/" + name + ".png");
  for (const Road road : {Road::Batched, Road::Offscreen}) {
    const Picture other = DrawThrough(road, 300, WIDTH, HEIGHT, draw);
    int different = 0;
    for (int y = 0; y < screen.Height(); ++y) {
      // Adds 1 for each pixel that is further off than the tolerance of 3.
      for (int x = 0; x < screen.Width(); ++x) different += !AreNear(screen.At(x, y), other.At(x, y), 3);
    }
    std::ostringstream file;
    file << "pictures/" << name << "-" << road << ".png";
    // Saved just when something differs, so that it can be laid beside the screen's picture.
    if (different > 0) other.SavePng(file.str());
    EXPECT_EQ(different, 0) << "see " << file.str();
  }
}

/// A face that looks to the right, on clear ground with soft edges.
Ref<Image> MakeFace(int size) {
  const Ref<Image> image = Image::CreateImage(size, size, Image::Format::ARGB32);
  std::vector<int> pixels;
  const float radius = static_cast<float>(size) / 2;
  for (int y = 0; y < size; ++y) {
    for (int x = 0; x < size; ++x) {
      // Maps pixel centres to a range from -1 to 1 around the middle. With a size of 32 the first
      // is 0.5 / 16 - 1, about -0.97.
      const float across = (static_cast<float>(x) + 0.5f) / radius - 1,
                  down = (static_cast<float>(y) + 0.5f) / radius - 1;
      // The distance to the rim in pixels, halved, so alpha falls from 1 to 0 over the last two
      // pixels and is 0 outside the circle.
      const float edge = std::clamp((1 - std::hypot(across, down)) * radius / 2, 0.f, 1.f);
      const bool eye = std::hypot(across - 0.5f, down + 0.3f)<0.18f, mouth = across> 0 && down > 0.3f && down < 0.5f;
      // The last factor moves the shade into the green part. It takes off less than 80 of 0xD0,
      // which is 208, so nothing is borrowed from red.
      const int color = eye ? 0x202040 : mouth ? 0xC03030 : 0xFFD060 - static_cast<int>((down + 1) * 40) * 0x100;
      pixels.push_back(static_cast<int>(edge * 255) << 24 | color);
    }
  }
  image->SetARGBPixels(0, 0, size, size, pixels);
  return image;
}

}  // namespace

TEST(Gallery, Shapes) {
  ExpectSameOnEveryRoad("Shapes", [](Graphics& g) {
    g.FillRect(0, 0, WIDTH, HEIGHT, 0xFFF4F0E4);
    g.FillRect(10, 10, 30, 20, Graphics::RED);
    g.DrawRect(50, 10, 30, 20, Graphics::NAVY);
    g.DrawRect2(90, 10, 30, 20, Graphics::NAVY);
    g.DrawLine(130, 10, 160, 30, 1, Graphics::BLACK);
    g.DrawLine(130, 30, 160, 10, 3, Graphics::TEAL);
    g.FillTriangle(170, 30, 200, 30, 185, 10, Graphics::GREEN);
    g.FillRoundRect(10, 40, 50, 30, 8, Graphics::OLIVE);
    g.FillArc(70, 40, 30, 30, 0, 90, Graphics::PURPLE);
    g.FillArc(110, 40, 40, 30, 30, 300, Graphics::FUCHSIA);
    g.SetColor(Graphics::BLUE);
    g.DrawArc(160, 40, 30, 30, 0, 360, 3);
    g.DrawArc2(200, 40, 30, 30, 90, 180);
    // Twelve bars, one every 30 degrees, with a colour that moves from blue to red with the angle.
    for (int angle = 0; angle < 360; angle += 30) {
      const MatrixGuard matrix(g, Matrix::Rotate(static_cast<float>(angle), -5, 0));
      g.FillRect(50, 115, 25, 4, Graphics::GetColorOfRGB(angle * 255 / 360, 100, 255 - angle * 255 / 360));
    }
    {
      const ClipGuard clip(g, 110, 90, 40, 40);
      const MatrixGuard matrix(g, Matrix::Rotate(20, 25, 25));
      g.FillRoundRect(105, 85, 50, 50, 12, Graphics::MAROON);
    }
    const engine::Vec3 corners[] = {{170, 90, 0}, {230, 90, 0}, {230, 140, 0}, {170, 140, 0}};
    const int colors[] = {Graphics::RED, Graphics::LIME, Graphics::BLUE, Graphics::YELLOW};
    // Two triangles share the edge from corner 0 to corner 2. There is no image, so the colours
    // come from the corners alone.
    const int triangles[] = {0, 1, 2, 0, 2, 3};
    g.DrawPolygons({}, corners, {}, colors, triangles);
  });
}

TEST(Gallery, Modes) {
  ExpectSameOnEveryRoad("Modes", [](Graphics& g) {
    // Eight stripes of 20 fill the height of 160, and their colours stay in range, as 7 * 36 =
    // 252. Each mode is thus seen over several grounds.
    for (int stripe = 0; stripe < 8; ++stripe) {
      g.FillRect(0, static_cast<float>(stripe) * 20, WIDTH, 20,
                 Graphics::GetColorOfRGB(stripe * 36, 120, 255 - stripe * 36));
    }
    const Ref<Image> face = MakeFace(32);
    const RenderMode modes[] = {{Graphics::OP_REPL, 255, 0},  {Graphics::OP_REPL, 128, 0}, {Graphics::OP_ADD, 128, 127},
                                {Graphics::OP_ADD, 255, 255}, {Graphics::OP_ADD, 128, 64}, {Graphics::OP_SUB, 255, 255},
                                {Graphics::OP_SUB, 128, 64}};
    float x = 1;
    for (const RenderMode& mode : modes) {
      const RenderModeGuard guard(g, mode.op, mode.srcRatio, mode.dstRatio);
      g.DrawImage(face, x, 4);
      g.FillRect(x, 40, 30, 20, 0xFF80C040);
      g.FillRect(x, 62, 30, 20, 0x8080C040);
      // The same colour as above at half alpha, to show how the mode treats translucent shapes.
      x += 34;
    }
    x = 1;
    for (const int mode :
         {Graphics::BLEND_NONE, Graphics::BLEND_COLOR, Graphics::BLEND_LIGHT, Graphics::BLEND_GRAYSCALE}) {
      const BlendModeGuard guard(g, mode, 0xC0FF4040);
      g.DrawImage(face, x, 90);
      g.FillRect(x, 126, 30, 20, 0xFF80C040);
      x += 34;
    }
  });
}

TEST(Gallery, Images) {
  ExpectSameOnEveryRoad("Images", [](Graphics& g) {
    const Ref<Image> face = MakeFace(32);
    // Relies on the flip modes being consecutive numbers, which also set the column.
    for (int mode = Graphics::FLIP_NONE; mode <= Graphics::FLIP_ROTATE_RIGHT; ++mode) {
      g.SetFlipMode(mode);
      g.DrawImage(face, 4 + static_cast<float>(mode) * 38, 4);
    }
    // No guard restores the flip mode here, so without this line the rest of the sheet would be
    // flipped too.
    g.SetFlipMode(Graphics::FLIP_NONE);
    g.DrawScaledImage(face, 4, 42, 60, 40, 0, 0, 32, 32);
    g.DrawImage(face, 70, 42, 16, 0, 16, 32);
    {
      // The same strip, 20 wide and 16 high, is cut out here by the image clip and below by the
      // general clip, so the two should look alike.
      const ImageClipGuard clip(g, 92, 50, 20, 16);
      g.DrawImage(face, 92, 42);
    }
    {
      const ClipGuard clip(g, 130, 50, 20, 16);
      g.DrawImage(face, 130, 42);
    }
    const Ref<Image> fine = MakeFace(96);
    // 96 pixels now count as 32 units, or three pixels to a unit, which matches the scale of 300.
    // Source rectangles are then given in units, so 16, 0, 16, 32 is the right half.
    fine->SetStandardResolution(32, 32);
    g.DrawImage(fine, 170, 42);
    g.DrawImage(fine, 206, 42, 16, 0, 16, 32);
    g.DrawImageArc(face, 4, 90, 0, 90);
    g.DrawImageArc(face, 42, 90, 0, 270);
    // The negative sweep runs the other way round from the start angle.
    g.DrawImageArc(face, 80, 90, 100, -220);
    // An area of 48 x 32 holds three by two tiles of 16.
    g.DrawImageRepeat(MakeFace(16), 118, 90, 0, 0, 48, 32);
    {
      const MatrixGuard turned(g, Matrix::Rotate(30, 16, 16));
      g.DrawImage(face, 180, 100);
    }
    const FillGuard tiles(g);
    const ClipGuard clip(g, 0, 130, WIDTH, 30);
    // Fifteen tiles of 16 fill the width of 240 edge to edge, so a gap or an overlap between
    // neighbours would show. Each enlarges an 8 x 8 part of the face to twice its size.
    for (int i = 0; i < 15; ++i) g.DrawScaledImage(fine, static_cast<float>(i) * 16, 136, 16, 16, 8, 8, 8, 8);
  });
}
