#pragma once

#include <array>
#include <deque>
#include <map>
#include <string>

#include "base/Array.h"

class InputStream;
class OutputStream;

/// What the pointer did in one frame.
struct ReplayFrame {
  std::array<float, 2> scrollDelta{};
  std::array<float, 3> position{};  // pixels, y up
  float wheel = 0;
  bool capture = false;  // the screen was captured
  struct Button {
    bool held = false, down = false, up = false;
    bool operator==(const Button&) const = default;
  };
  std::array<Button, 2> buttons{};
  bool operator==(const ReplayFrame&) const = default;
};

/// A recording: the frames and the saves with which they began.
struct ReplayFile {
  bool isOld = false;  // made by an earlier edition, which kept no saves
  std::deque<ReplayFrame> frames;
  std::map<std::string, Bytes> saves;  // by file name

  /// Throws IOException when the data are damaged.
  static ReplayFile Read(const Bytes& data);
  Bytes Write() const;
};
