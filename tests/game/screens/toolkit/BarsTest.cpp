/*
 * Paints ramps and meters on a probe form and compares single pixels of a screenshot. Each picture
 * comes from a fresh white ground, so no earlier drawing shows through.
 */
#include "engine/Player.h"
#include "framework/graphics/Graphics.h"
#include "game/screens/AppData.h"
#include "game/screens/ProbeForm.h"
#include "resources/ResGame.h"
#include "robot/GameTest.h"
#include "support/Picture.h"

namespace {

/// What `draw` paints on a white view.
Picture Painted(Robot& robot, ProbeForm& probe, const std::function<void(Graphics&)>& draw) {
  // Keeps its own copy of the function, since the form goes on calling it after Painted has
  // returned.
  probe.onDraw = [draw](Graphics& g) {
    g.FillRect(0, 0, 240, 240, Graphics::WHITE);
    draw(g);
  };
  robot.Step(2);
  return Picture(engine::Player::Get().Screenshot());
}

TEST_F(GameTest, RampsAndMetersEndAtTheirEdges) {
  // Painting must be switched on before Play, because the test reads pixels.
  setup_.paints = true;
  Play([](Robot& robot) {
    constexpr Pixel white{255, 255, 255};
    const Ref<ProbeForm> probe = ProbeForm::Open(robot);

    // Five rows in bands of two. Packed colours begin a third band; channels stretch the second.
    const Picture ramps = Painted(robot, *probe, [](Graphics& g) {
      AppData::FillRect(g, 100, 100, 1, 5, Graphics::BLACK, Palette::Rgb(200, 0, 0), 2);
      AppData::FillRect(g, 101, 100, 1, 5, {0, 0, 0}, {200, 0, 0}, 2);
    });
    // The fifth row is alone in the third band: 200 * 4 / 5 = 160. In the stretched second band it
    // stays at 200 * 2 / 5 = 80.
    EXPECT_EQ(ramps.At(100, 104), (Pixel{160, 0, 0}));
    EXPECT_EQ(ramps.At(101, 104), (Pixel{80, 0, 0}));
    EXPECT_EQ(ramps.Count(white, 100, 105, 2, 1), 2);

    // The bar is 70 long and begins at 1, 1 of its frame.
    const auto meter = [&](int ratio) {
      return Painted(robot, *probe, [ratio](Graphics& g) {
        const Ref<ResourceManager>& res = AppData::GetInstance()->resGame_;
        AppData::DrawHorizontalMeter(g, res, RESGAME_SEB_MEETING_POINT_GAUGE, 100, 100, ratio, 0,
                                     Graphics::ANCHOR_RIGHT);
      });
    };
    const Picture empty = meter(0), least = meter(1), full = meter(100), overfull = meter(150);
    // Anchored right, the bar fills from its last pixel, 100 + 70 = 170. One percent is less than
    // a pixel but must still show there, and not reach 168.
    EXPECT_NE(least.At(170, 102), empty.At(170, 102));
    EXPECT_EQ(least.At(168, 102), empty.At(168, 102));
    for (int x = 60; x < 210; ++x) EXPECT_EQ(overfull.At(x, 102), full.At(x, 102)) << x;
  });
}

}  // namespace
