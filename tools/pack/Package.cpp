/*
 * Finds the packages among the folders of the assets and writes their numbers as C++ constants.
 * ReadAll gives each folder to a PackageReader of its own, which gathers sets, texts and the mark
 * for tables, and adds what it looked at to the caller's list. MakeConstants needs just a finished
 * Package: it sends the names of all its parts through one ConstantTable, so that within a package
 * a name can't stand for two numbers.
 */
#include "tools/pack/Package.h"

#include <algorithm>
#include <filesystem>

#include "tools/pack/Tables.h"
#include "tools/pack/TextFile.h"

namespace pack {

namespace {

std::vector<std::string> Names(const std::string& folder) {
  std::vector<std::string> names;
  for (const auto& entry : std::filesystem::directory_iterator(folder)) names.push_back(entry.path().filename());
  // Keeps the order of packages and parts independent of the file system.
  std::ranges::sort(names);
  return names;
}

bool IsText(const std::string& name) {
  // These two end in ".txt" as well, but they describe the package and don't go into it.
  if (name == "set.txt" || name == TABLE_LIST) return false;
  return name.ends_with(".txt") || name.ends_with(".csv") || name.ends_with(".inf");
}

// Good for a single Read, which moves the package out.
class PackageReader {
 public:
  PackageReader(const std::string& folder, std::vector<std::string>& files) : files_(files) {
    package_.folder = folder;
    package_.name = folder.substr(folder.rfind('/') + 1);
    // The folder itself is a source too: adding or removing a file changes its time, which makes
    // the build run again.
    files_.push_back(folder);
  }

  Package Read() {
    // The package's own set comes before those of sub-folders, because IsBuiltIn and IsFolder ask
    // the first part.
    ReadPart("", package_.folder);
    for (const std::string& name : Names(package_.folder)) {
      const std::string path = package_.folder + "/" + name;
      // The name of a sub-folder becomes that of its list; without a set.txt it adds no part.
      if (std::filesystem::is_directory(path)) ReadPart(name, path);
      if (IsText(name)) AddText(name, path);
      if (name == TABLE_LIST) package_.hasTables = true;
    }
    return std::move(package_);
  }

 private:
  void ReadPart(const std::string& list, const std::string& folder) {
    const std::string file = folder + "/set.txt";
    if (!std::filesystem::exists(file)) return;
    files_.insert(files_.end(), {folder, file});
    package_.parts.push_back({list, folder, SetDescription::Parse(file, ReadText(file))});
  }

  void AddText(const std::string& name, const std::string& path) {
    const bool isLower = std::ranges::none_of(name, [](char c) { return c >= 'A' && c <= 'Z'; });
    if (!isLower) throw Mistake({path}, "the name must be in lower case");
    files_.push_back(path);
    package_.texts.push_back(name);
  }

  Package package_;
  std::vector<std::string>& files_;
};

/// Collects names and refuses one that means two numbers.
class ConstantTable {
 public:
  void Add(const Place& place, const std::vector<std::string>& names, int number) {
    for (const std::string& name : names) {
      // An existing entry stays as it is, so a name that comes again with the same number is
      // accepted and written once.
      const auto [known, isNew] = numbers_.emplace(name, number);
      if (!isNew && known->second != number) throw Mistake(place, name + " is also " + std::to_string(known->second));
      if (isNew) order_.push_back(name);
    }
  }

  template <class T>
  void AddAll(const std::map<int, T>& things) {
    for (const auto& [number, thing] : things) Add(thing.place, thing.constants, number);
  }

  // `indent` is whatever precedes "constexpr", the keywords "inline" or "static" included.
  std::string Text(const std::string& indent) const {
    std::string text;
    // Goes by the order in which names were added; the map would sort them by name.
    for (const std::string& name : order_) {
      text += indent + "constexpr int " + name + " = " + std::to_string(numbers_.at(name)) + ";\n";
    }
    return text;
  }

 private:
  std::map<std::string, int> numbers_;
  std::vector<std::string> order_;
};

}  // namespace

std::vector<Package> Package::ReadAll(const std::string& assets, std::vector<std::string>& files) {
  std::vector<Package> packages;
  files.push_back(assets);
  for (const std::string& name : Names(assets)) {
    const std::string folder = assets + "/" + name;
    if (std::filesystem::is_directory(folder)) packages.push_back(PackageReader(folder, files).Read());
  }
  return packages;
}

std::string ConstantsName(const std::string& package) {
  std::string name = "Res";
  bool isStart = true;
  // In "avatar_body" the underscore is dropped and makes the next letter a capital, which gives
  // "ResAvatarBody".
  for (const char c : package) {
    if (c != '_') name += isStart ? static_cast<char>(std::toupper(c)) : c;
    isStart = c == '_';
  }
  return name;
}

std::string MakeConstants(const Package& package) {
  ConstantTable table;
  for (const Package::Part& part : package.parts) {
    table.AddAll(part.set.pictures);
    table.AddAll(part.set.animations);
    table.AddAll(part.set.clips);
    if (!part.set.clips.empty()) {
      // The map is sorted, so its last entry has the highest number: clips up to 11 give an end of
      // 12. Parts with clips must agree on it, or the table refuses the name.
      const auto& [last, clip] = *part.set.clips.rbegin();
      table.Add(clip.place, {"RESSOUND_END"}, last + 1);
    }
  }
  const std::string start = "#pragma once\n\n// Made by tools/pack from " + package.name + "/set.txt.\n";
  if (!package.IsBuiltIn()) return start + table.Text("inline ");
  // The struct lets two built-in packages use the same name for different numbers.
  return start + "struct " + ConstantsName(package.name) + " {\n" + table.Text("  static ") + "};\n";
}

}  // namespace pack
