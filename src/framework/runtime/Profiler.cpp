/*
 * Measures named samples and turns them into rows of average milliseconds and calls per frame.
 * Open and Close work on a stack whose top decides where the next sample hangs in the tree of
 * records. FrameUpdate adds the timers to totals and empties the stack; SecondUpdate makes rows
 * from those totals. In Normal mode a sample's time includes its children, and the profiler's own
 * cost is measured and taken off; in the other modes the enclosing sample stands still meanwhile.
 * The records, stack and rows are shared by all callers without a lock.
 */
#include "framework/runtime/Profiler.h"

#include <algorithm>
#include <cstdint>
#include <memory>

#include "engine/system/Clock.h"
#include "framework/runtime/Extensions.h"
#include "framework/runtime/text/NumberText.h"

namespace {

class Stopwatch {
 public:
  bool Running() const { return running_; }
  void Start() {
    // Starting a running watch changes nothing, so the time already under way isn't lost.
    if (std::exchange(running_, true)) return;
    started_ = engine::Clock::SteadyNanos();
  }
  void Stop() {
    // Must be read before running_ is cleared, because Elapsed adds the current stretch only while
    // the watch runs. Stretches add up over several starts and stops.
    elapsed_ = Elapsed();
    running_ = false;
  }
  std::int64_t Elapsed() const { return running_ ? elapsed_ + engine::Clock::SteadyNanos() - started_ : elapsed_; }

 private:
  bool running_ = false;
  std::int64_t started_ = 0, elapsed_ = 0;
};

struct Record;
using Records = std::vector<std::unique_ptr<Record>>;

/// One sample name at one place of the tree.
struct Record {
  std::string name;
  int rank = 0;
  Records children;

  // The running frame
  Stopwatch timer;
  std::int64_t overhead = 0;

  // The running second
  std::int64_t nanos = 0;
  int frames = 0, calls = 0;
};

Records records;
std::vector<Record*> stack;  // the samples that are open, outermost first
Stopwatch overhead;          // what the profiler itself costs
std::vector<Profiler::Row> rows;

Record& Find(Records& among, std::string_view name, int rank) {
  const auto found = std::ranges::find(among, name, [](const auto& record) { return std::string_view(record->name); });
  if (found != among.end()) return **found;
  // Held by pointer, so a record keeps its address when the vector grows; the stack and its
  // callers rely on that.
  among.push_back(std::make_unique<Record>(std::string(name), rank));
  return *among.back();
}

std::int64_t TakeOverhead() {
  const std::int64_t cost = overhead.Elapsed();
  overhead = {};
  // The timers of all open samples ran on while the profiler worked, so each is charged the full
  // cost, which CloseFrame subtracts.
  for (Record* open : stack) open->overhead += cost;
  return cost;
}

void CloseFrame(const Records& closing) {
  for (const auto& record : closing) {
    record->nanos += record->timer.Elapsed() - record->overhead;
    record->overhead = 0;
    // Frames in which the sample wasn't opened count too, so the averages are per frame and not
    // per call.
    ++record->frames;
    record->timer = {};
    CloseFrame(record->children);
  }
}

void AddRow(const Record& record, double millis, int calls) {
  std::string indent;
  for (int i = 0; i < record.rank; ++i) indent += "　";
  const std::string time = Extensions::ToString(millis, 3, 2);
  rows.push_back({indent, indent + record.name + " (" + std::to_string(calls) + ")", time + " ms ", record.name, time});
}

void CloseSecond(const Records& closing) {
  for (const auto& record : closing) {
    if (record->calls < 1) continue;
    const std::int64_t nanos = record->nanos + record->timer.Elapsed();
    // 120,000,000 ns over 60 frames are 2,000,000 ns each, or 2 ms.
    const double millis = record->frames > 0 ? static_cast<double>(nanos / record->frames) / 1e6 : 0;
    const int calls = record->frames > 0 ? record->calls / record->frames : 0;
    record->nanos = 0;
    record->frames = record->calls = 0;
    // The calls are divided as integers: 30 in 60 frames give 0, and such a sample is shown only
    // from 1 ms on. Adding the row before the children puts them beneath their parent.
    if (millis >= 0.01 && (calls > 0 || millis >= 1)) AddRow(*record, millis, calls);
    CloseSecond(record->children);
  }
}

}  // namespace

