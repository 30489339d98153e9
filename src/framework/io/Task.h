#pragma once

#include <functional>
#include <optional>
#include <string>
#include <typeinfo>

#include "base/Array.h"
#include "base/Ref.h"
#include "framework/io/Id.h"
#include "framework/io/masked/XInt.h"
#include "framework/runtime/geometry/PointF.h"

class Graphics;
class Task;

/// What a screen draws for a task. -1 stands for none.
struct PaintInfo {
  PointF Pos;
  int Seb = -1, Frame = -1, Dir = -1, State = -1;
  Array<int> Args;
  /// All above but `Args` begin anew with each step of the task.
  bool AutoReset;
  /// Not stored.
  std::function<void(Graphics& g, float x, float y, float h, int sebId, int frame)> Render;

  explicit PaintInfo(bool autoReset = true) : AutoReset(autoReset) {}

  void Reset();
  void SetSeb(int seb, int frame) { Seb = seb, Frame = frame; }
  PaintInfo& SetArgs(Array<int> args);
  PaintInfo& SetRender(decltype(Render) render);

  void Serialize(OutputStream& stream) const;
  void Deserialize(InputStream& stream);
};

/// Cuts the frames of a task into phases: each call of Check or End takes the next ones.
class TaskFrameChecker {
 public:
  int Frame = 0;   // since the start of the phase that was checked last
  int Length = 0;  // of all phases checked so far

  void Init(const Task& task);
  /// Whether the task is in this phase. A phase of length 0 is its first frame only, for what happens once.
  bool Check(int length);
  /// Whether the task is in this phase or behind it.
  bool End(int length);
  bool IsFinished() const;
  operator int() const { return Frame; }

 private:
  bool Take(int length);

  const Task* task_ = nullptr;
  int frame_ = 0;
};

/// A step of a scripted sequence. Tasks of a chain, linked by `Next`, run one after another; `Childs` are the heads of
/// chains that run side by side, and the task ends with the last of them.
class Task : public ISerializable {
 public:
  ::Id Id;                     // -1: nothing left to do
  int Frame = -1, Count = -1;  // steps so far; a script may set Frame back
  Array<XInt> I;
  Array<XLong> L;
  Array<float> F;
  Array<std::string> S;
  Ref<ISerializable> Opt;
  Ref<Task> Next;
  Array<Ref<Task>> Childs;
  std::optional<PaintInfo> Paint;
  TaskFrameChecker FrameChecker;

  Task() = default;
  explicit Task(::Id id, Array<int> ints = {}, Array<std::int64_t> longs = {}, Array<float> floats = {},
                Array<std::string> strs = {}, Ref<ISerializable> option = {});
  Task(const Task&) = delete;
  Task& operator=(const Task&) = delete;
  ~Task() override;

  XInt& operator[](int index) { return I[index]; }
  int operator[](int index) const { return I[index]; }
  int Length() const { return I.Length(); }
  virtual std::string ToString() const;

  /// Stores the rest of the chain and all children too. An option goes along when its type has a name.
  void Serialize(OutputStream& stream) const override;
  void Deserialize(InputStream& stream) override;

  /// Stored tasks name a type by its id in TextTable: add new types after the old ones.
  template <class T>
  static void RegisterOption(const std::string& name) {
    RegisterOption(name, typeid(T), [] { return Ref<ISerializable>(New<T>()); });
  }

 private:
  using OptionFactory = std::function<Ref<ISerializable>()>;
  static void RegisterOption(const std::string& name, const std::type_info& type, OptionFactory make);

  // A task lies in two parts around the rest of its chain.
  void WriteHead(OutputStream& stream) const;
  void WriteTail(OutputStream& stream) const;
  void ReadChain(InputStream& stream, int depth);
  /// Whether the chain goes on.
  bool ReadHead(InputStream& stream);
  void ReadTail(InputStream& stream, int depth);
};
