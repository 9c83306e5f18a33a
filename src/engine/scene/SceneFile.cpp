/*
 * Turns XML into trees of scene objects and components, for scenes and for templates. A reader
 * walks the nodes once, makes or changes objects and sets their fields, but queues references as
 * paths, since a target may come later in the text. When all nodes are read it sorts siblings by
 * draw order and then resolves the queue. Templates are read on first demand, stored by path and
 * copied for each use; reading one may demand others, so GetTemplate and the reader call each
 * other. Problems are reported with their file and line.
 */
#include "engine/scene/SceneFile.h"

#include <algorithm>
#include <deque>
#include <functional>
#include <map>
#include <pugixml.hpp>
#include <set>
#include <stdexcept>

#include "engine/base/Log.h"
#include "engine/res/BrokenFile.h"
#include "engine/res/Resources.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasScaler.h"
#include "engine/ui/RectTransform.h"

namespace {
// Gathers across all files until TakeProblems empties it.
std::vector<std::string> problems;

void Report(const std::string& problem) {
    problems.push_back(problem);
    BrokenFile::Report(problem);
}

void ReportMissingFields(const std::string& file, const SceneObject& root) {
    if (BrokenFile::endTheRun)
        for (const std::string& missing : SceneFile::MissingFields(root))
            Report(file + ": " + missing);
}

// A name that a template offers for one field somewhere inside it.
struct Offer {
    // The path leads from the template's root to the object that has the component. The field may
    // itself be a way into records and lists.
    std::string path, component, field;
};

// An entry whose root is null stands for a template that could not be read, or one that is being
// read while `loading` is set.
struct Template {
    SceneObject* root = nullptr;
    std::map<std::string, Offer, std::less<>> offers;
    bool loading = false;
};
// Must stay a container with stable addresses: GetTemplate holds an entry, and its reader the
// offers inside, while nested templates are added.
std::map<std::string, Template, std::less<>>& Loaded() {
    static auto* templates = new std::map<std::string, Template, std::less<>>;
    return *templates;
}
Template* GetTemplate(std::string_view path);
bool HasTemplate(std::string_view path);

std::vector<std::string> SplitList(std::string_view text) {
    std::vector<std::string> parts;
    // Blanks around a part go, empty parts in the middle stay: "a, ,b" gives "a", "" and "b". A
    // comma at the very end adds nothing, and an empty text gives an empty list.
    while (!text.empty()) {
        size_t comma = text.find(',');
        std::string_view part = text.substr(0, comma);
        text.remove_prefix(comma == text.npos ? text.size() : comma + 1);
        while (part.starts_with(' '))
            part.remove_prefix(1);
        while (part.ends_with(' '))
            part.remove_suffix(1);
        parts.emplace_back(part);
    }
    return parts;
}

// Sums and products of whole numbers: "i*84+16" with i already replaced.
double Evaluate(const std::string& expression) {
    // `product` is the term being built, `sign` belongs to that term and `last` is the operator
    // before the current number. "2*84+16": 2 and 84 make 168, the plus adds it to the sum, then
    // 16 starts a new term and the result is 184.
    double sum = 0, product = 1;
    char sign = '+', last = '+';
    size_t at = 0;
    while (at < expression.size()) {
        // A minus where a number begins is its sign and no operator, so the search starts behind
        // it: "3*-2" gives -6.
        size_t end = expression.find_first_of("+-*", at + (expression[at] == '-'));
        double value = std::stod(expression.substr(at, end - at));
        if (last == '*')
            product *= value;
        else
            product = value;
        // The end of the text counts as a plus, which closes the last term.
        char next = end == std::string::npos ? '+' : expression[end];
        if (next != '*') {
            sum += sign == '-' ? -product : product;
            sign = next;
        }
        last = next;
        at = end == std::string::npos ? expression.size() : end + 1;
    }
    return sum;
}

class Reader {
public:
    Reader(std::string file, std::string_view text) { Open(std::move(file), text); }
    // What a broken file leaves half built goes with its reader.
    ~Reader() {
        // On the normal way out the roots already belong to the caller and must stay.
        if (std::uncaught_exceptions() > 0)
            std::ranges::for_each(roots, SceneFile::Remove);
    }

