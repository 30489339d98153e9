/*
 * Sends one blocking HTTP request with libcurl and collects the answer in memory. SendHttp()
 * prepares the library once and gives each request its own Transfer, which sets the options,
 * drives libcurl in short polls and takes headers and body through two callbacks. These share a
 * byte count that ends the request when the answer grows too long. A failure drops what has
 * arrived and yields just an error text.
 */
#include "engine/system/Http.h"

#include <curl/curl.h>

#include <algorithm>
#include <array>
#include <string_view>

#include "engine/system/Percent.h"

namespace engine {

namespace {

constexpr long MAX_REDIRECTS = 10;
constexpr int POLL_MILLIS = 50;  // a cancelled request ends after this time at the latest
constexpr const char* PROTOCOLS = "http,https";

template <class T, auto release>
struct Releaser {
  void operator()(T* object) const { release(object); }
};
template <class T, auto release>
using Handle = std::unique_ptr<T, Releaser<T, release>>;

std::string_view Trimmed(std::string_view text) {
  constexpr std::string_view BLANKS = " \t\r\n";
  // For blanks alone, `begin` is the size and the length wraps around to a huge number, which
  // substr() cuts to nothing.
  const std::size_t begin = std::min(text.find_first_not_of(BLANKS), text.size());
  return text.substr(begin, text.find_last_not_of(BLANKS) + 1 - begin);
}

/// A line break in a value would begin another header.
bool IsHeader(const std::pair<std::string, std::string>& field) {
  // Unsigned, as bytes of UTF-8 would be negative where char is signed and count as controls.
  const auto isControl = [](char c) { return static_cast<unsigned char>(c) < ' ' || c == 0x7F; };
  return !field.first.empty() && field.first.find_first_of(":; ") == std::string::npos &&
         std::ranges::none_of(field.first, isControl) && std::ranges::none_of(field.second, isControl);
}

class Transfer {
 public:
  explicit Transfer(const HttpRequest& request) : request_(request) {}
  // libcurl wants the easy handle out of the multi handle before either is cleaned up.
  ~Transfer() { curl_multi_remove_handle(multi_.get(), easy_.get()); }
  Transfer(const Transfer&) = delete;
  Transfer& operator=(const Transfer&) = delete;

  HttpResponse Run();

 private:
  void SetOptions();
  void SetHeaders();
  CURLcode Perform();
  std::string Failure(CURLcode code) const;
  bool Count(std::size_t bytes);

  static std::size_t TakeBody(const char* data, std::size_t size, std::size_t count, Transfer* transfer);
  static std::size_t TakeHeader(const char* data, std::size_t size, std::size_t count, Transfer* transfer);

  const HttpRequest& request_;
  HttpResponse response_;
  std::size_t received_ = 0;
  // Members are destroyed from the last to the first: the easy handle goes before the multi
  // handle, the header list and this buffer, which it uses.
  std::array<char, CURL_ERROR_SIZE> detail_{};
  Handle<curl_slist, curl_slist_free_all> headers_;
  const Handle<CURLM, curl_multi_cleanup> multi_{curl_multi_init()};
  const Handle<CURL, curl_easy_cleanup> easy_{curl_easy_init()};
};

HttpResponse Transfer::Run() {
  const auto wrong = std::ranges::find_if_not(request_.headers, IsHeader);
  if (wrong != request_.headers.end()) return {.error = "not a header: " + wrong->first};
  SetOptions();
  SetHeaders();
  const CURLcode code = Perform();
  if (code != CURLE_OK) return {.error = Failure(code)};

  long status = 0;
  const char* url = nullptr;
  curl_easy_getinfo(easy_.get(), CURLINFO_RESPONSE_CODE, &status);
  curl_easy_getinfo(easy_.get(), CURLINFO_EFFECTIVE_URL, &url);
  response_.status = static_cast<int>(status);
  response_.finalUrl = url;
  return std::move(response_);
}

// libcurl takes a timeout of 0 as none at all, hence at least 1 ms.
void Transfer::SetOptions() {
  const auto set = [this](CURLoption option, auto value) { curl_easy_setopt(easy_.get(), option, value); };
  set(CURLOPT_URL, request_.url.c_str());
  set(CURLOPT_PROTOCOLS_STR, PROTOCOLS);
  // What was asked for in secret isn't sent on in the clear.
  set(CURLOPT_REDIR_PROTOCOLS_STR, request_.url.starts_with("http://") ? PROTOCOLS : "https");
  set(CURLOPT_FOLLOWLOCATION, 1L);
  set(CURLOPT_MAXREDIRS, MAX_REDIRECTS);
  set(CURLOPT_ACCEPT_ENCODING, "gzip");
  set(CURLOPT_TIMEOUT_MS, std::max(static_cast<long>(request_.timeoutMillis), 1L));
  set(CURLOPT_NOSIGNAL, 1L);
  set(CURLOPT_QUICK_EXIT, 1L);  // don't wait for a name server after the end
  set(CURLOPT_ERRORBUFFER, detail_.data());
  set(CURLOPT_WRITEFUNCTION, TakeBody);
  set(CURLOPT_WRITEDATA, this);
  set(CURLOPT_HEADERFUNCTION, TakeHeader);
  set(CURLOPT_HEADERDATA, this);
  // libcurl keeps just a pointer to the body, which the request owns. A null pointer would make it
  // ask a read callback instead, hence "" for an empty one.
  if (!request_.post) return;
  set(CURLOPT_POST, 1L);
  set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request_.body.size()));
  set(CURLOPT_POSTFIELDS, request_.body.empty() ? "" : reinterpret_cast<const char*>(request_.body.data()));
}

