/*
 * Reads and writes property trees as nested binary sections. Load works on a copy of the tree:
 * Merge reads the section count, MergeSection picks the reader for each type, and ReadSection fits
 * the stored values into the existing shape. Child trees recurse through OpenBlock, each confined
 * to its own block. Only when everything has been read does the copy replace the tree. Writing
 * visits the same types in order and turns each child into a block of bytes first.
 */
#include "framework/io/saves/Property.h"

#include <array>

#include "base/Text.h"
#include "framework/io/masked/SecureProperty.h"
#include "framework/io/streams/StreamUtil.h"
#include "framework/runtime/text/StringUtil.h"

namespace {

// Bounds the recursion of Merge on damaged data. The root has depth 0, so 64 levels of children
// are accepted and the next one throws.
constexpr int MAX_DEPTH = 64;

/// What the data have beyond a present section is read and dropped. An absent one grows as far as the data reach.
template <class T, class ReadItem>
void ReadSection(Section<T>& section, int size, ReadItem readItem) {
  // With 3 values present and 5 stored, indexes 0 to 2 are overwritten, while the other two are
  // read into a temporary and dropped, which leaves the stream at the next section. With 2 stored,
  // the third value keeps its default.
  const bool grows = !section.IsPresent();
  // A negative count throws only here; for a present section the loop simply doesn't run and the
  // values stay.
  if (grows && size < 0) throw ArgumentOutOfRangeException("a section of " + std::to_string(size) + " values");
  if (grows) section = Array<T>();
  const int known = section.Length();
  for (int i = 0; i < size; ++i) {
    if (i < known) {
      readItem(section[i], true);
      continue;
    }
    T item{};
    readItem(item, grows);
    // Appended one by one: size comes from the data and may be huge, so no space is reserved from
    // it.
    if (grows) section.push_back(std::move(item));
  }
}

/// A tree's block. One in memory is read where it lies: copies would add up, level by level.
ByteArrayInputStream OpenBlock(InputStream& stream) {
  const int size = StreamUtil::ReadInt(stream);
  if (size == -1) throw ArgumentNullException("a tree without content");
  auto* const memory = dynamic_cast<ByteArrayInputStream*>(&stream);
  // A bad size must not reach first() below, which is undefined for more bytes than the span has.
  if (!memory || size < 0 || size > memory->Available()) return ByteArrayInputStream(*StreamUtil::Read(stream, size));
  const std::span<const std::uint8_t> block = memory->Rest().first(size);
  // Moves the outer stream past the whole block, so that values the child leaves unread can't
  // shift what follows.
  memory->Skip(size);
  return ByteArrayInputStream(block);
}

// The block is read even when the text isn't needed, to keep the stream in step. In that case it
// isn't decoded, and a null one is accepted.
std::string ReadText(InputStream& stream, bool needed) {
  const std::optional<Bytes> block = StreamUtil::Read(stream, true);
  if (!needed) return {};
  if (!block) throw ArgumentNullException("a text without content");
  return StringUtil::GetString(*block);
}

void WriteText(OutputStream& stream, const std::string& text) { StreamUtil::Write(stream, BytesOf(text), true); }

}  // namespace

std::optional<std::string> PropertyBase::GetTypeTag(int type) {
  static constexpr std::array TAGS = {"pro", "int", "lng", "str", "bin"};
  if (type < 0 || type >= TYPE_END) return std::nullopt;
  return TAGS[static_cast<std::size_t>(type)];
}

void PropertyBase::DisposeBin() {
  // An empty block rather than nullopt, so the bin still counts as having content.
  for (std::optional<Bytes>& bin : bins) bin = Bytes();
}

template <class Int, class Long, class Text>
PropertyTree<Int, Long, Text>::PropertyTree(Section<PropertyTree> pros, Section<Int> ints, Section<Long> lngs,
                                            Section<Text> strs, Section<std::optional<Bytes>> bins)
    : PropertyBase(std::move(bins)),
      pros(std::move(pros)),
      ints(std::move(ints)),
      lngs(std::move(lngs)),
      strs(std::move(strs)) {}

