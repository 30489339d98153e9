/*
 * Draws the ceremony hall and plays the scene in which its screen is taken over. The constructor
 * picks the audience and renders a sheet of noise once. UpdateHijack then sets the strength of the
 * video, the fall of the intruders and the flight of the audience, and Draw paints that state from
 * back to front. Fall and flight add up from call to call, so the caller must pass the frames one
 * by one, without gaps or repeats.
 */
#include "game/subforms/contests/AwardHall.h"

#include "game/model/staff/Staff.h"
#include "game/subforms/Screen.h"
#include "game/subforms/contests/Wings.h"
#include "game/subforms/widgets/Figures.h"
#include "resources/ResEffect.h"
#include "resources/ResEvent.h"
#include "resources/ResHuman.h"

namespace {

// The animation belongs to the shared resource, not to a figure. All figures with the same id show
// the same frame, so it is advanced once per update and not once per figure.
Seb& HallFigureSeb(int id) { return *AppData::GetInstance()->resHuman_->seb[id]; }

void DrawHallFigure(Graphics& g, int x, int y, int seb, int staffDataId) {
  Staff::DrawStaff(g, x, y, seb, staffDataId, HallFigureSeb(seb).GetCurFrame());
}

}  // namespace

AwardHall::AwardHall()
    : leftSeb_(RESHUMAN_SEB_WAIT_UP), rightSeb_(RESHUMAN_SEB_WAIT_LEFT), intruderSeb_(RESHUMAN_SEB_GOODY_DOWN) {
  for (int& seat : audience_) seat = ChooseExtraStaffId();
  // 12 tiles of 8 pixels make a sheet of 96 by 96, from which DrawVideo takes tiles at random.
  constexpr int SIDE = NOISE_TILE * NOISE_TILES_PER_SIDE;
  noise_ = Image::CreateImage(SIDE, SIDE, Image::Format::RGB24);
  Offscreen::Render(noise_, [](Graphics& g, Offscreen&) {
    RenderNoise(g);
    return true;
  });
}

AwardHall::~AwardHall() { Lib::Dispose(noise_); }

void AwardHall::RenderNoise(Graphics& g) {
  int grey = 0;
  for (int tile = 0; tile < NOISE_TILES_PER_SIDE * NOISE_TILES_PER_SIDE; ++tile) {
    const int left = tile % NOISE_TILES_PER_SIDE * NOISE_TILE, top = tile / NOISE_TILES_PER_SIDE * NOISE_TILE;
    for (int pixel = 0; pixel < NOISE_TILE * NOISE_TILE; ++pixel) {
      // Half of the pixels repeat the grey before them, which gives short horizontal streaks
      // instead of even grain. The grey also carries over from one tile to the next.
      const bool keepsGrey = AppData::Random(2) == 1;
      if (!keepsGrey) grey = AppData::Random(256);
      g.FillRect(left + pixel % NOISE_TILE, top + pixel / NOISE_TILE, 1, 1, AppData::Rgb(grey, grey, grey));
    }
  }
}

void AwardHall::UpdateHijack(int frame) {
  constexpr int FLIGHT_START = 161;
  hijackFrame_ = frame;
  videoRatio_ = Graph::Easing(0, 224, 60, frame, -100);
  DropIntruders(frame);
  // From here on the two halves of the audience move apart, one pixel per call.
  if (frame >= FLIGHT_START) {
    leftSeb_ = RESHUMAN_SEB_WALK_LEFT;
    rightSeb_ = RESHUMAN_SEB_WAIT_UP;
    ++audienceShift_;
    HallFigureSeb(leftSeb_).Frame();
    HallFigureSeb(rightSeb_).Frame();
  }
  HallFigureSeb(intruderSeb_).Frame();
}

void AwardHall::DropIntruders(int frame) {
  constexpr int DROP_START = 80, CHEER_START = 121, STAGE_Y = 163;
  if (frame < DROP_START) return;
  // The test is for equality so that the five fireworks, at x 0 to 240, are added once.
  if (frame == DROP_START) {
    for (int x = 0; x <= SIZE; x += INTRUDER_SPACING) {
      AppData::GetInstance()->AddEffect(effects::FireFlower{x, 0, RESEFFECT_SEB_FIRE}, AppData::FORMID_DEVELOP);
    }
  }
  // The speed grows by one per call: the fall is 0, 1, 2 and so on. At frame 97 the figures are at
  // 153, and at frame 98 they would be at 171 and are held at 163.
  intruderY_ += intruderSpeed_++;
  if (intruderY_ > STAGE_Y) {
    intruderY_ = STAGE_Y;
    intruderSeb_ = RESHUMAN_SEB_WAIT_DOWN;
  }
  // This must come after the landing, which sets the waiting pose again in each later frame.
  if (frame >= CHEER_START) intruderSeb_ = RESHUMAN_SEB_EIEIO_DOWN;
}

