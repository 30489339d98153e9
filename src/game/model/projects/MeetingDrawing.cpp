/*
 * Paints the meeting from the state that the update steps leave behind; step_ decides which parts
 * appear. The wall and the room's back are rendered once into an image, and each frame lays the
 * moving parts over it. The scene uses coordinates 240 wide with a shifted origin, while the foot,
 * the fades and the touch areas belong to the whole view and use its corner. The lists of images,
 * cards and won ideas share one index, so they have to stay in step.
 */
#include <algorithm>

#include "base/Numbers.h"
#include "base/Text.h"
#include "framework/graphics/Graphics.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/graphics/offscreen/Offscreen.h"
#include "framework/resources/ResourceManager.h"
#include "framework/resources/sprites/Seb.h"
#include "framework/runtime/math/FastMath.h"
#include "framework/runtime/math/Graph.h"
#include "game/data/tables/Balance.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/model/company/Player.h"
#include "game/model/people/Avatar.h"
#include "game/model/people/FriendCompany.h"
#include "game/model/people/FriendGameData.h"
#include "game/model/projects/Meeting.h"
#include "game/model/staff/Staff.h"
#include "game/screens/AppData.h"
#include "game/screens/surfaces/GameView.h"
#include "game/screens/toolkit/CommonSet.h"
#include "game/screens/toolkit/Lib.h"
#include "game/subforms/widgets/Buttons.h"
#include "resources/ResCom.h"
#include "resources/ResMeeting.h"

namespace {

/// By the chair's talent.
constexpr std::array<std::string_view, Avatar::TYPE_END> AVATAR_FUKIDASHI_TEXTS{
    "人材の発見もあるかも",   "ﾚｱｱｲﾃﾑの発見もあるかも",  "ｱｲﾃﾞｱの追加発見もあるかも",
    "助っ人の発見もあるかも", "ｽｷﾙｱｲﾃﾑの発見もあるかも", "進化ｱｲﾃﾑの発見もあるかも"};

constexpr int MEETING_CENTERED = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;
// The window through which the room is seen
constexpr int MEETING_ROOM_X = 8, MEETING_ROOM_Y = 74, MEETING_ROOM_W = 224, MEETING_ROOM_H = 95;
// Top of a card, middle of the glow behind it, and the line beneath it for the stars or the
// know-how.
constexpr int MEETING_CARD_Y = 93, MEETING_CARD_MIDDLE = 117, MEETING_CARD_FOOT = 144;
constexpr int MEETING_BUTTON_Y = 179, MEETING_BUTTON_W = 80;

ResourceManager& MeetingSet() { return *AppData::GetInstance()->resMeeting_; }

/// A frame at a scale in percent, with its middle on x, y.
void DrawMeetingSprite(Graphics& g, int x, int y, int sebId, int frame, int scaleW, int scaleH) {
  // Half the scaled size is taken off to centre the frame: 20 wide at 150 percent is 30 wide and
  // starts 15 left of x. The sprite's own X and Y are taken off as well, so that its offset
  // doesn't move the middle.
  const Ref<Seb>& seb = MeetingSet().seb[sebId];
  const Sprite sprite = seb->GetSprite(frame, 0);
  const int w = sprite.W * scaleW / 100, h = sprite.H * scaleH / 100;
  AppData::DrawSebScale(g, x - w / 2 - sprite.X, y - h / 2 - sprite.Y, seb, frame, w, h);
}

void DrawMeetingCount(Graphics& g, int count, int seb, int x, int y, int anchor) {
  AppData::DrawNumImage(g, AppData::LT("×<0>", count), seb, x, y, anchor);
}

/// The part of `text` that `characters` reach to; takes its length off them.
std::string TakeTyped(const std::string& text, int& characters) {
  // Counted in UTF-32, because cutting UTF-8 by bytes could split a Japanese character. With 4
  // characters typed and texts of 3 and 5, the first shows whole and leaves 1, the second shows
  // one character and leaves -4, and a third then stays empty.
  const std::u32string whole = ToUtf32(text);
  const std::u32string typed = whole.substr(0, std::max(characters, 0));
  characters -= static_cast<int>(whole.size());
  return ToUtf8(typed);
}

}  // namespace

