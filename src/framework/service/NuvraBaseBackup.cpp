// The backup in the cloud.
#include <algorithm>

#include "framework/app/IApplication.h"
#include "framework/io/codecs/Compressor.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/text/JString.h"
#include "framework/service/NuvraBase.h"
#include "framework/service/client/Attempt.h"

namespace {

constexpr std::string_view ZIP_MARKER = "ZIP";
/// This product's backups are kept under the id of the outside account.
constexpr int PRODUCT_WITH_NET_USER = 85;

bool LooksCompressed(const Bytes& data) {
  return data.size() > ZIP_MARKER.size() && std::equal(ZIP_MARKER.begin(), ZIP_MARKER.end(), data.begin());
}

/// Tells where a player's backup belongs, and takes it itself when it names no place.
std::string BackupMaster() {
  return (NuvraBase::IsDebugMode() ? Config::HOST_SERVICE_TEST : Config::HOST_BACKUP) + "/";
}

}  // namespace

void NuvraBase::SetBackupMethod(BackupDelegate method) {
  SetBackupMethod(std::move(method), BackupSchedule::DrawInterval());
}

void NuvraBase::SetBackupMethod(BackupDelegate method, std::int64_t autoBackupInterval) {
  backup_.SetInterval(autoBackupInterval);
  const std::lock_guard lock(lock_);
  backupMethod_ = std::move(method);
}

NuvraBase::BackupDelegate NuvraBase::GetBackupMethod() const {
  const std::lock_guard lock(lock_);
  return backupMethod_;
}

void NuvraBase::UpdateBackupReserve() {
  if (start_ && GetBackupMethod()) backup_.Update([this] { return BackupUpload(); });
}

bool NuvraBase::BackupUpload() {
  std::optional<Bytes> data;
  if (const BackupDelegate method = GetBackupMethod()) service::Attempt("backup method", [&] { data = method(); });
  if (!data) return false;
  ConnectSaveSet(*data);
  BackupSchedule::NoteUpload();
  Save();
  return true;
}

std::string NuvraBase::ConnectSaveServer() {
  const std::string fields = MakeQuery("pid", Config::PID) + MakeQuery("userid", GetUserId());
  return JString::New(Connect(BackupMaster() + "cgi/server.php" + fields));
}

void NuvraBase::ConnectSaveSet(const Bytes& data) {
  const std::string host = ConnectSaveServer();
  const std::string fields = MakeQuery("mode", "set") + MakeQuery("pkg", IApplication::GetPackageName()) +
                             MakeQuery("userid", Config::PID == PRODUCT_WITH_NET_USER ? GetNetUserId() : GetUserId());
  const std::string base = host.empty() ? BackupMaster() : "https://" + host + "/";
  Connect(base + "cgi/savedata.php" + fields, Compress(data, true));
}

Bytes NuvraBase::Compress(const Bytes& data, bool verify) {
  Bytes packed = data;
  service::Attempt("compress", [&] {
    Bytes compressed = Compressor::Compress(data);
    // Plain data that begin with the marker would be misread.
    if (compressed.size() >= data.size() && !LooksCompressed(data)) return;
    if (verify && Compressor::Expand(compressed) != data) return;
    compressed.insert(compressed.begin(), ZIP_MARKER.begin(), ZIP_MARKER.end());
    packed = std::move(compressed);
  });
  return packed;
}

Bytes NuvraBase::Expand(const Bytes& data) {
  if (!LooksCompressed(data)) return data;
  std::optional<Bytes> expanded = Compressor::Expand(std::span(data).subspan(ZIP_MARKER.size()));
  if (!expanded) throw IllegalFileException("the compressed data are damaged");
  return *std::move(expanded);
}
