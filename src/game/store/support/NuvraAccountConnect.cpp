/*
 * Sends the two transfer requests to the account server through one helper. The fields travel in
 * the query and the id of the logged-in user in the body. Each failure ends as an empty answer,
 * which the two methods turn into false or none.
 */
#include "game/store/support/NuvraAccountConnect.h"

#include "framework/runtime/Config.h"
#include "framework/runtime/text/JString.h"
#include "framework/runtime/text/StringEx.h"
#include "framework/runtime/text/StringUtil.h"
#include "framework/service/NuvraBase.h"
#include "framework/service/client/Attempt.h"
#include "game/online/pages/LoginForm.h"

namespace {

/// Empty without an account and after a failure.
std::string AskAccountServer(const std::string& fields) {
  std::string answer;
  service::Attempt("account transfer", [&] {
    // Leaves only the lambda, so `answer` stays empty and no request is made.
    if (!LoginForm::IsLogined()) return;
    const std::string script = Config::NUVRA_ACOUNT_SERVER + "external_nuvragame/nuvragame_migration.php";
    answer = JString::New(NuvraBase::Connect(script + fields, StringEx::GetBytes(LoginForm::GetUsrObjId())));
  });
  return answer;
}

}  // namespace

NuvraAccountConnect* NuvraAccountConnect::GetInstance() {
  static NuvraAccountConnect instance;
  return &instance;
}

bool NuvraAccountConnect::SendNuvraAccountMigData(const std::string& password) const {
  // The text isn't examined: whatever the server answers counts as taken, unless it is empty.
  return !AskAccountServer(NuvraBase::MakeQuery("mode", "start") + NuvraBase::MakeQuery("pw", password)).empty();
}

// The server's "-99", for no transfer, is one of the answers that lack the three parts.
std::optional<Array<std::string>> NuvraAccountConnect::GetNuvraAccountMigData() const {
  Array<std::string> parts = StringUtil::Split(AskAccountServer(NuvraBase::MakeQuery("mode", "read")), ",");
  // Checks the number of parts only; the caller gets their contents unverified.
  if (parts.Length() != 3) return std::nullopt;
  return parts;
}
