#pragma once

#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "base/Array.h"

/// Small things that the readers of language data share.
namespace lang {

/// "pt" of "pt-BR".
std::string BaseOf(std::string_view code);
/// Blanks and a sign may stand there; none for what is no 32-bit number.
std::optional<int> TryParseInt(std::string_view text);
/// Without any of `characters` at its ends.
std::string_view TrimAny(std::string_view text, std::string_view characters);
std::string Join(const Array<std::string>& pieces, std::string_view separator);
/// With "<br>" for its line breaks, as tables have it.
std::string WithBreakTags(std::string_view text);

/// Of the "<po=...>" at the front; 0 without one.
std::size_t PositionTagLength(std::string_view text);
inline constexpr std::string_view POSITION_END = "</po>";
/// Without the position tags at its front and their closing tags at its end.
std::string_view WithoutPositionTags(std::string_view text);

/// None when the program doesn't have the file.
std::optional<Bytes> ReadPackaged(const std::string& file);
/// The same as a text without carriage returns.
std::optional<std::string> ReadPackagedText(const std::string& file);
/// UTF-8 as a text without carriage returns.
std::string DecodeText(std::span<const std::uint8_t> bytes);

}  // namespace lang
