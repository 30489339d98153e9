#pragma once

class TableBase;

/// A master table whose rows carry the player's progress, and its byte array in the game save.
struct SavedTable {
  const TableBase* table;
  int bin;
};
