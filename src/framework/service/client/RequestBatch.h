#pragma once

#include <atomic>
#include <functional>
#include <mutex>
#include <optional>
#include <string>
#include <vector>

#include "base/Array.h"
#include "base/Regex.h"

/// Records the usual requests of a period, such as a start, in the preferences. The next period sends them all in one
/// request and answers each equal request from that, once. From any thread.
class RequestBatch {
 public:
  static constexpr const char* PREF_RECORD = "BATCH_CONNECTION";
  /// Posts a body and gives an answer for each request in it.
  using Sender = std::function<std::vector<Bytes>(const Bytes& body)>;

  static RequestBatch& Get();

  /// A pattern is a regular expression for readable addresses. With an odd number and a tab in front it is sticky: its
  /// requests stay recorded through a period that makes none. After a failure batching is off.
  void Start(const Array<std::string>& morePatterns, const Sender& send);
  /// Records the request. Gives the whole answer that is held for it, if any.
  std::optional<Bytes> Offer(const std::string& url, const std::optional<Bytes>& send);
  void End();

 private:
  struct Pattern {
    explicit Pattern(const std::string& entry);
    bool Matches(const std::string& readableUrl) const { return expression.Finds(readableUrl); }

    Regex expression;
    bool isSticky = false;
  };

  struct ConnectCommand {
    bool Equals(const std::string& url, const std::optional<Bytes>& send) const { return url == url_ && send == send_; }

    std::string url_, decodeUrl_;
    std::optional<Bytes> send_, result_;
  };
  using Commands = Array<ConnectCommand>;

  static Commands ReadRecord();
  static void WriteRecord(const Commands& commands);
  static void FetchAnswers(Commands& commands, const Sender& send);
  void Record(const std::string& url, const std::optional<Bytes>& send);
  void KeepStickyRequests();

  std::atomic<bool> isOn_ = false;
  std::mutex lock_;
  Array<Pattern> patterns_;
  Commands lastPeriod_, thisPeriod_;
  std::string seen_;  // for the log: a line for each request, and whether it was recorded
};
