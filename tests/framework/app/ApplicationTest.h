/*
 * Gives tests of the application a headless player of 240 by 320 whose device calls are written
 * down. The fixture installs a TestDevice that shares script_ with the TestApplication made by
 * Factory(), so one list holds the calls of both in their order. A test changes options_ or
 * module_ first and builds its Player from them afterwards. The destructor resets static state
 * that would otherwise reach the next test.
 */
#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/Player.h"
#include "engine/Screen.h"
#include "engine/device/DesktopDevice.h"
#include "framework/app/TestApplication.h"
#include "framework/app/screen/Canvas.h"
#include "support/TestFolder.h"

/// A desktop whose dialogs are answered at once and written down.
class TestDevice : public engine::DesktopDevice {
 public:
  explicit TestDevice(Script& script) : script_(script) {}

  void Init(int language, bool log) override {
    // The desktop is initialised before the call is written, so a plan that throws at "device"
    // fails after that.
    DesktopDevice::Init(language, log);
    script_.Run("device");
  }
  int ShowDialog(int, const std::string& title, const std::string& text, const std::optional<std::string>&,
                 int) override {
    script_.Run("dialog " + title + ": " + text);
    return answer;
  }
  bool OpenUrl(const std::string& url) override {
    script_.Run("open " + url);
    return true;
  }

  void CancelNotifications(bool shown, bool pending) override {
    script_.Run(std::string("cancels") + (shown ? " shown" : "") + (pending ? " pending" : ""));
  }
  void SetNotificationBackground(bool background) override { script_.Run(background ? "background" : "foreground"); }

  int answer = 1;

 protected:
  Script& script_;
};

/// Runs a small game headless.
class ApplicationTest : public testing::Test {
 protected:
  ApplicationTest() {
    options_.headless = true;
    options_.width = 240;
    options_.height = 320;
    options_.dataFolder = folder_.Path();
    engine::Screen::SetTargetFrameRate(20);
    auto device = std::make_unique<TestDevice>(script_);
    // Ownership passes to engine::Device on the next line, so device_ mustn't be used once a test
    // has set another device.
    device_ = device.get();
    engine::Device::Set(std::move(device));
  }
  ~ApplicationTest() override {
    // Every test begins at the same time of day: a guard has to end before.
    Canvas::GetInstance().SetInputGuard(0);
    Canvas::GetInstance().CheckInputGuard();
    // The device refers to script_, so it is taken out before the members are destroyed.
    engine::Device::Set(nullptr);
    Config::GUI_DIALOG = false;
  }

  engine::ApplicationFactory Factory() {
    return [this] { return std::make_unique<TestApplication>(module_, script_); };
  }

  const TestFolder folder_;
  Script script_;
  TestDevice* device_;
  engine::PlayerOptions options_;
  GameModule module_{.name = "test",
                     .configuration = {{"DEBUG", false}, {"PRINT", false}, {"FENRO_EDITOR", false}, {"LANGUAGE", 0}}};
};
