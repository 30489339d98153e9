/*
 * Builds a copy of a tree whose values and bins fit together, in up to five passes that take the
 * lock for short stretches. The first pass packs the bins singly and repeats this if an update
 * came in between. Compare then matches the last two packings and counts a miss for each bin that
 * differs. Later passes pack the bins with misses together with the values in one stretch, and the
 * rest singly.
 */
#include "framework/io/saves/SaveSnapshot.h"

#include <algorithm>
#include <utility>

#include "base/Finally.h"
#include "framework/runtime/Host.h"

namespace {

/// In this pass every bin is packed in one go.
constexpr int LAST_PASS = 5;

}  // namespace

std::optional<Property> SaveSnapshot::MakeSaveData() {
  // Copying the tree's bins gives both lists their length; the contents are replaced by packings.
  if (!BetweenUpdates([this] { earlier_ = latest_ = tree_.bins; })) return std::nullopt;
  for (int id = 0; id < latest_.Length(); ++id) log_.Bins.push_back({id});

  while (++log_.TryCount <= LAST_PASS) {
    Outcome outcome = log_.TryCount == 1 ? FirstPass() : LaterPass();
    if (outcome == Outcome::Spoiled) outcome = Compare();
    if (outcome == Outcome::Abandoned) return std::nullopt;
    if (outcome == Outcome::Spoiled) continue;
    copy_.bins = std::move(latest_);
    return std::move(copy_);
  }
  throw InvalidOperationException("serialize failure (full syncro)");
}

SaveSnapshot::Outcome SaveSnapshot::FirstPass() {
  const Outcome outcome = Attempt();
  if (outcome != Outcome::Spoiled) return outcome;
  earlier_ = latest_;
  return Attempt();
}

SaveSnapshot::Outcome SaveSnapshot::Attempt() {
  owner_.WaitSaveForm();
  std::int64_t turns = 0;
  const auto begin = [&] {
    // Read under the lock and before the values are copied, so any update after the copy shows as
    // a changed number.
    turns = lock_.Turns();
    CopyValues();
  };
  if (!BetweenUpdates(begin)) return Outcome::Abandoned;

  bool failed = false;
  for (int id = 0; id < latest_.Length(); ++id) {
    try {
      if (!BetweenUpdates([&] { latest_[id] = steps_.pack(id); })) return Outcome::Abandoned;
    } catch (const ThreadAbortException&) {
      throw;
    } catch (const std::exception&) {
      // The game may have changed since prePack. If not, the next pass fails too and ends the save.
      latest_[id].reset();
      // Rules out Accepted even when no update came; Compare then counts the emptied bin as a
      // miss.
      failed = true;
    }
  }
  steps_.postPack(latest_);
  // An unchanged number means that values and bins belong to the same state, so one packing is
  // enough.
  return failed || lock_.Turns() != turns ? Outcome::Spoiled : Outcome::Accepted;
}

SaveSnapshot::Outcome SaveSnapshot::LaterPass() {
  if (log_.TryCount == LAST_PASS) {
    // With a miss on every bin, packRestless takes them all in a single stretch.
    for (AutoSaveLogData::Bin& bin : log_.Bins) ++bin.misses;
  }
  owner_.WaitSaveForm();
  const auto packRestless = [this] {
    CopyValues();
    for (const auto& [id, misses] : log_.Bins) {
      // Packed in the same stretch as the values, so it needs no second packing: both lists get
      // the same block and Compare accepts it.
      if (misses > 0 && !owner_.IsBreak()) earlier_[id] = latest_[id] = steps_.pack(id);
    }
  };
  if (!BetweenUpdates(packRestless) || owner_.IsBreak()) return Outcome::Abandoned;

  for (const AutoSaveLogData::Bin& bin : log_.Bins) {
    const auto packAgain = [&] { earlier_[bin.id] = std::exchange(latest_[bin.id], steps_.pack(bin.id)); };
    if (bin.misses == 0 && !BetweenUpdates(packAgain)) return Outcome::Abandoned;
  }
  steps_.postPack(latest_);
  return Outcome::Spoiled;  // until the comparison says otherwise
}

SaveSnapshot::Outcome SaveSnapshot::Compare() {
  Outcome outcome = Outcome::Accepted;
  for (auto& [id, misses] : log_.Bins) {
    // A bin without content never agrees, not even with another empty one.
    if (latest_[id] && latest_[id] == earlier_[id]) continue;
    ++misses;
    outcome = Outcome::Spoiled;
  }
  // Misses of 0, 2 and 1 for bins 0, 1 and 2 give the order 1, 2, 0. Position and id differ from
  // then on, so bins are looked up by id.
  std::ranges::stable_sort(log_.Bins, std::greater(), &AutoSaveLogData::Bin::misses);
  return outcome;
}

void SaveSnapshot::CopyValues() {
  steps_.prePack();
  copy_ = tree_.ToProperty();
}

bool SaveSnapshot::BetweenUpdates(const std::function<void()>& read) {
  const auto giveUp = [this] { return owner_.IsBreak() || Host::Get().IsWaiting(); };
  if (owner_.IsBreak() || !lock_.TakeWhenIdle(giveUp)) return false;
  const Finally release([this] {
    const std::int64_t heldBack = lock_.Release();
    // Waits of 4, 7 and 0 ms leave LockTime at 7 and LockTotalTime at 11.
    if (heldBack > 0) log_.LockTime = heldBack;
    log_.LockTotalTime += heldBack;
  });
  read();
  return true;
}
