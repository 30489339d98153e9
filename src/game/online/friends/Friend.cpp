/*
 * Turns a player's record from the friend service's text into fields, and stores and restores
 * these in binary form. Both text constructors mark the name as user text, while Deserialize takes
 * it as it was stored, mark included.
 */
#include "game/online/friends/Friend.h"

#include <charconv>

#include "framework/io/streams/StreamUtil.h"
#include "framework/runtime/text/NumberText.h"
#include "framework/runtime/text/StringUtil.h"
#include "framework/runtime/text/URLDecoder.h"

namespace {

// A name that already has the mark doesn't get a second one; an empty name becomes the mark alone.
std::string AsUserText(std::string_view name) { return std::string(name) + (name.ends_with('\b') ? "" : "\b"); }

}  // namespace

Friend::Friend(std::string_view src) {
  const Array<std::string> fields = StringUtil::Split(src, "|");
  const int count = fields.Length();
  if (count > 0) friendId_ = fields[0];
  // Decoding comes after the split, so an encoded bar stays part of the name: "7|A%7CB|3" gives
  // the name A|B. Fields missing at the end keep their defaults.
  name_ = AsUserText(count > 1 ? URLDecoder::Decode(fields[1]) : "");
  if (count > 2) state_ = JInteger::ParseInt(fields[2]);
  if (count > 3) minute_ = JInteger::ParseInt(fields[3]);
  if (count > 4) updated_ = JLong::ParseLong(fields[4]);
}

Friend::Friend(std::span<const std::uint8_t> src) : Friend(JString::New(src)) {}

Friend::Friend(std::string_view friendId, std::string_view name, int state, int minute, std::int64_t updated)
    : friendId_(friendId), name_(AsUserText(name)), state_(state), minute_(minute), updated_(updated) {}

int Friend::GetFriendIdInt() const {
  const std::string text = friendId_;
  const char* const end = text.data() + text.size();
  int id = 0;
  // "12a" stops before the end, and an empty or too large number leaves id at 0, so all of these
  // give -1.
  return std::from_chars(text.data(), end, id).ptr == end && id > 0 ? id : -1;
}

// Stored: id (text), state, minutes (int32 each), last start (uint32), nickname (text).

void Friend::Serialize(OutputStream& stream) const {
  StreamUtil::WriteString(stream, friendId_);
  StreamUtil::WriteInt(stream, state_);
  StreamUtil::WriteInt(stream, minute_);
  StreamUtil::WriteInt(stream, updated_.GetInt());
  StreamUtil::WriteString(stream, name_);
}

void Friend::Deserialize(InputStream& stream) {
  friendId_ = StreamUtil::ReadText(stream);
  state_ = StreamUtil::ReadInt(stream);
  minute_ = StreamUtil::ReadInt(stream);
  updated_ = StreamUtil::ReadUnsignedInt(stream);
  name_ = StreamUtil::ReadText(stream);
}
