/*
 * Builds a zone from its id with the offset that JavaPlugin reports, and lets only plausible
 * offsets through.
 */
#include "framework/runtime/time/JTimeZone.h"

#include "base/Exceptions.h"
#include "framework/runtime/JavaPlugin.h"

JTimeZone::JTimeZone(std::string id) : id_(std::move(id)) {
  if (id_.empty()) throw ArgumentException("time zone without a name");
  utcOffset_ = JavaPlugin::GetUtcOffset(id_);
  constexpr int MINUTE = 60'000, LIMIT = 14 * 60 * MINUTE;
  // Whole minutes up to 14 hours either way pass, such as 32,400,000 ms for 9 hours.
  if (utcOffset_ % MINUTE != 0 || utcOffset_ < -LIMIT || utcOffset_ > LIMIT) {
    throw ArgumentException("time zone " + id_ + " is " + std::to_string(utcOffset_) + " ms from UTC");
  }
}

JTimeZone JTimeZone::GetDefault() { return JTimeZone(JavaPlugin::GetDefaultTimeZone()); }

std::optional<JTimeZone> JTimeZone::GetTimeZone(const std::string& id) {
  try {
    return JTimeZone(id);
  } catch (const std::exception&) {
    // Failures inside JavaPlugin that are standard exceptions end here too.
    return std::nullopt;
  }
}
