#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/Array.h"

class ByteArrayInputStream;
class OutputStream;

// The forms in which bodies and answers travel. A block is a big-endian int32 length and that many bytes, or -1 for
// none.
namespace service {

/// What follows "OK" and one separator; none when the answer begins otherwise.
std::optional<Bytes> PayloadOf(const Bytes& answer);
/// With `split` its blocks, a missing one as an empty part; else the payload as the only part.
std::vector<Bytes> PartsOf(const Bytes& payload, bool split);

// They throw IOException for a length that the rest of the answer can't hold.
std::optional<Bytes> ReadBlock(ByteArrayInputStream& stream);
int ReadCount(ByteArrayInputStream& stream);
// Texts as blocks. Unlike those in saves they are never translated.
std::string ReadText(ByteArrayInputStream& stream);
void WriteText(OutputStream& stream, std::string_view text);

/// The service's time, in ms since 1970. Throws FormatException also for one that no calendar could show.
std::int64_t ParseTime(std::string_view text);
/// One or more digits and nothing else.
bool IsDecimal(std::string_view text);
/// A number from 1 to what an int32 holds: every service, this program's own too, knows a player by one.
bool IsPlayerId(std::string_view text);

}  // namespace service
