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
#include "game/model/company/Surroundings.h"
#include "game/model/projects/Proposal.h"
#include "game/play/office/GameForm.h"
#include "game/screens/AppData.h"
#include "resources/ResGame.h"

namespace {

/// One entry of the company's list, whose numbers are saved with the game.
class Reel {
 public:
  explicit Reel(Player& player) : player_(player), entry_(player.releaseEvent_.ElementAt(0)) {}

  /// False when it has left the view.
  bool Update();
  void Draw(Graphics& g) const;

 private:
  /// Y to ANGLE move a messenger, whom no screen shows.
  enum Field { STEP = 1, FRAME, X, Y, DRIFT, DRIFT_SPEED, ANGLE, AGE, SPIN, CHOSEN };
  enum Step { SLIDE_IN, SPINNING, STOPPED, SLIDE_OUT };
  static constexpr int ROW_HEIGHT = 14, SPIN_FRAMES = 50, RESTING_X = 63;

  void GoTo(Step step) { entry_[STEP] = step, entry_[FRAME] = 0; }
  const ReleaseEventData& Chosen() const { return *player_.currentReleaseEvents_.ElementAt(entry_[CHOSEN]); }
  void Turn();
  void SlideIn();
  void Spin();
  void Rest();
  void DrawRow(Graphics& g, int index, int x, int y) const;

  Player& player_;
  Array<int>& entry_;
};

bool Reel::Update() {
  const int period = std::max(1, Graph::Easing(-20, 11, SPIN_FRAMES, entry_[AGE], 80));
  Turn();
  switch (entry_[STEP]) {
    case SLIDE_IN:
      SlideIn();
      break;
    case SPINNING:
      Spin();
      break;
    case STOPPED:
      Rest();
      break;
    default:
      entry_[X] = Graph::Easing(RESTING_X, GameForm::VIEW_W + 6, 30, entry_[FRAME], -80);
      if (++entry_[FRAME] > 30) return false;
  }
  ++entry_[AGE];
  entry_[SPIN] = (entry_[SPIN] + 1) % period;
  return true;
}

void Reel::Turn() {
  const int rows = player_.currentReleaseEvents_.Size();
  std::optional<Array<int>>& offsets = player_.eventStringsOffsetY_;
  if (!offsets || offsets->Length() != rows) {
    offsets.emplace(rows);
    for (int i = 0; i < rows; ++i) (*offsets)[i] = -ROW_HEIGHT * i;
  }
  if (entry_[SPIN] != 0 || entry_[AGE] >= SPIN_FRAMES) return;
  for (int i = 0; i < rows; ++i) {
    int& offset = (*offsets)[i];
    offset += ROW_HEIGHT / 2;
    if (offset >= ROW_HEIGHT) offset = ROW_HEIGHT - ROW_HEIGHT * rows;
    if (offset == 0) entry_[CHOSEN] = i;
  }
}

void Reel::SlideIn() {
  Seb& messenger = *AppData::GetInstance()->resGame_->seb[RESGAME_SEB_TORVANI];
  const int frame = entry_[FRAME], last = messenger.GetMaxFrame() - 1;
  entry_[X] = Graph::Easing(GameForm::VIEW_W + 6, RESTING_X, 10, frame, 80);
  entry_[Y] = Graph::Easing(40, -10, 10, frame, -100);
  messenger.SetCurFrame(Graph::Easing(0, last, last, last + frame - 20, 0));
  if (++entry_[FRAME] <= 10) return;
  GoTo(SPINNING);
  messenger.SetCurFrame(last);
}

void Reel::Spin() {
  entry_[Y] -= 7;
  entry_[DRIFT] += entry_[DRIFT_SPEED]++;
  entry_[ANGLE] = (entry_[ANGLE] + 72) % 360;
  if (++entry_[FRAME] <= 40) return;
  GoTo(STOPPED);
  if (const Ref<Proposal>& title = AppData::GetInstance()->proposal_) title->BoostDownloads(Chosen().upRate_);
}

void Reel::Rest() {
  if (++entry_[FRAME] <= 60) return;
  GoTo(SLIDE_OUT);
  surroundings::StartEvent(EventIds::EV_FIRST_EVENT);
  surroundings::StartEvent(Chosen().execEvent_);
}

void Reel::Draw(Graphics& g) const {
  // Above the record mark of the sales report.
  const int x = entry_[X] + (GameForm::VIEW_W - 240) / 2, y = GameForm::VIEW_H - 112;
  AppData::GetInstance()->resGame_->DrawSeb(g, x, y, RESGAME_SEB_EVENT_00_FRAME);
  const ClipGuard clip(g, x + 3, y + 3, 169, 17);
  const Array<int>& offsets = *player_.eventStringsOffsetY_;
  for (int i = 0; i < std::min(offsets.Length(), player_.currentReleaseEvents_.Size()); ++i) {
    if (offsets[i] > -ROW_HEIGHT && offsets[i] <= ROW_HEIGHT) DrawRow(g, i, x, y + 6 + offsets[i]);
  }
}

void Reel::DrawRow(Graphics& g, int index, int x, int y) const {
  const ReleaseEventData& event = *player_.currentReleaseEvents_.ElementAt(index);
  const int blink = entry_[FRAME] / 10;
  const bool isShown = entry_[STEP] == SLIDE_OUT || (entry_[STEP] == STOPPED && blink != 1 && blink != 3);
  const bool isLit = isShown && index == entry_[CHOSEN], rises = event.upRate_ >= 100;
  const int upColor = isLit ? AppData::DEF_COLOR_YELLOW3 : AppData::DEF_COLOR_DARK_YELLOW;
  const int downColor = isLit ? AppData::DEF_COLOR_RED : AppData::DEF_COLOR_DARK_RED;

  g.DrawString(event.name_, x + 7, y, Graphics::ANCHOR_DEFAULT,
               isLit ? AppData::DEF_COLOR_WHITE : AppData::DEF_COLOR_GRAY4);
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
  if (player.currentReleaseEvents_.IsEmpty()) return player.releaseEvent_.RemoveAllElements();

  if (Reel(player).Update()) return;
  player.releaseEvent_.RemoveElementAt(0);
  player.eventStringsOffsetY_.reset();
  ++eventsSoFar;
}

void ReleaseRoulette::Draw(Graphics& g) {
  Player& player = *AppData::GetInstance()->player_;
  if (!player.releaseEvent_.IsEmpty() && player.eventStringsOffsetY_) Reel(player).Draw(g);
}
