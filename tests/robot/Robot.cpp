/*
 * Drives the program one frame at a time and turns what goes wrong into exceptions. The waits and
 * touches end in Frame(), which lets the player make one step, then looks for logged failures, an
 * unexpected end and the form on top. How long that form has been there decides when IsReady()
 * holds and when a picture is taken. Fail() adds the screen's state to its reason, and Finish()
 * closes a run with the report.
 */
#include "robot/Robot.h"

#include <cstdlib>
#include <ctime>
#include <fstream>
#include <sstream>
#include <thread>

#include "base/TypeName.h"
#include "engine/render/Draw.h"
#include "engine/system/Clock.h"
#include "engine/system/Files.h"
#include "framework/forms/FormManagerBase.h"
#include "game/screens/surfaces/GameView.h"
#include "game/subforms/SubForm.h"
#include "program/Vantro.h"

namespace {

constexpr int FRAMES_TO_OPEN = 12;  // windows have opened by then

// Has to run before the player is made, so that the program finds these values at its launch. Any
// language but "ja" gets the English locale.
void PinRegion(const std::string& language) {
  setenv("LC_ALL", language == "ja" ? "ja_JP.UTF-8" : "en_US.UTF-8", 1);
  // GNU gettext would prefer this one to LC_ALL.
  unsetenv("LANGUAGE");
  setenv("TZ", "UTC", 1);
  tzset();
}

void WriteSection(std::ostream& out, const char* title, const std::set<std::string>& lines) {
  out << "# " << title << "\n";
  for (const std::string& line : lines) out << line << "\n";
}

}  // namespace

Robot::Robot(Setup setup) : setup_(std::move(setup)), watch_(setup_.language == "en") {
  PinRegion(setup_.language);
  engine::SetPainting(setup_.paints);
  engine::Files::MakeFolder(setup_.reportFolder);
  player_ = std::make_unique<engine::Player>(setup_.player, MakeVantro);
}

Robot::~Robot() = default;

// Time

void Robot::Frame(bool draws) {
  const auto failIfLogged = [&] {
    if (const auto failures = watch_.TakeFailures(); !failures.empty()) Fail("the program logged " + failures.front());
  };
  if (hasQuit_) throw RobotQuit("the program has ended");
  FormManagerBase* const forms = FormManagerBase::GetInstance();
  if (!draws && forms) forms->DrawSkip();
  // A skipped frame neither begins a frame of watch_ nor reaches NoteScreen(), so it doesn't count
  // for IsReady().
  if (draws) watch_.BeginFrame(ScreenName());
  try {
    hasQuit_ = !player_->Step();
  } catch (...) {
    failIfLogged();  // the cause, rather than the error dialog that nobody answers
    throw;
  }
  // Free workers and a person at the window need real time.
  if (!setup_.player.lockstep) std::this_thread::sleep_for(std::chrono::milliseconds(setup_.player.headless ? 1 : 10));

  failIfLogged();
  if (hasQuit_ && !mayQuit_) Fail("the program has ended");
  if (draws) NoteScreen();
}

// A form counts 0 on the first drawn frame that finds it on top, 1 on the next, and so on. The
// tests use ==, so each stay on top is noted and pictured once. lastTop_ is weak, so that watching
// a form doesn't keep it alive.
void Robot::NoteScreen() {
  const Ref<FormBase> top = Top();
  framesOnTop_ = top && top == lastTop_.lock() ? framesOnTop_ + 1 : 0;
  lastTop_ = top;
  if (framesOnTop_ == 1) screensShown_.insert(ScreenName());
  if (framesOnTop_ == FRAMES_TO_OPEN && setup_.picturesOfScreens) Picture(ScreenName());
}

void Robot::Step(int frames) {
  while (frames-- > 0) Frame(true);
}

// Skip(3) calls Frame() with false, false and true, as the body sees the count already lowered: 2,
// 1, 0.
void Robot::Skip(int frames) {
  while (frames-- > 0) Frame(frames == 0);
}

void Robot::FailToSee(const std::string& awaited, Place place) const {
  Fail(std::string(place.file_name()) + ":" + std::to_string(place.line()) + " waited in vain for " + awaited);
}

