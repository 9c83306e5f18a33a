/*
 * Turns a Figure into one run of bytes and back. SaveFigure gathers everything in a Writer before
 * it touches the file; ReadBakedFigure loads the whole file into a Reader and takes the values out
 * again. The bytes carry no field names or types, so both must go through the same values, with
 * the same types, in the same order. Poses are stored as differences from the stance, and
 * triangles in a width that the number of vertices decides, so stance and vertices come before
 * what depends on them.
 */
#include "engine/figure/BakedFigure.h"

#include <cstring>
#include <fstream>
#include <iterator>
#include <stdexcept>
#include <type_traits>

namespace {
// The only sign of the format's version: a changed layout under the same mark would be read as if
// it were the old one.
constexpr uint32_t Mark = 0x31474642;  // "BFG1"

class Writer {
public:
    template <class T>
    void Put(const T& value) {
        // Values go out as they lie in memory, so reader and writer must agree on layout and byte
        // order. This keeps out types such as strings, whose bytes are mostly pointers.
        static_assert(std::is_trivially_copyable_v<T>);
        bytes.append(reinterpret_cast<const char*>(&value), sizeof value);
    }
    void Put(const std::string& text) {
        Put(uint32_t(text.size()));
        bytes += text;
    }
    // The number in front counts elements, not bytes.
    template <class T>
    void PutAll(const std::vector<T>& values) {
        Put(uint32_t(values.size()));
        bytes.append(reinterpret_cast<const char*>(values.data()), values.size() * sizeof(T));
    }

    std::string bytes;
};

class Reader {
public:
    explicit Reader(const std::string& filePath) : path(filePath) {
        std::ifstream file(path, std::ios::binary);
        if (!file)
            throw std::runtime_error(path + ": cannot be read");
        bytes.assign(std::istreambuf_iterator<char>(file), {});
        // A file too short for even the mark fails as well, inside Take.
        if (Get<uint32_t>() != Mark)
            Fail();
    }

    template <class T>
    T Get() {
        T value;
        std::memcpy(&value, Take(sizeof value), sizeof value);
        return value;
    }
    std::string GetText() {
        uint32_t size = Get<uint32_t>();
        return std::string(Take(size), size);
    }
    template <class T>
    std::vector<T> GetAll() {
        size_t count = Get<uint32_t>();
        // Taken before the vector is made, so a damaged count ends in Fail instead of a huge
        // allocation.
        const char* from = Take(count * sizeof(T));
        std::vector<T> values(count);
        if (count > 0)
            std::memcpy(values.data(), from, count * sizeof(T));
        return values;
    }
    [[noreturn]] void Fail() const { throw std::runtime_error(path + ": not a baked figure"); }

private:
    const char* Take(size_t size) {
        // next never passes the end, so the subtraction cannot wrap, as next + size could with a
        // damaged size.
        if (size > bytes.size() - next)
            Fail();
        next += size;
        return bytes.data() + next - size;
    }

    std::string path, bytes;
    size_t next = 0;
};

// Most joints of most keys rest: only the others are written.
void PutPose(Writer& out, const FigurePose& pose, const FigurePose& stance) {
    // Writes the indexes of the joints that differ, then their poses: if only joints 3 and 7
    // moved, that is the count 2, the bytes 3 and 7, and two JointPoses. An index has one byte,
    // enough for Figure::MaxJoints. Without a stance to compare with, all joints are written.
    std::vector<uint8_t> moved;
    for (size_t i = 0; i < pose.size(); ++i)
        if (stance.empty() || !(pose[i] == stance[i]))
            moved.push_back(uint8_t(i));
    out.PutAll(moved);
    for (uint8_t i : moved)
        out.Put(pose[i]);
}

// The pose handed in is the one that PutPose compared with; joints not listed keep its values.
FigurePose GetPose(Reader& in, FigurePose pose) {
    for (uint8_t i : in.GetAll<uint8_t>()) {
        if (i >= pose.size())
            in.Fail();
        pose[i] = in.Get<JointPose>();
    }
    return pose;
}

void PutTriangles(Writer& out, const Figure& figure) {
    // Up to 65535 vertices the highest index is 65534, so two bytes a corner are enough.
    // GetTriangles makes the same choice from the vertex count.
    if (figure.vertices.size() <= UINT16_MAX)
        out.PutAll(std::vector<uint16_t>(figure.triangles.begin(), figure.triangles.end()));
    else
        out.PutAll(figure.triangles);
    // Outlined triangles are some of the others, in the same order: one bit each.
    std::vector<uint8_t> outlined((figure.triangles.size() / 3 + 7) / 8);
    // Moves on only at a match, so one line triangle that is missing from the full list, or out of
    // order, would hold up all after it.
    size_t next = 0;
    for (size_t i = 0; i < figure.triangles.size() && next < figure.lineTriangles.size(); i += 3)
        if (std::memcmp(&figure.triangles[i], &figure.lineTriangles[next], 12) == 0) {
            // Triangle 10 is bit 2 of byte 1.
            outlined[i / 3 / 8] |= uint8_t(1 << (i / 3 % 8));
            next += 3;
        }
    out.PutAll(outlined);
}

void GetTriangles(Reader& in, Figure& figure) {
    if (figure.vertices.size() <= UINT16_MAX) {
        std::vector<uint16_t> corners = in.GetAll<uint16_t>();
        figure.triangles.assign(corners.begin(), corners.end());
    } else {
        figure.triangles = in.GetAll<uint32_t>();
    }
    const std::vector<uint8_t> outlined = in.GetAll<uint8_t>();
    if (figure.triangles.size() % 3 != 0 || outlined.size() < figure.triangles.size() / 3 / 8)
        in.Fail();
    // A corner beyond the vertices can only come from a damaged file and must not get as far as
    // drawing.
    for (uint32_t corner : figure.triangles)
        if (corner >= figure.vertices.size())
            in.Fail();
    for (size_t i = 0; i < figure.triangles.size() / 3; ++i)
        if (outlined[i / 8] & 1 << (i % 8))
            figure.lineTriangles.insert(figure.lineTriangles.end(),
                                        figure.triangles.begin() + long(i) * 3,
                                        figure.triangles.begin() + long(i) * 3 + 3);
}
}  // namespace

