#pragma once

#include <string>

#include "game/store/bonus/IOfferWall.h"

/// The offer wall of a desktop: one box that offers one coin a day.
class LocalWall : public IOfferWall {
 public:
  /// In the data folder: the unspent units, a tab, and the day of the last offer that was taken.
  static constexpr const char* FILE_NAME = "offer_wall.tsv";

  void Connect(const std::string& key) override;
  int Placement(const std::string& /*name*/) override { return placements_++; }
  void Request(int placement) override;
  void Show(int placement) override;
  void QueryBalance() override;
  void Spend(int units) override;

 private:
  struct Account {
    int units = 0;
    std::string lastDay;
  };

  static Account Read();
  static void Write(const Account& account);
  void Offer(int placement);
  template <class Event, class... Arguments>
  void Raise(Event Events::*event, Arguments... arguments);

  int placements_ = 0;
};
