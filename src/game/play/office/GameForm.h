#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>

#include "base/Ref.h"
#include "game/model/office/Vector2D.h"
#include "game/play/office/CoinExchange.h"
#include "game/play/office/OfficeGeometry.h"
#include "game/play/office/SalesReport.h"
#include "game/play/office/Sky.h"
#include "game/play/office/TickList.h"
#include "game/screens/MyFormBase.h"
#include "game/screens/toolkit/DragStep.h"

class BlurEffect;
class Image;
class ObjChip;
class Offscreen;
class Staff;
class SubForm;

/// The office: the base screen of play. It shows the floors and advances the simulation while it is the top form.
class GameForm : public MyFormBase {
 public:
  static constexpr int STATE_FADE_IN = 0, STATE_GET_TIME = 1, STATE_NORMAL = 2;
  static constexpr int STATE_INSTALL = 3, STATE_DESTROY = 4, STATE_REPLACE = 5;  // the furniture modes
  static constexpr int STATE_ADD_FLOOR = 6, STATE_CATCH = 7, STATE_SCREEN_SHOT = 8;
  static constexpr int REPLACE_STATE_SRC = 0, REPLACE_STATE_DEST = 1;

  static constexpr int FLAG_SELLING_START = 1;  // the sale of a finished title is still to be announced
  static constexpr int FLAG_SOFT_COMPLETE = 2;  // only for ChangeState: the left soft key ends the furniture mode
  static constexpr int FLAG_FROM_DEBUG = 4;
  static constexpr int FLAG_FROM_GET_PRIZE = 8;  // the piece is free, and the mode ends when it is placed
  static constexpr int FLAG_ABORT_DEVELOP = 16, FLAG_FROM_TITLE = 32;

  static constexpr int DLGID_GOTO_COIN_SHOP = 94, DLGID_USE_COIN = 95, DLGID_TANSYUKU = 96, DLGID_SITE_BANNER = 97,
                       DLGID_STOCK_DOWN = 98, DLGID_GET_TIME_FAILED = 99, DLGID_SCRAP_DESK = 100;

  // The buttons over the map, and their touch values
  static constexpr int BUTTON_TYPE_SPEED_DEVELOP = 0, BUTTON_TYPE_RELEASE_EVENT_REST = 1,
                       BUTTON_TYPE_RELEASE_EVENT_IMPROVEMENT = 2, BUTTON_TYPE_RELEASE_EVENT_AD = 3,
                       BUTTON_TYPE_MEETING_POINT = 4, BUTTON_TYPE_OUTSOURCING = 5, BUTTON_TYPE_GIFT = 6;
  static constexpr int DLGCMD_VALUE_MINI_GAME_1 = 1000, DLGCMD_VALUE_MINI_GAME_2 = 1001, DLGCMD_VALUE_AVATAR = 1002,
                       DLGCMD_VALUE_SPEED_DEVELOP_BUTTON = 1003, DLGCMD_VALUE_ROULETTE = 1004,
                       DLGCMD_VALUE_RELEASE_EVENT_REST = 1005, DLGCMD_VALUE_RELEASE_EVENT_IMPROVEMENT = 1006,
                       DLGCMD_VALUE_RELEASE_EVENT_AD = 1007;
  static constexpr int DLGCMD_VALUE_OUTSOURCING = 1008;  // plus the slot of the friend company
  static constexpr int DLGCMD_VALUE_SITE = 1100, DLGCMD_VALUE_FRIEND_ROOM = 1101, DLGCMD_VALUE_MEETING_POINT = 1102;
  static constexpr int DLGCMD_VALUE_HELPER = 1200;  // plus the helper's row
  static constexpr int DLGCMD_VALUE_GIFT = 1300;
  static constexpr int RELEASE_OPTION_EVENT_BUTTON_WIDTH = 32, RELEASE_OPTION_EVENT_BUTTON_HEIGHT = 32;

  static constexpr int STATUS_BAR_HEIGHT = 32;

  /// The size of what is being drawn on: the view, or the zoomed game area while the office picture renders.
  static inline int VIEW_W = 240, VIEW_H = 240;

