/*
 * Paints the margins around the game view, the soft keys and the developers' row, and registers
 * the keys' touch areas in the same pass. Draw fills the margins in pixels, then switches to the
 * pad's own scale and lays out the keys by mode: in a strip, in two corners, or not at all. Keys
 * pass through AddTouch, which draws them with DrawButton and then sets their areas with AddArea.
 * Soft labels are read from the canvas on each draw, so a key's text, whether it is enabled and,
 * for the left key, its id follow the labels of the moment.
 */
#include "game/screens/surfaces/GamePad.h"

#include <algorithm>

#include "base/Finally.h"
#include "base/Numbers.h"
#include "framework/app/IApplication.h"
#include "framework/app/screen/Canvas.h"
#include "framework/app/services/Nuvralib.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/language/Language.h"
#include "framework/runtime/Extensions.h"
#include "framework/runtime/JSystem.h"
#include "framework/runtime/Log.h"
#include "framework/runtime/text/StringEx.h"
#include "framework/runtime/text/StringUtil.h"
#include "game/screens/AppData.h"
#include "game/screens/FormManager.h"
#include "game/screens/surfaces/GameView.h"
#include "game/screens/surfaces/SurfaceManager.h"
#include "game/screens/surfaces/SurfaceSheet.h"
#include "game/screens/surfaces/TouchEffectManager.h"
#include "game/store/shop/BillingForm.h"

namespace {

constexpr int KEY_FONT_SIZE = 14, SMALL_KEY_FONT_SIZE = 8;
constexpr int HALF_KEY_WIDTH = 36, SMALL_KEY_WIDTH = 38, LABEL_WIDTH = 60;
constexpr std::array WEB_NAMES{"ｻｲﾄ", "site", "web"};

/// A button of the developers' row.
struct DebugButton {
  int page;  // -1: all
  int place, id, key;
};
constexpr int DEBUG_PLACES = 7;
// The entries of page -1 take places 0 and 4 on both pages, so pages 0 and 1 have to leave those
// free. A further page also needs a larger optionPageMax_, below which the option button cycles.
constexpr DebugButton DEBUG_BUTTONS[] = {
    {-1, 0, GamePad::ID_OPTION, 0},
    {0, 1, GamePad::ID_HITTEST, 0},
    {0, 2, GamePad::ID_LAYOUT, 0},
    {0, 3, GamePad::ID_DEBUG, Canvas::KEY_0},
    {1, 1, GamePad::ID_CAPTCHA, 0},
    {1, 2, GamePad::ID_PAUSE, 0},
    {-1, 4, GamePad::ID_SKIP, Canvas::KEY_4},
    {0, 5, GamePad::ID_SLOW, Canvas::KEY_ASTERISK},
    {0, 6, GamePad::ID_HIDE, 0},
    {1, 5, GamePad::ID_TEXTRECT, 0},
    {1, 6, GamePad::ID_PAD_ON, 0},
};

/// Of its touch area: left, right, top, bottom. It keeps clear of its neighbours and of what lies above the panel.
std::array<int, 4> ButtonMargins(int id) {
  // A negative margin pulls the edge inwards: here the left edge moves 6 units in and the right
  // edge 10 out, while the first and third keys give up 7 units on their right.
  if (id == GamePad::ID_SOFT2 || id == GamePad::ID_SOFT4) return {-6, 10, 0, 10};
  if (id == GamePad::ID_SOFTM) return {10, 10, 0, 10};
  if (GamePad::IsSmallButton(id)) return {1, 1, 0, 0};
  return {10, -7, 0, 10};
}

/// "text|r,g,b|r,g,b,a": the text, its colour, and a colour behind it.
struct ButtonLabel {
  explicit ButtonLabel(const std::string& source) : text(source.substr(0, source.find('|'))) {
    // Without a bar, find returns npos and substr copies the whole source, so equal sizes mean
    // that there are no colours to read. "debug|200,0,0" gives the text "debug" and a colour, and
    // leaves the fill unset.
    if (text.size() == source.size()) return;
    const Array<std::string> parts = StringUtil::Split(source, "|");
    color = ParseColor(parts[1]);
    if (parts.Length() > 2) fill = ParseColor(parts[2]);
  }

