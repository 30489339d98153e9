/*
 * Puts dialogs, text panels and toasts on the screen through Dialogs, and turns the answers into
 * the codes and escaped lists that Device promises. Blocking methods use Dialogs::Ask and have the
 * answer at once; the Start methods use Dialogs::Open, and their Finished and Result methods look
 * at IsOpen and LastAnswer later. Both forms of the input panel share TextPanel and
 * TextPanelResult, so they can't differ in what they return. The font methods draw or measure with
 * the default font and pack the outcome as big-endian bytes.
 */
#include <algorithm>
#include <bit>

#include "engine/device/DesktopDevice.h"
#include "engine/device/EscapedList.h"
#include "engine/render/Font.h"

namespace engine {

namespace {

// Callers compare with these numbers, which are not the positions of the buttons.
constexpr int OK = 1, CANCEL = 2, YES = 4, NO = 8;

/// What the buttons of a kind of dialog answer, in order.
std::vector<int> CodesOf(int kind) {
  if (kind == 3) return {YES, NO};
  if (kind == 4) return {YES, NO, CANCEL};
  // Also for kinds that answer with the label's number; ShowDialog doesn't look at the code then.
  return {OK};
}

std::vector<std::string> SplitLabels(const std::string& labels) {
  std::vector<std::string> parts;
  // With <= a comma at the end still yields its empty label: "a," gives "a" and "". An empty text
  // gives one empty label, so the result always has an entry, which the clamp in ShowDialog relies
  // on.
  for (std::size_t start = 0; start <= labels.size();) {
    const std::size_t end = std::min(labels.find(',', start), labels.size());
    parts.push_back(labels.substr(start, end - start));
    start = end + 1;
  }
  return parts;
}

DialogContent TextPanel(const std::string& title, const std::string& text, int mode, const std::string& positive,
                        const std::string& negative, int maxLength) {
  // The positive button has to stay first, since choice 0 is read as consent in TextPanelResult
  // and InputText.
  DialogContent content{.title = title, .buttons = {positive, negative}, .input = text, .maxLength = maxLength};
  // Modes outside the range go to the nearest one, 7 to 2 and -1 to 0. The cast needs TextKind to
  // number its values as Device numbers the modes.
  content.kind = static_cast<TextKind>(std::clamp(mode, 0, 2));
  return content;
}

std::string TextPanelResult(const DialogAnswer& answer) {
  using Text = std::optional<std::string>;
  // The text is passed on after the negative button as well; only the missing "1" tells the two
  // cases apart.
  const Text result[] = {answer.choice == 0 ? Text("1") : std::nullopt, answer.text};
  return EscapedList(result);
}

void AppendInt(Bytes& bytes, std::uint32_t value) {
  // Highest byte first: 258 becomes 0, 0, 1, 2.
  for (const int shift : {24, 16, 8, 0}) bytes.push_back(static_cast<std::uint8_t>(value >> shift));
}

Bytes ToBytes(const Pixmap& picture) {
  Bytes bytes;
  bytes.reserve(8 + picture.rgba.size());
  AppendInt(bytes, picture.width);
  AppendInt(bytes, picture.height);
  // Device promises the top row first while the pixmap starts with the bottom one, so rows are
  // copied from the last to the first.
  for (int row = picture.height - 1; row >= 0; --row) {
    const std::uint8_t* pixel = picture.rgba.data() + static_cast<std::size_t>(row) * picture.width * 4;
    for (int x = 0; x < picture.width; ++x, pixel += 4) {
      // Alpha moves from the end to the front: RGBA in, ARGB out. A picture of 2 x 1 takes 8 bytes
      // of header and 8 of pixels.
      bytes.insert(bytes.end(), {pixel[3], pixel[0], pixel[1], pixel[2]});
    }
  }
  return bytes;
}

Color ToColor(std::uint32_t argb) {
  // The shift binds tighter than the mask. For 0x80FF0000 red is 255 / 255 = 1 and alpha 128 /
  // 255, about 0.5.
  const auto part = [&](int shift) { return static_cast<float>(argb >> shift & 255) / 255; };
  return {part(16), part(8), part(0), part(24)};
}

std::shared_ptr<Font> DefaultFont() { return Font::Load("Fonts/default"); }

}  // namespace

void DesktopDevice::ShowToast(const std::string& text, int /*duration*/) { Dialogs::ShowToast(text); }

int DesktopDevice::ShowDialog(int kind, const std::string& title, const std::string& text,
                              const std::optional<std::string>& labels, int marked) {
  const std::vector<int> codes = CodesOf(kind);
  // In the order of the codes for kinds 3 and 4; the cut below drops "Cancel" for kind 3.
  std::vector<std::string> buttons{Say("はい", "Yes"), Say("いいえ", "No"), Say("中止", "Cancel")};
  if (codes.size() == 1) buttons = {Say("了解", "OK")};
  if (labels) buttons = SplitLabels(*labels);
  const bool numbered = labels && (kind < 0 || kind > 4);
  // Each button needs a code to answer with: kind 3 with the labels "a,b,c" shows just a and b.
  // Numbered dialogs keep all labels.
  if (!numbered) buttons.resize(std::min(buttons.size(), codes.size()));
  const int choice = Dialogs::Ask({.title = title, .text = text, .buttons = buttons, .marked = marked}).choice;
  // Keeps the index inside `buttons`, and through the cut above inside `codes`, whatever number
  // comes back.
  const int button = std::clamp(choice, 0, static_cast<int>(buttons.size()) - 1);
  return numbered ? button : codes[button];
}

std::string DesktopDevice::InputText(const std::string& text, int /*displayMode*/, int /*inputMode*/) {
  const DialogAnswer answer = Dialogs::Ask(TextPanel(Say("文字入力", "Text"), text, static_cast<int>(TextKind::Any),
                                                     Say("了解", "OK"), Say("中止", "Cancel"), 0));
  return answer.choice == 0 ? answer.text : text;
}

std::optional<std::string> DesktopDevice::ShowInputPanel(const std::string& title, const std::string& text, int mode,
                                                         const std::string& positive, const std::string& negative,
                                                         int maxLength) {
  return TextPanelResult(Dialogs::Ask(TextPanel(title, text, mode, positive, negative, maxLength)));
}

void DesktopDevice::StartInputPanel(const std::string& title, const std::string& text, int mode,
                                    const std::string& positive, const std::string& negative, int maxLength) {
  Dialogs::Open(TextPanel(title, text, mode, positive, negative, maxLength));
}

// Tells whether any dialog is open, not this one in particular.
bool DesktopDevice::InputPanelFinished() { return !Dialogs::IsOpen(); }

// Read it before another dialog opens, since LastAnswer isn't tied to this panel.
std::optional<std::string> DesktopDevice::InputPanelResult() { return TextPanelResult(Dialogs::LastAnswer()); }

void DesktopDevice::StartLanguagePanel(const std::vector<std::string>& names, int index,
                                       const std::string& /*packLocation*/, int /*mode*/) {
  Dialogs::Open({.title = "言語 / Language", .buttons = {Say("中止", "Cancel")}, .rows = names, .marked = index});
}

bool DesktopDevice::LanguagePanelFinished() { return !Dialogs::IsOpen(); }

std::optional<std::string> DesktopDevice::LanguagePanelResult() {
  const int row = Dialogs::LastAnswer().choice;
  // Below 0 no language was taken, and the first entry is null; row 3 gives "3".
  const std::optional<std::string> result[] = {row < 0 ? std::nullopt : std::optional(std::to_string(row)),
                                               std::nullopt};
  return EscapedList(result);
}

int DesktopDevice::ShowPurchaseLog(const std::string& title, int count, const std::string& text, bool /*log*/) {
  const DialogContent content{.title = title + " (" + std::to_string(count) + ")",
                              .text = text,
                              .buttons = {Say("閉じる", "Close"), Say("消去", "Clear")},
                              .safest = 0};
  return Dialogs::Ask(content).choice;
}

Bytes DesktopDevice::MakeFontTexture(const std::string& text, std::uint32_t argb, int size) {
  return ToBytes(DefaultFont()->Render(text, size, FontStyle::Normal, ToColor(argb)));
}

Bytes DesktopDevice::MakeFontTextureBold(const std::string& text, std::uint32_t argb, int size, float outline,
                                         int /*quality*/) {
  return ToBytes(DefaultFont()->Render(text, size, FontStyle::Bold, ToColor(argb), outline));
}

Bytes DesktopDevice::FontTextureSize(const std::string& text, int size) {
  Bytes bytes;
  // The bits of the float travel, not a rounded number: 1.0 becomes 3F 80 00 00.
  AppendInt(bytes, std::bit_cast<std::uint32_t>(DefaultFont()->Width(text, size)));
  AppendInt(bytes, std::bit_cast<std::uint32_t>(DefaultFont()->Height(text, size)));
  return bytes;
}

}  // namespace engine
