/*
 * Turns the drawing state into a set of bits, and the bits into a shader. GetNameId folds the
 * context's modes and the request into an id, GetName spells the id as a shader name, and GetState
 * derives the render state from it. GetShader keeps one shader per id, preferring one registered
 * under that name and compiling one otherwise. A state that matters for drawing must therefore
 * show in the bits, or two different states would share a shader.
 */
#include "framework/graphics/meshes/ShaderBuilder.h"

#include <unordered_map>

#include "framework/graphics/Graphics.h"
#include "framework/graphics/meshes/MaterialManager.h"
#include "framework/graphics/meshes/ShaderManager.h"
#include "framework/runtime/Log.h"

using engine::Factor;

namespace {

// Lower queues are drawn first: opaque, then alpha-tested, then translucent.
constexpr int OPAQUE_QUEUE = 2000, ALPHATEST_QUEUE = 2450, TRANSPARENT_QUEUE = 3000;

int Bits(bool condition, int bits) { return condition ? bits : 0; }

/// Alpha type, by Image::ALPHATYPE_..., of what is drawn with this much alpha.
int AlphaType(const MaterialRequest& request) {
  int alphaType = request.image ? request.image->GetAlphaType() : Image::ALPHATYPE_UNKNOWN;
  // An order of 1 or 2 serves as the alpha type itself and replaces the image's; the default -1
  // leaves it.
  if (request.opaTransOrder > 0) alphaType = request.opaTransOrder;
  // Almost full alpha, such as 0.995, keeps the type found so far, while 0.5 makes even an opaque
  // image translucent.
  if (request.alpha > 0.99f) return alphaType;
  if (request.alpha >= 0.01f) return Image::ALPHATYPE_TRANSPARENT;
  // What can't be seen must not hide what lies below either.
  return std::max(alphaType, Image::ALPHATYPE_ALPHATEST);
}

int OperatorBits(const RenderMode& mode) {
  // The index tells ratio cases apart. Ratios that add up to 255, such as 155 and 100, give index
  // 0. For adding, 255 and 255 give index 1 since the destination is kept in full, and 50 and 100
  // give index 2 since it is scaled down.
  const bool whole = mode.srcRatio + mode.dstRatio == 255;
  if (mode.op == Graphics::OP_ADD) {
    if (whole) return ShaderBuilder::NAMEBIT_ADD | ShaderBuilder::NAMEBIT_INDEX0;
    return ShaderBuilder::NAMEBIT_ADD |
           (mode.dstRatio == 255 ? ShaderBuilder::NAMEBIT_INDEX1 : ShaderBuilder::NAMEBIT_INDEX2);
  }
  if (whole) return ShaderBuilder::NAMEBIT_SUB | ShaderBuilder::NAMEBIT_INDEX0;
  // For subtracting, a source ratio of 0 leaves only the scaling of the destination, as with 0 and
  // 100, which is index 2. With 100 and 255 it is index 1.
  return ShaderBuilder::NAMEBIT_SUB |
         (mode.srcRatio < 1 ? ShaderBuilder::NAMEBIT_INDEX2 : ShaderBuilder::NAMEBIT_INDEX1);
}

struct NamePart {
  int bits;
  const char* text;
};
// In these three tables the order of the entries is the order of the words in a name. Moving one
// changes the names, and shaders registered under the old ones are no longer found.
constexpr NamePart CLEAR_NAMES[] = {{ShaderBuilder::NAMEBIT_CLEAR_COLOR, "Color"},
                                    {ShaderBuilder::NAMEBIT_CLEAR_DEPTH, "Depth"},
                                    {ShaderBuilder::NAMEBIT_CLEAR_STENCIL, "Stencil"}};
constexpr NamePart FOLDER_NAMES[] = {{ShaderBuilder::NAMEBIT_GUI, "GUI/"},
                                     {ShaderBuilder::NAMEBIT_MASKMODE, "Mask/"},
                                     {ShaderBuilder::NAMEBIT_SETCLIP, "Clip/"},
                                     {ShaderBuilder::NAMEBIT_UNTICOLOR, "Unc/"},
                                     {ShaderBuilder::NAMEBIT_USECLIP, "Clipped"}};
constexpr NamePart KIND_NAMES[] = {
    {ShaderBuilder::NAMEBIT_BLEND, "Blend"},      {ShaderBuilder::NAMEBIT_ADD, "-Add"},
    {ShaderBuilder::NAMEBIT_SUB, "-Sub"},         {ShaderBuilder::NAMEBIT_INDEX0, "0"},
    {ShaderBuilder::NAMEBIT_INDEX1, "1"},         {ShaderBuilder::NAMEBIT_INDEX2, "2"},
    {ShaderBuilder::NAMEBIT_OPAQUE, "-Opaque"},   {ShaderBuilder::NAMEBIT_TRANSPARENT, "-Trans"},
    {ShaderBuilder::NAMEBIT_ALPHATEST, "-Alpha"}, {ShaderBuilder::NAMEBIT_OPATRANS1, "OT1"},
    {ShaderBuilder::NAMEBIT_OPATRANS2, "OT2"}};

std::string Join(int nameId, std::span<const NamePart> parts) {
  std::string name;
  for (const NamePart& part : parts) {
    // Bits that the given table doesn't list are passed over, so the whole id can be given to each
    // table.
    if (nameId & part.bits) name += part.text;
  }
  return name;
}

/// How add and subtract put colours together. Subtracting leaves the destination's alpha unchanged.
struct Blending {
  int bits;
  Factor sourceColor, targetColor, sourceAlpha, targetAlpha;
  bool reverseSubtract;
};
// Adding with index 0 has no entry and keeps the default factors. Index 2 only darkens: with
// source alpha 0.25, a destination of 0.8 becomes 0.6. Reversed subtraction takes the source from
// the destination: 0.8 less 0.5 at alpha 0.4 gives 0.6.
constexpr Blending BLENDINGS[] = {{ShaderBuilder::NAMEBIT_ADD | ShaderBuilder::NAMEBIT_INDEX1, Factor::SrcAlpha,
                                   Factor::One, Factor::SrcAlpha, Factor::One, false},
                                  {ShaderBuilder::NAMEBIT_ADD | ShaderBuilder::NAMEBIT_INDEX2, Factor::Zero,
                                   Factor::OneMinusSrcAlpha, Factor::One, Factor::OneMinusSrcAlpha, false},
                                  {ShaderBuilder::NAMEBIT_SUB | ShaderBuilder::NAMEBIT_INDEX0, Factor::SrcAlpha,
                                   Factor::One, Factor::Zero, Factor::One, true},
                                  {ShaderBuilder::NAMEBIT_SUB | ShaderBuilder::NAMEBIT_INDEX1, Factor::SrcAlpha,
                                   Factor::One, Factor::Zero, Factor::One, true},
                                  {ShaderBuilder::NAMEBIT_SUB | ShaderBuilder::NAMEBIT_INDEX2, Factor::Zero,
                                   Factor::OneMinusSrcAlpha, Factor::One, Factor::OneMinusSrcAlpha, false}};

// Writes only the parts whose bits are set, and passes the depth test whatever the buffer holds.
engine::RenderState ClearState(int nameId) {
  return {.queue = OPAQUE_QUEUE,
          .depthWrite = (nameId & ShaderBuilder::NAMEBIT_CLEAR_DEPTH) != 0,
          .depthAlways = true,
          .colorWrite = (nameId & ShaderBuilder::NAMEBIT_CLEAR_COLOR) != 0,
          .blend = false,
          .stencil = nameId & ShaderBuilder::NAMEBIT_CLEAR_STENCIL ? engine::Stencil::Write : engine::Stencil::Off,
          .stencilValue = 0,
          .texture = false};
}

// Draws the shape of a clip into the stencil alone: a clip writes 1, a mask 0, and no colour is
// written. With a texture, the alpha test keeps invisible pixels out of the stencil.
engine::RenderState FigureState(int nameId) {
  return {.colorWrite = false,
          .alphaTest = engine::AlphaTest::Visible,
          .stencil = engine::Stencil::Write,
          .stencilValue = nameId & ShaderBuilder::NAMEBIT_MASKMODE ? 0 : 1,
          .texture = (nameId & ShaderBuilder::NAMEBIT_TEXTURE) != 0,
          .vertexColor = false};
}

/// In targets: opaque things first, with depth, so that translucent ones lie right.
void SetOrder(engine::RenderState& state, int nameId) {
  state.queue = OPAQUE_QUEUE;
  // On the screen all pictures share one queue and pass the depth test, so nothing below applies
  // to them, the alpha tests included.
  if (nameId & ShaderBuilder::NAMEBIT_GUI) {
    state.depthAlways = true;
    return;
  }
  state.depthWrite = true;
  if (nameId & ShaderBuilder::NAMEBIT_TRANSPARENT) {
    state.queue = TRANSPARENT_QUEUE;
    // Translucent things are still hidden by nearer opaque ones, but without writing depth they
    // don't hide what is drawn after them.
    state.depthWrite = false;
  } else if (nameId & ShaderBuilder::NAMEBIT_ALPHATEST) {
    state.queue = ALPHATEST_QUEUE;
    state.alphaTest = engine::AlphaTest::Visible;
  }
  // The destination is scaled before the source is added.
  if (nameId & ShaderBuilder::NAMEBIT_INDEX2) --state.queue;
  // A mixed image is drawn in two parts, the solid pixels in one and the translucent ones in the
  // other. These tests come last so that they replace one set above.
  if (nameId & ShaderBuilder::NAMEBIT_OPATRANS1) state.alphaTest = engine::AlphaTest::Solid;
  if (nameId & ShaderBuilder::NAMEBIT_OPATRANS2) state.alphaTest = engine::AlphaTest::Translucent;
}

}  // namespace

