/*
 * Redraws the office picture, but keeps the stored one while the form is inactive, the menu slides
 * or drawing is skipped. DrawGameScreen paints from back to front: sky, rooms, fog, weather,
 * gauges and bubbles, the board button, the falling floor and last the furniture cursor. The
 * camera gives the offset for the rooms and their overlays. In the furniture modes the marks
 * depend on IsRefused, which puts to the room much the same questions as the press handling does,
 * so the picture shows beforehand whether a press would be accepted.
 */
#include "base/Finally.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/graphics/offscreen/Offscreen.h"
#include "framework/resources/ResourceManager.h"
#include "framework/resources/sprites/Seb.h"
#include "framework/runtime/math/Graph.h"
#include "game/data/tables/company/FurnitureData.h"
#include "game/model/company/Player.h"
#include "game/model/office/Camera.h"
#include "game/model/office/Room.h"
#include "game/play/office/GameForm.h"
#include "game/screens/AppData.h"
#include "game/screens/FormManager.h"
#include "game/screens/MenuForm.h"
#include "game/screens/surfaces/GameView.h"
#include "game/screens/toolkit/BlurEffect.h"
#include "resources/ResCom.h"
#include "resources/ResGame.h"

// The office picture, in the units of the game area.

namespace {

constexpr int FOG_WIDTH = 60;
constexpr int PIECE_BLINK_FRAMES = 10, RING_FRAMES = 20;

/// A copy of the mark that grows and fades.
void DrawPulseRing(Graphics& g, int x, int y, Seb& mark, int frame) {
  // The cycle starts at 14, so frame 0 gives phase 14 and frame 6 gives phase 0.
  const int phase = (frame % RING_FRAMES + 14) % RING_FRAMES;
  const Sprite sprite = mark.GetSprite(0, 0);
  // The ring is 10% larger than the mark at phase 0 and 48% larger at phase 19. Half of the gain
  // is taken off x and y below, which keeps it centred on the mark.
  const float growth = 0.1f + 0.02f * phase, moreWidth = sprite.W * growth, moreHeight = sprite.H * growth;
  const RenderModeGuard mode(g);
  AppData::SetRenderMode(g, Graphics::OP_ADD, Graph::Easing(128, 0, RING_FRAMES, phase, 0), 255);
  g.DrawScaledImage(mark.GetImage(sprite.TexId), x + sprite.X - moreWidth / 2, y + sprite.Y - moreHeight / 2,
                    sprite.W + moreWidth, sprite.H + moreHeight, sprite.U, sprite.V, sprite.W, sprite.H);
}

}  // namespace

bool GameForm::DynamicRender(Graphics& g, Offscreen& offscreen) {
  const bool keepsPicture = !Active() || apdat_->frmMenu_->IsSliding() || formMan_->IsDrawSkip();
  // An empty offscreen is drawn in any case, as there is no picture to keep.
  if (!offscreen.IsEmpty() && keepsPicture) return false;
  // The drawing code reads VIEW_W and VIEW_H, so they hold the game size during this call and are
  // put back when the scope ends.
  const int viewWidth = std::exchange(VIEW_W, GetGameWidth()), viewHeight = std::exchange(VIEW_H, GetGameHeight());
  const Finally restore([=] { VIEW_W = viewWidth, VIEW_H = viewHeight; });
  DrawGameScreen(g);
  if (blur_) blur_->Reset();
  // Behind another screen it is blurred from its first frame on, of which a still may be taken.
  if (const Ref<MyFormBase> top = RefCast<MyFormBase>(formMan_->GetTopForm())) top->UpdateBlur();
  return true;
}

void GameForm::DrawGameScreen(Graphics& g) {
  const Player& player = *apdat_->player_;
  const int x = ::Camera::GetInstance()->GetX(), y = ::Camera::GetInstance()->GetY();
  const AbsoluteOriginGuard origin(g, 0, 0);
  sky_.Draw(g, AppData::GetHour(), {VIEW_W, VIEW_H, view_->GetGameWidth(), view_->GetGameHeight(), y});

  const int mode = IsPlacing() ? Room::DRAW_MODE_INSTALLABLE : Room::DRAW_MODE_NORMAL;
  for (const auto& room : player.rooms_) room->Draw(g, x, y, mode);
  if (AppData::IsDrawingPriority()) {
    const RenderQueueGuard overOutlines(g, 1);
    // The last tile may start just inside the right edge: a width of 320 takes tiles at 0, 60 and
    // so on up to 300.
    for (int left = 0; left < VIEW_W; left += FOG_WIDTH) g.DrawImage(apdat_->resGame_->img[RESGAME_IMG_FOG], left, 0);
  }
  if (IsInPlay()) player.DrawWeather(g);
  DrawFloorOverlays(g);

  const int boardX = GetButtonDrawX(BUTTON_TYPE_MEETING_POINT), boardY = GetButtonDrawY(BUTTON_TYPE_MEETING_POINT);
  AppData::DrawInspirationPoint(g, boardX, boardY, inspirationPointAlpha_);
  AddMapButton(g, boardX, boardY, 95, 41, DLGCMD_VALUE_MEETING_POINT);

  // The focus is looked up in ordinary play alone, and a chip that FindChip does not find gets no
  // button.
  if (const ObjChip* chip = focusObjChip_ && state_ == STATE_NORMAL ? FindChip(*focusObjChip_) : nullptr) {
    AddTileShortcut(g, AppData::SHORTCUT_STATUS, chip->paintInfo_[0] + 4, chip->paintInfo_[1]);
  }
  if (state_ == STATE_ADD_FLOOR) player.rooms_.back()->Draw(g, x, y + roomY_, Room::DRAW_MODE_ADD_FLOOR);
  if (IsFurnitureMode()) DrawFurnitureCursor(g);
}

