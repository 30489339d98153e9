/*
 * Loads and stores trees made of five sections of values. Loading works on a copy of the tree:
 * Merge reads the section headers, Read picks the section by its type, and ReadSection lays the
 * values over those present; the copy replaces the tree only when all of that went well. Storing
 * writes the sections in the order of the enum. Child trees are blocks of the same layout, so both
 * directions call themselves for them.
 */
#include "framework/io/Property.h"

#include <array>

#include "framework/io/SecureProperty.h"
#include "framework/io/StreamUtil.h"
#include "framework/runtime/StringUtil.h"

namespace {

// The data decide how deep Merge calls itself, so this bounds the stack. The root has depth 0; a
// tree at depth 64 still loads, one at 65 throws.
constexpr int MAX_DEPTH = 64;

/// What the data have beyond a present section is read and dropped. An absent one grows as far as the data reach.
template <class T, class ReadItem>
void ReadSection(Section<T>& section, int size, ReadItem readItem) {
  // Asked before the assignment below, which makes the section present. For a present section a
  // negative size reads nothing and leaves its values alone.
  const bool grows = !section.IsPresent();
  if (grows && size < 0) throw ArgumentOutOfRangeException("a section of " + std::to_string(size) + " values");
  if (grows) section = Array<T>();
  const int known = section.Length();
  for (int i = 0; i < size; ++i) {
    // With 3 values present and 5 in the data, 0 to 2 are overwritten in place and 3 and 4 are
    // dropped. With only 2 in the data, the third keeps its default.
    if (i < known) {
      readItem(section[i]);
      continue;
    }
    // Read even when it is dropped, because the next section begins right behind it in the stream.
    T item{};
    readItem(item);
    if (grows) section.push_back(std::move(item));
  }
}

// Trees and texts need content, so a block stored as none is an error here; bins may be none and
// are read without this check.
Bytes ReadPresentBlock(InputStream& stream) {
  std::optional<Bytes> block = StreamUtil::ReadBlock(stream);
  if (!block) throw IllegalFileException("a text or tree without content");
  return *std::move(block);
}

// The span points into the text, which has to outlive it.
std::span<const std::uint8_t> AsBytes(const std::string& text) {
  return {reinterpret_cast<const std::uint8_t*>(text.data()), text.size()};
}

}  // namespace

std::optional<std::string> PropertyBase::GetTypeTag(int type) {
  // In the order of Type: a new type needs its tag at the same place.
  static constexpr std::array TAGS = {"pro", "int", "lng", "str", "bin"};
  if (type < 0 || type >= TYPE_END) return std::nullopt;
  return TAGS[static_cast<std::size_t>(type)];
}

void PropertyBase::DisposeBin() {
  // An empty block, not an absent one: it is stored with length 0 instead of -1.
  for (std::optional<Bytes>& bin : bins) bin = Bytes();
}

template <class Int, class Long, class Text>
PropertyTree<Int, Long, Text>::PropertyTree(Section<PropertyTree> pros, Section<std::int32_t> ints,
                                            Section<std::int64_t> lngs, Section<std::string> strs,
                                            Section<std::optional<Bytes>> bins)
    : pros(std::move(pros)), ints(std::move(ints)), lngs(std::move(lngs)), strs(std::move(strs)) {
  // The base class owns this section, so the initializer list can't set it, and the parameter
  // hides its name.
  this->bins = std::move(bins);
}

template <class Int, class Long, class Text>
void PropertyTree<Int, Long, Text>::Load(std::span<const std::uint8_t> data) {
  ByteArrayInputStream stream(data);
  Load(stream);
}

template <class Int, class Long, class Text>
void PropertyTree<Int, Long, Text>::Load(InputStream& stream) {
  // The copy brings the shape and defaults that Merge fills in. When Merge throws halfway, the
  // half-loaded state goes away with it.
  PropertyTree loaded = *this;
  loaded.Merge(stream, 0, false);
  *this = std::move(loaded);
}

template <class Int, class Long, class Text>
void PropertyTree<Int, Long, Text>::Load_iOS_OLD(std::span<const std::uint8_t> data) {
  ByteArrayInputStream stream(data);
  PropertyTree loaded = *this;
  loaded.Merge(stream, 0, true);
  *this = std::move(loaded);
}

