#pragma once

class Robot;

/// Drags the quiet office to the board of idea pieces and taps it. Ends on the first company's card, so there must be
/// a company.
void OpenOutsourcing(Robot& robot);
/// Pages from the first card to the company at this index of the world's list.
void TurnToCompany(Robot& robot, int index);
/// From a card: asks that company to work on the piece in this cell, and waits until its leader is at work.
void PlaceOutsourcing(Robot& robot, int cell = 0);
/// From the leader at work, with a finger held, to the list of rewards.
void WatchOutsourcing(Robot& robot);
/// From any screen of a placed job until it is paid. A full item box or a new partner may then be on top.
void FinishOutsourcing(Robot& robot);
/// A whole job, from the quiet office. False, and nothing done, without that company, a piece or the stamina.
bool Outsource(Robot& robot, int companyIndex = 0, int cell = 0);
