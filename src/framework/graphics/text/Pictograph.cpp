#include "framework/graphics/text/Pictograph.h"

#include <algorithm>
#include <optional>

#include "base/Numbers.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/graphics/text/Font.h"
#include "framework/resources/sprites/Seb.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/Host.h"
#include "framework/runtime/text/NumberText.h"
#include "framework/runtime/text/StringUtil.h"

namespace {

float Enlargement(const Font& font) { return static_cast<float>(font.GetHeight()) / 12; }

/// Letters stand lower than the characters of these languages.
bool HasTallCharacters() {
  const std::string code = Host::Get().LanguageCode();
  return code.starts_with("ja") || code.starts_with("ko") || code.starts_with("zh");
}

}  // namespace

Pictograph::Pictograph(std::string key, Ref<::Seb> seb, int frame, int wait, int x, int y, int margin, int scale,
                       bool enableColor)
    : Key(std::move(key)),
      Seb(std::move(seb)),
      Frame(frame),
      Wait(std::max(wait, 1)),
      X(x),
      Y(y),
      Margin(margin),
      Scale(scale),
      EnableColor(enableColor) {}

Pictograph Pictograph::With(const std::string& values) const {
  Pictograph changed = *this;
  int* const places[] = {&changed.Frame, &changed.Wait, &changed.X, &changed.Y};
  const Array<std::string> texts = StringUtil::Split(values, ",");
  for (int index = 0; index < std::min<int>(texts.Length(), std::size(places)); ++index) {
    if (texts[index].empty()) continue;
    *places[index] = texts[index] == "∞" ? ALL_FRAMES : JInteger::ParseInt(texts[index]);
  }
  changed.Wait = std::max(changed.Wait, 1);
  return changed;
}

float Pictograph::GetWidth(const Font& font) const {
  const Rect bounds = Frame == ALL_FRAMES ? Seb->GetBRect() : Seb->GetBRect(std::min(Frame, Seb->GetMaxFrame() - 1));
  float right = static_cast<float>(bounds.X + bounds.Width), bottom = static_cast<float>(bounds.Y + bounds.Height);
  Transform.MapPoints(right, bottom);
  const int width = (X + Margin + ToInt(right + 0.9f)) * Scale / 100;
  return static_cast<float>(ToInt(Enlargement(font) * static_cast<float>(width) + 0.01f));
}

void Pictograph::Draw(Graphics& g, const Font& font, float x, float y, int color) const {
  const float unit = Enlargement(font), scale = unit * static_cast<float>(Scale) / 100;
  x += unit * static_cast<float>(X);
  y += unit * static_cast<float>(HasTallCharacters() ? Y : Y + 1);
  const int frame = Frame == ALL_FRAMES ? Config::checkCount_ / Wait % Seb->GetMaxFrame() : Frame;
  const MatrixGuard place(g, Matrix(Transform).PostScale(scale, scale).PostTranslate(x, y));
  std::optional<BlendModeGuard> tint;
  if (EnableColor) tint.emplace(g, Graphics::BLEND_LIGHT, color);
  Seb->Draw(g, 0, 0, frame, ::Seb::ALL_LAYERS);
}
