#pragma once

#include <optional>
#include <string>
#include <vector>

#include "framework/io/streams/InputStream.h"
#include "framework/io/streams/OutputStream.h"

class VersionCode;

/// Begins with the version that its code has at that moment.
class VersionOutputStream : public ByteArrayOutputStream {
 public:
  explicit VersionOutputStream(const VersionCode& version);
};

/// Until it is disposed or gone, its code has the version of its data. The code must outlive it.
class VersionInputStream : public ByteArrayInputStream {
 public:
  /// Throws for data of a newer program.
  VersionInputStream(VersionCode& version, Bytes data);
  ~VersionInputStream() override { VersionInputStream::Dispose(); }
  void Dispose() override;

 private:
  VersionCode* version_;
};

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

  VersionOutputStream OpenWrite() const { return VersionOutputStream(*this); }
  VersionInputStream OpenRead(Bytes data) { return VersionInputStream(*this, std::move(data)); }
  /// A file of a pack; none when the pack doesn't have it.
  template <class Jar>
  std::optional<VersionInputStream> OpenRead(const Jar& jar, const std::string& file);

 private:
  std::vector<int> queue_;
};

template <class Jar>
std::optional<VersionInputStream> VersionCode::OpenRead(const Jar& jar, const std::string& file) {
  if (!jar.Exist(file)) return std::nullopt;
  const auto data = jar.GetData(file);
  if (!data) throw ArgumentNullException(file + " can't be read");
  return std::optional<VersionInputStream>(std::in_place, *this, Bytes(data->begin(), data->end()));
}
