#pragma once

#include <map>
#include <memory>
#include <string>

#include "engine/render/Material.h"

/// The shaders by name. One that is here before a context first asks for its name is used in place of a generated one.
class ShaderManager {
 public:
  static ShaderManager& GetInstance();

  /// Null when there is none.
  std::shared_ptr<const engine::Shader> Find(const std::string& name) const;
  void Regist(const std::shared_ptr<const engine::Shader>& shader) { shaders_[shader->Name()] = shader; }

 private:
  std::map<std::string, std::shared_ptr<const engine::Shader>> shaders_;
};
