/*
 * Tests which pixels drawing fills and how many draw calls it takes. A box can be drawn by gui
 * calls, as a quad between Begin and End, or as a mesh, and the first test expects the same pixels
 * from all three. Boxes count from the top left, while quads and meshes count upwards, so Corners
 * turns them over. DrawInTarget renders through a camera into a texture and reads it back;
 * CountDrawCalls looks at the statistics of a single frame. The other tests cover depth, blending,
 * the stencil, tinting and the text form of shaders.
 */
#include <gtest/gtest.h>

#include "engine/Colors.h"
#include "engine/gui/Gui.h"
#include "engine/render/Camera.h"
#include "engine/render/Draw.h"
#include "engine/render/Material.h"

using namespace engine;

namespace {

// The greatest depth that is drawn: the last round of the depth test puts its rear mesh exactly
// here.
constexpr float FARTHEST = 1'500'000;

std::shared_ptr<const Shader> MakeShader(const RenderState& state) {
  return std::make_shared<const Shader>("test", state);
}

/// The corners of a box that is counted from the top left, in a target of that height.
std::array<Vec3, 4> Corners(const Rect& box, float height, float z) {
  // A box at y 10 with height 3 in a target of 32 reaches from 22 down to 19. The corners go round
  // from the top left, so that they fit a quad as well as the triangles 0 1 2 and 0 2 3.
  const float top = height - box.y, bottom = top - box.height, right = box.x + box.width;
  return {{{box.x, top, z}, {right, top, z}, {right, bottom, z}, {box.x, bottom, z}}};
}

void DrawQuad(const Material& material, const Rect& box, Color color, float targetHeight, float z = 0) {
  // In the order of Corners, with 1 at the top of the texture.
  constexpr Vec2 TEXTURE_POINTS[] = {{0, 1}, {1, 1}, {1, 0}, {0, 0}};
  // Keeps the pixel matrix from staying in force for what is drawn afterwards.
  PushMatrix();
  LoadPixelMatrix();
  material.SetPass();
  Begin(Primitive::Quads);
  SetColor(color);
  int corner = 0;
  for (const Vec3& point : Corners(box, targetHeight, z)) {
    TexCoord(TEXTURE_POINTS[corner].x, TEXTURE_POINTS[corner].y);
    Vertex(point.x, point.y, point.z);
    ++corner;
  }
  End();
  PopMatrix();
}

// Unlike DrawQuad, sets no pixel matrix, so the box fits the pixels only under a camera like the
// one in DrawInTarget.
void DrawMesh(const Material& material, const Rect& box, Color color, float targetHeight, float z) {
  const std::array<Vec3, 4> corners = Corners(box, targetHeight, z);
  const std::array colors = {color, color, color, color};
  constexpr int TRIANGLES[] = {0, 1, 2, 0, 2, 3};
  material.SetPass();
  DrawTriangles(corners, {}, colors, TRIANGLES, Mat4());
}

/// Draws into a target through a camera that shows its pixels.
Picture DrawInTarget(int size, const std::function<void()>& draw, Color ground = {0, 0, 0, 0}) {
  Draw(size, size, [] {});  // opens a window
  Camera camera(0, ground);
  camera.target = std::make_shared<RenderTexture>(size, size);
  // Placed in the middle and showing half the size to each side, the camera sees 0 to size, one
  // unit a pixel. For 8 both values are 4.
  camera.halfHeight = static_cast<float>(size) / 2;
  camera.position = {camera.halfHeight, camera.halfHeight};
  camera.onPostRender = draw;
  camera.Render();
  return Picture(camera.target->Read(0, 0, size, size));
}

int CountDrawCalls(const std::function<void()>& draw) {
  Draw(64, 64, [] {});  // ends the frame of whatever was drawn before
  Draw(64, 64, draw);
  return LastFrameStatistics().drawCalls;
}

}  // namespace

