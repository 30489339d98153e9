#pragma once

#include <functional>
#include <string>

/// The platform's push messaging. Its callbacks may come on any thread.
class IPush {
 public:
  static constexpr int STATUS_USABLE = 0, STATUS_MISSING = 1;
  using OnToken = std::function<void(const std::string& token)>;

  virtual ~IPush() = default;
  /// Blank when the build has none.
  virtual std::string PushKey() const = 0;
  /// Whether it asks for a token as soon as it can.
  virtual void AutoRegister(bool enable) = 0;
  virtual void Check(std::function<void(int status)> done) = 0;
  /// Null: nobody listens any more.
  virtual void SetOnToken(OnToken onToken) = 0;
};
