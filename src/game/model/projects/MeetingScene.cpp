/*
 * Plays a meeting as a scene: staff walk to their seats and throw eggs to the avatar and on to the
 * white board, then the ideas pass by as cards and are given out. The stages hand on to one
 * another by setting step_, and isSkipBattle_ leads from the entrance straight to the closing
 * blind. A seat number indexes CHARA_POSITIONS, charaList_, eggPoints_ and ideaList_ alike, so
 * these must keep one order. Stages also share stepFrame_ and hitIdeasNum_, which have to be back
 * at zero before the next stage counts with them.
 */
#include <algorithm>

#include "base/Numbers.h"
#include "base/Text.h"
#include "framework/app/screen/Canvas.h"
#include "framework/resources/ResourceManager.h"
#include "framework/resources/sprites/Seb.h"
#include "framework/runtime/math/FastMath.h"
#include "framework/runtime/math/Graph.h"
#include "game/data/tables/Balance.h"
#include "game/data/tables/events/EventIds.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/model/company/Player.h"
#include "game/model/office/Room.h"
#include "game/model/people/Avatar.h"
#include "game/model/people/FriendCompany.h"
#include "game/model/projects/Meeting.h"
#include "game/model/staff/Staff.h"
#include "game/screens/AppData.h"
#include "game/screens/MyFormBase.h"
#include "game/screens/toolkit/Lib.h"
#include "resources/ResCom.h"
#include "resources/ResEffect.h"
#include "resources/ResHuman.h"
#include "resources/ResMeeting.h"
#include "resources/ResSound.h"

namespace {

/// The attendants' seats, from the top left of the room.
const Array<Vector2D> CHARA_POSITIONS{{46, 64}, {35, 73}, {23, 83}, {194, 64}, {205, 73}, {217, 83},
                                      {59, 67}, {49, 77}, {36, 90}, {181, 67}, {191, 77}, {204, 90}};

/// How the people at one end of the table enter and look.
struct TableSide {
  // Pixels from the seat to the start of the walk: with -70 the seat at x 46 is entered from -24,
  // and with 70 the seat at 194 from 264.
  int entranceOffset;
  int walking, seated, cheering, afterCheering;
};
constexpr TableSide LEFT_TABLE_SIDE{-70, RESHUMAN_SEB_WALK_RIGHT, RESHUMAN_SEB_TYPING_LEFT,
                                    RESHUMAN_SEB_BANZAI_SIMPLE_RIGHT, RESHUMAN_SEB_WAIT_RIGHT};
constexpr TableSide RIGHT_TABLE_SIDE{70, RESHUMAN_SEB_WALK_DOWN, RESHUMAN_SEB_TYPING_UP,
                                     RESHUMAN_SEB_BANZAI_SIMPLE_DOWN, RESHUMAN_SEB_WAIT_DOWN};

// The left seats end at x 67 and the right ones begin at 181, so 120 parts them.
const TableSide& SideOfSeat(int seat) { return CHARA_POSITIONS[seat].x < 120 ? LEFT_TABLE_SIDE : RIGHT_TABLE_SIDE; }

constexpr int HURRIED_ITERATIONS = 4;
// The cards stand in a row, which moves on by one card at a time.
constexpr int FIRST_CARD_X = 254, CARD_PITCH = 150, CARD_GONE_X = -33, CARD_SLIDE_FRAMES = 6;
// Counted in updates after the card has slid in; a press can cut the time short.
constexpr int NEW_IDEA_SHOW_TIME = 100, KNOWN_IDEA_SHOW_TIME = 60;
constexpr int INFINITE_IDEA_KNOW_HOW = 5, LIMITED_IDEA_KNOW_HOW = 1;
// Degrees by which a new card turns per update, at first and once it has slowed down.
constexpr int CARD_START_SPEED = 50, CARD_LAST_SPEED = 5;

// Takes pixels and scales them to the finer units of the effect. The upward speed is negative,
// because y grows downward.
void AddMeetingSparkle(int x, int y, int scatterX, int scatterY) {
  constexpr int PIXEL = effects::PIXEL;
  const int dx = Lib::Random(-scatterX, scatterX);
  const int dy = Lib::Random(-scatterY, scatterY);
  const int vx = Lib::Random(-5, 5);
  const int vy = Lib::Random(-7, -2);
  AppData::GetInstance()->AddEffect(effects::FlyingSparkle{(x + dx) * PIXEL, (y + dy) * PIXEL, vx * PIXEL, vy * PIXEL},
                                    AppData::FORMID_SUB);
}

void AddMeetingBurst(int x, int y, int seb, int sound) {
  AppData& world = *AppData::GetInstance();
  world.AddEffect(effects::FireFlower{x, y, seb}, AppData::FORMID_SUB);
  world.PlaySe(sound);
}

void FaceAnyWay(Avatar& avatar) {
  avatar.headFlip_ = Lib::Random(2);
  avatar.bodyFlip_ = Lib::Random(2);
}

// Counts code points and not bytes, so that a Japanese character, three bytes long in UTF-8, is
// typed as one step of typedLength_.
int CountCharacters(const std::array<std::string, 3>& texts) {
  return static_cast<int>(ToUtf32(texts[0] + texts[1] + texts[2]).size());
}

}  // namespace

