/*
 * Reads and writes texts with translation switched on and off. A packaged table maps stored texts
 * to translations while reading, and in the editor mode writing adds unknown texts to a table file
 * in the project.
 */
#include <gtest/gtest.h>

#include "base/Finally.h"
#include "engine/system/PackagedData.h"
#include "framework/io/Bytes.h"
#include "framework/io/FakeHost.h"
#include "framework/io/streams/DataInputStream.h"

TEST(StreamUtil, TranslatesTextsByThePackagedTableAndCollectsNewTexts) {
  FakeHost host;
  engine::PackagedData::SetFolder(host.folder / "Data");
  engine::Files::Replace(host.folder / "Data/translate_table.txt",
                         TextBytes("Name\tNom\na\\nb\tc\\td\n12\tdouze\nhttps://a\tb\nalone\n"));

  const Finally restore([] { Config::SAVEDATA_LOCALIZE = false; });
  // The same text in both stored forms, with a length of four bytes and of two.
  ByteArrayInputStream save(Hex("0 0 0 4 4E 61 6D 65  0 4 4E 61 6D 65"));
  EXPECT_EQ(StreamUtil::ReadString(save), "Name");
  Config::SAVEDATA_LOCALIZE = true;
  // Carriage return and backspace are left out before the lookup, so the second text matches the
  // escaped key a\nb. Numbers and links stay as they are although the table has them.
  for (const auto& [text, translation] : {std::pair("Name", "Nom"),
                                          {"a\r\n\bb", "c\td"},
                                          {"12", "12"},
                                          {"", ""},
                                          {"https://a", "https://a"},
                                          {"alone", "alone"}}) {
    EXPECT_EQ(StreamUtil::ReadTranslate(text), translation);
  }

  save.SetPosition(0);
  EXPECT_EQ(StreamUtil::ReadString(save), "Nom");
  EXPECT_EQ(DataInputStream(save).ReadUTF(), "Nom");

  ByteArrayOutputStream written;
  StreamUtil::WriteString(written, "only developers collect");
  // The text above was written before this switch and must not show up in the table.
  Config::FENRO_EDITOR = true;
  for (const char* text : {"new\ttext", "Nom", "34"}) StreamUtil::WriteString(written, text);
  const auto table = engine::Files::Read(host.DataPath() + "/Resources/Data/translate_table.txt");
  ASSERT_TRUE(table);
  // The new table is sorted by key in byte order and lacks "alone", which has no translation. A
  // collected text stands for itself at first; "Nom" isn't collected, being a translation already.
  EXPECT_EQ(std::string(table->begin(), table->end()),
            "12\tdouze\nName\tNom\na\\nb\tc\\td\nhttps://a\tb\nnew\\ttext\tnew\\ttext");
}
