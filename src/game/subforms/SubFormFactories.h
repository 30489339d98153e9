#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "base/Array.h"
#include "base/Ref.h"

class AvatarTalkData;
class AwardData;
class Company;
class DownloadEventData;
class EventMessageData;
class Fan;
class FriendCompany;
class GameFestData;
class HelperData;
class IdeaData;
class Install;
class ItemData;
class ManagementData;
class ManagementEventData;
class Meeting;
class ObjChip;
class PlatformContentData;
class PlatformData;
class PrizeData;
class Proposal;
class Reinforce;
class Room;
class ScheduleData;
class SkillData;
class Staff;
class SubForm;
class TalkData;

/// The tab-separated values for a text's "<0>", "<1>" and so on. None leaves the placeholders standing.
using Replacement = std::optional<std::string>;

/// A talk in its most general form: one of the two rows, and whoever speaks it.
struct TalkArgs {
  const TalkData* talk = nullptr;
  const AvatarTalkData* avatarTalk = nullptr;  // spoken by the president
  Replacement replaceStr;
  Ref<Staff> staff;                    // for a row that a staff member speaks
  const HelperData* helper = nullptr;  // for a row that a helper speaks
};

struct StaffStatusOptions {
  int exp = 0;        // to be gained
  int expRate = 100;  // percent; shown when above 100
  int hpRecoveryStock = 0, auraGaugeStock = 0;
  Array<int> itemEffectParam;     // gain of each parameter; empty: none
  bool isRemovesSubForms = true;  // hiring or declining closes all sub-screens
  bool closeShortcutButton = true;
};

struct CompletedSaleTask {
  int type = 0, level = 0;
};

/// Makes the sub-screens, but for those of friends/ (SubForm2.h); the caller pushes them. Each factory is defined in
/// its screen's file. An empty Array stands for "none".
struct SubFormFactories {
  /// The screen of a mode, with 0, false and null for its arguments. Throws for a number that is no mode.
  static Ref<SubForm> CreateSubForm(int type);

  // dialogs/SubFormDialog: `buttons` are separated by tabs; none gives one that says OK. The result is the button.
  static Ref<SubForm> CreateDialog(std::string_view text, std::string_view buttons = {}, int defaultSelect = 0);
  static Ref<SubForm> CreateDialog(std::string_view text, std::string_view buttons, int defaultSelect,
                                   std::optional<std::string> title);
  static Ref<SubForm> MakeDialog(std::string_view text);
  /// Without a title.
  static Ref<SubForm> MakeDialog(std::string_view text, std::string_view buttons, int defaultSelect = 0);

  // dialogs/SubFormTalk
  static Ref<SubForm> CreateTalk(const TalkArgs& args);
  static Ref<SubForm> CreateTalk(int id, const Replacement& replaceStr);
  /// The speaker is the row's, whatever `characterType` says.
  static Ref<SubForm> CreateTalk(int id, int characterType, const Replacement& replaceStr);
  /// Tabs separate the pages of `text`.
  static Ref<SubForm> CreateTalk(std::string_view text, const Replacement& replaceStr);
  static Ref<SubForm> CreateTalk(const Array<std::string>& textArray, int characterType, const Replacement& replaceStr);
  static Ref<SubForm> MakeTalkForm(int characterType, std::string_view text, const Replacement& replaceStr);
  static Ref<SubForm> CreateStaffTalk(int id, const Ref<Staff>& staff, const Replacement& replaceStr);
  static Ref<SubForm> CreateHelperTalk(int id, const HelperData* helper);
  static Ref<SubForm> CreateAvatarTalk(int id, int characterType, const Replacement& replaceStr);
  static Ref<SubForm> CreateAvatarAfterAnswerTalk(int id, const Replacement& replaceStr);
  static Ref<SubForm> CreateAvatarAfterAnswerTalk(const Array<std::string>& texts, const Replacement& replaceStr);

  // dialogs/SubFormEvent: `scr` is the reward, {command, value, second value}
  static Ref<SubForm> CreateEvent(int index, const Replacement& repParam, int value = 0, Array<int> scr = {});
  static Ref<SubForm> CreateEvent(const EventMessageData* data, const Replacement& repParam, int value, Array<int> scr);
  static Ref<SubForm> CreateEvent(int eventType, std::string_view eventText, const Replacement& repParam, int value,
                                  Array<int> scr);
  static Ref<SubForm> MakeEvent(std::string_view eventText, const Replacement& repParam);

  // The rest of dialogs/
  enum SortMenuType : int { SORT_MEUE_TYPE_PROPOSAL, SORT_MEUE_TYPE_IDEA, SORT_MEUE_TYPE_ITEM };
  /// The result is the chosen order, -1 when cancelled.
  static Ref<SubForm> CreateSortMenu(int type);
  static Ref<SubForm> CreateNoMymenu(std::string_view text);
  /// Shows nothing and closes after that many updates.
  static Ref<SubForm> CreateWait(int updates);