void AwardHall::Draw(Graphics& g, const Ref<ResourceManager>& pictures, int reach) {
  constexpr int CURTAIN_W = 24;
  const ClipGuard clip(g, -reach, 0, SIZE + 2 * reach, SIZE);
  pictures->DrawSeb(g, 0, 0, RESEVENT_GAME_AWARDS_BACK);
  DrawWings(g, pictures, RESEVENT_GAME_AWARDS_BACK, CURTAIN_W, reach);
  pictures->DrawSeb(g, 110, 128, RESEVENT_GAME_AWARDS_CHARA01);
  pictures->DrawSeb(g, 205, 134, RESEVENT_GAME_AWARDS_CHARA00);
  if (hijackFrame_ >= 0) {
    DrawVideo(g, *pictures);
    DrawIntruders(g);
  }
  DrawAudience(g, reach);
}

void AwardHall::DrawVideo(Graphics& g, ResourceManager& pictures) {
  constexpr int FACE_RATIO_MAX = 96, GLITCH_CHANCE = 6, GLITCH_RATIO = 128;
  // The pictures below are added to what is there, so the screen has to start black. Once the
  // video is over, it stays black.
  g.FillRect(SCREEN_X, SCREEN_Y, SCREEN_W, SCREEN_H, Graphics::BLACK);
  if (hijackFrame_ >= VIDEO_END) return;

  // The face stays faint: the white message is drawn over it.
  const int faceRatio = std::min(videoRatio_, FACE_RATIO_MAX);
  // The guard lives to the end of the method, so it also covers the change of mode for the noise.
  const RenderModeGuard blend(g, Graphics::OP_ADD, faceRatio, 255 - faceRatio);
  pictures.DrawSeb(g, SCREEN_X, SCREEN_Y, RESEVENT_GAME_AWARDS_ZORUTAKUN_X12);
  Lib::FillRectAlpha(g, SCREEN_X, SCREEN_Y, SCREEN_W, SCREEN_H, AppData::Rgb(64, 128, 255), 64);

  // The noise gets what is left of 255: all of it at ratio 0, and 31 at 224. In 6 of 101 draws the
  // ratio is 128 instead, so late in the video the noise flares up to 127.
  const int kept = flicker_.NextInt(101) < GLITCH_CHANCE ? GLITCH_RATIO : videoRatio_;
  g.SetRenderMode(Graphics::OP_ADD, 255 - kept, kept);
  for (int y = 0; y < SCREEN_H; y += NOISE_TILE) {
    for (int x = 0; x < SCREEN_W; x += NOISE_TILE) {
      const int column = flicker_.NextInt(NOISE_TILES_PER_SIDE);
      const int row = flicker_.NextInt(NOISE_TILES_PER_SIDE);
      // Tiles at the edge are cut to fit: the last column is 126 - 120 = 6 wide and the last row
      // 71 - 64 = 7 high.
      g.DrawImage(noise_, SCREEN_X + x, SCREEN_Y + y, column * NOISE_TILE, row * NOISE_TILE,
                  std::min(NOISE_TILE, SCREEN_W - x), std::min(NOISE_TILE, SCREEN_H - y));
    }
  }
}

void AwardHall::DrawIntruders(Graphics& g) const {
  constexpr int INTRUDER_STAFF_ID = 25;
  for (int x = 0; x <= SIZE; x += INTRUDER_SPACING) DrawHallFigure(g, x, intruderY_, intruderSeb_, INTRUDER_STAFF_ID);
}

void AwardHall::DrawAudience(Graphics& g, int reach) const {
  constexpr int SEAT_W = 16;
  struct Row {
    int x, y, seats;
    bool isLeft;
  };
  // The seats add up to 30, the size of audience_, and each row takes its looks from where the row
  // before it stopped.
  constexpr std::array<Row, 4> ROWS{{{0, 187, 8, true}, {129, 187, 8, false}, {8, 194, 7, true}, {137, 194, 7, false}}};
  // Rounded up so that a seat cut by the edge is drawn too: a reach of 20 gives 2 seats.
  const int seatsOutside = (reach + SEAT_W - 1) / SEAT_W;
  int firstSeat = 0;
  for (const Row& row : ROWS) {
    const int left = row.x + (row.isLeft ? -audienceShift_ : audienceShift_);
    // Rows grow only towards their own outer side. The added seats reuse the looks of the row:
    // seat -1 looks like seat 1, and seat 8 of eight like seat 0.
    const int begin = row.isLeft ? -seatsOutside : 0, end = row.seats + (row.isLeft ? 0 : seatsOutside);
    for (int i = begin; i < end; ++i) {
      DrawHallFigure(g, left + SEAT_W * i, row.y, row.isLeft ? leftSeb_ : rightSeb_,
                     audience_[firstSeat + std::abs(i) % row.seats]);
    }
    firstSeat += row.seats;
  }
}
