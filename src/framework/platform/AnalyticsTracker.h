#pragma once

#include <array>
#include <atomic>
#include <cstdint>
#include <mutex>
#include <string>
#include <string_view>
#include <vector>

/// Sends recorded page views to the analytics service. Only the queue stored in the preferences is sent, the oldest
/// first, and kept until that has worked.
class AnalyticsTracker {
 public:
  enum class HitType { PageView, ScreenView, Event, Transaction, Item, Social, Exception, Timing };
  static constexpr std::array<std::string_view, 8> HIT_TYPES = {"pageview", "screenview", "event",     "transaction",
                                                                "item",     "social",     "exception", "timing"};
  /// The framework's own tracking id.
  static constexpr const char* FRAMEWORK_ID = "nuvra-framework";

  static AnalyticsTracker& GetInstance();

  /// At start, once: reads what is left and sends it.
  void Setup();
  /// Goes on sending, on a thread of its own, until all is sent or one fails.
  void DispatchPageView();
  /// Nothing is recorded in this version: the queue gets no new entries.
  void TrackPageView(bool /*packageName*/, const std::string& /*id*/, const std::vector<std::string>& /*path*/) {}
  /// Stores the queue; waits for the UI thread. Nothing before Setup.
  void Save();

  // Parts of a hit's address
  /// Percent-encodes all but the unreserved characters of RFC 3986.
  static std::string Encode(std::string_view url);
  /// A new random UUID.
  static std::string MakeClientId();
  /// The package name's last part.
  static std::string GetApplicationName();

 private:
  struct AnalyticsData {
    std::string Url;  // asked for as it stands
    int Retry = 0;    // sends that failed
    std::int64_t Date = 0;
  };

  void Load(const std::string& text);
  void TrackFirstStart();
  void Send();
  /// The new state of the oldest one is kept; sent: it goes.
  void FinishFirst(bool sent);
  bool IsEmpty();

  bool isSetup_ = false;
  std::atomic<bool> sending_ = false;
  std::mutex lock_;
  std::vector<AnalyticsData> analyticsBuffer_;
};
