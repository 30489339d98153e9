/*
 * Checks the packing of many small pictures into shared pages, first through AtlasPacker alone and
 * then through ImageAtlasManager with real images. Each numbered image is filled with one colour,
 * so a pixel read back tells whether the image still finds its own place after being moved, freed,
 * compacted or loaded again. Hints are texts that record where named pictures lay, and several
 * tests feed them back, damaged ones included. The manager is a singleton, so the fixture disposes
 * its pages after each test.
 */
#include <gtest/gtest.h>

#include "framework/graphics/Graphics.h"
#include "framework/graphics/images/AtlasPacker.h"
#include "framework/graphics/images/ImageAtlasManager.h"
#include "framework/io/FakeHost.h"
#include "framework/io/storage/Storage.h"

namespace {

// Adds 1 to red, 3 to green and 5 to blue per number. Up to 51 no part runs over into the next, as
// 51 * 5 = 255, so the colours stay distinct.
int ColorOf(int number) { return Graphics::BLACK | number * 0x010305; }

/// Each has a colour of its own.
Ref<Image> MakeNumbered(int width, int height, int number) {
  const Ref<Image> image = Image::CreateImage(width, height, Image::Format::ARGB32);
  image->Clear(ColorOf(number));
  // Hints and LoadImageFromAtlas find a picture by this name, so the number must fit the one the
  // test expects.
  image->SetName("picture" + std::to_string(number));
  return image;
}

class AtlasTest : public testing::Test {
 protected:
  // Runs while host_ is still alive, as members are destroyed after this body.
  ~AtlasTest() override { manager_.Dispose(); }

  FakeHost host_;
  ImageAtlasManager& manager_ = ImageAtlasManager::GetInstance();
};

}  // namespace

TEST(AtlasPacker, LeavesAFreePixelBetweenPictures) {
  AtlasPacker packer(512, 512);
  EXPECT_EQ(packer.Place(100, 50), Rect(0, 0, 100, 50));
  // The next place starts at 0 + 100 + 1, which leaves column 100 free.
  EXPECT_EQ(packer.Place(100, 50), Rect(101, 0, 100, 50));
  EXPECT_EQ(packer.Place(600, 10), std::nullopt);
  packer.Raise();
  // The new row starts below the 50 high pictures and their free pixel, at 50 + 1 = 51.
  EXPECT_EQ(packer.Place(512, 10), Rect(0, 51, 512, 10));
  EXPECT_THROW(AtlasPacker(16, 16).Place(1, 1), InvalidOperationException);
}

TEST(AtlasPacker, UsesHolesOfAboutTheSize) {
  const struct {
    int width, height;
    // The hole is 32 x 32. A picture of 30 x 30 or of the full width goes in, 29 x 29 is too small
    // to be let in while there is other room, and 33 is too wide.
    bool inHole;
  } cases[] = {{32, 20, true}, {30, 30, true}, {29, 29, false}, {33, 1, false}};
  for (const auto& [width, height, inHole] : cases) {
    AtlasPacker packer(128, 128);
    const Rect place = *packer.Place(32, 32);
    packer.Free(place);
    EXPECT_EQ(packer.Place(width, height)->X == place.X, inHole) << width;
  }
  AtlasPacker full(32, 32);
  full.Free(*full.Place(32, 32));
  EXPECT_EQ(full.Place(8, 8), Rect(0, 0, 8, 8));  // there is nothing else
  // The 8 x 8 picture has used up the whole hole, so the rest of the 32 x 32 is not offered again.
  EXPECT_EQ(full.Place(8, 8), std::nullopt);
}

