/*
 * Holds the list of services and takes each one from creation to its first frame. Settings are
 * read from packaged text into the registered fields, then handed to a property or an accessor.
 * OnCreate normally applies those marked for creation and Start applies the rest; each acts once,
 * guarded by its own flag.
 */
#include "framework/app/InterfaceBase.h"

#include <algorithm>
#include <cctype>

#include "engine/system/PackagedData.h"
#include "framework/runtime/Log.h"
#include "framework/runtime/text/StringUtil.h"

namespace {

/// In the order in which they were made. One that is called may add another.
std::vector<std::shared_ptr<InterfaceObject>> services;

// Drops one trailing underscore and raises the first letter: "maxVoices_" gives "MaxVoices".
// AddProperty has to use this form, or Apply doesn't find the property.
std::string PropertyOf(std::string field) {
  if (field.ends_with('_')) field.pop_back();
  field[0] = static_cast<char>(std::toupper(static_cast<unsigned char>(field[0])));
  return field;
}

}  // namespace

void InterfaceObject::Keep(std::shared_ptr<InterfaceObject> service) { services.push_back(std::move(service)); }

// Compares shortened names, so "a.NuvraSoundInterface" and "b.NuvraSoundInterface" count as the
// same service and the one made first is found.
InterfaceObject* InterfaceObject::Find(const std::string& name) {
  const auto found =
      std::ranges::find(services, name, [](const auto& service) { return NameOf(service->fields_.ClassName()); });
  return found == services.end() ? nullptr : found->get();
}

std::string InterfaceObject::NameOf(std::string_view className) {
  constexpr std::string_view head = "Nuvra", tail = "Interface";
  // Without a dot rfind gives npos, and adding 1 makes that 0, so the whole name stays. For
  // "NuvraSoundInterface" begin is 0 and end is 10, which leaves the 5 letters from 5 on.
  // "NuvraInterface" has nothing between and is returned whole.
  const std::string name(className.substr(className.rfind('.') + 1));
  const std::size_t begin = name.find(head), end = name.rfind(tail);
  if (begin == name.npos || end == name.npos || end <= begin + head.size()) return name;
  return name.substr(begin + head.size(), end - begin - head.size());
}

void InterfaceObject::CreateAll() {
  // An index stays valid when a service adds another and the vector grows, which an iterator
  // wouldn't, and the new one still gets its turn in this pass.
  for (std::size_t i = 0; i < services.size(); ++i) {
    if (services[i]->fields_.ClassName().find("framework") != std::string::npos) services[i]->OnCreate();
  }
}

void InterfaceObject::StartAll() {
  for (std::size_t i = 0; i < services.size(); ++i) services[i]->Start();
}

void InterfaceObject::OnCreate() {
  if (std::exchange(initialized_, true)) return;
  // In the editor neither this nor Start reads the packaged text, since initialized_ is already
  // set.
  if (!Config::FENRO_EDITOR) LoadSerializedObjects();
  Init();
}

void InterfaceObject::Start() {
  if (std::exchange(started_, true)) return;
  if (!initialized_) LoadSerializedObjects();
  InitField(false);
}

void InterfaceObject::LoadSerializedObjects() {
  try {
    const std::optional<Bytes> text = engine::PackagedData::Load("SerializedObjects/" + fields_.SimpleName());
    // A service without a text keeps the values its fields already have.
    if (!text) return;
    for (const std::string& line : StringUtil::Split(std::string(text->begin(), text->end()), "\n", true))
      LoadLine(line);
  } catch (...) {
    Log::Info(fields_.ClassName(), std::current_exception());
  }
}

void InterfaceObject::LoadLine(std::string_view line) {
  try {
    const std::size_t sign = line.find('=');
    Field* const field = sign == line.npos ? nullptr : fields_.Find(StringUtil::Split(line, "=")[0]);
    if (!field) throw FormatException("no setting: " + std::string(line));
    // In "volume_ = 0.5" the sign is at 8 and the value starts at 10. With nothing after the sign
    // the search gives npos, which min cuts to the line's length, so Parse gets an empty text and
    // substr doesn't throw.
    field->Parse(line.substr(std::min(line.find_first_not_of(" \t", sign + 1), line.size())));
  } catch (...) {
    Log::Info(fields_.ClassName(), std::current_exception());
  }
}

void InterfaceObject::InitField(bool onCreate) {
  const std::vector<NuvraFrameworkFieldAccessor> accessors = GetFieldAccessor();
  for (const auto& field : fields_.Fields()) {
    // AddField fills fields_ and attributes_ together, so at() finds an entry for each field.
    if (attributes_.at(field->Name()).OnCreate == onCreate) Apply(*field, accessors);
  }
}

void InterfaceObject::Apply(const Field& field, const std::vector<NuvraFrameworkFieldAccessor>& accessors) {
  const std::string property = PropertyOf(field.Name());
  const auto accessor = std::ranges::find(accessors, field.Name(), &NuvraFrameworkFieldAccessor::Name);
  // A property wins over an accessor. An accessor without SetMethod is passed over silently; only
  // a field with neither is logged.
  if (properties_.contains(property)) {
    properties_.at(property)(field.Get());
  } else if (accessor == accessors.end()) {
    Log::Error("プロパティ「" + property + "」が見つかりません");
  } else if (accessor->SetMethod) {
    accessor->SetMethod(field.Get());
  }
}

std::vector<NuvraFrameworkFieldAccessor> InterfaceObject::GetFieldAccessor() {
  // OnInitFieldAccessor appends to this list on each call, so without clearing the entries would
  // double.
  fieldAccessors_.clear();
  OnInitFieldAccessor();
  return fieldAccessors_;
}

void InterfaceObject::Add(std::string fieldName, std::function<std::any()> getMethod, Setter setMethod) {
  fieldAccessors_.push_back({std::move(fieldName), std::move(getMethod), std::move(setMethod)});
}
