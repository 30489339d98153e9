/*
 * Runs the crowd and the light board of the exhibition booth. AdmitVisitors creates figures at the
 * doors just outside the hall, and MoveVisitors walks them across and removes those who have
 * passed a door, so IsEmpty turns true some time after the last admission. The visitors form two
 * lists, one behind the fence and one in front of it. DrawBooth has to come before DrawAisle,
 * which paints over it.
 */
#include "game/subforms/contests/FestHall.h"

#include "game/model/staff/Staff.h"
#include "game/subforms/Screen.h"
#include "game/subforms/contests/Wings.h"
#include "resources/ResEvent.h"
#include "resources/ResHuman.h"

namespace {

constexpr int FEST_LEFT_DOOR = -20, FEST_RIGHT_DOOR = FestHall::SIZE + 20;

/// Frames between two pairs of visitors at a crowded booth, until that frame of the day.
struct FestWave {
  int end, interval;
};
// The ends must rise, as the table is searched by halves. The last end is the largest int, so a
// frame of the day finds its wave.
constexpr std::array<FestWave, 8> FEST_WAVES{
    {{40, 20}, {50, 10}, {70, 5}, {90, 3}, {130, 10}, {230, 1}, {260, 5}, {std::numeric_limits<int>::max(), 10}}};

constexpr int FEST_LAMP_COLUMNS = 8, FEST_LAMP_ROWS = 9;
// One offset per letter, in pixels. In the strings below a letter starts every 9 characters: 8
// lamps and the blank.
constexpr std::array GAMEFEST_LIGHT_X_OFFSETS{0, 27, 55, 84, 111, 140, 168};
/// The letters of the light board, a blank after each; # is a lamp.
constexpr std::array<std::string_view, FEST_LAMP_ROWS> GAMEFEST_LIGHTS{
    "..####.. ...##... ##....## #######. #######. #######. .######.",
    ".######. ..####.. ##....## #######. #######. #######. #######.",
    "###..##. ..####.. ###..### ##...... ##...... ##...... ##......",
    "##...... .######. ###..### #######. ######.. #######. ######..",
    "##..###. .##..##. ######## #######. ######.. #######. .######.",
    "##..###. ######## ######## ##...... ##...... ##...... .....##.",
    "###..##. ######## ##.##.## ##...... ##...... ##...... .....##.",
    ".######. ##....## ##....## #######. ##...... #######. #######.",
    "..#####. ##....## ##....## #######. ##...... #######. ######..",
};

}  // namespace

FestHall::FestHall(const Array<Array<int>>& guests) : guests_(guests) {
  // Places marked -1 get a random figure here, once, so that it stays the same from one draw to
  // the next. The caller's rows are not changed.
  constexpr int ANY_GUEST = -1, FIRST_ORDINARY = 10, LAST_ORDINARY = 19;
  for (int& look : looks_) look = ChooseExtraStaffId();
  for (Array<int>& row : guests_) {
    for (int& guest : row) {
      if (guest == ANY_GUEST) guest = AppData::Random(FIRST_ORDINARY, LAST_ORDINARY);
    }
  }
}

// Visitors

void FestHall::AdmitVisitors(int frame, int visitorRatio) {
  constexpr int LONGEST_LULL = 15, BACK_INTERVAL = 6;
  // A ratio of 60 adds 40 * 15 / 100 = 6 frames to each interval, and 100 or more adds none.
  // Without the cap a ratio of 107 would give -1, and in the wave with interval 1 the remainder
  // below would divide by zero.
  const int lull = (100 - std::min(visitorRatio, 100)) * LONGEST_LULL / 100;
  // Finds the first wave whose end lies after the frame: frame 39 is still in the first, frame 40
  // already in the second.
  const int interval = std::ranges::upper_bound(FEST_WAVES, frame, {}, &FestWave::end)->interval;
  if (frame % (interval + lull) == 0) {
    AddFrontVisitor(true);
    AddFrontVisitor(false);
  }
  if (frame % (BACK_INTERVAL + lull) == 0) {
    backVisitors_.push_back(MakeVisitor(FEST_LEFT_DOOR, 146, 3, RESHUMAN_SEB_WALK_UP));
  }
}

void FestHall::AddFrontVisitor(bool isFromLeft) {
  const int y = AppData::Random(157, 196);
  const int speed = AppData::Random(2, 4);
  // Keeps the list sorted by y, so that figures nearer to the viewer are drawn later and cover
  // those behind. The order lasts because MoveVisitors changes only x.
  const auto place = std::ranges::upper_bound(frontVisitors_, y, {}, [](const Ref<Staff>& other) { return other->y_; });
  frontVisitors_.insert(place, isFromLeft ? MakeVisitor(FEST_LEFT_DOOR, y, speed, RESHUMAN_SEB_WALK_RIGHT)
                                          : MakeVisitor(FEST_RIGHT_DOOR, y, -speed, RESHUMAN_SEB_WALK_DOWN));
}

