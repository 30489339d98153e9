/*
 * Drives a menu with seven entries that call the leaderboard and achievement services. In the main
 * state the up and down keys move select_, left and right move the record on which the entry acts,
 * and select executes it. Loading scores switches to a waiting state while a thread polls for the
 * result; the thread then has the UI thread push a dialog, and the menu returns once that is
 * closed. Draw picks its picture by the same state_, and its touch areas feed the same keys.
 */
#include "framework/forms/stock/SocialForm.h"

#include <algorithm>
#include <utility>

#include "framework/app/dialogs/Dialog.h"
#include "framework/app/screen/Canvas.h"
#include "framework/app/services/Nuvralib.h"
#include "framework/forms/stock/DialogForm.h"
#include "framework/forms/stock/StockWindow.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/platform/NuvraPlugin.h"
#include "framework/platform/social/Achievement.h"
#include "framework/platform/social/Leaderboard.h"
#include "framework/runtime/Host.h"
#include "framework/runtime/JSystem.h"
#include "framework/runtime/JThread.h"
#include "framework/runtime/Log.h"
#include "framework/runtime/math/JRandom.h"

namespace {

// Indexed by the Menu values, so both must keep the same order.
constexpr const char* SOCIAL_MENUS[] = {"Show Scores",       "Load Scores",      "Send Score",
                                        "Show Achievements", "Log Achievements", "Unlock Achievement",
                                        "Reset Achievement"};
constexpr int SOCIAL_ROW_HEIGHT = 28;
// At one poll each 50 ms, 30,000 ms allow up to 600 polls.
constexpr int RANKING_POLL_MILLIS = 50, RANKING_PATIENCE_MILLIS = 30'000;

// A service without data counts as an empty list, so callers need no null check of their own.
int CountLeaderboards() { return Leaderboard::GetData() ? Leaderboard::GetData()->Length() : 0; }
int CountAchievements() { return Achievement::GetData() ? Achievement::GetData()->Length() : 0; }

// A positive code means that the ranks have arrived. A code without a message of its own is shown
// in brackets after the general one.
std::string DescribeRanking(int code) {
  if (code > 0) return Leaderboard::GetResultRankingLoad();
  if (code == Leaderboard::RESULT_ERROR_OS) return "この機能をご利用になるには[iOS 14～]が必要です。";
  if (code == Leaderboard::RESULT_ERROR_NODATA) return "このランキングにはまだ登録していません。";
  if (code == Leaderboard::RESULT_ERROR_CLOSE) return "このランキングは現在開催していません。";
  return LibraryFormBase::LT("順位を取得できませんでした。") + "<br><br>(" + std::to_string(code) + ")";
}

/// A sign of the direction pad at x, y, whose touch area selects the entry and presses that key.
void DrawSocialArrow(Graphics& g, int x, int y, int sign, int keyId, int menuIndex) {
  {
    // The block ends the scaling before the touch area is added, so only the sign shrinks.
    const MatrixGuard small(g, Matrix::Scale(0.3f, 0.3f));
    Nuvralib::DrawButtons(g, x, y, sign, 0, false);
  }
  constexpr int size = SOCIAL_ROW_HEIGHT;
  // Set applies the main value before the extras, so the entry is selected first and the key comes
  // after it. The left or right key then steers the record of this entry and not of the one
  // selected before. The area is a square of 28 around x, y.
  LibraryFormBase::AddTouch(LibraryFormBase::ID_ARROW, x - size / 2, y - size / 2, size, size,
                            LibraryFormBase::VALUE_SELECT + menuIndex,
                            TouchOption::Create().ExtendValues(LibraryFormBase::VALUE_KEY + keyId));
}

}  // namespace

SocialForm::SocialForm() : LibraryFormBase(FORMID_SOCIAL) {
  // Starts on the second achievement when the first has only a placeholder as its key and there is
  // another to choose.
  if (CountAchievements() > 1 && Achievement::GetKey(0) == "(null)") selectACV_ = 1;
}

void SocialForm::ChangeState(int state) {
  // The label belongs to the state, so change the state through here and not by writing state_.
  SetSoftLabel("", state == STATE_LEADERBOARD_RECV ? SOFTLABEL_CANCEL : SOFTLABEL_BACK);
  state_ = state;
}

bool SocialForm::IsLogin() { return NuvraPlugin::IsAuthenticateNativeUser(); }

Ref<DialogForm> SocialForm::MakeInductionDialog() {
  return New<DialogForm>(
      Dialog::DIALOG_INFO, LT("メッセージ"),
      LT("この機能を利用するにはGame Centerへのログインが必要です。<br><br>設定アプリ > Game Center"));
}

bool SocialForm::IsEnabledMenu(int menuIndex) {
  // The first three entries need a leaderboard. Of the others only unlocking needs data, as it
  // acts on one chosen achievement.
  if (menuIndex <= MENU_SEND_SCORE) return CountLeaderboards() > 0;
  return menuIndex != MENU_UNLOCK_ACHIEVEMENT || CountAchievements() > 0;
}

