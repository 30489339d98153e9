#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "base/Ref.h"
#include "framework/forms/touch/SurfaceBase.h"

class Canvas;
class IApplication;
class JarInflater;
class TouchEffectManager;

/// The surface around the game view, 320 units wide: the margins' art, the soft keys, and developers' buttons.
class GamePad : public SurfaceBase {
 public:
  static constexpr int MODE_FULL = 0;     // a tall area without keys
  static constexpr int MODE_PLAIN = 1;    // a strip below the view
  static constexpr int MODE_OVERLAP = 2;  // two keys over the view's corners
  static constexpr bool FULLMODE_ENABLE = false;
  // Heights
  static constexpr int SIZE_FULL = 160, SIZE_PLAIN = 40, SIZE_PLAIN_MIN = 40;

  static constexpr int ID_SOFT1 = 0, ID_SOFT2 = 1, ID_SOFT3 = 2, ID_SOFT4 = 3, ID_SOFTM = 4, ID_WEB = 5, ID_DEBUG = 6,
                       ID_SKIP = 7, ID_DIALOG = 8, ID_HITTEST = 9, ID_SLOW = 10, ID_OPTION = 11, ID_LAYOUT = 12,
                       ID_PAUSE = 13, ID_CAPTCHA = 14, ID_HIDE = 15, ID_TEXTRECT = 16, ID_PAD_ON = 17, ID_PAD_OFF = 18;
  static constexpr int TEX_BG_HIDE1 = 0, TEX_BG_HIDE2_TOP = 1, TEX_BG_HIDE2_BOTTOM = 2, TEX_BUTTON = 3,
                       TEX_BUTTON_L = 4, TEX_BUTTON_H = 5, TEX_SBUTTON = 6, TEX_SBUTTON_L = 7, TEX_SBUTTON_H = 8,
                       TEX_NUVRA1 = 9, TEX_NUVRA2 = 10, TEX_COPYLIGHT = 11, TEX_COPYLIGHT_EN = 12, TEX_PAD_ON = 13,
                       TEX_PAD_OFF = 14, TEX_SOFT1_FRAME = 15, TEX_SOFT2_FRAME = 16;

  struct Cell {
    float left, right, center;
  };

  static GamePad* GetInstance();
  static void Load(const JarInflater& jar);

  int GetMode() const { return mode_; }
  void SetMode(int mode) { mode_ = mode; }
  int GetLayoutMode() const { return layoutMode_; }
  void SetLayoutMode(int mode);
  int GetOptionPage() const { return optionPage_; }
  void SetOptionPage(int page) { optionPage_ = page; }

  /// Draws a button and registers its area; `value` is the key that it sends.
  void AddTouch(Graphics& g, int x, int y, int id, int value = 0, bool enable = true);
  static void DrawImage(Graphics& g, float x, float y, int imgId);
  static void DrawScaledImage(Graphics& g, float x, float y, float w, float h, int imgId);
  /// Cell `index` of `max` equal ones.
  static Cell GetDivisionArea(float left, float right, float padding, int index, int max);
  /// What the soft key there is called; pixels. Empty when there is none.
  std::string GetLabelAt(float x, float y) const;
  /// Those of the developers.
  static bool IsSmallButton(int id) { return id >= ID_DEBUG; }

  // As a surface
  std::string GetTypeName() const override { return "GamePad"; }
  bool IsGameSurface() const override { return false; }
  void OnTouchEvent(const TouchEvent& e) override;

  // For developers
  bool visibleTouchRange_ = false;
  bool hide_ = false;  // their buttons and overlays
  bool hideDebugButton_ = false;

 protected:
  void Draw(Graphics& g) override;

 private:
  GamePad();

  static int PressedSprite(int id) { return IsSmallButton(id) ? TEX_SBUTTON_L : TEX_BUTTON_L; }

  // Drawing (GamePad.cpp)
  void DrawGround(Graphics& g);
  void DrawStrip(Graphics& g);
  void DrawCorners(Graphics& g);
  /// With the notice of the site's key at noticeX, noticeY.
  void AddLeftKey(Graphics& g, int x, int y, int noticeX, int noticeY);
  void AddMiddleKeys(Graphics& g, int y);
  void AddDebugRow(Graphics& g, int y);
  void DrawButton(Graphics& g, int x, int y, int id);
  void AddArea(int x, int y, int id, int value);
  std::string GetLabel(int id) const;
  /// Of the strip below the view, in pixels.
  int GetStripHeight() const;

  // Touches (GamePadTouch.cpp)
  /// Keeps the time of the press in `begin`. True once, when it has lasted longer than `millis`.
  bool IsLongPress(const TouchEvent& e, std::optional<std::int64_t>& begin, int millis) const;
  void OnTouchSoft1(const TouchEvent& e);
  void OnTouchWeb(const TouchEvent& e);
  void OnTouchHeldKey(const TouchEvent& e);
  void OnTouchPadMode(const TouchEvent& e);
  void OnClickDebug(int id);
  void AddPressEffect(const Ref<TouchComponent>& area);

  static inline GamePad* instance_ = nullptr;

  IApplication* app_ = nullptr;
  Canvas* canvas_ = nullptr;
  TouchEffectManager* effMan_ = nullptr;

  int mode_ = MODE_PLAIN;
  int optionPage_ = 0, optionPageMax_ = 2, layoutMode_ = 0;
  std::optional<std::int64_t> webTouchBegin_, historyTouchBegin_, padTouchBegin_;  // of long presses
};
