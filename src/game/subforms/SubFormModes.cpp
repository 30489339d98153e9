/*
 * Holds one table that describes each sub-screen mode by its number: how to make the screen, its
 * two soft key labels and its flags. SubFormMode::Of checks a number and returns its row, and
 * SubFormFactories::CreateSubForm uses that row to make a screen from the number alone. The table
 * is indexed by position, so a check at compile time ties the order and count of the rows to the
 * numbers in SubFormTypes. Factories that take arguments are wrapped, by Bare or by a lambda, into
 * functions that take none.
 */
#include "game/subforms/SubFormModes.h"

#include "game/model/projects/Meeting.h"
#include "game/screens/toolkit/FormOperations.h"
#include "game/subforms/friends/SubForm2.h"

// The screens that take no arguments. Each factory is defined at the end of its screen's file.
// system/
SubFormMode::Maker NewSubFormConfig, NewSubFormSave, NewSubFormStartGame, NewSubFormTimeDialog, NewSubFormAutoSave,
    NewSubFormNotificationConfig;
// ideas/
SubFormMode::Maker NewSubFormIdeaList;
// shops/
SubFormMode::Maker NewSubFormItemShopMenu, NewSubFormItemShop, NewSubFormRoomDecorationMenu, NewSubFormFurnitureShop,
    NewSubFormEquipList, NewSubFormSellItem, NewSubFormGenreShop;
// records/
SubFormMode::Maker NewSubFormHistory, NewSubFormFanList, NewSubFormCompanyInfo, NewSubFormStaffPictureBook;
// bonus/
SubFormMode::Maker NewSubFormTodayEvent, NewSubFormPlayPoint, NewSubFormRankUp, NewSubFormInstallBonus,
    NewSubFormInstallNone, NewSubFormScreenShotBonusGet;
// president/
SubFormMode::Maker NewSubFormPresidentHome, NewSubFormAvatarTalkMenu, NewSubFormGenderInput, NewSubFormBloodTypeInput,
    NewSubFormBirthdayInput;
// planning/
SubFormMode::Maker NewSubFormDevelopMenu, NewSubFormProposalArrival;
// develop/
SubFormMode::Maker NewSubFormHelperSelect, NewSubFormGameNameEdit;
// sales/
SubFormMode::Maker NewSubFormAllRest, NewSubFormAdvert;
// contests/
SubFormMode::Maker NewSubFormGameFestSelect, NewSubFormGameAwardsSelect, NewSubFormEntryGameInfo;
// management/
SubFormMode::Maker NewSubFormWorldMap, NewSubFormManagementList, NewSubFormManagementEventSelect;
// platform/
SubFormMode::Maker NewSubFormPlatformDevelopMenu, NewSubFormPlatformContentSelect, NewSubFormCompanyList;
// outsourcing/
SubFormMode::Maker NewSubFormIdeaPieceSelect;
// friends/
SubFormMode::Maker NewSubFormMeetingFriendSelect, NewSubFormStaminaDialog, NewSubFormGiftGet;

namespace {

// Deduces the parameter types from the function pointer and makes one empty value for each. A
// function pointer carries no default arguments, so a default in a factory's declaration has no
// effect here: its parameter gets the empty value like the others. Constness and references are
// stripped because a reference can't be made from empty braces, while a value of the plain type
// can. A parameter that is a non-const lvalue reference won't compile, as it can't bind to a
// temporary.
template <class... Arguments>
Ref<SubForm> CallBare(Ref<SubForm> (*factory)(Arguments...)) {
  // For parameters int, bool and const std::string& this expands to a call with 0, false and an
  // empty string. The temporaries live until the call returns, so a factory has to copy what it
  // wants to keep rather than hold a reference to it.
  return factory(std::remove_cvref_t<Arguments>{}...);
}

/// Calls a factory of SubFormFactories with 0, false, null and nothing for its arguments.
template <auto factory>
Ref<SubForm> Bare() {
  // The factory is a template argument, not a captured value, so each use of Bare is a plain
  // function of its own, and its address fits the maker column. When a factory gains a parameter,
  // its row here still compiles and passes the empty value for it. If zero or null doesn't suit
  // the new parameter, replace Bare in that row with a lambda that gives the arguments.
  return CallBare(factory);
}

// The bases bring the names of modes and labels into scope.
struct ModeTable : SubFormTypes, FormOperations {
  using enum SubForm::ModeFlag;

