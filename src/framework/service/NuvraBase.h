#pragma once

/// The client of the game service. A game derives its own; as long as it has none, nothing is sent.
class NuvraBase {
 public:
  /// Null when there is no client.
  static NuvraBase* GetInstance() { return instance_; }
  virtual ~NuvraBase() = default;

  virtual void Save() = 0;
  virtual void Finish() = 0;

  /// A game is being played, as opposed to its title and menus: notifications are for then.
  bool IsGamePlaying() const { return isPlaying_; }
  void SetGameState(bool playing);

  // Requests that wait for a connection. They are sent on a worker.
  virtual int GetAsyncConnectNum() = 0;
  virtual void ExecuteAsyncConnects() = 0;

  bool login_ = false;

 protected:
  static inline NuvraBase* instance_ = nullptr;

 private:
  bool isPlaying_ = false;
};
