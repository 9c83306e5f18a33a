#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <filesystem>
#include <fstream>

#include "core/io/Conversions.h"
#include "core/io/LibraryKeys.h"
#include "core/io/Processes.h"
#include "core/io/VnCSVReader.h"
#include "core/io/VnFileUtil.h"
#include "core/io/VnFtpUtil.h"
#include "core/io/VnJsonUtil.h"
#include "core/io/VnLoadUtil.h"
#include "core/log/Vn.h"
#include "engine/base/Log.h"
#include "engine/loop/Loop.h"
#include "engine/res/DataFolder.h"

namespace fs = std::filesystem;

namespace {

// A folder of its own for each test.
class FileTest : public testing::Test {
protected:
    FileTest() {
        fs::remove_all(folder);
        fs::create_directories(folder);
        Log::SetSink([this](LogLevel, std::string_view line) { log += std::string(line) + "\n"; });
    }
    ~FileTest() override {
        Log::SetSink({});
        fs::remove_all(folder);
    }
    std::string Path(const std::string& name) const { return folder / name; }

    const fs::path folder =
        fs::temp_directory_path() / ("core_io_" + std::to_string(getpid()) + "_" +
                                     testing::UnitTest::GetInstance()->current_test_info()->name());
    std::string log;
};

using Cipher = FileTest;
using Files = FileTest;
using Ftp = FileTest;

template <class T>
T Await(Task<T> task) {
    for (int i = 0; i < 5000 && !task.IsDone(); i++) {
        Loop::Frame();
        usleep(1000);
    }
    return task.Result();
}

// The tool's output; its errors fail the test.
std::string Tool(const std::string& program, const std::string& arguments) {
    ProcessResult result = vn::RunProcess(program, arguments);
    EXPECT_TRUE(result.success) << program << ' ' << arguments << '\n' << result.errorOutput;
    return result.output;
}

constexpr const char* seed = "0123456789abcdef0123456789abcdef";

}  // namespace

TEST_F(Cipher, AgreesWithTheSystemsTools) {
    Bytes salt{1, 2, 3, 4, 5, 6, 7, 8};
    VnSecurity security;
    EXPECT_THROW(security.Encrypt("text"), Error);
    security.InitWithKey(salt, seed, seed);

    std::string hex =
        Tool("openssl", std::string("kdf -keylen 48 -kdfopt digest:SHA1 -kdfopt pass:") + seed +
                            " -kdfopt hexsalt:0102030405060708 -kdfopt iter:1000 PBKDF2");
    std::erase_if(hex, [](char c) { return c == ':' || c == '\n'; });
    ASSERT_EQ(hex.size(), 96u);
    std::string keys = "-K " + hex.substr(0, 64) + " -iv " + hex.substr(64);

    for (std::string plain :
         {std::string(), std::string(16, 'x'), std::string("안녕 hello\0!", 13)}) {
        VnFileUtil::WriteText(Path("plain"), plain);
        Tool("openssl",
             "enc -aes-256-cbc " + keys + " -in " + Path("plain") + " -out " + Path("secret"));
        Bytes secret = VnFileUtil::ReadBytes(Path("secret"));
        EXPECT_EQ(security.Encrypt(BytesOf(plain)), secret);
        EXPECT_EQ(TextOf(security.Decrypt(secret)), plain);
        VnFileUtil::WriteText(Path("secret.txt"), security.Encrypt(plain) + "\n");
        EXPECT_EQ(
            Tool("openssl", "enc -d -a -A -aes-256-cbc " + keys + " -in " + Path("secret.txt")),
            plain);
        EXPECT_EQ(security.Decrypt(security.Encrypt(plain)), plain);
        EXPECT_EQ(Tool("openssl", "dgst -md5 -r " + Path("plain")).substr(0, 32),
                  security.MakeHash(plain));
    }
    Bytes damaged = security.Encrypt(BytesOf("0123456789"));
    damaged.pop_back();
    EXPECT_THROW(security.Decrypt(damaged), Error);
}

