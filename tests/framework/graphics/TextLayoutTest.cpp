/*
 * Checks how marked-up text is broken into lines, placed, revealed over time and drawn. Layouts
 * made by Lay are compared as short strings of their blocks; Show draws on a screen at the
 * display's scale, where pixels or the reports of the fixture's listener are read. At the usual
 * size a Latin letter is 6 units wide and a Japanese character 12, from which the expected places
 * follow. Operator new is replaced to count allocations, so that drawing an unchanged text can be
 * shown to need none.
 */
#include <gmock/gmock.h>

#include <sstream>

#include "base/Finally.h"
#include "engine/system/Clock.h"
#include "framework/graphics/GraphicsRoads.h"
#include "framework/graphics/TextFixture.h"
#include "framework/graphics/text/Balloon.h"
#include "framework/graphics/text/LayoutCache.h"
#include "framework/resources/SpriteBytes.h"
#include "framework/resources/sprites/Seb.h"

using testing::ElementsAre;
using testing::FloatNear;

namespace {

// Kept per thread, so that other threads of the program do not disturb the count.
thread_local int allocations = 0;

}  // namespace

// For the whole test program. Not inlined, or the compiler takes malloc and delete for a mismatch.
[[gnu::noinline]] void* operator new(std::size_t size, const std::nothrow_t&) noexcept {
  ++allocations;
  return std::malloc(size);
}
[[gnu::noinline]] void* operator new(std::size_t size) {
  // Goes through the form above, so an allocation is counted in one place; the standard array
  // forms end up here by default.
  void* const memory = operator new(size, std::nothrow);
  return memory ? memory : throw std::bad_alloc();
}
[[gnu::noinline]] void operator delete(void* memory) noexcept { std::free(memory); }
// The sized form has to be replaced as well, since memory from malloc must go back to free.
[[gnu::noinline]] void operator delete(void* memory, std::size_t) noexcept { std::free(memory); }

namespace {

constexpr Pixel BLACK{0, 0, 0};

class TextLayoutTest : public TextFixture {
 protected:
  // A side of -1 leaves the box open. The size is set before the text, so that the text is laid
  // out for it.
  static TextLayout Lay(const std::string& text, float width = -1, float height = -1, bool autoScale = false) {
    TextLayout layout(autoScale, false);
    layout.SetSize(width, height);
    layout.SetText(text);
    return layout;
  }

  Picture Show(const std::function<void(Graphics&)>& draw) {
    return DrawThrough(Road::Screen, display_.scale, 100, 60, draw);
  }

  static Ref<Seb> Square() {
    // One frame with a filled rectangle of 10 by 10, so that the pictograph moves what follows it
    // by 10.
    return New<Seb>(SpriteBytes(1, {{{.FrameNo = 0, .TexId = Sprite::TEXID_FRECT, .W = 10, .H = 10}}}));
  }
};

/// "text@x,y" for each block.
std::string Describe(const TextLayout& layout) {
  std::ostringstream out;
  for (const TextBlock& block : layout.GetBlocks()) out << "|" << block.text << "@" << block.x << "," << block.y;
  return out.str();
}

std::vector<float> RubyPlaces(const TextBlock& block) {
  std::vector<float> places;
  for (const TextBlock::TextRuby& ruby : block.rubies) places.push_back(ruby.x);
  return places;
}

std::string Readings(const TextLayout& layout) {
  std::string readings;
  for (const TextBlock& block : layout.GetBlocks()) {
    readings += "|";
    for (const TextBlock::TextRuby& ruby : block.rubies) readings += ruby.text;
  }
  return readings;
}

}  // namespace

