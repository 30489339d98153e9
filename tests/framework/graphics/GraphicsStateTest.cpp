/*
 * Checks the state that a Graphics keeps, the numbers it computes and the rules of paint passes.
 * Most tests go through OnScreen, which opens a pass on a 480 x 640 screen, lends its context to
 * the lambda and ends the pass afterwards. Expected places are in pixels, so the scale set at the
 * start of a test enters into them. The PaintPass tests deal with who holds the current context,
 * also after failures and nested passes.
 */
#include <gtest/gtest.h>

#include "engine/render/Draw.h"
#include "framework/app/screen/Canvas.h"
#include "framework/graphics/GraphicsGuards.h"
#include "support/Picture.h"

// State, numbers and paint passes.

namespace {

struct PassCase {
  RenderMode mode;
  std::vector<RenderPass> passes;
};

/// A paint pass on a screen of 480 x 640.
void OnScreen(const std::function<void(Graphics& g)>& test) {
  Draw(480, 640, [&] {
    const PaintScope pass;
    ASSERT_TRUE(pass.Get());
    test(*pass.Get());
  });
}

}  // namespace

// Lets whole lists of passes be compared. A field that isn't listed here goes unchecked.
bool operator==(const RenderPass& a, const RenderPass& b) {
  return a.mode == b.mode && a.colorRatio == b.colorRatio && a.alphaRatio == b.alphaRatio &&
         a.opaTransOrder == b.opaTransOrder;
}

TEST(Graphics, RenderModesArePutTogetherFromPasses) {
  constexpr int ADD = Graphics::OP_ADD, SUB = Graphics::OP_SUB;
  // An expected {{}} is one pass with default values, a bare {} is no pass at all. Subtracting
  // takes two: the first weakens the target, with 255 - 64 = 191, the second takes off the source
  // at 128.
  const PassCase cases[] = {
      {{}, {{}}},
      {{Graphics::OP_REPL, 128, 0}, {{.colorRatio = 128}}},
      {{ADD, 255, 0}, {{}}},
      {{ADD, 128, 127}, {{.mode = RenderMode{ADD, 128, 127}, .alphaRatio = 128}}},
      {{ADD, 255, 255}, {{.mode = RenderMode{ADD, 255, 255}}}},
      {{ADD, 0, 300}, {}},
      {{SUB, 128, 64},
       {{.mode = RenderMode{SUB, 0, 64}, .alphaRatio = 191}, {.mode = RenderMode{SUB, 128, 255}, .alphaRatio = 128}}},
  };
  for (const PassCase& test : cases) {
    SCOPED_TRACE(testing::Message() << test.mode.op << " " << test.mode.srcRatio << "/" << test.mode.dstRatio);
    const RenderPasses passes(test.mode, false);
    EXPECT_EQ(std::vector<RenderPass>(passes.begin(), passes.end()), test.passes);
  }
  // The opaque parts of all passes come before the translucent ones.
  std::vector<int> orders;
  // With true each of the two passes is split, which gives four entries: both opaque parts with
  // order 1, then both translucent ones with 2.
  for (const RenderPass& pass : RenderPasses({SUB, 128, 64}, true)) orders.push_back(pass.opaTransOrder);
  EXPECT_EQ(orders, (std::vector{1, 1, 2, 2}));
}

TEST(Graphics, ColoursArePackedAndLimited) {
  EXPECT_EQ(Graphics::GetColorOfRGB(300, -5, 128), static_cast<int>(0xFFFF0080));
  // Fractions are cut: 0.5 * 255 = 127.5 becomes 0x7F.
  EXPECT_EQ(Graphics::ColorToArgb({1, 0.5f, 0, 1}), static_cast<int>(0xFFFF7F00));
  EXPECT_EQ(Graphics::ColorToArgb({1.2f, -0.1f, 0, 1}), Graphics::RED);
  EXPECT_EQ(Graphics::RgbToColor(0x00FF0000), (engine::Color{1, 0, 0, 1}));
  // Because packing cuts, a channel that came back from float slightly too small would lose one.
  // All 256 values are tried, for alpha as well.
  for (int part = 0; part < 256; ++part) {
    const int color = Graphics::GetColorOfRGB(part, 255 - part, 0, part);
    EXPECT_EQ(Graphics::ColorToArgb(Graphics::ArgbToColor(color)), color);
  }
}

