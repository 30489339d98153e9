#pragma once

#include <string>

#include "base/Ref.h"
#include "framework/graphics/GraphicsGuards.h"

class ResourceManager;

/// What the screens of store and service have in common.
class StoreScreens {
 public:
  /// From a packaged file such as "billing.dat".
  static Ref<ResourceManager> LoadSet(const std::string& file);
  /// The same unless `set` is there. After a failure, which is logged, it stays null.
  static void LoadSetOnce(Ref<ResourceManager>& set, const std::string& file);
  /// Puts the 240 x 240 area of a window into the middle of the view, below the top bar.
  static AbsoluteOriginGuard CentreWindow(Graphics& g);
  /// None to three, one more every four frames.
  static std::string WaitingDots(int frame) { return std::string(static_cast<std::size_t>(frame / 4 % 4), '.'); }
};