TEST_F(TextLayoutTest, BreaksAndPlacesLines) {
  TextLayout::AddPictograph("box", Square(), 0);
  constexpr int ja = Language::JAPANESE, en = Language::ENGLISH;
  const struct {
    int language;
    std::string text;
    float width, height;
    std::string blocks;
  } cases[] = {
      {ja, "", 100, 100, ""},
      {ja, "あ<co=ff0000>い</co>う", -1, -1, "|あ@0,0|い@12,0|う@24,0"},
      {ja, "あ<br>い\r\nう", -1, -1, "|あ@0,0|い@0,12|う@0,24"},
      {ja, "あいう。", 36, -1, "|あいう@0,0|。@0,12"},
      {ja, "あい", 5, -1, "|あ@0,0|い@0,12"},
      {ja, "ab cdef", 30, -1, "|ab cd@0,0|ef@0,12"},
      {en, "ab cdef", 30, -1, "|ab @0,0|cdef@0,12"},
      {en, "ab <co=ff0000>cd</co>ef", 30, -1, "|ab @0,0|cd@0,12|ef@12,12"},
      {en, "abcde fg", 30, -1, "|abcde@0,0|fg@0,12"},
      {en, "abcde fghijk", 30, -1, "|abcde@0,0|fghij@0,12|k@0,24"},
      {en, "abcdef g hijk", 30, -1, "|abcde@0,0|f g h@0,12|ijk@0,24"},
      {en, "a <pic=box>bc", 30, -1, "|a @0,0|box@0,12|bc@10,12"},
      {en, "a bc<pic=box>", 30, -1, "|a @0,0|bc@0,12|box@12,12"},
      {en, "<3 ab cdef", 42, -1, "|<3 ab @0,0|cdef@0,12"},
      {en, "会社", -1, -1, "|Company@0,0"},
      {ja, "<po=cm>あい", 100, 40, "|あい@38,14"},
      {ja, "<po=cm>あい", -1, -1, "|あい@-12,-6"},
      {ja, "<po=rb>あ<br>いう", 100, 20, "|あ@88,0|いう@76,12"},
      {ja, "あ<si=16>い</si>う<br>え", -1, -1, "|あ@0,2|い@12,0|う@28,2|え@0,16"},
      {ja, "あいうえお<si=6>か", -1, -1, "|あいうえお@0,0|か@60,3"},
      {ja, "あ<FF>い", 100, 36, "|あ@0,0|い@0,36"},
      {ja, "あ<br>い<ff>う", 100, 24, "|あ@0,0|い@0,12|う@0,24"},
      {ja, "あ<ff>い", 100, 5, "|あ@0,0|い@0,12"},
      {ja, "あ<ff>い", -1, -1, "|あ@0,0|い@0,12"},
      {ja, "あ<pic=none>い<btn=1>う", -1, -1, "|あ@0,0|none@12,0|い@12,0|@24,0|う@38,0"},
      {ja, "<abc></po>a<b", -1, -1, "|<abc></po>a<b@0,0"},
      {ja, "<" + std::string(40, 'a') + ">", -1, -1, "|" + std::string(40, 'a') + ">@0,0"},
  };
  for (const auto& [language, text, width, height, blocks] : cases) {
    Choose(language);
    EXPECT_EQ(Describe(Lay(text, width, height)), blocks) << text;
  }

  TextLayout layout = Lay("あいう。え", 36);
  // With the format on, the full stop that would open the second line is left out.
  layout.SetTextFormat(true);
  layout.SetText(layout.GetText());
  EXPECT_EQ(Describe(layout), "|あいう@0,0|え@0,12");
  layout.SetText("");
  EXPECT_EQ(layout.GetTextWidth() + layout.GetHeight(), 0);
}

// 108 units hold 18 letters. Filling the first line would leave "dream." alone in the second, so
// "cd" goes down with it, which makes 12 and 9 letters. The Japanese text is not evened, and a
// break set by hand stays.
TEST_F(TextLayoutTest, EvenLinesLeaveNoWordAlone) {
  const struct {
    int language;
    std::string text, blocks;
  } cases[] = {
      {Language::ENGLISH, "one giant ab cd dream.", "|one giant ab@0,0|cd dream.@0,12"},
      {Language::ENGLISH, "one giant", "|one giant@0,0"},
      {Language::ENGLISH, "one\ngiant dream and more", "|one@0,0|giant dream@0,12|and more@0,24"},
      {Language::ENGLISH, "congratulations! to you", "|congratulations!@0,0|to you@0,12"},
      {Language::JAPANESE, "あいうえおかきくけこ", "|あいうえおかきくけ@0,0|こ@0,12"},
  };
  for (const auto& [language, text, blocks] : cases) {
    Choose(language);
    TextLayout layout = Lay(text, 108);
    layout.SetEvenLines(true);
    layout.SetText(text);
    EXPECT_EQ(Describe(layout), blocks);
  }
  Choose(Language::ENGLISH);
  TextLayout layout = Lay("", 108);
  layout.SetEvenLines(true);
  layout.SetAnchor(Graphics::ANCHOR_CENTER);
  layout.SetText("one giant ab cd dream.");
  EXPECT_EQ(Describe(layout), "|one giant ab@18,0|cd dream.@27,12") << "in the middle of the whole box";
}

