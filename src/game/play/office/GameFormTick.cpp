/*
 * Advances the office tick by tick. _update holds still under a dialog or a sliding menu;
 * otherwise it moves the clocks, lets TickState run the current state, and calls FinishTick for
 * the camera, labels and fades when that state answers GO_ON. END skips this last part, and
 * END_FRAME also makes _update return false, to keep a second tick out of the frame. Play begins
 * with the fade-in, which steps aside once to fetch data and ends in STATE_NORMAL. There, waiting
 * screens come before input, and input before rooms, sale and events.
 */
#include <algorithm>

#include "framework/app/screen/Canvas.h"
#include "framework/resources/ResourceManager.h"
#include "framework/resources/sound/SoundPlayer.h"
#include "framework/resources/sprites/Seb.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/math/Graph.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/events/EventData.h"
#include "game/data/tables/games/PlatformData.h"
#include "game/model/company/GameRecord.h"
#include "game/model/company/Player.h"
#include "game/model/office/Camera.h"
#include "game/model/office/Room.h"
#include "game/model/people/Avatar.h"
#include "game/model/people/FriendCompany.h"
#include "game/model/projects/Outsourcing.h"
#include "game/model/projects/Proposal.h"
#include "game/online/mail/MailManager.h"
#include "game/play/develop/DevelopForm.h"
#include "game/play/office/BuyerPanels.h"
#include "game/play/office/GameForm.h"
#include "game/play/office/ReleaseRoulette.h"
#include "game/play/office/TrophyBanner.h"
#include "game/screens/AppData.h"
#include "game/screens/Counter.h"
#include "game/screens/FormManager.h"
#include "game/screens/MenuForm.h"
#include "game/screens/surfaces/GameView.h"
#include "game/subforms/bonus/AppLinks.h"
#include "game/subforms/friends/SubForm2.h"
#include "resources/ResGame.h"
#include "resources/ResHuman.h"

namespace {

constexpr int OFFICE_FADE_IN_SPEED = 8, MUSIC_FADE_IN_SPEED = 20, HALF_FADED = 50;
// The phase puts the notification refresh at frames 40, 140 and 240, apart from the trophy check
// at 0, 100 and 200.
constexpr int NOTIFICATION_PERIOD = 100, NOTIFICATION_PHASE = 40, TWINKLE_PERIOD = 60, TROPHY_PERIOD = 100;
constexpr int SALE_TIME_OF_A_TICK = 50;
constexpr int GAMES_BETWEEN_FESTS = 6, SALE_TIME_LEFT_AT_FEST = 20000;
constexpr int PLANNING_NOT_WORTH_HURRYING = 30000;  // ms
constexpr int INSPIRATION_FADE_FRAMES = 20, INSPIRATION_ALPHA = 230;

/// A week begins at SALE_TIME_LEFT_AT_FEST, and the next tick draws its event in town. The invitation waits until that
/// is known, for the later boost takes the place of the other. Again after a restart, until the player has answered.
void QueueGameFestIfDue(const Proposal& title) {
  const AppData& world = *AppData::GetInstance();
  const int games = world.save_->ints[AppData::SAVEI_GAMES_NUM];
  if (title.isGameFestExecuted_ || !title.IsSaling() || title.restTime_ >= SALE_TIME_LEFT_AT_FEST) return;
  // With the count at 6 or 12 the fest is due, at 7 it is not. Zero needs its own test, as 0 % 6
  // is 0 too.
  if (games <= 0 || games % GAMES_BETWEEN_FESTS != 0 || world.player_->HasWaitingScreens()) return;
  if (ReleaseRoulette::IsTelling()) return;

  EventData& invitation = *world.dataMan_->eventData_[EventIds::EV_GAME_FEST];
  const Ref<SubForm> talk = invitation.CreateEventForms();
  if (talk) AppData::AddEventForm(talk);
  AppData::AddEventForm(SubForm::CreateSubForm(SubForm::TYPE_GAME_FEST_SELECT));
}

/// Boxes that no queued screen is going to open: the exhibition's, and those won before a restart. A release opens its
/// own.
void QueueWonBoxes(const Player& player) {
  if (!player.delayEventStock_.IsEmpty() || player.HasWaitingScreens()) return;
  // Waiting screens were checked once above, so several kinds of box can be queued in one call, in
  // this order.
  for (const int kind :
       {Player::TREASURE_BOX_GAME_AWARDS, Player::TREASURE_BOX_GAME_FEST, Player::TREASURE_BOX_MEETING}) {
    if (player.GetTreasureBoxesNumAt(kind) == 0) continue;
    const Ref<SubForm> boxes = SubForm::CreateTreasureList(player.GetRoom(0), kind);
    boxes->isFirstFrameDarken_ = true;
    AppData::AddEventForm(boxes);
  }
}

}  // namespace

