/*
 * Tests how events become the state of a frame, how typed text is edited, and how keys get their
 * names. InputLatch takes events at any time, and Latch turns them into one frame, for which its
 * queries then answer until the next Latch. What is too quick for a single frame is spread over
 * several, so the tests send events first and then step through the frames one by one.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/gui/TextEdit.h"
#include "engine/input/Input.h"
#include "engine/input/InputLatch.h"

using engine::InputLatch;
using engine::TextEdit;
using engine::Touch;
using engine::TouchPhase;
using testing::ElementsAre;
namespace key = engine::key;

namespace {

constexpr int HEIGHT = 100;
constexpr float SECONDS = 0.05f;

class InputLatchTest : public testing::Test {
 protected:
  // Goes on by one frame and gives the phases of its touches in the order of Touches(). Tests also
  // call it just to move on, after which latch_ answers for the new frame.
  std::vector<TouchPhase> NextPhases() {
    latch_.Latch(SECONDS, HEIGHT);
    std::vector<TouchPhase> phases;
    for (const Touch& touch : latch_.Touches()) phases.push_back(touch.phase);
    return phases;
  }

  InputLatch latch_;
};

}  // namespace

TEST_F(InputLatchTest, SpreadsQuickTapsOverFrames) {
  // Both taps are over before the first frame, yet none may be lost: they need four frames, Began
  // and Ended for each.
  for (int tap = 0; tap < 2; ++tap) {
    latch_.FingerDown(7, {10, 20});
    latch_.FingerUp(7);
  }
  EXPECT_THAT(NextPhases(), ElementsAre(TouchPhase::Began));
  // Events count y from the top and touches from the bottom: 100 - 20 = 80.
  EXPECT_EQ(latch_.Touches()[0].y, HEIGHT - 20);
  EXPECT_TRUE(latch_.Held(key::Mouse0));
  EXPECT_THAT(NextPhases(), ElementsAre(TouchPhase::Ended));
  EXPECT_FALSE(latch_.Held(key::Mouse0));
  EXPECT_THAT(NextPhases(), ElementsAre(TouchPhase::Began));
  EXPECT_THAT(NextPhases(), ElementsAre(TouchPhase::Ended));
  EXPECT_THAT(NextPhases(), ElementsAre());
}

TEST_F(InputLatchTest, FollowsSeveralFingersAtOnce) {
  latch_.FingerDown(1001, {10, 10});
  latch_.FingerDown(1002, {20, 20});
  // Puts Began behind the fingers, so that the moves fall into a frame of their own.
  NextPhases();
  latch_.FingerMove(1002, {23, 20});
  latch_.FingerMove(1002, {25, 18});
  EXPECT_THAT(NextPhases(), ElementsAre(TouchPhase::Stationary, TouchPhase::Moved));
  // The two moves add up to one, from (20, 20) to (25, 18). Going up on the screen by 2 gives a
  // positive dy because y is turned over.
  EXPECT_EQ(latch_.Touches()[1].dx, 5);
  EXPECT_EQ(latch_.Touches()[1].dy, 2);
  EXPECT_EQ(latch_.Touches()[1].seconds, SECONDS);

  latch_.FingerUp(1001);
  EXPECT_THAT(NextPhases(), ElementsAre(TouchPhase::Ended, TouchPhase::Stationary));
  latch_.FingerDown(1003, {1, 1});
  EXPECT_THAT(NextPhases(), ElementsAre(TouchPhase::Stationary, TouchPhase::Began));
  // The finger that stays keeps its number 1, while the new one gets the 0 that the lifted finger
  // has freed, although it comes second in the list.
  EXPECT_EQ(latch_.Touches()[0].finger, 1);
  EXPECT_EQ(latch_.Touches()[1].finger, 0);
}

TEST_F(InputLatchTest, SpreadsQuickKeysOverFrames) {
  latch_.Key('a', true);
  latch_.Key('a', false);
  NextPhases();
  // The key already went up before this frame, but the release is held back for the next one, so
  // that a script sees the key held at least once.
  EXPECT_TRUE(latch_.Pressed('a') && latch_.Held('a') && !latch_.Released('a'));
  NextPhases();
  EXPECT_TRUE(!latch_.Pressed('a') && !latch_.Held('a') && latch_.Released('a'));
  NextPhases();
  EXPECT_FALSE(latch_.Released('a'));
}

TEST_F(InputLatchTest, AnInterruptionCancelsFingersAndLetsKeysGo) {
  latch_.FingerDown(1, {10, 10});
  latch_.Key(key::Up, true);
  latch_.SetAxis("leftstick1horizontal", 1);
  NextPhases();
  latch_.Interrupt();
  // The system may still report a finger after the interruption; neither event may bring the
  // cancelled touch back.
  latch_.FingerMove(1, {50, 50});
  latch_.FingerUp(1);
  EXPECT_THAT(NextPhases(), ElementsAre(TouchPhase::Canceled));
  EXPECT_TRUE(latch_.Released(key::Up));
  EXPECT_EQ(latch_.Axis("leftstick1horizontal"), 0);
  EXPECT_THAT(NextPhases(), ElementsAre());
}

TEST_F(InputLatchTest, WheelTurnsCountForOneFrame) {
  latch_.SetAxis("Mouse ScrollWheel", 0.1f);
  latch_.SetAxis("Mouse ScrollWheel", 0.2f);
  NextPhases();
  // Turns within a frame are added up, and the next frame starts from 0 again.
  EXPECT_FLOAT_EQ(latch_.Axis("Mouse ScrollWheel"), 0.3f);
  NextPhases();
  EXPECT_EQ(latch_.Axis("Mouse ScrollWheel"), 0);
  EXPECT_EQ(latch_.Axis("unknown"), 0);
}

TEST_F(InputLatchTest, TypingKeepsItsOrderAndWaitsForTheInputMethod) {
  latch_.Type("a漢");
  latch_.Key(key::Backspace, true);
  latch_.Type("b");
  latch_.Compose("か");
  latch_.KeyRepeat(key::Backspace);
  NextPhases();
  EXPECT_EQ(latch_.TypedText(), "a漢b");
  // TypedText leaves the Backspace out, and Typing keeps it as \b where it was pressed. Its repeat
  // adds no second \b, because a composition is open and the key belongs to the input method.
  EXPECT_EQ(latch_.Typing(), "a漢\bb");
  EXPECT_EQ(latch_.Composition(), "か");
}

TEST(TextEdit, EditsWholeCharactersWithinItsLength) {
  // Each case starts with "あ漢" and the caret at 6, counted in bytes, 3 for each of the two. \x01
  // goes one character left, \x03 to the start, \x05 selects everything and \x7F deletes after the
  // caret; with a selection, \x01 goes to its front and \x02 to its end. The limit of 4 is not in
  // bytes: "abcdef" still gets "ab" in, for a caret at 3 + 3 + 2 = 8, while 😀 after "a" is left
  // out, though it would be only the fourth code point.
  const struct {
    const char* typing;
    const char* text;
    std::size_t caret;
  } CASES[] = {
      {"い", "あ漢い", 9},   {"\b", "あ", 3},         {"\b\b\b", "", 0},         {"\x01\x01\x7F", "漢", 0},
      {"\x03z", "zあ漢", 1}, {"abcdef", "あ漢ab", 8}, {"a😀", "あ漢a", 7},        {"\x05い", "い", 3},
      {"\x05\b\b", "", 0},   {"\x05\x7Fい", "い", 3}, {"\x05\x01z", "zあ漢", 1}, {"\x01\x05\x02z", "あ漢z", 7},
  };
  for (const auto& [typing, text, caret] : CASES) {
    TextEdit edit{"あ漢", 6};
    edit.Apply(typing, 4);
    EXPECT_EQ(edit.text, text);
    EXPECT_EQ(edit.caret, caret);
  }
}

TEST(Keys, HaveNamesForScripts) {
  EXPECT_EQ(key::FromName("a"), 'a');
  EXPECT_EQ(key::FromName("escape"), 27);
  EXPECT_EQ(key::FromName("up"), 273);
  EXPECT_EQ(key::FromName("f12"), 293);
  EXPECT_EQ(key::FromName("pad3"), 333);
  // 0 stands for no key. A number after "pad" has to be there and in range.
  for (const char* unknown : {"", "pad", "pad20", "pad-1", "nothing"}) EXPECT_EQ(key::FromName(unknown), 0);
}
