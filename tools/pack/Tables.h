#pragma once

#include <string>
#include <vector>

#include "tools/pack/PackFile.h"

namespace pack {

/// The file that makes a folder one of tables: it lists them with their columns.
inline const std::string TABLE_LIST = "tables.txt";

/// The tables of a folder as the program reads them: "NAME.txt" in Japanese, a twin in the English folder where that
/// differs, and "scr.inf", which lists them. A table is a line for each row, with a tab between its fields. `files`
/// tells every source that was read.
PackEntries MakeTables(const std::string& folder, std::vector<std::string>& files);

}  // namespace pack
