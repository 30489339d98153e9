#pragma once

#include <cstdint>
#include <optional>
#include <string>

/// A zone is its distance from UTC. Daylight saving never counts.
class JTimeZone {
 public:
  /// Asks the device for the zone's offset. Throws ArgumentException for an empty id.
  explicit JTimeZone(std::string id);
  /// The device's zone.
  static JTimeZone GetDefault();
  /// None when it can't be made.
  static std::optional<JTimeZone> GetTimeZone(const std::string& id);

  const std::string& GetID() const { return id_; }
  const std::string& ToString() const { return id_; }
  /// Milliseconds, positive east of Greenwich.
  std::int64_t UtcOffset() const { return utcOffset_; }

 private:
  std::string id_;
  std::int64_t utcOffset_;
};
