#pragma once

#include <functional>
#include <optional>
#include <string_view>
#include <utility>

#include "framework/runtime/geometry/RectF.h"

/// Lets tests see the texts that reach the screen. A marked-up text is reported once, not piece by piece, but each copy
/// of an outline or shadow is reported. What was drawn into a picture is reported, in pieces, when that is shown.
class TextWatcher {
 public:
  /// Rectangles are in pixels of the screen, sizes in design units.
  struct Text {
    std::string_view text;  // translated, without tags, whole even while it is being revealed; valid during the call
    RectF rect;
    RectF clip;
    std::optional<RectF> box;  // a side without a bound is that of `rect`
    int wantedSize = 0;
    int size = 0;  // smaller when the text had to shrink into its box
  };

  /// Null in the product. Called on the UI thread.
  static inline std::function<void(const Text&)> listener_;

  static bool IsWatching() { return listener_ && !isPaused_; }

  /// While it lives nothing is reported.
  class [[nodiscard]] Pause {
   public:
    Pause() : before_(std::exchange(isPaused_, true)) {}
    ~Pause() { isPaused_ = before_; }
    Pause(const Pause&) = delete;
    Pause& operator=(const Pause&) = delete;

   private:
    bool before_;
  };

 private:
  static inline bool isPaused_ = false;
};