TEST(Graphics, BoxesArePlacedByTheirAnchor) {
  // Whole numbers: 31 / 2 is 15, so x is 85, and y is 50 - 20 = 30. In the float version x comes
  // out as the whole number 93, although 100 - 7.5 is 92.5, while y keeps its half.
  EXPECT_EQ(Graphics::GetAnchorPosition(100, 50, 31, 20, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_BOTTOM),
            (std::array{85, 30}));
  EXPECT_EQ(Graphics::GetAnchorPositionF(100, 50, 15, 20.5f, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_BOTTOM),
            (std::array{93.f, 29.5f}));
}

TEST(Graphics, PlacesOnTheTargetFollowRectangleOriginAndScale) {
  OnScreen([](Graphics& g) {
    g.Scale(150);
    g.SetRenderRect(10, 20, 240, 320);
    EXPECT_EQ(g.GetClip(), (std::array{15, 30, 360, 480}));
    g.SetOrigin(10, 0);
    // Rectangle and origin are added before scaling: (10 + 10) * 1.5 = 30 and (20 + 0) * 1.5 = 30.
    EXPECT_EQ(g.GetTransPoint(0, 0), (engine::Vec2{30, 30}));
    // With true the pushed origin is added to the present one, 10 + 5 + 5 = 20. The third pop
    // below finds nothing pushed and leaves the origin as it is.
    for (int i = 0; i < 2; ++i) g.PushOrigin(5, 5, true);
    EXPECT_EQ(g.GetOriginX(), 20);
    for (int i = 0; i < 3; ++i) g.PopOrigin();
    EXPECT_EQ(g.GetOriginX(), 10);
    EXPECT_EQ(g.GetOriginY(), 0);
  });
}

TEST(Graphics, PlacesAreToldFromTheClipAndFromBelow) {
  OnScreen([](Graphics& g) {
    g.Scale(200);
    g.SetClip(5, 10, 100, 100);
    // Measured from the clip's corner, as left, top, right and bottom: (10 - 5) * 2 = 10 and (10 +
    // 30 - 5) * 2 = 70.
    EXPECT_EQ(g.GetTransRectGUI(10, 20, 30, 40), RectangleF(10, 20, 70, 100));
    // The corner at the lower right, with y counted from the bottom of the screen: 640 - (20 + 40)
    // * 2 = 520.
    EXPECT_EQ(g.GetTransRectGL(10, 20, 30, 40)[2], (engine::Vec2{80, 520}));
  });
}

TEST(Graphics, LocalCoordinatesMoveVariablesOnlyUnderAMatrix) {
  OnScreen([](Graphics& g) {
    int x = 20, y = 30, width = 100;
    g.BeginLocalCoordination(x, y);
    EXPECT_FALSE(g.CheckLocalCoordinate());
    EXPECT_EQ(x, 20);

    g.BeginStretchArea(x, width, 160);
    // The right edge drawn with the changed variables still lands on the original 20 + 100.
    EXPECT_EQ(g.GetTransPoint(static_cast<float>(x + width), 7), (engine::Vec2{120, 7}));
    // Creating another context must not end the stretch area of this one.
    Graphics picture(Image::CreateImage(8, 8));
    EXPECT_TRUE(Graphics::IsStretchArea());
    g.EndStretchArea();
    EXPECT_FALSE(g.CheckLocalMatrix());

    g.BeginLocalCoordination(5, 6);
    g.PushMatrix(Matrix::Scale(2, 2));
    // The point is doubled and then moved to 5, 6, which gives 7, 8. The matrix inserted next acts
    // after the scale, so x grows by 10 and not by 20.
    EXPECT_EQ(g.GetTransPoint(1, 1), (engine::Vec2{7, 8}));
    g.InsertMatrix(1, Matrix::Translate(10, 0));
    EXPECT_EQ(g.GetTransPoint(1, 1), (engine::Vec2{17, 8}));
    EXPECT_THROW(g.RemoveMatrix(3), IndexOutOfRangeException);
  });
}

TEST(Graphics, ClearingWithMinusOneIsBlack) {
  // As a packed colour -1 would be opaque white; here it must give black.
  const Picture picture = Draw(4, 4, [] { Graphics().GLClear(false, true, false, -1); });
  EXPECT_EQ(picture.At(1, 1), (Pixel{0, 0, 0}));
}

