#pragma once

#include <array>
#include <string>
#include <string_view>

#include "base/Array.h"
#include "framework/runtime/containers/FastVector.h"

class Graphics;
class SaveReader;
class SaveWriter;

/// The president of the company, or of a friend's.
class Avatar {
 public:
  static constexpr int SAVEDATA_VERSION = 102;
  /// The versions of the block that brought name and platform knowledge, and the talent.
  static constexpr int VERSION_NAME = 101, VERSION_TALENT = 102;

  static constexpr int PARAM_LV = 0, PARAM_CHARISMA = 1, PARAM_INTELLIGENCE = 2, PARAM_STAMINA = 3, PARAM_ENERGY = 4,
                       PARAM_END = 5;
  static constexpr int LV_MAX = 999, ENERGY_MAX = 5;
  static constexpr std::array<int, PARAM_END> PARAM_MIN{1, 0, 0, 0, 0};
  static constexpr std::array<int, PARAM_END> PARAM_MAX{LV_MAX, 9999, 9999, 9999, ENERGY_MAX};
  /// What level-ups alone give by the last level.
  static constexpr std::array<int, PARAM_END> LV_UP_PARAM_MAX{LV_MAX, 3000, 5000, 2000, ENERGY_MAX};
  static constexpr int PLATFORM_KNOWLEDGE_DEFAULT = 0, PLATFORM_KNOWLEDGE_MAX = 999;
  /// Positions in an entry of history_.
  static constexpr int HISTORY_AGE = 0, HISTORY_ID = 1, HISTORY_ANSWER = 2, HISTORY_IS_CHOICE = 3, HISTORY_END = 4;

  static constexpr int GENDER_MALE = 0, GENDER_FEMALE = 1, GENDER_MYSTERY = 2;
  static constexpr int AGE_GROUP_BABY = 0, AGE_GROUP_CHILD = 1, AGE_GROUP_ADULT = 2;
  static constexpr int PART_CLOTHES = 0, PART_FACE = 1, PART_END = 2;
  /// For each gender. The lists of parts hold the male ones, then the female ones.
  static constexpr std::array<int, PART_END> PARTS_NUM{56, 84};
  static constexpr int BABY_BODY_INDEX = 0, BABY_HEAD_INDEX = -1;
  /// As a body index: the child of the president's gender.
  static constexpr int CHILD_BODY_INDEX = 303;

  static constexpr std::string_view NAME_DEFAULT = "???", LAST_NAME_DEFAULT = "???", FIRST_NAME_DEFAULT = "???";
  static constexpr int PROFILE_TYPE_NAME = 0, PROFILE_TYPE_GENDER = 1, PROFILE_TYPE_BIRTHDAY = 2,
                       PROFILE_TYPE_BLOOD_TYPE = 3;

  /// Talents: what a special meeting finds with this president in the chair.
  static constexpr int TYPE_FIND_STAFF = 0, TYPE_FIND_RARE_ITEM = 1, TYPE_FIND_IDEA = 2, TYPE_FIND_HELPER = 3,
                       TYPE_FIND_SKILL_ITEM = 4, TYPE_FIND_EVOLUTION_ITEM = 5, TYPE_END = 6;
  static constexpr std::array<std::string_view, TYPE_END> TYPE_NAMES{
      "求人発見ﾀｲﾌﾟ", "ﾚｱｱｲﾃﾑ発見ﾀｲﾌﾟ", "ｱｲﾃﾞｱ追加ﾀｲﾌﾟ", "助っ人発見ﾀｲﾌﾟ", "ｽｷﾙｱｲﾃﾑ発見ﾀｲﾌﾟ", "進化ｱｲﾃﾑ発見ﾀｲﾌﾟ"};

  // Avatar.cpp
  Avatar(bool isFriendsData, int saveDataVersion);
  void InitProfile();

  int GetLv() const { return params_[PARAM_LV]; }
  static int GetLvExp(int lv);
  static int GetExpLv(int exp);
  int GetExpLv() const { return GetExpLv(exp_); }
  int GetNextExpRatio() const;
  void AddExpStock(int exp);
  /// One step of the flow from the stock. True when the level rose.
  bool UpdateExp();
  /// Returns the levels gained.
  int AddExp(int exp);