std::optional<std::string> SocialForm::GetMenuStringID(int menuIndex) const {
  // This check comes first so that no key is asked of an empty list. Entries that act on no single
  // record fall through with an empty key and give nullopt too.
  if (!IsEnabledMenu(menuIndex)) return std::nullopt;
  std::string key;
  if (menuIndex == MENU_LOAD_SCORES || menuIndex == MENU_SEND_SCORE) key = Leaderboard::GetKey(selectLDB_);
  if (menuIndex == MENU_UNLOCK_ACHIEVEMENT) key = Achievement::GetKey(selectACV_);
  return key.empty() ? std::nullopt : std::optional(key);
}

bool SocialForm::Init() {
  LibraryFormBase::Init();
  ChangeState(STATE_MAINSELECT);
  return true;
}

bool SocialForm::Finish() {
  LibraryFormBase::Finish();
  SetSoftLabel("", "");
  return true;
}

bool SocialForm::Update() {
  LibraryFormBase::Update();
  if (state_ == STATE_MAINSELECT) {
    UpdateMainSelect();
  } else if (state_ == STATE_LEADERBOARD_RECV) {
    // Run sets dialogForm_ as it pushes the dialog. Finding it here means that the dialog has
    // closed, which holds as long as a covered form gets no updates. The exchange clears it, so
    // the return to the menu happens once.
    if (std::exchange(dialogForm_, nullptr)) ChangeState(STATE_MAINSELECT);
  } else if (IsPushSoftLabel(SOFTLABEL_BACK)) {
    ChangeState(STATE_MAINSELECT);
  }
  return true;
}

void SocialForm::UpdateMainSelect() {
  select_ = Steer(select_, MENU_MAX, Canvas::KEY_UP, Canvas::KEY_DOWN);
  const bool onLeaderboards = select_ <= MENU_SEND_SCORE;
  // A reference, so that the one Steer call below changes whichever of the two selections belongs
  // to the entry's group.
  int& record = onLeaderboards ? selectLDB_ : selectACV_;
  const int records = onLeaderboards ? CountLeaderboards() : CountAchievements();
  // An empty list counts as one record: the index stays 0 and Steer never divides by 0.
  record = Steer(record, std::max(records, 1), Canvas::KEY_LEFT, Canvas::KEY_RIGHT);

  if (!canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
    if (IsPushSoftLabel(SOFTLABEL_BACK)) Pop();
  } else if (!IsLogin()) {
    Push(MakeInductionDialog());
  } else if (IsEnabledMenu(select_)) {
    Execute(select_);
  }
}

void SocialForm::Execute(int menuIndex) {
  switch (menuIndex) {
    case MENU_SHOW_SCORES:
      return Leaderboard::Show();
    case MENU_LOAD_SCORES:
      return LoadScores();
    case MENU_SEND_SCORE:
      return SendScore();
    case MENU_SHOW_ACHIEVEMENTS:
      return Achievement::Show();
    case MENU_LOG_ACHIEVEMENTS:
      return Achievement::LoadAll();
    case MENU_UNLOCK_ACHIEVEMENT:
      return Achievement::Unlock(selectACV_, 100, true);
    case MENU_RESET_ACHIEVEMENT:
      return Achievement::ResetAll();
  }
}

void SocialForm::SendScore() const {
  // A trial score from 0 to 99, seeded with the clock so that it differs between calls.
  const int score = JRandom(JSystem::CurrentTimeMillis()).NextInt(100);
  Leaderboard::Send(selectLDB_, score);
  Log::Println(Leaderboard::GetKey(selectLDB_) + "へ\n" + std::to_string(score) + "点 を送信しました。");
}

void SocialForm::LoadScores() {
  // The request must be under way before the thread starts, because Run only polls for its end.
  Leaderboard::StartRankingLoad();
  ChangeState(STATE_LEADERBOARD_RECV);
  // `alive` shares ownership of the form, so `this` stays valid in the thread even if the form is
  // closed meanwhile.
  JThread([this, alive = shared_from_this()] { Run(); }).Start();
}

// Runs on the thread of LoadScores and leaves forms and dialogs to the UI thread.
void SocialForm::Run() {
  int code = Leaderboard::RESULT_CONNECTING;
  // Ends on the first code other than RESULT_CONNECTING or when patience runs out, in which case
  // that same code goes to the dialog. `waited` adds up only the sleeps, so the real wait is
  // somewhat longer.
  for (int waited = 0; code == Leaderboard::RESULT_CONNECTING && waited < RANKING_PATIENCE_MILLIS;
       waited += RANKING_POLL_MILLIS) {
    JThread::Sleep(RANKING_POLL_MILLIS);
    code = Leaderboard::IsEndRankingLoad();
    Log::Println("SocialForm.Run(" + std::to_string(code) + ")");
  }
  Log::Println("SocialForm.Run(Push)");
  const auto tell = [this, alive = shared_from_this(), code] {
    // Checked on the UI thread, just before the push, since the form may have gone during the
    // wait.
    if (!CheckUsable()) return;
    dialogForm_ = New<DialogForm>(Dialog::DIALOG_INFO, LT("メッセージ"), DescribeRanking(code));
    dialogForm_->SetDrawBG(false);
    Push(dialogForm_);
  };
  Host::Get().RunOnUiThread(tell, true);
}

