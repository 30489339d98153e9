#pragma once

#include <array>
#include <cstdint>
#include <string>

#include "base/Ref.h"
#include "framework/forms/touch/SurfaceBase.h"

class Canvas;
class Font;
class IApplication;
class Image;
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

  static inline GamePad* instance_ = nullptr;
  static inline std::array<Ref<Image>, 2> images_;

  IApplication* app_ = nullptr;
  Canvas* canvas_ = nullptr;
  TouchEffectManager* effMan_ = nullptr;
  Ref<Font> font_;

  int mode_ = MODE_PLAIN;
  int optionPage_ = 0, optionPageMax_ = 2, layoutMode_ = 0;
  // When a long press began, in ms; 0: none
  std::int64_t webTouchBegin_ = 0, historyTouchBegin_ = 0, padTouchBegin_ = 0;
};