TEST(Drawing, EveryRoadCoversThePixelsWhoseCentresLieInside) {
  struct Case {
    Rect box;
    int x, y, width, height;
  };
  // From 1.4 to 4.4 lie the centres 1.5, 2.5 and 3.5, which makes the pixels 1 to 3. Between 4.6
  // and 5.4 there is none, so nothing is drawn. From 30.88 on, pixel 31 is the first and, at the
  // edge of the target, also the last.
  constexpr Case CASES[] = {
      {{10, 10, 5, 3}, 10, 10, 5, 3}, {{1.4f, 2.6f, 3, 2}, 1, 3, 3, 2},     {{4.6f, 4.6f, 0.8f, 0.8f}, 5, 5, 0, 0},
      {{-5, -5, 7, 7}, 0, 0, 2, 2},   {{30.88f, 0, 5.24f, 1}, 31, 0, 1, 1},
  };
  constexpr int SIZE = 32;
  const Material material(MakeShader({.blend = false, .texture = false}));
  for (const Case& test : CASES) {
    SCOPED_TRACE(testing::Message() << test.box.x << ", " << test.box.y);
    const Picture pictures[] = {
        Draw(SIZE, SIZE, [&] { gui::FillRect(test.box, RED); }),
        Draw(SIZE, SIZE, [&] { DrawQuad(material, test.box, RED, SIZE); }),
        DrawInTarget(SIZE, [&] { DrawMesh(material, test.box, RED, SIZE, 0); }),
    };
    for (const Picture& picture : pictures) {
      EXPECT_EQ(picture.Count({255, 0, 0}, test.x, test.y, test.width, test.height), test.width * test.height);
      // The same count over the whole picture shows that nothing landed outside of the box.
      EXPECT_EQ(picture.Count({255, 0, 0}, 0, 0, SIZE, SIZE), test.width * test.height);
    }
  }
}

TEST(Drawing, NeighboursOfEqualStateBecomeOneCall) {
  const std::shared_ptr<Font> font = Font::Load("Fonts/default");
  const Texture2D one(8, 8), other(8, 8);
  const auto row = [&](const Texture& icon, float y) {
    gui::BeginGroup({0, y, 60, 12});
    gui::FillRect({0, 0, 60, 12}, BLUE);
    gui::DrawTexture({0, 0, 8, 8}, icon);
    gui::DrawTexture({8, 0, 2, 8}, icon, {0, 0, 1, 1}, false);
    font->Draw("資金 99", 10, 0, 12, FontStyle::Normal, RED);
    gui::EndGroup();
  };
  EXPECT_EQ(CountDrawCalls([&] {
              for (int i = 0; i < 5; ++i) row(one, static_cast<float>(i) * 12);
            }),
            1);
  // Only the change from one icon to the other costs a call; the third row shares the second's.
  EXPECT_EQ(CountDrawCalls([&] {
              row(one, 0);
              row(other, 12);
              row(other, 24);
            }),
            2);

  // This state amounts to that of gui drawing, so the quads before and after the row join its
  // call.
  const Material shape(MakeShader({.depthAlways = true, .texture = false}));
  EXPECT_EQ(CountDrawCalls([&] {
              DrawQuad(shape, {0, 0, 9, 9}, RED, 64);
              row(one, 0);
              DrawQuad(shape, {0, 0, 9, 9}, GREEN, 64);
            }),
            1);
}

TEST(Drawing, SmallPicturesOfFilesBecomeOneCallAndKeepToThemselves) {
  const auto read = [](Color color) {
    auto picture = std::make_shared<Texture2D>(3, 5);
    picture->Write(0, 0, 3, 5, std::vector(15, color));
    // When the picture is enlarged, this filter would mix in the colour of a neighbour that lies
    // too close, and fewer than 400 pixels would match.
    picture->SetFilter(Filter::Bilinear);
    picture->KeepEncoded(picture->EncodePng());
    return picture;
  };
  std::vector pictures{read(RED), read(GREEN), read(BLUE)};
  const auto drawEnlarged = [&] {
    for (int i = 0; i < 3; ++i) gui::DrawTexture({static_cast<float>(i) * 20, 0, 20, 20}, *pictures[i]);
  };
  // Shown once beforehand, so that the count is taken when the pictures have already been in use.
  Draw(64, 64, drawEnlarged);
  EXPECT_EQ(CountDrawCalls(drawEnlarged), 1);

  // The second one's place goes to another while what shows it is still to be sent.
  const Picture picture = Draw(64, 64, [&] {
    drawEnlarged();
    pictures[1] = read(RED);
    gui::DrawTexture({0, 20, 20, 20}, *pictures[1]);
  });
  const Pixel expected[] = {{255, 0, 0}, {0, 255, 0}, {0, 0, 255}};
  for (int i = 0; i < 3; ++i) EXPECT_EQ(picture.Count(expected[i], i * 20, 0, 20, 20), 400) << i;
  EXPECT_EQ(picture.Count(expected[0], 0, 20, 20, 20), 400);
}

