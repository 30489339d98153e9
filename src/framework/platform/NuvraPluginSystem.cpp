/*
 * Hands orders and questions about permissions, notifications, the push token and the advertising
 * id to the device on the UI thread. Orders go by plugin::Tell and return nothing; questions wait
 * in plugin::Ask. No answer is cached here, so each question reaches the device anew. An empty
 * permission name stands for no permission needed, which the checks settle without the device.
 */
#include "framework/app/IApplication.h"
#include "framework/platform/NuvraPlugin.h"
#include "framework/platform/PluginCall.h"
#include "framework/runtime/JSystem.h"
#include "framework/runtime/Log.h"

using engine::Device;

// Permissions

bool NuvraPlugin::HasPermission(const std::string& permissionName) {
  // An empty name counts as granted, and the short circuit spares a worker the wait.
  return permissionName.empty() || plugin::Ask([=](Device& device) { return device.HasPermission(permissionName); });
}

bool NuvraPlugin::CheckPermissionConfirmAfter(const std::string& permissionName) {
  // Fits HasPermission: what counts as granted can't have been refused.
  if (permissionName.empty()) return false;
  return plugin::Ask([=](Device& device) { return device.IsPermissionRefused(permissionName); });
}

void NuvraPlugin::RequestPermission(const std::string& permissionName, bool changeReboot) {
  // Goes through the current application and not straight to the device, as RequestPermission2
  // does. An empty name is passed on here.
  IApplication::GetCurrentApp().RequestPermission(permissionName, std::nullopt, changeReboot, nullptr);
}

void NuvraPlugin::RequestPermission2(const std::string& permissionName) {
  if (permissionName.empty()) return;
  plugin::Tell([=](Device& device) { device.RequestPermission(permissionName); });
}

void NuvraPlugin::ShowDetailsSettings() {
  plugin::Tell([](Device& device) { device.ShowDetailsSettings(); });
}

void NuvraPlugin::LaunchSetting() {
  plugin::Tell([](Device& device) { device.LaunchSetting(); });
}

// Notifications

void NuvraPlugin::SendNotification(std::int64_t delay, const std::string& text, const std::string& option) {
  // The delay is in milliseconds and becomes a point in time when the task runs: 5000 at clock
  // 100000 gives 105000. Any wait for the UI thread therefore adds to it.
  plugin::Tell([=](Device& device) { device.SendNotification(JSystem::CurrentTimeMillis() + delay, text, option); });
}

void NuvraPlugin::CancelNotifications(bool shown, bool pending) {
  // Two false flags choose nothing, so no task is sent to the UI thread.
  if (!shown && !pending) return;
  plugin::Tell([=](Device& device) { device.CancelNotifications(shown, pending); });
}

void NuvraPlugin::SetNotificationBackground(bool background) {
  plugin::Tell([=](Device& device) { device.SetNotificationBackground(background); });
}

void NuvraPlugin::SetNotificationFilter(int filterLevel) {
  plugin::Tell([=](Device& device) { device.SetNotificationFilter(filterLevel); });
}

int NuvraPlugin::GetNotificationFilter() {
  return plugin::Ask([](Device& device) { return device.GetNotificationFilter(); });
}

std::vector<std::string> NuvraPlugin::GetNotificationData() {
  // Reading and clearing are separate steps: a caller that is done with the data calls
  // RemoveNotificationData.
  return plugin::Ask([](Device& device) { return device.GetNotificationData(); });
}

void NuvraPlugin::RemoveNotificationData() {
  plugin::Tell([](Device& device) { device.RemoveNotificationData(); });
}

std::optional<std::string> NuvraPlugin::GetGCMRegistrationId() {
  // The optional lets a missing token differ from an empty one.
  return plugin::Ask([](Device& device) { return device.GetPushToken(); });
}

void NuvraPlugin::SetGCMRegistrationId(const std::string& token) {
  plugin::Tell([=](Device& device) { device.SetPushToken(token); });
}

bool NuvraPlugin::CheckPlayServices() {
  return plugin::Ask([](Device& device) { return device.HasPushService(); });
}

// The id for adverts

void NuvraPlugin::StartAdvertisingId() {
  plugin::Tell([](Device& device) { device.StartAdvertisingId(); });
}

int NuvraPlugin::CheckAdvertisingId() {
  return plugin::Ask([](Device& device) { return device.CheckAdvertisingId(); });
}

std::string NuvraPlugin::GetAdvertisingId() {
  return plugin::Ask([](Device& device) { return device.GetAdvertisingId(); });
}

// The platform has no game service that could do it.
void NuvraPlugin::AchievementResetAll() {
  // Nothing is reset, and the caller learns of that from the log alone.
  Log::Info("AchievementResetAll failed");
  Log::Info("[AchievementResetAll]End");
}
