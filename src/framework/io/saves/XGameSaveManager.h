/*
 * Answers each save request as an empty store would: writes and deletions do nothing, reads find
 * no data, Exists is false and a size is -1. Callers can therefore take their ordinary path for a
 * save that isn't there.
 */
#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string_view>

#include "base/Array.h"

/// The saves of consoles.
class XGameSaveManager {
 public:
  static constexpr std::string_view DEFAULT_BLOB_NAME = "data";

  static void Initialize() {}
  static void OnResume() { Initialize(); }
  static void OnSuspend() {}
  static void CloseGameSaveHandles() {}
  static void CheckUpdateProviderHandle() {}

  using Name = std::string_view;
  static void Write(Name /*container*/, std::span<const std::uint8_t> /*data*/) {}
  static void Write(Name /*container*/, Name /*blob*/, std::span<const std::uint8_t> /*data*/) {}
  static std::optional<Bytes> Read(Name /*container*/, Name /*blob*/ = DEFAULT_BLOB_NAME) { return std::nullopt; }
  static bool Exists(Name /*container*/, Name /*blob*/ = DEFAULT_BLOB_NAME) { return false; }
  static std::int64_t GetSize(Name /*container*/, Name /*blob*/ = DEFAULT_BLOB_NAME) { return -1; }
  static void Delete(Name /*container*/, Name /*blob*/ = DEFAULT_BLOB_NAME) {}
  // No list at all, which a caller can tell from a list without files.
  static std::optional<Array<std::string>> GetFiles() { return std::nullopt; }
};
