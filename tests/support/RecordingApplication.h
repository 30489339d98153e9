/*
 * Turns host calls into words in a list that the test owns, then runs the action the test has
 * stored under the same word, if there is one. The list and the plans are held by reference, so
 * both must outlive the application: even the destructor still writes "gone" and may run a plan.
 */
#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/Application.h"

/// Writes down every call and runs what a test has planned for it.
class RecordingApplication : public engine::Application {
 public:
  using Calls = std::vector<std::string>;
  using Plans = std::map<std::string, std::function<void()>>;

  RecordingApplication(Calls& calls, Plans& plans) : calls_(calls), plans_(plans) {}
  ~RecordingApplication() override { Record("gone"); }

  void HostCreate() override { Record("create"); }
  void HostStart() override { Record("start"); }
  void HostUpdate() override { Record("update"); }
  void HostLateUpdate() override { Record("late update"); }
  void HostBeforeRender() override { Record("before render"); }
  void HostGui(engine::GuiEvent event) override {
    // The event's value is the index, so the order here must follow that of engine::GuiEvent.
    constexpr const char* NAMES[] = {"down", "drag", "up", "repaint"};
    Record(NAMES[static_cast<int>(event)]);
  }
  // Answers without writing anything down: the key "change" is enough, and its action doesn't run
  // here.
  bool HostHasChanged() override { return plans_.contains("change"); }
  void HostPause(bool paused) override { Record(paused ? "pause" : "resume"); }
  void HostFocus(bool focused) override { Record(focused ? "focus" : "blur"); }
  void HostPermission(const std::string& name, bool granted) override { Record(name + (granted ? " yes" : " no")); }
  void HostQuit() override { Record("quit"); }
  void HostStopThreads(int) override { Record("stop threads"); }

 private:
  void Record(const std::string& call) {
    calls_.push_back(call);
    const auto plan = plans_.find(call);
    if (plan == plans_.end()) return;
    const auto action = plan->second;  // it may change the plans
    action();
  }

  Calls& calls_;
  Plans& plans_;
};