Ref<Staff> FestHall::MakeVisitor(int x, int y, int speed, int sebId) const {
  const int look = AppData::Random(static_cast<int>(looks_.size()));
  const Ref<Staff> visitor = Staff::CreateStaff(looks_[look]);
  visitor->SetPos(x, y);
  visitor->vx_ = speed;
  visitor->state_ = Staff::STATE_NORMAL;
  visitor->sebId_ = sebId;
  return visitor;
}

void FestHall::MoveVisitors() {
  for (Figures* visitors : {&frontVisitors_, &backVisitors_}) {
    for (const Ref<Staff>& visitor : *visitors) {
      visitor->x_ += visitor->vx_;
      // Faster walkers also step faster: speed 2 advances the animation by 1, speeds 3 and 4 by 2.
      visitor->AdvanceSebFrame(std::abs(ToInt(visitor->vx_)) / 3 + 1);
    }
    std::erase_if(*visitors, [](const Ref<Staff>& visitor) {
      // Either door can be the exit, as visitors cross in both directions. One who stands exactly
      // at a door is kept.
      return visitor->x_ < FEST_LEFT_DOOR || visitor->x_ > FEST_RIGHT_DOOR;
    });
  }
}

// Drawing

void FestHall::DrawBooth(Graphics& g, const Ref<ResourceManager>& pictures, int reach) const {
  constexpr int NEIGHBOUR_W = 9;  // half a monitor at both edges
  pictures->DrawSeb(g, 0, 0, RESEVENT_GAMEFEST_BACK);
  DrawWings(g, pictures, RESEVENT_GAMEFEST_BACK, NEIGHBOUR_W, reach);
  pictures->DrawSeb(g, 25, 35, RESEVENT_GAMEFEST_GAMEFEST);
  DrawLights(g);
  DrawGuests(g, *pictures);
}

// One column and one row of every letter are lit.
void FestHall::DrawLights(Graphics& g) const {
  for (int letter = 0; letter < std::ssize(GAMEFEST_LIGHT_X_OFFSETS); ++letter) {
    for (int row = 0; row < FEST_LAMP_ROWS; ++row) {
      for (int column = 0; column < FEST_LAMP_COLUMNS; ++column) {
        // A lamp is skipped if it is in neither the lit column nor the lit row. At lightFrame_ 10
        // these are column 2 and row 1; the pattern repeats after 72 frames.
        if (column != lightFrame_ % FEST_LAMP_COLUMNS && row != lightFrame_ % FEST_LAMP_ROWS) continue;
        if (GAMEFEST_LIGHTS[row][letter * (FEST_LAMP_COLUMNS + 1) + column] != '#') continue;
        g.FillRect(28 + GAMEFEST_LIGHT_X_OFFSETS[letter] + 3 * column, 36 + 3 * row, 2, 2, Graphics::YELLOW);
      }
    }
  }
}

void FestHall::DrawGuests(Graphics& g, ResourceManager& pictures) const {
  constexpr int W = 14, H = 24, SHEET_COLUMNS = 10;
  for (int row = 0; row < guests_.Length(); ++row) {
    // Each further row stands closer together: the gap is 5, then 0, then -5, where the figures
    // overlap.
    const int gap = 5 - 5 * row;
    // Centres the row. Four guests in row 0 take 19 * 4 - 5 = 71 pixels and start at 120 - 35 =
    // 85.
    int x = SIZE / 2 - ((W + gap) * guests_[row].Length() - gap) / 2;
    for (const int guest : guests_[row]) {
      // The figure's number gives its cell: 13 is column 3 of row 1, at 42, 24 on the sheet.
      g.DrawImage(pictures.img[RESEVENT_GAMEFEST_CLIENT], x, 108 + 10 * row, W * (guest % SHEET_COLUMNS),
                  H * (guest / SHEET_COLUMNS), W, H);
      x += W + gap;
    }
  }
}

void FestHall::DrawAisle(Graphics& g, ResourceManager& pictures, int reach) const {
  constexpr int FENCE_W = 85;
  const auto drawSpread = [&](const Figures& visitors) {
    for (const Ref<Staff>& visitor : visitors) {
      // Stretches the walk over the wider view without touching the positions. With a reach of 60,
      // x 0 is drawn at -60 and x 240 at 300, while the doors still fall outside the view.
      const OriginGuard spread(g, (ToInt(visitor->x_) - SIZE / 2) * 2 * reach / SIZE, 0);
      visitor->Draw(g);
    }
  };
  drawSpread(backVisitors_);
  // Fences are set in mirrored pairs from the edges of the hall outward. The first pair is at 0
  // and 155, which leaves a gap of 70 in the middle.
  for (int x = 0; x > -reach - FENCE_W; x -= FENCE_W) {
    for (const int place : {x, SIZE - FENCE_W - x}) pictures.DrawSeb(g, place, 144, RESEVENT_GAMEFEST_FENCE);
  }
  drawSpread(frontVisitors_);
}
