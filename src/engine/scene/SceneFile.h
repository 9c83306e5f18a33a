#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/SceneObject.h"

// Scenes and templates as XML files below assets/scenes and assets/templates.
//
//   <scene>
//     <object name="Party" position="0 0 -1">
//       <object template="units/hero" name="ArcherR">          the template, then what differs
//         <Mover currentSpeed="6"/>                            its first Mover, or a new one
//         <object name="Gauge" active="false"/>                the child of that name, or a new one
//       </object>
//       <repeat count="3"><object name="Slot{i+1}"/></repeat>  {i} counts from 0
//       <repeat over="fire, water"><object name="{i}"/></repeat>
//     </object>
//   </scene>
//
// A component tag sets fields by their names, also inside records and lists
// (targetSearcher.radius="4"); a second tag of one class means the second component.
// Lists have commas between their entries. Records and lists of records are child tags named like
// the field, one for each entry. A reference is a path from the object that holds the component
// ("Frame/Title", ".", "../Other"), from the top ("/Canvas/Frame"), or a template ("@units/arrow").
//
// <include folder="screens"/> reads what every file of that folder has inside <included>, as if it
// stood here. One that adds to objects of another says so: <included after="heroes">.
// drawOrder="20" sorts an object among its siblings, whichever files they come from; those without
// one count as 0.
//
// A template may offer names of its own for what its users change most:
//   <offer name="text" path="Label" field="Label.text"/>
// lets them write <object template="ui/button" text="..."/>.
//
// Small templates that belong together may share a file: <object name="Arrow"> inside the
// <templates> of units/Archer.xml is the template "units/Archer/Arrow", and <object name="Archer">
// there is "units/Archer".
class SceneFile {
public:
    // The objects of a scene, inactive in no scene yet.
    static std::vector<SceneObject*> Load(const std::string& name);

    // What is wrong in any file read since the last call, each with file and line.
    static std::vector<std::string> TakeProblems();

    // Required fields that are not set in this tree.
    static std::vector<std::string> MissingFields(const SceneObject& root);

    // For the reader: trees outside every scene, whose hooks don't run.
    static SceneObject* Copy(const SceneObject& original);
    static void Add(SceneObject* object, SceneObject* parent);
    static void Remove(SceneObject* object);
};

class Templates {
public:
    // The prototype of a template, to be handed to Instantiate; null (and an error line, once) when
    // there is no such file. It stays for the whole run.
    static SceneObject* Get(std::string_view path);
    static bool Exists(std::string_view path);
    static std::vector<std::string> All();

    // From a text instead of a file; tests use it.
    static SceneObject* Define(std::string path, std::string_view xml);
};
