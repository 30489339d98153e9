/*
 * Packs small pictures into large textures. A page is cut into rows of fixed height, and each row
 * into stretches of its width; a Strip keeps the free parts in both directions. Add() finds or
 * makes a page, reserves a place and uploads the picture with a border around it. The place holds
 * its page alive and gives its stretch back when it ends. As that may happen on any thread,
 * FindPage() and the destructor of TexturePlace change the rows under pagesMutex.
 */
#include "engine/render/TexturePage.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <cstring>
#include <mutex>

#include "engine/render/Draw.h"

namespace engine {
namespace {

constexpr int PAGE_SIZE = 1024;                   // 4 MB
constexpr int MAX_WIDTH = 512, MAX_HEIGHT = 256;  // larger pictures would leave much of a page empty
constexpr int ROW_STEP = 16;                      // rows of few heights fit the next picture more often
constexpr int BORDER = 1;                         // repeats the edge, as smooth drawing reads half a pixel beyond it

// Never destroyed: static objects give their places back while the program ends.
std::mutex& pagesMutex = *new std::mutex;
// Weak, so that a page goes away with the last place on it.
std::vector<std::weak_ptr<TexturePage>>& pages = *new std::vector<std::weak_ptr<TexturePage>>;

// The clamp repeats the lowest and highest row, and the copies of 4 bytes repeat the first and
// last pixel of each row. They fit a BORDER of 1, so a wider one needs more copies here.
Pixmap WithBorder(const Pixmap& picture) {
  Pixmap framed(picture.width + 2 * BORDER, picture.height + 2 * BORDER);
  const std::size_t row = std::size_t(picture.width) * 4;
  for (int y = 0; y < framed.height; ++y) {
    const std::uint8_t* from = &picture.rgba[row * std::clamp(y - BORDER, 0, picture.height - 1)];
    std::uint8_t* to = &framed.rgba[std::size_t(y) * framed.width * 4];
    std::memcpy(to, from, 4);
    std::memcpy(to + 4, from, row);
    std::memcpy(to + 4 + row, from + row - 4, 4);
  }
  return framed;
}

}  // namespace

TexturePlace::~TexturePlace() {
  // No page was assigned, so there is nothing to give back.
  if (!page_) return;
  const std::lock_guard lock(pagesMutex);
  page_->Free(*this);
}

// Leaves the border out: a picture 64 wide at x_ = 0 has width_ 66, so it begins at 1 / 1024 and
// spans 64 / 1024.
TextureView TexturePlace::View() const {
  const auto part = [](int pixels) { return static_cast<float>(pixels) / PAGE_SIZE; };
  return {page_->texture_.Get(),
          {part(x_ + BORDER), part(y_ + BORDER)},
          {part(width_ - 2 * BORDER), part(height_ - 2 * BORDER)}};
}

std::optional<int> TexturePage::Strip::Take(int length) {
  const auto gap = std::ranges::find_if(gaps_, [&](const auto& candidate) { return candidate.second >= length; });
  if (gap == gaps_.end()) return {};
  // Copied, as erasing the gap ends the entry it points to.
  const auto [start, room] = *gap;
  gaps_.erase(gap);
  if (room > length) gaps_[start + length] = room - length;
  return start;
}

// Joins the stretch with the gaps on both sides, so that no two gaps ever touch. With gaps of 66
// at 0 and 892 at 132, giving back 66 at 66 first makes 958 and then one gap of 1024.
void TexturePage::Strip::Give(int start, int length) {
  if (const auto after = gaps_.find(start + length); after != gaps_.end()) {
    length += after->second;
    gaps_.erase(after);
  }
  const auto next = gaps_.upper_bound(start);
  if (next != gaps_.begin()) {
    const auto before = std::prev(next);
    if (before->first + before->second == start) {
      before->second += length;
      return;
    }
  }
  gaps_[start] = length;
}

std::shared_ptr<const TexturePlace> TexturePage::Add(const Pixmap& picture) {
  if (picture.width > MAX_WIDTH || picture.height > MAX_HEIGHT) return nullptr;
  const auto place = std::make_shared<TexturePlace>();
  place->width_ = picture.width + 2 * BORDER;
  place->height_ = picture.height + 2 * BORDER;
  place->page_ = FindPage(*place);
  place->page_->Upload(*place, WithBorder(picture));
  return place;
}

std::shared_ptr<TexturePage> TexturePage::FindPage(TexturePlace& place) {
  const std::lock_guard lock(pagesMutex);
  std::erase_if(pages, [](const auto& page) { return page.expired(); });
  for (const auto& known : pages) {
    // The page may have ended since the expired ones were removed. One whose texture gives 0 can't
    // be drawn from and is passed over.
    const std::shared_ptr<TexturePage> page = known.lock();
    if (page && page->texture_.Get() != 0 && page->Find(place)) return page;
  }
  const auto page = std::make_shared<TexturePage>();
  // Always fits: the largest place is 514 x 258, which takes a row of 272 on an empty page.
  page->Find(place);
  pages.push_back(page);
  return page;
}

TexturePage::TexturePage() : texture_(GlName::Kind::Texture), heights_(PAGE_SIZE) {
  glBindTexture(GL_TEXTURE_2D, texture_.Get());
  glTexStorage2D(GL_TEXTURE_2D, 1, GL_RGBA8, PAGE_SIZE, PAGE_SIZE);
}

bool TexturePage::Find(TexturePlace& place) {
  // Rounds up to full steps: a picture 30 high needs 32 with its border and gets 32, one 31 high
  // needs 33 and gets 48. Rows of just this height are tried first, then a new row, and taller
  // rows last, as they waste space.
  const int height = (place.height_ + ROW_STEP - 1) / ROW_STEP * ROW_STEP;
  for (auto& [y, row] : rows_) {
    if (row.height == height && FindInRow(y, row, place)) return true;
  }
  if (const std::optional<int> y = heights_.Take(height)) {
    return FindInRow(*y, rows_.emplace(*y, Row{height, Strip(PAGE_SIZE)}).first->second, place);
  }
  return std::ranges::any_of(
      rows_, [&](auto& entry) { return entry.second.height > height && FindInRow(entry.first, entry.second, place); });
}

// Writes the position only on success, so a failed try leaves the place free for the next row or
// page.
bool TexturePage::FindInRow(int y, Row& row, TexturePlace& place) {
  const std::optional<int> x = row.columns.Take(place.width_);
  if (!x) return false;
  place.x_ = *x;
  place.y_ = y;
  ++row.pictures;
  return true;
}

void TexturePage::Free(const TexturePlace& place) {
  Row& row = rows_.at(place.y_);
  row.columns.Give(place.x_, place.width_);
  // An empty row returns its height, so that rows of other heights can be cut there. Its height is
  // read before erase() destroys it.
  if (--row.pictures > 0) return;
  heights_.Give(place.y_, row.height);
  rows_.erase(place.y_);
}

void TexturePage::Upload(const TexturePlace& place, const Pixmap& picture) const {
  Flush();  // what was drawn so far may show the picture that had the place before
  glBindTexture(GL_TEXTURE_2D, texture_.Get());
  glTexSubImage2D(GL_TEXTURE_2D, 0, place.x_, place.y_, picture.width, picture.height, GL_RGBA, GL_UNSIGNED_BYTE,
                  picture.rgba.data());
}

}  // namespace engine
