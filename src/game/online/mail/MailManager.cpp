/*
 * Keeps the player's mailbox, from creating mails out of table rows to saving and loading them.
 * Receive puts new mails in front, moves unopened ones to the top and then trims the box to
 * MAIL_LOCAL_MAX. Notices pass through a daily wait and a random choice first, unless they are
 * forced. Selected mails sit in a second list that shares the same objects, and the bulk actions
 * work on that list and empty it afterwards.
 */
#include "game/online/mail/MailManager.h"

#include <algorithm>

#include "framework/runtime/Log.h"
#include "game/data/SaveContext.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/events/MailData.h"
#include "game/model/company/Player.h"
#include "game/screens/AppData.h"
#include "game/screens/toolkit/Lib.h"

namespace {

using MailRows = Array<MailData*>;

/// What goes first when the box is too full.
struct PruneKind {
  // A mail must match both flags to be removed in this pass.
  bool opened, locked;
  const char* log;
};
// Being locked outweighs being unopened, yet it only delays removal: locked mails go too once no
// others are left to drop.
constexpr PruneKind PRUNE_ORDER[] = {
    {true, false, "開封済みで保護されていないﾒｰﾙを削除"},
    {false, false, "未開封で保護されていないﾒｰﾙを削除"},
    {true, true, "開封済みで保護されているﾒｰﾙを削除"},
    {false, true, "未開封で保護されているﾒｰﾙを削除"},
};

// Forcing skips the term check but not the type.
MailRows DueRows(int type, bool force) {
  MailRows rows;
  for (MailData* const row : AppData::GetInstance()->dataMan_->mailData_) {
    if (row->type_ == type && (force || row->CheckTerm())) rows.push_back(row);
  }
  return rows;
}

// Counts a sending on each row, so pass only rows that are really delivered.
Array<Ref<Mail>> SendRows(const MailRows& rows) {
  Array<Ref<Mail>> mails;
  for (MailData* const row : rows) {
    mails.push_back(New<Mail>(row->id_, row->type_, AppData::GetInstance()->player_->GetCurrentTime()));
    row->AddSendCount();
  }
  return mails;
}

/// One of group A and one of group B; one without terms only when both are empty. With `all` every row of the three.
MailRows ChooseNotices(const MailRows& rows, bool all) {
  MailRows groupA, groupB, plain, chosen;
  for (MailData* const row : rows) {
    // Rows without a term script are the plain ones. A row with both flags lands in group A, and
    // one with a script but neither flag is never chosen.
    if (row->termScript_.empty()) {
      plain.push_back(row);
    } else if (row->Check(MailData::FLAG_A)) {
      groupA.push_back(row);
    } else if (row->Check(MailData::FLAG_B)) {
      groupB.push_back(row);
    }
  }
  const auto takeFrom = [&](const MailRows& group) {
    if (all) {
      chosen.insert(chosen.end(), group.begin(), group.end());
    } else if (!group.empty()) {
      const int index = Lib::Random(group.Length());
      chosen.push_back(group[index]);
    }
  };
  takeFrom(groupA);
  takeFrom(groupB);
  // With 3 rows in A, 2 in B and 4 plain, a normal call picks two, one from each group, and a call
  // with all set takes 9.
  if (all || chosen.empty()) takeFrom(plain);
  return chosen;
}

}  // namespace

MailManager* MailManager::GetInstance() {
  static MailManager* const instance = new MailManager;  // never destroyed: workers may outlive main
  return instance;
}

void MailManager::NewGame() {
  mailList_.clear();
  lastNoticeMailRecivedTime_ = 0;
}

// Receiving

int MailManager::Receive(int type, bool force) {
  const Array<Ref<Mail>> mails = CreateMailList(type, force);
  if (mails.empty()) return 0;
  // Reversed, so the mail created last ends up first: a, b go in as b, a ahead of the older ones.
  mailList_.insert(mailList_.begin(), mails.rbegin(), mails.rend());
  // Prune removes from the back, so the order has to be settled before it runs.
  SortMailList();
  Prune();
  // Counts the mails created, including those Prune may have dropped again.
  return mails.Length();
}

Array<Ref<Mail>> MailManager::CreateMailList(int type, bool force) {
  switch (type) {
    case Mail::TYPE_FRIEND:
      return CreateFriendMails();
    case Mail::TYPE_FAN_LETTER:
      return SendRows(DueRows(type, force));
    case Mail::TYPE_NOTICE:
      return CreateNotices(force);
  }
  return {};  // install mails are never sent
}

