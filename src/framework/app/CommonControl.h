#pragma once

#include <any>
#include <map>
#include <optional>
#include <string>
#include <typeindex>

#include "base/Ref.h"
#include "framework/io/Id.h"

/// What a game knows about its own objects: it gets events and gives objects the numbers under which streams store
/// them. A game installs a subclass with IApplication::SetCommonControl; the base class resolves nothing.
class CommonControl {
 public:
  static const Id EVT_HIDDEN, EVT_SLEEP, EVT_BROWSER, EVT_EXIT, EVT_RESUME;
  using Parameters = std::map<std::string, std::any>;
  using Key = std::optional<std::string>;

  /// For an event of the game: a number that no other one has.
  static Id RegistId();
  /// Tells the application's control.
  static void DoEvent(const Id& event, int value, const Parameters& parameters = {});
  /// Pairs without a key are left out. Throws ArgumentException when two have the same.
  static void DoEvent(const Id& event, int value, const Key& key1, const std::any& value1, const Key& key2 = {},
                      const std::any& value2 = {}, const Key& key3 = {}, const std::any& value3 = {});

  virtual ~CommonControl() = default;
  virtual void OnEvent(const Id& /*event*/, int /*value*/, const Parameters& /*parameters*/) {}

  /// -1 for an object without a number.
  template <class T>
  int ToId(const Ref<T>& object) {
    return ToId(typeid(T), object);
  }
  template <class T>
  Ref<T> FromId(int id) {
    return std::static_pointer_cast<T>(FromId(typeid(T), id));
  }

 protected:
  virtual int ToId(std::type_index /*type*/, const std::shared_ptr<void>& /*object*/) { return -1; }
  virtual std::shared_ptr<void> FromId(std::type_index /*type*/, int /*id*/) { return nullptr; }
};
