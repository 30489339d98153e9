/*
 * Plays scripted scenes, in which term lines say when an event may start and command lines show
 * screens or change the game. Each way of starting first asks CanRun, then raises exeNum_ and
 * makes a DelayEvent that carries speaker, text and value. That event is either queued in the
 * company's delayEventStock_ or stepped at once. NextStoryScreens feeds the script to
 * InterpretStoryLine, whose helpers answer with screens, a pause or the wish to go on. Only the
 * run count is saved.
 */
#include "game/data/tables/events/EventData.h"

#include <algorithm>

#include "framework/language/Language.h"
#include "game/data/SaveContext.h"
#include "game/data/tables/RowSupport.h"
#include "game/data/tables/StringArrayStream.h"
#include "game/data/tables/company/ItemData.h"
#include "game/data/tables/company/PrizeData.h"
#include "game/data/tables/company/TrophyData.h"
#include "game/data/tables/events/EventMessageData.h"
#include "game/data/tables/events/EventScript.h"
#include "game/data/tables/events/TalkData.h"
#include "game/data/tables/games/AwardData.h"
#include "game/data/tables/games/PlatformData.h"
#include "game/model/company/DelayEvent.h"
#include "game/model/company/Player.h"
#include "game/model/company/Surroundings.h"
#include "game/model/office/Room.h"
#include "game/model/staff/Staff.h"
#include "game/screens/toolkit/FormOperations.h"
#include "game/subforms/SubForm.h"

