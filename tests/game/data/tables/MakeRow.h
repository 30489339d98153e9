#pragma once

#include <memory>
#include <string>

#include "game/data/SaveContext.h"
#include "game/data/tables/StringArrayStream.h"

/// A row as a new game finds it, from a line with blanks in place of tabs.
template <class Row>
std::unique_ptr<Row> MakeRow(const std::string& line) {
  auto row = std::make_unique<Row>();
  StringArrayStream columns(line, " ");
  row->Load(columns);
  if (!columns.AtEnd()) throw FormatException("unread columns in " + line);
  row->NewGame();
  return row;
}

/// What a row or a table writes into a save.
template <class Saved>
Bytes BytesOf(const Saved& saved) {
  SaveWriter out;
  saved.Serialize(out);
  return out.TakeBytes();
}
