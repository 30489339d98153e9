#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/Array.h"

// A language pack is a text in UTF-8 without blank lines. Each row is a key and a value; the quotes may be left out.
//
//     "@title","Français"
//     "@language","fr-FR"
//     "@scale","auto"                      of the fonts; or a percentage such as 90%
//     "@appli","99 - Do not change"
//     "@version","2.51 - Do not change"
//     "@author","name"
//     "#00012","the translation of text 12 of the template, with ""quotes"" doubled"
//     ,"its next line"
//     "#00013","=#00012"                   the same translation
//     "#00014","=MID(#00012,1,-1)&'3'"     that one less its last character, then a 3

namespace lang {

struct PackRow {
  /// Of a row that begins a record.
  std::optional<int> Id() const;
  /// As it is written.
  std::string Text() const;

  std::string key, value;  // without their outer quotes
};

/// The text has no carriage returns. Throws FormatException when it ends in something that is no row.
std::vector<PackRow> ReadPackRows(std::string_view text);
/// The lines of each record as they are written, by id.
std::map<int, Array<std::string>> ReadLangPackRecords(std::string_view text);
/// "#00012"
std::string RecordKey(int id);
/// The rows of a record, each behind a line feed.
std::string RecordText(int id, const Array<std::string>& lines);
/// The value of "@language" without what can't be part of a code.
std::string CleanCode(std::string value);
/// The first run of these characters; empty without one.
std::string_view FirstRunOf(std::string_view text, std::string_view characters);

}  // namespace lang
