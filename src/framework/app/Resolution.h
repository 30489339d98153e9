#pragma once

#include <array>
#include <atomic>
#include <limits>

/// How many pixels are drawn for the screen, and how large a design unit is in them.
class Resolution {
 public:
  /// Of the application, in drawn pixels.
  static int GetWidth();
  static int GetHeight();
  /// The same at full resolution.
  int GetWidth2() const;
  int GetHeight2() const;

  /// Percent by which the design screen, 240 units wide, is enlarged. Fixed by SetScaleRatio, else what fits.
  float GetScaleRatio(bool forceAuto) const;
  void SetScaleRatio(float percent) { fixedScaleRatio_ = percent; }

  /// Percent of the screen's own pixels that are drawn. From any thread; returns when the screen was asked.
  float GetResolutionScaleRatio() const { return scaleRatio_; }
  void SetResolutionScaleRatio(float percent);
  /// Limits it from here on.
  void SetMaximum(float percent);
  /// About half, so that the shorter side is a multiple of 240.
  float GetHalfResolutionScaleRatio() const;

  /// In every pass: takes over what the screen reports.
  void Update();
  /// Asked once by each GUI pass: nothing is drawn while the resolution changes nor shortly after.
  bool SkipsDrawing();
  /// Puts the main camera over the whole screen, one unit a pixel.
  static void AimCamera();

 private:
  void Request(float percent);

  static constexpr float NONE = std::numeric_limits<float>::quiet_NaN();

  std::atomic<float> fixedScaleRatio_ = NONE, scaleRatio_ = 100, maximum_ = NONE;
  bool changing_ = false;
  std::array<int, 2> wanted_{};
  float wantedRatio_ = 100;
  int passesToSkip_ = 0;
};
