#include <gtest/gtest.h>

#include "framework/app/InterfaceBase.h"

namespace {

class Music : public InterfaceBase<Music> {
 public:
  static constexpr const char* CLASS_NAME = "NuvraMusicInterface";
  Music() {
    AddSetting("volume_", volume_, true, [this] { volume = volume_; });
    AddSetting("title_", title_, false, [this] { title = title_; });
    AddSetting("count_", count_, false, [] {});
  }
  float volume = 0;
  std::string title;
  int count_ = 3;

 private:
  float volume_ = 1;
  std::string title_ = "none";
};

}  // namespace

TEST(InterfaceBaseTest, HandsItsSettingsOn) {
  EXPECT_FALSE(Music::Exist());
  Music& music = Music::Instantiate();
  EXPECT_EQ(&Music::Instantiate(), &music);
  EXPECT_EQ(Music::Name(), "Music");
  music.LoadSettings("volume_ = 2.5\nrubbish\ncount_ = many\nunknown_ = 1\ntitle_=Song\n");
  EXPECT_EQ(music.count_, 3);
  InterfaceObject::CreateAll();
  EXPECT_EQ(music.volume, 2.5f);
  EXPECT_EQ(music.title, "");
  InterfaceObject::StartAll();
  EXPECT_EQ(music.title, "Song");
}
