#pragma once

class Proposal;

/// Enters a finished title into the company's books: its record, the best values and the platforms' goodwill.
void RecordRelease(const Proposal& project);
