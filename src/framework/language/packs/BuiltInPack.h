#pragma once

#include <map>
#include <string>

namespace lang {

/// Translations of the framework's texts that are built into the program, by their Japanese or English source. They lie
/// in an archive with "ja.csv", "en.csv" and a file for each further language code; lines `index,text` with the same
/// index belong together. Empty when the program has none for the code.
std::map<std::string, std::string> GetBuiltInLanguagePack(const std::string& code, bool japanese);

}  // namespace lang
