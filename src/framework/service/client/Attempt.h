#pragma once

#include <exception>

#include "base/Exceptions.h"
#include "framework/runtime/Log.h"

namespace service {

/// For work whose failure must not stop the caller: it is logged, and the result is false. The program's end passes.
template <class Work>
bool Attempt(const std::string& name, Work work) {
  try {
    work();
    return true;
  } catch (const ThreadAbortException&) {
    throw;
  } catch (...) {
    Log::Info(name, std::current_exception());
    return false;
  }
}

}  // namespace service
