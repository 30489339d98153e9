/*
 * Drives a chain of tasks with a callback that notes each step, then compares the protocol with
 * the expected order. Each update clears the protocol, lets the controller run, and returns what
 * ran, while a hook lets a test change the chain from within a step. Finishing depends on a step
 * count that each task carries in its first integer. Separate tests store a whole tree and divide
 * a frame number into phases.
 */
#include <gmock/gmock.h>

#include "framework/io/TaskController.h"
#include "framework/io/streams/InputStream.h"
#include "framework/io/streams/OutputStream.h"
#include "framework/io/streams/StreamUtil.h"

using testing::ElementsAre;

namespace {

/// Tasks by the code of their letter, which end with step I[0], and a protocol of their steps: "a0" is the first one of
/// a.
class TaskControllerTest : public testing::Test {
 protected:
  static Ref<Task> Letter(char letter, int steps = 1) { return New<Task>(Id(letter), Array<int>{steps}); }
  // Follows Next alone, so children don't appear in the result.
  std::string Chain() const {
    std::string letters;
    for (const Task* task = controller_.First().get(); task; task = task->Next.get()) {
      letters += static_cast<char>(task->Id.Value);
    }
    return letters;
  }
  std::string Update() {
    steps_.clear();
    controller_.Update();
    return steps_;
  }

  std::string steps_;
  // Declared before the controller, whose callback uses it and steps_, so both outlive the
  // controller.
  std::function<void(Task&)> onStep_ = [](Task&) {};
  TaskController controller_{[this](TaskController&, Task& task, bool& finish) {
    steps_ += static_cast<char>(task.Id.Value) + std::to_string(task.Frame) + " ";
    onStep_(task);
    // Frames count from 0, so a task with 3 steps ends at frame 2. The value is set after the
    // hook, and a hook that throws leaves it unset.
    finish = task.Frame + 1 >= task.I[0];
  }};
};

struct Note : ISerializable {
  int number = 0;
  void Serialize(OutputStream& stream) const override { StreamUtil::WriteInt(stream, number); }
  void Deserialize(InputStream& stream) override { number = StreamUtil::ReadInt(stream); }
};

}  // namespace

TEST_F(TaskControllerTest, AFinishedTaskHandsOverAtOnce) {
  controller_.Add(Letter('a', 3));
  controller_.Add(Letter('b', 2));
  EXPECT_EQ(Update(), "a0 ");
  EXPECT_EQ(Update(), "a1 ");
  // a ends at frame 2 and b starts within the same update, so no frame is lost between two tasks.
  EXPECT_EQ(Update(), "a2 b0 ");
  EXPECT_EQ(Update(), "b1 ");
  EXPECT_TRUE(controller_.Empty());
}

TEST_F(TaskControllerTest, ChildrenRunBeforeTheirParentEnds) {
  controller_.Add(Letter('a', 2));
  onStep_ = [this](Task& task) {
    if (task.Id != 'a' || task.Frame != 0) return;
    controller_.BeginChilds();
    controller_.Add(Letter('x', 2));
    controller_.Add(Letter('y'));
    controller_.EndChilds();
  };
  // The first update runs a0, the child just added and a's last step. The parent stays in the
  // chain until its children are done, which is why it isn't empty yet; the second update runs x1
  // and hands over to y.
  EXPECT_EQ(Update(), "a0 x0 a1 ");
  EXPECT_FALSE(controller_.Empty());
  EXPECT_EQ(Update(), "x1 y0 ");
  EXPECT_TRUE(controller_.Empty());
}

TEST_F(TaskControllerTest, AddsWhereItIsAsked) {
  controller_.Add(Letter('a', 2));
  controller_.Add(Letter('b'));
  // Sends the next task to the front of the chain instead of its end.
  controller_.BeginInsert();
  controller_.Add(Letter('f'));
  EXPECT_EQ(Chain(), "fab");
  onStep_ = [this](Task& task) {
    if (task.Id != 'a') return;
    controller_.Add(Letter('x'));
    controller_.Add(Letter('y'));
  };
  EXPECT_EQ(Update(), "f0 a0 ");
  // Tasks added during a step go behind the running one in the order of the calls, so y follows x
  // and both come before b. They don't run yet, as a has a second step.
  EXPECT_EQ(Chain(), "axyb");
}

