#include "tour/Tour.h"

#include <cmath>
#include <numbers>

#include "engine/Draw.h"
#include "engine/Files.h"
#include "engine/Input.h"
#include "engine/Screen.h"

using namespace engine;

namespace {

constexpr Color SKY{0.749f, 0.902f, 0.969f, 1}, BAR{0.184f, 0.373f, 0.525f, 1}, WHITE{1, 1, 1, 1};
constexpr Color INK{0.118f, 0.118f, 0.118f, 1}, RED{0.89f, 0.25f, 0.25f, 1}, PAPER{0.992f, 0.996f, 0.98f, 1};
constexpr Color BLUE{0.341f, 0.69f, 0.973f, 1}, ORANGE{1, 0.698f, 0.235f, 1}, GREEN{0.482f, 0.89f, 0.416f, 1};

std::shared_ptr<const Shader> PlainShader() {
  return std::make_shared<Shader>("shapes", RenderState{.depthAlways = true, .texture = false});
}

Color Faded(Color color, float alpha) { return {color.r, color.g, color.b, alpha}; }

/// A filled circle around a point, in pixels from the bottom left.
void Disc(float x, float y, float radius, Color color) {
  constexpr int CORNERS = 32;
  const auto corner = [&](int index) {
    const float angle = 2 * std::numbers::pi_v<float> * index / CORNERS;
    Vertex(x + radius * std::cos(angle), y + radius * std::sin(angle));
  };
  Begin(Primitive::Triangles);
  SetColor(color);
  for (int i = 0; i < CORNERS; ++i) {
    Vertex(x, y);
    corner(i);
    corner(i + 1);
  }
  End();
}

}  // namespace

Tour::Tour(const std::string& pictureFile)
    : font_(Font::Load("Fonts/default")),
      person_(std::make_shared<Texture2D>(1, 1)),
      shapes_(PlainShader()),
      sound_(AudioSource::Create()) {
  const auto picture = Files::Read(pictureFile);
  if (picture) person_->Decode(*picture);
  Screen::SetTargetFrameRate(20);
}

void Tour::HostUpdate() {
  ++frame_;
  scale_ = Screen::Width() / 240.0f;
  PlayTones();
}

/// Higher to the right, two octaves over the whole width.
void Tour::PlayTones() const {
  for (const Touch& touch : Input::Touches()) {
    if (touch.phase != TouchPhase::Began) continue;
    sound_->SetClip(AudioClip::Tone(330 * std::exp2(2 * touch.x / Screen::Width()), 0.3f));
    sound_->Play();
  }
}

void Tour::HostGui(GuiEvent event) {
  if (event != GuiEvent::Repaint) return;
  DrawGround();
  DrawShapes();
  DrawPictures();
  DrawTexts();
  DrawClipped();
  DrawFingers();
}

void Tour::DrawGround() const {
  gui::FillRect({0, 0, 240 * scale_, static_cast<float>(Screen::Height())}, SKY);
  gui::FillRect({0, 0, 240 * scale_, 22 * scale_}, BAR);
  Text("エンジンの見本 Tour", 8, 6, 11, WHITE, FontStyle::Bold);
}

void Tour::DrawShapes() const {
  shapes_.SetPass();
  LoadPixelMatrix();
  const float top = Screen::Height() - 30 * scale_;
  Disc(40 * scale_, top - 30 * scale_, 28 * scale_, BLUE);
  Disc(68 * scale_, top - 30 * scale_, 28 * scale_, Faded(ORANGE, 0.6f));

  Begin(Primitive::Quads);
  const float left = 110 * scale_, right = 160 * scale_, bottom = top - 56 * scale_;
  SetColor(GREEN);
  Vertex(left, bottom);
  Vertex(right, bottom);
  SetColor(RED);
  Vertex(right, top);
  Vertex(left, top);
  End();

  Begin(Primitive::Lines);
  SetColor(INK);
  for (int i = 0; i <= 10; ++i) {
    Vertex((170 + 6 * i) * scale_, top);
    Vertex(230 * scale_, top - 5.6f * i * scale_);
  }
  End();
}

void Tour::DrawPictures() const {
  const float y = 96 * scale_, width = 24 * scale_, height = 32 * scale_;
  const Color colors[] = {WHITE, Faded(WHITE, 0.5f), BLUE, ORANGE};
  for (int i = 0; i < 4; ++i) {
    gui::DrawTexture({(14 + 30 * i) * scale_, y, width, height}, *person_, {0, 0, 1, 1}, true, colors[i]);
  }
  gui::DrawTexture({140 * scale_, y - 8 * scale_, 2 * width, 2 * height}, *person_);
  gui::DrawTexture({200 * scale_, y, width, height}, *person_, {1, 0, -1, 1});  // mirrored
}

void Tour::DrawTexts() const {
  float y = 160;
  for (const int size : {6, 8, 10, 14, 20, 30}) {
    Text("ゲーム Studio 日本語", 10, y, size, INK);
    y += size + 3;
  }
  Text("太字 Bold", 10, y, 12, RED, FontStyle::Bold);
  Text("斜体 Italic", 90, y, 12, BAR, FontStyle::Italic);
  Text("ﾊﾝｶｸ 12,480", 165, y, 12, INK);
}

void Tour::DrawClipped() const {
  const float y = 290 * scale_;
  gui::FillRect({10 * scale_, y, 220 * scale_, 24 * scale_}, PAPER);
  gui::BeginGroup({12 * scale_, y + 2 * scale_, 216 * scale_, 20 * scale_});
  const int shift = frame_ * 2 % 320;
  Text("この文字は枠の中だけに見えます", static_cast<float>(216 - shift), 3, 14, RED);
  gui::EndGroup();
}

void Tour::DrawFingers() const {
  for (const Touch& touch : Input::Touches()) {
    shapes_.SetPass();
    LoadPixelMatrix();
    Disc(touch.x, touch.y, 22 * scale_, Faded(RED, 0.4f));
    const float y = Screen::Height() - touch.y;
    Text(std::to_string(touch.finger), touch.x / scale_ + 16, y / scale_ - 30, 14, RED, FontStyle::Bold);
  }
}

void Tour::Text(const std::string& text, float x, float y, int size, Color color, FontStyle style) const {
  font_->Draw(text, x * scale_, y * scale_, static_cast<int>(size * scale_), style, color);
}
