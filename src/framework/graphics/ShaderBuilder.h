/*
 * Turns a context's state and a material request into a number whose bits describe a shader. The
 * constructor settles the flags, GetNameId gives them as a number, and the static methods need
 * nothing but that number for the name and the text. ToShader leads from the flags to the compiled
 * shader.
 */
#pragma once

#include <memory>
#include <string>

#include "engine/Material.h"

class Graphics;
struct MaterialRequest;

/// Decides from a context's state how pixels are drawn, and names the shader after it.
class ShaderBuilder {
 public:
  // Bits of a name
  static constexpr int NAMEBIT_GUI = 1;
  // Each flag is a power of two of its own, so that they combine without clashing: texture and
  // blend give 16 | 32 = 48. A new one has to start at 1048576.
  static constexpr int NAMEBIT_SETCLIP = 2;
  static constexpr int NAMEBIT_USECLIP = 4;
  static constexpr int NAMEBIT_MASKMODE = 8;
  static constexpr int NAMEBIT_TEXTURE = 16;
  static constexpr int NAMEBIT_BLEND = 32;
  static constexpr int NAMEBIT_ADD = 64;
  static constexpr int NAMEBIT_SUB = 128;
  static constexpr int NAMEBIT_OPAQUE = 256;
  static constexpr int NAMEBIT_TRANSPARENT = 512;
  static constexpr int NAMEBIT_ALPHATEST = 1024;
  static constexpr int NAMEBIT_OPATRANS1 = 2048;
  static constexpr int NAMEBIT_OPATRANS2 = 4096;
  static constexpr int NAMEBIT_INDEX0 = 8192;
  static constexpr int NAMEBIT_INDEX1 = 16384;
  static constexpr int NAMEBIT_INDEX2 = 32768;
  static constexpr int NAMEBIT_UNTICOLOR = 65536;
  static constexpr int NAMEBIT_CLEAR_COLOR = 131072;
  static constexpr int NAMEBIT_CLEAR_DEPTH = 262144;
  static constexpr int NAMEBIT_CLEAR_STENCIL = 524288;
  // Masks the three clear flags together, 917504 in all.
  static constexpr int NAMEBIT_CLEAR = NAMEBIT_CLEAR_COLOR | NAMEBIT_CLEAR_DEPTH | NAMEBIT_CLEAR_STENCIL;

  ShaderBuilder(const Graphics& g, const MaterialRequest& request);

  int GetNameId() const;
  // Returns a reference, so the string must live on after the call.
  static const std::string& GetName(int nameId);
  /// The shader's text, which engine::Shader::Compile reads.
  static std::string GetCode(int nameId);
  /// Compiled once per name.
  std::shared_ptr<const engine::Shader> ToShader() const;

 private:
  // Plain values only: the builder keeps no reference to the context or the request.
  bool setClip_, useClip_, maskMode_, useTexture_, useBlendColor_;
  int renderOperator_, renderSrcAlpha_, renderDstAlpha_;
  bool isGUI_;
  int alphaType_, opaTransOrder_;
  bool untiColor_, clearDepth_, clearColor_, clearStencil_;
};