TEST_F(TaskControllerTest, ATaskMayClearTheChainOrStartAnotherBeforeItself) {
  controller_.Add(Letter('a'));
  controller_.Add(Letter('b'));
  onStep_ = [this](Task& task) {
    if (task.Id == 'b') return controller_.Clear();
    if (task.Id != 'a') return;
    // Puts f before a while a is running. When a ends, the update goes on with f and then b, which
    // clears the chain under its own feet.
    controller_.BeginInsert();
    controller_.Add(Letter('f'));
  };
  EXPECT_EQ(Update(), "a0 f0 b0 ");
  EXPECT_TRUE(controller_.Empty());
}

TEST_F(TaskControllerTest, AFailureLeavesTheTaskToTryAgain) {
  controller_.Add(Letter('a'));
  onStep_ = [](Task& task) {
    if (task.Frame == 0) throw IOException("no");
  };
  EXPECT_THROW(Update(), IOException);
  // The frame has already moved on when the task runs again, so a step that failed at 0 comes back
  // as 1.
  EXPECT_EQ(Update(), "a1 ");
}

TEST_F(TaskControllerTest, SearchesChildrenFirst) {
  controller_.Add(Letter('a'));
  controller_.BeginChilds();
  const Ref<Task> child = controller_.Add(Letter('x'));
  controller_.EndChilds();
  const Ref<Task> next = controller_.Add(Letter('x'));
  // Both tasks have the same letter; the child of a is found before the task that follows a.
  EXPECT_EQ(controller_.Search('x'), child);
  EXPECT_THAT(controller_.SearchAll('x'), ElementsAre(child, next));
  EXPECT_EQ(controller_.Search('z'), nullptr);
}

TEST_F(TaskControllerTest, TheWholeTreeIsStored) {
  // The name is stored in place of the type, so it must be registered before a tree with this
  // option is read.
  Task::RegisterOption<Note>("test.Note");
  const Ref<Note> note = New<Note>();
  note->number = 42;
  // 1 << 40 doesn't fit into 32 bits and so shows that the number is stored in full.
  controller_.Add(New<Task>(Id('a', {"demo.Steps"}, "walk"), Array<int>{3}, Array<std::int64_t>{1ll << 40},
                            Array<float>{0.5f}, Array<std::string>{"text"}, note));
  controller_.BeginChilds();
  controller_.Add(Letter('x'));
  controller_.EndChilds();
  PaintInfo& paint = controller_.Add(Letter('b'))->Paint.emplace();
  paint.Pos = {1, 2, 3};
  paint.SetArgs({5}).SetSeb(4, -1);
  ByteArrayOutputStream out;
  controller_.Serialize(out);

  TaskController read;
  ByteArrayInputStream in(out.Data());
  read.Deserialize(in);
  // A frame of -1 means not yet run. The namespace is dropped from the name, and a task without
  // names shows as Unknown; 97 and 98 are the codes of a and b.
  EXPECT_EQ(read.ToString(), "[0] [Steps.walk(97),Frame=-1] \n[1] [Unknown(98),Frame=-1] ");
  const Ref<Task> first = read.First();
  EXPECT_EQ(first->L[0], 1ll << 40);
  EXPECT_EQ(first->S[0], "text");
  EXPECT_EQ(RefCast<Note>(first->Opt)->number, 42);
  EXPECT_TRUE(read.Search('x'));
  EXPECT_EQ(read.Last()->Paint->Pos, PointF(1, 2, 3));
  ByteArrayOutputStream again;
  read.Serialize(again);
  // Writing the tree that was read must give the same bytes, which covers the fields not compared
  // above.
  EXPECT_EQ(again.Data(), out.Data());

  for (int length = 1; length < out.Size(); ++length) {
    ByteArrayInputStream cut(std::span(out.Data()).first(length));
    EXPECT_THROW(TaskController().Deserialize(cut), Exception) << length;
  }
}

TEST(TaskFrameChecker, CutsFramesIntoPhases) {
  Task task;
  task.Frame = 12;
  TaskFrameChecker& checker = task.FrameChecker;
  checker.Init(task);
  // Each failed check takes its length off the frame: 12 - 10 = 2, which lies in the next phase of
  // 5. Once a phase has matched, later checks are false.
  EXPECT_FALSE(checker.Check(10));
  EXPECT_TRUE(checker.Check(5));
  EXPECT_EQ(checker.Frame, 2);
  EXPECT_FALSE(checker.Check(5));
  EXPECT_FALSE(checker.IsFinished());

  // A phase of length 0 matches at frame 0 alone, and asking twice gives the same answer.
  for (int frame : {0, 1}) {
    task.Frame = frame;
    checker.Init(task);
    EXPECT_EQ(checker.Check(0), frame == 0);
    EXPECT_EQ(checker.Check(0), frame == 0);
    EXPECT_TRUE(checker.End(1));
  }
}
