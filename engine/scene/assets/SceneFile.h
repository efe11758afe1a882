#pragma once
#include "engine/scene/assets/Template.h"

// Scene, template and data asset files:
//
//     <template>
//       <param name="sign" object="Counter" component="Image" field="sprite"/>
//       <object id="Counter" anchor="top-right" at="-10 -10" size="200 60">
//         <Image sprite="icons/ui/panel"/>
//         <Animator id="bounce" clips="animations/race#Pop"/>
//         <Button>
//           <OnClick call="bounce.Trigger('Pop')"/>
//         </Button>
//         <instance id="news" template="ui/tab"><set object="Label" component="Text" text="!"/></instance>
//       </object>
//     </template>
//
// Objects: id, name (the id, unless it is given), tag, layer, active; pos, rot, scale; screen objects carry
// anchor, pivot, at, size or insets (left bottom right top). An anchor is a point or a range in numbers, or
// words: "top", "bottom-left", "stretch", "top-stretch", "left-stretch" and so on. A child of a screen object
// is one too. Every other element is a component: attributes are fields, child elements are records, events
// and lists of records (one element each). Lists in an attribute are parted by blanks, or by "|" where one
// occurs. In an instance, <set object="Label" component="Text" text="!"/> fills fields of its parts; without
// a component it takes the attributes and the content of an object. A template made of one instance alone is
// a variant: its parts keep their names. References name an id, or a name that occurs once; "." is the own
// object, "news/Label" a part of an instance. "cars/colors#*" in a list stands for all assets of that file.
// A <param> lets instances write sign="icons/sign/car" for such a <set>; it adds the component where the
// object has none, and without a component it names an attribute of the object. Several may share a name, and
// a variant has those of its original. The last material of a renderer fills its further slots. Curves: "time
// value, time value" or "time value in out, ..."; gradients: "#RRGGBBAA time, ...".
namespace SceneFile {

// All faults of the file are gathered into one error, each with its line.
std::shared_ptr<Template> ReadTemplate(const std::string& text, const std::string& file);
// By id; a file with one asset gives it the empty id.
std::vector<std::pair<std::string, std::shared_ptr<Asset>>> ReadAssets(const std::string& text,
                                                                       const std::string& file);

}
