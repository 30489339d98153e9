#pragma once

#include <cstdint>
#include <limits>
#include <optional>
#include <string>

#include "base/Array.h"
#include "framework/io/masked/SecureByteArray.h"
#include "framework/io/masked/SecureInt.h"
#include "framework/io/masked/SecureString.h"
#include "framework/io/streams/Serializable.h"

/// One row of the table that players share: the columns to fetch and the columns to write. A value: copies are whole.
class GameDataRecord : public ISerializable {
 public:
  /// The value of a missing or null column.
  static constexpr std::int64_t NO_VALUE = std::numeric_limits<std::int64_t>::min();
  static constexpr int NO_INTEGER = std::numeric_limits<int>::min();

  GameDataRecord() : GameDataRecord(-1, 0, true) {}
  /// `insert`: writing makes the row when it is missing.
  GameDataRecord(int friendId, int number, bool insert) : friendId_(friendId), number_(number), isInsert_(insert) {}
  GameDataRecord(int friendId, int number, const std::string& list, bool insert);
  /// A row of the player's own. Throws FormatException before the first login.
  GameDataRecord(int number, bool insert) : GameDataRecord(number, "", insert) {}
  GameDataRecord(int number, const std::string& list, bool insert);

  /// Asks for a column.
  void Add(const std::string& name);
  // Sets one. For a number column the text may count: "v1+1". None makes the column null.
  void Add(const std::string& name, const std::string& value);
  void Add(const std::string& name, std::int64_t value) { Add(name, std::to_string(value)); }
  void Add(const std::string& name, const std::optional<Bytes>& data);
  /// "v0, s0=abc" asks for v0 and sets s0.
  void AddList(const std::string& list);
  /// The service's value for a column that was asked for.
  void Acquire(const std::string& name, const std::optional<Bytes>& data);

  // The fetched value, else the one that was set. A text that is no number throws FormatException.
  bool Contains(const std::string& name) const { return FindValue(name) != nullptr; }
  std::optional<Bytes> GetData(const std::string& name) const;
  std::optional<std::string> GetString(const std::string& name) const;
  int GetInteger(const std::string& name) const;
  std::int64_t GetValue(const std::string& name) const;
  // As Contains. `to` is `otherwise` unless the column has a value.
  bool TryGetData(const std::string& name, Bytes& to, const Bytes& otherwise) const;
  bool TryGetString(const std::string& name, std::string& to, const std::string& otherwise) const;
  bool TryGetInteger(const std::string& name, int& to, int otherwise) const;
  bool TryGetValue(const std::string& name, std::int64_t& to, std::int64_t otherwise) const;
  Array<std::string> GetNames() const;
  bool IsEmpty() const { return dataSet_.empty(); }

  int GetUserId() const { return userId_; }
  int GetFriendId() const { return friendId_; }
  int GetNumber() const { return number_; }
  bool IsInsert() const { return isInsert_; }
  /// False when the service's answer did not name the row.
  bool Exist() const { return exist_; }
  void SetExist(bool exist) { exist_ = exist; }

  /// With the columns to write only, those of other tables left out, or with those to fetch only.
  GameDataRecord Copy(bool toSet) const;
  /// A copy that exists.
  GameDataRecord Copy() const;
  GameDataRecord Clone() const { return Copy(); }

  /// As the service takes it.
  void Pack(OutputStream& stream) const;
  void Serialize(OutputStream& stream) const override;
  void Deserialize(InputStream& stream) override;
  std::string ToString() const;

 private:
  struct Data {
    void SetValue(const std::optional<Bytes>& value);
    std::optional<Bytes> Value() const;

    SecureString name_;
    std::optional<SecureByteArray> value_;
    bool toset_ = false, acquired_ = false;
  };

  Data* Find(const std::string& name, bool toSet);
  const Data* FindValue(const std::string& name) const;

  SecureInt userId_ = -1, friendId_, number_;
  Array<Data> dataSet_;
  bool exist_ = true, isInsert_;
};
