/*
 * Runs a small state machine for each review entry on show. Update and Draw wrap an entry in a
 * short-lived BuyerPanel, which holds only references, so step, frame and position live in the
 * entry between ticks. A panel slides in, plays, speaks and brings fans; Judge then books the
 * grade and branches to a friend, a purchase or straight out. Drawing reads the same step and
 * frame and changes no entry, so the frame limits in AdvanceStep and in the Draw methods have to
 * be kept in tune.
 */
#include "game/play/office/BuyerPanels.h"

#include <algorithm>
#include <array>

#include "framework/graphics/GraphicsGuards.h"
#include "framework/resources/ResourceManager.h"
#include "framework/resources/sprites/Seb.h"
#include "framework/runtime/math/Graph.h"
#include "game/model/company/Player.h"
#include "game/model/projects/Proposal.h"
#include "game/model/staff/Staff.h"
#include "game/screens/AppData.h"
#include "game/screens/MyFormBase.h"
#include "resources/ResCom.h"
#include "resources/ResGame.h"
#include "resources/ResHuman.h"

namespace {

struct Reaction {
  std::array<std::string_view, 6> words;
  int color;
};
/// By grade, from 1.
constexpr std::array<Reaction, 5> REACTIONS{{
    {{"いまいち…", "うーん…", "ワカラン…", "ひどい…", "削除…っと", "だめだ…"}, AppData::Rgb(165, 169, 192)},
    {{"悪くない", "つまらん…", "どうかな…", "よくある…", "がんばれ…", "……。"}, AppData::Rgb(137, 142, 172)},
    {{"ふつうだね", "いいね!", "良くできてる", "惜しい", "もうちょい", "良いよ"}, AppData::Rgb(137, 142, 172)},
    {{"おすすめ", "スゲー!", "好きかも", "えへへ", "よかった", "すごいよ"}, AppData::Rgb(125, 155, 231)},
    {{"サイコー!!", "スバラシイ!!", "一番好き!!", "傑作だ!!", "世界一!!", "大好き!!"}, AppData::Rgb(241, 143, 215)},
}};
// Indexed by the grade itself, unlike REACTIONS, whose row is grade - 1. Grade 2 brings no fans
// and grade 1 costs ten before the policy's ratio.
constexpr std::array PLUS_FANS_NUM_BY_REVIEW{0, -10, 0, 5, 10, 20};
/// Percent, by the title's development policy.
constexpr std::array PLUS_FANS_NUM_RATIO{200, 20, 10};

constexpr int GRADE_OF_FRIENDS = 4, FRIEND_CHANCE = 30, GRADE_OF_PURCHASES = 3, MONEY_BY_COPY = 10;
constexpr int PANEL_HIDDEN_X = -73;

class BuyerPanel {
 public:
  BuyerPanel(UserReview& entry, Proposal& title) : entry_(entry), title_(title) {}

  bool IsGone() const { return entry_.step == GONE; }
  void Update();
  void Draw(Graphics& g) const;

 private:
  enum Step { SLIDE_IN, PLAY, SPEAK, BRING_FANS, MAKE_FRIEND, PURCHASE, SLIDE_OUT, GONE };

  void GoTo(Step step) { entry_.step = step, entry_.frame = 0; }
  void Animate(UserReview::Figure& figure) const;
  void AdvanceStep();
  void Judge();
  void Purchase(int frame);

  int FanValue() const { return PLUS_FANS_NUM_BY_REVIEW.at(entry_.grade); }
  // Integer division drops fractions toward zero: grade 5 under policy 1 gives 20 * 20 / 100 = 4,
  // but grade 3 under policy 2 gives 5 * 10 / 100 = 0.
  int FanGain() const { return FanValue() * PLUS_FANS_NUM_RATIO.at(title_.developPolicy_) / 100; }
  Fan& Group() const { return world_.player_->fans_[entry_.gender + 2 * entry_.age]; }

  /// How far something has made way for the friend.
  int Shift(int distance) const;
  void DrawFigures(Graphics& g) const;
  void DrawBalloon(Graphics& g, int x = 17) const;
  void DrawVerdict(Graphics& g) const;
  void DrawWord(Graphics& g) const;
  void DrawFanGain(Graphics& g) const;
  void DrawFriendship(Graphics& g) const;
  void DrawPurchase(Graphics& g) const;

