/*
 * Draws speech balloons in three builds. Phrases use Balloon objects that are cached by id and
 * remade when the language changes or their sprites are gone. The three-part balloon is put
 * together from a sprite sheet around one stretched column, and the small one from tiles of a
 * single picture. PlaceSmallBalloon settles width and position for the small balloon and returns
 * its middle, where the text versions then write. In all of them y is the tip of the tail, and the
 * offsets go upwards from there.
 */
#include "game/screens/toolkit/Balloons.h"

#include <algorithm>
#include <optional>

#include "framework/graphics/Graphics.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/graphics/text/Balloon.h"
#include "framework/language/Language.h"
#include "framework/runtime/Extensions.h"
#include "game/screens/toolkit/CommonSet.h"
#include "resources/ResCom.h"

namespace {

using FUKIDASHI = Balloons::FUKIDASHI;

// clang-format off
constexpr std::array<const char*, FUKIDASHI::MAX + 1> FUKIDASHI_TEXT{
    "こんにちは！", "初めまして！", "やっほー", "どーもー", "よろしく",
    "おはよー！", "戻りました", "こんにちは", "こんばんは", "つかれた",
    "帰ろう", "さよなら", "ではでは", "バイバイ", "がんばるぞ！",
    "開発はじめ！", "やるぞ！", "よいしょ", "がんばろう", "ﾋﾟｺﾋﾟｺ",
    "ｶﾁｬｶﾁｬ", "ﾎﾟﾁｯ", "はーい", "何かな？", "はいはい",
    "ねぇねぇ", "あのー", "いま大丈夫？", "すいません", "チミチミ",
    "これがさぁ", "それでさぁ", "でさぁ", "ペラペラ", "ところで",
    "ふむふむ", "うんうん", "なるほど！", "えぇ！", "すごい！",
    "さすが！", "わーぉ", "ふーん", "うーん…", "今忙しい",
    "ごめんね", "またあとで！", "がんばるぞ！", "やるぞ！", "よーし！",
    "腕がなるよ！", "名作の予感！", "せいや！", "そいや！", "よいしょ！",
    "回復！", "うげ！", "イテテ！", "アウチ！", "げっそり",
    "参った…", "もうだめ…", "だめだ！", "うぎゃー！", "動けない…",
    "お任せあれ", "ｵｰﾗ発動！！", "つかれぎみ…", "…", ""};
// clang-format on
constexpr std::initializer_list<int> FUKIDASHI_RED_TEXT = {FUKIDASHI::MAITTA,   FUKIDASHI::MOUDAME,
                                                           FUKIDASHI::DAMEDA,   FUKIDASHI::UGYAA,
                                                           FUKIDASHI::UGOKENAI, FUKIDASHI::TSUKAREGIMI};

/// Made once for each phrase and language: a floor of staff shows them in every frame.
Balloon& PhraseBalloon(int id) {
  struct Cached {
    Balloon balloon;
    int language;
  };
  static auto& cache = *new Array<std::optional<Cached>>(FUKIDASHI::MAX + 1);  // never destroyed: it holds sprites
  std::optional<Cached>& entry = cache[id];
  // A balloon without a sheet, or whose sheet no longer has a manager, is made afresh.
  const bool hasSprites = entry && entry->balloon.Seb && entry->balloon.Seb->GetManager();
  // The language is compared at each draw, so a switch of language replaces the phrases one by one
  // as they are next shown.
  if (!hasSprites || entry->language != Language::Get()) {
    const int color = Balloons::IsRedFukidashi(id) ? Balloon::COLOR_RED : Balloon::COLOR_BLUE;
    entry = {Balloon(std::string(Balloons::GetFukidashiText(id)), color), Language::Get()};
  }
  return entry->balloon;
}

// The frames of the balloon in three parts
constexpr int BALLOON_LEFT_END = 0, BALLOON_RIGHT_END = 1, BALLOON_COLUMN = 2, BALLOON_TAIL = 3;

/// Its content reaches 6 pixels into each end.
int BalloonMiddleFor(int contentWidth) { return std::max(contentWidth - 12, 1); }

constexpr int SMALL_BALLOON_END = 4;  // width of each end

/// From x to the right; its tail is 11 wide.
void DrawSmallBalloon(Graphics& g, int x, int y, int innerWidth, int tailX, int flipmode) {
  constexpr int height = 21, tile = 24;
  const Ref<Image>& parts = CommonSet()->img[RESCOM_IMG_DISMISSAL_FUKIDASHI];
  // The body covers 21 rows from y - 29, and the 14 rows of the tail start at y - 14, so the tail
  // overlaps the body's lowest 6 rows and ends at y.
  const int top = y - 29, inner = x + SMALL_BALLOON_END;
  g.DrawImage(parts, x, top, 0, 0, SMALL_BALLOON_END, height);
  // The last tile is cut to what is left: a width of 60 is drawn as 24, 24 and 12. A width of 0 or
  // less draws no middle at all.
  for (int done = 0; done < innerWidth; done += tile) {
    g.DrawImage(parts, inner + done, top, 12, 0, std::min(innerWidth - done, tile), height);
  }
  g.DrawImage(parts, inner + innerWidth, top, 44, 0, SMALL_BALLOON_END, height);
  // Set only after the body, so that just the tail is mirrored.
  const FlipGuard flip(g, flipmode);
  g.DrawImage(parts, tailX, y - 14, 49, 7, 11, 14);
}

/// Returns the x of its middle.
int PlaceSmallBalloon(Graphics& g, int x, int y, int innerWidth, int anchor, int flipmode, int tailOffset,
                      int maxWidth) {
  int total = innerWidth + 2 * SMALL_BALLOON_END;
  // The limit counts both ends: with a limit of 80 an inner width of 100 shrinks to 72. Only the
  // balloon narrows; the callers still draw their whole text.
  if (maxWidth != -1) total = std::min(total, maxWidth);
  // Without the centre anchor x is the left edge. With it, a total of 48 at x 100 starts at 76 and
  // has its middle at 100 again.
  if (anchor & Graphics::ANCHOR_CENTER) x -= total / 2;
  const int middle = x + total / 2;
  // The tail is 11 wide, so starting 5 to the left centres it on the middle plus the offset.
  DrawSmallBalloon(g, x, y, total - 2 * SMALL_BALLOON_END, middle + tailOffset - 5, flipmode);
  return middle;
}

}  // namespace

