/*
 * Creates mails and keeps them in the save, reading older versions of it as well. type_ decides
 * which parts a mail has beyond the common ones, so it must be known before they are written or
 * read. Both the constructor and Deserialize pass the words through KnownWords. DeserializeFinal
 * then replaces the company that was read with the one AppData holds.
 */
#include "game/online/mail/Mail.h"

#include "framework/runtime/Config.h"
#include "game/data/SaveContext.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/events/MailData.h"
#include "game/data/tables/events/MailWordData.h"
#include "game/model/company/GameRecord.h"
#include "game/model/company/Player.h"
#include "game/model/people/FriendCompany.h"
#include "game/online/friends/MyFriend.h"
#include "game/screens/AppData.h"

namespace {

/// Before it a friend's mail always had a company.
constexpr int VERSION_COMPANY_FLAG = 105;
constexpr int VERSION_TITLE = 253;

std::optional<Array<int>> KnownWords(const std::optional<Array<int>>& words) {
  // No words at all stays distinct from an empty list.
  if (!words) return std::nullopt;
  const Table<MailWordData>& table = AppData::GetInstance()->dataMan_->mailWordData_;
  Array<int> known;
  for (int i = 0; i < words->Length(); ++i) {
    const int id = (*words)[i];
    // The gift word is kept without a table entry, but only in first place. If the table knows
    // just 7, then gift word, 7, 999 becomes gift word, 7.
    if (table.Find(id) || (i == 0 && id == MailWordData::GIFT_SEND_WORD)) known.push_back(id);
  }
  return known;
}

}  // namespace

Mail::Mail(int mailDataId, int type, std::int64_t timestamp, std::optional<Array<int>> textIndices)
    : mailDataId_(mailDataId), type_(type), timestamp_(timestamp), textIndices_(KnownWords(textIndices)) {
  if (type_ == TYPE_FAN_LETTER) title_ = AppData::GetInstance()->player_->GetLastGameRecord();
  if (!IsFriendMail()) return;
  // For a friend's mail the data id is the friend's id. If the sender is not in the list, the name
  // is left unset.
  if (const Ref<Friend> sender = MyFriend::GetInstance()->GetFriendByFriendId(mailDataId)) frinedName_ = sender->name_;
  friendCompany_ = AppData::GetInstance()->GetFriendCompanyByFriendId(mailDataId);
}

bool Mail::IsKnown() const {
  // That id belongs to a player, so the mail table has no say here.
  if (IsFriendMail()) return true;
  return type_ >= TYPE_FAN_LETTER && type_ <= TYPE_INSTALL &&
         AppData::GetInstance()->dataMan_->mailData_.Find(mailDataId_);
}

// Stored: id, type, state (int32 each), time (int64), the words as an array. Of a fan letter also the title behind its
// presence byte, of a friend's mail the nickname, and a boolean that says whether a company follows.

void Mail::Serialize(SaveWriter& out) const {
  out.WriteInt(mailDataId_);
  out.WriteInt(type_);
  out.WriteInt(state_);
  out.WriteLong(timestamp_);
  out.WriteIntArray(textIndices_);
  if (type_ == TYPE_FAN_LETTER) {
    // Deserialize looks for the presence byte only from this version on, so the version is raised
    // whenever the byte is written.
    out.RaiseVersion(VERSION_TITLE);
    if (out.WritePresence(title_ != nullptr)) title_->Serialize(out);
  }
  if (!IsFriendMail()) return;
  out.WriteString(frinedName_.Get());
  out.RaiseVersion(VERSION_COMPANY_FLAG);
  out.WriteBool(friendCompany_ != nullptr);
  if (friendCompany_) friendCompany_->Serialize(out);
}

void Mail::Deserialize(SaveReader& in) {
  mailDataId_ = in.ReadInt();
  type_ = in.ReadInt();
  state_ = in.ReadInt();
  timestamp_ = in.ReadLong();
  textIndices_ = KnownWords(in.ReadByte() == 0 ? std::optional(in.ReadInts()) : std::nullopt);
  // The version is tested first: an older save has no presence byte, and reading one would shift
  // everything after it.
  if (type_ == TYPE_FAN_LETTER && in.Version() >= VERSION_TITLE && in.ReadPresence()) {
    title_ = New<GameRecord>();
    title_->Deserialize(in);
  }
  if (!IsFriendMail()) return;
  frinedName_ = in.ReadString();
  const bool lacksFlag = Config::APPLI_TYPE == Config::APPLITYPE_ANDROID && in.Version() < VERSION_COMPANY_FLAG;
  // Where the flag is lacking no byte may be consumed, and a company always follows; `||` skips
  // the read in that case.
  friendCompany_ = lacksFlag || in.ReadByte() == 1 ? New<FriendCompany>() : nullptr;
  // Must be read in full even though DeserializeFinal replaces it, or the next data would start at
  // the wrong place.
  if (friendCompany_) friendCompany_->Deserialize(in);
}

void Mail::DeserializeFinal() {
  if (IsFriendMail()) friendCompany_ = AppData::GetInstance()->GetFriendCompanyByFriendId(mailDataId_);
}