TEST(AtlasPacker, NeverOverlaps) {
  AtlasPacker packer(256, 256);
  std::vector<Rect> places;
  for (int i = 0; i < 400; ++i) {
    // Widths run through 1 to 30 and heights through 1 to 40 in a fixed, scattered order, so a
    // failure can be repeated.
    if (const std::optional<Rect> place = packer.Place(i * 37 % 30 + 1, i * 53 % 40 + 1)) places.push_back(*place);
    if (i % 5 == 4) {
      // One place in five rounds is given back from the middle of the list, so that later pictures
      // meet holes as well as fresh rows.
      packer.Free(places[places.size() / 2]);
      places.erase(places.begin() + std::ssize(places) / 2);
    }
  }
  EXPECT_GT(places.size(), 50u);
  for (std::size_t i = 0; i < places.size(); ++i) {
    EXPECT_TRUE(places[i].X >= 0 && places[i].Right() <= 256 && places[i].Y >= 0 && places[i].Bottom() <= 256);
    for (std::size_t k = 0; k < i; ++k) {
      const Rect &a = places[i], &b = places[k];
      // The comparison is strict because touching is not enough: Right lies just past the picture,
      // so equality would mean that no free pixel is left between.
      EXPECT_TRUE(a.Right() < b.X || b.Right() < a.X || a.Bottom() < b.Y || b.Bottom() < a.Y);
    }
  }
}

TEST_F(AtlasTest, HoldsPixelsOfItsImages) {
  std::vector<Ref<Image>> images;
  // Sizes run from 10 x 5 to 16 x 15, so the pixel at 9, 4 read below exists in all of them.
  for (int i = 0; i < 30; ++i) images.push_back(MakeNumbered(10 + i % 7, 5 + i % 11, i));
  manager_.ImageToAtlas(2, 128, images);
  for (int i = 0; i < 30; ++i) {
    const Ref<Image>& image = images[std::size_t(i)];
    ASSERT_TRUE(image->GetAtlasRegion());
    // On a page the image has no picture of its own, and its pixels are read from the page.
    EXPECT_EQ(image->GetImage(), nullptr);
    EXPECT_EQ(image->GetARGBPixel(9, 4), ColorOf(i));
    EXPECT_EQ(image->GetAlphaType(), Image::ALPHATYPE_OPAQUE);
  }
  EXPECT_THROW(images[0]->Resize(1, 1), InvalidOperationException);

  // An id of -1 takes the image off its page, and it keeps its pixels.
  images[3]->SetImageAtlasId(-1);
  EXPECT_EQ(images[3]->GetAtlasRegion(), nullptr);
  EXPECT_EQ(images[3]->GetARGBPixel(0, 0), ColorOf(3));

  images[4] = nullptr;  // its place becomes free
  // Of 30 images, number 3 was taken off and number 4 released, which leaves 28.
  EXPECT_EQ(manager_.GetAtlas(2)->GetAtlasInfo().atlasImages, 28);
  manager_.Compaction(-1);
  EXPECT_EQ(manager_.GetAtlas(2)->GetAtlasInfo().fragmentPixels, 0);
  // Image 29 is 10 + 29 % 7 = 11 wide and 5 + 29 % 11 = 12 high, so this is its last pixel, read
  // after the page was rearranged.
  EXPECT_EQ(images[29]->GetARGBPixel(10, 11), ColorOf(29));

  manager_.Dispose(2);
  EXPECT_EQ(images[29]->GetAtlasRegion(), nullptr);
  // Disposing the page gives the image a texture of its own size back.
  EXPECT_EQ(images[29]->GetTexture2D()->Width(), 11);
  EXPECT_EQ(images[29]->GetARGBPixel(10, 11), ColorOf(29));
}

TEST_F(AtlasTest, TakesMoreSetsOneAfterTheOther) {
  const Ref<Image> first = MakeNumbered(8, 8, 1), second = MakeNumbered(8, 8, 2);
  manager_.ImageToAtlas(0, 64, {first});
  // A size of -1 adds to the page that is there, so the second image lands beside the first at 8 +
  // 1 = 9.
  manager_.ImageToAtlas(0, -1, {second});
  EXPECT_EQ(first->GetAtlasRegion()->place, Rect(0, 0, 8, 8));
  EXPECT_EQ(second->GetAtlasRegion()->place, Rect(9, 0, 8, 8));
}

