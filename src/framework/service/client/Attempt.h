#pragma once

#include <exception>
#include <source_location>
#include <string>

#include "base/Exceptions.h"
#include "framework/runtime/Log.h"

namespace service {

/// For work whose failure must not stop the caller: it is logged, and the result is false. The program's end passes.
template <class Work>
bool Attempt(const std::string& name, Work work, std::source_location place = std::source_location::current()) {
  try {
    work();
    return true;
  } catch (const ThreadAbortException&) {
    throw;
  } catch (...) {
    Log::Info(name, Throwable(std::current_exception(), place));
    return false;
  }
}

}  // namespace service
