#pragma once

#include "game/data/tables/BaseData.h"

/// A download milestone. The rows ascend by downloads.
class DownloadEventData : public BaseData {
 public:
  void Load(StringArrayStream& columns) override;

  std::int64_t downloads = 0;
  std::string text_;
  int iconU_ = 0, iconV_ = 0;
  std::string shareText_;
};
