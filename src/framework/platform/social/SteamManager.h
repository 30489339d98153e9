#pragma once

/// The client of the desktop store, which this build doesn't start.
class SteamManager {
 public:
  static bool Initialized() { return false; }
};
