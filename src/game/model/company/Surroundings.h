#pragma once

/// What several of the company's sources ask of the rest of the game.
namespace surroundings {

bool IsOfficeOnTop();
/// On top and in its normal state: only then may finished work push its screen.
bool IsOfficeRunning();

/// Starts a scripted event and pushes its screens. An id without a row is only logged.
void StartEvent(int id);
/// For one that only explains something: the caller goes on when it fails, which is logged.
void StartHint(int id);

}  // namespace surroundings
