/*
 * Checks how resources are looked up in packs that come from memory, a folder, a scrambled record
 * or the program itself. Packs are made by the real pack writer, and PackagedFiles puts files
 * where the readers look for packaged data. Several tests place a loose file beside a packed one
 * of the same name, with different contents, so that the text read tells which source won.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "base/Finally.h"
#include "engine/system/Files.h"
#include "framework/io/Bytes.h"
#include "framework/io/codecs/Encrypter.h"
#include "framework/io/storage/AssetReader.h"
#include "framework/io/storage/RecordStore.h"
#include "framework/resources/JarInflater.h"
#include "support/TestFolder.h"
#include "tools/pack/PackFile.h"

using testing::ElementsAre;

namespace {

Bytes MakeTextPack(const std::map<std::string, std::string>& texts) {
  pack::PackEntries entries;
  for (const auto& [name, text] : texts) entries[name] = TextBytes(text);
  return pack::MakePackFile(entries);
}

// Turns a missing file into "none", so that found and missing names fit into one table of
// expectations.
std::string Read(const JarInflater& jar, const std::string& name) {
  const std::optional<SharedBytes> data = jar.GetData(name);
  return data ? std::string(data->begin(), data->end()) : "none";
}

/// Packaged data of a test's own.
class PackagedFiles {
 public:
  PackagedFiles() { engine::PackagedData::SetFolder(folder_.Path()); }
  // This body runs before folder_ is destroyed, so the packaged data lets go of the folder first.
  ~PackagedFiles() { engine::PackagedData::SetFolder(""); }
  void Write(const std::string& name, const Bytes& content) const {
    engine::Files::Replace(folder_ / name, content);
    // Sets the folder again once the new content is in place.
    engine::PackagedData::SetFolder(folder_.Path());
  }

 private:
  TestFolder folder_;
};

}  // namespace

TEST(JarInflater, FindsTheBestVariantInAnyCase) {
  // The files in japanese.lproj and drawable-xhdpi must win over plain ones of the same name.
  const JarInflater jar(MakeTextPack({{"a.txt", "plain"},
                                      {"japanese.lproj/a.txt", "japanese"},
                                      {"drawable-xhdpi/b.txt", "fine"},
                                      {"b.txt", "plain"},
                                      {"c.png", "picture"}}));
  // Case, surrounding blanks and a trailing \r do not matter, and a .gif is found as .png. A name
  // without its extension finds nothing.
  const struct {
    const char *name, *content;
  } cases[] = {{"A.TXT", "japanese"}, {" c.png\r", "picture"}, {"b.txt", "fine"},
               {"c.gif", "picture"},  {"d.txt", "none"},       {"a", "none"}};
  for (const auto& [name, content] : cases) {
    EXPECT_EQ(Read(jar, name), content) << name;
    EXPECT_EQ(jar.Exist(name), std::string_view(content) != "none") << name;
  }
  EXPECT_EQ(jar.GetSize("c.png"), 7);
  EXPECT_EQ(jar.GetSize("d.txt"), -1);
  EXPECT_EQ(JarInflater(MakeTextPack({})).GetFiles().Length(), 0);
}

TEST(JarInflater, RefusesDamagedPacks) {
  const Bytes file = MakeTextPack({{"a.txt", "hello"}, {"b.txt", ""}});
  // Starts with no bytes at all; each shortened pack must be refused when it is opened, before a
  // file is asked for.
  for (int length = 0; length < file.Length(); ++length) {
    EXPECT_THROW(JarInflater(Bytes(file.begin(), file.begin() + length)), IOException) << length;
  }
  for (int i = 0; i < file.Length(); ++i) {
    // Puts the edge values of signed and unsigned bytes at each position in turn. A changed pack
    // may still open or may throw an IOException; another kind of exception would escape the catch
    // and fail the test.
    for (const int value : {0x00, 0x7F, 0x80, 0xFF}) {
      Bytes changed = file;
      changed[i] = static_cast<std::uint8_t>(value);
      try {
        const JarInflater jar(changed);
        jar.GetData("a.txt");
      } catch (const IOException&) {
      }
    }
  }
  Bytes compressed = file;
  // The offset comes to 12 + 18 + 16 = 46 and is worked out for this pack of two entries.
  compressed[12 + 2 * 9 + 2 * 8] = 1;
  EXPECT_THROW(JarInflater(compressed).GetData("a.txt"), JarFormatException);
}

TEST(JarInflater, ReadsAFolderBeforeItsPack) {
  const PackagedFiles packaged;
  packaged.Write("sound/snd.txt", TextBytes("loose"));
  packaged.Write("sound/a.seb.bytes", TextBytes("suffixed"));
  packaged.Write("sound/sound.dat", MakeTextPack({{"snd.txt", "packed"}, {"img.txt", "packed"}}));
  const JarInflater jar = JarInflater::OpenFolder("sound");
  EXPECT_EQ(jar.GetDirectory(), "sound/");
  // A request for .inf finds the .txt, and the loose file wins over the packed one.
  EXPECT_EQ(Read(jar, "snd.inf"), "loose");
  EXPECT_TRUE(jar.Exist("snd.inf"));
  EXPECT_EQ(Read(jar, "a.seb"), "suffixed");
  EXPECT_EQ(Read(jar, "img.inf"), "packed");
  // Exist says no although the line above has read the file from the pack, so its answer does not
  // foretell that of GetData here.
  EXPECT_FALSE(jar.Exist("img.inf"));
}

TEST(JarInflater, ReadsSingleFilesOfAScrambledRecord) {
  // The key has to be in force both for Encode below and for the later reads, so it lives as long
  // as the test.
  const Encrypter::KeyScope key(TextBytes("a key of 17 bytes"));
  AssetReader::SetSecurity({}, true);
  const Finally restore([] { AssetReader::SetSecurity({}, false); });
  // The second number of OpenRecord is an index into this list: 0 opens set.dat, while 1 names a
  // file that is not there.
  RecordStore::SetResourceFiles({"set", "absent"});
  Bytes file = MakeTextPack({{"a.txt", "the first of two"}, {"b.txt", "the second of two"}});
  Encrypter::Encode(file);
  const PackagedFiles packaged;
  packaged.Write("set.dat", file);

  const JarInflater jar = JarInflater::OpenRecord(1, 0);
  EXPECT_EQ(Read(jar, "b.txt"), "the second of two");
  EXPECT_THROW(JarInflater::OpenRecord(1, 1), EOFException);

  // Cuts the end of the second text. The open jar still knows where its files lie and reads them
  // anew on each call, so the first one comes out whole and the second ends too early. Opening the
  // pack again fails at once.
  file.pop_back();
  packaged.Write("set.dat", file);
  EXPECT_EQ(Read(jar, "a.txt"), "the first of two");
  EXPECT_THROW(jar.GetData("b.txt"), EOFException);
  EXPECT_THROW(JarInflater::OpenRecord(1, 0), IOException);
}

TEST(JarInflater, LetsFilesReplaceThoseOfABuiltInPack) {
  // Static, so that the bytes outlast the test: nothing here takes the built-in entry back.
  static const Bytes pack = MakeTextPack({{"a.txt", "built in"}, {"b.txt", "built in"}});
  engine::PackagedData::AddBuiltIn("NuvraLibrary.resource.own.bytes", pack);
  const PackagedFiles packaged;
  packaged.Write("lib/own/a.txt", TextBytes("replaced!"));
  packaged.Write("lib/own/c.txt", TextBytes("added"));
  const JarInflater jar = JarInflater::OpenBuiltIn("own");
  EXPECT_EQ(Read(jar, "a.txt"), "replaced!");
  EXPECT_EQ(jar.GetSize("a.txt"), 9);
  EXPECT_EQ(Read(jar, "b.txt"), "built in");
  // A loose file can replace a packed one but adds no new name.
  EXPECT_EQ(Read(jar, "c.txt"), "none");
  EXPECT_THROW(JarInflater::OpenBuiltIn("other"), FileNotFoundException);
}
