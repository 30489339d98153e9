#pragma once

class Proposal;

/// Enters a finished title into the company's books: its record, the best values and the platforms' goodwill. Also lets
/// the floors rest that had no part in it.
void RecordRelease(const Proposal& project);
