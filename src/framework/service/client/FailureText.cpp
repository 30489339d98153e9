/*
 * Makes short texts of the error that Http holds and of stored exceptions, which are rethrown to
 * find their type.
 */
#include "framework/service/client/FailureText.h"

#include "framework/runtime/FrameworkExceptions.h"
#include "framework/service/ConnectionException.h"
#include "framework/service/Http.h"

namespace service {

std::string DescribeFailedRequest() {
  std::string script = Http::GetErrorUrl();
  if (script.empty()) return {};
  // The query goes first, as it may hold slashes and dots itself: api/login.php?file=a/b.c gives
  // login.
  script = script.substr(0, script.find('?'));
  script = script.substr(script.rfind('/') + 1);
  return script.substr(0, script.rfind('.')) + "," + std::to_string(Http::GetErrorCode()) + "\n";
}

std::string DescribeFailure(const std::exception_ptr& error) {
  try {
    std::rethrow_exception(error);
  } catch (const ConnectionException& failure) {
    return failure.ToString() + "," + std::to_string(failure.GetStatus());
  } catch (const UIException& failure) {
    return failure.ToString() + "," + std::to_string(failure.GetStatus());
  } catch (...) {
    return CurrentExceptionText();
  }
}

}  // namespace service
