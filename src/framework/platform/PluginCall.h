#pragma once

#include "engine/Device.h"
#include "framework/runtime/Host.h"

// How the facade asks the device. What the caller hands over is copied: it may be torn from its wait.
namespace plugin {

/// `question` gets the device on the UI thread.
template <class Question>
auto Ask(Question question) {
  if (Host::Get().CheckUiThread()) return question(engine::Device::Get());
  return Host::Get().AskOnUiThread([question] { return question(engine::Device::Get()); });
}

template <class Action>
void Tell(Action action) {
  Host::Get().RunOnUiThread([action] { action(engine::Device::Get()); }, true);
}

}  // namespace plugin
