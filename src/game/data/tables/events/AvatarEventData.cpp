/*
 * Runs the president's scripted talks and profile questions. A start checks the run limit, raises
 * exeNum_ and makes a DelayEvent, which is either queued in the company's avatarEventStock_ or
 * stepped at once until it yields screens. ExeEvent looks up the script by the event's id and has
 * InterpretPresidentLine turn its lines into screens or waits. Only the run count is saved, so
 * limits last across sessions.
 */
#include "game/data/tables/events/AvatarEventData.h"

#include "framework/language/Language.h"
#include "game/data/SaveContext.h"
#include "game/data/tables/RowSupport.h"
#include "game/data/tables/StringArrayStream.h"
#include "game/data/tables/events/EventScript.h"
#include "game/data/tables/events/TalkData.h"
#include "game/data/tables/people/HistoryData.h"
#include "game/data/tables/people/ScheduleData.h"
#include "game/model/company/DelayEvent.h"
#include "game/model/company/Player.h"
#include "game/model/people/Avatar.h"
#include "game/subforms/SubForm.h"

namespace {

// The profile items that have an input screen of their own.
constexpr int GENDER_PROFILE = 1, BIRTHDAY_PROFILE = 2, BLOOD_TYPE_PROFILE = 3, NO_PROFILE = -1;

// Tests one term line, whose first number picks the kind. Most kinds pass the next two numbers to
// Comp together with the current value; an unknown kind gives no answer and leaves the decision to
// AllTermsHold.
std::optional<bool> TestPresidentTerm(const Array<int>& line) {
  const auto compare = [&](std::int64_t actual) { return GameWorld::Comp(line[1], line[2], actual); };
  Player& company = rows::Company();
  switch (line[0]) {
    case AvatarEventData::TERM_PLAY_TIEM:
      // The play time is divided by 1000 as an integer, so a remainder is dropped: 59999 compares
      // as 59.
      return compare(company.GetPlayTime() / 1000);
    case AvatarEventData::TERM_LEVEL:
      return compare(company.avatar_->GetParam(Avatar::PARAM_LV));
    case AvatarEventData::TERM_COMPANY_RANK:
      return compare(company.rank_);
    case AvatarEventData::TERM_ENERGY:
      return compare(company.avatar_->GetEnergyRatio());
    case AvatarEventData::TERM_CHARISMA:
      return compare(company.avatar_->GetParam(Avatar::PARAM_CHARISMA));
    case AvatarEventData::TERM_INTELLIGENCE:
      return compare(company.avatar_->GetParam(Avatar::PARAM_INTELLIGENCE));
    case AvatarEventData::TERM_STAMINA:
      return compare(company.avatar_->GetParam(Avatar::PARAM_STAMINA));
    case AvatarEventData::TERM_EVENT:
      return rows::Tables().avatarEventData_[line[1]]->IsExecuted();
    case AvatarEventData::TERM_SCHEDULE:
      // Here the second number is a schedule row and the third a minimum: {8, 5, 2} holds once
      // schedule 5 has a completeNum_ of 2 or more.
      return rows::Tables().scheduleData_[line[1]]->completeNum_ >= line[2];
    case AvatarEventData::TERM_LOGIN_COUNT:
      return compare(company.totalPlayDays_);
    default:
      return std::nullopt;
  }
}

// Unlike an unknown command, which is skipped, an unknown question type throws, so a script must
// use one of the listed types.
Ref<SubForm> CreateInputScreen(int questionType) {
  switch (questionType) {
    case AvatarEventData::QUESTION_TYPE_NAME:
      return SubForm::CreateNameInput(SubForm::NAME_INPUT_MODE_PRESIDENT, nullptr);
    case AvatarEventData::QUESTION_TYPE_GENDER:
      return SubForm::CreateQuestionForm(SubForm::TYPE_GENDER_INPUT, GENDER_PROFILE);
    case AvatarEventData::QUESTION_TYPE_BIRTHDAY:
      return SubForm::CreateQuestionForm(SubForm::TYPE_BIRTHDAY_INPUT, BIRTHDAY_PROFILE);
    case AvatarEventData::QUESTION_TYPE_BLOOD_TYPE:
      return SubForm::CreateQuestionForm(SubForm::TYPE_BLOOD_TYPE_INPUT, BLOOD_TYPE_PROFILE);
    case AvatarEventData::QUESTION_TYPE_NUMBER:
      return SubForm::CreateSubForm(SubForm::TYPE_NUMBER_INPUT);
    case AvatarEventData::QUESTION_TYPE_SUB:
      return SubForm::CreateSubForm(SubForm::TYPE_SELECT_ANSWER);
    default:
      throw Exception(Language::LT("[AvatarEventData#exeEvent] 謎の質問"));
  }
}

// Yields two screens from one line, the question talk first and the choice of answers after it.
// This is why ExeEvent returns a list here.
EventScript::Outcome AskQuestion(const DelayEvent& event, int historyId, int profileId) {
  const Array<std::string> question{rows::Tables().historyData_[historyId]->question_};
  return {.screens = {SubForm::CreateAvatarAfterAnswerTalk(question, event.repParam_),
                      SubForm::CreateSelectAnswer(historyId, profileId)}};
}

// Carries out one command line. The event is passed by reference because a delay line stores its
// wait in it, to be counted down on later calls.
EventScript::Outcome InterpretPresidentLine(DelayEvent& event, const Array<int>& line) {
  switch (line[0]) {
    case AvatarEventData::SCR_TALK:
      return EventScript::Show(SubForm::CreateTalk(line[1], TalkData::TYPE_PRESIDENT, event.repParam_));
    case AvatarEventData::SCR_DELAY:
      event.delayFrame_ = line[1];
      return EventScript::Pause();
    case AvatarEventData::SCR_QUESTION:
      return EventScript::Show(CreateInputScreen(line[1]));
    case AvatarEventData::SCR_HISTORY_QUESTION:
      return AskQuestion(event, line[1], NO_PROFILE);
    case AvatarEventData::SCR_PROFILE_QUESTION:
      // One number packs both ids: the history row above the low 8 bits and the profile item
      // within them. 770 is 3 * 256 + 2, so it asks history row 3 for profile item 2; a profile
      // item must therefore lie within 0 to 255.
      return AskQuestion(event, line[1] >> 8, line[1] & 0xff);
    default:
      return EventScript::GoOn();
  }
}

}  // namespace

