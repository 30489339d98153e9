#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "base/Ref.h"
#include "framework/forms/touch/SurfaceBase.h"
#include "framework/forms/touch/TouchValue.h"

class Canvas;
class FormManager;
class Image;
class JarInflater;
class Seb;
class TouchEffect;
class TouchEffectManager;
struct Edges;

/// The surface on which the screens draw, 240 units wide. They register their touch areas here while they draw; touches
/// on those become key presses and touch values of the top form.
class GameView : public SurfaceBase {
 public:
  // Kinds of areas
  static constexpr int ID_TITLEMENU = 0, ID_DLGPAGE = 1, ID_DLGCMD = 2, ID_DLGSEL = 3, ID_KEYCLICK = 4, ID_KEYPRESS = 5,
                       ID_KEYDOWN = 6, ID_KEYUP = 7, ID_MAINMENU = 8, ID_SUBMENU = 9, ID_LIST = 10, ID_SLIST = 11,
                       ID_VSCROLLBAR = 12, ID_VSCROLLBTN = 13, ID_VSCROLLBAR2 = 14, ID_VSCROLLBAR3 = 15,
                       ID_UNMARKER = 16, ID_CAMERA = 17, ID_ARROW = 18, ID_TRACKBAR = 19, ID_PLUS = 20, ID_MINUS = 21,
                       ID_OVER = 22, ID_ARROWPRESS = 23, ID_ARROWPRESS_L = 24, ID_ARROWPRESS_R = 25, ID_NOTES = 26,
                       ID_ARROW_UD_PRESS = 27, ID_SHORTCUT = 28, ID_ENTER = 29, ID_DRUG_CLICK = 30, ID_BUTTON = 31,
                       ID_SCREEN_SHOT = 32, ID_TANSYUKU = 33, ID_USE_COIN = 34;

  // A touch value has its type in the high 16 bits and a number in the low ones. Type 0 is a key, by its KEYID.
  static constexpr int VALUE_KEY = 1 << 16, VALUE_SELECT = 2 << 16, VALUE_SELMENU = 3 << 16, VALUE_SCROLL = 4 << 16,
                       VALUE_BUILDCATEGORY = 5 << 16, VALUE_QUALITY = 6 << 16, VALUE_GAMESPEED = 7 << 16,
                       VALUE_BGM_VOLUME = 8 << 16, VALUE_SE_VOLUME = 9 << 16, VALUE_CURRENCY = 10 << 16,
                       VALUE_ORIENTATION = 11 << 16, VALUE_SCROLL2 = 12 << 16, VALUE_PAGE = VALUE_SCROLL2,
                       VALUE_CURSOR_POS_X = 13 << 16, VALUE_CURSOR_POS_Y = 14 << 16, VALUE_1 = 15 << 16,
                       VALUE_SCROLL_DUMMY = 16 << 16, VALUE_SELBUTTON = 17 << 16, VALUE_PIECE = 18 << 16,
                       VALUE_HELPER = 19 << 16, VALUE_FOCUS = 20 << 16, VALUE_PUBLISH_GAME = 21 << 16,
                       VALUE_TANSYUKU = 22 << 16;
  static constexpr int TypeOf(int value) { return value & ~0xFFFF; }
  /// With its sign.
  static constexpr int NumberOf(int value) { return static_cast<std::int16_t>(value); }
  /// `type` may be shifted into the high half already, or not.
  static constexpr int Join(int type, int v) {
    return (type == NumberOf(type) ? type << 16 : TypeOf(type)) | (v & 0xFFFF);
  }

  // Bit numbers of the canvas's keys
  static constexpr int KEYID_0 = 0, KEYID_1 = 1, KEYID_2 = 2, KEYID_3 = 3, KEYID_4 = 4, KEYID_5 = 5, KEYID_6 = 6,
                       KEYID_7 = 7, KEYID_8 = 8, KEYID_9 = 9, KEYID_ASTERISK = 10, KEYID_POUND = 11, KEYID_LEFT = 16,
                       KEYID_UP = 17, KEYID_RIGHT = 18, KEYID_DOWN = 19, KEYID_SELECT = 20, KEYID_SOFT1 = 21,
                       KEYID_SOFT2 = 22, KEYID_SOFT3 = 23, KEYID_SOFT4 = 24, KEYID_USER1 = 25, KEYID_USER2 = 26,
                       KEYID_USER3 = 27, KEYID_USER4 = 28, KEYID_USER5 = 29, KEYID_USER6 = 30;

