#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "framework/app/FieldRegistry.h"

/// A service of the application of which there is one, found by name. Its settings come from the packaged text
/// "SerializedObjects/" + class name, a line "field = value" each. InterfaceBase is what services derive from.
class InterfaceObject {
 public:
  virtual ~InterfaceObject() = default;

  // From the application: when the game is awake, and before the first frame
  static void CreateAll();
  static void StartAll();

  /// A line that can't be understood is logged and left out.
  void LoadSettings(std::string_view text);

 protected:
  explicit InterfaceObject(std::string className);
  /// Called by the constructor for each setting: `apply` hands the field's value on, during creation with `onCreate`,
  /// else before the first frame.
  template <class T>
  void AddSetting(std::string field, T& value, bool onCreate, std::function<void()> apply) {
    fields_.Add(std::move(field), value);
    settings_.push_back({std::move(apply), onCreate});
  }
  virtual void Init() { Apply(true); }

  static void Add(const std::string& name, std::shared_ptr<InterfaceObject> object);
  static InterfaceObject* Find(const std::string& name);
  /// "Sound" of "NuvraSoundInterface"; any other name stays whole.
  static std::string NameOf(const std::string& className);

 private:
  struct Setting {
    std::function<void()> apply;
    bool onCreate;
  };

  void OnCreate();
  void Apply(bool onCreate);

  FieldRegistry fields_;
  std::vector<Setting> settings_;
  bool initialized_ = false;
};

/// `Service` has a static CLASS_NAME and a constructor without arguments.
template <class Service>
class InterfaceBase : public InterfaceObject {
 public:
  static std::string Name() { return NameOf(Service::CLASS_NAME); }
  /// Makes it unless it exists.
  static Service& Instantiate() {
    if (!Exist()) Add(Name(), std::make_shared<Service>());
    return *GetInstance();
  }
  static bool Exist() { return GetInstance() != nullptr; }
  static Service* GetInstance() { return static_cast<Service*>(Find(Name())); }

 protected:
  InterfaceBase() : InterfaceObject(Service::CLASS_NAME) {}
};