  static int ParseColor(const std::string& numbers) {
    const Array<int> channels = StringUtil::SplitIntegers(numbers, ",");
    // Three channels give an opaque colour; a fourth one, as in "200,0,0,128", is the alpha.
    return Graphics::GetColorOfRGB(channels[0], channels[1], channels[2], channels.Length() > 3 ? channels[3] : 255);
  }

  std::string text;
  int color = Graphics::WHITE;
  std::optional<int> fill;
};

bool IsCoinShopOnTop() {
  const Ref<BillingForm> store = RefCast<BillingForm>(FormManagerBase::FindTopForm());
  return store && Extensions::IsAny(store->type_, {BillingForm::TYPE_COIN_SHOP, BillingForm::TYPE_GET_COIN_CHOICE});
}

}  // namespace

GamePad::GamePad()
    : app_(&IApplication::GetCurrentApp()),
      canvas_(&Canvas::GetInstance()),
      effMan_(TouchEffectManager::GetInstance()) {
  // Makes 320 pad units as wide as 240 units at the application's ratio: 200 becomes 150, and both
  // widths come to 480 pixels.
  SetScaleRatio(app_->GetScaleRatio(true) * 240 / 320);
}

GamePad* GamePad::GetInstance() {
  if (!instance_) instance_ = new GamePad;  // never destroyed, like the canvas that shows it
  return instance_;
}

void GamePad::Load(const JarInflater& jar) { SurfaceSheet::Pad().Load(jar); }

void GamePad::SetLayoutMode(int mode) {
  // Any other mode is ignored. layoutMode_ isn't touched here; OnClickDebug flips it before it
  // calls this.
  if (mode != 0 && mode != 1) return;
  SurfaceManager::GetInstance()->SetLayoutMode(mode == 1);
  if (mode == 0) app_->SetScaleRatio(std::numeric_limits<float>::quiet_NaN());
}

void GamePad::DrawImage(Graphics& g, float x, float y, int imgId) { SurfaceSheet::Pad().Draw(g, x, y, imgId); }

void GamePad::DrawScaledImage(Graphics& g, float x, float y, float w, float h, int imgId) {
  SurfaceSheet::Pad().Draw(g, x, y, w, h, imgId);
}

GamePad::Cell GamePad::GetDivisionArea(float left, float right, float padding, int index, int max) {
  // A single cell takes the whole span, and a max of zero never reaches the division.
  if (max <= 1) return {left, right, (left + right) / 2};
  const float width = (right - left - (max - 1) * padding) / max;
  // An index past the end gets the last cell. The 0.1 keeps an edge that rounding leaves just
  // under a whole number from losing a unit. For left 0, right 98, padding 4 and index 2 of 3, the
  // width is 30 and the offset 68.1, so the cell runs from 68 to 98 with its centre at 83.
  const float offset = (width + padding) * std::min(index, max - 1) + 0.1f;
  const float from = left + ToInt(offset), to = left + ToInt(offset + width);
  return {from, to, (from + to) / 2};
}

// The surface

void GamePad::Draw(Graphics& g) {
  try {
    const GLRenderGuard batch(g, true);
    const LocalizeSettingGuard fullSize(false);
    const FontGuard font(g, Font(KEY_FONT_SIZE));
    // Runs on an exception too, before the handler below logs it, so that the pad's scale and
    // clipping don't carry over to whatever is drawn next.
    const Finally leavePad([&] {
      g.Scale(100);
      g.ClearRenderRect();
    });
    g.SetRenderRect(GetX(), GetY(), GetWidth(), GetHeight());
    // Has to come before the scale is set, because the margins are measured in pixels while the
    // keys below use pad units.
    DrawGround(g);

    g.Scale(GetScaleRatio());
    if (mode_ == MODE_PLAIN) DrawStrip(g);
    if (mode_ == MODE_OVERLAP) DrawCorners(g);
    if (IsCoinShopOnTop()) {
      Nuvralib::DrawCurrencyPolicy(g, GetGameWidth() / 2, GetGameHeight() - 6, 0,
                                   Graphics::ANCHOR_CENTER | Graphics::ANCHOR_BOTTOM);
    }
  } catch (const std::exception& failure) {
    Log::Info("GamePad", failure);
  }
}

