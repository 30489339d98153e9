#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "game/model/office/Vector2D.h"
#include "game/screens/MyFormBase.h"
#include "game/screens/toolkit/DragStep.h"
#include "game/subforms/SubFormFactories.h"
#include "game/subforms/SubFormTypes.h"

class DataManager;
class Image;
class ResourceManager;
class ScrollList;
class Seb;
struct TouchEvent;

/// A screen that opens over the office. This class leads it through its life; a subclass fills the hooks.
class SubForm : public MyFormBase, public SubFormTypes, public SubFormFactories {
 public:
  /// What the table of modes says about a screen (SubFormModes.cpp).
  enum ModeFlag : int {
    MENU = 1,            // a tab of the main menu
    COVERS = 2,          // sub-screens below it leave out their own drawing
    FULL_SCREEN = 4,     // nothing below it is drawn
    SCALED = 8,          // drawn in the view's scaled window
    SHOWS_TABS = 16,     // the menu overlay is drawn while it is on top
    HIDES_TOP_BAR = 32,  // the top bar isn't
    APART = 64,          // updated even in frames that others sit out, and drawn over the effects
    OWES = 128,          // it has taken something for which it gives later: nothing is saved while it is open
  };

  /// Throws for a number that is no mode.
  explicit SubForm(int type);

  bool Init() override;
  bool Update() override;
  void Draw(Graphics& g) override;
  bool Finish() override;
  /// Both first push the save screen when a save is reserved.
  bool Pop();
  bool Pop(int result) override;
  void ReserveAutoSave() { autoSave_ = true; }

  int GetTouchValue(int type, int index) override;
  void SetTouchValue(int type, int value) override;
  /// False: the event is used up, the view does nothing more with it.
  bool OnTouchEvent(const TouchEvent& e) override;
  /// Without a soft key that goes back, it leads on where a tap anywhere does, and never asks whether to quit.
  bool ProcessBackKey() override;

  std::string GetTypeName() const override { return "SubForm"; }
  std::string ToString() const override { return "SubForm:" + std::to_string(type_); }
  /// It has had its first update and isn't waiting.
  bool CheckDraw() const override { return !untilActiveHide_ && wait_ < 1; }
  /// A screen above it covers it.
  bool CheckDrawCut() const;
  bool Has(ModeFlag flag) const;
  bool IsMenu() const { return Has(MENU); }
  /// A save would hold what it has taken, but not what it still has to give. By default the mode's OWES flag.
  virtual bool HoldsSaves() const { return Has(OWES); }
  int GetX() const { return x_; }
  void SetX(int x) { x_ = x; }
  std::optional<std::string> GetNotes() const { return std::nullopt; }

  /// The mode of a sub-screen; -1 for null and for other forms.
  static int TypeOf(const FormBase* form);
  /// All sub-screens on the stack, lowest first.
  static Array<Ref<SubForm>> OnStack();

  /// `frame_` of the sub-screen that updated last.
  static inline int cursorFrame_ = 0;

  const int type_;

  // Openers and neighbours may set these
  int x_ = 0, y_ = 0;  // origin of the drawing
  int wait_ = 0;       // updates until it starts
  int dialogId_ = -1;  // the opener's tag
  int select_ = 0, focus_ = 0, page_ = 0;
  bool untilActiveHide_ = true;
  bool isSkipDraw_ = false;
  bool isFirstFrameDarken_ = false, brighten_ = false;  // it starts dark, or with a white flash
  bool drawCursor_ = true, drawsFinger_ = true;         // true again before each update
  bool isDebugSoftLabel_ = false;                       // a dialog that only its buttons close
  bool autoSave_ = false;
  bool closes_ = false;                // its Pop has begun
  std::int64_t touchInvalidTime_ = 0;  // from this time on touches are ignored for half a second; 0: never

  // Where a list stands
  Vector2D cursorPos_;   // column and row
  int scrollValue_ = 0;  // first visible row
  int touchScroll_ = 0;  // offset of the content in pixels, 0 or less

