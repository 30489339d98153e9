#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "framework/runtime/Throwable.h"

class Image;
class Material;

class LogListener {
 public:
  virtual ~LogListener() = default;
  virtual void OnRecvLog(const std::optional<std::string>& log) = 0;
};

/// The program's one log, from any thread. The console gets all failures, but texts only while Config::PRINT is on.
class Log {
 public:
  static void Print(std::string_view text);
  static void Println(std::string_view text) { Print(text); }

  /// Writes "IO:text" and then the whole failure with its place; returns that first line, which a failure alone doesn't
  /// have.
  static std::string Info(const std::optional<std::string>& text, const Throwable& failure = {});
  static std::string Info(const Throwable& failure);
  /// The same, also told to the listener.
  static std::string Error(const std::optional<std::string>& text, const Throwable& failure = {});
  static std::string Error(const Throwable& failure);
  /// None clears it. The listener outlives its being set.
  static void SetListener(LogListener* listener);
  /// For tests: called with every failure that is logged, on the thread that logs it. Null in the product.
  using FailureWatcher = void (*)(const Throwable& failure);
  static void SetFailureWatcher(FailureWatcher watcher);

  /// The type's name without "Exception" and "Error": "IO" for an IOException.
  static std::string GetThrowableName(const Throwable& failure);
  static std::optional<std::string> GetThrowableLog(const std::optional<std::string>& text, const Throwable& failure);

  // A log that lasts from run to run, among the preferences.
  static constexpr const char* PREF_LOG = "@PREF_LOG";
  static void Write(const std::string& text);
  static std::string Read();
  static void Delete();

  // What is drawn, counted for developers: the drawing code asks the flags before it adds. UI thread only.
  static bool IsLoggingDrawCall, IsLoggingMesh;

  static void StartLogDrawCall();
  static void AddLogDrawCall(const std::string& name, int count);
  // Under their names; either may be null. Defined with the graphics, as is AddLogMesh.
  static void AddLogDrawCall(const Image* image, int count);
  static void AddLogDrawCall(const Material* material, int count);
  /// What was counted since the start, readable until the next one.
  static const std::map<std::string, int>& EndLogDrawCall();

  struct MeshLog {
    std::string Image;
    float X, Y, Z;
  };
  static void StartLogMesh();
  static void AddLogMesh(const Image* image, float x, float y, float z);
  static const std::vector<MeshLog>& EndLogMesh();

 private:
  static void AddLogMesh(MeshLog entry);
};
