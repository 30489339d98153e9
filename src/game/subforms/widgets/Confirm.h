#pragma once

#include "framework/app/screen/Canvas.h"
#include "framework/runtime/Config.h"

/// Takes a press of select. For developers, holding key 6 presses it in every update.
inline bool TakeConfirmPress(Canvas& canvas) {
  return canvas.CheckKeyPulse(Canvas::KEY_SELECT) || (Config::DEBUG_CMD && canvas.CheckKeyState(Canvas::KEY_6));
}
