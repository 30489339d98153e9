/*
 * Writes translation templates as CSV files and imports a translated sheet over the network.
 * StartImport leads to the choice of a sheet, after which LoadLangPack starts a thread that runs
 * Run. Run fills receiveBytes_ and preview_ and clears fetching_ as its last act; UpdateLoading
 * then offers the preview and, once confirmed, hands the bytes to Language. While fetching_ is
 * true both fields belong to the worker, so the form's own code has to ask for the flag first.
 * Results reach the user through Tell, whose dialogs are followed up in Update.
 */
#include <algorithm>
#include <filesystem>

#include "engine/system/Files.h"
#include "framework/app/dialogs/Dialog.h"
#include "framework/app/screen/Canvas.h"
#include "framework/forms/stock/DialogForm.h"
#include "framework/forms/stock/LanguageSelectForm.h"
#include "framework/forms/stock/StockWindow.h"
#include "framework/graphics/Graphics.h"
#include "framework/language/Language.h"
#include "framework/runtime/Host.h"
#include "framework/runtime/JThread.h"
#include "framework/runtime/Log.h"
#include "framework/runtime/text/JString.h"
#include "framework/runtime/text/StringEx.h"
#include "framework/runtime/text/StringUtil.h"
#include "framework/runtime/text/URLEncoder.h"
#include "framework/runtime/time/JCalendar.h"
#include "framework/service/HostSettings.h"
#include "framework/service/Http.h"

// The translators' tools of the language screen.

namespace {

/// Languages that are translated from the Japanese, and what their files have in place of "_ja".
struct TemplateFromJapanese {
  std::string_view language, suffix;
};
// Japanese itself is listed with an unchanged suffix, so that the search in CreateLangPack counts
// it among these languages.
constexpr TemplateFromJapanese TEMPLATES_FROM_JAPANESE[] = {
    {"日本語", "_ja"}, {"中文(简体)", "_SC"}, {"中文(繁體)", "_TC"}, {"한국어", "_ko"}};

void WriteSheetFile(const std::string& path, const std::string& text) {
  // The text must come with bare line feeds: a "\r\n" in it would turn into "\r\r\n".
  engine::Files::Replace(path, StringEx::GetBytes(StringUtil::Replace(text, "\n", "\r\n")));
}

Bytes FetchSheet(const std::string& url) {
  // This exception and the one below end in the handler of Run, which shows them in a dialog.
  if (HostSettings::sheetHost.empty()) throw IOException("hosts.txt has no line for \"sheets\"");
  const std::vector<Bytes> parts = Http::Connect(url, std::nullopt, false, false);
  if (parts.size() == 1) return parts[0];
  throw IOException("受信データの数が違います( receiveBytes_.Length=" + std::to_string(parts.size()) + " )");
}

std::string FirstLinesOfSheet(const Bytes& sheet) {
  constexpr std::size_t mostLines = 11;
  Array<std::string> lines = StringUtil::Split(JString::New(sheet), "\n");
  // The smaller of the two sizes, since resize would otherwise pad a short sheet with empty lines.
  lines.resize(std::min(lines.size(), mostLines));
  for (std::string& line : lines) line = std::string(StringUtil::Trim(line));
  return StringUtil::Join("\n", lines);
}

}  // namespace

// Export

void LanguageSelectForm::CreateLangPack() const {
  // Looks up the current language, index_, and not the highlighted one.
  const auto variant = std::ranges::find(TEMPLATES_FROM_JAPANESE, langs_[index_], &TemplateFromJapanese::language);
  const bool japanese = variant != std::end(TEMPLATES_FROM_JAPANESE);
  const JCalendar now = JCalendar::GetInstance();
  // The year times 100 plus the month, so a later month gives a greater number.
  const int version = now.Get(JCalendar::YEAR) * 100 + now.Get(JCalendar::MONTH);
  const Language::TranslatorSheet sheet = Language::MakeLangPackTemplate(japanese, version, true);

  const std::string folder = std::filesystem::current_path().string() + "/../../Localize/";
  // `variant` may be read just when `japanese` holds; otherwise it is the end of the table.
  const std::string file = japanese ? Replace(sheet.file, "_ja", variant->suffix) : sheet.file;
  const std::string base = folder + file.substr(0, file.rfind('.'));
  // With the suffix "_ko", a sheet named text_ja.csv becomes text_ko(org).csv with
  // text_ko(cpy).csv beside it, or text_ko.csv alone when there is no copy.
  WriteSheetFile(sheet.copyData ? base + "(org).csv" : folder + file, sheet.orgData);
  if (sheet.copyData) WriteSheetFile(base + "(cpy).csv", *sheet.copyData);
  Log::Println("outputCSV[" + folder + "]");
  Host::Get().ShowToast(folder);
}

// Import

std::string LanguageSelectForm::GetSpreadsheetURL(const std::string& deployId, const std::string& sheetName) {
  return HostSettings::sheetHost + "/macros/s/" + deployId + "/exec?sheetName=" + URLEncoder::Encode(sheetName);
}

void LanguageSelectForm::StartImport() {
  if (CheckSpreadsheetSetting()) return ChangeState(STATE_SHEET_SELECT);
  Tell(NOTICE_SETTINGS, "CSV ERROR",
       LT("下記の設定を見直してください。") + "\nConfig.CSV_ID = \"" + Config::CSV_ID + "\"\nConfig.CSV_NAMES = \"" +
           Config::CSV_NAMES + "\"");
}

void LanguageSelectForm::UpdateSheetSelect() {
  sheetSelect_ = Steer(sheetSelect_, sheets_.Length(), Canvas::KEY_UP, Canvas::KEY_DOWN);
  if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
    // The state changes before the worker starts. The other way round, a quick worker could set
    // the label for going back and ChangeState would then put the one for cancelling over it.
    ChangeState(STATE_LOADING);
    LoadLangPack();
  } else if (IsPushSoftLabel(SOFTLABEL_BACK)) {
    ChangeState(STATE_SELECT);
  }
}

