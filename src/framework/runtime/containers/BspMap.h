#pragma once

#include <algorithm>
#include <concepts>
#include <map>
#include <unordered_map>
#include <utility>

#include "base/Array.h"
#include "base/Ref.h"
#include "framework/runtime/geometry/RectF.h"

/// Cells of a BspMap, from the first to the last column and row.
struct BspRange {
  int X1, Y1, X2, Y2;

  bool operator==(const BspRange&) const = default;
  bool Contains(int x, int y) const { return X1 <= x && x <= X2 && Y1 <= y && y <= Y2; }
};

class IBspObject {
 public:
  virtual ~IBspObject() = default;
  /// Where the object is; false when it is nowhere.
  virtual bool GetBspRect(RectF& rect) const = 0;
};

/// Finds what lies in an area among many objects that move, each an IBspObject. The plane is cut into cells; an object
/// is found in each cell that it touches.
template <class T>
class BspMap {
 public:
  /// The size of a cell.
  BspMap(int width, int height);

  /// Nothing for an object that is nowhere.
  void Add(const Ref<T>& contents);
  void Remove(const Ref<T>& contents);
  /// After an object has moved; adds one that isn't there yet. One that is nowhere now stays where it was.
  void Update(const Ref<T>& contents);

  /// Each object once, by rows and columns.
  Array<Ref<T>> GetRange(float x, float y, float width, float height);
  /// The same into a list that is used again and again; returns their number.
  int GetRange(float x, float y, float width, float height, Array<Ref<T>>& found);
  BspRange GetBspPoints(const RectF& rect) const;
  void Expand(const BspRange& /*range*/) {}

  int Count() const { return list_.Length(); }
  /// In the order in which they were added.
  const Ref<T>& operator[](int index) const { return list_[index]; }

 private:
  struct BspContents {
    Ref<T> contents;
    BspRange range;
    unsigned query;  // the last one that found it
  };
  using Cell = std::pair<int, int>;  // row, column

  template <class Visit>
  static void ForEachCell(const BspRange& range, Visit visit);
  static int GetCell(float position, int size);
  void Enter(BspContents& entry, Cell cell);
  void Leave(BspContents& entry, Cell cell);

  int bspWidth_, bspHeight_;
  std::map<Cell, Array<BspContents*>> nodes_;
  std::unordered_map<T*, BspContents> entries_;
  Array<Ref<T>> list_;
  unsigned query_ = 0;
};

template <class T>
BspMap<T>::BspMap(int width, int height) : bspWidth_(width), bspHeight_(height) {
  if (width < 1 || height < 1) throw ArgumentOutOfRangeException("cells without size");
}

template <class T>
void BspMap<T>::Add(const Ref<T>& contents) {
  RectF rect;
  if (!contents->GetBspRect(rect) || entries_.contains(contents.get())) return;
  BspContents& entry = entries_[contents.get()] = {contents, GetBspPoints(rect), query_};
  ForEachCell(entry.range, [&](Cell cell) { Enter(entry, cell); });
  list_.push_back(contents);
}

template <class T>
void BspMap<T>::Remove(const Ref<T>& contents) {
  const auto found = entries_.find(contents.get());
  if (found == entries_.end()) return;
  ForEachCell(found->second.range, [&](Cell cell) { Leave(found->second, cell); });
  entries_.erase(found);
  list_.erase(std::ranges::find(list_, contents));
}

template <class T>
void BspMap<T>::Update(const Ref<T>& contents) {
  const auto found = entries_.find(contents.get());
  if (found == entries_.end()) return Add(contents);
  RectF rect;
  if (!contents->GetBspRect(rect)) return;
  BspContents& entry = found->second;
  const BspRange before = entry.range, now = GetBspPoints(rect);
  if (now == before) return;
  ForEachCell(before, [&](Cell cell) {
    if (!now.Contains(cell.second, cell.first)) Leave(entry, cell);
  });
  ForEachCell(now, [&](Cell cell) {
    if (!before.Contains(cell.second, cell.first)) Enter(entry, cell);
  });
  entry.range = now;
}

template <class T>
Array<Ref<T>> BspMap<T>::GetRange(float x, float y, float width, float height) {
  Array<Ref<T>> found;
  GetRange(x, y, width, height, found);
  return found;
}

template <class T>
int BspMap<T>::GetRange(float x, float y, float width, float height, Array<Ref<T>>& found) {
  const BspRange range = GetBspPoints({x, y, width, height});
  found.clear();
  if (range.X2 < range.X1 || range.Y2 < range.Y1) return 0;
  ++query_;
  const auto end = nodes_.upper_bound({range.Y2, range.X2});
  for (auto node = nodes_.lower_bound({range.Y1, range.X1}); node != end; ++node) {
    if (!range.Contains(node->first.second, node->first.first)) continue;
    for (BspContents* entry : node->second) {
      if (std::exchange(entry->query, query_) != query_) found.push_back(entry->contents);
    }
  }
  return found.Length();
}

template <class T>
BspRange BspMap<T>::GetBspPoints(const RectF& rect) const {
  return {GetCell(rect.X, bspWidth_), GetCell(rect.Y, bspHeight_), GetCell(rect.Right() - 1, bspWidth_),
          GetCell(rect.Bottom() - 1, bspHeight_)};
}

template <class T>
int BspMap<T>::GetCell(float position, int size) {
  const int cut = ToInt(position);
  return cut >= 0 ? cut / size : -1 - -cut / size;
}

template <class T>
template <class Visit>
void BspMap<T>::ForEachCell(const BspRange& range, Visit visit) {
  for (int y = range.Y1; y <= range.Y2; ++y) {
    for (int x = range.X1; x <= range.X2; ++x) visit(Cell(y, x));
  }
}

template <class T>
void BspMap<T>::Enter(BspContents& entry, Cell cell) {
  nodes_[cell].push_back(&entry);
}

template <class T>
void BspMap<T>::Leave(BspContents& entry, Cell cell) {
  const auto node = nodes_.find(cell);
  std::erase(node->second, &entry);
  if (node->second.empty()) nodes_.erase(node);
}
