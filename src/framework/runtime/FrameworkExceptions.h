#pragma once

#include <string>

#include "base/Exceptions.h"

/// A failure that the player is told about in words of its own.
class NuvraException : public Exception {
 public:
  explicit NuvraException(std::string displayMessage);
  NuvraException(std::string message, std::string displayMessage, std::exception_ptr cause = nullptr);

  std::string_view TypeName() const override { return "NuvraException"; }
  const std::string& DisplayMessage() const { return displayMessage_; }

 private:
  std::string displayMessage_;
};

/// The device refused an access. The player is told what to change in its settings.
class NotPermitException : public NuvraException {
 public:
  enum class PermissionType { Storage = 0 };

  NotPermitException(PermissionType type, std::string message, std::string displayMessage, std::exception_ptr cause);
  /// Builds the text for the player from the type.
  NotPermitException(PermissionType type, const std::string& message, std::exception_ptr cause);

  std::string_view TypeName() const override { return "NotPermitException"; }
  PermissionType Type() const { return type_; }
  /// The cause's text when there is one.
  std::string ToString() const override;

 private:
  PermissionType type_;
};

DECLARE_EXCEPTION(SignInException, IOException);

class UIException : public Exception {
 public:
  static constexpr int UNDEFINED = 0, ILLEGAL_STATE = 1, NO_RESOURCES = 2, BUSY_RESOURCE = 3, UNSUPPORTED_FORMAT = 4;

  std::string_view TypeName() const override { return "UIException"; }
  int GetStatus() const { return -1; }
};