TEST(Drawing, GroupsCutAndMoveWhatTheyHold) {
  Texture2D halves(2, 1);
  halves.Write(0, 0, 2, 1, std::array{GREEN, BLUE});
  halves.Apply();
  const Picture picture = Draw(40, 40, [&] {
    gui::BeginGroup({10, 10, 20, 20});
    gui::DrawTexture({-10, -5, 40, 10}, halves);  // green up to 20, blue from there, cut to 10 .. 30
    // Begins at 10 + 15 = 25, and the outer group ends at 30, so 5 by 5 pixels of the red are
    // left.
    gui::BeginGroup({15, 15, 20, 20});
    gui::FillRect({0, 0, 20, 20}, RED);
    gui::EndGroup();
    // A group of negative width shows nothing, but still has to be ended.
    gui::BeginGroup({0, 0, -5, 10});
    gui::FillRect({0, 0, 20, 20}, RED);
    gui::EndGroup();
    gui::EndGroup();
  });
  EXPECT_EQ(picture.Count({0, 255, 0}, 10, 10, 10, 5), 50);
  EXPECT_EQ(picture.Count({0, 0, 255}, 20, 10, 10, 5), 50);
  EXPECT_EQ(picture.Count({255, 0, 0}, 25, 25, 5, 5), 25);
  EXPECT_EQ(picture.Count(WHITE, 0, 0, 40, 40), 40 * 40 - 125);
}

