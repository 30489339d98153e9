#include "framework/app/debug/ScreenCapture.h"

#include <string>
#include <utility>

#include "engine/render/Pixmap.h"
#include "engine/Player.h"
#include "framework/forms/FormManagerBase.h"
#include "framework/platform/NuvraPlugin.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/Log.h"
#include "framework/runtime/text/StringUtil.h"

namespace {

/// Pictures of the sizes that stores ask for say so in their names.
std::string SizeName(const engine::Pixmap& picture) {
  if (picture.width == 1280 && picture.height == 720) return "_1280_720_switch";
  if (picture.width == 1920 && picture.height == 1080) return "_1920_1080_androidLand";
  return "";
}

}  // namespace

bool ScreenCapture::TakeWish() {
  if (!std::exchange(wanted_, false)) return false;
  if (FormManagerBase* const manager = FormManagerBase::GetInstance()) manager->SetPause(false);
  return true;
}

void ScreenCapture::Save() {
  const engine::Pixmap picture = engine::Player::Get().Screenshot();
  Log::Info("Screen(" + std::to_string(picture.width) + "," + std::to_string(picture.height) + ")");
  const std::string product = StringUtil::FormatString(Config::PID, 3, '0');
  NuvraPlugin::SaveToSd("{date}_gm" + product + SizeName(picture) + ".png", engine::EncodePng(picture));
}
