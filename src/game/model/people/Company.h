#pragma once

#include <array>
#include <cstdint>
#include <string>

#include "base/Array.h"
#include "base/Ref.h"

class CompanyData;
class FriendGameData;
class SaveReader;
class SaveWriter;

/// A company to tie up with, from the table or a friend's. Each level of friendliness brings fans.
class Company {
 public:
  static constexpr int TYPE_GAME_DATA = 0, TYPE_FRIEND = 1;
  static constexpr int FRIENDLY_NONE = -1, FRIENDLY_MIN = 0, FRIENDLY_MAX = 3;

  /// For Deserialize.
  Company() = default;
  /// `id` is the row's id or the friend id.
  Company(int type, int id);

  int GetTypeA() const { return type_; }
  int GetId() const { return id_; }
  int GetRank() const { return rank_; }
  const std::string& GetName() const { return name_; }
  CompanyData* GetCompanyData() const { return companyData_; }
  Ref<FriendGameData> GetFriendGameData() const { return friendGameData_; }
  bool IsDisplay() const;

  int GetFriendly() const { return friendly_; }
  bool IsContracted() const { return friendly_ >= FRIENDLY_MIN; }
  bool IsFriendlyMax() const { return friendly_ >= FRIENDLY_MAX; }
  void PlusFriendly();
  // What the next level takes: stamina, and waiting staff as {staff id, count}
  int GetCost() const;
  Array<Array<int>> GetRequireStaffs() const;
  bool CheckRequireStaffs() const;

  std::int64_t GetFansNum() const { return GetFansNum(friendly_); }
  std::int64_t GetFansNum(int friendly) const;
  /// The fans that the present level brought.
  std::int64_t GetPlusFansNum() const;

  void Serialize(SaveWriter& out) const;
  void Deserialize(SaveReader& in);
  /// Completes a friend's company once the friend's data is there.
  void DeserializeFinal(const Ref<FriendGameData>& friendGameData);

  int type_ = TYPE_GAME_DATA, id_ = 0;
  std::string name_;
  int rank_ = 0;
  int friendly_ = FRIENDLY_NONE;
  int platformId_ = 0;
  CompanyData* companyData_ = nullptr;
  Ref<FriendGameData> friendGameData_;
};
