/*
 * Draws what lies over the office picture and registers the touch areas that go with it. Draw
 * first refreshes VIEW_W and VIEW_H, then puts down the camera's touch area, the zoomed picture,
 * the bars and overlays of the current state, the menu and the top bar; later steps cover earlier
 * ones. state_ decides which parts appear, and AppData::IsTopForm leaves many extras out while
 * another form stands in front. Buttons add their touch areas with a value that the form's touch
 * handlers receive on a tap. frame_ drives the bobbing and alternating parts.
 */
#include <algorithm>

#include "framework/graphics/GraphicsGuards.h"
#include "framework/resources/ResourceManager.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/math/Graph.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/FurnitureData.h"
#include "game/data/tables/games/IdeaTypes.h"
#include "game/data/tables/people/ScheduleData.h"
#include "game/model/company/GameRecord.h"
#include "game/model/company/Player.h"
#include "game/model/office/Room.h"
#include "game/model/projects/Proposal.h"
#include "game/play/RealTimeForm.h"
#include "game/play/office/BuyerPanels.h"
#include "game/play/office/GameForm.h"
#include "game/play/office/ReleaseRoulette.h"
#include "game/play/office/TrophyBanner.h"
#include "game/screens/AppData.h"
#include "game/screens/FormManager.h"
#include "game/screens/MenuForm.h"
#include "game/screens/surfaces/GamePad.h"
#include "game/screens/surfaces/GameView.h"
#include "game/screens/toolkit/Lib.h"
#include "resources/ResCom.h"
#include "resources/ResGame.h"
#include "resources/ResMeeting.h"

// What lies over the office picture, in the units of the view.

namespace {

// Inclusive: the improvement and advert buttons are still offered in period 7 and gone in period
// 8.
constexpr int LAST_PERIOD_OF_COMMANDS = 7;
constexpr int SCROLL_EDGE = 24;
constexpr int DEVELOP_ANNOUNCE_ANIM_LENGTH = 12;  // ticks

/// Buttons over the map take the taps, whatever stands below them.
constexpr int OVER_THE_MAP = TouchOption::FLAG_MAX_PRIORITY;

bool HasFinishedSchedule(const Player& player) {
  return std::ranges::any_of(player.schedules_, [](const ScheduleData* slot) { return slot && !slot->IsRunning(); });
}

/// For developers.
void DrawSaleSecrets(Graphics& g, const Player& player, const Proposal& title) {
  const FastVector<Ref<GameRecord>>& games = player.gameRecordList_;
  // The title must share ideas with both games at index 1 and 2; the game at index 0 is not
  // compared, and fewer than three games give false.
  const bool isInRut =
      games.Size() > 2 && title.HasIdeasOf(*games.ElementAt(1)) && title.HasIdeasOf(*games.ElementAt(2));
  AppData::DrawBorderString(g, AppData::LT("ﾊﾞｸﾞ <0>", title.bugsNum_), 80, 3, Graphics::BLACK, Graphics::WHITE);
  AppData::DrawBorderString(g, AppData::LT("ﾏﾝﾈﾘ <0>", isInRut ? "ON" : "OFF"), 80, 15, Graphics::BLACK,
                            Graphics::WHITE);
}

}  // namespace

void GameForm::Draw(Graphics& g) {
  MyFormBase::Draw(g);
  // Set before the early return, because button positions are worked out from the size even while
  // the office is not drawn.
  VIEW_W = view_->GetGameWidth();
  VIEW_H = view_->GetGameHeight();
  if (!apdat_->isDrawGameForm_ || AppData::ExistsFullScreenInFront(this)) return;

  const AbsoluteOriginGuard origin(g, 0, 0);
  AddCameraTouch(g);
  _draw(g);

  MenuForm& menu = *apdat_->frmMenu_;
  const Player& player = *apdat_->player_;
  // A resting menu lies below the top bar, while a sliding one is drawn last and covers it.
  if (!menu.IsSliding()) DrawMenu(g);
  if (AppData::IsTopForm(this) && state_ == STATE_NORMAL && player.IsWaitingPlan() && !player.IsSpeedDevelop() &&
      !player.IsSelling() && !apdat_->HasPopup()) {
    DrawSpeedDevelopButton(g);
  }
  apdat_->frmRealTime_->DrawTopBar(g);
  // Relies on the order of the states: those before STATE_NORMAL get the waiting cover, and a
  // sliding menu is left out.
  if (state_ < STATE_NORMAL) return DrawWaiting(g);
  if (menu.IsSliding()) menu.DrawMainMenu(g);
}

