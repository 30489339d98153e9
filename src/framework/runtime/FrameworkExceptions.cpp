/*
 * Carries two texts per failure, one for the log and one for the player, and builds the player's
 * text for refused permissions from the kind of permission.
 */
#include "framework/runtime/FrameworkExceptions.h"

#include "framework/runtime/Host.h"

namespace {

std::string Instruction(NotPermitException::PermissionType type) {
  const bool storage = type == NotPermitException::PermissionType::Storage;
  return storage ? "デバイスに設定済みのメインアカウントに切り替えてゲームを再起動してください。"
                 : "アプリの設定画面から「アプリの権限」をすべてオンにして再起動して下さい。";
}

}  // namespace

// The base is initialised first, so it must copy the text; only then may the member move it.
NuvraException::NuvraException(std::string displayMessage)
    : Exception(displayMessage), displayMessage_(std::move(displayMessage)) {}

NuvraException::NuvraException(std::string message, std::string displayMessage, std::exception_ptr cause)
    : Exception(std::move(message), std::move(cause)), displayMessage_(std::move(displayMessage)) {}

NotPermitException::NotPermitException(PermissionType type, std::string message, std::string displayMessage,
                                       std::exception_ptr cause)
    : NuvraException(std::move(message), std::move(displayMessage), std::move(cause)), type_(type) {}

// The instruction goes through the host's translation, the message is appended as it is. Which
// host is installed at the time of the throw therefore decides the language.
NotPermitException::NotPermitException(PermissionType type, const std::string& message, std::exception_ptr cause)
    : NotPermitException(type, message, Host::Get().Translate(Instruction(type), {}) + "<br>" + message,
                         std::move(cause)) {}

std::string NotPermitException::ToString() const { return Cause() ? ExceptionText(Cause()) : Exception::ToString(); }