TEST(Graphics, AnArcOfANegativeBoxEnds) {
  // From 100 back by 100 is the box from 0 to 100, and 50, 2 lies in the top of its ring, 4 thick.
  // A negative size must neither loop forever nor draw nothing.
  const Picture picture = Draw(100, 100, [] { Graphics().DrawArc(100, 100, -100, -100, 0, 360, -4); });
  EXPECT_EQ(picture.At(50, 2), (Pixel{0, 0, 0}));
}

TEST(Graphics, ClipsAreIntersectedAndComeBack) {
  OnScreen([](Graphics& g) {
    g.SetClip(0.99f, 0, 10, 10);
    g.ClipRect(100, 100, 5, 5, true);
    // The two clips don't meet, so the result is empty instead of having a negative size.
    EXPECT_EQ(g.GetRenderRect(), RectF(100, 100, 0, 0));
    g.PopClip();
    EXPECT_EQ(g.GetRenderRect(), RectF(0.99f, 0, 10, 10));
    // Nothing is left to pop, and the clip set at first stays.
    g.PopClip();
    EXPECT_EQ(g.GetRenderRect(), RectF(0.99f, 0, 10, 10));
  });
}

TEST(Graphics, StateThatWasLeftOpenIsClosedAtOnce) {
  OnScreen([](Graphics& g) {
    g.SetBlendMode(Graphics::BLEND_LIGHT, Graphics::RED);
    {
      // None of the pushes below is popped. The guard has to undo them all when the block ends,
      // back to the blend mode set before it.
      const StateGuard state(g);
      g.PushClip(0, 0, 10, 10);
      g.PushClip(0, 0, 5, 5);
      g.PushMatrix(Matrix::Scale(2, 2));
      g.PushBlendMode(Graphics::BLEND_COLOR, 0);
      g.PushRenderQueue(10);
      g.PushImageExpand(0);
    }
    EXPECT_EQ(g.GetClip(), (std::array{0, 0, 480, 640}));
    EXPECT_FALSE(g.CheckLocalMatrix());
    EXPECT_EQ(g.GetBlendMode(), Graphics::BLEND_LIGHT);
    EXPECT_EQ(g.GetRenderQueue(), 0);
    EXPECT_EQ(g.GetImageExpand(), Graphics::DefaultImageExpand);
    // An unknown mode throws before anything changes.
    EXPECT_THROW(g.SetBlendMode(4), ArgumentException);
    EXPECT_EQ(g.GetBlendMode(), Graphics::BLEND_LIGHT);
  });
}

TEST(Graphics, BatchedBlocksNest) {
  OnScreen([](Graphics& g) {
    g.BeginGLRender();
    g.BeginGLRender(true);
    EXPECT_TRUE(g.IsClipEnable());
    g.EndGLRender();
    EXPECT_FALSE(g.IsClipEnable());
    EXPECT_TRUE(g.IsGLRender());
    g.BeginGLRender();
    // Two blocks are open at this point, and true closes both at once.
    g.EndGLRender(true);
    EXPECT_TRUE(g.IsRenderGUIMode());
    EXPECT_TRUE(g.IsClipEnable());
  });
}

TEST(Graphics, TheSameImageInAnotherQueueIsAnotherMesh) {
  Draw(8, 8, [] {});
  const Ref<Image> image = Image::CreateImage(8, 8);
  OnScreen([&](Graphics& g) {
    const GLRenderGuard block(g, false);
    g.DrawImage(image, 0, 0);
    const RenderQueueGuard queue(g, 10);
    g.DrawImage(image, 0, 0);
    // Ends the mesh in progress before the meshes are counted.
    g.GetMeshManager().EndMesh();
    EXPECT_EQ(g.GetMeshManager().LayerMeshes().size(), 2u);
  });
}

TEST(Graphics, RowsOfShapesTextsAndIconsAreOneDrawCall) {
  Draw(8, 8, [] {});
  const Ref<Image> clear = Image::CreateImage(8, 8, Image::Format::ARGB32), solid = Image::CreateImage(8, 8);
  for (const Ref<Image>& icon : {clear, solid}) ASSERT_EQ(icon->SetImageAtlasId(3), Image::Result::Success);
  OnScreen([&](Graphics& g) {
    for (int row = 0; row < 10; ++row) {
      const float y = static_cast<float>(row) * 20;
      // Each row has a clip of its own, which must not break the batch. Neither may the change
      // between shapes, text and the two image formats that share an atlas.
      const ClipGuard clip(g, 10, y, 100, 20);
      g.FillRect(0, y, 200, 19, Graphics::SILVER);
      g.DrawImage(clear, 12, y);
      g.DrawImage(solid, 22, y);
      g.DrawString("売上 1,200", 40, y);
    }
  });
  // Read after OnScreen has returned, so that the frame is finished.
  EXPECT_EQ(engine::LastFrameStatistics().drawCalls, 1);
}

