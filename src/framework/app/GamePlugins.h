#pragma once

#include <map>
#include <string>
#include <vector>

#include "framework/io/masked/SecureByteArray.h"

/// What the first game of a process offers to the games that it hosts.
class IRootPlugin {
 public:
  virtual ~IRootPlugin() = default;
  virtual int GetCoin() = 0;
  virtual bool CheckCoin(int count) = 0;
  /// True when they were paid.
  virtual bool UseCoin(int count) = 0;
};

/// What a game tells the one that hosts it, without running.
class IContainerPlugin {
 public:
  using PlayData = std::map<std::string, std::string>;

  virtual ~IContainerPlugin() = default;
  virtual PlayData GetGamePlayData(const std::vector<std::string>& arguments) = 0;
  /// Of its records.
  virtual SecureByteArray GetEncryptionKey() = 0;
};
