#pragma once

class Robot;

/// Prepared companies for Robot::Start. Each changes a new company through the model's own operations.
struct Companies {
  /// As the game begins: three people on one floor.
  static void New(Robot&) {}
  /// Rank 20 with every menu open, 500,000 in money, 200 coins, 30 items in a box for 60, and three titles whose sales
  /// are over. Three furnished floors hold 3 of 4, 5 of 6 and 4 of 8 people; two more wait on the bench.
  static void Grown(Robot& robot);
  /// Grown, with five furnished floors of twelve people each.
  static void FiveFloors(Robot& robot);
  /// Its first title, a free one, has just gone on sale.
  static void Selling(Robot& robot);
  /// With the friends 100101, 100302 and 100503, whose bonuses are paid, and their companies.
  static void WithFriends(Robot& robot);
};
