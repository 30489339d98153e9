/*
 * Stores and restores trees of tasks, and cuts the frames of a task into phases. In the stream a
 * chain is all its heads from first to last, then all its tails from last to first, so loops
 * handle its length and only children need recursion. An option is stored under the TextTable id
 * of its registered name, so its type must be registered before it is stored or read.
 */
#include "framework/io/Task.h"

#include <map>
#include <typeindex>
#include <vector>

#include "framework/io/TextTable.h"
#include "framework/io/streams/GeometryStream.h"
#include "framework/io/streams/StreamUtilObjects.h"

namespace {

// Bounds the recursion through Childs; the length of a chain doesn't count. Depth 64 still loads,
// 65 throws.
constexpr int MAX_DEPTH = 64;

struct Option {
  std::type_index type;
  std::function<Ref<ISerializable>()> make;
};

std::map<std::string, Option>& Options() {
  // Made on first use, so types can be registered during static initialization in whatever order
  // the files come.
  static std::map<std::string, Option> options;
  return options;
}

void WriteOption(OutputStream& stream, const Ref<ISerializable>& option) {
  for (const auto& [name, registered] : Options()) {
    // Compares the exact type of the object: one derived from a registered type doesn't match and
    // is stored as no option.
    if (!option || registered.type != typeid(*option)) continue;
    StreamUtil::WriteBoolean(stream, true);
    StreamUtil::WriteInt(stream, TextTable::Regist(name));
    return StreamUtil::WriteObject(stream, option);
  }
  StreamUtil::WriteBoolean(stream, false);
}

Ref<ISerializable> ReadOption(InputStream& stream) {
  if (!StreamUtil::ReadBoolean(stream)) return {};
  const std::string name = TextTable::Get(StreamUtil::ReadInt(stream)).value_or("");
  const auto registered = Options().find(name);
  if (registered == Options().end()) throw IllegalFileException("no option of a task is called \"" + name + "\"");
  const Ref<ISerializable> option = registered->second.make();
  // When the stream holds no object, the one just made is dropped.
  return StreamUtil::ReadObject(stream, *option) ? option : Ref<ISerializable>();
}

template <class T>
void ReadValues(InputStream& stream, Array<T>& values) {
  // An array stored as none becomes an empty one. The 4 has to match the one given to WriteArray.
  values = StreamUtil::ReadArray<T>(stream, 4).value_or(Array<T>());
}

}  // namespace

Task::Task(::Id id, Array<int> ints, Array<std::int64_t> longs, Array<float> floats, Array<std::string> strs,
           Ref<ISerializable> option)
    : Id(std::move(id)),
      I(ints.begin(), ints.end()),
      L(longs.begin(), longs.end()),
      F(std::move(floats)),
      S(std::move(strs)),
      Opt(std::move(option)) {}

// The loop takes each successor out before it lets a task go, so that task's own destructor finds
// no chain. It stops at a task that someone else still holds, which keeps its rest.
Task::~Task() {
  // One by one, for a long chain would exhaust the stack.
  for (Ref<Task> next = std::move(Next); next && next.use_count() == 1;) next = std::move(next->Next);
}

std::string Task::ToString() const { return "[" + Id.ToString() + ",Frame=" + std::to_string(Frame) + "] "; }

void Task::RegisterOption(const std::string& name, const std::type_info& type, OptionFactory make) {
  TextTable::Regist(name);  // now, so that the ids are the same in every run
  // Registering a name again replaces its type and factory.
  Options().insert_or_assign(name, Option{type, std::move(make)});
}

void Task::Serialize(OutputStream& stream) const {
  std::vector<const Task*> chain;
  for (const Task* task = this; task; task = task->Next.get()) {
    task->WriteHead(stream);
    chain.push_back(task);
  }
  // For a chain A, B, C the stream holds heads A, B, C and tails C, B, A, just as if each task
  // stored its successor between its own two parts.
  for (; !chain.empty(); chain.pop_back()) chain.back()->WriteTail(stream);
}

void Task::WriteHead(OutputStream& stream) const {
  StreamUtil::WriteObject(stream, Id);
  StreamUtil::WriteInt(stream, Frame);
  StreamUtil::WriteInt(stream, Count);
  StreamUtil::WriteArray(stream, I, 4);
  StreamUtil::WriteArray(stream, L, 4);
  StreamUtil::WriteArray(stream, F, 4);
  StreamUtil::WriteArray(stream, S, 4);
  WriteOption(stream, Opt);
  // Tells ReadChain whether another head follows.
  StreamUtil::WriteBoolean(stream, Next != nullptr);
}

