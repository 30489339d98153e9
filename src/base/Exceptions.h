#pragma once

#include <cstddef>
#include <exception>
#include <string>
#include <string_view>

/// The root of every failure. Callers tell kinds apart by type, reports by TypeName().
class Exception : public std::exception {
 public:
  explicit Exception(std::string message = {}, std::exception_ptr cause = nullptr)
      : message_(std::move(message)), cause_(std::move(cause)) {}

  const char* what() const noexcept override { return message_.c_str(); }
  const std::string& Message() const { return message_; }
  const std::exception_ptr& Cause() const { return cause_; }

  virtual std::string_view TypeName() const { return "Exception"; }
  /// Type name, message and the causes below it: what logs and error reports show.
  virtual std::string ToString() const;

 private:
  std::string message_;
  std::exception_ptr cause_;
};

/// The same texts for anything that was caught, also for failures of the standard library.
std::string ExceptionName(const std::exception& failure);
std::string ExceptionText(const std::exception& failure);
std::string ExceptionText(const std::exception_ptr& failure);
/// The text of the failure that is being handled: for use inside a catch block.
std::string CurrentExceptionText();
/// Its words alone: for the player.
std::string ExceptionMessage(const std::exception_ptr& failure);

/// Declares one more kind of failure that differs from its base by type only.
#define DECLARE_EXCEPTION(Name, Base)                            \
  class Name : public Base {                                     \
   public:                                                       \
    using Base::Base;                                            \
    std::string_view TypeName() const override { return #Name; } \
  }

DECLARE_EXCEPTION(ArgumentException, Exception);
DECLARE_EXCEPTION(ArgumentNullException, ArgumentException);
DECLARE_EXCEPTION(ArgumentOutOfRangeException, ArgumentException);
DECLARE_EXCEPTION(IndexOutOfRangeException, Exception);
DECLARE_EXCEPTION(NullReferenceException, Exception);
DECLARE_EXCEPTION(InvalidCastException, Exception);
DECLARE_EXCEPTION(InvalidOperationException, Exception);
DECLARE_EXCEPTION(NotSupportedException, Exception);
DECLARE_EXCEPTION(FormatException, Exception);
DECLARE_EXCEPTION(OutOfMemoryException, Exception);

DECLARE_EXCEPTION(IOException, Exception);
DECLARE_EXCEPTION(FileNotFoundException, IOException);
DECLARE_EXCEPTION(UnauthorizedAccessException, IOException);
/// The disk has no room for what was to be written.
DECLARE_EXCEPTION(DiskFullException, IOException);
/// Data ended before what was asked for.
DECLARE_EXCEPTION(EOFException, IOException);
/// Data is there but cannot be what it claims to be.
DECLARE_EXCEPTION(IllegalFileException, IOException);

/// The program is ending: raised in workers by their next sleep.
DECLARE_EXCEPTION(ThreadAbortException, Exception);
DECLARE_EXCEPTION(ThreadInterruptedException, Exception);

// The checks that templates make everywhere. The texts are built here, and not once more in each place.
[[noreturn]] void ThrowNegativeLength(int length);
[[noreturn]] void ThrowIndexOutOfRange(int index, std::size_t length);
[[noreturn]] void ThrowEmptyReference();
