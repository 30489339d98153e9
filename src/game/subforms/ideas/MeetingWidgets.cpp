/*
 * Works out how many meetings can follow one another and draws small pieces of text, each placed
 * from the coordinates its caller passes.
 */
#include "game/subforms/ideas/MeetingWidgets.h"

#include "game/model/company/Player.h"
#include "game/model/projects/Meeting.h"
#include "game/subforms/Screen.h"
#include "game/subforms/widgets/Boxes.h"

int GetMeetingTimes() {
  const Player& player = *AppData::GetInstance()->player_;
  // The tightest limit wins: 7 points and room for 3 ideas give at most 3. An overfull box counts
  // as 0 rather than a negative number.
  return std::min({player.GetMeetingPoint(), Meeting::MEETING_COUNT_MAX, std::max(player.GetIdeaFreeCapacity(), 0)});
}

void DrawMeetingTitle(Graphics& g, std::string_view title, int y) {
  g.DrawString(title, 120, y + 13, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE, AppData::DEF_COLOR_BLACK);
}

void DrawTextBox(Graphics& g, std::string_view str, int x, int y, int marginH, int marginV) {
  // x is the middle and y the top of the text. A text 60 wide with marginH 5 gets a box 70 wide
  // that starts at x - 35.
  const int width = g.StringWidth(str) + 2 * marginH, height = g.GetFont().GetHeight() + 2 * marginV;
  DrawBox(g, x - width / 2, y - marginV, width, height, Graphics::WHITE, AppData::DEF_COLOR_AQUA);
  g.DrawString(str, x, y, Graphics::ANCHOR_CENTER, Graphics::WHITE);
}

void DrawCombinationStrings(Graphics& g, std::string_view leftStr, std::string_view rightStr, int x, int y) {
  g.DrawString(leftStr, x - 15, y, Graphics::ANCHOR_RIGHT, Graphics::BLACK);
  g.DrawString("×", x, y, Graphics::ANCHOR_CENTER, Graphics::BLACK);
  g.DrawString(rightStr, x + 15, y, Graphics::ANCHOR_LEFT, Graphics::WHITE);
}
