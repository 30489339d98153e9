/*
 * Paints the picture of the develop board, layer by layer, for the offscreen image that the screen
 * pass shows. DynamicRender is the way in: it decides whether to paint at all, takes the current
 * view height, empties strings_ and calls the layer painters from the wall up to the effects, so
 * later ones cover earlier ones. Painters that show names queue them with AddString instead of
 * drawing them, so the picture and strings_ have to be rebuilt together. Game, enemy and helper
 * state is read as it stands at that moment.
 */
#include <algorithm>
#include <utility>

#include "base/Finally.h"
#include "base/Numbers.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/resources/ResourceManager.h"
#include "framework/resources/sprites/Seb.h"
#include "framework/runtime/math/FastMath.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/games/EnemySkillData.h"
#include "game/data/tables/games/HardwareData.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/data/tables/people/HelperData.h"
#include "game/model/company/Player.h"
#include "game/model/people/Avatar.h"
#include "game/model/projects/Proposal.h"
#include "game/model/staff/Staff.h"
#include "game/play/develop/DevelopForm.h"
#include "game/screens/AppData.h"
#include "game/screens/FormManager.h"
#include "game/screens/surfaces/GameView.h"
#include "game/screens/toolkit/Lib.h"
#include "resources/ResCom.h"
#include "resources/ResDevelop.h"
#include "resources/ResHuman.h"

// The board's picture, from top to bottom. Its texts are recorded for the pass on the screen.

namespace {

/// By step.
constexpr std::array BACK_IMAGE_ID{RESDEVELOP_IMG_BACK_GENRE,  RESDEVELOP_IMG_BACK_CONTENT, RESDEVELOP_IMG_BACK_METHOD,
                                   RESDEVELOP_IMG_BACK_METHOD, RESDEVELOP_IMG_BACK_DEBUG,   RESDEVELOP_IMG_BACK_DEBUG};
constexpr int PLATE_TEXT_ANCHOR = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;

// The avatar belongs to the player and is shared, so its flip flags are cleared for this one
// drawing and put back by the guard, even if Draw throws.
void DrawUnflipped(Graphics& g, Avatar& avatar, int x, int y) {
  const auto head = std::exchange(avatar.headFlip_, false), body = std::exchange(avatar.bodyFlip_, false);
  const Finally restore([&] { avatar.headFlip_ = head, avatar.bodyFlip_ = body; });
  avatar.Draw(g, x, y);
}

}  // namespace

// The height follows the current game height, as VIEW_H does in DynamicRender, so picture and
// layout agree after the window changes.
Offscreen::Layout DevelopForm::GetLayoutMethod() const {
  return {VIEW_W, view_->GetGameHeight(), Image::Format::RGB24, Image::Filter::Point};
}

// An empty picture is painted even when the form is inactive or the frame is skipped. Otherwise
// either condition returns false before anything is touched, which leaves the last picture and its
// recorded texts in step.
bool DevelopForm::DynamicRender(Graphics& g, Offscreen& offscreen) {
  if (!offscreen.IsEmpty() && (!Active() || formMan_->IsDrawSkip())) return false;
  VIEW_H = view_->GetGameHeight();
  strings_.clear();  // they last as long as the picture, which is kept behind other screens
  DrawBg(g, VIEW_W);
  DrawGameParamBox(g);
  DrawWorkPlace(g);
  DrawStaffArea(g);
  DrawHelperList(g);
  DrawEffect(g);
  return true;
}

// The width is a parameter because the screen pass also tiles this wall over views wider than the
// board. The last column may run past the right edge. The tile's sprite must have a width above
// zero, or the loop would not advance, and at() throws for a step_ without an entry in
// BACK_IMAGE_ID.
void DevelopForm::DrawBg(Graphics& g, int width) {
  const Ref<Seb>& column = apdat_->resDevelop_->seb[RESDEVELOP_SEB_BACK];
  const Ref<Image>& wall = apdat_->resDevelop_->img[BACK_IMAGE_ID.at(step_)];
  const int pitch = Lib::GetSpriteWidth(column, 0, 0);
  for (int x = 0; x < width; x += pitch) AppData::DrawSeb(g, x, 0, column, wall, 0);
}

