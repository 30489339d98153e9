#pragma once

#include <optional>
#include <string_view>

/// What the company's rules ask of the screens.
namespace surroundings {

bool IsOfficeOnTop();
/// On top and in its normal state: only then may finished work push its screen.
bool IsOfficeRunning();
/// The office was entered from a developer's battle, in which events and helpers have no effect.
bool IsDeveloperBattle();

/// The assistant asks for the next title, until it is cleared. Without a text she begins with small talk.
void Announce(std::optional<std::string_view> text = std::nullopt);
void ClearAnnounce();
void ShowRecoveredStamina();

/// Starts a scripted event and pushes its screens. An id without a row is only logged.
void StartEvent(int id);
/// For one that only explains something: the caller goes on when it fails, which is logged.
void StartHint(int id);

}  // namespace surroundings
