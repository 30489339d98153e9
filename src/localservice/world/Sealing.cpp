/*
 * Packs profiles and mails for handing over. Both pass through one helper, whose order matters:
 * the checksum covers the compressed bytes and is encoded along with them, so a reader must
 * decode, check and then decompress.
 */
#include "localservice/world/Sealing.h"

#include "framework/io/codecs/CRC64.h"
#include "framework/io/codecs/Compressor.h"
#include "framework/io/codecs/Encrypter.h"
#include "framework/io/codecs/Keys.h"
#include "framework/io/streams/StreamUtil.h"
#include "framework/service/client/GameDataColumns.h"
#include "localservice/Wire.h"
#include "localservice/table/Row.h"

namespace localservice {
namespace {

Bytes Seal(const Bytes& content, std::string_view key) {
  Bytes sealed = CRC64::AddTo(Compressor::Compress(content));
  Encrypter::Encode(sealed, Keys::Get(key));
  return sealed;
}

}  // namespace

std::string SealProfile(const std::string& profile) {
  return AsText(
      *GameDataColumns::ToDBValue(GameDataColumns::GAME_TABLE, Column::PROFILE, Seal(AsBytes(profile), "profile")));
}

std::string SealMail(int sender, const Array<int>& words) {
  ByteArrayOutputStream mail;
  StreamUtil::WriteInt(mail, sender);
  // The size is in bytes: three words give 6, and 4 + 1 + 6 = 11 bytes go into the seal.
  StreamUtil::WriteByte(mail, 2 * words.Length());
  for (const int word : words) StreamUtil::WriteShort(mail, word);
  const Bytes sealed = Seal(mail.Data(), "mailbox");
  return static_cast<char>(sealed.size()) + AsText(sealed);
}

}  // namespace localservice
