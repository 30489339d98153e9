/*
 * Learns which service requests a period makes and fetches their answers together at the next
 * Start. Start reads the stored record, has FetchAnswers send it and keeps the answers in
 * lastPeriod_; Offer then notes matching requests in thisPeriod_ and hands out a held answer if
 * there is one. End adds the sticky requests and stores the new record. The lists are shared under
 * lock_, while isOn_ is set last in Start and cleared first in End, so that Offer declines
 * requests outside a period.
 */
#include "framework/service/client/RequestBatch.h"

#include <algorithm>
#include <utility>

#include "framework/io/codecs/Base64.h"
#include "framework/io/storage/PlayerPrefs.h"
#include "framework/io/streams/StreamUtil.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/Host.h"
#include "framework/runtime/JSystem.h"
#include "framework/runtime/text/NumberText.h"
#include "framework/runtime/text/StringEx.h"
#include "framework/runtime/text/StringUtil.h"
#include "framework/service/client/Attempt.h"
#include "framework/service/client/ServiceUrl.h"
#include "framework/service/client/Wire.h"

// The record is in Base64: an int32 count and, for each request, its address, readable address and body as blocks.
// The body of the batch request is the same without the readable addresses.

namespace {

/// The requests of a game's start.
constexpr const char* START_PATTERNS[] = {
    R"(login\.php\?userid=[0-9]+)", R"(counter\.php\?values=boot\+1&)",
    R"(appli\.php\?mode=update)",   R"(regist_friend\.php)",
    R"(friend_get\.php)",           R"(arena_log\.php\?mode=list)",
    R"(gamedata\.php\?mode=get)",   "1\tlineup\\.php\\?mode=list",
    R"(friend_random\.php)",
};

std::string AnswerForLog(const Bytes& answer) {
  constexpr int mostCharacters = 100;
  // Keeps an answer to one line of the log; the byte count below is that of the whole answer.
  std::string text = StringUtil::Replace(JString::New(answer), "\n", "\\n");
  if (StringEx::Length(text) > mostCharacters) text = StringEx::SubstringJ(text, 0, mostCharacters) + "...";
  return "[" + StringUtil::FormatString(answer.Length(), 3) + " bytes] " + text;
}

}  // namespace

// 1, a tab and lineup give a sticky lineup; without a tab npos + 1 is 0 and the whole entry is the
// expression. The word boundaries keep login from matching inside relogin.
RequestBatch::Pattern::Pattern(const std::string& entry)
    : expression("\\b" + entry.substr(entry.find('\t') + 1) + "\\b") {
  const std::size_t tab = entry.find('\t');
  isSticky = tab != entry.npos && (JInteger::ParseInt(entry.substr(0, tab)) & 1) != 0;
}

RequestBatch& RequestBatch::Get() {
  static RequestBatch& batch = *new RequestBatch;  // workers may outlive the program's statics
  return batch;
}

void RequestBatch::Start(const Array<std::string>& morePatterns, const Sender& send) {
  isOn_ = false;
  Array<Pattern> patterns;
  for (const char* entry : START_PATTERNS) patterns.emplace_back(entry);
  for (const std::string& entry : morePatterns) patterns.emplace_back(entry);
  Commands recorded;
  // An unreadable record counts as an empty one, as recorded is assigned only when the reading
  // succeeds.
  service::Attempt(PREF_RECORD, [&] { recorded = ReadRecord(); });
  // An exception from here leaves batching off and the stored record as it was, so the next Start
  // tries it again.
  if (!recorded.empty()) FetchAnswers(recorded, send);

  const std::lock_guard lock(lock_);
  patterns_ = std::move(patterns);
  lastPeriod_ = std::move(recorded);
  thisPeriod_.clear();
  isOn_ = true;
}

RequestBatch::Commands RequestBatch::ReadRecord() {
  const std::optional<std::string> text = Host::Get().AskOnUiThread([] {
    return PlayerPrefs::HasKey(PREF_RECORD) ? std::optional(PlayerPrefs::GetString(PREF_RECORD)) : std::nullopt;
  });
  if (!text) return {};
  ByteArrayInputStream stream(Base64::Decode(*text).value_or(Bytes()));
  Commands commands;
  for (int left = service::ReadCount(stream); left > 0; --left) {
    // Braces evaluate from left to right, so the reads follow the order of WriteRecord; the
    // arguments of a plain call would not ensure that.
    commands.push_back({service::ReadText(stream), service::ReadText(stream), service::ReadBlock(stream)});
  }
  return commands;
}

