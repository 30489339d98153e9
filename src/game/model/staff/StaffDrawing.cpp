/*
 * Draws a staff member and the overlays above the figure: gauges, planning mark, aura and two
 * kinds of balloon. The member's own figure goes from Draw, which settles position and visibility,
 * to DrawBody or, when scaled, DrawScale, and both end in DrawFigure. A balloon is armed by an add
 * method, counted down by its update method and drawn while ticks remain. One still running is not
 * replaced, so a newer text or phrase is dropped.
 */
#include <algorithm>

#include "base/Finally.h"
#include "base/Numbers.h"
#include "framework/graphics/Graphics.h"
#include "framework/resources/ResourceManager.h"
#include "framework/resources/sprites/Seb.h"
#include "game/data/tables/Balance.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/people/StaffData.h"
#include "game/model/company/Player.h"
#include "game/model/staff/StaffSupport.h"
#include "game/play/office/GameForm.h"
#include "game/screens/AppData.h"
#include "game/screens/FormManager.h"
#include "game/screens/surfaces/GameView.h"
#include "resources/ResCom.h"
#include "resources/ResEffect.h"
#include "resources/ResGame.h"
#include "resources/ResWindow.h"

namespace {

// The number of updates a balloon lasts; for a phrase balloon they are counted once its delay has
// run out.
constexpr int BALLOON_TICKS = 40;
/// From the feet up to a balloon's tail.
constexpr int BALLOON_HEIGHT = 20;
/// Keeps a planner's balloon off the head, which it would hide for as long as the planning takes.
constexpr int PLAN_BALLOON_LIFT = 11;
/// For its last ticks the meeting gauge shows its total in place of the gain.
constexpr int MEETING_TOTAL_TICKS = 10;

/// The frame wraps: after a change of sprite it can lie beyond the new one's end.
void DrawFigure(Graphics& g, int x, int y, int sebId, int scale, int picture, int frame) {
  const ResourceManager& people = *AppData::GetInstance()->resHuman_;
  const Ref<Seb>& seb = people.seb[sebId];
  AppData::DrawSeb(g, x, y, scale, seb, people.img[picture], Rem(frame, seb->GetMaxFrame()));
}

/// The office shows more than the view when it is zoomed out. Its smaller size when zoomed in must not cut the figures
/// of the screens above it.
Vector2D FigureAreaSize() {
  const GameView& view = *GameView::GetInstance();
  const Vector2D size{view.GetGameWidth(), view.GetGameHeight()};
  const FormManager& forms = *FormManager::GetInstance();
  // The count is tested first, so that form 0 is asked for only when there is one. Without forms,
  // or with the title at the bottom, the office's size plays no part.
  if (forms.GetFormsNum() == 0 || forms.GetForm(0)->GetId() == AppData::FORMID_TITLE) return size;
  const GameForm& office = *AppData::GetInstance()->frmGame_;
  return {std::max(size.x, office.GetGameWidth()), std::max(size.y, office.GetGameHeight())};
}

// Judges by the first sprite of the frame at normal size. A box that only touches the edge is
// outside: with x = -20, box.X = -10 and box.W = 30 its right side lies at 0, which is not above
// 0.
bool IsFigureInView(int x, int y, int sebId, int frame) {
  Seb& seb = *AppData::GetInstance()->resHuman_->seb[sebId];
  // The frame is wrapped as in DrawFigure, so that the box tested belongs to the frame that will
  // be drawn.
  const Sprite box = seb.GetSprite(Rem(frame, seb.GetMaxFrame()), 0);
  const Vector2D area = FigureAreaSize();
  return x + box.X + box.W > 0 && x + box.X < area.x && y + box.Y + box.H > 0 && y + box.Y < area.y;
}

void DrawBody(Graphics& g, Staff& staff, int x, int y, int sebId, int frame) {
  // The two blend factors add up to 255: an alpha of 100 takes 100 parts of the figure and 155 of
  // the background.
  const bool isTranslucent = staff.alpha_ < 255;
  if (isTranslucent) AppData::SetRenderMode(g, Graphics::OP_ADD, staff.alpha_, 255 - staff.alpha_);
  // Runs at the end of the scope, so the sleeping mark below is still drawn translucent and the
  // mode is back to normal for whatever is drawn next.
  const Finally restore([&] {
    if (isTranslucent) AppData::SetRenderMode(g);
  });

  // Outside the view lastDrawPos_ is left alone, so it keeps the last place where the figure was
  // really drawn.
  if (IsFigureInView(x, y, sebId, frame)) {
    DrawFigure(g, x, y, sebId, 100, staff.staffData_->img_, frame);
    staff.lastDrawPos_ = {x, y};
  }
  // This mark does not depend on the view test above. It loops by frame_, not by the frame of the
  // figure's sprite.
  if (staff.IsSitting() && staff.Check(Staff::FLAG_SLEEPING)) {
    ResourceManager& common = *AppData::GetInstance()->resCom_;
    common.DrawSeb(g, x, y - 23, RESCOM_SEB_SLEEP, Rem(staff.frame_, common.seb[RESCOM_SEB_SLEEP]->GetMaxFrame()));
  }
}

// During a meeting ofx_ and ofy_ are the position itself and not a shift added to x_ and y_.
Vector2D OwnPosition(const Staff& staff) {
  if (staff.state_ == Staff::STATE_MEETING) return {ToInt(staff.ofx_), ToInt(staff.ofy_)};
  return {ToInt(staff.x_), ToInt(staff.y_)};
}

// Unlike OwnPosition this adds both pairs in every state. Each part is made an integer before the
// sum.
Vector2D BalloonBase(const Staff& staff, int ofx, int ofy) {
  return {ofx + ToInt(staff.x_) + ToInt(staff.ofx_), ofy + ToInt(staff.y_) + ToInt(staff.ofy_)};
}

/// A frame of the meter.
int HpColour(int ratio) { return ratio < 50 ? 0 : ratio < 100 ? 1 : 2; }

// The list must hold at least one element, since indexing an empty span is undefined.
template <class Element>
Element PickOneOf(std::span<const Element> list) {
  const int drawn = AppData::Random(static_cast<int>(list.size()));
  return list[drawn];
}

}  // namespace