/// Each kind lies over all of the kind before it, on whatever floor.
void GameForm::DrawFloorOverlays(Graphics& g) {
  const auto& rooms = apdat_->player_->rooms_;
  const int x = ::Camera::GetInstance()->GetX(), y = ::Camera::GetInstance()->GetY();
  for (const auto& room : rooms) room->DrawHpGauge(g, x, y);
  for (const auto& room : rooms) room->DrawUsePointGauge(g, x, y);
  for (const auto& room : rooms) room->DrawMeetingPointGauge(g, x, y);
  apdat_->DrawEffect(g);
  for (const auto& room : rooms) room->DrawFukidashi(g, x, y);
  for (const auto& room : rooms) {
    room->DrawPlatformDevelopBar(g, x, y);
    room->DrawReinforceWindow(g, x, y);
  }
}

/// Above the tile, or below it where the bar and the keys at the top of the view would cover the button.
void GameForm::AddTileShortcut(Graphics& g, int id, int x, int tileY) const {
  // scale_ works as a percentage, so 200 halves the covered height. With 50 covered, a tile at 80
  // would have its button at 40 and gets it at 102 instead, while a tile at 90 keeps it at 50.
  const int coveredHeight = (SHORTCUTS_Y + AppData::SHORTCUT_ICON_HEIGHT) * 100 / scale_;
  const int above = tileY - 40, below = tileY + 22;
  AppData::AddShortcutDelay(g, id, x, above < coveredHeight ? below : above, true);
}

// The furniture modes

void GameForm::DrawFurnitureCursor(Graphics& g) {
  const Tile tile = GetTargetTile();
  const Vector2D point = GetCursorPos();
  const int x = point.x, y = point.y + Room::GetFloorHeightOffset(tile.floor);
  if (IsPlacing()) {
    DrawPlacementMark(g, tile, x, y);
  } else if (IsReplaceSrc()) {
    apdat_->resGame_->DrawSeb(g, x, y, RESGAME_SEB_CURSOR_SMALL);
  } else if (frame_ / PIECE_BLINK_FRAMES % 2 == 0) {
    apdat_->resGame_->DrawSeb(g, x, y, RESGAME_SEB_FRAME);
  }
  // One answer serves both the cursor and the confirm button, so the button is missing where the
  // cursor has the no mark.
  const bool refused = IsRefused(tile);
  DrawCursor(g, refused);
  if (!refused) AddTileShortcut(g, AppData::SHORTCUT_KETTEI, x + 3, y);
}

void GameForm::DrawPlacementMark(Graphics& g, const Tile& tile, int x, int y) {
  ResourceManager& pictures = *apdat_->resGame_;
  FurnitureData* const piece = FurnitureData::selectFurnitureData_;
  // A piece of type OBJ_TYPE_BIG gets the large ring but keeps the small cursor, as isLarge holds
  // for OBJ_TYPE_BIG_CENTER alone.
  const bool isLarge = IsPlacingLargePiece(), hasLargeRing = isLarge || piece->type_ == ObjChip::OBJ_TYPE_BIG;
  if (IsRefused(tile)) {
    isLarge ? AppData::DrawSebScale(g, x - 40, y - 20, pictures.seb[RESGAME_SEB_FRAME], 0, 120, 60)
            : pictures.DrawSeb(g, x, y, RESGAME_SEB_FRAME);
  } else {
    pictures.DrawSeb(g, x, y, isLarge ? RESGAME_SEB_CURSOR_LARGE : RESGAME_SEB_CURSOR_SMALL);
    DrawPulseRing(g, x, y, *pictures.seb[hasLargeRing ? RESGAME_SEB_CURSOR_LARGE2 : RESGAME_SEB_CURSOR_SMALL], frame_);
  }
  // The preview shows in frames 0 to 9 and is hidden in 10 to 19, which lets the tile beneath show
  // in turn.
  if (frame_ / PIECE_BLINK_FRAMES % 2 == 0) {
    const ::Camera& camera = *::Camera::GetInstance();
    apdat_->player_->rooms_[tile.floor]->DrawObjPreview(g, tile.ix, tile.iy, camera.GetX(), camera.GetY(), piece);
  }
  if (IsReplaceDest()) apdat_->resCom_->DrawSeb(g, x - 9, y + (isLarge ? 8 : 0), RESCOM_SEB_REPLACEMENT, 1);
}

bool GameForm::IsRefused(const Tile& tile) const {
  Room& room = *apdat_->player_->rooms_[tile.floor];
  if (IsPlacing()) return !room.TryPlace(tile.ix, tile.iy, FurnitureData::selectFurnitureData_, IsReplaceDest());
  if (IsReplaceSrc()) return !room.TryReplacePickUp(tile.ix, tile.iy);
  const int result = room.TryDestroy(tile.ix, tile.iy);
  // DESTROY_RESULT_STOCK does not count as refused, because RemovePiece goes on to ask the player.
  return result == Room::DESTROY_RESULT_FAILED || result == Room::DESTROY_RESULT_USED_BY_STAFF;
}

void GameForm::DrawCursor(Graphics& g, bool noMark) {
  const ::Camera& camera = *::Camera::GetInstance();
  // Zero alone hides the cursor; other values, negative ones included, let it show.
  if (camera.cursorHideWait_ == 0) return;
  const int x = camera.GetCursorX(), y = camera.GetCursorY();
  if (noMark) g.DrawImage(apdat_->resCom_->img[RESCOM_IMG_CURSOR_NO], x - 11, y - 11);
  g.DrawImage(apdat_->resCom_->img[RESCOM_IMG_CURSOR], x, y);
}