  // system/ and records/
  static Ref<SubForm> CreateSystemMenu();
  static Ref<SubForm> CreateHelp();
  static Ref<SubForm> CreateNews(int id, const Replacement& arg);
  static Ref<SubForm> CreateGetServerTime(bool isBoot);
  static Ref<SubForm> CreateCoinHistory(int page);

  // bonus/
  static Ref<SubForm> CreateLoginBonus(int mode);
  static Ref<SubForm> CreateRoulette(int loginDays);
  static Ref<SubForm> CreateGetPrize(PrizeData* prize, Room* room);
  static Ref<SubForm> CreateDownloadEvent(DownloadEventData* downloadEvent);
  static Ref<SubForm> CreateInstallBonusAccept(Array<int> installNumList, Install* install);
  static Ref<SubForm> CreateLoginNotice(bool todaysFirstLogin);
  static Ref<SubForm> CreateJumpReviewDialog();

  // president/
  enum AvatarPartsListMode : int { AVATAR_PARTS_LIST_MODE_CLOTHES, AVATAR_PARTS_LIST_MODE_FACE };
  enum AvatarProfileStep : int { AVATAR_PROFILE_STEP_BROWSE, AVATAR_PROFILE_STEP_EXPLOSION };
  enum NameInputMode : int { NAME_INPUT_MODE_PRESIDENT, NAME_INPUT_MODE_STAFF };
  static Ref<SubForm> CreateScheduleSetting(int focus);
  /// `parentForm` is the president's home.
  static Ref<SubForm> CreateScheduleCompletion(ScheduleData* schedule, const Ref<SubForm>& parentForm);
  static Ref<SubForm> CreateScheduleCancelDialog(int scheduleIndex);
  static Ref<SubForm> CreateChangeMenu(int scheduleDataId, int focus);
  static Ref<SubForm> CreateAvatarPartsList(int mode, int focus, int scheduleDataId, bool isGetPart, int newPartIndex);
  static Ref<SubForm> CreateAvatarProfile(int processStep, int focus, int profileType);
  static Ref<SubForm> CreateSelectAnswer(int historyDataId, int profileId, bool isChange = false, int talkId = -1);
  /// `type` is the mode of the gender, blood type or birthday input.
  static Ref<SubForm> CreateQuestionForm(int type, int profileDataId);
  static Ref<SubForm> CreateNumberInput(int historyDataId, int answerId);
  static Ref<SubForm> CreateNameInput(int mode, const Ref<Staff>& staff);

  // planning/
  static Ref<SubForm> CreatePlatformSelect(bool fromDevelopStock);
  static Ref<SubForm> CreateHardSelect(bool isStock);
  static Ref<SubForm> CreateDevelopStart(Room* room);
  static Ref<SubForm> CreateProposalSelect(bool stockOnly);
  static Ref<SubForm> CreateProposalSelectMenu(const Ref<Proposal>& proposal, bool fromStockDevelop);
  static Ref<SubForm> CreateProposalDecide(bool stockOnly);
  static Ref<SubForm> CreateDevelopPolicy(bool fromDevelopStock);
  static Ref<SubForm> CreateGenreProposalSwitch(int genreId, int focus);

  // develop/
  static Ref<SubForm> CreateCombinationProposal(int ideaType, const Array<Ref<Staff>>& staffs);
  static Ref<SubForm> CreateIdeaSelect(int ideaType);
  static Ref<SubForm> CreateCombinationReport(int ideaDataId, int genreDataId, Array<Ref<Staff>> staffs,
                                              Array<int> bonusParams);
  static Ref<SubForm> CreateDevelopCommandMenu(bool isDebug);
  static Ref<SubForm> CreateGetHelper(HelperData* helper);
  static Ref<SubForm> CreateHelperUseDialog(HelperData* helper);
  static Ref<SubForm> CreateHelperExplain(HelperData* helper);
  static Ref<SubForm> CreateHelperExe(HelperData* helper);
  static Ref<SubForm> CreateTimeout(bool isDebug);
  static Ref<SubForm> CreateDevelopStepComplete(std::string_view text, bool isDebug);
  static Ref<SubForm> CreateDevelopComplete(Room* room, int bugsNum, bool isRedebuged, std::string_view text);

