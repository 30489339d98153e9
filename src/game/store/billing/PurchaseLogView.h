#pragma once

#include <string>
#include <string_view>
#include <utility>

/// Shows developers the owned products or the log of purchases.
class PurchaseLogView {
 public:
  explicit PurchaseLogView(std::string title) : title_(std::move(title)) {}

  /// `num` entries are in `text`, where "<br>" breaks lines.
  void SetLog(int num, std::string_view text, bool log);
  /// Returns when the view has closed. The log is emptied when that was chosen there.
  void Show() const;

 private:
  std::string title_, text_;
  int num_ = 0;
  bool log_ = false;
};