// Goes from the most special case to the general one. Clearing and setting a clip return early,
// because the modes read further down have no effect on them; leaving those out keeps equal work
// on one shader.
int ShaderBuilder::GetNameId(const Graphics& g, const MaterialRequest& request) {
  const int clear = Bits(request.clearDepth, NAMEBIT_CLEAR_DEPTH) | Bits(request.clearColor, NAMEBIT_CLEAR_COLOR) |
                    Bits(request.clearStencil, NAMEBIT_CLEAR_STENCIL);
  if (clear) return clear;
  int id = Bits(g.IsRenderGUIMode(), NAMEBIT_GUI) | Bits(request.image != nullptr, NAMEBIT_TEXTURE);
  // No colour is written here, so blend and operator modes don't enter the id. A mask carries the
  // clip bit as well, by which GetState knows both.
  if (g.IsFigureClipSet()) return id | NAMEBIT_SETCLIP | Bits(g.IsFigureClipMask(), NAMEBIT_MASKMODE);

  const RenderMode mode{g.GetRenderModeOperator(), g.GetRenderModeSrcRatio(), g.GetRenderModeDstRatio()};
  // Replacing counts as such whether the operator says so or the ratios amount to it.
  const bool isReplace = mode.op == Graphics::OP_REPL || mode.IsReplace();
  const int blendMode = g.GetBlendMode();
  id |= Bits(g.IsFigureClipUsed(), NAMEBIT_USECLIP) | Bits(blendMode == Graphics::BLEND_COLOR, NAMEBIT_BLEND);
  // Vertex colours can be left out only when nothing else would change the image: all are opaque
  // white, the mode replaces and no blend mode is set. The builder then stores no colours.
  if (request.untiColor && request.image && isReplace && blendMode == Graphics::BLEND_NONE) id |= NAMEBIT_UNTICOLOR;

  // Adding and subtracting need what lies below, so they count as translucent whatever the image
  // is.
  const int alphaType = isReplace ? AlphaType(request) : Image::ALPHATYPE_TRANSPARENT;
  id |= isReplace ? Bits(alphaType == Image::ALPHATYPE_OPAQUE, NAMEBIT_OPAQUE) : OperatorBits(mode);
  // SetOrder ignores the remaining bits on the screen. Without them, translucent and alpha-tested
  // pictures share a shader and can be batched together.
  if (id & NAMEBIT_GUI) return id;
  return id | Bits(alphaType == Image::ALPHATYPE_TRANSPARENT, NAMEBIT_TRANSPARENT) |
         Bits(alphaType == Image::ALPHATYPE_ALPHATEST, NAMEBIT_ALPHATEST) |
         Bits(request.opaTransOrder == 1, NAMEBIT_OPATRANS1) | Bits(request.opaTransOrder == 2, NAMEBIT_OPATRANS2);
}