// Paints from back to front. The background comes before the origin moves, because it covers the
// whole view.
void Meeting::Draw(Graphics& g) {
  DrawBackground(g);
  AdjustOrigin(g);
  IsRevealing() ? DrawRevealTexts(g) : DrawTitle(g);
  DrawChair(g);
  // The board goes while the view is white: the fade in that follows no longer draws it.
  if (step_ <= STEP_WHITE_OUT) DrawWhiteBoard(g, CENTER_X, 65);
  DrawBalloons(g);
  DrawRoom(g);
  // Drawn after DrawRoom has dropped its clip, as the banners rise above the room's window.
  if (IsRevealing() && isDrawNewMarkAndStars_) DrawCardBanners(g);
  // Before the first card exists there is no current idea whose points could be shown.
  if (step_ >= STEP_GET_IDEA && !cards_.empty()) {
    DrawIdeaPoint(g, ideaPoints_[currentIdeaIndex_], GetEggType(), 100, 158);
  }
  DrawButtons(g);

  // From here to the end positions count from the view's corner. The guard puts the scene's origin
  // back when Draw returns, which the caller relies on for the effects.
  const AbsoluteOriginGuard view(g, 0, 0);
  DrawFoot(g);
  DrawFade(g);
  AddViewTouch();
}

// Shared by the prepared background and the live drawing. Both must shift alike, or staff and
// cards would no longer fit the room behind them.
void Meeting::AdjustOrigin(Graphics& g) {
  AppData::SetOffsetPosCenter(g, SCENE_W, 172);
  Lib::AddOriginY(g, -21);
}

bool Meeting::IsRevealing() const {
  // Listed one by one because the numbers aren't in order of play: a range from STEP_GET_IDEA to
  // STEP_SEND_RESULT would take in STEP_FADE_OUT as well.
  return step_ == STEP_GET_IDEA || step_ == STEP_SEND_RESULT || step_ == STEP_WHITE_OUT2;
}

// The background

void Meeting::CreateOffScreen() {
  // Prepares the part that stays the same during a meeting: wall, veil, title plate and room. It
  // depends on type_ and on the view's size, so a change of either needs a new image.
  const int w = GameView::GetInstance()->GetGameWidth(), h = GameView::GetInstance()->GetGameHeight();
  DisposeOffScreen();
  imgOffScreen_ = Image::CreateImage(w, h, Image::Format::RGB24);
  Offscreen::Render(imgOffScreen_, [&](Graphics& g, Offscreen&) {
    const Ref<Image>& wall =
        type_ == TYPE_SPECIAL ? CommonSet()->img[RESCOM_IMG_ITEM_THROW_BACK] : MeetingSet().img[RESMEETING_IMG_WALL];
    Lib::DrawRepeatImageW(g, wall, 0, 0, w);
    const Ref<Image>& veil = CommonSet()->img[RESCOM_IMG_ROOM_VEIL];
    // The wall is repeated across the view, but the veil is a single image stretched over all of
    // it.
    g.DrawScaledImage(veil, 0, 0, w, h, 0, 0, veil->GetDesignWidth(), veil->GetDesignHeight());

    AdjustOrigin(g);
    MeetingSet().DrawSebAnchor(g, CENTER_X, TITLE_Y, RESMEETING_SEB_TITLE_PLATE, type_, Graphics::ANCHOR_CENTER);
    MeetingSet().DrawSeb(g, 0, ROOM_BACK_Y, RESMEETING_SEB_BACK, type_);
    return true;
  });
}

void Meeting::DisposeOffScreen() { imgOffScreen_ = Lib::Dispose(imgOffScreen_); }

void Meeting::DrawBackground(Graphics& g) {
  const GameView& view = *GameView::GetInstance();
  // Renders again when the image has been disposed of or the view has changed its size since.
  const bool fits = imgOffScreen_ && imgOffScreen_->GetDesignWidth() == view.GetGameWidth() &&
                    imgOffScreen_->GetDesignHeight() == view.GetGameHeight();
  if (!fits) CreateOffScreen();
  g.DrawImage(imgOffScreen_, 0, 0);
}

// The heading

void Meeting::DrawTitle(Graphics& g) const {
  const bool isSpecial = type_ == TYPE_SPECIAL;
  g.SetColor(AppData::DEF_COLOR_WHITE);
  g.DrawStringBold(AppData::LT(isSpecial ? "本格会議" : "ミーティング"), CENTER_X, 43,
                   isSpecial ? AppData::Rgb(179, 74, 29) : AppData::DEF_COLOR_BLACK, MEETING_CENTERED);
}