TEST_F(Cipher, CompressionAgreesWithZlib) {
    std::string text;
    for (int i = 0; i < 5000; i++)
        text += "Lidland " + std::to_string(i % 97);
    for (const std::string& plain : {std::string(), text}) {
        VnFileUtil::WriteText(Path("plain"), plain);
        VnFileUtil::WriteBytes(Path("ours"), StringUtil::Compress(BytesOf(plain)));
        VnFileUtil::WriteText(
            Path("check.py"),
            "import sys, zlib\n"
            "plain, ours, theirs = sys.argv[1:]\n"
            "assert zlib.decompress(open(ours, 'rb').read()) == open(plain, 'rb').read()\n"
            "open(theirs, 'wb').write(zlib.compress(open(plain, 'rb').read()))\n");
        Tool("/usr/bin/python3",
             Path("check.py") + " " + Path("plain") + " " + Path("ours") + " " + Path("theirs"));
        EXPECT_EQ(TextOf(StringUtil::Decompress(VnFileUtil::ReadBytes(Path("theirs")))), plain);
        EXPECT_EQ(StringUtil::DecompressBase64ToStr(StringUtil::CompressStrToBase64(plain)), plain);
    }
    Bytes ours = StringUtil::Compress(BytesOf(""));
    EXPECT_EQ(Bytes(ours.end() - 4, ours.end()), (Bytes{0, 0, 0, 1}));
    EXPECT_EQ(ours[0] * 256 + ours[1], 0x789C);
    EXPECT_THROW(StringUtil::Decompress(Bytes{1}), Error);
    EXPECT_THROW(StringUtil::Decompress(Bytes{0x78, 0x9C, 1, 2, 3}), Error);
}

TEST_F(Cipher, ItsKeysAndTheGuestsLoginComeFromTheDataFolder) {
    DataFolder data(Path("data"));
    EXPECT_EQ(
        VnSecurity::InstanceForNetwork().Decrypt(VnSecurity::InstanceForLocal().Encrypt("text")),
        "text");
    LibraryKeys drawn = LibraryKeys::Of(data.Path());
    EXPECT_EQ(drawn.salt.size(), 8u);
    EXPECT_EQ(LibraryKeys::Of(data.Path()).seedForValue, drawn.seedForValue);
    EXPECT_EQ(VnFtpUtil::GuestLogin().name, "");
    VnFileUtil::AppendText(Path("data/library.key"), "guest lid42");
    EXPECT_EQ(VnFtpUtil::GuestLogin().password, "lid42");
    VnFileUtil::WriteText(Path("data/library.key"), "0102 x y");
    EXPECT_THROW(LibraryKeys::Of(data.Path()), Error);
    EXPECT_EQ(VnFtpUtil::GuestLogin().name, "");
}

TEST_F(Cipher, JsonFilesMayBePlainOrSecret) {
    VnSecurity security;
    security.InitWithKey(Bytes(8), seed, seed);
    std::string plain = R"({"a": 1})";
    EXPECT_EQ(TextOf(security.DecryptJsonFile(BytesOf(plain))), plain);
    EXPECT_EQ(TextOf(security.DecryptJsonFile(security.Encrypt(BytesOf(plain)))), plain);
    EXPECT_THROW(security.DecryptJsonFile(BytesOf("{}")), Error);
    // Among many secret files some begin with a brace by chance.
    int braces = 0;
    for (int i = 0; i < 3000; i++) {
        std::string text = "{\"number\": " + std::to_string(i) + "}";
        Bytes secret = security.Encrypt(BytesOf(text));
        braces += secret[0] == '{';
        ASSERT_EQ(TextOf(security.DecryptJsonFile(secret)), text);
    }
    EXPECT_GT(braces, 0);
    Bytes archive{0x50, 0x4B, 3, 4, 9};
    EXPECT_EQ(security.DecryptExcelFile(archive), archive);
    EXPECT_THROW(security.DecryptExcelFile(Bytes{0x50, 0x4B, 3}), Error);
}

namespace {
struct Shape {
    virtual ~Shape() = default;
};
struct Circle : Shape {
    FIELDS(Circle, radius)
    float radius = 1;
};
struct Box : Shape {
    FIELDS(Box, name, sides)
    std::string name;
    std::vector<int> sides;
};
}  // namespace