namespace {

using EventScript::GoOn, EventScript::Outcome, EventScript::Pause, EventScript::Show;

// What the terms for logins and fans are compared with.
constexpr int ASSUMED_LOGINS = 1, ASSUMED_FANS = 1'000'000'000;
// The array is sized by SPECIAL_COMMAND_END, so more names than that would not compile.
constexpr std::array<const char*, Player::SPECIAL_COMMAND_END> SPECIAL_COMMAND_SHORT_NAMES{"回復", "改良", "広告"};

// Tests one term line by its first number. Login, fan, download and rank terms hand the next two
// numbers to Comp, whereas the others read the second number as a row or a minimum: {9, 5000}
// holds from 5000 money up. Kinds without a case here give no answer.
std::optional<bool> TestStoryTerm(const Array<int>& line) {
  const auto compare = [&](std::int64_t actual) { return GameWorld::Comp(line[1], line[2], actual); };
  switch (line[0]) {
    case EventData::TERM_LOGIN:
      return compare(ASSUMED_LOGINS);
    case EventData::TERM_FANS:
      return compare(ASSUMED_FANS);
    case EventData::TERM_DL:
      return compare(rows::SavedLong(GameWorld::SAVEL_DOWNLOADS_MAX));
    case EventData::TERM_RANK:
      return compare(rows::Company().rank_);
    case EventData::TERM_TROPHY:
      return rows::Tables().trophyData_[line[1]]->IsComplete();
    case EventData::TERM_EVENT:
      return rows::Tables().eventData_[line[1]]->IsExecuted();
    case EventData::TERM_MONEY:
      return rows::Company().GetMoney() >= line[1];
    case EventData::TERM_GAMES_NUM:
      return rows::SavedInt(GameWorld::SAVEI_GAMES_NUM) >= line[1];
    default:
      return std::nullopt;
  }
}

/// The event's own speaker. Without one in the company, somebody of the first staffed floor takes the part for the rest
/// of the event.
Ref<Staff> ChooseSpeaker(DelayEvent& event) {
  // A negative id, such as NO_SPEAKER, skips the lookup. An id that finds nobody falls through to
  // the search below.
  if (event.charIndex_ >= 0) {
    if (Ref<Staff> speaker = rows::Company().GetStaffByUniqueId(event.charIndex_)) return speaker;
  }
  for (int floor = 0; floor < rows::Company().GetRoomsNum(); ++floor) {
    const Ref<Staff> speaker = rows::Company().GetRoom(floor)->GetStaffRandom();
    if (!speaker) continue;
    // The pick is random, so its id is kept in the event; later talk lines then find the same
    // person instead of drawing again.
    event.charIndex_ = speaker->uniqueId_;
    return speaker;
  }
  return nullptr;
}

// Only talks marked TYPE_STAFF need a staff member. If no floor has anybody to speak, the line is
// skipped and the script goes on.
Outcome Talk(DelayEvent& event, int talkId) {
  if (rows::Tables().talkData_[talkId]->charIndex_ != TalkData::TYPE_STAFF) {
    return Show(SubForm::CreateTalk(talkId, event.repParam_));
  }
  const Ref<Staff> speaker = ChooseSpeaker(event);
  return speaker ? Show(SubForm::CreateStaffTalk(talkId, speaker, event.repParam_)) : GoOn();
}

// Yields two screens, the notice and then the paper itself, so callers that return a single screen
// must queue the first one separately.
Outcome PublishNews(const DelayEvent& event, int newsId) {
  const std::string notice = Language::LT("<0>\nが発行されました", Language::LT("zaru新聞"));
  return {.screens = {SubForm::CreateDialog(notice), SubForm::CreateNews(newsId, event.repParam_)}};
}

/// `reward` is paid out by the screen when it closes.
Outcome ShowMessage(const DelayEvent& event, int messageId, const std::string& text, const Array<int>& reward = {}) {
  return Show(SubForm::CreateEvent(messageId, text, event.value_, reward));
}

// The line is item, count and message, the last two optional. The item is added right here, not by
// the message screen, so it is received even without a message.
Outcome GiveItem(const DelayEvent& event, const Array<int>& line) {
  ItemData* item = rows::Tables().itemData_[line[1]];
  // A missing count means 1, and a count of 0 or less is raised to 1.
  const int count = line.Length() > 2 ? std::max(line[2], 1) : 1;
  const int messageId = line.Length() > 3 ? line[3] : -1;
  if (item->Add(count)) return messageId == -1 ? GoOn() : ShowMessage(event, messageId, item->name_);

  rows::Trace("[EventData.exeEvent] ｱｲﾃﾑﾎﾞｯｸｽいっぱい。");
  // When the item cannot be added, a separate notice event supplies the screen. That event counts
  // its own run and may refuse, in which case the script simply goes on.
  EventData* notice = rows::Tables().eventData_[EventData::EV_NO_ITEM_CAPACITY];
  const Ref<SubForm> screen = notice->CreateEventForms(EventData::NO_SPEAKER, EventData::NO_SPEAKER, item->name_);
  return screen ? Show(screen) : GoOn();
}

// The award is not named by the script but taken from the saved current award, which must
// therefore be set before this line runs. With message -1 no screen is made and so no reward is
// handed over.
Outcome GiveAwardPrize(const DelayEvent& event, int messageId) {
  if (messageId == -1) return GoOn();
  const std::int64_t prize = rows::Tables().awardData_[rows::SavedInt(GameWorld::SAVEI_CURRENT_GAME_AWARD)]->GetPrize();
  return ShowMessage(event, messageId, GameWorld::CommaSeparate(prize),
                     {EventData::SCR_GET_AWARD, static_cast<int>(prize)});
}

// Reads up to the fourth number, so the line needs all four: command, command index, amount and
// message. An index outside the name table throws. Name and amount travel as one text split by a
// tab, and the whole line serves as the reward.
Outcome GiveSpecialCommand(const DelayEvent& event, const Array<int>& line) {
  const std::string name(SPECIAL_COMMAND_SHORT_NAMES.at(line[1]));
  return ShowMessage(event, line[3], name + "\t" + std::to_string(line[2]), line);
}

// The platform is marked found before its screen is made; an id of -1 only pauses.
Outcome RevealPlatform(int platformId) {
  if (platformId == -1) return Pause();
  PlatformData* platform = rows::Tables().platformData_[platformId];
  platform->Find();
  return Show(SubForm::CreateNewPlatformEvent(platform));
}

// Shows nothing by itself. Setting find_ is what lets the prize become due and lets its trophies
// be earned.
Outcome RevealPrize(int prizeId) {
  if (prizeId == -1) return Pause();
  rows::Tables().prizeData_[prizeId]->find_ = true;
  rows::Trace("景品[", prizeId, "] 発見");
  return Pause();
}

// The announcement is queued as an event of its own, with its terms skipped and the award's name
// as its text. It does not appear among this script's screens.
Outcome RevealAward(int awardId) {
  AwardData* award = rows::Tables().awardData_[awardId];
  award->find_ = true;
  rows::Tables().eventData_[EventData::EV_GAME_AWARDS_FIND]->ExeAutoEvent(true, false, award->name_);
  return Pause();
}

Outcome OfferAwards() {
  const Ref<SubForm> screen = SubForm::CreateSubForm(SubForm::TYPE_GAME_AWARDS_SELECT);
  screen->isFirstFrameDarken_ = true;
  return Show(screen);
}

// Carries out one command line, chosen by its first number. Commands that only change state return
// a pause, those with something to show return screens, and an unknown command is passed over.
Outcome InterpretStoryLine(DelayEvent& event, const Array<int>& line) {
  switch (line[0]) {
    case EventData::SCR_TALK:
      return Talk(event, line[1]);
    case EventData::SCR_DELAY:
      event.delayFrame_ = line[1];
      return Pause();
    case EventData::SCR_NEWS:
      return PublishNews(event, line[1]);
    case EventData::SCR_EV_MSG:
      // A third number replaces the event's text: {3, 12, 5000} shows message 12 with 5000 as its
      // text, while {3, 12} shows it with repParam_.
      return ShowMessage(event, line[1], line.Length() > 2 ? GameWorld::CommaSeparate(line[2]) : event.repParam_);
    case EventData::SCR_GET_ITEM:
      return GiveItem(event, line);
    case EventData::SCR_GET_AWARD:
      return GiveAwardPrize(event, line[1]);
    case EventData::SCR_NEW_PLATFORM:
      return RevealPlatform(line[1]);
    case EventData::SCR_PRIZE_FIND:
      return RevealPrize(line[1]);
    case EventData::SCR_ADD_MENU:
      rows::Company().AddMenu(line[1]);
      return Pause();
    case EventData::SCR_GAME_AWARD_FIND:
      return RevealAward(line[1]);
    case EventData::SCR_GAME_AWARD_SELECT:
      return OfferAwards();
    case EventData::SCR_GET_MONEY:
      // The whole line becomes the reward, so its first number tells the screen what to pay and
      // the second how much. Nothing is paid at this point.
      return ShowMessage(event, EventMessageData::ID_GET_MONEY, GameWorld::CommaSeparate(line[1]), line);
    case EventData::SCR_GET_COIN:
      return ShowMessage(event, EventMessageData::ID_GET_COIN, std::to_string(line[1]), line);
    case EventData::SCR_SUB_FORM:
      return Show(SubForm::CreateSubForm(line[1]));
    case EventData::SCR_SPECIAL_COMMAND:
      return GiveSpecialCommand(event, line);
    default:
      return GoOn();
  }
}

// The shared step behind pushed, queued and single-screen events. It gives an empty list while the
// event is still waiting or when it has no row, so empty does not mean that the script has ended;
// callers ask IsFinished for that.
EventScript::Screens NextStoryScreens(DelayEvent& event, bool delay) {
  if (!EventScript::IsDue(event, delay) || event.eventID_ == -1) return {};
  return EventScript::Run(event, rows::Tables().eventData_[event.eventID_]->execScript_, InterpretStoryLine);
}

}  // namespace

