/*
 * Runs the framework's stock screens over the title of the game: dialogs, review, account
 * deletion, language choice, splash and the help and developer menus. The stock_road helpers open
 * a screen and work its buttons, and the tests add keys and taps and then read the result from the
 * form. A form held by a Ref can still be asked after it has closed, and many tests end by
 * checking that the title is on top again. Failing requests are made with a tampered service.
 */
#include <gmock/gmock.h>

#include <filesystem>

#include "engine/gui/Dialogs.h"
#include "engine/system/Files.h"
#include "framework/app/dialogs/Dialog.h"
#include "framework/app/screen/Canvas.h"
#include "framework/app/services/Nuvralib.h"
#include "framework/app/services/ReviewManager.h"
#include "framework/forms/stock/ControllerForm.h"
#include "framework/forms/stock/DialogForm.h"
#include "framework/forms/stock/ReviewForm.h"
#include "framework/forms/stock/SocialForm.h"
#include "framework/forms/stock/SplashForm.h"
#include "framework/forms/stock/TrophyManagementForm.h"
#include "framework/io/storage/RecordStore.h"
#include "framework/language/Language.h"
#include "framework/platform/social/Leaderboard.h"
#include "framework/service/NuvraBase.h"
#include "game/online/TamperedService.h"
#include "game/play/TitleForm.h"
#include "robot/GameTest.h"
#include "robot/StockRoads.h"

namespace {

using StockScreen = GameTest;

// The three steps at the end let the screen act on the last key, and close if it has to. With no
// keys it just waits those three frames.
void PressKeys(Robot& robot, const std::vector<std::string>& keys) {
  for (const std::string& key : keys) robot.Press(key);
  robot.Step(3);
}

// The cast gives null when the screen on top is of another type.
bool IsTitleOnTop(Robot& robot) { return RefCast<TitleForm>(robot.Top()) != nullptr; }

// Looks at the numbers 0 to 49 of store 0 and adds one for each record that exists. The tests ask
// only whether something is left or nothing at all.
int CountRecords() {
  int count = 0;
  for (int record = 0; record < 50; ++record) count += RecordStore::OpenRecordStore(0).ExistRecord(record);
  return count;
}

}  // namespace

TEST_F(StockScreen, ADialogAnswersByKeysAndByTouch) {
  Play([](Robot& robot) {
    // Type 7 has labels of its own and answers with their index, so Blue gives 2 and Green 1;
    // without labels, a tap on the heading gives BUTTON_OK. An empty labels entry leaves the
    // dialog its usual buttons.
    const struct {
      int type;
      std::optional<std::string> labels;
      bool column;
      std::vector<std::string> keys;
      const char* tap;
      int result;
    } CASES[] = {
        {Dialog::DIALOG_YESNO, {}, false, {"right", "return"}, nullptr, Dialog::BUTTON_NO},
        {Dialog::DIALOG_YESNO, "A, B", false, {"right", "right", "down", "return"}, nullptr, Dialog::BUTTON_YES},
        {Dialog::DIALOG_YESNOCANCEL, {}, true, {"up", "left", "return"}, nullptr, Dialog::BUTTON_CANCEL},
        {Dialog::DIALOG_INFO, {}, false, {"escape"}, nullptr, DialogForm::RESULT_BACK},
        {7, "Red,Green,Blue", false, {}, "Blue", 2},
        {7, "Red,Green,Blue", true, {}, "Green", 1},
        {7, {}, false, {}, "Heading", Dialog::BUTTON_OK},
    };
    robot.GoToTitle();
    for (const auto& [type, labels, column, keys, tap, result] : CASES) {
      const Ref<DialogForm> dialog = stock_road::Open<DialogForm>(robot, type, "Heading", "", labels, column);
      if (tap) robot.Tap(tap);
      PressKeys(robot, keys);
      EXPECT_EQ(dialog->result_, result);
      EXPECT_TRUE(IsTitleOnTop(robot)) << result;
    }

    // Without the resource the dialog must still draw a button that can be tapped; the label means
    // No.
    Nuvralib::resource = nullptr;
    const Ref<DialogForm> bare = stock_road::Open<DialogForm>(robot, Dialog::DIALOG_YESNO, "", "");
    robot.Tap("いいえ");
    robot.WaitUntil(DialogForm::IsEnd, 5);
    EXPECT_EQ(bare->result_, Dialog::BUTTON_NO);
  });
}

