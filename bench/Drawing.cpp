/*
 * Draws one fixed screen again and again through the gui and the direct vertex calls, and
 * separately measures the width of a text. Screen prepares its textures, material and font once;
 * its Draw then goes sheet by sheet, so texture changes, blending, shapes and texts come in the
 * same order in every frame. DrawScreen hands the whole frame, from cameras to Present, to
 * MeasureFrames.
 */
#include <benchmark/benchmark.h>

#include <array>
#include <memory>
#include <string>
#include <vector>

#include "Frames.h"
#include "engine/Window.h"
#include "engine/gui/Gui.h"
#include "engine/render/Camera.h"
#include "engine/render/Material.h"

using namespace engine;

// What a frame costs: a screen of 2,000 pictures and shapes with 500 letters.

namespace {

// Each sheet gets 1700 / 20 = 85 pictures. DrawRow is reached for i = 0, 17, 34, 51 and 68, so
// five times a sheet, with 300 / 20 / 5 = 3 shapes each: 20 * 5 * 3 = 300. Change these numbers
// together, or the divisions lose a remainder.
constexpr int TEXTURES = 20, PICTURES = 1700, SHAPES = 300;

/// As a game draws: everything of one sheet of pictures together, shapes and texts in between, some of it solid.
class Screen {
 public:
  Screen() {
    for (int i = 0; i < TEXTURES; ++i) {
      sheets_.push_back(std::make_unique<Texture2D>(256, 256));
      for (std::uint8_t& part : sheets_.back()->ChangePixels()) part = static_cast<std::uint8_t>(100 + i * 5);
      sheets_.back()->Apply();
    }
  }

  void Draw() const {
    for (int sheet = 0; sheet < TEXTURES; ++sheet) {
      gui::BeginGroup({0, static_cast<float>(sheet * 40), 480, 40});
      for (int i = 0; i < PICTURES / TEXTURES; ++i) {
        const float x = static_cast<float>(i % 30 * 16), y = static_cast<float>(i / 30 * 16);
        const bool blend = i >= 10;
        // The source is a part of 0.0625 * 256 = 16 texels. The last column starts at 464 / 512 =
        // 0.906 and ends at 0.969, still inside the texture. The first ten pictures of a sheet are
        // drawn without blending.
        gui::DrawTexture({x, y, 16, 16}, *sheets_[sheet], {x / 512, y / 512, 0.0625f, 0.0625f}, blend);
        if (i % 17 == 0) DrawRow(sheet, i / 17);
      }
      gui::EndGroup();
      // Sheets 0, 4, 8, 12 and 16 get a glow. It comes after EndGroup because its corners are
      // given for the whole screen, not for the group.
      if (sheet % 4 == 0) DrawGlow(static_cast<float>(sheet * 40));
    }
  }

 private:
  void DrawGlow(float y) const {
    // The pixel matrix is for the glow alone; PopMatrix brings back the one the next group draws
    // with.
    PushMatrix();
    LoadPixelMatrix();
    glow_.SetPass();
    Begin(Primitive::Quads);
    SetColor({1, 1, 0.5f, 0.2f});
    for (const Vec2 corner : {Vec2{0, 0}, Vec2{480, 0}, Vec2{480, 20}, Vec2{0, 20}}) Vertex(corner.x, y + corner.y);
    End();
    PopMatrix();
  }

  void DrawRow(int sheet, int row) const {
    for (int i = 0; i < SHAPES / TEXTURES / 5; ++i)
      gui::FillRect({static_cast<float>(i * 9), 0, 8, 3}, {0, 0, 0, 0.3f});
    const float x = static_cast<float>(row * 90), y = static_cast<float>(sheet % 3);
    font_->Draw("資金 999", x, y, 12, FontStyle::Normal, {0, 0, 0, 1});
  }

  std::vector<std::unique_ptr<Texture2D>> sheets_;
  Material glow_{Shader::Compile("depthAlways on\ntargetColor One\ntexture off")};
  std::shared_ptr<Font> font_ = Font::Load("Fonts/default");
};

void DrawScreen(benchmark::State& state) {
  // Declared before the screen, so the textures and the material are destroyed while the window
  // still exists.
  Window window("bench", 480, 800, true);
  const Screen screen;
  const auto frame = [&] {
    Camera::RenderAll();
    screen.Draw();
    window.Present();
  };
  MeasureFrames(state, frame);
  state.counters["vertices"] = LastFrameStatistics().vertices;
  state.counters["texture_MB"] = static_cast<double>(TextureMemory()) / 1e6;
}
BENCHMARK(DrawScreen)->Unit(benchmark::kMillisecond);

void MeasureText(benchmark::State& state) {
  const std::shared_ptr<Font> font = Font::Load("Fonts/default");
  for (auto unused : state) {
    (void)unused;
    benchmark::DoNotOptimize(font->Width("開発資金 1,234,567 円 Level 99", 24));
  }
}
BENCHMARK(MeasureText);

}  // namespace
