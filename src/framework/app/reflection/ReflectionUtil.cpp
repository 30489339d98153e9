/*
 * Holds the descriptions of classes, grouped by module, and resolves names to them and their
 * members. Register fills the table, and a class can be found only after that. GetAssembly picks
 * the module, GetType the class within it, and the member lookups work on the Target that results.
 * Invoke, GetValue and SetValue combine these lookups with the call or access itself.
 */
#include "framework/app/reflection/ReflectionUtil.h"

#include <algorithm>

namespace {

std::map<std::string, ReflectionUtil::Assembly, std::less<>>& Assemblies() {
  // Created on first use, so Register also works while static objects of other files are being
  // initialized.
  static std::map<std::string, ReflectionUtil::Assembly, std::less<>> assemblies;
  return assemblies;
}

struct TypeName {
  std::string assembly, type;
};

/// Of "[Module] Type" both parts; else the module is what stands before the first dot.
TypeName Split(std::string_view name) {
  // "[Game] Ui.Button" gives "Game" and "Ui.Button"; "Game.Button" gives "Game" and the whole
  // name. Without a dot the name serves as both.
  const std::size_t end = name.find(']');
  if (!name.starts_with('[') || end == name.npos) {
    return {std::string(name.substr(0, name.find('.'))), std::string(name)};
  }
  // When nothing follows the bracket, min turns npos into the size, so the type is empty and
  // substr doesn't throw.
  const std::size_t type = std::min(name.find_first_not_of(' ', end + 1), name.size());
  return {std::string(name.substr(1, end - 1)), std::string(name.substr(type))};
}

[[noreturn]] void FailMember(std::string_view text, ReflectionUtil::Target type, std::string_view name) {
  throw Exception(std::string(text) + type->fields.ClassName() + "." + std::string(name));
}

bool Fits(const ReflectedType::Method& method, std::string_view name, const ReflectionUtil::Arguments& arguments) {
  const auto fits = [](const std::any& argument, std::type_index parameter) {
    // Types must match exactly: an int doesn't fit a float parameter. The number of arguments has
    // to agree as well.
    return !argument.has_value() || parameter == argument.type();
  };
  return method.name == name && std::ranges::equal(arguments, method.parameters, fits);
}

}  // namespace

void ReflectionUtil::Register(ReflectedType type) {
  const TypeName name = Split(type.fields.ClassName());
  // Registering the same name again replaces the earlier description.
  Assemblies()[name.assembly].insert_or_assign(name.type, std::move(type));
}

const ReflectionUtil::Assembly& ReflectionUtil::GetAssembly(std::string_view typeFullName) {
  const std::string name = Split(typeFullName).assembly;
  const auto found = Assemblies().find(name);
  if (found == Assemblies().end()) throw Exception("アセンブリが見つかりません:" + name);
  return found->second;
}

const ReflectedType& ReflectionUtil::GetType(std::string_view typeFullName) {
  const Assembly& assembly = GetAssembly(typeFullName);
  const std::string wanted = Split(typeFullName).type;
  std::string name = wanted;
  // Each miss turns the last dot into a plus: "Game.Menu.Item", then "Game.Menu+Item", then
  // "Game+Menu+Item". With no dot left the search fails, and the error shows the name as it was
  // asked for.
  while (true) {
    if (const auto found = assembly.find(name); found != assembly.end()) return found->second;
    const std::size_t dot = name.rfind('.');
    if (dot == name.npos) throw Exception("クラスが見つかりません:" + wanted);
    name[dot] = '+';
  }
}

const ReflectedType::Method& ReflectionUtil::GetMethod(Target type, std::string_view name, const Arguments& arguments) {
  // "Open(Int32)" is cut to "Open"; without a bracket, npos keeps the whole name. If several
  // overloads fit, as can happen with empty arguments, the one added first wins.
  name = name.substr(0, name.rfind('('));
  const auto found = std::ranges::find_if(type->methods, [&](const auto& each) { return Fits(each, name, arguments); });
  if (found == type->methods.end()) FailMember("メソッド名が見つかりません:", type, name);
  return *found;
}

Field& ReflectionUtil::GetField(Target type, std::string_view name) {
  Field* const field = type->fields.Find(name);
  if (!field) FailMember("フィールド名が見つかりません:", type, name);
  return *field;
}

const ReflectedType::Property& ReflectionUtil::GetProperty(Target type, std::string_view name) {
  const auto found = type->properties.find(name);
  if (found == type->properties.end()) FailMember("プロパティ名が見つかりません:", type, name);
  return found->second;
}

std::any ReflectionUtil::GetEnum(std::string_view typeFullName, int value) {
  const ReflectedType& type = GetType(typeFullName);
  if (!type.enumValue) throw ArgumentException(type.fields.ClassName() + " is no enumeration");
  return type.enumValue(value);
}

std::any ReflectionUtil::Invoke(Target type, std::string_view method, const Arguments& arguments) {
  return GetMethod(type, method, arguments).call(arguments);
}

std::any ReflectionUtil::GetValue(Target type, std::string_view name) {
  const Field* const field = type->fields.Find(name);
  // When neither exists, the exception comes from GetProperty and so speaks of a property.
  return field ? field->Get() : GetProperty(type, name).get();
}

void ReflectionUtil::SetValue(Target type, std::string_view name, const std::any& value) {
  // The property is tried both when there is no such field and when Set throws. If that lookup
  // fails too, its exception replaces the first one.
  try {
    GetField(type, name).Set(value);
  } catch (const std::exception&) {
    GetProperty(type, name).set(value);
  }
}