/// A drag goes on outside the view.
void GameForm::AddCameraTouch(Graphics& g) {
  // While the map is held, its area grows from the view to a square from -1000 to 1000 on both
  // axes, with top priority, so that the finger may cross other areas without losing the drag.
  if (view_->CheckTouch(GameView::ID_CAMERA)) {
    constexpr int flags = TouchOption::FLAG_TOP_PRIORITY | TouchOption::FLAG_CANCEL_SCREEN_LIMIT;
    GameView::AddTouch(g, GameView::ID_CAMERA, -1000, -1000, 2000, 2000, 0, TouchOption::Drag(1, 1, flags));
  } else {
    GameView::AddTouch(g, GameView::ID_CAMERA, 0, 0, VIEW_W, VIEW_H, 0, TouchOption::Drag(1, 1));
  }
}

void GameForm::_draw(Graphics& g) {
  if (const Ref<Image> picture = GetOffscreenImage()) {
    picture->IsRenderBalloon = AppData::IsTopForm(this);  // balloons are drawn over the picture, which may be blurred
    // The view is seldom a whole number of units.
    const float unit = view_->GetScaleRatio() / 100;
    // The source is the part of the office visible at the zoom: at scale_ 200 half the view's
    // width and height are stretched over the whole.
    g.DrawScaledImage(picture, 0, 0, view_->GetWidth() / unit, view_->GetHeight() / unit, 0, 0, GetGameWidth(),
                      GetGameHeight());
  }
  GameView::AddDelayTouches(g);
  DrawScrollBar(g);

  if (IsFurnitureMode()) {
    if (touchBuildDrag_ && view_->CheckTouch(GameView::ID_CAMERA)) DrawDragHint(g), DrawEdgeArrows(g);
    // barY is the top of whatever the bar needed, so the message clears the strip of the desk's
    // user as well.
    const int barY = DrawFurnitureBar(g);
    if (!Check(FLAG_FROM_GET_PRIZE)) AppData::AddShortcutDelay(g, AppData::SHORTCUT_CLOSE, VIEW_W - 75, SHORTCUTS_Y);
    AppData::AddShortcutDelay(g, AppData::SHORTCUT_BACK, VIEW_W - 41, SHORTCUTS_Y);
    if (messageWait_ > 0) DrawMessageBox(g, barY - 28);
  }
  if (state_ == STATE_NORMAL) DrawCompanyOverlays(g);
  if (apdat_->frmRealTime_->ShowsTopBar()) DrawFloorNumber(g);  // it hangs from the bar
  // Last, to cover what was drawn before. The black goes from 255 to 0 over VIEW_FADE_FRAMES; a
  // negative fadeFrame_ means no fade.
  if (fadeFrame_ >= 0) Lib::FillView(g, Lib::BLACK, Graph::Easing(255, 0, VIEW_FADE_FRAMES, fadeFrame_, 80));
}

void GameForm::DrawScrollBar(Graphics& g) {
  const int floors = apdat_->player_->GetRoomsNum();
  if (floors <= 1 || state_ == STATE_ADD_FLOOR || !AppData::IsTopForm(this)) return;
  // Floors count from the bottom and the bar from the top: of three floors, floor 0 gives position
  // 2 and floor 2 gives position 0.
  AppData::DrawScrollBar(g, VIEW_W - 7, (VIEW_H - 40) / 2 - 75, 5, 150, floors, 1, floors - 1 - GetCursorFloor(),
                         scrollBarAlpha_);
}

void GameForm::DrawFloorNumber(Graphics& g) {
  g.DrawImage(apdat_->resGame_->img[RESGAME_IMG_FLOOR], 0, STATUS_BAR_HEIGHT);
  AppData::DrawNumImage(g, GetCursorFloor() + 1, RESCOM_SEB_NUM3, Zh_CN() ? 16 : 20, STATUS_BAR_HEIGHT + 2,
                        Graphics::ANCHOR_RIGHT);
}

