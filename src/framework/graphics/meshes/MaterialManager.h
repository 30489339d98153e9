#pragma once

#include <unordered_map>

#include "framework/graphics/meshes/Material.h"

class Graphics;

/// What a draw needs of its material besides the state of its context.
struct MaterialRequest {
  Ref<Image> image;
  float alpha = 1;
  bool untiColor = false;  // every vertex is opaque white
  int opaTransOrder = -1;  // 1 opaque, 2 translucent part of a mixed image
  bool clearDepth = false, clearColor = false, clearStencil = false;
};

/// Hands out materials. Equal state and image give the same object, by which meshes are collected. A steady frame makes
/// none.
class MaterialManager {
 public:
  static MaterialManager& GetInstance();

  const Ref<Material>& GetMaterial(const Graphics& g, const MaterialRequest& request);
  /// The same material for another image.
  const Ref<Material>& GetMaterial(const Material& material, const Ref<Image>& image);
  /// For a shader of one's own, with values by the names that engine::Material::Set knows.
  using Argument = std::pair<std::string_view, engine::Material::Value>;
  const Ref<Material>& GetMaterial(const std::shared_ptr<const engine::Shader>& shader, const Ref<Image>& image,
                                   std::initializer_list<Argument> arguments = {});

  /// Once per drawn frame: drops those of images that are gone.
  void RemoveInvalidMaterials();
  /// Disposes all.
  void Clear();

 private:
  struct Key {
    const engine::Shader* shader;  // kept by the material
    const Image* image;
    int queueOffset, blendColor;
    bool operator==(const Key&) const = default;
  };
  struct KeyHash {
    std::size_t operator()(const Key& key) const;
  };

  const Ref<Material>& Find(const std::shared_ptr<const engine::Shader>& shader, const Ref<Image>& image,
                            int queueOffset, int blendColor);

  std::unordered_map<Key, Ref<Material>, KeyHash> materials_;
};
