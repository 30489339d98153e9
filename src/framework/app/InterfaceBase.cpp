#include "framework/app/InterfaceBase.h"

#include <map>

#include "engine/PackagedData.h"
#include "framework/runtime/Log.h"
#include "framework/runtime/StringUtil.h"

namespace {

std::map<std::string, std::shared_ptr<InterfaceObject>>& Objects() {
  static std::map<std::string, std::shared_ptr<InterfaceObject>> objects;
  return objects;
}

}  // namespace

InterfaceObject::InterfaceObject(std::string className) : fields_(std::move(className)) {}

void InterfaceObject::Add(const std::string& name, std::shared_ptr<InterfaceObject> object) {
  Objects()[name] = std::move(object);
}

InterfaceObject* InterfaceObject::Find(const std::string& name) {
  const auto found = Objects().find(name);
  return found == Objects().end() ? nullptr : found->second.get();
}

std::string InterfaceObject::NameOf(const std::string& className) {
  constexpr std::string_view head = "Nuvra", tail = "Interface";
  const bool framed = className.starts_with(head) && className.ends_with(tail);
  if (!framed || className.size() <= head.size() + tail.size()) return className;
  return className.substr(head.size(), className.size() - head.size() - tail.size());
}

void InterfaceObject::CreateAll() {
  for (const auto& [name, object] : Objects()) object->OnCreate();
}

void InterfaceObject::StartAll() {
  for (const auto& [name, object] : Objects()) {
    object->OnCreate();  // one that came later
    object->Apply(false);
  }
}

void InterfaceObject::OnCreate() {
  if (initialized_) return;
  initialized_ = true;
  if (const auto text = engine::PackagedData::Load("SerializedObjects/" + fields_.Owner())) {
    LoadSettings({reinterpret_cast<const char*>(text->data()), text->size()});
  }
  Init();
}

void InterfaceObject::LoadSettings(std::string_view text) {
  for (const std::string& line : StringUtil::Split(text, "\n", true)) {
    try {
      const Array<std::string> sides = StringUtil::Split(line, "=");
      Field* const field = fields_.Find(sides[0]);
      if (!field) throw FormatException("no setting: " + line);
      field->Parse(sides[1]);
    } catch (...) {
      Log::Info(fields_.Owner(), std::current_exception());
    }
  }
}

void InterfaceObject::Apply(bool onCreate) {
  for (const Setting& setting : settings_) {
    if (setting.onCreate == onCreate) setting.apply();
  }
}
