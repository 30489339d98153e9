/*
 * Finds, draws and, in the editor, queues pictures of decorated texts. A Data either describes a
 * text in full, for Create, or is filled by Search from a picture in the folder of the current
 * language. Both are kept in renderData_ under their file name and stamped with their language, so
 * that a change of language makes Search read again. A hash of the description tells whether a
 * stored picture still fits it.
 */
#include "framework/graphics/text/GraphicsFont.h"

#include <cstdio>

#include "framework/graphics/GraphicsGuards.h"
#include "framework/io/storage/Storage.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/Host.h"
#include "framework/runtime/Log.h"
#include "framework/runtime/text/NumberText.h"
#include "framework/runtime/text/StringEx.h"
#include "framework/runtime/text/StringUtil.h"

namespace {

/// Percent of their design size at which the pictures are made.
constexpr float RENDERED_SCALE = 200;

std::string LowerCaseLanguage() { return StringEx::ToLowerCase(Host::Get().LanguageCode()); }

template <class Source, class Convert>
Array<engine::Color> ToColors(const Array<Source>& sources, Convert convert) {
  Array<engine::Color> colors;
  for (const Source& source : sources) colors.push_back(convert(source));
  return colors;
}

// These strings go into GetHashCode, so another format or precision would make stored hashes
// stale.
std::string Describe(const engine::Color& color) {
  char text[64];
  std::snprintf(text, sizeof text, ",RGBA(%.3f, %.3f, %.3f, %.3f)", color.r, color.g, color.b, color.a);
  return text;
}

std::optional<Bytes> ReadRendered(const std::string& name) {
  return Storage::Read(Storage::MEDIA_RESOURCE, false, GraphicsFont::GetFolder() + "/" + name);
}

}  // namespace

std::map<std::string, Ref<GraphicsFont::Data>> GraphicsFont::renderData_;

GraphicsFont::Data::Data() : langCode_(LowerCaseLanguage()) {}

// The name is cut at the first dot: "title.en.png" becomes "title". The text is translated once,
// here, into the language that langCode_ notes.
GraphicsFont::Data::Data(const std::string& file, const std::string& text, int fontSize, int wideSize,
                         Array<engine::Color> fontColors, Array<int> fontColorEasing, engine::Color shadowColor,
                         Array<engine::Color> outlineColors)
    : File(file.substr(0, file.find('.'))),
      Text(Host::Get().TranslateText(text, true)),
      FontSize(fontSize),
      WideSize(wideSize),
      FontColors(std::move(fontColors)),
      FontColorEasing(std::move(fontColorEasing)),
      OutlineColors(std::move(outlineColors)),
      ShadowColor(shadowColor),
      langCode_(LowerCaseLanguage()) {}

GraphicsFont::Data::Data(const std::string& file, const std::string& text, int fontSize, int wideSize,
                         const Array<int>& fontColors, Array<int> fontColorEasing, int shadowColor,
                         const Array<int>& outlineColors)
    : Data(file, text, fontSize, wideSize, ToColors(fontColors, Graphics::ArgbToColor), std::move(fontColorEasing),
           Graphics::ArgbToColor(shadowColor), ToColors(outlineColors, Graphics::ArgbToColor)) {}

// As font colours "255,0,0|0,0,255" gives red and blue.
GraphicsFont::Data::Data(const std::string& file, const std::string& text, int fontSize, int wideSize,
                         std::string_view fontColors, std::string_view fontColorEasing, std::string_view shadowColor,
                         std::string_view outlineColors)
    : Data(file, text, fontSize, wideSize, ToColors(StringUtil::Split(fontColors, "|"), GetColor),
           GetInts(fontColorEasing), GetColor(shadowColor), ToColors(StringUtil::Split(outlineColors, "|"), GetColor)) {
}

// A hash read from a file wins; otherwise it is worked out on every call, as the fields are open
// to change. Bytes are folded in one by one, "ab" being 97 * 31 + 98 = 3105, so the order of the
// parts matters too.
int GraphicsFont::Data::GetHashCode() const {
  if (hashCode_ != 0) return hashCode_;
  std::string description = File + "," + Text + "," + std::to_string(FontSize) + "," + std::to_string(WideSize);
  description += Describe(ShadowColor);
  for (const engine::Color& color : FontColors) description += Describe(color);
  for (const int easing : FontColorEasing) description += "," + std::to_string(easing);
  for (const engine::Color& color : OutlineColors) description += Describe(color);
  int hash = 0;
  for (const unsigned char byte : description) hash = hash * 31 + byte;
  return hash;
}

