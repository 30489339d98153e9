#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string>

#include "framework/io/saves/Section.h"

class InputStream;
class OutputStream;

template <class Int, class Long, class Text>
class PropertyTree;
using Property = PropertyTree<std::int32_t, std::int64_t, std::string>;

/// Base class of property trees, independent of their value storage.
class PropertyBase {
 public:
  /// Sections in the order in which they are stored.
  enum Type { TYPE_PRO, TYPE_INT, TYPE_LNG, TYPE_STR, TYPE_BIN, TYPE_END };

  Section<std::optional<Bytes>> bins;

  virtual Bytes ToByteArray() const = 0;
  virtual Property ToProperty() const = 0;

  static int GetTypeNum() { return TYPE_END; }
  /// "pro", "int", "lng", "str", "bin".
  static std::optional<std::string> GetTypeTag(int type);
  /// Frees large blocks after use; the section keeps its length.
  void DisposeBin();

  virtual ~PropertyBase() = default;

 protected:
  explicit PropertyBase(Section<std::optional<Bytes>> bins = {}) : bins(std::move(bins)) {}
  PropertyBase(const PropertyBase&) = default;
  PropertyBase(PropertyBase&&) = default;
  PropertyBase& operator=(const PropertyBase&) = default;
  PropertyBase& operator=(PropertyBase&&) = default;
};

/// The container in which a save lives: five sections of values, edited in place by index. Its owner gives it the shape
/// and the defaults; what is stored is loaded into that shape, so that data of older and newer versions fit. Stored as
/// an int32 section count and, for each section, int32 type, int32 count and the values; trees, texts and bins are
/// blocks.
template <class Int, class Long, class Text>
class PropertyTree : public PropertyBase {
 public:
  Section<PropertyTree> pros;
  Section<Int> ints;
  Section<Long> lngs;
  Section<Text> strs;

  PropertyTree() = default;
  /// A section is given as plain or as masked values; {} is an absent one.
  PropertyTree(Section<PropertyTree> pros, Section<Int> ints, Section<Long> lngs, Section<Text> strs,
               Section<std::optional<Bytes>> bins);
  /// A plain tree from a masked one, or the other way round.
  template <class OtherInt, class OtherLong, class OtherText>
  PropertyTree(const PropertyTree<OtherInt, OtherLong, OtherText>& other)
      : PropertyTree(other.pros, other.ints, other.lngs, other.strs, other.bins) {}

  void SetData(Section<PropertyTree> data) { pros = std::move(data); }
  void SetData(Section<Int> data) { ints = std::move(data); }
  void SetData(Section<Long> data) { lngs = std::move(data); }
  void SetData(Section<Text> data) { strs = std::move(data); }
  void SetData(Section<std::optional<Bytes>> data) { bins = std::move(data); }

  /// Overlays stored values on the current ones. Damaged data throw and change nothing.
  void Load(std::span<const std::uint8_t> data);
  void Load(InputStream& stream) { LoadWhole(stream, false); }
  /// For saves of an older edition, which may end after any section.
  void Load_iOS_OLD(std::span<const std::uint8_t> data);
  void Load_iOS_OLD(InputStream& stream) { LoadWhole(stream, true); }

  Bytes ToByteArray() const override;
  void ToByteArray(OutputStream& stream) const;
  Property ToProperty() const override { return *this; }
  Property Get() const { return *this; }

  // The values of one section. A type that doesn't exist has none.
  int Size(int type) const;
  void Write(OutputStream& stream, int type) const;
  void Read(InputStream& stream, int type, int size) { MergeSection(stream, type, size, 0); }
  void Read_iOS_OLD(InputStream& stream, int type, int size) { Read(stream, type, size); }

 private:
  void LoadWhole(InputStream& stream, bool mayEnd);
  void Merge(InputStream& stream, int depth, bool mayEnd);
  void MergeSection(InputStream& stream, int type, int size, int depth);
};

extern template class PropertyTree<std::int32_t, std::int64_t, std::string>;
