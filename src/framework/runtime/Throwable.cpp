/*
 * Copies what a report needs out of an exception into strings.
 */
#include "framework/runtime/Throwable.h"

#include "base/Exceptions.h"

Throwable::Throwable(const std::exception& failure, std::source_location caught)
    : typeName_(ExceptionName(failure)), text_(ExceptionText(failure)), caught_(caught) {}

Throwable::Throwable(const std::exception_ptr& failure, std::source_location caught) : caught_(caught) {
  if (!failure) return;
  try {
    // An exception_ptr can only be looked into by throwing it again. What isn't a std::exception
    // leaves the type name empty.
    std::rethrow_exception(failure);
  } catch (const std::exception& e) {
    *this = Throwable(e, caught);
  } catch (...) {
    text_ = CurrentExceptionText();
  }
}

std::string Throwable::TextWithPlace() const {
  const std::string path = caught_.file_name();
  // Without a '/' rfind gives npos, and npos + 1 is 0: the whole name stays.
  return path.substr(path.rfind('/') + 1) + ":" + std::to_string(caught_.line()) + ": " + text_;
}
