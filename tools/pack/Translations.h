#pragma once

#include <string>
#include <vector>

#include "tools/pack/PackFile.h"

namespace pack {

/// What players read for the texts of the code: files named japanese.tsv make "text.txt" of the Japanese folder,
/// softkeys.tsv "softkey.txt" of the English one, and all others its "text.txt". Each has a line
/// `source TAB translation` for each text. The mistake tells all faulty lines.
PackEntries JoinTranslations(const std::vector<std::string>& files);

}  // namespace pack
