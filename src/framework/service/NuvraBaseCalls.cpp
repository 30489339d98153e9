// The calls that only put their arguments into a request and read a simple answer.
#include "framework/app/IApplication.h"
#include "framework/app/services/Links.h"
#include "framework/io/streams/StreamUtil.h"
#include "framework/platform/NotifyManager.h"
#include "framework/runtime/JSystem.h"
#include "framework/runtime/text/JLocale.h"
#include "framework/runtime/text/NumberText.h"
#include "framework/runtime/text/StringEx.h"
#include "framework/runtime/text/StringUtil.h"
#include "framework/runtime/time/ClockTime.h"
#include "framework/service/NuvraBase.h"
#include "framework/service/client/Attempt.h"
#include "framework/service/client/Wire.h"

namespace {

constexpr const char *LANGPACK_CGI = "com/cgi/langpack.php", *LINEUP_CGI = "com/cgi/lineup.php";
constexpr const char* OFFLINE_VERSION = "100";

std::optional<Bytes> ConnectUnlessOffline(const std::string& cgi, const std::optional<Bytes>& send = {}) {
  return NuvraBase::OfflineMode ? std::nullopt : std::optional(NuvraBase::Connect(cgi, send));
}

std::string MigrationCgi(const char* mode, const std::string& code) {
  return NuvraBase::MIGRATION_CGI + NuvraBase::MakeQuery("mode", mode) + NuvraBase::MakeQuery("pw", code);
}

int AskMigrationState(const char* mode, const std::string& code) {
  const std::optional<Bytes> answer = ConnectUnlessOffline(MigrationCgi(mode, code));
  return answer ? JInteger::ParseInt(JString::New(*answer)) : NuvraBase::MIGRATION_NONE;
}

std::string LangPackFields(const char* mode, const std::string& file, int version, int hash) {
  return NuvraBase::MakeQuery("mode", mode) + NuvraBase::MakeQuery("file", file) +
         NuvraBase::MakeQuery("ver", version) + NuvraBase::MakeQuery("hash", hash);
}

std::string WithoutSpaces(const std::string& name) {
  return StringUtil::Replace(StringUtil::Replace(name, " ", ""), "\u3000", "");
}

}  // namespace

// Gifts and scores

Array<std::string> NuvraBase::ConnectGift(const std::string& code) {
  const Bytes answer = ConnectUnlessOffline("gift.php" + MakeQuery("pw", code)).value_or(Bytes());
  return StringUtil::Split(JString::New(answer), "\n", true);
}

std::optional<Bytes> NuvraBase::ConnectRegistScore(const std::string& m, const std::string& s, const std::string& r,
                                                   const std::string& all) {
  return ConnectUnlessOffline("regist_score.php" + MakeQuery("m", m) + MakeQuery("s", s) + MakeQuery("r", r) +
                              MakeQuery("all", all));
}

std::optional<Bytes> NuvraBase::ConnectGetScore(const std::string& m) {
  return ConnectUnlessOffline("get_score.php" + MakeQuery("m", m));
}

std::optional<Bytes> NuvraBase::ConnectRanking(const std::string& m, const std::string& r, const std::string& p) {
  return ConnectUnlessOffline("ranking.php" + MakeQuery("m", m) + MakeQuery("r", r) + MakeQuery("p", p));
}

// Time and version

void NuvraBase::ConnectTime() { ClockTime::SetTime(service::ParseTime(CgiTime()), CLOCK_PRECISION); }

std::string NuvraBase::CgiTime() {
  if (OfflineMode) return std::to_string(JSystem::CurrentTimeMillis());
  return JString::New(HttpConnect(MakeUrl("time.php"), std::nullopt, true));
}

void NuvraBase::ConnectVersion() { latestVersion_ = JInteger::ParseInt(CgiVersion()); }

std::string NuvraBase::CgiVersion() {
  return OfflineMode ? OFFLINE_VERSION : JString::New(HttpConnect(MakeUrl("version.php"), std::nullopt, true));
}

// Push messages and the account

void NuvraBase::ConnectNotificationRegist(const std::string& gcmId) {
  if (OfflineMode) return;
  const std::string fields =
      MakeQuery("friendid", GetFriendId()) + MakeQuery("mode", "regist") + MakeQuery("gcmid", gcmId);
  HttpConnect(MakeUrl("notification.php" + fields), std::nullopt, true);
}

