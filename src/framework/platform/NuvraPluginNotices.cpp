/*
 * Passes requests about notifications and the advertising id to the device on the UI thread.
 * Orders go by plugin::Tell, and queries wait for their answer in plugin::Ask.
 */
#include "framework/platform/NuvraPlugin.h"
#include "framework/platform/PluginCall.h"

using engine::Device;

void NuvraPlugin::CancelNotifications(bool shown, bool pending) {
  // With neither kind chosen the device isn't called at all.
  if (!shown && !pending) return;
  plugin::Tell([=](Device& device) { device.CancelNotifications(shown, pending); });
}

void NuvraPlugin::SetNotificationBackground(bool background) {
  plugin::Tell([=](Device& device) { device.SetNotificationBackground(background); });
}

void NuvraPlugin::StartAdvertisingId() {
  plugin::Tell([](Device& device) { device.StartAdvertisingId(); });
}

int NuvraPlugin::CheckAdvertisingId() {
  return plugin::Ask([](Device& device) { return device.CheckAdvertisingId(); });
}

std::string NuvraPlugin::GetAdvertisingId() {
  return plugin::Ask([](Device& device) { return device.GetAdvertisingId(); });
}
