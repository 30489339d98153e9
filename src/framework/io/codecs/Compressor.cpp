/*
 * Packs bytes with Huffman codes and unpacks them. Compress counts the bytes, joins the lightest
 * nodes into a tree, reads each byte's code off it and lets BitWriter store the tree and then the
 * codes. Expand goes the other way: ReadTree rebuilds the tree, and ReadCodes follows the bits
 * through it, with a table for the first steps. Both sides link nodes by index into one vector,
 * but BuildTree puts the root last and ReadTree puts it first.
 */
#include "framework/io/codecs/Compressor.h"

#include <array>
#include <cstring>
#include <vector>

#include "framework/io/codecs/EncodeUtil.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/JSystem.h"
#include "framework/runtime/Log.h"

namespace {

constexpr int VALUES = 256, COUNT_SIZE = 4;
constexpr int NONE = -1;

struct Node {
  int parent = NONE, left = NONE, right = NONE;
  int weight = 0;
  std::uint8_t value = 0;

  // A branch has at least a left child, so the left link alone decides.
  bool IsLeaf() const { return left == NONE; }
};

using Tree = std::vector<Node>;

void LogMillis(const char* what, std::int64_t start) {
  if (!Config::PRINT || !Config::LOG_COMPRESS) return;
  Log::Info(what + std::to_string(JSystem::CurrentTimeMillis() - start));
}

// Compress

/// Place in `roots` of the lightest node but `except`; of equals the last.
int FindLightest(const Tree& tree, const std::vector<int>& roots, int except = NONE) {
  int lightest = NONE;
  for (int i = 0; i < static_cast<int>(roots.size()); ++i) {
    if (i == except) continue;
    // With <= a tie goes to the later root, and joined nodes are appended, so they win over equal
    // leaves.
    if (lightest == NONE || tree[roots[i]].weight <= tree[roots[lightest]].weight) lightest = i;
  }
  return lightest;
}

int Join(Tree& tree, int left, int right) {
  const int parent = static_cast<int>(tree.size());
  tree.push_back({.left = left, .right = right, .weight = tree[left].weight + tree[right].weight});
  tree[left].parent = tree[right].parent = parent;
  return parent;
}

/// The root is the last node. Which nodes are joined first decides the codes, so it is part of the format.
Tree BuildTree(std::span<const std::uint8_t> data) {
  std::array<int, VALUES> weights{};
  for (std::uint8_t byte : data) ++weights[byte];

  Tree tree;
  std::vector<int> roots;
  for (int value = 0; value < VALUES; ++value) {
    if (weights[value] == 0) continue;
    roots.push_back(static_cast<int>(tree.size()));
    tree.push_back({.weight = weights[value], .value = static_cast<std::uint8_t>(value)});
  }
  // A lone byte value still needs a code of one bit, so its leaf becomes both children. Three
  // equal bytes take 20 bits of tree and 3 of codes: a count of 23 and 7 bytes in all.
  if (roots.size() == 1) Join(tree, roots[0], roots[0]);
  while (roots.size() > 1) {
    const int first = FindLightest(tree, roots), second = FindLightest(tree, roots, first);
    // The lightest goes right. Weights 1, 1 and 2 for a, b and c first join a and b; that node
    // ties with c and is taken first, so the codes are c 0, a 10 and b 11.
    const int joined = Join(tree, roots[second], roots[first]);
    // The larger index goes first, or the other one would shift.
    roots.erase(roots.begin() + std::max(first, second));
    roots.erase(roots.begin() + std::min(first, second));
    roots.push_back(joined);
  }
  return tree;
}

/// The steps from the root, the first one lowest: 0 left, 1 right. A tree over an int's worth of bytes is under 50
/// deep.
struct Code {
  std::uint64_t bits = 0;
  int length = 0;
};

std::array<Code, VALUES> MakeCodes(const Tree& tree) {
  std::array<Code, VALUES> codes;
  for (const Node& leaf : tree) {
    // BuildTree puts the leaves before the first branch.
    if (!leaf.IsLeaf()) break;
    Code& code = codes[leaf.value];
    for (const Node* node = &leaf; node->parent != NONE; node = &tree[node->parent]) {
      const bool isLeft = &tree[tree[node->parent].left] == node;
      // The climb starts at the leaf, so each step pushes the earlier ones up and the root's step
      // ends lowest.
      code.bits = code.bits << 1 | (isLeft ? 0 : 1);
      ++code.length;
    }
  }
  return codes;
}

class BitWriter {
 public:
  void Write(std::uint64_t bits, int length) {
    // At most 7 bits wait here between calls, so a code of under 50 bits fits into the 64.
    pending_ |= bits << pendingLength_;
    pendingLength_ += length;
    count_ += length;
    for (; pendingLength_ >= 8; pendingLength_ -= 8, pending_ >>= 8)
      data_.push_back(static_cast<std::uint8_t>(pending_));
  }

