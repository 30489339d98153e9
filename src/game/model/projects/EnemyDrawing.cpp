/*
 * Draws the opponent and its balloon from the state, offsets and counters that Enemy's updates
 * leave behind. CreateIdeaImage fetches the card's picture for the step; where there is none, Draw
 * shows the swarm of bugs instead. With a picture, the state decides between a whole, growing,
 * flashing or buckled card and one that the mascot pulls away. DrawFukidashi is a call of its own
 * and hands the skill's name to the battle screen for a later pass.
 */
#include <algorithm>

#include "base/Finally.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/graphics/images/Image.h"
#include "framework/resources/ResourceManager.h"
#include "framework/runtime/math/Graph.h"
#include "game/data/World.h"
#include "game/data/tables/games/EnemySkillData.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/model/projects/Battlefield.h"
#include "game/model/projects/Enemy.h"
#include "game/screens/AppData.h"
#include "game/screens/toolkit/Lib.h"
#include "resources/ResDevelop.h"

namespace {

// A card that is hit buckles: its top and its bottom lean toward each other, and darken toward the fold.
constexpr int BUCKLE_BAND = 20, BUCKLE_DROP = 8, SHADE_STEP = 2;
constexpr float BUCKLE_LEAN = 0.5f;

/// The balloon's sprite shrinks from this frame on, too small for the skill's name.
constexpr int BALLOON_SHRINKS_AT = 34;

/// `x` is the left end of its upper edge. With a negative `lean` the lower one lies further left.
void DrawBuckledBand(Graphics& g, const Ref<Image>& card, float x, int y, int sourceY, float lean) {
  const int width = card->GetDesignWidth();
  const MatrixGuard leaning(g, Matrix({1, 0, 0, lean, 1, 0, 0, 0, 1}));
  g.DrawImage(card, x, y, 0, sourceY, width, BUCKLE_BAND);
  for (int row = 0; row < BUCKLE_BAND; row += SHADE_STEP) {
    // The upper band darkens downward, from an alpha of 3 to 57, and the lower one starts at 63
    // and fades to 9, so the darkest rows meet at the fold.
    const int towardFold = lean < 0 ? row : BUCKLE_BAND - row;
    g.FillRect(x + lean * row, y + row, width, SHADE_STEP, Lib::GetColorOfRGB(0, 0, 0, 3 * (towardFold + 1)));
  }
}

void DrawBuckledCard(Graphics& g, const Ref<Image>& card, Vector2D at) {
  const int top = at.y + BUCKLE_DROP, fold = top + BUCKLE_BAND;
  DrawBuckledBand(g, card, at.x, top, 0, -BUCKLE_LEAN);
  // Starts 10 pixels further left, where the upper band's edge has arrived after 20 rows at 0.5,
  // and leans back. Of a picture 49 high, rows 20 to 28 are left out. The drop of 8 and the two
  // bands reach down to 48, so the card's foot hardly moves.
  DrawBuckledBand(g, card, at.x - BUCKLE_LEAN * BUCKLE_BAND, fold, card->GetDesignHeight() - BUCKLE_BAND, BUCKLE_LEAN);
}

void DrawStretchedCard(Graphics& g, const Ref<Image>& card, int x, int top, int bottom) {
  g.DrawScaledImage(card, x, top, card->GetDesignWidth(), bottom - top, 0, 0, card->GetDesignWidth(),
                    card->GetDesignHeight());
}

}  // namespace

void Enemy::CreateIdeaImage() {
  // The old picture goes first, so a step without an idea is left with no image, which is how Draw
  // recognizes the swarm.
  ReleaseIdeaImage();
  if (const IdeaData* idea = frmDevelop_->GetCurrentStepIdea()) ideaImage_ = idea->CreateIdeaImage();
}

void Enemy::ReleaseIdeaImage() { ideaImage_ = Lib::Dispose(ideaImage_); }

void Enemy::Draw(Graphics& g, int ofx, int ofy) {
  if (alpha_ == 0) return;
  g.PushRenderMode();
  // Covers the early returns as well. DrawSwarm changes the render mode itself and relies on this
  // to undo it.
  const Finally restore([&] { g.PopRenderMode(); });
  // The two weights add up to 255, so the card fades into the background during the explosion
  // instead of brightening it.
  if (alpha_ < 255) g.SetRenderMode(Graphics::OP_ADD, alpha_, 255 - alpha_);

  const Vector2D at{ofx + x_ + ofx_, ofy + y_ + ofy_};
  if (!ideaImage_) return DrawSwarm(g, at + Vector2D(4, 23));
  state_ == STATE_LEAVE ? DrawLeaving(g, at, ofx, ofy) : DrawCard(g, at);
}

