/*
 * Builds the single wall on first use and never frees it. Both movie names stay empty, so only the
 * wall can be requested.
 */
#include "game/store/bonus/MyOfferWall.h"

#include "framework/io/codecs/Keys.h"
#include "framework/runtime/text/JString.h"
#include "game/store/bonus/LocalWall.h"

MyOfferWall* MyOfferWall::GetInstance() {
  static MyOfferWall* const instance = new MyOfferWall;  // workers may outlive the program's statics
  return instance;
}

MyOfferWall::MyOfferWall()
    : OfferWallWrapper(New<LocalWall>(), JString::New(Keys::Get("offer-wall")), OFFEREALL_NAME) {}
