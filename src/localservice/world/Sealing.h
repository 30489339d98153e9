#pragma once

#include <string>

#include "base/Array.h"

// What players hand each other is compressed, has its checksum in front, and is XORed with a key.
namespace localservice {

/// The value of the profile's column.
std::string SealProfile(const std::string& profile);
/// One mail as it waits in the mail column: its length as a byte, then sealed: an int32 sender, a byte with the size
/// of the words, and the words as int16.
std::string SealMail(int sender, const Array<int>& words);

}  // namespace localservice
