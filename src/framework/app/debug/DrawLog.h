#pragma once

/// Writes to the log what one drawn frame consisted of, when a developer has started to count (Log::StartLogDrawCall,
/// Log::StartLogMesh).
class DrawLog {
 public:
  /// After each drawn frame.
  static void Print();
};
