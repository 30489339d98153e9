#pragma once

#include "game/data/tables/BaseData.h"

/// A word or phrase for a mail to a friend, which travels as a list of their ids.
class MailWordData : public BaseData {
 public:
  /// As a mail's first word: it announces a gift and shows GIFT_SEND_MESSAGE.
  static constexpr std::int16_t GIFT_SEND_WORD = -1;
  static constexpr const char* GIFT_SEND_MESSAGE = "ギフトを送ったよ<br><br>新しい階を追加して…<br>名作を生み出してね!";

  void Load(StringArrayStream& columns) override;

  bool IsDisplay() const { return display_ == 0; }

  int group_ = 0;
  std::string word_;
  int sortId_ = 0;

 private:
  int display_ = 0;  // another number withdraws the word
};
