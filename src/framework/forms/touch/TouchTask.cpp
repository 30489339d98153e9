/*
 * Scales a touch area to the surface and, when its picture is shown, registers a copy at the
 * picture's place.
 */
#include "base/Numbers.h"
#include "framework/forms/touch/SurfaceBase.h"
#include "framework/graphics/RenderTasks.h"

TouchTask::TouchTask(SurfaceBase& surface, Ref<TouchComponent> component)
    : surface_(&surface), component_(std::move(component)) {
  const float scale = surface.GetScaleRatio() / 100;
  for (int* value : {&component_->x, &component_->y, &component_->width, &component_->height}) {
    *value = ToInt(static_cast<float>(*value) * scale + 0.01f);
  }
}

void TouchTask::Show(const ShownPicture& picture) const {
  if (surface_->ExistTouchComponent(*component_)) return;
  // A copy: the kept area must stay unshifted for later calls.
  const Ref<TouchComponent> shown = New<TouchComponent>(*component_);
  // A target.X of 100, x 20, left 30 and density 2 give 100 + 20 - 15 = 105.
  shown->x = ToInt(picture.target.X + static_cast<float>(shown->x) - picture.left / picture.density);
  shown->y = ToInt(picture.target.Y + static_cast<float>(shown->y) - picture.top / picture.density);
  surface_->AddTouchComponent(shown);
}
