#include "framework/platform/DisplayMetrics.h"

#include "engine/Screen.h"
#include "engine/device/Device.h"

void DisplayMetrics::Update() {
  Density = ScaledDensity = XDPI = YDPI = engine::Device::Get().Density();
  WidthPixels = engine::Screen::Width();
  HeightPixels = engine::Screen::Height();
}
