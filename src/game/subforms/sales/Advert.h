#pragma once

/// Percent by which an advert of the president, as trained as now, raises the downloads at least.
int GetSureAdvertRise();
