#pragma once

#include <map>
#include <string>
#include <vector>

#include "base/Array.h"
#include "tools/pack/Picture.h"

namespace pack {

/// Rendered pictures. They are kept in a folder under the digest of their source, so that each is rendered once only.
class PictureCache {
 public:
  struct Order {
    Drawing drawing;
    Size size, pixels;
  };

  explicit PictureCache(std::string folder);

  /// Asks for a picture and returns the name under which Get has it after MakeAll.
  std::string Add(Order order);
  /// Renders what isn't there yet, on all cores.
  void MakeAll();
  const Bytes& Get(const std::string& digest) const { return pictures_.at(digest); }
  /// Keeps a picture that was made in another way, or finds it again.
  template <class Make>
  const Bytes& GetOrMake(const std::string& digest, Make make);

 private:
  std::string Path(const std::string& digest) const { return folder_ + "/" + digest + ".png"; }
  bool Load(const std::string& digest, Bytes& picture) const;
  void Save(const std::string& digest, const Bytes& picture) const;
  void RemoveOld() const;

  std::string folder_;
  std::map<std::string, Order> orders_;
  std::map<std::string, Bytes> pictures_;
};

template <class Make>
const Bytes& PictureCache::GetOrMake(const std::string& digest, Make make) {
  Bytes& picture = pictures_[digest];
  if (picture.empty() && !Load(digest, picture)) {
    picture = make();
    Save(digest, picture);
  }
  return picture;
}

}  // namespace pack
