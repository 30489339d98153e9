#pragma once

#include <cstdint>
#include <span>
#include <string>

#include "engine/render/Texture.h"

/// The engine's version, and those of its services that depend on it. All but the first on the UI thread only.
class FenroUtil {
 public:
  /// Whether the engine has this version, such as "2021.3.11", or a later one.
  static bool CheckFenroVersion(const std::string& version);

  static Bytes EncodeToPNG(const engine::Texture2D& texture) { return texture.EncodePng(); }
  /// The texture takes over the picture with its size. False when that can't be decoded.
  static bool LoadImage(engine::Texture2D& texture, std::span<const std::uint8_t> data) { return texture.Decode(data); }
  /// Leaves the content undefined. False for a size that no texture can have.
  static bool Resize(engine::Texture2D& texture, int width, int height);
  /// Writes the picture that was shown last as PNG. A relative path lies in the data folder.
  static void CaptureScreenshot(const std::string& path);
};
