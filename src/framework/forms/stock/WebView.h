#pragma once

#include <functional>
#include <memory>
#include <string>

#include "framework/runtime/geometry/Rect.h"

/// The back end that shows the pages of a WebBox.
class WebView {
 public:
  /// Called on the UI thread.
  struct Listener {
    std::function<void(const std::string&)> onMessage, onError, onLoaded;
  };

  /// Through WebBoxPlugin or WebBoxPluginOld; null when that can't show pages.
  static std::unique_ptr<WebView> CreateForPlugin(bool old);
  /// Makes the view that lies in the game's window and tells how loads end. The desktop has none: this one hands the
  /// page to the system's browser, and tells whether that worked.
  static std::function<std::unique_ptr<WebView>()> createPackageView;

  virtual ~WebView() = default;

  virtual void Load(const std::string& url, const Listener& listener) = 0;
  /// In pixels of the screen.
  virtual void SetViewRect(const Rect& rect) = 0;
  virtual void SetVisible(bool visible) = 0;
  virtual bool Visible() const = 0;
  virtual void SetJavaScriptEnabled(bool /*enabled*/) {}
  /// False when there is no page before this one.
  virtual bool GoBack() { return false; }
};
