#include "framework/app/HostServices.h"

#include "framework/app/debug/ActionReplay.h"
#include "framework/app/dialogs/Dialog.h"
#include "framework/app/screen/Canvas.h"
#include "framework/forms/FormManagerBase.h"
#include "framework/language/Language.h"
#include "framework/language/ResourceLanguage.h"
#include "framework/platform/DisplayMetrics.h"
#include "framework/platform/NuvraPlugin.h"
#include "framework/service/NuvraBase.h"

std::string HostServices::Translate(const std::string& text, const std::string& arguments) {
  return Language::LT(text, arguments);
}

std::string HostServices::TranslateText(const std::string& text, bool tabCheck) {
  return Language::TranslateText(text, tabCheck);
}

bool HostServices::Japanese() { return Language::Japanese(); }
bool HostServices::JapanesePackage() { return Language::JapanesePackage(); }
std::string HostServices::LanguageCode() { return Language::GetLanguageCode(); }
std::string HostServices::LanguageFolder() { return Language::GetFolder(); }

std::vector<std::string> HostServices::LanguagePackFolders() {
  return ResourceLanguage::IsUsed() ? Language::GetLanguagePackFolders() : std::vector<std::string>();
}

int HostServices::InputDevice() {
  const Canvas* const canvas = Canvas::GetInstance(false);
  return static_cast<int>(canvas ? canvas->GetCurrentInputDevice() : InputDevices::Unknown);
}

std::vector<std::string> HostServices::PreferenceKeys() { return NuvraPlugin::GetPreferenceKeys(); }
std::optional<Bytes> HostServices::GetPreference(const std::string& key) { return NuvraPlugin::GetPreference(key); }
void HostServices::PutPreference(const std::string& key, const Bytes& value) { NuvraPlugin::PutPreference(key, value); }
void HostServices::RemovePreference(const std::string& key) { NuvraPlugin::RemovePreference(key); }

float HostServices::DisplayDensity() { return DisplayMetrics::Density; }
void HostServices::ShowToast(const std::string& text) { NuvraPlugin::ShowToast(text); }

bool HostServices::SetClockTime(std::int64_t millis, int precision) {
  return NuvraPlugin::SetClockTime(millis, precision);
}

std::int64_t HostServices::GetClockTime() { return NuvraPlugin::GetClockTime(); }

void HostServices::ConnectTime() {
  const ConnectObject scope = NuvraBase::ReadyConnection();
  NuvraBase::GetInstance().ConnectTime();
}

void HostServices::OnSaveGameBegin() { NuvraBase::GetInstance().OnSaveGameBegin(); }
void HostServices::OnSaveGameEnd() { NuvraBase::GetInstance().OnSaveGameEnd(); }

bool HostServices::IsReplaying() { return ActionReplay::Mode() != ActionReplay::Modes::None; }

std::vector<const void*> HostServices::ActiveForms() {
  std::vector<const void*> forms;
  const FormManagerBase* const manager = FormManagerBase::GetInstance();
  for (int index = 0; manager && index < manager->GetFormsNum(); ++index) {
    const Ref<FormBase> form = manager->GetForm(index);
    if (form->IsAlive()) forms.push_back(form.get());
  }
  return forms;
}

const void* HostServices::TopForm() { return FormManagerBase::FindTopForm().get(); }

int HostServices::FormCount() {
  const FormManagerBase* const manager = FormManagerBase::GetInstance();
  return manager ? manager->GetFormsNum() : 0;
}

bool HostServices::AskYesNo(const std::string& title, const std::string& text) {
  Dialog dialog(Dialog::DIALOG_YESNO, title);
  dialog.SetText(text);
  return dialog.Show() == Dialog::BUTTON_YES;
}
