#pragma once

#include <map>
#include <string>

#include "base/Array.h"

namespace pack {

/// Files by name, in lower case and with "/" for folders.
using PackEntries = std::map<std::string, Bytes>;

/// A file in the folder of the language is read instead of its twin outside. English stands for all but Japanese.
inline const std::string ENGLISH_FOLDER = "English.lproj/", JAPANESE_FOLDER = "Japanese.lproj/";

/// One file that holds many named ones. All integers are big-endian:
///
///     int32          not used, 0
///     int32          bytes of the data block
///     int32          count of files
///     for each file: int32 length and bytes of its name
///     for each file: int32 place of its record in the data block
///     for each file: int32 size
///     for each file: uint8 flags, 0
///     data block:    a record for each file: uint32 length and bytes
Bytes MakePackFile(const PackEntries& entries);

}  // namespace pack
