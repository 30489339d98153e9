#pragma once

#include <optional>
#include <string_view>

namespace effects {
struct Record;
}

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

/// A RESSOUND_SND_SE_* id.
void PlaySe(int se);

// On a floor of the office. Places are those of the floor's map.
/// The kinds are in screens/toolkit/EffectKind.h.
void AddEffect(const effects::Record& effect);
void AddJumpItemEffect(int x, int y, int floor);
/// The company gains the points, and their number floats there.
void AddInspirationPoint(int point, int x, int y, int floor);

/// Starts a scripted event that only explains something: the caller goes on when it fails, which is logged.
void StartHint(int id);

}  // namespace surroundings