// The game's name and parameters

void DevelopForm::DrawGameParamBox(Graphics& g) {
  const int top = GetBaseY(LAYER_GAME_PARAM);
  apdat_->resDevelop_->DrawSeb(g, 0, top, RESDEVELOP_SEB_GAME_PARAM_BOX);
  DrawGameName(g, 3, top + 4);
  for (int type = 0; type < PARAM_END; ++type) {
    DrawGameParam(g, type, GetGameParamDrawX(type, 0), GetGameParamDrawY(type, top));
  }
}

// The outer rectangle shows as a one-pixel border around the fill. The text is queued at the
// plate's centre, 60 and 8 pixels from its corner, with the full 121 pixels to fit into.
void DevelopForm::DrawGameName(Graphics& g, int x, int y) {
  constexpr int width = 121, height = 16;
  g.DrawRect2(x, y, width, height, AppData::Rgb(104, 233, 255));
  AppData::FillRect(g, x + 1, y + 1, width - 2, height - 2, {214, 255, 248}, {129, 255, 234}, 1);
  AddString(apdat_->proposal_->GetName(Proposal::NAME_TYPE_GAME), AppData::DEF_COLOR_INDIGO2, x + width / 2,
            y + height / 2, PLATE_TEXT_ANCHOR, width);
}

void DevelopForm::DrawGameParam(Graphics& g, int type, int x, int y) {
  apdat_->resCom_->DrawSeb(g, x + 9, y, RESCOM_SEB_GAME_PARAM_ICON, type);
  apdat_->resCom_->DrawSeb(g, x + 19, y + paramStrOffsetYs_[type], RESCOM_SEB_GAME_PARAM_STR, type);

  const ShownParam& display = displayParams_[type];
  const int shown = display.now;
  // The layout is chosen from the real value in params_, not from the number shown, so the digits
  // don't jump to the other place while display.now is still catching up.
  const bool isLong = AppData::GetFig(params_[type]) >= 4;
  AppData::DrawNumImage(g, shown, AppData::GetParamNumSeb(type, shown), x + (isLong ? 90 : 112), y + 4,
                        isLong ? Graphics::ANCHOR_CENTER : Graphics::ANCHOR_RIGHT);

  // A clear bonus of 1 or more takes the place of the last gain, which shows while gainLeft is
  // above zero. With gain 5 and gainLeft 3 the text is "+5"; a bonus of 12 makes it "+12"; with no
  // bonus and gainLeft 0 nothing is drawn.
  const int lastGain = display.gainLeft > 0 ? display.gain : 0;
  const int gain = totalClearBonuses_[type] >= 1 ? totalClearBonuses_[type] : lastGain;
  if (gain < 1) return;
  AppData::DrawNumImage(g, '+' + std::to_string(gain), RESCOM_SEB_NUM_MINI, x + 68, y + 12, Graphics::ANCHOR_LEFT);
}

// The work place