  // sales/
  enum ReleasedGameListMode : int { RELEASED_GAME_LIST_MODE_BROWSE, RELEASED_GAME_LIST_MODE_PUBLISH };
  static Ref<SubForm> CreateSellingStart(Room* room);
  static Ref<SubForm> CreateSellingEnd(Room* room);
  static Ref<SubForm> CreateSaleTaskBonus(Array<CompletedSaleTask> completeTasks);
  static Ref<SubForm> CreatePublishGameList(bool isAuto);
  static Ref<SubForm> CreatePublishGameMenu(int focus, bool isAuto);
  static Ref<SubForm> CreatePublishGameReport(int count, std::int64_t elapsedTime, bool isFromDevelopMenu,
                                              int focusGameIndex);
  /// The report of all that is due; the next interval begins now.
  static Ref<SubForm> CreateDuePublishGameReport(bool isFromDevelopMenu, int focusGameIndex);
  static Ref<SubForm> CreateReleasedGameList(int mode, int focus, bool isAuto);
  static Ref<SubForm> CreateReleasedGameDetail(int select);
  static Ref<SubForm> CreateSpecialCommand(int commandType);
  /// Raises the parameters of `project` in place.
  static Ref<SubForm> CreateImprovement(const Ref<Proposal>& project);

  // treasure/: `sceneId` is the kind of boxes
  static Ref<SubForm> CreateTreasureList(Room* room, int sceneId);
  static Ref<SubForm> CreateTreasureDiscover(Room* room, int sceneId);
  static Ref<SubForm> CreateNewTreasureFind(Array<int> treasure, Room* room);

  // contests/
  static Ref<SubForm> CreateGameAwards(int awardDataId);
  static Ref<SubForm> CreateGameAwardsRegister(AwardData* award, Room* room);
  static Ref<SubForm> CreateGameFest(GameFestData* gameFestData);

  // management/
  /// `focus` is the row's index in its table.
  static Ref<SubForm> CreateManagementLvUp(ManagementData* managementData, int focus);
  static Ref<SubForm> CreateManagementLvUpPopup(std::string_view text, int textColor);
  static Ref<SubForm> CreateManagementFanUp(Fan* fan, int plusNum, Room* room);
  static Ref<SubForm> CreateManagementEventMenu(ManagementEventData* data);

  // platform/
  static Ref<SubForm> CreateNewPlatformEvent(PlatformData* platform);
  static Ref<SubForm> CreatePlatformNegotiation(PlatformData* platform);
  static Ref<SubForm> CreatePlatformContentDialog(Array<PlatformContentData*> contents, int cost);
  static Ref<SubForm> CreatePlatformTeamSelect(Array<PlatformContentData*> contents, int cost,
                                               int platformKnowledgeValue);
  static Ref<SubForm> CreatePlatformComplete(Array<PlatformContentData*> contents);
  static Ref<SubForm> CreateGetCompany(const Ref<Company>& company, Room* room);

  // ideas/
  static Ref<SubForm> CreateMeetingMenu();
  /// Paid with meeting points; returns to the office at the end.
  static Ref<SubForm> CreateMeeting(int mode, bool skipBattle);
  static Ref<SubForm> CreateMeeting(int mode, bool skipBattle, int teamFloor, bool skipHopeJoin,
                                    bool useMeetingPoint = true, bool backToMain = false);
  /// Shows a meeting that is already under way.
  static Ref<SubForm> CreateMeeting(const Ref<Meeting>& meeting);
  static Ref<SubForm> CreateIdeaMenu(IdeaData* idea);
  static Ref<SubForm> CreateReinforceItemSelect(IdeaData* idea);
  static Ref<SubForm> CreateReinforceTeamSelect(IdeaData* idea, ItemData* item);
  static Ref<SubForm> CreateReinforceStart(const Ref<Reinforce>& reinforce, Room* room);
  static Ref<SubForm> CreateReinforceComplete(const Ref<Reinforce>& reinforce);

  // outsourcing/: without a company, AppData::friendCompany_
  static Ref<SubForm> CreateOutsourcingFriendSelect(int index);
  static Ref<SubForm> CreateOutsourcingRequest(ItemData* ideaPiece);
  static Ref<SubForm> CreateOutsourcing(ItemData* ideaPiece, const Ref<FriendCompany>& friendCompany);
  static Ref<SubForm> CreateOutsourcingResultReady(ItemData* ideaPiece, const Ref<FriendCompany>& friendCompany);
  static Ref<SubForm> CreateOutsourcingResult(ItemData* ideaPiece, const Ref<FriendCompany>& friendCompany);

