#pragma once

#include "game/data/tables/BaseData.h"

/// The lines of one speaker in a scripted talk.
class TalkData : public BaseData {
 public:
  static constexpr int TYPE_OPERATOR = 0, TYPE_PRESIDENT = 1, TYPE_MORBAS = 2, TYPE_HELPER = 3, TYPE_RIRADIVA = 4,
                       TYPE_ZOLTAKUN = 5, TYPE_PLATFORM1 = 6, TYPE_PLATFORM2 = 7, TYPE_PLATFORM3 = 8,
                       TYPE_PLATFORM4 = 9, TYPE_PLATFORM5 = 10, TYPE_PLATFORM6 = 11, TYPE_PLATFORM7 = 12,
                       TYPE_PLATFORM8 = 13, TYPE_PLATFORM9 = 14, TYPE_PLATFORM10 = 15, TYPE_PLATFORM11 = 16,
                       TYPE_STAFF = 17, TYPE_NUVRAKUN = 18;
  static constexpr int TALK_DEFAULT = -99;
  /// By speaker; empty where the talk screen finds the name itself.
  static inline const Array<std::string> CHARA_NAME_LIST = [] {
    Array<std::string> names(TYPE_NUVRAKUN + 1);
    names[TYPE_OPERATOR] = "dorod";
    names[TYPE_MORBAS] = "zuモルバス";
    names[TYPE_RIRADIVA] = "dazaz";
    names[TYPE_ZOLTAKUN] = "ゾルタくん";
    names[TYPE_NUVRAKUN] = "ヌブラくん";
    return names;
  }();

  void Load(StringArrayStream& columns) override;

  int charIndex_ = 0;  // the speaker: TYPE_*
  Array<std::string> strDat_;
};
