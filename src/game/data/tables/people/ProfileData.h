#pragma once

#include "game/data/tables/BaseData.h"

/// An item of the president's profile; its id is the profile type.
class ProfileData : public BaseData {
 public:
  void Load(StringArrayStream& columns) override;
  void NewGame() override;
  void Serialize(SaveWriter& out) const override;
  void Deserialize(SaveReader& in) override;

  Array<int> params_;  // what the president gains by answering
  Array<std::string> choices_;
  Array<std::string> texts;  // the reply to each choice

  bool find_ = false;  // answered with free text
};