  // The view's own sprites
  static constexpr int TEX_LEFT_ARW = 0, TEX_RIGHT_ARW = 1, TEX_LEFT_ARW_L = 2, TEX_RIGHT_ARW_L = 3, TEX_MINUS = 4,
                       TEX_PLUS = 5, TEX_MINUS_L = 6, TEX_PLUS_L = 7, TEX_MARKER_LEFT = 8, TEX_MARKER_CENTER = 9,
                       TEX_MARKER_RIGHT = 10, TEX_TRACK_BAR = 11, TEX_NOTES = 12;

  struct ImageRect {
    float x, y, width, height;
  };
  struct Thumb {
    int top, length;
  };

  static GameView* GetInstance();
  static void Load(const JarInflater& jar);

  // Registration, while a screen draws. Null when nothing was registered.
  /// The whole view.
  static Ref<TouchComponent> AddTouch(int id, int value = 0, const TouchOption& opt = {});
  static Ref<TouchComponent> AddTouch(int id, const TouchOption& opt);
  static Ref<TouchComponent> AddTouch(Graphics& g, int id, int x, int y, int w, int h, int value = 0,
                                      const TouchOption& opt = {});
  /// Also draws that part of the picture.
  static Ref<TouchComponent> AddTouch(Graphics& g, int id, const Ref<Image>& img, int x, int y, int u, int v, int w,
                                      int h, int value = 0, const TouchOption& opt = {});
  /// The bounds of a sprite. For the arrow ids the view draws its own arrow there.
  static Ref<TouchComponent> AddTouch(Graphics& g, int id, int x, int y, const Ref<Seb>& seb, int frame, int value = 0,
                                      const TouchOption& opt = {});
  /// Queued until AddDelayTouches; x and y count from the origin that `g` has now. The units of an off-screen picture
  /// count as the view's; with `scale` they are enlarged by the office's zoom.
  static void AddTouchDelay(Graphics& g, int id, int x, int y, int w, int h, int value, const TouchOption& option,
                            bool scale);
  static void AddTouchDelay(int id, const TouchOption& option, bool scale);
  static void AddDelayTouches(Graphics& g);

  // Touch values of the top form, or of `va`. The extend values of the area `c` are written as well.
  static int Get(int type);
  static void Set(int value, const Ref<TouchComponent>& c);
  static void Set(int type, int value, const Ref<TouchComponent>& c);
  static void Set(TouchValueAccessor& va, int value, const Ref<TouchComponent>& c);
  static void Set(TouchValueAccessor& va, int type, int value, const Ref<TouchComponent>& c);
  static Ref<TouchValueAccessor> GetTouchValueAccessor();
  /// The key that the area stands for.
  static int GetKey(const Ref<TouchComponent>& c, int defaultKey);

  // The area that was tapped once and acts on the second tap
  bool CheckMarker(int id, int value) const { return CheckMarker(TouchComponent::GetKey(id, value)); }
  bool CheckMarker(std::int64_t key) const { return markComponentKey_ == key; }
  void ClearMarker();

  /// Unlike the office, which is dragged.
  bool FillsView(const TouchComponent& area) const;
  /// Whether a tap anywhere does what the select key does, as on screens that one only reads.
  bool TakesTapAnywhere() const;
  /// Whether a tap there, in pixels, would do more than that or mark an entry, or might in a moment.
  bool ChoosesAt(float x, float y) const;

  // Drawing
  static void DrawImage(Graphics& g, float x, float y, int imgId);
  static ImageRect GetImageRect(int imgId);
  /// None when no pixel is left for the thumb.
  static std::optional<Thumb> DrawVerticalScroll(Graphics& g, int x, int y, int w, int h, int value, int maximum,
                                                 int largeChange, bool touch, int type);
  /// A touch effect of kind `id`; `imgId` -1 for one without a picture.
  Ref<TouchEffect> AddEffect(int id, int x, int y, int imgId, const Ref<TouchComponent>& c);

  /// How much of the view the soft keys cover at each side.
  int GetSideSoftWidth() const;
  /// Edges that touch count.
  static bool CheckHitRect(int x1, int y1, int w1, int h1, int x2, int y2, int w2, int h2);

  // As a surface
  std::string GetTypeName() const override { return "GameView"; }
  bool IsGameSurface() const override { return true; }
  void OnTouchEvent(const TouchEvent& e) override;
  using SurfaceBase::OnKeyDown;
  void OnKeyDown(int /*key*/) override { ClearMarker(); }
  void RotateClear() override { ClearMarker(); }
  bool CanForceRegistTouch(const FormBase& form) override { return MayRegister(&form); }
  void EndTouchRegist(Graphics& g) override;
  void DoEnd() override;

