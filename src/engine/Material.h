#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <variant>

#include "engine/Geometry.h"
#include "engine/Texture.h"

namespace engine {

enum class Factor { Zero, One, SrcAlpha, OneMinusSrcAlpha };
/// Which pixels are drawn, by their alpha: all, at least 0.01, above 0.99, up to 0.99.
enum class AlphaTest { Off, Visible, Solid, Translucent };
/// Write sets the stencil where something is drawn, Inside draws only where it is not 0.
enum class Stencil { Off, Write, Inside };

/// Everything that a shader decides about drawing.
struct RenderState {
  int queue = 3000;  // opaque 2000, alpha test 2450, transparent 3000
  bool depthWrite = false;
  bool depthAlways = false;  // else: less or equal
  bool colorWrite = true;
  bool blend = true;
  bool reverseSubtract = false;
  Factor sourceColor = Factor::SrcAlpha, targetColor = Factor::OneMinusSrcAlpha;
  Factor sourceAlpha = Factor::One, targetAlpha = Factor::OneMinusSrcAlpha;
  /// The alpha channel is always added, also while colours are subtracted.
  AlphaTest alphaTest = AlphaTest::Off;
  Stencil stencil = Stencil::Off;
  int stencilValue = 1;
  bool texture = true;      // colour comes from the main texture
  bool tint = false;        // mixed with _BlendColor by _BlendAlpha
  bool light = false;       // multiplied with _BlendColor by _BlendAlpha
  bool vertexColor = true;  // multiplied with the colours of the vertices
  bool operator==(const RenderState&) const = default;
};

/// A named render state. Shaders are written as text, one "key value" a line.
class Shader {
 public:
  /// Throws ArgumentException for a key or value that it doesn't know.
  static std::shared_ptr<const Shader> Compile(std::string_view text);
  /// The text that Compile reads back.
  static std::string ToText(const std::string& name, const RenderState& state);

  Shader(std::string name, const RenderState& state) : name_(std::move(name)), state_(state) {}
  const std::string& Name() const { return name_; }
  const RenderState& State() const { return state_; }

 private:
  std::string name_;
  RenderState state_;
};

/// A shader with its texture and values.
class Material {
 public:
  using Value = std::variant<int, float, Color, Mat4, std::shared_ptr<const Texture>>;

  explicit Material(std::shared_ptr<const Shader> shader);

  void SetTexture(std::shared_ptr<const Texture> texture) { texture_ = std::move(texture); }
  /// Known to the shaders: "_BlendColor" (Color) and "_BlendAlpha" (float). Others are kept.
  void Set(const std::string& name, Value value);

  const Shader& GetShader() const { return *shader_; }
  const std::shared_ptr<const Texture>& GetTexture() const { return texture_; }
  Color BlendColor() const { return blendColor_; }
  float BlendAlpha() const { return blendAlpha_; }

  /// Makes it the material of all immediate drawing and meshes that follow. False when it can't be drawn with.
  bool SetPass() const;

 private:
  std::shared_ptr<const Shader> shader_;
  std::shared_ptr<const Texture> texture_;
  std::map<std::string, Value> values_;
  Color blendColor_;
  float blendAlpha_ = 0;
};

}  // namespace engine
