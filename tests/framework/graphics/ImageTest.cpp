/*
 * Runs Image through its life: made from pixels, PNG bytes, a file name or a function that
 * delivers later, then loaded on use, changed, and unloaded or disposed when idle. Lazy images
 * keep their source and decode it in Use or CheckUse, while images without a source lose their
 * pixels for good. Time is the frame counter Config::checkCount_, which the tests raise
 * themselves. The counter, the texture limits and the list of images are static and outlive a
 * single test.
 */
#include <gtest/gtest.h>

#include "framework/graphics/Graphics.h"
#include "framework/graphics/images/Image.h"
#include "framework/io/FakeHost.h"
#include "framework/runtime/JThread.h"
#include "support/Picture.h"

namespace {

constexpr int SOLID = Graphics::RED, LIME = Graphics::LIME, CLEAR = 0, FAINT = 0x40FF0000;

/// Rows from the top.
engine::Pixmap MakePixmap(int width, int height, std::span<const int> argb) {
  // The texture keeps its bottom row first, so row 0 of a picture 3 high is written to row 2.
  engine::Texture2D texture(width, height);
  std::vector<engine::Color> colors(argb.size());
  for (int row = 0; row < height; ++row) {
    for (int column = 0; column < width; ++column) {
      colors[std::size_t((height - 1 - row) * width + column)] =
          Graphics::ArgbToColor(argb[std::size_t(row * width + column)]);
    }
  }
  texture.Write(0, 0, width, height, colors);
  engine::Pixmap picture(width, height);
  std::ranges::copy(texture.Pixels(), picture.rgba.begin());
  return picture;
}

Bytes MakePng(int width, int height, std::vector<int> argb) {
  return engine::EncodePng(MakePixmap(width, height, argb));
}

// The size is known from the PNG at once, but there is no texture until the image is used.
Ref<Image> MakeLazy(int width = 2, int height = 2) {
  const std::vector<int> pixels(static_cast<std::size_t>(width * height), SOLID);
  return New<Image>(MakePng(width, height, pixels), Image::Format::Default, Image::Filter::Default);
}

void EndFrames(int count) {
  for (int i = 0; i < count; ++i) {
    // The counter has to move first, as the idle time is measured against it. It is never set
    // back, so only differences count.
    ++Config::checkCount_;
    Image::UnuseExpirationImages();
  }
}

class ImageTest : public testing::Test {
 protected:
  // Built anew before each test body and destroyed after it.
  FakeHost host_;
};

}  // namespace

TEST_F(ImageTest, ShowsPixelsFromTheTop) {
  const Ref<Image> image = Image::CreateImage(2, 3, Image::Format::ARGB32);
  image->SetARGBPixels(0, 1, 2, 2, std::array{SOLID, LIME, FAINT, SOLID});
  image->SetARGBPixel(1, 0, LIME);
  // A new ARGB32 image starts clear, so the untouched pixel (0, 0) reads 0.
  EXPECT_EQ(image->GetARGBPixels(0, 0, 2, 3), (std::vector{CLEAR, LIME, SOLID, LIME, FAINT, SOLID}));
  EXPECT_EQ(image->GetARGBPixel(1, 1), LIME);
  // The texture counts from the bottom: its (0, 0) is the image's (0, 2).
  EXPECT_EQ(image->GetTexture2D()->Read(0, 0, 1, 1).front(), Graphics::ArgbToColor(FAINT));
  EXPECT_THROW(image->GetARGBPixel(2, 0), ArgumentOutOfRangeException);
  EXPECT_THROW(image->SetARGBPixels(0, 0, 2, 2, std::array{SOLID}), ArgumentException);

  // Columns -1 to 0 and rows 2 to 6 are asked for; only pixel (0, 2) is in the image.
  image->Clear(-1, 2, 2, 5, LIME);  // only what lies inside
  EXPECT_EQ(image->GetARGBPixels(0, 1, 2, 2), (std::vector{SOLID, LIME, LIME, SOLID}));
  // Wholly outside, so it has to return without throwing.
  image->Clear(2, 0, 9, 9, SOLID);
  EXPECT_EQ(Image().GetARGBPixel(5, 5), Graphics::WHITE);
}

