#pragma once

#include <string>

class TrophyData;

/// Queues those prizes again whose piece of furniture or member the company no longer has; each member only once.
void ReplaceLostPrizes();
/// How far the company has come toward the trophy.
std::string GetTrophyProgressText(const TrophyData& trophy);