// The people

void Meeting::InviteAttendants() {
  // Only rooms with staff are drawn from, so the random pick cannot land on an empty one. If there
  // are none, the meeting has no attendants and the later stages run through with zero eggs. One
  // room may be drawn for several seats.
  Array<const Room*> floors;
  for (const auto& room : AppData::GetInstance()->player_->rooms_) {
    if (room->GetStaffsNum() > 0) floors.push_back(room.get());
  }
  charaList_.clear();
  remainingCharasNum_ = floors.empty() ? 0 : CHARA_NUMS.at(type_);
  for (int seat = 0; seat < remainingCharasNum_; ++seat) {
    const int floor = Lib::Random(floors.Length());
    Staff& attendant = *charaList_.emplace_back(floors[floor]->GetStaffCloneRandom());
    attendant.SetPos(CHARA_POSITIONS[seat].x + SideOfSeat(seat).entranceOffset, CHARA_POSITIONS[seat].y);
    attendant.ChangeSeb(SideOfSeat(seat).walking);
  }
}

void Meeting::AnimateAttendants() {
  for (const Ref<Staff>& attendant : charaList_) attendant->AdvanceSebFrame(1);
}

void Meeting::UpdateAvatar() {
  constexpr int TURN_INTERVAL = 20;
  if (frame_ % TURN_INTERVAL != 0) return;
  FaceAnyWay(*AppData::GetInstance()->player_->avatar_);
  if (friendCompany_) FaceAnyWay(*friendCompany_->avatar_);
}

// While the select key is held, one call runs the iteration up to four times. The loop stops as
// soon as step_ changes, since the method passed in belongs to the step that was current at the
// start and would otherwise work on the next one's state.
void Meeting::Iterate(void (Meeting::*iteration)()) {
  const int step = step_;
  const int count = AppData::canvas_->CheckKeyState(Canvas::KEY_SELECT) ? HURRIED_ITERATIONS : 1;
  for (int i = 0; i < count && step_ == step; ++i) (this->*iteration)();
}

void Meeting::UpdateReady() {
  // Tested before stepFrame_ moves on, so the last pass still places everyone exactly on the seat
  // before the next step begins.
  const bool hasArrived = stepFrame_ >= ENTRANCE_FRAMES;
  for (int seat = 0; seat < charaList_.Length(); ++seat) {
    Staff& attendant = *charaList_[seat];
    const int x = CHARA_POSITIONS[seat].x;
    attendant.x_ = Graph::Easing(x + SideOfSeat(seat).entranceOffset, x, ENTRANCE_FRAMES, stepFrame_, 80);
    // The walk slows down together with the movement, from eight animation frames per update to
    // one.
    attendant.AdvanceSebFrame(Graph::Easing(8, 1, ENTRANCE_FRAMES, stepFrame_, 80));
    if (hasArrived) attendant.ChangeSeb(SideOfSeat(seat).seated);
  }
  stepFrame_ = hasArrived ? 0 : stepFrame_ + 1;
  if (hasArrived) step_ = isSkipBattle_ ? STEP_CLOSE_BLIND : STEP_BATTLE;
}

