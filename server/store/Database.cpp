/*
 * Wraps one SQLite connection so that values go in and come out as Json. Value, Row and Run all go
 * through Rows, which takes a statement from Prepare, steps it to its end and resets it; Check
 * turns result codes into exceptions. The constructor inspects a file before it changes anything
 * in it. Transaction nests: the outermost is a real transaction, those inside are savepoints, and
 * what isn't committed is rolled back at the end of the scope.
 */
#include "server/store/Database.h"

#include <sqlite3.h>

#include "core/Error.h"
#include "engine/res/Resources.h"
#include "server/store/Schema.h"

namespace server {
namespace {

// SQLITE_TRANSIENT makes SQLite copy the text, which need not outlive this call. Lists and objects
// are stored as their JSON text and come back from Cell as plain text, so the reader has to parse
// them.
int Bind(sqlite3_stmt* statement, int place, const Json& value) {
    auto bindText = [&](const std::string& text) {
        return sqlite3_bind_text(statement, place, text.data(), int(text.size()), SQLITE_TRANSIENT);
    };
    switch (value.GetKind()) {
        case Json::Kind::none:
            return sqlite3_bind_null(statement, place);
        case Json::Kind::boolean:
            return sqlite3_bind_int(statement, place, value.AsBool());
        case Json::Kind::integer:
            return sqlite3_bind_int64(statement, place, value.AsLong());
        case Json::Kind::number:
            return sqlite3_bind_double(statement, place, value.AsNumber());
        case Json::Kind::text:
            return bindText(value.AsText());
        default:
            return bindText(value.Text());
    }
}

Json Cell(sqlite3_stmt* statement, int column) {
    switch (sqlite3_column_type(statement, column)) {
        case SQLITE_NULL:
            return {};
        case SQLITE_INTEGER:
            return int64_t(sqlite3_column_int64(statement, column));
        case SQLITE_FLOAT:
            return sqlite3_column_double(statement, column);
        default:
            auto text = reinterpret_cast<const char*>(sqlite3_column_text(statement, column));
            // The size is asked for after the text, since fetching the text may convert the cell.
            // Using it keeps zero bytes inside the text.
            return std::string(text, size_t(sqlite3_column_bytes(statement, column)));
    }
}
}  // namespace

// The v2 call tolerates statements that are still open and closes once the last is finalized, so
// the order in which the members die doesn't matter.
void Database::Closer::operator()(sqlite3* handle) const { sqlite3_close_v2(handle); }
void Database::Closer::operator()(sqlite3_stmt* statement) const { sqlite3_finalize(statement); }

Database::Database(const std::filesystem::path& file, bool mayBeNew) {
    sqlite3* opened = nullptr;
    int code = sqlite3_open(file.c_str(), &opened);
    // SQLite usually hands out a handle even when opening fails. It is taken over before the code
    // is checked, so that it gets closed and can supply the error message.
    handle.reset(opened);
    try {
        Check(code);
        // Everybody waits while this does; a refused request is asked again anyway.
        sqlite3_busy_timeout(opened, 50);
        // Closing a file that is refused must not fold its journal into it.
        sqlite3_db_config(opened, SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 1, nullptr);
        Inspect(mayBeNew);
        sqlite3_db_config(opened, SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 0, nullptr);
        Run("PRAGMA journal_mode = WAL");
        Run("PRAGMA synchronous = FULL");
        Run("PRAGMA foreign_keys = ON");
        // A new file has user_version 0. The transaction makes the schema appear as a whole or not
        // at all.
        if (Value("PRAGMA user_version").AsInt() == 0) {
            Transaction transaction(*this);
            Check(sqlite3_exec(opened, schema::Script().c_str(), nullptr, nullptr, nullptr));
            transaction.Commit();
        }
    } catch (const std::runtime_error& error) {
        throw Error(ErrorKind::io, file.string() + " can't be used: " + error.what());
    }
}

Database::~Database() = default;

// Emptiness is asked first, because a new file has no application id yet and would pass for a
// foreign one. The integrity check reads the whole file and comes last.
void Database::Inspect(bool mayBeNew) {
    if (Value("SELECT count(*) FROM sqlite_schema").AsInt() == 0) {
        if (!mayBeNew)
            throw Error(
                "it is empty, but its folder has been in use: put a copy of it back, or begin anew "
                "by deleting server.secret too");
        return;
    }
    if (Value("PRAGMA application_id").AsInt() != schema::applicationId)
        throw Error("it is not a database of this server");
    if (Value("PRAGMA user_version").AsInt() > schema::version)
        throw Error("it was written by a newer version of the server");
    // The quick check passes over an index that has lost a player.
    if (Value("PRAGMA integrity_check(1)").AsText() != "ok")
        throw Error("it is damaged");
}

// For some of its files SQLite calls that an "I/O error".
bool Database::IsDiskFull() const {
    const char* file = sqlite3_db_filename(handle.get(), "main");
    return ::IsDiskFull(file ? file : "");
}

// The low byte is the primary code; extended ones carry details above it, so 778, a failed write,
// becomes 10, SQLITE_IOERR. DatabaseBusy stands for states that may pass, Error for the rest. The
// message belongs to the connection's latest call, so check a code before making another.
void Database::Check(int code) const {
    switch (code & 0xFF) {
        case SQLITE_OK:
        case SQLITE_ROW:
        case SQLITE_DONE:
            return;
        case SQLITE_FULL:
        case SQLITE_IOERR:
        case SQLITE_CANTOPEN:
            throw DatabaseBusy(IsDiskFull() ? "the disk is full" : sqlite3_errmsg(handle.get()));
        case SQLITE_BUSY:
        case SQLITE_LOCKED:
        case SQLITE_READONLY:
        case SQLITE_NOMEM:
            throw DatabaseBusy(sqlite3_errmsg(handle.get()));
        default:
            throw Error(ErrorKind::io, sqlite3_errmsg(handle.get()));
    }
}

// Each statement is compiled once and kept. Its bindings survive a reset, so a call that passes
// fewer values than there are places would reuse old ones.
sqlite3_stmt* Database::Prepare(Sql sql, Values values) {
    auto& statement = statements[sql.text];
    if (!statement) {
        sqlite3_stmt* prepared = nullptr;
        Check(sqlite3_prepare_v2(handle.get(), sql.text, -1, &prepared, nullptr));
        // Stored only after the check; after a failure the entry stays null and the next call
        // prepares it again.
        statement.reset(prepared);
    }
    int place = 0;
    for (const Json& value : values)
        Check(Bind(statement.get(), ++place, value));
    return statement.get();
}

// All rows are fetched before returning, and the reset frees the statement for its next use, also
// after an error. Binding to one still in progress would fail.
Json::List Database::Rows(Sql sql, Values values) {
    sqlite3_stmt* statement = Prepare(sql, values);
    Json::List rows;
    while (sqlite3_step(statement) == SQLITE_ROW) {
        Json::Fields cells(size_t(sqlite3_column_count(statement)));
        for (int column = 0; auto& cell : cells) {
            cell = {sqlite3_column_name(statement, column), Cell(statement, column)};
            ++column;
        }
        rows.push_back(Json::FromFields(std::move(cells)));
    }
    // It repeats the error of the last step, if that was one.
    Check(sqlite3_reset(statement));
    return rows;
}

// The count is that of the latest INSERT, UPDATE or DELETE; after other statements it is left over
// from an earlier one.
int Database::Run(Sql sql, Values values) {
    Rows(sql, values);
    return sqlite3_changes(handle.get());
}

Json Database::Row(Sql sql, Values values) {
    Json::List rows = Rows(sql, values);
    return rows.empty() ? Json() : std::move(rows.front());
}

// Null can mean no row as well as a null cell, such as max() over an empty table.
Json Database::Value(Sql sql, Values values) {
    Json row = Row(sql, values);
    return row.IsNull() ? Json() : row.GetFields().front().value;
}

// Autocommit is on while no transaction is open. IMMEDIATE takes the write lock now, so a busy
// database shows here and not halfway through. Savepoints may share a name, as SQLite picks the
// innermost.
Database::Transaction::Transaction(Database& db)
    : db(db), outermost(sqlite3_get_autocommit(db.handle.get())) {
    db.Run(outermost ? Sql("BEGIN IMMEDIATE") : Sql("SAVEPOINT inside"));
}

void Database::Transaction::Commit() {
    db.Run(outermost ? Sql("COMMIT") : Sql("RELEASE inside"));
    // Reached only if the commit succeeded; otherwise the destructor still rolls back.
    open = false;
}

// ROLLBACK TO undoes the changes but leaves the savepoint standing, hence the RELEASE. The result
// is ignored, since a destructor must not throw.
Database::Transaction::~Transaction() {
    // After some failures SQLite has undone everything by itself, and this one finds nothing to do.
    if (open)
        sqlite3_exec(db.handle.get(), outermost ? "ROLLBACK" : "ROLLBACK TO inside; RELEASE inside",
                     nullptr, nullptr, nullptr);
}

}  // namespace server
