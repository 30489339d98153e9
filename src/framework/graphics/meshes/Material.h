#pragma once

#include <memory>

#include "base/Ref.h"
#include "engine/render/Material.h"

class Image;

/// A shader with an image, drawn together. It doesn't keep its image alive.
class Material {
 public:
  /// `queueOffset` moves it among the shader's materials; `blendColor` (ARGB) is for shaders with a tint.
  Material(std::shared_ptr<const engine::Shader> shader, const Ref<Image>& image, int queueOffset = 0,
           int blendColor = ~0);
  /// With the shader and the values of `material`.
  Material(const engine::Material& material, const Ref<Image>& image);

  /// Makes it the material of what is drawn next. False when its image has no texture.
  bool SetPass();
  /// With the texture that its image has now. Brings a disposed material back.
  engine::Material& GetMaterial();
  /// Drops the geometry batched with it.
  void Dispose();
  bool IsDisposed() const { return isDisposed_; }

  const std::shared_ptr<const engine::Shader>& GetShader() const { return shader_; }
  Ref<Image> GetImage() const { return image_.lock(); }
  /// It is disposed, or its image is gone or disposed.
  bool IsBroken() const;
  int RenderQueue() const { return shader_->State().queue + queueOffset_; }
  int RenderQueueOffset() const { return queueOffset_; }
  void SetRenderQueueOffset(int offset) { queueOffset_ = offset; }
  int BlendColor() const;

 private:
  std::shared_ptr<const engine::Shader> shader_;
  std::weak_ptr<Image> image_;
  bool hasImage_, isDisposed_ = false;
  int queueOffset_;
  engine::Material material_;
};