int GamePad::GetStripHeight() const { return GetRect().Bottom() - GameView::GetInstance()->GetRect().Bottom(); }

void GamePad::DrawGround(Graphics& g) {
  const SurfaceSheet& sheet = SurfaceSheet::Pad();
  // The art is never squeezed below its own height. It is aligned to the view's upper edge and the
  // surplus is clipped: with a gap of 20 and art 50 high it starts at -30, and its lowest 20 rows
  // show.
  if (const int gap = GameView::GetInstance()->GetY() - GetY(); gap >= 1) {
    const int height = std::max(gap, sheet[TEX_BG_HIDE2_TOP].h);
    DrawScaledImage(g, 0, gap - height, GetWidth(), height, TEX_BG_HIDE2_TOP);
  }
  if (const int strip = GetStripHeight(); strip >= 1 && mode_ == MODE_PLAIN) {
    // Here the surplus runs out below the pad instead. The art starts one pixel above the strip,
    // and the extra pixel of height makes up for that.
    const int height = std::max(strip, sheet[TEX_BG_HIDE2_BOTTOM].h);
    DrawScaledImage(g, 0, GetHeight() - strip - 1, GetWidth(), height + 1, TEX_BG_HIDE2_BOTTOM);
  }
}

void GamePad::DrawStrip(Graphics& g) {
  // Converts pixels to pad units: a strip of 60 pixels at ratio 150 is 40 units high. In debug
  // builds the keys sit 3 units higher, above the developers' row.
  const int height = ToInt(GetStripHeight() * 100 / GetScaleRatio() + 0.01f), y = Config::DEBUG ? 4 : 7;
  // From here y counts from the top of the strip; AddTouch adds the origin back when it registers
  // an area.
  const AbsoluteOriginGuard origin(g, 0, GetGameHeight() - height);
  AddLeftKey(g, 5, y, 15, 48);
  AddTouch(g, 243, y, ID_SOFT2, Canvas::KEY_SOFT2, !GetLabel(ID_SOFT2).empty());
  AddMiddleKeys(g, y);

  // This area is registered without the graphics context, so its position is counted from the
  // surface's top and not from the strip's. It also has no paint position, so tapping it shows no
  // press effect.
  if (hide_ && !Config::PTW) {
    // Unseen: a tap there brings the row back.
    AddTouchComponent(ID_HIDE, 0, GetGameHeight() - 30, GetGameWidth(), 35);
  } else if (Config::DEBUG && !hideDebugButton_ && !FormManager::GetInstance()->IsCapturing()) {
    AddDebugRow(g, height - 21);
  }
}

void GamePad::DrawCorners(Graphics& g) {
  // No origin is moved in this mode, so each y below is counted up from the full height.
  const int width = GetGameWidth(), height = GetGameHeight();
  DrawImage(g, 0, height - 46, TEX_SOFT1_FRAME);
  DrawImage(g, width - 85, height - 46, TEX_SOFT2_FRAME);
  AddLeftKey(g, 3, height - 39, 13, height - 59);
  AddTouch(g, width - 76, height - 39, ID_SOFT2, Canvas::KEY_SOFT2, !GetLabel(ID_SOFT2).empty());
  if (Config::DEBUG) AddTouch(g, width - 76, height - 69, ID_SKIP, Canvas::KEY_4);
}

void GamePad::AddLeftKey(Graphics& g, int x, int y, int noticeX, int noticeY) {
  const std::string label = GetLabel(ID_SOFT1);
  const bool isWeb = std::ranges::any_of(WEB_NAMES, [&](auto name) { return StringEx::EqualsIgnoreCase(label, name); });
  // Both ids send the same key; the web id only routes touches to OnTouchWeb and gives the button
  // its blinking icon. An empty label leaves the key disabled.
  AddTouch(g, x, y, isWeb ? ID_WEB : ID_SOFT1, Canvas::KEY_SOFT1, !label.empty());
  if (isWeb) DrawImage(g, noticeX, noticeY, Language::Japanese() ? TEX_COPYLIGHT : TEX_COPYLIGHT_EN);
}

