#pragma once

#include <memory>
#include <string>

#include "engine/render/Material.h"

class Graphics;
struct MaterialRequest;

/// Decides from a context's state how pixels are drawn. Each way has its bits, a name and a shader.
class ShaderBuilder {
 public:
  static constexpr int NAMEBIT_GUI = 1 << 0;       // on the screen, at once
  static constexpr int NAMEBIT_SETCLIP = 1 << 1;   // adds to the stencil clip
  static constexpr int NAMEBIT_USECLIP = 1 << 2;   // only inside of the stencil clip
  static constexpr int NAMEBIT_MASKMODE = 1 << 3;  // with SETCLIP: takes from it
  static constexpr int NAMEBIT_TEXTURE = 1 << 4;
  static constexpr int NAMEBIT_BLEND = 1 << 5;  // towards the blend colour
  static constexpr int NAMEBIT_ADD = 1 << 6;
  static constexpr int NAMEBIT_SUB = 1 << 7;
  static constexpr int NAMEBIT_OPAQUE = 1 << 8;
  static constexpr int NAMEBIT_TRANSPARENT = 1 << 9;
  static constexpr int NAMEBIT_ALPHATEST = 1 << 10;
  static constexpr int NAMEBIT_OPATRANS1 = 1 << 11;  // the opaque part of a mixed image
  static constexpr int NAMEBIT_OPATRANS2 = 1 << 12;  // its translucent part
  static constexpr int NAMEBIT_INDEX0 = 1 << 13;     // add and subtract: ratios that make up 255
  static constexpr int NAMEBIT_INDEX1 = 1 << 14;     // the drawn share, on the whole ground
  static constexpr int NAMEBIT_INDEX2 = 1 << 15;     // takes the ground's share away
  static constexpr int NAMEBIT_UNTICOLOR = 1 << 16;  // vertices without colours
  static constexpr int NAMEBIT_CLEAR_COLOR = 1 << 17;
  static constexpr int NAMEBIT_CLEAR_DEPTH = 1 << 18;
  static constexpr int NAMEBIT_CLEAR_STENCIL = 1 << 19;
  static constexpr int NAMEBIT_CLEAR = NAMEBIT_CLEAR_COLOR | NAMEBIT_CLEAR_DEPTH | NAMEBIT_CLEAR_STENCIL;

  static int GetNameId(const Graphics& g, const MaterialRequest& request);
  static std::string GetName(int nameId);
  static engine::RenderState GetState(int nameId);
  static std::string GetCode(int nameId) { return engine::Shader::ToText(GetName(nameId), GetState(nameId)); }
  static std::shared_ptr<const engine::Shader> ToShader(int nameId);
  /// The shader manager's, made when that has none.
  static const std::shared_ptr<const engine::Shader>& GetShader(int nameId);
  /// Writes the text of every shader that a context can ask for into the folder "shader" of the application's data.
  static void OutputShaders();
};
