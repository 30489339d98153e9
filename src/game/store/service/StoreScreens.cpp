/*
 * Loads resource sets from packaged files and places windows for the store's screens.
 */
#include "game/store/service/StoreScreens.h"

#include "framework/io/storage/Storage.h"
#include "framework/resources/ResourceManager.h"
#include "framework/service/client/Attempt.h"
#include "game/screens/surfaces/GameView.h"

Ref<ResourceManager> StoreScreens::LoadSet(const std::string& file) {
  std::optional<Bytes> pack = Storage::Read(Storage::MEDIA_RESOURCE, false, file);
  if (!pack) throw FileNotFoundException(file);
  const Ref<ResourceManager> set = New<ResourceManager>();
  set->SetRecordNameBits(0).Load(*std::move(pack));
  return set;
}

void StoreScreens::LoadSetOnce(Ref<ResourceManager>& set, const std::string& file) {
  // A failed load leaves `set` null, so the next call tries again.
  if (!set) service::Attempt(file, [&] { set = LoadSet(file); });
}

AbsoluteOriginGuard StoreScreens::CentreWindow(Graphics& g) {
  const GameView& view = *GameView::GetInstance();
  // In a view of 480 x 320 the origin is x = 240 / 2 = 120 and y = 80 / 2 + 13 = 53.
  return AbsoluteOriginGuard(g, (view.GetGameWidth() - 240) / 2, (view.GetGameHeight() - 240) / 2 + 13);
}
