#include "engine/system/Console.h"

#include <cstdio>
#include <mutex>

namespace engine {

namespace {

std::mutex receiverMutex;
std::function<void(std::string_view)> receiver;

void Write(std::FILE* stream, std::string_view text) noexcept {
  try {
    std::unique_lock lock(receiverMutex);
    const auto redirected = receiver;
    lock.unlock();
    if (redirected) {
      redirected(text);
      return;
    }
    // One call, so that lines of several threads don't mix.
    const std::string line = std::string(text) + '\n';
    std::fwrite(line.data(), 1, line.size(), stream);
    std::fflush(stream);
  } catch (...) {
    // There is nowhere to report this.
  }
}

}  // namespace

void Console::Line(std::string_view text) { Write(stdout, text); }

void Console::Error(std::string_view text) { Write(stderr, text); }

void Console::Redirect(std::function<void(std::string_view)> newReceiver) {
  const std::lock_guard lock(receiverMutex);
  receiver = std::move(newReceiver);
}

}  // namespace engine
