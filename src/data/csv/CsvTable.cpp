/*
 * Splits the text of a table into records and cells and appends them to the table as rows. `Add`
 * moves the text into a source on the heap, then takes one record at a time from the splitter,
 * which passes over blank lines and reads cells from comma to comma. Cells are views into that
 * text or into the source's `unescaped` strings, so the text must not change once splitting has
 * begun, and the table keeps source and cells alive for its rows.
 */
#include "data/csv/CsvTable.h"

#include "core/Error.h"
#include "engine/text/Utf.h"

namespace {
constexpr size_t longestRecord = 32768;

// Walks a text record by record. A cell is a view into the text where that is possible.
class Splitter {
public:
    explicit Splitter(CsvSource& source) : source(source), text(source.text) {
        if (text.starts_with("\xEF\xBB\xBF"))
            at = 3;
    }

    // The cells of the next record that isn't blank; false at the end of the text.
    bool Next(std::vector<std::string_view>& cells, int& recordLine) {
        for (; SkipBlankLine();) {
        }
        if (at >= text.size())
            return false;
        recordLine = line;
        size_t start = at;
        // A comma always brings another cell, so "a," gives two, the second one empty.
        do
            cells.push_back(Cell());
        while (at < text.size() && text[at] == ',' && ++at);
        size_t length = at - start;
        // UTF-8 never takes fewer bytes than UTF-16 takes units, so most records need no count.
        // 39,999 bytes of three-byte characters are 13,333 units and pass.
        if (length > longestRecord && Utf16Length(text.substr(start, length)) > longestRecord)
            throw Error(ErrorKind::format, source.name + ", line " + std::to_string(recordLine) +
                                               ": a record holds at most 32,768 characters");
        EndLine();
        return true;
    }

private:
    bool AtLineEnd() const { return at >= text.size() || text[at] == '\n' || text[at] == '\r'; }

    void EndLine() {
        if (at >= text.size())
            return;
        at += text.substr(at).starts_with("\r\n") ? 2 : 1;
        ++line;
    }

    bool SkipBlankLine() {
        size_t start = at;
        while (at < text.size() && text[at] == ' ')
            ++at;
        if (at < text.size() && AtLineEnd()) {
            EndLine();
            return true;
        }
        // Before a cell the position goes back, so that leading spaces count towards the record's
        // length. Spaces that end the text stay consumed, and `Next` then finds no further record.
        if (at < text.size())
            at = start;
        return false;
    }

    std::string_view Cell() {
        while (at < text.size() && text[at] == ' ')
            ++at;
        if (at < text.size() && text[at] == '"')
            return Quoted();
        return Plain(at);
    }

    // From `start` to the end of the cell, without the spaces behind it.
    std::string_view Plain(size_t start) {
        while (!AtLineEnd() && text[at] != ',')
            ++at;
        size_t end = at;
        while (end > start && text[end - 1] == ' ')
            --end;
        return text.substr(start, end - start);
    }

    std::string_view Quoted() {
        size_t start = at++;
        bool doubled = false;
        while (at < text.size()) {
            if (text[at] == '"') {
                if (at + 1 >= text.size() || text[at + 1] != '"')
                    break;
                doubled = true;
                ++at;
            } else if (text[at] == '\n' ||
                       (text[at] == '\r' && !text.substr(at).starts_with("\r\n"))) {
                // A "\r\n" inside quotes counts once, at its "\n".
                ++line;
            }
            ++at;
        }
        std::string_view inside = text.substr(start + 1, at - start - 1);
        if (at < text.size())
            ++at;
        while (at < text.size() && text[at] == ' ')
            ++at;
        // With text behind the closing quote the cell is plain and keeps its quotes, as in "a" b.
        // `Plain` goes on from here, so commas between the quotes don't split it.
        if (!AtLineEnd() && text[at] != ',')
            return Plain(start);
        return doubled ? Unescape(inside) : inside;
    }

    std::string_view Unescape(std::string_view inside) {
        // Each string has an allocation of its own: if `unescaped` held them directly, its growth
        // could move short ones and break the views.
        auto cell = std::make_unique<std::string>();
        for (size_t i = 0; i < inside.size(); ++i) {
            *cell += inside[i];
            // Quotes stand here only in pairs, so the second is skipped: a""b becomes a"b.
            if (inside[i] == '"')
                ++i;
        }
        source.unescaped.push_back(std::move(cell));
        return *source.unescaped.back();
    }

    CsvSource& source;
    std::string_view text;
    size_t at = 0;
    int line = 1;
};
}  // namespace

const std::string_view* CsvRow::Find(std::string_view column) const {
    if (column.empty())
        return nullptr;
    // From the back, so that of equal names the last one the record reaches wins: under "a,b,a", a
    // record of two cells gives its first. `Add` sees to it that no row has more cells than
    // columns.
    for (size_t i = cells.size(); i-- > 0;)
        if (source->columns[i] == column)
            return &cells[i];
    return nullptr;
}

std::string CsvRow::Place(std::string_view column) const {
    std::string place = source->name + ", line " + std::to_string(line);
    return column.empty() ? place : place + ", column " + std::string(column);
}

void CsvTable::Add(std::string name, std::string text, int headerLineIdx) {
    auto source = std::make_shared<CsvSource>();
    source->name = std::move(name);
    source->text = std::move(text);

    struct Record {
        // A position instead of a view, because `all` may move its elements while it grows.
        size_t first, count;
        int line;
    };
    auto all = std::make_shared<std::vector<std::string_view>>();
    std::vector<Record> records;
    std::vector<std::string_view> record;
    Splitter splitter(*source);
    int line = 0;
    // `Next` appends, so the record is emptied first. Blank lines don't count towards `index`.
    for (int index = 0; record.clear(), splitter.Next(record, line); ++index) {
        if (index < headerLineIdx)
            continue;
        if (index == headerLineIdx) {
            source->columns = record;
            continue;
        }
        if (record.size() > source->columns.size())
            throw Error(ErrorKind::outOfRange,
                        source->name + ", line " + std::to_string(line) + ": " +
                            std::to_string(record.size()) + " cells under " +
                            std::to_string(source->columns.size()) + " columns");
        records.push_back({all->size(), record.size(), line});
        all->insert(all->end(), record.begin(), record.end());
    }

    // The table changes only from here on, when no record can fail any more. `all` has its final
    // size, so the spans stay valid.
    rows.reserve(rows.size() + records.size());
    for (const Record& r : records)
        rows.push_back({source.get(), std::span(*all).subspan(r.first, r.count), r.line});
    sources.push_back(std::move(source));
    cells.push_back(std::move(all));
}