TEST_F(ImageTest, ExchangesPixelsInEveryForm) {
  const Ref<Image> image =
      New<Image>(std::array{0xFF0000, 0x00FF00, 0, 0}, 2, 2, Image::Format::ARGB32, Image::Filter::Point);
  // The constructor takes colours without alpha and makes them opaque.
  EXPECT_EQ(image->GetARGBPixels(0, 0, 2, 1), (std::vector{SOLID, LIME}));
  // Reading starts at index 2, so the two 7s must not turn up in the image.
  image->SetARGBPixels(0, 1, 2, 1, std::array{7, 7, FAINT, CLEAR}, 2);
  std::vector<int> read(4, 7);
  image->GetRGBPixels(0, 0, 1, 2, read, 1);
  // FAINT comes back as SOLID because this form drops the alpha; the 7s around the range stay
  // untouched.
  EXPECT_EQ(read, (std::vector{7, SOLID, SOLID, 7}));
  // Four pixels from index 1 on would need five places, and there are four.
  EXPECT_THROW(image->GetARGBPixels(0, 0, 2, 2, read, 1), ArgumentException);

  const engine::Color red{1, 0, 0, 1}, green{0, 1, 0, 1}, clear{0, 0, 0, 0};
  EXPECT_EQ(image->GetPixels(1, 0, 1, 2), (std::vector{green, clear}));
  // The native form has the bottom row first, so the same column comes out reversed.
  EXPECT_EQ(image->GetNativePixels(1, 0, 1, 2), (std::vector{clear, green}));
  image->SetNativePixels(1, 0, 1, 2, {green, red});
  EXPECT_EQ(image->GetPixel(1, 0), red);
  EXPECT_TRUE(Image().GetNativePixels(0, 0, 1, 1).empty());

  EXPECT_EQ(image->GetARGBPixelBilinear(1, 1), LIME);
  // A quarter of the way from red in row 0 to green in row 1: 0.75 red and 0.25 green.
  EXPECT_EQ(image->GetPixelBilinear(1, 0.25f), (engine::Color{0.75f, 0.25f, 0, 1}));
}

TEST_F(ImageTest, TellsHowTransparentItIs) {
  const struct {
    std::vector<int> pixels;
    int type;
  } pictures[] = {{{SOLID, LIME, SOLID}, Image::ALPHATYPE_OPAQUE},
                  {{SOLID, CLEAR, SOLID}, Image::ALPHATYPE_ALPHATEST},
                  {{FAINT, CLEAR, FAINT}, Image::ALPHATYPE_TRANSPARENT},
                  {{FAINT, CLEAR, SOLID}, Image::ALPHATYPE_OPATRANS}};
  for (const auto& picture : pictures) {
    const Ref<Image> image = New<Image>(MakePng(3, 1, picture.pixels), Image::Format::Default, Image::Filter::Default);
    // Asked too early it doesn't remember the answer.
    EXPECT_EQ(image->GetAlphaType(), Image::ALPHATYPE_OPAQUE);
    image->Use();
    EXPECT_EQ(image->GetAlphaType(), picture.type);
    image->Unuse();
    // The texture is gone by now, so the type must have been kept from the loaded state.
    EXPECT_EQ(image->GetAlphaType(), picture.type);
  }
}

TEST_F(ImageTest, FadesAsAWhole) {
  const Ref<Image> image =
      New<Image>(MakePng(3, 1, {FAINT, CLEAR, SOLID}), Image::Format::Default, Image::Filter::Default);
  image->Use();
  image->SetAlpha(128);
  // Each alpha is scaled by 128 / 255: 0x40 becomes 0x20 and 0xFF becomes 0x80. No pixel stays
  // solid, hence the type TRANSPARENT.
  const std::vector<int> faded = {0x20FF0000, CLEAR, static_cast<int>(0x80FF0000)};
  EXPECT_EQ(image->GetARGBPixels(0, 0, 3, 1), faded);
  EXPECT_EQ(image->GetAlphaType(), Image::ALPHATYPE_TRANSPARENT);
  image->Unuse();
  // The PNG is decoded again with its old alphas, so the fade has to be applied once more.
  image->Use();
  EXPECT_EQ(image->GetARGBPixels(0, 0, 3, 1), faded);
  image->SetARGBPixel(1, 0, LIME);
  image->SetAlpha(255);
  // Undoing the fade brings back the alphas from before it, and the pixel set meanwhile appears
  // with its full alpha.
  EXPECT_EQ(image->GetARGBPixels(0, 0, 3, 1), (std::vector{FAINT, LIME, SOLID}));
  EXPECT_EQ(image->GetAlphaType(), Image::ALPHATYPE_OPATRANS);
}

TEST_F(ImageTest, MakesOneColorTransparent) {
  const Ref<Image> image = Image::CreateImage(3, 1);
  // RGB24 has no room for alpha, yet the transparent colour must work on it too.
  EXPECT_EQ(image->GetImage()->GetFormat(), engine::Format::RGB24);
  image->SetARGBPixels(0, 0, 3, 1, std::array{SOLID, LIME, SOLID});
  image->SetTransparentColor(LIME & 0xFFFFFF);
  image->SetTransparentEnabled(true);
  // Only the alpha of the matching pixel is cleared. Its colour bits stay, so switching off can
  // restore it.
  EXPECT_EQ(image->GetARGBPixels(0, 0, 3, 1), (std::vector{SOLID, LIME & 0xFFFFFF, SOLID}));
  EXPECT_EQ(image->GetAlphaType(), Image::ALPHATYPE_ALPHATEST);
  image->SetTransparentEnabled(false);
  EXPECT_EQ(image->GetARGBPixels(0, 0, 3, 1), (std::vector{SOLID, LIME, SOLID}));
}

