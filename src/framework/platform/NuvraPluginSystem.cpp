#include "framework/platform/NuvraPlugin.h"
#include "framework/platform/PluginCall.h"
#include "framework/runtime/Config.h"

using engine::Device;

std::optional<std::string> NuvraPlugin::GetLaunchArguments() {
  return plugin::Ask([](Device& device) { return device.LaunchArguments(); });
}

bool NuvraPlugin::CloseNuvraClub() {
  return plugin::Ask([](Device& device) { return Config::FENRO_EDITOR || device.CloseNuvraClub(); });
}

bool NuvraPlugin::HasPermission(const std::string& permissionName) {
  return permissionName.empty() || plugin::Ask([=](Device& device) { return device.HasPermission(permissionName); });
}

bool NuvraPlugin::CheckPermissionConfirmAfter(const std::string& permissionName) {
  if (permissionName.empty()) return false;
  return plugin::Ask([=](Device& device) { return device.IsPermissionRefused(permissionName); });
}

void NuvraPlugin::RequestPermission2(const std::string& permissionName) {
  if (permissionName.empty()) return;
  plugin::Tell([=](Device& device) { device.RequestPermission(permissionName); });
}

void NuvraPlugin::ShowDetailsSettings() {
  plugin::Tell([](Device& device) { device.ShowDetailsSettings(); });
}

void NuvraPlugin::CancelNotifications(bool shown, bool pending) {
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