void AvatarEventData::Load(StringArrayStream& columns) { columns.Read(id_, limitTimes_, termScript_, execScript_); }

void AvatarEventData::NewGame() { exeNum_ = 0; }
void AvatarEventData::Serialize(SaveWriter& out) const { out.WriteInt(exeNum_); }
void AvatarEventData::Deserialize(SaveReader& in) { exeNum_ = in.ReadInt(); }

// The limit is tested before the terms, so a used-up event costs no term checks. Nothing is
// counted unless the event really is queued.
bool AvatarEventData::ExeAutoEvent(bool exe, bool term) {
  if (!exe || exeNum_ >= limitTimes_) return false;
  if (term && !CheckTerm()) return false;

  ++exeNum_;
  // New events enter at the front of the stock, ahead of those already waiting.
  rows::Company().avatarEventStock_.InsertElementAt(New<DelayEvent>(id_), 0);
  return true;
}

// Ignores the term script; only the run limit can refuse the start. A script that ends without a
// screen still counts as a run and returns true.
bool AvatarEventData::StartEvent(int charType, int charIndex, std::string_view rep) {
  if (exeNum_ >= limitTimes_) return false;

  ++exeNum_;
  // The event lives only for this call. Each step passes delay as true, so waits before the first
  // screen are used up in the loop instead of over real frames.
  DelayEvent event(id_, charType, charIndex, std::string(rep), 0);
  EventScript::Screens screens;
  while (screens.empty() && !EventScript::IsFinished(event)) screens = ExeEvent(event, true);
  EventScript::PushInOrder(std::move(screens));
  return true;
}

bool AvatarEventData::CheckTerm(const Array<Array<int>>& script) {
  return rows::AllTermsHold(script, TestPresidentTerm);
}

// The script comes from the event's own id, not from an object, so one call serves events of every
// row.
Array<Ref<SubForm>> AvatarEventData::ExeEvent(DelayEvent& event, bool delay) {
  if (!EventScript::IsDue(event, delay)) return {};
  return EventScript::Run(event, rows::Tables().avatarEventData_[event.eventID_]->execScript_, InterpretPresidentLine);
}
