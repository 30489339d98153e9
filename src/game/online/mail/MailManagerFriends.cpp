/*
 * Packs the word ids of a mail into the scrambled value that is stored for a friend, and turns
 * downloaded values back into mails. SendMail builds the value with CreateSendData and posts it
 * through a PlayerRow. Receiving begins with SetByteData; CreateFriendMails takes that buffer,
 * cuts it with SplitByteData and reads each blob through Decompress. Both directions have to agree
 * on the key and on the layout described below. byteDataLock_ guards the download buffer.
 */
#include <algorithm>

#include "framework/io/codecs/CRC64.h"
#include "framework/io/codecs/Compressor.h"
#include "framework/io/codecs/Encrypter.h"
#include "framework/io/codecs/Keys.h"
#include "framework/io/streams/StreamUtil.h"
#include "framework/runtime/Log.h"
#include "game/data/tables/events/MailWordData.h"
#include "game/model/company/Player.h"
#include "game/model/people/FriendGameData.h"
#include "game/online/friends/PlayerRow.h"
#include "game/online/mail/MailManager.h"
#include "game/screens/AppData.h"
#include "game/store/service/NuvraService.h"

// Friends' mail waits in the recipient's row of the shared table, one value behind the other.
//   value    uint8 length, blob
//   blob     checksum (8 bytes, either byte order) and the compressed payload, scrambled together
//   payload  int32 sender's friend id, int8 length of the words in bytes, an int16 for each word

namespace {

// The words' length is stored as an int8, which ends at 127, and ids take two bytes, so 126 bytes
// or 63 words is the most. A blob's length has to fit the single byte in front of it, hence 255.
constexpr std::size_t MAX_WORD_BYTES = 126, MAX_BLOB_BYTES = 255;

const Bytes& MailboxKey() { return Keys::Get("mailbox"); }

/// Null for a blob that can't be read.
Ref<Mail> ReadFriendMail(const Bytes& blob) {
  // A blob that fails here costs only its own mail; CreateFriendMails goes on with the next one.
  try {
    std::optional<Bytes> payload = MailManager::Decompress(blob);
    if (!payload) return nullptr;
    ByteArrayInputStream in(std::move(*payload));
    const int senderId = StreamUtil::ReadInt(in);
    // The stored length counts bytes, so a length of 6 means three ids.
    Array<int> words(StreamUtil::ReadByte(in) / 2);
    for (int& word : words) word = StreamUtil::ReadShort(in);
    return New<Mail>(senderId, Mail::TYPE_FRIEND, AppData::GetInstance()->player_->GetCurrentTime(), words);
  } catch (const Exception& failure) {
    Log::Info("MailManager.createMailList() ﾌﾚﾝﾄﾞメールデータ読み込み失敗", failure);
    return nullptr;
  }
}

}  // namespace

// Sending

Bytes MailManager::ConvertWordsToBytes(const Array<MailWordData*>& words) {
  ByteArrayOutputStream out;
  for (const MailWordData* const word : words) StreamUtil::WriteShort(out, word->id_);
  return std::move(out).ToByteArray();
}

int MailManager::SendMail(const FriendGameData& recipient, const Array<MailWordData*>& words) {
  return SendMail(recipient, ConvertWordsToBytes(words), false);
}

int MailManager::SendMail(const FriendGameData& recipient, std::span<const std::uint8_t> words, bool force) {
  // With `force` the count isn't even requested.
  if (!force && CheckFriendFtpMailBoxIsFull(recipient)) return SEND_MAIL_RESULT_MAIL_BOX_FULL;
  PlayerRow::LogIn();
  PlayerRow row(recipient.friendId_, recipient.recordNumber_);
  // The count goes up in the same request that adds the value, because CheckFriendFtpMailBoxIsFull
  // judges by the count alone and never looks at the mails.
  row.Increment(PlayerRow::MAIL_COUNT);
  row.Add(PlayerRow::MAILS, CreateSendData(NuvraService::GetInstance()->GetFriendIdInt(), words));
  row.Send();
  return SEND_MAIL_RESULT_SUCCESS;
}

