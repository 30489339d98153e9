#pragma once

#include <atomic>
#include <string>

/// The web box's back end that shows pages outside the game's window: here in the system's browser. Calls from other
/// threads wait for the UI thread. Editor runs have no browser.
class WebBoxPlugin {
 public:
  /// False when pages can't be shown.
  static bool Create();
  /// Throws before Create, and when the address can't be opened.
  static void LoadUrl(const std::string& url);
  static void Dispose() { created_ = false; }

  // The browser is a window of its own, with its own settings.
  static bool Visible() { return true; }
  static void SetViewRect(int /*x*/, int /*y*/, int /*width*/, int /*height*/) {}
  static void SetVisible(bool /*visible*/) {}
  static void SetJavaScriptEnabled(bool /*enabled*/) {}
  static void OpenAuthWebView(const std::string& /*url*/) {}

 private:
  static inline std::atomic<bool> created_ = false;
};

/// The back end for a web view that lies over the game. The desktop has none, so its pages open in the browser too.
class WebBoxPluginOld {
 public:
  static bool Create();
  /// Throws when the address can't be opened.
  static void LoadUrl(const std::string& url);

  // There is no view to place, show or release.
  static bool Visible() { return false; }
  static void SetViewRect(int /*x*/, int /*y*/, int /*width*/, int /*height*/) {}
  static void SetVisible(bool /*visible*/) {}
  static void SetJavaScriptEnabled(bool /*enabled*/) {}
  static void OpenAuthWebView(const std::string& /*url*/) {}
  static void Dispose() {}
};
