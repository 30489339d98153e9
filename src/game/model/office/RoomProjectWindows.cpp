/*
 * Draws the windows that hang over a floor while a platform is being developed or an idea
 * reinforced there. Each of the two Room methods leaves early when its work isn't running or its
 * window is out of view, then draws the frame first and the text and icons on top. Both take their
 * origin from ProjectWindowOrigin, and their offsets are tied to that layout. Remaining times go
 * through Countdown, which splits them into digits.
 */
#include "game/data/tables/games/IdeaData.h"
#include "game/data/tables/games/PlatformContentData.h"
#include "game/model/company/Player.h"
#include "game/model/office/OfficeScene.h"
#include "game/model/office/Room.h"
#include "game/model/projects/Reinforce.h"
#include "game/screens/AppData.h"
#include "game/screens/MyFormBase.h"
#include "game/screens/surfaces/GameView.h"
#include "resources/ResCom.h"
#include "resources/ResGame.h"

namespace office {
namespace {

/// The platform bar shows progress and remaining time in turn, each for so many frames.
constexpr int PLATFORM_BAR_TURN_FRAMES = 40;
constexpr int CONTENT_ICON_PITCH = 37, CONTENT_ICON_GAP = 22;

struct Countdown {
  // Time that has run out shows as zero instead of going negative, and parts of a second are
  // dropped: 3,725,900 ms become 3725 s, or 01:02:05.
  explicit Countdown(std::int64_t millis) : total(std::max<std::int64_t>(millis, 0) / 1000) {}
  std::int64_t Hours() const { return total / 3600; }
  std::int64_t Minutes() const { return total / 60 % 60; }
  std::int64_t Seconds() const { return total % 60; }

  std::int64_t total;  // seconds
};

std::string TwoDigits(std::int64_t value) { return AppData::FillZeroNumString(value, 2); }

void DrawDigitsLeftOf(Graphics& g, std::string_view text, int digits, int x, int y) {
  AppData::DrawNumImage(g, text, digits, x, y, Graphics::ANCHOR_RIGHT);
}

/// The windows are laid out for a view of 240.
Vector2D ProjectWindowOrigin(const Room& room, int ofx, int ofy) {
  // Centres the layout: a view of 320 moves it 40 to the right.
  return {ofx + (GameView::GetInstance()->GetGameWidth() - 240) / 2, ofy + room.GetFloorHeightOffset()};
}

void DrawPlatformHeading(Graphics& g, int x, int y, int floor) {
  ResourceManager& common = *World().resCom_;
  // Floors are numbered from 0 inside the game and from 1 on the bar. The number ends where the F
  // begins, so it can grow to the left.
  DrawDigitsLeftOf(g, std::to_string(floor + 1), RESCOM_SEB_NUM_MINI, x + 122, y - 65);
  common.DrawSeb(g, x + 122, y - 65, RESCOM_SEB_F);
  const Vector2D team = MyFormBase::Ko() ? Vector2D(128, -67) : Vector2D(127, -65);
  common.DrawSeb(g, x + team.x, y + team.y, RESCOM_SEB_TEAM);

  const ColorGuard black(g, AppData::DEF_COLOR_BLACK);
  const std::string text = MyFormBase::LT("<0>開発中", Company().platformName_);
  g.DrawText(text, x + 118, y - 59, 128, Graphics::ANCHOR_CENTER);
}

void DrawPlatformProgress(Graphics& g, int x, int y, bool showsTime) {
  const Player& company = Company();
  if (!showsTime) {
    const std::string rate = std::to_string(company.GetPlatformDevelopProgressRate()) + "%";
    return DrawDigitsLeftOf(g, rate, RESCOM_SEB_NUM_YELLOW_2, x + 282, y - 62);
  }
  // The minutes are taken from the total because Minutes() starts again after 59: 4505 seconds
  // show as 75:05.
  const Countdown left(company.GetRemainingPlatformDevelopTime());
  // Four features take more than an hour.
  const std::string time = std::to_string(left.total / 60) + ":" + TwoDigits(left.Seconds());
  DrawDigitsLeftOf(g, time, RESCOM_SEB_NUM00, x + 284, y - 61);
}

void DrawPlatformContents(Graphics& g, int centerX, int y) {
  const Player& company = Company();
  const int count = company.platformContents_.Size(), finished = company.GetPlatformContentCount();
  // The pitch includes a gap that the last icon doesn't need, so one gap is taken off. Three icons
  // are 3 * 37 - 22 = 89 wide and start 44 left of the centre.
  int x = centerX - (CONTENT_ICON_PITCH * count - CONTENT_ICON_GAP) / 2;
  for (int i = 0; i < count; ++i, x += CONTENT_ICON_PITCH) {
    const PlatformContentData& content = *company.platformContents_.ElementAt(i);
    content.DrawIcon(g, x, y);
    AppData::DrawNumImage(g, content.param_, RESCOM_SEB_NUM_MINI, x + 12, y - 2, Graphics::ANCHOR_LEFT);
    // The finished contents are taken to be the first ones in the list.
    if (i < finished) World().resCom_->DrawSeb(g, x + 9, y + 3, RESCOM_SEB_DONE);
  }
}

}  // namespace
}  // namespace office

void Room::DrawPlatformDevelopBar(Graphics& g, int ofx, int ofy) {
  if (!IsInPlatformDevelop()) return;
  const auto [x, y] = office::ProjectWindowOrigin(*this, ofx, ofy);
  // The bar hangs above y, so its upper edge is tested against the bottom of the view and its
  // lower part against the top.
  if (y - 16 < 0 || y - 70 > office::ViewSize().y) return;

  office::World().resGame_->DrawSeb(g, x + 112, y - 70, RESGAME_SEB_PLATFORM_BAR);
  office::DrawPlatformHeading(g, x, y, floor_);
  // Frames 0 to 39 show the progress, 40 to 79 the time, then it starts over.
  office::DrawPlatformProgress(g, x, y, frame_ / office::PLATFORM_BAR_TURN_FRAMES % 2 == 1);
  office::DrawPlatformContents(g, x + 200, y - 45);
}

void Room::DrawReinforceWindow(Graphics& g, int ofx, int ofy) {
  if (!IsInReinforce()) return;
  const auto [x, y] = office::ProjectWindowOrigin(*this, ofx, ofy);
  const Ref<Reinforce> project = office::Company().GetReinforce(floor_);
  // The floor's flag alone doesn't prove that the company has a project for it, so null is ruled
  // out before the first use.
  if (!project || y - 50 < 0 || y - 80 > office::ViewSize().y) return;

  office::World().resGame_->DrawSeb(g, x + 122, y - 80, RESGAME_SEB_REINFORCE_WINDOW);
  project->idea_->DrawIcon(g, x + 127, y - 77);
  g.DrawString(project->idea_->name_, x + 158, y - 76, Graphics::ANCHOR_DEFAULT, AppData::DEF_COLOR_BLACK);

  const office::Countdown left(project->GetRemainingTime());
  // Each number is the right edge of its text, since the digits are drawn leftwards from it. A
  // percentage therefore stays in line whether it has one digit or three.
  const std::pair<std::string, int> fields[] = {
      {office::TwoDigits(left.Hours()), 170},   {":", 178},
      {office::TwoDigits(left.Minutes()), 189}, {":", 197},
      {office::TwoDigits(left.Seconds()), 208}, {std::to_string(project->GetProgressRate()) + "%", 276}};
  for (const auto& [text, right] : fields) office::DrawDigitsLeftOf(g, text, RESCOM_SEB_NUM5, x + right, y - 62);
}
