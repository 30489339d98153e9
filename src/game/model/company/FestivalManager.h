#pragma once

#include "framework/runtime/containers/FastVector.h"

class FestivalData;

/// Knows which festivals want entries now, and whether the current project is made for one.
class FestivalManager {
 public:
  static FestivalManager* GetInstance();

  void Update();
  bool IsFestivalWanted() const { return !wantedFestivalList_.IsEmpty(); }
  /// Null when no festival is open on that platform.
  FestivalData* GetWantedFestivalData(int platformId) const;

  // Kept in the game save
  bool IsFestivalDevelop() const;
  void SetFestivalDevelop(bool enabled);
  int GetFestivalDataId() const;
  void SetFestivalDataId(int id);

  FastVector<FestivalData*> wantedFestivalList_;
};
