/*
 * Draws an office in a slanted view from the pictures of two resource sets. Draw paints the floor,
 * then the walls, then the things on the floor, which CollectThings builds anew each time from the
 * constant tables and the tick count. PlaceOf gives walls, furniture and people their positions,
 * so they fit together. The constructor has to load both sets before it collects the things, as
 * these take their sprites and images from them.
 */
#include "tour/Office.h"

#include <algorithm>

#include "framework/graphics/GraphicsGuards.h"
#include "framework/io/storage/AssetReader.h"
#include "framework/resources/sprites/Seb.h"
#include "resources/ResChip.h"
#include "resources/ResHuman.h"

namespace {

constexpr int FLOOR_PICTURES = 3, TILES = 6;  // each way; a picture covers two by two tiles
constexpr int FLOOR_IMAGE = 0;

struct Furniture {
  int column, row, sprite, frame, image;
};
constexpr Furniture FURNITURE[] = {
    {6, 1, RESCHIP_SEB_EQUIPMENT, 0, 222}, {6, 3, RESCHIP_SEB_EQUIPMENT, 0, 232}, {1, 1, RESCHIP_SEB_EQUIPMENT, 1, 214},
    {4, 3, RESCHIP_SEB_DESK, 0, 202},      {2, 3, RESCHIP_SEB_DESK, 0, 205},      {4, 5, RESCHIP_SEB_DESK, 0, 209},
    {2, 5, RESCHIP_SEB_DESK, 0, 207},
};
// One person for each desk, in the order of the desks in FURNITURE; another desk there needs
// another entry here.
constexpr int DESK_OWNERS[] = {8, 11, 16, 26};

struct Walker {
  int person, column, delay;
};
constexpr Walker WALKERS[] = {{2, 5, 0}, {5, 3, 40}, {22, 1, 75}, {17, 3, 110}};

/// The drawing position of a tile, seen from the floor's upper left.
engine::Vec2 PlaceOf(float column, float row) { return {20 * (column + row) - 40, 10 * (row - column) + 69}; }

void Load(ResourceManager& set, const std::string& pack) { set.Load(AssetReader::GetData(pack).value()); }

}  // namespace

Office::Office() {
  Load(chip_, "chip.dat");
  Load(human_, "human.dat");
  // The first frame shows them all: decoded on all cores instead of one after the other.
  std::vector<Ref<Image>> pictures{chip_.img[FLOOR_IMAGE]};
  for (const Thing& thing : CollectThings()) {
    if (thing.image) pictures.push_back(thing.image);
  }
  Image::UseAll(std::move(pictures));
}

void Office::Draw(Graphics& g, float top) const {
  const OriginGuard origin(g, 0, top);
  DrawFloor(g);
  DrawWalls(g);
  for (const Thing& thing : CollectThings()) {
    Seb::CustomImages images;
    // The other image is filed under the texture that the frame would use, so the sprite keeps its
    // layout and only changes its look.
    if (thing.image) images[thing.seb->GetSprite(thing.frame, 0).TexId] = thing.image;
    thing.seb->DrawFrame(g, thing.x, thing.y, chip_.img, thing.frame, Seb::ALL_LAYERS, &images);
  }
}

void Office::DrawFloor(Graphics& g) const {
  const Ref<Seb>& edge = chip_.seb[RESCHIP_SEB_SLAB_EDGE];
  for (int row = 0; row < FLOOR_PICTURES; ++row) {
    // Columns run backwards so that pictures further down come later and cover those above: in row
    // 0, y goes from 20 over 40 to 60.
    for (int column = FLOOR_PICTURES - 1; column >= 0; --column) {
      const float x = 40.0f * static_cast<float>(column + row), y = 20.0f * static_cast<float>(row - column) + 60;
      g.DrawImage(chip_.img[FLOOR_IMAGE], x, y);
      // Only the two lower sides of the floor show an edge. The left corner, at row 0, and the
      // right corner, at the last column, take pieces of their own.
      if (column == 0) edge->Draw(g, x, y + 20, row == 0 ? 2 : 0, 0);
      if (row == FLOOR_PICTURES - 1) edge->Draw(g, x, y + 20, column == FLOOR_PICTURES - 1 ? 3 : 1, 0);
    }
  }
}

void Office::DrawWalls(Graphics& g) const {
  for (int i = 1; i <= TILES; ++i) {  // each piece covers the end of the one before
    // Both walls start at the top corner, column 6 and row 1, and go outwards: the left one to
    // column 1, the right one to row 6.
    const engine::Vec2 left = PlaceOf(static_cast<float>(TILES + 1 - i), 1),
                       right = PlaceOf(TILES, static_cast<float>(i));
    chip_.seb[RESCHIP_SEB_WALL]->Draw(g, left.x, left.y, 0, 0);
    chip_.seb[RESCHIP_SEB_WALL]->Draw(g, right.x, right.y, 1, 0);
  }
}

std::vector<Office::Thing> Office::CollectThings() const {
  std::vector<Thing> things;
  int owner = 0;
  for (const auto& [column, row, sprite, frame, image] : FURNITURE) {
    // A column moves 20 right and 10 up, a row 20 right and 10 down: column 6, row 1 lies at
    // 100,19.
    const engine::Vec2 place = PlaceOf(static_cast<float>(column), static_cast<float>(row));
    things.push_back({chip_.seb[sprite], chip_.img[image], frame, place.x, place.y, place.y + 9});
    if (sprite != RESCHIP_SEB_DESK) continue;
    // The feet 7, 8 and 9 put the chair behind the person and the person behind the desk.
    things.push_back({chip_.seb[RESCHIP_SEB_CHAIR], nullptr, 0, place.x, place.y, place.y + 7});
    const Ref<Seb>& typing = human_.seb[RESHUMAN_SEB_TYPING_DOWN];
    const int person = DESK_OWNERS[owner++];
    // Adding the person's number to the tick keeps the typists out of step.
    things.push_back({typing, human_.img[person], (tick_ + person) % typing->GetMaxFrame(), place.x + 25, place.y + 10,
                      place.y + 8});
  }
  AddWalkers(things);
  // With equal feet the order of adding decides, so a walker covers furniture level with him, and
  // nothing swaps places from frame to frame.
  std::ranges::stable_sort(things, {}, &Thing::foot);
  return things;
}

/// To and fro between the desks.
void Office::AddWalkers(std::vector<Thing>& things) const {
  constexpr int framesForTile = 16, length = (TILES - 1) * framesForTile;
  for (const auto& [person, column, delay] : WALKERS) {
    const int way = (tick_ + delay) % (length * 2);
    const bool goesDown = way < length;
    // One way takes 5 * 16 = 80 ticks. At way 100 the walker is coming back: 160 - 100 = 60, which
    // is row 1 + 60 / 16 = 4.75.
    const float row = 1 + static_cast<float>(goesDown ? way : length * 2 - way) / framesForTile;
    const engine::Vec2 place = PlaceOf(static_cast<float>(column), row);
    const Ref<Seb>& walk = human_.seb[goesDown ? RESHUMAN_SEB_WALK_RIGHT : RESHUMAN_SEB_WALK_LEFT];
    things.push_back({walk, human_.img[person], tick_ % walk->GetMaxFrame(), place.x + 20, place.y + 9, place.y + 9});
  }
}