 protected:
  virtual void InitMode() {}
  virtual void UpdateMode() {}
  virtual void DrawMode(Graphics& /*g*/) {}
  /// The checks, DrawMode, effects, the white fade.
  virtual void _draw(Graphics& g);
  /// The screen below needn't draw. By default the mode's COVERS flag.
  virtual bool Covers(const SubForm& lower) const;
  /// An event of a list's drag area.
  virtual void OnTouchCamera(int type, int v, const TouchEvent& e);

  // The life cycle in pieces, for screens that order them otherwise (SubForm.cpp)
  void InitCommon();
  /// False: the screen sits this frame out.
  bool UpdateCommon();
  void DrawEffectsAndFade(Graphics& g);

  /// Runs `pass` once, or `count` times while select is held; stops when a pass has changed the stack.
  template <class Pass>
  void RunPasses(int count, Pass pass) {
    const int forms = CountForms();
    for (int left = IsSelectHeld() ? count : 1; left > 0; --left) {
      pass();
      if (!IsOnTop() || CountForms() != forms) return;
    }
  }
  /// Alive and the top form.
  bool IsOnTop() const;

  /// The two ways in which windows open: `wipeRatio_` rises by 30 an update, or is eased over three, which `frame`
  /// counts.
  void StepWipe();
  void EaseWipe(int& frame, int edge = 80);

  /// The menu overlay is sliding from one tab to the next: nothing may be touched.
  bool IsMenuSliding() const;
  /// Lets the page arrow that was clicked fly off. Returns -1 for the left one, else 1.
  int ClickPageArrow(const TouchEvent& e);

  /// The common sprite of that RESCOM_SEB_ number.
  Seb& CommonSeb(int id) const;
  /// Loads a picture set (EventType) into `resEvents_`.
  void SetEvent(int type);
  /// Says that money is short and offers to exchange coins. The answer needs no handling.
  void StartEventNoMoney(std::int64_t cost);

  // Lists (SubFormList.cpp). A screen sets the sizes in its Init and calls one of the first two in every update.
  /// Keys, drag and inertia for rows `h` high and `space` apart. `forceScroll` keeps the cursor's row at the top,
  /// `upDown` lets left and right run on into the next row. Returns the keys that moved the cursor.
  int ScrollList(int h, int space, bool forceScroll = false, bool keyEnable = true, bool upDown = false);
  /// The same for a list with a button below: up and down pass it between the last row and the first.
  void ScrollListAndButton(int h, int space);
  /// Keys alone, row by row.
  int UpdateScrollList();
  /// The order that was chosen in the sort menu in `form_`, if one was. The list then starts at its top.
  std::optional<int> TakeSortOrder();
  int GetLinesNum() const;
  int GetLineElementsNum(int lineNo) const;
  int GetCurrentLineElementsNum() const { return GetLineElementsNum(cursorPos_.y); }
  int GetCurrentColumnElementsNum() const;
  /// One entry, cut to the list's box from `topY` on. By default a tap selects and confirms it.
  void AddScrollListTouch(Graphics& g, int x, int y, int w, int h, int topY, int areaH, int index,
                          std::optional<int> flag = {}, std::optional<int> value = {}, std::optional<int> id = {});
  void AddScrollListAreaTouch(Graphics& g, int x, int y, int w, int h);
  void DrawCursorRect(Graphics& g, int dx, int dy, int width, int height, bool finger = true, bool addLR = false) const;
  void DrawSubMenuCursor(Graphics& g, int x, int y, bool finger = true, bool addLR = false) const;

  // The steps of ScrollList, for lists of other kinds
  struct ListKeys {
    bool down = false, up = false, right = false, left = false;
  };
  ListKeys ReadListKeys() const;
  int MoveList(ListKeys keys, bool forceScroll, bool upDown);
  int MoveListByRows(ListKeys keys);
  void SelectAtCursor() { select_ = cursorPos_.x + cursorPos_.y * numMaxViewW_; }
  /// Up and down, or else the inertia, whose speed is divided by `friction`. Sets `scrollValue_`.
  int MoveListVertically(ListKeys keys, bool forceScroll, float friction);
  void CoastList(float friction);
  void ClampListScroll();
  void FadeScrollBar(bool keysHeld);
  bool IsUpOrDownHeld() const;

