/*
 * Takes the faces gathered in faces_ through clipping, passes and material choice to the target.
 * Callers add transformed corners, then call DrawShape or DrawFaces, which turns the points over
 * once and runs DrawPass for each pass; that works out passColors_ and hands both to SendFaces. In
 * GUI mode the faces are drawn at once, otherwise they are added to the mesh of their material.
 * GLClear stands apart and draws or clears directly.
 */
#include <algorithm>

#include "base/Finally.h"
#include "engine/render/Draw.h"
#include "framework/graphics/Graphics.h"
#include "framework/graphics/meshes/MaterialManager.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/Log.h"

// How the faces of a draw reach the target.

void Graphics::AddFace(std::initializer_list<engine::Vec2> corners) {
  for (const engine::Vec2& corner : corners) faces_.Add(GetTransPoint(corner.x, corner.y));
  // A triangle repeats its last corner, because SendFaces reads the points four at a time as
  // quads.
  if (corners.size() == 3) faces_.Add(GetTransPoint(std::rbegin(corners)->x, std::rbegin(corners)->y));
}

void Graphics::DrawShape(const char* name) {
  // The colour goes onto the corners already added, so every AddFace of the shape must come before
  // this call.
  faces_.SetColor(ArgbToColor(color_));
  DrawFaces({}, name);
  if (Config::COUNT_ENABLE) ++Config::drawShapeCount_;
}

void Graphics::DrawFaces(const Ref<Image>& image, const char* name) {
  // Empties the list on every way out, also when the clip leaves nothing or a pass throws.
  // Otherwise these faces would turn up in the next draw.
  const Finally clear([this] { faces_.Clear(); });
  if (!ApplyClip()) return;
  // Done once ahead of the loop, since all passes share the same points.
  faces_.TurnOver(FlipHeight());
  for (const RenderPass& pass : GetRenderPass(image)) {
    DrawPass(pass, image);
    if (Log::IsLoggingDrawCall && IsRenderGUIMode()) {
      image ? Log::AddLogDrawCall(&*image, 1) : Log::AddLogDrawCall(std::string(name), 1);
    }
  }
}

RenderPasses Graphics::GetRenderPass(const Ref<Image>& image) const {
  // A forced material brings its own way of drawing, so the context's mode is ignored and one
  // image isn't treated as mixed.
  if (forcedMaterial_) return {RenderMode(), false};
  const bool mixed = image && !IsRenderGUIMode() && image->GetAlphaType() == Image::ALPHATYPE_OPATRANS;
  return {setFigureClip_ ? RenderMode() : renderMode_.Get(), mixed};
}

void Graphics::DrawPass(const RenderPass& pass, const Ref<Image>& image) {
  float alpha = 0;
  passColors_.clear();
  // Colours are worked out anew from faces_ for each pass, with the blend mode of the caller,
  // before that mode may be replaced below.
  for (const engine::Color& color : faces_.Colors()) {
    passColors_.push_back(image ? pass.ImageColor(color, blendMode_.Get()) : pass.ShapeColor(color, blendMode_.Get()));
    alpha += passColors_.back().a;
  }
  // One alpha stands for the whole draw: corners of 1, 1, 0.5 and 0.5 give 0.75.
  alpha /= static_cast<float>(passColors_.size());

  // The material is chosen by the context's modes.
  const RenderMode renderMode = renderMode_.Get();
  const BlendMode blendMode = blendMode_.Get();
  // Set up before the modes are changed, so that they return to the caller's values even if
  // finding the material throws.
  const Finally restore([&] {
    renderMode_.Set(renderMode);
    blendMode_.Set(blendMode);
  });
  if (pass.mode) renderMode_.Set(*pass.mode);
  // The colour blend is already part of passColors_, so the material of such a pass is looked up
  // with the default blend mode.
  if (pass.IsGroundOnly() && blendMode.mode == BLEND_COLOR) blendMode_.Set({});

  MaterialManager& materials = MaterialManager::GetInstance();
  const auto isWhite = [](const engine::Color& color) { return color == engine::Color(); };
  SendFaces(forcedMaterial_ ? materials.GetMaterial(*forcedMaterial_, image)
                            : materials.GetMaterial(*this, {.image = image,
                                                            .alpha = alpha >= 0.999f ? 1 : alpha,
                                                            .untiColor = std::ranges::all_of(passColors_, isWhite),
                                                            .opaTransOrder = pass.opaTransOrder}));
}

void Graphics::SendFaces(const Ref<Material>& material) {
  if (!IsRenderGUIMode()) {
    // Nothing is drawn yet: the mesh builder of this material collects the triangles.
    MeshBuilder& builder = GetMeshManager().GetMeshBuilder(material);
    builder.AddTriangles(faces_.Points(), faces_.TexturePoints(), passColors_, faces_.Indices());
    return;
  }
  material->SetPass();
  engine::PushMatrix();
  engine::LoadPixelMatrix();
  engine::Begin(engine::Primitive::Quads);
  // Points, texture points and colours run in parallel, one of each for every corner. The depth in
  // point.z isn't passed on in this mode.
  for (std::size_t i = 0; i < passColors_.size(); ++i) {
    const engine::Vec3& point = faces_.Points()[i];
    const engine::Vec2& texturePoint = faces_.TexturePoints()[i];
    engine::SetColor(passColors_[i]);
    engine::TexCoord(texturePoint.x, texturePoint.y);
    engine::Vertex(point.x, point.y);
  }
  engine::End();
  engine::PopMatrix();
}

void Graphics::GLClear(bool clearDepth, bool clearColor, bool clearStencil, int color) {
  const float width = static_cast<float>(width_), height = static_cast<float>(height_);
  const float farthest = isGUI_ ? -100.f : 1'499'901.f;
  const Ref<Material> material = MaterialManager::GetInstance().GetMaterial(
      *this, {.clearDepth = clearDepth, .clearColor = clearColor, .clearStencil = clearStencil});
  material->SetPass();
  engine::PushMatrix();
  if (isGUI_) engine::LoadPixelMatrix();
  // A box is needed as soon as colour or stencil is to be cleared, as ClearDepth is given nothing
  // but a depth.
  if (clearDepth && !clearColor && !clearStencil) {
    engine::ClearDepth(farthest);  // several times a frame, and much quicker than a box
  } else {
    engine::Begin(engine::Primitive::Quads);
    // A color of -1 is drawn as BLACK.
    engine::SetColor(ArgbToColor(color == -1 ? BLACK : color));
    engine::Vertex(0, height, farthest);
    engine::Vertex(width, height, farthest);
    engine::Vertex(width, 0, farthest);
    engine::Vertex(0, 0, farthest);
    engine::End();
  }
  engine::PopMatrix();
  if (Log::IsLoggingDrawCall) Log::AddLogDrawCall("* GLClear", 1);
}
