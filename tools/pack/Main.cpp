/*
 * Command-line tool that makes headers of constants, a source with built-in packs or the packaged
 * data out of the assets. Run collects the results in a map from file name to content and touches
 * the output folder only when that is complete, so a mistake in a source leaves the former output
 * in place. Then the order matters: RemoveFormer compares with the old stamp, which WriteStamp
 * replaces. A failure ends in main as a message and exit code 1.
 */
#include <exception>
#include <iostream>
#include <ranges>
#include <set>
#include <span>

#include "engine/system/Files.h"
#include "framework/runtime/text/StringUtil.h"
#include "tools/pack/Packer.h"
#include "tools/pack/TextFile.h"

namespace {

using engine::Files;
using pack::ToBytes;

constexpr const char* USAGE =
    "pack constants ASSETS OUT              C++ headers with the numbers of all sets\n"
    "pack built-in ASSETS OUT CACHE         a source that holds the packs of the program itself\n"
    "pack data ASSETS OUT CACHE [TSV...]    the packaged data, with the English for the code's texts\n"
    "Each writes OUT.d, the list of its sources.\n";

/// Leaves alone what is as it should be, so that nothing that depends on it is built again.
void WriteAll(const std::string& folder, const std::map<std::string, Bytes>& files) {
  for (const auto& [name, content] : files) {
    const std::string path = folder + "/" + name;
    // A file that can't be read gives an empty optional, which differs from whatever content, so
    // it is written.
    if (Files::Read(path) != content) Files::Replace(path, content);
  }
}

/// The stamp tells what the last run made: only that is taken away when it is no longer made.
void RemoveFormer(const std::string& folder, const std::map<std::string, Bytes>& files) {
  const std::optional<Bytes> stamp = Files::Read(folder + ".stamp");
  // Without a stamp nothing is known about an earlier run, so nothing is removed.
  if (!stamp) return;
  for (const std::string& name : pack::SplitLines({stamp->begin(), stamp->end()})) {
    if (!files.contains(name)) Files::Remove(folder + "/" + name);
  }
}

/// For the build: the stamp beside the folder is newer than everything that it was made from.
void WriteStamp(const std::string& folder, const std::map<std::string, Bytes>& files,
                const std::set<std::string>& sources) {
  // A bare space would end a path in the rule, which is in the syntax of make.
  const auto escaped = [](const std::string& path) { return StringUtil::Replace(path, " ", "\\ "); };
  std::string rule = escaped(folder) + ".stamp:", names;
  for (const std::string& source : sources) rule += " \\\n " + escaped(source);
  for (const std::string& name : std::views::keys(files)) names += name + "\n";
  Files::Replace(folder + ".d", ToBytes(rule + "\n"));
  // Written last, and even when no file changed: if something fails before, the old stamp stays
  // older than its sources and the next build tries again.
  Files::Replace(folder + ".stamp", ToBytes(names));
}

/// Holds a pack among the constants of the program and makes it known when that starts.
constexpr const char* BUILT_IN_PACK = R"source(
static const std::uint8_t NAME[] = {NUMBERS};
[[maybe_unused]] static const bool NAME_added = [] {
  engine::PackagedData::AddBuiltIn("NuvraLibrary.resource.NAME.bytes", NAME);
  return true;
}();
)source";

std::string MakeSource(const std::map<std::string, Bytes>& packs) {
  std::string source = "// Made by tools/pack.\n#include \"engine/system/PackagedData.h\"\n";
  // The name of a package becomes part of identifiers in the source, so it must be made of
  // characters that C++ allows there.
  for (const auto& [name, content] : packs) {
    std::string numbers;
    for (const int byte : content) numbers += std::to_string(byte) + ",";
    source += StringUtil::Replace(StringUtil::Replace(BUILT_IN_PACK, "NAME", name), "NUMBERS", numbers);
  }
  return source;
}

void Run(std::span<char*> arguments) {
  // The first argument is the program itself, so a command with two folders makes four; the cache
  // is the fifth.
  if (arguments.size() < 4) throw ArgumentException(USAGE);
  const std::string command = arguments[1], assets = arguments[2], folder = arguments[3];
  std::vector<std::string> sources;
  std::vector<pack::Package> packages = pack::Package::ReadAll(assets, sources);
  std::map<std::string, Bytes> files;
  if (command == "constants") {
    for (const pack::Package& package : packages) {
      files[pack::ConstantsName(package.name) + ".h"] = ToBytes(pack::MakeConstants(package));
    }
  } else if (arguments.size() < 5) {
    throw ArgumentException(USAGE);
  } else {
    const bool isBuiltIn = command == "built-in";
    // Done before the Packer sees the list, so a collection finds its pieces just among packages
    // of the same kind.
    std::erase_if(packages, [&](const pack::Package& package) { return package.IsBuiltIn() != isBuiltIn; });
    pack::PictureCache pictures(arguments[4]);
    pack::Packer packer(packages, pictures, sources, {arguments.begin() + 5, arguments.end()});
    if (isBuiltIn) {
      files["BuiltInData.cpp"] = ToBytes(MakeSource(packer.MakeBuiltIn()));
    } else {
      files = packer.MakeData();
    }
  }
  WriteAll(folder, files);
  RemoveFormer(folder, files);
  // The set drops repeated paths: the folder of a package with its own set.txt is listed twice.
  // The Packer adds sources as well, so this has to come after it.
  WriteStamp(folder, files, {sources.begin(), sources.end()});
}

}  // namespace

int main(int count, char** arguments) {
  try {
    Run({arguments, static_cast<std::size_t>(count)});
    return 0;
  } catch (const std::exception& failure) {
    std::cerr << failure.what() << '\n';
    return 1;
  }
}
