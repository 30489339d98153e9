#pragma once

// What nearly every sub-screen needs. For sources only: no header includes it.

#include <algorithm>
#include <array>
#include <string>

#include "base/Finally.h"
#include "base/Numbers.h"
#include "framework/app/screen/Canvas.h"
#include "framework/forms/touch/TouchEvent.h"
#include "framework/graphics/Graphics.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/graphics/offscreen/Offscreen.h"
#include "framework/graphics/text/TextLayout.h"
#include "framework/resources/ResourceManager.h"
#include "framework/resources/sprites/Seb.h"
#include "framework/runtime/Log.h"
#include "framework/runtime/math/Graph.h"
#include "game/screens/AppData.h"
#include "game/screens/FormManager.h"
#include "game/screens/surfaces/GameView.h"
#include "game/screens/toolkit/Lib.h"
#include "game/subforms/SubForm.h"