/// The name lies in the room that the other two texts leave.
void Meeting::DrawRevealTexts(Graphics& g) const {
  constexpr int LEFT = 28, RIGHT = 217, Y = 38, GAP = 2;
  // Measured on the whole texts, not on the typed part, so the name doesn't wander while the
  // letters appear. With 40 and 30 for the outer texts, the name gets the room from 70 to 185.
  const int nameX = LEFT + g.StringWidth(textAry_[0]) + GAP, nameEnd = RIGHT - g.StringWidth(textAry_[2]) - GAP;
  int characters = typedLength_;
  // These three calls must keep their order: each uses up its share of characters and leaves the
  // rest to the next.
  const std::string kind = TakeTyped(textAry_[0], characters);
  const std::string name = TakeTyped(textAry_[1], characters);
  const std::string result = TakeTyped(textAry_[2], characters);

  g.SetColor(AppData::DEF_COLOR_WHITE);
  g.DrawStringBold(kind, LEFT, Y, AppData::DEF_COLOR_BLACK, Graphics::ANCHOR_LEFT);
  g.DrawStringBold(result, RIGHT, Y, AppData::DEF_COLOR_BLACK, Graphics::ANCHOR_RIGHT);
  g.SetColor(255, 241, 193);
  g.DrawTextBold(name, nameX, Y, nameEnd - nameX, AppData::Rgb(217, 135, 0), Graphics::ANCHOR_CENTER);
}

// The room

void Meeting::DrawChair(Graphics& g) const {
  GetAvatar()->Draw(g, CENTER_X, 169);
  // With a friend in the chair, the company's own president stands further back on the left.
  if (friendCompany_) AppData::GetInstance()->player_->avatar_->Draw(g, CENTER_X - 46, 127);
}

/// Counts the eggs that have arrived.
void Meeting::DrawWhiteBoard(Graphics& g, int x, int y) const {
  // A skipped battle starts from the first meeting's full sum. Otherwise the eggs bring the
  // points: with 5 and 7 landed and a 6 still flying, the board shows 12.
  int points = isSkipBattle_ && !ideaPoints_.empty() ? ideaPoints_[0] : 0;
  for (const Idea& egg : ideaList_) points += egg.state_ == Idea::STATE_END ? egg.point_ : 0;
  MeetingSet().DrawSebAnchor(g, x, y, RESMEETING_SEB_WHITE_BOARD, type_, Graphics::ANCHOR_CENTER);
  DrawIdeaPoint(g, points, GetEggType(), x - 20, y + 18);
}

void Meeting::DrawIdeaPoint(Graphics& g, int ideaPoint, int eggType, int x, int y) const {
  const int eggFrame = eggType == EGG_TYPE_GOLDEN ? 7 : 6;
  const Sprite egg = MeetingSet().seb[RESMEETING_SEB_IDEA_EGG]->GetSprite(eggFrame, 0);
  const bool pulses = ideaPointEggScaleFrame_ >= 0;
  // A pulse starts at double size and shrinks to normal within ten frames; -1 means no pulse.
  const int scale = pulses ? Graph::Easing(200, 100, EGG_PULSE_FRAMES, ideaPointEggScaleFrame_, 80) : 100;
  MeetingSet().DrawSeb(g, x, y, RESMEETING_SEB_IDEA_POINT_BOARD, 1);
  // Placed by its middle, so that a pulsing egg grows evenly around its usual place.
  DrawMeetingSprite(g, x + 9 + egg.W / 2, y - 1 + egg.H / 2, RESMEETING_SEB_IDEA_EGG, eggFrame, scale, scale);
  AppData::DrawNumImage(g, ideaPoint, RESCOM_SEB_NUM_BLUE, x + 28, y + 5, Graphics::ANCHOR_CENTER);
}

