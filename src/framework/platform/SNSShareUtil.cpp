/*
 * Shares a text, a link and perhaps a picture through the device's chooser. ShareText and
 * ShareScreenshot2 prepare the message and end in Share, which opens the chooser at once or, for a
 * picture, starts a routine that waits for the file. ShareScreenshot2 first has the form manager
 * capture the game's view and goes on in a callback.
 */
#include "framework/platform/SNSShareUtil.h"

#include "engine/Player.h"
#include "framework/app/screen/Canvas.h"
#include "framework/forms/FormManagerBase.h"
#include "framework/language/Language.h"
#include "framework/platform/NuvraPlugin.h"
#include "framework/runtime/Host.h"
#include "framework/runtime/Log.h"
#include "framework/runtime/text/StringUtil.h"

namespace {

// The translation comes first, so a "<br>" that it brings in is replaced as well.
std::string PrepareMessage(const std::string& text) { return StringUtil::Replace(Language::LT(text), "<br>", "\n"); }

// Takes its arguments by value, because the routine lives on over several frames after Share has
// returned.
engine::Routine ShareWhenWritten(std::string text, std::string url, std::string imagePath) {
  while (!NuvraPlugin::FileExists(imagePath)) co_await engine::NextFrame{};
  // Its writer may not have finished.
  co_await engine::NextFrame{};
  NuvraPlugin::ShowShareChooser(text, url, imagePath);
}

}  // namespace

void SNSShareUtil::ShareText(const std::string& text, const std::optional<std::string>& url) {
  Share(PrepareMessage(text), url.value_or(""), std::nullopt);
}

void SNSShareUtil::Share(const std::string& text, const std::string& url, const std::optional<std::string>& imagePath) {
  if (!imagePath) return NuvraPlugin::ShowShareChooser(text, url, "");
  engine::Player::Get().StartRoutine(ShareWhenWritten(text, url, *imagePath));
}

void SNSShareUtil::ShareScreenshot(const std::string& /*text*/, const std::optional<std::string>& /*url*/,
                                   OnCaptureCompleted method) {
  constexpr int delayMillis = 2000;
  Log::Info("ストレージにアクセス出来ないのでこの機能は廃止中");
  JThread([method = std::move(method)] {
    // Sleeps on a thread of its own, so the UI thread isn't held up.
    JThread::Sleep(delayMillis);
    if (method) Host::Get().RunOnUiThread(method, true);
  }).Start();
}

void SNSShareUtil::ShareScreenshot2(const std::string& text, const std::optional<std::string>& url,
                                    OnCaptureCompleted method) {
  FormManagerBase* const manager = FormManagerBase::GetInstance();
  if (!manager) throw InvalidOperationException("there is no screen to share");
  const auto share = [message = PrepareMessage(text), url, method](const std::vector<std::string>& files) {
    // Comes before the test for files, so the caller hears of the end even when there is no
    // picture.
    if (method) method();
    if (files.empty()) return;
    // One table was asked for, so the first name is enough. Its file may still be missing, which
    // Share allows for.
    const std::string path = NuvraPlugin::GetSdPath(files.front());
    Log::Println("[SNSShareUtil.ShareScreenshot] textureUrl = " + path);
    Share(message, url.value_or(""), path);
  };
  const auto onCaptured = [share](const std::vector<std::string>& files) {
    // Share must run on the UI thread, whichever thread reports the capture.
    Host::Get().RunOnUiThread([share, files] { share(files); }, true);
  };
  // Must come before the capture, or it could remove the new picture.
  NuvraPlugin::DeleteTmpCaptureDirectory();
  manager->Capture(Canvas::GetInstance().GetGameView(), GetCaptureTables(), onCaptured, false, true);
}

std::vector<std::string> SNSShareUtil::GetCaptureTables() {
  const Canvas& canvas = Canvas::GetInstance();
  // A canvas of 1280 by 720 gives "1280:720,_share_screenshot".
  return {std::to_string(canvas.GetWidth()) + ":" + std::to_string(canvas.GetHeight()) + ",_share_screenshot"};
}
