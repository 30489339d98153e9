/*
 * Runs a meeting as a state machine: each update advances the current step, and a step answers
 * true once it has opened or closed a screen. The start settles the chair, the number of meetings
 * in a row and the payment. The next step draws the ideas, registers the meeting as the player's
 * pending one and saves, all before the outcome is shown, so that a replay needs no second payment
 * or draw. A normal meeting ends with a close or a fade to the office; a special one can go on to
 * friend screens and a bonus.
 */
#include "game/model/projects/Meeting.h"

#include <algorithm>
#include <atomic>
#include <numeric>

#include "base/Finally.h"
#include "framework/app/screen/Canvas.h"
#include "framework/runtime/JSystem.h"
#include "framework/runtime/JThread.h"
#include "framework/runtime/Log.h"
#include "game/data/tables/Balance.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/ItemData.h"
#include "game/data/tables/events/EventIds.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/data/tables/people/HelperData.h"
#include "game/model/company/Player.h"
#include "game/model/people/Avatar.h"
#include "game/model/people/FriendCompany.h"
#include "game/model/people/FriendGameData.h"
#include "game/model/staff/Staff.h"
#include "game/online/friends/MyFriend.h"
#include "game/play/develop/Treasure.h"
#include "game/play/office/GameForm.h"
#include "game/screens/AppData.h"
#include "game/screens/Counter.h"
#include "game/screens/FormManager.h"
#include "game/screens/MenuForm.h"
#include "game/screens/toolkit/Lib.h"
#include "game/store/shop/BillingForm.h"
#include "game/subforms/friends/SubFormMeetingFriendSelect.h"
#include "game/subforms/ideas/SubFormMeeting.h"

/// Looks a chair who is no friend yet up on the game service. Shared with the worker, which may outlive the meeting.
struct Meeting::FriendSearch {
  // Runs on the worker thread. The guard sets isDone on the way out, after found and succeeded
  // have been written, and does so after a failure too, so that ReadFriendSearch doesn't wait
  // forever.
  void Run(int friendId) {
    const Finally announceEnd([this] { isDone = true; });
    try {
      found = MyFriend::GetInstance()->CgiSearchFriend(std::to_string(friendId));
      // Tells that the call came back, not that it found anyone: found may still be null.
      succeeded = true;
    } catch (const ThreadAbortException&) {
      // An abort is passed on to the thread instead of being logged as a failed search.
      throw;
    } catch (const std::exception& failure) {
      Log::Info("ﾌﾚﾝﾄﾞ検索エラー", failure);
    }
  }

  // Written last by the worker and tested first by ReadFriendSearch, which is why the two plain
  // fields below need no lock.
  std::atomic<bool> isDone = false;
  bool succeeded = false;
  Ref<Friend> found;
};

