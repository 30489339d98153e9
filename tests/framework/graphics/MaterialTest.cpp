/*
 * Checks the way from a Graphics state and a MaterialRequest to a shader, and from there to a
 * shared material. ShaderBuilder turns both into a name id, which leads to the name, the render
 * state and the shader. MaterialManager hands out one material for equal state, image and values,
 * and lets it go once its image is gone. The manager is a single instance shared by the tests, so
 * they compare materials with each other and not with fixed numbers.
 */
#include <gtest/gtest.h>

#include <functional>

#include "framework/graphics/Graphics.h"
#include "framework/graphics/meshes/MaterialManager.h"
#include "framework/graphics/meshes/ShaderBuilder.h"
#include "support/Picture.h"

using engine::AlphaTest;
using engine::Factor;
using engine::RenderState;
using engine::Stencil;

namespace {

Ref<Image> MakeWithAlpha(int alphaType) {
  const Ref<Image> image = Image::CreateImage(8, 8);
  // Set by hand, so the type does not depend on the pixels of the new picture.
  image->SetAlphaType(alphaType);
  return image;
}

// Returns a reference and no Ref of its own. Tests that keep a material copy it, and the last test
// makes weak pointers so as not to hold it.
const Ref<Material>& GetMaterial(const Graphics& g, const Ref<Image>& image) {
  return MaterialManager::GetInstance().GetMaterial(g, {.image = image, .untiColor = true});
}

}  // namespace