TEST(VnJsonUtil, MakesOnlyRegisteredTypes) {
    TypedList<Shape> types;
    types.Register<Circle>().Register<Box>();
    auto box = std::make_shared<Box>();
    box->name = "lid";
    box->sides = {1, 2};
    std::string text = VnJsonUtil::SerializeTypedList(types, {std::make_shared<Circle>(), box});
    EXPECT_EQ(
        text,
        R"([{"radius":1,"__type__":"Circle"},{"name":"lid","sides":[1,2],"__type__":"Box"}])");
    auto list = VnJsonUtil::DeserializeTypedList(types, text);
    ASSERT_EQ(list->size(), 2u);
    EXPECT_EQ(dynamic_cast<Box&>(*list->at(1)).sides, (std::vector{1, 2}));
    EXPECT_EQ(VnJsonUtil::SerializeTypedList(types, {}), "[]");
    EXPECT_FALSE(VnJsonUtil::DeserializeTypedList(types, "{}"));
    EXPECT_THROW(VnJsonUtil::DeserializeTypedList(types, R"([{"__type__":"Process"}])"), Error);
}

TEST(Conversions, Base64) {
    EXPECT_EQ(vn::toBase64(Bytes{1, 2, 3, 4}), "AQIDBA==");
    EXPECT_EQ(vn::fromBase64("AQID\nBA=="), (Bytes{1, 2, 3, 4}));
    for (const char* broken : {"AQID?A==", "AQI", "=AQI", "A==="})
        EXPECT_THROW(vn::fromBase64(broken), Error) << broken;
    for (auto [text, looksRight] : {std::pair("QUJD", true),
                                    {" QUI= ", true},
                                    {"QUI", false},
                                    {"QU!D", false},
                                    {"A===", true}})
        EXPECT_EQ(vn::checkBase64(text), looksRight) << text;
}

TEST_F(Files, AreWrittenFoundAndRemoved) {
    using namespace VnFileUtil;
    EXPECT_EQ(PathCombine({"a", "b", "c"}), "a/b/c");
    EXPECT_EQ(PathCombine({"a", "b", "/c"}), "/c");
    EXPECT_THROW(PathCombine({}), Error);
    EXPECT_THROW(WriteText("/dev/null/x/y", "text"), Error);
    WriteText(Path("new/deep/a.txt"), "one");
    AppendText(Path("new/deep/a.txt"), " two");
    WriteText(Path("new/b.txt"), "b");
    EXPECT_EQ(ReadText(Path("new/deep/a.txt")), "one two");
    EXPECT_EQ(GetFilesRecusively(Path("new"), "*.txt").size(), 2u);
    EXPECT_EQ(GetDirecotiesOnlyRecursively(Path("new")).size(), 1u);
    std::vector<std::string> found;
    DirSearch(Path("new"), ".txt", [&](const std::string& file) { found.push_back(file); });
    EXPECT_EQ(found, (std::vector{Path("new/deep/a.txt"), Path("new/b.txt")}));
    DirSearch(Path("missing"), ".txt", nullptr);
    EXPECT_FALSE(log.empty());

    DirectoryCopy(Path("new"), Path("copy"), true);
    EXPECT_EQ(ComputeFileHash(Path("copy/deep/a.txt")), ComputeBytesHash(BytesOf("one two")));
    EXPECT_THROW(DirectoryCopy(Path("new"), Path("copy"), true), std::exception);
    EXPECT_THROW(DirectoryCopy(Path("missing"), Path("x"), true), Error);
    // Into itself: what was there before, once.
    DirectoryCopy(Path("copy"), Path("copy/deep/again"), true);
    EXPECT_EQ(GetFilesRecusively(Path("copy")).size(), 4u);
    EXPECT_TRUE(Exists(Path("copy/deep/again/deep/a.txt")));

    // A link to elsewhere goes; what it leads to stays.
    fs::create_directory_symlink(Path("copy"), Path("new/link"));
    EXPECT_TRUE(Delete(Path("new")));
    EXPECT_FALSE(Exists(Path("new")));
    EXPECT_TRUE(Exists(Path("copy/deep/a.txt")));
    EXPECT_FALSE(Delete(Path("new")));

    Box box;
    box.name = "상자";
    WriteBinaryObject(Path("box"), box);
    EXPECT_EQ(ReadBinaryObject<Box>(Path("box")).name, "상자");
}

