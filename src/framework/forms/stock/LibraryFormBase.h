#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "framework/forms/FormBase.h"
#include "framework/forms/touch/TouchEvent.h"
#include "framework/runtime/geometry/Rect.h"

class Canvas;
class IApplication;
class SurfaceBase;

/// The base of the framework's own screens, which work in any game: it turns touches on their buttons into a selection
/// and a key. A screen calls the base's hooks from its own.
class LibraryFormBase : public FormBase {
 public:
  // Ids of touch areas
  static constexpr int ID_DLGCMD = 2, ID_ARROW = 18, ID_SWITCH = 31;
  // Types of touch values, which lie in the high 16 bits; the low ones are a signed number.
  static constexpr int VALUE_KEY = 0x10000, VALUE_SELECT = 0x20000, VALUE_SELMENU = 0x30000, VALUE_BOOL = 0x50000;
  static constexpr const char *SOFTLABEL_BACK = "戻る", *SOFTLABEL_CANCEL = "ｷｬﾝｾﾙ";

  explicit LibraryFormBase(int id) : FormBase(id) {}

  bool Init() override;
  bool Update() override;
  void Draw(Graphics& g) override;
  bool Finish() override;

  // Touches
  /// False keeps the event from the surface.
  virtual bool OnTouchEvent(const TouchEvent& e);
  /// A finger that enters a button selects it; lifting it there clicks the button's key.
  static void OnTouchDlgCmd(int type, int v, const TouchEvent& e);
  static void OnTouchArrow(int type, int v, const TouchEvent& e);
  static int GetKey(const TouchComponent& c, int defaultKey);

  // Touch values; those of the top form unless an accessor is given
  int GetTouchValue(int type, int index) override;
  void SetTouchValue(int type, int value) override;
  static int Tv(int type, int value) { return type | (value & 0xFFFF); }
  /// `type` may be shifted already, or not.
  static int Join(int type, int v);
  static int Get(int type) { return Get(*GetTouchValueAccessor(), type); }
  static int Get(TouchValueAccessor& va, int type) { return va.GetTouchValue(TypeOf(type), 0); }
  // These also set the extra values of the area `c`, which may be null.
  static void Set(int value, const TouchComponent* c) { Set(*GetTouchValueAccessor(), value, c); }
  static void Set(int type, int value, const TouchComponent* c) { Set(*GetTouchValueAccessor(), type, value, c); }
  static void Set(TouchValueAccessor& va, int value, const TouchComponent* c);
  static void Set(TouchValueAccessor& va, int type, int value, const TouchComponent* c);
  static Ref<FormBase> GetTouchValueAccessor();

  // Touch areas, while the top form draws. With a context they count from its origin.
  static void AddTouch(int id, int x, int y, int w, int h, int value, const TouchOption& option = {});
  static void AddTouch(int id, int x, int y, int w, int h, const TouchOption& option = {});
  static void AddTouch(Graphics& g, int id, int x, int y, int w, int h, int value, const TouchOption& option = {});
  static void AddTouch(Graphics& g, int id, int x, int y, int w, int h, const TouchOption& option = {});
  /// The whole screen.
  static void AddTouch(int id, const TouchOption& option = {});

  /// `key` was pressed, or the soft key that shows this label.
  bool IsPushSoftLabel(std::string_view softlabel, int key = 0) const;

  // Texts; "<0>", "<1>" are filled from the tab-separated `arg`
  static std::string LT(const std::string& text);
  static std::string LT(const std::string& text, const std::string& arg) { return Replace(LT(text), arg); }
  static std::string LT(const std::string& text, std::int64_t arg) { return LT(text, std::to_string(arg)); }
  static std::string Replace(std::string_view text, std::string_view arg);
  static std::string Replace(std::string_view text, std::string_view oldStr, std::string_view newStr);

 protected:
  static int TypeOf(int value) { return value & ~0xFFFF; }
  /// `index` of `count` entries, moved by whichever of the two keys is pressed or held; it wraps around.
  int Steer(int index, int count, int previousKey, int nextKey) const;
  /// The size of the game's view in design units; that of the screen when there is none.
  Rect GetGameArea() const;

  IApplication* app_ = nullptr;
  Canvas* canvas_ = nullptr;
  Ref<SurfaceBase> view_;
  int update_ = 0, draw_ = 0;  // calls since Init
  int select_ = 0;
};