    std::vector<SceneObject*> ReadScene() {
        auto scene = source->document.child("scene");
        if (!scene)
            Complain(0, "expected <scene>");
        for (auto node : scene.children())
            ReadChild(node, nullptr);
        Finish();
        return roots;
    }

    // The whole file, or the object of that name in a file of several.
    SceneObject* ReadTemplate(Template& into, const std::string& part) {
        auto node = source->document.first_child();
        // In a file of several the part picks the object by its name. In a file with a single
        // object the part is not compared with the name.
        if (std::string_view(node.name()) == "templates")
            node = node.find_child_by_attribute("object", "name", part.c_str());
        if (std::string_view(node.name()) != "object") {
            Complain(0, "expected <object> " + part);
            return nullptr;
        }
        // Set before reading, since the root takes over its base's offers and <offer> tags add
        // their own. A scene leaves it null, which makes such a tag a mistake there.
        offers = &into.offers;
        SceneObject* root = ReadObject(node, nullptr);
        Finish();
        return root;
    }

private:
    struct Source {
        std::string file, text;
        pugi::xml_document document;
    };
    // A reference that waits for Finish. `value` points right into the component or list entry, so
    // whatever moves that memory must correct it; `from` is where a relative path starts, and
    // `source` names the file in a complaint.
    struct Pending {
        void* value;
        const FieldType* type;
        SceneObject* from;
        std::string path;
        ptrdiff_t offset;
        const Source* source;
    };

    void Open(std::string file, std::string_view text) {
        Source& opened = sources.emplace_back(Source{std::move(file), std::string(text), {}});
        source = &opened;
        auto result = opened.document.load_buffer(text.data(), text.size());
        if (!result)
            Complain(result.offset, result.description());
    }

    void ReadFolder(const std::string& folder, SceneObject* parent) {
        const Source* including = source;
        std::map<std::string, const Source*> files;
        // All files are opened before the first is read, because "after" may name one that comes
        // later in the alphabet.
        for (const std::string& name : Resources::Under(folder, ".xml")) {
            Open(name + ".xml", Resources::Text(name + ".xml").value_or(""));
            files[name] = source;
        }
        std::set<std::string> begun;
        std::function<void(const std::string&)> read = [&](const std::string& name) {
            // Marked at the start, so each file is read once, and two files that name each other
            // in "after" do not recurse forever. If a.xml comes after "b", reading a reads b
            // first, and the later turn of b does nothing.
            if (!begun.insert(name).second)
                return;
            auto included = files[name]->document.child("included");
            for (const std::string& earlier : SplitList(included.attribute("after").value())) {
                // Set anew in each round, as reading an earlier file leaves `source` pointing
                // there and a complaint would name the wrong one.
                source = files[name];
                if (files.contains(folder + "/" + earlier))
                    read(folder + "/" + earlier);
                else
                    Complain(included.offset_debug(), "no file \"" + earlier + "\" to come after");
            }
            source = files[name];
            if (!included)
                Complain(0, "expected <included>");
            for (auto node : included.children())
                ReadChild(node, parent);
        };
        for (const auto& file : files)
            read(file.first);
        // What follows in the including file must be reported under its own name again.
        source = including;
    }

    void SortByOrder() {
        auto orderOf = [this](const SceneObject* object) {
            // Siblings without a draw order count as 0 and keep their order among themselves: A, B
            // with -1, C becomes B, A, C.
            auto found = orders.find(object);
            return found == orders.end() ? 0 : found->second;
        };
        for (const auto& [object, order] : orders) {
            if (!object->Parent())
                continue;
            // A copy, because moving siblings changes the list of the parent.
            std::vector<SceneObject*> siblings = object->Parent()->Children();
            std::ranges::stable_sort(siblings, {}, orderOf);
            // Moving each one to the end in turn leaves them in the sorted order.
            for (SceneObject* sibling : siblings)
                sibling->SetAsLastSibling();
        }
    }

