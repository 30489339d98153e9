#pragma once

#include <functional>
#include <optional>
#include <span>
#include <vector>

#include "base/Array.h"
#include "framework/io/saves/Property.h"

/// One of the two saves as it is stored: its own record, a mirror record and a preference with the same bytes, and a
/// backup record with the version before. SaveSlots names the entries.
class SaveFile {
 public:
  /// Reads one copy. Empty when there is none; throws when its record is damaged.
  using Copy = std::function<Bytes()>;

  static const SaveFile& System();
  static const SaveFile& Game();

  /// The version from which game saves have this byte array.
  static int FirstVersionOf(int bin);

  /// All entries at their defaults.
  Property Blank() const { return defaults_; }
  /// Entries that `data` lacks keep their defaults. Throws when it is no container.
  Property Parse(std::span<const std::uint8_t> data) const;

  Bytes Read() const;
  Copy Original() const;
  Copy Mirror() const;
  Copy Preference() const;
  Copy Backup() const;
  /// Offers the copies in turn until `use` returns without throwing; those that are absent are skipped, and failures
  /// logged. Returns the bytes that it took.
  static std::optional<Bytes> UseFirstSound(const std::vector<Copy>& copies,
                                            const std::function<void(const Bytes&)>& use);

  /// Keeps the present version as the backup, unless it is damaged. Never throws.
  void BackUp() const;
  /// Record, mirror and preference, in this order: whenever the program dies, one of them is whole.
  void Write(const Bytes& data) const;
  /// Puts a copy in the place of a damaged record. A failure is only logged: the copy is still there.
  void Repair(const Bytes& data) const;

 private:
  SaveFile(int record, int mirror, int backup, const char* preference, Property defaults);

  int record_, mirror_, backup_;
  const char* preference_;
  Property defaults_;
};

/// Tells the system save that there is this game save to continue.
void NoteGameSave(Property& systemSave, const Property& gameSave);
