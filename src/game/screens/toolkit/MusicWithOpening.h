#pragma once

/// Music whose opening plays once and runs into a loop. Both are RESSOUND_* ids.
class MusicWithOpening {
 public:
  MusicWithOpening(int opening, int loop) : opening_(opening), loop_(loop) {}

  /// Starts or continues it; to be called in every update.
  void Play();
  /// The next Play begins with the opening again.
  void Restart() { hasStarted_ = false; }

 private:
  const int opening_, loop_;
  bool hasStarted_ = false;
};