// The eggs

void Meeting::UpdateBattle() {
  constexpr int FIRST_LAUNCH = 20, LAUNCH_INTERVAL = 10;
  AnimateAttendants();
  // One egg is launched per attendant, so the number of eggs is also the next seat to throw.
  const int seat = ideaList_.Length();
  // Seat 0 throws at frame 20, seat 1 at 30 and seat 2 at 40. The launch lengthens ideaList_,
  // which moves the awaited frame on by ten.
  if (++stepFrame_ == FIRST_LAUNCH + LAUNCH_INTERVAL * seat && seat < charaList_.Length()) {
    Staff& attendant = *charaList_[seat];
    attendant.ChangeSeb(SideOfSeat(seat).cheering);
    attendant.sebFrame_ = 0;
    attendant.reservedSebId_ = SideOfSeat(seat).afterCheering;
    LaunchIdea(eggPoints_[seat], CHARA_POSITIONS[seat].x, CHARA_POSITIONS[seat].y - 30);
    --remainingCharasNum_;
    AppData::GetInstance()->PlaySe(RESSOUND_SND_SE_THROW_SHORT_A);
  }

  UpdateIdea();
  // Waits until as many eggs have reached the avatar as there are attendants; with none it passes
  // at once. The counter then returns to zero because the flight to the white board counts its
  // arrivals with it too.
  if (hitIdeasNum_ < charaList_.Length()) return;
  hitIdeasNum_ = stepFrame_ = 0;
  step_ = STEP_IDEA_EXPLOSION;
}

void Meeting::UpdateIdeaExplosion() {
  constexpr int THROW_INTERVAL = 5, LINGER_FRAMES = 20;
  AnimateAttendants();
  const auto waiting = std::ranges::find(ideaList_, Idea::STATE_FLY_TO_WAIT, &Idea::state_);
  // The battle ends only when the eggs are all waiting, so they leave in list order at frames 0,
  // 5, 10 and so on.
  if (stepFrame_++ % THROW_INTERVAL == 0 && waiting != ideaList_.end()) {
    waiting->state_ = Idea::STATE_FLY_TO_WHITE_BOARD;
    AppData::GetInstance()->PlaySe(RESSOUND_SND_SE_THROW_SHORT_C);
  }

  UpdateIdea();
  // The linger count starts only after the last egg has hit the board, and the step changes on the
  // 21st such update.
  if (hitIdeasNum_ >= charaList_.Length() && ++lingerFrame_ > LINGER_FRAMES) step_ = STEP_WHITE_OUT;
}

void Meeting::LaunchIdea(int ideaPoint, int x, int y) {
  ideaList_.push_back({.x_ = x, .y_ = y, .x0_ = x, .y0_ = y, .point_ = ideaPoint});
}

// Moves each egg through its states: a charge, the flight to the avatar, a wait, the flight to the
// board and the end. Waiting and ended eggs are left alone here; UpdateIdeaExplosion is what
// releases a waiting one.
void Meeting::UpdateIdea() {
  for (int index = 0; index < ideaList_.Length(); ++index) {
    Idea& egg = ideaList_[index];
    if (egg.state_ == Idea::STATE_FLY_TO_AVATAR) {
      FlyToAvatar(egg);
    } else if (egg.state_ == Idea::STATE_FLY_TO_WHITE_BOARD) {
      FlyToWhiteBoard(egg, index);
    } else if (egg.state_ == Idea::STATE_CHARGE && ++egg.frame_ > EGG_CHARGE_FRAMES) {
      egg.frame_ = 0;
      egg.state_ = Idea::STATE_FLY_TO_AVATAR;
    }
  }
}

