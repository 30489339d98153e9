#pragma once

#include <any>
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeindex>
#include <vector>

#include "base/Exceptions.h"
#include "framework/app/reflection/FieldRegistry.h"

/// What can be reached by name: the static members of a class, or the members of one object.
class ReflectedType {
 public:
  using Arguments = std::vector<std::any>;

  struct Method {
    std::string name;
    std::vector<std::type_index> parameters;
    std::function<std::any(const Arguments&)> call;
  };
  struct Property {
    std::function<std::any()> get;
    std::function<void(const std::any&)> set;
  };

  /// "Module.Class", or "Module.Class+Inner" for a class within a class.
  explicit ReflectedType(std::string fullName) : fields(std::move(fullName)) {}

  template <class Result, class... Parameters>
  ReflectedType& AddMethod(std::string name, std::function<Result(Parameters...)> function);

  FieldRegistry fields;
  std::vector<Method> methods;
  std::map<std::string, Property, std::less<>> properties;
  std::function<std::any(int)> enumValue;  // only of enumerations
};

/// Finds classes and their members by name. What isn't found is an Exception that names it. UI thread only.
class ReflectionUtil {
 public:
  using Arguments = ReflectedType::Arguments;
  using Assembly = std::map<std::string, ReflectedType, std::less<>>;

  /// A class by its name, or the members of an object.
  class Target {
   public:
    Target(const ReflectedType& type) : type_(type) {}
    Target(const std::string& typeFullName) : type_(GetType(typeFullName)) {}
    Target(const char* typeFullName) : type_(GetType(typeFullName)) {}
    const ReflectedType* operator->() const { return &type_; }

   private:
    const ReflectedType& type_;
  };

  /// The class is found from now on, in the module that its name begins with.
  static void Register(ReflectedType type);

  /// A type's name may begin with its module: "[Module] Type".
  static const Assembly& GetAssembly(std::string_view typeFullName);
  /// Inner classes are also found with a "." before their name.
  static const ReflectedType& GetType(std::string_view typeFullName);
  /// The name may end in a list of parameters, which isn't read. An empty argument fits every parameter.
  static const ReflectedType::Method& GetMethod(Target type, std::string_view name, const Arguments& arguments = {});
  static Field& GetField(Target type, std::string_view name);
  static const ReflectedType::Property& GetProperty(Target type, std::string_view name);
  static std::any GetEnum(std::string_view typeFullName, int value);

  static std::any Invoke(Target type, std::string_view method, const Arguments& arguments = {});
  template <class T>
  static T Invoke(Target type, std::string_view method, const Arguments& arguments = {}) {
    return Cast<T>(Invoke(type, method, arguments));
  }
  /// A field, or else the property of that name.
  template <class T>
  static T GetValue(Target type, std::string_view name) {
    return Cast<T>(GetValue(type, name));
  }
  static void SetValue(Target type, std::string_view name, const std::any& value);

  /// Nothing becomes an empty T.
  template <class T>
  static T Cast(const std::any& value) {
    if (!value.has_value()) return T();
    if (const T* const result = std::any_cast<T>(&value)) return *result;
    throw InvalidCastException("the value has another type");
  }

 private:
  static std::any GetValue(Target type, std::string_view name);
};

template <class Result, class... Parameters>
ReflectedType& ReflectedType::AddMethod(std::string name, std::function<Result(Parameters...)> function) {
  const auto call = [function = std::move(
                         function)]<std::size_t... I>(const Arguments& arguments, std::index_sequence<I...>)->std::any {
    if constexpr (std::is_void_v<Result>) {
      function(ReflectionUtil::Cast<std::decay_t<Parameters>>(arguments.at(I))...);
      return {};
    } else {
      return function(ReflectionUtil::Cast<std::decay_t<Parameters>>(arguments.at(I))...);
    }
  };
  methods.push_back({std::move(name), {std::type_index(typeid(Parameters))...}, [call](const Arguments& arguments) {
                       return call(arguments, std::index_sequence_for<Parameters...>());
                     }});
  return *this;
}