  int GetParam(int type) const { return params_[type]; }
  int GetTotalParam() const;
  void AddParam(int type, int value);
  bool CheckEnergy(int value) const { return params_[PARAM_ENERGY] >= value; }
  bool UseEnergy(int value);
  int GetEnergyRatio() const;
  int GetPlatformKnowledge() const { return platformKnowledge_; }
  void AddPlatformKnowledge(int value);
  void UsePlatformKnowledge(int value) { AddPlatformKnowledge(-value); }
  int GetTypeA() const { return type_; }
  void ChangeType(int type);

  const std::string& GetFullName() const { return name_; }
  void SetName(std::string name) { name_ = std::move(name); }
  std::string GetProfileString(int type) const;
  void SetProfile(int type, int value);
  /// `choice` is the place of an answer that was chosen from the list: it follows the language, a typed one stays.
  void SetProfileString(int type, std::string text, int choice = -1);
  int GetProfileChoicesNum(int type) const;
  std::string GetTalkText(int type) const;
  void SetBirthday(int year, int month, int day);
  int GetBirthMonth() const;
  int GetBirthDayOfMonth() const;
  bool IsBirthday() const;
  /// Also stores it in age_.
  int GetAge();
  std::string GetAgeString();
  /// From baby to child to adult.
  void GrowthOneStep();
  int GetPartsStartIndex(int partType) const;
  /// HistoryData::FREE_ANSWER as the answer takes freeAnswerStr_.
  void AddHistory(int age, int historyDataId, int answerId);
  std::string GetFreeAnswerStrAt(int index) const;

  // AvatarDrawing.cpp
  void Frame();
  void ResetFrame() { sebFrame_ = 0; }
  void Draw(Graphics& g, int x, int y) { Draw(g, x, y, scale_); }
  void Draw(Graphics& g, int x, int y, int scale) { Draw(g, x, y, bodyIndex_, headIndex_, scale); }
  void Draw(Graphics& g, int x, int y, int bodyIndex, int headIndex) { Draw(g, x, y, bodyIndex, headIndex, scale_); }
  void Draw(Graphics& g, int x, int y, int bodyIndex, int headIndex, int scale);
  void DrawBody(Graphics& g, int x, int y, int bodyIndex, int scale);
  void DrawHead(Graphics& g, int x, int y, int headIndex, int scale);

  // AvatarSave.cpp
  void Serialize(SaveWriter& out) const;
  void Deserialize(SaveReader& in);

  bool isFriendsData_ = false;
  int saveDataVersion_ = SAVEDATA_VERSION;

  // Growth
  Array<int> params_{1, 0, 0, 0, ENERGY_MAX};
  int exp_ = 1000, expStock_ = 0, expendStep_ = 8192;
  int platformKnowledge_ = PLATFORM_KNOWLEDGE_DEFAULT;
  int type_ = TYPE_FIND_STAFF;

  // Profile
  std::string name_{NAME_DEFAULT}, lastName_{LAST_NAME_DEFAULT}, firstName_{FIRST_NAME_DEFAULT};
  int gender_ = -1;
  int ageGroup_ = AGE_GROUP_BABY;
  int birthday_ = -1;  // year << 16 | month << 8 | day
  int age_ = -1;
  Array<int> profiles_;  // the chosen answer of each question, or -1
  Array<std::string> profileStrings_;
  /// Oldest age first: {age, history id, answer, 1 for a choice or 0 for an index into freeAnswerStrList_}.
  FastVector<Array<int>> history_;
  std::string freeAnswerStr_;
  FastVector<std::string> freeAnswerStrList_;

  // Looks
  int headIndex_ = BABY_HEAD_INDEX, bodyIndex_ = BABY_BODY_INDEX;
  int changeHeadIndex_ = -1, changeBodyIndex_ = -1;  // worn once the schedule that buys them completes
  int headFlip_ = 0, bodyFlip_ = 0;
  int x_ = 0, y_ = 0, ofx_ = 0, ofy_ = 0, scale_ = 100;
  int sebFrame_ = 0;
};
