#pragma once

#include <cstdint>
#include <string_view>

#include "framework/graphics/Graphics.h"

class SubForm;

inline constexpr int SHOP_TEXT_CENTERED = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;

/// A shop's window, 224 wide, with its bar and the status strip. Leaves the origin at the window's corner.
void DrawShopWindow(Graphics& g, int height, int barColor, int offsetY = 0);
/// In white, in the middle of that bar.
void DrawShopTitle(Graphics& g, std::string_view title);
/// The title plate of a mini window that is 200 wide.
void DrawShopPlate(Graphics& g, std::string_view title);
/// A price that ends at `right`, behind its currency's icon; red when the company has less.
void DrawPriceTag(Graphics& g, std::int64_t price, int currency, int right, int y, bool spins = true);
/// The coin, turning or at rest.
void DrawShopCoin(Graphics& g, int x, int y, bool spins);
/// "stock/capacity" of the item box, with the slash on `centerX`.
void DrawItemStock(Graphics& g, int centerX, int y, bool isRedWhenOver = false);

/// The assistant says that coins are lacking, and the store opens.
void OpenStoreForLackingCoins();
void HideCursorBelow(const SubForm& screen);