void GameForm::DrawWaiting(Graphics& g) {
  ResourceManager& common = *apdat_->resCom_;
  Lib::StretchOverView(g, common.img[RESCOM_IMG_ALPHA_BG]);
  if (state_ != STATE_GET_TIME) return;

  constexpr int width = 76, height = 63;
  // A beat lasts 12 frames. The middle sprite is mirrored on every other beat, and the dots grow
  // from none to three and start again after 48 frames.
  const int beat = frame_ / 12;
  const OriginGuard origin(g);
  AppData::SetOffsetPosCenter(g, width, height);
  common.DrawSeb(g, 0, 0, RESCOM_SEB_GET_TIME_BOX);
  common.DrawSeb(g, 4, 24, RESCOM_SEB_GET_TIME, 0);
  AppData::DrawSebFlip(g, 25, 25, apdat_->resCom_, RESCOM_SEB_GET_TIME, 1,
                       beat % 2 == 0 ? Graphics::FLIP_NONE : Graphics::FLIP_HORIZONTAL);
  common.DrawSeb(g, 47, 20, RESCOM_SEB_GET_TIME, 2);

  g.SetColor(Graphics::BLACK);
  g.DrawText(LT("時刻取得中"), 2, 5, width - 4, Graphics::ANCHOR_CENTER);
  const std::string dot = Jp() ? "・" : ".";
  const int dotWidth = g.StringWidth(dot);
  // The start is worked out for three dots, so the row grows to the right without shifting: with a
  // dot 4 wide they stand at 32, 36 and 40.
  for (int i = 0; i < beat % 4; ++i) g.DrawString(dot, width / 2 - 3 * dotWidth / 2 + i * dotWidth, 50);
}

// The furniture modes

void GameForm::DrawDragHint(Graphics& g) {
  constexpr int opaqueFrames = 20, fadeFrames = 20;
  constexpr Vector2D arrows[] = {{40, -24}, {40, 22}, {-40, 22}, {-42, -26}};
  // Capped at 40, where the count rests until OnCameraDown sets it to 0. The arrows are opaque at
  // first; the fade is given the count less 19, so its 20 frames end at count 39.
  touchBuildDragFrame_ = std::min(touchBuildDragFrame_ + 1, opaqueFrames + fadeFrames);
  const int alpha = Graph::Easing(255, 0, fadeFrames, touchBuildDragFrame_ - opaqueFrames + 1, 0);
  if (alpha == 0) return;

  const Vector2D point = GetCursorPos();
  const int x = scale_ * (point.x + 20) / 100;
  const int y = scale_ * (point.y + Room::GetFloorHeightOffset(GetCursorFloor()) + 9) / 100;
  const RenderModeGuard mode(g);
  AppData::SetRenderMode(g, Graphics::OP_ADD, alpha, 255 - alpha);
  for (int frame = 0; const Vector2D& arrow : arrows) {
    apdat_->resGame_->DrawSeb(g, x + arrow.x, y + arrow.y, RESGAME_SEB_TOUCH_ARROW, frame++);
  }
}

void GameForm::DrawEdgeArrows(Graphics& g) {
  const auto drawEdge = [&](int frame, int x, int y, int width, int height) {
    AppData::DrawSebScale(g, x, y, apdat_->resGame_->seb[RESGAME_SEB_TOUCH_SCR_BAR], frame, width, height);
    apdat_->resGame_->DrawSeb(g, x + width / 2, y + height / 2, RESGAME_SEB_TOUCH_SCR_ARW, frame);
  };
  // With VIEW_W 240 the right strip lights up for a touch beyond 216. In a corner two strips show,
  // as the tests are independent.
  const int right = VIEW_W - SCROLL_EDGE, bottom = VIEW_H - SCROLL_EDGE;
  if (view_->lastTouchY < SCROLL_EDGE) drawEdge(0, 0, 0, VIEW_W, SCROLL_EDGE);
  if (view_->lastTouchX > right) drawEdge(1, right, 0, SCROLL_EDGE, VIEW_H);
  if (view_->lastTouchY > bottom) drawEdge(2, 0, bottom, VIEW_W, SCROLL_EDGE);
  if (view_->lastTouchX < SCROLL_EDGE) drawEdge(3, 0, 0, SCROLL_EDGE, VIEW_H);
}

