#pragma once

#include <filesystem>
#include <fstream>

#include "framework/io/codecs/Encrypter.h"
#include "framework/io/codecs/Keys.h"
#include "framework/resources/JarInflater.h"

/// The master tables as the packer wrote them, for DataManager::Load.
inline JarInflater PackedTables() {
  std::ifstream file(std::filesystem::canonical("/proc/self/exe").parent_path() / "Data/xls.dat", std::ios::binary);
  Bytes pack(std::istreambuf_iterator<char>(file), {});
  Encrypter::Decode(pack, Keys::Get("record"));
  return JarInflater(std::move(pack));
}
