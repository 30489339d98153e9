#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <utility>

#include "base/Ref.h"
#include "framework/app/input/Joystick.h"
#include "framework/forms/touch/TouchComponent.h"

class Graphics;
class Image;

/// PC-store builds only: three buttons on the screen, and the controllers of its store.
class SteamInputManager {
 public:
  /// The calling screen registers the area of a button in its own way.
  using AddTouchDelegate = std::function<Ref<TouchComponent>(Graphics& g, int id, int x, int y, int width, int height,
                                                             int value, TouchOption option)>;

  // The buttons on the screen; drawn in PC builds only
  /// Settings of the controller.
  static void DrawButton(Graphics& g, int x, int y, int id, const AddTouchDelegate& method);
  /// Opens the list of keys.
  static void DrawKeyboardButton(Graphics& g, int x, int y, int id, const AddTouchDelegate& method);
  /// Asks for a review until it was clicked once.
  static void DrawReviewButton(Graphics& g, int x, int y, float scale, int anchor, int id,
                               const AddTouchDelegate& method, Joystick::Buttons button = Joystick::None);
  static void DrawReviewButton(Graphics& g, int x, int y, int anchor, int id, const AddTouchDelegate& method,
                               Joystick::Buttons button = Joystick::None);
  static constexpr const char* PREF_STEAM_REVIEW = "@STEAM_THANKS";
  /// Cache of that preference: 1 once it was clicked; -1: not read yet.
  static inline int steamThanksState_ = -1;

  /// The same picture for every button.
  static Ref<Image> GetMouseButtonImage(int button);

  // The store's controller API; reports none
  static bool HasController() { return false; }
  static bool IsSteamDeck() { return false; }
  static Ref<Image> GetDPadImage() { return nullptr; }
  static void Update() {}
  static void ShowBindingPanel() {}
  static void Vibrator(std::int64_t /*millis*/) {}
  static void StartVibration() {}
  static void StopVibration() {}
  static void Dipose() {}

  /// One control of such a controller.
  class Button {
   public:
    explicit Button(std::string name) : Name(std::move(name)) {}

    void Update() { *this = Button(Name); }
    bool Check() const { return false; }
    Ref<Image> GetImage() const { return nullptr; }
    /// Only the first to ask hears of it.
    bool Pulse() { return std::exchange(pulse_, false); }
    void SetPulse(bool pulse) { pulse_ = pulse; }
    explicit operator bool() const { return State; }
    /// A sign that is all white becomes black.
    static void CreateVisibility(Image& image);

    std::string Name;
    float X = 0, Y = 0;
    bool State = false;

   private:
    bool pulse_ = false;
  };
  using DigialButton = Button;
  using AnalogButton = Button;

  struct Buttons {
    static DigialButton Up, Down, Left, Right, SoftL, SoftR, TriggerL, TriggerR, Start, Option, Select, Back, X, Y;
    static AnalogButton StickL, StickR;
  };
};
