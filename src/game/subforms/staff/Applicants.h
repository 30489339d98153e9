#pragma once

/// Draws who applies, by the company's regions and the president's charisma, or by the rules of a full meeting. Returns
/// the id of a StaffData row.
int ChooseApplicant(bool fromMeeting);
