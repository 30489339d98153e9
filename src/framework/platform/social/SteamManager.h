#pragma once

/// The client of the desktop store.
class SteamManager {
 public:
  static bool Initialized() { return false; }
};
