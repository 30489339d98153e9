#pragma once

#include "tools/pack/PackFile.h"

namespace pack {

/// What language packs need beside the tables: the two templates, which number every text of the tables and of the
/// framework, and the file that tells how the tables are cut. framework/language/packs/ describes all three.
///
/// Players' packs name texts by these numbers, so the way they are made must never change. A text of the code is
/// numbered by a hash of its Japanese source; a text of a master table by the table's place in the list, its row and
/// its field. A field counts as a text when its English differs from its Japanese.
PackEntries MakeLanguageTemplates(const PackEntries& tables);

}  // namespace pack
