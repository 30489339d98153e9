/*
 * Carries a package to support or fetches one, piece by piece, on a worker thread. The two Start
 * methods for sending and receiving reset the fields of the transfer, change the state and start
 * the worker; Run then leaves the outcome in succeed_, errorCode_ and errorText_. Those fields
 * have no lock, so running_ must be false before others touch them. After a failure the rest of
 * the task stays, and another StartWorker goes on from there.
 */
#include <algorithm>
#include <charconv>

#include "base/Finally.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/JThread.h"
#include "framework/runtime/Log.h"
#include "framework/runtime/text/StringUtil.h"
#include "framework/runtime/text/URLEncoder.h"
#include "framework/service/Http.h"
#include "framework/service/client/Wire.h"
#include "game/screens/AppData.h"
#include "game/store/support/SpForm.h"

// The requests to our support. A refusal is "NG", its code and its text, each in a line.

namespace {

// 67,108,864 bytes, or at most 14 pieces. It also keeps the rounding up in Download within an int.
constexpr int LARGEST_DOWNLOAD = 64 << 20;

DECLARE_EXCEPTION(SupportRefusal, IOException);

std::string SupportUrl(const std::string& fields) {
  return Config::URL_SP + "&ver=" + std::to_string(AppData::APPLI_VERSION) + fields;
}

// An empty code asks for "save.bin".
std::string FileOfCode(const std::string& code) { return (code.empty() ? "save" : URLEncoder::Encode(code)) + ".bin"; }

// The whole text must be a number that fits an int: " 512 " gives 512, "512k" gives none. A minus
// sign is accepted, so callers check the range.
std::optional<int> ReadDecimal(std::string_view text) {
  text = StringUtil::Trim(text);
  int value = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  return error == std::errc() && end == text.data() + text.size() ? std::optional(value) : std::nullopt;
}

}  // namespace

void SpForm::StartSending() {
  MakeSendDataTask();
  sentCode_.clear();
  taskMax_ = static_cast<int>(task_.size());
  taskDone_ = 0;
  ChangeState(STATE_SEND);
  StartWorker();
}

void SpForm::StartReceiving(const std::string& code) {
  recvDataId_ = code;
  // Download takes a size that is set as a sign of a retry and would go on with the previous data.
  recvSize_.reset();
  recv_.clear();
  received_.reset();
  taskMax_ = taskDone_ = 0;
  ChangeState(STATE_RECV);
  StartWorker();
}

void SpForm::StartWorker() {
  // Set before the thread starts, or an update in between could take the transfer for finished.
  running_ = true;
  // `self` keeps the form alive until the worker is done, even if the screen is closed earlier.
  JThread([this, self = shared_from_this()] { Run(); }).Start();
}

void SpForm::Run() {
  constexpr int startMillis = 100;
  // Runs last on every way out, so the outcome is complete once running_ turns false.
  const Finally end([this] { running_ = false; });
  succeed_ = false;
  errorCode_ = ERROR_OTHER;
  errorText_.clear();
  JThread::Sleep(startMillis);
  try {
    state_ == STATE_SEND ? Send() : Receive();
    // Also reached when Download returned false; received_ is then empty.
    succeed_ = true;
  } catch (const ThreadAbortException&) {
    throw;
  } catch (const SupportRefusal& refusal) {
    // ThrowIfRefused has already set code and text, which the handler below would replace with
    // those of the network.
    Log::Info("support", refusal);
  } catch (const std::exception& failure) {
    Log::Info("support", failure);
    errorCode_ = Http::GetErrorCode();
    errorText_ = Http::GetErrorUrl();
  }
}

void SpForm::Send() {
  // A piece leaves the queue only after its request came back, so one that failed is sent again by
  // a retry.
  for (; !task_.empty(); task_.pop_front(), ++taskDone_) {
    const auto& [data, file, index] = task_.front();
    const std::string fields = "&file=" + file + "&index=" + std::to_string(index) + "&date=(" + date_ + ")";
    const std::string code = JString::New(Http::Connect(SupportUrl(fields), data, true));
    if (service::IsDecimal(code)) sentCode_ = code;
  }
}

// The server's copy stays: the player may want it again.
void SpForm::Receive() {
  if (Download()) received_ = SupportPackage::Parse(recv_);
}

/// False when the answers are not those of our support, as behind the login page of a public network.
bool SpForm::Download() {
  constexpr int pieceSize = SupportPackage::PIECE_SIZE;
  const auto fetch = [this](const std::string& fields) {
    return Http::Connect(SupportUrl("&load=" + FileOfCode(recvDataId_) + fields), std::nullopt, false);
  };
  if (!recvSize_) {
    const Bytes bytes = fetch("&size=1");
    const std::string answer(bytes.begin(), bytes.end());
    ThrowIfRefused(answer);
    const std::optional<int> size = ReadDecimal(answer);
    if (!size || *size < 0 || *size > LARGEST_DOWNLOAD) return false;
    recvSize_ = size;
    // Rounded up: 12,000,000 bytes make 3 pieces, the last of 1,760,000.
    taskMax_ = (*size + pieceSize - 1) / pieceSize;
  }
  // The length received so far is the next position, so a retry starts at the first missing byte.
  for (; recv_.Length() < *recvSize_; ++taskDone_) {
    const int length = std::min(*recvSize_ - recv_.Length(), pieceSize);
    const Bytes part = fetch("&pos=" + std::to_string(recv_.Length()) + "&len=" + std::to_string(length));
    // Only its length tells a part from a refusal: a save may have "NG" anywhere.
    if (part.Length() != length) {
      ThrowIfRefused({part.begin(), part.end()});
      return false;
    }
    recv_.insert(recv_.end(), part.begin(), part.end());
  }
  return true;
}

void SpForm::ThrowIfRefused(const std::string& answer) {
  // "NG\n-5\nFull" gives the code -5 and the text "Full". Lines that are missing leave the values
  // that Run has set.
  if (!answer.starts_with("NG")) return;
  const Array<std::string> lines = StringUtil::Split(answer, "\n");
  if (lines.Length() > 1) errorCode_ = ReadDecimal(lines[1]).value_or(ERROR_OTHER);
  if (lines.Length() > 2) errorText_ = lines[2];
  throw SupportRefusal(std::to_string(errorCode_) + " " + errorText_);
}
