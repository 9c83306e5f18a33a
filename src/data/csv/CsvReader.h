#pragma once

#include <cstdint>
#include <deque>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "core/collections/OrderedMap.h"
#include "data/csv/CsvTable.h"
#include "engine/base/Fields.h"
#include "engine/loop/Task.h"

// Reads the tables of the game into row objects and files them into lists and dictionaries.
// A table is named like a sheet of a workbook, "Tables/Brannic - Chapter".
//
// Numbers and booleans that do not read become 0 or false; an unknown member of an enumeration
// fails the whole table, and the error names file, line and column.
class CsvReader {
public:
    template <class K, class T>
    using Keyed = OrderedMap<K, T*>;
    template <class K, class T>
    using Grouped = OrderedMap<K, std::vector<T*>>;

    // Whether a text has the form of an enciphered table. An empty one has it too.
    static bool IsBase64String(std::string_view text);

    // No rows for a table that is missing or empty.
    static CsvTable Read(const std::string& file, int headerLineIdx = 0);
    // The files are fetched beside the main thread; at the earliest it is done in the next frame.
    static Task<CsvTable> ReadAsync(std::string file, int headerLineIdx = 0);
    // From plain text that came from elsewhere; nothing is deciphered.
    static CsvTable ReadBytes(std::string_view bytes, int headerLineIdx = 0);

    // Row objects stay until the program ends: other tables, the player's records and open screens
    // keep pointers to them, also when a change of language loads the tables anew.
    template <class T>
    static T* GetData(const CsvRow& row) {
        static std::deque<T> rows;
        static Mapping mapping(RecordOf<T>());
        T& data = rows.emplace_back();
        mapping.Fill(&data, row);
        return &data;
    }

    // The readers below add to the container. They answer false when there was no row at all or a
    // row lacked the key column; what was filed before stays.
    template <class T>
    static bool ReadList(std::vector<T*>& list, const std::string& file, int headerLineIdx = 0) {
        return FileRows(list, Read(file, headerLineIdx));
    }
    template <class T>
    static bool ReadListBytes(std::vector<T*>& list, std::string_view bytes,
                              int headerLineIdx = 0) {
        return FileRows(list, ReadBytes(bytes, headerLineIdx));
    }

    // By the text or the whole number in a column. A later row takes the place of an earlier one
    // with its key.
    template <class T>
    static bool ReadObject(Keyed<std::string, T>& dict, std::string_view keyHeader,
                           const std::string& file, int headerLineIdx = 0) {
        return FileRows(dict, Read(file, headerLineIdx), keyHeader);
    }
    template <class T>
    static bool ReadIntObject(Keyed<int, T>& dict, std::string_view keyHeader,
                              const std::string& file, int headerLineIdx = 0) {
        return FileRows(dict, Read(file, headerLineIdx), keyHeader);
    }
    template <class T>
    using GetKeyDelgate = std::function<std::string(const T& data)>;
    template <class T>
    static bool ReadObject(Keyed<std::string, T>& dict,
                           const std::type_identity_t<GetKeyDelgate<T>>& getKeyDel,
                           const std::string& file, int headerLineIdx = 0) {
        CsvTable table = Read(file, headerLineIdx);
        for (const CsvRow& row : table.rows) {
            T* data = GetData<T>(row);
            dict[getKeyDel(*data)] = data;
        }
        return !table.rows.empty();
    }

    // Rows with the same key stand together, in file order.
    template <class T>
    static bool ReadListObject(Grouped<std::string, T>& dict, std::string_view keyHeader,
                               const std::string& file, int headerLineIdx = 0) {
        return FileRows(dict, Read(file, headerLineIdx), keyHeader);
    }
    template <class T>
    static bool ReadIntListObject(Grouped<int, T>& dict, std::string_view keyHeader,
                                  const std::string& file, int headerLineIdx = 0) {
        return FileRows(dict, Read(file, headerLineIdx), keyHeader);
    }
    template <class Enum, class T>
    static bool ReadEnumListObject(Grouped<Enum, T>& dict, std::string_view keyHeader,
                                   const std::string& file, int headerLineIdx = 0) {
        return FileRows(dict, Read(file, headerLineIdx), keyHeader);
    }

