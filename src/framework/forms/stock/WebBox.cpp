/*
 * Shows a web page through a WebView and keeps the loading state, the visibility and the place in
 * the back key's list. Plugin views count as loaded at once, while a package view reports back
 * through OnJS, OnError and OnLoaded. Game callbacks may dispose of the box or drop the last Ref
 * to it, so the methods that run them hold on to what they still need. Dispose ends the box for
 * good: the view is gone and a later LoadUrl does nothing.
 */
#include "framework/forms/stock/WebBox.h"

#include <algorithm>
#include <utility>

#include "base/Numbers.h"
#include "framework/app/screen/Canvas.h"
#include "framework/forms/stock/WebView.h"
#include "framework/forms/touch/SurfaceBase.h"
#include "framework/graphics/Graphics.h"
#include "framework/platform/WebBoxPlugin.h"
#include "framework/runtime/text/StringEx.h"
#include "framework/runtime/text/StringUtil.h"

// Fullscreen is declared before flag_ and so initialized earlier, which is why the parameter is
// tested here. If both bits are set, Package decides the view.
WebBox::WebBox(OnWebViewClosed callback, int flag)
    : Fullscreen(!IsOld(flag) && !IsPackage(flag)),
      flag_(flag),
      onClosed_(std::move(callback)),
      view_(IsPackage(flag) ? WebView::createPackageView() : WebView::CreateForPlugin(IsOld(flag))) {
  const Ref<SurfaceBase> surface = Canvas::GetInstance().GetGameView();
  if (!surface) return;
  DisplayRect = surface->GetRect();
  if (IsPackage()) SetViewRect(surface, 0, 0, surface->GetGameWidth(), surface->GetGameHeight());
}

WebBox::~WebBox() { Dispose(); }

// The constructor can't refuse, so a missing view is detected here and the box is dropped.
Ref<WebBox> WebBox::Create(OnWebViewClosed callback, int flag) {
  const Ref<WebBox> box = New<WebBox>(std::move(callback), flag);
  return box->view_ ? box : nullptr;
}

void WebBox::SetViewRect(const Graphics& g, const Ref<SurfaceBase>& surface, int x, int y, int width, int height) {
  SetViewRect(surface, x + g.GetOriginX(), y + g.GetOriginY(), width, height);
}

void WebBox::SetViewRect(const Ref<SurfaceBase>& surface, int x, int y, int width, int height) {
  // The 0.01 keeps a product just under a whole number from losing a pixel: at a ratio of 150, 10
  // units give 15.01 and so 15. Without a surface this isn't called.
  const auto pixels = [&](int units) { return ToInt(surface->GetScaleRatio() * units / 100 + 0.01f); };
  DisplaySurface = surface;
  DisplayRect = surface ? Rect(surface->GetX() + pixels(x), surface->GetY() + pixels(y), pixels(width), pixels(height))
                        : Rect(x, y, width, height);
  if (view_) view_->SetViewRect(DisplayRect);
}

void WebBox::LoadUrl(const std::string& url) {
  // A callback may dispose of the box, or let go of it.
  const Ref<WebBox> alive = shared_from_this();
  const std::shared_ptr<WebView> view = view_;
  if (!view) return;
  Url = StringUtil::Replace(url, "http://", "https://");
  if (!IsPackage()) {
    view->Load(Url, {});
    LoadingState = LoadingStates::Success;
    return;
  }

  // Set before Load, because a view may report its result before Load returns, and OnLoaded and
  // OnError ignore results outside of Loading.
  LoadingState = LoadingStates::Loading;
  SetVisible(!InvisibleLoading && !ShowProgress);
  WebList.push_back(this);
  // The listener holds the box weakly, so the view doesn't keep its owner alive and a late report
  // is dropped. While a method runs, the lock keeps the box.
  const auto to = [box = weak_from_this()](void (WebBox::*method)(const std::string&)) {
    return [=](const std::string& text) {
      if (const auto held = box.lock()) ((*held).*method)(text);
    };
  };
  view->Load(Url, {to(&WebBox::OnJS), to(&WebBox::OnError), to(&WebBox::OnLoaded)});
}

void WebBox::SetVisible(bool visible) {
  if (view_) view_->SetVisible(visible);
  Visibility = visible;
}

bool WebBox::Visible() const { return view_ && view_->Visible(); }

void WebBox::SetJavaScriptEnabled(bool enabled) {
  if (view_) view_->SetJavaScriptEnabled(enabled);
}

void WebBox::OpenAuthWebView(const std::string& url, int flag) {
  if (IsPackage(flag)) return;
  IsOld(flag) ? WebBoxPluginOld::OpenAuthWebView(url) : WebBoxPlugin::OpenAuthWebView(url);
}

// Closing

void WebBox::Back() {
  if (!view_ || !view_->GoBack()) Dispose();
}

// Only LoadUrl of a package box fills WebList, and such a box starts with Fullscreen false, so it
// takes the key only once that has been set. Back may remove the box from the list, so the
// iterator isn't used afterwards.
bool WebBox::ProcessBackKey() {
  const auto newest = std::find_if(WebList.rbegin(), WebList.rend(), [](const WebBox* box) { return box->Fullscreen; });
  if (newest == WebList.rend()) return false;
  (*newest)->Back();
  return true;
}

void WebBox::Dispose() {
  // The destructor, Back and OnWebViewClose can all get here, so any call after the first does
  // nothing.
  if (std::exchange(disposed_, true)) return;
  if (IsPackage()) SetVisible(false);
  view_ = nullptr;
  // Each package load adds an entry, so one box can be listed several times. All must go, as the
  // list holds plain pointers.
  std::erase(WebList, this);
}

// From the back end

void WebBox::OnJS(const std::string& message) {
  // Cuts at the first '@' and ignores case: "JUMP@a@b" opens "a@b". Other messages go to OnMessage
  // whole.
  const std::size_t at = message.find('@');
  if (at != message.npos && StringEx::ToLowerCase(message.substr(0, at)) == "jump") {
    Canvas::GetInstance().OpenBrowser(message.substr(at + 1));
  } else if (OnMessage) {
    OnMessage(message);
  }
}

void WebBox::OnError(const std::string& url) {
  if (LoadingState != LoadingStates::Loading) return;
  LoadingState = LoadingStates::Failure;
  if (OnLoadFailure) OnLoadFailure(url);
}

void WebBox::OnLoaded(const std::string& url) {
  if (LoadingState != LoadingStates::Loading) return;
  LoadingState = LoadingStates::Success;
  if (OnLoadSuccess) OnLoadSuccess(url);
  // OnLoadSuccess may have disposed of the box, which must then stay hidden.
  if (!disposed_) SetVisible(true);
}

void WebBox::OnWebViewClose() {
  const Ref<WebBox> alive = shared_from_this();
  if (onClosed_) onClosed_();
  Dispose();
}
