/*
 * Saves on its first update and closes on its third, without drawing anything of its own; the chat
 * mode also starts an event when the form opens.
 */
#include "game/data/tables/events/EventIds.h"
#include "game/subforms/Screen.h"
#include "game/subforms/friends/SubForm2.h"

/// The place of the chat and ranking pages. It shows nothing: it saves and closes.
class SubFormWeb final : public SubForm2 {
 public:
  explicit SubFormWeb(WebMode mode) : SubForm2(TYPE_WEB), mode_(mode) {}

 private:
  enum Step : int { STEP_SAVE, STEP_WAIT, STEP_CLOSE };

  void InitMode() override {
    processStep_ = STEP_SAVE;
    if (mode_ == WEB_MODE_CHAT) StartEvent(EventIds::EV_FIRST_CHAT);
  }

  void UpdateMode() override {
    // The old value is tested while the counter moves on: update 1 saves, 2 only waits, 3 closes.
    const int step = processStep_++;
    if (step == STEP_SAVE) apdat_->AutoSave();
    if (step == STEP_CLOSE) Pop();
  }

  const WebMode mode_;
  int processStep_ = STEP_SAVE;
};

Ref<SubForm> SubForm2::CreateChatView(std::optional<std::string> /*groupId*/) { return New<SubFormWeb>(WEB_MODE_CHAT); }
Ref<SubForm> SubForm2::CreateRanking() { return New<SubFormWeb>(WEB_MODE_RANKING); }