void RequestBatch::WriteRecord(const Commands& commands) {
  ByteArrayOutputStream stream;
  StreamUtil::WriteInt(stream, commands.Length());
  for (const ConnectCommand& command : commands) {
    service::WriteText(stream, command.url_);
    service::WriteText(stream, command.decodeUrl_);
    StreamUtil::Write(stream, command.send_, true);
  }
  const auto store = [text = Base64::Encode(stream.Data())] {
    PlayerPrefs::SetString(PREF_RECORD, text);
    PlayerPrefs::Save();
  };
  Host::Get().RunOnUiThread(store, true);
}

void RequestBatch::FetchAnswers(Commands& commands, const Sender& send) {
  ByteArrayOutputStream body;
  StreamUtil::WriteInt(body, commands.Length());
  for (const ConnectCommand& command : commands) {
    service::WriteText(body, command.url_);
    StreamUtil::Write(body, command.send_, true);
  }
  const std::int64_t start = JSystem::CurrentTimeMillis();
  const Array<Bytes> answers = send(body.Data());
  // Answers belong to requests by position. Fewer are allowed: with 9 requests and 7 answers the
  // last two hold none, and Offer gives null for them.
  if (answers.Length() > commands.Length()) throw IOException("more answers than requests");

  std::string report = "通信バッチの実行結果(" + std::to_string(JSystem::CurrentTimeMillis() - start) + "ms)";
  for (int index = 0; index < answers.Length(); ++index) {
    commands[index].result_ = answers[index];
    if (!Config::PRINT) continue;
    report +=
        "\n#" + std::to_string(index + 1) + " " + commands[index].decodeUrl_ + "\n\t" + AnswerForLog(answers[index]);
  }
  Log::Info(report);
}

std::optional<Bytes> RequestBatch::Offer(const std::string& url, const std::optional<Bytes>& send) {
  if (!isOn_ || url.find(".php") == url.npos) return std::nullopt;
  const std::lock_guard lock(lock_);
  // Done also when an answer is held, or the request would be absent from the next batch.
  Record(url, send);
  for (ConnectCommand& command : lastPeriod_) {
    // The answer is taken out, so a second equal request gets null.
    if (command.result_ && command.Equals(url, send)) return std::exchange(command.result_, std::nullopt);
  }
  return std::nullopt;
}

void RequestBatch::Record(const std::string& url, const std::optional<Bytes>& send) {
  if (std::ranges::any_of(thisPeriod_, [&](const auto& command) { return command.Equals(url, send); })) return;
  const std::string readable = ServiceUrl::Decode(url);
  const bool matches = std::ranges::any_of(patterns_, [&](const auto& pattern) { return pattern.Matches(readable); });
  if (matches) thisPeriod_.push_back({url, readable, send});
  seen_ += (matches ? "\n○\t" : "\n×\t") + readable;
}

void RequestBatch::End() {
  // Of several calls only the one that finds batching on goes further.
  if (!isOn_.exchange(false)) return;
  std::unique_lock lock(lock_);
  KeepStickyRequests();
  const Commands recorded = thisPeriod_;
  const std::string seen = seen_;
  // Storing and logging work on the copies, so no request waits for the lock meanwhile.
  lock.unlock();
  WriteRecord(recorded);
  if (!seen.empty()) Log::Info("バッチ記録\t接続先" + seen);
}

void RequestBatch::KeepStickyRequests() {
  for (const Pattern& pattern : patterns_) {
    const auto matches = [&](const ConnectCommand& command) { return pattern.Matches(command.decodeUrl_); };
    // One matching request of this period displaces all the old ones of its pattern; without any,
    // the old ones are carried over.
    if (!pattern.isSticky || std::ranges::any_of(thisPeriod_, matches)) continue;
    std::ranges::copy_if(lastPeriod_, std::back_inserter(thisPeriod_), matches);
  }
}
