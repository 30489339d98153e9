/*
 * Chooses between 24 and 16 depth bits for Offscreen by trying them out. Queue leaves the work to
 * an application update; Run sets 24 bits if the platform promises them, and goes back to 16 if
 * the test drawing in TellsRowsApart shows rows running together.
 */
#include "framework/app/screen/DepthProbe.h"

#include <algorithm>
#include <array>

#include "framework/app/IApplication.h"
#include "framework/graphics/Graphics.h"
#include "framework/graphics/offscreen/Offscreen.h"
#include "framework/platform/NuvraPlugin.h"
#include "framework/runtime/Config.h"

namespace {
constexpr int SIZE = 32;
}

void DepthProbe::Queue() {
  if (IApplication::Exists()) IApplication::GetCurrentApp().RunOnUpdate(Run);
}

void DepthProbe::Run() {
  constexpr int fine = 24, coarse = 16;
  const bool promised = NuvraPlugin::SupportsDepth24() && !Config::LOWDEPTH_TEST;
  // Set before the test, so that the drawing is made with the depth it has to judge.
  Offscreen::SetDepthBits(promised ? fine : coarse);
  if (promised && !TellsRowsApart()) Offscreen::SetDepthBits(coarse);
}

bool DepthProbe::TellsRowsApart() {
  // Each picture covers the one before but for a row. Where depths run together the rows do as well.
  const Ref<Image> target = Image::CreateImage(SIZE, SIZE, Image::Format::RGB24);
  const std::array rows = {Image::CreateImage(SIZE, SIZE), Image::CreateImage(SIZE, SIZE)};
  rows[0]->Clear(Graphics::RED);
  rows[1]->Clear(Graphics::LIME);
  Offscreen::Render(target, [&](Graphics& g, Offscreen&) {
    g.GLClear(true, true, true, Graphics::BLACK);
    // Red and lime alternate, each picture one row lower, so row 0 should stay red, row 1 lime,
    // row 2 red and so on.
    for (int y = 0; y < SIZE; ++y) g.DrawImage(rows.at(static_cast<std::size_t>(y % 2)), 0, static_cast<float>(y));
    return true;
  });
  const std::vector<int> column = target->GetARGBPixels(SIZE / 2, 0, 1, SIZE);
  // Two equal neighbours in the column mean that a picture failed to cover the one before it.
  return std::ranges::adjacent_find(column) == column.end();
}
