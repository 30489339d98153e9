/*
 * Hands the game's requests to the device object: Init calls it directly, the others go through
 * plugin::Tell or, where an answer is needed, plugin::Ask.
 */
#include "game/platform/AppPlugin.h"

#include "framework/platform/PluginCall.h"

void AppPlugin::Init(int language, bool log) { engine::Device::Get().InitGamePlugin(language, log); }

void AppPlugin::Finish() {
  plugin::Tell([](engine::Device& device) { device.FinishGamePlugin(); });
}

int AppPlugin::ShowPurchaseLog(const std::string& title, int num, const std::string& text, bool log) {
  return plugin::Ask([=](engine::Device& device) { return device.ShowPurchaseLog(title, num, text, log); });
}

// The lambda keeps its own copies of both strings.
void AppPlugin::LaunchMailer(const std::string& subject, const std::string& text) {
  plugin::Tell([=](engine::Device& device) { device.LaunchMailer(subject, text); });
}
