#pragma once

#include <functional>
#include <string>

#include "framework/io/Task.h"

/// Runs a scripted sequence, one step with each Update. One callback does the work of all tasks and tells them apart by
/// their Id.
class TaskController : public ISerializable {
 public:
  using DoTaskMethod = std::function<void(TaskController& controller, Task& task, bool& finish)>;
  /// Does one step of a task and ends it with `finish`.
  DoTaskMethod DoTask;

  explicit TaskController(DoTaskMethod method = {}) : DoTask(std::move(method)) {}
  void SetDoTaskMethod(DoTaskMethod method) { DoTask = std::move(method); }

  // Building the chain. A task that is added during a step comes next, otherwise it comes last.
  virtual Ref<Task> Add(const Ref<Task>& add);
  /// The next task that is added becomes the first of all.
  void BeginInsert() { beginInsert_ = true; }
  /// What is added until EndChilds becomes a chain of children of the task that was added last.
  void BeginChilds();
  void EndChilds();
  /// The task does nothing more and goes once its children are done.
  void Remove(Task& task) { task.Id = Id(); }
  virtual void Clear();

  /// The first task of the chain takes a step; when it ends, the next one begins at once.
  void Update();
  /// One step of a task and its children. True when all of them are done.
  bool Update(Ref<Task> task);

  Ref<Task> First() const { return first_; }
  Ref<Task> Last() const;
  Id FirstId() const { return first_ ? first_->Id : Id(); }
  bool Empty() const { return !first_; }
  /// Tasks of the chain, without children.
  int GetTotal() const;
  /// Children come before the next task of their parent's chain. Empty when there is none.
  Ref<Task> Search(int id) const;
  Array<Ref<Task>> SearchAll(int id) const;

  virtual std::string ToString() const;
  void Serialize(OutputStream& stream) const override;
  void Deserialize(InputStream& stream) override;

 protected:
  virtual void OnBeginTask() {}
  virtual void OnEndTask() {}

 private:
  void UpdateChilds(Task& parent);
  void Step(const Ref<Task>& task);

  Ref<Task> first_;
  Ref<Task> pointer_;  // what is added comes behind it
  Array<Ref<Task>> stack_;
  bool beginInsert_ = false;
};
