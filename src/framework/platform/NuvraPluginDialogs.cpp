/*
 * Puts the device's dialogs, text input and language choice behind NuvraPlugin, or the
 * application's own screens where Config says so. The blocking calls return the player's answer
 * itself. The panels are started, polled for their end and then read, in that order, and the
 * Config switch must not change in between. Questions reach the UI thread through plugin::Ask,
 * which brings back an answer, and orders through plugin::Tell. Between the calls isFepPanelOpen_
 * and languageResults carry the state.
 */
#include <utility>

#include "framework/app/IApplication.h"
#include "framework/app/dialogs/StockScreens.h"
#include "framework/forms/FormManagerBase.h"
#include "framework/language/Language.h"
#include "framework/platform/NuvraPlugin.h"
#include "framework/platform/PluginCall.h"
#include "framework/platform/StringUtil.h"
#include "framework/runtime/Config.h"

using engine::Device;
using Texts = NuvraPlugin::Texts;

namespace {

/// Shared with the language screen from its opening until the result is taken; null otherwise.
Ref<Texts> languageResults;

IApplication& App() { return IApplication::GetCurrentApp(); }

/// Asks with a dialog of the device, which holds up the frames until it is answered.
template <class Question>
auto AskBlocking(Question question) {
  // Both steps run in one task, so nothing else on the UI thread comes between the preparation and
  // the dialog. Without an application there is nothing to prepare, and the question is still
  // asked.
  return plugin::Ask([question](Device& device) {
    if (IApplication::Exists()) App().PrepareBlockingDialog();
    return question(device);
  });
}

/// The result of the application's own text input, in the form of the device's.
Texts GetGuiResult() {
  // Any answer but INPUT_IDOK gives two entries without a text, so a caller can read both places
  // whatever the player did.
  if (App().GetGUI_Result() != NuvraPlugin::INPUT_IDOK) return Texts(2);
  return {App().GetGUI_InputText(), App().GetGUI_InputText()};
}

void PushLanguageScreen(const std::vector<std::string>& languages, int index, const std::string& customPackLocation) {
  FormManagerBase* const manager = App().GetFormManager();
  if (!manager || !StockScreens::languageSelect) throw InvalidOperationException("there is no screen for languages");
  // The screen fills this very object, and GetLanguagePanelResult reads it later. It is made after
  // the check, so a failed opening leaves the earlier reference alone.
  languageResults = New<Texts>(2);
  manager->Push(StockScreens::languageSelect(languages, index, customPackLocation, languageResults));
}

}  // namespace

void NuvraPlugin::ShowToast(const std::string& text, int duration) {
  plugin::Tell([=](Device& device) { device.ShowToast(text, duration); });
}

int NuvraPlugin::ShowDialog(int kind, const std::string& title, const std::string& text,
                            const std::optional<std::string>& buttons, int marked) {
  return AskBlocking(
      [=](Device& device) { return Config::GUI_DIALOG ? -1 : device.ShowDialog(kind, title, text, buttons, marked); });
}

std::string NuvraPlugin::ImeOnBlock(const std::string& text, int displayMode, int inputMode) {
  return AskBlocking([=](Device& device) { return device.InputText(text, displayMode, inputMode); });
}

Texts NuvraPlugin::ShowFepPanel(const std::string& title, const std::string& text, int mode,
                                const std::string& positive, const std::string& negative, int maxLength) {
  // The device's answer is a single escaped string, which is split into texts here, after the
  // wait.
  return native::StringUtil::GetStrArray(AskBlocking([=](Device& device) {
    // The application's own text input needs frames.
    if (Config::GUI_INPUTPANEL) throw Exception("\t\t<<< DA ME DEATH >>>\tCustom Keyboard Change! [A]\t\t");
    return device.ShowInputPanel(title, text, mode, positive, negative, maxLength);
  }));
}

void NuvraPlugin::StartFepPanel(const std::string& title, const std::string& text, int mode,
                                const std::string& positive, const std::string& negative, int maxLength) {
  plugin::Tell([=](Device& device) {
    if (Config::GUI_INPUTPANEL) return App().StartGUI_Input(title, text, mode, positive, negative);
    device.StartInputPanel(title, text, mode, positive, negative, maxLength);
    // Stands for the device's panel alone. While it is set, GetWidth, GetHeight and GetScaleRatio
    // work with kept values.
    isFepPanelOpen_ = true;
  });
}

bool NuvraPlugin::IsFepPanelFinish() {
  return plugin::Ask([](Device& device) {
    const bool finished = Config::GUI_INPUTPANEL ? App().IsEndGUI() : device.InputPanelFinished();
    // This poll clears the flag, so a caller should go on asking until it gets true; until then
    // the screen sizes stay at their kept values.
    if (finished) isFepPanelOpen_ = false;
    return finished;
  });
}

Texts NuvraPlugin::GetFepPanelResult() {
  return plugin::Ask([](Device& device) {
    return Config::GUI_INPUTPANEL ? GetGuiResult() : native::StringUtil::GetStrArray(device.InputPanelResult());
  });
}

void NuvraPlugin::StartLanguagePanel(const std::vector<std::string>& languages, int index,
                                     const std::string& customPackLocation, int mode) {
  plugin::Tell([=](Device& device) {
    if (IApplication::Exists()) App().Deactivate();
    if (Config::FORM_LANGUAGESELECT) return PushLanguageScreen(languages, index, customPackLocation);
    device.StartLanguagePanel(languages, index, customPackLocation, mode);
  });
  Language::SaveNewLanguage();
}

bool NuvraPlugin::IsLanguagePanelFinish() {
  // Whoever opened the screen isn't updated before that has closed.
  if (Config::FORM_LANGUAGESELECT || Config::BUILD_TYPE == Config::BUILDTYPE_HATCH) return true;
  return plugin::Ask([](Device& device) { return device.LanguagePanelFinished(); });
}

Texts NuvraPlugin::GetLanguagePanelResult() {
  return plugin::Ask([](Device& device) {
    if (!Config::FORM_LANGUAGESELECT) return native::StringUtil::GetStrArray(device.LanguagePanelResult());
    // Takes the results and clears the shared reference in one step. A second call, or one without
    // an opened screen, finds null and gets two entries without a text.
    const Ref<Texts> results = std::exchange(languageResults, nullptr);
    return results ? *results : Texts(2);
  });
}
