#pragma once

#include <functional>
#include <list>
#include <mutex>

#include "base/Array.h"
#include "framework/service/ServiceRecords.h"
#include "framework/service/client/RequestLock.h"

/// Requests that wait for a connection, the oldest first. From any thread; only a pass ever waits for another pass.
class RetryQueue {
 public:
  enum class Outcome { Sent, Failed, Maintenance };
  using Sender = std::function<Outcome(const ConnectTask& task)>;

  void Add(ConnectTask task);
  // A task that is being sent still belongs to the queue: a save written meanwhile must not lose it.
  int Size() const;
  Array<ConnectTask> Get() const;
  void Set(const Array<ConnectTask>& tasks);

  /// Sends one task after another until one fails. That one goes to the end, or away when it has reached a limit.
  /// On the UI thread nothing happens while another pass runs.
  void RunPass(const Sender& send);

 private:
  /// False when the pass is over.
  bool SendFirst(const Sender& send);

  RequestLock passLock_;
  mutable std::mutex lock_;
  std::list<ConnectTask> tasks_;
  int generation_ = 0;  // counts Set: the task that was being sent is no longer the first one then
};
