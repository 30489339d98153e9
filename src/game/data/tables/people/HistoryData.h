#pragma once

#include "game/data/tables/BaseData.h"

/// A question that the president asks the player.
class HistoryData : public BaseData {
 public:
  static constexpr int FREE_ANSWER = -99;

  void Load(StringArrayStream& columns) override;

  std::string question_;
  Array<std::string> choices_;
  Array<int> talkList_;
  std::string firstWord_, endWord_, caption_;
  int profileId_ = -1;    // the profile item that the answer fills
  int maxLength_ = 0;     // of a free answer
  int ageInputTalk_ = 0;  // the event after the age is entered
};
