/*
 * Runs a helper's call as fade in, flight and fade out, with a talk pushed at the start and
 * another at the end if no calls are left. The update passes own all positions and the step
 * counter; drawing turns them into a scene 240 wide, clipped to a strip that opens and closes
 * around its middle. The effect is applied only after the last pass of the fade out. The picture
 * is loaded on init and released in Finish().
 */
#include "base/Text.h"
#include "game/data/tables/people/HelperData.h"
#include "game/model/company/Player.h"
#include "game/model/people/Avatar.h"
#include "game/subforms/Screen.h"
#include "resources/ResCom.h"
#include "resources/ResSound.h"

/// A called helper flies through the picture. Then the effect is applied and the call is spent.
class SubFormHelperExe final : public SubForm {
 public:
  explicit SubFormHelperExe(HelperData* helper) : SubForm(TYPE_HELPER_EXE), helper_(helper) {}

  // The check is needed because a form without a helper pops itself in InitHelperExe() and may
  // still be finished.
  bool Finish() override {
    if (helper_) helper_->DisposeImage();
    return SubForm::Finish();
  }

 private:
  enum Step { HELPER_EXE_STEP_FADE_IN, HELPER_EXE_STEP_HELPER_IN, HELPER_EXE_STEP_FADE_OUT };
  struct Particle {
    int x = 0, y = 0;
    int vy = 0;  // 0 while it waits for its start
  };
  // Up is negative, so the fastest speed is the smallest number and goes first as the lower bound
  // of the random range.
  static constexpr int PARTICLES = 20, PARTICLE_SIZE = 28, SLOWEST_PARTICLE = -8, FASTEST_PARTICLE = -10;
  static constexpr int FADE_FRAMES = 20, DARKEST = 128;
  static constexpr int SCENE_W = 240, MIDDLE = 120, HEADER_H = 48, HELPER_H = 160;

  void InitMode() override { InitHelperExe(); }
  void UpdateMode() override { UpdateHelperExe(); }
  void DrawMode(Graphics& g) override { DrawHelperExe(g); }

  void InitHelperExe() {
    if (!helper_) {
      Pop();
      return;
    }
    processStep_ = HELPER_EXE_STEP_FADE_IN;
    fadeAlpha_ = helperSpeed_ = 0;
    headerY_ = -HEADER_H;
    footerY_ = helperY_ = linesTop_ = VIEW_H;
    particles_ = {};
    letters_.clear();
    // Split by code point, not by byte, so that a letter of several bytes stays whole when it is
    // drawn alone.
    for (const char32_t letter : ToUtf32(helper_->explain_)) AppendCharacter(letters_.emplace_back(), letter);
    helper_->LoadImage(JarInflater::OpenRecord(AppData::RS_RESOURCE, AppData::RSRES_HELPER));
    Push(CreateHelperTalk(helper_->execTalk_, helper_));
  }

  // Update

  void UpdateHelperExe() {
    constexpr int HURRIED_PASSES = 4;
    // The block may run several times in a frame, so the step counters count passes, not frames.
    RunPasses(HURRIED_PASSES, [this] {
      if (frame_ % 2 == 0) StartParticle();
      linesTop_ = std::max(linesTop_ - 30, 0);
      if (processStep_ == HELPER_EXE_STEP_FADE_IN) return FadeIn();
      processStep_ == HELPER_EXE_STEP_HELPER_IN ? FlyThrough() : FadeOut();
    });
    // They rise once a frame in all steps, and once more in each pass of the flight.
    for (Particle& particle : particles_) particle.y += particle.vy;
  }

  void ChangeStep(Step step) {
    processStep_ = step;
    stepFrame_ = 0;
  }

  // Takes the first particle that has no speed. While all 20 are under way, no new one starts.
  void StartParticle() {
    const auto idle = std::ranges::find(particles_, 0, &Particle::vy);
    if (idle == particles_.end()) return;
    const int x = Lib::Random(-10, 235);
    const int speed = Lib::Random(FASTEST_PARTICLE, SLOWEST_PARTICLE);
    *idle = {x, VIEW_H - 1, speed};
  }

  void FadeIn() {
    fadeAlpha_ = Graph::Easing(0, DARKEST, FADE_FRAMES, stepFrame_, 80);
    // Passes 0 to 20 all set the alpha first, so the fade reaches its end value before the step
    // changes.
    if (++stepFrame_ <= FADE_FRAMES) return;
    ChangeStep(HELPER_EXE_STEP_HELPER_IN);
    apdat_->PlaySe(RESSOUND_SND_SE_PURIN_C);
  }