TEST_F(ImageTest, Resizes) {
  const Ref<Image> image = Image::CreateImage(101, 51);
  image->Clear(SOLID);
  // In percent, with fractions dropped: 50.5 becomes 50 and 25.5 becomes 25.
  image->Resize(50.f);
  EXPECT_EQ(image->GetWidth(), 50);
  EXPECT_EQ(image->GetHeight(), 25);
  EXPECT_EQ(image->GetARGBPixel(49, 24), SOLID);
}

TEST_F(ImageTest, CutsOutWithoutBlurring) {
  const Ref<Image> image = Image::Load(MakePng(3, 3, {SOLID, SOLID, SOLID, SOLID, LIME, FAINT, SOLID, CLEAR, LIME}));
  // Takes the 2 x 2 pixels from (1, 1) on at their own size, so neighbours must not mix.
  image->Resize(2, 2, 1, 1, 2, 2);
  EXPECT_EQ(image->GetARGBPixels(0, 0, 2, 2), (std::vector{LIME, FAINT, CLEAR, LIME}));
}

TEST_F(ImageTest, ScalesTextures) {
  const struct {
    engine::Filter filter;
    std::vector<int> reds;
  } cases[] = {{engine::Filter::Point, {0, 0, 200, 200}}, {engine::Filter::Bilinear, {0, 50, 100, 150}}};
  for (const auto& [filter, reds] : cases) {
    engine::Texture2D texture(MakePixmap(2, 1, std::array{0, 200 << 16}));
    Image::Resize(texture, 4, 20, filter);
    for (int i = 0; i < 4 * 20; ++i) EXPECT_EQ(texture.Pixels()[i * 4], reds[i % 4]) << i;
  }
}

TEST_F(ImageTest, AreListedWhileTheyLive) {
  const std::size_t before = Image::All().size();
  Ref<Image> disposed = MakeLazy(), dropped = MakeLazy(), kept = Image::CreateImage(1, 1);
  disposed->Dispose();
  dropped = nullptr;
  // The list keeps no image alive: dropping the last Ref removes it just as Dispose does. Images
  // from elsewhere may be listed, hence the comparison with before.
  ASSERT_EQ(Image::All().size(), before + 1);
  EXPECT_EQ(Image::All().back(), kept.get());
}

TEST_F(ImageTest, LoadsWhenUsedAndGoesWhenIdle) {
  const Ref<Image> image = MakeLazy(4, 3);
  EXPECT_EQ(image->GetWidth(), 4);
  EXPECT_EQ(image->GetImage(), nullptr);
  image->SetExpiration(true, 40);
  image->CheckUse();
  EXPECT_EQ(image->GetARGBPixel(3, 2), SOLID);

  // 40 idle frames are still allowed; the 41st unloads the texture, and the next CheckUse decodes
  // the PNG again.
  EndFrames(40);
  EXPECT_NE(image->GetImage(), nullptr);
  EndFrames(1);
  EXPECT_EQ(image->GetImage(), nullptr);
  image->CheckUse();
  EXPECT_EQ(image->GetARGBPixel(3, 2), SOLID);

  image->SetExpiration(false);
  EndFrames(100);
  EXPECT_NE(image->GetImage(), nullptr);
}

TEST_F(ImageTest, IsDisposedWhenItCannotBeMadeAgain) {
  const Ref<Image> created = Image::CreateImage(2, 2), loaded = Image::Load(MakePng(1, 1, {SOLID}));
  EndFrames(100);
  EXPECT_FALSE(created->IsDisposed() || loaded->IsDisposed());
  // Neither image keeps a source to decode again, so running out of time disposes it instead of
  // just unloading it.
  created->SetExpiration(true, 5);
  loaded->SetExpiration(true, 5);
  EndFrames(200);
  EXPECT_TRUE(created->IsDisposed() && loaded->IsDisposed());
  EXPECT_EQ(created->GetWidth(), 0);

  // One that was disposed by its owner is no longer looked at, nor one that nobody holds.
  const Ref<Image> disposed = Image::Load(MakePng(1, 1, {SOLID}));
  disposed->SetExpiration(true, 5);
  disposed->Dispose();
  Image::CreateImage(2, 2)->SetExpiration(true, 5);
  EndFrames(10);
}

