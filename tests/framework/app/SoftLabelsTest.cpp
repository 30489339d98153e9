/*
 * Checks that soft key labels take effect with the next update, and that the menu and back keys
 * are found by known label texts.
 */
#include <gtest/gtest.h>

#include "framework/app/input/KeyBits.h"
#include "framework/app/input/SoftLabels.h"

TEST(SoftLabelsTest, AreShownFromTheNextUpdateOn) {
  SoftLabels labels;
  labels.Set("Menu", "Back");
  EXPECT_EQ(labels.Get(0), "");
  EXPECT_EQ(labels.ShownBackKey(), -1);
  labels.Update();
  EXPECT_EQ(labels.Get(0), "Menu");
  EXPECT_EQ(labels.Get(2), std::nullopt);
  EXPECT_EQ(labels.ShownMenuKey(), KeyBits::KEY_SOFT1);
  EXPECT_EQ(labels.ShownBackKey(), KeyBits::KEY_SOFT2);

  // The order of the known texts decides between two.
  labels.Set("CANCEL", "戻る");
  labels.Update();
  EXPECT_EQ(labels.ShownBackKey(), KeyBits::KEY_SOFT2);
  // Both labels are known texts for going back. Without "戻る", the choice falls to "CANCEL" on the
  // first key, with no further update needed.
  labels.UnregisterBack("戻る");
  EXPECT_EQ(labels.ShownBackKey(), KeyBits::KEY_SOFT1);
}
