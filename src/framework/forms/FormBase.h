#pragma once

#include <array>
#include <atomic>
#include <memory>
#include <optional>
#include <string>

#include "framework/app/AppEvent.h"
#include "framework/app/input/SoftLabels.h"
#include "framework/forms/IComponentContainer.h"
#include "framework/forms/touch/TouchValue.h"

class FormManagerBase;
class Graphics;

/// One screen: a title, a menu, a dialog. The form manager keeps the screens on a stack and leads each through its
/// life; a screen fills the hooks.
class FormBase : public TouchValueAccessor, public IComponentContainer, public std::enable_shared_from_this<FormBase> {
 public:
  /// Where a form stands in its life and in the frame.
  enum ProcessMode : int {
    MODE_INIT,       // Init is due
    MODE_PREUPDATE,  // waits for the next frame's input
    MODE_UPDATE,     // Update is due
    MODE_DRAW,       // updated in this frame
    MODE_FINISH      // Finish is due
  };
  // The framework's own screens
  static constexpr int FORMID_CONTROLLER = 200, FORMID_LANGUAGESELECT = 201, FORMID_GAMEOVER = 202, FORMID_DIALOG = 203,
                       FORMID_SPLASH = 204, FORMID_TROPHY = 205, FORMID_SOCIAL = 206, FORMID_TROPHY_MANAGER = 207,
                       FORMID_GRAPHICS_FONT = 208, FORMID_ACCOUNT_DELETE = 209, FORMID_REVIEW = 210;

  explicit FormBase(int id);
  ~FormBase() override;
  FormBase(const FormBase&) = delete;
  FormBase& operator=(const FormBase&) = delete;

  /// The class by its simple name: preferences and logs know a screen by it.
  virtual std::string GetTypeName() const = 0;
  virtual std::string ToString() const { return GetTypeName(); }

  // Hooks, in the order of a form's life. False asks for the same call again.
  virtual bool Init() { return true; }
  virtual bool Update() { return true; }
  virtual void Draw(Graphics& /*g*/) {}
  virtual void Suspend() {}
  virtual bool Resume() { return true; }
  virtual bool Finish() { return true; }

  // Further callbacks and queries
  /// It comes back to the top: time to renew its labels.
  virtual void RefreshSoftLabel() {}
  /// False: a dialog over another screen.
  virtual bool CheckMainWindow() const;
  virtual bool IsFilledScreen() const { return CheckMainWindow(); }
  virtual bool IsShowLowerForm() const { return false; }
  /// True in DialogForm: such a message stays when all forms are removed.
  virtual bool IsStockDialog() const { return false; }
  /// It shows a world through off-screen pictures: the mouse wheel zooms there.
  virtual bool IsWorldView() const { return false; }
  /// True: forms below it don't get the event, or the key.
  virtual bool ProcessEvent(const AppEvent& /*event*/) { return false; }
  virtual bool ProcessBackKey() { return !CheckMainWindow(); }
  int GetTouchValue(int /*type*/, int /*index*/) override { return 0; }
  void SetTouchValue(int /*type*/, int /*value*/) override {}
  /// What surfaces call to reach those two.
  virtual int DoGetTouchValue(int type, int index) { return GetTouchValue(type, index); }
  virtual void DoSetTouchValue(int type, int value) { SetTouchValue(type, value); }

  int GetId() const { return id_; }
  ProcessMode GetProcessMode() const { return formProcMode_; }
  void SetProcessMode(ProcessMode mode) { formProcMode_ = mode; }
  bool IsAlive() const;
  /// On a stack and not leaving it.
  bool CheckUsable() const { return formManager_ && formProcMode_ != MODE_FINISH; }
  /// The form editor is on and works on this form.
  bool IsSubFormEx() const;

  // Always true, so that a hook can end with them.
  /// Above this one.
  bool Push(const Ref<FormBase>& form);
  bool Pop();

  /// Shown when the current update has ended. Nothing unless CheckUsable().
  void SetSoftLabel(SoftLabels::Label left, SoftLabels::Label right, SoftLabels::Label third = {},
                    SoftLabels::Label fourth = {});
  const SoftLabels::Label& GetLeftSoftLabel() const { return softLabels_[0]; }
  const SoftLabels::Label& GetRightSoftLabel() const { return softLabels_[1]; }
  const SoftLabels::Label& GetSoftLabel3() const { return softLabels_[2]; }
  const SoftLabels::Label& GetSoftLabel4() const { return softLabels_[3]; }

  /// Frames a second while it is on top, -1: the manager's; updates a second, -1: one a frame; and whether updates
  /// that slow frames cost are made up for.
  void SetFrameRate(int frameRate, int updateFrameRate, bool frameSkip);
  void SetFrameRate(bool frameSkip) { frameSkip_ = frameSkip; }

  // The keys for which a pad's buttons A, B, X and Y stand while the form is on top
  static constexpr int JOYIDX_A = 0, JOYIDX_B = 1, JOYIDX_X = 2, JOYIDX_Y = 3, JOYIDX_END = 4;
  /// 0 while a sign that was just shown for the button gives it another meaning.
  int GetJoystickKeycode(int button) const;
  int GetJoystickAKeycode() const { return GetJoystickKeycode(JOYIDX_A); }
  int GetJoystickBKeycode() const { return GetJoystickKeycode(JOYIDX_B); }
  int GetJoystickXKeycode() const { return GetJoystickKeycode(JOYIDX_X); }
  int GetJoystickYKeycode() const { return GetJoystickKeycode(JOYIDX_Y); }
  void SetJoystickAKeycode(int keycode) { padKeys_[JOYIDX_A] = {keycode, true}; }
  void SetJoystickBKeycode(int keycode) { padKeys_[JOYIDX_B] = {keycode, true}; }
  void SetJoystickXKeycode(int keycode) { padKeys_[JOYIDX_X] = {keycode, true}; }
  void SetJoystickYKeycode(int keycode) { padKeys_[JOYIDX_Y] = {keycode, true}; }
  void SetAutoCancelJoystick(int button);

  // Components. A form calls these from its own Update and Draw.
  using IComponentContainer::AddComponent;
  Ref<UIComponent> AddComponent(const Ref<UIComponent>& component, DisplayModes mode, int layer) override;
  void UpdateComponents();
  void DrawComponents(Graphics& g);
  void DrawComponents(Graphics& g, int layer) { DrawComponents(g, layer, layer); }
  void DrawComponents(Graphics& g, int firstLayer, int lastLayer);

  /// In how many consecutive frames it was updated as the top form.
  int ContinuousUpdate() const { return continuousUpdate_; }

 protected:
  /// True in the class of forms that the form editor lays out.
  virtual bool IsEditable() const { return false; }

  FormManagerBase* formManager_ = nullptr;  // from the first push on

 private:
  friend class FormManagerBase;
  friend class UpdatePace;

  ComponentList ReachableComponents() const override;

  struct PadKey {
    int keycode;
    bool assigned = false;                // by the form itself
    std::optional<int> cancelFrame = {};  // in which a sign for the button was shown
  };

  int id_;
  std::array<SoftLabels::Label, 4> softLabels_{"", "", std::nullopt, std::nullopt};
  std::atomic<ProcessMode> formProcMode_ = MODE_INIT;
  int continuousUpdate_ = 0;
  std::optional<int> frameRate_, updateFrameRate_;
  bool frameSkip_ = false;
  std::array<PadKey, JOYIDX_END> padKeys_;
};