std::string ShaderBuilder::GetName(int nameId) {
  if (nameId & NAMEBIT_CLEAR) return "Nuvra/Clear/" + Join(nameId, CLEAR_NAMES);
  // A mask is a clip as well, but lies in a folder of its own.
  const int folders = nameId & NAMEBIT_MASKMODE ? nameId & ~NAMEBIT_SETCLIP : nameId;
  // After the common prefix come folders, then the base word, then the kind. A textured addition
  // with index 1 in a target ends in "Texture-Add1-Trans", and with a clip in use in
  // "ClippedTexture-Add1-Trans".
  return "Nuvra/" + Join(folders, FOLDER_NAMES) + (nameId & NAMEBIT_TEXTURE ? "Texture" : "Shape") +
         Join(nameId, KIND_NAMES);
}

engine::RenderState ShaderBuilder::GetState(int nameId) {
  // Clearing and clip shapes have complete states of their own and skip the ordering and blending
  // below.
  if (nameId & NAMEBIT_CLEAR) return ClearState(nameId);
  if (nameId & NAMEBIT_SETCLIP) return FigureState(nameId);

  engine::RenderState state;
  SetOrder(state, nameId);
  // On the screen opaque pictures are blended as well: they look the same, and join the batch of their neighbours.
  state.blend = !(nameId & NAMEBIT_OPAQUE) || (nameId & NAMEBIT_GUI);
  for (const Blending& blending : BLENDINGS) {
    // All bits of an entry must be present: adding and subtracting share the index bits, so an
    // index alone would match the wrong one.
    if ((nameId & blending.bits) != blending.bits) continue;
    state.sourceColor = blending.sourceColor;
    state.targetColor = blending.targetColor;
    state.sourceAlpha = blending.sourceAlpha;
    state.targetAlpha = blending.targetAlpha;
    state.reverseSubtract = blending.reverseSubtract;
  }
  // Only drawing that uses a clip tests the stencil; FigureState is what filled it.
  if (nameId & NAMEBIT_USECLIP) state.stencil = engine::Stencil::Inside;
  state.texture = nameId & NAMEBIT_TEXTURE;
  // MaterialManager reads this flag: only with it does the blend colour become part of a
  // material's key.
  state.tint = state.texture && (nameId & NAMEBIT_BLEND);
  // MeshBuilder asks for this through HasVertexColor and drops the colours when it is false.
  state.vertexColor = !(nameId & NAMEBIT_UNTICOLOR);
  return state;
}

std::shared_ptr<const engine::Shader> ShaderBuilder::ToShader(int nameId) {
  Log::Info("ｼｪｰﾀﾞｰのﾗﾝﾀｲﾑ生成:" + GetName(nameId));
  return engine::Shader::Compile(GetCode(nameId));
}

const std::shared_ptr<const engine::Shader>& ShaderBuilder::GetShader(int nameId) {
  static std::unordered_map<int, std::shared_ptr<const engine::Shader>> shaders;
  // A reference into the map, so the assignments below fill the entry itself. Entries are never
  // erased and adding others doesn't move them, so callers may keep the returned reference.
  std::shared_ptr<const engine::Shader>& shader = shaders[nameId];
  if (!shader) shader = ShaderManager::GetInstance().Find(GetName(nameId));
  // Registering the new shader lets later searches by name find it too.
  if (!shader) ShaderManager::GetInstance().Regist(shader = ToShader(nameId));
  return shader;
}
