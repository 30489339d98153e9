#include "framework/app/debug/ReplayFile.h"

#include <algorithm>

#include "base/Exceptions.h"
#include "framework/io/streams/StreamUtil.h"

// Numbers are big-endian: int32 version; int32 count and the frames; int32 count and the saves, each with name and
// content. A frame is scroll x and y, position x, y and z and wheel as floats, a boolean for a capture (not in version
// 0) and for each button held, down and up. In an old recording the first number is the count of frames, which have
// neither wheel nor capture nor a second button; no saves follow.

namespace {

constexpr int VERSION = 1, HIGHEST_VERSION = 10, OLD = -1;
constexpr int SMALLEST_FRAME = 23, SMALLEST_SAVE = 8;

void CheckCount(int count, InputStream& stream, int smallest) {
  if (count < 0 || count > stream.Available() / smallest) throw IllegalFileException("recording with a wrong count");
}

/// The names become files beside the player's saves.
bool IsPlainName(const std::string& name) {
  return !name.empty() && name != "." && name != ".." && name.find_first_of(std::string("/\\\0", 3)) == name.npos;
}

ReplayFrame ReadFrame(InputStream& stream, int version) {
  ReplayFrame frame;
  for (float& value : frame.scrollDelta) value = StreamUtil::ReadFloat(stream);
  for (float& value : frame.position) value = StreamUtil::ReadFloat(stream);
  if (version != OLD) frame.wheel = StreamUtil::ReadFloat(stream);
  if (version > 0) frame.capture = StreamUtil::ReadBoolean(stream);
  for (ReplayFrame::Button& button : frame.buttons) {
    for (bool* const value : {&button.held, &button.down, &button.up}) *value = StreamUtil::ReadBoolean(stream);
    if (version == OLD) break;
  }
  return frame;
}

void WriteFrame(OutputStream& stream, const ReplayFrame& frame) {
  for (const float value : frame.scrollDelta) StreamUtil::WriteFloat(stream, value);
  for (const float value : frame.position) StreamUtil::WriteFloat(stream, value);
  StreamUtil::WriteFloat(stream, frame.wheel);
  StreamUtil::WriteBoolean(stream, frame.capture);
  for (const ReplayFrame::Button& button : frame.buttons) {
    for (const bool value : {button.held, button.down, button.up}) StreamUtil::WriteBoolean(stream, value);
  }
}

}  // namespace

ReplayFile ReplayFile::Read(const Bytes& data) {
  ByteArrayInputStream stream{std::span<const std::uint8_t>(data)};
  ReplayFile file;
  int version = StreamUtil::ReadInt(stream);
  file.isOld = version > HIGHEST_VERSION;
  const int frameCount = file.isOld ? version : StreamUtil::ReadInt(stream);
  version = file.isOld ? OLD : std::max(version, 0);
  CheckCount(frameCount, stream, SMALLEST_FRAME);
  for (int i = 0; i < frameCount; ++i) file.frames.push_back(ReadFrame(stream, version));
  if (file.isOld) return file;

  const int saveCount = StreamUtil::ReadInt(stream);
  CheckCount(saveCount, stream, SMALLEST_SAVE);
  for (int i = 0; i < saveCount; ++i) {
    const std::string name = StreamUtil::ReadText(stream);
    if (!IsPlainName(name)) throw IllegalFileException("recording with a wrong file name");
    file.saves[name] = StreamUtil::Read(stream, true).value_or(Bytes());
  }
  return file;
}

Bytes ReplayFile::Write() const {
  ByteArrayOutputStream stream;
  StreamUtil::WriteInt(stream, VERSION);
  StreamUtil::WriteInt(stream, static_cast<int>(frames.size()));
  for (const ReplayFrame& frame : frames) WriteFrame(stream, frame);
  StreamUtil::WriteInt(stream, static_cast<int>(saves.size()));
  for (const auto& [name, content] : saves) {
    StreamUtil::WriteString(stream, name);
    StreamUtil::Write(stream, std::span<const std::uint8_t>(content), true);
  }
  return stream.ToByteArray();
}
