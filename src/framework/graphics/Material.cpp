/*
 * Binds a shader to an image and a blend colour, and sets up the pass for drawing. The image is
 * asked for anew each time, since it may have gone or been disposed of meanwhile.
 */
#include "framework/graphics/Material.h"

#include "framework/graphics/Graphics.h"
#include "framework/graphics/Image.h"

Material::Material(std::shared_ptr<const engine::Shader> shader, const Ref<Image>& image, int queueOffset,
                   int blendColor)
    : shader_(std::move(shader)),
      image_(image),
      hasImage_(image != nullptr),
      queueOffset_(queueOffset),
      blendColor_(blendColor),
      material_(shader_) {
  engine::Color color = Graphics::ArgbToColor(blendColor);
  // The alpha travels as a value of its own, so the colour itself is passed with alpha 1.
  material_.Set("_BlendAlpha", color.a);
  color.a = 1;
  material_.Set("_BlendColor", color);
}

bool Material::SetPass() {
  // Tells a material made without an image, which is fine, from one whose image has gone, which
  // gives false below.
  if (!hasImage_) {
    material_.SetPass();
    return true;
  }
  const Ref<Image> image = GetImage();
  if (!image) return false;
  // CheckUse may bring the texture back, hence the second look.
  if (!image->GetTexture()) image->CheckUse();
  if (!image->GetTexture()) return false;
  material_.SetTexture(image->GetTexture());
  material_.SetPass();
  // Kept no longer: images that nobody draws give their textures back.
  material_.SetTexture(nullptr);
  return true;
}

bool Material::IsBroken() const {
  if (!hasImage_) return false;
  const Ref<Image> image = GetImage();
  return !image || image->IsDisposed();
}
