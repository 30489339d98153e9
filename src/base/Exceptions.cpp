/*
 * Turns failures of any kind into text and throws the ones that templates ask for. Own exceptions
 * give their name and chain of causes; others give their type's name and what().
 */
#include "base/Exceptions.h"

#include "base/TypeName.h"

std::string Exception::ToString() const {
  std::string text(TypeName());
  if (!message_.empty()) text += ": " + message_;
  // Goes down the chain by recursion, one line for each cause, such as "IOException: a" followed
  // by "caused by FormatException: b".
  if (cause_) text += "\n  caused by " + ExceptionText(cause_);
  return text;
}

std::string ExceptionName(const std::exception& failure) {
  if (const auto* own = dynamic_cast<const Exception*>(&failure)) return std::string(own->TypeName());
  return ReadableTypeName(typeid(failure));
}

std::string ExceptionText(const std::exception& failure) {
  if (const auto* own = dynamic_cast<const Exception*>(&failure)) return own->ToString();
  return ExceptionName(failure) + ": " + failure.what();
}

std::string ExceptionText(const std::exception_ptr& failure) {
  // Rethrowing a null pointer is undefined, so this must come first. Outside a catch block
  // CurrentExceptionText therefore gives an empty text.
  if (!failure) return {};
  try {
    std::rethrow_exception(failure);
  } catch (const std::exception& e) {
    return ExceptionText(e);
  } catch (...) {
    return "unknown failure";
  }
}

std::string CurrentExceptionText() { return ExceptionText(std::current_exception()); }

// The pointer must hold a failure, as null is not checked here. With an empty message the type's
// name stands in.
std::string ExceptionMessage(const std::exception_ptr& failure) {
  try {
    std::rethrow_exception(failure);
  } catch (const std::exception& e) {
    return *e.what() ? e.what() : ExceptionName(e);
  } catch (...) {
    return CurrentExceptionText();
  }
}

void ThrowNegativeLength(int length) { throw ArgumentOutOfRangeException("array length " + std::to_string(length)); }

void ThrowIndexOutOfRange(int index, std::size_t length) {
  throw IndexOutOfRangeException("index " + std::to_string(index) + " of " + std::to_string(length));
}

void ThrowEmptyReference() { throw NullReferenceException("empty reference"); }