void DevelopForm::DrawWorkPlace(Graphics& g) {
  const int top = GetBaseY(LAYER_WORK_PLACE);
  apdat_->resDevelop_->DrawSeb(g, 1, top, RESDEVELOP_SEB_WORK_PLACE);
  apdat_->resDevelop_->DrawSebAnchor(g, VIEW_W / 2, top + 21, RESDEVELOP_SEB_MONITOR, 0, Graphics::ANCHOR_CENTER);
  DrawTimeGauge(g, 6, top + 3);
  // While debugging, the bug counter and the target give up their places, and the meeting points
  // are drawn instead.
  if (!IsDebug()) DrawBug(g, 20, top + 12);
  enemy_.Draw(g, GetEnemyX(), GetEnemyY());
  enemy_.DrawFukidashi(g, GetEnemyX(), GetEnemyY() + 23);
  // An enemy in STATE_LEAVE keeps its status as long as IsStepState holds for the form's state. In
  // other states the status goes at once, before the enemy counts as destroyed.
  const bool hasLeft = enemy_.GetState() == Enemy::STATE_LEAVE && !IsStepState(state_);
  if (!enemy_.IsDestroyed() && !hasLeft) DrawEnemyStatus(g, VIEW_W / 2, top + 48);
  if (!IsDebug()) DrawTarget(g, 183, top + 12);
  DrawTreasureBox(g, GetTreasureBoxDrawX(0), GetTreasureBoxDrawY(top));
  if (state_ != STATE_WIPE && !ShowsLevels()) DrawStepIdeaName(g, 156, top + 71);
  if (IsDebug()) DrawMeetingPoint(g, 145, top + 13);
}

// The gauge's 228 pixels stand for 100 units of time, so an attack at 50 is marked 114 pixels from
// the left. Marks are drawn from the highest index down, which puts earlier entries on top where
// they overlap. With fewer than two attacks there are no marks.
void DevelopForm::DrawTimeGauge(Graphics& g, int x, int y) {
  constexpr int width = 228, redZone = 30, markLingers = 3;
  AppData::DrawHorizontalRedZoneMeter(g, apdat_->resDevelop_, RESDEVELOP_SEB_TIME_GAUGE, x, y, remainingTime_, redZone);
  // The last attack comes unannounced.
  for (int i = enemy_.GetAttacksNum() - 2; i >= 0; --i) {
    const int time = enemy_.GetAttackParam(i, Enemy::ATTACK_PARAM_TIMING);
    // A mark outlives its attack by 3 units: one timed at 60 is still drawn with 57 remaining and
    // is gone at 56.
    if (time - remainingTime_ > markLingers) continue;
    const int skillId = enemy_.GetAttackParam(i, Enemy::ATTACK_PARAM_SKILL_ID);
    const bool hitsAll = DataManager::GetInstance()->enemySkillData_[skillId]->range_ == EnemySkillData::RANGE_ALL;
    const bool isPast = i < enemy_.nextAttackTimingIndex_;
    // Frames 0 and 1 belong to attacks that hit all, 2 and 3 to the others; the odd frame of a
    // pair is for attacks already past.
    apdat_->resDevelop_->DrawSeb(g, x + time * width / 100, y - 8, RESDEVELOP_SEB_ATTACK_MARK,
                                 (hitsAll ? 0 : 2) + (isPast ? 1 : 0));
  }
}

void DevelopForm::DrawBug(Graphics& g, int x, int y) {
  apdat_->resDevelop_->DrawSeb(g, x, y, RESDEVELOP_SEB_COUNTER_BOX);
  DrawBug(g, x + 3, y + 12, 0);
}

void DevelopForm::DrawEnemyStatus(Graphics& g, int x, int y) {
  if (const IdeaData* idea = GetCurrentStepIdea())
    AppData::DrawStar(g, x, y, idea->GetRank(), 1, Graphics::ANCHOR_CENTER);
  AppData::DrawNumImage(g, enemy_.GetHp(), RESCOM_SEB_NUM_MINI, x - 2, y + 16, Graphics::ANCHOR_RIGHT);
  AppData::DrawNumImage(g, "/", RESCOM_SEB_NUM_MINI, x, y + 16, Graphics::ANCHOR_CENTER);
  AppData::DrawNumImage(g, enemy_.GetMaxHp(), RESCOM_SEB_NUM_MINI, x + 4, y + 16, Graphics::ANCHOR_LEFT);
  // The meter grows by a pixel per 50 points of maximum HP, from 25 up to 86: 1000 points give 45
  // pixels, and from 3050 on the width stays the same.
  const int width = std::min(enemy_.GetMaxHp() / 50 + 25, 86);
  // The delayed ratio is kept in finer units, and the division brings it to the percent scale that
  // the meter expects for both ratios.
  DrawHorizontalDelayMeter(g, x - width / 2, y + 23, width, enemy_.GetHpRatio(),
                           enemyHpGauge_.delayedRatio / EnemyHpGauge::DELAYED_UNIT);
}

