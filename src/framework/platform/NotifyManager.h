#pragma once

/// Tells of the game by notifications of the system while it isn't played. A game derives its own; as long as it has
/// none, nothing is announced.
class NotifyManager {
 public:
  /// Null when there is none.
  static NotifyManager* GetInstance() { return instance_; }
  virtual ~NotifyManager() = default;

  /// The game is left: what it has to tell is planned anew.
  void DoNotify();
  /// The game is back.
  void DoCancel();

  // The application leaves the screen and comes back.
  static void EnterBackground();
  static void EnterForeground();

 protected:
  /// Plans the next notifications.
  virtual void OnNotify() {}

  static inline NotifyManager* instance_ = nullptr;
};
