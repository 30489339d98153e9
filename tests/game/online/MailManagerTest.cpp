/*
 * Checks how mails are packed, received, kept and stored, with no mail form involved. Values made
 * by CreateSendData go into the manager as one byte stream, Receive turns them into mails in its
 * list, and WriteMailList and LoadMailList carry that list through a save. The tests that play
 * begin with EmptyMailbox, because the manager is shared and leftover mails would upset the
 * counts.
 */
#include <algorithm>

#include "framework/io/codecs/Encrypter.h"
#include "framework/io/codecs/Keys.h"
#include "framework/runtime/JSystem.h"
#include "game/data/SaveContext.h"
#include "game/model/company/Player.h"
#include "game/model/people/FriendCompany.h"
#include "game/model/people/FriendGameData.h"
#include "game/online/friends/MyFriend.h"
#include "game/online/mail/MailManager.h"
#include "game/screens/AppData.h"
#include "robot/Friendships.h"
#include "robot/GameTest.h"

namespace {

Bytes Joined(std::initializer_list<Bytes> values) {
  Bytes all;
  for (const Bytes& value : values) all.insert(all.end(), value.begin(), value.end());
  return all;
}

/// A company with nothing but its clock, and an empty box.
MailManager& EmptyMailbox(Robot& robot) {
  robot.GoToTitle();
  AppData::GetInstance()->player_ = New<Player>();
  robot.Company().currentTime_ = JSystem::CurrentTimeMillis();
  return *MailManager::GetInstance();
}

Ref<Mail> AddMail(int type, int state) {
  const Ref<Mail> mail = New<Mail>(0, type, 0);
  mail->On(state);
  return MailManager::GetInstance()->mailList_.emplace_back(mail);
}

TEST(MailFormatTest, AValueReadsBackWithItsChecksumInEitherByteOrder) {
  // The first four bytes are the sender, high byte first: 1, 2 is 1 * 256 + 2 = 258. The 6 counts
  // the bytes behind it, which are the words given to CreateSendData.
  const Bytes payload{0, 0, 1, 2, 6, 0, 3, 0, 4, 0xFF, 0xFF};
  Bytes blob = MailManager::SplitByteData(MailManager::CreateSendData(258, std::span(payload).subspan(5)))[0];
  EXPECT_EQ(MailManager::Decompress(blob), payload);
  for (int length = 0; length < blob.Length(); ++length) {
    EXPECT_FALSE(MailManager::Decompress(Bytes(blob.begin(), blob.begin() + length))) << length;
  }

  Encrypter::Decode(blob, Keys::Get("mailbox"));
  // Turns round the checksum, the first eight bytes, inside the encoding; hence the decoding
  // before and the encoding after.
  std::reverse(blob.begin(), blob.begin() + 8);
  Encrypter::Encode(blob, Keys::Get("mailbox"));
  EXPECT_EQ(MailManager::Decompress(blob), payload);
  EXPECT_THROW(MailManager::CreateSendData(1, Bytes(128)), ArgumentException);
}

TEST_F(GameTest, ABadFriendMailCostsNoOtherAndRepeatsNone) {
  Play([](Robot& robot) {
    MailManager& box = EmptyMailbox(robot);
    MakeFriends({100101});
    const Bytes gift = MailManager::CreateSendData(100101, Bytes{0xFF, 0xFF});
    const Bytes odd = MailManager::CreateSendData(9, Bytes{0, 1, 0x7F, 0, 0xFF, 0xFF, 0, 2});
    // Five values in a row: a good gift, nine bytes that make no mail, an empty value, a good
    // mail, and a gift cut short by a byte. The two good ones have to arrive, and nothing is left
    // for a second Receive.
    box.SetByteData(Joined({gift, {9, 1, 2, 3, 4, 5, 6, 7, 8, 9}, {0}, odd, Bytes(gift.begin(), gift.end() - 1)}));
    EXPECT_EQ(box.Receive(Mail::TYPE_FRIEND), 2);
    EXPECT_EQ(box.Receive(Mail::TYPE_FRIEND), 0);

    // Words are two bytes each: 0, 1 and 0, 2 stay, while 0x7F00 and 0xFFFF fall out. The later
    // mail stands first in the list. Sender 9 is no friend and gets no name.
    EXPECT_EQ(box.mailList_[0]->textIndices_, (Array<int>{1, 2})) << "unknown words are dropped";
    EXPECT_EQ(box.mailList_[0]->frinedName_.Get(), "");
    EXPECT_EQ(box.mailList_[1]->textIndices_, Array<int>{-1});
    EXPECT_EQ(box.mailList_[1]->frinedName_, MyFriend::GetInstance()->GetFriendList()[0]->name_);
  });
}

TEST_F(GameTest, AFullMailboxDropsOpenedMailsFirstAndLockedOnesLast) {
  Play([](Robot& robot) {
    MailManager& box = EmptyMailbox(robot);
    const auto receive = [&](int count) {
      Bytes values;
      while (count-- > 0) values = Joined({values, MailManager::CreateSendData(9, Bytes{0, 1})});
      box.SetByteData(values);
      return box.Receive(Mail::TYPE_FRIEND);
    };
    const auto holds = [&](const Ref<Mail>& mail) { return std::ranges::count(box.mailList_, mail) == 1; };
    const Ref<Mail> newer = AddMail(Mail::TYPE_NOTICE, 0), older = AddMail(Mail::TYPE_NOTICE, 0);
    const Ref<Mail> opened = AddMail(Mail::TYPE_NOTICE, Mail::STATE_OPENED);
    while (box.mailList_.Length() < 256) AddMail(Mail::TYPE_INSTALL, Mail::STATE_OPENED | Mail::STATE_LOCKED);

    // The box is full with 256, so two new mails push two out: first the opened one, then the
    // unopened one further back.
    EXPECT_EQ(receive(2), 2);
    EXPECT_EQ((std::array{holds(opened), holds(older), holds(newer)}), (std::array{false, false, true}));
    // The count for notices takes in the install mails: 1 notice and 253 of those make 254.
    EXPECT_EQ(box.GetMailsNum(Mail::TYPE_NOTICE, false), 254);
    EXPECT_EQ(box.GetUnopenedMailsNum(Mail::TYPE_ALL), 3);

    for (const Ref<Mail>& mail : box.mailList_) mail->Lock();
    // Receive counts the new mail, but it is the one unlocked mail in the box and so the one that
    // is dropped.
    EXPECT_EQ(receive(1), 1);
    EXPECT_EQ(box.mailList_.Length(), 256);
    EXPECT_TRUE(std::ranges::all_of(box.mailList_, &Mail::IsLocked));
  });
}

TEST_F(GameTest, MarkedMailsAreLockedTogetherAndLockedOnesSurviveDeletion) {
  Play([](Robot& robot) {
    MailManager& box = EmptyMailbox(robot);
    const Ref<Mail> locked = AddMail(Mail::TYPE_NOTICE, Mail::STATE_LOCKED), plain = AddMail(Mail::TYPE_NOTICE, 0);
    const auto markAll = [&] {
      for (const int index : {-1, 0, 1, 2}) box.SelectMail(index);
    };
    // A mixed selection gets locked as a whole; only when all are locked does the same command
    // unlock them.
    markAll(), box.LockAllSelectedMails();
    EXPECT_TRUE(locked->IsLocked() && plain->IsLocked());
    markAll(), box.LockAllSelectedMails();
    EXPECT_FALSE(locked->IsLocked() || plain->IsLocked());

    locked->Lock();
    markAll(), box.DeleteAllSelectedMails();
    EXPECT_EQ(box.mailList_, Array<Ref<Mail>>{locked});
    EXPECT_FALSE(locked->IsSelected());
  });
}

TEST_F(GameTest, NoticesComeOnceADay) {
  Play([](Robot& robot) {
    MailManager& box = EmptyMailbox(robot);
    const int first = box.Receive(Mail::TYPE_NOTICE);
    EXPECT_TRUE(first == 1 || first == 2) << first;
    EXPECT_EQ(box.Receive(Mail::TYPE_NOTICE), 0);
    EXPECT_GT(box.Receive(Mail::TYPE_NOTICE, true), 2);
    robot.Company().currentTime_ += std::chrono::milliseconds(24h).count();
    EXPECT_GT(box.Receive(Mail::TYPE_NOTICE), 0);
  });
}

TEST_F(GameTest, TheStoredMailboxLosesOnlyWhatTheTablesLack) {
  Play([](Robot& robot) {
    MailManager& box = EmptyMailbox(robot);
    const Ref<Mail> letter = AddMail(Mail::TYPE_FRIEND, Mail::STATE_LOCKED);
    letter->textIndices_ = {3, 30000};
    letter->frinedName_ = "Ada";
    AddMail(Mail::TYPE_NOTICE, 0)->mailDataId_ = 30000;
    AddMail(7, 0);
    AddMail(Mail::TYPE_FAN_LETTER, Mail::STATE_OPENED);
    box.lastNoticeMailRecivedTime_ = 77;
    SaveWriter out;
    const Bytes saved = box.WriteMailList(out);
    for (int length = 1; length < saved.Length(); ++length) {
      EXPECT_THROW(box.LoadMailList(std::span(saved).first(length), out.Version()), IOException) << length;
    }

    box.NewGame();
    box.LoadMailList(saved, out.Version());
    // Gone are the notice whose row 30000 doesn't exist and the mail of type 7; the letter loses
    // just its unknown word.
    ASSERT_EQ(box.mailList_.Length(), 2);
    EXPECT_EQ(box.mailList_[0]->textIndices_, Array<int>{3});
    EXPECT_EQ(box.mailList_[0]->frinedName_.Get(), "Ada");
    EXPECT_TRUE(box.mailList_[0]->IsLocked());
    EXPECT_FALSE(box.mailList_[1]->textIndices_);
    EXPECT_EQ(box.lastNoticeMailRecivedTime_, 77);

    // INT64_MIN and a time one second ahead of the company's clock are both loaded as 0, unlike
    // the 77 above.
    for (const std::int64_t wild : {INT64_MIN, robot.Company().GetCurrentTime() + 1000}) {
      box.lastNoticeMailRecivedTime_ = wild;
      box.LoadMailList(box.WriteMailList(out), out.Version());
      EXPECT_EQ(box.lastNoticeMailRecivedTime_, 0) << wild;
    }
  });
}

TEST_F(GameTest, OnlyAForcedMailReachesAFullBox) {
  Play([](Robot& robot) {
    MailManager& box = EmptyMailbox(robot);
    FriendGameData self;  // the made-up players read their mail at once
    self.friendId_ = std::stoi(FriendData::GetFriendID());
    const Bytes words{0, 1};
    for (int sent = 0; sent < 10; ++sent)
      EXPECT_EQ(box.SendMail(self, words, false), MailManager::SEND_MAIL_RESULT_SUCCESS);
    // Ten mails fill the box at the service; only the forced one gets in as the eleventh.
    EXPECT_EQ(box.SendMail(self, words, false), MailManager::SEND_MAIL_RESULT_MAIL_BOX_FULL);
    EXPECT_EQ(box.SendMail(self, words, true), MailManager::SEND_MAIL_RESULT_SUCCESS);
  });
}

}  // namespace
