#pragma once

// What the office screen plays for the company, which queues it. The screen moves all fields but the leading ones.

/// A buyer of the title on sale: BuyerPanels. Saved with the game.
struct UserReview {
  struct Figure {
    int sprite, frame = 0;
  };

  int grade, age, gender, word, hardware;
  int copies;  // bought; 0 in old saves, which don't tell
  int y = 0;
  int step = 0, frame = 0, x = -73;
  Figure buyer{12}, companion{1};
  int friends = 0;  // 1 when the companion is one
};

/// A spin of the slot window: ReleaseRoulette. Saved with the game.
struct ReleaseEvent {
  int step = 0, frame = 0, x = 246;
  int y = 40, drift = 22, driftSpeed = 0, angle = 0;  // of a messenger, whom no screen shows
  int age = 0, spin = 0;
  int chosen = 0;  // one of Player::currentReleaseEvents_
};

/// A trophy that was earned: TrophyBanner.
struct TrophyEvent {
  int trophyId;
  int step = 0, frame = 0;
  int glitter = 0;  // its frame, -1 when it has ended
};