    void Complain(ptrdiff_t offset, const std::string& what) {
        const std::string& text = source->text;
        auto line = 1 + std::count(text.begin(),
                                   text.begin() + std::min(size_t(offset), text.size()), '\n');
        Report(source->file + ":" + std::to_string(line) + ": " + what);
    }

    // Puts the counter of the enclosing repeat in.
    std::string Value(std::string_view raw) const {
        std::string value(raw);
        // Outside a repeat, braces are ordinary text.
        if (counters.empty())
            return value;
        // With the counter at 3, "Slot{i*2+1}" has "i*2+1" inside, which becomes "3*2+1" and then
        // 7, so the value is "Slot7".
        for (size_t open = 0; (open = value.find("{i", open)) != std::string::npos;) {
            size_t close = value.find('}', open);
            if (close == std::string::npos)
                break;
            std::string inside = value.substr(open + 1, close - open - 1);
            // A plain "{i}" puts in the text of the round unchanged, which lets "over" list names
            // as well as numbers. Just the innermost counter is seen.
            std::string result = counters.back();
            if (inside != "i") {
                for (size_t i; (i = inside.find('i')) != std::string::npos;)
                    inside.replace(i, 1, counters.back());
                // Whole results are written without decimals, so that names and indexes read "7"
                // and not "7.000000".
                double number = Evaluate(inside);
                result =
                    number == int(number) ? std::to_string(int(number)) : std::to_string(number);
            }
            value.replace(open, close - open + 1, result);
            // Goes on behind the inserted text, which is not searched again.
            open += result.size();
        }
        return value;
    }

    void ReadChild(pugi::xml_node node, SceneObject* parent) {
        std::string_view tag = node.name();
        if (tag == "object") {
            ReadObject(node, parent);
        } else if (tag == "repeat") {
            // Both forms end as a list of texts; a count of 3 gives "0", "1" and "2". They are
            // expanded before the first round is pushed, so an inner repeat may use the counter of
            // the outer one.
            std::vector<std::string> rounds;
            if (auto over = node.attribute("over")) {
                rounds = SplitList(Value(over.value()));
            } else {
                for (int i = 0, n = std::atoi(Value(node.attribute("count").value()).c_str());
                     i < n; ++i)
                    rounds.push_back(std::to_string(i));
            }
            for (const std::string& round : rounds) {
                // Hides the counter of an enclosing repeat until it is popped.
                counters.push_back(round);
                for (auto child : node.children())
                    ReadChild(child, parent);
                counters.pop_back();
            }
        } else if (tag == "include") {
            ReadFolder(node.attribute("folder").value(), parent);
        } else if (tag == "offer") {
            std::string_view target = node.attribute("field").value();
            // Split at the first dot, so the field part can be a longer way:
            // "Mover.effects.0.offset" is the component "Mover" and the field "effects.0.offset".
            size_t dot = target.find('.');
            if (!offers || dot == target.npos)
                return Complain(node.offset_debug(),
                                "an offer needs name, path and field=\"Component.field\"");
            (*offers)[node.attribute("name").value()] = {node.attribute("path").as_string("."),
                                                         std::string(target.substr(0, dot)),
                                                         std::string(target.substr(dot + 1))};
        } else if (node.type() == pugi::node_element) {
            if (parent)
                ReadComponent(node, *parent);
            else
                Complain(node.offset_debug(), "a component needs an object around it");
        }
    }