TEST_F(StockScreen, OverlappingDialogsEachGetTheirOwnAnswer) {
  Play([](Robot& robot) {
    robot.GoToTitle();
    // Makes Dialog use the game's own DialogForm, which the robot can work.
    Config::GUI_DIALOG = true;
    std::vector<std::string> answers;
    for (const std::string name : {"A", "B"}) {
      // The name is copied into the handler, since the loop variable is gone by the time the
      // dialog is answered.
      Dialog(Dialog::DIALOG_YESNO, name).Show([&, name](int result) {
        answers.push_back(name + std::to_string(result));
      });
    }
    DialogForm::Start(Dialog::DIALOG_YESNO, "without a handler", "");
    // The dialogs are answered from the top down. Button 0 goes to the one without a handler and
    // leaves no entry, button 1 to B with result 8, and button 0 to A with result 4.
    for (const int button : {0, 1, 0}) {
      EXPECT_TRUE(Dialog::Current());
      robot.WaitFor<DialogForm>();
      stock_road::TapButton(robot, button);
    }
    EXPECT_THAT(answers, testing::ElementsAre("B8", "A4"));
    EXPECT_FALSE(Dialog::Current());
  });
}

TEST_F(StockScreen, OnlyTheTenthZeroOfThePcBuildWipesTheSaves) {
  Play([](Robot& robot) {
    robot.GoToTitle();
    stock_road::Open<DialogForm>(robot, Dialog::DIALOG_INFO, "", "");
    // Before the type is changed, ten zeros must do nothing. They aren't counted later either,
    // since nine more still leave one to go.
    PressKeys(robot, std::vector<std::string>(10, "0"));
    Config::APPLI_TYPE = Config::APPLITYPE_STEAM;
    PressKeys(robot, std::vector<std::string>(9, "0"));
    // The text says that one more press is needed, and the records must still be there.
    EXPECT_TRUE(robot.Shows("あと 1回"));
    EXPECT_GT(CountRecords(), 0);
    robot.Press("0");
    EXPECT_EQ(CountRecords(), 0);
  });
}

TEST_F(StockScreen, TheReviewFadesInAndThanks) {
  Play([](Robot& robot) {
    robot.GoToTitle();
    ReviewManager::Start(0);
    ReviewManager::Update();
    const Ref<ReviewForm> review = robot.WaitFor<ReviewForm>();
    // Pressed while the screen is still fading in, this must not answer the review; the request
    // for one appears afterwards all the same.
    PressKeys(robot, {"return"});
    robot.WaitUntil([&] { return robot.Shows("おねがい"); }, 20);
    robot.Step(3);
    // A tap in the corner gives no answer here. After the thanks, the same tap closes the screen.
    robot.TapAt(5, 5);
    EXPECT_EQ(review->GetResult(), ReviewForm::RESLUT_NONE);

    PressKeys(robot, {"return"});
    EXPECT_TRUE(robot.Shows("レビューありがとう!!"));
    EXPECT_TRUE(ReviewManager::IsFinish());
    robot.TapAt(5, 5);
    robot.WaitFor<TitleForm>(5);
  });
}

