// The profiler's rows over a screen, for developers.

#include <algorithm>

#include "framework/graphics/GraphicsGuards.h"
#include "framework/runtime/Host.h"
#include "framework/runtime/JRuntime.h"
#include "framework/runtime/Profiler.h"
#include "framework/runtime/geometry/Rect.h"

namespace {

constexpr int MARGIN = 10, COLUMN_GAP = 30;
// The top byte is alpha: the panel is half-opaque black, and a stripe adds a quarter-opaque black
// on top.
constexpr int PANEL = 0x80000000, STRIPE = 0x40000000, HEADER = 0xFFFF80FF, STOPPED = 0xFFE6E6E6;

std::string HeaderText(bool sampling) {
  constexpr const char* MODES[] = {"Normal", "Unit", "Flat"};
  // The mode's number picks the word, so MODES must keep the order of Profiler::Modes.
  return MODES[static_cast<int>(Profiler::Mode())] + std::string(sampling ? "" : " [stop]");
}

std::string MemoryText() {
  const JRuntime& runtime = JRuntime::GetRuntime();
  return std::to_string(runtime.FreeMemory() / 1024) + "/" + std::to_string(runtime.TotalMemory() / 1024) + " kb";
}

/// Samples that lie in no other one stand out, but for the mode in which none does.
int RowColor(const Profiler::Row& row, int otherwise) {
  if (!row.indent.empty() || Profiler::Mode() == Profiler::Modes::Flat) return otherwise;
  return Profiler::Mode() == Profiler::Modes::Normal ? Graphics::AQUA : Graphics::YELLOW;
}

/// The width of the column of names; the times stand behind it.
int NameWidth(Graphics& g, int width) {
  int widest = 0;
  for (const Profiler::Row& row : Profiler::Logs()) widest = std::max(widest, g.StringWidth(row.label));
  // Long names give way to the times: with a width of 400 and times 90 wide, the column ends at
  // 400 - 90 - 30 = 280, and the times start at 310.
  return std::min(width - g.StringWidth("000.00 ms") - COLUMN_GAP, widest);
}

}  // namespace

void Profiler::Draw(Graphics& g, int left, int top, int width, int height) {
  const Rect area(left, top, width, height);
  // Read ahead of the pause, so that the header tells the state from before this drawing.
  const bool sampling = Profiler::Enabled();
  // Lasts until the method returns and so spans all the drawing below.
  const Profiler::Pause pause;
  const std::vector<Profiler::Row>& rows = Profiler::Logs();
  const RectF panel = area;
  g.FillRect(panel.X, panel.Y, panel.Width, panel.Height, PANEL);

  // A row is ten units high, nine of them text.
  const float unit = std::min(panel.Height / static_cast<float>(rows.size() * 10 + 10), Host::Get().ScaleRatio() / 100);
  // The header takes the ten extra units, which also keep the divisor above zero without rows. 20
  // rows in a height of 420 give a unit of 420 / 210 = 2 unless the scale ratio caps it: a gap of
  // 2 and a font of 18.
  const int gap = ToInt(unit), fontSize = ToInt(unit * 9);
  const FontGuard font(g, fontSize);
  // NameWidth measures with the context's font, so the guard must have set it by now.
  const int textColor = sampling ? Graphics::WHITE : STOPPED, nameWidth = NameWidth(g, area.Width);

  float y = panel.Y + 1;
  g.DrawString(HeaderText(sampling), MARGIN, y, Graphics::ANCHOR_DEFAULT, HEADER);
  g.DrawString(MemoryText(), panel.Right(), y, Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_TOP, Graphics::WHITE);
  for (std::size_t i = 0; i < rows.size(); ++i) {
    y += static_cast<float>(gap + fontSize);
    if (i % 2 == 0) {
      // Halving in whole numbers keeps the stripe even around its text: a gap of 3 adds 1 above
      // and 1 below.
      g.FillRect(panel.X, y - static_cast<float>(gap / 2), panel.Width, static_cast<float>(fontSize + gap / 2 * 2),
                 STRIPE);
    }
    const int color = RowColor(rows[i], textColor);
    g.DrawString(rows[i].label, MARGIN, y, Graphics::ANCHOR_DEFAULT, color);
    g.DrawString(rows[i].timeLabel, static_cast<float>(nameWidth + COLUMN_GAP), y, Graphics::ANCHOR_DEFAULT, color);
  }
}
