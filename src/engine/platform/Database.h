// An SQLite file. Values travel beside the statement, never inside its text.
//
//   for (auto& row : database.Run("SELECT name, age FROM players WHERE id = ?", {id}))
//     Greet(row.Text(0), row.Int(1));
#pragma once
#include <cstdint>
#include <filesystem>
#include <functional>
#include <initializer_list>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

struct sqlite3;

namespace engine {

struct DatabaseError : std::runtime_error {
  DatabaseError(const std::string& what, bool damaged) : std::runtime_error(what), isDamaged(damaged) {}
  bool isDamaged;  // the file is no database or a broken one
};

class Database {
 public:
  using Value = std::variant<std::nullptr_t, std::int64_t, double, std::string>;
  class Row {
   public:
    bool IsNull(std::size_t column) const { return std::holds_alternative<std::nullptr_t>(m_values.at(column)); }
    // Zero or the empty text for a value of another kind.
    std::int64_t Int(std::size_t column) const;
    double Real(std::size_t column) const;
    std::string Text(std::size_t column) const;
    const Value& At(std::size_t column) const { return m_values.at(column); }

   private:
    friend class Database;
    std::vector<Value> m_values;
  };

  // Opens or makes the file; ":memory:" lives as long as the object.
  explicit Database(const std::filesystem::path& file);
  // The same, but a damaged file is set aside, and a new one takes its place.
  static Database OpenOrReplace(const std::filesystem::path& file);

  // Runs one statement and answers all its rows. Throws DatabaseError.
  std::vector<Row> Run(std::string_view sql, const std::vector<Value>& arguments = {});

  // Runs the call inside a transaction: all it changed stays, or nothing when it throws. One inside another takes back
  // what it changed itself, and stays only with the outer one. Statements of other threads wait until all is over.
  void Transact(const std::function<void()>& call);

 private:
  struct Closer {
    void operator()(sqlite3* database) const;
  };
  std::unique_ptr<sqlite3, Closer> m_database;
};

}  // namespace engine
