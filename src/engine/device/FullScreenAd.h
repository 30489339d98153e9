#pragma once

namespace engine {

/// An advert that takes the whole screen. It begins to load when it is made.
class FullScreenAd {
 public:
  virtual ~FullScreenAd() = default;

  /// 0 loading, 1 loaded, 2 on the screen, 3 closed, 10 failed.
  virtual int GetState() = 0;
  virtual void Show() = 0;
};

}  // namespace engine