// Drawing

void SocialForm::Draw(Graphics& g) {
  LibraryFormBase::Draw(g);
  const AbsoluteOriginGuard origin(g, 0, 0);
  const Rect area = GetGameArea();
  if (state_ == STATE_MAINSELECT) return DrawMainSelect(g, area);
  if (state_ != STATE_LEADERBOARD_RECV) return DrawEmptyList(g, area);
  stock::Darken(g, area, 64);
  Nuvralib::DrawConnectingAnim(g, area.Width / 2, area.Height / 2 + 12, false);
}

void SocialForm::DrawMainSelect(Graphics& g, const Rect& area) const {
  // 24 for the title and seven rows of 28 make 220.
  constexpr int width = 152, header = 24, height = header + SOCIAL_ROW_HEIGHT * MENU_MAX;
  const int x = (area.Width - width) / 2, y = (area.Height - height) / 2;
  stock::DrawWindow(g, x, y, width, height);
  const std::string title = LT(TITLE_SOCIAL_MENU) + "(" + LT(IsLogin() ? "ログイン済み" : "未ログイン") + ")";
  stock::DrawCentered(g, title, x + 3, y + 4, 146, 13, stock::TITLE_COLOR);
  for (int index = 0; index < MENU_MAX; ++index) DrawMenuEntry(g, index, x, y + header + SOCIAL_ROW_HEIGHT * index);
}

void SocialForm::DrawMenuEntry(Graphics& g, int menuIndex, int x, int y) const {
  constexpr int width = 150, padLeft = 12, padRight = 14;
  const bool highlighted = menuIndex == select_;
  const std::optional<std::string> key = GetMenuStringID(menuIndex);
  {
    // The optional guard greys the plate of a disabled entry only, and the block ends it before
    // the label is drawn.
    std::optional<BlendModeGuard> grey;
    if (!IsEnabledMenu(menuIndex)) grey.emplace(g, Graphics::BLEND_COLOR, Graphics::GetColorOfRGB(128, 128, 128));
    stock::DrawPlate(g, x + 16, y + 6, 118, stock::PlateOf(highlighted));
  }
  {
    std::optional<FontGuard> small;
    // With a key the label has two lines, which need the smaller font to fit into a height of 20.
    if (key) small.emplace(g, 8);
    const std::string text = LT(SOCIAL_MENUS[menuIndex]) + (key ? "<br>[" + *key + "]" : "");
    TextLayout::Draw(g, text, x + 20, y + 4, 110, 20, stock::LabelColor(highlighted), 1,
                     Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
  }
  AddTouch(ID_DLGCMD, x, y, width, SOCIAL_ROW_HEIGHT, VALUE_SELECT + menuIndex);
  // Without a key there is no record to step through, so the entry gets no arrows.
  if (!key) return;
  DrawSocialArrow(g, x, y + SOCIAL_ROW_HEIGHT / 2, padLeft, Canvas::KEYID_LEFT, menuIndex);
  DrawSocialArrow(g, x + width, y + SOCIAL_ROW_HEIGHT / 2, padRight, Canvas::KEYID_RIGHT, menuIndex);
}

void SocialForm::DrawEmptyList(Graphics& g, const Rect& area) const {
  constexpr int width = 240, rowHeight = 32;
  const int height = std::min(area.Height, 320), x = (area.Width - width) / 2, y = (area.Height - height) / 2;
  stock::DrawWindow(g, x, y, width, height);
  stock::DrawTitle(g, LT(SOCIAL_MENUS[state_ % 3]), x + width / 2, y);
  const Rect panel(x, y + stock::TITLE_H, width, height - stock::TITLE_H);
  g.FillRect(panel.X, panel.Y, panel.Width, panel.Height, stock::TITLE_COLOR);
  // The last row may reach past the panel; the clip cuts it off.
  const ClipGuard clip(g, panel.X, panel.Y, panel.Width, panel.Height);
  for (int rowY = panel.Y; rowY < panel.Bottom(); rowY += rowHeight) {
    g.DrawRect(x, rowY, width - 1, rowHeight, Graphics::GetColorOfRGB(30, 30, 30));
  }
}

void SocialForm::DrawButtonImage(Graphics& g, const Ref<Image>& img, int buttonX, int buttonY, int buttonW, int buttonH,
                                 bool focus) {
  // Both size and offset use the scale, so the button grows evenly around its centre: one 100 wide
  // becomes 110 and starts 55 left of buttonX.
  const float scale = focus ? 1.1f : 1, width = buttonW * scale, height = buttonH * scale;
  std::optional<BlendModeGuard> light;
  if (focus) light.emplace(g, Graphics::BLEND_COLOR, Graphics::GetColorOfRGB(255, 255, 255, 128));
  g.DrawScaledImage(img, buttonX - width / 2, buttonY - height / 2, width, height, 0, 0, img->GetDesignWidth(),
                    img->GetDesignHeight());
}