// What goes beyond the end is carried into the next round: frame 7 plus 2 in a sprite of 8 frames
// gives frame 1. A reserved sprite takes over only at such an end, so the running animation is
// finished first; -1 means that none is reserved.
void Staff::AdvanceSebFrame(int interval) {
  sebFrame_ += interval;
  const int frames = staffing::SpriteFrames(sebId_);
  if (sebFrame_ < frames) return;
  sebFrame_ -= frames;
  if (reservedSebId_ != -1) sebId_ = std::exchange(reservedSebId_, -1);
}

// The figure

void Staff::Draw(Graphics& g) {
  const Vector2D at = OwnPosition(*this);
  Draw(g, at.x, at.y, sebId_);
}

void Staff::Draw(Graphics& g, int ofx, int ofy) {
  // Only this overload hides a member who waits behind the door; the others draw regardless of
  // that state.
  if (state_ == STATE_WAIT_BACK_OF_DOOR) return;
  const Vector2D at = OwnPosition(*this);
  Draw(g, at.x, at.y, ofx, ofy, sebId_, sebFrame_);
}

void Staff::Draw(Graphics& g, int x, int y, int ofx, int ofy, int sebId, int frame) {
  if (alpha_ < 1) return;
  x += ofx;
  y += ofy;
  // A scaled figure leaves here, without blending, view test or recovery effect, and lastDrawPos_
  // does not change. Its frame is sebFrame_, not the argument.
  if (scale_ != 100) return DrawScale(g, x, y, scale_, sebId);

  DrawBody(g, *this, x, y, sebId, frame);
  // A negative frame means that no recovery effect is running.
  if (recoveryEffectFrame_ >= 0) {
    AppData::GetInstance()->resEffect_->DrawSeb(g, x, y, RESEFFECT_SEB_RECOVERY, recoveryEffectFrame_);
  }
}

void Staff::DrawScale(Graphics& g, int scale) { DrawScale(g, ToInt(x_), ToInt(y_), scale); }

void Staff::DrawScale(Graphics& g, int x, int y, int scale, int sebId) {
  DrawFigure(g, x, y, sebId, scale, staffData_->img_, sebFrame_);
}