void EventData::Load(StringArrayStream& columns) {
  columns.Read(id_);
  // The column is inverted: 0 limits the event to one run, and any other value lets it repeat.
  oneLimit_ = columns.GetByte() == 0;
  columns.Read(termScript_, execScript_);
}

void EventData::NewGame() { exeNum_ = 0; }
void EventData::Serialize(SaveWriter& out) const { out.WriteInt(exeNum_); }
void EventData::Deserialize(SaveReader& in) { exeNum_ = in.ReadInt(); }

// Skips the term script; callers who need the terms use ExeAutoEvent. The run is counted before
// the script starts, so a one-time event that is started again from within its own script is
// refused.
bool EventData::StartEvent(int charType, int charIndex, std::string_view rep, int value, bool push) {
  // During a developer battle only the two award entry events may start this way. The refusal
  // comes before counting, so a blocked one-time event keeps its run.
  if (surroundings::IsDeveloperBattle() && id_ != EV_AWARDS_ENTRY && id_ != EV_AWARDS_NO_ENTRY) return false;
  if (!CanRun()) return false;

  ++exeNum_;
  const Ref<DelayEvent> event = New<DelayEvent>(id_, charType, charIndex, std::string(rep), value);
  if (!push) {
    // Queued events go to the front of the stock, ahead of older ones.
    rows::Company().delayEventStock_.InsertElementAt(event, 0);
    return true;
  }
  EventScript::Screens screens;
  // Runs the script to its end in this one call. Each step counts as a frame of waiting, so delay
  // lines pass without real time and their screens simply follow one another.
  while (!EventScript::IsFinished(*event)) {
    for (const Ref<SubForm>& screen : NextStoryScreens(*event, true)) screens.push_back(screen);
  }
  EventScript::PushInOrder(std::move(screens));
  return true;
}