  void FlyThrough() {
    for (Particle& particle : particles_) {
      particle.y += particle.vy;
      // At this height the whole sprite is above the view. Clearing it sets vy to 0, which frees
      // the slot for StartParticle(); the other steps free none.
      if (particle.y < -PARTICLE_SIZE) particle = {};
    }
    footerY_ = Graph::Easing(VIEW_H, 197, 10, stepFrame_, 80);
    // The entries are staggered: the header starts 5 passes after the footer, and the helper 10
    // passes after it.
    headerY_ = Graph::Easing(-HEADER_H, 20, 10, stepFrame_ - 5, 80);
    MoveHelper(stepFrame_ - 10);
    ++stepFrame_;
    if (helperY_ + HELPER_H < 0) ChangeStep(HELPER_EXE_STEP_FADE_OUT);
  }

  // Enters up to frame 5, drifts up in bursts until 60, then speeds away. From 100, the drift
  // moves 2 in each of frames 10 to 15, 20 to 25 and so on to 55, and once more at 60: 31 moves,
  // down to 38. The speed changes after the move, so frame 61 stays at 38, and the next ones give
  // 28, 8, -22, -62, -112 and -172. There the helper, 160 high, is out of view and the fade out
  // begins.
  void MoveHelper(int frame) {
    constexpr int ENTRY_FRAMES = 5, TAKE_OFF_FRAME = 60;
    if (frame <= ENTRY_FRAMES) {
      helperY_ = Graph::Easing(VIEW_H, 100, ENTRY_FRAMES, frame, 80);
    } else if (frame > TAKE_OFF_FRAME) {
      helperY_ += helperSpeed_;
      helperSpeed_ -= 10;
    } else if (frame % 10 <= 5) {
      helperY_ -= 2;
    }
  }

  void FadeOut() {
    fadeAlpha_ = Graph::Easing(DARKEST, 0, FADE_FRAMES, stepFrame_, 80);
    if (++stepFrame_ <= FADE_FRAMES) return;
    // The number of calls left is read after the effect, so it includes whatever the effect
    // changed. helper_ is still used after Pop(), so the form has to outlive that call.
    helper_->ExeEffect();
    Pop();
    if (helper_->GetNum() < 1) Push(CreateHelperTalk(helper_->goodbyeTalk_, helper_));
  }

  // Drawing

  void DrawHelperExe(Graphics& g) {
    Lib::FillView(g, Lib::BLACK, fadeAlpha_);
    GameView::AddTouch(GameView::ID_KEYPRESS);
    const AbsoluteOriginGuard scene(g, (VIEW_W - SCENE_W) / 2, 0);
    // At 50 percent the strip is 120 wide and spans 60 to 180 of the scene.
    const int width = SCENE_W * OpenPercent() / 100;
    const ClipGuard opening(g, MIDDLE - width / 2, 0, width, VIEW_H);
    DrawSpeedLines(g);
    DrawParticles(g);
    if (processStep_ == HELPER_EXE_STEP_HELPER_IN) DrawHelper(g);
    g.FillRect(0, headerY_, SCENE_W, HEADER_H, Graphics::WHITE);
    g.FillRect(0, headerY_ + 7, SCENE_W, 34, AppData::Rgb(255, 254, 80));
    g.DrawString(LT("助っ人発動!!"), MIDDLE, headerY_ + HEADER_H / 2, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE,
                 AppData::Rgb(40, 36, 117));
    AppData::DrawInfoBar(g, 5, footerY_, 230, 39);
    if (processStep_ != HELPER_EXE_STEP_FADE_IN) DrawExplanation(g);
  }

  // Opens in the first 10 passes of the fade in and closes in the last 10 of the fade out, so the
  // scene is shut before the darkness is gone.
  int OpenPercent() const {
    if (processStep_ == HELPER_EXE_STEP_FADE_IN) return Graph::Easing(0, 100, 10, stepFrame_, 80);
    return processStep_ == HELPER_EXE_STEP_FADE_OUT ? Graph::Easing(100, 0, 10, stepFrame_ - 10, 80) : 100;
  }

  // Evenly spread from -reach to reach: a reach of 3 draws 0 to 6 and gives -3 to 3. A reach of 0
  // gives 0.
  int Jitter(int reach) { return jitter_.NextInt(2 * reach + 1) - reach; }

