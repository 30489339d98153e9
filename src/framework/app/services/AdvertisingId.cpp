/*
 * Starts the device's fetch and polls it in Update, keeping id_ as it was until the state is 0 or
 * 1.
 */
#include "framework/app/services/AdvertisingId.h"

#include "framework/platform/NuvraPlugin.h"

void AdvertisingId::Fetch() {
  fetching_ = true;
  NuvraPlugin::StartAdvertisingId();
}

void AdvertisingId::Update() {
  if (!fetching_) return;
  const int state = NuvraPlugin::CheckAdvertisingId();
  if (state != 0 && state != 1) return;
  id_ = NuvraPlugin::GetAdvertisingId();
  fetching_ = false;
}
