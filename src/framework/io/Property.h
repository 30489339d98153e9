#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string>

#include "framework/io/Section.h"

class InputStream;
class OutputStream;

template <class Int, class Long, class Text>
class PropertyTree;
using Property = PropertyTree<std::int32_t, std::int64_t, std::string>;

/// What property trees have in common, whatever holds their values.
class PropertyBase {
 public:
  /// Sections in the order in which they are stored.
  enum Type { TYPE_PRO, TYPE_INT, TYPE_LNG, TYPE_STR, TYPE_BIN, TYPE_END };

  Section<std::optional<Bytes>> bins;

  virtual ~PropertyBase() = default;
  virtual Bytes ToByteArray() const = 0;
  virtual Property ToProperty() const = 0;

  static int GetTypeNum() { return TYPE_END; }
  /// "pro", "int", "lng", "str", "bin".
  static std::optional<std::string> GetTypeTag(int type);
  /// Frees large blocks after use; the section keeps its length.
  void DisposeBin();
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
  PropertyTree(Section<PropertyTree> pros, Section<std::int32_t> ints, Section<std::int64_t> lngs,
               Section<std::string> strs, Section<std::optional<Bytes>> bins);

  /// Lays stored values over the present ones. Whatever is wrong with the data, it throws and nothing has changed.
  void Load(std::span<const std::uint8_t> data);
  void Load(InputStream& stream);
  /// For saves of an older edition, which may end after any section.
  void Load_iOS_OLD(std::span<const std::uint8_t> data);

  Bytes ToByteArray() const override;
  void ToByteArray(OutputStream& stream) const;
  Property ToProperty() const override;
  /// Values in a section; 0 for no such section.
  int Size(int type) const;

 private:
  void Merge(InputStream& stream, int depth, bool mayEnd);
  void Read(InputStream& stream, int type, int size, int depth);
  void Write(OutputStream& stream, int type) const;
};

extern template class PropertyTree<std::int32_t, std::int64_t, std::string>;