TEST_F(ImageTest, KeepsTheLimitOfTextures) {
  Image::SetSourceImageMaxCount(2);
  const Ref<Image> oldest = MakeLazy(), large = MakeLazy(20, 20), small = MakeLazy();
  oldest->Use();
  large->Use();
  ++Config::checkCount_;
  // Makes large the one unused for longest, so it goes when small becomes the third texture under
  // a limit of two.
  oldest->checkCount_ = Config::checkCount_;  // drawn again
  small->Use();
  EXPECT_NE(oldest->GetImage(), nullptr);
  EXPECT_EQ(large->GetImage(), nullptr);
  EXPECT_NE(small->GetImage(), nullptr);
  Image::SetSourceImageMaxCount(0);

  // Large alone fills the 400 pixels. With the two images of 4 pixels it would be 408, and
  // dropping one still leaves 404, so both have to go.
  Image::SetSourceImageMaxPixels(20 * 20);
  large->Use();
  EXPECT_EQ(oldest->GetImage(), nullptr);
  EXPECT_EQ(small->GetImage(), nullptr);
  EXPECT_NE(large->GetImage(), nullptr);  // never the one that was just loaded
  // 0 lifts the limit, which would otherwise stay in force for later tests.
  Image::SetSourceImageMaxPixels(0);
}

TEST_F(ImageTest, DamagedPicturesAreNoPictures) {
  const Bytes png = MakePng(8, 8, std::vector(64, SOLID));
  // A PNG ends with the 4-byte checksum of its last data chunk and the 12 bytes of IEND. A cut in
  // there leaves the pixels whole, so no failure is demanded.
  constexpr int end = 16;  // bytes without pixels
  for (int length = 0; length < png.Length() - end; ++length) {
    const Bytes cut(png.begin(), png.begin() + length);
    EXPECT_THROW(Image::Load(cut), IllegalFileException) << length;
    const Ref<Image> lazy = New<Image>(cut, Image::Format::Default, Image::Filter::Default);
    // Loading on demand happens while drawing, so damage must leave the image without a texture
    // and not throw as Load does.
    lazy->CheckUse();
    EXPECT_EQ(lazy->GetImage(), nullptr) << length;
  }
  EXPECT_THROW(Image::Load("no such file.png"), FileNotFoundException);
  New<Image>("no such file.png", "", Image::Format::Default, Image::Filter::Default)->CheckUse();
}

TEST_F(ImageTest, ADamagedPictureIsDecodedOnlyOnce) {
  const auto countTries = [](const Ref<Image>& image) {
    Config::PRINT = true;
    testing::internal::CaptureStdout();
    for (int draw = 0; draw < 3; ++draw) image->CheckUse();
    Config::PRINT = false;
    const std::string log = testing::internal::GetCapturedStdout();
    int tries = 0;
    // Each attempt that fails logs this text while PRINT is on, so the hits are the tries. Moving
    // on by one keeps find from returning the same hit.
    for (std::size_t at = 0; (at = log.find("Image.use()", at)) != log.npos; ++at) ++tries;
    return tries;
  };
  EXPECT_EQ(countTries(New<Image>(Bytes{1, 2, 3}, Image::Format::Default, Image::Filter::Default)), 1);
  EXPECT_EQ(countTries(New<Image>("no such file.png", Image::Format::Default, Image::Filter::Default)), 3)
      << "a file may still come";
}

TEST_F(ImageTest, ManyAreLoadedTogether) {
  std::vector<Ref<Image>> images = {nullptr, New<Image>(Bytes{1, 2, 3}, Image::Format::Default, Image::Filter::Point)};
  for (int i = 1; i <= 50; ++i) images.push_back(MakeLazy(i, 2));
  // Neither the null entry nor the damaged image may stop the rest. Each width differs, so a
  // texture given to the wrong image would show.
  Image::UseAll(images);
  EXPECT_EQ(images[1]->GetImage(), nullptr);
  for (int i = 1; i <= 50; ++i) EXPECT_EQ(images[std::size_t(i) + 1]->GetImage()->Width(), i);
}

TEST_F(ImageTest, TakesOverWhatIsMadeLater) {
  const Ref<Image> image = Image::CreateAsyncImage([] {
    const Ref<Image> made = MakeLazy(7, 5);
    made->SetName("made");
    made->Use();
    return made;
  });
  // The name and pixels can't be expected before the function has run and its result was taken
  // over.
  EXPECT_TRUE(JThread::JoinAll(5000));
  EXPECT_EQ(image->GetName(), "made");
  EXPECT_EQ(image->GetARGBPixel(6, 4), SOLID);
  image->SetExpiration(true, 5);
  EndFrames(6);
  EXPECT_EQ(image->GetImage(), nullptr);
  // The source was taken over too, so the idle image was merely unloaded and can be decoded again.
  image->CheckUse();
  EXPECT_EQ(image->GetWidth(), 7);
}
