/*
 * Asks the device for permissions and brings its answers back to the callers. Request either
 * answers at once, when the permission is held or asking would be in vain, or stores a record and
 * asks the device. OnPermit and OnNotPermit then take the oldest record of that name and call its
 * method. The list of records is guarded by a lock, since requests may come from any thread.
 */
#include "framework/app/services/Permissions.h"

#include <algorithm>
#include <utility>

#include "framework/app/IApplication.h"
#include "framework/app/dialogs/Dialog.h"
#include "framework/forms/FormManagerBase.h"
#include "framework/io/storage/PlayerPrefs.h"
#include "framework/platform/NuvraPlugin.h"

namespace {

/// With the last screen the program ends.
void CloseAllScreens(int /*answer*/ = 0) {
  IApplication& application = IApplication::GetCurrentApp();
  FormManagerBase* const manager = application.GetFormManager();
  if (manager) manager->RemoveAllForms();
  if (!manager || manager->GetFormsNum() == 0) application.Terminate();
}

/// Counts the requests. From the second one on the device may know that it would ask in vain.
bool IsRefused(const std::string& name) {
  // The key uses the part after the last dot, as in "REQUEST_WRITE_EXTERNAL_STORAGE"; a name
  // without a dot is used whole.
  const std::string key = "REQUEST_" + name.substr(name.rfind('.') + 1);
  const int count = PlayerPrefs::GetInt(key, 1);
  PlayerPrefs::SetInt(key, count + 1);
  PlayerPrefs::Save();
  // The count starts at 1, so the first request never consults the device here.
  return count > 1 && NuvraPlugin::CheckPermissionConfirmAfter(name);
}

}  // namespace

std::string Permissions::NameOf(Kind kind) {
  return kind == WRITE_EXTERNAL_STORAGE ? "android.permission.WRITE_EXTERNAL_STORAGE" : "";
}

void Permissions::Request(const std::string& name, const std::optional<std::string>& message, bool reboot,
                          OnResult method) {
  if (NuvraPlugin::HasPermission(name)) {
    if (method) Host::Get().RunOnUiThread([method] { method(true); }, true);
    return;
  }
  if (IsRefused(name)) {
    const auto tell = [=] {
      if (method && method(false)) ShowError(message);
    };
    return Host::Get().RunOnUiThread(tell, true);
  }
  if (message) {
    Dialog dialog(Dialog::DIALOG_INFO, "確認");
    dialog.SetText(*message);
    dialog.Show();
  }
  {
    // The record must be stored before the device is asked, or a quick answer would find nothing.
    // The lock is released first, because Take needs it too.
    const std::lock_guard lock(lock_);
    requests_.push_back({name, reboot, std::move(method)});
  }
  NuvraPlugin::RequestPermission2(name);
}

void Permissions::OnPermit(const std::string& name) {
  // Noted even when no request is waiting for this name.
  lastPermitted_ = name;
  const std::optional<Record> request = Take(name);
  if (!request) return;
  if (request->method) request->method(true);
  if (!request->reboot) return;
  Dialog dialog(Dialog::DIALOG_INFO, "確認");
  dialog.SetText("アプリを再起動してください。");
  dialog.Show(CloseAllScreens);
}

void Permissions::OnNotPermit(const std::string& name) {
  lastNotPermitted_ = name;
  const std::optional<Record> request = Take(name);
  if (request && request->method && request->method(false)) ShowError(std::nullopt);
}

void Permissions::ShowError(const std::optional<std::string>& message) {
  Dialog dialog(Dialog::DIALOG_INFO, message ? "確認" : "ｴﾗｰ");
  dialog.SetText(message.value_or("アプリ情報>権限から権限を許可して頂く必要があります。"));
  dialog.Show();
  if (message) NuvraPlugin::ShowDetailsSettings();
}

// One answer settles one request. The record is moved out under the lock and its method runs later
// without it, so that method may call Request again.
std::optional<Permissions::Record> Permissions::Take(const std::string& name) {
  const std::lock_guard lock(lock_);
  const auto found = std::ranges::find(requests_, name, &Record::name);
  if (found == requests_.end()) return std::nullopt;
  Record request = std::move(*found);
  requests_.erase(found);
  return request;
}
