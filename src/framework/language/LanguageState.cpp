/*
 * Publishes the language as one immutable snapshot behind an atomic pointer: a change edits a copy
 * and swaps it in, while readers keep the snapshot they loaded.
 */
#include "framework/language/LanguageState.h"

#include <atomic>

#include "framework/resources/JarInflater.h"

namespace {

using SharedState = std::atomic<std::shared_ptr<const LanguageState>>;

SharedState& CurrentState() {
  // Never destroyed: workers may outlive the program's statics.
  static SharedState& state = *new SharedState(std::make_shared<const LanguageState>());
  return state;
}

}  // namespace

std::shared_ptr<const LanguageState> LanguageState::Current() { return CurrentState().load(); }

void LanguageState::Replace(LanguageState state) {
  // Results made with the former tables would be stale, so every replacement starts with an empty
  // cache; chanakyaCache is carried over by Change.
  state.cache = std::make_shared<TranslateCache>();
  JarInflater::convertLanguagePack_ = state.pack ? &Language::ConvertLanguagePack : nullptr;
  CurrentState().store(std::make_shared<const LanguageState>(std::move(state)));
}

void LanguageState::Change(const std::function<void(LanguageState&)>& change) {
  LanguageState state = *Current();
  change(state);
  Replace(std::move(state));
}