void Meeting::DrawBalloons(Graphics& g) const {
  constexpr int FULL_SIZE = 5, CLOUD_LAYER = 2;
  if (type_ == TYPE_SPECIAL && step_ == STEP_START) {
    AppData::DrawFukidashi2(g, AppData::LT(AVATAR_FUKIDASHI_TEXTS.at(avatarType_)), CENTER_X, 140 + GetBob(), 0,
                            Graphics::ANCHOR_CENTER, Graphics::FLIP_NONE, 0, -1, AppData::DEF_COLOR_DARK_BROWN);
  }
  // -1 means that there is no balloon yet.
  if (step_ > STEP_BATTLE || ideaBalloonSize_ < 0) return;
  if (ideaBalloonSize_ <= FULL_SIZE) {
    MeetingSet().DrawSeb(g, CENTER_X, 152, RESMEETING_SEB_IDEA_BALLOON, ideaBalloonSize_);
  } else {
    // Sizes 0 to 5 are frames of their own; beyond that the last frame is scaled, 10 percent more
    // per size. Size 6 gives 110 percent, so 49 by 39, centred on the same point as it grows.
    const int scale = ideaBalloonSize_ * 10 + 50, w = 45 * scale / 100, h = 36 * scale / 100;
    AppData::DrawSebScale(g, CENTER_X + 22 - w / 2, 170 - h / 2, MeetingSet().seb[RESMEETING_SEB_IDEA_BALLOON],
                          FULL_SIZE, CLOUD_LAYER, w, h);
  }
}

void Meeting::DrawRoom(Graphics& g) const {
  // Keeps attendants, flying eggs, blind and cards inside the window. Within it the order of
  // drawing is the depth, so the cards come last, in front of the blind.
  const ClipGuard clip(g, MEETING_ROOM_X, MEETING_ROOM_Y, MEETING_ROOM_W, MEETING_ROOM_H);
  for (const Ref<Staff>& attendant : charaList_) attendant->Draw(g, 0, ROOM_BACK_Y);
  for (const Idea& egg : ideaList_) DrawEgg(g, egg);
  if (step_ >= STEP_CLOSE_BLIND) DrawBlind(g);
  if (step_ <= STEP_WHITE_OUT) {
    MeetingSet().DrawSebAnchor(g, SCENE_W - 38, 75, RESMEETING_SEB_REST_CHARAS, Graphics::ANCHOR_RIGHT);
    AppData::DrawNumImage(g, AppData::LT("<0>人", remainingCharasNum_), RESCOM_SEB_NUM_BLUE, SCENE_W - 11, 76,
                          Graphics::ANCHOR_RIGHT);
  }
  if (!IsRevealing()) return;
  for (int index = 0; index < ideaImages_.Length(); ++index) {
    // Only the card being revealed gets the glow and the figures, and not before
    // isDrawNewMarkAndStars_ is set.
    const bool isMarked = isDrawNewMarkAndStars_ && index == currentIdeaIndex_;
    ideaDataList_[index]->find_ ? DrawKnownCard(g, index, isMarked) : DrawNewCard(g, index, isMarked);
  }
}

// An egg that waits at the chair or has reached the board isn't drawn; its points show in the
// balloon or on the board instead.
void Meeting::DrawEgg(Graphics& g, const Idea& egg) const {
  const Ref<Seb>& seb = MeetingSet().seb[RESMEETING_SEB_IDEA_EGG];
  const int y = egg.y_ + ROOM_BACK_Y;
  if (egg.state_ == Idea::STATE_CHARGE) {
    const int fullHeight = seb->GetSprite(0, 0).H;
    const int height = fullHeight * Graph::Easing(0, 100, EGG_CHARGE_FRAMES, egg.frame_, 100) / 100;
    // The egg grows out of the ground: what is missing in height is added to y, so the lower edge
    // stays put. With 10 of 20 pixels grown, it starts 10 lower.
    if (height > 0) AppData::DrawSebScale(g, egg.x_, y + fullHeight - height, seb, 0, -1, height);
  } else if (egg.state_ == Idea::STATE_FLY_TO_AVATAR) {
    // Ten degrees a frame, so one wobble takes 36 frames. Sine and cosine make the egg tall when
    // it isn't wide: 100 by 130 percent at 0 degrees, 130 by 100 at 90.
    const int wobble = frame_ % 36 * 10;
    DrawMeetingSprite(g, egg.x_, y, RESMEETING_SEB_IDEA_EGG, 0, 100 + ToInt(30 * FastMath::Sin(wobble)),
                      100 + ToInt(30 * FastMath::Cos(wobble)));
  } else if (egg.state_ == Idea::STATE_FLY_TO_WHITE_BOARD) {
    MeetingSet().DrawSeb(g, egg.x_, y, RESMEETING_SEB_IDEA_EGG, 0);
  }
}

