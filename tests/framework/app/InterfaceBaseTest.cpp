/*
 * Feeds an interface object from a settings file and checks how lines are parsed and when values
 * arrive. Instantiate makes the single object, CreateAll reads the file and hands on the fields
 * marked OnCreate, and StartAll hands on the others, so the calls must come in this order.
 */
#include <gtest/gtest.h>

#include "base/Finally.h"
#include "engine/system/Files.h"
#include "framework/app/InterfaceBase.h"
#include "support/TestFolder.h"

namespace {

class Music : public InterfaceBase<Music> {
 public:
  static constexpr const char* CLASS_NAME = "nuvra.framework.NuvraMusicInterface";
  Music() {
    AddField("volume_", volume_, {.OnCreate = true});
    AddField("title_", title_, {});
    AddField("count_", count_, {});
    AddField("loops_", loops_, {});
    AddField("area_", area_, {});
    AddField("color_", color_, {});
    // The setter for volume_. The any must hold exactly a float, or the cast throws.
    AddProperty("Volume", [this](const std::any& value) { volume = std::any_cast<float>(value); });
  }

  float volume = 0;
  std::string title;
  int count_ = 3;
  bool loops_ = false;
  engine::Rect area_;
  engine::Color color_;

 private:
  void OnInitFieldAccessor() override {
    Add("title_", nullptr, [this](const std::any& value) { title = std::any_cast<std::string>(value); });
  }

  float volume_ = 1;
  std::string title_ = "none";
};

// A comma may group digits, so 1,002.5 is 1002.5. A line is split at its first equals sign and
// trimmed, which leaves "a = b" as the title. The colour -65536 is 0xFFFF0000 as ARGB, opaque red.
constexpr std::string_view SETTINGS =
    "volume_ = 1,002.5\r\nrubbish\ncount_ = many\nunknown_ = 1\ntitle_= a = b \nloops_=TRUE\n"
    "area_=(x:1.00, y:2.00, width:3.50, height:4.00)\ncolor_=-65536";

}  // namespace

TEST(InterfaceBaseTest, HandsItsSettingsOn) {
  const TestFolder folder;
  const Finally end([before = engine::PackagedData::Folder()] { engine::PackagedData::SetFolder(before); });
  engine::Files::Replace(folder / "SerializedObjects/NuvraMusicInterface.txt", Bytes(SETTINGS.begin(), SETTINGS.end()));
  engine::PackagedData::SetFolder(folder.Path());
  Config::FENRO_EDITOR = Config::PRINT = false;

  EXPECT_FALSE(Music::Exist());
  Music& music = Music::Instantiate();
  EXPECT_EQ(&Music::Instantiate(), &music);
  EXPECT_EQ(Music::Name(), "Music");
  InterfaceObject::CreateAll();
  EXPECT_EQ(music.volume, 1002.5f);
  // "many" is no number, so the field keeps its initial 3.
  EXPECT_EQ(music.count_, 3);
  EXPECT_TRUE(music.loops_);
  EXPECT_EQ(music.area_, (engine::Rect{1, 2, 3.5f, 4}));
  EXPECT_EQ(music.color_, (engine::Color{1, 0, 0, 1}));
  // Already read, but not handed on before StartAll.
  EXPECT_EQ(music.title, "");
  InterfaceObject::StartAll();
  EXPECT_EQ(music.title, "a = b");
}
