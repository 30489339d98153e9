#pragma once

#include "game/subforms/SubForm.h"

/// The street on which an applicant is found.
class SubFormHopeJoin final : public SubForm {
 public:
  /// From this rank on a banner tells the applicant's.
  static constexpr int BANNER_RANK_MIN = 3;

  SubFormHopeJoin(bool fromDevelop, bool backToMain, Array<int> treasure, bool fromMeeting, int staffDataId);

  /// The id of the applicant's StaffData.
  int Applicant() const { return applicantId_; }

  bool Finish() override;

 private:
  enum Step : int { HOPE_JOIN_STEP_WHITE_IN, HOPE_JOIN_STEP_WALK, HOPE_JOIN_STEP_DISCOVER };
  static constexpr int STAGE = 240, CENTER_X = STAGE / 2;
  /// A walker is out of sight beyond these.
  static constexpr int LEFT_END = -23, RIGHT_END = 263;

  void InitMode() override { InitHopeJoin(); }
  void UpdateMode() override { UpdateHopeJoin(); }
  void DrawMode(Graphics& g) override { DrawHopeJoin(g); }

  void InitHopeJoin();
  void MakeCrowd();
  static void StartWalking(Staff& walker);

  void UpdateHopeJoin();
  void UpdateWhiteIn();
  void UpdateWalk();
  void UpdateDiscover();
  void Introduce() const;
  void Celebrate();
  void AdvanceBanner();
  void MoveCrowd();
  void ScatterCrowd();
  void Close();

  void DrawHopeJoin(Graphics& g);
  void DrawStreet(Graphics& g) const;
  void DrawCrowd(Graphics& g) const;
  void DrawDiscovery(Graphics& g) const;
  void DrawRankBanner(Graphics& g) const;
  void DrawWish(Graphics& g) const;

  const bool fromDevelop_, backToMain_, fromMeeting_;
  const Array<int> treasure_;  // the record that brought the applicant; may be empty
  const int givenId_;          // -1: the applicant is drawn

  int applicantId_ = 0;
  Array<Ref<Staff>> walkers_;
  Ref<Staff> applicant_;  // one of them
  bool hasCrossedEdge_ = false;
  Step processStep_ = HOPE_JOIN_STEP_WHITE_IN;
  int stepFrame_ = 0, bannerFrame_ = 0;
  Ref<ResourceManager> resRecruit_;
};
