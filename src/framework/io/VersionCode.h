#pragma once

#include <vector>

#include "framework/io/InputStream.h"
#include "framework/io/OutputStream.h"

class VersionInputStream;

/// The version of a kind of data: the newest one that this program knows and, while stored data are read, theirs. In
/// front of the data it lies as an int32.
class VersionCode {
 public:
  explicit VersionCode(int version) : Latest(version) {}

  int Latest;
  int Version() const { return queue_.empty() ? Latest : queue_.back(); }
  operator int() const { return Version(); }
  VersionCode& Push(int version);
  /// Nothing when none was pushed.
  void Pop();

  /// A stream that begins with the version.
  ByteArrayOutputStream OpenWrite() const;
  /// Until the stream is gone, the version is that of its data. Throws for data of a newer program.
  VersionInputStream OpenRead(Bytes data);

 private:
  std::vector<int> queue_;
};

/// What VersionCode::OpenRead gives. The code must outlive it.
class VersionInputStream : public ByteArrayInputStream {
 public:
  VersionInputStream(VersionCode& version, Bytes data);
  ~VersionInputStream() override { version_.Pop(); }

 private:
  VersionCode& version_;
};
