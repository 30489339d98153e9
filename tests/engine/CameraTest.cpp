/*
 * Tests that cameras render in their order into their own targets, leave the drawing around them
 * alone, and apply effects. MakeCamera gives each camera a small target and a hook that draws with
 * gui calls; the tests then look at pixels or at the order of the hooks. A test that renders
 * outside of Draw calls it once with nothing to draw, which opens the window.
 */
#include <gmock/gmock.h>

#include "engine/Colors.h"
#include "engine/Window.h"
#include "engine/gui/Gui.h"
#include "engine/render/Blur.h"
#include "engine/render/Camera.h"
#include "engine/render/Draw.h"

using namespace engine;

namespace {

std::shared_ptr<Camera> MakeCamera(int order, std::function<void()> render) {
  auto camera = std::make_shared<Camera>(order, Color{0, 0, 0, 0});
  camera->target = std::make_shared<RenderTexture>(16, 16);
  camera->onPostRender = std::move(render);
  return camera;
}

}  // namespace

TEST(Camera, AllRenderInOrderAndMayDisappearMeanwhile) {
  Draw(16, 16, [] {});
  std::vector<int> rendered;
  std::vector<std::shared_ptr<Camera>> cameras;
  cameras.push_back(MakeCamera(3, [&] { rendered.push_back(3); }));
  cameras.push_back(MakeCamera(1, [&] {
    rendered.push_back(1);
    // Drops the only owner of the camera with order 2 just before its turn, so RenderAll must
    // notice that it's gone.
    cameras[2] = nullptr;
  }));
  cameras.push_back(MakeCamera(2, [&] { rendered.push_back(2); }));
  cameras.push_back(MakeCamera(0, [&] { rendered.push_back(0); }));
  cameras.back()->enabled = false;
  Camera::Main().onPostRender = [&] { rendered.push_back(100); };
  Camera::RenderAll();
  // The main camera outlives this test, but the hook refers to its local vector.
  Camera::Main().onPostRender = nullptr;
  EXPECT_THAT(rendered, testing::ElementsAre(1, 3, 100));
}

TEST(Camera, RendersInTheMiddleOfDrawingWithoutATrace) {
  std::shared_ptr<Camera> camera;
  const Picture picture = Draw(32, 32, [&] {
    gui::BeginGroup({8, 8, 16, 16});
    gui::FillRect({0, 0, 4, 4}, RED);
    camera = MakeCamera(0, [] {
      gui::BeginGroup({0, 0, 4, 4});  // and forgets to end it
      gui::FillRect({0, 0, 100, 100}, BLUE);
    });
    camera->Render();
    // Lands at 8 + 4 = 12 only if the group left open by the camera is gone and the outer one
    // holds again.
    gui::DrawTexture({4, 0, 16, 16}, *camera->target);
    gui::EndGroup();
  });
  EXPECT_EQ(picture.Count({255, 0, 0}, 8, 8, 4, 4), 16);
  EXPECT_EQ(picture.Count({0, 0, 255}, 12, 8, 4, 4), 16);  // upright: the top left of the target
  EXPECT_EQ(picture.Count({255, 255, 255}, 0, 0, 32, 32), 32 * 32 - 32);
}

TEST(Camera, KeepsItsPictureUnlessItClears) {
  Draw(16, 16, [] {});
  const auto camera = MakeCamera(0, [] { gui::FillRect({0, 0, 8, 16}, RED); });
  camera->Render();
  // Without a clear colour the second rendering adds to the first, so the red half stays.
  camera->clearColor.reset();
  camera->onPostRender = [] { gui::FillRect({8, 0, 8, 16}, BLUE); };
  camera->Render();
  const Picture picture(camera->target->Read(0, 0, 16, 16));
  EXPECT_EQ(picture.Count({255, 0, 0}, 0, 0, 8, 16), 128);
  EXPECT_EQ(picture.Count({0, 0, 255}, 8, 0, 8, 16), 128);
}

TEST(Blur, SoftensEdgesAndKeepsTheRest) {
  Draw(64, 64, [] {});
  const auto camera = MakeCamera(0, [] {
    gui::FillRect({0, 0, 32, 64}, RED);
    gui::FillRect({32, 0, 32, 64}, BLUE);
  });
  camera->target = std::make_shared<RenderTexture>(64, 64);
  camera->effects.push_back(std::make_shared<Blur>());
  camera->Render();
  const Picture picture(camera->target->Read(0, 0, 64, 64));
  EXPECT_TRUE(AreNear(picture.At(4, 32), {255, 0, 0}));
  EXPECT_TRUE(AreNear(picture.At(60, 32), {0, 0, 255}));
  // The first blue column, which has no red unless the blur brings it over.
  const Pixel edge = picture.At(32, 32);
  EXPECT_GT(edge.r, 40);
  EXPECT_GT(edge.b, 40);
  EXPECT_EQ(edge.a, 255);
}
