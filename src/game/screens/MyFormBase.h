#pragma once

#include <array>
#include <concepts>
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

#include "base/Ref.h"
#include "framework/forms/FormBase.h"
#include "framework/graphics/text/TextFormat.h"

class AppData;
class Canvas;
class FormManager;
class GamePad;
class GameView;
class Graphics;
class IApplication;
class SubForm;
struct TouchEvent;

namespace nfw::panel {
class MainPanel;
}

/// The base of every screen of the game: the singletons that it works with, dialogs, the titled window, touch values of
/// the settings, and texts.
class MyFormBase : public FormBase {
 public:
  static constexpr int TITLE_HEIGHT = 16;
  /// A level of the volume settings, 0 to 5, in units of the sound player.
  static constexpr int VOLUME_STEP = 51;
  static constexpr int WNDFLAG_LEFT_ARW = 1, WNDFLAG_RIGHT_ARW = 2, WNDFLAG_BOX = 4;
  // Indexes of a WindowLayout
  static constexpr int WNDRET_TOP = 0, WNDRET_RIGHT = 1, WNDRET_BOTTOM = 2, WNDRET_LEFT = 3, WNDRET_WIDTH = 4,
                       WNDRET_HEIGHT = 5, WNDRET_BOX_TOP = 6, WNDRET_BOX_RIGHT = 7, WNDRET_BOX_BOTTOM = 8,
                       WNDRET_BOX_LEFT = 9, WNDRET_BOX_WIDTH = 10, WNDRET_BOX_HEIGHT = 11, WNDRET_BOX_END = 12;
  using WindowLayout = std::array<int, WNDRET_BOX_END>;
  /// x, y, width, height
  using Area = std::array<int, 4>;

  /// How a drawn area answers a touch. The default one registers nothing.
  struct TouchCommand {
    int id = -1;  // GameView::ID_DLGSEL, ID_KEYCLICK, ID_SLIST, ID_ENTER or ID_DRUG_CLICK
    int value = 0;
    int marker = 0;  // not 0: without the marker or the pulsing fill
  };

  explicit MyFormBase(int id);

  // Life
  bool Init() override;
  bool Update() override;
  void Draw(Graphics& g) override;
  /// Stops the company's clock while the office is open.
  void Suspend() override;
  /// Fetches the time again while the office is open.
  bool Resume() override;
  bool Finish() override;
  /// On top, and the application has the focus.
  bool Active() const;
  /// Whether the screen draws at all.
  virtual bool CheckDraw() const { return true; }

  // The blur of the office behind this screen
  virtual bool IsBlurForm() const { return false; }
  void UpdateBlur();
  void StopBlur();

  // Dialogs and results
  using FormBase::Push;
  /// A message with one button.
  bool Push(std::string_view text);
  /// A question, which is kept in dialog_. Tabs separate the captions in `cmds`.
  bool Push(std::string_view text, std::string_view cmds);
  bool Push(std::string_view text, std::string_view cmds, int defaultSelect);
  /// Opens the text panel. `take` gets the text that the player confirms.
  void AskForText(nfw::panel::MainPanel& panel, std::function<void(const std::string& text)> take);
  using FormBase::Pop;
  virtual bool Pop(int result);
  virtual int GetResult() const { return result_; }
  /// Throws InvalidCastException when it is another screen.
  template <class Screen>
  Screen& As() {
    if (auto* screen = dynamic_cast<Screen*>(this)) return *screen;
    throw InvalidCastException(ToString() + " is another screen");
  }

  using FormBase::SetSoftLabel;
  /// By AppData::SOFT_*; -1 leaves the third or fourth unset.
  virtual void SetSoftLabel(int left, int right, int soft3 = -1, int soft4 = -1);

  // Touch
  static constexpr int Tv(int type, int value) { return type | (value & 0xFFFF); }
  int GetTouchValue(int type, int index) override;
  void SetTouchValue(int type, int value) override;
  /// False keeps the event from the game view.
  virtual bool OnTouchEvent(const TouchEvent& /*e*/) { return true; }
  static Area AddTouch(Graphics& g, int x, int y, int w, int h, const TouchCommand& command);
  static Area AddTouch(Graphics& g, const Area& area, const TouchCommand& command);
  /// The command of a drag click. Hides the class of this name: write ::Camera for that.
  static TouchCommand Camera(int value, int marker);
  /// Registers the visible part of the area; with `focus` also draws the cursor.
  static void FillCommandArea(Graphics& g, bool focus, int x, int y, int w, int h, const TouchCommand& touch);
  static void FillCommandArea(Graphics& g, bool focus, int x, int y, int w, int h, bool finger,
                              const TouchCommand& touch);

