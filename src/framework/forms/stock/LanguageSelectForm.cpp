/*
 * Shows the list of languages and hands the chosen index back through results_. Update passes
 * control by state_ to the handler for the list, the choice of a sheet or the loading, and Draw
 * picks the panel in the same way while registering the touch areas of what it shows. ChangeState
 * sets the soft labels that the handlers ask for. A dialog that the form has pushed stays in
 * dialogForm_ until the next Update, which acts on its number before anything else.
 */
#include "framework/forms/stock/LanguageSelectForm.h"

#include <utility>

#include "base/Finally.h"
#include "base/Numbers.h"
#include "framework/app/IApplication.h"
#include "framework/app/screen/Canvas.h"
#include "framework/app/services/Nuvralib.h"
#include "framework/forms/stock/DialogForm.h"
#include "framework/forms/stock/StockWindow.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/language/Language.h"
#include "framework/runtime/Log.h"
#include "framework/runtime/text/StringUtil.h"

namespace {

constexpr int MOST_LANGUAGES_IN_ONE_COLUMN = 6;
constexpr const char *SOFTLABEL_EXPORT = "CSV出力", *SOFTLABEL_IMPORT = "CSV入力";
constexpr const char *THAI_NAME = "ไทย", *HINDI_NAME = "हिन्दी", *HINDI_SHORT_NAME = "हिंदी";

struct LanguageListLayout {
  int columns = 1, width = 152, columnWidth = 150, rowHeight = 28;
  float scale = 1;  // about the middle of the screen
};

LanguageListLayout LayOutTwoColumns(const Rect& screen) {
  LanguageListLayout layout{.columns = 2, .width = 302, .rowHeight = 26};
  // A small landscape screen keeps the layout and shrinks it to three quarters. Otherwise a screen
  // under 318 units gets narrower columns: 240 gives a width of 224 and columns of 111.
  if (screen.Width > screen.Height && screen.Width < 400) {
    layout.scale = 0.75f;
  } else if (screen.Width - 16 < layout.width) {
    layout.width = screen.Width - 16;
    layout.columnWidth = (layout.width - 2) / 2;
  }
  return layout;
}

}  // namespace

LanguageSelectForm::LanguageSelectForm(const std::vector<std::string>& languages, int index,
                                       std::string customPackLocation, Ref<Results> results)
    : LibraryFormBase(FORMID_LANGUAGESELECT),
      index_(index),
      location_(std::move(customPackLocation)),
      draw2rows_(std::ssize(languages) > MOST_LANGUAGES_IN_ONE_COLUMN),
      results_(std::move(results)) {
  // One spelling of Hindi in the list, whichever the caller used. Names of sheets don't pass
  // through here, so DrawLanguageTitle knows both.
  for (const std::string& name : languages) langs_.push_back(name == HINDI_SHORT_NAME ? HINDI_NAME : name);
  select_ = index;
  Log::Println("langs_.Length = " + std::to_string(langs_.Length()) + "    draw2rows_[" +
               (draw2rows_ ? "True" : "False") + "]");
}

bool LanguageSelectForm::Init() {
  LibraryFormBase::Init();
  dialogForm_ = nullptr;
  accessID_ = Config::CSV_ID;
  sheets_ = StringUtil::Split(Config::CSV_NAMES, "/");
  sheetSelect_ = 0;
  ChangeState(STATE_SELECT);
  return true;
}

void LanguageSelectForm::ChangeState(State state) {
  if (state == STATE_SELECT && Config::DEBUG) {
    SetSoftLabel(SOFTLABEL_EXPORT, SOFTLABEL_BACK, SOFTLABEL_IMPORT);
  } else {
    SetSoftLabel("", state == STATE_LOADING ? SOFTLABEL_CANCEL : SOFTLABEL_BACK);
  }
  frame_ = 0;
  state_ = state;
}

bool LanguageSelectForm::Update() {
  LibraryFormBase::Update();
  // Taken out and cleared in one go, so a dialog's number acts once, in the first update after
  // Tell() pushed it. NOTICE_SETTINGS has no consequence beyond ending this update.
  if (const Ref<DialogForm> dialog = std::exchange(dialogForm_, nullptr)) {
    if (dialog->number_ == NOTICE_LOADED) app_->Gameover();
    if (dialog->number_ == NOTICE_FAILED) ChangeState(STATE_SELECT);
    return true;
  }
  // Runs from 0 to 127. That is four full rounds of the 32 updates that the dots in DrawFetching
  // take, so the wrap doesn't show.
  frame_ = (frame_ + 1) % FRAME_MAX;
  if (state_ == STATE_SELECT) {
    UpdateSelect();
  } else if (state_ == STATE_SHEET_SELECT) {
    UpdateSheetSelect();
  } else {
    UpdateLoading();
  }
  return true;
}

void LanguageSelectForm::UpdateSelect() {
  MoveHighlight();
  // Confirming is the one branch that writes the answer; leaving by the soft label keeps results_
  // as it was. The chain allows one action per update.
  if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
    *results_ = {std::to_string(select_), std::nullopt};
    Pop();
  } else if (IsPushSoftLabel(SOFTLABEL_EXPORT)) {
    CreateLangPack();
  } else if (IsPushSoftLabel(SOFTLABEL_IMPORT)) {
    StartImport();
  } else if (IsPushSoftLabel(SOFTLABEL_BACK)) {
    Pop();
  }
}