  /// The bit count and the bits.
  Bytes Finish() {
    if (pendingLength_ > 0) data_.push_back(static_cast<std::uint8_t>(pending_));
    std::ranges::copy(EncodeUtil::Encode(count_, true), data_.begin());
    return std::move(data_);
  }

 private:
  Bytes data_ = Bytes(COUNT_SIZE);
  std::uint64_t pending_ = 0;
  int pendingLength_ = 0;
  std::int32_t count_ = 0;
};

void WriteTree(BitWriter& writer, const Tree& tree, const Node& node) {
  if (node.IsLeaf()) {
    // Nine bits: the mark 1 lowest, then the value, so 0x41 is written as 0x83.
    writer.Write(1 | node.value << 1, 9);
    return;
  }
  for (int child : {node.left, node.right}) {
    writer.Write(0, 1);
    WriteTree(writer, tree, tree[child]);
  }
}

// Expand

/// No tree of 256 leaves is larger. Damaged data may say otherwise.
constexpr int MAX_NODES = 2 * VALUES - 1, MAX_DEPTH = VALUES - 1;

class BitReader {
 public:
  /// `padded` has PADDING bytes more than there are data, so that whole words can be read to the end.
  static constexpr int PADDING = sizeof(std::uint64_t);
  // Only borrows the bytes, so they must outlive the reader and its copies. length_ leaves the
  // padding out.
  explicit BitReader(const Bytes& padded) : data_(padded.data()), length_((padded.size() - PADDING) * 8) {}

  std::size_t Position() const { return position_; }
  std::size_t Length() const { return length_; }
  void Skip(int bits) { position_ += static_cast<std::size_t>(bits); }
  /// At least 56 bits, the next one lowest; zeros behind the end.
  std::uint64_t Peek() const {
    std::uint64_t bits;
    std::memcpy(&bits, data_ + position_ / 8, sizeof(bits));
    return bits >> position_ % 8;
  }

  int Read(int bits) {
    if (position_ + static_cast<std::size_t>(bits) > length_) throw EOFException("the code tree is cut off");
    const auto value = static_cast<int>(Peek() & ((1u << bits) - 1));
    Skip(bits);
    return value;
  }

