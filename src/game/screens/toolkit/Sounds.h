#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <vector>

/// Music, jingles and sound effects, by their RESSOUND_* ids.
class Sounds {
 public:
  /// The music. All other sounds of the set are effects.
  static constexpr std::array BGM{0, 1, 2, 3, 4, 5, 6, 7, 8};

  /// Stops the other music; -1 stops all. Music that plays already goes on.
  static void PlayBgm(int bgm);
  static void StopBgm(int bgm);

  /// Only a request: the last one of an update pass is played at its end, by PlaySeFinal.
  void PlaySe(int se);
  /// The effect of whatever is gained or found.
  void PlayChime();
  /// An effect that mutes the music while it plays.
  void PlayJingle(int jingle);
  void PlaySeFinal();
  static void StopSe(int se);
  static void StopAllSe();

 private:
  std::vector<int> requests_;               // of this pass
  std::map<int, std::int64_t> lastStarts_;  // of each effect, in ms of a steady clock
};
