/*
 * Puts a message to the player on one of two paths, chosen by Config::GUI_DIALOG. When it is off,
 * ShowNative waits for the device and its return value is the answer. When it is on, Start pushes
 * a screen from the UI thread and the answer arrives later through Finish. Both paths end by
 * giving the answer to OpenLink.
 */
#include "framework/app/dialogs/Dialog.h"

#include <utility>

#include "base/Array.h"
#include "framework/app/IApplication.h"
#include "framework/app/dialogs/StockScreens.h"
#include "framework/app/screen/Canvas.h"
#include "framework/forms/FormManagerBase.h"
#include "framework/language/Language.h"
#include "framework/platform/NuvraPlugin.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/text/StringUtil.h"

std::vector<Ref<Dialog>> Dialog::open_;

Dialog::Dialog(int kind, const std::string& title) : kind_(kind), title_(Language::TranslateText(title, true)) {}

void Dialog::SetText(const std::string& text) {
  const Array<std::string> parts = StringUtil::Split(text, "\t");
  // Translation comes before the replacement, so a "<br>" that the translated text brings along
  // becomes a line break too.
  text_ = parts.empty() ? "" : StringUtil::Replace(Language::TranslateText(parts[0], true), "<br>", "\n");
  link_ = parts.Length() > 1 ? parts[1] : "";
}

int Dialog::ShowSelection() {
  if (!Config::GUI_DIALOG) return ShowNative();
  Show(nullptr);
  return -1;
}

void Dialog::Show(OnFinishMethod onFinish) {
  onFinish_ = std::move(onFinish);
  if (Config::GUI_DIALOG) return Start();
  const int result = ShowNative();
  if (onFinish_) onFinish_(result);
}

void Dialog::Start() const {
  // The copy is shared by open_ and the callback of the screen, so later changes to this object
  // don't reach the open dialog.
  const auto open = [dialog = New<Dialog>(*this)] {
    FormManagerBase* const manager = IApplication::GetCurrentApp().GetFormManager();
    if (!manager || !StockScreens::dialog) throw InvalidOperationException("there is no screen for dialogs");
    open_.push_back(dialog);
    manager->Push(StockScreens::dialog(dialog->kind_, dialog->title_, dialog->text_, dialog->JoinedButtons(),
                                       [dialog](int result) { dialog->Finish(result); }));
  };
  Host::Get().RunOnUiThread(open, true);
}

void Dialog::Finish(int result) {
  // It leaves the list before the handler runs, so Current() no longer returns it there, and a
  // dialog that the handler opens becomes the newest.
  std::erase_if(open_, [this](const Ref<Dialog>& dialog) { return dialog.get() == this; });
  if (onFinish_) onFinish_(result);
  OpenLink(result);
}

int Dialog::ShowNative() {
  const int result = NuvraPlugin::ShowDialog(kind_, title_, text_, JoinedButtons(), marked_);
  OpenLink(result);
  Canvas::GetInstance().ClearKeyBuffer();
  return result;
}

void Dialog::OpenLink(int result) const {
  if (!link_.empty() && (result == BUTTON_OK || result == BUTTON_YES)) Canvas::GetInstance().OpenBrowser(link_);
}

std::optional<std::string> Dialog::JoinedButtons() const {
  // No value asks for the standard labels of the kind. A label must not contain a comma, because
  // the joined text is split there again.
  if (buttons_.empty()) return std::nullopt;
  return StringUtil::Join(",", buttons_);
}
