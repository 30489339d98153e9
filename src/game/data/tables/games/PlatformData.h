#pragma once

#include "framework/io/masked/SecureInt.h"
#include "game/data/tables/BaseData.h"

/// A platform on which titles are released; one row is the company's own.
class PlatformData : public BaseData {
 public:
  static constexpr int FLAG_MY_COMPANY = 2, FLAG_INITIAL = 8;
  static constexpr int AGE_GROUP_10 = 0, AGE_GROUP_20 = 1, AGE_GROUP_30 = 2, AGE_GROUP_40 = 3, AGE_GROUP_OVERSEAS = 4,
                       AGE_GROUP_END = 5;
  static constexpr int AGE_GROUP_GENDER_MALE = 0, AGE_GROUP_GENDER_FEMALE = 1, AGE_GROUP_GENDER_END = 2;
  static constexpr int TERM_TYPE_NONE = -1, TERM_TYPE_BEST_PROCEEDS = 0, TERM_TYPE_BEST_REVIEW = 1,
                       TERM_TYPE_BEST_WEEKLY_RANK = 2, TERM_TYPE_COMPANY_RANK = 3;
  static constexpr int INTIMACY_MAX = 100;
  static constexpr int ICON_WIDTH = 50, ICON_HEIGHT = 50;
  // By term type.
  static inline const Array<std::string> TERM_NAMES{"1作の売上", "レビュー", "週間ﾗﾝｸ", "会社ﾗﾝｸ"};
  static inline const Array<std::string> TERM_VALUE_STRS{"<0>以上", "<0>点以上", "<0>位以上", "<0>以上"};

  void Load(StringArrayStream& columns) override;
  void NewGame() override;
  void Serialize(SaveWriter& out) const override;
  void Deserialize(SaveReader& in) override;

  /// Finds a platform that is known from the start.
  void Init();
  /// The date of the first find stays.
  void Find();
  void Unfind() { find_ = false; }
  bool IsFind() const { return find_; }

  void Contract();
  bool IsContracted() const { return intimacy_ >= 0; }
  /// Also makes a contract.
  void PlusIntimacy(int value);
  // These two only under contract.
  void PlusIntimacyByQuality(int quality);
  void MinusIntimacy();

  /// The own platform has the name that the player gave it.
  std::string GetName() const;
  const std::string& GetOriginalName() const { return name_; }
  int GetCost() const { return cost_; }
  int GetPlanningCost() const;
  std::int64_t GetPlanningTimeMillis() const;
  std::int64_t GetDevelopCost(int developPolicy) const;
  /// By age group and gender.
  const Array<Array<int>>& GetAgeRatio() const;

  std::int64_t GetUsersNum() const;
  int GetCompaniesNum() const;
  std::int64_t GetCompaniesUserNum() const;
  std::int64_t GetUsersNumBoostPerHour() const;
  /// What it has gained since it was found.
  std::int64_t GetIncreasedPerHourUsersNum() const;

  // What a contract asks for.
  bool CheckTerm(int index) const;
  bool CheckTerms() const;
  int GetTermsNum() const;
  const Array<int>& GetTerm(int index) const { return terms_[index]; }
  std::string GetTermValueStr(int index) const;

  // Centred on x, y; `scale` in percent. The icon is the logo on its plate.
  void DrawIcon(Graphics& g, int x, int y) const { DrawScaledIcon(g, x, y, 100); }
  void DrawIconBg(Graphics& g, int x, int y) const { DrawScaledIconBg(g, x, y, 100); }
  void DrawScaledIcon(Graphics& g, int x, int y, int scale) const;
  void DrawScaledIconBg(Graphics& g, int x, int y, int scale) const;
  void DrawScaledLogo(Graphics& g, int x, int y, int scale) const;

  SecureLong membersNum_;
  int cost_ = 0;
  std::string explain_;
  int iconU_ = 0, iconV_ = 0;
  int hardwareRank_ = 0;  // the highest hardware id
  Array<Array<int>> ageGroups_;
  int usersNumBoostPerHour_ = 0;
  int managerChara_ = 0;                     // a staff row
  int termQuality_ = 0;                      // earns the larger gain of intimacy
  int event_ = 0, dl_up_rate_ = 0;           // its promotion of a title
  Array<Array<int>> terms_;                  // [TERM_TYPE_*, value]
  std::int64_t planningTime_ = 0;            // minutes
  Array<Array<std::int64_t>> developCosts_;  // for each policy: at intimacy 0 and 100

  int intimacy_ = -1;          // -1: no contract
  std::int64_t findDate_ = 0;  // ms of the game clock
  int lastHardwareId_ = 0;
  bool new_ = true;
  bool deleteNew_ = false;  // not saved

 private:
  bool IsOwn() const { return Check(FLAG_MY_COMPANY); }

  bool find_ = false;
};
