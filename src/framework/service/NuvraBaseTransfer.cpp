// Saves that go to our support and come from there, in pieces.
#include <algorithm>

#include "framework/app/IApplication.h"
#include "framework/platform/NuvraPlugin.h"
#include "framework/resources/Progress.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/FrameworkExceptions.h"
#include "framework/runtime/text/JLocale.h"
#include "framework/runtime/text/NumberText.h"
#include "framework/runtime/text/StringEx.h"
#include "framework/runtime/text/StringUtil.h"
#include "framework/runtime/text/URLEncoder.h"
#include "framework/runtime/time/JCalendar.h"
#include "framework/service/ConnectionException.h"
#include "framework/service/Http.h"
#include "framework/service/NuvraBase.h"
#include "framework/service/client/Attempt.h"
#include "framework/service/client/FailureText.h"

namespace {

constexpr int PIECE_SIZE = 1 << 20, MOST_SAVE_SIZE = 64 * PIECE_SIZE;
/// The server's code for "nothing is kept under this name".
constexpr std::string_view NO_SUCH_SAVE = "-200";

void ReportTransfer(Progress* progress, std::int64_t done, std::int64_t all) {
  if (progress) progress->Value = static_cast<int>(done * 100 / all);
}

std::string TransferUrl() { return NuvraBase::URL_SP() + "&ver=" + std::to_string(Config::APPLI_VERSION); }

/// "(2024.01.31_23.59.07)+NAME"
std::string UploadName(std::string name) {
  std::erase_if(name, [](char c) { return std::string_view("\b\r\n\t").find(c) != std::string_view::npos; });
  const std::string trimmed(StringUtil::Trim(name));
  return JCalendar().GetString("([YYYY].[MM].[DD]_[HH].[mm].[ss])") +
         (trimmed.empty() ? "" : URLEncoder::Encode(" " + trimmed));
}

std::string DescribeDevice() {
  const bool isAndroid = Config::APPLI_TYPE == Config::APPLITYPE_ANDROID;
  const std::string label = Config::FENRO_EDITOR ? "Editor" : isAndroid ? NuvraPlugin::GetModel() : "iOS";
  const std::string userId = NuvraBase::GetInstance().GetUserId();
  return "dev=" + Config::GetPlatform() + "[" + label + "]\nver=" + std::to_string(Config::APPLI_VERSION) + "\n" +
         (userId.empty() ? "" : "userid=" + userId + "\n") + "locale=" + JLocale::GetDefault().ToString() + "\n";
}

/// None when the server has no such save.
std::optional<int> AskSaveSize(const std::string& url) {
  const std::string answer = JString::New(Http::Connect(url + "&size=1", std::nullopt, false));
  if (answer.starts_with("NG")) {
    const Array<std::string> lines = StringUtil::Split(answer, "\n");
    if (lines.Length() > 1 && lines[1] == NO_SUCH_SAVE) return std::nullopt;
    throw IOException("the server refuses the save");
  }
  const int size = JInteger::ParseInt(answer);
  if (size < 0 || size > MOST_SAVE_SIZE) throw IOException("save of " + std::to_string(size) + " bytes");
  return size;
}

}  // namespace

std::string NuvraBase::URL_SP() {
  return Config::HOST_TRANSFER + "/" + Config::TRANSFER_FOLDER + (IsDebugMode() ? "/save_debug.php" : "/save.php") +
         "?pid=" + std::to_string(Config::PID);
}

Array<SpTask> NuvraBase::MakeSendDataTask(const Bytes& data, const std::string& infomation,
                                          const std::exception_ptr& error) {
  std::string description = DescribeDevice() + infomation;
  if (!description.ends_with('\n')) description += '\n';
  if (error) description += "error=" + service::DescribeFailedRequest() + service::DescribeFailure(error);

  Array<SpTask> pieces = {{StringEx::GetBytes(description), "info", 0}};
  for (int begin = 0; begin < data.Length(); begin += PIECE_SIZE) {
    const int end = begin + std::min(PIECE_SIZE, data.Length() - begin);
    pieces.push_back({Bytes(data.begin() + begin, data.begin() + end), "save", begin / PIECE_SIZE});
  }
  return pieces;
}

void NuvraBase::SpOut(Progress* progress, const Bytes& data, const std::string& name, const std::string& infomation,
                      const std::exception_ptr& error) {
  ReportTransfer(progress, 0, 1);
  const std::string package = IApplication::GetPackageName(), uploadName = UploadName(name);
  const std::string url = TransferUrl() + (error ? "&err=1" : "") + "&pkg=" + package;
  const Array<SpTask> pieces = MakeSendDataTask(data, "pkg=" + package + "\n" + infomation, error);
  for (int index = 0; index < pieces.Length(); ++index) {
    const SpTask& piece = pieces[index];
    const std::string fields =
        "&file=" + piece.File + "&index=" + std::to_string(piece.Position) + "&name=" + uploadName;
    Http::Connect(url + fields, piece.Data, true);
    ReportTransfer(progress, index + 1, pieces.Length());
  }
}

Bytes NuvraBase::SpIn(Progress* progress, const std::string& code) {
  ReportTransfer(progress, 0, 1);
  const std::string file = (code.empty() ? "save" : URLEncoder::Encode(code)) + ".bin";
  const std::string url = TransferUrl() + "&load=" + file;
  const std::optional<int> size = AskSaveSize(url);
  if (!size) return {};

  Bytes save;
  save.reserve(*size);
  while (save.Length() < *size) {
    // Only its length tells a piece from a refusal: a save may have "NG" anywhere.
    const int length = std::min(*size - save.Length(), PIECE_SIZE);
    const std::string range = "&pos=" + std::to_string(save.Length()) + "&len=" + std::to_string(length);
    const Bytes piece = Http::Connect(url + range, std::nullopt, false);
    if (piece.Length() != length) throw IOException("piece of " + std::to_string(piece.Length()) + " bytes");
    save.insert(save.end(), piece.begin(), piece.end());
    ReportTransfer(progress, save.Length(), *size);
  }
  if (Config::DEBUG || code.empty()) return save;
  // After a failure the server may have deleted it all the same: these bytes may be the only copy.
  service::Attempt("delete save", [&] { Http::Connect(TransferUrl() + "&delete=" + file, std::nullopt, true); });
  return save;
}
