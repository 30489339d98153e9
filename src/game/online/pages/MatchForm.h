#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string>

#include "base/Array.h"
#include "game/online/friends/PlayerRow.h"
#include "game/online/pages/PageWorker.h"
#include "game/screens/MyFormBase.h"

class Image;

/// Offers three other players for a visit, and ranks the players by their visitors. Each page is a form of its own.
class MatchForm : public MyFormBase, private PageWorker {
 public:
  static constexpr int FORMID_MATCH = 904;
  static constexpr int TYPE_MATCHING = 0, TYPE_RANKING = 1;
  static constexpr int USER_MAX = 3, TOPRANK_MAX = 7;
  /// Each player's row of the shared table for this screen. Row 0, which friends read, uses the same columns otherwise.
  static constexpr int RECORD_NUMBER = 1;

  struct UserRecord {
    int rank_ = 0, friendId_ = 0, number_ = 0, visitor_ = 0;
    int year_ = 0, month_ = 0, week_ = 0;
    std::int64_t money_ = 0;
    std::string innName_, country_, name_;
    Ref<Image> image_;  // may be null
  };
  using UserRecords = Array<UserRecord>;

  explicit MatchForm(int type = TYPE_MATCHING) : MyFormBase(FORMID_MATCH), type_(type) {}
  std::string GetTypeName() const override { return "MatchForm"; }
  std::string ToString() const override { return "MatchForm:" + std::to_string(type_); }
  bool Init() override;
  bool Update() override;
  void Draw(Graphics& g) override;
  bool CheckMainWindow() const override { return false; }
  int GetTouchValue(int type, int index) override;
  void SetTouchValue(int type, int value) override;

  const int type_;
  UserRecords userList_;
  std::array<UserRecords, 2> rankList_;  // the best, and the player

 private:
  static constexpr int THTYPE_MATCHING = 0, THTYPE_RANKING = 1, THTYPE_DOWNLOAD = 2;
  static constexpr int COMMAND_REFRESH = 0, COMMAND_RANKING = 1;
  static constexpr int COMMAND_ROW = USER_MAX;

  // MatchForm.cpp
  void Choose();
  void ThreadStart(int threadType);
  void Publish();
  void FinishRequest();
  void ShowSoftLabels();
  PlayerRow DescribeCompany() const;
  /// The middle of the screens below, as a PNG.
  Bytes TakeThumbnail() const;

  // MatchFormDrawing.cpp
  bool IsUncovered() const;
  void DrawRanking(Graphics& g);
  void DrawMatching(Graphics& g);
  void DrawUserRow(Graphics& g, int row, int x, int y, int width) const;
  void DrawCommand(Graphics& g, const char* caption, int command, int x, int y) const;

  int select_ = 0, command_ = COMMAND_REFRESH, loopCounter_ = 0;
  bool untilActiveHide_ = true, wasDrawn_ = false;

  // The worker's while th_ is set
  int threadType_ = THTYPE_MATCHING;
  std::optional<PlayerRow> upload_;  // until it is published
  std::array<UserRecords, 2> fetched_;
};
