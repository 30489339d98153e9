#pragma once

#include <memory>
#include <span>
#include <utility>

#include "base/Array.h"

/// Bytes that several holders share and nobody changes. A part of them keeps the whole alive.
class SharedBytes : public std::span<const std::uint8_t> {
 public:
  SharedBytes() = default;
  SharedBytes(Bytes bytes) : SharedBytes(std::make_shared<const Bytes>(std::move(bytes))) {}

  SharedBytes Part(std::size_t offset, std::size_t size) const { return {owner_, subspan(offset, size)}; }
  Bytes Copy() const { return Bytes(begin(), end()); }

 private:
  explicit SharedBytes(std::shared_ptr<const Bytes> owner) : span(*owner), owner_(std::move(owner)) {}
  SharedBytes(std::shared_ptr<const Bytes> owner, span part) : span(part), owner_(std::move(owner)) {}

  std::shared_ptr<const Bytes> owner_;
};
