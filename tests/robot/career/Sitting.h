#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <map>
#include <set>

#include "base/Array.h"
#include "game/model/office/Vector2D.h"
#include "robot/Robot.h"
#include "robot/career/Ledger.h"

class DevelopForm;
class FurnitureData;
class IdeaData;
class ItemData;
class ObjChip;
class PlatformData;
class Proposal;
class Room;
class RoomData;
class Staff;

namespace career {

/// In place of a sub-screen's type.
inline constexpr int OFFICE = -1;

/// One sitting, from the launch until the time or the stamina is used up. The player runs errands between titles, and
/// answers whatever screen comes up meanwhile; a title, once planned, is made by such answers alone.
class Sitting {
 public:
  Sitting(Robot& robot, Ledger& ledger, int lastRank) : robot_(robot), ledger_(ledger), lastRank_(lastRank) {}
  void Play();

 private:
  /// Thrown when the player puts the game away.
  struct Over {};

  // Sitting.cpp: the round, and the ways through the menus
  void MakeTitles();
  void RunErrands();
  void SaveByTouch();
  std::int64_t PlayedMillis() const;
  void NoteRank();
  Ledger::Rank& Figures();
  /// What may go on errands: the money beyond the next title's cost and what is put aside.
  std::int64_t Spendable() const;

  /// Answers screens until the condition holds.
  void Until(const std::function<bool()>& condition);
  bool IsOn(int type) const;
  void AwaitScreen(int type);
  /// Until the office has been quiet for a moment, with no title under way.
  void GoToOffice();
  /// From anywhere, through the menus that lead to this screen.
  void GoTo(int type);
  void Drag(Vector2D from, Vector2D way);
  /// Scrolls to the entry of the top screen's list and taps it.
  void TapEntry(int index);
  /// The same, until it is confirmed.
  void Choose(int index);
  bool TryButton(int index);
  /// True once for each opening of the top screen.
  bool IsFirstLook();

  // SittingAnswers.cpp
  void Answer();
  void AnswerOffice();
  void MoveOn();
  void AnswerStatus();
  void AnswerPrize();
  void AnswerFullBox();
  void ChooseBooth();
  void ChooseAward();
  void NameBoss();

  // SittingTitles.cpp
  PlatformData& BestPlatform() const;
  bool HasStaminaForTitle() const;
  void StartPlanning();
  bool OpenStockedPlan();
  void ChoosePlan();
  void AnswerPlanMenu();
  void AdoptPlan();
  void ChoosePolicy();
  int BestPolicy() const;
  void Fight();
  void NoteYields(const DevelopForm& battle, int step);
  void ChooseIdea();
  void Release();
  void NoteSale();
  void RunNewestTitle();
  bool GiveOrder();

  // SittingStaff.cpp
  void ArrangeTeam();
  void SeatWaitingStaff();
  void Move(const Ref<Staff>& member, const Room& floor, int slot);
  void OpenMember(const Staff& member);
  void Evolve(const Ref<Staff>& member);
  void Train(std::int64_t budget);
  void BuyGifts(const Staff& trainee, std::int64_t budget);
  void Give(const Staff& member, const Array<ItemData*>& items);
  /// Until the company has that many; false when the shop, the box or the purse doesn't allow it.
  bool Obtain(ItemData& item, int count);
  void MakeRoom(int places);
  void SellSpareItem();

  // SittingOffice.cpp
  /// One drag that brings this point of the view nearer to its middle. False when there is no need, or no way.
  bool DragViewTo(Vector2D point);
  /// Opens a screen by a button of the map; `place` counts from the ground floor's picture.
  void OpenOnGrounds(Vector2D place, int button, int type);
  RoomData* WantedFloor() const;
  void Enlarge(std::int64_t deposit);
  void Furnish(std::int64_t deposit);
  void PickInFurnitureShop(const FurnitureData* piece);
  /// In a furniture mode, until the condition holds.
  void TapTile(const ObjChip& tile, const std::function<bool()>& isDone);
  template <class Row>
  bool ObtainRequiredItems(const Row& row);
  void Upgrade(std::int64_t budget);
  void GoAbroad();

  // SittingSidelines.cpp
  void CollectIncome();
  void ReadMail();
  void KeepBossBusy();
  int FindBestActivity() const;
  void HoldMeetings();
  void SpendCoins();
  void OpenIdea(const IdeaData& idea);
  void SwitchGenres();
  void Reinforce();
  void Outsource();
  void BuildPlatform();
  void WinPartners();

  Robot& robot_;
  Ledger& ledger_;
  const int lastRank_;
  std::map<int, std::weak_ptr<FormBase>> lookedAt_;  // by screen type
  std::set<int> savedUp_;                            // items, for upgrades that lack some

  bool hasSeenBoss_ = false, isLeaving_ = false;

  bool choosesFromStock_ = false;
  std::weak_ptr<Proposal> sparePlan_;  // which goes into the stock

  // The title under way
  int hardwareId_ = 0, titleRank_ = 1, expBeforeBattle_ = 0;
  std::array<int, 3> cardHps_{};
  std::array<bool, 3> cardsBeaten_{};
  int step_ = 0, cardHp_ = 0, expBeforeClear_ = 0;
  std::int64_t takings_ = 0;
};

}  // namespace career
