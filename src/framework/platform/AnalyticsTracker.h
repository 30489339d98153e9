#pragma once

#include <atomic>
#include <cstdint>
#include <mutex>
#include <string>
#include <vector>

/// Sends recorded page views to the analytics service. Only the queue stored in the preferences is sent, the oldest
/// first, and kept until that has worked.
class AnalyticsTracker {
 public:
  static AnalyticsTracker& GetInstance();

  /// At start, once: reads what is left and sends it.
  void Setup();
  /// Goes on sending, on a thread of its own, until all is sent or one fails.
  void DispatchPageView();

 private:
  struct AnalyticsData {
    std::string Url;  // asked for as it stands
    int Retry = 0;    // sends that failed
    std::int64_t Date = 0;
  };

  void Load(const std::string& text);
  void Send();
  /// The new state of the oldest one is kept; sent: it goes.
  void FinishFirst(bool sent);
  bool IsEmpty();

  bool isSetup_ = false;
  std::atomic<bool> sending_ = false;
  std::mutex lock_;
  std::vector<AnalyticsData> analyticsBuffer_;
};