    // The object is a copy of a template, one that already lies below the parent, or a new one.
    // The second case is how a tag inside a copied template changes what the copy brought along:
    // its attributes and children are applied to the existing object.
    SceneObject* ReadObject(pugi::xml_node node, SceneObject* parent) {
        std::string name = Value(node.attribute("name").value());
        Template* base = nullptr;
        SceneObject* object = nullptr;
        if (auto from = node.attribute("template")) {
            std::string path = Value(from.value());
            // A missing one is told here, where the place is known.
            base = HasTemplate(path) ? GetTemplate(path) : nullptr;
            if (!base || !base->root) {
                Complain(node.offset_debug(), "no template \"" + path + "\"");
                // Reading goes on with a plain new object, and without offers to look up.
                base = nullptr;
            } else {
                // The stored template must stay unchanged for later uses, so this tag works on a
                // copy. Without a name of its own the copy keeps the template's.
                object = SceneFile::Copy(*base->root);
                if (!name.empty())
                    object->name = name;
                // Offers pass on only from base to derived template, at the root where their paths
                // begin. An <offer> read later with the same name replaces the one taken over
                // here.
                if (!parent && offers)
                    for (const auto& [offer, target] : base->offers)
                        offers->emplace(offer, target);
            }
        } else if (parent && !name.empty()) {
            object = parent->Find(name);
            if (object && node.attribute("remove").as_bool()) {
                orders.erase(object);
                SceneFile::Remove(object);
                return nullptr;
            }
            if (!object && name.find('/') != name.npos)
                Complain(node.offset_debug(), "nothing at \"" + name + "\"");
        }
        // Having a parent already means it was found in the tree; a fresh copy has none and still
        // has to be added.
        bool existing = object && object->Parent();
        if (!object)
            object = new SceneObject(name);
        if (!existing) {
            if (parent)
                SceneFile::Add(object, parent);
            else
                roots.push_back(object);
        }
        // Attributes come before children, so a component tag inside has the last word over a
        // value given through an offer.
        for (auto attribute : node.attributes())
            ReadAttribute(node, attribute, *object, base);
        for (auto child : node.children())
            ReadChild(child, object);
        return object;
    }

    void ReadAttribute(pugi::xml_node node, pugi::xml_attribute attribute, SceneObject& object,
                       const Template* base) {
        std::string_view key = attribute.name();
        std::string value = Value(attribute.value());
        // ReadObject has used both already.
        if (key == "name" || key == "template")
            return;
        try {
            Vec3 vector;
            Quat rotation;
            if (key == "active") {
                bool active;
                fieldParsing::Parse(value, active);
                object.SetActive(active);
            } else if (key == "tag") {
                object.tag = value;
            } else if (key == "layer") {
                fieldParsing::Parse(value, object.layer);
            } else if (key == "drawOrder") {
                // Just noted here; sorting waits for Finish, when all siblings exist.
                fieldParsing::Parse(value, orders[&object]);
            } else if (key == "position") {
                fieldParsing::Parse(value, vector);
                object.SetLocalPosition(vector);
            } else if (key == "rotation") {
                fieldParsing::Parse(value, rotation);
                object.SetLocalRotation(rotation);
            } else if (key == "scale") {
                fieldParsing::Parse(value, vector);
                object.SetLocalScale(vector);
            } else if (key == "place") {
                // A place is kept by the RectTransform, so an object without one gets it first.
                if (!object.rect)
                    object.AddComponent<RectTransform>();
                object.rect->SetAttribute(key, value);
            } else if (base && base->offers.contains(key)) {
                // The built-in names are tested first; an offer called "tag" would not be reached.
                const Offer& offer = base->offers.find(key)->second;
                SceneObject* target = object.Find(offer.path);
                ComponentType* type = ComponentType::Find(offer.component);
                Component* component = target && type ? FindComponent(*target, *type, 0) : nullptr;
                if (!component)
                    throw std::invalid_argument("the template offers it for " + offer.path + " " +
                                                offer.component + ", which is not there");
                SetField(*component, offer.field, value, node.offset_debug());
            } else {
                throw std::invalid_argument("an object has no attribute of that name");
            }
        } catch (const std::invalid_argument& error) {
            Complain(node.offset_debug(), std::string(key) + ": " + error.what());
        }
    }

    static Component* FindComponent(SceneObject& object, const ComponentType& type, int index) {
        // The class must match exactly, a subclass does not count. The index goes down only on a
        // match, so 1 finds the second component of the class.
        for (Component* component : object.Components())
            if (&component->ClassType() == &type && index-- == 0)
                return component;
        return nullptr;
    }

