#pragma once

class Graphics;
struct OutsourcingReward;

/// One reward, 230 x 38. `frame` is the screen's `frame_`.
void DrawOutsourcingResultBox(Graphics& g, const OutsourcingReward& reward, int x, int y, bool isFromFriend, int frame);
