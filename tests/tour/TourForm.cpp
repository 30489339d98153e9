/*
 * Paints one screen from back to front, from the sky to the marks under the fingers, and answers
 * touches with a tone or a dialog. Update moves nothing itself but the tick counts of the form and
 * its office; cloud, icons, glow and news work out their state from the tick while drawing. Draw
 * also adds the touch areas, so what can be touched is described beside what is painted.
 */
#include "tour/TourForm.h"

#include <cmath>

#include "engine/input/Input.h"
#include "framework/app/screen/Canvas.h"
#include "framework/app/dialogs/Dialog.h"
#include "framework/forms/touch/SurfaceManagerBase.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/io/storage/AssetReader.h"
#include "framework/app/services/Nuvralib.h"
#include "resources/ResCom.h"

namespace {

constexpr int SKY = 0xFFBFE6F7, SUN = 0xFFFFE27A, CLOUD = 0xFFFFFFFF, MEADOW = 0xFF8FD06C;
constexpr int TITLE_INK = 0xFFFAFAE1, INK = 0xFF2C150A, CHOSEN_INK = 0xFF30B5EC, NEWS_GROUND = 0xFFE8F6F2;
constexpr int WINDOW_X = 8, WINDOW_Y = 236, WINDOW_WIDTH = 224, WINDOW_HEIGHT = 150;
// These numbers identify the touch areas, so they must differ: DrawButton asks by BUTTON for the
// area it adds under that number.
constexpr int ALL = 1, BUTTON = 2;  // areas

constexpr int ICONS[] = {RESCOM_SEB_COIN, RESCOM_SEB_ROLL_MONEY, RESCOM_SEB_PRIZE_CASKET, RESCOM_SEB_TREASURE_BOX,
                         RESCOM_SEB_HARD};

}  // namespace

TourForm::TourForm() : FormBase(1), sound_(engine::AudioSource::Create()) {
  com_.Load(AssetReader::GetData("com.dat").value());
}

bool TourForm::Update() {
  ++tick_;
  office_.Update();
  return true;
}

void TourForm::Draw(Graphics& g) {
  DrawSky(g);
  office_.Draw(g, 66);
  DrawWindow(g);
  DrawIcons(g);
  DrawNews(g);
  DrawButton(g);
  DrawFingers(g);
  SurfaceBase& view = *SurfaceManagerBase::GetCurrentSurface();
  const TouchOption option = TouchOption::Create(TouchOption::FLAG_THROUGH | TouchOption::FLAG_MAX_PRIORITY);
  // The area covers the whole view, button included. Its handler holds `this`, so the form has to
  // live as long as the view may call it.
  view.AddTouchComponent(ALL, 0, 0, view.GetGameWidth(), view.GetGameHeight(), 0,
                         TouchOption(option).OnTouchEvent([this](const TouchEvent& event) { PlayTone(event); }));
}

void TourForm::DrawSky(Graphics& g) const {
  const auto height = static_cast<float>(SurfaceManagerBase::GetCurrentSurface()->GetGameHeight());
  g.FillRect(0, 0, 240, height, SKY);
  g.FillArc(186, 14, 36, 36, 0, 360, SUN);
  // The cloud moves a quarter of a unit in a tick, from -50 to just below 250, so it leaves and
  // enters outside the sky's 240 units. At tick 0 it is at 320 / 4 - 50 = 30.
  const float drift = static_cast<float>((tick_ + 320) % 1200) / 4 - 50;
  g.FillRoundRect(drift, 30, 44, 14, 7, CLOUD);
  g.FillArc(drift + 12, 20, 20, 20, 0, 360, CLOUD);
  g.FillRect(0, 150, 240, height - 150, MEADOW);
}

void TourForm::DrawWindow(Graphics& g) const {
  constexpr int titleLayer = 9;
  Seb& window = *Nuvralib::Window();
  window.DrawRectLayer(g, WINDOW_X, WINDOW_Y, WINDOW_WIDTH, WINDOW_HEIGHT, 0, 0);
  window.DrawHorizontalLayer(g, WINDOW_X + 20, WINDOW_Y - 8, WINDOW_WIDTH - 40, 0, titleLayer);
  g.DrawString("ようこそ Welcome", 120, WINDOW_Y - 5, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_TOP, TITLE_INK);
  g.DrawString("小さなゲームスタジオへようこそ！", 22, WINDOW_Y + 20, Graphics::ANCHOR_DEFAULT, INK);
  // Stands after the first two texts because the small font is meant for the last line alone.
  const FontGuard font(g, Font(10));
  g.DrawString("The game moves in here soon.", 22, WINDOW_Y + 38, Graphics::ANCHOR_DEFAULT, INK);
}

