#pragma once

class Fan;
class Graphics;

/// The picture and level of a group of fans.
void DrawFanBox(Graphics& g, int x, int y, Fan& fan);
