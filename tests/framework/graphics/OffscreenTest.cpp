/*
 * Checks pictures that are drawn into an offscreen target and shown from there later. A frame,
 * started with RenderAll, asks a target for its layout and calls its draw method, which returns
 * false to keep the old picture; the static Offscreen::Render instead draws once into a given
 * image. The fixture routes these calls to members that a test may exchange at any moment. Pixels
 * are then read back from the image, or compared after they have been drawn to the screen.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "base/Finally.h"
#include "framework/forms/touch/SurfaceBase.h"
#include "framework/graphics/GraphicsRoads.h"
#include "framework/graphics/offscreen/Offscreen.h"
#include "framework/graphics/offscreen/UIOffscreen.h"
#include "framework/runtime/Config.h"

namespace {

constexpr Pixel NOTHING{0, 0, 0, 0};

Picture Read(const Image& image) {
  // A render target has to be read back from the graphics device. For other images the cast gives
  // null, and the pixels of the texture are copied.
  const auto* target = dynamic_cast<const engine::RenderTexture*>(image.GetImage().get());
  if (target) return Picture(target->Read(0, 0, image.GetWidth(), image.GetHeight()));
  engine::Pixmap picture(image.GetWidth(), image.GetHeight());
  std::ranges::copy(image.GetTexture2D()->Pixels(), picture.rgba.begin());
  return Picture(std::move(picture));
}

/// A target that is asked about and drawn by what a test sets.
class Targets : public testing::Test {
 protected:
  Targets() {
    Draw(32, 32, [] {});
  }  // opens a window
  // Targets hold lambdas that point to this fixture, so none may be asked again after it is gone.
  ~Targets() override { Offscreen::DisposeAll(); }

  // The lambdas look the members up when they are called, so a test can replace draw_ or layout_
  // after the target exists.
  Ref<Offscreen> Create(int density = 1) {
    return Offscreen::CreateOffscreen([this](Graphics& g, Offscreen& target) { return draw_(g, target); },
                                      [this](Graphics& g, Offscreen& target) { return drawStatics_(g, target); },
                                      [this] { return layout_; }, 0, density);
  }

  Offscreen::Layout layout_{32, 32};
  Offscreen::RenderMethod drawStatics_ = [](Graphics&, Offscreen&) { return true; };
  /// Draws when it must, in the colour.
  Offscreen::RenderMethod draw_ = [this](Graphics& g, Offscreen& target) {
    // Counts the questions and not the drawings: it rises also when the answer is false.
    ++calls_;
    if (!target.IsEmpty()) return false;
    g.FillRect(0, 0, 8, 8, color_);
    return true;
  };
  int calls_ = 0, color_ = Graphics::RED;
};

}  // namespace

// Sides grow to a power of two, 32 for the smallest here, and are then multiplied by the density:
// 240 by 320 becomes 256 by 512, and doubled 512 by 1024. For 1365 the next power times 3 would be
// 6144, so the plain size is kept and gives 4095.
TEST_F(Targets, HaveAUsualSizeAndTheLayoutsAsDesign) {
  struct Case {
    int width, height, density;
    int pixelWidth, pixelHeight, designWidth, designHeight;
  };
  constexpr Case CASES[] = {
      {240, 320, 2, 512, 1024, 256, 512},
      {1365, 10, 3, 4095, 30, 1365, 10},  // no larger than the power of two, which a device may have as its limit
      {10, 10, 1, 32, 32, 0, 0},
      {10, 10, 0, 32, 32, 0, 0},
  };
  for (const Case& test : CASES) {
    layout_ = {test.width, test.height};
    const Ref<Image> image = Create(test.density)->GetImage();
    EXPECT_EQ(std::pair(image->GetWidth(), image->GetHeight()), std::pair(test.pixelWidth, test.pixelHeight));
    EXPECT_EQ(std::pair(image->StandardWidth(), image->StandardHeight()),
              std::pair(test.designWidth, test.designHeight));
  }
  const int largest = std::min(engine::MaxTextureSize(), 8192);
  // Half the limit can be doubled but not taken four times; a size beyond the limit still gets 1.
  EXPECT_EQ(Offscreen::AdjustDensity(largest / 2, 100, 4), 2);
  EXPECT_EQ(Offscreen::AdjustDensity(largest * 2, 100, 4), 1);
}

TEST_F(Targets, AreAskedEachFrameAndKeepTheirPictureUntilItChanges) {
  const Ref<Offscreen> target = Create();
  engine::Camera::RenderAll();
  EXPECT_EQ(Read(*target->GetImage()).At(4, 4), RED);
  EXPECT_EQ(Read(*target->GetImage()).At(12, 4), NOTHING);

  color_ = Graphics::BLUE;
  engine::Camera::RenderAll();
  // Asked in both frames, but the second answer was false, so red stays.
  EXPECT_EQ(calls_, 2);
  EXPECT_EQ(Read(*target->GetImage()).At(4, 4), RED);

  layout_.width = 64;
  const Ref<Image> old = target->GetImage();
  engine::Camera::RenderAll();
  EXPECT_TRUE(old->IsDisposed());
  EXPECT_EQ(target->GetWidth(), 64);
  EXPECT_EQ(Read(*target->GetImage()).At(4, 4), BLUE);

  // 60 rounds up to 64, so the size stays, but the picture counts as empty and is drawn again.
  layout_.width = 60;  // in the same texture
  color_ = Graphics::RED;
  engine::Camera::RenderAll();
  EXPECT_EQ(target->GetWidth(), 64);
  EXPECT_EQ(Read(*target->GetImage()).At(4, 4), RED);
}

TEST_F(Targets, DrawOverTheCopyOfAnother) {
  const Ref<Offscreen> ground = Create();
  engine::Camera::RenderAll();
  int x = 0;
  draw_ = [&](Graphics& g, Offscreen& target) {
    if (&target == ground.get()) return false;
    // The copy replaces the whole picture: in the second pass the point at 2 is red again, where
    // the first pass had left blue.
    target.Copy(*ground);
    g.FillRect(x, 0, 4, 8, Graphics::BLUE);
    return true;
  };
  const Ref<Offscreen> target = Create();
  for (const int place : {0, 4}) {
    x = place;
    engine::Camera::RenderAll();
    const Picture picture = Read(*target->GetImage());
    EXPECT_EQ(picture.At(place + 2, 4), BLUE);
    EXPECT_EQ(picture.At(6 - place, 4), RED);
    EXPECT_EQ(picture.At(12, 4), NOTHING);
  }
}

TEST_F(Targets, KeepPictureAndTextsWhenDrawingFails) {
  const Ref<Offscreen> target = Create();
  draw_ = [](Graphics& g, Offscreen&) {
    g.FillRect(0, 0, 8, 8, Graphics::RED);
    g.DrawString("one", 0, 0);
    return true;
  };
  engine::Camera::RenderAll();
  // The return type has to be written, as a body that only throws would give void.
  draw_ = [](Graphics& g, Offscreen&) -> bool {
    g.FillRect(0, 0, 8, 8, Graphics::BLUE);
    g.DrawString("two", 0, 0);
    throw InvalidOperationException("test");
  };
  // RenderAll lets no exception through to the test. The failed pass had already drawn in blue and
  // added a text, and both are dropped.
  engine::Camera::RenderAll();
  EXPECT_EQ(Read(*target->GetImage()).At(4, 4), RED);
  ASSERT_EQ(target->GetImage()->Tasks().texts.size(), 1u);
  EXPECT_EQ(target->GetImage()->Tasks().texts[0].text, "one");
  EXPECT_FALSE(Offscreen::IsRendering());
}

TEST_F(Targets, StayWhileFormsChange) {
  const Ref<Offscreen> target = Create();
  Offscreen::isFormChanging_ = true;
  // The flag holds back the drawing of the frame, but not the direct calls below.
  engine::Camera::RenderAll();
  EXPECT_EQ(calls_, 0);
  // Pictures that forms make while they start are drawn all the same.
  const Ref<Image> image = Image::CreateImage(8, 8);
  Offscreen::Render(image, draw_);
  EXPECT_EQ(calls_, 1);
  target->Render();
  EXPECT_EQ(calls_, 2);
  // The flag is static and would hold back the targets of later tests.
  Offscreen::isFormChanging_ = false;
}

TEST_F(Targets, CanEndInTheMiddleOfTheirDrawing) {
  Ref<Offscreen> target = Create(), dropped = Create();
  // The target is disposed inside its own draw method, and the other one loses the test's
  // reference while the frame is still running. Later calls on the disposed target draw nothing,
  // and Resize answers false.
  draw_ = [&](Graphics& g, Offscreen& drawn) {
    g.FillRect(0, 0, 8, 8, Graphics::RED);
    drawn.Dispose();
    dropped = nullptr;
    return true;
  };
  engine::Camera::RenderAll();
  EXPECT_TRUE(target->IsDisposed());
  EXPECT_FALSE(target->GetImage());
  target->Render();
  EXPECT_FALSE(target->Resize(64, 64, Image::Format::ARGB32, Image::Filter::Point));
}

TEST_F(Targets, ShowTheStaticPartInItsQueue) {
  std::shared_ptr<MeshRecord> record;
  int staticCalls = 0;
  drawStatics_ = [&](Graphics& g, Offscreen&) {
    ++staticCalls;
    g.FillRect(0, 0, 8, 8, Graphics::LIME);
    // Only the second square belongs to this record, so it can be deleted by itself later.
    g.BeginMeshRecord();
    g.FillRect(8, 0, 8, 8, Graphics::LIME);
    record = g.EndMeshRecord();
    return true;
  };
  draw_ = [](Graphics& g, Offscreen& target) {
    // This method draws in each frame without asking IsEmpty, so it wipes its last picture first.
    target.Clear(0);
    g.SetDepth(1);
    g.FillRect(4, 0, 8, 4, Graphics::RED);
    return true;
  };
  const Ref<Offscreen> target = Create();
  engine::Camera::RenderAll();
  engine::Camera::RenderAll();
  EXPECT_EQ(staticCalls, 1);
  const Picture both = Read(*target->GetImage());
  EXPECT_EQ(both.At(2, 2), GREEN);
  EXPECT_EQ(both.At(6, 2), RED);
  EXPECT_EQ(both.At(14, 6), GREEN);

  record->Delete();
  // Adds to the static part without a call of drawStatics_, so staticCalls stays at 1 until the
  // size changes.
  target->RenderAlterStatics([](Graphics& g, Offscreen&) {
    g.FillRect(16, 0, 8, 8, Graphics::BLUE);
    return true;
  });
  // Moves the static part down by 8, so its squares are now read at y 10; the red of the other
  // part stays at y 2.
  target->SetStaticsTransform(0, 8, 0, 1, 1);
  engine::Camera::RenderAll();
  const Picture altered = Read(*target->GetImage());
  EXPECT_EQ(altered.At(2, 10), GREEN);
  EXPECT_EQ(altered.At(14, 10), NOTHING);
  EXPECT_EQ(altered.At(18, 10), BLUE);
  EXPECT_EQ(altered.At(6, 2), RED);

  // A new size has the static part drawn from the start: the deleted square is back, still 8
  // lower.
  layout_ = {64, 64};
  engine::Camera::RenderAll();
  EXPECT_EQ(staticCalls, 2);
  EXPECT_EQ(Read(*target->GetImage()).At(14, 10), GREEN);
}

TEST_F(Targets, RenewTheBlurForAFewPasses) {
  const Ref<Offscreen> target = Create();
  engine::Camera::RenderAll();
  target->SetBlur(true);
  const engine::PostEffect& blur = *target->GetCamera().effects.at(0);
  // The blur runs for two frames and then rests until Clear starts it again.
  for (const bool enabled : {true, true, false}) {
    engine::Camera::RenderAll();
    EXPECT_EQ(blur.enabled, enabled);
  }
  target->Clear(0);
  engine::Camera::RenderAll();
  EXPECT_TRUE(blur.enabled);
}

TEST_F(Targets, KeepTheImagesOfTheirPictureInUse) {
  const Ref<Image> image = Image::CreateImage(8, 8);
  draw_ = [&](Graphics& g, Offscreen& target) {
    if (!target.IsEmpty()) return false;
    g.DrawImage(image, 0, 0);
    return true;
  };
  const Ref<Offscreen> target = Create();
  engine::Camera::RenderAll();
  // Stands for time that passes. In the second frame the method returns false without drawing the
  // image, so the target itself has to renew the image's mark.
  Config::checkCount_ += 10;
  engine::Camera::RenderAll();
  EXPECT_EQ(image->checkCount_, Config::checkCount_);
}

// Pictures that are drawn once

TEST_F(Targets, DrawnOnceHaveNoDarkFringes) {
  const Ref<Image> image = Image::CreateImage(16, 16, Image::Format::ARGB32);
  Offscreen::Render(image, [](Graphics& g, Offscreen&) {
    g.FillRect(0, 0, 8, 8, 0x80FF0000);
    g.DrawString("text", 2, 3);
    return true;
  });
  EXPECT_EQ(image->Tasks().texts.size(), 1u);
  // The text would otherwise be drawn along with the image and could cover the points that are
  // compared.
  image->Tasks().Clear();
  const Picture shown = DrawThrough(Road::Screen, 100, 16, 16, [&](Graphics& g) { g.DrawImage(image, 0, 0); });
  // Half red over white gives 127 for green and blue. Colour multiplied by its alpha twice would
  // leave red near 191.
  EXPECT_TRUE(AreNear(shown.At(4, 4), {255, 127, 127})) << shown.At(4, 4);
  EXPECT_EQ(shown.At(12, 4), (Pixel{255, 255, 255}));
}

TEST_F(Targets, DrawnOnceTellTheirNewTransparency) {
  const Ref<Image> image = Image::CreateImage(8, 8, Image::Format::ARGB32);
  Offscreen::Render(image, draw_);
  EXPECT_EQ(image->GetAlphaType(), Image::ALPHATYPE_OPAQUE);
  color_ = 0x80FF0000;
  Offscreen::Render(image, draw_);
  EXPECT_EQ(image->GetAlphaType(), Image::ALPHATYPE_TRANSPARENT);
}

TEST_F(Targets, TakeTouchAreasToWhereTheyAreShown) {
  struct Surface : SurfaceBase {
    std::string GetTypeName() const override { return "Surface"; }
    bool IsGameSurface() const override { return true; }
    void OnTouchEvent(const TouchEvent&) override {}
    void Draw(Graphics&) override {}
  } surface;
  surface.SetScaleRatio(200);
  surface.SetTouchRegistEnable(true);
  const Ref<Image> image = Image::CreateImage(16, 16);
  const Ref<TouchComponent> area = New<TouchComponent>();
  area->x = area->y = area->width = area->height = 3;
  image->AddTouchTask({surface, area});
  // At 200 percent the area becomes 6, 6, 6, 6. Less the source's corner (1, 2) and plus the place
  // (10, 20) it lies at (15, 24).
  DrawThrough(Road::Screen, 100, 32, 32, [&](Graphics& g) { g.DrawImage(image, 10, 20, 1, 2, 8, 8); });
  ASSERT_EQ(surface.GetComponents().size(), 1u);
  const TouchComponent& shown = *surface.GetComponents()[0];
  EXPECT_EQ(Rect(shown.x, shown.y, shown.width, shown.height), Rect(15, 24, 6, 6));
}

TEST_F(Targets, SubtractLikeTheScreen) {
  const Ref<Image> shadow = Image::CreateImage(8, 8, Image::Format::ARGB32);
  shadow->Clear(0x80FFFFFF);
  const Offscreen::RenderMethod draw = [&](Graphics& g, Offscreen&) {
    // The shadow's 128 is taken from 128, 192 and 255, which leaves 0, 64 and 127 in the first
    // strip; a source of 0 in the last strip takes nothing.
    g.FillRect(0, 0, 32, 32, 0xFF80C0FF);
    for (const auto& [x, source, ground] : {std::array{0, 255, 255}, {8, 128, 255}, {16, 128, 64}, {24, 0, 255}}) {
      g.SetRenderMode(Graphics::OP_SUB, source, ground);
      g.DrawImage(shadow, static_cast<float>(x), 0);
    }
    return true;
  };
  draw_ = draw;
  const Ref<Offscreen> target = Create();
  engine::Camera::RenderAll();
  const Picture onScreen = DrawThrough(Road::Screen, 100, 32, 32, [&](Graphics& g) { draw(g, *target); });
  const Picture throughTarget =
      DrawThrough(Road::Screen, 100, 32, 32, [&](Graphics& g) { g.DrawImage(target->GetImage(), 0, 0); });
  for (const int x : {4, 12, 20, 28}) {
    EXPECT_TRUE(AreNear(onScreen.At(x, 4), throughTarget.At(x, 4)))
        << x << ": " << onScreen.At(x, 4) << " and " << throughTarget.At(x, 4);
  }
  EXPECT_TRUE(AreNear(onScreen.At(4, 4), {0, 64, 127})) << onScreen.At(4, 4);
}

// Components

TEST_F(Targets, ComeAndGoWithTheirComponent) {
  struct Component : OffscreenComponent {
    bool DynamicRender(Graphics&, Offscreen&) override { return true; }
    bool StaticRender(Graphics&, Offscreen&) override { return true; }
    Offscreen::Layout OffscreenLayout() override { return {32, 32}; }
    bool HasContainer() const override { return contained; }
    bool contained = false;
  } component;
  UIOffscreen holder(component);
  holder.SetEnable(true);
  // Enabled, but without a container there is no target yet; ResetOffscreen is called once the
  // container is there.
  EXPECT_FALSE(holder.Object());
  component.contained = true;
  holder.ResetOffscreen();
  const Ref<Offscreen> first = holder.Object();
  holder.SetDensity(2);
  EXPECT_TRUE(first->IsDisposed());
  EXPECT_EQ(holder.GetImage()->GetWidth(), 64);
  holder.SetEnable(false);
  EXPECT_FALSE(holder.Object());
}

TEST_F(Targets, KeepTheirDesignSizeAndHoldTheDisplaysDensity) {
  struct : Host {
    float ScaleRatio() override { return 250; }
  } host;
  Host::Set(&host);
  const Finally reset([] { Host::Set(nullptr); });

  const Ref<Image> image = Image::CreateImage(10, 10);
  Offscreen::Render(image, [](Graphics& g, Offscreen&) {
    g.FillRect(0, 0, 5, 10, Graphics::RED);
    return true;
  });
  EXPECT_EQ(image->GetDesignWidth(), 10);
  // 250 percent rounds up to three pixels a unit, so 10 units take 30 pixels and the red half ends
  // before pixel 15.
  EXPECT_EQ(image->GetWidth(), 30);
  EXPECT_EQ(Read(*image).At(14, 29), RED);
  EXPECT_NE(Read(*image).At(15, 29), RED);

  layout_.zoom = 70;
  const Ref<Offscreen> target = Create(Offscreen::DISPLAY_DENSITY);
  // 2.5 * 0.7 = 1.75, which is rounded up to 2.
  EXPECT_EQ(target->UseDensity(), 2);
  EXPECT_EQ(target->GetImage()->GetDesignWidth(), 32);
}