namespace {

/// The second button of the start: another chair for a special meeting, several in a row for a normal one.
constexpr int SECOND_CHOICE = 1;
/// An idea that the company knows already is drawn again, so many times at most.
constexpr int KNOWN_IDEA_REDRAWS = 3;
constexpr int BONUS_ITEM_RANK_MAX = 5, FRIEND_APPLY_MAX_COUNT = 3;
/// By the chair's talent.
constexpr std::array<std::string_view, Avatar::TYPE_END> MEETING_COUNTER_NAMES{"mt_recruit", "mt_rare",  "mt_idea",
                                                                               "mt_help",    "mt_skill", "mt_evo"};

/// Null for an empty list.
template <class Row>
Row* DrawBonusRow(const Array<Row*>& rows) {
  if (rows.empty()) return nullptr;
  const int index = Lib::Random(rows.Length());
  return rows[index];
}

ItemData* DrawBonusItem(int flag) {
  // The rank limit is itself drawn, from 1 to BONUS_ITEM_RANK_MAX.
  const int maxRank = Lib::Random(BONUS_ITEM_RANK_MAX) + 1;
  return DrawBonusRow(AppData::GetInstance()->GetItemList(flag, maxRank));
}

HelperData* DrawBonusHelper() {
  Array<HelperData*> helpers = DataManager::GetInstance()->helperData_.ToArray();
  // When the filter leaves nobody, the draw gives null, and PayBonus then ends the meeting without
  // a bonus screen.
  std::erase_if(helpers, [](const HelperData* helper) { return helper->Check(HelperData::FLAG_PRESIDENT); });
  return DrawBonusRow(helpers);
}

// Draws once more when the idea equals the previous meeting's, then up to three times while the
// idea is already known, so five draws at the most. The later draws aren't compared with previous,
// and the last one stands whatever it is: a known or repeated idea can still be won.
IdeaData* DrawWonIdea(int points, int meetingType, const IdeaData* previous) {
  const AppData& world = *AppData::GetInstance();
  IdeaData* idea = world.GetIdea(points, meetingType);
  if (idea == previous) idea = world.GetIdea(points, meetingType);
  for (int redraws = 0; redraws < KNOWN_IDEA_REDRAWS && idea->find_; ++redraws) {
    idea = world.GetIdea(points, meetingType);
  }
  return idea;
}

void OpenBonusItem(const ItemData& item) {
  Player& player = *AppData::GetInstance()->player_;
  const int scatter = AppData::Random(-1, 1);
  // A rank 1 item with a scatter of -1 would come to 0; the box rank is held at 1 or more.
  const int boxRank = std::max(item.rank_ + scatter, 1);
  // The box is added first, so that it is there when the list for its kind is created.
  player.AddTreasureBox(Player::TREASURE_BOX_MEETING, {Treasure::TYPE_ITEM, item.id_, boxRank, 0, 0, 0});
  const Ref<SubForm> list = SubForm::CreateTreasureList(player.GetRoom(0), Player::TREASURE_BOX_MEETING);
  list->isFirstFrameDarken_ = true;
  AppData::Push(list);
}

// Takes away the player's reference to the meeting. The calling member goes on running afterwards,
// so another reference has to keep the object alive.
void DropPendingMeeting(bool saves) {
  AppData& world = *AppData::GetInstance();
  world.player_->meeting_ = nullptr;
  if (saves) world.AutoSave();
}

// FinishSpecial passes its own screen as the exception because more steps follow on it;
// UpdateFadeOut passes null, and the meeting's screen goes with the rest.
void CloseMenuScreens(const SubForm* except) {
  AppData::GetInstance()->RemoveAllSubForms(false, except);
  AppData::formMan_->menuForm_->SelectDevelopMenu();
}

}  // namespace

// Life

Ref<Meeting> Meeting::CreateMeeting(int type, bool isSkipBattle, bool isUseMeetingPoint, bool isBackToMain,
                                    bool isSkipHopeJoin, const Ref<SubForm>& meetingForm) {
  const Ref<Meeting> meeting = CreateMeeting(false, isSkipBattle);
  meeting->type_ = type;
  meeting->isUseMeetingPoint_ = isUseMeetingPoint;
  meeting->isBackToMain_ = isBackToMain;
  meeting->isSkipHopeJoin_ = isSkipHopeJoin;
  meeting->SetMeetingForm(meetingForm);
  return meeting;
}

Ref<Meeting> Meeting::CreateMeeting(bool isReplay, bool isSkipBattle) {
  const Ref<Meeting> meeting = New<Meeting>();
  meeting->isReplay_ = isReplay;
  meeting->isSkipBattle_ = isSkipBattle;
  return meeting;
}

