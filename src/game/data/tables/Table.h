#pragma once

#include <cstddef>
#include <iterator>
#include <memory>
#include <string>
#include <vector>

#include "base/Array.h"
#include "game/data/tables/BaseData.h"

/// The rows of one master table, whatever their class. A row's position is its id.
class TableBase {
 public:
  TableBase() = default;
  TableBase(const TableBase&) = delete;
  TableBase& operator=(const TableBase&) = delete;
  virtual ~TableBase() = default;

  /// The number of positions, gaps included.
  int Length() const { return static_cast<int>(rows_.size()); }

  /// Null for a gap and for any id outside the table.
  BaseData* FindRow(int id) const {
    return id >= 0 && id < Length() ? rows_[static_cast<std::size_t>(id)].get() : nullptr;
  }

  /// For sources that need no more of the row, and so not its header. Throws like operator[].
  const std::string& NameOf(int id) const { return RowAt(id)->name_; }

  void Add(std::unique_ptr<BaseData> row) { rows_.push_back(std::move(row)); }
  void Clear() { rows_.clear(); }
  /// Moves every row to the position of its id; of two with the same id the later stays.
  void IndexById();

  /// Resets the progress of every row.
  void NewGame() const;
  /// The table's whole bin of the game save: an int16 count, then for each row its position as int16, an int32 length
  /// and its progress.
  virtual void Serialize(SaveWriter& out) const;
  /// Skips entries of rows that the table doesn't have; rows without an entry stay as they are.
  virtual void Deserialize(SaveReader& in) const;

 protected:
  BaseData* RowAt(int id) const {
    BaseData* row = FindRow(id);
    if (!row) ThrowNoRow(id);
    return row;
  }

 private:
  [[noreturn]] void ThrowNoRow(int id) const;

  std::vector<std::unique_ptr<BaseData>> rows_;
};

/// `table[id]->name_`, `for (ItemData* item : table)`. Whoever uses the rows includes their header.
template <class Row>
class Table : public TableBase {
 public:
  class Iterator;

  /// Never null: throws IndexOutOfRangeException when there is no such row.
  Row* operator[](int id) const { return static_cast<Row*>(RowAt(id)); }
  /// Null for -1, for a gap and for any id outside the table.
  Row* Find(int id) const { return static_cast<Row*>(FindRow(id)); }
  /// The first row that passes the test, else null.
  template <class Test>
  Row* FindIf(Test test) const {
    for (Row* row : *this) {
      if (test(row)) return row;
    }
    return nullptr;
  }
  Array<Row*> ToArray() const { return Array<Row*>(begin(), end()); }

  /// A loop skips gaps.
  Iterator begin() const { return {this, 0}; }
  Iterator end() const { return {this, Length()}; }
};

template <class Row>
class Table<Row>::Iterator {
 public:
  using iterator_category = std::forward_iterator_tag;
  using value_type = Row*;
  using difference_type = std::ptrdiff_t;
  using pointer = void;
  using reference = Row*;

  Iterator() = default;
  Iterator(const Table* table, int position) : table_(table), position_(position) {
    while (position_ < table_->Length() && !table_->FindRow(position_)) ++position_;
  }

  Row* operator*() const { return table_->Find(position_); }
  Iterator& operator++() { return *this = Iterator(table_, position_ + 1); }
  Iterator operator++(int) {
    const Iterator before = *this;
    ++*this;
    return before;
  }
  bool operator==(const Iterator&) const = default;

 private:
  const Table* table_ = nullptr;
  int position_ = 0;
};
