/*
 * Runs the platform's language panel as a form: the first update lists the packs and opens the
 * panel, later ones wait until it has finished. The answer is a number, either a row of languages_
 * or a negative command, plus an optional text. CarryOut turns it into a switch, a download, an
 * upload of templates or a web page. Requests run in an HttpForm, in two steps that share a
 * ResultData. The callback and the download address are static, so they outlive this form and
 * serve the one that reopens after a failed download.
 */
#include "game/store/support/LanguageForm.h"

#include "framework/app/screen/Canvas.h"
#include "framework/io/storage/Storage.h"
#include "framework/language/Language.h"
#include "framework/platform/NuvraPlugin.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/text/NumberText.h"
#include "framework/service/Http.h"
#include "framework/service/NuvraBase.h"
#include "framework/service/client/Attempt.h"
#include "game/screens/FormManager.h"
#include "game/store/service/HttpForm.h"
#include "game/subforms/SubForm.h"

namespace {

// Answers of the panel that are no row
constexpr int CHOICE_DOWNLOAD = -1, CHOICE_TEMPLATES = -2, CHOICE_INFORMATION = -3;

/// The name of a pack that was not downloaded: the player copied it into the data folder.
constexpr const char* COPIED_PACK_LOCATION = "CustomCsv";

/// FNV-1a.
int HashTemplate(const std::string& text) {
  // Unsigned, because the product is meant to wrap at 32 bits; the cast at the end only
  // reinterprets the result as the int that the client's calls are given.
  std::uint32_t hash = 2166136261u;
  for (const unsigned char byte : text) hash = (hash ^ byte) * 16777619u;
  return static_cast<int>(hash);
}

/// Unless the server has it already.
void UploadTemplate(const std::string& file, const std::string& text) {
  NuvraBase& client = NuvraBase::GetInstance();
  const int version = client.GetAppliVersion(), hash = HashTemplate(text);
  if (client.ConnectLangPackCheck(file, version, hash)) client.ConnectLangPackSet(file, version, hash, text);
}

}  // namespace

LanguageForm::LanguageForm(int mode) : MyFormBase(FORMID_LANGUAGE), mode_(mode) {}

bool LanguageForm::Init() {
  MyFormBase::Init();
  // Lowered before the first update, since OpenPanel passes mode_ on to the platform.
  if (mode_ == PANEL_WITH_TEMPLATES && !Language::IsLanguageCreate()) mode_ = PANEL_PLAIN;
  return true;
}

bool LanguageForm::Update() {
  if (!std::exchange(start_, true)) {
    OpenPanel();
    return true;
  }
  if (!NuvraPlugin::IsLanguagePanelFinish()) return true;
  NuvraPlugin::Texts answer = NuvraPlugin::GetLanguagePanelResult();
  // Guarantees both elements, so a short answer can be read without a check. A missing first
  // element means that nothing was chosen, and the form just closes.
  answer.resize(2);
  if (answer[0]) CarryOut(JInteger::ParseInt(*answer[0]), answer[1].value_or(""));
  return Pop();
}

void LanguageForm::AddCustomPack() {
  if (!Storage::Exists(Storage::MEDIA_DATAFOLDER, Language::CUSTOM_LANG_FILE)) return;
  const Bytes pack = Storage::Read(Storage::MEDIA_DATAFOLDER, false, Language::CUSTOM_LANG_FILE).value();
  const Language::LanguagePackInfo info = Language::GetLanguagePackInfo(pack);
  const std::string author = info.Author.value_or("");
  const std::string location = Language::GetCustomLanguagePackLocation().value_or(COPIED_PACK_LOCATION);
  // The last step on purpose: when reading or parsing fails earlier, languages_ is unchanged and
  // the panel opens without this row. A pack with title "A" and author "B" is listed as "A@B", one
  // without an author as "A".
  languages_.push_back({info.Title.value_or("") + (author.empty() ? "" : "@" + author), location});
}