TEST(PaintPass, TheScreenIsLentOnceAndComesBackFresh) {
  Graphics* lent = nullptr;
  OnScreen([&](Graphics& g) {
    lent = &g;
    g.SetColor(Graphics::RED);
    g.PushOrigin(10, 10);
    // While the screen is lent, a second request gets no context.
    EXPECT_FALSE(PaintScope().Get());
  });
  OnScreen([&](Graphics& g) {
    // The same object is lent again, but colour and origin are back at their defaults.
    EXPECT_EQ(&g, lent);
    EXPECT_EQ(g.GetColor(), Graphics::BLACK);
    EXPECT_EQ(g.GetOriginX(), 0);
  });
}

TEST(PaintPass, AFailureDropsWhatWasCollectedAndEndsThePass) {
  const Picture picture = Draw(64, 64, [] {
    try {
      const PaintScope pass;
      // When the exception leaves the block, this guard is destroyed before the pass, so the
      // collected rectangle has to be dropped and not drawn.
      const GLRenderGuard block(*pass.Get(), false);
      pass.Get()->FillRect(0, 0, 64, 64, Graphics::RED);
      throw InvalidOperationException("drawing failed");
    } catch (const InvalidOperationException&) {
    }
    const PaintScope next;
    ASSERT_TRUE(next.Get());
    next.Get()->FillRect(0, 0, 1, 1, Graphics::BLUE);
  });
  EXPECT_EQ(picture.At(0, 0), (Pixel{0, 0, 255}));
  // All but the one blue pixel are white: no red came through, and the next pass could begin
  // normally.
  EXPECT_EQ(picture.Count({255, 255, 255}, 0, 0, 64, 64), 64 * 64 - 1);
}

TEST(PaintPass, TheOuterContextIsCurrentAgainAfterANestedPass) {
  OnScreen([](Graphics& g) {
    {
      Graphics inner(Image::CreateImage(8, 8));
      // Declared after the context, so the pass ends before the context is destroyed.
      const PaintScope pass(&inner);
      EXPECT_EQ(Graphics::GetCurrent(), &inner);
    }
    EXPECT_EQ(Graphics::GetCurrent(), &g);
  });
}

TEST(PaintPass, AContextThatFailedOrIsGoneIsNeverCurrent) {
  Canvas& canvas = Canvas::GetInstance();
  OnScreen([&](Graphics& g) {
    Graphics inner(Image::CreateImage(8, 8));
    EXPECT_THROW(canvas.BeginPaint(&inner, 5), IndexOutOfRangeException);
    EXPECT_EQ(Graphics::GetCurrent(), &g);
    // The context dies at the end of this lambda while its pass is still open. It must not stay
    // current, or GetCurrent would return a dangling pointer.
    canvas.BeginPaint(&inner, -1);  // and never ended
  });
  EXPECT_EQ(Graphics::GetCurrent(), nullptr);
}

TEST(PaintPass, AnImagesOwnContextDrawsIntoIt) {
  Draw(64, 64, [] {});
  const Ref<Image> image = Image::CreateImage(10, 10, Image::Format::ARGB32);
  image->Clear(Graphics::BLUE);
  {
    const std::shared_ptr<Graphics> g = image->GetGraphics();
    // The pass has to end before the pixels are read, hence the inner block.
    const PaintScope pass(g.get());
    g->FillRect(2, 3, 4, 5, Graphics::RED);
  }
  EXPECT_EQ(image->GetARGBPixel(2, 3), Graphics::RED);
  // The rectangle covers 2 to 5 across and 3 to 7 down: this is its last pixel, and the next two
  // checks lie just outside.
  EXPECT_EQ(image->GetARGBPixel(5, 7), Graphics::RED);
  EXPECT_EQ(image->GetARGBPixel(6, 7), Graphics::BLUE);
  EXPECT_EQ(image->GetARGBPixel(2, 2), Graphics::BLUE);
}