bool GameForm::_update(int frameCount) {
  VIEW_W = view_->GetGameWidth();
  VIEW_H = view_->GetGameHeight();
  if (dialog_) return true;
  // From the second tick on, another form on top stops the run; the first tick goes ahead even
  // behind one.
  if (frameCount > 0 && !AppData::IsTopForm(this)) return false;
  if (apdat_->frmMenu_->IsSliding()) {
    // AnimateButtons then starts the fade of the board from zero again when the slide is over.
    inspirationPointAlpha_ = inspirationPointWait_ = 0;
    return true;
  }

  // The clocks come first, so the state sees the new frame_, and the sprites keep moving in ticks
  // that end early.
  AdvanceClocks();
  const Tick outcome = TickState();
  if (outcome == Tick::GO_ON) FinishTick();
  return outcome != Tick::END_FRAME;
}

void GameForm::AdvanceClocks() {
  CountUp(frame_);
  if (frame_ % NOTIFICATION_PERIOD == NOTIFICATION_PHASE) UpdateNotifyValue();

  apdat_->UpdateEffect();
  apdat_->resHuman_->seb[RESHUMAN_SEB_CHARA_SAMPLE00]->Frame();
  for (const int sprite : {RESGAME_SEB_FRIEND_ROOM, RESGAME_SEB_DL_PLUS, RESGAME_SEB_DL_MINUS}) {
    apdat_->resGame_->seb[sprite]->Frame();
  }
  apdat_->player_->avatar_->Frame();
  for (const Ref<FriendCompany>& company : apdat_->friendCompanyList_) {
    if (company && company->avatar_) company->avatar_->Frame();
  }
  if (frame_ % TWINKLE_PERIOD == 0) sky_.Twinkle();
}

GameForm::Tick GameForm::TickState() {
  if (IsFurnitureMode()) return TickFurniture();
  switch (state_) {
    case STATE_FADE_IN:
      return TickFadeIn();
    case STATE_GET_TIME:
      return TickGetTime();
    case STATE_NORMAL:
      return TickNormal();
    case STATE_ADD_FLOOR:
      return TickAddFloor();
    case STATE_CATCH:
      return TickCatch();
  }
  return Tick::GO_ON;
}

void GameForm::FinishTick() {
  // Done here so that the bubbles go on in the furniture modes as well, where TickNormal does not
  // run the rooms' Update.
  for (const auto& room : apdat_->player_->rooms_) room->UpdateFukidashi();
  ::Camera& camera = *::Camera::GetInstance();
  // Relies on the order of the enum: a state put between these two gets a moving camera as well.
  if (state_ >= STATE_NORMAL && state_ <= STATE_ADD_FLOOR) camera.Update();
  ShowSoftLabelsOfState();

  const bool isDragged = touchDragCamera_ && view_->CheckFirstTouch(GameView::ID_CAMERA);
  const bool scrolls = camera.touchCameraSpeed_.z_ != 0 || isDragged || canvas_->CheckKeyState(Canvas::KEY_DOWN) ||
                       canvas_->CheckKeyState(Canvas::KEY_UP);
  // While scrolling, the count is held at minus SCROLL_BAR_FADE_FRAMES. Afterwards it climbs by
  // one a tick, so that many ticks pass before it reaches zero, where the easing from 255 to 0
  // starts.
  scrollBarFrame_ = scrolls ? -SCROLL_BAR_FADE_FRAMES : std::min(scrollBarFrame_ + 1, SCROLL_BAR_FADE_FRAMES);
  scrollBarAlpha_ = Graph::Easing(255, 0, SCROLL_BAR_FADE_FRAMES, scrollBarFrame_, -80);
  // -1 means that no fade is running. A count from zero up goes on to VIEW_FADE_FRAMES and then
  // falls back to -1.
  if (fadeFrame_ >= 0 && ++fadeFrame_ > VIEW_FADE_FRAMES) fadeFrame_ = -1;
}

