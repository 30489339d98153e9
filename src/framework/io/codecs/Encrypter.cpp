#include "framework/io/codecs/Encrypter.h"

#include <algorithm>
#include <cstring>
#include <mutex>
#include <optional>
#include <utility>
#include <vector>

#include "framework/io/codecs/Keys.h"

namespace {

struct State {
  std::mutex mutex;
  Bytes key = Keys::Get("record-default");
  std::optional<Bytes> stored;
  std::vector<Bytes> pushed;
};

State& Shared() {
  static State state;
  return state;
}

/// As many keys in a row as make whole words.
std::vector<std::uint64_t> RepeatInWords(std::span<const std::uint8_t> key) {
  std::vector<std::uint64_t> words(key.size());
  auto* target = reinterpret_cast<std::uint8_t*>(words.data());
  for (std::size_t i = 0; i < sizeof(std::uint64_t); ++i) std::memcpy(target + i * key.size(), key.data(), key.size());
  return words;
}

}  // namespace

void Encrypter::Encode(std::span<std::uint8_t> data) { DecodePart(data, 0); }

void Encrypter::DecodePart(std::span<std::uint8_t> data, std::size_t position) {
  std::unique_lock lock(Shared().mutex);
  Bytes key = Shared().key;
  lock.unlock();
  if (!key.empty()) std::ranges::rotate(key, key.begin() + static_cast<std::ptrdiff_t>(position % key.size()));
  Encode(data, key);
}

void Encrypter::Encode(std::span<std::uint8_t> data, std::span<const std::uint8_t> key) {
  if (data.empty()) return;
  if (key.empty()) throw IndexOutOfRangeException("a scrambler key without bytes");
  const std::vector<std::uint64_t> words = RepeatInWords(key);
  std::size_t position = 0, next = 0;
  for (; position + sizeof(std::uint64_t) <= data.size(); position += sizeof(std::uint64_t)) {
    std::uint64_t word;
    std::memcpy(&word, data.data() + position, sizeof(word));
    word ^= words[next];
    std::memcpy(data.data() + position, &word, sizeof(word));
    if (++next == words.size()) next = 0;
  }
  for (; position < data.size(); ++position) data[position] ^= key[position % key.size()];
}

void Encrypter::SetEncryptionKey(Bytes key) {
  std::lock_guard lock(Shared().mutex);
  Shared().key = std::move(key);
  Shared().pushed.clear();
}

void Encrypter::PushEncryptionKey(Bytes key) {
  std::lock_guard lock(Shared().mutex);
  Shared().pushed.push_back(std::exchange(Shared().key, std::move(key)));
}

void Encrypter::PopEncryptionKey() {
  std::lock_guard lock(Shared().mutex);
  if (Shared().pushed.empty()) return;
  Shared().key = std::move(Shared().pushed.back());
  Shared().pushed.pop_back();
}

void Encrypter::BackupKey() {
  std::lock_guard lock(Shared().mutex);
  Shared().stored = Shared().key;
}

void Encrypter::RestoreKey() {
  std::lock_guard lock(Shared().mutex);
  if (Shared().stored) Shared().key = *Shared().stored;
}

Encrypter::KeyScope::KeyScope() {
  std::lock_guard lock(Shared().mutex);
  key_ = Shared().key;
  pushed_ = Shared().pushed;
}

Encrypter::KeyScope::KeyScope(Bytes key) : KeyScope() { SetEncryptionKey(std::move(key)); }

Encrypter::KeyScope::~KeyScope() {
  std::lock_guard lock(Shared().mutex);
  Shared().key = std::move(key_);
  Shared().pushed = std::move(pushed_);
}