TEST_F(Files, AreLoadedInTheBackground) {
    VnSecurity::Configure(Bytes(8), seed, seed);
    VnFileUtil::WriteBytes(Path("box"), VnSecurity::InstanceForLocal().Encrypt(
                                            BytesOf(R"({"name": "lid" /* secret */})")));
    EXPECT_EQ(Await(VnLoadUtil::LoadStreamingAsset<Box>("file://" + Path("box"))).name, "lid");
    EXPECT_THROW(Await(VnLoadUtil::LoadStreamingAsset<std::string>("file://" + Path("none"))),
                 Error);
    EXPECT_THROW(Await(VnLoadUtil::LoadStreamingAsset<std::string>("no/such/asset")), Error);
    try {
        VnLoadUtil::LoadBytes("ftp://brann:lid42@127.0.0.1:1/x");
        ADD_FAILURE() << "nobody answers there";
    } catch (const Error& error) {
        EXPECT_EQ(std::string(error.what()).find("lid42"), std::string::npos) << error.what();
    }
}

namespace {
struct ScoreRow {
    FIELDS(ScoreRow, name, score, tags)
    std::string name;
    int score = 0;
    std::vector<int> tags;
};
}  // namespace

TEST(VnCSVReader, ReadsNumbersAndEmbeddedJson) {
    auto rows = VnCSVReader::Read("name, score ,tags\r\n\"ann\",7,\"[1,2]\"\n,skipped\n\nbo,x");
    ASSERT_EQ(rows.size(), 2u);
    EXPECT_EQ(rows[0].Text(), R"({"name":"ann","score":7,"tags":[1,2]})");
    EXPECT_EQ(rows[1].Text(), R"({"name":"bo","score":"x"})");
    EXPECT_TRUE(VnCSVReader::Read("only,a,header").empty());
    for (auto [field, json] :
         std::initializer_list<std::pair<const char*, const char*>>{{"007", "7"},
                                                                    {"\"1,234\"", "1234"},
                                                                    {"1.50", "1.5"},
                                                                    {"-3", "-3"},
                                                                    {"NaN", "\"NaN\""},
                                                                    {"Infinity", "\"Infinity\""},
                                                                    {"[broken", "\"[broken\""},
                                                                    {"[a]", "\"[a]\""},
                                                                    {"{\"\"}", "\"{\\\"\\\"}\""},
                                                                    {"a\\b", "\"ab\""}})
        EXPECT_EQ(VnCSVReader::Read(std::string("v\n") + field)[0]["v"].Text(), json) << field;
    auto records = VnCSVReader::ReadToList<ScoreRow>("name,score\n007,\"1,234\"");
    EXPECT_EQ(records[0].name, "7");
    EXPECT_EQ(records[0].score, 1234);
}

TEST(Processes, CatchOutputAndKeepToThemselves) {
    setenv("LC_ALL", "ko_KR.UTF-8", 1);
    ProcessResult result = vn::RunProcess("sh", "-c \"echo $LC_ALL; echo wrong >&2; exit 3\"");
    EXPECT_FALSE(result.success);
    EXPECT_EQ(result.output, "C\n");
    EXPECT_EQ(result.errorOutput, "wrong\n");
    EXPECT_STREQ(getenv("LC_ALL"), "ko_KR.UTF-8");
    unsetenv("LC_ALL");

    // More than a pipe holds, on both at once.
    result = vn::RunProcess("sh", "-c \"yes | head -c 300000; yes | head -c 300000 >&2\"");
    EXPECT_EQ(result.output.size() + result.errorOutput.size(), 600000u);

    fs::path folder = fs::temp_directory_path() / ("with blank " + std::to_string(getpid()));
    fs::create_directories(folder);
    fs::copy_file("/bin/echo", folder / "say it", fs::copy_options::overwrite_existing);
    std::string name = folder / "say it";
    vn::SetupProcessStartInfo(name);
    EXPECT_EQ(name, "\"" + (folder / "say it").string() + "\"");
    EXPECT_EQ(vn::RunProcess(name, "\"two  words\" $HOME; ls").output, "two  words $HOME; ls\n");
    EXPECT_EQ(vn::RunProcess("pwd", "", folder).output, folder.string() + "\n");
    fs::remove_all(folder);

    EXPECT_THROW(vn::RunProcess("/no/such/program"), Error);
    EXPECT_THROW(Await(vn::RunProcessAsync("/no/such/program")), Error);
    EXPECT_TRUE(Await(vn::RunProcessAsync("true")).success);
}

