#pragma once

#include <string>
#include <vector>

namespace pack {

/// The text of a source, which must be UTF-8 without a mark at its front and with plain line ends.
std::string ReadText(const std::string& path);
std::vector<std::string> SplitLines(const std::string& text);
std::vector<std::string> SplitCells(const std::string& line);

}  // namespace pack