// Returns the top edge of the bar, even if nothing had to be drawn. With VIEW_H 240 that is 166,
// or 144 with the strip of the desk's user above it; _draw puts its message 28 higher.
int GameForm::DrawFurnitureBar(Graphics& g) {
  const ObjChip* const chip = FindChip(GetTargetTile());
  const FurnitureData* const piece = IsPlacing() ? FurnitureData::selectFurnitureData_
                                     : chip      ? chip->furnitureData_
                                                 : nullptr;
  constexpr int width = 230, userHeight = 22;
  const int x = VIEW_W / 2 - width / 2, y = VIEW_H - 74;
  if (!piece || piece->type_ == ObjChip::OBJ_TYPE_DOOR) return y;

  AppData::DrawInfoBar(g, x, y, width, 39, AppData::INFO_BAR_COLOR_GREEN);
  AppData::DrawFurnitureInfo(g, x, y, width, piece->id_, state_ == STATE_DESTROY);
  if (!chip || !chip->IsUsedByStaff() || !piece->Check(FurnitureData::FLAG_OVERRIDE)) return y;
  AppData::DrawDeskUserInfo(g, x, y - userHeight, chip->room_->GetStaff(chip->staffId_));
  return y - userHeight;
}

void GameForm::DrawMessageBox(Graphics& g, int y) {
  // Replacing takes two steps, first the piece to move and then its destination; the last text
  // also serves a state not named before it.
  const std::string_view hint = state_ == STATE_INSTALL   ? "設置する場所を選んでください"
                                : state_ == STATE_DESTROY ? "撤去する家具を選んでください"
                                : IsReplaceSrc()          ? "入替元の家具を選んでください"
                                                          : "家具の入替先を選んでください";
  const int x = VIEW_W / 2;
  const RenderModeGuard mode(g);
  AppData::SetRenderMode(g, Graphics::OP_ADD, 224, 31);
  g.FillRect(x - 96, y, 192, 23, AppData::Rgb(215, 222, 226));
  g.DrawRect2(x - 95, y + 1, 190, 21, Graphics::WHITE);
  g.DrawString(LT(hint), x, y + 6, Graphics::ANCHOR_CENTER, AppData::DEF_COLOR_GRAY6);
}

// Ordinary play

bool GameForm::IsDrawSalesReportWindow() const { return apdat_->player_->IsSelling(); }

int GameForm::GetDevelopAnnounceFrame() const {
  // Negative until the count has reached DEVELOP_ANNOUNCE_TIME. The offset below therefore starts
  // to move at that moment and reaches -35 twelve ticks later.
  return apdat_->player_->develop_announce_frame_ - Player::DEVELOP_ANNOUNCE_TIME;
}

int GameForm::GetDevelopAnnounceOffsetY() const {
  return Graph::Easing(0, -35, DEVELOP_ANNOUNCE_ANIM_LENGTH, GetDevelopAnnounceFrame(), 0);
}

void GameForm::DrawCompanyOverlays(Graphics& g) {
  const bool sells = IsDrawSalesReportWindow();
  if (sells) salesReport_.Draw(g, *apdat_->proposal_, frame_);
  // The sales report above is drawn even with another form in front; what follows is not.
  if (!AppData::IsTopForm(this)) return;  // all else would stand sharp in the blurred office

  // Clear of the sale's report, of the running plan's balloon and stopwatch, and of the assistant.
  const int rise = sells ? 74 : apdat_->player_->IsWaitingPlan() ? 35 : -GetDevelopAnnounceOffsetY();
  // With VIEW_H 240 the messages stand at 87 during a sale and at 126 while a plan waits;
  // otherwise they go from 161 up to 126 with the announcement's offset.
  AppData::DrawPopupMessage(g, VIEW_H - 79 - rise);
  if (HasPublishGameButtons()) DrawPublishGameButton(g);
  TrophyBanner::Draw(g);
  if (sells && apdat_->proposal_->GetPeriod() <= LAST_PERIOD_OF_COMMANDS && !ReleaseRoulette::IsTelling()) {
    DrawSpecialCommandButton(g, Player::SPECIAL_COMMAND_IMPROVEMENT);
    DrawSpecialCommandButton(g, Player::SPECIAL_COMMAND_AD);
  }
  if (sells && Config::DEBUG && !formMan_->IsPause() && !pad_->hide_)
    DrawSaleSecrets(g, *apdat_->player_, *apdat_->proposal_);
  // Resting is offered without a sale too; its own count decides.
  DrawSpecialCommandButton(g, Player::SPECIAL_COMMAND_REST);
  BuyerPanels::Draw(g);
  ReleaseRoulette::Draw(g);
}