// Resets what the scene counts and shows, but not step_, select_ or the settings. type_ and
// isSkipBattle_ must be set before, as the background and the opening event depend on them.
void Meeting::Init() {
  frame_ = stepFrame_ = fadeFrame_ = blindFrame_ = lingerFrame_ = hitIdeasNum_ = 0;
  ideaBalloonSize_ = ideaPointEggScaleFrame_ = -1;
  isPrepared_ = isGetIdeaComplete_ = false;
  textAry_ = {};
  ideaList_.clear();
  CreateOffScreen();
  InviteAttendants();
  // A replay keeps the chair and the bonus it was loaded with, which the lines below would reset.
  // Without attendants there is nothing to introduce, and UpdateStart closes the screen.
  if (isReplay_ || charaList_.empty()) return;

  const int introduction =
      type_ == TYPE_NORMAL ? EventIds::EV_FIRST_MEETING_SELECT : EventIds::EV_FIRST_REAL_MEETING_SELECT;
  StartEvent(isSkipBattle_ ? EventIds::EV_STAFFS_NEW_IDEA : introduction);
  recruitStaffDataId_ = -1;
  friendCompany_ = nullptr;
  // Read after friendCompany_ is cleared, so this is the talent of the company's own president.
  avatarType_ = GetAvatar()->GetTypeA();
}

bool Meeting::Update() {
  CountUp(frame_);
  if (UpdateStep()) return true;
  UpdateAvatar();
  // -1 means at rest. A pulse that starts at 0 counts up to 10 and drops back to -1 on the next
  // update.
  if (ideaPointEggScaleFrame_ >= 0 && ++ideaPointEggScaleFrame_ > EGG_PULSE_FRAMES) ideaPointEggScaleFrame_ = -1;
  return false;
}

// The step numbers don't follow the order of play: STEP_SEND_RESULT is the highest, yet it leads
// to STEP_WHITE_OUT2. The drawing code compares steps with <= and >=, so renumbering them changes
// what is shown.
bool Meeting::UpdateStep() {
  switch (step_) {
    case STEP_START:
      return UpdateStart();
    case STEP_READY:
      // The first update of this step settles the outcome; the entrance runs from the second on.
      isPrepared_ ? Iterate(&Meeting::UpdateReady) : PrepareOutcome();
      break;
    case STEP_BATTLE:
      Iterate(&Meeting::UpdateBattle);
      break;
    case STEP_IDEA_EXPLOSION:
      Iterate(&Meeting::UpdateIdeaExplosion);
      break;
    case STEP_WHITE_OUT:
      UpdateWhiteFade(STEP_WHITE_IN);
      break;
    case STEP_WHITE_IN:
      UpdateWhiteFade(STEP_CLOSE_BLIND);
      break;
    case STEP_CLOSE_BLIND:
      UpdateCloseBlind();
      break;
    case STEP_GET_IDEA_READY:
      UpdateGetIdeaReady();
      break;
    case STEP_GET_IDEA:
      return UpdateGetIdea();
    case STEP_SEND_RESULT:
      return UpdateSendResult();
    case STEP_WHITE_OUT2:
      return UpdateWhiteOut2();
    case STEP_FADE_OUT:
      return UpdateFadeOut();
  }
  return false;
}

void Meeting::Dispose() {
  DisposeOffScreen();
  ideaList_.clear();
}

bool Meeting::Close() {
  Screen()->Pop();
  return true;
}

// The choice at the start

Ref<Avatar> Meeting::GetAvatar() const {
  // Null stands for the company's own president.
  return friendCompany_ ? friendCompany_->avatar_ : AppData::GetInstance()->player_->avatar_;
}

int Meeting::GetMeetingTimes() const {
  // One point pays for one meeting: 3 points allow 3 in a row, 14 points are cut to 10.
  return std::min(AppData::GetInstance()->player_->GetMeetingPoint(), MEETING_COUNT_MAX);
}

int Meeting::CountChoices() const { return type_ == TYPE_SPECIAL || GetMeetingTimes() > 1 ? 2 : 1; }

bool Meeting::IsRecruitBlocked() const {
  return avatarType_ == Avatar::TYPE_FIND_STAFF && AppData::GetInstance()->player_->SubStaffRoomIsFull();
}

