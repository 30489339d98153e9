#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "base/Array.h"
#include "framework/io/masked/SecureString.h"

// Records in the lists of the service client.

/// How often something happened that the service hasn't heard of yet.
struct AccessCount {
  /// "boot+3", "hits-2"
  std::string ToString() const { return name_ + (value_ < 0 ? "" : "+") + std::to_string(value_); }

  std::string name_;
  std::int64_t value_ = 0;
};

/// A request that is tried until it gets through or is too old.
struct ConnectTask {
  SecureString url_;
  std::optional<Bytes> send_;
  std::int64_t time_ = 0;            // when it was queued: ms since 1970 UTC
  int count_ = 0;                    // attempts so far
  int dayMax_ = -1, countMax_ = -1;  // 100 at most; -1: no limit
};

/// One step of the client's start.
struct StartProcess {
  std::string Name;
  int Weight = 1;  // its share of the progress
  int TaskIndex = 0, TaskCount = 1;
};

/// Coins were gained, or lost when `change` is negative.
struct CoinChange {
  std::int64_t time = 0;  // ms since 1970 UTC
  std::int64_t change = 0;
};

/// One piece of a save on its way to our support.
struct SpTask {
  Bytes Data;
  std::string File;  // "info" or "save"
  int Position = 0;
};

/// Another of our games.
struct GameAppli {
  bool IsReleaseAndroid() const { return AndDate != -1; }
  bool IsReleaseIOS() const { return IOSDate != -1; }

  int Pid = 0;
  std::string Language;  // "ja", "en"; empty: for all
  std::string Name;
  std::string AndPkg;
  int AndPrice = 0, AndDate = -1;
  std::string IOSPkg, IOSId;
  int IOSPrice = 0, IOSDate = -1;
};
