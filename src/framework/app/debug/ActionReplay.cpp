/*
 * Records pointer frames or feeds them back, with the saves swapped to match. Create picks the
 * mode, Init loads a recording, and Start opens the gate at the first screen behind the boot
 * screen. Then Push and Pop run per frame on the shared state until IsFinished, and Finish writes
 * the result and restores the saves. An old recording is held back until the title is passed.
 */
#include "framework/app/debug/ActionReplay.h"

#include <utility>

#include "engine/input/Input.h"
#include "engine/system/Files.h"
#include "engine/system/Preferences.h"
#include "framework/forms/FormBase.h"
#include "framework/runtime/Config.h"

using engine::Files;
using engine::Input;
using engine::Preferences;

namespace {

constexpr const char* PREF_RECORD = "DEVCMD_REPLAY_RECORD";
constexpr const char* PREF_PLAY = "DEVCMD_REPLAY_PLAY";
constexpr const char* PREF_CAPTURE = "DEVCMD_REPLAY_CAPTURE";

struct State {
  ActionReplay::Modes mode = ActionReplay::Modes::None;
  bool started = false, isOld = false, captureEnabled = false;
  std::deque<ReplayFrame> recorded;
  std::deque<ReplayFrame> replay;    // still to be played
  std::deque<ReplayFrame> heldBack;  // of an old recording, which begins behind the title
};
State state;

bool IsOn(const char* preference) { return Preferences::GetString(preference) == "on"; }

std::string FileOf(const std::string& recording) { return Files::DataFolder() + "/replay/" + recording + ".bin"; }
std::string SavesFolder() { return Files::DataFolder() + "/rs"; }
/// Where the player's own saves wait.
std::string BackupFolder() { return SavesFolder() + ".replay-backup"; }
/// Placeholder file, so that a folder without saves can be moved aside too.
std::string Mark() { return SavesFolder() + "/.empty"; }

// The wheel is stored twice, as vertical scroll and by itself. The buttons are consecutive key
// codes from Mouse0 on.
ReplayFrame ReadPointer(bool capture) {
  const float wheel = Input::Axis("Mouse ScrollWheel");
  const engine::Vec3 position = Input::MousePosition();
  ReplayFrame frame{{0, wheel}, {position.x, position.y, position.z}, wheel, capture, {}};
  int key = engine::key::Mouse0;
  for (ReplayFrame::Button& button : frame.buttons) {
    button = {Input::Key(key), Input::KeyDown(key), Input::KeyUp(key)};
    ++key;
  }
  return frame;
}

}  // namespace

ActionReplay::Modes ActionReplay::Mode() { return state.mode; }
ActionReplay::Modes ActionReplay::ActiveMode() { return state.started ? state.mode : Modes::None; }
bool ActionReplay::IsCaptureEnabled() { return state.captureEnabled; }

bool ActionReplay::CheckReplayFile() {
  const std::string recording = Preferences::GetString(PREF_PLAY);
  return !recording.empty() && Files::Exists(FileOf(recording));
}

void ActionReplay::Create() {
  state = {};
  Restore();  // of a run that was cut short
  if (CheckReplayFile()) state.mode = Modes::Play;
  // Comes second, so recording wins when both preferences are set.
  if (IsOn(PREF_RECORD)) state.mode = Modes::Record;
}

void ActionReplay::Init() {
  if (state.mode == Modes::None) return;
  Config::SHOW_DEBUG = Config::SHOW_MEM = false;
  Config::SHOW_FPS = false;
  Config::DEBUG = false;
  // Also done when recording: the new recording then starts from the saves of the named one,
  // though its frames are dropped below.
  if (CheckReplayFile()) Load(Files::Read(FileOf(Preferences::GetString(PREF_PLAY))).value());
  state.captureEnabled = IsOn(PREF_CAPTURE);
  // Recording wins over playing, but an old recording is turned into a new one.
  if (state.mode == Modes::Record && !state.isOld) state.replay.clear();
  // With replay empty, Pop yields nothing at the title, and Push records the real pointer there.
  if (state.isOld) state.heldBack = std::exchange(state.replay, {});
}

void ActionReplay::Start(const FormBase& form) {
  const std::string name = form.GetTypeName();
  if (name.find("Boot") != name.npos) return;  // it takes another time in every run
  state.started = true;
  const bool isTitle = name.find("Title") != name.npos;
  // The exchange empties heldBack, so later screens don't start the replay again.
  if (!state.heldBack.empty() && !isTitle) state.replay = std::exchange(state.heldBack, {});
}

void ActionReplay::Push(bool capture) {
  if (ActiveMode() != Modes::Record) return;
  // Looks at the front without removing it, so Push must come before Pop in a frame; otherwise it
  // would record the following one. A replayed frame keeps its own capture flag.
  state.recorded.push_back(state.replay.empty() ? ReadPointer(capture) : state.replay.front());
}

std::optional<ReplayFrame> ActionReplay::Pop() {
  if (!state.started || state.replay.empty()) return std::nullopt;
  const ReplayFrame frame = state.replay.front();
  state.replay.pop_front();
  return frame;
}

bool ActionReplay::IsFinished() {
  const bool plays = state.mode == Modes::Play || state.isOld;
  // An old recording counts as played even in Record mode, which ends the run once it is
  // converted. Frames still held back keep the program going at the title.
  return state.started && plays && state.replay.empty() && state.heldBack.empty();
}

Bytes ActionReplay::Save() {
  ReplayFile file{.frames = state.recorded};
  for (const std::string& name : Files::List(SavesFolder())) {
    if (name.find('/') != name.npos) continue;  // of a hosted game
    if (const auto content = Files::Read(SavesFolder() + "/" + name)) file.saves[name] = *content;
  }
  return file.Write();
}

void ActionReplay::Finish() {
  // Must precede Restore, which deletes the folder that Save reads. Nothing is written if no
  // screen ever started the recording.
  if (ActiveMode() == Modes::Record) Files::Replace(FileOf("default"), Save());
  // Asks for Mode, so the wish to record is used up even by a run that never started. The wish to
  // play stays.
  if (Mode() == Modes::Record) Preferences::Remove(PREF_RECORD);
  Restore();
}

void ActionReplay::Load(const Bytes& recording) {
  // Parsed before any file is touched, so a damaged recording leaves the saves as they are.
  ReplayFile file = ReplayFile::Read(recording);
  state.isOld = file.isOld;
  state.replay = std::move(file.frames);
  if (file.isOld) return;

  const std::string folder = SavesFolder();
  // An existing backup holds the player's own saves. A second Load must not replace it with those
  // of a recording.
  if (!Files::Exists(BackupFolder())) {
    if (!Files::Exists(folder)) Files::Replace(Mark(), {});
    Files::Rename(folder, BackupFolder());
  }
  // Needed when the backup already existed, as the folder then still holds the previous
  // recording's saves.
  Files::RemoveTree(folder);
  for (const auto& [name, content] : file.saves) Files::Replace(folder + "/" + name, content);
}

void ActionReplay::Restore() {
  // Without a backup the saves in place are the player's own and must not be removed.
  if (!Files::Exists(BackupFolder())) return;
  Files::RemoveTree(SavesFolder());
  Files::Rename(BackupFolder(), SavesFolder());
  // Came back with the renamed folder if there were no saves to move.
  Files::Remove(Mark());
}
