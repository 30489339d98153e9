/*
 * Reports a failed start from a worker thread: the dialog is opened on the UI thread, while the
 * worker sleeps and polls until the form has finished. It must not be called on the UI thread,
 * which would then wait for itself.
 */
#include "framework/app/services/XboxManager.h"

#include "framework/app/IApplication.h"
#include "framework/app/dialogs/Dialog.h"
#include "framework/app/dialogs/StockScreens.h"
#include "framework/forms/FormManagerBase.h"
#include "framework/language/Language.h"
#include "framework/runtime/text/NumberText.h"

void XboxManager::ShowErrorDialog(const std::string& title, int code) {
  constexpr int pollMillis = 50, millisAfterwards = 1000;
  const auto open = [heading = title + " " + JInteger::ToHexString(code)] {
    FormManagerBase* const manager = IApplication::GetCurrentApp().GetFormManager();
    if (!manager || !StockScreens::dialog) throw InvalidOperationException("there is no screen for dialogs");
    const bool japanese = Language::Japanese();
    const Ref<FormBase> form =
        StockScreens::dialog(Dialog::DIALOG_ERROR, heading, japanese ? "起動に失敗しました" : "Startup failed.",
                             japanese ? "再試行" : "Retry", nullptr);
    manager->Push(form);
    return form;
  };
  // Holding the reference keeps the form valid for polling after the manager has dropped it.
  const Ref<FormBase> dialog = IApplication::GetCurrentApp().RunOnUiThread(open, true);
  while (dialog->GetProcessMode() != FormBase::MODE_FINISH) JThread::Sleep(pollMillis);
  JThread::Sleep(millisAfterwards);
}