bool Meeting::UpdateStart() {
  if (charaList_.empty() && !isReplay_) return Close();
  // Comes before the keys are read, so that a chair picked on the friend screen already counts for
  // this update's start.
  TakeChosenChair();

  Canvas& canvas = *AppData::canvas_;
  const int choices = CountChoices();
  if (canvas.CheckKeyRepeat(Canvas::KEY_RIGHT)) {
    select_ = (select_ + 1) % choices;
  } else if (canvas.CheckKeyRepeat(Canvas::KEY_LEFT)) {
    // Adding choices before taking 1 off keeps the value from going negative: from 0 with two
    // choices, (0 + 2 - 1) % 2 gives 1.
    select_ = (select_ + choices - 1) % choices;
  }

  if (isSkipBattle_ || isReplay_ || canvas.CheckKeyPulse(Canvas::KEY_SELECT)) return Start();
  return AppData::IsPushSoftLabel(AppData::SOFT_MODORU) && Close();
}

void Meeting::TakeChosenChair() {
  constexpr int CHOSEN = 1;
  // Emptying form_ takes the choice once. It also matters later: UpdateSendResult reads a form_
  // that is still set as a result already sent.
  const Ref<SubForm> choice = std::exchange(form_, nullptr);
  if (!choice || choice->GetResult() != CHOSEN) return;
  friendCompany_ = choice->As<SubFormMeetingFriendSelect>().ChosenCompany();
  if (GetAvatar() == AppData::GetInstance()->player_->avatar_) friendCompany_ = nullptr;
  avatarType_ = GetAvatar()->GetTypeA();
}

bool Meeting::Start() {
  AppData& world = *AppData::GetInstance();
  world.save_->ints[AppData::SAVEI_APPEALS_MEETING_POINT] = 0;
  // When this answers true, step_ is still STEP_START, and the player comes back to the same
  // choice. A replay skips both branches, since its count and payment belong to the first showing.
  if (!isReplay_ && type_ == TYPE_SPECIAL && StartSpecial()) return true;
  if (!isReplay_ && type_ == TYPE_NORMAL) {
    meetingCount_ = select_ == SECOND_CHOICE ? GetMeetingTimes() : 1;
    if (isUseMeetingPoint_) world.player_->UseMeetingPoint(meetingCount_);
  }

  // Without a battle the entrance counts as already over.
  stepFrame_ = isSkipBattle_ ? ENTRANCE_FRAMES : 0;
  step_ = STEP_READY;
  Screen()->SetSoftLabel(AppData::SOFT_NONE, AppData::SOFT_NONE);
  return false;
}

// True when another screen opened instead of the meeting. The coins come last, so that changing
// the chair or being stopped by a full staff room costs nothing.
bool Meeting::StartSpecial() {
  const auto openInstead = [this](const Ref<FormBase>& form) {
    Screen()->Push(form);
    return true;
  };
  if (select_ == SECOND_CHOICE) return openInstead(form_ = SubForm::CreateSubForm(SubForm::TYPE_MEETING_FRIEND_SELECT));
  if (IsRecruitBlocked()) return openInstead(SubForm::CreateDialog(AppData::LT("控え室が満員で\n人材を探せません。")));
  if (!AppData::GetInstance()->player_->UseCoin(Balance::MEETING_COIN_NUM)) {
    return openInstead(New<BillingForm>(BillingForm::TYPE_GET_COIN_CHOICE));
  }
  // Must precede DecideBonus, which raises it to 2 for a chair who finds ideas.
  meetingCount_ = 1;
  DecideBonus();
  return false;
}

// The outcome

void Meeting::DecideBonus() {
  // Fills at most one of item_, helper_ and recruitStaffDataId_; PayBonus relies on that when it
  // takes the first one set.
  switch (avatarType_) {
    case Avatar::TYPE_FIND_STAFF:
      recruitStaffDataId_ = AppData::GetInstance()->ChooseMeetingRecruitStaffDataId();
      break;
    case Avatar::TYPE_FIND_RARE_ITEM:
      item_ = DrawBonusItem(ItemData::FLAG_MEETING_RARE);
      break;
    case Avatar::TYPE_FIND_IDEA:
      // This talent pays with a second idea inside the meeting, so nothing is left for PayBonus.
      ++meetingCount_;
      break;
    case Avatar::TYPE_FIND_HELPER:
      helper_ = DrawBonusHelper();
      break;
    case Avatar::TYPE_FIND_SKILL_ITEM:
      item_ = DrawBonusItem(ItemData::FLAG_MEETING_SKILL);
      break;
    case Avatar::TYPE_FIND_EVOLUTION_ITEM:
      item_ = DrawBonusItem(ItemData::FLAG_MEETING_EVOLUTION);
      break;
  }
}