void NuvraBase::ConnectNotificationSend(const std::string& friendId, const std::string& text, const std::string& key) {
  if (OfflineMode) return;
  if (const NotifyManager* const notifications = NotifyManager::GetInstance();
      notifications && !notifications->IsPushEnable()) {
    return Log::Println("プッシュ通知が無効になっています。NuvraBase.SetPushNotification で有効にしてください。");
  }
  const std::string fields = MakeQuery("friendid", GetFriendId()) + MakeQuery("mode", "send") +
                             MakeQuery("to_friendid", friendId) + MakeQuery("key", key);
  Connect("notification.php" + fields, StringEx::GetBytes(text));
}

bool NuvraBase::ConnectUser(const std::string& operationMode, const std::string& other) {
  if (OfflineMode) return true;
  if (!CheckUserId()) return false;
  return service::Attempt("user operation", [&] {
    ByteArrayOutputStream body;
    StreamUtil::WriteInt(body, GetUserIdInt());
    if (!other.empty()) service::WriteText(body, other);
    const std::string fields = MakeQuery("pkg", IApplication::GetPackageName()) +
                               MakeQuery("c", JLocale::GetDefault().GetCountry()) + MakeQuery("mode", operationMode);
    Connect("user_operation.php" + fields, body.Data());
  });
}

// Language packs

bool NuvraBase::ConnectLangPackCheck(const std::string& file, int version, int hash) {
  const Bytes answer = Connect(GetCommonServer() + LANGPACK_CGI + LangPackFields("check", file, version, hash));
  return JInteger::ParseInt(JString::New(answer)) == 1;
}

void NuvraBase::ConnectLangPackSet(const std::string& file, int version, int hash, const std::string& text) {
  Connect(GetCommonServer() + LANGPACK_CGI + LangPackFields("set", file, version, hash), StringEx::GetBytes(text));
}

void NuvraBase::ConnectLangPackWeb(const std::string& file, const std::optional<std::string>& copyFile) {
  const std::string query = "?file=" + WithoutSpaces(file) + (copyFile ? "&file2=" + WithoutSpaces(*copyFile) : "");
  Links::Open(GetCommonServer() + LANGPACK_CGI + query);
}

std::vector<Bytes> NuvraBase::ConnectLangPackLib() { return ConnectLangPackLib("", JLocale::GetDefault().ToString()); }

std::vector<Bytes> NuvraBase::ConnectLangPackLib(const std::string& fromLanguage, const std::string& toLanguage) {
  const std::string fields = MakeQuery("mode", "lib") + MakeQuery("from", fromLanguage) + MakeQuery("lang", toLanguage);
  return Connect(GetCommonServer() + LANGPACK_CGI + fields, true);
}

// Lineup: it needs no login

std::vector<Bytes> NuvraBase::ConnectLineupList(const std::string& time) {
  if (!IsUpdateLineup) return {};
  const std::string fields = MakeQuery("mode", "list") + MakeQuery("time", time);
  return Connect(GetCommonServer() + LINEUP_CGI + fields, std::nullopt, true, false);
}

std::vector<Bytes> NuvraBase::ConnectLineupImage(const std::string& file) {
  const std::string fields = MakeQuery("mode", "img") + MakeQuery("files", file);
  return Connect(GetCommonServer() + LINEUP_CGI + fields, std::nullopt, true, false);
}

// Moving to another device

std::optional<std::string> NuvraBase::ConnectMigrationStart(const Bytes& data) {
  const std::optional<Bytes> code = ConnectUnlessOffline(MigrationCgi("start", ""), data);
  return code ? std::optional(JString::New(*code)) : std::nullopt;
}

std::optional<Bytes> NuvraBase::ConnectMigrationRead(const std::string& code) {
  const std::optional<Bytes> answer = ConnectUnlessOffline(MigrationCgi("read", code));
  return answer ? std::optional(Expand(*answer)) : std::nullopt;
}

int NuvraBase::ConnectMigrationComplete(const std::string& code) { return AskMigrationState("complete", code); }
int NuvraBase::ConnectMigrationCancel(const std::string& code) { return AskMigrationState("cancel", code); }
int NuvraBase::ConnectMigrationState(const std::string& code) { return AskMigrationState("state", code); }

std::int64_t NuvraBase::ConnectMigrationCheck(const std::string& code, int backUserId) {
  const auto answer = ConnectUnlessOffline(MigrationCgi("check", code) + MakeQuery("back_userid", backUserId));
  std::int64_t number = -1;
  if (answer) service::Attempt("migration check", [&] { number = JLong::ParseLong(JString::New(*answer)); });
  return number >= 1 ? number : -1;
}
