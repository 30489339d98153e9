#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "tools/pack/Animation.h"

namespace pack {

/// A picture that is put together from pieces of the pictures of another set, in reading order.
struct Collection {
  Place place;
  std::string set;
  Range images;
  Size size;
  Point from;
};

struct Picture {
  Place place;
  std::vector<std::string> constants;
  Size size;                        // design units
  std::optional<Size> englishSize;  // of a twin that differs
  std::optional<Size> pixels;
  std::optional<Collection> collection;
};

/// A picture that the program asks for by its file name.
struct NamedPicture {
  Place place;
  Size size;
  std::optional<Size> pixels;
  bool isLoose = false;  // lies beside the pack
};

struct Clip {
  Place place;
  std::vector<std::string> constants;
  std::string name;
};

/// One set.txt: assets/README.md explains it.
struct SetDescription {
  static SetDescription Parse(const std::string& file, const std::string& text);

  /// Sizes in the one or the other language.
  ImageSizes Sizes(bool isEnglish) const;

  std::string file;
  std::vector<std::string> packs;  // names to be packed under; none: the folder's
  bool isBuiltIn = false;
  bool isFolder = false;
  std::map<int, Picture> pictures;
  std::map<int, Animation> animations, englishAnimations;
  std::map<int, Clip> clips;
  std::map<std::string, NamedPicture> namedPictures;
};

}  // namespace pack
