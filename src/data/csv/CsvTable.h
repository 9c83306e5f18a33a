#pragma once

#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

// The text of one table file, split into cells. Rows point into it.
class CsvSource {
public:
    std::string name;
    std::string text;
    std::vector<std::string_view> columns;
    std::vector<std::unique_ptr<std::string>> unescaped;  // cells that held doubled quotes
};

// One data record: the texts under the column names.
class CsvRow {
public:
    // None when the table has no such column or the record ends before it.
    const std::string_view* Find(std::string_view column) const;

    // Where a reader finds a cell: "assets/tables/Level.csv, line 12, column needExp".
    std::string Place(std::string_view column) const;

    const CsvSource* source = nullptr;
    std::span<const std::string_view> cells;
    int line = 0;
};

// The rows of a table, in file order. A table may stand in several files, each with its header.
class CsvTable {
public:
    // Adds the records of one text. Fails on a record with more cells than the header has, or one
    // beyond 32,768 characters; the table is then as it was.
    void Add(std::string name, std::string text, int headerLineIdx = 0);

    std::vector<CsvRow> rows;

private:
    std::vector<std::shared_ptr<const CsvSource>> sources;
    std::vector<std::shared_ptr<const std::vector<std::string_view>>> cells;
};