  UserReview& entry_;
  Proposal& title_;
  AppData& world_ = *AppData::GetInstance();
};

void BuyerPanel::Update() {
  AdvanceStep();
  Animate(entry_.buyer);
  Animate(entry_.companion);
}

void BuyerPanel::Animate(UserReview::Figure& figure) const {
  if (++figure.frame >= world_.resHuman_->seb[figure.sprite]->GetMaxFrame()) figure.frame = 0;
}

void BuyerPanel::AdvanceStep() {
  // The easing takes the count before this tick, so a slide starts from its first position, while
  // the limits compare the count after it.
  const int before = entry_.frame, frame = ++entry_.frame;
  switch (entry_.step) {
    case SLIDE_IN:
      entry_.x = Graph::Easing(PANEL_HIDDEN_X, 0, 20, before, 80);
      if (frame < 26) break;
      GoTo(PLAY);
      entry_.buyer = {RESHUMAN_SEB_TYPING_UP};
      break;
    case PLAY:
      world_.resGame_->seb[RESGAME_SEB_PICO]->Frame();
      if (frame < 51) break;
      GoTo(SPEAK);
      entry_.buyer = {RESHUMAN_SEB_WAIT_UP};
      break;
    case SPEAK:
      // This tests the value before the ratio, so a gain that rounds to 0 still gets the shorter
      // speech; only grades whose value is 0 get 90 ticks.
      if (frame > (FanValue() != 0 ? 60 : 90)) GoTo(BRING_FANS);
      break;
    case BRING_FANS:
      // With no gain the first tick already passes, and no balloon is drawn for this step. Judge
      // leaves the step at once, so its effects happen one time per panel.
      if (frame > (FanGain() != 0 ? 30 : 0)) Judge();
      break;
    case MAKE_FRIEND:
      if (frame == 50) {
        entry_.buyer = {RESHUMAN_SEB_TYPING_LEFT};
        entry_.companion = {RESHUMAN_SEB_TYPING_RIGHT};
      }
      if (frame > 120) GoTo(SLIDE_OUT);
      break;
    case PURCHASE:
      Purchase(frame);
      break;
    case SLIDE_OUT:
      entry_.x = Graph::Easing(0, PANEL_HIDDEN_X, 20, before, -100);
      if (frame > 20) GoTo(GONE);
      break;
  }
}

void BuyerPanel::Judge() {
  const int grade = entry_.grade;
  title_.AddReviewPoint(grade, false);
  Group().PlusFansNum(FanGain());

  if (grade >= GRADE_OF_FRIENDS) {
    const int draw = AppData::Random(101);
    if (draw <= FRIEND_CHANCE) {
      entry_.friends = 1;
      entry_.buyer = {RESHUMAN_SEB_WAIT_LEFT};
      Group().AddFriend();
      // Returning here means that a buyer who makes a friend never purchases.
      return GoTo(MAKE_FRIEND);
    }
  }
  const bool spends = title_.IsFree() && grade >= GRADE_OF_PURCHASES && entry_.age >= Fan::AGE_20;
  GoTo(spends && entry_.copies > 0 ? PURCHASE : SLIDE_OUT);
}

void BuyerPanel::Purchase(int frame) {
  // A price of 5 and 3 copies come to 5 * 3 * 10 = 150. The effect is added at frame 35, while
  // money and proceeds are booked at frame 50; the exact comparisons keep each to one tick.
  const int amount = title_.price_ * entry_.copies * MONEY_BY_COPY;
  if (frame == 35) {
    world_.AddEffect(effects::PurchasedMoney{entry_.x + 54, entry_.y + 53, amount}, AppData::FORMID_GAME);
  }
  if (frame == 50) {
    world_.player_->AddMoney(amount);
    title_.AddProceeds(amount);
  }
  if (frame > 70) GoTo(SLIDE_OUT);
}

// Drawing, from the entry's own place

void BuyerPanel::Draw(Graphics& g) const {
  constexpr int hardwareWithoutIcon = 3;
  ResourceManager& pictures = *world_.resGame_;
  const OriginGuard origin(g, entry_.x, entry_.y);
  pictures.DrawSeb(g, 0, 50, RESGAME_SEB_USER_REVIEW_FRAME);
  const int device = entry_.hardware == hardwareWithoutIcon ? 0 : entry_.hardware;
  pictures.DrawSeb(g, Shift(-32) + 10, 55, RESGAME_SEB_USER_HARDWARE, device);
  DrawFigures(g);

  const int step = entry_.step;
  if (step == PLAY) pictures.DrawSeb(g, 1, 49, RESGAME_SEB_PICO);
  if (step == SPEAK && entry_.frame > 10) DrawVerdict(g);
  if (step == BRING_FANS && FanGain() != 0) DrawFanGain(g);
  if (step == MAKE_FRIEND && entry_.frame > 50) DrawFriendship(g);
  if (step == PURCHASE) DrawPurchase(g);

  pictures.DrawSeb(g, 25, 71, RESGAME_SEB_USER_AGE);
  const int unitX = MyFormBase::Ch() ? 55 : MyFormBase::En() ? 65 : 62;
  AppData::DrawNumImage(g, Fan::AGES.at(entry_.age), RESCOM_SEB_NUM_YELLOW_2, unitX, 70, Graphics::ANCHOR_RIGHT);
}

int BuyerPanel::Shift(int distance) const {
  // Other steps before the friendship return 0 and those after it the full distance, so figures
  // and device don't jump back while the panel slides out.
  if (entry_.step == MAKE_FRIEND) return Graph::Easing(0, distance, 10, entry_.frame, 80);
  return entry_.friends ? distance : 0;
}

void BuyerPanel::DrawFigures(Graphics& g) const {
  constexpr int feetY = 77;
  // For age 1 the looks of buyer and friend are 3 and 2 with gender 0, and 2 and 3 with gender 1,
  // so the pair always shares the two looks of one age.
  const int look = entry_.age * 2 - entry_.gender + 1;
  if (entry_.friends) {
    // Frame 10 starts the friend 28 pixels to the left and frame 50 brings him to his place, the
    // frame in which AdvanceStep changes both sprites.
    const int way = entry_.step == MAKE_FRIEND ? Graph::Easing(-28, 0, 40, entry_.frame - 10, 10) : 0;
    const int friendLook = entry_.age * 2 + entry_.gender;
    Staff::DrawStaff(g, way + 16, feetY, entry_.companion.sprite, friendLook, entry_.companion.frame);
  }
  Staff::DrawStaff(g, Shift(15) + 9, feetY, entry_.buyer.sprite, look, entry_.buyer.frame);
}

void BuyerPanel::DrawBalloon(Graphics& g, int x) const {
  world_.resGame_->DrawSeb(g, x, 65, RESGAME_SEB_USER_FUKIDASHI);
}

void BuyerPanel::DrawVerdict(Graphics& g) const {
  DrawBalloon(g);
  if (entry_.frame < 35) return DrawWord(g);
  g.DrawImage(world_.resCom_->img[RESCOM_IMG_ITEM_STAR], 29, 47);
  AppData::DrawNumImage(g, entry_.grade, RESCOM_SEB_NUM_YELLOW_2, 43, 49, Graphics::ANCHOR_LEFT);
}

void BuyerPanel::DrawWord(Graphics& g) const {
  constexpr int cellWidth = 40, cellHeight = 12;
  const int row = entry_.grade - 1, word = entry_.word;
  // Grade 0 has no row of words.
  if (row < 0) return;
  if (MyFormBase::Jp()) {
    const Ref<Image>& words = world_.resGame_->img[RESGAME_IMG_USER_FUKIDASHI_STR];
    // Word 2 of grade 4 is cut from x = 80, y = 36 of the sheet.
    return g.DrawImage(words, 22, 49, cellWidth * word, cellHeight * row, cellWidth, cellHeight);
  }
  const Rect balloon = world_.resGame_->seb[RESGAME_SEB_USER_FUKIDASHI]->GetBRect();
  const Reaction& reaction = REACTIONS.at(row);
  const std::string text = AppData::LT(reaction.words.at(word));
  // The pale copy goes one pixel lower and first, so the coloured text lies on top of its shadow.
  for (const auto& [y, color] : {std::pair(49, AppData::Rgb(213, 215, 226)), std::pair(48, reaction.color)}) {
    g.SetColor(color);
    g.DrawText(text, 17 + balloon.X + 2, y, balloon.Width - 4, Graphics::ANCHOR_CENTER);
  }
}

void BuyerPanel::DrawFanGain(Graphics& g) const {
  constexpr int gainRow = 0, lossRow = 2;
  const int gain = FanGain();
  DrawBalloon(g);
  world_.resGame_->DrawSeb(g, 27, 50, RESGAME_SEB_FAN);
  // A loss brings its own minus sign from to_string, so only a gain needs a sign added.
  AppData::DrawNumImage(g, (gain > 0 ? "+" : "") + std::to_string(gain), RESCOM_SEB_NUM_MINI, 44, 50, 0,
                        Graphics::ANCHOR_LEFT, 1, gain > 0 ? gainRow : lossRow);
}

void BuyerPanel::DrawFriendship(Graphics& g) const {
  DrawBalloon(g, 29);
  world_.resGame_->DrawSeb(g, 27, 48, RESGAME_SEB_FRIEND_STR);
  AppData::DrawNumImage(g, Group().GetFriendsNum(), RESCOM_SEB_NUM_YELLOW_2, MyFormBase::Ch() ? 50 : 65, 48,
                        Graphics::ANCHOR_RIGHT);
}

void BuyerPanel::DrawPurchase(Graphics& g) const {
  DrawBalloon(g);
  world_.resGame_->DrawSeb(g, 17, 49, RESGAME_SEB_BILLING);
  AppData::DrawNumImage(g, "×" + std::to_string(entry_.copies), RESCOM_SEB_NUM4, 54, 49, Graphics::ANCHOR_CENTER);
}

}  // namespace

void BuyerPanels::Update() {
  const AppData& world = *AppData::GetInstance();
  FastVector<UserReview>& entries = world.player_->userReview_;
  if (!world.proposal_) return entries.RemoveAllElements();
  for (int i = 0; i < entries.Size(); ++i) {
    BuyerPanel panel(entries.ElementAt(i), *world.proposal_);
    // A removal moves the next entry into place i, so i steps back or that entry would miss this
    // tick. A finished panel goes in the tick after it reached GONE.
    panel.IsGone() ? entries.RemoveElementAt(i--) : panel.Update();
  }
}

void BuyerPanels::Draw(Graphics& g) {
  const AppData& world = *AppData::GetInstance();
  if (!world.proposal_) return;
  for (UserReview& entry : world.player_->userReview_.Elements()) BuyerPanel(entry, *world.proposal_).Draw(g);
}
