/*
 * Pairs a shader with an image that is held only weakly, and puts the image's present texture into
 * the engine material just before use. SetPass fetches that texture, binds the material and takes
 * the texture out again, while Dispose and GetMaterial turn the disposed flag on and off. IsBroken
 * combines that flag with the state of the image.
 */
#include "framework/graphics/meshes/Material.h"

#include "framework/graphics/Graphics.h"
#include "framework/graphics/images/Image.h"

Material::Material(std::shared_ptr<const engine::Shader> shader, const Ref<Image>& image, int queueOffset,
                   int blendColor)
    : shader_(std::move(shader)),
      image_(image),
      hasImage_(image != nullptr),
      queueOffset_(queueOffset),
      material_(shader_) {
  // Alpha is stored as a value of its own and the colour with alpha 1; BlendColor() joins them
  // again. The default ~0 is opaque white.
  engine::Color color = Graphics::ArgbToColor(blendColor);
  material_.Set("_BlendAlpha", color.a);
  color.a = 1;
  material_.Set("_BlendColor", color);
}

Material::Material(const engine::Material& material, const Ref<Image>& image)
    : Material(std::make_shared<const engine::Shader>(material.GetShader()), image) {
  // Replaces all that the other constructor put in, the blend colour included.
  material_ = material;
}

engine::Material& Material::GetMaterial() {
  isDisposed_ = false;
  if (const Ref<Image> image = GetImage()) material_.SetTexture(image->GetImage());
  return material_;
}

bool Material::SetPass() {
  if (!hasImage_) {
    GetMaterial().SetPass();
    return true;
  }
  const Ref<Image> image = GetImage();
  if (!image) return false;
  // CheckUse gets a chance to supply a missing texture; the second look decides whether anything
  // can be drawn.
  if (!image->GetImage()) image->CheckUse();
  if (!image->GetImage()) return false;
  GetMaterial().SetPass();
  // Not retained, so that unused images can free their textures.
  material_.SetTexture(nullptr);
  return true;
}

void Material::Dispose() {
  material_.SetTexture(nullptr);
  isDisposed_ = true;
}

int Material::BlendColor() const {
  engine::Color color = material_.BlendColor();
  color.a = material_.BlendAlpha();
  return Graphics::ColorToArgb(color);
}

bool Material::IsBroken() const {
  // Without an image from the start, only disposal counts. hasImage_ tells that case from an image
  // that has died.
  if (isDisposed_ || !hasImage_) return isDisposed_;
  const Ref<Image> image = GetImage();
  return !image || image->IsDisposed();
}
