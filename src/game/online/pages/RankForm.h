#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string>

#include "base/Array.h"
#include "game/online/pages/PageWorker.h"
#include "game/screens/MyFormBase.h"

/// Registers the high score with the service and shows the weekly and the all-time ranking.
class RankForm : public MyFormBase, private PageWorker {
 public:
  static constexpr int STATE_TOP = 0, STATE_RANK = 2;

  RankForm();
  std::string GetTypeName() const override { return "RankForm"; }
  bool Init() override;
  bool Update() override;
  void Draw(Graphics& g) override;
  int GetTouchValue(int type, int index) override;
  void SetTouchValue(int type, int value) override;

  // For the opener, once the screen has closed
  bool registered_ = false;
  bool rankUp_ = false;  // one of the two ranks has improved

 private:
  static constexpr int PERIOD_WEEK = 0, PERIOD_ALL = 1, PERIODS = 2;
  static constexpr int NO_PAGE = -1;

  /// The player's place in one period.
  struct Place {
    std::string rank = "---", players = "---";
    std::int64_t change = 0;  // since the last registration; positive is up
  };
  struct Row {
    std::string rank;
    std::int64_t score;
    std::string name;
  };

  void UpdateStateTop();
  void UpdateStateRank();
  void ShowSoftLabels();

  void ConnectRegistScore();
  void ConnectRanking(int period, int page);
  void Connected();
  // Both throw for a malformed answer.
  void ReadRegistration(const Array<std::string>& lines);
  void ReadList(const Array<std::string>& lines);
  void NoteRank(int period);

  void DrawStateTop(Graphics& g) const;
  void DrawHighScore(Graphics& g) const;
  void DrawPlace(Graphics& g, int period, int y) const;
  void DrawStateRank(Graphics& g);
  void DrawPageArrows(Graphics& g) const;
  void DrawRow(Graphics& g, const Row& row, int y) const;

  int state_ = STATE_TOP;
  bool darken_ = false;
  std::array<Place, PERIODS> myRank_;

  // The list that is shown
  int rankMenuSelect_ = PERIOD_WEEK;
  int rankPage_ = 0, rankPageNext_ = NO_PAGE;
  Array<Row> rankData_;

  std::optional<Bytes> recv_;  // the worker's while th_ is set
};
