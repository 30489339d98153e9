/*
 * Loads the built-in sprites and publishes them only when complete: resource is cleared first and
 * set last, so a throw in between leaves it null.
 */
#include "framework/app/services/Nuvralib.h"

#include <algorithm>

#include "framework/graphics/images/Image.h"

void Nuvralib::Load() {
  constexpr int idleFrames = 40;
  resource = nullptr;
  const auto set = New<ResourceManager>();
  set->LoadBuiltIn("nuvralib");
  // Callers check only that the set is there.
  if (set->seb.Length() <= REVIEW || std::ranges::any_of(set->seb, [](const Ref<Seb>& sprite) { return !sprite; })) {
    throw IllegalFileException("nuvralib: a sprite is missing");
  }
  for (const Ref<Image>& image : set->img) {
    // Empty entries and images without a source get no expiration.
    if (image && image->HasSource()) image->SetExpiration(true, idleFrames);
  }
  resource = set;
}
