#pragma once

#include <boost/describe/class.hpp>
#include <boost/describe/enum.hpp>

#include "engine/record/Shared.h"

// How data gets its one description, from which JSON, log texts and layouts are made.
//
// In the header, after the struct (or inside a class, with lists of its public, protected and private members):
//
//     struct SkinStateStructure {
//         int skinId = 0;
//         bool state = false;
//     };
//     BOOST_DESCRIBE_STRUCT(SkinStateStructure, (), (skinId, state))
//
//     class Lamp : public Component {
//         BOOST_DESCRIBE_CLASS(Lamp, (Component), (), (), (brightness_))
//         float brightness_ = 0;
//     };
//
// In one .cpp, which includes ImplementRecord.h:
//
//     IMPLEMENT_RECORD(SkinStateStructure)
//     IMPLEMENT_RECORD(GridItemStructure, BubbleItemStructure)   // a BubbleItemStructure may stand in its place
//
// A field may be a flag, a number, an enumeration (with a fixed underlying type, described by BOOST_DESCRIBE_ENUM if
// its names are to be shown), a text, a vector, a set, a map, another record, or one of these in a Shared or a Maybe,
// which then may be none. One that is not listed doesn't compile, except with IMPLEMENT_RECORD_IN_PART; one of type
// SecretText travels but shows as a mask. Fields of stored records begin as 0, false, none or empty, because that is
// what a stored record leaves out.
//
// What may be missing is written so:
//  - texts and lists are plain, and missing reads as empty. Only where missing means something else than empty are they
//    in a Maybe;
//  - a record that may be missing, that is held in several places or that has derived forms is Shared.
// Using a Shared or a Maybe that holds nothing throws.
