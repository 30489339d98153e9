/*
 * Draws a small window centred in the view and animated by `frame` alone: the signal turns over
 * and the dots grow with a beat of 20 frames.
 */
#include "game/subforms/widgets/ConnectWindow.h"

#include "game/subforms/Screen.h"
#include "resources/ResCom.h"

void DrawConnect(Graphics& g, std::string_view text, bool isTransmitting, int frame) {
  constexpr int DEVICE = 0, SIGNAL = 1, SERVER = 2;
  constexpr int WIDTH = 76, BEAT_FRAMES = 20, MOST_DOTS = 3;
  const Ref<ResourceManager>& common = AppData::GetInstance()->resCom_;
  const int beat = frame / BEAT_FRAMES;
  const bool isEnglish = AppData::IsEn();  // whose text may need two lines
  const int picturesY = isEnglish ? 22 : 20;

  // Puts the caller's origin back at the end, since the next line moves it.
  const OriginGuard origin(g);
  AppData::SetOffsetPosCenter(g, WIDTH, 63);
  common->DrawSeb(g, 0, 0, RESCOM_SEB_GET_TIME_BOX);
  TextLayout::Draw(g, text, 2, isEnglish ? 2 : 5, WIDTH - 4, 20, AppData::DEF_COLOR_BLACK, 1, Graphics::ANCHOR_CENTER);
  if (isTransmitting) {
    common->DrawSeb(g, 4, picturesY + 4, RESCOM_SEB_GET_TIME, DEVICE);
    AppData::DrawSebFlip(g, 25, picturesY + 5, common, RESCOM_SEB_GET_TIME, SIGNAL,
                         beat % 2 == 0 ? Graphics::FLIP_VERTICAL : Graphics::FLIP_NONE);
  }
  common->DrawSeb(g, 47, picturesY, RESCOM_SEB_GET_TIME, SERVER);

  const std::string dot = "・\b";  // marked as never to be translated
  // Based on the full three dots, so the row grows rightward and doesn't shift.
  const int dotWidth = g.StringWidth(dot), left = WIDTH / 2 - MOST_DOTS * dotWidth / 2;
  g.SetColor(AppData::DEF_COLOR_BLACK);
  // None to three: frame 50 is beat 2 and shows two dots, frame 80 is beat 4 and shows none.
  for (int i = 0; i < beat % (MOST_DOTS + 1); ++i) g.DrawString(dot, left + i * dotWidth, 50);
}
