/*
 * Provides an application and a form that record what happens to them. Their callbacks append a
 * name to a shared script and then run the plan a test has stored under that name, if there is
 * one. A test usually empties the calls, acts and compares what was added. The script is held by
 * reference and must outlive both.
 */
#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "framework/app/IApplication.h"
#include "framework/forms/FormManagerBase.h"

/// What a test sees of an application's life, and what it lets happen there.
struct Script {
  std::vector<std::string> calls;
  std::map<std::string, std::function<void()>> plans;

  void Run(const std::string& call) {
    // Recorded before the plan runs, so the call is listed even if the plan throws.
    calls.push_back(call);
    const auto plan = plans.find(call);
    if (plan == plans.end()) return;
    const auto action = plan->second;  // it may change the plans
    action();
  }
  // Leaves an empty list behind, so each taking returns what happened since the one before.
  std::vector<std::string> Take() { return std::exchange(calls, {}); }
};

/// A screen that tells what happens to it.
class TestForm : public FormBase {
 public:
  TestForm(Script& script, std::string name) : FormBase(1), script_(script), name_(std::move(name)) {}

  std::string GetTypeName() const override { return name_; }
  bool Resume() override {
    // Plans for a form use its name as well, such as "Menu resumes".
    script_.Run(name_ + " resumes");
    return true;
  }
  void Suspend() override { script_.Run(name_ + " suspends"); }

 private:
  Script& script_;
  const std::string name_;
};

/// A small game with two screens.
class TestApplication : public IApplication {
 public:
  TestApplication(const GameModule& module, Script& script) : IApplication(module), script_(script) {}

  void OnAwake() override { script_.Run("awake"); }
  void OnCreate() override {
    script_.Run("create");
    // The manager comes after the plan for "create", which therefore can't use it yet. "Menu" is
    // pushed last and lies on top.
    manager_ = std::make_unique<FormManagerBase>();
    for (const char* name : {"Office", "Menu"}) manager_->Push(New<TestForm>(script_, name));
  }
  void OnStart() override { script_.Run("start"); }
  void OnRestart() override { script_.Run("focus"); }
  void OnUpdate() override {
    // The forms act first, so their entries stand before "update" in the list. Drawing keeps the
    // same order.
    manager_->Execute();
    script_.Run("update");
  }
  void OnDraw() override {
    manager_->OnDraw();
    script_.Run("draw");
  }
  void OnStop() override { script_.Run("blur"); }
  void OnSuspend() override { script_.Run("suspend"); }
  void OnResume() override { script_.Run("resume"); }
  void OnDestroy() override { script_.Run("destroy"); }

 private:
  Script& script_;
  std::unique_ptr<FormManagerBase> manager_;
};
