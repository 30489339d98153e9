#pragma once

#include <cstdint>
#include <mutex>
#include <optional>
#include <span>

#include "base/Array.h"
#include "base/Ref.h"
#include "game/online/mail/Mail.h"

class FriendGameData;
class MailWordData;

/// The mailbox: friends' mails, fan letters and notices. It also sends mail to friends.
class MailManager {
 public:
  /// Mails in the box, and mails that may wait on the service for one player.
  static constexpr int MAIL_LOCAL_MAX = 256, MAIL_FTP_MAX = 10;
  static constexpr int SEND_MAIL_RESULT_SUCCESS = 0, SEND_MAIL_RESULT_MAIL_BOX_FULL = 1;
  /// Milliseconds between two reloads.
  static constexpr int MAIL_BOX_UPDATE_TIME = 300000;

  static MailManager* GetInstance();
  void NewGame();

  // Receiving. `force` ignores the rows' terms and limits.
  /// Puts the new mails of a type into the box and answers how many there were.
  int Receive(int type, bool force = false);
  Array<Ref<Mail>> CreateMailList(int type, bool force = false);
  /// What a worker has downloaded; Receive(Mail::TYPE_FRIEND) turns it into mails.
  void SetByteData(Bytes data);
  bool IsRecivedByteData() const;

  // The box. Install mails count as notices.
  int GetMailsNum(int type, bool onlyNew) const;
  int GetUnopenedMailsNum(int type) const { return GetMailsNum(type, true); }
  /// Unopened mails first.
  void SortMailList();
  /// Marks the mail, or takes its mark away.
  void SelectMail(int index);
  void DeselectAllMails();
  /// Unlocks them when all are locked.
  void LockAllSelectedMails();
  void DeleteAllSelectedMails();

  // Sending, on a worker. A failed request throws.
  /// `words` as from ConvertWordsToBytes. With `force` it goes even to a full box. Answers a SEND_MAIL_RESULT.
  int SendMail(const FriendGameData& recipient, std::span<const std::uint8_t> words, bool force);
  int SendMail(const FriendGameData& recipient, const Array<MailWordData*>& words);
  bool CheckFriendFtpMailBoxIsFull(const FriendGameData& recipient);
  /// Their ids, two bytes each.
  static Bytes ConvertWordsToBytes(const Array<MailWordData*>& words);

  // How a friend's mail travels (MailManagerFriends.cpp)
  /// One mail as the service keeps it. Throws ArgumentException for more words than the format holds.
  static Bytes CreateSendData(int senderId, std::span<const std::uint8_t> words);
  /// The blobs of such values that follow each other, up to one that is cut off.
  static Array<Bytes> SplitByteData(std::span<const std::uint8_t> data);
  /// The payload of a blob; none when it is damaged.
  static std::optional<Bytes> Decompress(Bytes blob);

  // Its block of the game save
  void Serialize(SaveWriter& out) const;
  /// Appends to the box.
  void Deserialize(SaveReader& in);
  /// Serialize as a block of its own, taken from `out`.
  Bytes WriteMailList(SaveWriter& out) const;
  /// Empty `data` loads nothing. `version` is that of the stored save.
  void LoadMailList(std::span<const std::uint8_t> data, int version);
  /// Once the friend companies are loaded.
  void DeserializeFinal();

  Array<Ref<Mail>> mailList_;                   // in display order
  Array<Ref<Mail>> selectList_;                 // in the order of marking
  std::int64_t lastNoticeMailRecivedTime_ = 0;  // the company's time; 0: never
  int displayTypes_ = 0;                        // of the mail screen: a bit for each type that is listed

 private:
  MailManager() = default;

  Array<Ref<Mail>> CreateFriendMails();
  Array<Ref<Mail>> CreateNotices(bool force);
  void Prune();

  mutable std::mutex byteDataLock_;
  Bytes mailByteData_;  // downloaded and not yet read
};
