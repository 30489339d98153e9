/*
 * Checks what a ResourceManager makes of its list files: which picture or animation gets which
 * number, what the options after a name do, and what stays empty. A typical test builds a pack in
 * memory with MakePack, loads it and compares names by number. The host, the ready-made atlas
 * pages and the default depth are shared state, which the tests that set them put back.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "framework/app/screen/Canvas.h"
#include "framework/app/services/Nuvralib.h"
#include "framework/graphics/Graphics.h"
#include "framework/graphics/images/ImageAtlas.h"
#include "framework/graphics/images/ImageAtlasManager.h"
#include "framework/io/Bytes.h"
#include "framework/language/ResourceLanguage.h"
#include "framework/resources/ResourceManager.h"
#include "framework/resources/SpriteBytes.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/Host.h"
#include "framework/runtime/text/StringUtil.h"
#include "support/Picture.h"
#include "tools/pack/PackFile.h"
#include "tools/pack/Picture.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

/// Red on the left, blue on the right, two pixels for each design unit.
Bytes MakePicture() {
  pack::Pixels picture({4, 2});
  for (std::size_t i = 0; i < 8; ++i) {
    // Four bytes for each pixel: pixel 5 lies in column 1, so its red at 5 * 4 = 20 is set;
    // columns 2 and 3 set the blue, two bytes further on.
    picture.rgba[i * 4 + (i % 4 < 2 ? 0 : 2)] = 0xFF;
    picture.rgba[i * 4 + 3] = 0xFF;
  }
  return pack::EncodePng(picture);
}

const Bytes PNG = MakePicture();

Bytes MakePack(std::map<std::string, std::string> texts) {
  // A default ResourceManager throws when one of its seven lists is missing. Indexing the map adds
  // an empty text where the caller gave none and leaves the others.
  for (const char* list : {"img.inf", "seb.inf", "snd.inf", "fig.inf", "act.inf", "tex.inf", "grp.inf"}) texts[list];
  pack::PackEntries entries{{"a.png", PNG}, {"b.png", PNG}, {"bad.png", TextBytes("no picture")}};
  entries["a.seb"] = SpriteBytes(1, {{{.FrameNo = 0, .TexId = 0, .W = 2, .H = 1, .X = 4}}});
  for (const auto& [name, text] : texts) entries[name] = TextBytes(text);
  return pack::MakePackFile(entries);
}

/// The names of what was loaded, by number.
template <class T>
std::vector<std::string> Names(const Array<Ref<T>>& things) {
  std::vector<std::string> names;
  for (const Ref<T>& thing : things) names.push_back(thing ? thing->GetName() : "-");
  return names;
}

/// An application with a loaded language pack.
class PackHost : public Host {
 public:
  // Has to exist before a Load that should see the language pack, and must not stay registered
  // once it is gone.
  PackHost() { Set(this); }
  ~PackHost() override { Set(nullptr); }
  std::vector<std::string> LanguagePackFolders() override {
    return ResourceLanguage::IsUsed() ? std::vector<std::string>{"thai"} : std::vector<std::string>{};
  }
};

}  // namespace

TEST(ResourceManager, GivesUnnumberedLinesTheNumbersThatAreLeft) {
  // The array is as long as the larger of the number of lines and the highest number plus one. In
  // the second case 5 is taken, so b.png gets 0, the last a.png gets 1, and the length is 6. When
  // a number comes twice, the later line wins.
  const struct {
    const char* list;
    std::vector<std::string> names;
  } cases[] = {
      {"a.png\nb.png\n", {"a.png", "b.png", "-"}},
      {"5\ta.png\nb.png\r\na.png", {"b.png", "a.png", "-", "-", "-", "a.png"}},
      {"1\ta.png\n1\tb.png", {"-", "b.png"}},
      {"0\ta.png\n0\tb.png", {"b.png", "-"}},
      {"", {}},
  };
  for (const auto& [list, names] : cases) {
    ResourceManager set;
    set.Load(MakePack({{"img.inf", list}}));
    EXPECT_EQ(Names(set.img), names) << list;
    EXPECT_EQ(set.GetProgTotal(), StringUtil::Split(list, "\n").Length()) << "lines, not numbers";
    EXPECT_EQ(set.GetProgNow(), set.GetProgTotal());
  }
  // A number that can't be read, is negative or is far too large ends the whole load, unlike a bad
  // picture, which just leaves its place empty.
  for (const char* list : {"x\ta.png", "-1\ta.png", "99999999\ta.png"}) {
    EXPECT_ANY_THROW(ResourceManager().Load(MakePack({{"img.inf", list}}))) << list;
  }
}

TEST(ResourceManager, LoadsASetThatHasOnlyTwoLists) {
  const Bytes pack = pack::MakePackFile({{"img5.inf", TextBytes("0\ta.png")}, {"seb5.inf", {}}, {"a.png", PNG}});
  // List names work with or without their extension, and the unnamed lists are not looked for.
  ResourceManager set({"img5", "seb5.inf", "", "", "", "", ""});
  set.Load(pack);
  EXPECT_THAT(Names(set.img), ElementsAre("a.png"));
  EXPECT_THROW(ResourceManager().Load(pack), FileNotFoundException) << "a named list must be there";
}

TEST(ResourceManager, AppliesOptions) {
  ResourceManager set;
  // The unknown last option is passed over. Both animations share the data of one file, but the
  // mirror belongs to the second alone: its box of width 2 at 4 begins at -(4 + 2) = -6.
  set.Load(MakePack({{"img.inf", "a.png,bin,q-2,32x16,E480x320,what"}, {"seb.inf", "a.seb\na.seb,u"}}));
  const Image& image = *set.img[0];
  EXPECT_EQ(image.GetRenderQueue(), -2);
  EXPECT_THAT((std::array{image.StandardWidth(), image.StandardHeight()}), ElementsAre(32, 16));
  EXPECT_EQ(image.GetResource(), &set);
  EXPECT_EQ(set.seb[0]->GetBRect(0).X, 4);
  EXPECT_EQ(set.seb[1]->GetBRect(0).X, -6);
  EXPECT_EQ(set.seb[0]->GetData(), set.seb[1]->GetData());
  EXPECT_EQ(set.seb[0]->GetImage(0), set.img[0]);
}

TEST(ResourceManager, FillsAtlases) {
  ResourceManager set;
  // Pictures with the same number after @ share an atlas; the third names none and stays on its
  // own, although it is the same file as the first.
  set.Load(MakePack({{"img.inf", "a.png,bin,@2\nb.png,@2\na.png"}}));
  ASSERT_TRUE(set.img[0]->GetAtlasRegion() && set.img[1]->GetAtlasRegion());
  EXPECT_EQ(set.img[0]->GetAtlasRegion()->atlas, set.img[1]->GetAtlasRegion()->atlas);
  EXPECT_EQ(set.img[2]->GetAtlasRegion(), nullptr);
}

TEST(ResourceManager, GoesOnWithoutWhatCantBeLoaded) {
  ResourceManager set;
  set.Load(MakePack({{"img.inf", "missing.png\nbad.png\nb.png"}, {"seb.inf", "b.png\na.seb"}}));
  EXPECT_THAT(Names(set.img), ElementsAre("-", "-", "b.png"));
  EXPECT_THAT(Names(set.seb), ElementsAre("-", "a.seb"));
}

TEST(ResourceManager, IsListedOnceWhileItIsLoaded) {
  Ref<Image> image;
  {
    ResourceManager set;
    const Bytes pack = MakePack({{"img.inf", "a.png\n../b.png"}});
    set.Load(pack);
    EXPECT_THAT(Names(set.img), ElementsAre("a.png", "-"));
    image = set.img[0];
    // Loading again keeps the picture that is there, as the same object, and fills the place that
    // stayed empty.
    set.Load(pack);
    EXPECT_THAT(Names(set.img), ElementsAre("a.png", "b.png")) << "from the second pack";
    EXPECT_EQ(set.img[0], image);
    EXPECT_THAT(ResourceManager::All(), ElementsAre(&set));
    set.Dispose();
    EXPECT_THAT(ResourceManager::All(), IsEmpty());
    set.Load(pack);
    // Taken afresh, since Dispose came in between. The reference keeps the image alive beyond its
    // set, whose destruction has to clear the image's pointer back to it.
    image = set.img[0];
  }
  EXPECT_THAT(ResourceManager::All(), IsEmpty());
  EXPECT_EQ(image->GetResource(), nullptr);
}

TEST(ResourceManager, KeepsNumbersWhenALanguagePackReplacesPictures) {
  const PackHost host;
  ResourceManager set, untouched;
  // The language list changes number 0 alone; the blank line keeps 1 empty, and b.png stays at 2.
  set.Load(MakePack({{"img.inf", "a.png\n\nb.png"}, {"thai/img.inf", "0\tb.png"}}));
  EXPECT_THAT(Names(set.img), ElementsAre("b.png", "-", "b.png"));
  untouched.Load(MakePack({{"img.inf", "2\ta.png\n1\ta.png\nb.png"}}));
  EXPECT_THAT(Names(untouched.img), ElementsAre("b.png", "a.png", "a.png")) << "the language has no list";
}

TEST(ResourceManager, TellsColoursInDesignUnits) {
  ResourceManager set;
  // The picture is 4 pixels wide but 2 units. Unit 1 begins at pixel 2, which is blue, whereas
  // pixel 1 is still red.
  set.Load(MakePack({{"img.inf", "a.png,bin,2x1"}, {"seb.inf", "a.seb"}}));
  EXPECT_EQ(static_cast<unsigned>(set.seb[0]->GetPixel(0, 0, 1, 0)), 0xFF0000FFu);
  EXPECT_EQ(static_cast<unsigned>(set.seb[0]->GetTextureColor(0, 0)), 0xFFFF0000u);
}

TEST(ResourceManager, TakesPicturesFromReadyMadePages) {
  ImageAtlasManager& atlases = ImageAtlasManager::GetInstance();
  atlases.LoadImageAtlas(0, Image::CreateImage(32, 32), "0\n2\nset/a.png,0,0,4,2,0\nb.png,8,0,4,2,0");
  ResourceManager set;
  // Must come before Load: the page lists the first picture with this folder and the second by its
  // bare name, and both are found.
  set.SetFolderName("set");
  set.Load(MakePack({{"img.inf", "a.png\nb.png\na.png,bin"}}));
  EXPECT_TRUE(set.img[0]->GetAtlasRegion());
  EXPECT_TRUE(set.img[1]->GetAtlasRegion());
  EXPECT_FALSE(set.img[2]->GetAtlasRegion());  // keeps bytes of its own
  atlases.Dispose();
}

TEST(Nuvralib, KeepsItsPicturesWhileNobodyDrawsThem) {
  Nuvralib::Load();
  EXPECT_EQ(Nuvralib::Window()->GetLayersNum(), 12);
  const Ref<Image>& image = Nuvralib::img()[14];
  image->Use();
  EXPECT_NE(image->GetImage(), nullptr);
  // Expiry is counted in Config::checkCount_, so adding to it lets the unused image run out. The
  // image object stays valid meanwhile, and the next Use brings its contents back.
  Config::checkCount_ += 60;
  Image::UnuseExpirationImages();
  EXPECT_EQ(image->GetImage(), nullptr);
  image->Use();
  EXPECT_NE(image->GetImage(), nullptr);
}

TEST(ResourceManager, DrawsByItsOwnRules) {
  constexpr Pixel red{255, 0, 0};
  const Sprite box{.FrameNo = 0, .TexId = Sprite::TEXID_FRECT, .W = 4, .H = 2, .X = 3, .Y = -7, .Color = Graphics::RED};
  ResourceManager set;
  set.seb = {New<Seb>(SpriteBytes(1, {{box}}))};
  const auto show = [](const std::function<void(Graphics&)>& draw) {
    return Draw(20, 20, [&] { draw(*PaintScope().Get()); });
  };
  // Half of the width 4 goes left of 10, giving 8. The sprite's own offset of 3 and -7 doesn't
  // count here.
  const Picture centred = show([&](Graphics& g) { set.DrawSebAnchor(g, 10, 10, 0, Graphics::ANCHOR_CENTER); });
  EXPECT_EQ(centred.Count(red, 8, 10, 4, 2), 8) << "an axis without an anchor counts as top";
  // The offset counts: 10 + 3 = 13 and 10 - 7 = 3. Mirrored, the box would begin at 10 - 3 - 4 =
  // 3.
  const Picture late = show([&](Graphics& g) { set.DrawSeb(g, 10, 10, 0, Seb::FLIP_FRAME); });
  EXPECT_EQ(late.Count(red, 13, 3, 4, 2), 8) << "a frame counter that has run long doesn't mirror";
  // The depth given in the call below, 7, wins over this default.
  Seb::SetDefaultDepth(50);
  show([&](Graphics& g) {
    set.RenderSeb(g, 10, 10, 7, 0, 0);
    EXPECT_EQ(g.GetDepth(), 7);
  });
  Seb::SetDefaultDepth(0);
}
