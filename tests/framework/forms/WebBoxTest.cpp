/*
 * Checks how a web box opens pages, hands on script messages, reports failed loads and takes part
 * in the back key. The first test reads the calls that reach the device, and the last one replaces
 * the package view by SlowWebView, whose Load does nothing, so that the test itself decides when
 * loading ends by calling OnLoaded.
 */
#include "framework/forms/DeviceGame.h"
#include "framework/forms/stock/WebBox.h"
#include "framework/forms/stock/WebView.h"

namespace {

using WebBoxTest = DeviceGameTest;
using LoadingStates = WebBox::LoadingStates;

/// Stays loading, and has one page to go back to.
struct SlowWebView : WebView {
  void Load(const std::string&, const Listener&) override {}
  void SetViewRect(const Rect&) override {}
  void SetVisible(bool shown) override { visible = shown; }
  bool Visible() const override { return visible; }
  // Returns true for the first call alone, as the exchange uses up the one page of history.
  bool GoBack() override { return std::exchange(hasHistory, false); }

  bool visible = false, hasHistory = true;
};

}  // namespace

TEST_F(WebBoxTest, PagesOpenOverHttpsAndScriptsMayJump) {
  const Ref<WebBox> box = WebBox::Create(nullptr);
  box->LoadUrl("http://a.example/?next=http://b.example/");
  // Both addresses are rewritten, the one inside the query too.
  EXPECT_THAT(TakeCalls(), testing::ElementsAre("open: https://a.example/?next=https://b.example/"));
  EXPECT_EQ(box->LoadingState, LoadingStates::Success);

  box->OnMessage = [&](const std::string& message) { log_.push_back(message); };
  for (const char* message : {"JUMP@https://c.example/", "jump", "score@5"}) box->OnJS(message);
  // The message with JUMP@ opens a page and is kept from OnMessage, while the lower-case "jump" is
  // handed on like any other.
  EXPECT_THAT(Take(), testing::ElementsAre("jump", "score@5"));
  EXPECT_THAT(TakeCalls(), testing::ElementsAre(testing::StartsWith("open: https://c.example/")));

  view_->SetLocation(0, 40);
  view_->SetScaleRatio(150);
  box->SetViewRect(view_, 10, 20, 100, 50);
  // At 150 percent, x is 10 * 1.5 = 15 and y is 40 + 20 * 1.5 = 70. The size 100 x 50 grows to 150
  // x 75, and the location itself is not scaled.
  EXPECT_EQ(box->DisplayRect, Rect(15, 70, 150, 75));
}

TEST_F(WebBoxTest, AFailedLoadStaysFailedAndItsCallbackMayDropTheBox) {
  Ref<WebBox> box = WebBox::Create(nullptr, WebBox::Package);
  box->LoadUrl("file:///etc/passwd");
  box->OnLoaded("late");
  EXPECT_EQ(box->LoadingState, LoadingStates::Failure);

  // Runs while LoadUrl is still on the stack, so LoadUrl has to cope with a box that is disposed
  // under it.
  box->OnLoadFailure = [&](const std::string&) { box->Dispose(), box = nullptr; };
  box->LoadUrl("file:///etc/passwd");
  EXPECT_FALSE(box);
}

TEST_F(WebBoxTest, TheBackKeyGoesThroughAFullScreenViewBeforeTheForms) {
  const auto usual = std::exchange(WebView::createPackageView, [] { return std::make_unique<SlowWebView>(); });
  const Ref<WebBox> box = WebBox::Create(nullptr, WebBox::Package);
  // The factory is global, so it is put back as soon as the box has its view.
  WebView::createPackageView = usual;
  box->InvisibleLoading = true;
  box->LoadUrl("https://a.example/");
  EXPECT_FALSE(box->Visible());
  box->OnLoaded(box->Url);
  EXPECT_TRUE(box->Visible());

  int formsBackKeys = 0;
  form_->onBackKey = [&] { ++formsBackKeys; };
  Manager().ProcessBackKey();
  EXPECT_EQ(formsBackKeys, 1);
  box->Fullscreen = true;
  // The first key goes back one page and leaves the box open; the second finds no history and
  // closes it. After that the forms get the key again.
  for (const bool closed : {false, true}) {
    Manager().ProcessBackKey();
    EXPECT_EQ(box->IsDispose(), closed);
  }
  Manager().ProcessBackKey();
  EXPECT_EQ(formsBackKeys, 2);
}
