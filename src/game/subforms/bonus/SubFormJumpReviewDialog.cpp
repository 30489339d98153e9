/*
 * Offers two buttons, one leading to the store page for a review and one to stop being asked. An
 * update turns either the select key or a tap into one choice. Choosing the review opens the
 * browser and notes the coin type for later delivery; no coins are paid here. Refusing first asks
 * for confirmation in dialog_, and a later update reads the answer and records the refusal in the
 * system save.
 */
#include "framework/app/IApplication.h"
#include "game/data/tables/Balance.h"
#include "game/data/tables/events/TalkData.h"
#include "game/model/company/Player.h"
#include "game/screens/toolkit/DirectionKeys.h"
#include "game/subforms/Screen.h"
#include "game/subforms/SubForm.h"
#include "game/subforms/bonus/AppLinks.h"
#include "game/subforms/dialogs/FacingAvatar.h"
#include "game/subforms/widgets/Arrows.h"
#include "game/subforms/widgets/Buttons.h"
#include "game/subforms/widgets/Figures.h"
#include "resources/ResCom.h"
#include "resources/ResMeeting.h"

/// Asks for a review of the game and promises coins for it.
class SubFormJumpReviewDialog final : public SubForm {
 public:
  SubFormJumpReviewDialog() : SubForm(TYPE_JUMP_REVIEW) {}

 private:
  // The order is tied to the button texts: button i stands for REVIEW + i, so index 0 is 1 and
  // index 1 is 2. Zero stays free to mean that nothing was tapped.
  enum Choice : int { NO_CHOICE, REVIEW, NEVER_AGAIN };
  static constexpr std::array JUMP_REVIEW_BUTTON_STR{"レビューをする", "表示しない"};
  static constexpr int REVIEW_DECLINED = 2;  // as SYSSAVEI_JUMP_REVIEW
  static constexpr int CENTERED = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;

  void InitMode() override { InitJumpReviewDialog(); }
  void UpdateMode() override { UpdateJumpReviewDialog(); }
  void DrawMode(Graphics& g) override { DrawJumpReviewDialog(g); }

  void InitJumpReviewDialog() {
    text_ = LT("ヴァントレロを<br>遊んでくれてありがとう!<br>よかったら、レビューをしてね");
    text2_ = LT("ここからレビューで<br>コイン <0>枚ゲット!", +Balance::REVIEW_COINS);
  }

  void UpdateJumpReviewDialog() {
    // While the confirmation lies on top, input is left to it. Its answer is read below once this
    // dialog is on top again.
    if (!IsOnTop()) return;
    // The exchange makes sure that an answer is used once. After a refusal to confirm, the update
    // carries on with normal input.
    if (dialog_ && std::exchange(dialog_, nullptr)->GetResult() == AppData::YES) {
      apdat_->sysSave_->ints[AppData::SYSSAVEI_JUMP_REVIEW] = REVIEW_DECLINED;
      Pop();
      return;
    }
    StepSelection(*canvas_, focus_, std::ssize(JUMP_REVIEW_BUTTON_STR), Canvas::KEY_LEFT, Canvas::KEY_RIGHT);
    // A tap arrives in select_ and is cleared at once, so it acts a single time. The select key
    // wins over a tap and uses the focused button: focus_ 1 gives 2, which is NEVER_AGAIN.
    const int tapped = std::exchange(select_, NO_CHOICE);
    const int choice = canvas_->CheckKeyPulse(Canvas::KEY_SELECT) ? REVIEW + focus_ : tapped;
    if (choice == NEVER_AGAIN) {
      Push(LT("レビューのコインが<br>手に入らなくなります"), LT("はい\tいいえ"), AppData::YES);
    } else if (choice == REVIEW) {
      GoToReview();
    } else if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) {
      Pop();
    }
  }

  void GoToReview() {
    // The edition is told by the package name: one that contains _ja asks for the Japanese page,
    // others for the English one.
    const bool isJapaneseEdition = IApplication::GetPackageName().find("_ja") != std::string::npos;
    const std::string page = GetAppPageUrl(isJapaneseEdition ? "lh=ja" : "lh=en");
    // Without an address the dialog stays open and no coin type is noted.
    if (page.empty()) return;
    canvas_->OpenBrowser(page);
    // Just a note of which coins are due; SubFormGetCoin delivers them according to this value.
    apdat_->getCoinType_ = GET_COIN_TYPE::REVIEW;
    Pop();
  }

  void DrawJumpReviewDialog(Graphics& g) {
    // Leaves the screen to the confirmation while that is on top; the buttons add no touch areas
    // then either.
    if (!AppData::IsTopForm(this)) return;
    AppData::DrawWindow(g, LT("お知らせ"), 212, 185);
    AppData::DrawBox(g, 7, 22, 201, 111);
    DrawScene(g);
    DrawPanel(g, text_, {15, 32, 185, 52}, AppData::DEF_COLOR_WHITE_CLEA, AppData::DEF_COLOR_BLACK);
    DrawPanel(g, text2_, {47, 88, 121, 32}, AppData::DEF_COLOR_BLACK_CLEA, AppData::DEF_COLOR_WHITE);
    DrawButtons(g);
  }

  void DrawScene(Graphics& g) const {
    // Lies 3 pixels inside the box drawn before it, so the figures do not paint over its frame.
    const ClipGuard clip(g, 10, 25, 195, 105);
    apdat_->resMeeting_->DrawSebAnchor(g, 107, 77, RESMEETING_SEB_BACK, 1, CENTERED);
    DrawFacingAvatar(g, *apdat_->player_->avatar_, 30, 123, false);
    DrawTalkChara(g, 185, 123, TalkData::TYPE_OPERATOR, 0, 0);
  }

  static void DrawPanel(Graphics& g, const std::string& text, const Area& area, int color, int textColor) {
    const auto [x, y, w, h] = area;
    Lib::FillAlpha(g, color, x, y, w, h, Graphics::GetColorElements(color).A);
    TextLayout::Draw(g, text, x, y, w, h, textColor, 3, CENTERED);
  }

  void DrawButtons(Graphics& g) const {
    constexpr int LEFT = 13, PITCH = 96, WIDTH = 90;
    // Centres the buttons in the 52 pixels between the box and the bottom of the window at 185: a
    // sprite 28 high is put at y 145.
    const int height = CommonSeb(RESCOM_SEB_BUTTON_00).GetSprite(0, 0).H, y = 133 + (52 - height) / 2;
    for (int i = 0; i < std::ssize(JUMP_REVIEW_BUTTON_STR); ++i) {
      // The buttons start at 13 and 109. The second ends at 199, which leaves the same margin of
      // 13 in a window 212 wide.
      const int x = LEFT + PITCH * i;
      DrawClickButton(g, x, y, WIDTH, GameView::VALUE_SELECT | (REVIEW + i), false);
      TextLayout::Draw(g, LT(JUMP_REVIEW_BUTTON_STR[i]), x, y, WIDTH, height, AppData::DEF_COLOR_BLACK, 0, CENTERED);
    }
    DrawFinger(g, LEFT + PITCH * focus_ + WIDTH - 5, y + 9);
  }

  std::string text_, text2_;
};

Ref<SubForm> SubFormFactories::CreateJumpReviewDialog() { return New<SubFormJumpReviewDialog>(); }
