#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "base/Array.h"

namespace engine {

/// The packaged data, read only, from any thread. Names have "/" and may leave out their extension.
class PackagedData {
 public:
  static std::optional<Bytes> Load(const std::string& name);
  static bool Exists(const std::string& name);
  /// The full path, for reading it in parts.
  static std::optional<std::string> Path(const std::string& name);
  /// The folder that holds them, "Data" beside the program unless it is set.
  static std::string Folder();
  static void SetFolder(const std::string& folder);

  /// Bytes that are built into the program, by name.
  static std::optional<std::span<const std::uint8_t>> BuiltIn(std::string_view name);
  /// Called by generated code: the bytes must live as long as the program.
  static void AddBuiltIn(std::string_view name, std::span<const std::uint8_t> content);
};

}  // namespace engine
