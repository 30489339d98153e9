/*
 * Builds the subject, sender and body of a mail, from its table row or, for a friend's mail, from
 * the word ids it carries. GetMailRow decides between the two: a null row sends the subject and
 * the sender down the friend's path. Table texts are translated, filled with names, split at
 * "<br>" and then cut to the window's width; friends' words are filled and split, but not cut to a
 * width. Nothing is kept between calls, so a fan letter may name someone else each time its body
 * is built.
 */
#include "game/online/mail/MailTexts.h"

#include "framework/runtime/text/StringEx.h"
#include "framework/runtime/text/StringUtil.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/Install.h"
#include "game/data/tables/events/MailData.h"
#include "game/data/tables/events/MailWordData.h"
#include "game/model/company/GameRecord.h"
#include "game/model/company/Player.h"
#include "game/model/office/Room.h"
#include "game/model/people/Avatar.h"
#include "game/model/people/FriendCompany.h"
#include "game/model/people/FriendGameData.h"
#include "game/model/staff/Staff.h"
#include "game/online/friends/MyFriend.h"
#include "game/online/mail/Mail.h"
#include "game/screens/AppData.h"
#include "game/screens/MyFormBase.h"
#include "game/screens/toolkit/Lib.h"

namespace {

using MailLines = Array<std::string>;

/// In half-width characters.
constexpr int MAIL_LINE_WIDTH_EN = 26, MAIL_LINE_WIDTH_JA = 30;

MailLines SplitAtBreaks(std::string_view text) { return StringUtil::Split(text, "<br>"); }

/// The bytes of as many whole characters as fit into an English line.
std::size_t FittingBytes(std::string_view text) {
  std::size_t fitting = 0;
  for (std::size_t end = 1; end <= text.size(); ++end) {
    // In UTF-8 a byte of the form 10xxxxxx continues a character, so a cut in front of it would
    // split that character.
    if (end < text.size() && (text[end] & 0xC0) == 0x80) continue;
    if (Lib::GetStringLength(text.substr(0, end)) > MAIL_LINE_WIDTH_EN) break;
    fitting = end;
  }
  return fitting;
}

// Gives at most two lines. A full-width character counts as two, so the first line takes 30 / 2 =
// 15 characters and the second takes all the rest: 20 full-width characters become 15 and 5.
MailLines CutJapanese(const std::string& paragraph) {
  constexpr int CHARACTERS = MAIL_LINE_WIDTH_JA / 2;
  if (Lib::GetStringLength(paragraph) <= MAIL_LINE_WIDTH_JA) return {paragraph};
  return {StringEx::SubstringJ(paragraph, 0, CHARACTERS), StringEx::SubstringJ(paragraph, CHARACTERS)};
}

// Fan letters and notices

/// Of the lowest floor that has staff; else the president.
std::string ChooseStaffName(const Player& company) {
  for (int floor = 0; floor < company.GetRoomsNum(); ++floor) {
    if (const Ref<Staff> member = company.GetRoom(floor)->GetStaffRandom()) return member->GetLastName();
  }
  return company.avatar_->GetFullName();
}

std::string FillFanLetter(std::string text, const Mail& letter) {
  const AppData& world = *AppData::GetInstance();
  const Player& company = *world.player_;
  // A letter without a title of its own speaks of the company's last one. With neither, the text
  // goes back with its placeholders unfilled.
  const Ref<GameRecord> title = letter.title_ ? letter.title_ : company.GetLastGameRecord();
  if (!title) return text;
  const TableBase& ideas = world.dataMan_->ideaData_;
  // Drawn once, so that every <staff> in the letter is the same person.
  const std::string staffName = ChooseStaffName(company);
  const std::pair<const char*, std::string> names[] = {
      {"<game>", title->GetName()},
      {"<name>", world.save_->strs[AppData::SAVES_NAME]},
      {"<genre>", ideas.NameOf(title->genreId_)},
      {"<content>", ideas.NameOf(title->contentId_)},
      {"<method>", ideas.NameOf(title->methodId_)},
      {"<staff>", staffName},
      {"<president>", company.avatar_->GetFullName()},
  };
  for (const auto& [placeholder, name] : names) text = StringUtil::Replace(text, placeholder, MyFormBase::LT(name));
  return text;
}

// Needs a row with at least one term of two values, since termScript_[0][1] is read without a
// test.
std::string FillInstallMail(const MailData& row) {
  const Install& app = *DataManager::GetInstance()->installData_[row.installAppli_];
  return MyFormBase::LT(row.text_, row.GetPresentName() + "\t" + app.GetAppName() + "\t" +
                                       std::to_string(AppData::GetMonth()) + "\t" +
                                       std::to_string(row.termScript_[0][1]));
}

// May dereference the row, because CreateMailLines brings only mails that aren't from a friend.
MailLines CreateLetterLines(const Mail& mail) {
  const MailData& row = *GetMailRow(mail);
  std::string text = mail.type_ == Mail::TYPE_INSTALL ? FillInstallMail(row) : MyFormBase::LT(row.text_);
  if (mail.type_ == Mail::TYPE_FAN_LETTER) text = FillFanLetter(text, mail);
  std::erase(text, '\b');  // the mark of untranslated names takes no room
  MailLines lines;
  for (const std::string& paragraph : SplitAtBreaks(text)) {
    // Both cutters answer at least one line, so an empty paragraph stays a blank line in the
    // letter.
    std::ranges::copy(AppData::IsEn() ? CreateEnTexts(paragraph) : CutJapanese(paragraph), std::back_inserter(lines));
  }
  return lines;
}

// Friends' mail

bool HasWords(const Mail& mail) { return mail.textIndices_ && !mail.textIndices_->empty(); }

// Call it only after HasWords; front() of an empty list is undefined.
bool IsGiftNotice(const Mail& mail) { return mail.textIndices_->front() == MailWordData::GIFT_SEND_WORD; }

const std::string& WordOf(int id) { return DataManager::GetInstance()->mailWordData_[id]->word_; }

std::string FillWord(std::string word, const FriendGameData* sender) {
  // The numbers go in before the final LT, so the placeholder is looked for in the word as the
  // table holds it, under the name that LT gives for it.
  const auto fill = [&word](std::string_view name, int value) {
    word = StringUtil::Replace(word, "<" + MyFormBase::LT(name) + ">", std::to_string(value));
  };
  // Without a sender the placeholders stay in the text.
  if (sender) {
    fill("フレンドID", sender->friendId_);
    fill("会社ﾗﾝｸ", sender->rank_);
  }
  return MyFormBase::LT(word);
}

MailLines CreateFriendLines(const Mail& mail) {
  // One blank line instead of none, so the body has a line even for a mail without words.
  if (!HasWords(mail)) return {""};
  // The first id alone decides; any further ids of such a mail are ignored.
  if (IsGiftNotice(mail)) return SplitAtBreaks(MyFormBase::LT(MailWordData::GIFT_SEND_MESSAGE));
  const FriendGameData* const sender = mail.friendCompany_ ? mail.friendCompany_->friend_.get() : nullptr;
  MailLines lines;
  for (const int id : *mail.textIndices_) {
    std::ranges::copy(SplitAtBreaks(FillWord(WordOf(id), sender)), std::back_inserter(lines));
  }
  return lines;
}

}  // namespace

