/*
 * Holds what screens have in common: their soft labels, frame rates, pad keys and components.
 * Pushing and popping are passed on to the form manager. Components belong to a form through a
 * plain pointer back to it, which is set when they are added and cleared when the form goes.
 */
#include "framework/forms/FormBase.h"

#include <limits>

#include "engine/input/Input.h"
#include "framework/app/IApplication.h"
#include "framework/app/input/Joystick.h"
#include "framework/app/screen/Canvas.h"
#include "framework/forms/FormManagerBase.h"
#include "framework/forms/UIComponent.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/Host.h"

namespace key = engine::key;

// In the order A, B, X, Y. These defaults don't count as assigned, so a sign for the button can
// suspend them.
FormBase::FormBase(int id) : id_(id), padKeys_{{{key::KeypadEnter}, {key::Backspace}, {'m'}, {key::KeypadEnter}}} {}

FormBase::~FormBase() {
  // A component that is kept outlives its form.
  for (const Ref<UIComponent>& component : components_) {
    // A component that has since moved to another form keeps its new owner.
    if (component->form_ == this) component->SetForm(nullptr);
  }
}

bool FormBase::CheckMainWindow() const { return !Config::FRAMEWORK; }

bool FormBase::IsAlive() const {
  // Read once, so that both comparisons see the same value even if another thread changes the
  // mode.
  const ProcessMode mode = formProcMode_;
  return mode != MODE_INIT && mode != MODE_FINISH;
}

bool FormBase::IsSubFormEx() const { return Config::USE_FORMEDITOR && IsEditable(); }

bool FormBase::Push(const Ref<FormBase>& form) { return !formManager_ || formManager_->Push(this, form); }
bool FormBase::Pop() { return !formManager_ || formManager_->Pop(shared_from_this()); }

void FormBase::SetSoftLabel(SoftLabels::Label left, SoftLabels::Label right, SoftLabels::Label third,
                            SoftLabels::Label fourth) {
  if (!CheckUsable()) return;
  // A form that takes long to begin does so on a worker.
  const auto set = [=, this] {
    softLabels_ = {left, right, third, fourth};
    Canvas::GetInstance().SetSoftLabel(left, right, third, fourth);
  };
  Host::Get().RunOnUiThread(set, true);
}

void FormBase::SetFrameRate(int frameRate, int updateFrameRate, bool frameSkip) {
  frameRate_ = frameRate == -1 ? std::nullopt : std::optional(frameRate);
  // Without a rate of its own the update follows the frame rate: (30, -1) gives 30 for both, and
  // (-1, -1) leaves both to the manager.
  updateFrameRate_ = updateFrameRate == -1 ? frameRate_ : updateFrameRate;
  frameSkip_ = frameSkip;
}

// Pad

int FormBase::GetJoystickKeycode(int button) const {
  constexpr int cancelFrames = 5;
  const PadKey& padKey = padKeys_.at(static_cast<std::size_t>(button));
  // A sign drawn in frame 100 silences the key in frames 100 to 104; drawing it every frame keeps
  // it silent. Keys the form has assigned itself are exempt.
  const bool canceled = Joystick::AutoDisplayAssign && !padKey.assigned && padKey.cancelFrame &&
                        IApplication::TotalFrames() - *padKey.cancelFrame < cancelFrames;
  return canceled ? 0 : padKey.keycode;
}

void FormBase::SetAutoCancelJoystick(int button) {
  // DrawButtons passes any picture's number, including those of the sticks, so others than the
  // four buttons are dropped here.
  if (!Joystick::AutoDisplayAssign || button < 0 || button >= JOYIDX_END) return;
  padKeys_.at(static_cast<std::size_t>(button)).cancelFrame = IApplication::TotalFrames();
}

// Components

Ref<UIComponent> FormBase::AddComponent(const Ref<UIComponent>& component, DisplayModes mode, int layer) {
  component->DisplayMode = mode;
  component->Layer = layer;
  components_.push_back(component);
  component->SetForm(this);
  // Comes last, so that the component already knows its form, mode and layer.
  component->InvokeAddComponent(*this);
  return component;
}

void FormBase::UpdateComponents() {
  // Works on a copy, because an update may add or remove components.
  const ComponentList components = components_;
  // Backwards, so the component drawn last, and thus on top, is updated first.
  for (auto component = components.rbegin(); component != components.rend(); ++component) {
    if ((*component)->DisplayMode != DisplayModes::Float) (*component)->Update();
  }
}

void FormBase::DrawComponents(Graphics& g) {
  DrawComponents(g, std::numeric_limits<int>::min(), std::numeric_limits<int>::max());
}

// Both limits are included. Layers only select: within the range the order of adding decides what
// covers what.
void FormBase::DrawComponents(Graphics& g, int firstLayer, int lastLayer) {
  for (const Ref<UIComponent>& component : ComponentList(components_)) {
    const bool inLayers = component->Layer >= firstLayer && component->Layer <= lastLayer;
    if (inLayers && component->DisplayMode == DisplayModes::Form) component->Draw(g);
  }
}

IComponentContainer::ComponentList FormBase::ReachableComponents() const {
  ComponentList reachable = components_;
  const FormManagerBase* const manager = FormManagerBase::GetInstance();
  for (int index = 0; manager && index < manager->GetFormsNum(); ++index) {
    const Ref<FormBase> form = manager->GetForm(index);
    // Its own components are already in the list, floating ones included.
    if (!form || form.get() == this) continue;
    for (const Ref<UIComponent>& component : form->components_) {
      if (component->DisplayMode == DisplayModes::Float) reachable.push_back(component);
    }
  }
  return reachable;
}