void Staff::DrawStaff(Graphics& g, int x, int y, int seb) { DrawStaffScale(g, x, y, seb, 100); }

void Staff::DrawStaff(Graphics& g, int x, int y, int seb, int staffDataId, int frame) {
  DrawStaffScale(g, x, y, seb, 100, staffDataId, frame);
}

// Reads nothing of the member: picture 0 and frame 0 are fixed. The overload with staffDataId
// takes the picture from the staff table instead.
void Staff::DrawStaffScale(Graphics& g, int x, int y, int seb, int scale) { DrawFigure(g, x, y, seb, scale, 0, 0); }

void Staff::DrawStaffScale(Graphics& g, int x, int y, int seb, int scale, int staffDataId, int frame) {
  DrawFigure(g, x, y, seb, scale, DataManager::GetInstance()->staffData_[staffDataId]->img_, frame);
}

// Overlays

void Staff::DrawHpGauge(Graphics& g, int ofx, int ofy) {
  // The gauge stays up while hit points wait to be added or its hiding timer still runs.
  if (recoveryHpStock_ <= 0 && frameToHideHpGauge_ <= 0) return;
  if (state_ == STATE_STAY_HOME || alpha_ < 255) return;
  const int x = ToInt(x_ + ofx_ + static_cast<float>(ofx)), y = ToInt(y_ + ofy_ + static_cast<float>(ofy) - 16);
  const int ratio = GetHpRatio();
  // The colour follows the ratio: 49 gives frame 0, 50 to 99 give frame 1, and 100 gives frame 2.
  AppData::DrawHorizontalMeter(g, AppData::GetInstance()->resGame_, RESGAME_SEB_HP_METER, x, y, ratio, HpColour(ratio));
  AppData::DrawNumImage(g, "+" + std::to_string(recoveryHpStock_), RESCOM_SEB_NUM_MINI, x + 14, y - 19,
                        Graphics::ANCHOR_RIGHT);
}

void Staff::DrawPlanningFukidashi(Graphics& g, int ofx, int ofy) {
  const AppData& world = *AppData::GetInstance();
  // Seen only at the desk, while a plan is in the making and not yet handed in.
  if (!IsSitting() || !Check(FLAG_PLANNING) || Check(FLAG_PLANNING_COMPLETED)) return;
  if (!world.player_->IsWaitingPlan()) return;

  const int x = ofx + ToInt(x_ + ofx_), y = ofy + ToInt(y_ + ofy_) - PLAN_BALLOON_LIFT;
  // The mark bobs by one pixel every 10 ticks: frame_ 25 gives 2 % 2 = 0, and frame_ 37 gives 3 %
  // 2 = 1.
  const int markX = x + 2, markY = y - 15 + frame_ / 10 % 2;
  // The two special marks take the place of the quality number, which only an ordinary plan shows.
  if (Check(FLAG_SPECIAL_CHALLENGE)) {
    world.resGame_->DrawSeb(g, markX, markY, RESGAME_SEB_SPECIAL_FUKIDASHI);
  } else if (Check(FLAG_FESTIVAL)) {
    world.resWindow_->DrawSebAnchor(g, markX, markY, RESWINDOW_SEB_FESTIVAL_MARK,
                                    Graphics::ANCHOR_CENTER | Graphics::ANCHOR_BOTTOM);
  } else {
    world.resGame_->DrawSeb(g, x + 5, y - 12, RESGAME_SEB_PLANNING_FUKIDASHI, 0);
    AppData::DrawNumImage(g, planQuality_, RESCOM_SEB_NUM_MINI, x + 9, y - 25, 0, Graphics::ANCHOR_CENTER);
  }
}

