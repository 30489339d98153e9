/*
 * Takes a series of screenshots, brings each to the size its entry asks for and saves it as PNG.
 * Capture only asks for the permission and passes on to Capture2, which notes the state of the
 * game, pauses it and starts a CaptureRun on a worker. The worker waits between steps and lets the
 * UI thread do them: set the aspect ratio, then some frames later take the picture. At the end the
 * earlier state is put back, and only then are the file names handed over.
 */
#include <algorithm>
#include <utility>

#include "base/Numbers.h"
#include "engine/Player.h"
#include "engine/Screen.h"
#include "framework/app/FenroUtil.h"
#include "framework/app/IApplication.h"
#include "framework/app/screen/Canvas.h"
#include "framework/forms/FormManagerBase.h"
#include "framework/forms/touch/SurfaceBase.h"
#include "framework/graphics/Graphics.h"
#include "framework/graphics/images/Image.h"
#include "framework/platform/NuvraPlugin.h"
#include "framework/runtime/Log.h"
#include "framework/runtime/text/NumberText.h"
#include "framework/runtime/text/StringUtil.h"

namespace {

/// The game has laid itself out anew by then.
constexpr int FRAMES_BETWEEN_CAPTURE_STEPS = 10;
constexpr int SMALLEST_SCREENSHOT = 100;

struct CaptureTarget {
  std::optional<Size> size;
  std::string suffix;
};

// "1280:720,_a" gives the size 1280 x 720 and the suffix "_a". Nothing before the comma leaves
// `size` empty; otherwise both numbers must be there.
CaptureTarget ParseCaptureTarget(const std::string& entry) {
  const Array<std::string> parts = StringUtil::Split(entry, ",");
  CaptureTarget target{.suffix = parts.Length() > 1 ? parts[1] : ""};
  if (parts.empty() || parts[0].empty()) return target;
  const Array<std::string> sides = StringUtil::Split(parts[0], ":");
  target.size = Size(JInteger::ParseInt(sides[0]), JInteger::ParseInt(sides[1]));
  return target;
}

std::vector<std::string> StoreCaptureTables() {
  const std::pair screen(engine::Screen::Width(), engine::Screen::Height());
  if (screen == std::pair(1280, 720)) return {"1280:720,_1280_720_switch"};
  if (screen == std::pair(1920, 1080)) return {"1920:1080,_1920_1080_androidLand"};
  if (Config::LANDSCAPE_GAME) return {"2796:1290,_i67", "2732:2048,_iPro"};
  return {"1290:2796,_i67", "2048:2732,_iPro"};
}

/// In design units, without its last row of pixels.
Ref<Image> CutToView(const Ref<Image>& screenshot, const Rect& view) {
  const float scale = IApplication::GetCurrentApp().GetScaleRatio(false);
  // The scale is a percentage. At 200 a view of 960 x 1280 pixels becomes 480 x 639 units, cut
  // from 1279 rows. The 0.1 below offsets a quotient that float arithmetic leaves just under a
  // whole number.
  const auto inUnits = [scale](int pixels) { return static_cast<float>(pixels) * 100 / scale; };
  screenshot->Resize(ToInt(inUnits(view.Width) + 0.1f), ToInt(inUnits(view.Height) - 1 + 0.1f), view.X, view.Y,
                     view.Width, view.Height - 1);
  return screenshot;
}

/// Keeps the whole width. Rows are dropped at the bottom, or black ones added.
Ref<Image> ScaleToTarget(Ref<Image> screenshot, const Size& target) {
  if (target.Width < 1 || target.Height < 1) throw ArgumentOutOfRangeException("size of a capture");
  const int width = screenshot->GetWidth(), height = screenshot->GetHeight();
  // The rows that give the full width the target's proportions. For 1280:720 a screenshot 1920
  // wide needs 1080: at a height of 1200 the last 120 are dropped, at 1000 it gets 80 black ones.
  const int rows =
      ToInt(static_cast<float>(width) * static_cast<float>(target.Height) / static_cast<float>(target.Width) + 0.1f);
  if (height < rows) {
    const Ref<Image> padded = Image::CreateImage(width, rows);
    padded->Clear(Graphics::BLACK);
    padded->SetARGBPixels(0, 0, width, height, screenshot->GetARGBPixels(0, 0, width, height));
    screenshot = padded;
  }
  screenshot->Resize(target.Width, target.Height, 0, 0, width, rows);
  return screenshot;
}

}  // namespace

/// One series of pictures. A worker paces the steps, which run on the UI thread.
class FormManagerBase::CaptureRun : public JRunnable {
 public:
  CaptureRun(FormManagerBase& manager, Ref<SurfaceBase> view, std::vector<std::string> tables,
             OnCaptureCompleted method, bool saveToTmpDirectory)
      : manager_(manager),
        view_(std::move(view)),
        tables_(std::move(tables)),
        method_(std::move(method)),
        saveToTmpDirectory_(saveToTmpDirectory) {}

  void Prepare(bool fullscreen);
  void Run() override;

 private:
  void CaptureEntry(const CaptureTarget& target);
  void AfterSomeFrames(const std::function<void()>& step);
  /// False when the screen was too small.
  bool TakePicture(const CaptureTarget& target);
  void Save(const Image& picture, const std::string& suffix);
  void Restore();

