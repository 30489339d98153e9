/*
 * Turns wheel and finger into a scroll position in design units and paints the visible part of the
 * sheet. Each move goes through ScrollTo, so top_ stays within the sheet.
 */
#include "tools/gallery/Gallery.h"

#include <algorithm>

#include "engine/Screen.h"
#include "engine/input/Input.h"
#include "framework/app/screen/Canvas.h"
#include "framework/graphics/Graphics.h"

using engine::Input;
using engine::Screen;

float Gallery::GetScale() const { return static_cast<float>(Screen::Width()) / sheet_.GetWidth(); }

void Gallery::ScrollTo(float top) {
  const float last = sheet_.GetHeight() - static_cast<float>(Screen::Height()) / GetScale();
  // The inner max keeps the upper limit from falling below 0 when the sheet is shorter than the
  // screen; std::clamp needs ordered limits.
  top_ = std::clamp(top, 0.0f, std::max(last, 0.0f));
}

void Gallery::HostUpdate() {
  constexpr float unitsForWheel = 600;  // a notch is 0.1
  ++tick_;
  const float finger = Input::Touches().empty() ? 0 : Input::Touches().front().dy / GetScale();
  ScrollTo(top_ - Input::Axis("Mouse ScrollWheel") * unitsForWheel + finger);
}

void Gallery::HostGui(engine::GuiEvent event) {
  if (event != engine::GuiEvent::Repaint) return;
  const PaintScope paint;
  paint.Get()->Scale(GetScale() * 100);
  sheet_.Draw(*paint.Get(), top_, static_cast<float>(Screen::Height()) / GetScale(), tick_);
}
