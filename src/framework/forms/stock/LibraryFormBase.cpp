/*
 * Turns touches into a selection and key presses, so that a screen only has to read select_ and
 * poll keys in its Update. Init hooks the form into the game's view and Finish takes the hook out
 * again. While it draws, a screen adds areas with AddTouch; a touch on one comes back through
 * OnTouchEvent, whose handlers give the area's packed value to Set. Set splits it into type and
 * number and passes both to the top form's SetTouchValue.
 */
#include "framework/forms/stock/LibraryFormBase.h"

#include <algorithm>
#include <limits>

#include "base/Numbers.h"
#include "framework/app/IApplication.h"
#include "framework/app/screen/Canvas.h"
#include "framework/forms/FormManagerBase.h"
#include "framework/forms/stock/StockWindow.h"
#include "framework/forms/touch/SurfaceManagerBase.h"
#include "framework/graphics/Graphics.h"
#include "framework/language/Language.h"
#include "framework/runtime/text/StringUtil.h"

namespace {

// Starts again at 0 instead of overflowing: the result is at most INT_MAX - 1, so adding 1 to it
// stays in range.
int CountOn(int count) { return (count + 1) % std::numeric_limits<int>::max(); }

// The cast brings back the sign of the low half: 0x2FFFF gives -1, 0x20005 gives 5.
int NumberOfTouchValue(int value) { return static_cast<std::int16_t>(value); }

}  // namespace

bool LibraryFormBase::Init() {
  app_ = &IApplication::GetCurrentApp();
  canvas_ = &Canvas::GetInstance();
  formManager_ = FormManagerBase::GetInstance();
  update_ = draw_ = 0;
  // A key that is still held from the screen before is no new press.
  canvas_->DecideKeyState();
  if (SurfaceManagerBase* const manager = canvas_->GetSurfaceManager()) {
    const auto& surfaces = manager->GetSurfaceList();
    const auto view = std::ranges::find_if(surfaces, [](const Ref<SurfaceBase>& surface) {
      return surface->GetTypeName().find("GameView") != std::string::npos;
    });
    if (view != surfaces.end()) view_ = *view;
  }
  // The lambda holds a bare `this`, so the hook must not outlive the form; Finish removes it.
  // OnTouchEvent is virtual, so a derived screen's override gets the events.
  if (view_) view_->RegistTouchEventHook(*this, [this](const TouchEvent& e) { return OnTouchEvent(e); });
  return true;
}

bool LibraryFormBase::Update() {
  update_ = CountOn(update_);
  return true;
}

void LibraryFormBase::Draw(Graphics&) { draw_ = CountOn(draw_); }

bool LibraryFormBase::Finish() {
  if (view_) view_->UnregistTouchEventHook(*this);
  return true;
}

Rect LibraryFormBase::GetGameArea() const {
  return view_ ? Rect(0, 0, view_->GetGameWidth(), view_->GetGameHeight()) : stock::GetScreen();
}

// Touches

bool LibraryFormBase::OnTouchEvent(const TouchEvent& e) {
  const int id = e.component->id;
  if (id == ID_ARROW) OnTouchArrow(e.type, e.component->value, e);
  if (id == ID_DLGCMD) OnTouchDlgCmd(e.type, e.component->value, e);
  return id != ID_ARROW && id != ID_DLGCMD;
}

void LibraryFormBase::OnTouchDlgCmd(int type, int v, const TouchEvent& e) {
  // Entering and lifting both set the value, but only lifting clicks the key, so a finger can
  // slide over several buttons before it decides.
  if (type != TouchEvent::TYPE_UP && type != TouchEvent::TYPE_ENTER) return;
  Set(v, e.component.get());
  if (type == TouchEvent::TYPE_UP) Canvas::GetInstance().KeyClick(GetKey(*e.component, Canvas::KEY_SELECT));
}

void LibraryFormBase::OnTouchArrow(int type, int v, const TouchEvent& e) {
  if (type == TouchEvent::TYPE_CLICK) Set(v, e.component.get());
}

int LibraryFormBase::GetKey(const TouchComponent& c, int defaultKey) {
  // Only the first key of the option counts.
  return c.option.keys.empty() ? defaultKey : c.option.keys[0];
}

// Touch values

int LibraryFormBase::GetTouchValue(int type, int) { return TypeOf(type) == VALUE_SELECT ? select_ : 0; }

