#pragma once

#include <cstdint>
#include <functional>
#include <memory>

#include "base/Ref.h"

class Graphics;
class Image;

/// Our logo at the start of PC builds. No game runs meanwhile.
class SplashScreen {
 public:
  /// Draws at 60 frames a second from here on; what was set before returns with the end.
  static std::unique_ptr<SplashScreen> Start();
  SplashScreen(const SplashScreen&) = delete;
  SplashScreen& operator=(const SplashScreen&) = delete;
  ~SplashScreen();

  /// It lasts 3 seconds from the first time.
  void Draw();
  bool IsDisposed() const { return disposed_; }

  static std::function<void()> OnFinishedMethod;

 private:
  SplashScreen();
  void Dispose();
  static void DrawPicture(Graphics& g, const Ref<Image>& image);
  static void DrawLogo(Graphics& g, const Ref<Image>& image, int time);

  std::int64_t beginTime_ = 0;  // of the first drawing
  int frameRateBefore_, vsyncBefore_;
  bool disposed_ = false;
};
