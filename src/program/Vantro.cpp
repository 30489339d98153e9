#include "program/Vantro.h"

#include <algorithm>
#include <array>

#include "engine/system/Files.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/events/MailWordData.h"
#include "game/data/tables/people/JobData.h"
#include "game/data/tables/people/StaffData.h"
#include "game/online/friends/MyFriend.h"
#include "game/screens/Main.h"
#include "localservice/GameService.h"

namespace {

/// Rows of the word table that aren't true on every day: made-up friends don't write them.
constexpr std::array TIMELY_WORDS{1, 2, 3, 4, 29, 30, 44, 45, 48, 108, 109, 110, 111, 112, 115, 116};

// It runs on workers, and so reads only columns that never change after the boot.
localservice::MasterData ReadMasterData() {
  const DataManager& tables = *DataManager::GetInstance();
  localservice::MasterData master{.profileQuestions = tables.profileData_.Length()};
  for (const StaffData* staff : tables.staffData_) {
    if (staff->Check(StaffData::FLAG_SPECIAL) || !staff->Check(StaffData::FLAG_RECRUIT)) continue;
    master.leaders.push_back({staff->id_, staff->jobId_, tables.jobData_[staff->jobId_]->maxLv_});
  }
  for (const MailWordData* word : tables.mailWordData_) {
    const bool isTimely = std::ranges::count(TIMELY_WORDS, word->id_) > 0;
    if (word->IsDisplay() && !isTimely) master.mailWords[word->group_].push_back(word->id_);
  }
  return master;
}

}  // namespace

std::unique_ptr<engine::Application> MakeVantro() {
  const localservice::Settings settings{.masterData = ReadMasterData,
                                        .knownFriends = [] { return MyFriend::GetInstance()->GetKnownFriendIds(); }};
  LocalTransport::Install(New<GameService>(engine::Files::DataFolder(), settings));
  return std::make_unique<Main>();
}
