/*
 * Plays the first entry of releaseEvent_ as a reel that slides in, spins, rests on one row and
 * slides out. A Reel is built anew for each call and keeps nothing itself: its state lies in the
 * entry and in the player's eventStringsOffsetY_, which is how Update, Draw and IsTelling see the
 * same show. Update makes sure that there are candidates before it builds the Reel, and removes
 * the entry once it has left the view. The choice boosts the title when the spin ends, and its
 * event starts when the rest ends.
 */
#include "game/play/office/ReleaseRoulette.h"

#include <algorithm>
#include <cstdlib>

#include "framework/graphics/GraphicsGuards.h"
#include "framework/resources/ResourceManager.h"
#include "framework/resources/sprites/Seb.h"
#include "framework/runtime/math/Graph.h"
#include "game/data/tables/events/EventIds.h"
#include "game/data/tables/events/ReleaseEventData.h"
#include "game/model/company/Player.h"
#include "game/model/projects/Proposal.h"
#include "game/play/office/GameForm.h"
#include "game/screens/AppData.h"
#include "resources/ResGame.h"

namespace {

class Reel {
 public:
  // The queue must not be empty. The entry is held by reference, so the Reel must not be used
  // after the entry is removed.
  explicit Reel(Player& player) : player_(player), entry_(player.releaseEvent_.ElementAt(0)) {}

  /// False when it has left the view.
  bool Update();
  void Draw(Graphics& g) const;
  /// The event has been chosen, and there was time to read it.
  bool IsTold() const { return entry_.step > STOPPED || (entry_.step == STOPPED && entry_.frame >= READING_FRAMES); }

 private:
  // IsTold compares steps by order, so they must stay in the order in which they are played.
  enum Step { SLIDE_IN, SPINNING, STOPPED, SLIDE_OUT };
  static constexpr int ROW_HEIGHT = 14, SPIN_FRAMES = 50, READING_FRAMES = 20, RESTING_X = 63;

  // frame starts again with each step, whereas age runs on through the whole show.
  void GoTo(Step step) { entry_.step = step, entry_.frame = 0; }
  const ReleaseEventData& Chosen() const { return *player_.currentReleaseEvents_.ElementAt(entry_.chosen); }
  void Turn();
  void SlideIn();
  void Spin();
  void Rest();
  void DrawRow(Graphics& g, int index, int x, int y) const;