  // staff/
  enum StaffListMode : int {
    STAFF_LIST_MODE_BROWSE,
    STAFF_LIST_MODE_SELECT_DISMISSAL,
    STAFF_LIST_MODE_SELECT_CHANGE_FLOOR,
    STAFF_LIST_MODE_SELECT_USE_ITEM,
  };
  /// Several are set at once while experience is paid out.
  enum StaffStatusStep : int {
    STAFF_STATUS_STEP_NORMAL = 0,
    STAFF_STATUS_STEP_READY_GET_EXP = 1,
    STAFF_STATUS_STEP_GET_EXP = 2,
    STAFF_STATUS_STEP_LEVEL_UP = 4,
    STAFF_STATUS_STEP_PARAM_UP = 8,
    STAFF_STATUS_STEP_WAITING_KEY_INPUT = 16,
    STAFF_STATUS_STEP_DISMISSAL = 32,
    STAFF_STATUS_STEP_JOIN = 64,
  };
  static Ref<SubForm> CreateStaffList(int mode, const Ref<Staff>& staff, int focus);
  static Ref<SubForm> CreateSubStaffList(int mode, const Ref<Staff>& moveStaff = nullptr);
  static Ref<SubForm> CreateStaffStateList(int floor, int staffRoomType, bool isFromDevelop);
  static Ref<SubForm> CreateStaffMenu(const Ref<Staff>& staff);
  static Ref<SubForm> CreateStaffStatus(const Ref<Staff>& staff, int processStep, StaffStatusOptions options = {});
  static Ref<SubForm> CreateSkillInfo(SkillData* skill);
  /// `staffDataId` -1: the applicant is drawn.
  static Ref<SubForm> CreateHopeJoin(bool fromDevelop, bool backToMain = true, Array<int> treasure = {},
                                     bool fromMeeting = false, int staffDataId = -1);
  static Ref<SubForm> CreateNewcomer(const Ref<Staff>& newcomer, Room* room, bool isFull, bool isCostOver);
  static Ref<SubForm> CreateDismissalDialog(const Ref<Staff>& staff);
  static Ref<SubForm> CreateDismissalConfirm(const Ref<Staff>& staff);
  static Ref<SubForm> CreateStaffSkillList(int floor);

  // training/
  enum AttentionDialogType : int {
    ATTENTION_DIALOG_TYPE_SELL_ITEM,
    ATTENTION_DIALOG_TYPE_POWER_UP,
    ATTENTION_DIALOG_TYPE_SKILL_CHANGE,
  };
  /// `flag`: FLAG_SELECTABLE for a power-up, FLAG_NONE only shows the items.
  static Ref<SubForm> CreatePowerUpItemList(int flag, const Ref<Staff>& staff);
  static Ref<SubForm> CreateItemThrowDialog(Array<ItemData*> itemList, int cost, int exp);
  static Ref<SubForm> CreateItemThrow(const Ref<Staff>& staff, Array<ItemData*> itemList, SkillData* skill);
  /// Before an item is sold.
  static Ref<SubForm> CreateAttentionDialog(int type, std::string_view title, std::string_view text, ItemData* item);
  /// Before items are handed to a staff member.
  static Ref<SubForm> CreateAttentionDialog(int type, std::string_view title, std::string_view text,
                                            Array<ItemData*> items, int cost, int exp, const Ref<Staff>& staff);
  /// Null when none of the items changes the skill. Of several the last one counts.
  static Ref<SubForm> CreateSkillChangeDialog(Array<ItemData*> items, int cost, int exp, const Ref<Staff>& staff);
  static Ref<SubForm> CreateEvolutionItemDialog(const Ref<Staff>& staff);
  static Ref<SubForm> CreateStaffEvolution(const Ref<Staff>& staff, Room* room);
  static Ref<SubForm> CreateStaffLevelMax(const Ref<Staff>& staff);
  /// `thrownItems`: an item id, or -1, for each evolution item of the job.
  static Ref<SubForm> CreateEvolutionItemThrown(const Ref<Staff>& staff, Array<int> thrownItems);

  // shops/
  enum PurchaseKind : int {
    PURCHASE_ITEM = 1,
    PURCHASE_STAMINA = 3,
    PURCHASE_ITEM_BOX = 4,
    PURCHASE_GENRE = 6,
    PURCHASE_SPEED_DEVELOP = 7,
  };
  enum AdditionFloorMode : int { ADDITION_FLOOR_MODE_ADD, ADDITION_FLOOR_MODE_EVOLUTION };
  static Ref<SubForm> CreateShopForm();
  /// Asks for coins.
  static Ref<SubForm> CreateBuyDialog(PurchaseKind kind, int genreId = -1);
  /// Thanks for a purchase of that kind; `boughtItemIndex` is the id of the item or genre.
  static Ref<SubForm> CreateShopBuy(PurchaseKind kind, int boughtItemIndex);
  static Ref<SubForm> CreateAdditionFloor(int mode, int floor);
  static Ref<SubForm> CreateEquipMenu(ObjChip* equip);
  static Ref<SubForm> CreateItemBoxFull();
};
