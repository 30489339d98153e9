#pragma once

namespace service {

enum class Trouble { NoNetwork, NoAnswer };

/// Whether the player wants to try again. A dialog that is a screen of its own can't be waited for: it only tells.
bool AskRetry(Trouble trouble);
/// Before the question is asked again.
inline constexpr int RETRY_PAUSE_MILLIS = 500;

}  // namespace service
