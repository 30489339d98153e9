#pragma once

#include <exception>
#include <string>

/// A failure as a report names it, made from what was caught or from std::current_exception(). Empty: there was none.
class Throwable {
 public:
  Throwable() = default;
  Throwable(const std::exception& failure);
  Throwable(const std::exception_ptr& failure);

  explicit operator bool() const { return !text_.empty(); }
  const std::string& TypeName() const { return typeName_; }
  /// Type name, message and causes.
  const std::string& Text() const { return text_; }

 private:
  std::string typeName_, text_;
};
