/*
 * Shows the achievements and three commands as one list, in which a single number, select_, marks
 * the current entry. Init collects the ids, Update moves the selection and sends a press to Toggle
 * or Execute, and Draw paints the entries and registers their touch areas. Numbers below the
 * length of trophyList_ are achievements and the rest are commands, so Update, Draw and Command
 * must keep the same order.
 */
#include "framework/forms/stock/TrophyManagementForm.h"

#include <algorithm>
#include <utility>

#include "framework/app/input/SteamInputManager.h"
#include "framework/app/screen/Canvas.h"
#include "framework/forms/stock/StockWindow.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/io/storage/PlayerPrefs.h"
#include "framework/platform/social/Trophy.h"

void TrophyManagementForm::Log(std::string text) {
  log_ = std::move(text);
  logTime_ = 0;
}

bool TrophyManagementForm::Init() {
  constexpr int trophyIds = 100;
  LibraryFormBase::Init();
  SetSoftLabel("", SOFTLABEL_BACK);
  trophyList_.clear();
  // Numbers without an id are skipped, so a position in the list can differ from the trophy's
  // number. Toggle and Draw therefore look the number up again by id.
  for (int trophy = 0; trophy < trophyIds; ++trophy) {
    if (const auto id = Trophy::GetAchievementId(trophy)) trophyList_.push_back(*id);
  }
  return true;
}

bool TrophyManagementForm::Update() {
  constexpr int logFrames = 20;
  LibraryFormBase::Update();
  // Log sets the counter back to 0, so a new message gets its full 20 updates even if it replaces
  // another.
  if (!log_.empty() && ++logTime_ >= logFrames) log_.clear();
  const int count = trophyList_.Length();
  select_ = Steer(select_, count + COMMANDS, Canvas::KEY_UP, Canvas::KEY_DOWN);
  if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
    // With 12 achievements, entry 5 toggles the sixth of them and entry 13 runs command 1,
    // ALL_RESET.
    select_ < count ? Toggle(trophyList_[select_]) : Execute(select_ - count);
  } else if (IsPushSoftLabel(SOFTLABEL_BACK)) {
    return Pop();
  }
  return true;
}

// Reads the present state first and turns it round, so a second press on the same entry undoes the
// first.
void TrophyManagementForm::Toggle(const std::string& id) {
  const int trophy = Trophy::GetAchievementIndex(id);
  if (Trophy::IsUnlock(trophy)) {
    Trophy::Lock(trophy);
    Log(LT("[<0>] をリセットしました", id));
  } else {
    Trophy::Unlock(trophy, true);
    Log(LT("[<0>] をアンロックしました", id));
  }
}

void TrophyManagementForm::Execute(int command) {
  if (command == ALL_UNLOCK) {
    for (int trophy = 0; trophy < trophyList_.Length(); ++trophy) Trophy::Unlock(trophy, false);
    Log("全ての実績をアンロックしました");
  } else if (command == ALL_RESET) {
    Trophy::Clear();
    Log("全ての実績をリセットしました");
  } else {
    PlayerPrefs::DeleteKey(SteamInputManager::PREF_STEAM_REVIEW);
    PlayerPrefs::Save();
    // The running game keeps this state in memory, apart from the stored key, so both are reset.
    SteamInputManager::steamThanksState_ = -1;
    Log("フラグをリセットしました");
  }
}

void TrophyManagementForm::Draw(Graphics& g) {
  constexpr int left = 25, top = 10, columnWidth = 150, firstColumnRows = 15, laterColumnRows = 14;
  LibraryFormBase::Draw(g);
  const AbsoluteOriginGuard origin(g, 0, 0);
  const Rect screen = stock::GetScreen(g);
  stock::Darken(g, screen, 192);
  const FontGuard font(g, 8);
  const ColorGuard white(g, Graphics::WHITE);

  const int count = trophyList_.Length();
  int idWidth = 80;
  // The widest id sets where the state column starts, so the states line up below each other; 80
  // is the least width.
  for (const std::string& id : trophyList_) idWidth = std::max(idWidth, g.StringWidth(id));
  for (int index = 0, x = left, y = top; index < count; ++index) {
    const std::string& id = trophyList_[index];
    DrawEntry(g, index, "No." + std::to_string(index) + (index < 10 ? "  " : " ") + id, x, y, 16);
    g.DrawString(Trophy::IsUnlock(Trophy::GetAchievementIndex(id)) ? "[UNLOCK]" : "[------]", x + idWidth + 20, y);
    y += STEP;
    // The test runs after an entry is drawn and passes over index 0, so the first column holds 0
    // to 14 and the next ones 14 entries each, starting at 15 and 29.
    if (index > 0 && index % laterColumnRows == 0) x += columnWidth, y = top;
  }

  // The first column is the tallest, so the commands go below it: 20 achievements give 10 + 11 *
  // 15 = 175.
  const int below = top + STEP * std::min(count, firstColumnRows);
  g.FillRect(10, below + STEP, screen.Width - 20, 1);
  DrawEntry(g, count + ALL_UNLOCK, "All Unlock", left, below + 2 * STEP, 14);
  DrawEntry(g, count + ALL_RESET, "All Reset", left, below + 3 * STEP, 14);
  g.FillRect(10, below + 5 * STEP, screen.Width - 20, 1);
  DrawEntry(g, count + THANKS_RESET, "Thanks Reset", left, below + 6 * STEP, 14);
  g.DrawString(log_, screen.Width / 2, screen.Height - 10, Graphics::ANCHOR_BOTTOM | Graphics::ANCHOR_CENTER,
               Graphics::YELLOW);
}

void TrophyManagementForm::DrawEntry(Graphics& g, int entry, const std::string& text, int x, int y,
                                     int touchHeight) const {
  if (entry == select_) g.DrawString("○", x - 15, y);
  g.DrawString(text, x, y);
  // The touch value carries the same entry number that select_ uses.
  AddTouch(ID_DLGCMD, x, y - 2, stock::GetScreen().Width, touchHeight, VALUE_SELECT + entry,
           TouchOption::Create(TouchOption::FLAG_MARKER));
}
