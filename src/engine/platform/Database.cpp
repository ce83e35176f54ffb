/*
 * Runs SQLite statements with bound values and copies their rows out before the statement is
 * finalised. The other methods build on Run(): the constructor makes its settings with it,
 * OpenOrReplace() checks the file and Transact() begins and ends its transactions. SQLite's errors
 * become a DatabaseError, whose isDamaged decides whether OpenOrReplace() sets the file aside or
 * passes the error on.
 */
#include "engine/platform/Database.h"

#include <fmt/format.h>
#include <sqlite3.h>

#include "engine/platform/Files.h"

namespace engine {

namespace {

[[noreturn]] void Fail(sqlite3* database, std::string_view sql) {
  // The connection remembers only its latest error, so no other call on it may come between the
  // failure and this.
  int code = sqlite3_errcode(database);
  throw DatabaseError(fmt::format("{} (in \"{}\")", sqlite3_errmsg(database), sql),
                      code == SQLITE_NOTADB || code == SQLITE_CORRUPT);
}

struct Finaliser {
  void operator()(sqlite3_stmt* statement) const { sqlite3_finalize(statement); }
};

int Bind(sqlite3_stmt* statement, int place, const Database::Value& value) {
  if (auto* whole = std::get_if<std::int64_t>(&value)) return sqlite3_bind_int64(statement, place, *whole);
  if (auto* real = std::get_if<double>(&value)) return sqlite3_bind_double(statement, place, *real);
  // SQLITE_STATIC makes no copy, so the text must outlive the statement. In Run() the arguments
  // belong to the caller and do.
  if (auto* text = std::get_if<std::string>(&value))
    return sqlite3_bind_text64(statement, place, text->data(), text->size(), SQLITE_STATIC, SQLITE_UTF8);
  return sqlite3_bind_null(statement, place);
}

Database::Value Column(sqlite3_stmt* statement, int column) {
  switch (sqlite3_column_type(statement, column)) {
    case SQLITE_INTEGER:
      return sqlite3_column_int64(statement, column);
    case SQLITE_FLOAT:
      return sqlite3_column_double(statement, column);
    case SQLITE_NULL:
      return nullptr;
    default: {
      // The bytes are asked for before their count, as SQLite advises. An empty blob comes as
      // null, hence the check.
      auto* bytes = static_cast<const char*>(sqlite3_column_blob(statement, column));
      return std::string(bytes ? bytes : "", std::size_t(sqlite3_column_bytes(statement, column)));
    }
  }
}

template <class T>
T ValueOr(const Database::Value& value) {
  // Nothing is converted: a whole 3 read with Real() gives 0.0.
  auto* found = std::get_if<T>(&value);
  return found ? *found : T{};
}

}  // namespace

std::int64_t Database::Row::Int(std::size_t column) const { return ValueOr<std::int64_t>(At(column)); }
double Database::Row::Real(std::size_t column) const { return ValueOr<double>(At(column)); }
std::string Database::Row::Text(std::size_t column) const { return ValueOr<std::string>(At(column)); }

void Database::Closer::operator()(sqlite3* database) const { sqlite3_close(database); }

Database::Database(const std::filesystem::path& file) {
  std::error_code error;
  // When exists() can't tell, the file counts as an old one and keeps its flushes.
  const bool isNew = !std::filesystem::exists(file, error) && !error;
  sqlite3* opened = nullptr;
  int result = sqlite3_open_v2(file.c_str(), &opened, SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE, nullptr);
  // SQLite usually hands out a connection even when opening fails. It is owned before the check,
  // so it gets closed, and Fail() can still read its message.
  m_database.reset(opened);
  if (result != SQLITE_OK) Fail(opened, "open " + file.string());
  sqlite3_busy_timeout(opened, 2000);
  if (isNew) Run("PRAGMA synchronous = OFF");  // nothing can get lost yet
  Run("PRAGMA journal_mode = WAL");
  // WAL mode stays with the file, but this setting belongs to the connection and is made at each
  // opening.
  Run("PRAGMA synchronous = NORMAL");
}

Database Database::OpenOrReplace(const std::filesystem::path& file) {
  try {
    Database database(file);
    auto check = [&] { return database.Run("PRAGMA quick_check(1)").at(0).Text(0); };
    std::string verdict = check();
    if (verdict != "ok") verdict = check();  // a page that couldn't be read once looks the same as a damaged one
    if (verdict != "ok") throw DatabaseError(verdict, true);
    return database;
  } catch (const DatabaseError& error) {
    // A locked or unreachable file isn't damaged, and its data must stay where it is.
    if (!error.isDamaged) throw;
    // Leaving the try block has closed the connection, so the file is no longer open here when it
    // is renamed.
    SetFileAside(file, error.what());
    return Database(file);
  }
}

std::vector<Database::Row> Database::Run(std::string_view sql, const std::vector<Value>& arguments) {
  sqlite3_stmt* prepared = nullptr;
  if (sqlite3_prepare_v2(m_database.get(), sql.data(), int(sql.size()), &prepared, nullptr) != SQLITE_OK)
    Fail(m_database.get(), sql);
  std::unique_ptr<sqlite3_stmt, Finaliser> statement(prepared);
  // SQLite counts places from 1, but columns from 0.
  for (std::size_t i = 0; i < arguments.size(); ++i)
    if (Bind(prepared, int(i) + 1, arguments[i]) != SQLITE_OK) Fail(m_database.get(), sql);
  std::vector<Row> rows;
  int result;
  while ((result = sqlite3_step(prepared)) == SQLITE_ROW) {
    auto& row = rows.emplace_back();
    for (int i = 0; i < sqlite3_column_count(prepared); ++i) row.m_values.push_back(Column(prepared, i));
  }
  if (result != SQLITE_DONE) Fail(m_database.get(), sql);
  return rows;
}

void Database::Transact(const std::function<void()>& call) {
  struct Leaver {
    void operator()(sqlite3_mutex* mutex) const { sqlite3_mutex_leave(mutex); }
  };
  sqlite3* const database = m_database.get();
  // SQLite's connection mutex is recursive: this thread can still call Run() and Transact() while
  // others wait.
  sqlite3_mutex_enter(sqlite3_db_mutex(database));
  const std::unique_ptr<sqlite3_mutex, Leaver> turn(sqlite3_db_mutex(database));
  // Autocommit is off exactly while a transaction is open.
  const bool isInner = !sqlite3_get_autocommit(database);
  // IMMEDIATE takes the write lock at the start, not at the first write halfway through.
  // Savepoints may share a name, since SQLite means the innermost one, so deeper nesting works
  // too.
  Run(isInner ? "SAVEPOINT inner" : "BEGIN IMMEDIATE");
  try {
    call();
    Run(isInner ? "RELEASE inner" : "COMMIT");
  } catch (...) {
    const bool isOpen = !sqlite3_get_autocommit(database);  // a full disk ends it by itself
    if (isOpen) Run(isInner ? "ROLLBACK TO inner" : "ROLLBACK");
    // ROLLBACK TO undoes the changes but leaves the savepoint itself open.
    if (isOpen && isInner) Run("RELEASE inner");
    throw;
  }
}

}  // namespace engine
