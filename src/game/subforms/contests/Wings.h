#pragma once

#include "base/Ref.h"

class Graphics;
class ResourceManager;

/// Carries a hall's background on, `reach` to each side: its outer `strip` columns again and again, every other time
/// mirrored, so that they join. The sprite begins at the origin.
void DrawWings(Graphics& g, const Ref<ResourceManager>& pictures, int sebId, int strip, int reach);
