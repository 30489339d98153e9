/*
 * Composes the develop screen frame by frame and registers its touch areas. InitOffScreen sets up
 * the offscreen image that DynamicRender paints; Draw then wraps _draw, which stacks the wall,
 * that image, the recorded texts, the top bar and the overlays. Board parts run under an origin
 * moved by GetBoardX, and drawOffsetX_ and drawOffsetY_ shake the picture and its texts alike. The
 * opening wipe is updated apart from drawing and, when it ends, hands over to the staff entry
 * state.
 */
#include <algorithm>
#include <limits>

#include "base/Finally.h"
#include "framework/app/IApplication.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/graphics/text/Balloon.h"
#include "framework/resources/ResourceManager.h"
#include "framework/runtime/Log.h"
#include "framework/runtime/math/Graph.h"
#include "game/data/tables/events/EventIds.h"
#include "game/data/tables/people/HelperData.h"
#include "game/model/staff/Staff.h"
#include "game/play/RealTimeForm.h"
#include "game/play/develop/BattleSupport.h"
#include "game/play/develop/DevelopForm.h"
#include "game/play/develop/TeamSeats.h"
#include "game/play/develop/Treasure.h"
#include "game/screens/AppData.h"
#include "game/screens/surfaces/GameView.h"
#include "game/screens/toolkit/Lib.h"
#include "resources/ResCom.h"
#include "resources/ResDevelop.h"

// The pass on the screen: the board's picture and all that lies over it.

bool DevelopForm::InitOffScreen() {
  // The old image is disposed before a new one is made, so this can run more than once. The
  // callbacks keep a plain pointer to the form, which therefore has to outlive the image.
  const auto create = [this] {
    Lib::Dispose(offscreen_);
    offscreen_ = Offscreen::CreateOffscreen(std::bind_front(&DevelopForm::DynamicRender, this), nullptr,
                                            std::bind_front(&DevelopForm::GetLayoutMethod, this));
  };
  app_->RunOnUiThread(create, true);
  VIEW_H = view_->GetGameHeight();
  // The members stand 11 pixels above the lower edge, so VIEW_H has to be renewed first.
  for (const Ref<Staff>& staff : staffs_) staff->y_ = VIEW_H - 11;
  return true;
}

// An Exception costs the rest of one frame and is logged, not passed on. Origin and clip are reset
// again after the catch, so whatever is drawn next starts clean in either case.
void DevelopForm::Draw(Graphics& g) {
  MyFormBase::Draw(g);
  VIEW_H = view_->GetGameHeight();
  g.SetOrigin(0, 0);
  g.ClearClip();
  try {
    const StateGuard state(g);
    _draw(g);
  } catch (const Exception& failure) {
    Log::Info("DevelopForm.draw", failure);
  }
  g.SetOrigin(0, 0);
  g.ClearClip();
}

void DevelopForm::_draw(Graphics& g) {
  DrawSpaceBg(g);
  {
    const OriginGuard board(g, GetBoardX(), 0);
    DrawBoardPicture(g);
    if (state_ == STATE_STEP_CLEAR || state_ == STATE_STAFF_ENTRY) GameView::AddTouch(GameView::ID_KEYPRESS);
    GameView::AddDelayTouches(g);
    AddHelperListTouch(g);
    DrawStaffAuraOrSkillStrs(g);
    DrawStrings(g);
    DrawFirstCombination(g);
    DrawSmokeText(g, 0, GetBaseY(LAYER_STAFF_AREA));
  }
  // From here on the origin is the view's own again, so the bar is not shifted with the board.
  apdat_->frmRealTime_->DrawTopBar(g);
  if (!IsDebug()) {
    DrawRankExp(g);
    DrawTreasureList(g);
  }
  if (state_ == STATE_WIPE) DrawWipe(g);
  // The veil covers the whole view, the top bar too, so the bar is drawn a second time to stay
  // bright.
  if (darken_) {
    Lib::FillView(g, Lib::BLACK, 128);
    apdat_->frmRealTime_->DrawTopBar(g);
  }
}