 private:
  const std::uint8_t* data_;
  std::size_t length_, position_ = 0;
};

int ReadTree(BitReader& reader, Tree& tree, int depth = 0) {
  // Bounds the recursion as well as the vector, whatever the bits say.
  if (depth > MAX_DEPTH || tree.size() == MAX_NODES) throw IllegalFileException("the code tree is damaged");
  const int node = static_cast<int>(tree.size());
  tree.emplace_back();
  if (reader.Read(1) == 1) {
    tree[node].value = static_cast<std::uint8_t>(reader.Read(8));
    return node;
  }
  const int left = ReadTree(reader, tree, depth + 1);
  // A 1 here means no right child; ReadCodes gives up when a code leads there.
  const int right = reader.Read(1) == 0 ? ReadTree(reader, tree, depth + 1) : NONE;
  // Set by index once both subtrees are read, since the recursion may move the vector's nodes.
  tree[node].left = left;
  tree[node].right = right;
  return node;
}

/// Where the next SHORTCUT_BITS bits lead from the root, and how many of them it takes.
constexpr int SHORTCUT_BITS = 10;
struct Shortcut {
  int node = 0, length = 0;
};

std::vector<Shortcut> MakeShortcuts(const Tree& tree) {
  std::vector<Shortcut> shortcuts(1 << SHORTCUT_BITS);
  for (int bits = 0; bits < static_cast<int>(shortcuts.size()); ++bits) {
    Shortcut& shortcut = shortcuts[bits];
    // A code of 3 bits thus fills 128 entries, all with length 3, whatever the 7 bits behind it
    // are.
    while (shortcut.length < SHORTCUT_BITS && shortcut.node != NONE && !tree[shortcut.node].IsLeaf()) {
      shortcut.node = bits >> shortcut.length & 1 ? tree[shortcut.node].right : tree[shortcut.node].left;
      ++shortcut.length;
    }
  }
  return shortcuts;
}

std::optional<Bytes> ReadCodes(BitReader reader, const Tree& tree, std::size_t end) {
  // The count covers the tree too, so at least one code must lie between the tree and the end.
  if (reader.Position() >= end || end > reader.Length()) return std::nullopt;
  const std::vector<Shortcut> shortcuts = MakeShortcuts(tree);
  Bytes data;
  while (reader.Position() < end) {
    auto [node, length] = shortcuts[reader.Peek() & (shortcuts.size() - 1)];
    reader.Skip(length);
    // Codes longer than 10 bits go on step by step.
    while (node != NONE && !tree[node].IsLeaf()) {
      if (reader.Position() >= end) return std::nullopt;
      node = reader.Peek() & 1 ? tree[node].right : tree[node].left;
      reader.Skip(1);
    }
    // A shortcut can run past the end into filler bits; such a code is cut off.
    if (node == NONE || reader.Position() > end) return std::nullopt;
    data.push_back(tree[node].value);
  }
  return data;
}

}  // namespace

Bytes Compressor::Compress(std::span<const std::uint8_t> data) {
  if (data.empty()) return {};
  std::int64_t start = JSystem::CurrentTimeMillis();
  const Tree tree = BuildTree(data);
  const std::array<Code, VALUES> codes = MakeCodes(tree);
  LogMillis("符号化時間=", start);

  start = JSystem::CurrentTimeMillis();
  BitWriter writer;
  WriteTree(writer, tree, tree.back());
  for (std::uint8_t byte : data) writer.Write(codes[byte].bits, codes[byte].length);
  Bytes compressed = writer.Finish();
  LogMillis("圧縮時間=", start);
  return compressed;
}

std::optional<Bytes> Compressor::Expand(std::span<const std::uint8_t> data) {
  if (data.empty()) return Bytes();
  if (data.size() < COUNT_SIZE) throw EOFException("the bit count is cut off");
  const std::int64_t start = JSystem::CurrentTimeMillis();
  const std::int32_t count = EncodeUtil::ByteAryToInt(data, true);
  if (count < 0) return std::nullopt;

  Bytes padded(data.begin() + COUNT_SIZE, data.end());
  padded.resize(padded.size() + BitReader::PADDING);
  BitReader reader(padded);
  Tree tree;
  ReadTree(reader, tree);
  // A root that is a leaf takes no bits, so ReadCodes would never move forward.
  if (tree.front().IsLeaf()) throw IllegalFileException("the code tree is a single leaf");
  std::optional<Bytes> expanded = ReadCodes(reader, tree, static_cast<std::size_t>(count));
  LogMillis("解凍時間=", start);
  return expanded;
}
