/*
 * Opens pages in the system's browser by asking the device through the plugin call. Both back ends
 * end in one helper, which turns a refused address into an exception.
 */
#include "framework/platform/WebBoxPlugin.h"

#include "base/Exceptions.h"
#include "framework/platform/PluginCall.h"
#include "framework/runtime/Config.h"
#include "framework/service/LocalTransport.h"

namespace {

void ShowInBrowser(const std::string& url) {
  const bool isOpen = plugin::Ask([url](engine::Device& device) { return device.OpenUrl(url); });
  // The service inside the program has no pages, and the device has told the player so.
  if (!isOpen && !LocalTransport::IsLocal(url)) throw IOException("a page can't be opened");
}

}  // namespace

bool WebBoxPlugin::Create() { return created_ = !Config::FENRO_EDITOR; }

void WebBoxPlugin::LoadUrl(const std::string& url) {
  // Comes before the test of created_, which stays false in the editor: there the call returns
  // quietly instead of throwing.
  if (Config::FENRO_EDITOR) return;
  if (!created_) throw InvalidOperationException("the web box has not been created");
  ShowInBrowser(url);
}

bool WebBoxPluginOld::Create() { return !Config::FENRO_EDITOR; }

void WebBoxPluginOld::LoadUrl(const std::string& url) {
  if (!Config::FENRO_EDITOR) ShowInBrowser(url);
}
