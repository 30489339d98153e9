#pragma once

#include <algorithm>
#include <array>
#include <cstdint>
#include <iosfwd>

namespace career {

/// What one sitting leaves to the next: the figures so far and the little that the player keeps in mind. It lies in
/// memory that processes share, so it holds no pointers.
struct Ledger {
  static constexpr int RANK_MAX = 99;

  struct Mean {
    /// In place of times, `number` may count whatever brought the value.
    void Add(double value, double number = 1) { sum += value, count += number; }
    double Value() const { return sum / count; }
    double sum = 0, count = 0;
  };

  /// The means are over the titles that were made at this rank.
  struct Rank {
    // When the rank was reached
    int titles = 0, day = 0, nextExp = 0, coins = 0;
    std::int64_t playedMillis = 0, waitedMillis = 0, money = 0;

    Mean team, strength, hp, ideaRank, grade, cardHp, blow, param, exp;
    Mean won;  // percent of the cards
    Mean freeProceeds, paidProceeds;
    Mean running;  // what the running games earn in half an hour

    std::int64_t dearestPurchase = 0;  // of furniture, an upgrade or an evolution
    void NotePurchase(std::int64_t price) { dearestPurchase = std::max(dearestPurchase, price); }
  };

  // clang-format off
  enum Deed { HIRE, GIFT, EVOLUTION, FURNITURE, FLOOR, UPGRADE, MEETING, OUTSOURCING, AWARD, PLATFORM, PARTNER,
              REINFORCEMENT, STOCKED_PLAN, DEEDS_NUM };
  // clang-format on

  static void WriteHeading(std::ostream& out);
  /// What the headings stand for.
  static void WriteLegend(std::ostream& out);
  void WriteRow(std::ostream& out, int rank) const;
  void WriteSummary(std::ostream& out) const;

  std::array<Rank, RANK_MAX + 1> ranks{};
  std::array<int, DEEDS_NUM> deeds{};
  // What the rules give, over the whole career: damage to cards for the team's reach, experience for the cards' hit
  // points, and money for the points of the titles on sale
  Mean damage, exp, sales;
  int reachedRank = 0, completedRank = 0;
  int sitting = 0, day = 0, titles = 0;
  std::int64_t playedMillis = 0;  // in the sittings that are over
  std::int64_t waitedMillis = 0;  // for plans

  std::int64_t savings = 0, furnitureFund = 0;  // put aside for a larger floor, and for furniture
  std::int64_t moneyAfterErrands = 0;
  int planStamina = 0;  // of the last plan that was adopted
};

}  // namespace career