  // Backdrops (SubFormBackdrop.cpp)
  /// A blank `imgOffScreen_`; without a size, that of the view.
  void CreateOffScreen();
  void CreateOffScreen(int w, int h);
  void DisposeOffScreen();
  bool HasOffScreenOfViewSize() const;
  /// A still of the form below, kept in `imgOffScreen_`.
  void DrawBackForm(Graphics& g, bool drawBgAlpha = true);
  void DrawSpaceBg(Graphics& g);
  static void DrawBgAlpha(Graphics& g);
  /// Over the whole view, from its middle; added to what is there.
  void DrawLightRays(Graphics& g) const;

  int frame_ = 0;        // updates since Init
  int loopCounter_ = 0;  // updates ever
  int wipeRatio_ = 0;    // percent
  int select2_ = -1, selButton_ = 0;
  bool isOnButton_ = false;         // the cursor has left the list for the button below it
  int jingle_ = -1;                 // starts with the next update
  int flag_ = 0, fade_ = 0;         // see Flag
  int VIEW_W = 0, VIEW_H = 0;       // as of the last Init or Draw
  DataManager* dataMan_ = nullptr;  // set by Init
  Ref<MyFormBase> form_;            // a form that this one pushed and polls

  // Freed by Finish
  Ref<ResourceManager> resEvents_;
  Ref<Image> imgOffScreen_;
  Array<Ref<Image>> renderTargets_;

  // Touch
  bool isTouchEnable_ = true, buttonIsLight_ = false;
  std::int64_t longTouchTime_ = 0;              // frames for which an ID_OVER area has been held
  Ref<::ScrollList> scrollList_, scrollList2_;  // get the events of the drag area

  // Lists
  int numMaxViewW_ = 0, numMaxViewH_ = 0;  // columns, visible rows
  int numMaxElements_ = 0;
  int numElements_ = 0;  // bounds `scrollValue_`
  int numMaxPages_ = 0;
  int listBoxWidth_ = 0, listBoxHeight_ = 0, space_ = 0;
  int scrollBarAlpha_ = 0, scrollBarFrame_ = 0;
  float touchScrollSpeed_ = 0, touchScrollDecimal_ = 0;  // pixels an update; positive toward later rows
  bool listTouchComponentEnable_ = true;                 // false once a drag has moved: rows take no touches
  DragStep touchCameraPoint_;                            // the drag's last step

 private:
  bool IsSelectHeld() const;
  int CountForms() const;
  bool WaitsThisFrame();
  void DropClashingKeys();
  void AdvanceAnimations();
  bool UpdateDialogExchangeMoney();
  void PushReservedSave();
  void DrawVeils(Graphics& g);
  void DrawLowerForm(Graphics& g);
  void EndDraw(Graphics& g, bool scaled);

  void SelectByTouch(int index);
  void TurnPageByTouch(int page);
  void ClickShortcut(int id);
  void DragList(int distance);
  void ShiftList(int distance);

  int MoveCursorSideways(ListKeys keys, bool upDown);
  void StepCursorRow(int step);
  void KeepCursorInLastRow();

  int darkenFrame_ = 0;
  bool hasDrawn_ = false;
  int touchDragDistance_ = 0;
  /// The form that DrawBackForm is picturing.
  static inline const FormBase* pictured_ = nullptr;
};

/// The lowest such screen on the stack, or null.
template <class Screen>
Ref<Screen> FindSubForm() {
  for (const Ref<SubForm>& form : SubForm::OnStack()) {
    if (Ref<Screen> screen = RefCast<Screen>(form)) return screen;
  }
  return nullptr;
}