void Transfer::SetHeaders() {
  const auto add = [this](const std::string& line) {
    // Without release(), reset() would free the list that it is given back.
    headers_.reset(curl_slist_append(headers_.release(), line.c_str()));
  };
  add("Expect:");  // many servers never answer it, and a large post would wait
  // In libcurl's notation "X-A: 1" sends a value and "X-A;" an empty one, while "X-A:" would
  // remove the header.
  for (const auto& [name, value] : request_.headers) add(name + (value.empty() ? ";" : ": " + value));
  curl_easy_setopt(easy_.get(), CURLOPT_HTTPHEADER, headers_.get());
}

// Driving the single request through the multi interface lets the loop look at `cancelled` between
// polls.
CURLcode Transfer::Perform() {
  curl_multi_add_handle(multi_.get(), easy_.get());
  int running = 1;
  while (running > 0) {
    if (*request_.cancelled) return CURLE_ABORTED_BY_CALLBACK;
    curl_multi_perform(multi_.get(), &running);
    if (running > 0) curl_multi_poll(multi_.get(), nullptr, 0, POLL_MILLIS, nullptr);
  }
  int left = 0;
  // With one handle, nothing running means that its final message is waiting here.
  return curl_multi_info_read(multi_.get(), &left)->data.result;
}

std::string Transfer::Failure(CURLcode code) const {
  if (code == CURLE_ABORTED_BY_CALLBACK) return "interrupted";
  if (code == CURLE_OPERATION_TIMEDOUT) return "timeout";
  // Comes before libcurl's own text, which would speak of a failed write.
  if (received_ > request_.maxResponseBytes) {
    return "the answer is longer than " + std::to_string(request_.maxResponseBytes) + " bytes";
  }
  return detail_[0] ? detail_.data() : curl_easy_strerror(code);
}

bool Transfer::Count(std::size_t bytes) {
  received_ += bytes;
  return received_ <= request_.maxResponseBytes;
}

std::size_t Transfer::TakeBody(const char* data, std::size_t size, std::size_t count, Transfer* transfer) {
  const std::size_t length = size * count;
  // Taking fewer bytes than offered makes libcurl end the transfer with an error.
  if (!transfer->Count(length)) return 0;
  transfer->response_.body.insert(transfer->response_.body.end(), data, data + length);
  return length;
}

std::size_t Transfer::TakeHeader(const char* data, std::size_t size, std::size_t count, Transfer* transfer) {
  const std::string_view line(data, size * count);
  if (!transfer->Count(line.size())) return 0;
  HttpFields& headers = transfer->response_.headers;
  const std::size_t colon = line.find(':');
  // After one redirect two status lines have come, and the headers after the second remain. The
  // blank line at the end has no colon and is passed over, but its length must be returned too.
  if (line.starts_with("HTTP/")) {
    headers.clear();  // those of a redirect
  } else if (colon != std::string_view::npos) {
    headers.emplace_back(Trimmed(line.substr(0, colon)), Trimmed(line.substr(colon + 1)));
  }
  return line.size();
}

}  // namespace

HttpResponse SendHttp(const HttpRequest& request) {
  // Runs once, also when several threads send their first request together; a failure is
  // remembered for later calls.
  static const CURLcode prepared = curl_global_init(CURL_GLOBAL_DEFAULT);
  if (prepared != CURLE_OK) return {.error = curl_easy_strerror(prepared)};
  return Transfer(request).Run();
}

Bytes EncodeForm(const HttpFields& fields) {
  std::string form;
  for (const auto& [name, value] : fields) {
    // ("a", "1 2") and ("b", "") give "a=1%202&b=".
    form += (form.empty() ? "" : "&") + PercentEncode(name) + "=" + PercentEncode(value);
  }
  return Bytes(std::vector<std::uint8_t>(form.begin(), form.end()));
}

}  // namespace engine
