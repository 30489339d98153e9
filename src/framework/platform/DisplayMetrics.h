#pragma once

#include <atomic>

/// The display as the device describes it, renewed about once a second.
struct DisplayMetrics {
  static inline std::atomic<float> Density = 1.6f;  // 1 is 160 dots per inch; workers that load pictures read it
  static inline float ScaledDensity = 1.6f, XDPI = 1.6f, YDPI = 1.6f;
  static inline int DensityDPI = 240;
  static inline int WidthPixels = 0, HeightPixels = 0;  // in drawn pixels

  static void Update();
};
