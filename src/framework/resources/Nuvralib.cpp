/*
 * Creates the framework's shared set, fills it from the built-in pack, and gives images with a
 * source an expiration of 40 frames.
 */
#include "framework/resources/Nuvralib.h"

#include "framework/graphics/Image.h"

Ref<ResourceManager> Nuvralib::resource_;

void Nuvralib::Load() {
  constexpr int idleFrames = 40;
  resource_ = New<ResourceManager>();
  resource_->LoadBuiltIn("nuvralib");
  for (const Ref<Image>& image : resource_->img) {
    if (image && image->HasSource()) image->SetExpiration(true, idleFrames);
  }
}
