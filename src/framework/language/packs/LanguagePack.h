#pragma once

#include <map>
#include <string>
#include <vector>

#include "base/Array.h"
#include "framework/language/packs/LangPackTemplate.h"

/// A loaded language pack: the texts of the English template with their translations. PackRows.h describes the format.
class LanguagePack {
 public:
  static constexpr int AUTO_SCALE = -1;

  /// How a text file is cut into the lines and segments that the template counts.
  struct LangPackFormat {
    std::string lineSeparator, segmentSeparator;
    /// Its reader counts the segments, so a translation must fill exactly those of its source.
    bool isFixed = false;
  };
  using Formats = std::map<std::string, LangPackFormat>;

  /// From "language_pack_format.txt": lines `file,line code,segment code[,fixed]`, the codes in decimal.
  static Formats ReadFormats();

  /// Later sources win. Throws, mostly with a message for the pack's author, when one is faulty.
  LanguagePack(const std::vector<Bytes>& sources, Formats formats);
  LanguagePack(const LanguagePack&) = delete;
  LanguagePack& operator=(const LanguagePack&) = delete;

  const std::string& Code() const { return code_; }
  const std::string& Title() const { return title_; }
  /// Of the fonts, in percent.
  int Scale() const { return scale_; }
  const LangPackTemplate& Records() const { return records_; }
  /// Where packaged files have their variants for this language, best first.
  std::vector<std::string> Folders() const;

  /// A text file with the translations in their places; any other file as it is. Throws FormatException when the
  /// template names a place that the file doesn't have.
  Bytes Convert(const std::string& file, Bytes data) const;

 private:
  /// The translated records of a line by their first segment.
  using LineRecords = std::multimap<int, const LangPackRecord*>;

  void Read(const std::string& text);
  /// False for a key that is no header's.
  bool ReadHeader(const std::string& key, const std::string& value);
  void CheckFits(const LangPackRecord& record) const;
  static std::string ConvertLine(const std::string& line, const LineRecords& records, const std::string& separator);

  const Formats formats_;
  LangPackTemplate records_;
  std::map<std::string, std::map<int, LineRecords>> places_;  // by file and line
  std::string code_ = "en-US", title_ = "English";
  int scale_ = AUTO_SCALE;
};