namespace {
// A server on this machine. "drop" in a file's name makes it hang up in the middle.
constexpr const char* server = R"(
import sys
from pyftpdlib.authorizers import DummyAuthorizer
from pyftpdlib.handlers import FTPHandler
from pyftpdlib.servers import FTPServer
class Handler(FTPHandler):
    def ftp_STOR(self, file, mode='w'):
        if 'drop' in file:
            self.close()
        else:
            return super().ftp_STOR(file, mode)
Handler.auth_failed_timeout = 0.1
authorizer = DummyAuthorizer()
authorizer.add_user('brann', 'lid42', sys.argv[1], perm='elradfmw')
Handler.authorizer = authorizer
server = FTPServer(('127.0.0.1', 0), Handler)
open(sys.argv[2] + '.new', 'w').write(str(server.socket.getsockname()[1]))
import os
os.rename(sys.argv[2] + '.new', sys.argv[2])
server.serve_forever(timeout=1)
)";
}  // namespace

TEST_F(Ftp, UploadsOrAnswersOneClearError) {
    fs::create_directories(Path("remote"));
    VnFileUtil::WriteText(Path("server.py"), server);
    pid_t child = fork();
    if (child == 0) {
        if (!freopen("/dev/null", "w", stderr))
            _exit(1);
        execl("/usr/bin/python3", "python3", Path("server.py").c_str(), Path("remote").c_str(),
              Path("port").c_str(), nullptr);
        _exit(1);
    }
    for (int i = 0; i < 500 && !fs::exists(Path("port")); i++)
        usleep(20000);
    ASSERT_TRUE(fs::exists(Path("port")));
    std::string host = "ftp://127.0.0.1:" + VnFileUtil::ReadText(Path("port"));
    Transfer::Login login{"brann", "lid42"};

    std::string content(300000, 'x');
    VnFileUtil::WriteText(Path("local"), content);
    EXPECT_TRUE(Await(VnFtpUtil::SendFile(Path("local"), "sent.txt", host, login)));
    EXPECT_EQ(VnFileUtil::ReadText(Path("remote/sent.txt")), content);
    EXPECT_FALSE(Await(VnFtpUtil::SendFile(Path("missing"), "x", host, login)));
    for (std::string name : {"two words.txt", "100% #1?.txt", "deeper/기록.txt"}) {
        fs::create_directories(Path("remote/deeper"));
        EXPECT_TRUE(Await(VnFtpUtil::SendBytes({'h', 'i'}, name, host, login)).success) << name;
        EXPECT_TRUE(fs::exists(Path("remote/" + name))) << name;
    }

    for (auto [file, wrong, address] :
         std::initializer_list<std::tuple<const char*, Transfer::Login, std::string>>{
             {"a", {"brann", "wrong"}, host},
             {"a", {}, host},
             {"drop", login, host},
             {"a", login, "ftp://127.0.0.1:1"},
             {"a", login, "127.0.0.1"}}) {
        log.clear();
        VnFtpUtil::Result result = Await(VnFtpUtil::SendBytes({1, 2, 3}, file, address, wrong));
        EXPECT_FALSE(result.success);
        EXPECT_FALSE(result.error.empty());
        EXPECT_EQ(std::ranges::count(log, '\n'), 1) << log;
        EXPECT_EQ((log + result.error).find("lid42"), std::string::npos);
        EXPECT_EQ((log + result.error).find("wrong"), std::string::npos);
    }
    kill(child, SIGTERM);
    waitpid(child, nullptr, 0);
}