/// The dimmed wall, which shows beside the board in a wide view and while the board shakes.
void DevelopForm::DrawSpaceBg(Graphics& g) {
  const int width = view_->GetGameWidth();
  const bool hasPicture = offscreen_ && !offscreen_->IsEmpty();
  // The wall can be left out when the picture is there, unshaken, and the view is no wider than
  // the board, since it would be fully covered.
  if (hasPicture && width <= VIEW_W && drawOffsetX_ == 0 && drawOffsetY_ == 0) return;

  Lib::FillView(g, Lib::BLACK);
  DrawBg(g, width);
  Lib::StretchOverView(g, apdat_->resCom_->img[RESCOM_IMG_VIEW_VEIL]);
}

void DevelopForm::DrawBoardPicture(Graphics& g) {
  if (!offscreen_ || !offscreen_->GetImage()) return;
  // The balloons of the outermost members would be cut off.
  constexpr float none = std::numeric_limits<float>::quiet_NaN();
  // The border is set on Balloon itself, not on one balloon, so it is lifted on leaving or it
  // would also bind balloons drawn elsewhere.
  const Finally restore([] { Balloon::SetBorder(none, none, none, none); });
  if (staffs_.Length() >= TeamSeats::ROW_LENGTH - 1) Balloon::SetBorder(0, VIEW_W, none, none);
  g.DrawImage(offscreen_->GetImage(), drawOffsetX_, drawOffsetY_, 0, 0, VIEW_W, VIEW_H);
}

// Texts

void DevelopForm::AddString(std::string_view str, int color, int x, int y, int anchor, int fitWidth) {
  // The text is copied because the list outlives the call, often by many frames, while the view
  // may point to a temporary.
  strings_.push_back({std::string(str), color, x, y, anchor, fitWidth});
}

void DevelopForm::DrawStrings(Graphics& g) {
  const OriginGuard shaken(g, drawOffsetX_, drawOffsetY_);
  for (const auto& [text, color, x, y, anchor, fitWidth] : strings_) {
    g.SetColor(color);
    if (fitWidth > 0) {
      // DrawText wants the left edge, but x was recorded as the centre. The game's name, recorded
      // at 63 with a width of 121, starts at 63 - 60 = 3, the left edge of its plate.
      g.DrawText(text, x - fitWidth / 2, y, fitWidth, anchor);
    } else {
      g.DrawString(text, x, y, anchor);
    }
  }
}

void DevelopForm::DrawFirstCombination(Graphics& g) {
  if (state_ != STATE_ENEMY_APPEAR || !isFirstIdeaCombi_) return;
  g.SetColor(235, 255, 13);
  // This goes straight to the screen instead of through AddString, so it can bob without the
  // picture being painted again.
  g.DrawStringBold(LT("初めての組合せ!"), VIEW_W / 2, GetBaseY(LAYER_WORK_PLACE) + 29 + GetBobY(),
                   AppData::DEF_COLOR_DARK_BROWN, Graphics::ANCHOR_CENTER);
}

/// On the top bar, while the experience is paid.
void DevelopForm::DrawRankExp(Graphics& g) {
  if (state_ != STATE_STEP_CLEAR && (state_ != STATE_ENEMY_APPEAR || processStep_ != 1)) return;
  // The number falls from rankExp_ towards 0 with frame4_ as its clock, and disappears once it is
  // below 1.
  const int left = Graph::Easing(rankExp_, 0, 20, frame4_, 0);
  if (left < 1) return;
  AppData::DrawNumImage(g, '+' + std::to_string(left), RESCOM_SEB_NUM_MINI, 72, 4, Graphics::ANCHOR_RIGHT);
}

void DevelopForm::DrawTreasureList(Graphics& g) {
  // The caller has already left the board's origin, so it is set again here. Going backwards puts
  // the first box on top.
  const OriginGuard board(g, GetBoardX(), 0);
  for (int i = tempTreasureStock_.Length() - 1; i >= 0; --i) {
    Treasure& box = *tempTreasureStock_[i];
    if (box.state_ != Treasure::STATE_ON_LIST) continue;
    const auto [x, y] = GetTreasurePlace(i);  // the window's size may have changed
    box.x_ = x;
    box.y_ = y;
    box.Draw(g);
  }
}

