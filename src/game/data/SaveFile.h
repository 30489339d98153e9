#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "base/Array.h"
#include "framework/io/saves/Property.h"

/// One of the two saves as it is stored. It alone knows where the copies lie and which can be trusted; SaveSlots names
/// the entries.
class SaveFile {
 public:
  /// Newest first: a record, a second record and a preference with the same bytes, and a record with the version
  /// before.
  enum Place { RECORD, MIRROR, PREFERENCE, BACKUP };
  struct Copy {
    Place place;
    Bytes data;
  };

  static const SaveFile& System();
  static const SaveFile& Game();

  /// Runs `read`. A file that can't be read ends the program, by a NotPermitException: it may be whole, and must not be
  /// written over. An IllegalFileException, for a damaged one, passes.
  static Bytes ReadOrRefuse(const std::function<Bytes()>& read);

  /// The version from which game saves have this byte array.
  static int FirstVersionOf(int bin);

  /// All entries at their defaults.
  Property Blank() const { return defaults_; }
  /// Entries that `data` lacks keep their defaults. Throws when it is no container.
  Property Parse(std::span<const std::uint8_t> data) const;
  /// When it was written, in ms since 1970; 0 when it doesn't tell.
  std::int64_t TimeOf(const Property& save) const;

  /// Empty when there is no such copy. Throws like ReadOrRefuse.
  Bytes Read(Place place = RECORD) const;
  /// Newest first; damaged ones are logged. Throws like Read when one can't be read.
  std::vector<Copy> WholeCopies() const;

  /// Keeps the present version as the backup, unless it is damaged, and completes a save that was interrupted. Never
  /// throws.
  void BackUp() const;
  /// Record, mirror and preference, in this order: whenever the program dies, one of them is whole.
  void Write(const Bytes& data) const;
  /// Puts a copy in the place of a damaged or older record. A failure is only logged: the copy is still there.
  void Repair(const Bytes& data) const;
  /// When no copy can be loaded: moves them into a folder with the date. Returns the notice for the player, empty when
  /// there were none.
  std::string SetAside() const;

 private:
  using Clock = std::int64_t (*)(const Property& save);

  SaveFile(int record, int mirror, int backup, const char* preference, Clock clock, const char* lossNotice,
           Property defaults);

  /// The key of a copy in the device's store.
  std::string KeyOf(Place place) const;
  Bytes ReadPreference() const;
  /// None when there is no such copy or it is damaged.
  std::optional<Bytes> ReadWhole(Place place) const;
  void WriteRecord(Place place, const Bytes& data) const;

  std::array<int, 4> records_;  // by place; the preference has none
  const char* preference_;
  Clock clock_;
  const char* lossNotice_;
  Property defaults_;
};

/// Tells the system save that there is this game save to continue.
void NoteGameSave(Property& systemSave, const Property& gameSave);
