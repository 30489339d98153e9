/*
 * Makes a fresh directory in the system's temporary one and deletes it with all its content in the
 * destructor; a copy would delete the same folder twice.
 */
#pragma once

#include <cstdlib>
#include <filesystem>
#include <string>

/// A folder of a test's own, gone at its end.
class TestFolder {
 public:
  TestFolder() {
    // mkdtemp writes the final name over the X's, so it needs a string it may change.
    std::string pattern = (std::filesystem::temp_directory_path() / "test-XXXXXX").string();
    path_ = mkdtemp(pattern.data());
  }
  ~TestFolder() { std::filesystem::remove_all(path_); }
  TestFolder(const TestFolder&) = delete;
  TestFolder& operator=(const TestFolder&) = delete;

  std::string operator/(const std::string& name) const { return path_ + "/" + name; }
  const std::string& Path() const { return path_; }

 private:
  std::string path_;
};