// The frame is built from three one-pixel columns: both ends keep their width and the second
// column is stretched between them. The delayed bar goes down first, so the part by which it
// exceeds the current HP remains visible as the recent loss.
void DevelopForm::DrawHorizontalDelayMeter(Graphics& g, int x, int y, int width, int ratio, int delayedRatio) {
  Seb& meter = *apdat_->resDevelop_->seb[RESDEVELOP_SEB_ENEMY_HP_METER];
  const auto stretch = [&](const Sprite& part, int column, int left, int length) {
    g.DrawScaledImage(meter.GetImage(part.TexId), x + part.X + left, y + part.Y, length, part.H, part.U + column,
                      part.V, 1, part.H);
  };
  const Sprite frame = meter.GetSprite(0, 0);
  const int inside = width - 2;
  stretch(frame, 0, 0, 1);
  stretch(frame, 1, 1, inside);
  stretch(frame, frame.W - 1, width - 1, 1);
  if (delayedRatio > 0) stretch(meter.GetSprite(0, 1), 0, 0, delayedRatio * inside / 100);
  // Any HP above zero shows at least one pixel. At 2 percent of 43 inner pixels the integer
  // division gives 0, which would look like a beaten enemy.
  if (ratio > 0) stretch(meter.GetSprite(0, 2), 0, 0, std::max(ratio * inside / 100, 1));
}

void DevelopForm::DrawTarget(Graphics& g, int x, int y) {
  apdat_->resDevelop_->DrawSeb(g, x, y, RESDEVELOP_SEB_COUNTER_BOX);
  apdat_->resDevelop_->DrawSebAnchor(g, x + 16, y + 4, RESDEVELOP_SEB_TARGET_STR, Graphics::ANCHOR_CENTER);
  // The hardware's id_ is also the frame number in the sprite, so ids and frames have to be kept
  // in the same order.
  apdat_->resCom_->DrawSebAnchor(g, x + 16, y + 13, RESCOM_SEB_HARD, apdat_->proposal_->hardware_->id_,
                                 Graphics::ANCHOR_CENTER);
}

void DevelopForm::DrawTreasureBox(Graphics& g, int x, int y) {
  // A negative treasureBoxFrame_ means no animation frame, and the box then rests on frame 0.
  apdat_->resDevelop_->DrawSeb(g, x, y, RESDEVELOP_SEB_TREASURE_BOX, std::max(treasureBoxFrame_, 0));
  const int count = apdat_->player_->GetTreasureBoxesNumAt(Player::TREASURE_BOX_GAME_DEVELOP);
  AppData::DrawNumImage(g, "×" + std::to_string(count), RESCOM_SEB_NUM4, x + 22, y + 7, Graphics::ANCHOR_LEFT);
}

void DevelopForm::DrawStepIdeaName(Graphics& g, int x, int y) {
  const int width = Lib::GetSpriteWidth(apdat_->resDevelop_->seb[RESDEVELOP_SEB_STEP_NAME], 0, 0);
  apdat_->resDevelop_->DrawSeb(g, x, y, RESDEVELOP_SEB_STEP_NAME);
  AddString(stepIdeaNames_.at(step_), AppData::DEF_COLOR_WHITE, x + 39, y + 9, PLATE_TEXT_ANCHOR, width - 8);
}

void DevelopForm::DrawMeetingPoint(Graphics& g, int x, int y) {
  AppData::DrawInspirationPoint(g, x, y, 255);
  AppData::DrawNumberOverEllipse(g, apdat_->player_->GetMeetingPoint(), x + 62, y + 34);
}

// The helper strip

