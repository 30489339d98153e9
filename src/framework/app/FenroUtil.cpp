#include "framework/app/FenroUtil.h"

#include <algorithm>
#include <vector>

#include "engine/Player.h"
#include "engine/device/Device.h"
#include "engine/system/Files.h"
#include "framework/runtime/text/StringUtil.h"

namespace {

/// Of "2022.3.21f1" the numbers 2022, 3 and 21.
std::vector<int> NumbersOf(const std::string& version) {
  const std::size_t begin = version.find_first_not_of(" \t\r\n");
  if (begin == version.npos) return {};
  const std::size_t end = std::min(version.find_first_not_of("0123456789.", begin), version.size());
  return StringUtil::SplitIntegers(version.substr(begin, end - begin), ".");
}

}  // namespace

bool FenroUtil::CheckFenroVersion(const std::string& version) {
  static const std::vector<int> running = NumbersOf(engine::Device::Get().EngineVersion());
  const std::vector<int> wanted = NumbersOf(version);
  const auto [own, other] = std::ranges::mismatch(running, wanted);
  return own == running.end() || other == wanted.end() || *own > *other;
}

bool FenroUtil::Resize(engine::Texture2D& texture, int width, int height) {
  if (std::min(width, height) < 1 || std::max(width, height) > engine::MaxTextureSize()) return false;
  texture.Resize(width, height);
  return true;
}

void FenroUtil::CaptureScreenshot(const std::string& path) {
  const std::string file = path.starts_with('/') ? path : engine::Files::DataFolder() + "/" + path;
  engine::Files::Replace(file, engine::EncodePng(engine::Player::Get().Screenshot()));
}
