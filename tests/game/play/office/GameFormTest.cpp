/*
 * Drives the office screen by robot touches, keys and window changes, then checks rooms, money,
 * camera and open forms. Most furniture tests follow one path: EnterMode chooses a piece and a
 * mode, UseTile taps a tile, and Answer replies to a question if one comes up. The helpers reach
 * the game through its singletons, so they work only once the robot has started or continued a
 * game. Where a test calls Play twice, the second run continues from what the first one stored.
 */
#include "engine/Screen.h"
#include "engine/input/VirtualInput.h"
#include "framework/io/storage/PlayerPrefs.h"
#include "framework/platform/NotifyManager.h"
#include "framework/runtime/Config.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/FurnitureData.h"
#include "game/data/tables/company/RoomData.h"
#include "game/model/company/Player.h"
#include "game/model/office/Camera.h"
#include "game/model/office/Room.h"
#include "game/model/staff/Staff.h"
#include "game/online/friends/MyFriend.h"
#include "game/play/office/GameForm.h"
#include "game/screens/AppData.h"
#include "game/screens/surfaces/GameView.h"
#include "game/subforms/SubForm.h"
#include "robot/Developing.h"
#include "robot/GameTest.h"
#include "robot/Plans.h"
#include "robot/Shopping.h"

namespace {

using GameFormTest = GameTest;

// Indices into the furniture table, as used by Piece. Removing the stock shelf brings up a
// question, while the plain shelf goes at once, so tests that remove furniture without an answer
// need the plain one.
constexpr int STOCK_SHELF = 14, PLAIN_SHELF = 15;

GameForm& OfficeScreen() { return *AppData::GetInstance()->frmGame_; }
Room& GroundFloor() { return *AppData::GetInstance()->player_->GetRoom(0); }
FurnitureData* Piece(int id) { return DataManager::GetInstance()->furnitureData_[id]; }

// Enters a mode directly, without the shop. The piece is selected before the state changes, and
// the default shelf is selected even for modes that remove or move furniture. The two steps let
// the screen take up the new state before the next touch.
void EnterMode(Robot& robot, int state, int piece = PLAIN_SHELF, int flag = GameForm::FLAG_SOFT_COMPLETE) {
  FurnitureData::selectFurnitureData_ = Piece(piece);
  OfficeScreen().ChangeState(state, flag);
  robot.Step(2);
}

/// Scrolls the tile to the left of the middle and taps it twice: the cursor goes there, and acts.
void UseTile(Robot& robot, const ObjChip& tile) {
  Camera& camera = *Camera::GetInstance();
  // If the camera stays where it is put, the tile's tap point comes to x = 60, y = 148, left of
  // the middle of a view 240 wide.
  camera.SetPosition(60 - Room::GetXbyIndex(tile.index_), 150 - Room::GetYbyIndex(tile.index_));
  camera.ResetCursorPos();
  robot.Step(20);
  // The camera is read again after the steps instead of relying on the position asked for, since
  // it may have moved meanwhile.
  const int x = camera.GetX() + Room::GetXbyIndex(tile.index_), y = camera.GetY() + Room::GetYbyIndex(tile.index_) - 2;
  robot.TapAt(x, y);
  // Stops before the second tap, which would otherwise act on a wrong tile. ASSERT_EQ leaves only
  // this function, so the calling test still runs on, and it needs the return type void.
  ASSERT_EQ(OfficeScreen().GetCursorIndex(), tile.index_);
  robot.TapAt(x, y);
  robot.Step();
}

// Searches anew on each call, so the result changes once the tile is filled; keep the reference if
// the same tile is needed later. At least one equipment tile must be empty.
ObjChip& FreeTile() { return *GroundFloor().GetEmptyObjChipList(ObjChip::OBJ_TYPE_EQUIP).ElementAt(0); }

// Places the piece in the room directly, without a touch or a change of mode, for tests that only
// need it to be there.
ObjChip& Install(int piece) {
  ObjChip& tile = FreeTile();
  EXPECT_TRUE(GroundFloor().PlaceObj(tile.index_.x, tile.index_.y, Piece(piece), true));
  return tile;
}

// Waits until the button is shown, gives the dialog five more steps, and returns only after the
// game has settled, so callers can check the outcome at once.
void Answer(Robot& robot, std::string_view button) {
  robot.SettleUntil([&] { return robot.Shows(button); });
  robot.Step(5);
  robot.Tap(button);
  robot.Settle();
}

TEST_F(GameFormTest, FurnitureIsPlacedMovedAndRemovedByTouch) {
  Play([](Robot& robot) {
    robot.Start();
    Player& company = robot.Company();
    const std::int64_t money = company.GetMoney(), price = Piece(PLAIN_SHELF)->GetPrice();
    ObjChip& first = FreeTile();
    EnterMode(robot, GameForm::STATE_INSTALL);
    // A passage tile takes no furniture: nothing is paid, and the piece stays in hand for the next
    // tile.
    UseTile(robot, *GroundFloor().GetEmptyObjTypeOf(ObjChip::OBJ_TYPE_PASS));
    EXPECT_EQ(company.GetMoney(), money);
    UseTile(robot, first);
    EXPECT_EQ(first.furnitureData_, Piece(PLAIN_SHELF));
    EXPECT_EQ(company.GetMoney(), money - price);
    for (const ObjChip& tile : GroundFloor().objChips_) {  // their marks reach before them, also into a large place
      if (tile.type_ != ObjChip::OBJ_TYPE_EQUIP) continue;
      const Camera& camera = *Camera::GetInstance();
      const Vector2D mark =
          Vector2D(Room::GetXbyIndex(tile.index_), Room::GetYbyIndex(tile.index_)) + tile.GetStandingOffset();
      EXPECT_EQ(OfficeScreen().GetCursorIndex(camera.GetX() + mark.x, camera.GetY() + mark.y + 5), tile.index_);
    }
    EnterMode(robot, GameForm::STATE_REPLACE);
    UseTile(robot, first);
    // A freshly bought piece cannot be picked up yet, so the screen goes on asking for a source
    // instead of moving on to a destination.
    EXPECT_TRUE(OfficeScreen().IsReplaceSrc()) << "it is still in its box";
    robot.Tap("完了");
    // Moving the shelf below depends on this wait, because a piece can be lifted only once it is
    // installed.
    robot.SettleUntil([&] { return first.HasInstalled(); });
    EXPECT_FALSE(AppData::GetInstance()->IsReservedAutoSave());
    robot.Settle();

    // Takes any other equipment tile, empty or not, and relies on there being one, as the result
    // is dereferenced unchecked. That is why the check after the move asks only that the first
    // tile no longer holds the shelf.
    ObjChip& second = *std::ranges::find_if(GroundFloor().objChips_, [&](const ObjChip& tile) {
      return tile.type_ == ObjChip::OBJ_TYPE_EQUIP && &tile != &first;
    });
    EnterMode(robot, GameForm::STATE_REPLACE);
    UseTile(robot, first);
    EXPECT_TRUE(OfficeScreen().IsReplaceDest());
    UseTile(robot, second);
    EXPECT_TRUE(OfficeScreen().IsReplaceSrc());
    EXPECT_NE(first.furnitureData_, Piece(PLAIN_SHELF));
    EXPECT_EQ(second.furnitureData_, Piece(PLAIN_SHELF));
    // The move itself costs 50, on top of the price paid earlier.
    EXPECT_EQ(company.GetMoney(), money - price - 50);

    EnterMode(robot, GameForm::STATE_DESTROY);
    UseTile(robot, second);
    EXPECT_FALSE(second.HasObj());

    // A place at the wall also answers on the floor before it, where its piece stands.
    const Camera& camera = *Camera::GetInstance();
    // The floor in front lies at y + 1 for the wall along y = 0, and at x - 1 otherwise: (3, 0)
    // gives (3, 1), and (7, 4) gives (6, 4).
    const Vector2D before = second.index_ + (second.index_.y == 0 ? Vector2D(0, 1) : Vector2D(-1, 0));
    const int x = camera.GetX() + Room::GetXbyIndex(before), y = camera.GetY() + Room::GetYbyIndex(before) - 2;
    EXPECT_EQ(OfficeScreen().GetCursorIndex(x, y), second.index_);
    robot.Tap(GameView::ID_SHORTCUT, AppData::SHORTCUT_BACK);
    robot.Settle();
    EXPECT_EQ(OfficeScreen().GetState(), GameForm::STATE_NORMAL);
  });
}

TEST_F(GameFormTest, WhatWasBoughtIsSavedWhenTheShopIsBackAndDoneClosesTheShop) {
  constexpr int MONEY = 5000;
  // Goes through the real shop, unlike EnterMode: it picks a category, confirms the first entry
  // and waits until the office is in install mode with that piece.
  const auto chooseShelf = [](Robot& robot) {
    EnterShop(robot, SubForm::CreateSubForm(SubForm::TYPE_FURNITURE_SHOP));
    robot.Tap("収納");
    ConfirmEntry(robot, 0);
    robot.WaitUntil([] { return OfficeScreen().GetState() == GameForm::STATE_INSTALL; });
    robot.Step(5);
  };
  Play([&](Robot& robot) {
    robot.Start();
    robot.Company().money_ = MONEY;
    chooseShelf(robot);
    UseTile(robot, FreeTile());
    robot.Back();
    robot.SettleUntil(SubForm::TYPE_FURNITURE_SHOP);
    // The shop must be back as the only form on the stack. The first run ends here without saving
    // by itself, so the lower balance in the second run shows that the game saved the purchase.
    EXPECT_EQ(SubForm::OnStack().Length(), 1);
  });
  Play([&](Robot& robot) {
    robot.Continue();
    EXPECT_LT(robot.Company().GetMoney(), MONEY);

    for (ObjChip& tile : GroundFloor().objChips_) {  // or the shop finds no place for another
      if (tile.type_ == ObjChip::OBJ_TYPE_EQUIP && tile.HasObj()) tile.RemoveObj(false);
    }
    chooseShelf(robot);
    robot.Tap("完了");
    robot.Settle();
    robot.Open(SubForm::CreateEquipMenu(PlaceSmallPiece(robot, [](const FurnitureData&) { return true; })));
    ConfirmEntry(robot, 1);
    // The menu of a placed piece has already chosen the source, so the office starts by asking for
    // the destination.
    robot.WaitUntil([] { return OfficeScreen().IsReplaceDest(); });
    robot.Step(5);
    robot.Back();
    robot.Step(10);
    // Going back from here ends on the office screen itself, with no form left above it.
    EXPECT_EQ(robot.Top(), AppData::GetInstance()->frmGame_);
  });
}

TEST_F(GameFormTest, TheStaffListOpensForAFloorThatCostsTooMuchWhenTheShopIsLeft) {
  Play([](Robot& robot) {
    robot.Start();
    // Changes the table entry before the shelf is installed, so that this shelf adds 3 to what the
    // floor may cost.
    Piece(PLAIN_SHELF)->costMaxUpValue_ = 3;
    const ObjChip& shelf = Install(PLAIN_SHELF);
    // Raises one member's cost by exactly the room that is left, so the total equals the limit.
    // This has to follow Install, as the limit must already include the shelf's 3; taking the
    // shelf away then puts the floor 3 over.
    GroundFloor().GetStaff(0)->cost_ += GroundFloor().GetCostMax() - GroundFloor().GetTotalCost();
    const auto useShelf = [&](int state) {
      ConfirmEntry(robot, 0);
      robot.WaitUntil([&] { return OfficeScreen().GetState() == state; });
      // Replaces whatever the shop entry selected with the plain shelf, so that installing brings
      // back the piece that raises the limit.
      FurnitureData::selectFurnitureData_ = Piece(PLAIN_SHELF);
      UseTile(robot, shelf);
      robot.Back();
      robot.SettleUntil(SubForm::TYPE_FURNITURE_SHOP);
    };
    // The order matters: the first round puts the shelf back, and the second needs it there to
    // remove it for good.
    for (const bool isReplaced : {true, false}) {
      EnterShop(robot, SubForm::CreateSubForm(SubForm::TYPE_FURNITURE_SHOP));
      useShelf(GameForm::STATE_DESTROY);
      EXPECT_FALSE(shelf.HasObj());
      if (isReplaced) robot.Tap("収納"), useShelf(GameForm::STATE_INSTALL);
      robot.Back();
      robot.Settle();
      // With the shelf back the costs fit and no form stays open, which is type -1. Without it the
      // staff list appears.
      EXPECT_EQ(robot.TopType(), isReplaced ? -1 : SubForm::TYPE_STAFF_LIST);
    }
  });
}

TEST_F(GameFormTest, TheCursorStaysOnItsTileInAResizedWindowUnlessThatIsOutOfSight) {
  Play([](Robot& robot) {
    robot.Start();
    EnterMode(robot, GameForm::STATE_INSTALL);
    const auto resize = [&](int width, int height) {
      engine::Screen::SetResolution(width, height, false);
      robot.Step(3);
    };
    const Vector2D tile = OfficeScreen().GetCursorIndex();
    resize(640, 360);
    EXPECT_EQ(OfficeScreen().GetCursorIndex(), tile);

    // x = 600 lies inside the window 640 wide but outside the next one of 240, so the cursor
    // returns to the middle, 240 / 2 = 120.
    Camera::GetInstance()->SetCursor(600, 100);
    resize(240, 400);
    EXPECT_EQ(Camera::GetInstance()->GetCursorX(), 120);
  });
}

TEST_F(GameFormTest, TheGroundTakesNoTapsWhileFurnitureIsPlaced) {
  constexpr int buttons[] = {GameForm::DLGCMD_VALUE_AVATAR, GameForm::DLGCMD_VALUE_ROULETTE,
                             GameForm::DLGCMD_VALUE_OUTSOURCING, GameForm::DLGCMD_VALUE_MEETING_POINT};
  Play([&](Robot& robot) {
    robot.Start();
    // Shows that the buttons exist in normal play, without which their absence in the modes below
    // would prove nothing.
    for (const int button : buttons) EXPECT_TRUE(robot.Has(GameView::ID_DLGCMD, button)) << button;
    for (const int state : {GameForm::STATE_INSTALL, GameForm::STATE_DESTROY, GameForm::STATE_REPLACE}) {
      EnterMode(robot, state);
      for (const int button : buttons) EXPECT_FALSE(robot.Has(GameView::ID_DLGCMD, button)) << button;
    }
  });
}

TEST_F(GameFormTest, BillboardAndInvitationLeadToOurSiteIfThereIsOne) {
  Play([](Robot& robot) {
    robot.Start();
    // A host under the reserved domain "invalid" counts as having no site, so both the button and
    // the address in the invitation must be missing.
    for (const auto& [site, exists] : {std::pair{"https://site.invalid", false}, {"https://site.example", true}}) {
      Config::HOST_SITE = site;
      robot.Step(2);
      EXPECT_EQ(robot.Has(GameView::ID_DLGCMD, GameForm::DLGCMD_VALUE_SITE), exists);
      EXPECT_EQ(MyFriend::IntroductionText().find(site) != std::string::npos, exists);
    }
  });
}

TEST_F(GameFormTest, RemovalSparesDesksInUseAndAsksAboutPlanStock) {
  Play([](Robot& robot) {
    robot.Start();
    const Ref<Staff> user = GroundFloor().GetStaff(0);
    // A desk id of -1 means that no desk is assigned yet, and the id is used as a tile index right
    // below.
    robot.SettleUntil([&] { return user->deskId_ != -1; });
    const ObjChip& desk = *GroundFloor().GetObjChip(user->deskId_);
    const ObjChip& shelf = Install(STOCK_SHELF);
    EnterMode(robot, GameForm::STATE_DESTROY);

    UseTile(robot, desk);
    // The refusal names the member who uses the desk; no question is asked and the desk stays.
    robot.WaitUntil([&] { return robot.Shows(user->GetFullName()); });
    robot.Settle();
    EXPECT_TRUE(desk.HasObj());

    UseTile(robot, shelf);
    Answer(robot, "いいえ");
    EXPECT_TRUE(shelf.HasObj());
    // Declining leaves the removal mode active, so the same shelf can be tapped again without
    // entering the mode anew.
    UseTile(robot, shelf);
    Answer(robot, "はい");
    EXPECT_FALSE(shelf.HasObj());
    EXPECT_TRUE(AppData::GetInstance()->IsReservedAutoSave());
  });
}

TEST_F(GameFormTest, ADeskThatWasBoughtIsScrappedForAnotherOnlyAfterAQuestion) {
  constexpr int PLAIN = 2, PENS = 3, KOTATSU = 4;
  Play([](Robot& robot) {
    robot.Start();
    Player& company = robot.Company();
    const ObjChip& desk = *GroundFloor().GetObjChip(GroundFloor().GetStaff(0)->deskId_);
    EnterMode(robot, GameForm::STATE_INSTALL, PENS);
    UseTile(robot, desk);
    // The standard desk gives way without a question, even though a member is using it. From here
    // on the tile holds a bought desk, which is what the questions below are about.
    ASSERT_EQ(desk.furnitureData_, Piece(PENS)) << "nobody misses the standard desk";

    // Both a plain and a dearer successor have to raise the question. As it is cancelled each
    // time, the old desk is the one with the pens in both rounds.
    for (const int piece : {PLAIN, KOTATSU}) {
      const FurnitureData* const old = desk.furnitureData_;
      const std::int64_t money = company.GetMoney();
      EnterMode(robot, GameForm::STATE_INSTALL, piece);
      UseTile(robot, desk);
      robot.WaitUntil([&] { return robot.TopType() == SubForm::TYPE_DIALOG && robot.Shows(old->name_); });
      robot.Step(5);
      robot.Press("return");
      robot.Settle();
      EXPECT_EQ(desk.furnitureData_, old);
      EXPECT_EQ(company.GetMoney(), money);
      EXPECT_EQ(OfficeScreen().GetState(), GameForm::STATE_INSTALL) << "it is still in hand";
    }
    // The last round left the kotatsu in hand and the mode active, so tapping the desk is enough
    // to be asked again. The full price is due, and nothing is credited for the scrapped desk.
    const std::int64_t money = company.GetMoney();
    UseTile(robot, desk);
    Answer(robot, "はい");
    EXPECT_EQ(desk.furnitureData_, Piece(KOTATSU));
    EXPECT_EQ(company.GetMoney(), money - Piece(KOTATSU)->GetPrice());
  });
}

TEST_F(GameFormTest, LackingMoneyOffersCoinsAndAPrizeIsFree) {
  Play([](Robot& robot) {
    robot.Start();
    Player& company = robot.Company();
    company.money_ = 0;
    const int coins = company.GetNumCoins();
    const ObjChip& tile = FreeTile();
    EnterMode(robot, GameForm::STATE_INSTALL);
    UseTile(robot, tile);
    Answer(robot, "はい");
    // Accepting only changes one coin into 500 of money. The piece is not placed by the same
    // answer, so the tile is still empty for the prize below.
    EXPECT_FALSE(tile.HasObj());
    EXPECT_EQ(company.GetMoney(), 500);
    EXPECT_EQ(company.GetNumCoins(), coins - 1);

    // The prize flag takes the place of the default one. The piece is then placed without payment,
    // and the office returns to normal and drops the flag by itself.
    EnterMode(robot, GameForm::STATE_INSTALL, STOCK_SHELF, GameForm::FLAG_FROM_GET_PRIZE);
    UseTile(robot, tile);
    robot.Step(22);
    EXPECT_TRUE(tile.HasObj());
    EXPECT_EQ(company.GetMoney(), 500);
    EXPECT_EQ(OfficeScreen().GetState(), GameForm::STATE_NORMAL);
    EXPECT_FALSE(OfficeScreen().Check(GameForm::FLAG_FROM_GET_PRIZE));
  });
}

TEST_F(GameFormTest, DraggingScrollsAndPinchingZooms) {
  Play([](Robot& robot) {
    robot.Start();
    const Camera& camera = *Camera::GetInstance();
    robot.Step(3);
    const int x = camera.GetBaseX();
    // A movement of 3 in each direction is still too small to count as a drag, so the camera must
    // not move at all.
    robot.Drag(GameView::ID_CAMERA, 0, 3, 3, 1);
    EXPECT_EQ(camera.GetBaseX(), x);
    robot.Settle();
    robot.Drag(GameView::ID_CAMERA, 0, -40, 0);
    robot.Step(10);
    // The finger moved 40, so a base further left than x - 40 shows that the scrolling continued
    // after release.
    EXPECT_LT(camera.GetBaseX(), x - 40) << "it glides on";

    using engine::VirtualInput;
    // `from` and `to` are each finger's distance from x = 120. The first gesture spreads them from
    // 10 to 230 apart and reaches zoom 200; the second starts at that zoom and closes them from
    // 230 to 4 apart, down to 60.
    for (const auto& [from, to, zoom] : {std::tuple(5, 115, 200), {115, 2, 60}}) {
      VirtualInput::Press(120 - from, 200, 0);
      VirtualInput::Press(120 + from, 200, 1);
      for (int step = 0; step <= 10; ++step) {
        // Moves both fingers evenly over eleven steps: in the first gesture, step 5 puts them at
        // 120 - 5 - 55 = 60 and 120 + 5 + 55 = 180.
        VirtualInput::Move(120 - from - (to - from) * step / 10, 200, 0);
        VirtualInput::Move(120 + from + (to - from) * step / 10, 200, 1);
        robot.Step();
      }
      VirtualInput::Release(0);
      VirtualInput::Release(1);
      robot.Step(3);
      EXPECT_EQ(OfficeScreen().scale_, zoom);
      // A button of the map lies on its picture at every zoom.
      const Ref<TouchComponent> board =
          GameView::GetInstance()->GetComponent(GameView::ID_DLGCMD, GameForm::DLGCMD_VALUE_MEETING_POINT);
      const int top = OfficeScreen().GetButtonDrawY(GameForm::BUTTON_TYPE_MEETING_POINT) * zoom / 100;
      ASSERT_TRUE(board);
      // The centre lies 41 * zoom / 200 below the scaled top, which is 41 at zoom 200 and 12 at
      // zoom 60. The tolerance of 2 absorbs integer rounding.
      EXPECT_NEAR(board->y + board->height / 2, top + 41 * zoom / 200, 2);
    }
  });
}

TEST_F(GameFormTest, WheelAndKeysGoThroughAllZooms) {
  setup_.player.width = setup_.player.height = 800;  // a button of the ground lies left of the middle
  Play([](Robot& robot) {
    robot.Start();
    const auto turn = [&](int notches) {
      for (int notch = 0; notch < std::abs(notches); ++notch) {
        // The axis is set again for each notch and followed by two steps, so that every notch is
        // handled separately. The sign gives the direction, and negative zooms out.
        engine::VirtualInput::SetAxis("Mouse ScrollWheel", notches > 0 ? 0.1f : -0.1f);
        robot.Step(2);
      }
      return OfficeScreen().scale_;
    };
    EXPECT_LT(turn(-1), 100);
    // Together with the single notch before, this makes ten notches down. Ten notches must also
    // cover the whole range from the smallest zoom to the largest and back.
    EXPECT_EQ(turn(-9), OfficeScreen().GetScaleMin());
    EXPECT_EQ(turn(10), OfficeScreen().GetScaleMax());
    EXPECT_EQ(turn(-10), OfficeScreen().GetScaleMin());

    engine::VirtualInput::HoldKey('+', true);
    robot.WaitUntil([] { return OfficeScreen().scale_ == OfficeScreen().GetScaleMax(); }, 80);
  });
}

TEST_F(GameFormTest, TheOfficeRestsInSightInWindowsOfAllShapes) {
  Play([](Robot& robot) {
    robot.Start();
    const Camera& camera = *Camera::GetInstance();
    GameForm& office = OfficeScreen();
    for (const auto& [width, height] : {std::pair{1920, 1080}, {500, 1060}, {1920, 600}, {2560, 1080}, {240, 400}}) {
      engine::Screen::SetResolution(width, height, false);
      robot.Step(2);
      for (const int zoom : {office.GetScaleMin(), 100}) {
        SCOPED_TRACE(testing::Message() << width << " x " << height << " at " << zoom);
        office.SetScale(zoom);
        // Gives the camera time to settle after the change of zoom; the loop below then requires
        // it to stand perfectly still for ten ticks.
        robot.Step(40);
        const Vector2D place(camera.GetX(), camera.GetY());
        for (int tick = 0; tick < 10; ++tick) {
          robot.Step();
          ASSERT_EQ(Vector2D(camera.GetX(), camera.GetY()), place);
        }
        const Vector2D middle = GroundFloor().GetObjChip(3, 3)->index_;
        // Drawing is centred on a base width of 240, so a wider view shifts it by half the
        // surplus: 0 at a game width of 240, 80 at 400.
        const int x = place.x + GameView::GetInstance()->GetGameWidth() / 2 - 120 + Room::GetXbyIndex(middle);
        const int y = place.y + Room::GetYbyIndex(middle);
        EXPECT_TRUE(x > 0 && x < office.GetGameWidth()) << x;
        EXPECT_TRUE(y > 0 && y < office.GetGameHeight()) << y;
      }
    }
  });
}

TEST_F(GameFormTest, ATappedMemberIsFollowedUntilHeLeavesTheFloors) {
  Play([](Robot& robot) {
    robot.Start();
    const Ref<Staff> member = GroundFloor().GetStaff(1);
    // A seated member stays in place, so the tap meets him where he was last drawn.
    robot.SettleUntil([&] { return member->IsSitting(); });
    Camera::GetInstance()->SetPosition(80 - member->x_, 150 - member->y_);
    robot.Step(10);
    robot.TapAt(member->lastDrawPos_[0], member->lastDrawPos_[1] - 15);
    robot.WaitFor(SubForm::TYPE_TALK);
    robot.Settle();
    robot.Step(10);
    EXPECT_EQ(OfficeScreen().GetFocusedStaff(), member);
    // He started near x = 80, so a position within 6 of 120 shows that the camera moved to bring
    // him to the middle.
    EXPECT_NEAR(member->lastDrawPos_[0], 120, 6);

    GroundFloor().MoveStaffToWaitingRoom(member);
    robot.Step(5);
    EXPECT_FALSE(OfficeScreen().GetFocusedStaff());
  });
}

TEST_F(GameFormTest, TappedFurnitureOffersItsMenuForAWhile) {
  Play([](Robot& robot) {
    robot.Start();
    const ObjChip& shelf = Install(PLAIN_SHELF);
    UseTile(robot, shelf);
    EXPECT_TRUE(robot.Has(GameView::ID_SHORTCUT, AppData::SHORTCUT_STATUS));
    EXPECT_EQ(shelf.paintInfo_[2], 1);
    // This mark goes back to 0 when the offer ends, and one more step is needed before the
    // shortcut disappears from the view.
    robot.SettleUntil([&] { return shelf.paintInfo_[2] == 0; }, 200);
    robot.Step();
    EXPECT_FALSE(robot.Has(GameView::ID_SHORTCUT, AppData::SHORTCUT_STATUS));
  });
}

TEST_F(GameFormTest, ANewFloorDropsInWhenTheCameraHasArrived) {
  Play([](Robot& robot) {
    robot.Start();
    Room& room = *robot.Company().AddRoom(DataManager::GetInstance()->roomData_[0]);
    // Hidden by hand, so that its becoming visible can only come from the drop that the added
    // floor state performs.
    room.visible_ = false;
    Camera& camera = *Camera::GetInstance();
    camera.SetCursor(120, 235);  // by a tap
    camera.SetTargetPos(-80, 290);
    camera.ChangeState(Camera::STATE_AUTO);
    OfficeScreen().ChangeState(GameForm::STATE_ADD_FLOOR);
    robot.Step(50);
    // After 50 steps the floor must still be hidden, because the camera is on its way to the
    // target.
    EXPECT_FALSE(room.visible_);
    robot.WaitFor(SubForm::TYPE_TALK);
    robot.Settle();
    EXPECT_TRUE(room.visible_);
    // Once the floor has dropped, the camera is back under the player's control and the cursor has
    // moved to the new floor, number 1.
    EXPECT_EQ(camera.state_, Camera::STATE_MANUAL);
    EXPECT_EQ(OfficeScreen().GetCursorFloor(), 1);
  });
}

TEST_F(GameFormTest, CoinsOfNotificationsArePaidWhenTheyFit) {
  Play([](Robot& robot) {
    robot.Start();
    robot.Company().numCoins_ = 9900;
    robot.Save();
    // One value per line. With 9900 coins, 200 would make 10100 and does not fit, while 30 and 20
    // bring the count to 9950. The line that is no coin value pays nothing and is not kept, so
    // only the 200 waits.
    PlayerPrefs::SetString(NotifyManager::NOTIFY_DATA_PREFS, "coin_200\ncoin_30\nhello\ncoin_20");
    PlayerPrefs::Save();
  });
  Play([](Robot& robot) {
    robot.Continue();
    Player& company = robot.Company();
    robot.SettleUntil([&] { return company.GetNumCoins() != 9900; });
    EXPECT_EQ(company.GetNumCoins(), 9950);
    EXPECT_EQ(NotifyManager::GetInstance()->GetValuesNum(), 1);

    // Leaves 9000 coins, so the waiting 200 now fits and is paid without another start: 9200.
    company.UseCoin(950);
    robot.SettleUntil([&] { return company.GetNumCoins() != 9000; });
    EXPECT_EQ(company.GetNumCoins(), 9200);
  });
}

TEST_F(GameFormTest, TheStopwatchTakesTapsWhateverStandsBehindIt) {
  Play([](Robot& robot) {
    robot.Start(Companies::Grown);
    Plans::ChoosePlatform();
    robot.Company().StartPlanning();
    robot.Settle();
    robot.Step(60);
    const auto middleOf = [](int button) {
      return GameView::GetInstance()->GetComponent(GameView::ID_DLGCMD, button)->drawn.Center();
    };
    const Point watch = middleOf(GameForm::DLGCMD_VALUE_SPEED_DEVELOP_BUTTON);
    const Point stand = middleOf(GameForm::DLGCMD_VALUE_OUTSOURCING);
    Camera& camera = *Camera::GetInstance();
    // Scrolls the map until the outsourcing stand lies behind the stopwatch, with its centre 24 to
    // the right of and 24 above the watch's. A tap on the watch could then reach either, and the
    // watch has to win.
    camera.SetPosition(camera.GetX() + watch.X - stand.X + 24, camera.GetY() + watch.Y - stand.Y - 24);
    robot.Step(5);
    robot.TapAt(watch.X, watch.Y);
    EXPECT_TRUE(robot.Company().IsSpeedDevelop());
  });
}

}  // namespace