    // The same readers for a task; they answer their success and a container of their own.
    template <class T>
    static auto ReadListAsync(std::string file, int headerLineIdx = 0) {
        return FileAsync<std::vector<T*>>(std::move(file), headerLineIdx);
    }
    template <class T>
    static auto ReadObjectAsync(std::string keyHeader, std::string file, int headerLineIdx = 0) {
        return FileAsync<Keyed<std::string, T>>(std::move(file), headerLineIdx,
                                                std::move(keyHeader));
    }
    template <class T>
    static auto ReadListObjectAsync(std::string keyHeader, std::string file,
                                    int headerLineIdx = 0) {
        return FileAsync<Grouped<std::string, T>>(std::move(file), headerLineIdx,
                                                  std::move(keyHeader));
    }
    template <class T>
    static auto ReadIntListObjectAsync(std::string keyHeader, std::string file,
                                       int headerLineIdx = 0) {
        return FileAsync<Grouped<int, T>>(std::move(file), headerLineIdx, std::move(keyHeader));
    }
    template <class Enum, class T>
    static auto ReadEnumListObjectAsync(std::string keyHeader, std::string file,
                                        int headerLineIdx = 0) {
        return FileAsync<Grouped<Enum, T>>(std::move(file), headerLineIdx, std::move(keyHeader));
    }

    // The conversions of single cells.
    static float getFloat(std::string_view value);
    static double getDouble(std::string_view value);
    static int32_t getInt(std::string_view value);
    static int64_t getInt64(std::string_view value);
    static char16_t getChar(std::string_view value);
    static bool getBool(std::string_view value);

    // Sees each row before it fills its record. The tests' table checker listens here.
    static inline std::function<void(const CsvRow&, const Record&)> onRow;

private:
    // Which cell goes into which field, worked out once for rows of one shape.
    class Mapping {
    public:
        explicit Mapping(const Record& record) : record(record) {}
        void Fill(void* data, const CsvRow& row);

    private:
        struct Pair {
            const Field* field;
            size_t cell;
        };
        const Record& record;
        std::vector<Pair> pairs;
        std::vector<std::string> columns;  // of the rows that `pairs` fits
    };

    template <class T>
    static bool FileRows(std::vector<T*>& list, const CsvTable& table) {
        for (const CsvRow& row : table.rows)
            list.push_back(GetData<T>(row));
        return !table.rows.empty();
    }
    template <class K, class T>
    static bool FileRows(Keyed<K, T>& dict, const CsvTable& table, std::string_view keyHeader) {
        for (const CsvRow& row : table.rows) {
            const std::string_view* key = FindKey(row, keyHeader);
            if (!key)
                return false;
            if (!key->empty()) {
                K value = ParseKey<K>(row, keyHeader, *key);
                dict[value] = GetData<T>(row);
            }
        }
        return !table.rows.empty();
    }
    template <class K, class T>
    static bool FileRows(Grouped<K, T>& dict, const CsvTable& table, std::string_view keyHeader) {
        for (const CsvRow& row : table.rows) {
            T* data = GetData<T>(row);
            const std::string_view* key = FindKey(row, keyHeader);
            if (!key)
                return false;
            if (!key->empty())
                dict[ParseKey<K>(row, keyHeader, *key)].push_back(data);
        }
        return !table.rows.empty();
    }

    template <class Container, class... Key>
    static Task<std::pair<bool, Container>> FileAsync(std::string file, int headerLineIdx,
                                                      Key... keyHeader) {
        CsvTable table = co_await ReadAsync(file, headerLineIdx);
        Container container;
        bool read = FileRows(container, table, keyHeader...);
        co_return std::pair(read, std::move(container));
    }

    static const std::string_view* FindKey(const CsvRow& row, std::string_view keyHeader);
    static int ParseMember(const CsvRow& row, std::string_view column, std::string_view text,
                           const EnumInfo& info);
    static int ParseIntKey(const CsvRow& row, std::string_view column, std::string_view text);

    template <class K>
    static K ParseKey(const CsvRow& row, std::string_view column, std::string_view text) {
        if constexpr (std::is_enum_v<K>)
            return K(ParseMember(row, column, text, EnumOf<K>()));
        else if constexpr (std::is_same_v<K, int>)
            return ParseIntKey(row, column, text);
        else
            return K(text);
    }
};
