/*
 * Builds the profile bytes that another player's game would send and checks what a FriendCompany
 * makes of them. SentProfile writes the plain fields, Sealed compresses them, adds the checksum
 * and encrypts the result, and Receive hands the blob to FriendGameData to be opened. Since each
 * layer can be built separately, damage can be placed beneath a valid outer layer to reach the
 * check behind it. The last cases cover saving such a company and the fans a friendly company
 * brings.
 */
#include <gtest/gtest.h>

#include "framework/io/codecs/CRC64.h"
#include "framework/io/codecs/Compressor.h"
#include "framework/io/codecs/Encrypter.h"
#include "framework/io/codecs/Keys.h"
#include "game/data/SaveContext.h"
#include "game/model/people/Avatar.h"
#include "game/model/people/Company.h"
#include "game/model/people/FriendCompany.h"
#include "game/model/people/FriendGameData.h"
#include "robot/GameTest.h"

namespace {

/// What another player's game sends, without a leader.
struct SentProfile {
  int version = 102, head = 90, body = 60;
  Array<int> params{12, 30, 40, 50, 5};
  int historyCount = 0, gender = Avatar::GENDER_FEMALE, talent = 4;

  // The order of the writes is the format, so a field moved here no longer matches the reader.
  // Later versions add to the end: above 100 come the number 23 and the name, above 101 the
  // talent.
  Bytes Plain() const {
    SaveWriter out;
    for (int value : {version, head, body, -1, -1}) out.WriteInt(value);
    out.WriteIntArray(params);
    out.WriteIntArray(Array<int>{-1, 1});
    for (int value : {30, 0x07D0060F, 12000, 0, 8192, historyCount, gender, 2, 0}) out.WriteInt(value);
    if (version > 100) out.WriteInt(23), out.WriteString("ミナ");
    if (version > 101) out.WriteInt(talent);
    return out.TakeBytes();
  }
};

Bytes Scrambled(Bytes bytes) {
  Encrypter::Encode(bytes, Keys::Get("profile"));
  return bytes;
}

// The checksum covers the compressed bytes and is itself encrypted, so the layers must be opened
// in the reverse order.
Bytes Sealed(std::span<const std::uint8_t> plain) { return Scrambled(CRC64::AddTo(Compressor::Compress(plain))); }

Ref<FriendCompany> Receive(Bytes blob) {
  const Ref<FriendGameData> data = New<FriendGameData>();
  data->friendData_ = std::move(blob);
  return data->CreateFriendCompany(true);
}

Ref<Avatar> PresidentOf(const SentProfile& profile) { return Receive(Sealed(profile.Plain()))->avatar_; }

using FriendCompanyTest = GameTest;

TEST(FriendProfile, OpensAgainAndAgainInEitherByteOrder) {
  Bytes littleEndian = CRC64::AddTo(Compressor::Compress(SentProfile().Plain()));
  // The checksum stands in front of the compressed bytes. Turning round just those bytes gives the
  // other byte order, and it has to happen before encryption.
  std::reverse(littleEndian.begin(), littleEndian.begin() + CRC64::SIZE);
  for (const Bytes& blob : {Sealed(SentProfile().Plain()), Scrambled(littleEndian)}) {
    // The company's friend_ is the data it was made from. Opening that a second time must give the
    // same president, so the first opening may not use up or alter the blob.
    const Ref<FriendGameData> data = Receive(blob)->friend_;
    const Ref<FriendCompany> company = data->CreateFriendCompany(false);
    EXPECT_EQ(company->avatar_->GetFullName(), "ミナ");
    EXPECT_EQ(company->avatar_->GetLv(), 12);
    EXPECT_EQ(company->avatar_->GetPlatformKnowledge(), 23);
    EXPECT_EQ(company->avatar_->GetTypeA(), 4);
    EXPECT_EQ(company->leader_, nullptr);
  }
  // An empty blob counts as no profile and gives null instead of an exception, which is why the
  // cuts further down start at one byte.
  EXPECT_EQ(Receive({}), nullptr);
}

TEST(FriendProfile, OldAndOddPresidentsAreMadeWhole) {
  const Ref<Avatar> old = PresidentOf({.version = 100, .head = 6, .body = 4});
  // Version 100 carries no name, so a placeholder stands in, and the head and body sent are
  // replaced by 90 and 60.
  EXPECT_EQ(old->GetFullName(), "???");
  EXPECT_EQ(std::pair(old->headIndex_, old->bodyIndex_), std::pair(90, 60));
  // The first parameter is raised from -5 to 1 and the second lowered to 9999; missing ones are
  // filled with 0. A list of 40 is cut to five.
  EXPECT_EQ(PresidentOf({.params = {-5, 100000}})->params_, (Array<int>{1, 9999, 0, 0, 0}));
  EXPECT_EQ(PresidentOf({.params = Array<int>(40, 2)})->params_, Array<int>(5, 2));
}

TEST(FriendProfile, ImpossiblePresidentsAreRefused) {
  // Each profile spoils one field and keeps the valid defaults for the rest, so a refusal can be
  // traced to that field. The huge history count promises far more entries than the bytes hold.
  const SentProfile profiles[] = {
      {.head = 168},        {.head = -2},  {.body = -1}, {.body = 112}, {.historyCount = 1 << 30},
      {.historyCount = -1}, {.gender = 3}, {.talent = 6}};
  for (const SentProfile& profile : profiles) EXPECT_THROW(PresidentOf(profile), IOException) << &profile - profiles;
}

TEST(FriendProfile, CutOrDamagedBytesAreRefused) {
  const Bytes plain = SentProfile().Plain(), compressed = Compressor::Compress(plain), blob = Sealed(plain);
  // The shortened fields are sealed afresh, so checksum and compression are in order and the field
  // reader itself must notice the end.
  for (std::size_t length = 4; length < plain.size(); ++length) {
    EXPECT_THROW(Receive(Sealed(std::span(plain).first(length))), IOException) << "plain cut at " << length;
  }
  for (int at = 1; at < blob.Length(); ++at) {
    EXPECT_THROW(Receive(Bytes(blob.begin(), blob.begin() + at)), IOException) << "cut at " << at;
    Bytes damaged = blob;
    // Flips a single bit, which the checksum has to catch.
    damaged[at] ^= 0x10;
    EXPECT_THROW(Receive(damaged), IOException) << "damaged at " << at;
  }
  // A sound checksum over codes that are not
  for (std::size_t length = 0; length < compressed.size() / 2; ++length) {
    const Bytes forged = Scrambled(CRC64::AddTo(std::span(compressed).first(length)));
    EXPECT_THROW(Receive(forged), IOException) << "codes cut at " << length;
  }
}

TEST_F(FriendCompanyTest, IsSavedWithoutALeaderToo) {
  Play([](Robot& robot) {
    robot.Start();
    const Ref<FriendCompany> company = Receive(Sealed(SentProfile().Plain()));
    company->friend_->friendId_ = 123456, company->friend_->outsourcingRequestCount_ = 35;
    company->friend_->companyName_ = "Kite Works";
    SaveWriter out;
    company->Serialize(out);
    const Bytes bytes = out.TakeBytes();
    const auto load = [&](std::size_t length, int version) {
      SaveReader in(std::span<const std::uint8_t>(bytes.data(), length), version);
      FriendCompany loaded;
      loaded.Deserialize(in);
      return loaded;
    };

    const FriendCompany loaded = load(bytes.size(), out.Version());
    EXPECT_EQ(loaded.friend_->companyName_, "Kite Works");
    EXPECT_EQ(loaded.friend_->outsourcingRequestCount_, 35);
    EXPECT_EQ(loaded.avatar_->GetFullName(), "ミナ");
    EXPECT_EQ(loaded.leader_, nullptr);
    EXPECT_TRUE(loaded.isRegisteredFriend_);
    // A company cut short anywhere in its saved form must be refused, including one with no bytes
    // at all.
    for (std::size_t length = 0; length < bytes.size(); ++length) {
      EXPECT_THROW(load(length, out.Version()), IOException) << "cut at " << length;
    }

    // The same bytes read as version 44 still give the friend id, but the request count comes out
    // as 0 and the company as not registered.
    const FriendCompany old = load(bytes.size(), 44);
    EXPECT_EQ(old.friend_->friendId_, 123456);
    EXPECT_EQ(old.friend_->outsourcingRequestCount_, 0);
    EXPECT_FALSE(old.isRegisteredFriend_);
  });
}

TEST(FriendCompany, BringsFansByRankInThreeSteps) {
  Company company;
  company.type_ = Company::TYPE_FRIEND, company.rank_ = 4;
  // The first call sets 10000 fans with no gain, and three calls add 130000 each: 10000 + 3 *
  // 130000 = 400000. The fifth call finds the friendliness at its maximum.
  for (const auto& [fans, gain] : {std::pair(10000, 0), {140000, 130000}, {270000, 130000}, {400000, 130000}}) {
    company.PlusFriendly();
    EXPECT_EQ(company.GetFansNum(), fans);
    EXPECT_EQ(company.GetPlusFansNum(), gain);
  }
  company.PlusFriendly();
  EXPECT_EQ(company.GetFriendly(), Company::FRIENDLY_MAX);
}

}  // namespace
