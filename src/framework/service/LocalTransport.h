#pragma once

#include <string>
#include <string_view>

#include "base/Array.h"
#include "base/Ref.h"

/// Answers requests inside the program. A request to a host that ends in ".invalid" never leaves the machine: the
/// installed handler answers it at once, on the thread that sends it, and without a handler it fails.
class LocalTransport {
 public:
  struct Reply {
    int status = 200;  // of HTTP; 0: the connection breaks
    Bytes body;
  };

  virtual ~LocalTransport() = default;
  /// Reads what it keeps. Throws when that can't be read.
  virtual void Open() {}
  /// `method` is "GET" or "POST"; `url` and `body` are what a server would get. Called from several threads at once.
  /// A failure counts as a broken connection.
  virtual Reply Handle(std::string_view method, const std::string& url, const Bytes& body) = 0;

  /// Null: none. Returns the one before.
  static Ref<LocalTransport> Install(Ref<LocalTransport> handler);
  /// Opens the installed handler, before the program writes anything.
  static void OpenInstalled();
  static bool IsLocal(std::string_view url);
  /// What the installed handler answers.
  static Reply Send(std::string_view method, const std::string& url, const Bytes& body);
};
