#include "framework/app/services/Nuvralib.h"

#include "framework/graphics/images/Image.h"

void Nuvralib::Load() {
  constexpr int idleFrames = 40;
  resource = nullptr;
  const auto set = New<ResourceManager>();
  set->LoadBuiltIn("nuvralib");
  for (const Ref<Image>& image : set->img) {
    if (image && image->HasSource()) image->SetExpiration(true, idleFrames);
  }
  resource = set;
}