template <class Int, class Long, class Text>
void PropertyTree<Int, Long, Text>::Merge(InputStream& stream, int depth, bool mayEnd) {
  if (depth > MAX_DEPTH) throw IllegalFileException("trees nested too deep");
  const int sections = StreamUtil::ReadInt(stream);
  // A type may come twice: the first section gives an absent one its length, and the second then
  // only overwrites within it.
  for (int i = 0; i < sections; ++i) {
    // Asked only between sections, so data that end inside one still throw. Child trees are merged
    // without this leniency.
    if (mayEnd && stream.Available() < 1) return;
    const int type = StreamUtil::ReadInt(stream);
    const int size = StreamUtil::ReadInt(stream);
    Read(stream, type, size, depth);
  }
}

template <class Int, class Long, class Text>
void PropertyTree<Int, Long, Text>::Read(InputStream& stream, int type, int size, int depth) {
  switch (type) {
    case TYPE_PRO:
      return ReadSection(pros, size, [&](PropertyTree& item) {
        // The child reads from a block of its own, so bytes that it leaves over don't shift the
        // stream of its parent. A present child keeps its defaults; a new one starts with absent
        // sections and grows.
        ByteArrayInputStream block(ReadPresentBlock(stream));
        item.Merge(block, depth + 1, false);
      });
    case TYPE_INT:
      return ReadSection(ints, size, [&](Int& item) { item = StreamUtil::ReadInt(stream); });
    case TYPE_LNG:
      return ReadSection(lngs, size, [&](Long& item) { item = StreamUtil::ReadLong(stream); });
    case TYPE_STR:
      return ReadSection(strs, size, [&](Text& item) { item = StringUtil::GetString(ReadPresentBlock(stream)); });
    case TYPE_BIN:
      return ReadSection(bins, size, [&](std::optional<Bytes>& item) { item = StreamUtil::ReadBlock(stream); });
  }
}

template <class Int, class Long, class Text>
Bytes PropertyTree<Int, Long, Text>::ToByteArray() const {
  ByteArrayOutputStream stream;
  ToByteArray(stream);
  return std::move(stream).ToByteArray();
}

template <class Int, class Long, class Text>
void PropertyTree<Int, Long, Text>::ToByteArray(OutputStream& stream) const {
  // TYPE_END is also the number of sections, and all of them are written, even without values. An
  // absent section is stored as count 0, like an empty one.
  StreamUtil::WriteInt(stream, TYPE_END);
  for (int type = 0; type < TYPE_END; ++type) {
    StreamUtil::WriteInt(stream, type);
    StreamUtil::WriteInt(stream, Size(type));
    Write(stream, type);
  }
}

template <class Int, class Long, class Text>
void PropertyTree<Int, Long, Text>::Write(OutputStream& stream, int type) const {
  switch (type) {
    case TYPE_PRO:
      // The length of a block stands before its bytes, so each child is first stored in memory.
      for (const PropertyTree& item : pros) StreamUtil::WriteBlock(stream, item.ToByteArray());
      return;
    case TYPE_INT:
      for (const Int& item : ints) StreamUtil::WriteInt(stream, item);
      return;
    case TYPE_LNG:
      for (const Long& item : lngs) StreamUtil::WriteLong(stream, item);
      return;
    case TYPE_STR:
      // For a SecureString the argument is a temporary plain string. It lives until the end of the
      // statement, so the span holds during the write.
      for (const Text& item : strs) StreamUtil::WriteBlock(stream, AsBytes(item));
      return;
    case TYPE_BIN:
      for (const std::optional<Bytes>& item : bins) StreamUtil::WriteBlock(stream, item);
      return;
  }
}

template <class Int, class Long, class Text>
int PropertyTree<Int, Long, Text>::Size(int type) const {
  switch (type) {
    case TYPE_PRO:
      return pros.Length();
    case TYPE_INT:
      return ints.Length();
    case TYPE_LNG:
      return lngs.Length();
    case TYPE_STR:
      return strs.Length();
    case TYPE_BIN:
      return bins.Length();
    default:
      return 0;
  }
}

template <class Int, class Long, class Text>
Property PropertyTree<Int, Long, Text>::ToProperty() const {
  Property plain({}, Section<std::int32_t>(ints), Section<std::int64_t>(lngs), Section<std::string>(strs), bins);
  // Each child needs its own conversion, so the presence of this section is carried over by hand;
  // the converting constructor does it for the others.
  if (pros.IsPresent()) plain.pros = Array<Property>();
  for (const PropertyTree& item : pros) plain.pros.push_back(item.ToProperty());
  return plain;
}

// The member templates are defined only in this file, so another set of holders needs its own line
// here.
template class PropertyTree<std::int32_t, std::int64_t, std::string>;
template class PropertyTree<SecureInt, SecureLong, SecureString>;