void GraphicsFont::Data::Dispose() {
  if (image_) image_->Dispose();
  image_ = nullptr;
}

bool GraphicsFont::Draw(Graphics& g, const std::string& file, float x, float y, int widthMax, int anchor) {
  constexpr float fullScale = 100 / RENDERED_SCALE;
  const Ref<Data> data = Search(file);
  if (!data || !data->image_) return false;
  const int width = data->image_->GetWidth(), height = data->image_->GetHeight();
  const float fitting = static_cast<float>(widthMax) / static_cast<float>(width);
  // A picture isn't drawn above half its pixel size. One of 400 by 40 with a widthMax of 100 gets
  // min(0.5, 0.25) = 0.25.
  const float scale = widthMax == -1 ? fullScale : std::min(fullScale, fitting);
  // Without a vertical anchor a narrowed text stays centred in the height it would have had. The
  // picture of 400 by 40 is then 10 high instead of 20 and moves by 0.25 * 40 / 2 = 5.
  if (!(anchor & (Graphics::ANCHOR_TOP | Graphics::ANCHOR_MIDDLE | Graphics::ANCHOR_BOTTOM))) {
    y += (fullScale - scale) * static_cast<float>(height) / 2;
  }
  const MatrixGuard scaled(g, Matrix::Scale(scale, scale));
  const LocalCoordinationGuard local(g, x, y);
  // Takes the picture's own pixels, since the matrix already scales them.
  const auto [left, top] = Graphics::GetAnchorPosition(0, 0, width, height, anchor);
  g.DrawImage(data->image_, static_cast<float>(left), static_cast<float>(top));
  return true;
}

// A known entry serves if its language and hash fit; otherwise it is dropped and storage is read.
// Failures aren't remembered, so a missing picture is looked for on each call.
Ref<GraphicsFont::Data> GraphicsFont::Search(const std::string& file, int hashCode) {
  if (const auto known = renderData_.find(file); known != renderData_.end()) {
    const Ref<Data> data = known->second;
    if (data->langCode_ == LowerCaseLanguage() && (hashCode == 0 || hashCode == data->GetHashCode())) return data;
    Forget(file);
  }
  const std::optional<Bytes> picture = ReadRendered(file + ".png");
  if (!picture) return nullptr;
  const Ref<Data> data = New<Data>();
  data->File = file;
  // The hash is checked before the image is made, so an outdated picture isn't decoded. A picture
  // without a hash file is accepted.
  if (const std::optional<Bytes> hash = hashCode != 0 ? ReadRendered(file + "_hash.txt") : std::nullopt) {
    data->hashCode_ = JInteger::ParseInt(JString::New(*hash));
    if (hashCode != data->hashCode_) return nullptr;
  }
  data->image_ = Image::Load(*picture);
  return renderData_[file] = data;
}

void GraphicsFont::Forget(const std::string& file) {
  // Whoever still holds the dropped Data keeps the object, but its image_ is null from here on.
  if (const auto known = renderData_.extract(file)) known.mapped()->Dispose();
}

void GraphicsFont::Create(const Ref<Data>& data, bool enforce) {
  if (!Config::FENRO_EDITOR) return;
  // Search also finds a Data that is queued already, so the same description isn't queued twice
  // unless enforced.
  if (Search(data->File, data->GetHashCode()) && !enforce) return;
  Forget(data->File);
  if (Host::Get().ScaleRatio() != RENDERED_SCALE) {
    Log::Info("[GraphicsFont.Create] 画面の横幅を 480 にしてください。");
    return;
  }
  // The new entry takes the place of the stored picture: until its image_ is set, Draw returns
  // false for this name.
  renderData_[data->File] = data;
  taskList_.push_back(data);
  if (showGenerator_) showGenerator_();
}

std::string GraphicsFont::GetFolder() { return "graphics_font/" + LowerCaseLanguage(); }

// "255,0,51" gives 1, 0, 0.2 and an alpha of 1. A text that isn't empty needs at least three
// numbers.
engine::Color GraphicsFont::GetColor(std::string_view text) {
  if (text.empty()) return {0, 0, 0, 0};
  const Array<int> values = GetInts(text);
  const auto part = [&](int index) { return static_cast<float>(values[index]) / 255; };
  return {part(0), part(1), part(2), values.Length() > 3 ? part(3) : 1};
}

Array<int> GraphicsFont::GetInts(std::string_view text) { return StringUtil::SplitIntegers(text, ","); }
