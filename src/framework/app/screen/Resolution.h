#pragma once

#include <array>
#include <atomic>
#include <limits>

/// How many pixels are drawn for the screen, and how large a design unit is in them. IApplication offers and describes
/// its figures.
class Resolution {
 public:
  static int GetWidth();
  static int GetHeight();
  int GetWidth2() const;
  int GetHeight2() const;
  float GetScaleRatio(bool forceAuto) const;
  void SetScaleRatio(float percent) { fixedScaleRatio_ = percent; }

  // Percent of the screen's own pixels that are drawn
  float GetRatio() const { return scaleRatio_; }
  void SetRatio(float percent);
  float GetHalfRatio() const;
  void SetMaximum(float percent) { maximum_ = percent; }
  /// Asks for the maximum, if there is one.
  void ApplyMaximum();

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
  std::atomic<float> wantedRatio_ = 100;
  int passesToSkip_ = 0;
};
