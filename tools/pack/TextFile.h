#pragma once

#include <string>
#include <vector>

#include "base/Array.h"
#include "tools/pack/Mistake.h"

namespace pack {

/// The text of a source, which must be UTF-8 without a mark at its front and with plain line ends.
std::string ReadText(const std::string& path);
std::vector<std::string> SplitLines(const std::string& text);
std::vector<std::string> SplitCells(const std::string& line);
std::string Join(const std::vector<std::string>& pieces, const std::string& separator);
Bytes ToBytes(const std::string& text);

struct SourceRow {
  Place place;
  std::vector<std::string> cells;
};

/// The rows of a tab-separated source, without empty lines and those that begin with "//".
std::vector<SourceRow> ReadRows(const std::string& path);

}  // namespace pack
