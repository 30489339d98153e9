/*
 * Provides the back ends behind WebView: one adapter for either plugin class, and one that passes
 * the page to the system's browser. The plugins are driven through static calls, so their views
 * hold no state of their own and never call the listener. The browser view reports success or
 * failure from within Load.
 */
#include "framework/forms/stock/WebView.h"

#include "engine/device/Device.h"
#include "framework/platform/WebBoxPlugin.h"

namespace {

template <class Plugin>
class PluginWebView : public WebView {
 public:
  // The plugin is created first, and a view exists only if that worked, so the destructor's
  // Dispose has a matching Create.
  static std::unique_ptr<WebView> Create() { return Plugin::Create() ? std::make_unique<PluginWebView>() : nullptr; }
  ~PluginWebView() override { Plugin::Dispose(); }

  void Load(const std::string& url, const Listener&) override { Plugin::LoadUrl(url); }
  void SetViewRect(const Rect& rect) override { Plugin::SetViewRect(rect.X, rect.Y, rect.Width, rect.Height); }
  void SetVisible(bool visible) override { Plugin::SetVisible(visible); }
  bool Visible() const override { return Plugin::Visible(); }
  void SetJavaScriptEnabled(bool enabled) override { Plugin::SetJavaScriptEnabled(enabled); }
};

class BrowserWebView : public WebView {
 public:
  void Load(const std::string& url, const Listener& listener) override {
    // Calls the listener without testing it, so onLoaded and onError must both be set.
    engine::Device::Get().OpenUrl(url) ? listener.onLoaded(url) : listener.onError(url);
  }
  void SetViewRect(const Rect&) override {}  // the browser has a window of its own
  void SetVisible(bool visible) override { visible_ = visible; }
  bool Visible() const override { return visible_; }

 private:
  bool visible_ = false;
};

}  // namespace

std::unique_ptr<WebView> WebView::CreateForPlugin(bool old) {
  return old ? PluginWebView<WebBoxPluginOld>::Create() : PluginWebView<WebBoxPlugin>::Create();
}

std::function<std::unique_ptr<WebView>()> WebView::createPackageView = [] {
  return std::make_unique<BrowserWebView>();
};
