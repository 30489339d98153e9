/*
 * Steps a chain of linked tasks through one callback. Update works on the front of the chain;
 * Update(task) goes down into the child chains, which advance side by side, before Step calls
 * DoTask for the task itself. Ending a task only changes its Id: it stays linked until its
 * children are gone. pointer_ serves two ends, as the place behind which Add links while a chain
 * is built and as the running task during DoTask.
 */
#include "framework/io/TaskController.h"

#include "base/Finally.h"
#include "framework/io/streams/StreamUtil.h"
#include "framework/runtime/Log.h"

namespace {

void Collect(Ref<Task> task, int id, Array<Ref<Task>>& found) {
  for (; task; task = task->Next) {
    if (task->Id == id) found.push_back(task);
    for (const Ref<Task>& child : task->Childs) Collect(child, id, found);
  }
}

}  // namespace

Ref<Task> TaskController::Add(const Ref<Task>& add) {
  // Holds for one task: the next Add goes behind this one, as pointer_ has moved on to it.
  if (beginInsert_) {
    if (first_) add->Next = first_;
    first_ = add;
    beginInsert_ = false;
  } else if (!first_) {
    first_ = add;
  } else if (pointer_) {
    add->Next = pointer_->Next;
    pointer_->Next = add;
  } else {
    Last()->Next = add;
  }
  // Moving on keeps the order of calls: a step of A that adds B and then C gives A, B, C.
  return pointer_ = add;
}

void TaskController::BeginChilds() {
  if (!first_) Add(New<Task>());
  // After a step pointer_ is empty, so the first task becomes the parent.
  if (!pointer_) pointer_ = first_;
  stack_.push_back(pointer_);
  // A task without work heads the chain, so that Add has something to stand behind.
  const Ref<Task> head = New<Task>();
  pointer_->Childs.push_back(head);
  pointer_ = head;
}

void TaskController::EndChilds() {
  if (stack_.empty()) return;
  pointer_ = stack_.back();
  stack_.pop_back();
}

void TaskController::Clear() { first_ = pointer_ = nullptr; }

void TaskController::Update() {
  if (!first_) return;
  OnBeginTask();
  // The local reference keeps the task alive even if its step clears the chain.
  for (Ref<Task> task = first_; task && Update(task); task = first_) {
    // The task may have put another one in front of itself.
    if (first_ == task) first_ = task->Next;
  }
  OnEndTask();
}

bool TaskController::Update(Ref<Task> task) {
  bool hadChilds;
  do {
    UpdateChilds(*task);
    // Taken after the child chains ran and before Step, so that only children added by this step
    // cause another round.
    hadChilds = !task->Childs.empty();
    if (task->Id != -1) Step(task);
    // The first children of a task take their first step at once, and it takes another one.
  } while (task->Id != -1 && !hadChilds && !task->Childs.empty());
  return task->Id == -1 && task->Childs.empty();
}

void TaskController::UpdateChilds(Task& parent) {
  for (int i = 0; i < parent.Childs.Length();) {
    Ref<Task> head = parent.Childs[i];
    while (head && Update(head)) parent.Childs[i] = head = head->Next;
    if (head) {
      ++i;
    } else {
      // The next chain slides into place i, so i stays.
      parent.Childs.erase(parent.Childs.begin() + i);
    }
  }
}

void TaskController::Step(const Ref<Task>& task) {
  ++task->Frame;
  ++task->Count;
  if (task->Paint && task->Paint->AutoReset) task->Paint->Reset();
  if (!DoTask) return Remove(*task);

  pointer_ = task;
  // Runs on a throw as well; from then on Add links at the end again.
  const Finally forget([this] { pointer_ = nullptr; });
  task->FrameChecker.Init(*task);
  bool finish = false;
  try {
    DoTask(*this, *task, finish);
  } catch (...) {
    Log::Info("タスクの実行に失敗しました:" + task->ToString() + " : " + CurrentExceptionText());
    throw;
  }
  if (finish) Remove(*task);
}

Ref<Task> TaskController::Last() const {
  Ref<Task> last = first_;
  while (last && last->Next) last = last->Next;
  return last;
}

int TaskController::GetTotal() const {
  int total = 0;
  for (const Task* task = first_.get(); task; task = task->Next.get()) ++total;
  return total;
}

Ref<Task> TaskController::Search(int id) const {
  const Array<Ref<Task>> found = SearchAll(id);
  return found.empty() ? Ref<Task>() : found[0];
}

Array<Ref<Task>> TaskController::SearchAll(int id) const {
  Array<Ref<Task>> found;
  Collect(first_, id, found);
  return found;
}

std::string TaskController::ToString() const {
  std::string text;
  int position = 0;
  for (const Task* task = first_.get(); task; task = task->Next.get()) {
    text += (position == 0 ? "[" : "\n[") + std::to_string(position) + "] " + task->ToString();
    ++position;
  }
  return text;
}

void TaskController::Serialize(OutputStream& stream) const {
  StreamUtil::WriteBoolean(stream, first_ != nullptr);
  if (first_) first_->Serialize(stream);
}

void TaskController::Deserialize(InputStream& stream) {
  if (!StreamUtil::ReadBoolean(stream)) return;
  // Read in full before it is linked, so a throw leaves the old chain.
  const Ref<Task> first = New<Task>();
  first->Deserialize(stream);
  first_ = first;
}
