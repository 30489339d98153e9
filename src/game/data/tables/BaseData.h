#pragma once

#include <cstdint>
#include <string>

#include "base/Array.h"

class Graphics;
class SaveReader;
class SaveWriter;
class StringArrayStream;

/// A row of a master table: the columns of one line and, in the tables that are saved, the player's progress with it.
/// Rows are compared by address.
class BaseData {
 public:
  /// The date term that always holds.
  static constexpr int DATE_TERM_ANY_TIME = 7;

  BaseData() = default;
  BaseData(const BaseData&) = delete;
  BaseData& operator=(const BaseData&) = delete;
  virtual ~BaseData() = default;

  virtual void Load(StringArrayStream& columns) = 0;
  /// Resets the progress, for a new game and before a save is read.
  virtual void NewGame() {}
  virtual void Serialize(SaveWriter&) const {}
  virtual void Deserialize(SaveReader&) {}
  /// After Deserialize: what the columns impose on the stored progress.
  virtual void Deserialized() {}

  /// Whether any of the bits is set.
  bool Check(int bits) const { return (flag_ & bits) != 0; }
  void BitOn(int bits) { flag_ |= bits; }
  void BitOff(int bits) { flag_ &= ~bits; }

  int id_ = -1;
  std::string name_;  // empty in tables without names
  int flag_ = 0;
};