TEST_F(TextLayoutTest, ReadsColoursAndParticles) {
  // Decimal numbers are red, green and blue: 254, 233, 1 is FE E9 01. A missing third counts as 0,
  // and a value that cannot be read gives black.
  const std::pair<std::string, unsigned> colors[] = {
      {"ff2121", 0xFFFF2121}, {"254,233,1", 0xFFFEE901}, {"60,100", 0xFF3C6400}, {"red", 0xFF000000}};
  for (const auto& [value, color] : colors) {
    const TextBlock::Style style = Lay("<co=" + value + "><bo=" + value + ">あ").GetBlocks().at(0).style;
    EXPECT_EQ(style.color, static_cast<int>(color)) << value;
    EXPECT_EQ(style.borderColor, static_cast<int>(color)) << value;
  }
  // The particle depends on how the word before it ends: 책 ends in a consonant, 나 in a vowel, and
  // digits go by their Korean reading. The unknown number 9 adds no block.
  const std::pair<std::string, std::string> particles[] = {{"책<kr=0>", "은"}, {"나<kr=0>", "는"}, {"3<kr=3>", "으로"},
                                                           {"2<kr=1>", "가"},  {"<kr=2>", "을"},   {"a<kr=9>", "a"}};
  for (const auto& [text, particle] : particles) EXPECT_EQ(Lay(text).GetBlocks().back().text, particle) << text;
}

TEST_F(TextLayoutTest, RemovesOnlyTheTagsThatItIsAskedFor) {
  const std::string text = "<po=c><co=1,2,3>a</co><br><pic=x,-1><em><co=>b</po><<co=ff>";
  // The em tag and the colour tag without a value are not among those removed, and a lone bracket
  // stays.
  EXPECT_EQ(TextLayout::RemoveTag(text), "a<em><co=>b<");
  EXPECT_EQ(TextLayout::RemovePositionTag(text), "<co=1,2,3>a</co><br><pic=x,-1><em><co=>b<<co=ff>");
  EXPECT_EQ(TextLayout::RemoveColorTag(text), "<po=c>a<br><pic=x,-1><em><co=>b</po><");
}

TEST_F(TextLayoutTest, SurvivesDamagedMarkup) {
  TextLayout::AddPictograph("box", Square(), 0);
  const std::string text =
      "<si=99999><si=-4><st=77><bl=2147483647>あ <pic=box,x,0,∞><pic=><btn=><ff><kr=-1><ruby=/><ruby=a/b/c>😀"
      "<ruby=>い</ruby><bo=,,,,><em>\xE3\x81<pic=box,99><ruby=abc>う え</si>";
  for (const int language : {Language::JAPANESE, Language::ENGLISH}) {
    Choose(language);
    // Cuts at each byte, so tags and characters of several bytes are split in the middle, and both
    // halves are laid out.
    for (std::size_t cut = 0; cut <= text.size(); ++cut) {
      for (const std::string& part : {text.substr(0, cut), text.substr(cut)}) {
        TextLayout layout = Lay(part, 20, 20, cut % 2 == 0);
        layout.Flush();
        EXPECT_TRUE(layout.IsEnd()) << part;
      }
    }
    EXPECT_NO_THROW(Show([&](Graphics& g) { TextLayout::Draw(g, text, 0, 0, 50, 50, Graphics::BLACK, 2, 0); }));
  }
}

