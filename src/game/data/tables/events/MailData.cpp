/*
 * Decides when a game mail may be sent and when its present can be taken, and keeps the counts and
 * the receipt time that both depend on. The term script from the table is tested term by term
 * against the company, the saved records and the calendar. Sending is limited by the number
 * already sent, taking by earlier receipts. AddSendCount and RecievePresent make no checks of
 * their own, so CheckTerm and CheckPresent have to be asked first.
 */
#include "game/data/tables/events/MailData.h"

#include <algorithm>

#include "framework/language/Language.h"
#include "game/data/SaveContext.h"
#include "game/data/tables/RowSupport.h"
#include "game/data/tables/StringArrayStream.h"
#include "game/model/company/GameRecord.h"
#include "game/model/company/Player.h"

namespace {

constexpr int SENT_COUNT_MAX = 999;
constexpr int VERSION_PRESENT_TIME = 36;

/// The line is [type, genre, unused, least review].
bool LastGameMatches(const Array<int>& line) {
  const Ref<GameRecord> game = rows::Company().GetLastGameRecord();
  // Without a last game the term fails.
  return game && game->genreId_ == line[1] && game->review_ >= line[3];
}

std::optional<bool> TestMailTerm(const Array<int>& line) {
  switch (line[0]) {
    case MailData::TERM_RANK:
      return rows::Company().rank_ >= line[1];
    case MailData::TERM_GAMES_NUM:
      return rows::SavedInt(GameWorld::SAVEI_GAMES_NUM) >= line[1];
    case MailData::TERM_FAMS_NUM:
      return rows::Company().GetFansNum() >= line[1];
    case MailData::TERM_DAY_OF_WEEK:
      return GameWorld::CheckDayOfWeek(line[1]);
    case MailData::TERM_DATE:
      return GameWorld::CheckDay(line[1]);
    case MailData::TERM_GENRE:
      return LastGameMatches(line);
    case MailData::TERM_LOGIN_COUNT:
      // This term takes two operands, line[1] and line[2], so its line needs three numbers.
      return GameWorld::Comp(line[1], line[2], rows::Company().totalPlayDays_);
    case MailData::TERM_DOWNLOADS:
      return rows::SavedLong(GameWorld::SAVEL_DOWNLOADS_MAX) >= line[1];
    default:
      return std::nullopt;
  }
}

}  // namespace

void MailData::Load(StringArrayStream& columns) {
  columns.Read(id_, type_, name_, charaImg_, subject_, text_, present_, count_, termScript_, installAppli_, flag_);
}

void MailData::NewGame() {
  sentCount_ = presentGetCount_ = 0;
  presentGetTime_ = 0;
}

// Deserialize reads in this same order. The version is raised just before the field that came with
// it, and older saves skip that field.
void MailData::Serialize(SaveWriter& out) const {
  out.WriteInt(sentCount_);
  out.WriteInt(presentGetCount_);
  out.RaiseVersion(VERSION_PRESENT_TIME);
  out.WriteLong(presentGetTime_);
}

void MailData::Deserialize(SaveReader& in) {
  sentCount_ = in.ReadInt();
  presentGetCount_ = in.ReadInt();
  if (in.Version() >= VERSION_PRESENT_TIME) presentGetTime_ = in.ReadLong();
}

bool MailData::CheckTerm(const Array<Array<int>>& script) {
  return script.empty() || rows::AllTermsHold(script, TestMailTerm);
}

// A limit of 3 allows sending at counts 0, 1 and 2.
bool MailData::CheckTerm() const { return (count_ == -1 || sentCount_ < count_) && CheckTerm(termScript_); }

// The cap lies at 999, so a larger count_ would never be used up.
void MailData::AddSendCount() { sentCount_ = std::min(sentCount_ + 1, SENT_COUNT_MAX); }

bool MailData::CheckPresent() const {
  if (IsNonePresent()) return false;
  // An install bonus comes back after its renewal day, as long as the terms hold; the presents of
  // other mails are taken once.
  if (type_ == TYPE_INSTALL) return IsInstallBonusDay() && !IsGottenInstallBonus();
  return presentGetCount_ < 1;
}

void MailData::RecievePresent() {
  ++presentGetCount_;
  presentGetTime_ = GameWorld::GetTime();
}

std::string MailData::GetPresentName() const {
  if (IsNonePresent()) return {};
  // Only safe behind the check above, since an empty present_ has no first entry.
  const int value = present_[0][1];
  switch (present_[0][0]) {
    case PRESENT_MONEY:
      return Language::LT("お金<0>", GameWorld::CommaSeparate(value));
    case PRESENT_COIN:
      return Language::LT("ｺｲﾝ<0>枚", GameWorld::CommaSeparate(value));
    case PRESENT_ITEM:
      return Language::LT("<0>", rows::Tables().itemData_.NameOf(value));
    case PRESENT_IDEA:
      return Language::LT("<0>", rows::Tables().ideaData_.NameOf(value));
    case PRESENT_CHARA:
      return Language::LT("ﾗﾝｸ<0>の求人", value);
    default:
      return {};
  }
}

bool MailData::CheckMonth() const {
  // The calendar counts months from 0, the game from 1. The year isn't compared, so the same month
  // a year later matches too.
  return GameWorld::GetCalendar(presentGetTime_).Get(JCalendar::MONTH) + 1 == GameWorld::GetMonth();
}

bool MailData::CheckDate() const { return !IsNonePresent() && GameWorld::CheckDay(present_[0][1]); }

bool MailData::IsGottenInstallBonus() const {
  // Zero stands for no receipt and must not be taken as a date.
  if (presentGetTime_.Get() == 0) return false;
  JCalendar renewal = GameWorld::GetCalendar(presentGetTime_);
  renewal.Add(JCalendar::MONTH, 1);
  // Clearing the time of day makes the bonus return at midnight: one taken on 15 March at 18:00 is
  // held back until 15 April, 00:00.
  for (const int field : {JCalendar::HOUR_OF_DAY, JCalendar::MINUTE, JCalendar::SECOND, JCalendar::MILLISECOND}) {
    renewal.Set(field, 0);
  }
  return renewal.GetTimeInMillis() > GameWorld::GetTime();
}
