/*
 * Deals with other programs: finds and starts them, shares with them, and handles the intent that
 * started this one. Most calls are handed to the Device through plugin::Ask or plugin::Tell, while
 * the bonus flow goes through AsyncThread. The intent getters share one helper that picks a single
 * field, and structured results are turned into or out of text here.
 */
#include "framework/app/screen/Canvas.h"
#include "framework/platform/AsyncThread.h"
#include "framework/platform/Bundle.h"
#include "framework/platform/NuvraPlugin.h"
#include "framework/platform/PluginCall.h"
#include "framework/platform/StringUtil.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/text/StringUtil.h"

using engine::Device;

namespace {

// Fetches the intent anew for each field. None means that there is no intent; an empty field of an
// existing one comes back as "", which is why HasIntent can test the action alone.
std::optional<std::string> IntentField(std::string engine::ReceivedIntent::*field) {
  const auto intent = plugin::Ask([](Device& device) { return device.GetIntent(); });
  return intent ? std::optional((*intent).*field) : std::nullopt;
}

}  // namespace

// Other programs

bool NuvraPlugin::IsInstalledApplication(const std::string& packageName) {
  return plugin::Ask([=](Device& device) { return device.IsInstalledApplication(packageName); });
}

std::string NuvraPlugin::InstalledApplicationList() {
  return plugin::Ask([](Device& device) { return device.InstalledApplicationList(); });
}

bool NuvraPlugin::LaunchApplication(const std::string& package, const std::string& arguments, bool notInstalledMarket) {
  const bool started = plugin::Ask([=](Device& device) { return device.LaunchApplication(package, arguments); });
  if (!started && notInstalledMarket) Canvas::GetInstance().OpenBrowser("market://details?id=" + package);
  return started;
}

NuvraPlugin::Texts NuvraPlugin::LaunchBonusFlow(const std::string& data, int requestCode) {
  Texts items = native::StringUtil::GetStrArray(
      AsyncThread::CallStatic([=](Device& device) { return device.LaunchBonusFlow(data, requestCode); }));
  // Pads a short answer with nulls and cuts a long one, so that the three indices below exist. An
  // empty answer thus becomes {"-2", "", null}.
  items.resize(3);
  return {items[0].value_or("-2"), items[1].value_or(""), items[2] == "" ? std::nullopt : items[2]};
}

void NuvraPlugin::ShowShareChooser(const std::string& text, const std::string& url, const std::string& imagePath) {
  if (Config::FENRO_EDITOR) return;
  // A tab parts text and address; without an address the text goes alone.
  const std::string message = url.empty() ? text : text + "\t" + url;
  plugin::Tell([=](Device& device) { device.Share(message, imagePath); });
}

// The program that has started this one

std::optional<std::string> NuvraPlugin::GetLaunchArguments() {
  return plugin::Ask([](Device& device) { return device.LaunchArguments(); });
}

bool NuvraPlugin::HasIntent() { return GetIntentAction().has_value(); }
std::optional<std::string> NuvraPlugin::GetIntentAction() { return IntentField(&engine::ReceivedIntent::action); }
std::optional<std::string> NuvraPlugin::GetIntentPackage() { return IntentField(&engine::ReceivedIntent::package); }
std::optional<std::string> NuvraPlugin::GetIntentScheme() { return IntentField(&engine::ReceivedIntent::scheme); }

std::optional<Bundle> NuvraPlugin::GetIntentExtras() {
  const std::optional<std::string> text = IntentField(&engine::ReceivedIntent::extras);
  return text ? std::optional(Bundle(*text)) : std::nullopt;
}

void NuvraPlugin::setEmptyIntent() {
  plugin::Tell([](Device& device) { device.ForgetIntent(); });
}

void NuvraPlugin::SetResult(int resultCode, const std::vector<std::pair<std::string, std::string>>& extras) {
  std::string text;
  for (const auto& [key, value] : extras) {
    // The separator goes before each pair but the first: a=1 and b=2 become a = "1"  , b = "2"
    // with a space at the end. Quotes inside a value get a backslash, so that they don't end it.
    if (!text.empty()) text += " , ";
    text += key + " = \"" + StringUtil::Replace(value, "\"", "\\\"") + "\" ";
  }
  plugin::Tell([=](Device& device) { device.SetResult(resultCode, text); });
}
