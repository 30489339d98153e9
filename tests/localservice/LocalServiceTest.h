#pragma once

#include "framework/runtime/text/StringUtil.h"
#include "framework/service/ServiceTest.h"
#include "localservice/GameService.h"

using localservice::DAY, localservice::HOUR, localservice::SECOND, localservice::WEEK;

/// The real client, logged in to the real service. The clock stands still until a test lets time pass.
class LocalServiceTest : public ServiceTest {
 protected:
  /// Word n belongs to the group n / 10.
  static localservice::MasterData SmallTables() {
    localservice::MasterData master{.leaders = {{.staffId = 8, .jobId = 4, .maxLevel = 10}}, .profileQuestions = 3};
    for (int word = 0; word < 90; ++word) master.mailWords[word / 10].push_back(word);
    return master;
  }

  LocalServiceTest() {
    RestartService();
    client_.Begin();
    client_.ConnectLogin(true, false);
  }

  /// As at the next start of the program: it knows only its file.
  void RestartService() {
    game_ = New<GameService>(folder_.Path(), localservice::Settings{.masterData = SmallTables});
    LocalTransport::Install(game_);
  }
  localservice::Account Stored() const {
    return localservice::StateFile(folder_.Path()).Get().accounts.at(client_.GetUserIdInt());
  }
  static void Wait(std::int64_t millis) { engine::Clock::Advance(millis * 1'000'000); }

  static std::string Ask(const std::string& cgi) { return ToText(NuvraBase::Connect(cgi)); }
  /// The service's error code; 0 when it accepts the request.
  static int CodeOf(const std::function<void()>& request) {
    try {
      request();
      return 0;
    } catch (const Exception&) {
      return Http::GetErrorCode();
    }
  }
  static int CodeOf(const std::string& cgi) {
    return CodeOf([&] { Ask(cgi); });
  }

  /// Writes and reads columns of a main row: "v0=5, v8".
  GameDataRecord Exchange(int friendId, const std::string& list) {
    return client_.ConnectGameData(GameDataRecord(friendId, 0, list, true));
  }
  GameDataRecord Own(const std::string& list) { return Exchange(client_.GetFriendIdInt(), list); }

  Ref<GameService> game_;
};