void LanguageSelectForm::UpdateLoading() {
  // Cancelling closes the form but doesn't stop the worker, which runs on and keeps the form alive
  // until it is done.
  if (fetching_) {
    if (IsPushSoftLabel(SOFTLABEL_CANCEL)) Pop();
  } else if (!receiveBytes_) {
    Tell(NOTICE_FAILED, "CSV ERROR", "CSV読込に失敗しました。");
  } else if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
    const bool loaded = Language::SetLanguagePack("CustomCsv", receiveBytes_, true);
    if (loaded) Tell(NOTICE_LOADED, "CSV OK", "CSV読込が完了しました。");
  } else if (IsPushSoftLabel(SOFTLABEL_BACK)) {
    ChangeState(STATE_SELECT);
  }
}

void LanguageSelectForm::LoadLangPack() {
  receiveBytes_.reset();
  // Set before the thread starts, and after the old bytes are dropped. If the flag came later,
  // UpdateLoading could find neither a fetch nor any bytes and report a failure.
  fetching_ = true;
  const std::string url = GetSpreadsheetURL(accessID_, sheets_[sheetSelect_]);
  // `alive` holds a reference to the form, so `this` stays valid if the form is popped meanwhile.
  // The address is built beforehand, so the worker doesn't read sheetSelect_.
  JThread([this, alive = shared_from_this(), url] { Run(url); }).Start();
}

void LanguageSelectForm::Run(const std::string& url) {
  try {
    receiveBytes_ = FetchSheet(url);
    preview_ = FirstLinesOfSheet(*receiveBytes_);
  } catch (const ThreadAbortException&) {
    throw;
  } catch (const std::exception& error) {
    const Throwable failure(error);
    Log::Info("translation sheet", failure);
    // The bytes may have arrived already when making the preview fails; without them UpdateLoading
    // treats this as a failure too.
    receiveBytes_.reset();
    Dialog dialog(Dialog::DIALOG_INFO, "ｴﾗｰ");
    dialog.SetText(LT("エラーが発生しました。") + (Config::DEBUG ? "\n" + Replace(failure.Text(), "\t", " ") : ""));
    dialog.Show();
  }
  SetSoftLabel("", SOFTLABEL_BACK);
  // Has to come last: storing the atomic flag publishes the bytes and the preview to the thread
  // that reads it as false.
  fetching_ = false;
}

void LanguageSelectForm::Tell(Notice notice, const std::string& title, const std::string& message) {
  dialogForm_ = New<DialogForm>(Dialog::DIALOG_INFO, title, message);
  // Set before the push, as Update decides by this number what follows the dialog.
  dialogForm_->number_ = notice;
  dialogForm_->SetDrawBG(false);
  Push(dialogForm_);
}

// Drawing

void LanguageSelectForm::DrawSheetSelect(Graphics& g, float cx, float cy) const {
  constexpr int width = 222, header = 24, rowWidth = 220, rowHeight = 28;
  const int height = header + rowHeight * sheets_.Length();
  const float x = cx - width / 2, y = cy - height / 2;
  stock::DrawWindow(g, x, y, width, height);
  stock::DrawCentered(g, accessID_, x, y, width, 20, stock::TITLE_COLOR);
  for (int index = 0; index < sheets_.Length(); ++index) {
    const float rowY = y + header + rowHeight * index;
    const bool highlighted = index == sheetSelect_;
    stock::DrawPlate(g, x + 16, rowY + 6, 188, stock::PlateOf(highlighted));
    DrawLanguageTitle(g, sheets_[index], x, rowY, rowWidth, rowHeight, stock::LabelColor(highlighted), 0);
    // The offset marks the row as a sheet, which is how GetTouchValue and SetTouchValue know to
    // use sheetSelect_.
    AddTouch(ID_DLGCMD, ToInt(x), ToInt(rowY), rowWidth, rowHeight, VALUE_SELMENU + index);
  }
}

void LanguageSelectForm::DrawFetching(Graphics& g, float cx, float cy) const {
  constexpr int width = 200, height = 110;
  const float x = cx - width / 2, y = cy - height / 2;
  stock::DrawWindow(g, x, y, width, height);
  stock::DrawCentered(g, LT("メッセージ"), x, y, width, stock::TITLE_H, stock::TITLE_COLOR);
  // One dot more every 8 updates, from none to three: frame 20 shows two.
  stock::DrawCentered(g, LT("通信中") + std::string(frame_ / 8 % 4, '.'), x, y + stock::TITLE_H, width,
                      height - stock::TITLE_H, stock::TEXT_COLOR);
}

void LanguageSelectForm::DrawPreview(Graphics& g, float cx, float cy) const {
  constexpr int width = 224, height = 200, buttonWidth = 120;
  const float x = cx - width / 2, y = cy - height / 2, buttonX = cx - buttonWidth / 2;
  stock::DrawWindow(g, x, y, width, height);
  stock::DrawCentered(g, LT("メッセージ"), x, y, width, stock::TITLE_H, stock::TITLE_COLOR);
  TextLayout::Draw(g, preview_, x, y + 25, width, 147, Graphics::BLACK, 1, Graphics::ANCHOR_DEFAULT);
  stock::DrawButton(g, "Load Start", buttonX, y + 178, buttonWidth, true);
  // The area is larger than the drawn button: it starts 6 units higher, where the preview text
  // ends, and reaches the lower edge of the window at 200.
  AddTouch(ID_DLGCMD, ToInt(buttonX), ToInt(y) + 172, buttonWidth, 28);
}
