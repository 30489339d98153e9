#pragma once

#include <any>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

/// A field of any type, by name.
class Field {
 public:
  virtual ~Field() = default;

  virtual const std::string& Name() const = 0;
  virtual std::string_view TypeName() const = 0;
  /// A copy. Of a reference the object is shared.
  virtual std::any Get() const = 0;
  virtual void Set(const std::any& value) = 0;
  virtual bool Equals(const std::any& value) const = 0;
  virtual std::string ToString(const std::any& value) const = 0;
  /// Throws FormatException for a text that is no such value.
  virtual void Parse(std::string_view text) = 0;
  /// It holds an object that others may hold as well.
  virtual bool HasObject() const = 0;
};

/// The fields of a class or of an object, listed once by hand, so that they can be saved, put back and set by name.
class FieldRegistry {
 public:
  explicit FieldRegistry(std::string owner) : owner_(std::move(owner)) {}

  /// Numbers, booleans, texts, arrays of these, and references, whose class must be known here.
  template <class T>
  FieldRegistry& Add(std::string name, T& field);

  const std::string& Owner() const { return owner_; }
  const std::vector<std::shared_ptr<Field>>& Fields() const { return fields_; }
  /// Null when there is none.
  Field* Find(std::string_view name) const;

 private:
  std::string owner_;
  std::vector<std::shared_ptr<Field>> fields_;
};

/// The values that fields had at one moment.
class FieldSnapshot {
 public:
  enum class Objects { Keep, Restore };

  FieldSnapshot() = default;
  /// Keep: a field with an object isn't touched later; one without becomes empty again.
  FieldSnapshot(const FieldRegistry& fields, Objects objects);
  /// Puts back what has changed and logs it. The fields must be listed as they were.
  void Restore(const FieldRegistry& fields) const;

 private:
  std::vector<std::any> values_;  // nothing for a field that isn't touched
};

/// Lets a game start again in the same process: the first call for an owner keeps its plain values, every later one
/// puts them back.
class FieldInitializer {
 public:
  static void Execute(const FieldRegistry& fields);
};

#include "framework/app/FieldRegistry.inl"
