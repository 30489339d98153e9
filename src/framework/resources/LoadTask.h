#pragma once

#include <functional>
#include <string>

#include "base/Ref.h"
#include "framework/resources/ResourceManager.h"

/// One job of a ResourceLoader: a set to load into a variable, or a named callback.
class LoadTask {
 public:
  using TaskMethod = std::function<void(const std::string& name)>;

  /// `destination` must outlive the run. `resource` is the set to load into; null: a new one.
  LoadTask(Ref<ResourceManager>& destination, std::string resDirectory, Ref<ResourceManager> resource = nullptr);
  /// The pack lies in that record of the resource store.
  LoadTask(Ref<ResourceManager>& destination, int resRecord, Ref<ResourceManager> resource = nullptr);
  LoadTask(TaskMethod method, std::string name) : name_(std::move(name)), method_(std::move(method)) {}

  /// A destination that holds a set already is left alone.
  void Execute() const;
  /// The same destination, or callbacks of the same name.
  bool IsSameAs(const LoadTask& other) const { return destination_ == other.destination_ && name_ == other.name_; }

 private:
  Ref<ResourceManager>* destination_ = nullptr;  // null: a callback
  Ref<ResourceManager> resource_;
  int resRecord_ = -1;  // -1: a folder
  std::string resDirectory_;
  std::string name_;
  TaskMethod method_;
};