    void ReadComponent(pugi::xml_node node, SceneObject& object) {
        ComponentType* type = ComponentType::Find(node.name());
        // Abstract classes are known too but have no `create`, and a tag cannot make one.
        if (!type || !type->create)
            return Complain(node.offset_debug(),
                            "no component class \"" + std::string(node.name()) + "\"");
        // The second tag of a class stands for the second component of that class. In a copied
        // template it therefore changes that one, and a component is added when there are fewer.
        int index = 0;
        for (auto before = node.previous_sibling(node.name()); before;
             before = before.previous_sibling(node.name()))
            ++index;
        // "new" skips the search and adds one even where a component of the class exists.
        Component* component =
            node.attribute("new").as_bool() ? nullptr : FindComponent(object, *type, index);
        if (!component)
            component = &object.AddComponent(*type);
        for (auto attribute : node.attributes()) {
            std::string_view key = attribute.name();
            std::string value = Value(attribute.value());
            if (key == "enabled")
                component->enabled = attribute.as_bool();
            else if (key != "new")
                SetField(*component, key, value, node.offset_debug());
        }
        for (auto child : node.children())
            if (child.type() == pugi::node_element)
                ReadRecordField(child, component, *type->record, object);
    }

    // A null type says that there is no such field; callers test for it.
    struct Place {
        void* value = nullptr;
        const FieldType* type = nullptr;
    };
    // "radius", or a way into records and lists: "targetSearcher.radius", "effects.0.offset".
    static Place FindPlace(void* owner, const Record& record, std::string_view name) {
        // Takes one step of the way and recurses for the rest. "effects.0.offset": "effects" is
        // the field, "0" the entry of the list, and "offset" is looked up in the record of that
        // entry.
        std::string_view first = name.substr(0, name.find('.'));
        const Field* field = record.Find(first);
        if (!field)
            return {};
        Place place{field->address(owner), field->type};
        // Removes the dot as well; min covers the last part, which has none.
        name.remove_prefix(std::min(name.size(), first.size() + 1));
        if (place.type->kind == FieldKind::list && !name.empty()) {
            size_t index = std::strtoul(std::string(name).c_str(), nullptr, 10);
            if (index >= place.type->size(place.value))
                throw std::invalid_argument("the list is not that long");
            place = {place.type->at(place.value, index), place.type->element};
            // Without a dot npos + 1 wraps to 0 and the index stays, as in "effects.0". Digits
            // alone then mean that the entry itself is wanted.
            name.remove_prefix(std::min(name.size(), name.find('.') + 1));
            if (name.find_first_not_of("0123456789") == name.npos)
                return place;
        }
        if (name.empty())
            return place;
        return place.type->record ? FindPlace(place.value, *place.type->record, name) : Place{};
    }

    void SetField(Component& component, std::string_view name, const std::string& value,
                  ptrdiff_t offset) {
        try {
            Place place = FindPlace(&component, *component.ClassType().record, name);
            // Fields go first; a name that is none is offered to the component's SetAttribute
            // before it counts as a mistake.
            if (place.type)
                SetValue(place.value, *place.type, value, *component.object, offset);
            else if (!component.SetAttribute(name, value))
                throw std::invalid_argument("no such field");
        } catch (const std::invalid_argument& error) {
            Complain(offset, std::string(component.ClassType().Name()) + "." + std::string(name) +
                                 ": " + error.what());
        }
    }

    void SetValue(void* value, const FieldType& type, const std::string& text, SceneObject& object,
                  ptrdiff_t offset) {
        if (type.kind == FieldKind::reference) {
            // An empty text clears the reference at once; any other is a path whose target may not
            // exist yet.
            if (text.empty())
                type.refer(value, nullptr);
            else
                pending.push_back({value, &type, &object, text, offset, source});
        } else if (type.kind == FieldKind::list) {
            std::vector<std::string> entries = SplitList(text);
            // An attribute states the whole list and replaces what a template had.
            type.clear(value);
            // References are filled in later, so the entries must have their final place now.
            for (size_t i = 0; i < entries.size(); ++i)
                type.append(value);
            for (size_t i = 0; i < entries.size(); ++i)
                SetValue(type.at(value, i), *type.element, entries[i], object, offset);
        } else if (type.parse) {
            type.parse(value, text);
        } else {
            throw std::invalid_argument("is not written as an attribute");
        }
    }

