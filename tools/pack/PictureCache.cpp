/*
 * Keeps rendered pictures as PNG in memory and in a folder, named by the digest of what they are
 * made from. Add only collects orders; MakeAll then loads or renders them all on several threads
 * and clears out old files. Get throws for a digest that hasn't been filled in by then.
 */
#include "tools/pack/PictureCache.h"

#include <algorithm>
#include <atomic>
#include <filesystem>
#include <mutex>
#include <thread>

#include "engine/system/Files.h"
#include "framework/io/codecs/MD5.h"

namespace pack {

namespace {

namespace fs = std::filesystem;

/// To be raised when the same source gives another picture than before.
constexpr int VERSION = 1;
// Counted from the last use, because Load renews the time of a file.
constexpr std::chrono::hours KEEP_UNUSED{24 * 30};

std::string SizeWord(Size size) { return std::to_string(size.width) + "x" + std::to_string(size.height) + " "; }

// Covers everything that shapes the picture, but not the drawing's place: equal drawings from two
// files share one picture.
std::string Digest(const PictureCache::Order& order) {
  const std::string text =
      std::to_string(VERSION) + " " + SizeWord(order.size) + SizeWord(order.pixels) + order.drawing.svg;
  return MD5::GetValue({reinterpret_cast<const std::uint8_t*>(text.data()), text.size()});
}

/// Runs `work` with the numbers below `count` on all cores and throws what the first failing one threw.
template <class Work>
void ForEachOnAllCores(int count, Work work) {
  // Threads draw the next number from here, so a slow picture doesn't hold up the others.
  std::atomic<int> next = 0;
  std::mutex lock;
  int failedIndex = count;
  std::exception_ptr failure;
  const auto run = [&] {
    for (int index; (index = next++) < count;) {
      try {
        work(index);
      } catch (...) {
        const std::lock_guard guard(lock);
        // The lowest failing index wins, and the rest still run, so the same error is reported
        // however the threads are timed.
        if (index < failedIndex) failure = std::current_exception(), failedIndex = index;
      }
    }
  };
  {
    // The jthreads join at the end of this block, so `failure` can be read below without the lock.
    std::vector<std::jthread> threads;
    for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); ++i) threads.emplace_back(run);
  }
  if (failure) std::rethrow_exception(failure);
}

}  // namespace

PictureCache::PictureCache(std::string folder) : folder_(std::move(folder)) { fs::create_directories(folder_); }

std::string PictureCache::Add(Order order) {
  std::string digest = Digest(order);
  // An order with a known digest is dropped, as it would give the same picture.
  orders_.emplace(digest, std::move(order));
  return digest;
}

void PictureCache::MakeAll() {
  std::vector<std::pair<const std::string*, Bytes*>> pictures;
  // All entries are created before the threads start. Map nodes don't move, so each thread can
  // fill its own Bytes without a lock.
  for (const auto& [digest, order] : orders_) pictures.emplace_back(&digest, &pictures_[digest]);
  ForEachOnAllCores(static_cast<int>(pictures.size()), [&](int index) {
    const auto& [digest, picture] = pictures[static_cast<std::size_t>(index)];
    if (Load(*digest, *picture)) return;
    const Order& order = orders_.at(*digest);
    *picture = EncodePng(Render(order.drawing, order.size, order.pixels));
    Save(*digest, *picture);
  });
  RemoveOld();
}

bool PictureCache::Load(const std::string& digest, Bytes& picture) const {
  std::optional<Bytes> content = engine::Files::Read(Path(digest));
  // An empty file counts as missing and is rendered again.
  if (!content || content->empty()) return false;
  std::error_code ignored;
  fs::last_write_time(Path(digest), fs::file_time_type::clock::now(), ignored);
  picture = *std::move(content);
  return true;
}

void PictureCache::Save(const std::string& digest, const Bytes& picture) const {
  engine::Files::Replace(Path(digest), picture);
}

void PictureCache::RemoveOld() const {
  const auto oldest = fs::file_time_type::clock::now() - KEEP_UNUSED;
  std::error_code ignored;
  for (const auto& file : fs::directory_iterator(folder_)) {
    if (file.last_write_time(ignored) < oldest) fs::remove(file.path(), ignored);
  }
}

}  // namespace pack
