/*
 * Sets up a headless player around one form and one view and lets a test move it on with Step().
 * SmallGame passes the updates and the drawing to its SmallManager. SmallView hands its drawing
 * back to the manager, which calls the forms, and these run whatever callbacks the test has set.
 * View and forms write into a log that belongs to the fixture, so it must outlive them.
 */
#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/Player.h"
#include "engine/Screen.h"
#include "engine/input/VirtualInput.h"
#include "framework/app/IApplication.h"
#include "framework/app/screen/Canvas.h"
#include "framework/forms/FormManagerBase.h"
#include "framework/forms/touch/SurfaceManagerBase.h"
#include "support/TestFolder.h"

// A game of one view and a few screens, which a test plays through the player.

using Log = std::vector<std::string>;

/// Tells what is touched: "CLICK 3" for a click on the area with the id 3.
class SmallView : public SurfaceBase {
 public:
  explicit SmallView(Log& log) : log_(log) {}

  std::string GetTypeName() const override { return "SmallView"; }
  bool IsGameSurface() const override { return true; }
  void OnTouchEvent(const TouchEvent& event) override { Note(event); }
  void OnReceiveTouchEvent(const MotionEvent& event) override {
    // Keeps the raw event for the tests and still passes it on, so that the base class handles it
    // as usual.
    received.push_back(event);
    SurfaceBase::OnReceiveTouchEvent(event);
  }
  void Note(const TouchEvent& event) {
    const std::string text = event.ToString();  // "TouchEvent:TYPE_DOWN (3,0)"
    // Left out of both the log and `last`, so a resting finger neither fills the log nor hides the
    // event before it.
    if (event.type == TouchEvent::TYPE_ON) return;
    // "TouchEvent:TYPE_" is 16 characters long. In the example the space is at 20, so 20 - 15 = 5
    // characters are taken, "DOWN " with its space, and the id makes it "DOWN 3".
    log_.push_back(text.substr(16, text.find(' ') - 15) + std::to_string(event.component->id));
    last = event;
  }

  std::vector<MotionEvent> received;
  TouchEvent last;

 protected:
  void Draw(Graphics& g) override {
    if (FormManagerBase* const manager = FormManagerBase::GetInstance()) manager->Draw(g);
  }

 private:
  Log& log_;
};

class SmallSurfaces : public SurfaceManagerBase {
 protected:
  // Gives every surface the same place, so one added later covers the view. At a ratio of 200 the
  // 480 by 640 pixels are 240 by 320 units.
  void AdjustSurfaceLayout() override {
    for (const Ref<SurfaceBase>& surface : GetSurfaceList()) {
      surface->SetLocation(0, 0);
      surface->SetSize(480, 640);
      surface->SetScaleRatio(200);
    }
  }
};

/// A screen whose hooks are written down, and which registers whatever the test wants.
class SmallForm : public FormBase {
 public:
  SmallForm(Log& log, std::string name) : FormBase(1), name_(std::move(name)), log_(log) {}

  std::string GetTypeName() const override { return name_; }
  bool Init() override {
    if (onInit) onInit();
    return Note("init");
  }
  bool Update() override {
    if (onUpdate) onUpdate();
    return Note("update");
  }
  void Draw(Graphics&) override {
    // The note comes before the callback here, unlike in the other hooks, so it is written even if
    // onDraw throws.
    Note("draw");
    if (onDraw) onDraw(*SurfaceManagerBase::GetCurrentSurface());
  }
  bool Finish() override { return Note("finish"); }
  bool CheckMainWindow() const override { return isMainWindow; }
  bool ProcessBackKey() override {
    if (onBackKey) onBackKey();
    // Note() comes first and returns true, so the note is written in any case and the key counts
    // as handled only if a callback is set.
    return Note("back") && onBackKey != nullptr;
  }

  std::function<void()> onInit, onUpdate, onBackKey;
  std::function<void(SurfaceBase&)> onDraw;
  bool isMainWindow = true, notes = false;

