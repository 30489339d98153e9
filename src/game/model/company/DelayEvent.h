#pragma once

#include <string>
#include <utility>

class SaveReader;
class SaveWriter;

/// A scripted event of the game or the president that has started: where its script stands and how long it waits.
class DelayEvent {
 public:
  static constexpr int CHAR_TYPE_NONE = -99;

  DelayEvent() = default;
  explicit DelayEvent(int eventID) : eventID_(eventID) {}
  DelayEvent(int eventID, int charType, int charIndex, std::string repParam, int value = 0)
      : eventID_(eventID), charType_(charType), charIndex_(charIndex), repParam_(std::move(repParam)), value_(value) {}

  void Serialize(SaveWriter& out) const;
  void Deserialize(SaveReader& in);

  int eventID_ = 0;
  int exeLine_ = 0;     // the next command
  bool active_ = true;  // until the script has ended
  int delayFrame_ = 0;
  int charType_ = CHAR_TYPE_NONE;
  int charIndex_ = 0;     // unique id of the member who speaks; negative: any
  std::string repParam_;  // fills the placeholder of the event's messages
  int value_ = 0;         // for the event's screen; not saved
};