  Player& player_;
  ReleaseEvent& entry_;
};

bool Reel::Update() {
  // While the easing is below 1 the period is 1, spin stays 0 and the reel moves at each tick. As
  // it climbs towards 11 the moves get rarer and the reel slows down. The lower limit also keeps
  // the modulo below from dividing by zero.
  const int period = std::max(1, Graph::Easing(-20, 11, SPIN_FRAMES, entry_.age, 80));
  Turn();
  switch (entry_.step) {
    case SLIDE_IN:
      SlideIn();
      break;
    case SPINNING:
      Spin();
      break;
    case STOPPED:
      Rest();
      break;
    case SLIDE_OUT:
      entry_.x = Graph::Easing(RESTING_X, GameForm::VIEW_W + 6, 30, entry_.frame, -80);
      if (++entry_.frame > 30) return false;
  }
  ++entry_.age;
  entry_.spin = (entry_.spin + 1) % period;
  return true;
}

void Reel::Turn() {
  const int rows = player_.currentReleaseEvents_.Size();
  std::optional<Array<int>>& offsets = player_.eventStringsOffsetY_;
  // Lays the rows out again when their number has changed, one above the other: three rows start
  // at 0, -14 and -28.
  if (!offsets || offsets->Length() != rows) {
    offsets.emplace(rows);
    for (int i = 0; i < rows; ++i) (*offsets)[i] = -ROW_HEIGHT * i;
  }
  // From age 50 on nothing moves. SLIDE_IN and SPINNING take 11 + 41 = 52 ticks together, so the
  // choice is settled before it is used.
  if (entry_.spin != 0 || entry_.age >= SPIN_FRAMES) return;
  for (int i = 0; i < rows; ++i) {
    int& offset = (*offsets)[i];
    offset += ROW_HEIGHT / 2;
    // A row that leaves at the bottom joins the column at its top: with three rows, 14 - 42 = -28.
    if (offset >= ROW_HEIGHT) offset = ROW_HEIGHT - ROW_HEIGHT * rows;
    // Each move is half a row, so a row meets 0 at every second one. After two moves three rows
    // stand at -28, 0 and -14, and row 1 is chosen.
    if (offset == 0) entry_.chosen = i;
  }
}

void Reel::SlideIn() {
  Seb& messenger = *AppData::GetInstance()->resGame_->seb[RESGAME_SEB_TORVANI];
  const int frame = entry_.frame, last = messenger.GetMaxFrame() - 1;
  entry_.x = Graph::Easing(GameForm::VIEW_W + 6, RESTING_X, 10, frame, 80);
  entry_.y = Graph::Easing(40, -10, 10, frame, -100);
  messenger.SetCurFrame(Graph::Easing(0, last, last, last + frame - 20, 0));
  if (++entry_.frame <= 10) return;
  GoTo(SPINNING);
  messenger.SetCurFrame(last);
}

void Reel::Spin() {
  entry_.y -= 7;
  entry_.drift += entry_.driftSpeed++;
  entry_.angle = (entry_.angle + 72) % 360;
  if (++entry_.frame <= 40) return;
  GoTo(STOPPED);
  // Done once, on entering STOPPED. Without a title there is nothing to boost, and the show goes
  // on.
  if (const Ref<Proposal>& title = AppData::GetInstance()->proposal_) title->BoostDownloads(Chosen().upRate_);
}

void Reel::Rest() {
  if (++entry_.frame <= 60) return;
  GoTo(SLIDE_OUT);
  StartEvent(EventIds::EV_FIRST_EVENT);
  StartEvent(Chosen().execEvent_);
}

void Reel::Draw(Graphics& g) const {
  // Above the record mark of the sales report.
  const int x = entry_.x + (GameForm::VIEW_W - 240) / 2, y = GameForm::VIEW_H - 112;
  AppData::GetInstance()->resGame_->DrawSeb(g, x, y, RESGAME_SEB_EVENT_00_FRAME);
  const ClipGuard clip(g, x + 3, y + 3, 169, 17);
  const Array<int>& offsets = *player_.eventStringsOffsetY_;
  // The candidates may have changed since the offsets were laid out; until Turn does it again, the
  // shorter of the two lists counts.
  for (int i = 0; i < std::min(offsets.Length(), player_.currentReleaseEvents_.Size()); ++i) {
    if (offsets[i] > -ROW_HEIGHT && offsets[i] <= ROW_HEIGHT) DrawRow(g, i, x, y + 6 + offsets[i]);
  }
}

void Reel::DrawRow(Graphics& g, int index, int x, int y) const {
  const ReleaseEventData& event = *player_.currentReleaseEvents_.ElementAt(index);
  // At rest the chosen row is dark in frames 10 to 19 and 30 to 39 and lit in the others, which
  // makes it blink twice.
  const int blink = entry_.frame / 10;
  const bool isShown = entry_.step == SLIDE_OUT || (entry_.step == STOPPED && blink != 1 && blink != 3);
  const bool isLit = isShown && index == entry_.chosen, rises = event.upRate_ >= 100;
  const int upColor = isLit ? AppData::DEF_COLOR_YELLOW3 : AppData::DEF_COLOR_DARK_YELLOW;
  const int downColor = isLit ? AppData::DEF_COLOR_RED : AppData::DEF_COLOR_DARK_RED;

  g.DrawString(event.name_, x + 7, y, Graphics::ANCHOR_DEFAULT,
               isLit ? AppData::DEF_COLOR_WHITE : AppData::DEF_COLOR_GRAY4);
  // A rate of 100 leaves sales as they are: 130 is shown as 30 up, 80 as 20 down.
  g.DrawString(AppData::LT(rises ? "DL <0>%UP" : "DL <0>%DOWN", std::abs(100 - event.upRate_)), x + 170, y,
               Graphics::ANCHOR_RIGHT, rises ? upColor : downColor);
}

}  // namespace

void ReleaseRoulette::Update() {
  AppData& world = *AppData::GetInstance();
  Player& player = *world.player_;
  if (player.releaseEvent_.IsEmpty()) return;

  int& eventsSoFar = world.save_->ints[AppData::SAVEI_RELEASE_EVENT_EXE_COUNT];
  // The lists of old saves have no groups.
  if (!player.releaseEventList_.IsEmpty() && player.releaseEventList_.FirstElement()) player.PrepareReleaseEvent();
  if (player.currentReleaseEvents_.IsEmpty()) player.DecideCurrentReleaseEvent(eventsSoFar);
  // Still no candidates: the whole queue is dropped, as a Reel would have no row to choose.
  if (player.currentReleaseEvents_.IsEmpty()) return player.releaseEvent_.RemoveAllElements();

  if (Reel(player).Update()) return;
  player.releaseEvent_.RemoveElementAt(0);
  // The next entry then lays out its rows afresh, and Draw shows nothing until it has.
  player.eventStringsOffsetY_.reset();
  ++eventsSoFar;
}

void ReleaseRoulette::Draw(Graphics& g) {
  Player& player = *AppData::GetInstance()->player_;
  if (!player.releaseEvent_.IsEmpty() && player.eventStringsOffsetY_) Reel(player).Draw(g);
}

bool ReleaseRoulette::IsTelling() {
  Player& player = *AppData::GetInstance()->player_;
  return !player.releaseEvent_.IsEmpty() && !Reel(player).IsTold();
}
