/*
 * Checks that a game can be captured in several sizes and then goes on as before. A capture pauses
 * the game and goes to full screen, makes its pictures over several steps and passes the file
 * names to a callback. The fixture draws plain blue, so size and borders can be read from the
 * saved pictures.
 */
#include "engine/system/Files.h"
#include "framework/forms/DeviceGame.h"
#include "framework/graphics/Graphics.h"

using testing::EndsWith;

class CaptureTest : public SmallGameTest {
 protected:
  CaptureTest() : SmallGameTest(true) {
    form_->onDraw = [this](SurfaceBase&) { Screen().GetGraphicsInstance()->FillRect(0, 0, 480, 640, Graphics::BLUE); };
  }

  void Capture(const std::vector<std::string>& tables) {
    const auto onCompleted = [this](const std::vector<std::string>& files) {
      // The capture must already count as ended when the callback runs.
      EXPECT_FALSE(Manager().IsCapturing());
      files_ = files;
    };
    Manager().Capture(view_, tables, onCompleted, false, true);
    EXPECT_TRUE(Manager().IsPause() && Screen().IsFullscreen());
    StepUntil([this] { return !Manager().IsCapturing(); });
    // Pause and full screen are undone one step after the end of the capture.
    Step();
    EXPECT_FALSE(Manager().IsPause() || Screen().IsFullscreen());
    EXPECT_EQ(Screen().GetHeight(), 640);
  }
  Picture Load(std::size_t index) {
    return Picture(engine::DecodePicture(engine::Files::Read(folder_ / "Pictures/" + files_->at(index)).value()));
  }

  std::optional<std::vector<std::string>> files_;
};

TEST_F(CaptureTest, EachEntryGivesAPictureOfItsSizeAndTheGameGoesOn) {
  constexpr Pixel blue{0, 0, 255}, black{0, 0, 0};
  // An entry is a size and a name ending, with blanks ignored. A size of 0:0 gives no picture, and
  // a missing size means that of the view, so four entries give three files.
  Capture({" 100 : 50 , _wide ", "0:0,_impossible", ",_view", "60:160,_tall"});
  ASSERT_TRUE(files_);
  ASSERT_THAT(*files_, testing::ElementsAre(EndsWith("_gm025_wide.png"), EndsWith("_view.png"), EndsWith("_tall.png")));
  const Picture wide = Load(0), view = Load(1), tall = Load(2);
  EXPECT_EQ(std::pair(wide.Width(), wide.Height()), std::pair(100, 50));
  EXPECT_EQ(wide.Count(blue, 0, 0, 100, 50), 5000);
  EXPECT_EQ(std::pair(view.Width(), view.Height()), std::pair(240, 319));
  // The view of 240 by 319 shrinks to 60 by about 80, so row 78 is still blue and row 82 lies in
  // the black rest.
  EXPECT_EQ(tall.At(30, 78), blue);
  EXPECT_EQ(tall.At(30, 82), black);
}

TEST_F(CaptureTest, AFailedRunEndsWithoutItsCallbackAndTheGameGoesOn) {
  // The second entry has no size and no comma, which fails the whole run although the first is
  // good. The checks within the helper still prove that the game resumes.
  Capture({"100:50", "wide"});
  EXPECT_FALSE(files_);
}