void DevelopForm::DrawHelperList(Graphics& g) {
  constexpr int shutterWidth = 30;
  ResourceManager& pictures = *apdat_->resDevelop_;
  const int top = GetBaseY(LAYER_HELPER_LIST);
  pictures.DrawSeb(g, 0, top, RESDEVELOP_SEB_HELPER_LIST);
  {
    // Both weights add up to 255: with helpers the caption replaces what lies below, without any
    // it is blended in at 96 of 255. The block ends the mode before the cells are drawn.
    const int opacity = apdat_->player_->GetHelpersNum() > 0 ? 255 : 96;
    const RenderModeGuard mode(g, Graphics::OP_ADD, opacity, 255 - opacity);
    pictures.DrawSeb(g, 1, top + 2, RESDEVELOP_SEB_HELPER_STR);
  }
  const int left = Lib::GetSpriteWidth(pictures.seb[RESDEVELOP_SEB_HELPER_STR], 0, 0) + 1;
  int cellX = left + touchScroll_;
  for (const HelperData* helper : helperList_) {
    // Helpers not yet found take up no cell, so the next one moves up. The touch areas skip them
    // in the same way and must go on doing so, or taps would land on the wrong helper.
    if (!helper->IsFind()) continue;
    if (cellX + HELPER_CELL_WIDTH > left && cellX < VIEW_W) DrawHelperCell(g, *helper, cellX, top + 1, left);
    cellX += HELPER_CELL_PITCH;
  }
  // The shutter is drawn last, over the cells, which are painted beneath it all the same.
  if (!HelperIsShutdown()) return;
  for (int x = 0; x < VIEW_W; x += shutterWidth) pictures.DrawSeb(g, x, top, RESDEVELOP_SEB_SHUTTER);
}

/// Nothing shows left of `stripX`. Unlike a real clip, image clips don't break the batch.
void DevelopForm::DrawHelperCell(Graphics& g, const HelperData& helper, int x, int y, int stripX) {
  constexpr int height = HELPER_CELL_HEIGHT;
  const bool isPresident = helper.Check(HelperData::FLAG_PRESIDENT);
  // The plain fills below begin at left, the visible edge of the cell: a cell at 20 with stripX 31
  // is filled from 31.
  const int left = std::max(x, stripX), right = x + HELPER_CELL_WIDTH, middle = x + HELPER_CELL_WIDTH / 2;
  const ImageClipGuard strip(g, stripX, y, VIEW_W - stripX, height);
  apdat_->resDevelop_->DrawSeb(g, x, y, RESDEVELOP_SEB_HELPER_CELL);
  // The portrait stays inside the cell's one-pixel frame. Once scrolling leaves no inner column
  // visible it is skipped, so the clip never gets a width of zero or less.
  if (const int inside = std::max(x + 1, stripX); inside < right - 1) {
    const ImageClipGuard portrait(g, inside, y + 1, right - 1 - inside, height - 2);
    if (isPresident) {
      DrawUnflipped(g, *apdat_->player_->avatar_, middle, y + 24);
    } else {
      Staff::DrawStaff(g, middle, y + 24, RESHUMAN_SEB_WAIT_RIGHT, helper.img_);
    }
  }
  if (helper.num_ == 0) Lib::FillAlpha(g, Lib::BLACK, left, y, right - left, height);
  if (helper.active_) {
    // The angle runs from 0 to 350 over 36 frames, so the white pulses between 0 and 160: it is 80
    // at frame 0, 160 at frame 9 and 0 at frame 27.
    Lib::FillAlpha(g, Lib::WHITE, left, y, right - left, height, ToInt((FastMath::Sin(frame_ % 36 * 10) + 1) * 80));
  }
  // The president has no count, and a helper with none left is told by the dark fill alone.
  if (helper.num_ > 0 && !isPresident) {
    AppData::DrawNumImage(g, helper.num_, RESCOM_SEB_NUM_BLUE, right + 1, y + 8, Graphics::ANCHOR_RIGHT);
  }
}