/// On a half circle that sinks toward the chair's head.
void Meeting::FlyToAvatar(Idea& egg) {
  constexpr int FRAMES = 40, HEAD_Y = 76, SPARKLES = 3;
  // The circle's centre lies halfway to CENTER_X. An egg from the left has a positive half and
  // turns from 180 to 360 degrees, one from the right turns back from 360 to 180, so both begin at
  // their own x and pass over the top.
  const int half = (CENTER_X - egg.x0_) / 2, radius = std::abs(half);
  const int angle = Graph::Easing(half > 0 ? 180 : 360, half > 0 ? 360 : 180, FRAMES, egg.frame_, 30);
  // Added to the arc, this brings the egg down to the head: seat 0 throws from y 34, so its egg
  // sinks 42 pixels on the way.
  const int sink = Graph::Easing(0, HEAD_Y - egg.y0_, FRAMES, egg.frame_, 0);
  egg.x_ = egg.x0_ + half + ToInt(FastMath::Cos(angle) * radius);
  egg.y_ = egg.y0_ + sink + ToInt(FastMath::Sin(angle) * radius);
  if (++egg.frame_ <= FRAMES) return;

  egg.frame_ = 0;
  egg.state_ = Idea::STATE_FLY_TO_WAIT;
  for (int i = 0; i < SPARKLES; ++i) AddMeetingSparkle(CENTER_X, egg.y_ + ROOM_BACK_Y, 3, 3);
  ++ideaBalloonSize_;
  AppData::GetInstance()->PlayChime();
  // Only the last egg to arrive sets off the big explosion.
  if (++hitIdeasNum_ < charaList_.Length()) return;
  AddMeetingBurst(CENTER_X, 126, RESEFFECT_SEB_BIG_EXPLOSION, RESSOUND_SND_SE_BOMB_B);
}

/// By turns round the right and the left.
void Meeting::FlyToWhiteBoard(Idea& egg, int index) {
  constexpr int FRAMES = 20;
  const int progress = Graph::Easing(0, 4096, FRAMES, egg.frame_, -50);
  // The path starts at the avatar's head for each egg, whatever its own start was; the index only
  // chooses the side on which it bends.
  const auto [x, y] = Graph::Bezier(CENTER_X, 73, index % 2 == 1 ? 20 : 220, 53, 109, 17, progress);
  egg.x_ = x;
  egg.y_ = y;
  if (++egg.frame_ <= FRAMES) return;

  egg.state_ = Idea::STATE_END;
  ++hitIdeasNum_;
  ideaPointEggScaleFrame_ = 0;
  AddMeetingBurst(x, y + 69, RESEFFECT_SEB_EFFECT00, RESSOUND_SND_SE_KIRAN);
}

// The caller names the step to follow, so one method serves more than one fade. The counter is
// cleared at the end so that another fade starts from nothing.
void Meeting::UpdateWhiteFade(int nextStep) {
  AnimateAttendants();
  if (++fadeFrame_ <= WHITE_FADE_FRAMES) return;
  fadeFrame_ = 0;
  step_ = nextStep;
}

void Meeting::UpdateCloseBlind() {
  constexpr int INTERVAL = 3;
  AnimateAttendants();
  const int closed = AppData::GetInstance()->resMeeting_->seb[RESMEETING_SEB_BLIND]->GetMaxFrame() - 1;
  // The blind moves one frame in three updates and stops at the index of its last frame.
  if (frame_ % INTERVAL == 0 && ++blindFrame_ >= closed) step_ = STEP_GET_IDEA_READY;
}

// The cards