 private:
  bool Note(const std::string& hook) {
    if (notes) log_.push_back(name_ + " " + hook);
    return true;
  }

  const std::string name_;
  Log& log_;
};

class SmallManager : public FormManagerBase {
 public:
  void OnDraw() override {
    try {
      FormManagerBase::OnDraw();
    } catch (const Exception&) {
      // Without a callback the exception goes on to the player; with one the frame counts as
      // failed and the game continues.
      if (!onDrawFailure) throw;
      onDrawFailure();
    }
  }

  /// Without it a frame that can't be drawn ends the game.
  std::function<void()> onDrawFailure;
  int framesDrawn = 0;

 protected:
  void Drawn() override { ++framesDrawn; }
};

class SmallGame : public IApplication {
 public:
  SmallGame(const GameModule& module, const Ref<FormBase>& first) : IApplication(module), first_(first) {}

  void OnCreate() override {
    manager_ = std::make_unique<SmallManager>();
    manager_->SetTargetFps(20);
    manager_->Push(first_);
  }
  void OnUpdate() override { manager_->Execute(); }
  void OnDraw() override { manager_->OnDraw(); }

 private:
  const Ref<FormBase> first_;
  std::unique_ptr<FormManagerBase> manager_;
};

class SmallGameTest : public testing::Test {
 protected:
  /// With `lockstep` workers take turns with the frames, and sleep by the frames' clock.
  explicit SmallGameTest(bool lockstep = false) {
    engine::Screen::SetTargetFrameRate(20);
    engine::PlayerOptions options;
    options.headless = true;
    options.lockstep = lockstep;
    options.width = 480;
    options.height = 640;
    options.dataFolder = folder_.Path();
    // The factory uses module_ and form_, which are members and therefore ready before this body
    // runs.
    player_ = std::make_unique<engine::Player>(options, [this] { return std::make_unique<SmallGame>(module_, form_); });
    const auto surfaces = New<SmallSurfaces>();
    surfaces->GetSurfaceList().push_back(view_);
    Canvas::GetInstance().SetSurfaceManager(surfaces);
    Step(FRAMES_BEFORE_TOUCHES);
    // Drops the notes of the starting frames.
    log_.clear();
  }
  ~SmallGameTest() override {
    // The test's forms may know variables that are gone.
    Manager().RemoveAllForms();
    // A plain form without callbacks takes the place of the test's own for the last frames.
    Manager().Push(New<SmallForm>(log_, "End"));
    // Many tests end with a finger still down.
    for (const int finger : {0, 1, 2}) engine::VirtualInput::Release(finger);
    Step(3);
    // The canvas is reached through a static instance and would otherwise hold on to this test's
    // surfaces.
    Canvas::GetInstance().SetSurfaceManager(nullptr);
  }

  void Step(int frames = 1) {
    while (frames-- > 0) player_->Step();
  }
  /// The frames that it took.
  int StepUntil(const std::function<bool()>& condition, int most = 1000) {
    int frames = 0;
    for (; frames < most && !condition(); ++frames) Step();
    EXPECT_LT(frames, most) << "it never happened";
    return frames;
  }
  Log Take() { return std::exchange(log_, {}); }
  FormManagerBase& Manager() { return *FormManagerBase::GetInstance(); }
  Canvas& Screen() { return Canvas::GetInstance(); }

  static constexpr int FRAMES_BEFORE_TOUCHES = 15;

  const TestFolder folder_;
  const GameModule module_{
      .name = "small", .configuration = {{"DEBUG", false}, {"PRINT", false}, {"FENRO_EDITOR", false}, {"LANGUAGE", 0}}};
  Log log_;
  const Ref<SmallForm> form_ = New<SmallForm>(log_, "Office");
  const Ref<SmallView> view_ = New<SmallView>(log_);
  // Declared last and so destroyed first, while the log, the form and the view it works with still
  // exist.
  std::unique_ptr<engine::Player> player_;
};
