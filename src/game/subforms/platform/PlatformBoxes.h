#pragma once

#include <cstdint>
#include <functional>

#include "base/Array.h"

class Graphics;
class MyFormBase;
class PlatformContentData;

// What the screens of the company's own platform share.

using PlatformContents = Array<PlatformContentData*>;
std::int64_t GetDevelopMinutes(const PlatformContents& contents);

/// Has the screen ask for the new name, and stores it.
void AskForPlatformName(MyFormBase& screen, std::function<void()> onRenamed = {});

/// 79 x 24. Without a value it shows the president's.
void DrawPlatformKnowledgeBox(Graphics& g, int x, int y);
void DrawPlatformKnowledgeBox(Graphics& g, int x, int y, int platformKnowledge);
// One line each, with the label in the current colour. `anchor` is horizontal.
void DrawDevelopMinutes(Graphics& g, std::int64_t minutes, int x, int y, int anchor);
void DrawDevelopCost(Graphics& g, int cost, int x, int y, int anchor);
