/*
 * Builds the scenes of popups: dialogs, talks by different speakers, event messages and sort
 * menus. SpeakerScene and MessageScene wrap their arguments in a maker and hand it to PopupScene,
 * which opens the form in a new company and steps the wanted frames. The table holds only these
 * makers, so the forms themselves are created when a scene is played.
 */
#include "game/data/tables/DataManager.h"
#include "game/data/tables/events/EventData.h"
#include "game/data/tables/events/TalkData.h"
#include "game/data/tables/people/HelperData.h"
#include "game/model/company/Player.h"
#include "game/screens/AppData.h"
#include "game/screens/FormManager.h"
#include "game/subforms/SubForm.h"
#include "robot/Scene.h"

namespace {

/// The screen that `make` gives, after so many frames.
Scene PopupScene(std::string name, std::function<Ref<SubForm>(Robot&)> make, int frames = 0) {
  // The maker receives the robot so that it can read the company, which is there only once the
  // scene runs.
  return {std::move(name), Companies::New, [=](Robot& robot) { robot.Open(make(robot)), robot.Step(frames); }};
}

Scene SpeakerScene(std::string name, int speaker) {
  const auto make = [speaker](Robot& robot) {
    // Takes the first row with this speaker. A speaker without a talk gives null, which is
    // reported with its number.
    const TalkData* talk = DataManager::GetInstance()->talkData_.FindIf(
        [speaker](const TalkData* row) { return row->charIndex_ == speaker; });
    if (!talk) robot.Fail("nobody has a talk for speaker " + std::to_string(speaker));
    // Staff and helper are filled in whoever speaks, so one maker serves all speakers. It needs a
    // leader in the company and a second row in helperData_.
    return SubForm::CreateTalk({.talk = talk,
                                .replaceStr = "Vantro",
                                .staff = robot.Company().GetLeader(),
                                .helper = DataManager::GetInstance()->helperData_[1]});
  };
  return PopupScene(std::move(name), make, 20);
}

// Most events need only an id and a word, so value and reward default to 0 and an empty list;
// "event-command" gives a reward of three numbers.
Scene MessageScene(std::string name, int messageId, std::string word, int value = 0, Array<int> reward = {}) {
  return PopupScene(
      std::move(name), [=](Robot&) { return SubForm::CreateEvent(messageId, word, value, reward); }, 65);
}

Ref<SubForm> MakeQuestion(Robot&) {
  // Both answers, yes and no, travel in one string with a tab between them.
  return SubForm::CreateDialog(MyFormBase::LT("やりなおしますか？"), MyFormBase::LT("はい\tいいえ"), AppData::NO);
}

// "dialog-zoom" pushes the question through FormManager instead of robot.Open and steps just two
// frames, to catch it early. The way out of "site-notice" moves the selection to the right before
// it confirms.
const Scenes DIALOG_SCENES{
    PopupScene("dialog-notice", [](Robot&) { return SubForm::CreateDialog(MyFormBase::LT("作品がありません。")); }),
    PopupScene("dialog-question", MakeQuestion),
    {"dialog-zoom", Companies::New,  // to be looked at with --frames 0
     [](Robot& robot) { FormManager::GetInstance()->Push(MakeQuestion(robot)), robot.Step(2); }},
    {"site-notice", Companies::New,
     [](Robot& robot) { robot.Open(SubForm::CreateNoMymenu(MyFormBase::LT("ヌブラパークへ接続します"))); },
     [](Robot& robot) { robot.Press("right"), robot.Press("return"), robot.Leave(); }},

    SpeakerScene("talk-operator", TalkData::TYPE_OPERATOR),
    SpeakerScene("talk-president", TalkData::TYPE_PRESIDENT),
    SpeakerScene("talk-carpenter", TalkData::TYPE_MORBAS),
    SpeakerScene("talk-helper", TalkData::TYPE_HELPER),
    SpeakerScene("talk-platform", TalkData::TYPE_PLATFORM1),
    SpeakerScene("talk-staff", TalkData::TYPE_STAFF),
    PopupScene("talk-mascot",
               [](Robot&) { return SubForm::MakeTalkForm(TalkData::TYPE_NUVRAKUN, MyFormBase::LT("ようこそ"), {}); }),

    MessageScene("event-happy", 2, "1,000"),
    MessageScene("event-command", 0, "", 0, {EventData::SCR_SPECIAL_COMMAND, 1, 1}),
    MessageScene("event-sad", 1, ""),
    MessageScene("event-award", 11, "1,000"),
    MessageScene("event-contract", 10, "Vantro", 1),
    MessageScene("event-mushroom", 6, ""),

    PopupScene("sort-plans", [](Robot&) { return SubForm::CreateSortMenu(SubForm::SORT_MEUE_TYPE_PROPOSAL); }),
    PopupScene("sort-ideas", [](Robot&) { return SubForm::CreateSortMenu(SubForm::SORT_MEUE_TYPE_IDEA); }),
    PopupScene("sort-items", [](Robot&) { return SubForm::CreateSortMenu(SubForm::SORT_MEUE_TYPE_ITEM); }),
};

}  // namespace
