/*
 * Checks the tree that saves are made of, in its plain form and its masked form, which share one
 * stored form. Loading lays stored values over the sections the target already has, so many tests
 * prepare a target first and then look at what was replaced, kept or dropped. Trees are compared
 * through their stored bytes. The rest feeds in cut, altered or too deeply nested data and expects
 * the readers' own exceptions.
 */
#include <gtest/gtest.h>

#include <random>

#include "framework/io/Bytes.h"
#include "framework/io/masked/SecureProperty.h"
#include "framework/io/saves/Property.h"
#include "framework/io/streams/DataInputStream.h"

namespace {

// The number of sections comes first, then for each its number, its count and its values. Here
// section 1 holds the ints 1 and 2, and section 3 holds one text of two bytes, 61 62; sections 0,
// 2 and 4 are empty.
const char* const TWO_INTS_AND_A_TEXT =
    "0 0 0 5  0 0 0 0 0 0 0 0  0 0 0 1 0 0 0 2 0 0 0 1 0 0 0 2  0 0 0 2 0 0 0 0  0 0 0 3 0 0 0 1 0 0 0 2 61 62  "
    "0 0 0 4 0 0 0 0";

Property MakeSave() {
  const Property company({}, {7, 8, 9}, {1}, {"会社"}, {});
  // Chosen for the edges: a long beyond 32 bits, an empty text, a text of several bytes per
  // character, and bins that are filled, absent and empty.
  return Property({company, company}, {1, -2, 3}, {1LL << 40}, {"", "名前"}, {Hex("1 2"), std::nullopt, Bytes()});
}

void ExpectEqual(const Property& a, const Property& b) { EXPECT_EQ(a.ToByteArray(), b.ToByteArray()); }

}  // namespace

TEST(Property, HasTheStoredForm) {
  EXPECT_EQ(Property().ToByteArray(),
            Hex("0 0 0 5  0 0 0 0 0 0 0 0  0 0 0 1 0 0 0 0  0 0 0 2 0 0 0 0  0 0 0 3 0 0 0 0  0 0 0 4 0 0 0 0"));
  EXPECT_EQ(Property({}, {1, 2}, {}, {"ab"}, {}).ToByteArray(), Hex(TWO_INTS_AND_A_TEXT));

  Property loaded;
  loaded.Load(MakeSave().ToByteArray());
  ExpectEqual(loaded, MakeSave());
  EXPECT_EQ(loaded.pros[1].strs[0], "会社");
  EXPECT_EQ(loaded.bins[1], std::nullopt);
  loaded.DisposeBin();
  // The three places stay, but each holds empty bytes afterwards, even the one that was absent.
  EXPECT_EQ(loaded.bins, Array<std::optional<Bytes>>(3, Bytes()));
}

TEST(Property, LaysStoredValuesOverItsOwnShape) {
  Property longer({}, {9, 9, 9, 9}, {5}, {}, {});
  longer.strs = Array<std::string>();  // present without values: it takes none
  longer.Load(Hex(TWO_INTS_AND_A_TEXT));
  // The two stored ints cover the first two places, and the last two keep their 9.
  EXPECT_EQ(longer.ints, Array<int>({1, 2, 9, 9}));
  EXPECT_EQ(longer.lngs, Array<std::int64_t>({5}));
  EXPECT_EQ(longer.strs.Length(), 0);

  Property shorter({}, {9}, {}, {}, {});
  shorter.Load(Hex(TWO_INTS_AND_A_TEXT));
  // The second stored int has no place and is dropped. It must still be read past, or the text
  // after it would not come out right.
  EXPECT_EQ(shorter.ints, Array<int>({1}));
  EXPECT_EQ(shorter.strs, Array<std::string>({"ab"}));
}

TEST(Property, KeepsTheShapeOfNestedTreesToo) {
  const Property three({}, {5, 5, 5}, {}, {}, {}), one({}, {1}, {}, {}, {});
  Property tree({three, three}, {}, {}, {}, {});
  tree.Load(Property({one}, {}, {}, {}, {}).ToByteArray());
  EXPECT_EQ(tree.pros[0].ints, Array<int>({1, 5, 5}));
  // The data hold one tree, so the second one here isn't touched.
  EXPECT_EQ(tree.pros[1].ints, Array<int>({5, 5, 5}));
  tree.Load(Property({one, one, one}, {}, {}, {}, {}).ToByteArray());
  // Three stored trees meet two places: the third is dropped and the list doesn't grow.
  EXPECT_EQ(tree.pros.Length(), 2);
}