  // The titled window, centred on a 240 x 240 area
  WindowLayout DrawWindow(Graphics& g, int width, int height, std::string_view title, int sideSpace, int topSpace,
                          int bottomSpace, int flag);
  WindowLayout DrawWindow(Graphics& g, int width, int height, std::string_view title, int sideSpace, int topSpace,
                          int bottomSpace, int barArwSpace, int flag);
  WindowLayout DrawWindow(Graphics& g, int width, int height, std::string_view title, int sideSpace, int topSpace,
                          int bottomSpace, int flag, int page, int pageMax);
  WindowLayout DrawWindow(Graphics& g, int width, int height, std::string_view title, int sideSpace, int topSpace,
                          int bottomSpace, int barArwSpace, int flag, int page, int pageMax);
  static constexpr int GetBoxHeaderY(int boxTop) { return boxTop - 16; }
  static constexpr int GetBoxFooterY(int boxBottom) { return boxBottom + 4; }
  static void DrawMiniBox(Graphics& g, int x, int y, int width);

  // The mark that invites the next press
  /// Takes a press of select. While the screen `waits` for it to lead on, the mark shows; a press before that hurries
  /// what still moves, or chooses. One that began before the mark showed never leads on, however late it ends.
  bool TakeNextPress(bool waits = true);
  /// Where it stands: in the corner of a panel that ends at `right` and `bottom`. Without such a call, above the menu.
  void DrawNextMark(Graphics& g, int right, int bottom) const;
  /// The same for a screen with a common sprite of its own, at x, y.
  void DrawNextMark(Graphics& g, int x, int y, int sprite) const;
  /// The last update has asked for the press that leads on.
  bool WaitsForPress() const { return waitsForPress_; }
  /// Without a key to go back, Escape leads on, too.
  bool ProcessBackKey() override;
  /// After the drawing of the top screen.
  void DrawMissingNextMark(Graphics& g);

  // Texts. Tabs separate the values in `arg`, which fill <0>, <1> and so on.
  static std::string LT(std::string_view text);
  static std::string LT(std::string_view text, std::string_view arg);
  static std::string LT(std::string_view text, std::int64_t arg);
  /// Fills the places without translating `text`.
  static std::string Replace(std::string_view text, std::string_view arg);
  static std::string Replace(std::string_view text, std::string_view oldStr, std::string_view newStr);
  static bool Jp();
  static bool En();
  static bool Ko();
  static bool Zh_CN();
  static bool Zh();
  static bool Ch();
  /// With `cs` in groups of three digits.
  static std::string Unit(std::int64_t value, bool cs);
  static std::string Comma(std::int64_t value);
  /// Right-aligned to `len` bytes.
  static std::string Format(std::string_view str, int len, char padding = ' ');
  static std::string Format(std::int64_t value, int len, char padding = ' ');
  /// Money by the currency setting; `text` is the unit.
  static std::string YEN(std::string_view text, std::int64_t value, bool comma = true);
  static std::string YEN(std::int64_t value, std::string_view text, bool comma = true);
  static std::string YEN(std::int64_t value) { return YEN(value, LT("円")); }
  static std::string YEN(std::int64_t value, std::same_as<bool> auto comma) { return YEN(value, LT("円"), comma); }
  static std::string UNI(std::string_view text, std::int64_t value, bool comma = true);
  static TextFormat LF(std::string_view format);
  /// A format in which `text` fits into `width`; the neutral one in Japanese. `format` may be empty.
  static TextFormat LF(std::string_view format, Graphics& g, std::string_view text, int width);

  static constexpr bool Check(int flag, int bit) { return (flag & bit) != 0; }

  // Null in a screen that was made before the game, until its Init
  IApplication* app_ = nullptr;
  AppData* apdat_ = nullptr;
  Canvas* canvas_ = nullptr;
  FormManager* formMan_ = nullptr;
  GameView* view_ = nullptr;
  GamePad* pad_ = nullptr;

  int update_ = 0, draw_ = 0, arwFrame_ = 0;  // counters
  Ref<SubForm> dialog_;                       // the last question
  Ref<SubForm> dialogExchangeMoney_;
  int result_ = -1;

 private:
  void FindSingletons();
  bool IsPressUnderWay(bool asOfLastUpdate) const;
  void AddPageArrows(Graphics& g, int width, int y, int barArwSpace, int flag);

  bool waitsForPress_ = false;
  bool pressLeadsOn_ = false;               // one that is under way, or begins before the next update
  int lastAsked_ = -1, lastPress_ = -1;     // updates of TakeNextPress
  mutable bool hasPlacedNextMark_ = false;  // in the drawing under way
};