TEST_F(AtlasTest, LeavesTexturesToWhatFindsNoRoom) {
  const std::vector<Ref<Image>> images = {MakeNumbered(30, 30, 1), MakeNumbered(31, 31, 2), MakeNumbered(40, 3, 3)};
  manager_.ImageToAtlas(0, 32, images);
  // The 31 x 31 image got the page of 32 although it comes later in the list, and 30 x 30 no
  // longer fits beside it. The third is 40 wide and could not fit at all.
  EXPECT_EQ(images[0]->GetAtlasRegion(), nullptr);
  EXPECT_EQ(images[0]->GetARGBPixel(29, 29), ColorOf(1));
  EXPECT_NE(images[1]->GetAtlasRegion(), nullptr);
  EXPECT_NE(images[2]->GetImage(), nullptr);

  manager_.ImageToAtlas(0, 2, 32, images);  // a second page
  EXPECT_NE(images[0]->GetAtlasRegion(), nullptr);
  // The pages are numbered on from the first id, so the second page of atlas 0 is atlas 1.
  EXPECT_EQ(images[0]->ImageAtlasId(), 1);

  manager_.CreateImageAtlas(5, 16, 16);
  // A picture that finds no room is reported by the result, not by an exception.
  EXPECT_EQ(images[2]->SetImageAtlasId(5), Image::Result::Failure);
}

TEST_F(AtlasTest, DisposedImagesLeaveNothingBehind) {
  const Ref<Image> image = MakeNumbered(8, 8, 1);
  image->SetImageAtlasId(0);
  image->SetExpiration(true, 1);
  image->Dispose();
  EXPECT_TRUE(manager_.GetAtlas(0)->Regions().empty());
  // The place is wiped as well as freed, so no old pixels are left on the page.
  EXPECT_EQ(manager_.GetAtlas(0)->GetImage()->GetARGBPixel(0, 0), 0);
}

TEST_F(AtlasTest, IsLaidOutByAHint) {
  const std::vector<Ref<Image>> images = {MakeNumbered(8, 8, 1), MakeNumbered(16, 4, 2), MakeNumbered(200, 4, 3)};
  manager_.ImageToAtlas(0, 64, images);
  const ImageAtlas& atlas = *manager_.GetAtlas(0);
  const std::string hint = atlas.GetHint();
  EXPECT_TRUE(hint.starts_with("64\n0,")) << hint;
  // After the count of pictures comes a line for each with name, x, y, width and height. The third
  // is 200 wide, finds no room on a page of 64, and is written with -1,-1.
  EXPECT_TRUE(hint.ends_with("\n3\npicture1,0,0,8,8,0\npicture2,9,0,16,4,0\npicture3,-1,-1,200,4,0")) << hint;

  // The same images in another order find their places again.
  manager_.ImageToAtlas(1, 64, {images[1], images[0], images[2]}, hint);
  EXPECT_EQ(images[0]->GetAtlasRegion()->place, Rect(0, 0, 8, 8));
  // This image now comes first in the list, yet it returns to x = 9, because the hint assigns
  // places by name.
  EXPECT_EQ(images[1]->GetAtlasRegion()->place, Rect(9, 0, 16, 4));
  EXPECT_EQ(images[0]->GetARGBPixel(7, 7), ColorOf(1));
  EXPECT_EQ(images[2]->GetAtlasRegion(), nullptr);

  // As a ready-made page, without one that is replaced by a file.
  const Bytes png = manager_.GetAtlas(1)->GetPng();
  manager_.LoadImageAtlas(2, Image::Load(png), hint, std::vector<std::string>{"picture2"});
  const Bytes first = engine::EncodePng(engine::Pixmap(8, 8)), second = engine::EncodePng(engine::Pixmap(16, 4));
  EXPECT_EQ(manager_.LoadImageFromAtlas("picture2", second), nullptr);
  // The hint says 8 x 8 for picture1, and a file of 16 x 4 doesn't match it, so the page's copy is
  // not used.
  EXPECT_EQ(manager_.LoadImageFromAtlas("picture1", second), nullptr);
  const Ref<Image> ready = manager_.LoadImageFromAtlas("picture1", first);
  EXPECT_EQ(ready->GetWidth(), 8);
  ready->Dispose();  // the page keeps its pixels for the next one
  // The colour can only come from the page, as the PNG passed in was made from a pixmap on which
  // nothing was drawn.
  EXPECT_EQ(manager_.LoadImageFromAtlas("picture1", first)->GetARGBPixel(7, 7), ColorOf(1));

  // Cuts the hint off at every length up to two characters short of the whole, the empty text
  // included.
  for (std::size_t length = 0; length + 1 < hint.size(); ++length) {
    manager_.GetAtlas(1)->SetHint(hint.substr(0, length));  // logs what it can't read
  }
}

