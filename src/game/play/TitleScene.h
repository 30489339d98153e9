#pragma once

#include <array>

#include "base/Ref.h"
#include "framework/runtime/math/JRandom.h"

class Graphics;
class ResourceManager;
class Staff;

/// What the title screen shows behind its entries: the studio with its staff, and the logo with people walking on it.
/// It is 240 wide; the caller centres it. Only the backdrop goes on to the edges of a wider view.
class TitleScene {
 public:
  static constexpr int WIDTH = 240;

  /// Loads the title's pictures and draws lots for the staff.
  TitleScene();
  ~TitleScene();

  /// `frame` makes the logo bob.
  void UpdateStaffs(int frame);

  /// What never moves.
  void DrawBackdrop(Graphics& g, int viewWidth, int viewHeight);
  void DrawStaffs(Graphics& g, int viewHeight);
  /// With a `radius` above 0 as tiles that are scattered so far.
  void DrawTitleLogo(Graphics& g, int frame, int radius);
  void DrawEntryPlate(Graphics& g, int x, int y, bool selected);

 private:
  static constexpr int STAFFS_NUM = 7;

  void DrawStaff(Graphics& g, Staff& staff, int x, int y, int scale);
  void DrawLogoTiles(Graphics& g, int bob, int radius);

  Ref<ResourceManager> resTitle_;
  std::array<Ref<Staff>, STAFFS_NUM> staffs_, walkingStaffs_;
  JRandom scatter_{0};  // drawing must not use the generators of the rules
};