void Meeting::DrawBlind(Graphics& g) const {
  constexpr int SLAT_PITCH = 4;
  const int frames = MeetingSet().seb[RESMEETING_SEB_BLIND]->GetMaxFrame();
  Lib::FillRectAlpha(g, MEETING_ROOM_X, MEETING_ROOM_Y, MEETING_ROOM_W, MEETING_ROOM_H + 1, Lib::BLACK,
                     Graph::Easing(0, 128, frames, blindFrame_, 80));
  // 24 slats, at 74, 78 and so on to 166. They share blindFrame_ and so turn together, while the
  // room behind darkens over the same number of frames.
  for (int y = MEETING_ROOM_Y; y < MEETING_ROOM_Y + MEETING_ROOM_H; y += SLAT_PITCH) {
    MeetingSet().DrawSeb(g, MEETING_ROOM_X, y, RESMEETING_SEB_BLIND, blindFrame_);
  }
}

// The cards

/// It turns about its upright axis: narrower and darker the more it is seen from the side.
void Meeting::DrawNewCard(Graphics& g, int index, bool isMarked) const {
  const Ref<Image>& image = ideaImages_[index];
  const int fullWidth = image->GetDesignWidth(), height = image->GetDesignHeight();
  // Full width at 90 degrees and about half at 30. The lower limit of 2 leaves a thin edge when
  // the card is seen exactly from the side.
  const int width = std::max(std::abs(ToInt(FastMath::Sin(cardAngle_) * fullWidth)), 2);
  const int middle = cards_[index].x_ + fullWidth / 2, left = middle - width / 2;
  // Runs from about 0.5 at the edge to 1 when the card faces the viewer. At half width it is 0.75,
  // its square about 0.56, and the black laid over the card has an alpha of 56.
  const float light = static_cast<float>(width) / static_cast<float>(fullWidth) * 0.5f + 0.5f;

  // Drawn before the card, so that it lies behind it, and narrowed along with it; a width of 32
  // counts as 100 percent.
  if (isMarked) DrawMeetingSprite(g, CENTER_X, MEETING_CARD_MIDDLE, RESMEETING_SEB_CARD_GLOW, 0, width * 100 / 32, 100);
  g.DrawScaledImage(image, left, MEETING_CARD_Y, width, height, 0, 0, fullWidth, height);
  Lib::FillRectAlpha(g, left, MEETING_CARD_Y, width, height, Lib::BLACK, std::max(0, 128 - ToInt(light * light * 128)));
  {
    // The block ends the clip and the additive blending before the stars and the count are drawn.
    const ClipGuard clip(g, left, MEETING_CARD_Y, width, height);
    const RenderModeGuard blend(g, Graphics::OP_ADD, 160, 95);
    // The shine moves from two card heights below 109 to two above it during half a turn. Without
    // the remainder it would run back down during the other half.
    CommonSet()->DrawSeb(g, middle, ToInt(FastMath::Cos(cardAngle_ % 180) * 2 * height) + 109, RESCOM_SEB_CARD_SHINE);
  }
  if (!isMarked) return;

  const IdeaData& idea = *ideaDataList_[index];
  AppData::DrawStar(g, CENTER_X, MEETING_CARD_FOOT, idea.GetRank(), -1, Graphics::ANCHOR_CENTER);
  // An idea without a limit has no number of uses to show.
  if (idea.IsInfinity()) return;
  DrawMeetingCount(g, Balance::MEETING_IDEA_GET_NUM, RESCOM_SEB_NUM4, 139, 112, Graphics::ANCHOR_LEFT);
}