TEST_F(StockScreen, TheAccountGoesOnlyThroughOpenLocksAndAnAnsweredRequest) {
  Play([](Robot& robot) {
    robot.GoToTitle();
    stock_road::OpenAccountDeletion(robot);
    PressKeys(robot, {"left", "return"});
    EXPECT_TRUE(IsTitleOnTop(robot));

    Ref<AccountDeleteForm> form = stock_road::OpenAccountDeletion(robot);
    // With the locks closed this button must lead nowhere; the same tap after ToggleLocks opens
    // the second page.
    stock_road::TapButton(robot, 0);
    stock_road::ToggleLocks(robot);
    stock_road::TapButton(robot, 0);
    EXPECT_EQ(form->GetPage(), AccountDeleteForm::PAGE_2_FINALANSWER);
    PressKeys(robot, {"escape"});
    // The first escape takes away the choice of the final page, and another follows to step
    // further back.
    EXPECT_FALSE(robot.Has(LibraryFormBase::ID_DLGCMD, LibraryFormBase::VALUE_SELECT));
    PressKeys(robot, {"escape"});

    const Ref<TamperedService> service = TamperedService::Install();
    bool breaks = true;
    // The pause keeps the request running long enough for the keys below to arrive in the middle
    // of it. The flag is read at each request, so the test can mend the service later.
    service->breaks = [&](const std::string& script) {
      if (script == "user_operation.php") JThread::Sleep(1000);
      return breaks && script == "user_operation.php";
    };
    robot.ExpectFailure("Exception");
    ASSERT_TRUE(NuvraBase::GetInstance().CheckUserId());
    stock_road::ConfirmDeletion(robot);
    // Neither key may leave the page or send a second request while the first is unanswered.
    PressKeys(robot, {"return", "backspace"});
    EXPECT_EQ(form->GetPage(), AccountDeleteForm::PAGE_3_DELETE);
    robot.WaitFor<DialogForm>();
    EXPECT_EQ(service->requests["user_operation.php"], 1);
    // Gives up after the failed request. The account wasn't deleted on the server, so the saves
    // must stay too.
    stock_road::TapButton(robot, 1);
    robot.WaitFor<TitleForm>(5);
    EXPECT_GT(CountRecords(), 0);

    form = stock_road::OpenAccountDeletion(robot);
    stock_road::ConfirmDeletion(robot);
    robot.WaitFor<DialogForm>();
    // Mended before button 0 is pressed, so the retry from the same dialog gets its answer and
    // reaches the last page.
    breaks = false;
    stock_road::TapButton(robot, 0);
    robot.WaitUntil([&] { return form->GetPage() == AccountDeleteForm::PAGE_4_EXIT; });
    robot.ExpectQuit();
    Canvas::GetInstance().KeyClick(Canvas::KEY_SELECT);
    robot.WaitUntil([&] { return robot.HasQuit(); });
    // The saves go only on this road, after the request was answered.
    EXPECT_EQ(CountRecords(), 0);
  });
}

TEST_F(StockScreen, TheLanguageListIsSteeredByKeys) {
  Play([](Robot& robot) {
    // The lists differ in length, so the keys are tried with 3 and with 7 languages. Escape gives
    // no answer, even though the cursor was moved before.
    const struct {
      int languages;
      std::vector<std::string> keys;
      std::optional<std::string> answer;
    } CASES[] = {
        {3, {"right", "up", "up", "return"}, "2"},
        {7, {"left", "left", "down", "down", "return"}, "3"},
        {3, {"down", "escape"}, std::nullopt},
    };
    robot.GoToTitle();
    for (const auto& [languages, keys, answer] : CASES) {
      const Ref<LanguageSelectForm> form = stock_road::OpenLanguages(robot, languages);
      PressKeys(robot, keys);
      // The form gives two results; a plain choice of a language fills the first and leaves the
      // second empty.
      EXPECT_THAT(form->GetResults(), testing::ElementsAre(answer, std::nullopt));
      EXPECT_TRUE(IsTitleOnTop(robot));
    }
  });
}

