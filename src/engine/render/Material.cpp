/*
 * Turns a shader's render state and a material's own values into the current draw state, from
 * which Mesh::DrawNow later takes its paint.
 */
#include "engine/render/Material.h"

#include "base/Exceptions.h"
#include "engine/render/DrawState.h"

namespace engine {

Material::Material(std::shared_ptr<const Shader> shader) : shader_(std::move(shader)) {
  if (!shader_) throw ArgumentNullException("material without a shader");
}

void Material::Set(std::string_view name, const Value& value) {
  // Name and type must both match: an int given for _BlendAlpha is ignored.
  if (const Color* color = std::get_if<Color>(&value); color && name == "_BlendColor") blendColor_ = *color;
  if (const float* alpha = std::get_if<float>(&value); alpha && name == "_BlendAlpha") blendAlpha_ = *alpha;
}

void Material::SetPass() const {
  const RenderState& wanted = shader_->State();
  DrawState& state = CurrentDrawState();
  state.paint = Paint(wanted);
  state.paint.blendColor = blendColor_;
  state.paint.blendAlpha = blendAlpha_;
  state.vertexColor = wanted.vertexColor;
  state.source = wanted.texture && texture_ ? Source::Picture : Source::Plain;
  if (state.source == Source::Picture) {
    state.paint.SetPicture(*texture_);
  } else {
    // Without a picture there is nothing to tint. This changes the copy in the draw state, not the
    // shader's own state.
    state.paint.state.tint = false;
  }
}

}  // namespace engine