void Meeting::DrawKnownCard(Graphics& g, int index, bool isMarked) const {
  const int x = cards_[index].x_;
  if (isMarked) DrawMeetingSprite(g, CENTER_X, MEETING_CARD_MIDDLE, RESMEETING_SEB_CARD_GLOW, 0, 100, 100);
  g.DrawImage(ideaImages_[index], x, MEETING_CARD_Y);
  if (!isMarked) return;

  const IdeaData& idea = *ideaDataList_[index];
  // The width of the number places its neighbours: at 20 wide, the added know-how starts at 135
  // and the label ends at 105.
  const int width = AppData::DrawNumImage(g, idea.knowHow_, RESCOM_SEB_NUM_BLUE, CENTER_X, MEETING_CARD_FOOT,
                                          Graphics::ANCHOR_CENTER);
  AppData::DrawNumImage(g, "+" + std::to_string(knowHowAddDisplay_), RESCOM_SEB_NUM_YELLOW_2, 125 + width / 2,
                        MEETING_CARD_FOOT, Graphics::ANCHOR_LEFT);
  CommonSet()->DrawSebAnchor(g, 115 - width / 2, 142, RESCOM_SEB_KNOW_HOW_STR, 0, Graphics::ANCHOR_RIGHT);
  // The infinity sign takes the place of the stock, and the numbers gained are left out too.
  if (idea.IsInfinity()) {
    CommonSet()->DrawSebAnchor(g, x + 34, 91, RESCOM_SEB_INFINITY, Graphics::ANCHOR_RIGHT);
    return;
  }
  DrawMeetingCount(g, Balance::MEETING_IDEA_GET_NUM, RESCOM_SEB_NUM4, 139, 112, Graphics::ANCHOR_LEFT);
  AppData::DrawNumImage(g, "+" + std::to_string(Balance::MEETING_IDEA_GET_NUM), RESCOM_SEB_NUM_YELLOW_2, 158, 112,
                        Graphics::ANCHOR_LEFT);
  DrawMeetingCount(g, idea.num_, RESCOM_SEB_NUM_MINI, x + 34, 91, Graphics::ANCHOR_RIGHT);
}

/// What reaches beyond the room. The rank's banner shoots up, is squashed and settles.
void Meeting::DrawCardBanners(Graphics& g) const {
  if (isNewFindIdea_) CommonSet()->DrawSebAnchor(g, CENTER_X, 12, RESCOM_SEB_NEW_FIND, Graphics::ANCHOR_CENTER);
  const int rank = CurrentIdea()->GetRank();
  if (rank <= PLAIN_RANK_MAX) return;

  // Up to frame 6 the banner shoots up to 50. From 7 to 10 it is pressed to 130 by 35, and from 11
  // it eases to 120 by 40, which it reaches at 13.
  int w = 120, h = Graph::Easing(0, 50, 6, starFrame_, -100);
  if (starFrame_ >= 11) {
    w = Graph::Easing(130, 120, 3, starFrame_ - 10, -100);
    h = Graph::Easing(35, 40, 3, starFrame_ - 10, 80);
  } else if (starFrame_ >= 7) {
    w = Graph::Easing(120, 130, 4, starFrame_ - 6, 80);
    h = Graph::Easing(50, 35, 4, starFrame_ - 6, -100);
  }
  const Ref<Seb>& banner = CommonSet()->seb[RESCOM_SEB_IDEA_RANK_BANNER];
  // The lower edge stays at 107 whatever the height. Rank 3 is the first with a banner and takes
  // frame 0.
  if (h > 0) AppData::DrawSebScale(g, CENTER_X - w / 2, 107 - h, banner, rank - PLAIN_RANK_MAX - 1, w, h);
}

// Buttons, the foot of the view, and touch

void Meeting::DrawButtons(Graphics& g) const {
  if (step_ == STEP_GET_IDEA && isGetIdeaComplete_) {
    DrawMeetingButton(g, AppData::LT("ゲット!"), CENTER_X, MEETING_BUTTON_Y, MEETING_BUTTON_W, 0, true);
  } else if (!isSkipBattle_ && step_ == STEP_START) {
    DrawStartButtons(g);
  } else if (!isSkipBattle_ && step_ <= STEP_IDEA_EXPLOSION) {
    // No area of its own: it is held like the rest of the view.
    DrawMeetingButton(g, AppData::LT("スキップ"), CENTER_X, MEETING_BUTTON_Y, MEETING_BUTTON_W, 0, true, true, false);
  }
}

