#pragma once

#include "game/store/bonus/OfferWallWrapper.h"

/// The game's offer wall. Unless another kit is set, it is a LocalWall.
class MyOfferWall : public OfferWallWrapper {
 public:
  static constexpr const char* OFFEREALL_NAME = "GetFreeTicket";

  static MyOfferWall* GetInstance();

 private:
  MyOfferWall();
};