void GameForm::DrawMenu(Graphics& g) {
  if (AppData::IsTopForm(this) && IsInPlay()) {
    apdat_->DrawAnnounce(g, 0, 0);
    apdat_->DrawPopup(g, 0, 0);
  }
  MenuForm& menu = *apdat_->frmMenu_;
  menu.DrawMainMenu(g);
  if (!AppData::IsTopForm(this) || (state_ != STATE_FADE_IN && state_ != STATE_NORMAL)) return;

  const Player& player = *apdat_->player_;
  // Bobs by one unit: frames 0 to 9 leave the badge in place, frames 10 to 19 lift it by 1.
  const auto badgeY = [&](int tab) { return menu.GetMenuY(tab) - 7 - frame_ / 10 % 2; };
  // In the middle of its tab: what shows the planning reaches over from the first one.
  AppData::DrawPickupNumber(g, menu.GetMenuX(MenuForm::MENU_STAFF) + 9, badgeY(MenuForm::MENU_STAFF),
                            AppData::BADGE_ITEM_STOCK);
  if (player.IsWaitingPlan() && !apdat_->HasPopup()) DrawPlanningProgress(g);  // the assistant speaks there
  if (player.GetMeetingPoint() > 0) {
    AppData::DrawPickupNumber(g, menu.GetMenuX(MenuForm::MENU_MEETING), badgeY(MenuForm::MENU_MEETING),
                              AppData::BADGE_MEETING_POINTS);
  }
  if (HasFinishedSchedule(player)) {
    apdat_->resMeeting_->DrawSeb(g, menu.GetMenuX(MenuForm::MENU_SHOP) + 23, badgeY(MenuForm::MENU_SHOP) - 1,
                                 RESMEETING_SEB_IDEA_EGG);
  }
}

void GameForm::DrawPlanningProgress(Graphics& g) {
  const Player& player = *apdat_->player_;
  const MenuForm& menu = *apdat_->frmMenu_;
  const int x = menu.GetMenuX(MenuForm::MENU_DEVELOP), tabY = menu.GetMenuY(MenuForm::MENU_DEVELOP);
  // Just below the stars of the sales report.
  if (player.IsSelling()) return apdat_->resCom_->DrawSeb(g, x, tabY - 12, RESCOM_SEB_PREPARATION);

  // Below 100 percent the gauge keeps still; from there on it moves up or down every 5 frames.
  const int percent = player.GetPlanningProgressRate(), bob = percent >= 100 ? frame_ / 5 % 2 : 0;
  const OriginGuard origin(g, x, tabY - 20 - bob);
  apdat_->resGame_->DrawSeb(g, 0, 0, RESGAME_SEB_PLANNING_GAUGE);

  // Shows the percentage for 40 frames, then the remaining time for 40.
  if (frame_ / 40 % 2 == 0) {
    AppData::DrawNumImage(g, std::to_string(percent) + "%", RESCOM_SEB_NUM_BLUE, 51, 2, Graphics::ANCHOR_RIGHT);
  } else {
    // Milliseconds become whole seconds, and an overdue plan counts as 0. 125000 gives 125
    // seconds, shown as 2:05.
    const std::int64_t seconds = std::max<std::int64_t>(player.GetRemainingPlanningTime(), 0) / 1000;
    const std::string time = std::to_string(seconds / 60) + ":" + AppData::FillZeroNumString(seconds % 60, 2);
    AppData::DrawNumImage(g, time, RESCOM_SEB_NUM00, 51, 3, Graphics::ANCHOR_RIGHT);
  }
}