void Meeting::DrawStartButtons(Graphics& g) const {
  // A single button stands in the middle; two stand at 65 and 175, equally far from it.
  const bool isSpecial = type_ == TYPE_SPECIAL, isAlone = CountChoices() == 1;
  const int startX = isAlone ? CENTER_X : 65;
  {
    // The guard limits the dimming to this button. It can still be pressed: StartSpecial then
    // explains why the meeting can't begin.
    const RenderModeGuard mode(g);
    if (isSpecial && IsRecruitBlocked()) Lib::SetHalfDarkAlpha(g);
    DrawMeetingButton(g, AppData::LT("スタート"), startX, MEETING_BUTTON_Y, MEETING_BUTTON_W, 0, select_ == 0);
  }
  if (!isAlone) {
    const std::string caption = isSpecial ? AppData::LT("担当変更") : AppData::LT("連続<0>回", GetMeetingTimes());
    DrawMeetingButton(g, caption, 175, MEETING_BUTTON_Y, MEETING_BUTTON_W, 1, select_ == 1);
  }
  if (!isSpecial) AppData::DrawPickupNumber(g, startX - 53, 171 + GetBob(), AppData::BADGE_MEETING_POINTS);
}

void Meeting::DrawFoot(Graphics& g) const {
  const GameView& view = *GameView::GetInstance();
  const int w = view.GetGameWidth(), h = view.GetGameHeight(), margin = view.GetSideSoftWidth();
  if (step_ == STEP_START && friendCompany_) {
    g.FillRect(0, h - 37, w, 19, AppData::Rgb(217, 136, 129));
    friendCompany_->avatar_->Draw(g, margin + 24, h - 19);
    g.SetColor(AppData::DEF_COLOR_DARK_BROWN);
    const std::string notice = AppData::LT("<0>さん が会議を担当!", friendCompany_->friend_->name_);
    g.DrawText(notice, 38, h - 28, w - 2 * 38, MEETING_CENTERED);
  }
  for (int i = 0; i < ideaImages_.Length(); ++i) {
    // Each card has its place in the tray, 22 apart. One that hasn't begun its slide is at w, just
    // outside the view on the right.
    g.DrawImage(ideaImages_[i], Graph::Easing(w, margin + 5 + 22 * i, TRAY_FRAMES, cards_[i].frame_, 80), h - 50);
  }
  Lib::DrawRepeatImageW(g, CommonSet()->img[RESCOM_IMG_MEETING_BAR], 0, h - 17, w);
  CommonSet()->DrawSebAnchor(g, w - margin - 60, h - 14, RESCOM_SEB_IDEA_NUM_STR, Graphics::ANCHOR_RIGHT);
  AppData::DrawNumImage(g, AppData::GetInstance()->ideaList_.Length(), RESCOM_SEB_NUM_BLUE, w - margin - 4, h - 12,
                        Graphics::ANCHOR_RIGHT);
}

void Meeting::DrawFade(Graphics& g) const {
  // The fades share fadeFrame_, so it has to be back at 0 when one of these steps begins.
  const auto fade = [&](int color, int from, int to, int frames) {
    Lib::FillView(g, color, Graph::Easing(from, to, frames, fadeFrame_, -100));
  };
  const bool endsInOffice = avatarType_ == Avatar::TYPE_FIND_IDEA;  // no bonus screen follows
  if (step_ == STEP_WHITE_OUT) fade(Lib::WHITE, 0, 255, WHITE_FADE_FRAMES);
  if (step_ == STEP_WHITE_IN) fade(Lib::WHITE, 255, 0, WHITE_FADE_FRAMES);
  if (step_ == STEP_WHITE_OUT2) fade(endsInOffice ? Lib::BLACK : Lib::WHITE, 0, 255, WHITE_FADE_FRAMES);
  if (step_ == STEP_FADE_OUT) fade(Lib::BLACK, 0, 255, BLACK_FADE_FRAMES);
}

void Meeting::AddViewTouch() const {
  // At the start the buttons take the touches themselves; a view that answers everywhere would
  // start the meeting by accident.
  if (step_ == STEP_START) return;
  // While the scene plays, a touch anywhere counts as the select key, which hurries the meeting.
  // The remaining steps send the dialog command instead.
  if (step_ <= STEP_CLOSE_BLIND || step_ == STEP_WHITE_OUT2) {
    GameView::AddTouch(GameView::ID_KEYPRESS, GameView::KEYID_SELECT);
  } else {
    GameView::AddTouch(GameView::ID_DLGCMD);
  }
}
