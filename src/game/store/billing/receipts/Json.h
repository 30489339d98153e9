#pragma once

#include <array>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/Array.h"

struct StoreProduct;

/// Reads and writes the flat, JSON-shaped texts of products and purchases. It is no general parser.
class Json {
 public:
  /// What follows the first `"key":`, or else `"key"=`: a text up to the next quote, or a run of digits and points.
  /// Other values, such as true or -1, read as empty.
  static std::optional<std::string> ReadJSon(std::string_view json, std::string_view key);
  /// The same for one separator only.
  static std::optional<std::string> ReadMember(std::string_view json, std::string_view key, char separator = ':');

  /// One member. Escapes in `value` are resolved; a decimal number gets no quotes.
  static std::string Record(std::string_view name, std::string_view value);
  static std::string MakeJson(const Array<std::string>& records);

  /// Throws for a product that the store has no details of.
  static std::string GetDetailJson(const StoreProduct& product);
  /// The members of a purchase in their fixed order, out of a receipt that may nest them in escaped texts.
  static std::string AdjustJson(std::string_view receipt);
  /// None when the product has no receipt.
  static std::optional<std::string> AdjustJson(const StoreProduct& product);

  /// Details of the product, the purchase, and its signature. None when the receipt names none of `products`.
  using Tracking = std::array<std::string, 3>;
  static std::optional<Tracking> GetSendPurchaseTracking(std::string_view receipt,
                                                         const std::vector<StoreProduct>& products);
};
