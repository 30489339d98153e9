#pragma once

#include <memory>

#include "base/Ref.h"
#include "engine/Material.h"

class Image;

/// A shader with an image, drawn together. It doesn't keep its image alive.
class Material {
 public:
  /// `queueOffset` moves it among the shader's materials; `blendColor` (ARGB) is for shaders with a tint.
  Material(std::shared_ptr<const engine::Shader> shader, const Ref<Image>& image, int queueOffset = 0,
           int blendColor = 0);

  /// Makes it the material of what is drawn next. False when its image has no texture.
  bool SetPass();

  const std::shared_ptr<const engine::Shader>& GetShader() const { return shader_; }
  Ref<Image> GetImage() const { return image_.lock(); }
  /// Its image is gone or disposed.
  bool IsBroken() const;
  int RenderQueue() const { return shader_->State().queue + queueOffset_; }
  int RenderQueueOffset() const { return queueOffset_; }
  int BlendColor() const { return blendColor_; }

 private:
  std::shared_ptr<const engine::Shader> shader_;
  std::weak_ptr<Image> image_;
  bool hasImage_;
  int queueOffset_, blendColor_;
  engine::Material material_;
};
