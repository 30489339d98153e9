#pragma once

#include <optional>
#include <string>
#include <vector>

#include "localservice/Call.h"

namespace localservice {

/// The table that players share, with rows by friend id and number. Those of real players are stored; those of made-up
/// ones are worked out when they are read. NuvraBaseGameData.cpp describes bodies and answers.
class SharedTable {
 public:
  static std::string Answer(Call& call);

 private:
  /// A row's key, and the columns that are written to it or asked of it.
  struct Record {
    int friendId = 0, number = 0;
    std::vector<std::pair<std::string, std::optional<std::string>>> entries;
  };

  explicit SharedTable(Call& call) : call_(call), caller_(call.Caller()) {}

  /// With the service's own columns.
  std::optional<Row> Find(int friendId, int number) const;
  std::string ListNumbers() const;

  // Modes "set", "upd" and "get"
  std::string Exchange(const Array<std::string>& modes);
  void Write(const Record& record, bool insert);
  void WriteStored(Account& owner, const Record& record);
  void WriteToPerson(const Record& record);
  std::string Read(const Record& record);

  // Modes "search" and "rank" (SharedTableLists.cpp)
  std::string Search();
  std::string Rank();
  /// The rows of these players that pass the request's terms.
  std::vector<Row> Select(const std::vector<int>& friendIds) const;
  /// A block for each column that the request names.
  std::string AskedValues(const Row& row) const;

  Call& call_;
  Account& caller_;
};

}  // namespace localservice