// Shorthand for starting a row by id without a speaker; push keeps its default, so the screens are
// pushed at once.
bool StartEvent(int id, std::string_view text, int value) {
  return rows::Tables().eventData_[id]->StartEvent(EventData::NO_SPEAKER, EventData::NO_SPEAKER, text, value);
}

// Returns false without counting when any condition fails, so it can be called again until the
// terms hold. The script itself does not run here; the event only waits in the stock.
bool EventData::ExeAutoEvent(bool exe, bool term, std::string_view rep, int value) {
  if (!exe || !CanRun()) return false;
  if (term && !CheckTerm(termScript_)) return false;

  ++exeNum_;
  rows::Company().delayEventStock_.InsertElementAt(
      New<DelayEvent>(id_, NO_SPEAKER, NO_SPEAKER, std::string(rep), value), 0);
  return true;
}

// Steps a temporary event until a screen comes out, then drops it, so commands after that screen
// are not carried out. Null can also mean that the script ended without showing anything, although
// the run was counted.
Ref<SubForm> EventData::CreateEventForms(int charType, int charIndex, std::string_view rep) {
  if (!CanRun()) return nullptr;

  ++exeNum_;
  DelayEvent event(id_, charType, charIndex, std::string(rep), 0);
  Ref<SubForm> screen;
  while (!screen && !EventScript::IsFinished(event)) screen = ExeEvent(event, true);
  return screen;
}

bool EventData::CheckTerm(const Array<Array<int>>& script) { return rows::AllTermsHold(script, TestStoryTerm); }

// Reduces a step to one returned screen. When a line yields two, as news does, the notice is
// queued through FormOperations and the paper is returned.
Ref<SubForm> EventData::ExeEvent(DelayEvent& event, bool delay) {
  const EventScript::Screens screens = NextStoryScreens(event, delay);
  if (screens.empty()) return nullptr;
  // The dispatcher queues the returned screen behind these.
  for (int i = 0; i + 1 < screens.Length(); ++i) FormOperations::AddEventForm(screens[i]);
  return screens.back();
}