MailData* GetMailRow(const Mail& mail) {
  // mailDataId_ is a table index only for the other types. For a friend's mail it holds the
  // sender's friend id, which must not be used to look up a row.
  return mail.IsFriendMail() ? nullptr : DataManager::GetInstance()->mailData_[mail.mailDataId_];
}

std::string GetMailSubject(const Mail& mail) {
  if (const MailData* const row = GetMailRow(mail)) return row->subject_;
  // The order of these tests matters: IsGiftNotice and the last line both read the first word,
  // which exists only once HasWords has said so.
  if (!HasWords(mail)) return MyFormBase::LT("<0>さんに送信", MyFriend::GetInstance()->GetFriendName());
  if (IsGiftNotice(mail)) return MyFormBase::LT("ギフトを送ったよ。");
  // The first word alone makes the subject. Its <po=m> mark is removed here and in
  // CreatePreviewLines, while CreateFriendLines leaves it in.
  return StringUtil::Replace(MyFormBase::LT(WordOf(mail.textIndices_->front())), "<po=m>", "");
}

std::string GetMailSender(const Mail& mail) {
  if (const MailData* const row = GetMailRow(mail)) return row->name_;
  const std::string nickname = mail.frinedName_.Get();
  // Until a nickname is known, the sender's friend id takes its place.
  return nickname.empty() ? AppData::CommaSeparate(mail.mailDataId_.Get()) : nickname;
}

Array<std::string> CreateMailLines(const Mail& mail) {
  return mail.IsFriendMail() ? CreateFriendLines(mail) : CreateLetterLines(mail);
}

Array<std::string> CreatePreviewLines(const MailWordData& word, int friendId, int rank) {
  FriendGameData sender;
  sender.friendId_ = friendId;
  sender.rank_ = rank;
  return SplitAtBreaks(StringUtil::Replace(FillWord(word.word_, &sender), "<po=m>", ""));
}

Array<std::string> CreateEnTexts(std::string_view paragraph) {
  MailLines lines;
  for (std::size_t fitting; (fitting = FittingBytes(paragraph)) < paragraph.size();) {
    // The search includes the character right after the line, so a word that ends exactly at the
    // edge stays whole: 26 letters, a space and "next" give the 26 letters and then "next". The
    // space itself is dropped.
    const std::size_t space = paragraph.rfind(' ', fitting);
    const bool hasSpace = space != std::string_view::npos;
    lines.emplace_back(paragraph.substr(0, hasSpace ? space : fitting));
    paragraph.remove_prefix(hasSpace ? space + 1 : fitting);
  }
  // What is left fits into a line. It is added even when empty, so an empty paragraph gives one
  // line.
  lines.emplace_back(paragraph);
  return lines;
}