    // A child tag named like a field: a record, or one more entry of a list.
    void ReadRecordField(pugi::xml_node node, void* owner, const Record& record,
                         SceneObject& object) {
        const Field* field = record.Find(node.name());
        if (!field)
            return Complain(node.offset_debug(),
                            std::string(record.name) + " has no field \"" + node.name() + "\"");
        void* value = field->address(owner);
        const FieldType* type = field->type;
        if (type->kind == FieldKind::list) {
            // The first tag replaces what a template had.
            if (!node.previous_sibling(node.name()) && !node.attribute("append").as_bool())
                type->clear(value);
            // Growing moves entries; references that wait for their target move along.
            size_t count = type->size(value);
            // References queued for earlier entries point into the list's memory. Its old start is
            // kept to tell whether appending moved it.
            const char* before = count ? static_cast<const char*>(type->at(value, 0)) : nullptr;
            // The size of an entry is measured as the distance between the first two. With a
            // single entry this has to wait until the new one is there.
            size_t step =
                count > 1 ? size_t(static_cast<const char*>(type->at(value, 1)) - before) : 0;
            type->append(value);
            char* after = static_cast<char*>(type->at(value, 0));
            // An empty list has nothing to correct, and an unchanged address means the entries
            // stayed in place.
            if (before && after != before) {
                if (!step)
                    step = size_t(static_cast<char*>(type->at(value, 1)) - after);
                // Each keeps its distance from the start: with two entries of 24 bytes, the 48
                // bytes from the old start are checked, and a value at 30 moves to 30 behind the
                // new start.
                for (Pending& p : pending)
                    if (p.value >= before && p.value < before + count * step)
                        p.value = after + (static_cast<char*>(p.value) - before);
            }
            // The old count is the index of the entry just added.
            value = type->at(value, count);
            type = type->element;
        }
        try {
            // An entry or field that is no record takes its value from the text inside the tag.
            if (type->kind != FieldKind::record) {
                SetValue(value, *type, Value(node.text().get()), object, node.offset_debug());
                return;
            }
            for (auto attribute : node.attributes()) {
                std::string_view key = attribute.name();
                // Meant for the list above, not for the record.
                if (key == "append")
                    continue;
                Place inner = FindPlace(value, *type->record, key);
                if (!inner.type)
                    throw std::invalid_argument("no field \"" + std::string(key) + "\"");
                SetValue(inner.value, *inner.type, Value(attribute.value()), object,
                         node.offset_debug());
            }
        } catch (const std::invalid_argument& error) {
            Complain(node.offset_debug(), std::string(node.name()) + ": " + error.what());
        }
        for (auto child : node.children())
            if (child.type() == pugi::node_element)
                ReadRecordField(child, value, *type->record, object);
    }

    void Finish() {
        // Comes once all objects are made, as do the references below, which may point forward in
        // the text or into another included file.
        SortByOrder();
        for (const Pending& reference : pending) {
            // Lets a complaint name the file in which the reference was written, which may be an
            // included one.
            source = reference.source;
            SceneObject* target = nullptr;
            std::string_view path = reference.path;
            if (path.starts_with('@')) {
                // Refers to the stored template itself, not to a copy, and may have to read it
                // now.
                target = Templates::Get(path.substr(1));
            } else if (path.starts_with('/')) {
                // "/Hud/Score" has its second slash at 4: the root "Hud" is taken from the roots
                // of this reader and "Score" is searched below it. The first root of that name
                // wins.
                size_t slash = path.find('/', 1);
                for (SceneObject* root : roots)
                    if (!target && root->name == path.substr(1, slash - 1))
                        target = slash == path.npos ? root : root->Find(path.substr(slash + 1));
            } else {
                // Relative to the object that has the field, not to the root.
                target = reference.from->Find(path);
            }
            SceneItem* item = target;
            // A field that wants a component takes the first one on the target whose class is the
            // wanted one or derives from it. Otherwise the object itself is the item.
            if (const Record* wanted = reference.type->targetRecord(); wanted && target) {
                item = nullptr;
                for (Component* component : target->Components())
                    if (!item && component->ClassType().record->IsA(*wanted))
                        item = component;
                if (!item)
                    Complain(reference.offset,
                             "\"" + reference.path + "\" has no " + std::string(wanted->name));
            } else if (!target) {
                Complain(reference.offset, "nothing at \"" + reference.path + "\"");
            }
            // Runs after a failed search too, which clears what a template had set.
            reference.type->refer(reference.value, item);
        }
        pending.clear();
    }