TEST(Property, StaysAsItWasWhenTheDataAreDamaged) {
  const Bytes stored = MakeSave().ToByteArray();
  Property save = MakeSave();
  for (int length = 0; length < stored.Length(); ++length) {
    // The same object takes every cut, so a loss caused by any one of them would still show in the
    // comparison below.
    EXPECT_THROW(save.Load(std::span(stored).first(length)), EOFException) << length;
  }
  ExpectEqual(save, MakeSave());

  // The fixed seed repeats the same 5000 damaged copies on every run.
  std::mt19937 random(1);
  for (int i = 0; i < 5000; ++i) {
    Bytes damaged = stored;
    for (int k = 0; k < 3; ++k)
      damaged[static_cast<int>(random() % damaged.size())] = static_cast<std::uint8_t>(random());
    Property target;
    try {
      // Refused or not, both are fine. An exception of another kind would escape and fail the
      // test.
      target.Load(damaged);
    } catch (const Exception&) {
    }
  }
}

TEST(Property, RefusesWildCountsWithoutAskingForTheMemory) {
  Property absent, present({}, {1}, {}, {}, {});
  // Announces 2,147,483,647 ints but brings only one.
  EXPECT_THROW(absent.Load(Hex("0 0 0 1  0 0 0 1 7F FF FF FF  0 0 0 1")), EOFException);
  // The count FF FF FF FE is -2. It is refused when the section takes its size from the data, but
  // not below, where the target has its own size.
  EXPECT_THROW(absent.Load(Hex("0 0 0 1  0 0 0 1 FF FF FF FE")), ArgumentException);
  EXPECT_NO_THROW(present.Load(Hex("0 0 0 1  0 0 0 1 FF FF FF FE")));

  Property nested;
  // Seventy levels are too deep.
  for (int depth = 0; depth < 70; ++depth) nested = Property({nested}, {}, {}, {}, {});
  EXPECT_THROW(absent.Load(nested.ToByteArray()), IllegalFileException);
}

TEST(Property, RefusesAbsentTextsOnlyWithinItsShape) {
  // Two texts: "a" with length 1, then one with length -1, which stands for an absent text.
  const Bytes stored = Hex("0 0 0 1  0 0 0 3 0 0 0 2  0 0 0 1 61  FF FF FF FF");
  Property one({}, {}, {}, {""}, {}), two({}, {}, {}, {"", ""}, {});
  // Has room for one text, so the absent one lies outside and does no harm; with room for two it
  // is an error.
  one.Load(stored);
  EXPECT_EQ(one.strs[0], "a");
  EXPECT_THROW(two.Load(stored), ArgumentException);
}

TEST(Property, LoadsNestedTreesFromAnyStream) {
  ByteArrayInputStream memory(MakeSave().ToByteArray());
  DataInputStream stream(memory);
  Property loaded;
  loaded.Load(stream);
  ExpectEqual(loaded, MakeSave());
}

TEST(Property, ReadsOldSavesThatEndAfterASection) {
  Property save;
  const Bytes stored = Hex(TWO_INTS_AND_A_TEXT);
  // Four bytes for the number of sections, eight for each of the empty sections 0 and 2's
  // predecessor's header, and eight for two ints make 28, the end of section 1. The announced five
  // sections may be incomplete, but a section itself may not, as 27 shows.
  save.Load_iOS_OLD(std::span(stored).first(28));
  EXPECT_EQ(save.ints, Array<int>({1, 2}));
  EXPECT_THROW(save.Load_iOS_OLD(std::span(stored).first(27)), EOFException);
}

TEST(SecureProperty, SharesItsStoredFormWithProperty) {
  SecureProperty masked({}, {1, 2}, {-5}, {"名前"}, {std::nullopt});
  // The right side is copied before the assignment, so the inner tree has no trees of its own.
  masked.pros = Array<SecureProperty>{masked};
  const Property plain = masked.ToProperty();
  EXPECT_EQ(plain.pros[0].strs[0], "名前");
  EXPECT_EQ(plain.ToByteArray(), masked.ToByteArray());

  SecureProperty copy = masked;
  copy.Load(Property({{}, {}}, {7}, {}, {}, {}).ToByteArray());
  EXPECT_EQ(copy.ints[0], 7);
  EXPECT_EQ(copy.pros.Length(), 1);
  // The copy shares nothing with its source: loading 7 into it leaves the 1 here.
  EXPECT_EQ(masked.ints[0], 1);
}

TEST(SecureProperty, TakesPlainAndMaskedSections) {
  const XProperty converted = MakeSave();
  ExpectEqual(converted, MakeSave());
  // A section that was never given stays absent through the conversion and doesn't become an empty
  // one.
  EXPECT_FALSE(converted.pros[0].Get().bins.IsPresent());

  SecureProperty masked;
  masked.SetData(Array<Property>(2));
  // The element type alone selects the section, and plain values are accepted as well as masked
  // ones.
  masked.SetData(Array<int>{1, 2});
  masked.SetData(Array<SecureLong>{3});
  masked.SetData(Array<std::string>{"a"});
  masked.SetData(Array<Bytes>{Hex("4")});
  ExpectEqual(masked, Property(Array<Property>(2), {1, 2}, {3}, {"a"}, {Hex("4")}));
  masked.SetData(Section<int>());
  EXPECT_FALSE(masked.ints.IsPresent());
}
