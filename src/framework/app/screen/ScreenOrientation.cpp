/*
 * Translates between the engine's orientations and the numbers 0 to 3. Get and IsSide read the
 * screen unless the configuration settles the answer, and Set writes to it. Remember and Reset
 * share atStart, which is portrait until Remember has run.
 */
#include "framework/app/screen/ScreenOrientation.h"

#include "engine/Screen.h"
#include "framework/runtime/Config.h"

using engine::Orientation;
using engine::Screen;

namespace {
Orientation atStart = Orientation::Portrait;
}

int ScreenOrientation::Get() {
  // The Steam configuration counts as landscape right, whatever the screen reports.
  if (Config::APPLI_TYPE == Config::APPLITYPE_STEAM) return 1;
  switch (Screen::GetOrientation()) {
    case Orientation::LandscapeRight:
      return 1;
    case Orientation::PortraitUpsideDown:
      return 2;
    case Orientation::LandscapeLeft:
      return 3;
    case Orientation::Portrait:
    // Auto names no side, so it is reported as 0 like portrait.
    case Orientation::Auto:
      break;
  }
  return 0;
}

void ScreenOrientation::Set(int orientation) {
  // Numbers and degrees can share one switch because their values don't collide: 2 and 180 both
  // mean upside down. A full turn of 360 isn't reduced to 0 but selects Auto.
  switch (orientation) {
    case 0:
      return Screen::SetOrientation(Orientation::Portrait);
    case 1:
    case 90:
      return Screen::SetOrientation(Orientation::LandscapeRight);
    case 2:
    case 180:
      return Screen::SetOrientation(Orientation::PortraitUpsideDown);
    case 3:
    case 270:
      return Screen::SetOrientation(Orientation::LandscapeLeft);
    default:
      return Screen::SetOrientation(Orientation::Auto);
  }
}

bool ScreenOrientation::IsSide() {
  const Orientation orientation = Screen::GetOrientation();
  if (Config::FENRO_EDITOR || Config::APPLI_TYPE == Config::APPLITYPE_STEAM) return true;
  return orientation == Orientation::LandscapeLeft || orientation == Orientation::LandscapeRight;
}

bool ScreenOrientation::IsAuto() { return Screen::AutorotateToPortrait(); }

void ScreenOrientation::Remember() { atStart = Screen::GetOrientation(); }
void ScreenOrientation::Reset() { Screen::SetOrientation(atStart); }