TEST_F(TextLayoutTest, ShrinksIntoItsBoxAlsoAtAnotherScale) {
  TextLayout layout = Lay("あいうえおかきくけこ", 40, 20, true);
  // At size 9 four characters fit a line, and three lines of 9 are too high for 20. At size 8 five
  // fit, and two lines make 16.
  EXPECT_EQ(layout.GetRenderingFontSize(), 8);
  EXPECT_EQ(layout.GetRenderingRequestFontSize(), 12);
  layout.Frame();
  display_.scale = 300;
  Show([&](Graphics& g) { layout.Draw(g, 0, 0); });
  EXPECT_EQ(layout.GetRenderingFontSize(), 8);
  // Drawing at a new scale must keep both the size found and the number of characters revealed.
  EXPECT_EQ(layout.GetRevealed(), 1);

  const TextLayout hopeless = Lay(std::string(900, 'a'), 10, 20, true);
  // Size 1 is the floor, where the shrinking stops even though the text is still too high.
  EXPECT_EQ(hopeless.GetRenderingFontSize(), 1);
  EXPECT_EQ(hopeless.GetRenderingHeight(), hopeless.GetHeight());

  Font::SetScale(130);
  const Finally unscale([] { Font::SetScale(100); });
  EXPECT_LE(Lay("あいうえおかきくけこ", 20, 10, true).GetHeight(), 11) << "fonts that a language enlarges";
}