TEST_F(StockScreen, ATranslatorExportsATemplateAndImportsASheet) {
  Play([&](Robot& robot) {
    robot.GoToTitle();
    robot.ExpectFailure("Exception");
    // This sheet can't be loaded. After the failure and its dialog the form must be back at the
    // selection, ready for another try.
    const Ref<LanguageSelectForm> form = stock_road::OpenSheets(robot, "");
    engine::Dialogs::AnswerNext(0);
    PressKeys(robot, {"return"});
    robot.WaitFor<DialogForm>();
    PressKeys(robot, {"return"});
    EXPECT_EQ(form->GetState(), LanguageSelectForm::STATE_SELECT);

    engine::Files::MakeFolder(folder_.Path() + "/project/build");
    // The export goes by the working folder: from project/build it lands in Localize two levels
    // up, beside the project.
    std::filesystem::current_path(folder_.Path() + "/project/build");
    Canvas::GetInstance().KeyClick(Canvas::KEY_SOFT1);
    PressKeys(robot, {"escape"});
    const std::vector<std::string> files = engine::Files::List(folder_.Path() + "/Localize");
    ASSERT_FALSE(files.empty());
    const Bytes exported = *engine::Files::Read(folder_.Path() + "/Localize/" + files.back());

    // The exported template itself is imported, so the writer and the reader of the sheet must
    // agree on its form.
    stock_road::OpenSheets(robot, std::string(exported.begin(), exported.end()));
    PressKeys(robot, {"down", "return"});
    robot.Tap("Load Start");
    robot.WaitFor<DialogForm>();
    EXPECT_EQ(Language::GetLanguagePackFile(), "CustomCsv");
    // Once the sheet is loaded, the program ends on the next confirmation.
    robot.ExpectQuit();
    Canvas::GetInstance().KeyClick(Canvas::KEY_SELECT);
    robot.WaitUntil([&] { return robot.HasQuit(); });
  });
}

TEST_F(StockScreen, TheSplashAsksAgainUntilTheGameMayStart) {
  Play([](Robot& robot) {
    robot.GoToTitle();
    const Ref<SplashForm> splash = stock_road::Open<SplashForm>(robot);
    splash->SetNextForm(New<SocialForm>());
    splash->SetState(SplashForm::STATE_RESTART);
    // The answer No brings a text asking the player to quit the game. A tap on it leads back to
    // the question, and only Yes lets the next form start.
    robot.Tap("いいえ");
    robot.Tap("ゲームを終了してください。");
    robot.Tap("はい");
    robot.WaitFor<SocialForm>(10);
    // The splash must have given its place to the next form and not stayed below it.
    EXPECT_EQ(FormManagerBase::GetInstance()->GetFormsNum(), 1);
  });
}

TEST_F(StockScreen, HelpAndDevelopersMenusAreWorkedByKeys) {
  Play([](Robot& robot) {
    robot.GoToTitle();
    Canvas::GetInstance().SetControllerType(Canvas::CONTROLLER_TYPE_SCREENCURSOR);
    ControllerForm::Start();
    robot.WaitFor<ControllerForm>();
    PressKeys(robot, {"escape"});
    // The help was already shown and closed for this controller, so a second start leaves the
    // title on top.
    ControllerForm::Start();
    EXPECT_TRUE(IsTitleOnTop(robot));
    Canvas::GetInstance().SetControllerType(Canvas::CONTROLLER_TYPE_JOYSTICK);

    stock_road::Open<TrophyManagementForm>(robot);
    PressKeys(robot, {"up", "return"});
    EXPECT_TRUE(robot.Shows("フラグをリセットしました"));
    // The notice that the flags were reset must vanish by itself within these frames.
    robot.Step(20);
    EXPECT_FALSE(robot.Shows("フラグをリセットしました"));
    PressKeys(robot, {"escape"});

    // A tab separates the number from the name of each board.
    Leaderboard::SetData(Array<std::string>{"0\tsales", "1\tfans"});
    const Ref<SocialForm> social = stock_road::Open<SocialForm>(robot);
    // The arrow moves the choice from sales, the first board, to fans.
    robot.Tap(LibraryFormBase::ID_ARROW, LibraryFormBase::VALUE_SELECT + SocialForm::MENU_SEND_SCORE);
    PressKeys(robot, {"return"});
    EXPECT_EQ(social->GetMenuStringID(SocialForm::MENU_SEND_SCORE), "fans");
    EXPECT_FALSE(DialogForm::IsEnd());
    // Closes the dialog that sending the score has opened; the escape after it then reaches the
    // screen below.
    PressKeys(robot, {"return"});
    PressKeys(robot, {"escape"});
    EXPECT_TRUE(IsTitleOnTop(robot));
  });
}
