#pragma once

#include <exception>
#include <source_location>
#include <string>

/// A failure as a report names it, made from what was caught or from std::current_exception(). Empty: there was none.
class Throwable {
 public:
  Throwable() = default;
  Throwable(const std::exception& failure, std::source_location caught = std::source_location::current());
  Throwable(const std::exception_ptr& failure, std::source_location caught = std::source_location::current());

  explicit operator bool() const { return !text_.empty(); }
  const std::string& TypeName() const { return typeName_; }
  /// Type name, message and causes.
  const std::string& Text() const { return text_; }
  /// The text behind the place where it was caught: "Meeting.cpp:45: IOException: gone".
  std::string TextWithPlace() const;

 private:
  std::string typeName_, text_;
  std::source_location caught_;
};