  // Each row gives the number, the maker, the two labels and the flags, which are joined by OR and
  // may be left out. The position of a row is its number, so rows such as 3, 15 and 24, which have
  // neither a name nor a maker, must stay to keep the later ones in place. A null maker means a
  // plain SubForm that is given the number. The lambdas capture nothing, which lets them turn into
  // function pointers within a constant table. A new mode needs its row at the index equal to its
  // number, and TYPES_NUM has to grow with it.
  static constexpr SubFormMode configData_[] = {
      {TYPE_TALK, [] { return SubForm::CreateTalk("", std::nullopt); }, SOFT_NONE, SOFT_NONE},
      {TYPE_DIALOG, [] { return SubForm::MakeDialog("", ""); }, SOFT_NONE, SOFT_MODORU},
      {TYPE_NO_MYMENU, Bare<SubForm::CreateNoMymenu>, SOFT_NONE, SOFT_NONE},
      {3, nullptr, SOFT_SAVE, SOFT_MODORU, MENU | SHOWS_TABS},
      {TYPE_SYSTEM_MENU, SubForm::CreateSystemMenu, SOFT_SITE, SOFT_MODORU, MENU | SCALED | SHOWS_TABS | HIDES_TOP_BAR},
      {TYPE_CONFIG, NewSubFormConfig, SOFT_NONE, SOFT_MODORU, HIDES_TOP_BAR},
      {TYPE_MANUAL, SubForm::CreateHelp, SOFT_KIYAKU, SOFT_MODORU},
      {TYPE_SAVE, NewSubFormSave, SOFT_NONE, SOFT_MODORU, SHOWS_TABS},
      {TYPE_WAIT, Bare<SubForm::CreateWait>, SOFT_NONE, SOFT_NONE, SHOWS_TABS},
      {TYPE_EVENT, Bare<SubForm::MakeEvent>, SOFT_NONE, SOFT_NONE, HIDES_TOP_BAR | OWES},
      {TYPE_STAFF_LIST, Bare<SubForm::CreateStaffList>, SOFT_STATE, SOFT_MODORU, MENU | SCALED | HIDES_TOP_BAR},
      {TYPE_MEETING_MENU, SubForm::CreateMeetingMenu, SOFT_NONE, SOFT_MODORU,
       MENU | SCALED | SHOWS_TABS | HIDES_TOP_BAR},
      {TYPE_SHOP_MENU, SubForm::CreateShopForm, SOFT_NONE, SOFT_MODORU, MENU | SCALED | SHOWS_TABS | HIDES_TOP_BAR},
      {TYPE_HISTORY, NewSubFormHistory, SOFT_CHANGE, SOFT_MODORU, FULL_SCREEN},
      {TYPE_IDEA_LIST, NewSubFormIdeaList, SOFT_SORT, SOFT_MODORU, COVERS | HIDES_TOP_BAR},
      {15, nullptr, SOFT_NONE, SOFT_MODORU, SHOWS_TABS},
      {TYPE_STAFF_MENU, Bare<SubForm::CreateStaffMenu>, SOFT_DISMISSAL, SOFT_MODORU, COVERS},
      {TYPE_SHOP_BUY, [] { return SubForm::CreateShopBuy(SubForm::PURCHASE_ITEM, 0); }, SOFT_NONE, SOFT_MODORU},
      {TYPE_ITEM_SHOP_MENU, NewSubFormItemShopMenu, SOFT_NONE, SOFT_MODORU, COVERS},
      {TYPE_ITEM_SHOP, NewSubFormItemShop, SOFT_CHANGE, SOFT_MODORU, COVERS},
      {TYPE_ROOM_DECORATION, NewSubFormRoomDecorationMenu, SOFT_KAISOU, SOFT_MODORU},
      {TYPE_ADDITION_FLOOR, Bare<SubForm::CreateAdditionFloor>, SOFT_NONE, SOFT_MODORU, FULL_SCREEN},
      {TYPE_FURNITURE_SHOP, NewSubFormFurnitureShop, SOFT_NONE, SOFT_MODORU, COVERS},
      {TYPE_POWER_UP_ITEM_LIST, Bare<SubForm::CreatePowerUpItemList>, SOFT_SORT, SOFT_MODORU, COVERS},
      {24, nullptr, SOFT_NONE, SOFT_MODORU, SHOWS_TABS},
      {TYPE_STAFF_STATUS, [] { return SubForm::CreateStaffStatus(nullptr, SubForm::STAFF_STATUS_STEP_NORMAL); },
       SOFT_NONE, SOFT_MODORU, COVERS},
      {TYPE_ITEM_THROW_DIALOG, Bare<SubForm::CreateItemThrowDialog>, SOFT_NONE, SOFT_MODORU},
      {TYPE_ITEM_THROW, Bare<SubForm::CreateItemThrow>, SOFT_NONE, SOFT_NONE, FULL_SCREEN | OWES},
      {TYPE_DISMISSAL_DIALOG, Bare<SubForm::CreateDismissalDialog>, SOFT_NONE, SOFT_MODORU},
      {TYPE_DISMISSAL_CONFIRM, Bare<SubForm::CreateDismissalConfirm>, SOFT_NONE, SOFT_NONE, FULL_SCREEN | OWES},
      {TYPE_MEETING, [] { return SubForm::CreateMeeting(Meeting::TYPE_NORMAL, false, 0, false, false, false); },
       SOFT_NONE, SOFT_MODORU, FULL_SCREEN},
      {TYPE_LOGIN_BONUS, Bare<SubForm::CreateLoginBonus>, SOFT_NONE, SOFT_NONE, HIDES_TOP_BAR | OWES},
      {TYPE_PRESIDENT_HOME, NewSubFormPresidentHome, SOFT_NONE, SOFT_MODORU, COVERS},
      {TYPE_SCHEDULE_SETTING, Bare<SubForm::CreateScheduleSetting>, SOFT_NONE, SOFT_MODORU},
      {TYPE_CHAGE_MENU, Bare<SubForm::CreateChangeMenu>, SOFT_NONE, SOFT_MODORU},
      {TYPE_AVATAR_PARTS_LIST, Bare<SubForm::CreateAvatarPartsList>, SOFT_NONE, SOFT_MODORU},
      {TYPE_SCHEDULE_COMPLETION, Bare<SubForm::CreateScheduleCompletion>, SOFT_NONE, SOFT_NONE, OWES},
      {TYPE_AVATAR_PROFILE, Bare<SubForm::CreateAvatarProfile>, SOFT_NONE, SOFT_MODORU},
      {TYPE_AVATAR_TALK_MENU, NewSubFormAvatarTalkMenu, SOFT_NONE, SOFT_MODORU},
      {TYPE_NAME_INPUT, Bare<SubForm::CreateNameInput>, SOFT_NONE, SOFT_NONE},
      {TYPE_GENDER_INPUT, NewSubFormGenderInput, SOFT_NONE, SOFT_NONE},
      {TYPE_BLOOD_TYPE_INPUT, NewSubFormBloodTypeInput, SOFT_NONE, SOFT_NONE},
      {TYPE_BIRTHDAY_INPUT, NewSubFormBirthdayInput, SOFT_NONE, SOFT_NONE},
      {TYPE_SELECT_ANSWER, [] { return SubForm::CreateSelectAnswer(0, 0); }, SOFT_NONE, SOFT_NONE},
      {TYPE_NUMBER_INPUT, Bare<SubForm::CreateNumberInput>, SOFT_NONE, SOFT_NONE},
      {TYPE_TODAY_EVENT, NewSubFormTodayEvent, SOFT_GET, SOFT_MODORU, HIDES_TOP_BAR},
      {TYPE_HOPE_JOIN, [] { return SubForm::CreateHopeJoin(false, false); }, SOFT_NONE, SOFT_NONE, FULL_SCREEN | OWES},
      {TYPE_NEWCOMER, Bare<SubForm::CreateNewcomer>, SOFT_NONE, SOFT_NONE, OWES},
      {TYPE_DEVELOP_MAIN_MENU, NewSubFormDevelopMenu, SOFT_NONE, SOFT_MODORU, MENU | FULL_SCREEN},
      {TYPE_PLATFORM_SELECT, Bare<SubForm::CreatePlatformSelect>, SOFT_CHANGE, SOFT_MODORU, FULL_SCREEN},
      {TYPE_HARD_SELECT, Bare<SubForm::CreateHardSelect>, SOFT_NONE, SOFT_MODORU, FULL_SCREEN},
      {TYPE_DEVELOP_START, Bare<SubForm::CreateDevelopStart>, SOFT_NONE, SOFT_NONE, OWES},
      {TYPE_PROPOSAL_ARRIVAL, NewSubFormProposalArrival, SOFT_NONE, SOFT_NONE},
      {TYPE_PROPOSAL_SELECT, Bare<SubForm::CreateProposalSelect>, SOFT_SORT, SOFT_NONE, FULL_SCREEN},
      {TYPE_PROPOSAL_DECIDE, Bare<SubForm::CreateProposalDecide>, SOFT_NONE, SOFT_MODORU, FULL_SCREEN | HIDES_TOP_BAR},
      {TYPE_DEVELOP_POLICY, Bare<SubForm::CreateDevelopPolicy>, SOFT_NONE, SOFT_MODORU},
      {TYPE_DEVELOP_COMPLETE, Bare<SubForm::CreateDevelopComplete>, SOFT_NONE, SOFT_NONE, HIDES_TOP_BAR},
      {TYPE_SELLING_START, Bare<SubForm::CreateSellingStart>, SOFT_NONE, SOFT_NONE, HIDES_TOP_BAR},
      {TYPE_TREASURE_DISCOVER, Bare<SubForm::CreateTreasureDiscover>, SOFT_NONE, SOFT_NONE, HIDES_TOP_BAR | OWES},
      {TYPE_SELLING_END, Bare<SubForm::CreateSellingEnd>, SOFT_NONE, SOFT_NONE, HIDES_TOP_BAR},
      {TYPE_GAME_AWARDS, Bare<SubForm::CreateGameAwards>, SOFT_NONE, SOFT_NONE, FULL_SCREEN | HIDES_TOP_BAR | OWES},
      {TYPE_GAMEFEST, Bare<SubForm::CreateGameFest>, SOFT_NONE, SOFT_NONE, FULL_SCREEN | HIDES_TOP_BAR},
      {TYPE_WORLD_MAP, NewSubFormWorldMap, SOFT_NONE, SOFT_MODORU, FULL_SCREEN | HIDES_TOP_BAR},
      {TYPE_IDEA_SELECT, Bare<SubForm::CreateIdeaSelect>, SOFT_SORT, SOFT_NONE, HIDES_TOP_BAR},
      {TYPE_DEVELOP_COMMAND_MENU, Bare<SubForm::CreateDevelopCommandMenu>, SOFT_NONE, SOFT_MODORU},
      {TYPE_HELPER_SELECT, NewSubFormHelperSelect, SOFT_NONE, SOFT_MODORU, HIDES_TOP_BAR},
      {TYPE_COMBINATION_REPORT, Bare<SubForm::CreateCombinationReport>, SOFT_NONE, SOFT_NONE, HIDES_TOP_BAR},
      {TYPE_MANAGEMENT_LIST, NewSubFormManagementList, SOFT_FAN, SOFT_MODORU},
      {TYPE_MANAGEMENT_LVUP_POPUP, Bare<SubForm::CreateManagementLvUpPopup>, SOFT_NONE, SOFT_NONE, HIDES_TOP_BAR},
      {TYPE_PUBLISH_GAME, Bare<SubForm::CreatePublishGameList>, SOFT_NONE, SOFT_MODORU},
      {TYPE_PUBLISH_GAME_MENU, Bare<SubForm::CreatePublishGameMenu>, SOFT_NONE, SOFT_MODORU},
      {TYPE_RELEASED_GAME_LIST, Bare<SubForm::CreateReleasedGameList>, SOFT_CHANGE, SOFT_MODORU},
      {TYPE_RELEASED_GAME_DETAIL, Bare<SubForm::CreateReleasedGameDetail>, SOFT_NONE, SOFT_MODORU, HIDES_TOP_BAR},
      {TYPE_START_GAME, NewSubFormStartGame, SOFT_NONE, SOFT_MODORU, SHOWS_TABS},
      {TYPE_GET_PRIZE, Bare<SubForm::CreateGetPrize>, SOFT_NONE, SOFT_NONE, OWES},
      {TYPE_DOWNLOAD_EVENT, Bare<SubForm::CreateDownloadEvent>, SOFT_NONE, SOFT_NONE, HIDES_TOP_BAR},
      {TYPE_PLAY_POINT, NewSubFormPlayPoint, SOFT_NONE, SOFT_NONE, HIDES_TOP_BAR},
      {TYPE_RANK_UP, NewSubFormRankUp, SOFT_NONE, SOFT_NONE, HIDES_TOP_BAR},
      {TYPE_STAFF_STATE_LIST, Bare<SubForm::CreateStaffStateList>, SOFT_NONE, SOFT_MODORU, HIDES_TOP_BAR},
      {TYPE_PUBLISH_GAME_REPORT, Bare<SubForm::CreatePublishGameReport>, SOFT_NONE, SOFT_NONE, HIDES_TOP_BAR | OWES},
      {TYPE_GAME_FEST_SELECT, NewSubFormGameFestSelect, SOFT_NONE, SOFT_MODORU, HIDES_TOP_BAR},
      {TYPE_FAN_LIST, NewSubFormFanList, SOFT_NONE, SOFT_MODORU},
      {TYPE_NEW_PLATFORM_EVENT, Bare<SubForm::CreateNewPlatformEvent>, SOFT_NONE, SOFT_NONE,
       FULL_SCREEN | HIDES_TOP_BAR},
      {TYPE_COMPANY_INFO, NewSubFormCompanyInfo, SOFT_NONE, SOFT_MODORU, HIDES_TOP_BAR},
      {TYPE_EVOLUTION_ITEM_DIALOG, Bare<SubForm::CreateEvolutionItemDialog>, SOFT_NONE, SOFT_MODORU},
      {TYPE_STAFF_EVOLUTION, Bare<SubForm::CreateStaffEvolution>, SOFT_NONE, SOFT_MODORU, COVERS},
      {TYPE_PLATFORM_NEGOTIATION, Bare<SubForm::CreatePlatformNegotiation>, SOFT_NONE, SOFT_MODORU, HIDES_TOP_BAR},
      {TYPE_NEWS, Bare<SubForm::CreateNews>, SOFT_NONE, SOFT_MODORU, SHOWS_TABS},
      {TYPE_ITEM_BOX_FULL, Bare<SubForm::CreateItemBoxFull>, SOFT_NONE, SOFT_NONE},
      {TYPE_HELPER_EXE, Bare<SubForm::CreateHelperExe>, SOFT_NONE, SOFT_NONE, HIDES_TOP_BAR},
      {TYPE_COMPANY_LIST_OLD, nullptr, SOFT_CHANGE, SOFT_MODORU, SHOWS_TABS},
      {TYPE_GET_COMPANY_OLD, nullptr, SOFT_NONE, SOFT_NONE, SHOWS_TABS},
      {TYPE_GAME_AWARDS_SELECT, NewSubFormGameAwardsSelect, SOFT_NONE, SOFT_NONE, HIDES_TOP_BAR},
      {TYPE_GAME_AWARDS_REGISTER, Bare<SubForm::CreateGameAwardsRegister>, SOFT_NONE, SOFT_MODORU, HIDES_TOP_BAR},
      {TYPE_PLATFORM_DEVELOP_MENU, NewSubFormPlatformDevelopMenu, SOFT_NONE, SOFT_MODORU, FULL_SCREEN},
      {TYPE_PLATFORM_CONTENT_SELECT, NewSubFormPlatformContentSelect, SOFT_KETTEI, SOFT_MODORU},
      {TYPE_PLATFORM_CONTENT_DIALOG, Bare<SubForm::CreatePlatformContentDialog>, SOFT_NONE, SOFT_MODORU, HIDES_TOP_BAR},
      {TYPE_GET_RANKING_BONUS, nullptr, SOFT_NONE, SOFT_NONE, HIDES_TOP_BAR},
      {TYPE_PLATFORM_COMPLETE, Bare<SubForm::CreatePlatformComplete>, SOFT_NONE, SOFT_NONE, HIDES_TOP_BAR | OWES},
      {TYPE_EQUIP_LIST, NewSubFormEquipList, SOFT_NONE, SOFT_MODORU},
      {TYPE_MANAGEMENT_FAN_UP, Bare<SubForm::CreateManagementFanUp>, SOFT_NONE, SOFT_NONE, FULL_SCREEN},
      {TYPE_TIME_DIALOG, NewSubFormTimeDialog, SOFT_RESET, SOFT_NONE},
      {TYPE_ENTRY_GAME_INFO, NewSubFormEntryGameInfo, SOFT_NONE, SOFT_NONE, OWES},
      {TYPE_SELL_ITEM, NewSubFormSellItem, SOFT_NONE, SOFT_MODORU, COVERS},
      {TYPE_PLATFORM_TEAM_SELECT, Bare<SubForm::CreatePlatformTeamSelect>, SOFT_NONE, SOFT_MODORU},
      {TYPE_GET_SERVER_TIME, Bare<SubForm::CreateGetServerTime>, SOFT_NONE, SOFT_NONE},
      {TYPE_EQUIP_MENU, Bare<SubForm::CreateEquipMenu>, SOFT_NONE, SOFT_MODORU},
      {TYPE_AUTO_SAVE, NewSubFormAutoSave, SOFT_NONE, SOFT_NONE},
      {TYPE_INSTALL_BONUS, NewSubFormInstallBonus, SOFT_NONE, SOFT_MODORU},
      {TYPE_FRIEND_GAME_DATA, nullptr, SOFT_NONE, SOFT_NONE},
      {TYPE_TIMEOUT, Bare<SubForm::CreateTimeout>, SOFT_NONE, SOFT_NONE},
      {TYPE_DEVELOP_STEP_COMPLETE, Bare<SubForm::CreateDevelopStepComplete>, SOFT_NONE, SOFT_NONE},
      {TYPE_COIN_HISTORY, Bare<SubForm::CreateCoinHistory>, SOFT_NONE, SOFT_MODORU},
      {TYPE_GENRE_SHOP, NewSubFormGenreShop, SOFT_NONE, SOFT_MODORU, COVERS},
      {TYPE_BUY_DIALOG, [] { return SubForm::CreateBuyDialog(SubForm::PURCHASE_STAMINA); }, SOFT_NONE, SOFT_MODORU},
      {TYPE_INSTALL_BONUS_ACCEPT, Bare<SubForm::CreateInstallBonusAccept>, SOFT_NONE, SOFT_MODORU},
      {TYPE_SUB_STAFF_LIST, [] { return SubForm::CreateSubStaffList(SubForm::STAFF_LIST_MODE_BROWSE); }, SOFT_NONE,
       SOFT_MODORU, SCALED},
      {TYPE_ATTENTION_DIALOG,
       [] {
         // Opened by number, the dialog has a fixed kind, and its other arguments are empty, zero
         // or null. Code that has real texts to show has to pass them to the factory itself, since
         // a maker takes no arguments.
         return SubForm::CreateAttentionDialog(SubForm::ATTENTION_DIALOG_TYPE_POWER_UP, "", "", {}, 0, 0, nullptr);
       },
       SOFT_NONE, SOFT_MODORU, COVERS},
      {TYPE_SORT_MENU, Bare<SubForm::CreateSortMenu>, SOFT_NONE, SOFT_MODORU},
      {TYPE_MANAGEMENT_LVUP, Bare<SubForm::CreateManagementLvUp>, SOFT_FAN, SOFT_MODORU},
      {TYPE_SKILL_INFO, Bare<SubForm::CreateSkillInfo>, SOFT_NONE, SOFT_MODORU},
      {TYPE_GENRE_PROPOSAL_SWITCH, Bare<SubForm::CreateGenreProposalSwitch>, SOFT_NONE, SOFT_MODORU},
      {TYPE_TREASURE_LIST, Bare<SubForm::CreateTreasureList>, SOFT_NONE, SOFT_NONE},
      {TYPE_NEW_TREASURE_FIND, Bare<SubForm::CreateNewTreasureFind>, SOFT_NONE, SOFT_NONE},
      {TYPE_PROPOSAL_SELECT_MENU, Bare<SubForm::CreateProposalSelectMenu>, SOFT_NONE, SOFT_MODORU},
      {TYPE_COMBINATION_PROPOSAL, Bare<SubForm::CreateCombinationProposal>, SOFT_NONE, SOFT_NONE},
      {TYPE_SALE_TASK_BONUS, Bare<SubForm::CreateSaleTaskBonus>, SOFT_NONE, SOFT_NONE},
      {TYPE_GET_HELPER, Bare<SubForm::CreateGetHelper>, SOFT_NONE, SOFT_NONE},
      {TYPE_GAME_NAME_EDIT, NewSubFormGameNameEdit, SOFT_NONE, SOFT_NONE},
      {TYPE_HELPER_USE_DIALOG, Bare<SubForm::CreateHelperUseDialog>, SOFT_NONE, SOFT_MODORU},
      {TYPE_ROULETTE, Bare<SubForm::CreateRoulette>, SOFT_NONE, SOFT_MODORU},
      {TYPE_OUTSOURCING_FRIEND_SELECT, Bare<SubForm::CreateOutsourcingFriendSelect>, SOFT_NONE, SOFT_MODORU},
      {TYPE_IDEA_PIECE_SELECT, NewSubFormIdeaPieceSelect, SOFT_NONE, SOFT_MODORU},
      {TYPE_OUTSOURCING_REQUEST, Bare<SubForm::CreateOutsourcingRequest>, SOFT_NONE, SOFT_MODORU},
      {TYPE_OUTSOURCING, Bare<SubForm::CreateOutsourcing>, SOFT_NONE, SOFT_NONE, FULL_SCREEN},
      {TYPE_OUTSOURCING_RESULT_READY, Bare<SubForm::CreateOutsourcingResultReady>, SOFT_NONE, SOFT_NONE, FULL_SCREEN},
      {TYPE_OUTSOURCING_RESULT, Bare<SubForm::CreateOutsourcingResult>, SOFT_NONE, SOFT_NONE, FULL_SCREEN},
      {TYPE_SPECIAL_COMMAND, Bare<SubForm::CreateSpecialCommand>, SOFT_NONE, SOFT_MODORU},
      {TYPE_IMPROVEMENT, Bare<SubForm::CreateImprovement>, SOFT_NONE, SOFT_NONE, OWES},
      {TYPE_ALL_REST, NewSubFormAllRest, SOFT_NONE, SOFT_NONE, OWES},
      {TYPE_ADVERT, NewSubFormAdvert, SOFT_NONE, SOFT_NONE, OWES},
      {TYPE_STAFF_PICTURE_BOOK, NewSubFormStaffPictureBook, SOFT_NONE, SOFT_MODORU},
      {TYPE_MEETING_FRIEND_SELECT, NewSubFormMeetingFriendSelect, SOFT_NONE, SOFT_MODORU, APART},
      {TYPE_FRIEND_APPLY, Bare<SubForm2::CreateFriendApply>, SOFT_NONE, SOFT_MODORU, APART},
      {TYPE_GET_EVENT,
       [] {
         // The inner braces build the single argument from a kind and two zeros. Bare would pass
         // an empty value there, without naming a kind.
         return SubForm2::CreateGetEvent({SubForm2::GET_EVENT_TYPE_IDEA, 0, 0});
       },
       SOFT_NONE, SOFT_NONE, APART},
      {TYPE_INSTALL_NONE, NewSubFormInstallNone, SOFT_NONE, SOFT_MODORU, APART},
      {TYPE_FRIEND_DATA, [] { return SubForm2::CreateFriendData(0); }, SOFT_NONE, SOFT_NONE, APART},
      {TYPE_FRIEND_REPORT, nullptr, SOFT_NONE, SOFT_NONE},
      {TYPE_IDEA_MENU, Bare<SubForm::CreateIdeaMenu>, SOFT_NONE, SOFT_MODORU, APART},
      {TYPE_REINFORCE_ITEM_SELECT, Bare<SubForm::CreateReinforceItemSelect>, SOFT_NONE, SOFT_MODORU, COVERS | APART},
      {TYPE_REINFORCE_TEAM_SELECT, Bare<SubForm::CreateReinforceTeamSelect>, SOFT_NONE, SOFT_MODORU, COVERS | APART},
      {TYPE_REINFORCE_COMPLETE, Bare<SubForm::CreateReinforceComplete>, SOFT_NONE, SOFT_NONE, APART},
      {TYPE_GIFT_SEND, Bare<SubForm2::CreateGiftSend>, SOFT_HORYUU, SOFT_CANCEL, APART},
      {TYPE_NOTIFICATION_CONFIG, NewSubFormNotificationConfig, SOFT_NONE, SOFT_NONE, APART},
      {TYPE_LOGIN_NOTICE, Bare<SubForm::CreateLoginNotice>, SOFT_NONE, SOFT_NONE, APART},
      {TYPE_STAMINA_DIALOG, NewSubFormStaminaDialog, SOFT_NONE, SOFT_MODORU, APART},
      {TYPE_GIFT_PRESENT_CHANCE, Bare<SubForm2::CreateGiftPresentChance>, SOFT_NONE, SOFT_NONE, APART},
      {TYPE_HELPER_EXPLAIN, Bare<SubForm::CreateHelperExplain>, SOFT_NONE, SOFT_MODORU, APART},
      {TYPE_REINFORCE_START, Bare<SubForm::CreateReinforceStart>, SOFT_NONE, SOFT_NONE, APART},
      {TYPE_STAFF_LEVEL_MAX, Bare<SubForm::CreateStaffLevelMax>, SOFT_NONE, SOFT_NONE, APART},
      {TYPE_GIFT_GET, NewSubFormGiftGet, SOFT_NONE, SOFT_NONE, APART},
      {TYPE_COMPANY_LIST, NewSubFormCompanyList, SOFT_CHANGE, SOFT_MODORU, FULL_SCREEN | APART},
      {TYPE_GET_COMPANY, Bare<SubForm::CreateGetCompany>, SOFT_NONE, SOFT_NONE, HIDES_TOP_BAR | APART},
      {TYPE_EVOLUTION_ITEM_THROWN, Bare<SubForm::CreateEvolutionItemThrown>, SOFT_NONE, SOFT_NONE, APART},
      {TYPE_STAFF_SKILL_LIST, Bare<SubForm::CreateStaffSkillList>, SOFT_NONE, SOFT_MODORU, APART},
      {TYPE_WEB, [] { return SubForm2::CreateChatView(); }, SOFT_NONE, SOFT_NONE, APART},
      {TYPE_SCHEDULE_CANCEL_DIALOG, Bare<SubForm::CreateScheduleCancelDialog>, SOFT_NONE, SOFT_MODORU, APART},
      {TYPE_MANAGEMENT_EVENT_SELECT, NewSubFormManagementEventSelect, SOFT_NONE, SOFT_MODORU, APART},
      {TYPE_MANAGEMENT_EVENT_MENU, Bare<SubForm::CreateManagementEventMenu>, SOFT_NONE, SOFT_MODORU, APART},
      {TYPE_SCREEN_SHOT_BONUS_GET, NewSubFormScreenShotBonusGet, SOFT_NONE, SOFT_MODORU, SHOWS_TABS},
      {TYPE_GET_COIN, nullptr, SOFT_NONE, SOFT_NONE, SHOWS_TABS},
      {TYPE_JUMP_REVIEW, SubForm::CreateJumpReviewDialog, SOFT_NONE, SOFT_MODORU, SHOWS_TABS | APART},
  };
};

// Proves that indexing the table by mode number is right. It is constexpr so that the
// static_assert below can run it during the build, and it costs nothing while the game runs.
constexpr bool IsInOrderOfNumbers() {
  int type = 0;
  // The counter follows the position of the row. The named constants are compared by value, so
  // TYPE_TALK has to be 0 and TYPE_SYSTEM_MENU, the row after the bare 3, has to be 4.
  for (const SubFormMode& mode : ModeTable::configData_) {
    // Compares and then steps on, so the first row out of place ends the check. Swapping
    // TYPE_SYSTEM_MENU and TYPE_CONFIG would fail at index 4, where a 5 would be found. A row that
    // is missing or doubled shifts those after it and fails in the same way.
    if (mode.type != type++) return false;
  }
  // The counter now equals the number of rows. This catches what the loop can't: rows missing at
  // the very end, where all those present are still in order. Of relies on it, since it checks a
  // number against TYPES_NUM and not against the size of the table.
  return type == SubFormTypes::TYPES_NUM;
}
// Stops the build when a mode is added, removed or renumbered in SubFormTypes without the same
// change to the table.
static_assert(IsInOrderOfNumbers());

}  // namespace