TEST(ShaderBuilder, GivesEveryStateItsShader) {
  Draw(8, 8, [] {});  // opens a window
  // Without an image Graphics draws to the screen, with one into that image. The two get different
  // names and depth rules for the same request.
  Graphics screen, target(Image::CreateImage(8, 8));
  const Ref<Image> opaque = MakeWithAlpha(Image::ALPHATYPE_OPAQUE), cut = MakeWithAlpha(Image::ALPHATYPE_ALPHATEST),
                   translucent = MakeWithAlpha(Image::ALPHATYPE_TRANSPARENT),
                   mixed = MakeWithAlpha(Image::ALPHATYPE_OPATRANS);
  const auto mode = [](int op, int source, int ground) {
    return [=](Graphics& g) { g.SetRenderMode(op, source, ground); };
  };
  const auto tint = [](Graphics& g) { g.SetBlendMode(Graphics::BLEND_COLOR, Graphics::RED); };

  struct Case {
    const char* name;
    // Many cases share the same two Graphics, so what set changes stays until the next
    // ResetRender.
    Graphics& g;
    std::function<void(Graphics& g)> set;
    MaterialRequest request;
    // Names only what differs from a default RenderState; {} expects the defaults themselves.
    RenderState state;
  };
  // Alpha 0.5 moves even an opaque image to the translucent shader. A mixed image is drawn in two
  // passes: opaTransOrder 1 takes its solid pixels and writes depth, 2 adds the translucent ones.
  // OP_ADD with 255 and 0 is plain drawing and needs no Add shader, while 128 and 127, which sum
  // to 255, get by with the default blending. A source of 0 with a ground of 64 only darkens what
  // is there, so the source factor is Zero and the queue is 2999.
  const Case CASES[] = {
      // On the screen, in call order
      {"Nuvra/GUI/Unc/Texture-Opaque",
       screen,
       {},
       {.image = opaque, .untiColor = true},
       {.queue = 2000, .depthAlways = true, .vertexColor = false}},
      {"Nuvra/GUI/Texture", screen, {}, {.image = opaque, .alpha = 0.5f}, {.queue = 2000, .depthAlways = true}},
      {"Nuvra/GUI/Shape", screen, {}, {}, {.queue = 2000, .depthAlways = true, .texture = false}},
      {"Nuvra/GUI/TextureBlend", screen, tint, {.image = cut}, {.queue = 2000, .depthAlways = true, .tint = true}},
      {"Nuvra/GUI/Texture-Add1",
       screen,
       mode(Graphics::OP_ADD, 128, 255),
       {.image = opaque},
       {.queue = 2000,
        .depthAlways = true,
        .targetColor = Factor::One,
        .sourceAlpha = Factor::SrcAlpha,
        .targetAlpha = Factor::One}},

      // Collected: opaque things with depth, then the others
      {"Nuvra/Unc/Texture-Opaque",
       target,
       {},
       {.image = opaque, .untiColor = true},
       {.queue = 2000, .depthWrite = true, .blend = false, .vertexColor = false}},
      {"Nuvra/Texture-Alpha",
       target,
       {},
       {.image = cut},
       {.queue = 2450, .depthWrite = true, .alphaTest = AlphaTest::Visible}},
      {"Nuvra/Texture-Trans", target, {}, {.image = translucent}, {}},
      {"Nuvra/Texture-Trans", target, {}, {.image = opaque, .alpha = 0.5f}, {}},
      {"Nuvra/Texture-AlphaOT1",
       target,
       {},
       {.image = mixed, .opaTransOrder = 1},
       {.queue = 2450, .depthWrite = true, .alphaTest = AlphaTest::Solid}},
      {"Nuvra/Texture-TransOT2",
       target,
       {},
       {.image = mixed, .opaTransOrder = 2},
       {.alphaTest = AlphaTest::Translucent}},
      {"Nuvra/Shape", target, {}, {}, {.queue = 2000, .depthWrite = true, .texture = false}},
      // What can't be seen hides nothing.
      {"Nuvra/Shape-Alpha",
       target,
       {},
       {.alpha = 0},
       {.queue = 2450, .depthWrite = true, .alphaTest = AlphaTest::Visible, .texture = false}},
      {"Nuvra/ShapeBlend-Trans", target, tint, {.alpha = 0.5f}, {.texture = false}},

      // Operators
      {"Nuvra/Unc/Texture-Opaque",
       target,
       mode(Graphics::OP_ADD, 255, 0),
       {.image = opaque, .untiColor = true},
       {.queue = 2000, .depthWrite = true, .blend = false, .vertexColor = false}},
      {"Nuvra/Texture-Add0-Trans", target, mode(Graphics::OP_ADD, 128, 127), {.image = opaque}, {}},
      {"Nuvra/Shape-Add2-Trans",
       target,
       mode(Graphics::OP_ADD, 0, 64),
       {},
       {.queue = 2999, .sourceColor = Factor::Zero, .texture = false}},
      {"Nuvra/Texture-Sub0-Trans",
       target,
       mode(Graphics::OP_SUB, 0, 255),
       {.image = opaque},
       {.reverseSubtract = true, .targetColor = Factor::One, .sourceAlpha = Factor::Zero, .targetAlpha = Factor::One}},
      {"Nuvra/Texture-Sub1-Trans",
       target,
       mode(Graphics::OP_SUB, 255, 255),
       {.image = opaque},
       {.reverseSubtract = true, .targetColor = Factor::One, .sourceAlpha = Factor::Zero, .targetAlpha = Factor::One}},
      {"Nuvra/Texture-Sub2-Trans",
       target,
       mode(Graphics::OP_SUB, 0, 64),
       {.image = opaque},
       {.queue = 2999, .sourceColor = Factor::Zero}},

      // Clears, whatever the modes
      {"Nuvra/Clear/ColorDepth",
       screen,
       mode(Graphics::OP_SUB, 255, 255),
       {.clearDepth = true, .clearColor = true},
       {.queue = 2000, .depthWrite = true, .depthAlways = true, .blend = false, .stencilValue = 0, .texture = false}},
      {"Nuvra/Clear/Stencil",
       target,
       {},
       {.clearStencil = true},
       {.queue = 2000,
        .depthAlways = true,
        .colorWrite = false,
        .blend = false,
        .stencil = Stencil::Write,
        .stencilValue = 0,
        .texture = false}},
  };
  for (const Case& test : CASES) {
    // Without it the modes of the case before would leak into this one.
    test.g.ResetRender();
    if (test.set) test.set(test.g);
    const int nameId = ShaderBuilder::GetNameId(test.g, test.request);
    EXPECT_EQ(ShaderBuilder::GetName(nameId), test.name);
    // Compared as text, so a failure shows the states in readable form.
    EXPECT_EQ(engine::Shader::ToText(test.name, ShaderBuilder::GetShader(nameId)->State()),
              engine::Shader::ToText(test.name, test.state));
  }
}

TEST(ShaderBuilder, DrawsFiguresIntoTheStencilAndThenInside) {
  Draw(8, 8, [] {
    Graphics g;
    // Begin, figures, End is the order needed: figures drawn in between go into the stencil, and
    // only what follows End is limited by it.
    g.SetFigureClipBegin(true);
    const int clip = ShaderBuilder::GetNameId(g, {.alpha = 0.5f});
    EXPECT_EQ(ShaderBuilder::GetName(clip), "Nuvra/GUI/Clip/Shape");
    // Mode true writes 1 into the stencil; false, below, writes 0 and so takes its figure out of
    // the area again.
    EXPECT_EQ(ShaderBuilder::GetState(clip).stencilValue, 1);
    g.SetFigureClipMode(false);
    const int mask = ShaderBuilder::GetNameId(g, {.image = MakeWithAlpha(Image::ALPHATYPE_ALPHATEST)});
    EXPECT_EQ(ShaderBuilder::GetName(mask), "Nuvra/GUI/Mask/Texture");
    EXPECT_EQ(ShaderBuilder::GetState(mask).stencilValue, 0);
    g.SetFigureClipEnd();
    const int inside = ShaderBuilder::GetNameId(g, {});
    EXPECT_EQ(ShaderBuilder::GetName(inside), "Nuvra/GUI/ClippedShape");
    EXPECT_EQ(ShaderBuilder::GetState(inside).stencil, Stencil::Inside);
  });
}