template <class Int, class Long, class Text>
void PropertyTree<Int, Long, Text>::Load(std::span<const std::uint8_t> data) {
  ByteArrayInputStream stream(data);
  Load(stream);
}

template <class Int, class Long, class Text>
void PropertyTree<Int, Long, Text>::Load_iOS_OLD(std::span<const std::uint8_t> data) {
  ByteArrayInputStream stream(data);
  Load_iOS_OLD(stream);
}

template <class Int, class Long, class Text>
void PropertyTree<Int, Long, Text>::LoadWhole(InputStream& stream, bool mayEnd) {
  // Merge overwrites values in place, so a throw halfway would leave a mixed tree if it worked on
  // this one.
  PropertyTree loaded = *this;
  loaded.Merge(stream, 0, mayEnd);
  *this = std::move(loaded);
}

template <class Int, class Long, class Text>
void PropertyTree<Int, Long, Text>::Merge(InputStream& stream, int depth, bool mayEnd) {
  if (depth > MAX_DEPTH) throw IllegalFileException("trees nested too deep");
  const int sections = StreamUtil::ReadInt(stream);
  for (int i = 0; i < sections; ++i) {
    // Checked only between sections: data may end there, and the sections that didn't come keep
    // their current values. A section that has begun must be complete.
    if (mayEnd && stream.Available() < 1) return;
    const int type = StreamUtil::ReadInt(stream);
    const int size = StreamUtil::ReadInt(stream);
    MergeSection(stream, type, size, depth);
  }
}

template <class Int, class Long, class Text>
void PropertyTree<Int, Long, Text>::MergeSection(InputStream& stream, int type, int size, int depth) {
  switch (type) {
    case TYPE_PRO:
      return ReadSection(pros, size, [&](PropertyTree& item, bool) {
        ByteArrayInputStream block = OpenBlock(stream);
        // Merges into the existing child, so what its block doesn't contain keeps the child's
        // defaults. Children may not end early, even in the older edition's data.
        item.Merge(block, depth + 1, false);
      });
    case TYPE_INT:
      return ReadSection(ints, size, [&](Int& item, bool) { item = StreamUtil::ReadInt(stream); });
    case TYPE_LNG:
      return ReadSection(lngs, size, [&](Long& item, bool) { item = StreamUtil::ReadLong(stream); });
    case TYPE_STR:
      return ReadSection(strs, size, [&](Text& item, bool kept) { item = ReadText(stream, kept); });
    case TYPE_BIN:
      return ReadSection(bins, size, [&](std::optional<Bytes>& item, bool) { item = StreamUtil::Read(stream, true); });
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
  // The count is written even for empty sections: a tree without values takes 4 + 5 * 8 = 44
  // bytes, the count and then type and size five times.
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
      // Each child is built in a buffer of its own because its length precedes it, so deep values
      // are copied once per level.
      for (const PropertyTree& item : pros) StreamUtil::Write(stream, item.ToByteArray(), true);
      return;
    case TYPE_INT:
      for (const Int& item : ints) StreamUtil::WriteInt(stream, item);
      return;
    case TYPE_LNG:
      for (const Long& item : lngs) StreamUtil::WriteLong(stream, item);
      return;
    case TYPE_STR:
      for (const Text& item : strs) WriteText(stream, item);
      return;
    case TYPE_BIN:
      for (const std::optional<Bytes>& item : bins) StreamUtil::Write(stream, item, true);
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

// The member templates are defined in this file, so another combination of value types has to be
// instantiated here or it won't link.
template class PropertyTree<std::int32_t, std::int64_t, std::string>;
template class PropertyTree<SecureInt, SecureLong, SecureString>;
