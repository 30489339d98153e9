#pragma once

class Graphics;
class HelperData;

/// A helper's name, effect, calls left and price, 216 x 113 from the origin. `asks` titles it as a request.
void DrawHelperExplainWindow(Graphics& g, const HelperData& helper, int frame, bool asks);
/// The price of a call, ending at `right`, behind the sign of its currency. Returns the width of both.
int DrawHelperPrice(Graphics& g, const HelperData& helper, int right, int y);
