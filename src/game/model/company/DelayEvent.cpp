/*
 * Saves and restores a started event. Both methods must keep the same field order, as the values
 * are stored without names.
 */
#include "game/model/company/DelayEvent.h"

#include <limits>

#include "game/data/SaveContext.h"

void DelayEvent::Serialize(SaveWriter& out) const {
  out.WriteInt(eventID_);
  out.WriteInt(exeLine_);
  out.WriteMark(active_);
  out.WriteInt(delayFrame_);
  out.WriteInt(charType_);
  out.WriteInt(charIndex_);
  out.WriteString(repParam_);
}

void DelayEvent::Deserialize(SaveReader& in) {
  eventID_ = in.ReadInt();
  // The range excludes negative values, since this is a position in the script.
  exeLine_ = in.ReadIntIn(0, std::numeric_limits<int>::max());
  active_ = in.ReadMark();
  delayFrame_ = in.ReadInt();
  charType_ = in.ReadInt();
  charIndex_ = in.ReadInt();
  repParam_ = in.ReadString();
}