void Task::WriteTail(OutputStream& stream) const {
  StreamUtil::WriteInt(stream, Childs.Length());
  // Each child stores its whole chain, heads and tails, before the next child begins.
  for (const Ref<Task>& child : Childs) child->Serialize(stream);
  StreamUtil::WriteBoolean(stream, Paint.has_value());
  if (Paint) Paint->Serialize(stream);
}

void Task::Deserialize(InputStream& stream) { ReadChain(stream, 0); }

void Task::ReadChain(InputStream& stream, int depth) {
  if (depth > MAX_DEPTH) throw IllegalFileException("tasks nested too deep");
  std::vector<Task*> chain = {this};
  while (chain.back()->ReadHead(stream)) {
    chain.back()->Next = New<Task>();
    // The plain pointers stay good while the vector grows: each task is owned by the Next of the
    // one before it.
    chain.push_back(chain.back()->Next.get());
  }
  // Last task first, as Serialize wrote them. All tasks of a chain share one depth; their children
  // get one more.
  for (; !chain.empty(); chain.pop_back()) chain.back()->ReadTail(stream, depth);
}

bool Task::ReadHead(InputStream& stream) {
  StreamUtil::ReadObject(stream, Id);
  Frame = StreamUtil::ReadInt(stream);
  Count = StreamUtil::ReadInt(stream);
  ReadValues(stream, I);
  ReadValues(stream, L);
  ReadValues(stream, F);
  ReadValues(stream, S);
  Opt = ReadOption(stream);
  return StreamUtil::ReadBoolean(stream);
}

void Task::ReadTail(InputStream& stream, int depth) {
  // Children and paint from before must not survive when the task is read into again.
  Childs.clear();
  const int childs = StreamUtil::ReadInt(stream);
  for (int i = 0; i < childs; ++i) {
    Childs.push_back(New<Task>());
    Childs.back()->ReadChain(stream, depth + 1);
  }
  Paint.reset();
  if (StreamUtil::ReadBoolean(stream)) Paint.emplace().Deserialize(stream);
}

void PaintInfo::Reset() {
  Pos = PointF();
  Seb = Frame = Dir = State = -1;
}

PaintInfo& PaintInfo::SetArgs(Array<int> args) {
  Args = std::move(args);
  return *this;
}

PaintInfo& PaintInfo::SetRender(decltype(Render) render) {
  Render = std::move(render);
  return *this;
}

void PaintInfo::Serialize(OutputStream& stream) const {
  StreamUtil::WritePointF(stream, Pos);
  // Deserialize reads these four in the same order; change both together.
  for (int number : {Seb, Frame, Dir, State}) StreamUtil::WriteInt(stream, number);
  StreamUtil::WriteArray(stream, Args, 4);
  StreamUtil::WriteBoolean(stream, AutoReset);
}

void PaintInfo::Deserialize(InputStream& stream) {
  Pos = StreamUtil::ReadPointF(stream);
  for (int* number : {&Seb, &Frame, &Dir, &State}) *number = StreamUtil::ReadInt(stream);
  ReadValues(stream, Args);
  AutoReset = StreamUtil::ReadBoolean(stream);
}

void TaskFrameChecker::Init(const Task& task) {
  // Only the address is kept, so the task has to outlive the checker's use. Call Init before each
  // new round of checks, for every check uses up part of frame_.
  task_ = &task;
  frame_ = task.Frame;
  Length = 0;
}

// Take comes first because it must move on to the next phase whatever the answer. At frame 7,
// Check(5) is false, and a following Check(10) is true with Frame 2.
bool TaskFrameChecker::Check(int length) { return Take(length) && (length == 0 || Frame < length); }

bool TaskFrameChecker::End(int length) { return Take(length); }

bool TaskFrameChecker::Take(int length) {
  Frame = frame_;
  frame_ -= length;
  Length += length;
  // A negative Frame means that the phase hasn't begun yet.
  return length == 0 ? Frame == 0 : Frame >= 0;
}

// Counts only phases already checked, so ask after the last of them: with phases of 5 and 10 it is
// true from frame 15 on. Frame is read from the task itself, so a change since Init counts.
bool TaskFrameChecker::IsFinished() const { return task_->Frame >= Length; }
