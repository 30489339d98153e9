/*
 * Copies field values into a map that lives as long as the process, and writes them back on
 * request. Execute backs up when the owner has no snapshot yet and restores otherwise. A restore
 * leaves the snapshot in place, so the same state can be put back repeatedly.
 */
#include "framework/app/reflection/FieldInitializer.h"

#include <map>

#include "framework/app/ApplicationManager.h"
#include "framework/resources/ResourceManager.h"
#include "framework/runtime/Log.h"
#include "framework/runtime/text/StringUtil.h"

namespace {

/// It holds its object, so that no other one can come to have the same address.
using Owner = std::pair<std::string, std::shared_ptr<const void>>;
using Values = std::map<std::string, std::any>;

// Static fields have a null object in their key, so a class and its instances keep separate
// snapshots.
std::map<Owner, Values> snapshots;

Owner OwnerOf(const FieldRegistry& fields) { return {fields.ClassName(), fields.Object()}; }

std::string Padded(std::string_view text, int length) { return StringUtil::FormatString(text, length, ' ', true); }

std::string DescribeChange(const Field& field, const std::any& saved) {
  const std::string type = field.TypeName();
  // Arrays show only the saved value; a number that goes from 5 back to 0 reads "5 ⇒ 0".
  const std::string before = type.ends_with("[]") ? "" : field.ToString(field.Get()) + " ⇒ ";
  return Padded(type, 15) + " : " + Padded(field.Name(), 20) + " ( " + before + field.ToString(saved) + " )";
}

void DisposeResources(const std::any& value) {
  // Needs a reference that isn't null. RestoreFields passes the current value only when it differs
  // from the saved one, and references are saved only while empty.
  if (const auto* const set = std::any_cast<Ref<ResourceManager>>(&value)) (*set)->Dispose();
}

}  // namespace

void FieldInitializer::Execute(const FieldRegistry& fields) {
  IsBackupFields(fields) ? RestoreFields(fields) : BackupFields(fields);
}

void FieldInitializer::BackupFields(const FieldRegistry& fields) {
  Values& values = snapshots[OwnerOf(fields)];
  // A repeated backup starts afresh, so a reference that has since got an object drops out.
  values.clear();
  for (const auto& field : fields.Fields()) {
    if (field->IsPlain() || field->IsNull()) values[field->Name()] = field->Get();
  }
}

void FieldInitializer::RestoreFields(const FieldRegistry& fields) {
  if (!IsBackupFields(fields)) return;
  const Values& values = snapshots.at(OwnerOf(fields));
  std::vector<std::string> changes;
  for (const auto& field : fields.Fields()) {
    const auto saved = values.find(field->Name());
    if (saved == values.end() || field->Equals(saved->second)) continue;
    // The order matters: the description reads the current value, and the old resources can be
    // reached through the field only until Set replaces it.
    changes.push_back(DescribeChange(*field, saved->second));
    DisposeResources(field->Get());
    field->Set(saved->second);
  }
  if (changes.empty()) return;
  Log::Info("[RESTORE FIELDS]  " + fields.SimpleName() + " (" + std::to_string(changes.size()) + ")\n" +
            StringUtil::Join("\n", changes));
}

bool FieldInitializer::IsBackupFields(const FieldRegistry& fields) { return snapshots.contains(OwnerOf(fields)); }

void FieldInitializer::BackupAllFields() {
  for (const FieldRegistry& fields : ApplicationManager::Root().staticFields) BackupFields(fields);
  backupAssembly_ = true;
}

void FieldInitializer::RestoreAllFields() {
  // Classes without a snapshot are skipped by RestoreFields.
  for (const FieldRegistry& fields : ApplicationManager::Root().staticFields) RestoreFields(fields);
}
