#pragma once

#include <memory>
#include <string>
#include <string_view>

/// A text as it is shown. Nothing is copied for one that is translated already or was translated in the last frames.
class ShownText {
 public:
  /// Without `translates` it is `text` itself, which has to outlive it.
  explicit ShownText(std::string_view text, bool translates = true);
  ShownText(const ShownText&) = delete;
  ShownText& operator=(const ShownText&) = delete;

  operator std::string_view() const { return shown_; }

 private:
  std::shared_ptr<const std::string> cached_;
  std::string translated_;
  std::string_view shown_;
};
