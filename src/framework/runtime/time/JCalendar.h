#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "base/Ref.h"
#include "framework/runtime/time/JDate.h"
#include "framework/runtime/time/JTimeZone.h"

/// A date as a zone's calendar shows it. The date may be shared: changes through the calendar change it, and a copy of
/// a calendar looks at the same date.
class JCalendar {
 public:
  // Fields
  static constexpr int YEAR = 1, MONTH = 2, DATE = 5, DAY_OF_MONTH = 5, DAY_OF_YEAR = 6, DAY_OF_WEEK = 7, AM_PM = 9,
                       HOUR = 10, HOUR_OF_DAY = 11, MINUTE = 12, SECOND = 13, MILLISECOND = 14;
  static constexpr int AM = 0, PM = 1;
  static constexpr int SUNDAY = 1, MONDAY = 2, TUESDAY = 3, WEDNESDAY = 4, THURSDAY = 5, FRIDAY = 6, SATURDAY = 7;
  static constexpr int JANUARY = 0, FEBRUARY = 1, MARCH = 2, APRIL = 3, MAY = 4, JUNE = 5, JULY = 6, AUGUST = 7,
                       SEPTEMBER = 8, OCTOBER = 9, NOVEMBER = 10, DECEMBER = 11;

  /// Now, in the device's zone or another.
  JCalendar() : JCalendar(JTimeZone::GetDefault()) {}
  explicit JCalendar(JTimeZone zone) : timezone_(std::move(zone)) {}
  static JCalendar GetInstance() { return JCalendar(); }
  static JCalendar GetInstance(JTimeZone zone) { return JCalendar(std::move(zone)); }

  /// Throws NotSupportedException for a number that is no field.
  int Get(int field) const;
  /// Moves the date by the difference to the field's present value, so values beyond its range roll over. A day that
  /// the new month doesn't have becomes its last.
  void Set(int field, int value) { Move(field, std::int64_t{value} - Get(field)); }
  void Set(int year, int month, int date);
  void Set(int year, int month, int date, int hourOfDay, int minute);
  void Set(int year, int month, int date, int hourOfDay, int minute, int second);
  void Add(int field, int value) { Move(field, value); }
  /// Back to the first day of the year 1.
  void Clear();

  std::int64_t GetTimeInMillis() const { return date_->GetTime(); }
  void SetTimeInMillis(std::int64_t millis) { date_->SetTime(millis); }
  /// A copy of the date.
  JDate GetTime() const { return *date_; }
  /// Keeps the date itself.
  void SetTime(Ref<JDate> date) { date_ = std::move(date); }
  const JTimeZone& GetTimeZone() const { return timezone_; }
  void SetTimeZone(JTimeZone zone) { timezone_ = std::move(zone); }

  bool After(const JCalendar& when) const { return GetTimeInMillis() > when.GetTimeInMillis(); }
  bool Before(const JCalendar& when) const { return GetTimeInMillis() < when.GetTimeInMillis(); }
  bool operator==(const JCalendar& other) const { return GetTimeInMillis() == other.GetTimeInMillis(); }

  /// Fills tokens such as "[YYYY]/[MM]/[DD] [HH]:[mm]:[ss]"; the table in the source names them all.
  std::string GetString(std::string_view format) const;

 private:
  void Move(int field, std::int64_t difference);
  /// The instant moved by the zone's offset: its UTC fields are what the zone's clocks show.
  JDate::DateTime WallTime() const;

  Ref<JDate> date_ = New<JDate>();
  JTimeZone timezone_;
};