void Meeting::UpdateGetIdeaReady() {
  for (const IdeaData* idea : ideaDataList_) {
    // The length is read before the card is added, which puts the cards at 254, 404, 554 and so
    // on. Images are added in the same order, so both lists share an index.
    const int x = FIRST_CARD_X + CARD_PITCH * cards_.Length();
    cards_.push_back({.x_ = x, .x0_ = x});
    ideaImages_.push_back(idea->CreateIdeaImage());
  }
  stepFrame_ = 0;
  step_ = STEP_GET_IDEA;
  isGetIdeaComplete_ = cards_.empty();  // a replay of which only the end is left
  // With no cards there is no current idea to prepare.
  if (!cards_.empty()) PrepareCard();
}

void Meeting::DisposeIdeaImages() {
  // The list is emptied before the images are disposed of, so a second call finds nothing to
  // dispose of again.
  for (const Ref<Image>& image : std::exchange(ideaImages_, {})) Lib::Dispose(image);
}

void Meeting::PrepareCard() {
  const IdeaData& idea = *CurrentIdea();
  // Decided once per card and kept until TakeCard, so that text, sound, time and reward agree even
  // if the idea's own state changes meanwhile.
  isNewFindIdea_ = !idea.find_;
  showTime_ = isNewFindIdea_ ? NEW_IDEA_SHOW_TIME : KNOWN_IDEA_SHOW_TIME;
  // A new idea brings no know-how, a known one brings 5 if it is infinite and otherwise 1.
  // knowHowAdd_ counts down as points are given, while knowHowAddDisplay_ keeps the full number.
  knowHowAdd_ = isNewFindIdea_ ? 0 : idea.IsInfinity() ? INFINITE_IDEA_KNOW_HOW : LIMITED_IDEA_KNOW_HOW;
  knowHowAddDisplay_ = knowHowAdd_;
  knowHowFrame_ = 0;
  cardRotationSpeed_ = CARD_START_SPEED;
  DescribeCard();
  if (isNewFindIdea_) StartEvent(EventIds::EV_FIRST_ADD_IDEA);
}

void Meeting::DescribeCard() {
  const IdeaData& idea = *CurrentIdea();
  textAry_ = {AppData::LT(IdeaData::IDEA_TYPE_STR[idea.type_]), AppData::LT("「<0>」", idea.name_),
              AppData::LT(isNewFindIdea_ ? "発見!!" : "ﾉｳﾊｳUP!")};
  // A new idea's text is typed out from nothing; a known one's is there at once.
  typedLength_ = isNewFindIdea_ ? 0 : CountCharacters(textAry_);
}

// Runs the cards one after another and gives true only through ReadFriendSearch or Finish, after
// the last card has left. HurryCard must come before AddKnowHow: a press that pays out the
// remaining know-how then finds it still unpaid, and only the next press ends the card's time.
bool Meeting::UpdateGetIdea() {
  const bool isPressed = AppData::canvas_->CheckKeyPulse(Canvas::KEY_SELECT);
  if (isGetIdeaComplete_) {
    SlideCards();
    if (friendSearch_) return ReadFriendSearch();
    return isPressed && Finish();
  }

  if (isPressed) HurryCard();
  SlideCards();
  // The last card has been taken and is still sliding out. ShowCard no longer runs, so the slide's
  // frame is counted here.
  if (takenIdeasNum_ == cards_.Length()) {
    ++stepFrame_;
    return false;
  }
  isNewFindIdea_ ? SpinNewCard() : AddKnowHow(isPressed);
  ScatterStars();
  ShowCard();
  return false;
}

/// A press completes what is running; the next one ends the card's time.
void Meeting::HurryCard() {
  const int length = CountCharacters(textAry_);
  // typedLength_ may run past the length of the text, as SpinNewCard counts on without a limit.
  if (typedLength_ < length) {
    typedLength_ = length;
  } else if (knowHowAdd_ == 0) {
    showTimeCount_ = showTime_;
  }
}

void Meeting::SlideCards() {
  for (Card& card : cards_) {
    // The first card goes from 254 to 104 in six frames. After TakeCard has moved its start to 104
    // it heads for -46, is stopped at -33, and from then on counts its tray frames.
    card.x_ = Graph::Easing(card.x0_, card.x0_ - CARD_PITCH, CARD_SLIDE_FRAMES, stepFrame_, 80);
    if (card.x_ >= CARD_GONE_X) continue;
    card.x_ = CARD_GONE_X;
    card.frame_ = std::min(card.frame_ + 1, TRAY_FRAMES);
    if (&card == &cards_.back()) isGetIdeaComplete_ = true;
  }
}

