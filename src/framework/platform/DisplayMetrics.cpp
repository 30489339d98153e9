#include "framework/platform/DisplayMetrics.h"

#include "base/Numbers.h"
#include "engine/Device.h"
#include "engine/Screen.h"

void DisplayMetrics::Update() {
  Density = ScaledDensity = engine::Device::Get().Density();
  XDPI = YDPI = Density * 160;
  DensityDPI = ToInt(XDPI);
  WidthPixels = engine::Screen::Width();
  HeightPixels = engine::Screen::Height();
}