bool MailManager::CheckFriendFtpMailBoxIsFull(const FriendGameData& recipient) {
  PlayerRow::LogIn();
  const PlayerRow row = PlayerRow(recipient.friendId_, recipient.recordNumber_, {PlayerRow::MAIL_COUNT}).Send();
  const int waiting = row.NumberIn(PlayerRow::MAIL_COUNT);
  Log::Info("フレンドのﾒｰﾙﾎﾞｯｸｽ件数 = " + std::to_string(waiting));
  // With 9 waiting one more may go; with 10 the box is full.
  return waiting >= MAIL_FTP_MAX;
}

Bytes MailManager::CreateSendData(int senderId, std::span<const std::uint8_t> words) {
  ByteArrayOutputStream payload;
  StreamUtil::WriteInt(payload, senderId);
  StreamUtil::WriteByte(payload, static_cast<int>(words.size()));
  payload.Write(words);

  Bytes value = CRC64::AddTo(Compressor::Compress(payload.Data()));
  // Tested before the length byte goes in front, so the size is that of the blob alone. Words too
  // long for their int8 are already in the payload by now, but the throw keeps it from leaving.
  if (words.size() > MAX_WORD_BYTES || value.size() > MAX_BLOB_BYTES) throw ArgumentException("the mail is too long");
  Encrypter::Encode(value, MailboxKey());
  // Added after the scrambling, so that SplitByteData can find the borders without the key.
  value.insert(value.begin(), static_cast<std::uint8_t>(value.size()));
  return value;
}

// Receiving

void MailManager::SetByteData(Bytes data) {
  const std::lock_guard lock(byteDataLock_);
  mailByteData_ = std::move(data);
}

bool MailManager::IsRecivedByteData() const {
  const std::lock_guard lock(byteDataLock_);
  return !mailByteData_.empty();
}

Array<Ref<Mail>> MailManager::CreateFriendMails() {
  Bytes data;
  {
    // Swapping empties the shared buffer, so a download is read once, and the slow decoding runs
    // without the lock.
    const std::lock_guard lock(byteDataLock_);
    data.swap(mailByteData_);
  }
  Array<Ref<Mail>> mails;
  for (const Bytes& blob : SplitByteData(data)) {
    if (const Ref<Mail> mail = ReadFriendMail(blob)) mails.push_back(mail);
  }
  return mails;
}

Array<Bytes> MailManager::SplitByteData(std::span<const std::uint8_t> data) {
  Array<Bytes> blobs;
  // The length byte needs room besides the blob: with 5 bytes left a length of 4 just fits, while
  // 5 would need 6 and ends the loop. A length of 0 gives an empty blob and still moves on by one
  // byte.
  while (!data.empty() && data.front() < data.size()) {
    const std::span<const std::uint8_t> blob = data.subspan(1, data.front());
    blobs.emplace_back(blob.begin(), blob.end());
    data = data.subspan(1 + blob.size());
  }
  return blobs;
}

std::optional<Bytes> MailManager::Decompress(Bytes blob) {
  Encrypter::Decode(blob, MailboxKey());
  std::optional<Bytes> compressed = CRC64::RemoveFrom(blob);
  // A mismatch may only mean that the checksum was stored in the other byte order, so its eight
  // bytes are turned round and tried once more. Without the size test a shorter blob would be
  // reversed past its end.
  if (!compressed && blob.Length() >= CRC64::SIZE) {
    std::reverse(blob.begin(), blob.begin() + CRC64::SIZE);
    compressed = CRC64::RemoveFrom(blob);
  }
  if (!compressed) {
    Log::Info("MailManager.Decompress: CRC が一致しません。");
    return std::nullopt;
  }
  // Expand can fail by an empty result or by an IOException; both end in nullopt.
  try {
    if (std::optional<Bytes> payload = Compressor::Expand(*compressed)) return payload;
    Log::Info("MailManager.Decompress: 解凍失敗");
  } catch (const IOException& failure) {
    Log::Info("MailManager.Decompress: 解凍失敗", failure);
  }
  return std::nullopt;
}
