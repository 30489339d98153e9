#pragma once

class Robot;

/// The way of a title from the office to its sale, by touch, in stretches that follow one another.
struct MainRoad {
  /// From the quiet office, for the platform that shows first and with the speed button, to the list of plans, which is
  /// ready for a choice. Signs the platform's contract when there is none.
  static void PlanTitle(Robot& robot);

  /// From that list to the decision about its first plan.
  static void ChoosePlan(Robot& robot);
  /// The same, and on through the free-to-play policy until the battle is the only screen.
  static void AdoptPlan(Robot& robot);

  /// From anywhere in the battle, with the first idea cards and the proposed name, until the title is released and
  /// the office is back.
  static void Develop(Robot& robot);

  /// From the release, through the treasure boxes and the ceremony, until the title is on sale and the office quiet.
  static void StartSale(Robot& robot);
  /// From there to the report at the sale's end.
  static void AwaitSaleEnd(Robot& robot);
  /// From that report, through the bonuses, until it has closed.
  static void CloseSale(Robot& robot);
  /// All three, and on to the quiet office.
  static void Sell(Robot& robot);
};