  void DrawSpeedLines(Graphics& g) {
    // Five patterns a second: over so much of the screen, more than three flashes a second can bring on seizures.
    JRandom pattern(frame_ / 4);
    for (int x = 0; x < SCENE_W; x += 3) {
      const int shift = pattern.NextInt(3) - 1;
      // At most 99, so the smallest channel stays at 192 - 99 = 93 and none falls below zero.
      const int shade = pattern.NextInt(100);
      g.FillRect(x + shift, linesTop_, 1, VIEW_H - linesTop_, AppData::Rgb(255 - shade, 245 - shade, 192 - shade));
    }
  }

  /// The sheet has a column for each game parameter and a row for each speed.
  void DrawParticles(Graphics& g) {
    // Effects beyond the last game parameter have no column of their own and use the first. For
    // the row, a speed of -8 gives 0 and -10 gives 2, which is 56 pixels down the sheet.
    const int column = helper_->effectType_ <= HelperData::EFFECT_TYPE_STABILITY_UP ? helper_->effectType_ : 0;
    for (const Particle& particle : particles_) {
      if (particle.vy == 0) continue;
      g.DrawImage(apdat_->resCom_->img[RESCOM_IMG_HELPER_PARTICLE], particle.x, particle.y, column * PARTICLE_SIZE,
                  (SLOWEST_PARTICLE - particle.vy) * PARTICLE_SIZE, PARTICLE_SIZE, PARTICLE_SIZE);
    }
  }

  void DrawHelper(Graphics& g) {
    constexpr std::array SWAY{0, 5, 0, -5};
    // Sways by frame_, not by pass, so hurrying doesn't quicken it. The president's avatar is
    // drawn at MIDDLE and doesn't sway.
    const int x = MIDDLE + (stepFrame_ >= 26 && stepFrame_ <= 79 ? SWAY[frame_ % SWAY.size()] : 0);
    if (helper_->Check(HelperData::FLAG_PRESIDENT)) {
      apdat_->player_->avatar_->Draw(g, MIDDLE, helperY_ + 100, 300);
    } else if (helper_->image_) {
      AppData::DrawImageAnchor(g, helper_->image_, x, helperY_, Graphics::ANCHOR_CENTER);
    }
  }

  /// Letter by letter, each shaking until it has settled.
  void DrawExplanation(Graphics& g) {
    const int framesPerLetter = AppData::IsEn() ? 1 : 2;  // English needs twice as many letters
    float width = 0;
    // Measured over all letters, even those not yet shown, so the text doesn't shift as it grows.
    // Each is measured alone, as the loop below also places them one by one.
    for (const std::string& letter : letters_) width += g.StringWidthF(letter);
    float x = MIDDLE - width / 2;
    for (int i = 0; i < letters_.Length(); ++i) {
      // With 2 passes per letter, the fourth letter (i = 3) appears at pass 36 and settles at 46.
      const int age = stepFrame_ - 30 - framesPerLetter * i;
      const bool isOver = processStep_ == HELPER_EXE_STEP_FADE_OUT;
      // Later letters are younger still, so the first one that isn't due ends the loop. In the
      // fade out the counter has restarted and the ages would be negative, so the whole text is
      // drawn settled.
      if (age < 0 && !isOver) return;
      const int shake = isOver ? 0 : Graph::Easing(10, 0, 10, age, 80);
      const int dx = Jitter(shake);
      const int dy = Jitter(shake);
      g.DrawString(letters_[i], x + dx, footerY_ + 13 + dy, Graphics::ANCHOR_DEFAULT,
                   shake >= 1 ? Graphics::BLACK : Graphics::WHITE);
      x += g.StringWidthF(letters_[i]);
    }
  }

  HelperData* const helper_;
  Step processStep_ = HELPER_EXE_STEP_FADE_IN;
  int stepFrame_ = 0;
  int fadeAlpha_ = 0, headerY_ = 0, footerY_ = 0, helperY_ = 0, helperSpeed_ = 0, linesTop_ = 0;
  std::array<Particle, PARTICLES> particles_;
  Array<std::string> letters_;  // of the explanation
  JRandom jitter_{0};           // for drawing only, so that the frame rate doesn't change the game
};

Ref<SubForm> SubFormFactories::CreateHelperExe(HelperData* helper) { return New<SubFormHelperExe>(helper); }
