/*
 * Checks titles that are shown as ready-made pictures, kept in a folder for each language beside a
 * hash of the data they were made from. The test writes such a picture and its hash, draws it by
 * name, and then changes the data to see that it is queued again.
 */
#include <filesystem>

#include "base/Finally.h"
#include "engine/system/PackagedData.h"
#include "framework/graphics/GraphicsRoads.h"
#include "framework/graphics/TextFixture.h"
#include "framework/graphics/text/GraphicsFont.h"
#include "framework/io/Bytes.h"

using GraphicsFontTest = TextFixture;

TEST_F(GraphicsFontTest, DrawsThePictureOfTheLanguageAndQueuesWhatIsOutOfDate) {
  const Ref<GraphicsFont::Data> title = New<GraphicsFont::Data>("title.png", "会社", 12, 0, "255,0,0", "", "", "");
  const std::string folder = display_.folder / "graphics_font/ja-jp/";
  std::filesystem::create_directories(folder);
  Draw(200, 40, [] {}, {1, 0, 0, 1}).SavePng(folder + "title.png");
  // The hash of the unchanged title marks the picture as up to date.
  engine::Files::Replace(folder + "title_hash.txt", TextBytes(std::to_string(title->GetHashCode()) + "\n"));
  engine::PackagedData::SetFolder(display_.folder.Path());
  const Finally end([] {
    engine::PackagedData::SetFolder("");
    Config::FENRO_EDITOR = false;
    GraphicsFont::taskList_.clear();
  });

  const Picture shrunk =
      DrawThrough(Road::Screen, 100, 120, 30, [](Graphics& g) { GraphicsFont::Draw(g, "title", 0, 0, 80, 0); });
  // The picture of 200 x 40 is limited to a width of 80, so its height becomes 40 * 80 / 200 = 16.
  // The second count, over the whole screen, shows that no red lies elsewhere.
  EXPECT_EQ(shrunk.Count({255, 0, 0}, 0, 2, 80, 16), 80 * 16);
  EXPECT_EQ(shrunk.Count({255, 0, 0}, 0, 0, 120, 30), 80 * 16);

  Config::FENRO_EDITOR = true;
  GraphicsFont::Create(title, false);
  EXPECT_EQ(GraphicsFont::taskList_.size(), 0u);
  // Changes the title's data, so its hash no longer fits the file and Create queues it.
  title->FontColors = {GraphicsFont::GetColor("255, 0, 0, 128")};
  GraphicsFont::Create(title, false);
  EXPECT_EQ(GraphicsFont::taskList_.size(), 1u);

  Choose(Language::ENGLISH);
  // The picture was written for Japanese alone.
  EXPECT_EQ(GraphicsFont::Search("title"), nullptr);
}
