#pragma once

#include "framework/io/storage/Storage.h"

/// The device's own store as a place for files. Each game sees its own entries only.
class PreferenceStorage : public Storage {
 public:
  Array<std::string> GetFiles() override;

 protected:
  std::optional<Bytes> ReadFile(const std::string& name) override;
  void WriteFile(const std::string& name, std::span<const std::uint8_t> data) override;
  bool FileExists(const std::string& name) override;
  void DeleteFile(const std::string& name) override;
  std::int64_t FileSize(const std::string& name) override;
};