void Staff::DrawMeetingPointGauge(Graphics& g, int ofx, int ofy) {
  if (meetingPointFrame_ < 0) return;
  const int x = ofx + ToInt(x_), y = ofy + ToInt(y_);
  AppData::DrawVerticalMeter(g, AppData::GetInstance()->resGame_, RESGAME_SEB_MEETING_POINT_METER, x, y - 28,
                             meetingPointGauge_ * 100 / Balance::MEETING_POINT_GAUGE_MAX, 0, 1);
  // AddMeetingPointGauge starts the counter at 40, so the gain is shown down to 11 and the total
  // from 10 on. A negative counter hides the gauge altogether.
  const std::string text =
      meetingPointFrame_ > MEETING_TOTAL_TICKS
          ? "+" + std::to_string(lastMeetingPoint_)
          : std::to_string(meetingPointGauge_) + "/" + std::to_string(Balance::MEETING_POINT_GAUGE_MAX);
  AppData::DrawNumImage(g, text, RESCOM_SEB_NUM_MINI, x, y - 42, Graphics::ANCHOR_CENTER);
}

void Staff::DrawAura(Graphics& g, int ofx, int ofy) {
  const ResourceManager& effects = *AppData::GetInstance()->resEffect_;
  Seb& seb = *effects.seb[RESEFFECT_SEB_AURA];
  const Sprite aura = seb.GetSprite(Rem(frame_, seb.GetMaxFrame()), 0);
  // The row of the picture comes from the aura type and not from the sprite: with a height of 40,
  // type 2 is read from 80 downwards.
  const auto drawAt = [&](float x, float y) {
    g.DrawImage(effects.img[aura.TexId], x + static_cast<float>(ofx + aura.X), y + static_cast<float>(ofy + aura.Y),
                aura.U, aura.H * auraType_, aura.W, aura.H);
  };
  // A copy in the battle stands at (0, 0): the second layer makes its aura denser.
  drawAt(x_, y_);
  drawAt(0, 0);
}

// The text balloon

void Staff::AddFukidashi(std::string_view str, int color) {
  if (fukidashi_.frame_ <= 0) fukidashi_ = {std::string(str), BALLOON_TICKS, color};
}

void Staff::AddFukidashi(std::span<const std::string_view> strList) {
  AddFukidashi(strList, AppData::DEF_COLOR_LIGHT_BROWN);
}

void Staff::AddFukidashi(std::span<const std::string_view> strList, int color) {
  // The text is drawn by lot before the running balloon is checked, so a random number is used up
  // even when nothing new appears.
  AddFukidashi(PickOneOf(strList), color);
}

void Staff::UpdateFukidashi() { fukidashi_.frame_ = std::max(fukidashi_.frame_ - 1, 0); }

void Staff::DrawFukidashi(Graphics& g, int ofx, int ofy) {
  if (fukidashi_.frame_ <= 0) return;
  const Vector2D base = BalloonBase(*this, ofx, ofy);
  g.SetColor(fukidashi_.color_);
  AppData::DrawFukidashiStr(g, fukidashi_.text_, base.x, base.y - BALLOON_HEIGHT);
}

// The phrase balloon

void Staff::AddFukidashi_(int id, int delay, int offsetY) {
  if (phraseFukidashi_.frame_ <= 0) phraseFukidashi_ = {id, BALLOON_TICKS, delay, offsetY};
}

void Staff::AddFukidashi_(std::span<const int> ids, int delay, int offsetY) {
  AddFukidashi_(PickOneOf(ids), delay, offsetY);
}

// The lifetime starts in the same call that brings the delay to 0: with a delay of 3, the third
// call leaves delay 0 and 39 ticks.
void Staff::UpdateFukidashi_() {
  PhraseBalloon& balloon = phraseFukidashi_;
  balloon.delay_ = std::max(balloon.delay_ - 1, 0);
  if (balloon.delay_ == 0) balloon.frame_ = std::max(balloon.frame_ - 1, 0);
}

void Staff::DrawFukidashi_(Graphics& g, int ofx, int ofy) {
  const Vector2D base = BalloonBase(*this, ofx, ofy);
  DrawFukidashiAt(g, base.x, base.y);
}

void Staff::DrawFukidashiAt(Graphics& g, int x, int y) {
  const PhraseBalloon& balloon = phraseFukidashi_;
  // A delayed balloon is unseen but already holds the place, so AddFukidashi_ refuses others
  // meanwhile.
  if (balloon.frame_ <= 0 || balloon.delay_ > 0) return;
  AppData::DrawFukidashi(g, balloon.id_, x, y + balloon.offsetY_ - BALLOON_HEIGHT);
}
