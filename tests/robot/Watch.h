#pragma once

#include <map>
#include <mutex>
#include <set>
#include <string>
#include <vector>

#include "framework/graphics/text/TextWatcher.h"

class Throwable;

/// What the robot sees of a life: the texts on the screen and the failures that the program logs. One at a time.
class Watch {
 public:
  struct ShownText {
    std::string text;
    RectF rect;  // in pixels of the screen
  };

  explicit Watch(bool english);
  ~Watch();
  Watch(const Watch&) = delete;
  Watch& operator=(const Watch&) = delete;

  /// Before a frame that draws; `screen` names the top form in the report.
  void BeginFrame(std::string screen);
  /// Of the last frame that drew, lowest form first. The copies that make an outline count once; what is scrolled out
  /// of sight doesn't count.
  const std::vector<ShownText>& Texts() const { return texts_; }

  /// From now on failures that contain this text are the test's own doing.
  void ExpectFailure(std::string part);
  /// The unexpected ones since the last call.
  std::vector<std::string> TakeFailures();

  // Lines of "screen: text"
  const std::set<std::string>& Untranslated() const { return untranslated_; }
  const std::set<std::string>& Overflows() const { return overflows_; }

 private:
  void OnText(const TextWatcher::Text& text);
  void NoteOverflow(const std::string& line);
  static void OnFailure(const Throwable& failure);

  static inline Watch* current_ = nullptr;

  const bool english_;
  std::string screen_;
  std::vector<ShownText> texts_;
  std::set<std::string> untranslated_, overflows_;
  std::map<std::string, int> overflowing_, lastOverflowing_;  // for how many frames, in this one and the last

  std::mutex failuresMutex_;
  std::vector<std::string> expected_, failures_;
};