  FormManagerBase& manager_;
  const Ref<SurfaceBase> view_;
  const std::vector<std::string> tables_;
  const OnCaptureCompleted method_;
  const bool saveToTmpDirectory_;
  // Read when the run is constructed, so before Prepare changes them. The initializer uses
  // manager_, which must stay declared above.
  const bool wasPaused_ = manager_.IsPause(), wasFullscreen_ = Canvas::GetInstance().IsFullscreen();
  const bool hadAdverts_ = Config::ADMOB_ENABLE;
  int stopFrame_ = IApplication::TotalFrames();  // of the last step
  std::vector<std::string> files_;
};

void FormManagerBase::CaptureRun::Prepare(bool fullscreen) {
  manager_.SetPause(true);
  if (Config::FENRO_EDITOR) Config::ADMOB_ENABLE = false;
  if (fullscreen) Canvas::GetInstance().Fullscreen(true);
  // Set last, as the canvas ignores a switch to or from fullscreen while it is set.
  manager_.capturing_ = true;
}

void FormManagerBase::CaptureRun::Run() {
  bool complete = false;
  try {
    for (const std::string& entry : tables_) CaptureEntry(ParseCaptureTarget(entry));
    complete = true;
  } catch (const ThreadAbortException&) {
    throw;
  } catch (const std::exception& failure) {
    Log::Info("Capture", std::current_exception());
    NuvraPlugin::ShowToast(failure.what());
  }
  // Reached after success and after a failed entry, and before the callback, which thus finds the
  // capture ended.
  Host::Get().RunOnUiThread([this] { Restore(); }, true);
  // A picture that could not be converted or saved is only logged, so there may be fewer names
  // than entries.
  if (complete && method_) method_(files_);
}

void FormManagerBase::CaptureRun::CaptureEntry(const CaptureTarget& target) {
  // Both steps are repeated while the screenshot is too small. `taken` is a local that the second
  // step writes, so this relies on the UI call returning only after the step has run.
  for (bool taken = false; !taken;) {
    AfterSomeFrames([&] {
      if (target.size) Canvas::GetInstance().SetAspectRatio(target.size->Width, target.size->Height);
    });
    AfterSomeFrames([&] { taken = TakePicture(target); });
  }
}

void FormManagerBase::CaptureRun::AfterSomeFrames(const std::function<void()>& step) {
  while (IApplication::TotalFrames() - stopFrame_ < FRAMES_BETWEEN_CAPTURE_STEPS) JThread::Sleep(1);
  Host::Get().RunOnUiThread(step, true);
  // Counted from the end of the step: one that ends in frame 120 lets the next begin in frame 130
  // at the earliest.
  stopFrame_ = IApplication::TotalFrames();
}

bool FormManagerBase::CaptureRun::TakePicture(const CaptureTarget& target) {
  const auto screenshot = New<Image>(std::make_shared<engine::Texture2D>(engine::Player::Get().Screenshot()));
  if (std::max(screenshot->GetWidth(), screenshot->GetHeight()) < SMALLEST_SCREENSHOT) return false;
  try {
    Save(*(target.size ? ScaleToTarget(screenshot, *target.size) : CutToView(screenshot, view_->GetRect())),
         target.suffix);
  } catch (const Exception&) {
    // Still counts as taken: a size that can't be made would fail again each time, and false would
    // repeat it without end.
    Log::Info("Capture", std::current_exception());
  }
  return true;
}

void FormManagerBase::CaptureRun::Save(const Image& picture, const std::string& suffix) {
  // A PID of 7 and the suffix "_i67" give "{date}_gm007_i67.png".
  const std::string name = "{date}_gm" + StringUtil::FormatString(Config::PID, 3, '0') + suffix + ".png";
  const Bytes png = FenroUtil::EncodeToPNG(*picture.GetTexture2D());
  std::string file;
  if (saveToTmpDirectory_) {
    NuvraPlugin::SaveToTmpCaptureDirectory(name, png, file);
  } else {
    NuvraPlugin::SaveToSd(name, png, file);
  }
  if (!file.empty()) files_.push_back(file);
}

void FormManagerBase::CaptureRun::Restore() {
  // First, or the canvas would ignore the switch.
  manager_.capturing_ = false;
  Canvas& canvas = Canvas::GetInstance();
  if (canvas.IsFullscreen() != wasFullscreen_) canvas.Fullscreen(wasFullscreen_);
  canvas.SetAspectRatio();
  Config::ADMOB_ENABLE = hadAdverts_;
  // The earlier value, so that a game which was already paused stays so.
  manager_.SetPause(wasPaused_);
}

void FormManagerBase::Capture(const Ref<SurfaceBase>& view, const std::vector<std::string>& captureTables,
                              OnCaptureCompleted method, bool saveToTmpDirectory, bool fullscreen) {
  // Copies the arguments, since the answer can come after Capture has returned. Without the
  // permission `method` isn't called.
  const auto start = [=, this](bool permitted) {
    if (permitted) Capture2(view, captureTables, method, saveToTmpDirectory, fullscreen);
    return true;
  };
  IApplication::GetCurrentApp().RequestPermission(Permissions::WRITE_EXTERNAL_STORAGE, std::nullopt, false, start);
}

void FormManagerBase::Capture2(const Ref<SurfaceBase>& view, const std::vector<std::string>& captureTables,
                               OnCaptureCompleted method, bool saveToTmpDirectory, bool fullscreen) {
  if (capturing_) return;
  const auto run = New<CaptureRun>(*this, view, captureTables.empty() ? StoreCaptureTables() : captureTables,
                                   std::move(method), saveToTmpDirectory);
  run->Prepare(fullscreen);
  JThread(run).Start();
}