void LanguageSelectForm::MoveHighlight() {
  const int count = langs_.Length(), line = draw2rows_ ? 2 : 1;
  if (canvas_->CheckKeyRepeat(Canvas::KEY_UP)) {
    // Up and down move by a whole row. `count` is added first to keep the sum from going negative:
    // with 7 languages in two columns, up from 0 gives 5, and down from 5 gives 0.
    select_ = Rem(select_ + count - line, count);
  } else if (canvas_->CheckKeyRepeat(Canvas::KEY_DOWN)) {
    select_ = Rem(select_ + line, count);
  } else if (draw2rows_) {
    select_ = Steer(select_, count, Canvas::KEY_LEFT, Canvas::KEY_RIGHT);
  }
}

// Touches

bool LanguageSelectForm::OnTouchEvent(const TouchEvent& e) {
  if (e.component->id == ID_DLGCMD) OnTouchDlgCmd(e.type, e.component->value, e);
  return false;
}

int LanguageSelectForm::GetTouchValue(int type, int index) {
  // The list of sheets has its own highlight under VALUE_SELMENU, so touching a sheet leaves the
  // chosen language alone.
  return TypeOf(type) == VALUE_SELMENU ? sheetSelect_ : LibraryFormBase::GetTouchValue(type, index);
}

void LanguageSelectForm::SetTouchValue(int type, int value) {
  if (TypeOf(type) != VALUE_SELMENU) return LibraryFormBase::SetTouchValue(type, value);
  sheetSelect_ = value;
}

// Drawing

void LanguageSelectForm::Draw(Graphics& g) {
  LibraryFormBase::Draw(g);
  const AbsoluteOriginGuard origin(g, 0, 0);
  const Rect screen = stock::GetScreen(g);
  const float cx = screen.Width * 0.5f, cy = screen.Height * 0.5f;
  stock::Darken(g, screen, 128);
  if (state_ == STATE_SELECT) return DrawSelect(g, screen);
  if (state_ == STATE_SHEET_SELECT) return DrawSheetSelect(g, cx, cy);
  // Asked before receiveBytes_, which belongs to the worker until fetching_ is false. After a
  // failure neither line draws, and the next update brings up the dialog.
  if (fetching_) return DrawFetching(g, cx, cy);
  if (receiveBytes_) DrawPreview(g, cx, cy);
}

void LanguageSelectForm::DrawSelect(Graphics& g, const Rect& screen) const {
  constexpr int header = 24;
  const auto [columns, width, columnWidth, rowHeight, scale] =
      draw2rows_ ? LayOutTwoColumns(screen) : LanguageListLayout{};
  // The rows are rounded up: 7 languages in two columns need 4 rows, which makes 24 + 4 * 26 = 128
  // units.
  const int count = langs_.Length(), height = header + rowHeight * ((count + columns - 1) / columns);
  const float cx = screen.Width * 0.5f, cy = screen.Height * 0.5f, x = cx - width / 2, y = cy - height / 2;
  const stock::ShrinkScope shrunk(g, screen, scale);
  stock::DrawWindow(g, x, y, width, height);
  stock::DrawTitle(g, "Select Language(" + std::to_string(count) + ")", cx, y);

  // The typeface for Hindi has its own glyphs in the places of the Latin letters.
  const Finally restoreFont([before = Font::FONT_CANCEL] { Font::FONT_CANCEL = before; });
  if (Language::GetLanguageCode() == "hi") Font::FONT_CANCEL = true;
  for (int index = 0; index < count; ++index) {
    const float rowX = x + index % columns * (width / 2), rowY = y + header + rowHeight * (index / columns);
    DrawLanguageRow(g, index, rowX, rowY, columnWidth, rowHeight);
    // The drawing is shrunk about the middle of the screen, so the touch area has to go through
    // the same mapping to lie on the row.
    const Rect area = shrunk.Map(rowX, rowY, columnWidth, rowHeight);
    AddTouch(ID_DLGCMD, area.X, area.Y, area.Width, area.Height, VALUE_SELECT + index);
  }
}

void LanguageSelectForm::DrawLanguageRow(Graphics& g, int index, float x, float y, int width, int height) const {
  const bool highlighted = index == select_, isCurrent = index == index_;
  // The ring is 2 units larger than the plate on the left, on the right and at the top, so it
  // still shows around the highlighted plate. The current language without the highlight has the
  // ring alone.
  if (isCurrent) stock::DrawPlate(g, x + 14, y + 4, width - 28, stock::Plate::Ring);
  if (!isCurrent || highlighted) stock::DrawPlate(g, x + 16, y + 6, width - 32, stock::PlateOf(highlighted));
  DrawLanguageTitle(g, langs_[index], x, y, width, height, stock::LabelColor(highlighted), draw2rows_ ? 1 : 0);
}

void LanguageSelectForm::DrawLanguageTitle(Graphics& g, const std::string& title, float dx, float dy, int width,
                                           int height, int color, int fontOffset) {
  // Names that the fonts lack are pictures, at three times their size.
  constexpr int namesImage = 16, nameWidth = 152, thaiY = 210, hindiY = 252;
  const bool isThai = title == THAI_NAME, isHindi = title == HINDI_NAME || title == HINDI_SHORT_NAME;
  if (!isThai && !isHindi) {
    return stock::DrawCentered(g, title, dx + 20, dy + 4 + fontOffset, width - 40, height - 8, color);
  }
  if (!Nuvralib::resource) return;
  const MatrixGuard third(g, Matrix::Scale(0.333f, 0.333f));
  // A sixth of the picture's width is half of what is drawn at a third of the size, which centres
  // the name in the row.
  g.DrawImage(Nuvralib::img()[namesImage], dx + width / 2 - nameWidth / 6.0f, dy + 7, 104, isThai ? thaiY : hindiY,
              nameWidth, 42);
}
