#pragma once

#include <deque>
#include <functional>
#include <optional>
#include <string>

#include "base/Array.h"
#include "framework/io/saves/Property.h"

/// Saves as they travel to our support and back: "save", the version '0', the platform type, the kind as a signed byte,
/// then blocks with an int32 length in front. Support may also hand out a game save without all that.
struct SupportPackage {
  /// Kinds from 0 on are a slot, and have its record as their only block.
  static constexpr int KIND_ALL_RECORDS = -1, KIND_SCRATCH_PADS = -2;
  /// The most that one request carries.
  static constexpr int PIECE_SIZE = 5'120'000;

  /// What one request of an upload sends.
  struct Piece {
    Bytes data;
    std::string file;
    int index;
  };
  using RecordReader = std::function<Bytes(int record)>;

  /// A record that can't be read is an empty block and is named in `failures`. In place of such a slot all records are
  /// taken: its copies are among them.
  static SupportPackage Collect(int kind, int recordCount, const RecordReader& read);
  Bytes ToBytes() const;
  /// The description first, then the package.
  static std::deque<Piece> Cut(const std::string& info, const Bytes& package);

  /// None unless all of it is there and would put only saves into the records of the saves.
  static std::optional<SupportPackage> Parse(const Bytes& data);
  /// Of a package that came from records. Empty when its sender couldn't read it: then ours stays.
  const Bytes& GameSave() const;
  /// None when it is no game save.
  static std::optional<Property> ReadGameSave(const Bytes& data);
  static int RecordOfSlot(int slot);
  /// Whether this platform keeps its saves in scratch pads and not in records.
  static bool UsesScratchPads();

  int kind = 0;
  Array<Bytes> blocks;
  std::string failures;  // lines for the description
};
