#pragma once

#include <string_view>

class Graphics;
class Proposal;

inline constexpr int PROPOSAL_BOX_W = 227, PROPOSAL_BOX_H = 44;

/// What only the list of plans adds to a card.
struct ProposalPitch {
  std::string_view appealWord;  // follows the name
  int nameShift = 0;
  bool isCheering = false;  // the planner moves
};

/// A plan's card, without a touch area. `frame` is the screen's `frame_`. Returns the width of name and appeal word.
int DrawProposalBox(Graphics& g, int x, int y, const Proposal& proposal, int frame, const ProposalPitch& pitch = {});
/// The bobbing word over the card at x, y, when it is a special challenge.
void DrawSpecialProposalMark(Graphics& g, int x, int y, const Proposal& proposal, int frame);
