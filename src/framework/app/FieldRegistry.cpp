#include "framework/app/FieldRegistry.h"

#include <algorithm>
#include <map>

#include "framework/runtime/Log.h"
#include "framework/runtime/StringUtil.h"

namespace {

std::string Padded(std::string_view text, int length) { return StringUtil::FormatString(text, length, ' ', true); }

std::string DescribeChange(const Field& field, const std::any& value) {
  return Padded(field.TypeName(), 15) + " : " + Padded(field.Name(), 20) + " ( " + field.ToString(field.Get()) + " ⇒ " +
         field.ToString(value) + " )";
}

}  // namespace

Field* FieldRegistry::Find(std::string_view name) const {
  const auto found = std::ranges::find_if(fields_, [name](const auto& field) { return field->Name() == name; });
  return found == fields_.end() ? nullptr : found->get();
}

FieldSnapshot::FieldSnapshot(const FieldRegistry& fields, Objects objects) {
  for (const auto& field : fields.Fields()) {
    const bool skipped = objects == Objects::Keep && field->HasObject();
    values_.push_back(skipped ? std::any() : field->Get());
  }
}

void FieldSnapshot::Restore(const FieldRegistry& fields) const {
  std::vector<std::string> changes;
  for (std::size_t i = 0; i < values_.size(); ++i) {
    Field& field = *fields.Fields().at(i);
    if (!values_[i].has_value() || field.Equals(values_[i])) continue;
    changes.push_back(DescribeChange(field, values_[i]));
    field.Set(values_[i]);
  }
  if (changes.empty()) return;
  Log::Info("[RESTORE FIELDS]  " + fields.Owner() + " (" + std::to_string(changes.size()) + ")\n" +
            StringUtil::Join("\n", changes));
}

void FieldInitializer::Execute(const FieldRegistry& fields) {
  static std::map<std::string, FieldSnapshot> snapshots;
  const auto found = snapshots.find(fields.Owner());
  if (found != snapshots.end()) return found->second.Restore(fields);
  snapshots[fields.Owner()] = FieldSnapshot(fields, FieldSnapshot::Objects::Keep);
}
