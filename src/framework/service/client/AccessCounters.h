#pragma once

#include <mutex>
#include <string>

#include "base/Array.h"
#include "framework/service/ServiceRecords.h"

/// A list of counters that the service hasn't heard of yet, in the order of their first count. From any thread.
class AccessCounters {
 public:
  /// The state record counts them in one signed byte. Further names are not counted.
  static constexpr int MOST_NAMES = 127;

  void Add(const std::string& name, std::int64_t up);
  Array<AccessCount> Get() const;
  /// Gives the list that was there.
  Array<AccessCount> Exchange(Array<AccessCount> counters);
  /// Counters that could not be sent go in front again, and what was counted meanwhile is added to them.
  void PutBack(Array<AccessCount> unsent);

 private:
  void AddLocked(const AccessCount& count);

  mutable std::mutex lock_;
  Array<AccessCount> counters_;
};
