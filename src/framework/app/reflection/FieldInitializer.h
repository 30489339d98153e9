#pragma once

#include "framework/app/reflection/FieldRegistry.h"

/// Lets a game start again in the same process: keeps the plain values of a class or an object and puts them back. A
/// reference that was empty becomes empty again; all other fields aren't touched. UI thread only.
class FieldInitializer {
 public:
  /// The first call for a class or an object keeps, every later one puts back.
  static void Execute(const FieldRegistry& fields);
  static void BackupFields(const FieldRegistry& fields);
  /// Logs what had changed. A resource set is disposed before it is forgotten.
  static void RestoreFields(const FieldRegistry& fields);
  static bool IsBackupFields(const FieldRegistry& fields);

  // The same for every class that the root game's module lists
  static void ExecuteAll() { backupAssembly_ ? RestoreAllFields() : BackupAllFields(); }
  static void BackupAllFields();
  static void RestoreAllFields();
  static bool IsBackupAllFields() { return backupAssembly_; }

 private:
  static inline bool backupAssembly_ = false;
};