  /// An object tile by its address: remodelling and removal replace the tiles themselves.
  struct Tile {
    int floor = 0, ix = 0, iy = 0;
    bool operator==(const Tile&) const = default;
  };

  // Life and state (GameForm.cpp)
  GameForm();
  std::string GetTypeName() const override { return "GameForm"; }
  bool Init() override;
  bool Finish() override;
  bool IsBlurForm() const override { return true; }
  bool IsWorldView() const override { return true; }
  /// Of `flag` only FLAG_FROM_DEBUG and FLAG_FROM_GET_PRIZE are kept.
  void ChangeState(int state, int flag = 0);
  int GetState() const { return state_; }
  bool IsFurnitureMode() const { return state_ >= STATE_INSTALL && state_ <= STATE_REPLACE; }
  void BitOn(int bit) { flag_ |= bit; }
  void BitOff(int bit) { flag_ &= ~bit; }
  bool Check(int bit) const { return (flag_ & bit) != 0; }
  /// The view fades in from black over ten ticks.
  void StartFadeIn() { fadeFrame_ = 0; }
  int GetFrame() const { return frame_; }
  void InitOffscreen();
  /// Null while there is no office picture.
  Ref<Image> GetOffscreenImage() const;
  void ResetDropRoom();
  /// The top form wants the office dimmed. Uses up a request made through darken_.
  bool IsDarken();

  // The frame (GameFormUpdate.cpp) and its ticks (GameFormTick.cpp)
  bool Update() override;
  /// One tick of the simulation, after `frameCount` others in this frame. False: no further one in this frame.
  bool _update(int frameCount);
  /// Restarts the frame rate measurement that decides about extra ticks.
  void InitFpsBoost() { tickList_.Restart(); }
  void PlayBgm();

  // Buttons (GameFormButtons.cpp)
  bool OnTouchEvent(const TouchEvent& e) override;
  int GetTouchValue(int type, int index) override;
  void SetTouchValue(int type, int value) override;
  /// A button in the office picture. It stands in ordinary play only: a tap that places furniture is for the floor.
  void AddMapButton(Graphics& g, int x, int y, int width, int height, int value) const;
  void AddButtonTouchEffect(int buttonType);
  int GetButtonDrawX(int buttonType) const;
  int GetButtonDrawY(int buttonType) const;

  // Zoom, cursor and focus (GameFormCamera.cpp). The game area is the view's size in map pixels at the current zoom.
  int GetGameWidth() const;
  int GetGameHeight() const;
  /// The lowest and the highest zoom.
  std::array<int, 2> GetScaleRange() const;
  int GetScaleMin() const { return GetScaleRange()[0]; }
  int GetScaleMax() const { return GetScaleRange()[1]; }
  void SetScale(int scale);
  int GetCursorFloor() const;
  /// The tile under the cursor, or under a point of the game area, on the cursor's floor. Where a small piece covers
  /// the floor or the wall, it is the piece's tile.
  Vector2D GetCursorIndex() const;
  Vector2D GetCursorIndex(int x, int y) const;
  /// The drawing point of the cursor's tile.
  Vector2D GetCursorPos() const;
  /// The centre of the 3 x 3 block to which the tile belongs, else the tile.
  Vector2D GetSnapBigMapChipIndex(int floor, int ix, int iy) const;
  /// The nearest member of the cursor's floor whose figure, enlarged by px and py, holds the point; or null.
  Ref<Staff> GetHuman(int x, int y, int px = 6, int py = 6) const;
  Ref<Staff> GetHuman() const;
  /// The camera swings to the member and follows.
  void StartCatch(const Ref<Staff>& human);
  /// Null when there is none, and once the member has left the floors.
  Ref<Staff> GetFocusedStaff() const;

  // Furniture modes and the new floor (GameFormFurniture.cpp)
  /// Picks up the piece to move; the screen then waits for its destination.
  void SelectReplaceSrc(const ObjChip* equip);
  bool IsReplaceSrc() const { return state_ == STATE_REPLACE && replaceState_ == REPLACE_STATE_SRC; }
  bool IsReplaceDest() const { return state_ == STATE_REPLACE && replaceState_ == REPLACE_STATE_DEST; }
  /// The camera's glide has ended: the new floor starts to drop.
  void OnCameraArrived() { isStartedDropRoom_ = true; }