Array<Ref<Mail>> MailManager::CreateNotices(bool force) {
  const Player& company = *AppData::GetInstance()->player_;
  const MailRows rows = DueRows(Mail::TYPE_NOTICE, force);
  // Returns before the time is stamped, so a try without due rows does not use up the day's
  // notice.
  if (rows.empty()) return {};
  // A positive result means the wait since the last notice is still running. Forced calls ignore
  // it but restart it below.
  if (!force && company.GetNextDay4HourSec(lastNoticeMailRecivedTime_) > 0) return {};
  lastNoticeMailRecivedTime_ = company.GetCurrentTime();
  return SendRows(ChooseNotices(rows, force));
}

void MailManager::Prune() {
  for (const PruneKind& kind : PRUNE_ORDER) {
    // Walks backwards, so erasing at i does not shift the mails still to be checked, and stops as
    // soon as the box fits. Two mails over the limit with one opened and unlocked: that one goes
    // first, then the rearmost unopened, unlocked one.
    for (int i = mailList_.Length() - 1; i >= 0 && mailList_.Length() > MAIL_LOCAL_MAX; --i) {
      if (mailList_[i]->IsOpened() != kind.opened || mailList_[i]->IsLocked() != kind.locked) continue;
      mailList_.erase(mailList_.begin() + i);
      Log::Info(kind.log);
    }
  }
}

// The box

int MailManager::GetMailsNum(int type, bool onlyNew) const {
  return static_cast<int>(std::ranges::count_if(mailList_, [&](const Ref<Mail>& mail) {
    // Install mails are counted under notices as well as under their own type.
    const bool countsAsNotice = type == Mail::TYPE_NOTICE && mail->type_ == Mail::TYPE_INSTALL;
    return (type == Mail::TYPE_ALL || mail->type_ == type || countsAsNotice) && !(onlyNew && mail->IsOpened());
  }));
}

void MailManager::SortMailList() {
  // Stable, so mails keep their relative order within the unopened and the opened part.
  std::ranges::stable_partition(mailList_, [](const Ref<Mail>& mail) { return !mail->IsOpened(); });
}

void MailManager::SelectMail(int index) {
  if (!Lib::CheckLength(mailList_, index)) return;
  const Ref<Mail>& mail = mailList_[index];
  // The flag on the mail and its entry in selectList_ must change together.
  if (mail->IsSelected()) {
    mail->Deselect();
    std::erase(selectList_, mail);
  } else {
    mail->Select();
    selectList_.push_back(mail);
  }
}

void MailManager::DeselectAllMails() {
  for (const Ref<Mail>& mail : selectList_) mail->Deselect();
  selectList_.clear();
}

void MailManager::LockAllSelectedMails() {
  // Unlocks only if the whole selection is locked; with two locked and one not, all three end up
  // locked.
  const bool allLocked = std::ranges::all_of(selectList_, &Mail::IsLocked);
  for (const Ref<Mail>& mail : selectList_) allLocked ? mail->Unlock() : mail->Lock();
  DeselectAllMails();
}

void MailManager::DeleteAllSelectedMails() {
  // Erases from mailList_ while walking selectList_, which stays untouched until the end. Locked
  // mails survive but lose their selection.
  for (const Ref<Mail>& mail : selectList_) {
    if (!mail->IsLocked()) std::erase(mailList_, mail);
  }
  DeselectAllMails();
}

// Stored: an int32 count, the mails, and the time of the last notice (int64).

void MailManager::Serialize(SaveWriter& out) const {
  out.WriteInt(mailList_.Length());
  for (const Ref<Mail>& mail : mailList_) mail->Serialize(out);
  out.WriteLong(lastNoticeMailRecivedTime_);
}

void MailManager::Deserialize(SaveReader& in) {
  for (int left = in.ReadCount(); left > 0; --left) {
    const Ref<Mail> mail = New<Mail>();
    mail->Deserialize(in);
    // An unknown mail is dropped only after it has been read in full, so the reader stands at the
    // start of the next one.
    if (mail->IsKnown()) mailList_.push_back(mail);
  }
  // Compares with the player's clock, which must be loaded by now. A time that is negative or in
  // the future becomes 0, as in a new game, so that it cannot hold back notices.
  const std::int64_t lastNotice = in.ReadLong(), now = AppData::GetInstance()->player_->GetCurrentTime();
  lastNoticeMailRecivedTime_ = lastNotice < 0 || lastNotice > now ? 0 : lastNotice;
}

Bytes MailManager::WriteMailList(SaveWriter& out) const {
  Serialize(out);
  return out.TakeBytes();
}

void MailManager::LoadMailList(std::span<const std::uint8_t> data, int version) {
  // Empty data leaves the box as it is.
  if (data.empty()) return;
  SaveReader in(data, version);
  Deserialize(in);
}

void MailManager::DeserializeFinal() {
  for (const Ref<Mail>& mail : mailList_) mail->DeserializeFinal();
}
