#pragma once

#include <array>

#include "game/subforms/widgets/Figures.h"

/// The scenery of the game exhibition: the booth with its light board and guests, and the visitors who pass it.
class FestHall {
 public:
  static constexpr int SIZE = 240;

  /// `guests` are the rows of figures on the stage, as GameFestData has them.
  explicit FestHall(const Array<Array<int>>& guests);

  /// Those who enter in this frame of the day; the higher the ratio, the more.
  void AdmitVisitors(int frame, int visitorRatio);
  void MoveVisitors();
  bool IsEmpty() const { return frontVisitors_.empty() && backVisitors_.empty(); }
  void SweepLights() { ++lightFrame_; }

  /// `reach` is how far the view goes on at both sides.
  void DrawBooth(Graphics& g, const Ref<ResourceManager>& pictures, int reach) const;
  /// The fence and the visitors, in front of the booth.
  void DrawAisle(Graphics& g, ResourceManager& pictures, int reach) const;

 private:
  Ref<Staff> MakeVisitor(int x, int y, int speed, int sebId) const;
  void AddFrontVisitor(bool isFromLeft);
  void DrawLights(Graphics& g) const;
  void DrawGuests(Graphics& g, ResourceManager& pictures) const;

  std::array<int, 30> looks_{};  // StaffData ids of the visitors
  Array<Array<int>> guests_;     // cells of the guest sheet
  Figures frontVisitors_;        // the hindmost first
  Figures backVisitors_;         // behind the fence
  int lightFrame_ = 0;
};
