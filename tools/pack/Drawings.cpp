/*
 * Loads the drawings of one folder into a map keyed by number or name and by twin. The constructor
 * goes through the folder in sorted order: a plain drawing goes straight to Add, while a template
 * goes through AddTemplate, which fills its text once for each table row and then calls Add too.
 * Add is thus the one place where keys are made and duplicates refused, and Find asks by the same
 * keys.
 */
#include "tools/pack/Drawings.h"

#include <algorithm>
#include <filesystem>

#include "tools/pack/TextFile.h"

namespace pack {

namespace {

using Row = std::map<std::string, std::string>;

bool IsDigit(char c) { return c >= '0' && c <= '9'; }
bool IsLetter(char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z'); }

/// "12" of "012-name", else the whole name.
std::string NumberOrName(const std::string& stem) {
  // Without a dash `find` gives npos, which the minimum turns into the whole length, so "012" is
  // read like "012-name".
  const std::size_t end = std::min(stem.find('-'), stem.size());
  // The test for 0 keeps "-name" a name, since all_of holds for an empty stretch.
  if (end == 0 || !std::all_of(stem.begin(), stem.begin() + static_cast<std::ptrdiff_t>(end), IsDigit)) return stem;
  // "012-name" has end 3 and its first other digit at 1, which leaves "12"; the bound end - 1
  // keeps the last zero of "000".
  const std::size_t first = std::min(stem.find_first_not_of('0'), end - 1);
  return stem.substr(first, end - first);
}

/// Puts the cells of a row in place of "$column".
std::string Fill(const std::string& file, const std::string& text, const Row& row) {
  std::string filled;
  std::size_t start = 0;
  // The search goes on behind the placeholder in the source text, so a "$" inside a cell is copied
  // and not filled again.
  for (std::size_t dollar; (dollar = text.find('$', start)) != std::string::npos;) {
    std::size_t end = dollar + 1;
    while (end < text.size() && (IsLetter(text[end]) || IsDigit(text[end]) || text[end] == '_')) ++end;
    const std::string column = text.substr(dollar + 1, end - dollar - 1);
    const auto cell = row.find(column);
    if (cell == row.end()) {
      const auto line = std::count(text.begin(), text.begin() + static_cast<std::ptrdiff_t>(dollar), '\n') + 1;
      throw Mistake({file, static_cast<int>(line)}, "the table has no column \"" + column + "\"");
    }
    filled.append(text, start, dollar - start).append(cell->second);
    start = end;
  }
  return filled.append(text, start);
}

}  // namespace

Drawings::Drawings(const std::string& folder, std::vector<std::string>& files) {
  std::vector<std::string> names;
  for (const auto& entry : std::filesystem::directory_iterator(folder)) names.push_back(entry.path().filename());
  // The order of a directory is unspecified; sorting makes the list of files and the duplicate
  // that gets reported the same on each run.
  std::ranges::sort(names);
  for (const std::string& name : names) {
    const std::string file = folder + "/" + name;
    if (name.ends_with(".svg.in")) {
      AddTemplate(name.substr(0, name.size() - 7), file, files);
    } else if (name.ends_with(".svg")) {
      files.push_back(file);
      Add(name.substr(0, name.size() - 4), {{file}, ReadText(file)});
    }
  }
}

void Drawings::AddTemplate(const std::string& stem, const std::string& file, std::vector<std::string>& files) {
  const std::string table = file.substr(0, file.size() - 7) + ".tsv";
  files.insert(files.end(), {file, table});
  const std::string text = ReadText(file);
  const std::vector<std::string> lines = SplitLines(ReadText(table));
  const std::vector<std::string> columns = SplitCells(lines.at(0));
  if (columns[0] != "image") throw Mistake({table, 1}, "the first column must be \"image\"");
  // Add reads the twin from the end of the stem, so the template's suffix moves to each image:
  // "map.en.svg.in" with image "12" gives "12.en".
  const std::string language = stem.ends_with(".en") || stem.ends_with(".ja") ? stem.substr(stem.size() - 3) : "";
  for (int i = 1; i < static_cast<int>(lines.size()); ++i) {
    const std::vector<std::string> cells = SplitCells(lines[i]);
    const Place place{table, i + 1};
    if (cells.size() != columns.size()) {
      throw Mistake(place, std::to_string(cells.size()) + " cells for " + std::to_string(columns.size()) + " columns");
    }
    Row row;
    for (std::size_t column = 0; column < columns.size(); ++column) row[columns[column]] = cells[column];
    Add(cells[0] + language, {place, Fill(file, text, row)});
  }
}

void Drawings::Add(const std::string& stem, Drawing drawing) {
  // A stem without a suffix counts as Japanese: "012-a" and "12-b.ja" have the same key and
  // collide.
  const bool isEnglish = stem.ends_with(".en"), isTwin = isEnglish || stem.ends_with(".ja");
  const std::string name = NumberOrName(isTwin ? stem.substr(0, stem.size() - 3) : stem);
  // Copied first, because the drawing is moved away before the message needs its place.
  const Place place = drawing.place;
  const auto [other, isNew] = drawings_.emplace(Key{name, isEnglish}, std::move(drawing));
  if (!isNew) throw Mistake(place, "picture " + name + " is also drawn in " + other->second.place.file);
}

const Drawing* Drawings::Find(const std::string& name, bool isEnglish) const {
  const auto found = drawings_.find({name, isEnglish});
  return found == drawings_.end() ? nullptr : &found->second;
}

}  // namespace pack
