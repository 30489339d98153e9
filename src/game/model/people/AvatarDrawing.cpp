/*
 * Draws the president as a body image with a head image over it, both placed by the pose sheet at
 * the current frame. Frame advances sebFrame_, which both layers share, so they stay in step.
 * Babies and children are whole figures from the body set, chosen by age group and gender, and
 * have no separate head.
 */
#include "base/Numbers.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/resources/ResourceManager.h"
#include "framework/resources/sprites/Seb.h"
#include "game/data/GameWorld.h"
#include "game/model/people/Avatar.h"
#include "resources/ResAvatarBody.h"

namespace {

// Whole figures of the body set
constexpr int BABY_IMAGE = 300, BOY_IMAGE = 301, GIRL_IMAGE = 302, MYSTERY_CHILD_IMAGE = 303;
constexpr int BODY_LAYER = 0, HEAD_LAYER = 1;

int ChildImage(int gender) {
  return gender == Avatar::GENDER_MALE ? BOY_IMAGE : gender == Avatar::GENDER_FEMALE ? GIRL_IMAGE : MYSTERY_CHILD_IMAGE;
}

// Age group comes before bodyIndex, so clothes show only on adults. An adult given 303 is drawn as
// the child of its own gender: a man gets image 301. An adult without a gender falls back to image
// 0.
int BodyImage(const Avatar& avatar, int bodyIndex) {
  if (avatar.ageGroup_ == Avatar::AGE_GROUP_BABY) return BABY_IMAGE;
  if (avatar.ageGroup_ == Avatar::AGE_GROUP_CHILD) return ChildImage(avatar.gender_);
  if (avatar.gender_ < Avatar::GENDER_MALE || avatar.gender_ > Avatar::GENDER_MYSTERY) return 0;
  return bodyIndex == Avatar::CHILD_BODY_INDEX ? ChildImage(avatar.gender_) : bodyIndex;
}

Seb& PoseSheet(int flip) {
  return *GameWorld::GetInstance()
              ->resAvatarBody_->seb[flip ? RESAVATARBODY_SEB_STAND_MIRROR : RESAVATARBODY_SEB_STAND];
}

void DrawAvatarPart(Graphics& g, const Ref<Image>& image, const Sprite& pose, int x, int y, int scale, int flip) {
  const FlipGuard mirror(g, flip);
  if (scale == 100) return g.DrawImage(image, x + pose.X, y + pose.Y, pose.U, pose.V, pose.W, pose.H);
  // A mirrored part is moved right by half its scaled width: at scale 50 a part 40 wide is drawn
  // 20 wide and shifts by 10.
  if (flip) x += scale * pose.W / 200;
  g.DrawScaledImage(image, x + scale * pose.X / 100, y + scale * pose.Y / 100, scale * pose.W / 100,
                    scale * pose.H / 100, pose.U, pose.V, pose.W, pose.H);
}

}  // namespace

// The frame count comes from the unmirrored sheet, though the frame is also used on the mirrored
// one, so both need the same length.
void Avatar::Frame() { sebFrame_ = Rem(sebFrame_ + 1, PoseSheet(Graphics::FLIP_NONE).GetMaxFrame()); }

void Avatar::Draw(Graphics& g, int x, int y, int bodyIndex, int headIndex, int scale) {
  DrawBody(g, x, y, bodyIndex, scale);
  DrawHead(g, x, y, headIndex, scale);
}

void Avatar::DrawBody(Graphics& g, int x, int y, int bodyIndex, int scale) {
  const Ref<Image>& image = GameWorld::GetInstance()->resAvatarBody_->img[BodyImage(*this, bodyIndex)];
  DrawAvatarPart(g, image, PoseSheet(bodyFlip_).GetSprite(sebFrame_, BODY_LAYER), x, y, scale, bodyFlip_);
}

void Avatar::DrawHead(Graphics& g, int x, int y, int headIndex, int scale) {
  // -1 is no valid image index, so this must return before the lookup.
  if (headIndex == BABY_HEAD_INDEX) return;
  const Ref<Image>& image = GameWorld::GetInstance()->resAvatarHead_->img[headIndex];
  // At full size the head sits one pixel higher; scaled drawing leaves that out.
  const int lift = scale == 100 ? 1 : 0;
  DrawAvatarPart(g, image, PoseSheet(headFlip_).GetSprite(sebFrame_, HEAD_LAYER), x, y - lift, scale, headFlip_);
}
