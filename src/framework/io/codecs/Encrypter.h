#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "base/Array.h"

/// Scrambles records and payloads: byte i is XORed with byte i of the repeated key, so the same call reads them again.
/// This is obfuscation, not encryption. The current key is the whole program's, from any thread.
class Encrypter {
 public:
  static void Encode(std::span<std::uint8_t> data);
  static void Encode(std::span<std::uint8_t> data, std::span<const std::uint8_t> key);
  static void Decode(std::span<std::uint8_t> data) { Encode(data); }
  static void Decode(std::span<std::uint8_t> data, std::span<const std::uint8_t> key) { Encode(data, key); }
  /// Bytes that lay at `position` of what was scrambled.
  static void DecodePart(std::span<std::uint8_t> data, std::size_t position);

  /// Also forgets the pushed keys.
  static void SetEncryptionKey(Bytes key);
  static void PushEncryptionKey(Bytes key);
  /// Nothing when none was pushed.
  static void PopEncryptionKey();
  /// One slot only. Work that may nest uses KeyScope.
  static void BackupKey();
  static void RestoreKey();

  /// Whatever is done to the key until the end of the scope is undone there.
  class KeyScope {
   public:
    KeyScope();
    explicit KeyScope(Bytes key);
    ~KeyScope();
    KeyScope(const KeyScope&) = delete;
    KeyScope& operator=(const KeyScope&) = delete;

   private:
    Bytes key_;
    std::vector<Bytes> pushed_;
  };
};
