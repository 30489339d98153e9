#pragma once

#include <array>
#include <optional>

#include "engine/render/Geometry.h"

/// An operator (Graphics::OP_...) with the source and destination factors, 0 to 255.
struct RenderMode {
  int op = 0, srcRatio = 255, dstRatio = 0;

  /// Colours reach the target as they are.
  bool IsReplace() const;
  bool operator==(const RenderMode&) const = default;
};

/// An effect on colours (Graphics::BLEND_...) with its ARGB colour.
struct BlendMode {
  int mode = 0, color = 0;
  bool operator==(const BlendMode&) const = default;
};

/// One of the draws by which a render mode is put together.
struct RenderPass {
  std::optional<RenderMode> mode;  // holds while it draws; none: the context's own
  int colorRatio = 255, alphaRatio = 255;
  int opaTransOrder = -1;  // 1 draws the opaque part of a mixed image, 2 the translucent one

  /// The pass only darkens the destination, so the colour effect doesn't apply.
  bool IsGroundOnly() const { return mode && mode->srcRatio == 0 && mode->dstRatio < 255; }
  engine::Color ImageColor(engine::Color color, const BlendMode& blend) const;
  engine::Color ShapeColor(engine::Color color, const BlendMode& blend) const;
};

/// The draws that a primitive takes, up to four.
class RenderPasses {
 public:
  /// `mixed`: an image whose opaque and translucent pixels are drawn apart.
  RenderPasses(const RenderMode& mode, bool mixed);

  const RenderPass* begin() const { return passes_.data(); }
  const RenderPass* end() const { return passes_.data() + count_; }

 private:
  void Add(const RenderPass& pass) { passes_[count_++] = pass; }

  std::array<RenderPass, 4> passes_;
  int count_ = 0;
};
