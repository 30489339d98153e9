#pragma once

#include "base/Array.h"
#include "base/Ref.h"
#include "framework/service/LineupData.h"

/// The list of adverts as it is packaged and downloaded: a compressed text with a line for each game. A line has the
/// product id and then an entry for each language, with tabs between them.
class LineupList {
 public:
  using Entries = Array<Ref<LineupData>>;

  /// Throws when it is malformed. Entries whose product id or file name could do harm are left out.
  explicit LineupList(const Bytes& compressed);
  /// Those with a weight in this game: of `language`, or else of the nearest language before it that has some.
  Entries Choose(int language) const;

  /// For runs in the editor: copies the list and its missing banners into the project's sources, when those are there.
  void CopyToProject(const Bytes& compressed, const Bytes& updateTime) const;

 private:
  void ReadRow(const std::string& row);

  Array<Entries> byLanguage_;
};