// Without an application all calls of Frame lie in one frame: each but the first skips 50 ms.
TEST_F(TextLayoutTest, RevealsByTheClock) {
  const Finally release(engine::Clock::Release);
  const auto revealedAt = [](TextLayout& layout, int millis) {
    engine::Clock::Freeze(1'000'000 + millis);
    layout.Frame();
    return layout.GetRevealed();
  };
  TextLayout layout = Lay(std::string(100, 'a'), 60);
  EXPECT_EQ(layout.GetRevealed(), 0);
  EXPECT_EQ(revealedAt(layout, 0), 1);
  EXPECT_EQ(layout.StringWidth(), 6);
  // 500 ms at 50 each reveal ten more, from 1 to 11, and the repeated call in one frame adds one.
  EXPECT_EQ(revealedAt(layout, 500), 11 + 1);
  EXPECT_EQ(layout.GetNextHeight(), 24);
  EXPECT_EQ(revealedAt(layout, -60'000), 11 + 2) << "the clock was set back";
  // The time set back has become the new start, so 100 ms give two characters and the repeated
  // call one: 13 + 3 = 16.
  EXPECT_EQ(revealedAt(layout, -59'900), 13 + 3);
  EXPECT_FALSE(layout.IsEnd());

  Choose(Language::ENGLISH);
  layout.SetSpeed(2000);
  layout.Reset();
  EXPECT_EQ(revealedAt(layout, 0), 3);
  layout.Flush();
  EXPECT_EQ(revealedAt(layout, 0), 100);
  // Head counts characters and not bytes: the emoji takes four bytes in UTF-8.
  EXPECT_EQ(Lay("a😀b").GetBlocks().at(0).Head(2), "a😀");
}

TEST_F(TextLayoutTest, DrawsWhatIsRevealedWithinItsBox) {
  // Two pixels make a unit, and 12 pixels further in lies the middle of a square that is 12 units
  // wide.
  const auto hasInk = [](const Picture& picture, int x, int y) { return picture.At(2 * x + 12, 2 * y + 12) == BLACK; };
  TextLayout layout = Lay("■■■<bl=2>■", 24, 15);
  layout.Frame();
  const Picture begun = Show([&](Graphics& g) { layout.Draw(g, 0, 0); });
  EXPECT_TRUE(hasInk(begun, 0, 0));
  EXPECT_FALSE(hasInk(begun, 12, 0));

  layout.Flush();
  const Picture whole = Show([&](Graphics& g) { layout.Draw(g, 0, 0); });
  EXPECT_TRUE(hasInk(whole, 12, 0));
  // The box ends at 15 units, or 30 pixels. From there down the picture stays white, though the
  // second line would run to 48.
  EXPECT_EQ(whole.Count(WHITE, 0, 30, 200, 90), 200 * 90) << "the second line is cut";
  std::vector<bool> blinks;
  for (int frame = 0; frame < 4; ++frame, layout.Frame()) {
    // Scrolled up by 12, the second line with the blinking square takes the place of the first.
    // The square is then hidden for two frames in a row.
    blinks.push_back(hasInk(Show([&](Graphics& g) { layout.Draw(g, 0, 0, 12); }), 12, 0));
  }
  EXPECT_THAT(blinks, ElementsAre(true, false, false, true));

  TextLayout endless = Lay("■<br>■", 8);
  endless.Flush();
  EXPECT_TRUE(hasInk(Show([&](Graphics& g) { endless.Draw(g, 0, 0); }), 0, 12)) << "a box without a height";
}

TEST_F(TextLayoutTest, PlacesRubyInJapaneseOnly) {
  EXPECT_THAT(RubyPlaces(Lay("<ruby=やま>山</ruby>").GetBlocks().at(0)),
              ElementsAre(FloatNear(2.91f, 0.01f), FloatNear(8.73f, 0.01f)));
  TextLayout::AddPictograph("box", Square(), 0);
  // An entry is a word and its reading, split by a bar, and slashes divide the reading among the
  // characters. The entry for 東 comes first and is used before the one for 東京. Three parts for two
  // characters give no reading.
  TextLayout::AddRuby("東|ひがし\n 東京 | とうきょう\nbroken\n大阪|お/お/さか\n名古屋|な/ご/や\n|none");
  const std::pair<std::string, std::string> cases[] = {
      {"<ruby=かぶしきがいしゃ>株式会社</ruby>", "|かぶしきがい|しゃ"},
      {"<ruby=か/わ>川辺に", "|かわ"},
      {"東京", "|ひがし"},
      {"大阪", "|"},
      {"あ名古屋", "|なご|や"},
      {"名<pic=box>古屋", "||||"},
  };
  for (const auto& [text, readings] : cases) {
    // 36 units hold three characters, so 株式会 takes six of the eight signs and 社 the last two on
    // the next line.
    TextLayout layout = Lay("", 36);
    layout.SetRubyEnable(true);
    layout.SetText(text);
    EXPECT_EQ(Readings(layout), readings) << text;
  }
  EXPECT_EQ(Readings(Lay("東京")), "|") << "the dictionary has to be asked for";
  Choose(Language::ENGLISH);
  EXPECT_EQ(Readings(Lay("<ruby=やま>山")), "|");
}

TEST_F(TextLayoutTest, OneShotTextsWrapOnlyWithSpaceBetweenLinesAndAreWatchedWhole) {
  const std::string text = "あいうえお<co=ff0000>かきくけこ</co>";
  Show([&](Graphics& g) {
    g.ClipRect(0, 0, 90, 50);
    // The returned X counts from the box's left edge: 70 - 60 = 10. On the display the text begins
    // at 5 + 10 = 15, which the watcher reports as 30 pixels.
    EXPECT_EQ(TextLayout::Draw(g, text, 5, 6, 70, 40, Graphics::BLACK, 2, Graphics::ANCHOR_RIGHT),
              RectF(10, 6, 60, 40));
    // Without line space the text stays on one line and shrinks: ten characters in 70 units give
    // size 7.
    EXPECT_EQ(TextLayout::Draw(g, text, 5, 6, 70, 40, Graphics::BLACK, 0, 0).Width, 70);
    EXPECT_EQ(TextLayout::Draw(g, "", 5, 6, 70, 40, Graphics::BLACK, 0, 0), RectF(0, 6, 0, 40));
    g.DrawString("会社", 50, 10, Graphics::ANCHOR_CENTER);
  });
  ASSERT_EQ(seen_.size(), 3u);
  EXPECT_EQ(seen_[0].text, "あいうえおかきくけこ");
  EXPECT_EQ(seen_[0].rect, RectF(30, 12, 120, 52));
  EXPECT_EQ(seen_[0].box, RectF(10, 12, 140, 80));
  EXPECT_EQ(seen_[0].clip, RectF(0, 0, 180, 100));
  EXPECT_EQ(std::pair(seen_[1].wantedSize, seen_[1].size), std::pair(12, 7));
  EXPECT_EQ(seen_[2].rect, RectF(76, 20, 48, 24));
  EXPECT_EQ(seen_[2].box, std::nullopt);
}

TEST_F(TextLayoutTest, AChangeOfLanguageReachesCachedTextsAndFormats) {
  for (const int language : {Language::JAPANESE, Language::ENGLISH}) {
    Choose(language);
    Show([](Graphics& g) {
      g.DrawString2("会社", 10, 10);
      g.DrawString2(TextFormat("8,+5"), "会社", 10, 10);
    });
  }
  ASSERT_EQ(seen_.size(), 4u);
  // The format acts in English only. There size 8 makes seven letters 28 units wide and +5 moves
  // them from 10 to 15, hence 56 and 30 pixels.
  EXPECT_EQ(seen_[1].rect, seen_[0].rect);
  EXPECT_EQ(seen_[2].text, "Company");
  EXPECT_EQ(seen_[2].rect, RectF(20, 22, 70, 20));
  EXPECT_EQ(seen_[3].rect, RectF(30, 20, 56, 16));
}

TEST_F(TextLayoutTest, AnUnchangedTextIsNeitherLaidOutNorAllocatedForAgain) {
  // The fixture's listener copies texts and would itself allocate.
  TextWatcher::listener_ = nullptr;
  const Ref<Seb> seb = Square();
  TextLayout::AddPictograph("box", seb, 0);
  const std::string text = "<pic=box>とても長い<co=ff0000>文章</co>を<bo=0000ff>ふちどり</bo>で <ruby=か>書</ruby>く";
  for (const int language : {Language::JAPANESE, Language::ENGLISH}) {
    Choose(language);
    TextLayout message = Lay(text, 80, 20);
    message.Flush();
    const std::string plain = "タグのない長い文章";
    Language::TranslateText(plain, true);  // as the application's host does in the first frame
    Balloon balloon(plain);
    int spriteWidths = 0;
    const auto frame = [&](Graphics& g, float x) {
      message.Frame();
      message.Draw(g, x, 0);
      TextLayout::Draw(g, text, x, 0, 80, 40, Graphics::BLACK, 2, 0);
      g.DrawStringBold2(text, x, 0, Graphics::RED);
      g.DrawTextBold(text, x, 0, 80, Graphics::RED);
      g.GetFont().StringWidth2(text);
      g.DrawString(plain, x, 0);
      g.DrawStringBold(plain, x, 0, Graphics::RED);
      g.DrawText(plain, x, 0, 80, Graphics::ANCHOR_MIDDLE);
      balloon.Draw(g, x, 30);
      for (const Sprite& sprite : seb->GetSprites(0)) spriteWidths += sprite.W;
    };
    Show([&](Graphics& g) {
      // The batches of the engine grow in the first frames.
      for (int i = 0; i < 4; ++i) frame(g, 0);
      allocations = display_.translations = 0;
      // Another x shows that a text which merely moves is drawn from the same layout.
      frame(g, 1);
      EXPECT_EQ(allocations, 0);
      EXPECT_EQ(display_.translations, 0);
    });
    EXPECT_EQ(spriteWidths, 50);
  }
}

TEST(LayoutCache, GrowsOnlyWhileAllItsTextsAreInUse) {
  LayoutCache cache(2);
  const LayoutCache::Key key{}, red{.color = Graphics::RED};
  // The cache is made for two, yet the third is added as well: texts used at the same time do not
  // drive each other out.
  for (const char* text : {"a", "b", "c"}) cache.Add(text, key, 10, {});
  EXPECT_EQ(cache.Search("a", red, 11), nullptr);
  cache.Add("a", red, 11, {});
  EXPECT_EQ(cache.Size(), 4);
  // Finding "a" also renews it, so that "b" is now the oldest entry.
  EXPECT_NE(cache.Search("a", key, 11), nullptr);
  cache.Add("d", key, 12, {});
  // "b" and "c" were last used at 10 and may go by 12. The new text takes the place of one of
  // them, and the other stays.
  EXPECT_EQ(cache.Size(), 4);
  EXPECT_EQ(cache.Search("b", key, 12), nullptr);
  EXPECT_NE(cache.Search("c", key, 12), nullptr);
}
