#pragma once

class Graphics;

// The sales targets. `type` is one of SaleTaskData's; all of this needs the title on sale.

/// The level that the company works on, in the game save. It is above MAX_LEVEL when all are done.
int& SaleTaskLevel(int type);
/// The assistant's word on the title's rank in its genre, which closes the sale's report.
void StartGenreRankingTalk(int rank);

/// How a title has done against one kind of target.
class SaleTaskGauge {
 public:
  static constexpr int FILL_FRAMES = 20;

  SaleTaskGauge() = default;
  explicit SaleTaskGauge(int type);

  /// `frame` counts from the start of the filling.
  void DrawSaleTaskGauge(Graphics& g, int x, int y, int frame) const;

 private:
  int level_ = 0;
  int ratio_ = 0;    // of the way through all levels
  int markerX_ = 0;  // where the level's target lies on the meter
  bool isReached_ = false, isNear_ = false;
};