void GamePad::AddMiddleKeys(Graphics& g, int y) {
  // Presence and text are separate: a key whose label is set but empty still takes its place here,
  // and add draws it disabled.
  const bool hasThird = canvas_->GetSoftLabel(Canvas::SOFT_KEY_3).has_value();
  const bool hasFourth = canvas_->GetSoftLabel(Canvas::SOFT_KEY_4).has_value();
  const auto add = [&](float center, int id, int key) {
    AddTouch(g, ToInt(center) - HALF_KEY_WIDTH, y, id, key, !GetLabel(id).empty());
  };
  // Of four equal cells only the two inner ones are used; the outer ones belong to the left and
  // right keys.
  const auto centerOf = [&](int cell) { return GetDivisionArea(5, GetGameWidth() - 5, 0, cell, 4).center; };
  if (hasThird && hasFourth) {
    add(centerOf(1), ID_SOFT3, Canvas::KEY_SOFT3);
    add(centerOf(2), ID_SOFT4, Canvas::KEY_SOFT4);
  } else if (hasThird || hasFourth) {
    // A lone key moves to the centre under a shared id, while the key that it sends is still that
    // of the label which is set.
    add(GetGameWidth() / 2, ID_SOFTM, hasThird ? Canvas::KEY_SOFT3 : Canvas::KEY_SOFT4);
  }
}

void GamePad::AddDebugRow(Graphics& g, int y) {
  for (const auto& [page, place, id, key] : DEBUG_BUTTONS) {
    // With PTW set, only the skip button remains, whichever page is chosen.
    if ((page != -1 && page != optionPage_) || (Config::PTW && id != ID_SKIP)) continue;
    const Cell cell = GetDivisionArea(3, GetGameWidth() - 3, 0, place, DEBUG_PLACES);
    const float x = place == 0   ? cell.left
                    : place == 3 ? cell.right - SMALL_KEY_WIDTH
                                 : cell.center - SMALL_KEY_WIDTH / 2;
    AddTouch(g, ToInt(x), y, id, key);
  }
}

// One button

void GamePad::AddTouch(Graphics& g, int x, int y, int id, int value, bool enable) {
  // A disabled key gets its own picture and no area, so touches there don't reach it.
  if (!enable) return DrawImage(g, x, y, IsSmallButton(id) ? TEX_SBUTTON_H : TEX_BUTTON_H);
  DrawButton(g, x, y, id);
  // The picture is placed relative to the context's origin but the area isn't, so the origin has
  // to be added.
  AddArea(x + g.GetOriginX(), y + g.GetOriginY(), id, value);
}

