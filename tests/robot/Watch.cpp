/*
 * Collects what a test wants to know about a run: the texts drawn, those left in Japanese, those
 * that don't fit, and logged failures. The text listener calls OnText for each drawn text, and
 * BeginFrame must come before the frame so that its texts start from an empty list. Failures
 * arrive through the log, and a mutex guards them as they may come from other threads.
 */
#include "robot/Watch.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "base/Text.h"
#include "framework/language/Language.h"
#include "framework/runtime/Host.h"
#include "framework/runtime/Log.h"
#include "framework/service/Http.h"

namespace {

bool HasJapanese(std::string_view text) {
  for (std::size_t position = 0; position < text.size();) {
    const char32_t c = NextCharacter(text, position);
    // The first range covers hiragana and katakana but ends before the middle dot and the long
    // vowel mark, so these alone don't count as Japanese. The second holds the half-width forms.
    const bool kana = (c >= U'ぁ' && c <= U'ヺ') || (c >= U'ｦ' && c <= U'ﾝ');
    if (kana || (c >= U'一' && c <= U'鿿')) return true;
  }
  return false;
}

/// Two design pixels of an outline's play.
float Slack() { return 2 * Host::Get().ScaleRatio() / 100; }

bool Leaves(const RectF& rect, const RectF& bounds) {
  return rect.X < bounds.X - Slack() || rect.X + rect.Width > bounds.X + bounds.Width + Slack() ||
         rect.Y < bounds.Y - Slack() || rect.Y + rect.Height > bounds.Y + bounds.Height + Slack();
}

const char* OverflowOf(const TextWatcher::Text& text) {
  // Less than two thirds of the wanted size: of 30 wanted, 20 still passes and 19 is reported. The
  // first reason that applies is the one given.
  if (text.size * 3 < text.wantedSize * 2) return "shrunk";
  if (text.box && Leaves(text.rect, *text.box)) return "beyond its box";
  return Leaves(text.rect, text.clip) ? "cut" : nullptr;
}

}  // namespace

Watch::Watch(bool english) : english_(english) {
  current_ = this;
  TextWatcher::listener_ = [this](const TextWatcher::Text& text) { OnText(text); };
  Log::SetFailureWatcher(OnFailure);
}

Watch::~Watch() {
  // The watcher is taken off before current_ is cleared, since OnFailure uses that pointer without
  // a test. The constructor goes the other way round.
  Log::SetFailureWatcher(nullptr);
  TextWatcher::listener_ = nullptr;
  current_ = nullptr;
}

void Watch::BeginFrame(std::string screen) {
  screen_ = std::move(screen);
  texts_.clear();
  lastOverflowing_ = std::exchange(overflowing_, {});
}

void Watch::OnText(const TextWatcher::Text& text) {
  const auto isCopy = [&](const ShownText& other) {
    return other.text == text.text && std::abs(other.rect.X - text.rect.X) <= Slack() &&
           std::abs(other.rect.Y - text.rect.Y) <= Slack();
  };
  if (text.text.empty() || std::ranges::any_of(texts_, isCopy)) return;
  const std::string words(text.text);
  // The language's own name for itself is allowed, as a list of languages shows it in any
  // language.
  if (english_ && !Language::Japanese() && HasJapanese(words) && words != "日本語")
    untranslated_.insert(screen_ + ": " + words);

  const PointF middle = text.rect.Center();  // which a tap would hit
  // Untranslated words have been noted by now even if they are out of sight; from here on just
  // visible texts count.
  if (!text.clip.Contains(middle.X, middle.Y)) return;
  texts_.push_back({words, text.rect});
  if (const char* overflow = OverflowOf(text)) NoteOverflow(screen_ + ": " + words + " (" + overflow + ")");
}

void Watch::NoteOverflow(const std::string& line) {
  constexpr int LASTING_FRAMES = 6;  // longer than windows take to open and tabs to slide
  // The count grows from the last frame's, so a line drawn twice in one frame counts once, and one
  // frame without it starts again at 1. The sixth frame in a row reports it.
  if ((overflowing_[line] = lastOverflowing_[line] + 1) >= LASTING_FRAMES) overflows_.insert(line);
}

void Watch::OnFailure(const Throwable& failure) {
  std::string text = failure.TextWithPlace();
  if (text.ends_with("http error")) text += ": " + Http::GetErrorText();  // what the service has refused
  const std::lock_guard lock(current_->failuresMutex_);
  const auto matches = [&](const std::string& part) { return text.find(part) != text.npos; };
  // An expected part stays on the list, so it covers any number of later failures.
  if (std::ranges::none_of(current_->expected_, matches)) current_->failures_.push_back(text);
}

void Watch::ExpectFailure(std::string part) {
  const std::lock_guard lock(failuresMutex_);
  expected_.push_back(std::move(part));
}

std::vector<std::string> Watch::TakeFailures() {
  const std::lock_guard lock(failuresMutex_);
  return std::exchange(failures_, {});
}