TEST(MaterialManager, GivesEqualStateAndImageTheSameMaterial) {
  Graphics g(Image::CreateImage(8, 8));
  const Ref<Image> image = MakeWithAlpha(Image::ALPHATYPE_OPAQUE), other = MakeWithAlpha(Image::ALPHATYPE_OPAQUE);
  const Ref<Material> plain = GetMaterial(g, image);
  EXPECT_EQ(GetMaterial(g, image), plain);
  EXPECT_NE(GetMaterial(g, other), plain);
  // Starting from a material and swapping the image must lead to the very material that the
  // Graphics state gives for that image.
  EXPECT_EQ(MaterialManager::GetInstance().GetMaterial(*plain, other), GetMaterial(g, other));

  g.PushRenderQueue(10);
  const Ref<Material> later = GetMaterial(g, image);
  // The pushed value is added to the shader's own queue and is part of what tells materials apart.
  // After the pop the first material is found again.
  EXPECT_EQ(later->RenderQueue(), plain->RenderQueue() + 10);
  g.PopRenderQueue();
  EXPECT_EQ(GetMaterial(g, image), plain);

  g.SetBlendMode(Graphics::BLEND_COLOR, Graphics::RED);
  const Ref<Material> red = GetMaterial(g, image);
  g.SetBlendMode(Graphics::BLEND_COLOR, Graphics::BLUE);
  EXPECT_NE(GetMaterial(g, image), red);
  // The blend colour belongs to the material and not to the shader, so red and blue need two
  // materials but share one shader.
  EXPECT_EQ(GetMaterial(g, image)->GetShader(), red->GetShader());
}

TEST(MaterialManager, KeepsTheValuesOfAShaderOfOnesOwn) {
  MaterialManager& materials = MaterialManager::GetInstance();
  const auto shader = std::make_shared<const engine::Shader>("own", RenderState{.tint = true});
  const auto get = [&](float alpha) {
    // The values count in the lookup along with shader and image, so another alpha gives another
    // material.
    return materials.GetMaterial(shader, nullptr, {{"_BlendColor", engine::Color{1, 0, 0, 1}}, {"_BlendAlpha", alpha}});
  };
  const Ref<Material> faint = get(0.2f);
  EXPECT_EQ(get(0.2f), faint);
  EXPECT_NE(get(1), faint);
  const Ref<Image> image = MakeWithAlpha(Image::ALPHATYPE_OPAQUE);
  // The values survive the change of image: alpha 0.2 of 255 is 51, or 0x33, in front of the red.
  EXPECT_EQ(materials.GetMaterial(*faint, image)->BlendColor(), 0x33FF0000);

  materials.Clear();
  // Clear disposes materials even while somebody holds them, so a kept Ref is of no use afterwards
  // and the next request makes a new one.
  EXPECT_TRUE(faint->IsDisposed());
  EXPECT_NE(get(0.2f), faint);
}

TEST(MaterialManager, KeepsNoImageAliveAndNoMaterialOfOneThatIsGone) {
  const Graphics g(Image::CreateImage(8, 8));
  Ref<Image> image = MakeWithAlpha(Image::ALPHATYPE_OPAQUE), disposed = MakeWithAlpha(Image::ALPHATYPE_OPAQUE);
  const std::weak_ptr<Material> material(GetMaterial(g, image)), ofDisposed(GetMaterial(g, disposed));
  const std::weak_ptr<Image> weak = image;
  // The cleanup of images also sweeps materials, but must leave those whose image still lives.
  Image::UnuseExpirationImages();
  EXPECT_FALSE(material.expired());

  image = nullptr;
  // Gone at once, before any cleanup: the material that is still kept doesn't hold its image.
  EXPECT_TRUE(weak.expired());
  disposed->Dispose();
  Image::UnuseExpirationImages();
  EXPECT_TRUE(material.expired());
  // Here the image object still exists, held by disposed, but being disposed is enough for its
  // material to go.
  EXPECT_TRUE(ofDisposed.expired());
}