// The condition is tested before the first step and again after the last, so one that holds
// already costs no frame. Steps that the condition itself makes by tapping don't count towards the
// limit.
void Robot::WaitUntil(const std::function<bool()>& condition, int limit, Place place) {
  for (int frames = 0; !condition(); ++frames) {
    if (frames == limit) FailToSee(std::to_string(limit) + " frames", place);
    Step();
  }
}

void Robot::WaitFor(int type, int limit, Place place) {
  for (int frames = 0; TopType() != type || !IsReady(); ++frames) {
    if (frames == limit) FailToSee("mode " + std::to_string(type) + " of SubFormTypes.h", place);
    Step();
  }
}

void Robot::Away(std::chrono::seconds time) {
  player_->Pause();
  Step();
  // The clock jumps while the program is paused, so hours pass without real waiting.
  engine::Clock::Advance(std::chrono::nanoseconds(time).count());
  player_->Resume();
  Step();
}

// What is on the screen

Ref<FormBase> Robot::Top() const { return FormManagerBase::FindTopForm(); }

int Robot::TopType() const { return SubForm::TypeOf(Top().get()); }

// framesOnTop_ belongs to lastTop_: a form pushed since the last drawn frame isn't ready, however
// long the former one was on top.
bool Robot::IsReady() const {
  const Ref<FormBase> top = Top();
  const Ref<MyFormBase> screen = RefCast<MyFormBase>(top);
  return top && top->IsAlive() && top == lastTop_.lock() && framesOnTop_ >= 1 && (!screen || screen->CheckDraw());
}

std::string Robot::ScreenName() const {
  if (!Top()) return "nothing";
  return TopType() >= 0 ? "mode-" + std::to_string(TopType()) : Top()->GetTypeName();
}

std::string Robot::Describe() const {
  std::ostringstream out;
  out << "frame " << player_->FrameCount() << ", seed " << setup_.seed << "\nstack:";
  const FormManagerBase* const forms = FormManagerBase::GetInstance();
  for (int index = 0; forms && index < forms->GetFormsNum(); ++index) {
    const FormBase& form = *forms->GetForm(index);
    const std::string type = ReadableTypeName(typeid(form));  // names the screen's source
    out << " " << type.substr(type.rfind(':') + 1) << form.ToString().substr(form.GetTypeName().size());
  }
  out << "\nareas:";
  for (const Ref<TouchComponent>& area : GameView::GetInstance()->GetComponents()) {
    out << " (" << area->id << ", ";
    area->value > 0xFFFF ? out << std::hex << "0x" << area->value << std::dec : out << area->value;
    out << ")";
  }
  out << "\ntexts:";
  for (const Watch::ShownText& shown : watch_.Texts()) out << " \"" << shown.text << "\"";
  return out.str();
}

void Robot::Picture(const std::string& name) const {
  if (setup_.paints) SavePicture(name);
}

void Robot::SavePicture(const std::string& name) const {
  engine::Files::Replace(setup_.reportFolder + "/" + name + ".png", engine::EncodePng(player_->Screenshot()));
}

// The end

void Robot::Fail(const std::string& why) const {
  // Taken first, because the painted frame below may change the stack and the texts.
  const std::string screen = Describe();
  if (!setup_.paints && !hasQuit_) {
    // One painted frame shows all but the off-screen pictures that were rendered earlier.
    engine::SetPainting(true);
    // Steps the player directly, since Frame() could fail again and call Fail() anew.
    try {
      player_->Step();
    } catch (const std::exception&) {
      // What follows from the first failure tells nothing new.
    }
  }
  SavePicture("failure");
  throw RobotFailure(why + "\n" + screen + "\npicture: " + setup_.reportFolder + "/failure.png");
}

// The report is written before the throw, so a failing run leaves it too.
void Robot::Finish() {
  std::ofstream report(setup_.reportFolder + "/report.txt");
  WriteSection(report, "Screens", screensShown_);
  WriteSection(report, "Untranslated", watch_.Untranslated());
  WriteSection(report, "Overflows", watch_.Overflows());
  if (watch_.Untranslated().empty()) return;
  std::ostringstream lines;
  WriteSection(lines, "Japanese in an English game", watch_.Untranslated());
  throw RobotFailure(lines.str());
}
