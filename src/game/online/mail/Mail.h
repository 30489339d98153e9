#pragma once

#include <cstdint>
#include <optional>

#include "base/Array.h"
#include "base/Ref.h"
#include "framework/io/masked/SecureInt.h"
#include "framework/io/masked/SecureString.h"

class FriendCompany;
class GameRecord;
class SaveReader;
class SaveWriter;

/// One mail of the mailbox.
class Mail {
 public:
  /// TYPE_ALL is only for queries.
  static constexpr int TYPE_ALL = -1, TYPE_FRIEND = 0, TYPE_FAN_LETTER = 1, TYPE_NOTICE = 2, TYPE_INSTALL = 3;
  static constexpr int STATE_OPENED = 1;
  static constexpr int STATE_LOCKED = 2;    // never deleted, pruned last
  static constexpr int STATE_SELECTED = 4;  // marked on the mail screen

  Mail() = default;
  /// For a friend's mail it looks up the sender's nickname and company, for a fan letter the newest title. Unknown
  /// words are dropped.
  Mail(int mailDataId, int type, std::int64_t timestamp, std::optional<Array<int>> textIndices = {});

  int GetTypeA() const { return type_; }
  bool IsFriendMail() const { return type_ == TYPE_FRIEND; }

  void On(int bits) { state_ |= bits; }
  void Off(int bits) { state_ &= ~bits; }
  bool Check(int bit) const { return (state_ & bit) != 0; }
  void Open() { On(STATE_OPENED); }
  void Unopen() { Off(STATE_OPENED); }
  bool IsOpened() const { return Check(STATE_OPENED); }
  void Lock() { On(STATE_LOCKED); }
  void Unlock() { Off(STATE_LOCKED); }
  bool IsLocked() const { return Check(STATE_LOCKED); }
  void Select() { On(STATE_SELECTED); }
  void Deselect() { Off(STATE_SELECTED); }
  bool IsSelected() const { return Check(STATE_SELECTED); }

  /// Its type and, unless it is a friend's, its row exist.
  bool IsKnown() const;

  void Serialize(SaveWriter& out) const;
  void Deserialize(SaveReader& in);
  /// Takes the sender's company from the loaded friend companies.
  void DeserializeFinal();

  SecureInt mailDataId_;  // the sender's friend id; for the other types a row of the mail table
  int type_ = TYPE_FRIEND;
  int state_ = 0;
  std::int64_t timestamp_ = 0;  // the company's time at receipt, in ms
  // Of a friend's mail
  std::optional<Array<int>> textIndices_;  // rows of the word table; -1 is the notice of a gift
  SecureString frinedName_;                // empty when unknown
  Ref<FriendCompany> friendCompany_;       // null when unknown
  // Of a fan letter
  Ref<GameRecord> title_;  // which the company itself may have forgotten; null in letters from older saves
};
