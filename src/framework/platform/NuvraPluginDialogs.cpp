#include "framework/app/IApplication.h"
#include "framework/graphics/Image.h"
#include "framework/platform/EscapedTexts.h"
#include "framework/platform/NuvraPlugin.h"
#include "framework/platform/PluginCall.h"
#include "framework/runtime/Config.h"

using engine::Device;

namespace {

/// For dialogs that hold up the frames.
template <class Question>
auto AskBlocking(Question question) {
  return plugin::Ask([question](Device& device) {
    if (IApplication::Exists()) IApplication::GetCurrentApp().Deactivate();
    return question(device);
  });
}

/// Of the application's own dialogs, in the form of the device's.
NuvraPlugin::Texts GetGuiResult() {
  const GuiDialog& dialog = IApplication::GetCurrentApp().GetGuiDialog();
  if (dialog.GetResult() != 1) return {std::nullopt, std::nullopt};
  return {dialog.GetInputText(), dialog.GetInputText()};
}

int ReadInt(const Bytes& data, int offset) {
  return data[offset] << 24 | data[offset + 1] << 16 | data[offset + 2] << 8 | data[offset + 3];
}

/// From width and height and the pixels, top row first, all big-endian.
Ref<Image> MakeImage(const Bytes& data) {
  constexpr int headerSize = 8, pixelSize = 4;
  if (data.empty()) return nullptr;
  const int width = ReadInt(data, 0), height = ReadInt(data, pixelSize);
  const std::int64_t size = std::int64_t{width} * height * pixelSize;
  if (width <= 0 || height <= 0 || size != data.Length() - headerSize)
    throw IllegalFileException("no picture of a text");
  std::vector<int> pixels;
  pixels.reserve(static_cast<std::size_t>(size / pixelSize));
  for (int offset = headerSize; offset < data.Length(); offset += pixelSize) pixels.push_back(ReadInt(data, offset));
  const Ref<Image> image = Image::CreateImage(width, height, Image::Format::ARGB32);
  image->SetARGBPixels(0, 0, width, height, pixels);
  return image;
}

}  // namespace

void NuvraPlugin::ShowToast(const std::string& text, int duration) {
  plugin::Tell([=](Device& device) { device.ShowToast(text, duration); });
}

int NuvraPlugin::ShowDialog(int kind, const std::string& title, const std::string& text,
                            const std::optional<std::string>& buttons) {
  return AskBlocking(
      [=](Device& device) { return Config::GUI_DIALOG ? -1 : device.ShowDialog(kind, title, text, buttons); });
}

std::string NuvraPlugin::ImeOnBlock(const std::string& text, int displayMode, int inputMode) {
  return AskBlocking([=](Device& device) { return device.InputText(text, displayMode, inputMode); });
}

NuvraPlugin::Texts NuvraPlugin::ShowFepPanel(const std::string& title, const std::string& text, int mode,
                                             const std::string& positive, const std::string& negative, int maxLength) {
  if (Config::GUI_INPUTPANEL) throw NotSupportedException("the application's own text input can't block");
  return EscapedTexts::Read(AskBlocking(
      [=](Device& device) { return device.ShowInputPanel(title, text, mode, positive, negative, maxLength); }));
}

void NuvraPlugin::StartFepPanel(const std::string& title, const std::string& text, int mode,
                                const std::string& positive, const std::string& negative, int maxLength) {
  plugin::Tell([=](Device& device) {
    if (Config::GUI_INPUTPANEL) {
      IApplication::GetCurrentApp().GetGuiDialog().StartInput(title, text, positive, negative);
    } else {
      device.StartInputPanel(title, text, mode, positive, negative, maxLength);
    }
  });
}

bool NuvraPlugin::IsFepPanelFinish() {
  return plugin::Ask([](Device& device) {
    return Config::GUI_INPUTPANEL ? IApplication::GetCurrentApp().GetGuiDialog().IsEnd() : device.InputPanelFinished();
  });
}

NuvraPlugin::Texts NuvraPlugin::GetFepPanelResult() {
  return plugin::Ask([](Device& device) {
    return Config::GUI_INPUTPANEL ? GetGuiResult() : EscapedTexts::Read(device.InputPanelResult());
  });
}

void NuvraPlugin::StartLanguagePanel(const std::vector<std::string>& languages, int index,
                                     const std::string& customPackLocation, int mode) {
  plugin::Tell([=](Device& device) {
    if (IApplication::Exists()) IApplication::GetCurrentApp().Deactivate();
    device.StartLanguagePanel(languages, index, customPackLocation, mode);
  });
}

bool NuvraPlugin::IsLanguagePanelFinish() {
  return plugin::Ask([](Device& device) { return device.LanguagePanelFinished(); });
}

NuvraPlugin::Texts NuvraPlugin::GetLanguagePanelResult() {
  return plugin::Ask([](Device& device) { return EscapedTexts::Read(device.LanguagePanelResult()); });
}

Ref<Image> NuvraPlugin::MakeFontTexture(const std::string& text, int color, int size) {
  return plugin::Ask(
      [=](Device& device) { return MakeImage(device.MakeFontTexture(text, static_cast<std::uint32_t>(color), size)); });
}

Ref<Image> NuvraPlugin::MakeFontTextureBold(const std::string& text, int color, int size, int outlineWidth,
                                            int outlineQuality) {
  return plugin::Ask([=](Device& device) {
    return MakeImage(device.MakeFontTextureBold(text, static_cast<std::uint32_t>(color), size,
                                                static_cast<float>(outlineWidth), outlineQuality));
  });
}

SizeF NuvraPlugin::GetFontTextureSize(const std::string& text, int size) {
  const engine::Vec2 measured = plugin::Ask([=](Device& device) { return device.FontTextureSize(text, size); });
  return {measured.x, measured.y};
}
