/*
 * Runs the office weather as a cycle from fine to rain, through a clearing phase to a rainbow and
 * back to fine. DecideWeather starts and ends the rain, while UpdateWeather moves the later phases
 * on by itself as weatherAlpha_ reaches its limits. DrawWeather only reads that state, to tint the
 * screen.
 */
#include <algorithm>

#include "game/model/company/Player.h"
#include "game/play/office/GameForm.h"
#include "game/screens/AppData.h"
#include "game/screens/surfaces/GameView.h"
#include "game/screens/toolkit/Lib.h"

namespace {

/// Of 101 battles, those after which it starts to rain.
constexpr int RAIN_CHANCE = 6;
constexpr int WEATHER_ALPHA_MAX = 64;

void AddRainDrop() {
  const int width = GameView::GetInstance()->GetGameWidth();
  // Wide enough for the office at its smallest zoom.
  const int x = AppData::Random(width * 100 / 60 + (width - 240) / 2);
  const int y = AppData::Random(100) - 1000;
  const int speed = AppData::Random(1, 3);
  // Faster drops are more opaque: speed 1 gives 85, speed 2 gives 127.
  const int alpha = 255 / (4 - speed);
  AppData::GetInstance()->AddEffect(effects::Rain{x, y, speed, alpha}, AppData::FORMID_GAME);
}

}  // namespace

void Player::DecideWeather() {
  // Rain lasts until the next call, which always ends it without a draw.
  if (weather_ == WEATHER_RAIN) {
    weather_ = WEATHER_RAIN_TO_RAINBOW;
    return;
  }
  const int draw = AppData::Random(101);
  if (draw < RAIN_CHANCE) weather_ = WEATHER_RAIN;
}

void Player::UpdateWeather() {
  switch (weather_) {
    case WEATHER_FINE:
      --weatherAlpha_;
      rainbowAlpha_ = std::max(rainbowAlpha_ - 1, 0);
      break;
    case WEATHER_RAIN:
      // The clamp below resets 65 to 64, so once the sky is fully dark each update adds one drop.
      if (++weatherAlpha_ > WEATHER_ALPHA_MAX) AddRainDrop();
      break;
    case WEATHER_RAIN_TO_RAINBOW:
      ++rainbowAlpha_;
      // From 64, the dark tint is gone after 65 updates and the white one full after 65 more, so
      // rainbowAlpha_ gains 130.
      if (--weatherAlpha_ < 0) weather_ = WEATHER_RAINBOW;
      break;
    case WEATHER_RAINBOW:
      ++rainbowAlpha_;
      if (++weatherAlpha_ > WEATHER_ALPHA_MAX) weather_ = WEATHER_FINE;
      break;
  }
  weatherAlpha_ = std::clamp(weatherAlpha_, 0, WEATHER_ALPHA_MAX);
}

void Player::DrawWeather(Graphics& g) const {
  if (weatherAlpha_ <= 0 || !AppData::CheckAlphaEnable()) return;
  const GameForm& office = *AppData::GetInstance()->frmGame_;
  const bool dark = weather_ == WEATHER_RAIN || weather_ == WEATHER_RAIN_TO_RAINBOW;
  Lib::FillRectAlpha(g, 0, 0, office.GetGameWidth(), office.GetGameHeight(), dark ? Lib::BLACK : Lib::WHITE,
                     weatherAlpha_);
}