void SaveFigure(const Figure& figure, uint64_t source, const std::string& path) {
    Writer out;
    out.Put(Mark);
    // BakedSource reads just the mark and this number, so they must stay the first two values.
    out.Put(source);
    out.Put(figure.name);
    out.Put(figure.about);
    out.Put(figure.scale);
    out.Put(figure.height);
    out.Put(figure.radius);
    out.Put(uint32_t(figure.joints.size()));
    for (const FigureJoint& joint : figure.joints) {
        out.Put(joint.name);
        out.Put(joint.parent);
        out.Put(joint.place);
        out.Put(joint.lag);
        out.Put(joint.reach);
        out.Put(joint.aim);
        out.Put(joint.hand);
        out.Put(joint.elbow);
    }
    out.Put(uint32_t(figure.palette.size()));
    for (const auto& [name, color] : figure.palette) {
        out.Put(name);
        out.Put(color);
    }
    // Compared with nothing, so the stance is complete and can serve as the base of the keys
    // below.
    PutPose(out, figure.stance, {});
    out.Put(uint32_t(figure.clips.size()));
    for (const auto& [name, clip] : figure.clips) {
        out.Put(name);
        out.Put(clip.seconds);
        out.Put(clip.loop);
        out.Put(clip.hit);
        out.Put(uint32_t(clip.keys.size()));
        for (const FigureKey& key : clip.keys) {
            out.Put(key.time);
            out.Put(key.ease);
            PutPose(out, key.pose, figure.stance);
        }
    }
    out.PutAll(figure.vertices);
    PutTriangles(out, figure);
    out.PutAll(figure.blobs);

    std::ofstream file(path, std::ios::binary);
    file.write(out.bytes.data(), long(out.bytes.size()));
    // Closing writes out what is still buffered, so a full disk may show only now; the check has
    // to come after it.
    file.close();
    if (!file)
        throw std::runtime_error(path + ": cannot be written");
}

Figure ReadBakedFigure(const std::string& path) {
    Reader in(path);
    // Stepped over: the source matters only to BakedSource.
    in.Get<uint64_t>();
    Figure figure;
    figure.name = in.GetText();
    figure.about = in.GetText();
    figure.scale = in.Get<float>();
    figure.height = in.Get<float>();
    figure.radius = in.Get<float>();
    for (uint32_t count = in.Get<uint32_t>(); count > 0; --count) {
        FigureJoint joint{.name = in.GetText()};
        joint.parent = in.Get<int>();
        joint.place = in.Get<Vec3>();
        joint.lag = in.Get<float>();
        joint.reach = in.Get<bool>();
        joint.aim = in.Get<bool>();
        joint.hand = in.Get<int>();
        joint.elbow = in.Get<int>();
        figure.joints.push_back(std::move(joint));
    }
    for (uint32_t count = in.Get<uint32_t>(); count > 0; --count) {
        // Read in a statement of its own: in an assignment the right side is evaluated first,
        // which would take the colour before the name.
        std::string name = in.GetText();
        figure.palette[std::move(name)] = in.Get<Vec3>();
    }
    // The base is a pose at rest for each joint, so the joints must have been read by now.
    figure.stance = GetPose(in, FigurePose(figure.joints.size()));
    for (uint32_t count = in.Get<uint32_t>(); count > 0; --count) {
        FigureClip& clip = figure.clips[in.GetText()];
        clip.seconds = in.Get<float>();
        clip.loop = in.Get<bool>();
        clip.hit = in.Get<float>();
        for (uint32_t keys = in.Get<uint32_t>(); keys > 0; --keys) {
            FigureKey key{.time = in.Get<float>()};
            key.ease = in.Get<KeyEase>();
            // Starts from the stance, as SaveFigure wrote only what differs from it.
            key.pose = GetPose(in, figure.stance);
            clip.keys.push_back(std::move(key));
        }
    }
    figure.vertices = in.GetAll<FigureVertex>();
    GetTriangles(in, figure);
    figure.blobs = in.GetAll<ShadowBlob>();
    return figure;
}

uint64_t BakedSource(const std::string& path) {
    std::ifstream file(path, std::ios::binary);
    uint32_t mark = 0;
    uint64_t source = 0;
    file.read(reinterpret_cast<char*>(&mark), sizeof mark);
    file.read(reinterpret_cast<char*>(&source), sizeof source);
    // A missing or short file leaves the stream failed, and a foreign one has another mark; both
    // give 0.
    return file && mark == Mark ? source : 0;
}
