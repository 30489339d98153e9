/*
 * Checks how a game's own control takes part in streams and events. The control is handed to the
 * application, after which streams ask it to turn objects into numbers and back, and events reach
 * it with their parameters. Its record is static, since the test gives up ownership of the
 * control.
 */
#include "framework/app/ApplicationTest.h"
#include "framework/app/StreamIds.h"
#include "framework/io/Bytes.h"

namespace {

struct Room {};
// Rooms have no content, so they can be told apart by identity alone.
const Ref<Room> LOBBY = New<Room>(), ATTIC = New<Room>();

/// Knows one room.
class RoomControl : public CommonControl {
 public:
  void OnEvent(const Id& event, int value, const Parameters& parameters) override {
    heard = event.ToString() + " " + std::to_string(value);
    // The cast demands exactly a C string, which is how the string literals of the test arrive.
    // Another type would throw.
    for (const auto& [key, parameter] : parameters) heard += " " + key + std::any_cast<const char*>(parameter);
  }
  static inline std::string heard;

 protected:
  int ToId(std::type_index type, const std::shared_ptr<void>& object) override {
    return type == typeid(Room) && object == LOBBY ? 3 : -1;
  }
  std::shared_ptr<void> FromId(std::type_index type, int id) override {
    return type == typeid(Room) && id == 3 ? LOBBY : nullptr;
  }
};

}  // namespace

TEST_F(ApplicationTest, StreamsNameObjectsByTheGamesNumbers) {
  const engine::Player player(options_, Factory());
  IApplication::GetCurrentApp().SetCommonControl(std::make_unique<RoomControl>());
  ByteArrayOutputStream output;
  // A missing room and an unknown one are both written as -1, so the difference is lost and
  // reading gives null. Numbers take four bytes, highest first.
  for (const Ref<Room>& room : {LOBBY, Ref<Room>(), ATTIC}) StreamUtil::WriteId(output, room);
  EXPECT_EQ(output.Data(), Hex("0 0 0 3  FF FF FF FF  FF FF FF FF"));
  ByteArrayInputStream input(output.Data());
  EXPECT_EQ(StreamUtil::ReadId<Room>(input), LOBBY);
  EXPECT_EQ(StreamUtil::ReadId<Room>(input), nullptr);
}

TEST_F(ApplicationTest, EventsReachTheGamesControl) {
  const engine::Player player(options_, Factory());
  IApplication::GetCurrentApp().SetCommonControl(std::make_unique<RoomControl>());
  // Parameters come in pairs of key and value. An absent key drops its pair, so "2" is not heard.
  CommonControl::DoEvent(CommonControl::EVT_EXIT, 7, "a", "1", std::nullopt, "2", "c", "3");
  EXPECT_EQ(RoomControl::heard, "CommonControl.EVT_EXIT(4) 7 a1 c3");
  // The same key given twice is refused, not overwritten.
  EXPECT_THROW(CommonControl::DoEvent(CommonControl::EVT_EXIT, 7, "a", "1", "a", "2"), ArgumentException);
  EXPECT_EQ(CommonControl::RegistId().Key, "nuvra.framework.CommonControl.6");
  EXPECT_EQ(Id::Empty.ToString() + Id::Empty.Key, "Unknown(-1)");
}
