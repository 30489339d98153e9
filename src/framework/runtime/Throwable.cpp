#include "framework/runtime/Throwable.h"

#include "base/Exceptions.h"

Throwable::Throwable(const std::exception& failure)
    : typeName_(ExceptionName(failure)), text_(ExceptionText(failure)) {}

Throwable::Throwable(const std::exception_ptr& failure) {
  if (!failure) return;
  try {
    std::rethrow_exception(failure);
  } catch (const std::exception& e) {
    *this = Throwable(e);
  } catch (...) {
    text_ = CurrentExceptionText();
  }
}