/// Tells under the marked member what a second tap will do.
void DevelopForm::DrawStaffAuraOrSkillStrs(Graphics& g) {
  constexpr int skillCaption = 1;
  for (int index = 0; index < staffs_.Length(); ++index) {
    const Staff& staff = *staffs_[index];
    // The marker is looked up by the same value a member's touch area carries, the index in
    // staffs_ joined with VALUE_SELECT.
    if (!OffersSkill(staff) || !view_->CheckMarker(GameView::ID_LIST, GameView::VALUE_SELECT | index)) continue;
    const auto [x, y] = GetStaffBoxPos(index);
    if (!battling::HasActiveSkill(staff)) {
      apdat_->resDevelop_->DrawSebAnchor(g, x + 20, y + 31, RESDEVELOP_SEB_AURA_STR, Graphics::ANCHOR_CENTER);
    } else {
      apdat_->resDevelop_->DrawSebAnchor(g, x + 20, y + 25, RESDEVELOP_SEB_SKILL_STR, skillCaption,
                                         Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
    }
  }
}

// The touch areas of the helper strip

void DevelopForm::AddHelperListTouch(Graphics& g) {
  constexpr int left = 34, overhang = 2;
  const int y = GetBaseY(LAYER_HELPER_LIST) + 1, width = numMaxViewW_ * HELPER_CELL_PITCH - 1;
  // The drag area is added before the returns below, so the strip can still be scrolled in states
  // where its cells can't be tapped.
  AddScrollListAreaTouch(g, left, y, width, HELPER_CELL_HEIGHT);
  if (state_ == STATE_STAFF_ENTRY || state_ == STATE_ENEMY_APPEAR) return;
  if (HelperIsShutdown() || IsHelperStripDragged()) return;

  GameView::AddTouch(g, GameView::ID_DLGCMD, 0, y, left, HELPER_CELL_HEIGHT, HELPER_TOUCH_BASE,
                     TouchOption::Create().Margin(0, 0, 0, 0));
  int x = left + touchScroll_;
  for (const HelperData* helper : helperList_) {
    if (!helper->IsFind()) continue;
    // A cell partly scrolled out is touchable just where it shows, with 2 pixels of grace: one at
    // x 20 starts at 32. A cell with nothing left is skipped, after x has moved on for the next.
    const int from = std::max(x, left - overhang), to = std::min(x + HELPER_CELL_WIDTH, left + width + overhang);
    x += HELPER_CELL_PITCH;
    if (from >= to) continue;
    // Helpers share ID_LIST with the team members. HELPER_TOUCH_BASE keeps their values apart, so
    // it must stay above any index in staffs_.
    GameView::AddTouch(g, GameView::ID_LIST, from, y, to - from, HELPER_CELL_HEIGHT,
                       GameView::VALUE_SELECT | (HELPER_TOUCH_BASE + helper->id_),
                       TouchOption::Create(TouchOption::FLAG_THROUGH).Margin(0, 0, 0, 0));
  }
}

/// A drag that began on the strip goes on anywhere.
void DevelopForm::AddScrollListAreaTouch(Graphics& g, int x, int y, int w, int h) {
  if (view_->CheckFirstTouch(GameView::ID_CAMERA)) {
    // The area starts far into the negative because coordinates count from the board's origin, not
    // from the view's corner.
    GameView::AddTouch(g, GameView::ID_CAMERA, -1000, -1000, 2000, 2000, 0,
                       TouchOption::Drag(1, 1, TouchOption::FLAG_CANCEL_SCREEN_LIMIT));
  } else {
    GameView::AddTouch(g, GameView::ID_CAMERA, x, y, w, h, 0, TouchOption::Drag(1, 1, TouchOption::FLAG_THROUGH));
  }
}

// The opening

void DevelopForm::InitWipe() { wipe_.Start(view_->GetGameWidth(), view_->GetGameHeight()); }

void DevelopForm::UpdateWipe() {
  if (!wipe_.IsRunning()) InitWipe();  // the battle was saved in its opening
  // Update returns true while the wipe is still running. What follows happens once it is over,
  // with the step set before the state changes.
  if (wipe_.Update(view_->GetGameWidth())) return;

  step_ = STEP_GENRE;
  ChangeState(STATE_STAFF_ENTRY);
  // The ordinary scene is tried just when the first-time scene does not start.
  if (!StartEvent(EventIds::EV_FIRST_DEVELOP_SCENE)) StartEvent(EventIds::EV_DEVELOP_SCENE);
}

void DevelopForm::DrawWipe(Graphics& g) {
  using enum OpeningWipe::Title;
  // A special development takes its own title even if it is a festival one as well, since it is
  // asked first.
  wipe_.Draw(g, view_->GetGameWidth(), VIEW_H,
             IsSpecialDevelop()    ? Special
             : IsFestivalDevelop() ? Festival
                                   : Ordinary);
}