    // A deque, because `source` and the queued references point to entries while more files are
    // opened.
    std::deque<Source> sources;
    const Source* source = nullptr;  // what is being read
    std::map<const SceneObject*, int> orders;
    std::vector<SceneObject*> roots;
    std::vector<Pending> pending;
    // The innermost repeat is at the back.
    std::vector<std::string> counters;
    std::map<std::string, Offer, std::less<>>* offers = nullptr;
};

// "units/Archer/Arrow" is a file of its own or the object "Arrow" in units/Archer.xml, where
// "units/Archer" itself may stand as well.
struct TemplateSource {
    std::string file, part;
};
std::optional<TemplateSource> FindSource(std::string_view path) {
    // For "units/Archer/Arrow" the part is "Arrow", and templates/units/Archer/Arrow.xml is tried
    // before templates/units/Archer.xml. Whether the second has such an object is not checked
    // here. Without a slash both tries name the same file.
    size_t slash = path.rfind('/');
    std::string part(path.substr(slash + 1));
    for (std::string_view place : {path, path.substr(0, slash)}) {
        std::string file = "templates/" + std::string(place) + ".xml";
        if (Resources::File(file))
            return TemplateSource{file, part};
    }
    return std::nullopt;
}

// The names of the objects in a file of several; empty for any other.
std::vector<std::string> PartsOf(const std::string& file) {
    pugi::xml_document document;
    document.load_string(Resources::Text(file).value_or("").c_str());
    std::vector<std::string> parts;
    // A missing "templates" tag gives an empty node with no children, hence the empty list.
    for (auto part : document.child("templates").children("object"))
        parts.push_back(part.attribute("name").value());
    return parts;
}

bool HasTemplate(std::string_view path) { return Loaded().contains(path) || FindSource(path); }

Template* GetTemplate(std::string_view path) {
    auto found = Loaded().find(path);
    if (found == Loaded().end()) {
        // Entered before it is read, so that a nested demand for the same path meets the entry
        // with `loading` set instead of reading without end.
        found = Loaded().emplace(std::string(path), Template{}).first;
        auto source = FindSource(path);
        auto text = source ? Resources::Text(source->file) : std::nullopt;
        if (!text) {
            Report("no template " + std::string(path));
            // The entry stays without a root, so later calls return it without looking for the
            // file or reporting it again.
            return &found->second;
        }
        found->second.loading = true;
        found->second.root = Reader(source->file, *text).ReadTemplate(found->second, source->part);
        found->second.loading = false;
        if (found->second.root)
            ReportMissingFields(source->file, *found->second.root);
    } else if (found->second.loading) {
        Report("template " + std::string(path) + " is built on itself");
        // Null keeps the half-built tree from being copied.
        return nullptr;
    }
    return &found->second;
}

void CollectMissing(const SceneObject& object, std::vector<std::string>& missing) {
    for (Component* component : object.Components())
        for (std::string_view name : component->ClassType().requiredFields) {
            const Field* field = component->ClassType().record->Find(name);
            // A required name that the class has no field for counts as missing as well.
            bool empty = !field;
            if (field) {
                const void* value = field->address(component);
                const FieldType& type = *field->type;
                // Numbers, switches and the like have no value that means unset, so they pass.
                empty = type.kind == FieldKind::reference ? !type.target(value)
                        : type.kind == FieldKind::list    ? type.size(value) == 0
                        : type.kind == FieldKind::text    ? type.write(value).empty()
                                                          : false;
            }
            if (empty)
                missing.push_back(object.Path() + " " + std::string(component->ClassType().Name()) +
                                  "." + std::string(name) + " is not set");
        }
    for (const SceneObject* child : object.Children())
        CollectMissing(*child, missing);
}
}  // namespace

