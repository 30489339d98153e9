#include "localservice/GameService.h"

#include <algorithm>

#include "engine/system/Clock.h"
#include "framework/io/streams/InputStream.h"
#include "framework/service/client/Wire.h"
#include "localservice/Call.h"
#include "localservice/Wire.h"
#include "localservice/scripts/Accounts.h"
#include "localservice/scripts/Friends.h"
#include "localservice/scripts/Migrations.h"
#include "localservice/scripts/News.h"
#include "localservice/scripts/Rankings.h"
#include "localservice/scripts/Store.h"
#include "localservice/table/SharedTable.h"

namespace localservice {
namespace {

constexpr int HTTP_NOT_FOUND = 404;
constexpr const char* BATCH_SCRIPT = "batch.php";

/// For reports that nobody reads here, and for lists that are empty.
std::string AnswerNothing(Call&) { return {}; }
std::string WantNoLanguagePack(Call& call) { return call.request.Text("mode") == "check" ? "0" : ""; }

struct Script {
  std::string_view name;
  std::string (*payload)(Call&);
  bool isRaw = false;  // no "OK" in front
};

constexpr Script SCRIPTS[] = {
    {"login.php", Accounts::Login},
    {"time.php", Accounts::Millis},
    {"get_time.php", Accounts::Seconds, true},
    {"version.php", Accounts::Version},
    {"get_latest_version.php", Accounts::Version},

    {"regist_friend.php", Friends::Register},
    {"friend_get.php", Friends::List},
    {"friend_search.php", Friends::Search},
    {"friend_random.php", Friends::Suggest},
    {"friend_apply.php", Friends::Apply},
    {"friend_approve.php", Friends::Approve},
    {"friend_refuse.php", Friends::Refuse},
    {"gamedata.php", SharedTable::Answer},
    {"regist_score.php", Rankings::RegisterScore},
    {"ranking.php", Rankings::Page},

    {"regist_market_purchase.php", Store::RegisterPurchases},
    {"get_market_purchase.php", Store::ListPurchases},
    {"virtual_currency.php", Store::BookCoins},
    {"gift.php", Store::RedeemCode},
    {"migration.php", Migrations::Answer},
    {"getCommonNews.php", News::List},
    {"getImgData.php", News::Picture, true},

    {"counter.php", AnswerNothing},
    {"user_counter.php", AnswerNothing},
    {"user_operation.php", AnswerNothing},
    {"notification.php", AnswerNothing},
    {"validity_period_out.php", AnswerNothing},
    {"coin.php", AnswerNothing},
    {"appli.php", AnswerNothing},
    {"lineup.php", AnswerNothing},
    {"server.php", AnswerNothing},  // no other host takes the backups
    {"langpack.php", WantNoLanguagePack},
};

}  // namespace
}  // namespace localservice

GameService::GameService(const std::string& folder, localservice::Settings settings)
    : settings_(std::move(settings)), file_(folder), support_(folder) {}

void GameService::Open() {
  const std::lock_guard lock(lock_);
  file_.Get();
}

LocalTransport::Reply GameService::Handle(std::string_view method, const std::string& url, const Bytes& body) {
  using localservice::Request;
  Request request(url, method == "POST" ? std::optional(localservice::AsText(body)) : std::nullopt, true);
  // There are no outside accounts here: their forms take an empty answer for a failure.
  if (request.IsForAccountService()) return {};

  const std::lock_guard lock(lock_);
  try {
    return {.body = localservice::AsBytes(Answer(std::move(request)))};
  } catch (const localservice::NotFound&) {
    return {.status = localservice::HTTP_NOT_FOUND};
  }
}

std::string GameService::Answer(localservice::Request request) {
  try {
    request.Decode();
    return Run(request);
  } catch (const localservice::Refusal& refusal) {
    return refusal.Answer(request.IsJapanese());
  } catch (const FormatException&) {
    return localservice::Refusal::BadValue().Answer(request.IsJapanese());
  } catch (const IOException&) {  // a body that ends early
    return localservice::Refusal::BadValue().Answer(request.IsJapanese());
  }
}

std::string GameService::Run(const localservice::Request& request) {
  using namespace localservice;
  const std::string& name = request.Script();
  if (name == BATCH_SCRIPT) return Accepted(RunBatch(request));
  if (name == "save.php" || name == "save_debug.php") return support_.Transfer(request);
  if (name == "savedata.php") return support_.KeepBackup(request);

  const auto script = std::ranges::find(SCRIPTS, name, &Script::name);
  if (script == std::end(SCRIPTS)) throw NotFound(name);
  Call call{request, settings_, engine::Clock::NowMillis(), file_.Get()};
  const std::string payload = script->payload(call);
  file_.Set(std::move(call.state));
  return script->isRaw ? payload : Accepted(payload);
}

std::string GameService::RunBatch(const localservice::Request& request) {
  using namespace localservice;
  ByteArrayInputStream body(AsBytes(request.Body()));
  Array<Request> requests;
  for (int left = service::ReadCount(body); left > 0; --left) {
    const std::string url = service::ReadText(body);
    requests.emplace_back(url, ReadValue(body), false);
    if (requests.back().Script() == BATCH_SCRIPT) throw Refusal::BadValue();
  }
  std::string parts;
  for (Request& each : requests) {
    try {
      parts += Block(Answer(std::move(each)));
    } catch (const NotFound&) {
      parts += Block("");  // the client asks again, by itself
    }
  }
  return parts;
}
