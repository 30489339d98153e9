/*
 * Plays two mini games through the robot and compares their inner state before and after touches.
 * The coin tower is checked by its four counters after a first coin, a second coin and a sideways
 * drag. The puzzle gets a hand-made board, so one drag has a single predictable result. Both tests
 * open the form on a started game and step it by fixed tick counts, so the expected values depend
 * on those counts.
 */
#include "game/play/minigames/MiniGameForm.h"
#include "game/play/minigames/MiniGameForm2.h"
#include "game/screens/surfaces/GameView.h"
#include "robot/GameTest.h"

TEST_F(GameTest, MoneyTowerStacksAndLosesCoins) {
  Play([](Robot& robot) {
    robot.Start();
    const auto tower = New<MiniGameForm>();
    // Bundles height, amount, total and combo in this order, so that one comparison covers them
    // all and a failure prints them together.
    const auto counters = [&] { return std::array{tower->height_, tower->amount_, tower->total_, tower->combo_}; };
    const int ground = GameView::GetInstance()->GetGameHeight();
    robot.Open(tower);
    robot.Step(20);
    EXPECT_EQ(counters(), (std::array{1, 100, 100, 1}));

    tower->LaunchRollMoney(115, ground - 30, 0, 0);
    robot.Step(20);
    EXPECT_EQ(counters(), (std::array{2, 200, 200, 2}));

    // Pulled to the right, the whole burst flies into the left wall.
    robot.Drag(GameView::ID_DLGCMD, 1, 60, 0);
    // The total grows from 200 to 1200 and the combo drops to 0, while height and amount keep
    // their values.
    robot.Step(40);
    EXPECT_EQ(counters(), (std::array{2, 200, 1200, 0}));
  });
}

TEST_F(GameTest, PuzzlePieceChangesPlacesWithThoseItPasses) {
  setup_.player.height = 440;
  Play([](Robot& robot) {
    using Piece = MiniGameForm2::Piece;
    using Cell = MiniGameForm2::Cell;
    robot.Start();
    const auto puzzle = New<MiniGameForm2>();
    robot.Open(puzzle);
    for (auto& row : puzzle->pieces_) {
      // Every row alternates 0, 1, 0, 1, so no row but the one set below can hold a line. Equal
      // pieces do stand above each other, and CheckRowLine does not report those.
      for (int column = 0; column < MiniGameForm2::PIECE_WIDTH; ++column) row[column] = {Piece::TYPE_WALL, column % 2};
    }
    // The robot drags from the middle of the view, which lies on the cell (0, 2).
    const Piece red{Piece::TYPE_WALL, 0}, blue{Piece::TYPE_WALL, 1};
    // The longest run here is two, which is no line yet. Taking the red piece from column 0 to
    // column 2 makes blue, blue, red, red, red, a line over columns 2 to 4.
    puzzle->pieces_[2] = {red, blue, blue, red, red};
    EXPECT_TRUE(puzzle->CheckRowLine().empty());

    robot.Drag(GameView::ID_CAMERA, 0, 54, 0, 8);
    EXPECT_EQ(puzzle->pieces_[2], (std::array{blue, blue, red, red, red}));
    EXPECT_EQ(puzzle->CheckRowLine(), (Array<Array<Cell>>{{{2, 2}, {3, 2}, {4, 2}}}));
  });
}