  // Drawing: the view (GameFormDrawing.cpp) shows the office picture (GameFormPicture.cpp)
  void Draw(Graphics& g) override;
  bool IsDrawSalesReportWindow() const;
  int GetDevelopAnnounceFrame() const;
  int GetDevelopAnnounceOffsetY() const;

  // Coins. The caller pushes the screens that these return.
  /// The offer to pay what is lacking of `cost` in coins; null when that takes too many.
  Ref<SubForm> GetDialogExchangeMoney(std::int64_t cost) { return coinExchange_.Offer(cost); }
  /// Carries out the last offer and returns its report, or the store when coins are lacking.
  Ref<MyFormBase> GetDialogExchangeMoneyFromCoin() { return coinExchange_.Accept(); }
  Ref<MyFormBase> GetDialogShop() { return CoinExchange::CreateStore(); }

  int state_ = STATE_FADE_IN;
  int scale_ = 100;        // zoom in percent
  bool darken_ = false;    // dim the office behind the next sub-screen
  bool captured_ = false;  // a screenshot is being taken
  // Read by the camera
  bool isBuildTrack_ = false;
  bool touchBuildDrag_ = false;       // the finger holds the piece under the cursor
  bool touchCursorRevision_ = false;  // a touch has moved the cursor off the centre
  Ref<BlurEffect> blur_;              // between Init and Finish

 private:
  static constexpr int SHORTCUTS_Y = 35;  // of the furniture modes' keys in the corner
  // In ticks
  static constexpr int MESSAGE_FRAMES = 60, SCROLL_BAR_FADE_FRAMES = 10, VIEW_FADE_FRAMES = 10, BUTTON_SLIDE_FRAMES = 5;

  // GameForm.cpp
  bool IsInPlay() const { return state_ == STATE_NORMAL || state_ == STATE_CATCH; }
  /// A piece waits for its place.
  bool IsPlacing() const { return state_ == STATE_INSTALL || IsReplaceDest(); }
  void ResumeSellingStart();
  /// When the members of a floor cost more than it allows, or too many people wait.
  void OpenStaffTabIfCrowded();
  void ShowSoftLabels(int left, int right);

  // GameFormUpdate.cpp. Those that answer have ended the frame when they answer true.
  bool DeliverCoins();
  bool WaitAfterPrize();
  bool ShowLoginNotices();
  bool ReadDialog();
  int CountTicks();
  void UpdateNotifyValue();

  // GameFormTick.cpp
  /// After the work of a state: the tick goes on to what all states share, ends, or is also the last of its frame.
  enum class Tick { GO_ON, END, END_FRAME };
  void AdvanceClocks();
  Tick TickState();
  Tick TickFadeIn();
  Tick TickGetTime();
  Tick TickNormal();
  bool OpenWaitingScreen();
  void AnimateButtons();
  Tick TickSale();
  void EndSale();
  void FinishTick();
  void ShowSoftLabelsOfState();

  // GameFormButtons.cpp
  bool HasPublishGameButtons() const;
  void ClickButton(int value);
  void ClickSpeedDevelop();
  void ClickOutsourcing(int slot);
  void ExplainButton(int buttonType, int eventId);
  void OnTouchShortcut(int type, int shortcut);
  void OpenPublishedGame(int index);

  // GameFormCamera.cpp
  OfficeGeometry GetGeometry() const;
  Tile GetCursorTile() const;
  /// Null outside the map.
  ObjChip* FindChip(const Tile& tile) const;
  /// By so many pixels between two fingers.
  void Zoom(int pinch);
  void OnTouchCamera(const TouchEvent& e);
  void OnCameraDown(const TouchEvent& e, Vector2D point);
  void OnCameraUp();
  void OnCameraClick(const TouchEvent& e, Vector2D point);
  void OnCameraDrag(const TouchEvent& e, Vector2D point, Vector2D step);
  void FocusUnderCursor(const TouchEvent& e);
  void ClickFocus();
  void FocusFurniture(std::optional<Tile> tile);
  void OpenEquipMenu();
  Vector2D GetCameraOn(const Staff& staff) const;
  Tick TickCatch();
  void UpdateFocus();

