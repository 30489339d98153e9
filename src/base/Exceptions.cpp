#include "base/Exceptions.h"

#include <cxxabi.h>

#include <cstdlib>
#include <memory>
#include <typeinfo>

namespace {

std::string ReadableTypeName(const std::type_info& type) {
  int status = 0;
  std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(type.name(), nullptr, nullptr, &status), std::free);
  return status == 0 ? name.get() : type.name();
}

}  // namespace

std::string Exception::ToString() const {
  std::string text(TypeName());
  if (!message_.empty()) text += ": " + message_;
  if (cause_) text += "\n  caused by " + ExceptionText(cause_);
  return text;
}

std::string ExceptionText(const std::exception_ptr& failure) {
  if (!failure) return {};
  try {
    std::rethrow_exception(failure);
  } catch (const Exception& e) {
    return e.ToString();
  } catch (const std::exception& e) {
    return ReadableTypeName(typeid(e)) + ": " + e.what();
  } catch (...) {
    return "unknown failure";
  }
}

std::string CurrentExceptionText() { return ExceptionText(std::current_exception()); }
