/*
 * Tests the keypad alone, without a game. Presses are collected first and become the state of a
 * frame in DecideKeyState, after which the queries for pulses, repeats and doubles answer for that
 * frame.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "framework/app/input/KeyBits.h"
#include "framework/app/input/Keypad.h"

using enum KeyBits::Key;
using testing::ElementsAre;

namespace {

/// In which frames a query answers yes while the state of the keys is `states`.
template <class Query>
std::vector<int> FramesOf(const std::vector<int>& states, Query query) {
  Keypad keypad;
  std::vector<int> frames;
  for (int frame = 0; frame < static_cast<int>(states.size()); ++frame) {
    // All bits are set in -1, so every key is let go before those of this frame are held. Without
    // this a key would stay down after its first frame.
    keypad.Release(-1);
    keypad.Hold(states[static_cast<std::size_t>(frame)], true);
    keypad.DecideKeyState();
    if (query(keypad)) frames.push_back(frame);
  }
  return frames;
}

}  // namespace

TEST(KeypadTest, RepeatsAfterTheIntervalUnlessAnotherKeyIsHeld) {
  const auto repeats = [](int interval) {
    return [interval](const Keypad& keypad) { return keypad.CheckKeyRepeat(KEY_UP, interval); };
  };
  // Yes at the press, then in every frame from the tenth on.
  EXPECT_THAT(FramesOf(std::vector(13, int{KEY_UP}), repeats(10)), ElementsAre(0, 10, 11, 12));
  EXPECT_THAT(FramesOf(std::vector(4, int{KEY_UP}), repeats(1)), ElementsAre(0, 1, 2, 3));
  // With a second key down only the press itself counts.
  EXPECT_THAT(FramesOf(std::vector(13, KEY_UP | KEY_LEFT), repeats(10)), ElementsAre(0));
}

TEST(KeypadTest, TwoPressesInTimeAreADouble) {
  const auto doubles = [](const Keypad& keypad) { return keypad.CheckKeyDouble(KEY_UP, 4); };
  // The presses are 3 frames apart, within the 4 allowed. Below, 7 are too many, and a press of
  // another key doesn't count as the first.
  EXPECT_THAT(FramesOf({KEY_UP, 0, 0, KEY_UP}, doubles), ElementsAre(3));
  EXPECT_THAT(FramesOf({KEY_UP, 0, 0, 0, 0, 0, 0, KEY_UP}, doubles), ElementsAre());
  EXPECT_THAT(FramesOf({KEY_LEFT, 0, 0, KEY_UP}, doubles), ElementsAre());
}

TEST(KeypadTest, TheProgramPressesWithAndWithoutAPulse) {
  Keypad keypad;
  keypad.KeyDown(KEY_5, false, false);
  keypad.KeyClick(KEY_6, false);
  keypad.DecideKeyState();
  EXPECT_EQ(keypad.GetKeyState(), KEY_5 | KEY_6);
  EXPECT_FALSE(keypad.CheckKeyPulse(KEY_5));
  EXPECT_TRUE(keypad.GetKeyPulse(KEY_6));
  EXPECT_TRUE(keypad.CheckKeyPulse(KEY_6));
  // CheckKeyPulse uses the pulse up, while GetKeyPulse above only looked at it.
  EXPECT_FALSE(keypad.CheckKeyPulse(KEY_6));
  keypad.DecideKeyState();
  // The click is over after one frame, but KeyDown lasts until the key is released.
  EXPECT_EQ(keypad.GetKeyState(), KEY_5);
  keypad.KeyClickImmediate(KEY_SELECT, false);
  // KeyClickImmediate works without waiting for DecideKeyState.
  EXPECT_TRUE(keypad.CheckKeyPulse(KEY_SELECT));
  keypad.Back();
  keypad.DecideKeyState();
  EXPECT_TRUE(keypad.CheckKeyPulse(KEY_BACK));
  EXPECT_FALSE(keypad.CheckKeyPulse(KEY_BACK));
  keypad.ClearKeyBuffer();
  EXPECT_EQ(keypad.GetKeyState(), 0);
}