void Enemy::DrawCard(Graphics& g, Vector2D at) const {
  if (state_ == STATE_DAMAGE) return DrawBuckledCard(g, ideaImage_, at);
  // The blocks appear a whole row at a time.
  const int width = ideaImage_->GetDesignWidth(), fullHeight = ideaImage_->GetDesignHeight();
  // 15 blocks are 3 rows, so 21 pixels show. The limit keeps the source within the picture.
  const int height = state_ == STATE_APPEAR ? std::min(blockIndex_ / BLOCK_WIDTH * BLOCK_SIZE, fullHeight) : fullHeight;
  if (height > 0) g.DrawImage(ideaImage_, at.x, at.y, 0, 0, width, height);
  // Flashes white on every third update of the attack.
  if (state_ == STATE_ATTACK && frame2_ % 3 == 0) g.FillRect(at.x, at.y, width, height, Lib::WHITE);
}

void Enemy::DrawLeaving(Graphics& g, Vector2D at, int ofx, int ofy) const {
  const int cardBottom = at.y + ideaImage_->GetDesignHeight(), grip = ofy + nuvrakunPos_.y;
  const int floor = ofy + MASCOT_START_Y;
  // While the mascot rises the card is left alone. Once it falls, the card's bottom follows the
  // grip to the floor, and after that the top is drawn down.
  if (nuvrakunVy_ <= 0) {
    DrawCard(g, at);
  } else if (grip < floor) {
    // Keeps the card at its full height until the grip has passed its bottom edge.
    DrawStretchedCard(g, ideaImage_, at.x, at.y, std::max(grip, cardBottom));
  } else {
    // With the card at 0 and the floor at 125, a grip of 145 puts the top at 20. Stopping at one
    // pixel above the floor keeps the height from reaching zero or turning negative.
    DrawStretchedCard(g, ideaImage_, at.x, std::min(at.y + grip - floor, floor - 1), floor);
  }
  AppData::GetInstance()->resDevelop_->DrawSeb(g, ofx + nuvrakunPos_.x + CARD_IMAGE_WIDTH / 2, grip - 20,
                                               RESDEVELOP_SEB_MASCOT);
}

void Enemy::DrawSwarm(Graphics& g, Vector2D at) const {
  const int fullScale = Graph::Easing(100, 200, 100, frmDevelop_->GetBugsNum(), 80);
  if (state_ != STATE_APPEAR) return frmDevelop_->DrawBugScale(g, at.x, at.y, 0, fullScale);
  // Fade and growth share appearFrame_, so both finish when UpdateAppear ends the entrance.
  const int alpha = Graph::Easing(0, 255, SWARM_APPEAR_FRAMES, appearFrame_, 80);
  g.SetRenderMode(Graphics::OP_ADD, alpha, 255 - alpha);
  frmDevelop_->DrawBugScale(g, at.x, at.y, 0, Graph::Easing(0, fullScale, SWARM_APPEAR_FRAMES, appearFrame_, 80));
}

void Enemy::DrawFukidashi(Graphics& g, int ofx, int ofy) {
  // The frame leaves -1 when Attack starts the balloon, and by then attackType_ names a real skill
  // for the lookup below.
  if (fukidashiFrame_ < 0) return;
  const int x = ofx + x_ + ofx_ + CARD_IMAGE_WIDTH / 2, y = ofy + y_ + ofy_ + 7 + fukidashiOfy_ - 48;
  AppData::GetInstance()->resDevelop_->DrawSeb(g, x, y, RESDEVELOP_SEB_SKILL_FUKIDASHI, fukidashiFrame_);
  if (fukidashiFrame_ >= BALLOON_SHRINKS_AT) return;
  // The text is drawn in a later pass, without the present translation of `g`, so its origin is
  // added here.
  frmDevelop_->AddString(world::Tables().enemySkillData_[attackType_]->name_, AppData::DEF_COLOR_BLACK,
                         g.GetOriginX() + x, g.GetOriginY() + y + 19,
                         Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
}
