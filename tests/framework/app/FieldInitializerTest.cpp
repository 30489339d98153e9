/*
 * Checks that registered fields get back the values they had when FieldInitializer first saw them.
 * The first execution makes the backup and later ones restore from it, so the tests spoil the
 * fields between two executions. Backups are kept for each object, and with Config::PRINT on each
 * restored field is printed.
 */
#include "framework/app/ApplicationTest.h"
#include "framework/app/reflection/FieldInitializer.h"

using FieldInitializerTest = ApplicationTest;

TEST_F(FieldInitializerTest, PutsBackWhatHasChanged) {
  int level = 5;
  std::vector<int> scores = {1, 2};
  std::string name = "a";
  Ref<int> none, some = New<int>(1);
  const Ref<int> other = New<int>(2);
  module_.staticFields = {FieldRegistry("Game").Add("level", level).Add("scores", scores).Add("name", name),
                          FieldRegistry("Office").Add("none", none).Add("some", some)};
  const engine::Player player(options_, Factory());
  for (int start = 0; start < 3; ++start) {
    EXPECT_EQ(FieldInitializer::IsBackupAllFields(), start > 0);
    FieldInitializer::ExecuteAll();
    EXPECT_EQ(level, 5);
    EXPECT_EQ(scores, std::vector({1, 2}));
    EXPECT_EQ(name, "a");
    // A reference that was empty is emptied again, whereas one that held an object keeps whatever
    // it was given since.
    EXPECT_FALSE(none);
    EXPECT_EQ(some == other, start > 0) << "objects aren't touched";
    // The vector is changed in place, so the backup must have elements of its own to give back {1,
    // 2}.
    level = 7, name = "b", scores[0] = 9, none = other, some = other;
  }
}

TEST_F(FieldInitializerTest, KeepsObjectsApartAndTellsWhatItDid) {
  struct Desk {
    float height;
    Array<int> drawers;
  };
  const auto fieldsOf = [](const Ref<Desk>& desk) {
    return FieldRegistry("office.Desk", desk).Add("height", desk->height).Add("drawers", desk->drawers);
  };
  const Ref<Desk> low = New<Desk>(Desk{0.5f, {1, 2}}), high = New<Desk>(Desk{2, {}});
  FieldInitializer::Execute(fieldsOf(low));
  // Both desks use the same registry name. If they shared a backup, this one would get the 0.5 of
  // the other.
  FieldInitializer::Execute(fieldsOf(high));
  EXPECT_EQ(high->height, 2);

  *low = *high;
  Config::PRINT = true;
  testing::internal::CaptureStdout();
  FieldInitializer::Execute(fieldsOf(low));
  // The type is printed without its "office." prefix. The number shows its value before and after,
  // the array only the restored elements.
  EXPECT_EQ(testing::internal::GetCapturedStdout(),
            "[RESTORE FIELDS]  Desk (2)\n"
            "Single          : height               ( 2 ⇒ 0.5 )\n"
            "Int32[]         : drawers              ( 1,2 )\n");
}