void Meeting::DecideGetsIdeas() {
  ideaPoints_.clear();
  for (int meeting = 0; meeting < meetingCount_; ++meeting) {
    Array<int> points;
    for (const Ref<Staff>& attendant : charaList_) points.push_back(attendant->GetIdeaPoint(GetAvatar()));
    ideaPoints_.push_back(std::accumulate(points.begin(), points.end(), 0));
    // One egg per attendant: these points add up to ideaPoints_[0].
    if (meeting == 0) eggPoints_ = points;
  }
  ideaDataList_.clear();
  for (const int points : ideaPoints_) {
    ideaDataList_.push_back(DrawWonIdea(points, type_, ideaDataList_.empty() ? nullptr : ideaDataList_.back()));
  }
}

// Settles the ideas and makes the meeting pending before the save, which therefore holds the
// payment and the outcome together. A replay brings its ideas along: it just hands the first to
// the screen and doesn't save again.
void Meeting::PrepareOutcome() {
  isPrepared_ = true;
  if (!isReplay_) DecideGetsIdeas();
  if (!ideaDataList_.empty()) Screen()->As<SubFormMeeting>().SetWonIdea(ideaDataList_[0]->id_);
  if (isReplay_) return;

  AppData& world = *AppData::GetInstance();
  world.player_->meeting_ = shared_from_this();
  world.AutoSave();
}

// After the last card

bool Meeting::Finish() {
  if (type_ == TYPE_SPECIAL) return FinishSpecial();
  DisposeIdeaImages();
  DropPendingMeeting(!isSkipBattle_);
  // A tap that hurried the meeting must not start the next one.
  const Ref<SubForm> menu = AppData::formMan_->GetSubForm(SubForm::TYPE_MEETING_MENU);
  if (menu) menu->touchInvalidTime_ = JSystem::CurrentTimeMillis();
  if (!isBackToMain_) return Close();
  // The menus close at the end of the fade, in UpdateFadeOut, once the view is black.
  step_ = STEP_FADE_OUT;
  return false;
}

bool Meeting::FinishSpecial() {
  if (isBackToMain_) CloseMenuScreens(Screen().get());
  // Leaves at once: no friend application, no result sent and no bonus.
  if (isSkipHopeJoin_) {
    DisposeIdeaImages();
    DropPendingMeeting(true);
    return Close();
  }

  const int applications = AppData::GetInstance()->save_->ints[AppData::SAVEI_FRIEND_APPLY_COUNT];
  const bool isStranger = friendCompany_ && !friendCompany_->isRegisteredFriend_;
  // Applying is offered for a chair who is not yet a registered friend, while fewer than three
  // applications are counted, and not again in a replay.
  if (isStranger && !isReplay_ && applications < FRIEND_APPLY_MAX_COUNT) {
    friendSearch_ = std::make_shared<FriendSearch>();
    // The thread gets its own reference to the search and a copy of the id, so it doesn't touch
    // the meeting. step_ stays as it is until ReadFriendSearch takes the answer.
    JThread([search = friendSearch_, id = friendCompany_->friend_->friendId_] { search->Run(id); }).Start();
  } else {
    step_ = STEP_SEND_RESULT;
  }
  return false;
}