// An id outside 0 to MAX throws std::out_of_range; a negative one does too, as the cast makes it
// huge.
std::string_view Balloons::GetFukidashiText(int id) { return FUKIDASHI_TEXT.at(static_cast<std::size_t>(id)); }

bool Balloons::IsRedFukidashi(int id) { return Extensions::IsAny(id, FUKIDASHI_RED_TEXT); }

void Balloons::DrawFukidashi(Graphics& g, int id, int x, int y) { PhraseBalloon(id).Draw(g, x, y); }

// The text is centred on the body, whose lower edge lies 2 above y; hence half the column's height
// and 2 more.
void Balloons::DrawFukidashiStr(Graphics& g, std::string_view str, int x, int y) {
  DrawFukidashiBase(g, x, y, BalloonMiddleFor(g.StringWidth(str)));
  const int height = CommonSprite(RESCOM_SEB_FUKIDASHI_BASE00, BALLOON_COLUMN).H;
  g.DrawString(str, x, y - height / 2 - 2, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
}

// `w` is the width of the stretched middle alone; both ends come on top of it, and the whole is
// centred on x. With ends of 8 and a middle of 28 it starts 22 to the left of x.
void Balloons::DrawFukidashiBase(Graphics& g, int x, int y, int w) {
  constexpr int sheet = RESCOM_SEB_FUKIDASHI_BASE00;
  ResourceManager& res = *CommonSet();
  const int leftW = CommonSprite(sheet, BALLOON_LEFT_END).W, rightW = CommonSprite(sheet, BALLOON_RIGHT_END).W;
  const Sprite column = CommonSprite(sheet, BALLOON_COLUMN), tail = CommonSprite(sheet, BALLOON_TAIL);
  const int left = x - (leftW + rightW + w) / 2, top = y - column.H - 2;
  res.DrawSeb(g, left, top, sheet, BALLOON_LEFT_END);
  // A source one pixel wide is stretched to `w`, so the middle fits any width without a seam.
  g.DrawScaledImage(res.img[column.TexId], left + leftW, top, w, column.H, column.U, column.V, 1, column.H);
  res.DrawSeb(g, left + leftW + w, top, sheet, BALLOON_RIGHT_END);
  // Drawn last, over the body, to bridge the 2 rows between the body and y.
  res.DrawSeb(g, x - tail.W / 2, y - tail.H, sheet, BALLOON_TAIL);
}

void Balloons::DrawOldFukidashi(Graphics& g, int id, int x, int y) {
  DrawFukidashiBase(g, x, y, BalloonMiddleFor(CommonSprite(RESCOM_SEB_FUKIDASHI, id).W));
  CommonSet()->DrawSebAnchor(g, x, y - 16, RESCOM_SEB_FUKIDASHI, id, Graphics::ANCHOR_CENTER);
}

void Balloons::DrawFukidashi2(Graphics& g, int x, int y, int addWidth, int anchor, int flipmode, int fukiOffsetX) {
  // There is no text to measure here, so `addWidth` is the entire inner width.
  PlaceSmallBalloon(g, x, y, addWidth, anchor, flipmode, fukiOffsetX, -1);
}

void Balloons::DrawFukidashi2(Graphics& g, std::string_view str, int x, int y, int addWidth, int anchor, int flipmode,
                              int fukiOffsetX, int maxWidth) {
  DrawFukidashi2(g, str, x, y, addWidth, anchor, flipmode, fukiOffsetX, maxWidth, Palette::DEF_COLOR_BLACK);
}

void Balloons::DrawFukidashi2(Graphics& g, std::string_view str, int x, int y, int addWidth, int anchor, int flipmode,
                              int fukiOffsetX, int maxWidth, int color) {
  // Here `addWidth` is room beyond the text. The text goes to the returned middle rather than to
  // x, which may be the left edge.
  const int middle = PlaceSmallBalloon(g, x, y, g.StringWidth(str) + addWidth, anchor, flipmode, fukiOffsetX, maxWidth);
  g.SetColor(color);
  g.DrawString(str, middle, y - 25, Graphics::ANCHOR_CENTER);
}

void Balloons::DrawFukidashiBold2(Graphics& g, std::string_view str, int x, int y, int addWidth, int anchor,
                                  int flipmode, int fukiOffsetX, int maxWidth, int color, int borderColor) {
  const int middle = PlaceSmallBalloon(g, x, y, g.StringWidth(str) + addWidth, anchor, flipmode, fukiOffsetX, maxWidth);
  g.SetColor(color);
  g.DrawStringBold(str, middle, y - 25, borderColor, anchor);
}

void Balloons::DrawPopupFukidashi(Graphics& g, int x, int y, int width) {
  // The tail starts 16 from the left edge whatever the width. The balloon is 8 wider than `width`,
  // because of its two ends.
  DrawSmallBalloon(g, x, y, width, x + 16, Graphics::FLIP_NONE);
}
