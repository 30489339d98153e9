#pragma once

#include <array>
#include <cstdint>
#include <optional>

/// Music, jingles and sound effects, by their RESSOUND_* ids.
class Sounds {
 public:
  static constexpr std::array BGM{0, 1, 2, 3, 4, 5, 6, 7, 8};
  static constexpr std::array SE{9, 10, 11, 12, 13, 14, 15, 16, 17, 18, 19, 20, 21, 22, 23, 24, 25};

  /// Stops the other music; -1 stops all. Music that plays already goes on.
  static void PlayBgm(int bgm);
  static void StopBgm(int bgm);

  /// Only a request: the last one of an update pass is played at its end, by PlaySeFinal.
  void PlaySe(int se);
  /// An effect that mutes the music while it plays.
  void PlayJingle(int jingle);
  void PlaySeFinal();
  static void StopSe(int se);
  static void StopAllSe();

 private:
  static constexpr std::size_t SOUND_COUNT = BGM.size() + SE.size();

  std::array<int, SOUND_COUNT> playSeTable_{};  // number of the latest request in this pass; 0: none
  int playSeCount_ = 0;
  std::array<std::optional<std::int64_t>, SOUND_COUNT> playSeTime_{};  // last start, in ms of a steady clock
};