SceneObject* SceneFile::Copy(const SceneObject& original) {
    // Starts a new run, so that marks from earlier copies no longer count.
    CloneMap::Begin();
    SceneObject* copy = original.CopyTree();
    // A second pass, after all objects are copied: a field may refer to an object later in the
    // tree, whose copy has to exist by then.
    original.CopyFieldsTo(*copy);
    return copy;
}

// No scene is passed, as a tree that is being read belongs to none yet.
void SceneFile::Add(SceneObject* object, SceneObject* parent) { object->Enter(parent, nullptr); }

// Deletes at once instead of through Scenes::Bury; used here for trees that are still being built.
void SceneFile::Remove(SceneObject* object) {
    object->Leave();
    delete object;
}

std::vector<SceneObject*> SceneFile::Load(const std::string& name) {
    std::string file = "scenes/" + name + ".xml";
    auto text = Resources::Text(file);
    if (!text) {
        Report("no scene " + name);
        // A scene without a file is reported and comes out empty.
        return {};
    }
    std::vector<SceneObject*> roots = Reader(file, *text).ReadScene();
    for (const SceneObject* root : roots) {
        ReportMissingFields(file, *root);
        if (root->GetComponent<Canvas>() && !root->GetComponent<CanvasScaler>())
            Report(file + ": " + root->Path() + " has a Canvas but no CanvasScaler");
    }
    return roots;
}

// Hands the list over and leaves it empty, so each problem is told once.
std::vector<std::string> SceneFile::TakeProblems() { return std::exchange(problems, {}); }

std::vector<std::string> SceneFile::MissingFields(const SceneObject& root) {
    std::vector<std::string> missing;
    CollectMissing(root, missing);
    return missing;
}

// The result is the shared original, so callers that want to change it have to copy it. Null if it
// could not be read or is still being read.
SceneObject* Templates::Get(std::string_view path) {
    Template* found = GetTemplate(path);
    return found ? found->root : nullptr;
}

bool Templates::Exists(std::string_view path) {
    // Answers without building the template; one whose reading failed does not exist.
    if (auto loaded = Loaded().find(path); loaded != Loaded().end())
        return loaded->second.root != nullptr;
    auto source = FindSource(path);
    if (!source)
        return false;
    auto parts = PartsOf(source->file);
    // FindSource may fall back to the file one level up. If that holds a single object,
    // "units/Archer/Arrow" is not in it, and only a path that names the file itself counts.
    return parts.empty() ? source->file == "templates/" + std::string(path) + ".xml"
                         : std::find(parts.begin(), parts.end(), source->part) != parts.end();
}

std::vector<std::string> Templates::All() {
    std::vector<std::string> names;
    for (const std::string& file : Resources::Under("templates", ".xml")) {
        std::string name = file.substr(std::string("templates/").size());
        auto parts = PartsOf(file + ".xml");
        if (parts.empty())
            names.push_back(name);
        // A part named like its file goes by the file's path: units/Archer.xml with "Archer" and
        // "Arrow" gives "units/Archer" and "units/Archer/Arrow".
        for (const std::string& part : parts)
            names.push_back(name.ends_with("/" + part) ? name : name + "/" + part);
    }
    return names;
}

SceneObject* Templates::Define(std::string path, std::string_view xml) {
    Template& made = Loaded()[path];
    // Offers from an earlier definition of this path must not remain.
    made = {};
    // The path stands in for a file name in complaints.
    made.root = Reader(path, xml).ReadTemplate(made, "");
    return made.root;
}
