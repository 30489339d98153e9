#include "localservice/scripts/Accounts.h"

#include "framework/runtime/Config.h"
#include "framework/runtime/text/StringUtil.h"

namespace localservice {
namespace {

constexpr int PACKAGE_ID = 1;
/// Nine digits: far from the ids of made-up players and of the game's own companies.
constexpr int LEAST_USER_ID = 100'000'000, MOST_USER_ID = 999'999'999;

Account& OpenNewAccount(Call& call) {
  Dice dice{call.now};
  for (;;) {
    const int id = dice.Between(LEAST_USER_ID, MOST_USER_ID);
    if (!call.state.accounts.contains(id)) return call.state.Open(id);
  }
}

}  // namespace

std::string Accounts::Login(Call& call) {
  Account& account = call.request.Has("userid") ? call.Caller() : OpenNewAccount(call);
  account.country = call.request.Text("c");
  return StringUtil::Join("\n", Version(call), call.now, account.id, account.id, PACKAGE_ID);
}

std::string Accounts::Millis(Call& call) { return std::to_string(call.now); }
std::string Accounts::Seconds(Call& call) { return std::to_string(call.now / SECOND) + "\n"; }

// The service is part of the program, so it knows no newer one.
std::string Accounts::Version(Call&) { return std::to_string(Config::APPLI_VERSION); }

}  // namespace localservice