TEST(Drawing, DepthTellsNeighbouringStepsApartOverTheWholeRange) {
  const Material material(MakeShader({.depthWrite = true, .blend = false, .texture = false}));
  // The distance between neighbouring floats around FARTHEST, so no smaller step could be told
  // apart there.
  constexpr float STEP = 0.125f;
  for (const float depth : {0.f, 1000.f, 749'999.f, 1'498'976.f, FARTHEST - STEP}) {
    const Picture picture = DrawInTarget(8, [&] {
      DrawMesh(material, {0, 0, 8, 8}, RED, 8, depth);
      DrawMesh(material, {0, 0, 8, 8}, BLUE, 8, depth + STEP);  // behind it
      // Drawn last at the red mesh's depth, it must win: equal depth passes, and only what lies
      // behind is rejected.
      DrawMesh(material, {0, 0, 4, 8}, GREEN, 8, depth);        // as near
    });
    EXPECT_EQ(picture.Count({0, 255, 0}, 0, 0, 4, 8), 32) << depth;
    EXPECT_EQ(picture.Count({255, 0, 0}, 4, 0, 4, 8), 32) << depth;
  }
  // On the screen, quads on both sides of depth 0 have to appear and not be cut away.
  const Picture screen = Draw(8, 8, [&] {
    DrawQuad(material, {0, 0, 4, 8}, RED, 8, -100);
    DrawQuad(material, {4, 0, 4, 8}, RED, 8, 1);
  });
  EXPECT_EQ(screen.Count({255, 0, 0}, 0, 0, 8, 8), 64);
}

TEST(Drawing, StatesDecideWhatHappensToThePixels) {
  constexpr Color HALF{1, 0, 0, 0.5f}, GROUND{0.4f, 0.4f, 0.4f, 1};
  struct Case {
    const char* name;
    RenderState state;
    Color color;
    Pixel expected;
  };
  // The ground is 0.4, or 102, which is also what remains where a state lets nothing through.
  // Blended red is 0.5 + 0.5 * 0.4 = 0.7, or 179; added it is 0.5 + 0.4 = 0.9, or 230; subtracted
  // it is 0.4 - 0.2 = 0.2, or 51.
  const Case CASES[] = {
      {"blended", {}, HALF, {179, 51, 51}},
      {"replaced", {.blend = false}, HALF, {255, 0, 0, 128}},
      {"added", {.targetColor = Factor::One, .targetAlpha = Factor::One}, HALF, {230, 102, 102}},
      {"subtracted, alpha kept",
       {.reverseSubtract = true, .targetColor = Factor::One, .sourceAlpha = Factor::Zero, .targetAlpha = Factor::One},
       {0.2f, 0, 0, 1},
       {51, 102, 102}},
      {"no colour", {.colorWrite = false}, HALF, {102, 102, 102}},
      {"solid only", {.alphaTest = AlphaTest::Solid}, HALF, {102, 102, 102}},
      {"translucent only", {.alphaTest = AlphaTest::Translucent}, RED, {102, 102, 102}},
      {"visible only", {.blend = false, .alphaTest = AlphaTest::Visible}, {1, 0, 0, 0.005f}, {102, 102, 102}},
      {"vertex colours ignored", {.vertexColor = false}, HALF, {255, 255, 255}},
      {"outside of the stencil", {.stencil = Stencil::Inside}, RED, {102, 102, 102}},
  };
  for (const Case& test : CASES) {
    RenderState state = test.state;
    // DrawMesh passes no texture points, so no state here may ask for a texture.
    state.texture = false;
    const Material material(MakeShader(state));
    const Picture picture = DrawInTarget(
        8,
        [&] {
          DrawMesh(material, {0, 0, 8, 8}, test.color, 8, 5);
        },
        GROUND);
    EXPECT_TRUE(AreNear(picture.At(4, 4), test.expected, 1)) << test.name << ": " << picture.At(4, 4);
  }
}

TEST(Drawing, TheStencilKeepsDrawingInsideOfWhatWasWritten) {
  const Material clip(MakeShader({.colorWrite = false, .stencil = Stencil::Write, .texture = false}));
  const Material inside(MakeShader({.stencil = Stencil::Inside, .texture = false}));
  const Picture picture = DrawInTarget(8, [&] {
    // Marks 3 by 3 pixels without colouring them. It has to come first, because the second quad is
    // kept to what is already marked.
    DrawQuad(clip, {2, 2, 3, 3}, RED, 8);
    DrawQuad(inside, {0, 0, 8, 8}, RED, 8);
  });
  EXPECT_EQ(picture.Count({255, 0, 0}, 2, 2, 3, 3), 9);
  EXPECT_EQ(picture.Count({255, 0, 0}, 0, 0, 8, 8), 9);
}

TEST(Drawing, MaterialsMixTheirColourIntoThePicture) {
  const auto texture = std::make_shared<Texture2D>(1, 1);
  texture->Write(0, 0, 1, 1, std::array{GREEN});
  texture->Apply();
  Material material(MakeShader({.tint = true}));
  material.SetTexture(texture);
  material.Set("_BlendColor", RED);
  // A quarter of red and three quarters of the texture's green: 64 and 191.
  material.Set("_BlendAlpha", 0.25f);
  const Picture picture = Draw(8, 8, [&] { DrawQuad(material, {0, 0, 8, 8}, {1, 1, 1, 1}, 8); });
  EXPECT_TRUE(AreNear(picture.At(4, 4), {64, 191, 0}, 1)) << picture.At(4, 4);
}

TEST(Shader, TextKeepsTheWholeState) {
  // A field that the text left out would come back with its default, so many of them are set here.
  RenderState state{.queue = 2450, .depthWrite = true, .depthAlways = true, .colorWrite = false};
  state.targetAlpha = Factor::SrcAlpha;
  state.alphaTest = AlphaTest::Solid;
  state.stencil = Stencil::Write;
  state.stencilValue = 0;
  const auto shader = Shader::Compile(Shader::ToText("Some/Name-Trans", state));
  EXPECT_EQ(shader->Name(), "Some/Name-Trans");
  EXPECT_EQ(shader->State(), state);
  // An unknown word, a value that isn't a choice, a number with something behind it, and a missing
  // value.
  for (const char* wrong : {"colour red", "blend maybe", "queue 12x", "queue"}) {
    EXPECT_THROW(Shader::Compile(wrong), ArgumentException) << wrong;
  }
}
