#pragma once

#include "framework/service/HttpObject.h"

/// A connection scope. While it lives, the service requests of the thread that made it go through it, and so never ask
/// the player to try again. Of nested scopes the outermost counts.
class ConnectObject : public HttpObject {
 public:
  ConnectObject() : HttpObject(false) { current_ = current_ ? current_ : this; }
  ~ConnectObject() override { Dispose(); }
  /// Ends the scope early. On the thread that made it.
  void Dispose() { current_ = current_ == this ? nullptr : current_; }

  /// Of the calling thread; null when it has none.
  static ConnectObject* Current() { return current_; }

 private:
  static inline thread_local ConnectObject* current_ = nullptr;
};
