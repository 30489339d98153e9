/*
 * Keeps a stack of versions, so that code reading stored data can ask for theirs: a
 * VersionInputStream pushes the version it finds and pops it on Dispose.
 */
#include "framework/io/VersionCode.h"

#include "framework/io/streams/StreamUtil.h"

VersionCode& VersionCode::Push(int version) {
  queue_.push_back(version);
  return *this;
}

void VersionCode::Pop() {
  if (!queue_.empty()) queue_.pop_back();
}

VersionOutputStream::VersionOutputStream(const VersionCode& version) { StreamUtil::WriteInt(*this, version); }

VersionInputStream::VersionInputStream(VersionCode& version, Bytes data)
    : ByteArrayInputStream(std::move(data)), version_(&version) {
  const int stored = StreamUtil::ReadInt(*this);
  if (stored > version.Latest) {
    throw Exception(
        "書き込まれているバージョンが新しすぎるため読み込めません。アップデートが必要です。データバージョン[" +
        std::to_string(stored) + "] > アプリバージョン[" + std::to_string(version.Latest) + "]");
  }
  // Comes after the check, so refused data push nothing.
  version.Push(stored);
}

void VersionInputStream::Dispose() {
  // Emptied first, so that Dispose and the destructor together pop only once.
  if (version_) std::exchange(version_, nullptr)->Pop();
}