void Profiler::Prepare() {
  // Begins the profiler's own time in Normal mode; in the others it halts the enclosing sample,
  // which Close starts again.
  if (mode_ == Modes::Normal) {
    overhead.Start();
  } else if (!stack.empty()) {
    stack.back()->timer.Stop();
  }
  readySample_ = true;
}

void Profiler::Open(std::string_view name) {
  // A caller may run Prepare earlier, so that work before Open isn't charged to the samples; the
  // flag keeps it from running twice.
  if (!readySample_) Prepare();
  readySample_ = false;
  // Flat mode hangs every sample at the root, so one name used in several places shares one
  // record.
  const bool nested = mode_ != Modes::Flat && !stack.empty();
  Record& record = nested ? Find(stack.back()->children, name, stack.back()->rank + 1) : Find(records, name, 0);
  if (mode_ == Modes::Normal) TakeOverhead();
  record.timer.Start();
  ++record.calls;
  stack.push_back(&record);
}

void Profiler::Close() {
  // Also reached by samples that were open across a FrameUpdate, which has already emptied the
  // stack.
  if (stack.empty()) return;
  if (mode_ == Modes::Normal) overhead.Start();
  Record& closed = *stack.back();
  closed.timer.Stop();
  stack.pop_back();
  if (mode_ == Modes::Normal) {
    closed.overhead += TakeOverhead();
  } else if (!stack.empty()) {
    stack.back()->timer.Start();
  }
}

void Profiler::FrameUpdate() {
  if (!enabled_) return;
  CloseFrame(records);
  stack.clear();
}

void Profiler::SecondUpdate() {
  if (!enabled_) return;
  rows.clear();
  CloseSecond(records);
}

void Profiler::Reset() {
  // The stack points into the records, so neither may be cleared without the other.
  stack.clear();
  records.clear();
  rows.clear();
  overhead = {};
  readySample_ = false;
}

void Profiler::SetMode(Modes mode) {
  mode_ = mode;
  Reset();
}

void Profiler::SetEnabled(bool enabled) {
  enabled_ = enabled;
  if (enabled) Reset();
}

void Profiler::SetVisible(bool visible) {
  visible_ = visible;
  if (visible) Reset();
}

// Steps from hidden through Normal, Unit and Flat, each first running and then halted, and back to
// hidden with the seventh call. Halting doesn't reset, so the last rows stay readable.
void Profiler::ChangePattern() {
  if (!visible_) {
    SetVisible(true);
    SetEnabled(true);
    SetMode(Modes::Normal);
  } else if (enabled_) {
    SetEnabled(false);
  } else if (mode_ == Modes::Flat) {
    SetMode(Modes::Normal);
    SetVisible(false);
  } else {
    SetMode(mode_ == Modes::Normal ? Modes::Unit : Modes::Flat);
    SetEnabled(true);
  }
}

const std::vector<Profiler::Row>& Profiler::Logs() { return rows; }

double Profiler::GetSampleTime(std::string_view name) {
  double millis = 0;
  for (const Row& row : rows) {
    // One name can have rows at several places of the tree, which are summed. The values come from
    // the displayed text and are only as exact as that.
    if (row.name == name) millis += JDouble::ParseDouble(row.time);
  }
  return millis;
}

Profiler::Pause::Pause()
    : enabled_(std::exchange(Profiler::enabled_, false)), timing_(!stack.empty() && stack.back()->timer.Running()) {
  if (timing_) stack.back()->timer.Stop();
}

Profiler::Pause::~Pause() {
  Profiler::enabled_ = enabled_;
  // The top must again be the sample that the constructor stopped, so whatever is opened during
  // the pause has to be closed before it ends, and the stack must not be reset.
  if (timing_) stack.back()->timer.Start();
}
