#pragma once

#include <map>
#include <string>
#include <vector>

#include "tools/pack/SetDescription.h"

namespace pack {

/// A folder of assets/ that becomes one pack: a set with its set.txt, several numbered ones in sub-folders, or tables
/// with their tables.txt. Texts in the folder go with them as they are.
struct Package {
  struct Part {
    std::string list;    // "7" of the lists img7.inf and seb7.inf; usually empty
    std::string folder;  // of the sources
    SetDescription set;
  };

  /// All packages; `files` tells every file and folder that was looked at.
  static std::vector<Package> ReadAll(const std::string& assets, std::vector<std::string>& files);

  bool IsBuiltIn() const { return !parts.empty() && parts[0].set.isBuiltIn; }
  bool IsFolder() const { return !parts.empty() && parts[0].set.isFolder; }

  std::string name, folder;
  std::vector<Part> parts;
  std::vector<std::string> texts;  // file names
  bool hasTables = false;
};

/// Constants for the numbers of a package, as a C++ header.
std::string MakeConstants(const Package& package);
/// "ResAvatarBody" of "avatar_body".
std::string ConstantsName(const std::string& package);

}  // namespace pack