void TourForm::DrawIcons(Graphics& g) const {
  float x = 24;
  for (const int icon : ICONS) {
    Seb& seb = *com_.seb[icon];
    // Each frame stays for three ticks, and each icon repeats after its own number of frames.
    seb.DrawAnchor(g, x, WINDOW_Y + 66, tick_ / 3 % seb.GetMaxFrame(), Graphics::ANCHOR_LEFT | Graphics::ANCHOR_MIDDLE);
    // Steps on by the icon's own width and a gap of 10, so icons of different widths don't
    // overlap.
    x += static_cast<float>(seb.GetBRect(0).Width) + 10;
  }
  // Swings between 0 and 254 around 127, once in about 63 ticks; 255 - glow is its counterpart, so
  // the two add up to 255.
  const int glow = static_cast<int>(127 + 127 * std::sin(static_cast<float>(tick_) / 10));
  // Comes after the other icons, as the blending is for the world icon only.
  const RenderModeGuard blend(g, Graphics::OP_ADD, glow, 255 - glow);
  com_.seb[RESCOM_SEB_WORLD_ICON]->DrawAnchor(g, 214, WINDOW_Y + 66, 0,
                                              Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_MIDDLE);
}

void TourForm::DrawNews(Graphics& g) const {
  g.FillRoundRect(20, WINDOW_Y + 86, 200, 18, 4, NEWS_GROUND);
  const ClipGuard clip(g, 24, WINDOW_Y + 86, 192, 18);
  // Starts at the right end of the clipped strip, moves 2 units in a tick and starts again after
  // 310 ticks. The last x is 216 - 618 = -402, so a text wider than about 426 would jump back
  // before its end has left the strip at 24.
  const float x = 216 - static_cast<float>(tick_ * 2 % 620);
  g.DrawString("速報：新作ゲームの開発がはじまります。 Breaking news: a new game is on its way!", x, WINDOW_Y + 89,
               Graphics::ANCHOR_DEFAULT, INK);
}

void TourForm::DrawButton(Graphics& g) {
  constexpr int x = 70, y = WINDOW_Y + 116, width = 100, height = 16;
  SurfaceBase& view = *SurfaceManagerBase::GetCurrentSurface();
  // The area is added only further down, so the first Draw asks about a button that isn't there
  // yet.
  const bool isPressed = view.CheckTouch(BUTTON);
  Nuvralib::Window()->DrawHorizontalLayer(g, x, y, width, isPressed ? 2 : 1, 0);
  g.DrawString("あいさつ Hello", x + width / 2, y + 2, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_TOP,
               isPressed ? CHOSEN_INK : INK);
  view.AddTouchComponent(BUTTON, x, y, width, height, 0,
                         TouchOption::Create().OnTouchEvent([](const TouchEvent& event) {
                           // The handler gets other kinds of events too; without this check a mere
                           // press would already open the dialog.
                           if (event.type != TouchEvent::TYPE_CLICK) return;
                           Dialog dialog(Dialog::DIALOG_INFO, "こんにちは");
                           dialog.SetText("楽しいゲームを作ろう！<br>Let's make fun games together!");
                           dialog.Show();
                         }));
}

void TourForm::DrawFingers(Graphics& g) {
  for (const engine::Touch& touch : engine::Input::Touches()) {
    const engine::Vec2 place = TouchInput::PlaceOf(touch);
    const Point finger = SurfaceManagerBase::GetCurrentSurface()->ToLocal(place.x, place.y);
    // Shows the 80x80 picture at half its size; taking 20 off both coordinates puts its middle
    // under the finger.
    g.DrawScaledImage(Nuvralib::img()[Nuvralib::IMG_TOUCH_EFFECT], static_cast<float>(finger.X - 20),
                      static_cast<float>(finger.Y - 20), 40, 40, 0, 0, 80, 80);
  }
}

/// Higher to the right, two octaves over the whole width.
void TourForm::PlayTone(const TouchEvent& event) const {
  // Only the press sounds, so a finger that moves on doesn't start the tone again and again.
  if (event.type != TouchEvent::TYPE_DOWN) return;
  // The pitch doubles every 120 units: 330 at the left edge, 660 in the middle and 1320 at x 240.
  sound_->SetClip(engine::AudioClip::Tone(330 * std::exp2(static_cast<float>(event.x) / 120), 0.3f));
  sound_->Play();
}
