/*
 * Starts a request for the advertising id; Update then polls until the status falls below 2 and
 * stores the id.
 */
#include "framework/app/AdvertisingId.h"

#include "framework/platform/NuvraPlugin.h"

void AdvertisingId::Fetch() {
  fetching_ = true;
  NuvraPlugin::StartAdvertisingId();
}

void AdvertisingId::Update() {
  constexpr int stillFetching = 2;
  if (!fetching_ || NuvraPlugin::CheckAdvertisingId() >= stillFetching) return;
  id_ = NuvraPlugin::GetAdvertisingId();
  fetching_ = false;
}
