#pragma once

#include "game/data/tables/BaseData.h"
#include "game/data/tables/ExSecureNumber.h"

/// A mail that the game itself sends: a fan letter, a notice or an install bonus. Its name is the sender's.
class MailData : public BaseData {
 public:
  static constexpr int TYPE_FAN_LETTER = 1, TYPE_NOTICE = 2, TYPE_INSTALL = 3;
  static constexpr int PRESENT_MONEY = 0, PRESENT_COIN = 1, PRESENT_ITEM = 2, PRESENT_IDEA = 3, PRESENT_CHARA = 4;
  static constexpr int TERM_RANK = 0, TERM_GAMES_NUM = 1, TERM_FAMS_NUM = 2, TERM_DAY_OF_WEEK = 3, TERM_DATE = 4,
                       TERM_GENRE = 5, TERM_REVIEW = 6, TERM_LOGIN_COUNT = 7, TERM_DOWNLOADS = 8;
  static constexpr int FLAG_A = 1, FLAG_B = 2;

  void Load(StringArrayStream& columns) override;
  void NewGame() override;
  void Serialize(SaveWriter& out) const override;
  void Deserialize(SaveReader& in) override;

  /// An empty script holds.
  static bool CheckTerm(const Array<Array<int>>& script);
  /// Whether it may be sent now.
  bool CheckTerm() const;
  void AddSendCount();
  int GetSendCount() const { return sentCount_; }

  bool IsNonePresent() const { return present_.empty(); }
  /// Whether the present can be taken now.
  bool CheckPresent() const;
  void RecievePresent();
  std::string GetPresentName() const;
  /// Whether the present was last taken in this month of the year.
  bool CheckMonth() const;
  /// Whether the present's value is today's day of the month.
  bool CheckDate() const;

  bool IsAppliInstalled() const { return true; }
  bool IsInstallBonusDay() const { return CheckTerm(termScript_); }
  /// True from its receipt until the same day of the next month begins.
  bool IsGottenInstallBonus() const;

  int type_ = 0;
  int charaImg_ = 0;
  std::string subject_, text_;
  Array<Array<int>> present_;  // [PRESENT_*, value]; only the first counts
  int count_ = 0;              // how often it may be sent; -1 without limit
  Array<Array<int>> termScript_;
  int installAppli_ = 0;

  int sentCount_ = 0, presentGetCount_ = 0;
  ExLong presentGetTime_;  // ms of the game clock; 0 never
};
