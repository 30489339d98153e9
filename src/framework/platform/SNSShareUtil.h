#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

/// Lets the player post a message with another program. UI thread only.
class SNSShareUtil {
 public:
  using OnCaptureCompleted = std::function<void()>;

  /// The text is translated, and "<br>" breaks its lines.
  static void ShareText(const std::string& text, const std::optional<std::string>& url = {});
  /// Returns at once. With a picture the chooser opens when that file is there.
  static void Share(const std::string& text, const std::string& url, const std::optional<std::string>& imagePath);

  /// Discontinued: shares nothing, and calls `method` two seconds later on the UI thread.
  static void ShareScreenshot(const std::string& text, const std::optional<std::string>& url,
                              OnCaptureCompleted method);
  /// Shares a picture of the screen. `method` is called on the UI thread when that was taken.
  static void ShareScreenshot2(const std::string& text, const std::optional<std::string>& url,
                               OnCaptureCompleted method);
  /// For FormManagerBase::Capture: one picture in the size of the screen.
  static std::vector<std::string> GetCaptureTables();
};
