#pragma once

#include <map>
#include <optional>
#include <string>

#include "framework/language/packs/LangPackTemplate.h"

class JarInflater;

/// Leaves a translator less to do: repeated texts and numbered names become formulas of their first occurrence, and
/// what other products in the folders of "language.dat" have translated for this device's language is taken over.
class PackOptimizer {
 public:
  struct Result {
    std::string original, copy;
    /// The language that the other products' file names end in.
    std::optional<std::string> fileFooter;
  };

  /// With `separate`, what was taken over goes into the copy. Throws when the pack has no record.
  static Result OptimizeLanguagePack(const std::string& pack, const std::string& templateText, bool separate);

 private:
  struct Entry {
    Array<std::string> lines;  // as they are written
    const LangPackRecord* source = nullptr;
    const Entry* base = nullptr;  // the lines are a formula of this one
    bool isTakenOver = false;
  };

  PackOptimizer(const std::string& pack, const std::string& templateText);
  void WriteFormulas();
  void TakeOverFromProducts();
  void TakeOver(const JarInflater& archive, const std::string& file);
  void TakeOverHeader(const std::string& pack);
  Result Write(bool separate) const;

  const LangPackTemplate template_;
  std::string header_;
  std::map<int, Entry> entries_;
  std::optional<std::string> fileFooter_;
  int totalLength_ = 0, savedLength_ = 0;
};
