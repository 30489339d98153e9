#pragma once

#include <array>
#include <string>
#include <string_view>

#include "framework/io/masked/SecureInt.h"

class SaveReader;
class SaveWriter;

/// One segment of the company's fans: a gender within an age band at home, or within an area overseas.
class Fan {
 public:
  static constexpr int GENDER_MALE = 0, GENDER_FEMALE = 1;
  static constexpr std::array<std::string_view, 2> GENDER_STRS{"男", "女"};
  static constexpr int AGE_10 = 0, AGE_20 = 1, AGE_30 = 2, AGE_40 = 3;
  static constexpr std::array<int, 4> AGES{10, 20, 30, 40};
  static constexpr int LV_MAX = 10, FRIENDS_NUM_MAX = 999;

  Fan() = default;
  Fan(int age, int areaDataId, int gender, bool find)
      : age_(age), areaDataId_(areaDataId), gender_(gender), lv_(1), find_(find) {}

  bool IsFind() const { return find_; }
  bool IsOverseas() const { return areaDataId_ != -1; }
  std::string GetName() const;

  int GetLv() const { return lv_; }
  int GetMaxLv() const;
  bool IsLvMax() const { return lv_ >= GetMaxLv(); }
  void LvUp();

  int GetFansNum() const;
  /// The fans that the next level brings.
  int GetPlusFansByLv() const;
  void PlusFansNum(int num);
  void PlusFansNum() { PlusFansNum(GetPlusFansByLv()); }
  int GetFriendsNum() const { return IsOverseas() ? lv_ : friendsNum_; }
  void AddFriend();

  void Serialize(SaveWriter& out) const;
  void Deserialize(SaveReader& in);

  int age_ = 0;         // -1 overseas
  int areaDataId_ = 0;  // -1 at home
  int gender_ = 0;
  int lv_ = 0;
  SecureInt fansNum_;
  int friendsNum_ = 0;
  bool find_ = true;  // the player knows the segment
};
