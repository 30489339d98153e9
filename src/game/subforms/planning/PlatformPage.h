#pragma once

#include <string_view>

#include "base/Array.h"
#include "base/Ref.h"

class Company;
class Graphics;
class PlatformData;

/// One platform as the platform choice shows it. It draws on a layout of 240 x 243 at the origin.
class PlatformPage {
 public:
  /// A page for each found platform, in the order of the table.
  static Array<PlatformPage> ForFoundPlatforms();

  /// The company's own, or under contract.
  bool IsAvailable() const;

  /// All that stands still; `frame` is the screen's `frame_`.
  void Draw(Graphics& g, int frame) const;
  void DrawBalloon(Graphics& g, int frame) const;
  /// With `touch` a tap selects `index`.
  void DrawCommand(Graphics& g, int index, bool touch) const;

  PlatformData* platform_ = nullptr;
  int usersRank_ = 0, companiesRank_ = 0;  // among the found platforms, from 1
  Array<Ref<Company>> companies_;

 private:
  void DrawCard(Graphics& g) const;
  void DrawAges(Graphics& g) const;
  void DrawTerms(Graphics& g) const;
  void DrawTerm(Graphics& g, int index) const;
  void DrawIconStrip(Graphics& g, int frame) const;
  void DrawFigures(Graphics& g) const;
  void DrawPlanningTime(Graphics& g) const;
  void DrawNotices(Graphics& g) const;

  static void DrawSmallIcon(Graphics& g, const PlatformData& platform, int x);
  static void DrawIconMark(Graphics& g, const PlatformData& platform, int x, int frame);
  static void DrawRankedLabel(Graphics& g, std::string_view label, int rank, int y);
};