void Meeting::SpinNewCard() {
  cardAngle_ = (cardAngle_ + cardRotationSpeed_) % 360;
  cardRotationSpeed_ = ToInt(static_cast<float>(cardRotationSpeed_) * 0.97f);
  if (cardRotationSpeed_ < CARD_LAST_SPEED) {
    cardRotationSpeed_ = CARD_LAST_SPEED;
    isDrawNewMarkAndStars_ = true;
  }
  const int typingInterval = MyFormBase::Jp() ? 5 : 2;
  if (frame_ % typingInterval == 0) ++typedLength_;
  AppData::GetInstance()->resCom_->seb[RESCOM_SEB_NEW]->Frame();
}

void Meeting::AddKnowHow(bool atOnce) {
  constexpr int DELAY = 20, INTERVAL = 4;
  // Five points fall due at counts 24, 28, 32, 36 and 40, well before the 60 frames of showing are
  // over, so none is left when the card is taken.
  const bool isDue = knowHowFrame_ > DELAY && knowHowFrame_ % INTERVAL == 0;
  ++knowHowFrame_;
  if (knowHowAdd_ == 0 || (!atOnce && !isDue)) return;
  const int points = atOnce ? knowHowAdd_ : 1;
  CurrentIdea()->AddKnowHow(points);
  knowHowAdd_ -= points;
}

void Meeting::ScatterStars() {
  constexpr int FIRST_FRAME = 5, LAST_FRAME = 8;
  const int rank = CurrentIdea()->GetRank();
  if (!isDrawNewMarkAndStars_ || rank <= PLAIN_RANK_MAX) return;
  ++starFrame_;
  // Four frames throw as many sparkles as the rank, so a rank of 5 gives 20 in all.
  if (starFrame_ < FIRST_FRAME || starFrame_ > LAST_FRAME) return;
  for (int i = 0; i < rank; ++i) AddMeetingSparkle(CENTER_X, 88, 20, 10);
}

void Meeting::ShowCard() {
  if (++stepFrame_ <= CARD_SLIDE_FRAMES) return;
  // Held at the end of the slide, so the card stands still while its time runs.
  stepFrame_ = CARD_SLIDE_FRAMES;
  isDrawNewMarkAndStars_ = true;
  if (!std::exchange(isSoundPlayed_, true)) {
    AppData::GetInstance()->PlaySe(isNewFindIdea_ ? RESSOUND_SND_SE_KIRAN : RESSOUND_SND_SE_PURIN_B);
  }
  if (++showTimeCount_ > showTime_) TakeCard();
}

void Meeting::TakeCard() {
  IdeaData& idea = *CurrentIdea();
  // An infinite idea that is already known gains only its know-how, not another piece.
  if (isNewFindIdea_ || !idea.IsInfinity()) idea.Add(Balance::MEETING_IDEA_GET_NUM);
  // Counted right after the idea is given, since Serialize leaves out this many ideas.
  ++takenIdeasNum_;
  if (!isNewFindIdea_) StartEvent(EventIds::EV_FIRST_KNOWHOW_PLUS);

  typedLength_ = CountCharacters(textAry_);
  stepFrame_ = showTimeCount_ = starFrame_ = 0;
  isDrawNewMarkAndStars_ = isSoundPlayed_ = false;
  // Start and frame change together: a card standing at 104 as the end of its slide now has 104 as
  // its start, so it does not jump.
  for (Card& card : cards_) card.x0_ -= CARD_PITCH;
  // The index stays on the last card, so CurrentIdea still has an idea while that card slides out.
  if (takenIdeasNum_ == cards_.Length()) return;
  ++currentIdeaIndex_;
  PrepareCard();
}
