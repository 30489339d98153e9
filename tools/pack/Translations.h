#pragma once

#include <string>
#include <vector>

#include "tools/pack/PackFile.h"

namespace pack {

/// The English for the texts of the code, in the English folder: files named softkeys.tsv make "softkey.txt", all
/// others "text.txt". Both have a line `source TAB translation` for each text. The mistake tells all faulty lines.
PackEntries JoinTranslations(const std::vector<std::string>& files);

}  // namespace pack
