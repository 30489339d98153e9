#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <vector>

/// The values that another program hands over with an intent, by key.
class Bundle {
 public:
  Bundle() = default;
  /// Keys and values in turn, separated by blanks, "," or "=": a = 1, b = "x \"y\"". A key without a value is dropped.
  explicit Bundle(std::string_view text);

  bool IsEmpty() const { return data_.empty(); }
  bool ContainsKey(const std::string& key) const { return data_.contains(key); }
  std::vector<std::string> Keys() const;

  // These throw when the key is missing or its value is no such number.
  const std::string& GetString(const std::string& key) const;
  int GetInt(const std::string& key) const;
  std::int64_t GetLong(const std::string& key) const;
  float GetFloat(const std::string& key) const;
  // These give the default then.
  std::string GetString(const std::string& key, const std::string& defaultValue) const;
  int GetInt(const std::string& key, int defaultValue) const;
  std::int64_t GetLong(const std::string& key, std::int64_t defaultValue) const;
  float GetFloat(const std::string& key, float defaultValue) const;

 private:
  std::map<std::string, std::string> data_;
};
