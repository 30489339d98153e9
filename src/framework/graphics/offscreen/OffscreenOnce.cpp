/*
 * Draws into a temporary target and copies the pixels back into the image's own texture. Render
 * replaces the picture, through a short-lived Offscreen whose camera runs DrawPicture; RenderOnto
 * uses a bare camera and lays the old picture down first. Both end in TakePicture, which reads the
 * target and turns premultiplied colours into straight ones where the texture has alpha.
 */
#include <algorithm>

#include "engine/gui/Gui.h"
#include "framework/graphics/Graphics.h"
#include "framework/graphics/offscreen/Offscreen.h"
#include "framework/runtime/Host.h"
#include "framework/runtime/Log.h"

// Pictures that are drawn once, into an image that stays an ordinary one.

namespace {

constexpr engine::Color CLEAR{0, 0, 0, 0};

/// A transparent target holds premultiplied colours; images use straight alpha.
void DivideByAlpha(std::span<std::uint8_t> rgba) {
  for (std::size_t i = 0; i < rgba.size(); i += 4) {
    const int alpha = rgba[i + 3];
    // Alpha 0 would divide by zero, and at 255 both forms are equal.
    if (alpha == 0 || alpha == 255) continue;
    for (std::size_t part = i; part < i + 3; ++part) {
      // Half of alpha is added to round: 64 at alpha 128 becomes (16320 + 64) / 128 = 128. The cap
      // holds a colour that is larger than its alpha at 255.
      rgba[part] = static_cast<std::uint8_t>(std::min((rgba[part] * 255 + alpha / 2) / alpha, 255));
    }
  }
}

void TakePicture(const engine::RenderTexture& drawn, engine::Texture2D& texture) {
  engine::Pixmap picture = drawn.Read(0, 0, drawn.Width(), drawn.Height());
  if (texture.HasAlpha()) DivideByAlpha(picture.rgba);
  std::ranges::copy(picture.rgba, texture.ChangePixels().begin());
  texture.Apply();
}

void DrawOnto(engine::Texture2D& texture, const std::function<void()>& draw) {
  engine::Camera camera(0, CLEAR);
  camera.target = std::make_shared<engine::RenderTexture>(texture.Width(), texture.Height(), texture.GetFormat());
  camera.onPostRender = [&] {
    // The target starts out transparent, so the old picture must be in it before draw adds to it.
    engine::gui::DrawTexture({0, 0, static_cast<float>(texture.Width()), static_cast<float>(texture.Height())},
                             texture);
    draw();
  };
  camera.Render();
  TakePicture(*camera.target, texture);
}

}  // namespace

// The density follows from the image: 512 pixels for a design width of 256 make 2. Nothing needs
// clearing in DrawPicture, as the camera has its own clear colour.
Offscreen::Offscreen(const Ref<Image>& image, RenderMethod render)
    : camera_(0, CLEAR),
      image_(image),
      dynamicRender_(std::move(render)),
      density_(std::max(image->GetWidth() / image->GetDesignWidth(), 1)),
      useDensity_(density_),
      clear_(false) {
  const engine::Texture& texture = *image->GetImage();
  Aim(std::make_shared<engine::RenderTexture>(texture.Width(), texture.Height(), texture.GetFormat()));
  camera_.onPostRender = [this] { Run(&Offscreen::DrawPicture); };
  graDynamics_ = std::make_unique<Graphics>(*this, true);
}

void Offscreen::Render(const Ref<Image>& image, const RenderMethod& render) {
  const auto draw = [image, render] {
    if (Host::Get().IsRendering()) {
      Log::Info("Offscreen#Render:アプリケーションがレンダリング中の為、この関数は実行出来ません。");
    }
    image->CheckUse();
    if (!image->GetTexture2D()) return;
    image->Tasks().Clear();
    // Comes before the target is built, whose constructor takes its size and density from the
    // image.
    image->SetDensity(AdjustDensity(image->GetDesignWidth(), image->GetDesignHeight(), DisplayDensity()));
    // Lives for this call only and never enters the list of targets; its end leaves the image
    // undisposed.
    Offscreen target(image, render);
    target.camera_.Render();
    image->ChangePixels([&](engine::Texture2D& texture) { TakePicture(*target.camera_.target, texture); });
  };
  Host::Get().RunOnUiThread(draw, true);
}

void Offscreen::RenderOnto(const Ref<Image>& image, const std::function<void()>& draw) {
  const auto render = [image, draw] {
    image->CheckUse();
    image->ChangePixels([&](engine::Texture2D& texture) { DrawOnto(texture, draw); });
  };
  Host::Get().RunOnUiThread(render, true);
}
