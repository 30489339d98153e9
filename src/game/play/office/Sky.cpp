/*
 * Paints what is behind the building, from the hour and the camera's height: a picture strip
 * repeated across the width, plain colours above and below it, and high up clouds or stars blended
 * over it. The stars get their places from RefreshStarPositions; before that they all lie on one
 * point. Twinkle changes their sizes and leaves the places alone.
 */
#include "game/play/office/Sky.h"

#include <algorithm>

#include "base/Numbers.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/resources/ResourceManager.h"
#include "framework/runtime/math/Graph.h"
#include "game/screens/AppData.h"
#include "resources/ResGame.h"

namespace {

enum Light { LIGHT_DAY, LIGHT_EVENING, LIGHT_NIGHT };

/// The strip's picture, and the colours in which it goes on above and below.
struct Backdrop {
  int image, top, ground;
};
// Indexed by Light, so the rows must keep the order of its values.
constexpr Backdrop BACKDROPS[] = {
    {RESGAME_IMG_DAY_BACK_00, AppData::Rgb(29, 112, 231), AppData::Rgb(214, 174, 122)},
    {RESGAME_IMG_EVENING_BACK_00, AppData::Rgb(206, 47, 205), AppData::Rgb(230, 182, 120)},
    {RESGAME_IMG_NIGHT_BACK_00, AppData::Rgb(31, 55, 126), AppData::Rgb(165, 141, 180)},
};
constexpr int SKY_STRIP_WIDTH = 60, SKY_STRIP_HEIGHT = 720;
constexpr int CAMERA_Y_OF_CLOUDS = 195;

constexpr int STAR_SIZES = 3, LARGE_STAR = 0, MOST_LARGE_STARS = 2;

Light LightOfHour(int hour) { return AppData::IsDark(hour) ? LIGHT_NIGHT : hour == 18 ? LIGHT_EVENING : LIGHT_DAY; }

/// Counts the large stars in `large`, and refuses one too many.
bool AdmitStar(int frame, int& large) { return frame != LARGE_STAR || ++large <= MOST_LARGE_STARS; }

}  // namespace

void Sky::RefreshStarPositions(int viewWidth) {
  constexpr int lowestZoom = 60, height = 160;
  int large = 0;
  for (Star& star : stars_) {
    // Draws again until the star is admitted. The other two sizes are not limited, so the loop
    // comes to an end.
    do {
      // Spread over the width seen at the lowest zoom: a view of 240 becomes 240 * 100 / 60 = 400.
      star.x = AppData::Random(viewWidth * 100 / lowestZoom + 1);
      star.y = AppData::Random(height);
      star.frame = AppData::Random(STAR_SIZES);
    } while (!AdmitStar(star.frame, large));
  }
}

void Sky::Twinkle() {
  int large = 0;
  for (Star& star : stars_) {
    do {
      star.frame = AppData::Random(STAR_SIZES);
    } while (!AdmitStar(star.frame, large));
  }
}

void Sky::Draw(Graphics& g, int hour, const View& view) const {
  const Light light = LightOfHour(hour);
  const Backdrop& backdrop = BACKDROPS[light];
  const Ref<Image>& strip = AppData::GetInstance()->resGame_->img[backdrop.image];
  // The sky moves more slowly than the camera, which makes it look far away. Its upper edge
  // reaches the top of the area at a cameraY of 816, since 816 / 1.2 = 680.
  const int y = ToInt(view.cameraY / 1.2 - 680);
  const int width = view.width + SKY_STRIP_WIDTH;  // the blur mixes in what lies beyond the edge
  // Begins left of the edge, such that a seam falls on the middle: a width of 400 starts at 20 -
  // 60 = -40 and reaches 200.
  for (int x = view.width / 2 % SKY_STRIP_WIDTH - SKY_STRIP_WIDTH; x < width; x += SKY_STRIP_WIDTH) {
    g.DrawImage(strip, x, y);
  }

  if (y > 0) g.FillRect(0, 0, width, std::min(view.height, y), backdrop.top);
  // The ground starts on the strip's last row, so no gap can open between them.
  const int groundY = y + SKY_STRIP_HEIGHT - 1;
  if (groundY + 1 < view.height) g.FillRect(0, groundY, width, view.height - groundY, backdrop.ground);
  if (view.cameraY > CAMERA_Y_OF_CLOUDS) DrawHeights(g, light, view);
}

void Sky::DrawHeights(Graphics& g, int light, const View& view) const {
  ResourceManager& pictures = *AppData::GetInstance()->resGame_;
  // Fades in over the first 50 units above the threshold, from a cameraY of 195 to 245.
  const int alpha = Graph::Easing(0, 255, 50, view.cameraY - CAMERA_Y_OF_CLOUDS, -80);
  // Centres a group 240 wide in the game area: with a width of 400 and a viewWidth of 240 it
  // starts at 80.
  const int left = (view.viewWidth - 240) / 2 + (view.width - view.viewWidth) / 2;
  const int top = view.cameraY / 40 + (view.height - view.viewHeight) / 2;

  const RenderModeGuard mode(g);
  AppData::SetRenderMode(g, Graphics::OP_ADD, alpha, 255 - alpha);
  if (light == LIGHT_NIGHT) {
    for (const auto& [x, y, frame] : stars_)
      pictures.DrawSeb(g, left + x - 120, top + y - 110, RESGAME_SEB_STAR, frame);
    return;
  }
  const int clouds = light == LIGHT_DAY ? RESGAME_SEB_CLOUD_DAY : RESGAME_SEB_CLOUD_EVENING;
  pictures.DrawSeb(g, left + 8, top - 5, clouds, 0);
  pictures.DrawSeb(g, left + 150, top - 7, clouds, 1);
  pictures.DrawSeb(g, left + 184, top + 17, clouds, 2);
}
