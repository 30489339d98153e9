#pragma once

#include <optional>
#include <string>

#include "base/Array.h"

void LogMissingKey(const std::string& book, int id, const std::string& reason);

/// Records that the platform's game service knows by key, one for each line of a table; an id is a line's index.
template <class Record>
class KeyedBook {
 public:
  /// The log knows the book by `name`.
  explicit KeyedBook(const char* name) : name_(name) {}

  /// A bad line throws and changes nothing.
  void Load(const Array<std::string>& lines) {
    Array<Record> loaded;
    for (const std::string& line : lines) loaded.emplace_back().Load(line);
    records = std::move(loaded);
  }

  /// Null, with a line in the log, when there is no such record.
  Record* Find(int id) {
    if (!records) {
      LogRefusal(id, "Not Set Data");
    } else if (id < 0 || id >= records->Length()) {
      LogRefusal(id, "Array Over(" + std::to_string(id) + "/" + std::to_string(records->Length()) + ")");
    } else {
      return &(*records)[id];
    }
    return nullptr;
  }

  void LogRefusal(int id, const std::string& reason) const { LogMissingKey(name_, id, reason); }

  std::optional<Array<Record>> records;  // none before Load

 private:
  const std::string name_;
};
