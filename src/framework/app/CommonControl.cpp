#include "framework/app/CommonControl.h"

#include "framework/app/IApplication.h"

namespace {

Id MakeId(int value, std::string name) { return {value, {"nuvra.framework.CommonControl"}, std::move(name)}; }

/// Begins behind the events, which may be made later than a game's constants.
constinit int lastId = 5;

}  // namespace

const Id CommonControl::EVT_HIDDEN = MakeId(1, "EVT_HIDDEN");
const Id CommonControl::EVT_SLEEP = MakeId(2, "EVT_SLEEP");
const Id CommonControl::EVT_BROWSER = MakeId(3, "EVT_BROWSER");
const Id CommonControl::EVT_EXIT = MakeId(4, "EVT_EXIT");
const Id CommonControl::EVT_RESUME = MakeId(5, "EVT_RESUME");

Id CommonControl::RegistId() { return MakeId(++lastId, Id::Empty.Name); }

void CommonControl::DoEvent(const Id& event, int value, const Parameters& parameters) {
  IApplication::GetCurrentApp().GetCommonControl().OnEvent(event, value, parameters);
}

void CommonControl::DoEvent(const Id& event, int value, const Key& key1, const std::any& value1, const Key& key2,
                            const std::any& value2, const Key& key3, const std::any& value3) {
  Parameters parameters;
  const auto add = [&](const Key& key, const std::any& parameter) {
    if (key && !parameters.emplace(*key, parameter).second) throw ArgumentException("key given twice: " + *key);
  };
  add(key1, value1);
  add(key2, value2);
  add(key3, value3);
  DoEvent(event, value, parameters);
}
