#include "framework/platform/AsyncThread.h"

#include "framework/platform/PluginCall.h"
#include "framework/runtime/JThread.h"

std::optional<std::string> AsyncThread::CallStatic(const Start& start) {
  const Ref<engine::DeviceWork> work = plugin::Ask(start);
  if (!work) return std::nullopt;
  while (plugin::Ask([work](engine::Device&) { return work->IsRunning(); })) JThread::Sleep(1);
  return plugin::Ask([work](engine::Device&) { return work->GetResult(); });
}
