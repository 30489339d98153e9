/*
 * Holds the one shader table, made on first use; looking up an unknown name adds no entry.
 */
#include "framework/graphics/meshes/ShaderManager.h"

ShaderManager& ShaderManager::GetInstance() {
  static ShaderManager instance;
  return instance;
}

std::shared_ptr<const engine::Shader> ShaderManager::Find(const std::string& name) const {
  const auto known = shaders_.find(name);
  return known == shaders_.end() ? nullptr : known->second;
}
