/*
 * Drains SDL's event queue and turns it into calls on InputLatch::Receiver() and into the window
 * flags. Pump() picks a handler by event type and leaves the rest to the pads. Mouse points and
 * finger fractions are converted to surface pixels first, so that the receiver gets one kind of
 * position. Characters come from SDL's text events while text input is active and from the keys
 * themselves otherwise; FollowTextField() switches between the two.
 */
#include "engine/WindowEvents.h"

#include <SDL.h>

#include <cctype>
#include <locale>
#include <string_view>

#include "base/Text.h"
#include "engine/Window.h"
#include "engine/input/InputLatch.h"
#include "engine/input/KeyNames.h"

namespace engine {

namespace {

// The left button acts as a finger with this id, so that clicks and touches take the same path.
constexpr std::int64_t MOUSE = InputLatch::MOUSE;
// A full notch, preciseY 1, moves the axis by 0.1, and half a notch by 0.05.
constexpr float WHEEL_NOTCH = 0.1f;

void Paste() {
  // SDL allocates this copy, so it has to be freed here.
  char* const text = SDL_GetClipboardText();
  InputLatch::Receiver().Type(text ? text : "");
  SDL_free(text);
}

/// Without a text field SDL reports no text: letters and digits then come from their keys.
void TypeKey(const SDL_Keysym& key) {
  // SDL's symbols for printable ASCII equal the characters. Enter and Backspace lie below the
  // space, Delete is 127, and arrows and function keys lie far above, so none of them types
  // anything.
  if (key.sym < ' ' || key.sym >= 127) return;
  const bool capital = key.mod & (KMOD_SHIFT | KMOD_CAPS);
  const char character = static_cast<char>(capital ? std::toupper(key.sym) : key.sym);
  InputLatch::Receiver().Type({&character, 1});
}

/// Keyboards without Latin letters are read by scancode.
int CodeOf(const SDL_Keysym& key) {
  // The symbol goes first. If it has no code, a scancode name of one character stands in: "Q"
  // gives 'q', while a longer name such as "Left Shift" leaves the code at 0.
  const int code = key::FromSdl(key.sym);
  const std::string_view name = SDL_GetScancodeName(key.scancode);
  return code == 0 && name.size() == 1 ? std::tolower(name[0]) : code;
}

/// The letter on this key, small or capital.
bool IsLetterOf(int symbol, std::string_view text) {
  if (symbol == 0) return false;
  // Lower-cases letters beyond ASCII too. Static, because a locale is costly to build; the
  // constructor throws where the system lacks this one.
  static const std::locale allScripts("C.UTF-8");
  const std::u32string letters = ToUtf32(text);
  // SDL's symbols are small letters, so the text is lowered before comparing: "V" matches 'v'.
  // Text of several characters never matches.
  return letters.size() == 1 && std::tolower(wchar_t(letters[0]), allScripts) == wchar_t(symbol);
}

}  // namespace

WindowEvents::WindowEvents(Window& window) : window_(window) {
  // Otherwise SDL would derive mouse events from touches and touches from the mouse, and one press
  // would arrive twice.
  SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
  SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
  SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");   // the click that brings the window back counts
  SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");  // else a composition is cut after ten kana
  SDL_StopTextInput();
}

void WindowEvents::Pump() {
  SDL_Event event;
  while (SDL_PollEvent(&event)) {
    switch (event.type) {
      case SDL_QUIT:
        closed = true;
        break;
      case SDL_WINDOWEVENT:
        HandleWindow(event.window.event);
        break;
      case SDL_KEYDOWN:
      case SDL_KEYUP:
        HandleKey(event);
        break;
      case SDL_TEXTINPUT:
        // Drops the letter of a shortcut, so that Ctrl+V doesn't also type a "v".
        if (!IsLetterOf(symbolWithControl_, event.text.text)) InputLatch::Receiver().Type(event.text.text);
        break;
      case SDL_TEXTEDITING:
        InputLatch::Receiver().Compose(event.edit.text);
        break;
      case SDL_TEXTEDITING_EXT:
        InputLatch::Receiver().Compose(event.editExt.text);
        // Unlike the fixed array of SDL_TEXTEDITING, this text is allocated by SDL and belongs to
        // whoever takes the event.
        SDL_free(event.editExt.text);
        break;
      case SDL_MOUSEBUTTONDOWN:
      case SDL_MOUSEBUTTONUP:
      case SDL_MOUSEMOTION:
      case SDL_MOUSEWHEEL:
        HandleMouse(event);
        break;
      case SDL_FINGERDOWN:
      case SDL_FINGERMOTION:
      case SDL_FINGERUP:
        HandleFinger(event);
        break;
      default:
        pads_.Handle(event, InputLatch::Receiver());
    }
  }
}

// Can be called again and again: input is started or stopped only on a change, while the place is
// passed on at each call with a field.
void WindowEvents::FollowTextField(const std::optional<Rect>& field) {
  if (!field) {
    if (!SDL_IsTextInputActive()) return;
    SDL_StopTextInput();
    InputLatch::Receiver().Compose("");  // SDL doesn't report its end
    return;
  }
  if (!SDL_IsTextInputActive()) SDL_StartTextInput();
  const float scale = window_.PixelsPerPoint();
  const SDL_Rect place{static_cast<int>(field->x / scale), static_cast<int>(field->y / scale),
                       static_cast<int>(field->width / scale), static_cast<int>(field->height / scale)};
  SDL_SetTextInputRect(&place);
}

void WindowEvents::HandleWindow(int change) {
  switch (change) {
    case SDL_WINDOWEVENT_FOCUS_GAINED:
      focused = true;
      break;
    case SDL_WINDOWEVENT_FOCUS_LOST:
      focused = false;
      InputLatch::Receiver().Interrupt();
      break;
    case SDL_WINDOWEVENT_MINIMIZED:
    case SDL_WINDOWEVENT_HIDDEN:
      hidden = true;
      break;
    case SDL_WINDOWEVENT_RESTORED:
    case SDL_WINDOWEVENT_SHOWN:
      hidden = false;
      break;
    case SDL_WINDOWEVENT_EXPOSED:
      exposed = true;
      break;
    case SDL_WINDOWEVENT_SIZE_CHANGED:
      window_.UpdateSize();
      exposed = true;
      break;
    default:
      break;
  }
}

void WindowEvents::HandleKey(const SDL_Event& event) {
  const SDL_Keysym& symbol = event.key.keysym;
  const bool down = event.type == SDL_KEYDOWN, control = symbol.mod & KMOD_CTRL;
  if (event.key.repeat) {
    InputLatch::Receiver().KeyRepeat(CodeOf(symbol));
  } else {
    InputLatch::Receiver().Key(CodeOf(symbol), down);
  }
  // Set before the text event that the press may cause, which SDL queues after it. Any release, or
  // a press without Ctrl, clears it again.
  symbolWithControl_ = down && control ? symbol.sym : 0;
  if (!down) return;
  // With a text field the characters arrive as text events, so only shortcuts are handled here;
  // typing from the key as well would double them.
  if (SDL_IsTextInputActive()) {
    if (control && CodeOf(symbol) == 'v') Paste();
    if (control && CodeOf(symbol) == 'a') InputLatch::Receiver().Edit(EditKey::All);
  } else if (!control) {
    TypeKey(symbol);
  }
}

void WindowEvents::HandleMouse(const SDL_Event& event) {
  InputLatch& receiver = InputLatch::Receiver();
  if (event.type == SDL_MOUSEWHEEL) {
    receiver.SetAxis("Mouse ScrollWheel", WHEEL_NOTCH * event.wheel.preciseY);
    return;
  }
  if (event.type == SDL_MOUSEMOTION) {
    const Vec2 position = ToPixels(event.motion.x, event.motion.y);
    receiver.PointerMove(position);
    // The pointer moves in any case, the finger only while the left button is held.
    if (event.motion.state & SDL_BUTTON_LMASK) receiver.FingerMove(MOUSE, position);
    return;
  }
  const bool down = event.type == SDL_MOUSEBUTTONDOWN;
  if (event.button.button == SDL_BUTTON_RIGHT) receiver.Key(key::Mouse0 + 1, down);
  if (event.button.button == SDL_BUTTON_MIDDLE) receiver.Key(key::Mouse0 + 2, down);
  if (event.button.button != SDL_BUTTON_LEFT) return;
  if (down) {
    receiver.FingerDown(MOUSE, ToPixels(event.button.x, event.button.y));
  } else {
    receiver.FingerUp(MOUSE);
  }
}

void WindowEvents::HandleFinger(const SDL_Event& event) {
  InputLatch& receiver = InputLatch::Receiver();
  // SDL gives fingers as fractions of the window: 0.25 in a surface 800 pixels wide is 200.
  const Vec2 position{event.tfinger.x * window_.Width(), event.tfinger.y * window_.Height()};
  if (event.type == SDL_FINGERDOWN) receiver.FingerDown(event.tfinger.fingerId, position);
  if (event.type == SDL_FINGERMOTION) receiver.FingerMove(event.tfinger.fingerId, position);
  if (event.type == SDL_FINGERUP) receiver.FingerUp(event.tfinger.fingerId);
}

Vec2 WindowEvents::ToPixels(int x, int y) const {
  int width = 1, height = 1;
  // Mouse positions are in points of the window. If it is 400 points wide and the surface 800
  // pixels, x = 100 becomes 200.
  SDL_GetWindowSize(window_.Handle(), &width, &height);
  return {static_cast<float>(x) * window_.Width() / width, static_cast<float>(y) * window_.Height() / height};
}

}  // namespace engine