void GameForm::ShowSoftLabelsOfState() {
  const int bonus = HasAppPage() ? AppData::SOFT_BONUS : AppData::SOFT_NONE;
  if (state_ == STATE_NORMAL) ShowSoftLabels(AppData::SOFT_SAVE, bonus);
  if (state_ == STATE_ADD_FLOOR) ShowSoftLabels(AppData::SOFT_NONE, AppData::SOFT_NONE);
  if (IsFurnitureMode()) {
    // A prize offers no finish button. The way out without placing it is the back button, which
    // TickFurniture reports as result 1.
    ShowSoftLabels(Check(FLAG_FROM_GET_PRIZE) ? AppData::SOFT_NONE : AppData::SOFT_COMPLETE, AppData::SOFT_MODORU);
  }
}

// The way in

GameForm::Tick GameForm::TickFadeIn() {
  // With fadeRatio_ at 52 and no data fetched yet, this tick gives 44 and goes to STATE_GET_TIME.
  // The return visit gives 36 and may start a sale; 28, 20, 12 and 4 follow, until -4 is set to 0
  // and play begins.
  fadeRatio_ -= OFFICE_FADE_IN_SPEED;
  const int fullVolume = apdat_->sysSave_->ints[AppData::SYSSAVEI_BGM_LEVEL] * VOLUME_STEP;
  bgmVolume_ = std::min(bgmVolume_ + MUSIC_FADE_IN_SPEED, fullVolume);
  SoundPlayer::GetInstance().SetVolume(SoundBase::TYPE_BGM, bgmVolume_);
  SoundPlayer::GetInstance().SetMute(SoundBase::TYPE_BGM, bgmVolume_ == 0);
  if (fadeRatio_ >= HALF_FADED) return Tick::END;

  Player& player = *apdat_->player_;
  if (fadeRatio_ < 0) {
    fadeRatio_ = 0;
    for (PlatformData* platform : apdat_->dataMan_->platformData_) platform->Init();
    if (player.ItemboxIsOverflowing()) Push(SubForm::CreateSubForm(SubForm::TYPE_ITEM_BOX_FULL));
    ChangeState(STATE_NORMAL);
  } else if (!obtainedTime_) {
    state_ = STATE_GET_TIME;
  } else if (Check(FLAG_SELLING_START)) {
    BitOff(FLAG_SELLING_START);
    player.OnStartSelling();
  }
  return Tick::END;
}

GameForm::Tick GameForm::TickGetTime() {
  // Set before anything is pushed, so the fade-in does not come back here a second time.
  obtainedTime_ = true;
  state_ = STATE_FADE_IN;
  if (Config::DEBUG) {
    Push(SubForm::CreateSubForm(SubForm::TYPE_TIME_DIALOG));
    return Tick::GO_ON;
  }
  Player& player = *apdat_->player_;
  player.friendMeetingNum_ = player.friendOutsorcingNum_ = player.friendMailNum_ = 0;
  Push(SubForm2::CreateFriendData(SubForm2::FRIEND_DATA_MODE_RECV_FRIEND | SubForm2::FRIEND_DATA_MODE_RECV_SEND));
  for (const int type : {Mail::TYPE_NOTICE, Mail::TYPE_INSTALL}) {
    if (MailManager::GetInstance()->Receive(type) > 0) apdat_->ReserveAutoSave();
  }
  return Tick::GO_ON;
}

// Ordinary play

