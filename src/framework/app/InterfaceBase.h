#pragma once

#include <any>
#include <functional>
#include <limits>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "framework/app/IApplication.h"
#include "framework/app/reflection/FieldRegistry.h"

/// Marks a field as a setting. All but the last member describe it to whoever edits settings.
struct NuvraFrameworkFieldAttribute {
  std::string Folder, Summary;
  double Minimum = std::numeric_limits<double>::quiet_NaN(), Maximum = Minimum;
  bool PlayingReadOnly = false;
  bool OnCreate = false;  // applied during creation, else before the first frame
};

/// Takes a setting that has no property.
struct NuvraFrameworkFieldAccessor {
  std::string Name;  // of the field
  std::function<std::any()> GetMethod;
  std::function<void(const std::any&)> SetMethod;
};

/// A service of the application of which there is one, found by name. Its settings come from the packaged text
/// "SerializedObjects/" + class name, a line "field = value" each. InterfaceBase is what services derive from.
class InterfaceObject {
 public:
  virtual ~InterfaceObject() = default;

  // From the application
  /// When the game is awake: OnCreate of the framework's own services.
  static void CreateAll();
  /// Before each frame: services that are new get their remaining settings.
  static void StartAll();

  /// Only the first call acts.
  void OnCreate();
  /// A line that can't be understood is logged and left out.
  void LoadSerializedObjects();
  /// Hands the settings of one moment to their properties: that of "volume_" is "Volume".
  void InitField(bool onCreate);
  std::vector<NuvraFrameworkFieldAccessor> GetFieldAccessor();

 protected:
  using Setter = std::function<void(const std::any&)>;

  explicit InterfaceObject(std::string className) : fields_(std::move(className)) {}
  // For the constructor of a service
  template <class T>
  void AddField(const std::string& name, T& field, NuvraFrameworkFieldAttribute attribute) {
    fields_.Add(name, field);
    attributes_[name] = std::move(attribute);
  }
  void AddProperty(const std::string& name, Setter set) { properties_[name] = std::move(set); }

  virtual void Init() { InitField(true); }
  /// Calls Add for each setting without a property.
  virtual void OnInitFieldAccessor() {}
  void Add(std::string fieldName, std::function<std::any()> getMethod, Setter setMethod);

  static void Keep(std::shared_ptr<InterfaceObject> service);
  static InterfaceObject* Find(const std::string& name);
  /// "Sound" of "NuvraSoundInterface"; any other simple name stays whole.
  static std::string NameOf(std::string_view className);

 private:
  void Start();
  void LoadLine(std::string_view line);
  void Apply(const Field& field, const std::vector<NuvraFrameworkFieldAccessor>& accessors);

  FieldRegistry fields_;
  std::map<std::string, NuvraFrameworkFieldAttribute> attributes_;
  std::map<std::string, Setter> properties_;
  std::vector<NuvraFrameworkFieldAccessor> fieldAccessors_;
  bool initialized_ = false, started_ = false;
};

/// `Interface` has a constructor without arguments and a static CLASS_NAME, in which the framework's own services have
/// the word "framework": "nuvra.framework.NuvraSoundInterface".
template <class Interface>
class InterfaceBase : public InterfaceObject {
 public:
  static IApplication& App() { return IApplication::GetCurrentApp(); }
  static std::string Name() { return NameOf(Interface::CLASS_NAME); }
  /// Makes it unless it exists.
  static Interface& Instantiate() {
    if (!Exist()) Keep(std::make_shared<Interface>());
    return *GetInstance();
  }
  static bool Exist() { return Find(Name()) != nullptr; }
  /// Null when there is none.
  static Interface* GetInstance() { return dynamic_cast<Interface*>(Find(Name())); }

 protected:
  InterfaceBase() : InterfaceObject(Interface::CLASS_NAME) {}
};