void GameForm::DrawSpeedDevelopButton(Graphics& g) {
  const int x = GetButtonDrawX(BUTTON_TYPE_SPEED_DEVELOP), y = GetButtonDrawY(BUTTON_TYPE_SPEED_DEVELOP);
  const int tickets = apdat_->player_->GetSpeedDevelopNum();
  apdat_->resGame_->DrawSeb(g, x, y, RESGAME_SEB_SPEED_DEVELOP_BUTTON, tickets > 0 ? 0 : 1);
  if (tickets > 0) AppData::DrawNumImage(g, tickets, RESCOM_SEB_NUM4, x + 3, y + 2, Graphics::ANCHOR_LEFT);
  // The button is drawn while it slides in but takes no taps until it has arrived.
  if (speedDevelopButtonFrame_ < BUTTON_SLIDE_FRAMES) return;
  GameView::AddTouch(g, GameView::ID_DLGCMD, x, y, 32, 32, DLGCMD_VALUE_SPEED_DEVELOP_BUTTON,
                     TouchOption::Create(OVER_THE_MAP).Margin(10, 10, 10, 0));
}

void GameForm::DrawSpecialCommandButton(Graphics& g, int type) {
  // Indexed by the command's type; at() throws for a type beyond the three. Resting has no flag of
  // its own, while the other two buttons disappear once their command is used.
  constexpr std::array usedFlags{0, Player::FLAG_IMPROVEMENT_EXECUTED, Player::FLAG_ADVERT_EXECUTED};
  const int count = apdat_->player_->GetReleaseOptionEventNum(type);
  if (count < 1 || apdat_->player_->Check(usedFlags.at(type))) return;

  // The type is also the offset of the button type, the sprite's frame and the offset of the touch
  // value, so these orders must match.
  const int button = BUTTON_TYPE_RELEASE_EVENT_REST + type, x = GetButtonDrawX(button), y = GetButtonDrawY(button);
  apdat_->resGame_->DrawSeb(g, x, y, RESGAME_SEB_RELEASE_EVENT_BUTTON, type);
  AppData::DrawNumImage(g, count, RESCOM_SEB_NUM4, x + 3, y + 2, Graphics::ANCHOR_LEFT);
  GameView::AddTouch(g, GameView::ID_DLGCMD, x, y, RELEASE_OPTION_EVENT_BUTTON_WIDTH,
                     RELEASE_OPTION_EVENT_BUTTON_HEIGHT, DLGCMD_VALUE_RELEASE_EVENT_REST + type,
                     TouchOption::Create(OVER_THE_MAP).Margin(10, 10, 10, 10));
}

void GameForm::DrawPublishGameButton(Graphics& g) {
  constexpr int width = 43, height = 22, icon = 12;
  for (int slot = 0; slot < Player::PUBLISH_GAMES_NUM_MAX; ++slot) {
    // Slots lie 23 apart, at 33, 56, 79 and so on; the shift of 69 in GetButtonDrawY rests on this
    // spacing.
    const int x = VIEW_W - width, y = 33 + (height + 1) * slot;
    apdat_->resGame_->DrawSeb(g, x, y, RESGAME_SEB_PUBLISH_GAME_BUTTON);
    if (const Ref<GameRecord> game = apdat_->player_->GetPublishGame(slot)) {
      for (int type = IdeaTypes::TYPE_GENRE; type < IdeaTypes::TYPE_ALL; ++type) {
        AppData::DrawScaledIdeaIcon(g, game->GetIdeaDataId(type), x + 4 + icon * type, y + 4, icon);
      }
      // Without a margin, as the slots are one unit apart and wider areas would overlap. The value
      // packs a kind and the slot; SetTouchValue answers this kind with OpenPublishedGame.
      GameView::AddTouch(g, GameView::ID_DLGCMD, x, y, width, height, Tv(GameView::VALUE_PUBLISH_GAME, slot),
                         TouchOption::Create(OVER_THE_MAP).Margin(0, 0, 0, 0));
    } else {
      // An empty slot gets the same button drawn a second time in another render mode, which dims
      // it, and no touch area.
      const RenderModeGuard dimmed(g, Graphics::OP_REPL, 128, 255);
      apdat_->resGame_->DrawSeb(g, x, y, RESGAME_SEB_PUBLISH_GAME_BUTTON);
    }
    AppData::DrawNumImage(g, slot + 1, RESCOM_SEB_NUM01, VIEW_W - 6, y + 12, Graphics::ANCHOR_LEFT);
  }
}
