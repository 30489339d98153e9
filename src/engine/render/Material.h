#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <variant>

#include "engine/render/Geometry.h"
#include "engine/render/Texture.h"

namespace engine {

enum class Factor { Zero, One, SrcAlpha, OneMinusSrcAlpha };
/// Which pixels are drawn, by their alpha: all, at least 0.01, above 0.99, up to 0.99.
enum class AlphaTest { Off, Visible, Solid, Translucent };
/// Write sets the stencil where something is drawn, Inside draws only where it is not 0.
enum class Stencil { Off, Write, Inside };

/// The render state that a shader defines.
struct RenderState {
  int queue = 3000;  // order among materials: opaque 2000, alpha test 2450, transparent 3000
  bool depthWrite = false;
  bool depthAlways = false;  // draws over everything; else only over what is as near or farther
  bool colorWrite = true;
  bool blend = true;
  bool reverseSubtract = false;  // target minus source, for colours; alpha is always added
  Factor sourceColor = Factor::SrcAlpha, targetColor = Factor::OneMinusSrcAlpha;
  Factor sourceAlpha = Factor::One, targetAlpha = Factor::OneMinusSrcAlpha;
  AlphaTest alphaTest = AlphaTest::Off;
  Stencil stencil = Stencil::Off;
  int stencilValue = 1;
  bool texture = true;      // colour comes from the main texture, white when there is none
  bool tint = false;        // of which _BlendAlpha gives way to _BlendColor
  bool vertexColor = true;  // multiplied with the colours of the vertices
  bool operator==(const RenderState&) const = default;
};

/// A named render state. Shaders are written as text, one "key value" a line.
class Shader {
 public:
  /// Omitted keys keep RenderState's defaults. Throws ArgumentException for an unknown key or value.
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
  /// The shaders know "_BlendColor" (Color) and "_BlendAlpha" (float); other names change nothing.
  void Set(std::string_view name, const Value& value);

  const Shader& GetShader() const { return *shader_; }
  Color BlendColor() const { return blendColor_; }
  float BlendAlpha() const { return blendAlpha_; }

  /// Makes it the material of all immediate drawing and meshes that follow in this frame.
  void SetPass() const;

 private:
  std::shared_ptr<const Shader> shader_;
  std::shared_ptr<const Texture> texture_;
  Color blendColor_;
  float blendAlpha_ = 1;
};

}  // namespace engine
