#pragma once

#include <filesystem>
#include <memory>
#include <stdexcept>
#include <unordered_map>

#include "core/io/Json.h"

struct sqlite3;
struct sqlite3_stmt;

namespace server {

// The database can't be written just now: the disk is full, or another program holds it.
struct DatabaseBusy : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// The server's SQLite file. A statement is a literal, prepared once; values only ever reach it as
// parameters. Rows come back as JSON objects whose fields have the names of the columns.
class Database {
public:
    // Only a literal makes one, so no outside text can become part of a statement.
    struct Sql {
        consteval Sql(const char* text) : text(text) {}
        const char* text;
    };
    using Values = std::initializer_list<Json>;

    // Makes the file when it is missing and `mayBeNew`. One that is damaged, somebody else's or of
    // a newer version is refused and left as it is.
    explicit Database(const std::filesystem::path& file, bool mayBeNew = true);
    ~Database();

    int Run(Sql sql, Values values = {});  // how many rows it changed
    Json::List Rows(Sql sql, Values values = {});
    Json Row(Sql sql, Values values = {});    // the first; null when there is none
    Json Value(Sql sql, Values values = {});  // the first column of that row

    // Undoes everything since its making unless Commit is reached. They may lie inside each other;
    // the Commit of the outermost returns when the disk has it all.
    class Transaction {
    public:
        explicit Transaction(Database& db);
        Transaction(const Transaction&) = delete;
        ~Transaction();
        void Commit();

    private:
        Database& db;
        bool outermost, open = true;
    };

private:
    struct Closer {
        void operator()(sqlite3* handle) const;
        void operator()(sqlite3_stmt* statement) const;
    };

    void Inspect(bool mayBeNew);
    void Check(int code) const;
    bool IsDiskFull() const;
    sqlite3_stmt* Prepare(Sql sql, Values values);

    std::unique_ptr<sqlite3, Closer> handle;
    std::unordered_map<const char*, std::unique_ptr<sqlite3_stmt, Closer>> statements;
};

}  // namespace server