void LanguageForm::OpenPanel() {
  for (const auto& pack : Language::GetSystemLanguagePackFiles()) languages_.push_back({pack.title, pack.file});
  service::Attempt(Language::CUSTOM_LANG_FILE, [this] { AddCustomPack(); });

  std::vector<std::string> titles;
  int current = 0;
  for (const auto& [title, file] : languages_) {
    // The row's index is the number of titles so far. When no row is the pack in use, row 0 stays
    // selected.
    if (file == Language::GetLanguagePackFile()) current = static_cast<int>(titles.size());
    titles.push_back(title);
  }
  // An address typed earlier in this run takes precedence over the stored one.
  if (!langDownloadUrl_) langDownloadUrl_ = Language::GetCustomLanguagePackLocation();
  NuvraPlugin::StartLanguagePanel(titles, current, langDownloadUrl_.value_or(""), mode_);
}

void LanguageForm::CarryOut(int choice, const std::string& argument) {
  if (choice == CHOICE_DOWNLOAD) return DownloadPack(argument);
  if (choice == CHOICE_TEMPLATES) return UploadTemplates(argument == "ja");
  if (choice == CHOICE_INFORMATION) canvas_->OpenBrowser(Config::HOST_SITE + "/language_pack_en.html");
  // Ends the negative commands too, including the information page above, which has no return of
  // its own. With 3 rows only 0 to 2 get past.
  if (choice < 0 || choice >= std::ssize(languages_)) return;
  const std::string& file = languages_[static_cast<std::size_t>(choice)].file;
  if (file != Language::GetLanguagePackFile()) Switch(file, std::nullopt);
}

void LanguageForm::Switch(const std::string& file, const std::optional<Bytes>& pack) {
  // The callback runs only when the pack was really set, and it belongs to the button drawn last,
  // which need not have opened this form.
  if (Language::SetLanguagePack(file, pack, true) && callback_) callback_();
}

void LanguageForm::DownloadPack(const std::string& url) {
  langDownloadUrl_ = url;
  const auto download = [url](HttpForm&, HttpForm::ResultData& data) {
    data.Add("pack", Http::Connect(url, std::nullopt, false));
  };
  const auto install = [url](HttpForm&, HttpForm::ResultData& data) {
    if (data.Succeed) return Switch(url, std::any_cast<Bytes>(data.Get("pack")));
    // The new panel goes first so that the error message lies above it. It shows the typed address
    // again, from langDownloadUrl_.
    FormManager::GetInstance()->Push(New<LanguageForm>(PANEL_AFTER_FAILURE));
    FormManager::GetInstance()->Push(SubForm::MakeDialog(data.Error));
  };
  const Ref<HttpForm> request = New<HttpForm>(download, install);
  // The failure is handled in `install`, which reopens the panel.
  request->ProcessError = false;
  Push(request);
}

void LanguageForm::UploadTemplates(bool japanese) {
  const auto upload = [japanese](HttpForm&, HttpForm::ResultData& data) {
    const auto sheet = Language::MakeLangPackTemplate(japanese, NuvraBase::GetInstance().GetAppliVersion(), true);
    // Cuts the extension: "x.csv" gives "x", and with a copy the two files become "x(org).csv" and
    // "x(cpy).csv". Without a copy the sheet's own name is used.
    const std::string base = sheet.file.substr(0, sheet.file.rfind('.'));
    const std::string orgFile = sheet.copyData ? base + "(org).csv" : sheet.file;
    const std::optional<std::string> copyFile = sheet.copyData ? std::optional(base + "(cpy).csv") : std::nullopt;
    UploadTemplate(orgFile, sheet.orgData);
    if (copyFile) UploadTemplate(*copyFile, *sheet.copyData);
    data.Add("orgFile", orgFile);
    data.Add("copyFile", copyFile);
  };
  const auto openPage = [](HttpForm&, HttpForm::ResultData& data) {
    // The casts must name exactly the types added in `upload`; any_cast throws on another one,
    // even on a plain string in place of the optional.
    NuvraBase::GetInstance().ConnectLangPackWeb(std::any_cast<std::string>(data.Get("orgFile")),
                                                std::any_cast<std::optional<std::string>>(data.Get("copyFile")));
  };
  Push(New<HttpForm>(upload, openPage));
}
