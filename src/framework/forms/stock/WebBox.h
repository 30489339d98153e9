#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "base/Ref.h"
#include "framework/runtime/geometry/Rect.h"

class Graphics;
class SurfaceBase;
class WebView;

/// A web page for the game: in the browser, or in a view over a part of the screen. Held by Ref; UI thread only.
class WebBox : public std::enable_shared_from_this<WebBox> {
 public:
  /// Bits that choose the back end; without any it is the browser.
  enum WebBoxFlags : int { None = 0, Old = 1, Package = 2 };
  enum class LoadingStates { None, Loading, Success, Failure };
  using OnWebViewClosed = std::function<void()>;
  using Callback = std::function<void(const std::string&)>;

  explicit WebBox(OnWebViewClosed callback, int flag = None);
  ~WebBox();
  /// Null when the back end can't show pages.
  static Ref<WebBox> Create(OnWebViewClosed callback, int flag = None);
  static bool HasFlag(int source, int flag) { return (source & flag) == flag; }
  static bool IsOld(int flag) { return HasFlag(flag, Old); }
  static bool IsPackage(int flag) { return HasFlag(flag, Package); }
  bool IsPackage() const { return IsPackage(flag_); }

  /// In the units of the surface, or in pixels without one. With a context, from its origin.
  void SetViewRect(const Ref<SurfaceBase>& surface, int x, int y, int width, int height);
  void SetViewRect(const Graphics& g, const Ref<SurfaceBase>& surface, int x, int y, int width, int height);
  /// Always over https.
  void LoadUrl(const std::string& url);
  void SetVisible(bool visible);
  bool Visible() const;
  void SetJavaScriptEnabled(bool enabled);
  static void OpenAuthWebView(const std::string& url, int flag);

  /// One page back; closes the box on its first page.
  void Back();
  /// The back key goes to the newest package view that fills the screen. False when there is none.
  static bool ProcessBackKey();
  void Dispose();
  bool IsDispose() const { return disposed_; }

  // From the back end
  /// A message of the page's script. "jump@" and an address opens that in the browser.
  void OnJS(const std::string& message);
  void OnError(const std::string& url);
  void OnLoaded(const std::string& url);
  /// The player has closed the view.
  void OnWebViewClose();

  Rect DisplayRect;  // pixels
  Ref<SurfaceBase> DisplaySurface;
  std::string Url;
  bool Visibility = false, Fullscreen;
  /// Either keeps the view hidden until the page has loaded.
  bool InvisibleLoading = false, ShowProgress = false;
  LoadingStates LoadingState = LoadingStates::None;
  Callback OnLoadSuccess, OnLoadFailure, OnMessage;

 private:
  /// The package views that show a page, the newest last.
  static inline std::vector<WebBox*> WebList;

  const int flag_;
  const OnWebViewClosed onClosed_;
  std::shared_ptr<WebView> view_;
  bool disposed_ = false;
};