 protected:
  void Draw(Graphics& g) override;
  bool IsHit(const TouchComponent& area, const Point& at) const override;

 private:
  static constexpr std::int64_t NO_MARKER = -1;

  /// The origin and scale of the context that an area was given in.
  struct Frame {
    int originX = 0, originY = 0;
    float scale = 100;
  };
  /// An area on its way to the surface.
  struct Request {
    int id, x, y, w, h, value;
    TouchOption option;
  };
  struct DelayTouch {
    Request request;
    std::optional<Frame> frame;  // none: that of AddDelayTouches
    int appFrame;                // in which it was queued
  };
  struct MarkerPaint {
    int x, y, w, h;
    float scale;
  };

  GameView();

  // Registration (GameViewAreas.cpp). `g` is null for an area that is not drawn.
  Frame FrameOf(const Graphics* g) const;
  Ref<TouchComponent> _addTouch(Graphics* g, Request area) { return _addTouch(g, std::move(area), FrameOf(g)); }
  Ref<TouchComponent> _addTouch(Graphics* g, Request area, const Frame& frame);
  void Delay(Request area, std::optional<Frame> frame);
  bool MayRegister(const FormBase* form) const;
  Ref<TouchComponent> Register(Request area, const Frame& frame);
  void FitEdges(Request& area, Edges& edges) const;
  void FitList(const Ref<TouchComponent>& bar);

  // The view's own controls (GameViewControls.cpp). Those that move change the area.
  void DrawControl(Graphics& g, Request& area);
  void DrawTrackBar(Graphics& g, Request& area);
  void DrawScrollBar(Graphics& g, Request& area);
  /// Centred on `bounds`, which becomes its area; x and y become the place at which it is drawn.
  void DrawArrow(Graphics& g, int id, int value, int frame, int& x, int& y, Rect& bounds);
  void DrawHighlight(Graphics& g, const Request& area, const Frame& frame);
  void DrawMarkers(Graphics& g);
  void DrawDebugInfo(Graphics& g);
  /// Of the form that is being drawn.
  int GetDrawnValue(int type) const;

  // Touches (GameViewTouch.cpp)
  /// True when this tap has only marked the area.
  bool Mark(const TouchComponent& area);
  /// What the wheel moves: the list or the map under the pointer, or else the only one.
  Ref<TouchComponent> FindWheelArea() const;
  void AddArrowEffect(const Ref<TouchComponent>& area, bool pointsLeft, bool movesLeft);
  // By the id of the area; `type` is the event's, `v` the area's value.
  void OnTouchTitleMenu(int type, int v, const TouchEvent& e);
  void OnTouchDlgPage(int type, int v, const TouchEvent& e);
  void OnTouchDlgCmd(int type, int v, const TouchEvent& e);
  void OnTouchDlgSel(int type, int v, const TouchEvent& e);
  void OnTouchKeyClick(int type, int v, const TouchEvent& e);
  void OnTouchKeyPress(int type, int v, const TouchEvent& e);
  void OnTouchKeyDown(int type, int v, const TouchEvent& e);
  void OnTouchKeyUp(int type, int v, const TouchEvent& e);
  void OnTouchMainMenu(int type, int v, const TouchEvent& e);
  void OnTouchVScrollBar(int type, int v, const TouchEvent& e);
  void OnTouchVScrollButton(int type, int v, const TouchEvent& e);
  void OnTouchUnMarker(int type, int v, const TouchEvent& e);
  void OnTouchTrackBar(int type, int v, const TouchEvent& e);
  void OnTouchOver(int type, int v, const TouchEvent& e);
  void OnTouchArrowPress(int type, int v, const TouchEvent& e);
  void OnTouchShortcut(int type, int v, const TouchEvent& e);
  void OnTouchEnter(int type, int v, const TouchEvent& e);
  void OnTouchDrugClick(int type, int v, const TouchEvent& e);

  static inline GameView* instance_ = nullptr;

  Canvas* canvas_ = nullptr;
  TouchEffectManager* effMan_ = nullptr;
  FormManager* formMan_ = nullptr;

  std::int64_t markComponentKey_ = NO_MARKER;
  int markComponentFrame_ = 0;
  bool addScrollMargin_ = false;
  std::vector<DelayTouch> delayTouches_;
  std::vector<MarkerPaint> delayPaintBuffer_;
  int loopFrame_ = 0;  // registration passes
};
