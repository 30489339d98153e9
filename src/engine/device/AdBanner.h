#pragma once

namespace engine {

/// An advert at the edge of the screen, there as long as the object lives.
class AdBanner {
 public:
  virtual ~AdBanner() = default;

  /// Begins to ask for adverts.
  virtual void Start() = 0;
  virtual bool IsStart() = 0;
  /// There is one to show.
  virtual bool IsLoad() = 0;
  virtual int GetAdHeight() = 0;  // in pixels of the screen
};

}  // namespace engine
