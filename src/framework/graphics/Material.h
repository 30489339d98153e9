#pragma once

#include <map>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "base/Ref.h"
#include "engine/Material.h"

class Graphics;
class Image;

/// A shader with an image. Materials are shared: equal state and image give the same object, by which meshes are collected.
class Material {
 public:
  Material(std::shared_ptr<const engine::Shader> shader, Ref<Image> image);

  const engine::Shader& GetShader() const { return *shader_; }
  const Ref<Image>& GetImage() const { return image_; }
  /// The engine's material with the image's texture of now.
  engine::Material& GetMaterial();
  /// What is drawn next is drawn with it; false when it can't be.
  bool SetPass();

  int RenderQueue() const { return renderQueue_; }
  void SetRenderQueueOffset(int offset);

  /// All its vertices are opaque white: they need no colours.
  bool untiColor_ = false;

 private:
  std::shared_ptr<const engine::Shader> shader_;
  Ref<Image> image_;
  std::optional<engine::Material> material_;
  int renderQueue_ = 0;
};

/// What a draw needs of its material besides the state of the context.
struct MaterialRequest {
  Ref<Image> image;
  float alpha = 1;
  bool untiColor = false;   // every vertex is opaque white
  bool clipRegion = false;  // writes the clip into the stencil
  int opaTransOrder = -1;   // 1 opaque, 2 translucent part of a mixed image
  bool clearDepth = false, clearColor = false, clearStencil = false;
};

/// Keeps materials by image and state, so that a steady frame makes none.
class MaterialManager {
 public:
  static MaterialManager& GetInstance();

  Ref<Material> GetMaterial(const Graphics& g, const MaterialRequest& request);
  /// The copy of a material for another image.
  Ref<Material> GetMaterial(const Material& material, const Ref<Image>& image);
  /// Once per drawn frame: drops the materials of disposed images.
  void RemoveInvalidMaterials();
  void Clear();

 private:
  struct Entry;
  std::map<const Image*, Entry> materials_;
};
