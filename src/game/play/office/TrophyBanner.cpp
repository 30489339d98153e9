/*
 * Shows the first entry of trophyEvent_ as a banner: it slides in, the trophy drops, a man
 * applauds, it slides out, and a short pause follows. TrophyShow is built for a single call and
 * works on the entry itself, where step, frame and glitter are kept between ticks. Once the pause
 * is over, Update marks the trophy as complete and removes the entry, so several trophies are
 * shown one after another.
 */
#include "game/play/office/TrophyBanner.h"

#include "framework/graphics/GraphicsGuards.h"
#include "framework/resources/ResourceManager.h"
#include "framework/resources/sprites/Seb.h"
#include "framework/runtime/math/Graph.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/TrophyData.h"
#include "game/model/company/Player.h"
#include "game/model/people/Avatar.h"
#include "game/play/office/GameForm.h"
#include "game/screens/AppData.h"
#include "resources/ResCom.h"
#include "resources/ResEffect.h"
#include "resources/ResGame.h"

namespace {

class TrophyShow {
 public:
  explicit TrophyShow(TrophyEvent& entry) : entry_(entry) {}

  /// False when it is over.
  bool Update();
  void Draw(Graphics& g) const;
  TrophyData& Trophy() const { return *world_.dataMan_->trophyData_[entry_.trophyId]; }

 private:
  enum Step { SLIDE_IN, DROP, APPLAUSE, SLIDE_OUT, PAUSE };
  // Ticks of each step, in the order of Step: 150 in all. A new step needs its number here as
  // well.
  static constexpr std::array STEP_FRAMES{21, 21, 81, 16, 11};
  static constexpr int WIDTH = 240, SLIDE_FRAMES = 15, NO_GLITTER = -1;

  /// How far the banner is from its place.
  int GetSlide() const;
  void DrawStage(Graphics& g) const;

  TrophyEvent& entry_;
  AppData& world_ = *AppData::GetInstance();
};

bool TrophyShow::Update() {
  const int step = entry_.step;
  if (step == APPLAUSE || step == SLIDE_OUT) world_.resGame_->seb[RESGAME_SEB_TROPHY_MAN_OVATION]->Frame();
  if (step == APPLAUSE && entry_.glitter != NO_GLITTER) {
    // The glitter plays through once; NO_GLITTER then keeps it from starting again.
    if (++entry_.glitter >= world_.resEffect_->seb[RESEFFECT_SEB_EFFECT00]->GetMaxFrame()) entry_.glitter = NO_GLITTER;
  }

  if (++entry_.frame < STEP_FRAMES.at(step)) return true;
  entry_.frame = 0;
  // False once the step has gone past PAUSE, which must therefore stay the last.
  return ++entry_.step <= PAUSE;
}

int TrophyShow::GetSlide() const {
  // Update counts the frame up before it is drawn, so the slide in begins with frame 0.
  const int frame = entry_.frame - 1;
  if (entry_.step == SLIDE_IN) return Graph::Easing(GameForm::VIEW_W, 0, SLIDE_FRAMES, frame, 80);
  if (entry_.step == SLIDE_OUT) return Graph::Easing(0, -GameForm::VIEW_W, SLIDE_FRAMES, frame, -100);
  return 0;
}

void TrophyShow::Draw(Graphics& g) const {
  constexpr int middle = WIDTH / 2;
  if (entry_.step == PAUSE) return;
  const int left = GameForm::VIEW_W - WIDTH;
  const OriginGuard origin(g, GetSlide() + left, 0);
  // Repeats the banner to the left until the view is covered. In a view 400 wide, left is 160 and
  // the pieces are at 0 and -240; at 240 one is enough.
  for (int x = 0; x > -left - WIDTH; x -= WIDTH) world_.resGame_->DrawSeb(g, x, 83, RESGAME_SEB_TROPHY_GET);
  DrawStage(g);
  // Caption, name and glitter wait until the trophy has landed.
  if (entry_.step < APPLAUSE) return;

  AppData::DrawImageAnchor(g, world_.resCom_->img[RESCOM_IMG_GET], middle, 99, Graphics::ANCHOR_CENTER);
  g.DrawString(Trophy().GetName(), middle, 131, Graphics::ANCHOR_CENTER, Graphics::WHITE);
  if (entry_.glitter != NO_GLITTER) world_.resEffect_->DrawSeb(g, middle, 111, RESEFFECT_SEB_EFFECT00, entry_.glitter);
}

void TrophyShow::DrawStage(Graphics& g) const {
  constexpr int feetY = 133, goldenTrophy = 3;
  const int step = entry_.step, frame = entry_.frame;
  const ClipGuard clip(g, 0, 101, 156, 28);

  Avatar& boss = *world_.player_->avatar_;
  // This is the player's own avatar, not a copy, and its flips are not put back afterwards.
  boss.headFlip_ = boss.bodyFlip_ = Graphics::FLIP_NONE;
  boss.Draw(g, 92, feetY);
  const bool claps = step == SLIDE_OUT || (step == APPLAUSE && frame > 15);
  world_.resGame_->DrawSeb(g, 147, feetY, claps ? RESGAME_SEB_TROPHY_MAN_OVATION : RESGAME_SEB_TROPHY_MAN_STAND);

  if (step == SLIDE_IN) return;
  // Falls 30 pixels within the first 10 frames of DROP and stays in place from then on.
  const int height = step == DROP ? Graph::Easing(-30, 0, 10, frame, 80) : 0;
  world_.resCom_->DrawSeb(g, 112, 111 + height, RESCOM_SEB_ICON_TROPHY, goldenTrophy);
}

}  // namespace

void TrophyBanner::Update() {
  FastVector<TrophyEvent>& entries = AppData::GetInstance()->player_->trophyEvent_;
  if (entries.IsEmpty()) return;
  TrophyShow show(entries.ElementAt(0));
  if (show.Update()) return;
  // Trophy() looks up the id in the entry, so this has to come before the entry is removed.
  show.Trophy().SetComplete(true);
  entries.RemoveElementAt(0);
}

void TrophyBanner::Draw(Graphics& g) {
  FastVector<TrophyEvent>& entries = AppData::GetInstance()->player_->trophyEvent_;
  if (!entries.IsEmpty()) TrophyShow(entries.ElementAt(0)).Draw(g);
}
