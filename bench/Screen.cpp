/*
 * Draws a made-up game screen through the game's own graphics context and measures its frames.
 * GameScreen creates its images once and hands the office to an Offscreen, which calls back to
 * have it painted; Draw then puts that picture, a window, icons and, if wanted, texts on top of
 * each other. DrawGameScreen runs the cameras before Draw and presents the window at the end of
 * each frame.
 */
#include <benchmark/benchmark.h>

#include <string>
#include <vector>

#include "Frames.h"
#include "engine/Window.h"
#include "engine/render/Camera.h"
#include "framework/app/screen/Canvas.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/graphics/meshes/MaterialManager.h"
#include "framework/graphics/offscreen/Offscreen.h"
#include "framework/runtime/Config.h"

// What a typical screen of the game costs, drawn through the context: an office with its people, which is a picture of
// its own, a window with a list, icons and texts of which some are new in every frame.

namespace {

// The scale is in percent: 240 * 200 / 100 = 480 and 400 * 200 / 100 = 800.
constexpr int WIDTH = 240, HEIGHT = 400, SCALE = 200;  // 480 x 800 pixels
constexpr int SPRITES = 300, SHEETS = 30, ICONS = 60, TEXTS = 40, NEW_TEXTS = 10;

/// Soft edges on clear ground, as most pictures have.
Ref<Image> MakeImage(int size, int color) {
  const Ref<Image> image = Image::CreateImage(size, size, Image::Format::ARGB32);
  const int edge = size / 4, length = size / 2;
  image->Clear(edge - 1, edge - 1, length + 2, length + 2, color & 0x80FFFFFF);
  image->Clear(edge, edge, length, length, color);
  return image;
}

class GameScreen {
 public:
  GameScreen() {
    for (int i = 0; i < SHEETS; ++i) sheets_.push_back(MakeImage(64, Graphics::GetColorOfRGB(i * 8, 200 - i * 4, 80)));
    for (int i = 0; i < ICONS; ++i) {
      icons_.push_back(MakeImage(16, Graphics::GetColorOfRGB(200, i * 4, 60)));
      icons_.back()->SetImageAtlasId(1);
    }
    // The callback holds `this`, so a GameScreen must stay where it was built. The destructor
    // disposes of the office while the sheets it draws from still exist.
    office_ = Offscreen::CreateOffscreen(
        [this](Graphics& g, Offscreen&) {
          DrawOffice(g);
          return true;
        },
        nullptr,
        [] {
          return Offscreen::Layout{WIDTH, HEIGHT / 2};
        },
        0, SCALE / 100);
  }
  ~GameScreen() { office_->Dispose(); }

  void Draw(bool texts) {
    const PaintScope pass;
    Graphics& g = *pass.Get();
    g.Scale(SCALE);
    g.DrawImage(office_->GetImage(), 0, 0);
    DrawWindow(g, 10, 190, 220, 200);
    for (int i = 0; i < ICONS; ++i)
      g.DrawImage(icons_[i], 20 + static_cast<float>(i % 12) * 17, 200 + static_cast<float>(i / 12) * 36);
    if (texts) DrawTexts(g);
  }

 private:
  void DrawOffice(Graphics& g) const {
    g.FillRect(0, 0, WIDTH, HEIGHT, 0xFF80A0C0);
    for (int i = 0; i < SPRITES; ++i) {
      // Scatters the sprites without a random generator, so each run draws the same: i = 1 gives
      // 37, 53 and i = 7 gives 19, 171. A pair comes back only after 1200 steps, so the 300 places
      // all differ.
      const int x = i * 37 % WIDTH, y = i * 53 % (HEIGHT / 2);
      g.SetDepth(static_cast<float>(y));
      g.DrawImage(sheets_[i % SHEETS], static_cast<float>(x), static_cast<float>(y), 0, 0, 32, 32);
    }
  }

  void DrawWindow(Graphics& g, float x, float y, float width, float height) const {
    constexpr int EDGE = 8;
    // Cuts the sheet into nine parts at 0, 8 and 56, with sizes 8, 48 and 8. Corners keep their
    // size and the rest is stretched: a width of 220 gives columns of 8, 204 and 8. Width and
    // height must be over 16, or the middle has no room.
    constexpr int SOURCES[] = {0, EDGE, 64 - EDGE}, SIZES[] = {EDGE, 64 - EDGE * 2, EDGE};
    const float columns[] = {EDGE, width - EDGE * 2, EDGE}, rows[] = {EDGE, height - EDGE * 2, EDGE};
    for (int row = 0; row < 3; ++row) {
      float left = x;
      for (int column = 0; column < 3; ++column) {
        g.DrawScaledImage(sheets_[0], left, y, columns[column], rows[row], SOURCES[column], SOURCES[row], SIZES[column],
                          SIZES[row]);
        left += columns[column];
      }
      y += rows[row];
    }
    // By now y has moved down to the window's lower edge, so the lines are counted upwards from
    // there. For the window at 190 with height 200, y is 390 and the lines lie from 370 up to 208.
    for (int line = 0; line < 10; ++line)
      g.DrawLine(x + 4, y - 20 - static_cast<float>(line) * 18, x + width - 4, y - 20 - static_cast<float>(line) * 18,
                 1, Graphics::GRAY);
  }

  void DrawTexts(Graphics& g) {
    for (int i = 0; i < TEXTS; ++i) {
      // The first ten texts take a fresh number each, 1 to 10 in the first frame and 11 to 20 in
      // the next, so they never match an earlier one. The other thirty are the same in every
      // frame.
      const std::string text = i < NEW_TEXTS ? "売上 " + std::to_string(++frame_) : "開発 " + std::to_string(i);
      // Four texts share a row of 18 units, and the guard lasts for one text only.
      const ClipGuard row(g, 20, 200 + static_cast<float>(i / 4) * 18, 200, 18);
      g.DrawString(text, 20 + static_cast<float>(i % 4) * 50, 202 + static_cast<float>(i / 4) * 18);
    }
  }

  std::vector<Ref<Image>> sheets_, icons_;
  Ref<Offscreen> office_;
  int frame_ = 0;
};

/// With texts, or without: shapes and images alone take nothing from the heap.
void DrawGameScreen(benchmark::State& state) {
  // Outlives the screen declared after it, so images and office are released before the window.
  engine::Window window("bench", WIDTH * SCALE / 100, HEIGHT * SCALE / 100, true);
  GameScreen screen;
  const auto frame = [&] {
    ++Config::checkCount_;
    engine::Camera::RenderAll();
    screen.Draw(state.range(0) != 0);
    Image::UnuseExpirationImages();
    window.Present();
  };
  MeasureFrames(state, frame);
  state.counters["texture_MB"] = static_cast<double>(engine::TextureMemory()) / 1e6;
}
BENCHMARK(DrawGameScreen)->ArgName("texts")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);

}  // namespace