  // GameFormFurniture.cpp
  /// The cursor's tile, or for a large piece that waits for its place the centre of the block there.
  Tile GetTargetTile() const;
  bool IsPlacingLargePiece() const;
  Tick TickFurniture();
  void PlacePiece(const Tile& tile, bool mayScrapDesk = false);
  bool SwapPiece(const Tile& tile);
  void RemovePiece();
  void PickUpPiece();
  void LeaveFurnitureMode();
  Tick TickAddFloor();
  void UpdateDropRoom();

  // GameFormPicture.cpp
  bool DynamicRender(Graphics& g, Offscreen& offscreen);
  void DrawGameScreen(Graphics& g);
  void DrawFloorOverlays(Graphics& g);
  void AddTileShortcut(Graphics& g, int id, int x, int tileY) const;
  void DrawFurnitureCursor(Graphics& g);
  void DrawPlacementMark(Graphics& g, const Tile& tile, int x, int y);
  bool IsRefused(const Tile& tile) const;
  void DrawCursor(Graphics& g, bool noMark);

  // GameFormDrawing.cpp
  void AddCameraTouch(Graphics& g);
  void _draw(Graphics& g);
  void DrawScrollBar(Graphics& g);
  void DrawDragHint(Graphics& g);
  void DrawEdgeArrows(Graphics& g);
  /// Returns its upper edge.
  int DrawFurnitureBar(Graphics& g);
  void DrawMessageBox(Graphics& g, int y);
  void DrawCompanyOverlays(Graphics& g);
  void DrawFloorNumber(Graphics& g);
  void DrawMenu(Graphics& g);
  void DrawPlanningProgress(Graphics& g);
  void DrawWaiting(Graphics& g);
  void DrawSpeedDevelopButton(Graphics& g);
  void DrawSpecialCommandButton(Graphics& g, int type);
  void DrawPublishGameButton(Graphics& g);

  int flag_ = 0;
  bool obtainedTime_ = false;  // the friend data has been asked for since the title screen
  int frame_ = 0;              // counts ticks
  int fadeRatio_ = 100, bgmVolume_ = 0;
  int fadeFrame_ = -1;  // -1: no fade from black
  Ref<Offscreen> offscreen_;
  TickList tickList_;
  Sky sky_;
  SalesReport salesReport_;
  CoinExchange coinExchange_;
  bool coinOverflowShown_ = false;  // for coins of notifications that don't fit yet

  // Drag and pinch
  int pinchScaleValue_ = 120;
  DragStep touchCameraPoint_;
  bool touchDragCamera_ = false;  // the finger on the map moves the camera
  bool buildLock_ = false;        // the finger hasn't moved since it came down
  int buildDownX_ = 0, buildDownY_ = 0, touchBuildDragFrame_ = 0;

  // Focus
  std::weak_ptr<Staff> focus_;
  bool trackingFocus_ = false;
  int catchFrame_ = 0, catchStartCursorX_ = 0, catchStartCursorY_ = 0;
  std::optional<Tile> focusObjChip_;
  int focusObjChipWait_ = 0;
  bool trackingObjChipFocus_ = false;

  // Furniture modes
  int replaceState_ = REPLACE_STATE_SRC;
  std::optional<Tile> replaceSrcObj_;
  Tile furnitureDestroyObj_;  // whose piece goes if the player says yes
  int wait_ = 0;              // frames until a prize placement returns
  int messageWait_ = 0;       // ticks for which the hint stays

  // The drop of a new floor
  int roomY_ = 0, roomVy_ = 0;
  bool addFloorComplete_ = false, isStartedDropRoom_ = false, isFinishedDropRoom_ = false;

  // Overlays
  int inspirationPointAlpha_ = 0, inspirationPointWait_ = 0, speedDevelopButtonFrame_ = 0;
  int scrollBarAlpha_ = 0, scrollBarFrame_ = 0;
};