TEST_F(AtlasTest, KeepsImagesOnThePageWhateverAHintTells) {
  manager_.CreateImageAtlas(0, 64, 64);
  // The first hint would put the picture past the edge, as 60 + 8 = 68 exceeds 64. The second has
  // rows with negative and huge numbers.
  for (const std::string hint : {"0\n1\npicture1,60,60,8,8,0", "3\n-5,0\n2147483647,0\n0,-5\n0"}) {
    manager_.GetAtlas(0)->SetHint(hint);
    // Is released at the end of each round, so its place is free again for the next hint.
    const Ref<Image> image = MakeNumbered(8, 8, 1);
    EXPECT_EQ(image->SetImageAtlasId(0), Image::Result::Success);
    const Rect place = image->GetAtlasRegion()->place;
    EXPECT_TRUE(place.X >= 0 && place.Right() <= 64 && place.Y == 0) << hint;
  }
}

TEST_F(AtlasTest, KeepsAHintedPlaceForItsImage) {
  const Ref<Image> hinted = MakeNumbered(8, 8, 1), other = MakeNumbered(8, 8, 2);
  manager_.ImageToAtlas(0, 64, {hinted}, "0\n1\npicture1,0,0,8,8,0");
  hinted->SetImageAtlasId(-1);
  other->SetImageAtlasId(0);
  hinted->SetImageAtlasId(0);
  // Had the second image been given the hinted place at 0, 0, the first would have come back over
  // its pixels.
  EXPECT_EQ(other->GetARGBPixel(0, 0), ColorOf(2));
}

TEST_F(AtlasTest, TakesImagesOfOtherAtlasesButNoneWithoutPixels) {
  const Ref<Image> image = MakeNumbered(8, 8, 1);
  image->SetImageAtlasId(0);
  EXPECT_EQ(manager_.ImageToAtlas(1, image), Image::Result::Success);
  // Moving to another atlas frees the place on the old one.
  EXPECT_TRUE(manager_.GetAtlas(0)->Regions().empty());
  EXPECT_EQ(image->GetARGBPixel(7, 7), ColorOf(1));
  EXPECT_EQ(manager_.ImageToAtlas(1, New<Image>()), Image::Result::Failure);
}

TEST_F(AtlasTest, GetsImagesWithASourceBackAfterAReset) {
  const Ref<Image> image =
      New<Image>(MakeNumbered(8, 8, 1)->GetTexture2D()->EncodePng(), Image::Format::Default, Image::Filter::Default);
  image->SetImageAtlasId(0);
  manager_.GetAtlas(0)->Reset();
  EXPECT_EQ(image->GetAtlasRegion(), nullptr);
  // The reset left the image without a region; this call brings it back onto its atlas.
  image->CheckUse();
  EXPECT_EQ(image->GetAtlasRegion()->place, Rect(0, 0, 8, 8));
  EXPECT_EQ(image->GetARGBPixel(7, 7), ColorOf(1));
}

TEST_F(AtlasTest, CanBeLookedAt) {
  const std::vector<Ref<Image>> images = {MakeNumbered(8, 8, 1), MakeNumbered(40, 8, 2)};
  manager_.ImageToAtlas(0, 32, images);
  manager_.SavePng();
  const auto trimmed = Storage::Read(Storage::MEDIA_DATAFOLDER, false, "atlas/ImageAtlas0.png");
  ASSERT_TRUE(trimmed);
  // The file is trimmed to what is used, 8 x 8 rather than the whole page of 32 x 32.
  EXPECT_EQ(Image::GetAreaSize(*trimmed), (Image::AreaSize{8, 8}));
  const auto over = Storage::Read(Storage::MEDIA_DATAFOLDER, false, "atlas/ImageAtlas0_over.txt");
  // Lists what found no room: picture2 is 40 wide.
  EXPECT_EQ(std::string(over->begin(), over->end()), "picture2");
}
