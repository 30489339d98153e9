#pragma once

#include <map>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "tools/pack/Mistake.h"

namespace pack {

/// An SVG picture as text, placeholders filled.
struct Drawing {
  Place place;
  std::string svg;
};

/// The drawings of a set's folder: "012-name.svg" is image 12, "name.svg" a picture that is asked for by name, and
/// "name.svg.in" with "name.tsv" one picture for each row of the table. ".ja.svg" and ".en.svg" are twins.
class Drawings {
 public:
  using Key = std::pair<std::string, bool>;  // number or name, and whether it is the English twin

  /// Reads the folder; `files` tells every file that was read.
  Drawings(const std::string& folder, std::vector<std::string>& files);

  /// Null when it isn't drawn yet.
  const Drawing* Find(const std::string& name, bool isEnglish) const;
  const std::map<Key, Drawing>& All() const { return drawings_; }

 private:
  void Add(const std::string& stem, Drawing drawing);
  void AddTemplate(const std::string& stem, const std::string& file, std::vector<std::string>& files);

  std::map<Key, Drawing> drawings_;
};

}  // namespace pack
