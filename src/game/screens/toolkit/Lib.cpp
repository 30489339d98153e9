/*
 * A mixed set of helpers for service calls, text widths, ratios, curves and the release of images.
 * Two pieces of state are shared here: the service address, which SetHost must store before
 * ConnectPHP builds a request on it, and the list of resource sets that AddLifeImage fills and
 * AllUnuseImage walks. The Dispose overloads return null, so that a caller can release an object
 * and clear its reference in one assignment.
 */
#include "game/screens/toolkit/Lib.h"

#include <cmath>
#include <limits>

#include "base/Numbers.h"
#include "base/Text.h"
#include "framework/graphics/images/Image.h"
#include "framework/graphics/offscreen/Offscreen.h"
#include "framework/io/masked/SecureString.h"
#include "framework/platform/NuvraPlugin.h"
#include "framework/resources/ResourceManager.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/Log.h"
#include "framework/runtime/math/FastMath.h"
#include "framework/runtime/math/Graph.h"
#include "framework/runtime/text/StringUtil.h"
#include "framework/service/Http.h"
#include "framework/service/client/Attempt.h"
#include "game/store/service/NuvraService.h"

namespace {

/// Never destroyed: a worker may still ask while the program ends.
SecureString& ServiceHost() {
  static SecureString& host = *new SecureString;
  return host;
}

const char* PlatformFolder() {
  switch (Config::APPLI_TYPE) {
    case Config::APPLITYPE_DOCOMO:
      return "docomo";
    case Config::APPLITYPE_SOFTBANK:
      return "softbank";
    case Config::APPLITYPE_ANDROID:
    case Config::APPLITYPE_IPHONE:
      return "android";
    default:
      return "";
  }
}

// Weak, so that being listed doesn't keep a set alive; entries whose set is gone are skipped.
Array<std::weak_ptr<ResourceManager>> lifeSets;

}  // namespace

// The service and the device

void Lib::SetHost(std::string_view host) {
  std::string url = "https://" + std::string(host);
  // ConnectPHP appends the platform folder directly, so the slash has to be there.
  if (!url.ends_with('/')) url += '/';
  ServiceHost().SetValue(url);
}

Bytes Lib::ConnectPHP(std::string_view cgi) {
  const std::string folder = ServiceHost().Get() + PlatformFolder() + "/gm" + std::to_string(Config::PID) + "/cgi/";
  return Http::Connect(folder + std::string(cgi), std::nullopt, false);
}

void Lib::ConnectAccessCounter(std::string_view name, int state) {
  constexpr int commonList = 0;
  if (state != COUNT_STATE_FULL && state != COUNT_STATE_NUVRA_SERVICE) return;
  service::Attempt("access counter",
                   [&] { NuvraService::GetInstance()->AccessCounter(commonList, std::string(name)); });
}

bool Lib::IsInstalledApplication(std::string_view appID) {
  return NuvraPlugin::IsInstalledApplication(std::string(appID));
}

void Lib::Log(std::string_view str) {
  if (Config::DEBUG) ::Log::Info(std::string(str));
}

void Lib::CopyTextToClipboard(std::string_view /*text*/) {
  ::Log::Println("テキストをクリップボードへコピー機能未実装");
}

// Texts

int Lib::GetStringLength(std::string_view s) {
  int length = 0;
  // Width in half-width columns: an A counts 1 and a kanji 2. A character that needs two UTF-16
  // units counts 4.
  for (const char16_t unit : ToUtf16(s)) length += IsSimpleChara(unit) ? 1 : 2;
  return length;
}

bool Lib::IsSimpleChara(char32_t c) { return (c >= U' ' && c <= U'~') || (c >= U'｡' && c <= U'ﾟ'); }

std::string Lib::ConvertToPointNumberStr(std::int64_t value) {
  // Padding to three digits keeps a digit before the point: 5 becomes 005 and then 0.05.
  return StringUtil::FormatString(value, 3, '0').insert(1, ".");
}

std::string Lib::PercentAsFactor(int percent) {
  // 150 gives 1.5, 105 gives 1.05 and 200 gives 2, without a point.
  std::string text = std::to_string(percent / 100);
  if (percent % 100 != 0) text += "." + std::to_string(percent / 10 % 10);
  if (percent % 10 != 0) text += std::to_string(percent % 10);
  return text;
}

// Numbers

int Lib::GetRatio(std::int64_t now, std::int64_t max) { return GetRatio(now, max, 100); }

int Lib::GetRatio(std::int64_t now, std::int64_t max, int range) {
  // Also keeps the division below from a `max` of 0.
  if (now < 1 || max < 1 || range < 1) return 0;
  const std::int64_t ratio = range * now / max;
  return ratio > range / 100 * 100 ? range : static_cast<int>(std::max<std::int64_t>(ratio, 0));
}

std::int64_t Lib::WholePart(double value) { return std::isinf(value) ? 0 : ToLong(value); }

int Lib::SinCurve(int max, int length, int frame) {
  // The frames are spread over half a turn, so the value climbs from 0 to `max` and returns to 0:
  // frame 10 of 20 is 50 percent, 90 degrees, the peak.
  const int percent = std::clamp(Div(frame * 100, length), 0, 100);
  return ToInt(FastMath::Sin(static_cast<float>(percent * 180 / 100)) * static_cast<float>(max));
}

// Goes to v1 and back to v0. For a length of 15 the way there takes 7 frames and the way back 8,
// with the edging negated.
int Lib::Easing2(int v0, int v1, int length, int frame, int edging) {
  const int half = length / 2;
  if (frame <= half) return Graph::Easing(v0, v1, half, frame, edging);
  return Graph::Easing(v1, v0, length - half, frame - half, -edging);
}

float Lib::Easing2(float v0, float v1, float length, float frame, float edging) {
  const float half = length * 0.5f;
  if (frame <= half) return Graph::Easing(v0, v1, half, frame, edging);
  return Graph::Easing(v1, v0, length - half, frame - half, -edging);
}

int Lib::GetDigit(int num) {
  // Starts at 1, so 0 and negative numbers count as one digit.
  int digits = 1;
  for (; num >= 10; num /= 10) ++digits;
  return digits;
}

// Returns to 0 instead of reaching the largest int, so the addition can't overflow.
void Lib::Frame() { frame_ = (frame_ + 1) % std::numeric_limits<int>::max(); }

// Memory

Ref<Image> Lib::Dispose(const Ref<Image>& image) {
  if (image) image->Dispose();
  return nullptr;
}

Ref<ResourceManager> Lib::Dispose(const Ref<ResourceManager>& resourceManager) {
  if (resourceManager) resourceManager->Dispose();
  return nullptr;
}

Ref<Offscreen> Lib::Dispose(const Ref<Offscreen>& offscreen) {
  if (offscreen && !offscreen->IsDisposed()) offscreen->Dispose();
  return nullptr;
}

void Lib::AddLifeImage(const Ref<ResourceManager>& res) { lifeSets.push_back(res); }

void Lib::AllUnuseImage() {
  for (const std::weak_ptr<ResourceManager>& entry : lifeSets) {
    // The lock keeps the set alive while its images are visited.
    const Ref<ResourceManager> set = entry.lock();
    if (!set) continue;
    for (auto image = set->img.rbegin(); image != set->img.rend(); ++image) {
      if (!*image) continue;
      (*image)->Unuse();
      ::Log::Info("unuse " + (*image)->GetName());
    }
  }
}
