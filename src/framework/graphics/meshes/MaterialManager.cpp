/*
 * Keeps one material for each combination of shader, image, queue offset and blend colour. The
 * public GetMaterial overloads reduce their input to these four values, and Find looks them up or
 * makes the material. Meshes are collected by material object, so a needless difference in the key
 * costs a batch. Removal goes by Material::IsBroken.
 */
#include "framework/graphics/meshes/MaterialManager.h"

#include "framework/graphics/Graphics.h"
#include "framework/graphics/meshes/ShaderBuilder.h"
#include "framework/graphics/meshes/ShaderManager.h"

MaterialManager& MaterialManager::GetInstance() {
  static MaterialManager instance;
  return instance;
}

std::size_t MaterialManager::KeyHash::operator()(const Key& key) const {
  std::size_t hash = std::hash<const void*>()(key.shader);
  for (const std::size_t part : {std::hash<const void*>()(key.image), static_cast<std::size_t>(key.queueOffset),
                                 static_cast<std::size_t>(key.blendColor)}) {
    hash = hash * 1'000'003 + part;
  }
  return hash;
}

const Ref<Material>& MaterialManager::GetMaterial(const Graphics& g, const MaterialRequest& request) {
  const auto& shader = ShaderBuilder::GetShader(ShaderBuilder::GetNameId(g, request));
  // The blend colour counts only for shaders that tint. For others it is 0, so that changing it
  // doesn't split their batches.
  return Find(shader, request.image, g.GetRenderQueue(), shader->State().tint ? g.GetBlendColor() : 0);
}

const Ref<Material>& MaterialManager::GetMaterial(const Material& material, const Ref<Image>& image) {
  return Find(material.GetShader(), image, material.RenderQueueOffset(), material.BlendColor());
}

const Ref<Material>& MaterialManager::GetMaterial(const std::shared_ptr<const engine::Shader>& shader,
                                                  const Ref<Image>& image, std::initializer_list<Argument> arguments) {
  if (!ShaderManager::GetInstance().Find(shader->Name())) ShaderManager::GetInstance().Regist(shader);
  // A passing material without an image takes the values, so that its BlendColor() can become part
  // of the key.
  Material wanted(shader, nullptr);
  for (const auto& [name, value] : arguments) wanted.GetMaterial().Set(name, value);
  return GetMaterial(wanted, image);
}

const Ref<Material>& MaterialManager::Find(const std::shared_ptr<const engine::Shader>& shader, const Ref<Image>& image,
                                           int queueOffset, int blendColor) {
  const Key key{shader.get(), image.get(), queueOffset, blendColor};
  const auto known = materials_.find(key);
  // Another image may have reused the address.
  if (known != materials_.end() && known->second->GetImage() == image) return known->second;
  // Overwrites an outdated entry or adds one. The returned reference points into the map: adding
  // others leaves it valid, erasing its entry doesn't.
  return materials_[key] = New<Material>(shader, image, queueOffset, blendColor);
}

void MaterialManager::RemoveInvalidMaterials() {
  std::erase_if(materials_, [](const auto& entry) { return entry.second->IsBroken(); });
}

void MaterialManager::Clear() {
  // Mesh builders may still hold these materials. The flag makes IsBroken() true for them, so that
  // their meshes are dropped too.
  for (const auto& [key, material] : materials_) material->Dispose();
  materials_.clear();
}
