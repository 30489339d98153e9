#pragma once

#include <chrono>
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <set>
#include <source_location>
#include <stdexcept>
#include <string>

#include "base/Ref.h"
#include "engine/Player.h"
#include "framework/forms/FormBase.h"
#include "framework/runtime/geometry/Point.h"
#include "robot/Watch.h"

class MyFormBase;
class Player;
class Robot;
struct TouchComponent;

/// The robot can't do what it was told, or the program has logged a failure.
class RobotFailure : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

/// A step was asked for after the program had ended as expected.
class RobotQuit : public RobotFailure {
 public:
  using RobotFailure::RobotFailure;
};

/// Makes a prepared company out of a new one: see Companies.h.
using CompanyMaker = void (*)(Robot& robot);

/// Plays the real program by touch and keys. It launches the game, which can happen only once in a process.
class Robot {
 public:
  struct Setup {
    engine::PlayerOptions player{.width = 240, .height = 400, .headless = true, .lockstep = true};
    std::string language = "ja";  // or "en"
    std::int64_t seed = 1;
    std::string reportFolder;  // gets the pictures and the report
    bool paints = true;        // false: the pictures stay empty, and frames cost a third
    bool picturesOfScreens = false;
  };
  static constexpr int USUAL_LIMIT = 1200;  // frames: a minute of play
  using Place = std::source_location;

  explicit Robot(Setup setup);
  ~Robot();

  // Roads (RobotRoads.cpp)
  /// Through the boot, and the nickname of a first start, to the title's entries.
  void GoToTitle();
  /// From the launch to the quiet office of a new company, which `prepare` then changes. Once in a data folder.
  void Start(CompanyMaker prepare = nullptr);
  /// From the launch to the quiet office of the saved company.
  void Continue();
  /// Taps talks, notices and one-button dialogs away until another screen has been on top for a moment.
  void Settle(Place place = Place::current());
  /// Goes back, by touch, until the office is on top.
  void Leave();
  void Save();
  /// Puts a screen on top without playing the way there, and waits until it takes touches.
  void Open(const Ref<MyFormBase>& form, Place place = Place::current());
  Player& Company() const;

  // Time. Every wait fails after `limit` frames, and names the line that waits.
  void Step(int frames = 1);
  /// Without drawing, which is quicker; the last frame is drawn.
  void Skip(int frames);
  void WaitUntil(const std::function<bool()>& condition, int limit = USUAL_LIMIT, Place place = Place::current());
  /// Until the sub-screen of this mode is on top and takes touches.
  void WaitFor(int type, int limit = USUAL_LIMIT, Place place = Place::current());
  template <class Form>
  Ref<Form> WaitFor(int limit = USUAL_LIMIT, Place place = Place::current()) {
    WaitUntil([&] { return RefCast<Form>(Top()) && IsReady(); }, limit, place);
    return RefCast<Form>(Top());
  }
  /// Like WaitFor, but taps talks and notices away meanwhile.
  void SettleUntil(int type, int limit = USUAL_LIMIT, Place place = Place::current());
  void SettleUntil(const std::function<bool()>& condition, int limit = USUAL_LIMIT, Place place = Place::current());
  /// Pauses the program, lets the time pass and resumes. What the time has brought is told next: Settle() taps it away.
  void Away(std::chrono::seconds time);

  // Touch (RobotTouch.cpp). Each waits until its target is there, and fails when another area covers it.
  /// The whole text, by its Japanese source, in any language. Soft keys are texts too.
  void Tap(std::string_view source);
  /// Areas with a marker get a second tap when the first has only selected them.
  void Tap(int id, int value);
  void Hold(int id, int value, int frames);
  /// From the middle of the area, by so many units of the view. Then the finger rests before it lets go.
  void Drag(int id, int value, int dx, int dy, int frames = 4, int restFrames = 0);
  /// A point of the game view, in its units.
  void TapAt(int x, int y);
  /// At once, where the last tap was: a double click.
  void TapAgain();
  /// One tap, if the area is there and not covered.
  bool TryTap(int id, int value);
  /// The area that takes a tap anywhere, when there is one.
  bool TapAnywhere();
  /// From now on taps are clicks of the mouse.
  void UseMouse();
  /// The right soft key.
  void Back();
  /// A key of the keyboard, by its name in scripts.
  void Press(std::string_view key);
  /// The answer to the next text panel.
  void WillType(const std::string& text);

  // What is on the screen
  Ref<FormBase> Top() const;
  /// The mode of the top sub-screen; -1 for other forms.
  int TopType() const;
  /// "mode-12" for a sub-screen, else the top form's class.
  std::string ScreenName() const;
  int FramesOnTop() const { return framesOnTop_; }
  /// The top form has been updated and drawn.
  bool IsReady() const;
  bool Has(int id, int value) const;
  /// Some text contains the translation of `source`.
  bool Shows(std::string_view source) const;
  /// The stack, the areas and the texts.
  std::string Describe() const;
  /// Saves NAME.png in the report's folder, if this life paints.
  void Picture(const std::string& name) const;

  /// From now on logged failures that contain this text don't fail the run.
  void ExpectFailure(std::string part) { watch_.ExpectFailure(std::move(part)); }
  /// From now on the program may end.
  void ExpectQuit() { mayQuit_ = true; }
  bool HasQuit() const { return hasQuit_; }
  [[noreturn]] void Fail(const std::string& why) const;
  /// Writes the report; fails when an English run has shown Japanese.
  void Finish();
  /// Hands the game over to the person at the window.
  int HandOver() { return player_->Run(); }

 private:
  [[noreturn]] void FailToSee(const std::string& awaited, Place place) const;
  void Frame(bool draws);
  void NoteScreen();
  void SavePicture(const std::string& name) const;
  bool DismissNotice();
  void EnterOffice();
  void RegisterNickname();

  /// A point of the screen at which a touch reaches this area first.
  std::optional<Point> FreePointOf(int id, int value) const;
  Point AwaitPointOf(int id, int value);
  const Watch::ShownText* FindText(std::string_view source) const;
  void TapScreen(Point point);
  /// A tap there would count as the second click of a double click.
  static bool IsTooSoon(Point point);

  const Setup setup_;
  Watch watch_;
  std::unique_ptr<engine::Player> player_;
  bool mayQuit_ = false, hasQuit_ = false;
  int finger_ = 0;
  Point lastTap_;

  std::weak_ptr<FormBase> lastTop_;
  int framesOnTop_ = 0;
  std::set<std::string> screensShown_;
};
