#include "framework/app/CommonControl.h"

namespace {

Id MakeEvent(int value, const char* name) {
  const std::string type = "CommonControl";
  return {value, name, type, type + "." + std::to_string(value)};
}

}  // namespace

const Id CommonControl::EVT_HIDDEN = MakeEvent(1, "EVT_HIDDEN");
const Id CommonControl::EVT_SLEEP = MakeEvent(2, "EVT_SLEEP");
const Id CommonControl::EVT_BROWSER = MakeEvent(3, "EVT_BROWSER");
const Id CommonControl::EVT_EXIT = MakeEvent(4, "EVT_EXIT");
const Id CommonControl::EVT_RESUME = MakeEvent(5, "EVT_RESUME");
