/*
 * Works off GraphicsFont::taskList_ from the front, one entry at a time. Draw paints the front
 * entry in coded colours and records in captureRect_ where it stands; Update counts frame_, takes
 * a screenshot at 2 and at 3 lets Generate cut out, recolour and write the picture. The entry then
 * leaves the queue and the count starts again, until an empty queue pops the form. Draw has to run
 * before Generate, which relies on captureRect_.
 */
#include "framework/forms/stock/GraphicsFontForm.h"

#include <filesystem>

#include "base/Numbers.h"
#include "engine/system/Files.h"
#include "framework/app/FenroUtil.h"
#include "framework/app/IApplication.h"
#include "framework/app/dialogs/Dialog.h"
#include "framework/forms/FormManagerBase.h"
#include "framework/forms/touch/SurfaceBase.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/language/Language.h"
#include "framework/runtime/Log.h"
#include "framework/runtime/text/StringEx.h"

namespace {

constexpr int FONT_CAPTURE_FRAME = 2, FONT_CONVERT_FRAME = 3;
constexpr int CODED_TEXT_PLACE = 20;

/// Strokes get wider by drawing the text again, one unit to the right.
void DrawCodedText(Graphics& g, const std::string& text, int wideSize, float dx, float dy, int color) {
  // Inclusive, so a wideSize of 0 still draws the text once and 2 draws it at shifts 0, 1 and 2.
  for (int shift = 0; shift <= wideSize; ++shift) {
    g.DrawString(text, CODED_TEXT_PLACE + shift + dx, CODED_TEXT_PLACE + dy, Graphics::ANCHOR_DEFAULT, color);
  }
}

/// One unit thick, beginning `inner` units from the text.
void DrawCodedOutline(Graphics& g, const std::string& text, int wideSize, float inner, int color) {
  constexpr int steps = 3;
  for (int step = 1; step <= steps; ++step) {
    const float distance = inner + static_cast<float>(step) / steps;
    for (const int dy : {-1, 0, 1}) {
      for (const int dx : {-1, 0, 1}) {
        if (dx != 0 || dy != 0) DrawCodedText(g, text, wideSize, dx * distance, dy * distance, color);
      }
    }
  }
}

void WriteGraphicsFont(const GraphicsFont::Data& entry) {
  const std::string base = std::filesystem::current_path().string() + "/Assets/Resources/Data/" +
                           GraphicsFont::GetFolder() + "/" + entry.File;
  engine::Files::Replace(base + ".png.bytes", FenroUtil::EncodeToPNG(*entry.image_->GetTexture2D()));
  engine::Files::Replace(base + "_hash.txt", StringEx::GetBytes(std::to_string(entry.GetHashCode())));
}

}  // namespace

void GraphicsFontForm::Start() {
  FormManagerBase* const manager = FormManagerBase::GetInstance();
  if (manager && !RefCast<GraphicsFontForm>(manager->GetTopForm())) manager->Push(New<GraphicsFontForm>());
}

bool GraphicsFontForm::Init() {
  LibraryFormBase::Init();
  SetSoftLabel("", "");
  return true;
}

bool GraphicsFontForm::Update() {
  LibraryFormBase::Update();
  auto& queue = GraphicsFont::taskList_;
  if (queue.empty()) return Pop();
  // The count is 1 in an entry's first update, which leaves room for Draw to show the entry before
  // the capture.
  if (++frame_ == FONT_CAPTURE_FRAME) FenroUtil::CaptureScreenshot(TEMP_FILE);
  if (frame_ < FONT_CONVERT_FRAME) return true;

  Generate(*queue.front());
  // Erased after Generate, which works on a reference to this entry. One that drew nothing is
  // erased too, so the queue moves on.
  queue.erase(queue.begin());
  frame_ = 0;
  if (!queue.empty()) return true;
  Dialog done(Dialog::DIALOG_INFO, "OK");
  done.SetText("グラフィックフォントを作成しました");
  done.Show();
  return Pop();
}

void GraphicsFontForm::Generate(GraphicsFont::Data& entry) const {
  constexpr int margin = 5;
  const std::string screenshot = engine::Files::DataFolder() + "/" + TEMP_FILE;
  const Ref<Image> screen = Image::Load(engine::Files::Read(screenshot).value_or(Bytes()));
  engine::Files::Remove(screenshot);

  // `scale` is a percentage: at 150, 10 units become 15 pixels and the margin of 5 becomes 7, the
  // fraction being dropped.
  const auto pixels = [scale = ToInt(app_->GetScaleRatio(false) + 0.1f)](int units) { return units * scale / 100; };
  const Rect area(pixels(captureRect_.X) + (view_ ? view_->GetX() : 0),
                  pixels(captureRect_.Y) + (view_ ? view_->GetY() : 0), pixels(captureRect_.Width),
                  pixels(captureRect_.Height));
  const Ref<Image> coded = CutOut(*screen, area, pixels(margin));
  if (!coded) {
    Log::Info("[GraphicsFontForm] nothing is drawn for " + entry.File);
    return;
  }
  entry.image_ = Convert(entry, *coded);
  WriteGraphicsFont(entry);
}

void GraphicsFontForm::Draw(Graphics& g) {
  LibraryFormBase::Draw(g);
  if (GraphicsFont::taskList_.empty()) return;
  const GraphicsFont::Data& entry = *GraphicsFont::taskList_.front();
  const AbsoluteOriginGuard origin(g, 0, 0);
  const Rect area = GetGameArea();
  g.FillRect(0, 0, area.Width, area.Height, Graphics::BLUE);

  const FontGuard font(g, entry.FontSize);
  const std::string text = Language::LT(entry.Text);
  const int outlines = entry.OutlineColors.Length();
  // From the outside in, as later drawing covers earlier: the outer ring reaches 2 units from the
  // text, the inner one 1, and the body goes on top. A single outline is black and takes the inner
  // place.
  if (outlines >= 2) DrawCodedOutline(g, text, entry.WideSize, 1, Graphics::BLACK);
  if (outlines >= 1) DrawCodedOutline(g, text, entry.WideSize, 0, outlines >= 2 ? Graphics::WHITE : Graphics::BLACK);
  DrawCodedText(g, text, entry.WideSize, 0, 0, Graphics::RED);
  // With the text at 20 and the rectangle at 10, 10 units stay free on the left, above and below
  // and 11 on the right, enough for outlines that reach 2.
  captureRect_ = Rect(10, 10, entry.WideSize + g.StringWidth(text) + 21, g.GetFont().GetHeight() + 20);
}
