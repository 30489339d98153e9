/*
 * Works out where each member of a team sits. Up to ROW_LENGTH members share one centred row;
 * larger teams take the desks of a plan chosen by their size. Box builds on Origin and differs
 * from it in the back row of large teams alone.
 */
#include "game/play/develop/TeamSeats.h"

#include <array>
#include <optional>

#include "framework/runtime/Log.h"
#include "game/play/develop/DevelopForm.h"

namespace {

using DeskPlan = std::array<int, 2 * TeamSeats::ROW_LENGTH>;
/// For teams of 7 to 12: the back row, then the front row; 1 is a desk.
constexpr std::array<DeskPlan, 6> STAFFS_DESK_TABLE{{
    {0, 1, 1, 1, 1, 0, 0, 1, 1, 1, 0, 0},
    {0, 1, 1, 1, 1, 0, 0, 1, 1, 1, 1, 0},
    {0, 1, 1, 1, 1, 0, 1, 1, 1, 1, 1, 0},
    {0, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 0},
    {1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 0},
    {1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1},
}};
/// Six desks and the indent just fit on the board.
constexpr int DESK_PITCH = 39, FRONT_ROW_INDENT = 6, FRONT_ROW_Y = 23, BACK_ROW_LIFT = 6;

// Needs a count above ROW_LENGTH, or the plan index would be negative. In a team of 7, member 4
// gets the fifth desk, slot 7.
std::optional<int> FindDeskSlot(int index, int count) {
  const int plan = count - TeamSeats::ROW_LENGTH - 1;
  if (plan >= std::ssize(STAFFS_DESK_TABLE)) return std::nullopt;
  for (int slot = 0, desks = 0; slot < std::ssize(STAFFS_DESK_TABLE[plan]); ++slot) {
    if (STAFFS_DESK_TABLE[plan][slot] == 1 && desks++ == index) return slot;
  }
  return std::nullopt;
}

}  // namespace

Vector2D TeamSeats::Origin(int index, int count) {
  constexpr int boxWidth = DevelopForm::STAFF_BOX_WIDTH;
  if (count <= ROW_LENGTH) return {(DevelopForm::VIEW_W - count * boxWidth) / 2 + index * boxWidth, 0};

  const std::optional<int> slot = FindDeskSlot(index, count);
  if (!slot) {
    Log::Info("DevelopForm.getStaffDrawX: ここにはこないはず");
    return {};
  }
  // Slot 7 is row 1, column 1, which gives x = 39 + 6 = 45 and y = 23.
  const int row = *slot / ROW_LENGTH;
  return {*slot % ROW_LENGTH * DESK_PITCH + row * FRONT_ROW_INDENT, row * FRONT_ROW_Y};
}

Vector2D TeamSeats::Box(int index, int count) {
  const Vector2D origin = Origin(index, count);
  // A small team also sits at y 0, so the count has to be checked to keep it from being lifted.
  return count > ROW_LENGTH && origin.y == 0 ? Vector2D(origin.x, -BACK_ROW_LIFT) : origin;
}
