#pragma once

#include <map>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "base/Array.h"
#include "tools/pack/Drawings.h"
#include "tools/pack/PackFile.h"
#include "tools/pack/Package.h"
#include "tools/pack/PictureCache.h"

namespace pack {

/// Turns packages into the files that the program reads.
class Packer {
 public:
  /// Pixels for each design unit, each way.
  static constexpr int DENSITY = 4;

  /// `files` tells every source that was read. `translations` are the files with the English for the texts of the
  /// code; they are packed with the tables.
  Packer(const std::vector<Package>& packages, PictureCache& pictures, std::vector<std::string>& files,
         const std::vector<std::string>& translations = {});

  /// Files of the data folder by path; archives are scrambled.
  std::map<std::string, Bytes> MakeData();
  /// Packs that are built into the program, by name.
  std::map<std::string, Bytes> MakeBuiltIn();

 private:
  /// A picture that is there once all are rendered.
  struct OrderedPicture {
    const Package* package;
    std::string entry;
    std::string digest;                      // in the cache
    const Collection* collection = nullptr;  // it is put together from others
    Size pixels;
    bool isLoose = false;
  };

  static void CheckAllListed(const Package::Part& part, const Drawings& drawings);
  void OrderPictures(const Package& package, const Package::Part& part, const Drawings& drawings);
  /// Without a drawing it is a box with the label.
  void Order(OrderedPicture picture, const Drawing* drawing, const std::string& label, Size size,
             std::optional<Size> pixels);
  const Bytes& Render(const OrderedPicture& picture);
  const std::string& FindPiece(const Collection& collection, int image) const;
  Pixels Collect(const OrderedPicture& picture) const;

  Bytes MakePack(const Package& package);
  PackEntries MakeEntries(const Package& package);
  static void AddLists(const Package::Part& part, PackEntries& entries);
  static void AddAnimations(const Package::Part& part, PackEntries& entries);
  static void AddClips(const Package& package, std::map<std::string, Bytes>& data);

  const std::vector<Package>& packages_;
  PictureCache& pictures_;
  std::vector<OrderedPicture> ordered_;
  std::map<std::pair<std::string, int>, std::string> digests_;  // of numbered pictures, by package
  std::map<std::string, PackEntries> tables_;                   // by package
};

}  // namespace pack
