#pragma once

#include <string>

#include "framework/language/packs/LangPackTemplate.h"

namespace lang {

/// A translated line with the position tags of the record's source, which translators may leave out.
std::string CompleteLine(const LangPackRecord& record, std::string line);

/// Replaces the references and formulas in all translations by what they stand for. A reference to a missing record or
/// in a circle stays as it is written. Throws FormatException for a formula that can't be worked out.
void ResolveReferences(LangPackTemplate& records);

}  // namespace lang
