#pragma once

#include <cstdint>
#include <string>
#include <string_view>

class GameRecord;
class Graphics;

/// Days, hours, minutes and seconds, as the values of a text.
std::string DurationValues(std::int64_t millis);
/// A number with commas. `line` is the layer of the digit sheet. Returns the width.
int DrawGroupedNumber(Graphics& g, std::int64_t value, int seb, int x, int y, int anchor, int line = 0);
/// What stands behind a number of downloads; in English a word. Returns its width.
int DrawDownloadsLabel(Graphics& g, int right, int y);
/// The orange strip, 29 high, that announces doubled pay.
void DrawDoublingBanner(Graphics& g, std::string_view text, int x, int y, int width);

/// A review in hundredths, with a large first digit. It is anchored left or right.
void DrawReviewNumber(Graphics& g, int value, int x, int y, int anchor);
/// The tile of a publishing slot; `record` is null for an empty one.
void DrawGameBox(Graphics& g, const GameRecord* record, int x, int y, int width, int height);
