/*
 * Checks that the form for a recommended game shows its command only once the text is revealed,
 * and that keys and taps then open the game's page or close the form.
 */
#include "framework/graphics/images/Image.h"
#include "game/online/Browser.h"
#include "game/online/pages/LineupForm.h"
#include "game/screens/FormManager.h"
#include "game/screens/surfaces/GameView.h"
#include "robot/GameTest.h"

namespace {

TEST_F(GameTest, TheRecommendedGameTakesInputOnceItsTextIsShown) {
  Play([](Robot& robot) {
    robot.GoToTitle();
    auto& pages = Browser::Install();
    // A third line of text makes the reveal 5 updates longer, 25 instead of 20.
    for (const auto& [text, revealUpdates] : {std::pair{"a<br>b", 20}, {"a<br>b<br>c", 25}}) {
      const Ref<LineupData> game = New<LineupData>();
      game->explain_ = text;
      game->url_ = "https://games.example/bakery";
      game->image_ = Image::CreateImage(64, 60);
      const Ref<LineupForm> form = New<LineupForm>(LineupForm::TYPE_MAIN, LineupManager::Lineups{game});
      FormManager::GetInstance()->Push(form);
      robot.Step(3);
      // Pressed while the text is still being revealed, this key must not shorten the wait.
      robot.Press("return");
      robot.WaitUntil([&] { return robot.Shows("タイトル画面へ"); }, 40);
      EXPECT_EQ(form->update_, revealUpdates) << text;

      pages.clear();
      robot.Press("up");
      robot.Press("return");
      robot.Tap(GameView::ID_DLGCMD, GameView::VALUE_SELECT);
      robot.Step(3);
      // One page comes from the key and one from the tap.
      ASSERT_EQ(pages.size(), 2u);
      EXPECT_TRUE(pages[0].starts_with(game->url_));

      robot.Press("down");
      robot.Press("return");
      robot.WaitUntil([&] { return robot.Top() != form; }, 5);
    }
  });
}

}  // namespace
