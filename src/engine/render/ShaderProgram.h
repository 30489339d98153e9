#pragma once

#include <string>
#include <vector>

#include "engine/render/GlName.h"

namespace engine {

/// A pair of GLSL shaders, compiled when it is first used. For the drawing code of this layer.
class ShaderProgram {
 public:
  ShaderProgram(std::string vertexCode, std::string fragmentCode, std::vector<std::string> uniforms);

  void Use();
  /// The location of a uniform by its place in the constructor's list.
  int Uniform(int index) const { return locations_[index]; }

 private:
  void Build();

  std::string vertexCode_, fragmentCode_;
  std::vector<std::string> uniforms_;
  std::vector<int> locations_;
  GlName program_;
};

}  // namespace engine
