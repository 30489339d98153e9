#pragma once

#include "base/Array.h"
#include "base/Ref.h"

class Proposal;
class Robot;

/// Plans as the staff would hand them in, without the wait.
struct Plans {
  /// The first found one, which comes under contract.
  static void ChoosePlatform();
  /// For that platform and the genres that the company holds, in turn.
  static Array<Ref<Proposal>> Add(Robot& robot, int count);
  /// Straight into the stock, whatever room it has. Unlocks its menu entry.
  static Array<Ref<Proposal>> Stock(Robot& robot, int count);
  /// The list of those in stock or of the fresh ones, ready for a choice.
  static void OpenList(Robot& robot, bool stock);
  /// Opens the menu of that row.
  static void OpenMenu(Robot& robot, int row);
};