void GamePad::DrawButton(Graphics& g, int x, int y, int id) {
  const int sprite = IsSmallButton(id) ? TEX_SBUTTON : TEX_BUTTON;
  const bool isPressed = CheckFirstTouch(id);
  DrawImage(g, x, y, sprite);
  if (isPressed) DrawImage(g, x, y, PressedSprite(id));
  if (id == ID_PAD_ON || id == ID_PAD_OFF)
    return DrawImage(g, x + 10, y + 4, id == ID_PAD_ON ? TEX_PAD_ON : TEX_PAD_OFF);

  const SurfaceSheet::Texture& face = SurfaceSheet::Pad()[sprite];
  const ButtonLabel label(GetLabel(id));
  // Left out while pressed, as it would cover the pressed picture drawn just before.
  if (label.fill && !isPressed) g.FillRect(x + face.x + 1, y + face.y + 1, face.w - 3, face.h - 3, *label.fill);
  // The face's width is counted from the drawing point and not from face.x, so the middle is half
  // their sum: an x of 2 and a width of 72 give x + 36 after the final 1 is taken off.
  int centerX = x + (face.x + face.w) / 2 - 1;
  const int centerY = y + (face.y + face.h) / 2 - 1;
  if (id == ID_WEB) {
    constexpr int blinkMillis = 400;
    // The picture changes every 400 ms: at 1000 the quotient is 2 and the first one shows, at 1300
    // it is 3 and the second one does.
    const bool isAwake = JSystem::CurrentTimeMillis() / blinkMillis % 2 == 0;
    DrawImage(g, centerX - 27, centerY - 10, isAwake ? TEX_NUVRA1 : TEX_NUVRA2);
    centerX += 12;
  }
  const FontGuard font(g, IsSmallButton(id) ? SMALL_KEY_FONT_SIZE : KEY_FONT_SIZE);
  g.SetColor(label.color);
  g.DrawText(Language::TranslateSoftLabel(label.text), centerX - LABEL_WIDTH / 2, centerY, LABEL_WIDTH,
             Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
}

void GamePad::AddArea(int x, int y, int id, int value) {
  const SurfaceSheet::Texture& pressed = SurfaceSheet::Pad()[PressedSprite(id)];
  auto [left, right, top, bottom] = ButtonMargins(id);
  const bool overlaps = mode_ == MODE_OVERLAP;
  // On these two screens the back key over the view's corner is easier to hit: its area reaches 10
  // units further left and 30 further up.
  if (overlaps && id == ID_SOFT2 && GetLabel(id) == AppData::softLabels_[AppData::SOFT_MODORU] &&
      Extensions::IsAny(FormManagerBase::FindTopForm()->GetId(), {AppData::FORMID_RANK, AppData::FORMID_SUB})) {
    left += 10;
    top += 30;
  }
  // Moves the near edges to where the visible sprite begins. The far edges stay at pressed.w and
  // pressed.h plus their margins, since left and top cancel out there.
  left -= pressed.x;
  top -= pressed.y;
  const Ref<TouchComponent> area =
      AddTouchComponent(id, x - left, y - top, left + pressed.w + right, top + pressed.h + bottom, value,
                        TouchOption::Create(overlaps ? 0 : TouchOption::FLAG_MIN_PRIORITY));
  // Keeps the drawing point, from which AddPressEffect later places its picture; the area itself
  // starts elsewhere because of the margins.
  if (area) area->SetPaint(x, y);
}

std::string GamePad::GetLabelAt(float x, float y) const {
  // The first area that contains the point decides, and its label is returned raw, with any colour
  // suffix.
  for (const Ref<TouchComponent>& key : GetComponents()) {
    if (CheckTouchComponent(*key, x, y)) return GetLabel(key->id);
  }
  return "";
}

std::string GamePad::GetLabel(int id) const {
  const auto soft = [this](int key) { return canvas_->GetSoftLabel(key); };
  switch (id) {
    case ID_SOFT1:
    case ID_WEB:
      return soft(Canvas::SOFT_KEY_1).value_or("");
    case ID_SOFT2:
      return soft(Canvas::SOFT_KEY_2).value_or("");
    case ID_SOFT3:
      return soft(Canvas::SOFT_KEY_3).value_or("");
    case ID_SOFT4:
      return soft(Canvas::SOFT_KEY_4).value_or("");
    case ID_SOFTM:
      // AddMiddleKeys uses this id only when exactly one of the two labels is set, so the fallback
      // finds the other one.
      return soft(Canvas::SOFT_KEY_3).value_or(GetLabel(ID_SOFT4));
    case ID_DEBUG:
      return "debug|200,0,0";
    case ID_SKIP:
      return "skip|255,255,255";
    case ID_HITTEST:
      return "hittest";
    case ID_SLOW:
      return "slow|255,255,255";
    case ID_OPTION:
      // Pages are counted from 0 but shown from 1, so the first reads "1 / 2".
      return std::to_string(optionPage_ + 1) + " / " + std::to_string(optionPageMax_) + "|255,255,255|200,0,0,128";
    case ID_LAYOUT:
      return "layout";
    case ID_PAUSE:
      return FormManager::GetInstance()->IsPause() ? "play" : "pause";
    case ID_CAPTCHA:
      return "captcha";
    case ID_HIDE:
      return "hide";
    case ID_TEXTRECT:
      return "text";
  }
  return "";
}