// After a failure the next press searches again. When that fails too, the meeting ends without the stranger.
bool Meeting::ReadFriendSearch() {
  if (!friendSearch_->isDone) return false;
  const std::shared_ptr<FriendSearch> search = std::exchange(friendSearch_, nullptr);
  // The exchange gives back the old flag: false at the first failure, which returns here with
  // friendSearch_ empty, and true at the second, which goes on.
  if (!search->succeeded && !std::exchange(hasSearchFailed_, true)) return false;
  // Set before the application screen opens, so that the meeting goes on from there when that
  // screen closes.
  step_ = STEP_SEND_RESULT;

  const MyFriend& friends = *MyFriend::GetInstance();
  if (!search->found || friends.GetFriendList().Length() >= friends.FRIEND_MAX) return false;
  Screen()->Push(SubForm2::CreateFriendApply(friendCompany_, search->found));
  return true;
}

// Runs twice for a friend's chair: the first pass opens the screen and remembers it in form_, the
// second finds it there and moves on. The own president and replays go straight on.
bool Meeting::UpdateSendResult() {
  const bool isSent = std::exchange(form_, nullptr) != nullptr;
  if (isSent || isReplay_ || !friendCompany_) {
    step_ = STEP_WHITE_OUT2;
    return false;
  }
  const FriendGameData& chair = *friendCompany_->friend_;
  form_ = SubForm2::CreateFriendData(SubForm2::FRIEND_DATA_MODE_SEND_TO_FRIEND,
                                     {SubForm2::FRIEND_DATA_TYPE_MEETING, chair.friendId_, chair.recordNumber_});
  Screen()->Push(form_);
  return true;
}

bool Meeting::UpdateWhiteOut2() {
  if (!AppData::canvas_->CheckKeyPulse(Canvas::KEY_SELECT) && ++fadeFrame_ <= WHITE_FADE_FRAMES) return false;
  DisposeIdeaImages();
  // The meeting's screen goes before PayBonus pushes the next one, which would otherwise lie on
  // top of it.
  Close();
  if (friendCompany_) ReleaseChair();
  if (!isReplay_) Lib::ConnectAccessCounter(MEETING_COUNTER_NAMES.at(avatarType_), Lib::COUNT_STATE_NUVRA_SERVICE);
  PayBonus();
  return true;
}

/// A friend rests before the next meeting; a stranger is forgotten.
void Meeting::ReleaseChair() {
  AppData& world = *AppData::GetInstance();
  if (!friendCompany_->isRegisteredFriend_) {
    // The meeting's own reference keeps the company alive here, and the next line still needs its
    // friend_.
    std::erase(world.friendCompanyList_, friendCompany_);
    std::erase(world.friendGameDataList_, friendCompany_->friend_);
    return;
  }
  world.player_->friendMeetingRevivalTimes_[friendCompany_->friend_->friendId_] = Balance::FRIEND_MEETING_REVIVAL_TIME;
}

// The meeting stays pending until the bonus screen closes. What is handed over here leaves it, so that a save in
// between doesn't hold it twice.
void Meeting::PayBonus() {
  if (const ItemData* item = std::exchange(item_, nullptr)) {
    OpenBonusItem(*item);
  } else if (recruitStaffDataId_ != -1) {
    // The id is passed on but not cleared, so this bonus stays part of the pending meeting while
    // the screen is open.
    AppData::Push(SubForm::CreateHopeJoin(false, isBackToMain_, {}, true, recruitStaffDataId_));
  } else if (HelperData* helper = std::exchange(helper_, nullptr)) {
    AppData::GetInstance()->player_->AddHelper(helper);
    AppData::Push(SubForm::CreateGetHelper(helper));
  } else {
    // Reached by a chair who finds ideas, or when the draw found no item or helper. No screen
    // follows, so the pending meeting ends here.
    DropPendingMeeting(true);
  }
}

bool Meeting::UpdateFadeOut() {
  if (++fadeFrame_ <= BLACK_FADE_FRAMES) return false;
  if (!isBackToMain_) return Close();
  // Also removes the meeting's own screen, which is why Close isn't called on this path.
  CloseMenuScreens(nullptr);
  AppData::GetInstance()->frmGame_->StartFadeIn();
  return true;
}