// Returns a reference into the constant table, which lasts as long as the program, so callers may
// keep it and needn't copy the row.
const SubFormMode& SubFormMode::Of(int type) {
  // Valid numbers run from 0 to TYPES_NUM - 1. TYPES_NUM itself is a count and not a mode, so it
  // is refused, as is a negative number such as -1.
  if (type < 0 || type >= SubFormTypes::TYPES_NUM) {
    // The number goes into the message, because it is the one thing that tells which request was
    // wrong. CreateSubForm doesn't catch this, so its callers get the exception too.
    throw ArgumentOutOfRangeException("sub-screen mode " + std::to_string(type));
  }
  // No search is needed: the check at compile time guarantees that the row at this index carries
  // this number.
  return ModeTable::configData_[type];
}

// Makes a screen when only its number is known. The maker gets no arguments, so the screen starts
// from whatever its row supplies: TYPE_SHOP_BUY, for one, is made with PURCHASE_ITEM and 0. A
// caller with real arguments has to use that screen's own factory.
Ref<SubForm> SubFormFactories::CreateSubForm(int type) {
  // The lookup comes first, so a number out of range throws before any screen is made.
  const SubFormMode& mode = SubFormMode::Of(type);
  // A row without a maker, such as TYPE_GET_COIN, isn't an error: it gives a plain SubForm. That
  // one is passed the number, because there is no class of its own to tell which mode it stands
  // for. The makers aren't passed it, as each belongs to a single row.
  return mode.maker ? mode.maker() : New<SubForm>(type);
}
