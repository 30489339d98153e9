#pragma once

#include <vector>

class Robot;

/// The company's own platform, by touch. Contents and companies are given by their rows of the tables.
struct Platforms {
  /// As if outsourcing had found the first `count` contents and filled their gauges.
  static void FindContents(int count);
  /// The contents, four at most, that are found, have a gauge and can be paid together; the least built first.
  static std::vector<int> GetBuildable(Robot& robot);

  /// From the quiet office to the platform's menu.
  static void OpenMenu(Robot& robot);
  /// From that menu to the grid of contents.
  static void OpenContents(Robot& robot);
  /// Taps one cell of the grid, which chooses its content or takes it back.
  static void TapContent(Robot& robot, int id);
  /// From that menu to the confirmation of these contents.
  static void ChooseContents(Robot& robot, const std::vector<int>& ids);
  /// From the confirmation to the list of floors.
  static void Confirm(Robot& robot, int knowledge = 0);
  /// From the quiet office through all of that, until the floor is at work and the office quiet again.
  static void Start(Robot& robot, const std::vector<int>& ids, int floor = 0, int knowledge = 0);

  /// Taps on, also through gifts that have come meanwhile, until the celebration shows its buttons.
  static void ReachCompletion(Robot& robot);
  /// Lets the remaining time pass first.
  static void AwaitCompletion(Robot& robot);
  /// From the celebration to the quiet office.
  static void CloseCompletion(Robot& robot);
  /// Start, AwaitCompletion and CloseCompletion.
  static void Build(Robot& robot, const std::vector<int>& ids, int floor = 0, int knowledge = 0);

  /// The companies of the table that are listed and whose next level can be paid now.
  static std::vector<int> GetWinnable(Robot& robot);
  /// From the platform's menu to the list of companies.
  static void OpenPartners(Robot& robot);
  /// Scrolls to the company and confirms its row.
  static void TapPartner(Robot& robot, int id);
  /// The same, and through the celebration back to the list.
  static void WinPartner(Robot& robot, int id);
};