void LibraryFormBase::SetTouchValue(int type, int value) {
  if (TypeOf(type) == VALUE_SELECT) select_ = value;
  // The number of a VALUE_KEY is the position of the key's bit, not its mask: 3 clicks 1 << 3 = 8.
  // The mask of 31 keeps the shift within an int.
  if (TypeOf(type) == VALUE_KEY) Canvas::GetInstance().KeyClick(1 << (value & 31));
}

int LibraryFormBase::Join(int type, int v) {
  // A type that fits in 16 signed bits is taken as not yet shifted: Join(2, 5) and Join(0x20000,
  // 5) both give 0x20005.
  return Tv(type == NumberOfTouchValue(type) ? type << 16 : TypeOf(type), v);
}

void LibraryFormBase::Set(TouchValueAccessor& va, int value, const TouchComponent* c) {
  Set(va, TypeOf(value), NumberOfTouchValue(value), c);
}

// `type` must be shifted already, as TypeOf clears the low half. Type 0 stands for no value and is
// skipped, yet the extras of `c` are still set, after the main value and in their order.
void LibraryFormBase::Set(TouchValueAccessor& va, int type, int value, const TouchComponent* c) {
  if (TypeOf(type) != 0) va.SetTouchValue(TypeOf(type), value);
  if (!c) return;
  for (const int extra : c->option.extendValues) va.SetTouchValue(TypeOf(extra), NumberOfTouchValue(extra));
}

Ref<FormBase> LibraryFormBase::GetTouchValueAccessor() { return FormManagerBase::FindTopForm(); }

// Touch areas

void LibraryFormBase::AddTouch(int id, int x, int y, int w, int h, int value, const TouchOption& option) {
  const FormManagerBase* const manager = FormManagerBase::GetInstance();
  SurfaceBase* const surface = SurfaceManagerBase::GetCurrentSurface();
  // A form that is drawn beneath another adds no areas, so its buttons can't be touched through
  // the one on top.
  if (!manager || !surface || manager->GetCurrentForm() != manager->GetTopForm()) return;
  surface->AddTouchComponent(id, x, y, w, h, value, option);
}

void LibraryFormBase::AddTouch(int id, int x, int y, int w, int h, const TouchOption& option) {
  AddTouch(id, x, y, w, h, 0, option);
}

void LibraryFormBase::AddTouch(Graphics& g, int id, int x, int y, int w, int h, int value, const TouchOption& option) {
  // Only the origin is added; the size is passed on as it is, whatever scale the context has.
  AddTouch(id, x + g.GetOriginX(), y + g.GetOriginY(), w, h, value, option);
}

void LibraryFormBase::AddTouch(Graphics& g, int id, int x, int y, int w, int h, const TouchOption& option) {
  AddTouch(g, id, x, y, w, h, 0, option);
}

void LibraryFormBase::AddTouch(int id, const TouchOption& option) {
  const Rect screen = stock::GetScreen();
  AddTouch(id, 0, 0, screen.Width, screen.Height, option);
}

// Keys

bool LibraryFormBase::IsPushSoftLabel(std::string_view softlabel, int key) const {
  // With `key` 0 the label alone decides.
  if (key != 0 && canvas_->CheckKeyPulse(key)) return true;
  const auto isPushed = [&](int softKey, int bit) {
    // The label must be on the same soft key that is pressed, so a screen may put it on any of the
    // three.
    return canvas_->GetSoftLabel(softKey) == softlabel && canvas_->CheckKeyPulse(bit);
  };
  return isPushed(Canvas::SOFT_KEY_1, Canvas::KEY_SOFT1) || isPushed(Canvas::SOFT_KEY_2, Canvas::KEY_SOFT2) ||
         isPushed(Canvas::SOFT_KEY_3, Canvas::KEY_SOFT3);
}

int LibraryFormBase::Steer(int index, int count, int previousKey, int nextKey) const {
  // Adding `count` first keeps the dividend from going negative: from 0 of 7 entries, 0 + 7 - 1 =
  // 6 is the last. `count` must be above 0. The previous key wins when both are down.
  if (canvas_->CheckKeyRepeat(previousKey)) return Rem(index + count - 1, count);
  if (canvas_->CheckKeyRepeat(nextKey)) return Rem(index + 1, count);
  return index;
}

// Texts

std::string LibraryFormBase::LT(const std::string& text) { return Language::TranslateText(text, true); }

std::string LibraryFormBase::Replace(std::string_view text, std::string_view arg) {
  return StringUtil::Replace(text, arg);
}

std::string LibraryFormBase::Replace(std::string_view text, std::string_view oldStr, std::string_view newStr) {
  return StringUtil::Replace(text, oldStr, newStr);
}