GameForm::Tick GameForm::TickNormal() {
  Player& player = *apdat_->player_;
  apdat_->UpdateAnnounce();
  apdat_->UpdatePopup();
  apdat_->UpdateDelayPushForm();
  // Ends the frame, for the rest of the tick would run the office behind the screen just opened.
  if (OpenWaitingScreen()) return Tick::END_FRAME;
  QueueWonBoxes(player);

  UpdateFocus();
  if (const Ref<Staff> staff = GetFocusedStaff(); staff && canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
    // The cast gives both branches the type void, which StartCatch returns.
    trackingFocus_ ? static_cast<void>(Push(SubForm::CreateStaffMenu(staff))) : StartCatch(staff);
    return Tick::END_FRAME;
  }
  AnimateButtons();

  for (const auto& room : player.rooms_) room->Update();
  player.UpdateWeather();
  // The order matters: when the sale has just been closed, ExeEvent is not called and so cannot
  // start an event in the same tick.
  if (TickSale() != Tick::GO_ON || apdat_->ExeEvent(STATE_NORMAL)) return Tick::END_FRAME;

  TrophyBanner::Update();
  BuyerPanels::Update();
  ReleaseRoulette::Update();
  if (frame_ % TROPHY_PERIOD == 0) player.ExeTrophyEvent();
  player.Update();
  player.ExeEvent();
  AppData::UpdatePopupMessage();
  return Tick::GO_ON;
}

/// Goes on with a meeting, a battle or an outsourcing that the company is in the middle of. True when there is one.
bool GameForm::OpenWaitingScreen() {
  Player& player = *apdat_->player_;
  // First, for the battle may wait for its ideas.
  if (player.meeting_) return Push(SubForm::CreateMeeting(player.meeting_));
  // The exchange clears the request as it is read, so the form is changed once for it.
  if (std::exchange(player.continueDevelop_, false)) return formMan_->ChangeCurrentForm(apdat_->frmDevelop_);

  const Ref<Outsourcing> job = player.outsourcing_;
  if (!job) return false;
  apdat_->friendCompany_ = job->company_;
  return Push(SubForm::CreateOutsourcing(job->ideaPiece_, job->company_));
}

void GameForm::AnimateButtons() {
  const Player& player = *apdat_->player_;
  if (player.IsWaitingPlan()) {
    // The button slides out while planning has some way to go, and back in above 99% or with 30
    // seconds or less left. Outside planning it jumps to zero without a slide.
    const bool isNearlyDone =
        player.GetPlanningProgressRate() > 99 || player.GetRemainingPlanningTime() <= PLANNING_NOT_WORTH_HURRYING;
    speedDevelopButtonFrame_ = std::clamp(speedDevelopButtonFrame_ + (isNearlyDone ? -1 : 1), 0, BUTTON_SLIDE_FRAMES);
  } else {
    speedDevelopButtonFrame_ = 0;
  }
  inspirationPointWait_ = std::min(inspirationPointWait_ + 1, INSPIRATION_FADE_FRAMES);
  inspirationPointAlpha_ = Graph::Easing(0, INSPIRATION_ALPHA, INSPIRATION_FADE_FRAMES, inspirationPointWait_, -100);
}

GameForm::Tick GameForm::TickSale() {
  Player& player = *apdat_->player_;
  const Ref<Proposal> title = apdat_->proposal_;
  // UpdateSales would start the sale behind the ceremony that is still to come.
  if (!title || (!title->IsStarted() && player.HasWaitingScreens())) {
    salesReport_.Rest();
    return Tick::GO_ON;
  }

  title->UpdateSales();
  title->AdvanceTime(SALE_TIME_OF_A_TICK);
  // A title on sale needs a game record, for the pointer is used without a test.
  GameRecord& record = *player.GetLastGameRecord();
  record.downloads_ = title->GetTotalDownloads();
  record.review_ = title->review_;
  player.CheckJustDownLoads(record.downloads_);
  QueueGameFestIfDue(*title);

  // Once the sale is over, SlideOut is called tick after tick until it answers true, and then
  // EndSale closes it.
  if (!title->IsSaleEnd()) {
    salesReport_.Rest();
  } else if (salesReport_.SlideOut()) {
    EndSale();
    return Tick::END_FRAME;
  }
  return Tick::GO_ON;
}

void GameForm::EndSale() {
  darken_ = true;
  apdat_->ReserveAutoSave();
  MailManager& mailbox = *MailManager::GetInstance();
  // Fetched before the count, so letters that arrive now are in the popup's number.
  mailbox.Receive(Mail::TYPE_FAN_LETTER);
  if (const int letters = mailbox.GetUnopenedMailsNum(Mail::TYPE_FAN_LETTER); letters > 0) {
    apdat_->AddPopup(LT("ファンレターが <co=009dff><0>通</co> 届いてますよ!", letters));
  }
  Push(SubForm::CreateSellingEnd(apdat_->player_->GetRoom(0)));
}
