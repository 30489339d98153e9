/*
 * Answers a game's questions about the device, the PC window and the editor's switches, and posts
 * forms to a server. Most methods just pass the call on to the helper or member that owns the
 * state. A post is a routine spread over frames: DoProcOnSrv clears ret_, waits in CheckTimeOut
 * and then stores the answer for GetRetOfSrvProc. The application has one ret_ for all posts, so
 * an answer has to be read before the next post starts.
 */
#include <utility>

#include "engine/Player.h"
#include "engine/system/Files.h"
#include "framework/app/IApplication.h"
#include "framework/app/LaunchArguments.h"
#include "framework/app/input/KInput.h"
#include "framework/app/screen/Canvas.h"
#include "framework/app/screen/ScreenOrientation.h"
#include "framework/app/services/Nuvralib.h"
#include "framework/app/services/ServerPost.h"
#include "framework/io/storage/PlayerPrefs.h"
#include "framework/platform/NuvraPlugin.h"
#include "framework/runtime/JSystem.h"
#include "framework/runtime/Log.h"

using engine::Player;

namespace {

// Only the exact text "on" counts, so a stored "ON" or "1" is off.
bool IsSwitchedOn(const std::string& key, const std::string& standard) {
  return PlayerPrefs::GetString(key, standard) == "on";
}

/// A request that nobody holds is cancelled.
engine::Routine HoldUntilFinished(Ref<ServerPost> request) {
  while (!request->IsFinished()) co_await engine::NextFrame{};
}

}  // namespace

// Permissions

void IApplication::RequestPermission(const std::string& permissionName, const std::optional<std::string>& message,
                                     bool reboot, OnRequestPermissionResult method) {
  permissions_.Request(permissionName, message, reboot, std::move(method));
}

void IApplication::RequestPermission(Permissions::Kind kind, const std::optional<std::string>& message, bool reboot,
                                     OnRequestPermissionResult method) {
  RequestPermission(GetPermissionName(kind), message, reboot, std::move(method));
}

void IApplication::ShowPermissionError(const std::string& /*permissionName*/,
                                       const std::optional<std::string>& message) {
  // The permission's name has no influence on what is shown; only the message does.
  Permissions::ShowError(message);
}

// Orientation

int IApplication::GetOrientation() { return ScreenOrientation::Get(); }
void IApplication::SetOrientation(int orientation) { ScreenOrientation::Set(orientation); }
void IApplication::ResetOrientation() { ScreenOrientation::Reset(); }
bool IApplication::IsSide() { return ScreenOrientation::IsSide(); }
bool IApplication::IsAutoOrientation() { return ScreenOrientation::IsAuto(); }

// Questions to the device

int IApplication::GetBattery() { return NuvraPlugin::GetBatteryInfo()[1]; }

bool IApplication::IsBatteryCharging() {
  constexpr int charging = 2;
  // The first entry of the battery info is the state, the second what GetBattery returns. Every
  // state other than 2 counts as not charging.
  return NuvraPlugin::GetBatteryInfo()[0] == charging;
}

bool IApplication::IsTablet() { return NuvraPlugin::IsTablet(); }
int IApplication::GetSystemBarHeight() { return NuvraPlugin::GetSystemBarHeight(); }
std::string IApplication::GetPackageName() { return NuvraPlugin::GetPackageName(); }
std::optional<std::string> IApplication::GetProperty(std::string_view key) { return JSystem::GetProperty(key); }
Ref<ResourceManager> IApplication::GetResource() { return Nuvralib::resource; }

std::vector<std::string> IApplication::GetLaunchArguments() {
  // Missing arguments are split like an empty text, so callers need no case of their own for them.
  return LaunchArguments::Split(NuvraPlugin::GetLaunchArguments().value_or(""));
}

Bytes IApplication::LoadBytes(const std::string& path) {
  std::optional<Bytes> content = engine::Files::Read(path);
  if (!content) throw FileNotFoundException(path);
  // The move is needed to avoid a copy: the bytes lie inside the optional, so a plain return would
  // not move them.
  return std::move(*content);
}

// On a PC and in the editor

void IApplication::SetScreenLimit(bool enable) {
  // Set before the layout is adjusted, so that the surfaces are placed anew at once and not only
  // before the next rendering.
  screenLimit_ = enable;
  AdjustLayout();
}

Point IApplication::GetMouseCursor() const {
  const bool usesMouse = Canvas::GetInstance().GetCurrentInputDevice() == InputDevices::Mouse;
  return Config::APPLI_TYPE == Config::APPLITYPE_STEAM && usesMouse ? mouseCursor_ : Point::Null;
}

bool IApplication::IsPaintModeEnable() {
  if (!Config::FENRO_EDITOR) return false;
  // Read once per run: a change of this switch shows after a restart, while the two switches below
  // are read at every call in the editor.
  static const bool enable = IsSwitchedOn("DEVCMD_PAINTMODE", "off");
  return enable;
}

// Outside the editor the stored switches are ignored: this one is then always true, paint mode and
// time skip always false.
bool IApplication::IsMetaKeyEnable() { return !Config::FENRO_EDITOR || IsSwitchedOn("DEVCMD_METAKEY", "on"); }
bool IApplication::IsTimeSkipEnable() { return Config::FENRO_EDITOR && IsSwitchedOn("DEVCMD_TIMESKIP", "on"); }

// Posts

engine::Routine IApplication::DoProcOnSrv(std::string url, std::vector<std::string> keys) {
  // Until the new post has ended, GetRetOfSrvProc gives an empty text and not the answer to an
  // earlier one.
  GetCurrentApp().ret_.clear();
  const Ref<ServerPost> request = New<ServerPost>(url, keys);
  co_await CheckTimeOut(request, TIMEOUT_SEC);
  GetCurrentApp().ret_ = request->Answer();
}

// Looks at the request once per frame, so with a timeout of 10 it is given up in the first frame
// that begins at least 10 seconds after the start. The caller learns of a timeout only through the
// request itself.
engine::Routine IApplication::CheckTimeOut(Ref<ServerPost> request, float timeout) {
  const float begin = Player::Get().SecondsSinceStart();
  while (!request->IsFinished() && Player::Get().SecondsSinceStart() - begin < timeout) co_await engine::NextFrame{};
  if (!request->IsFinished()) {
    Log::Info("TimeOut");
    request->GiveUp();
    // The caller may drop its reference right after this routine, and that would cancel the
    // request. The extra routine holds one until the request has finished by itself.
    Player::Get().StartRoutine(HoldUntilFinished(request));
  }
  // Even a request that was finished at the first look costs one frame, so the caller never goes
  // on within the same frame.
  co_await engine::NextFrame{};
}

// The application's own dialogs

void IApplication::StartGUI_Input(const std::string& title, const std::string& text, int /*mode*/,
                                  const std::string& positive, const std::string& negative) {
  guiDialog_.StartInput(title, text, positive, negative);
}

void IApplication::StartGUI_Dialog(int kind, const std::string& title, const std::string& text,
                                   const std::optional<std::string>& buttons) {
  guiDialog_.StartDialog(kind, title, text, buttons);
}

void IApplication::EndGUI_InputOK() { guiDialog_.End(NuvraPlugin::INPUT_IDOK); }
void IApplication::EndGUI_InputCancel() { guiDialog_.End(NuvraPlugin::INPUT_IDCANCEL); }
