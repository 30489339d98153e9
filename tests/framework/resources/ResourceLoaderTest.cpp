/*
 * Checks how ResourceLoader runs its queued tasks and fills the references it is given. Tasks go
 * in through Add; StartLoading runs them in order, goes on past a failure and throws the first one
 * at the end, so that a further call repeats just what failed.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/system/Files.h"
#include "engine/system/PackagedData.h"
#include "framework/io/Bytes.h"
#include "framework/resources/ResourceLoader.h"
#include "support/TestFolder.h"
#include "tools/pack/PackFile.h"

using testing::ElementsAre;

TEST(ResourceLoader, RunsAllTasksThenThrowsTheFirstFailureAndRetriesOnlyThose) {
  std::vector<std::string> runs;
  const auto works = [&](const std::string& name) { runs.push_back(name); };
  const auto fails = [&](const std::string& name) {
    runs.push_back(name);
    throw IOException(name);
  };
  ResourceLoader loader;
  EXPECT_EQ(loader.Progress(), 0);
  for (const char* name : {"a", "b", "c", "d"}) loader.Add({fails, name});
  // A name that is already queued is replaced where it stands: four tasks remain, and as b and c
  // fail, 2 of 4 gives 50.
  loader.Add({works, "a"});
  loader.Add({works, "d"});
  EXPECT_THAT([&] { loader.StartLoading(); }, testing::ThrowsMessage<IOException>(testing::StrEq("b")));
  EXPECT_EQ(loader.Progress(), 50);
  EXPECT_ANY_THROW(loader.StartLoading());
  EXPECT_THAT(runs, ElementsAre("a", "b", "c", "d", "b", "c"));
}

TEST(ResourceLoader, FillsEmptyDestinationsOnly) {
  const TestFolder folder;
  engine::Files::Replace(folder / "set.dat", pack::MakePackFile({{"fig.txt", TextBytes("figure")}}));
  engine::PackagedData::SetFolder(folder.Path());
  Ref<ResourceManager> empty, filled = New<ResourceManager>();
  ResourceLoader loader;
  loader.Add({empty, "replaced"});
  // Neither this pack nor "replaced" lies in the folder: filled already holds a set, and the next
  // line takes over the destination empty.
  loader.Add({filled, "missing"});
  loader.Add({empty, "set", New<ResourceManager>(ResourceManager::ListFiles{"", "", "", "fig", "", "", ""})});
  EXPECT_NO_THROW(loader.StartLoading());
  engine::PackagedData::SetFolder("");
  EXPECT_THAT(empty->GetList(ResourceManager::RES_FIGURE), ElementsAre("figure"));
}
