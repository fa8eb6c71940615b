// The save of a long game. Every record has some contents, and some records have keys that only other versions know.
#pragma once

namespace tuft {

// Holds one JSON object as a C string, built from raw literals that the compiler joins with
// nothing between them. A piece that is followed by another key therefore has to end in its own
// comma. The records agree with one another: the two windows in the den's rooms are matched by two
// owned ones, and the doors between the snug and the playroom lead both ways. The values include
// awkward cases: the seed of the house, 4023456789, doesn't fit into a signed 32-bit integer, the
// second of the three pots is null, and some numbers have fractions.
inline constexpr const char* FULL_SAVE =
    R"({"schema":6,"biscuits":123.5,"stars":{"0":2,"1":0,"5":3},)"
    R"("fip":{"base":4,"pat":4,"mark":0,"mark2":8,"eyeL":1,"eyeR":1,"nose":0,"ears":0,"fluff":0,"tail":0,"build":1,"face":0,"acc":0,"collar":6,"pre":0,"name":35,"trait":1},)"
    R"("hstyle":2,"hface":1,"hglasses":1,"hair":5,"top":3,"skin":0,"muted":true,"care":{"food":50.25,"play":100,"love":40,"t":1707134400000},"toysSeen":3,)"
    R"("den":{"rooms":[{"id":"snug","w":8,"h":8,"floor":1,"wall":2,"doors":[{"x":6,"y":0,"to":"house"},{"x":7,"y":5,"to":"playroom","side":"E"}],)"
    R"("items":[{"id":"window","x":1,"y":0,"r":0},{"id":"rug_small","x":2,"y":3,"r":3},{"id":"toy_yarn","x":4,"y":4,"r":1}],"lamp":"on"},)"
    R"({"id":"playroom","w":8,"h":8,"floor":1,"wall":1,"doors":[{"x":0,"y":5,"to":"snug","side":"W"}],"items":[{"id":"window","x":3,"y":0,"r":0}]}],)"
    R"("fip":{"room":1,"x":3,"y":6}},)"
    R"("inv":{"owned":{"window":{"gift":2},"toy_yarn":{"gift":2,"earn":1},"rug_small":{"gift":2},"bed_cave":{"earn":1},"hat_stand":{"gift":1}},"treats":4,)"
    R"("seen":{"cushion":1,"look:floor:2":1},"looks":{"wall":[3],"floor":[2]}},)"
    R"("ach":{"explorer":1},"stats":{"uses":{"toy_yarn":12,"window":3},"treats":7,"birds":2,"presents":1,"presentSlot":44},)"
    R"("house":{"seed":4023456789,"at":{"x":12,"y":3,"l":-1}},)"
    R"("games":{"toes":{"best":[2,0,0,0,0,0],"plays":4,"starred":2},"drip":{"best":[3,1,0,0,0,0,0,2],"plays":9,"starred":3,"medal":"gold"}},)"
    R"("diary":{"last":1707134400123,"n":2,"pages":[{"d":"2024-02-05","lines":["first"]},{"d":"2024-02-06","lines":["act_bath","days:2"]}],"party":2025,"box":1,"told":1707134400123},)"
    R"("days":{"n":3,"last":"2024-02-07","born":"2024-02-05","party":0,"happy":1,"odd":"2024-02-07"},)"
    R"("wishes":{"day":"2024-02-07","ids":["cuddle","toy","nap"],"done":["toy"],"swapped":1,"prog":{"pats":2},"base":{"s":{"drip":3},"p":{"drip":9},"sh":1},"happy":0,"note":null,"seeded":1},)"
    R"("bond":{"pts":15,"hearts":4,"tricks":["tail_chase","slow_blink"],"lv":3,"cuddle":"2024-02-07","present":"2024-02-06"},)"
    R"("album":{"seen":{"nap_h_bed":"2024-02-06","sky_rain":"2024-02-05","from_later":"2024-02-07"},"pages":{"naps":1},"gifts":{"window_box":1},"title":"Napper","look":2},)"
    R"("garden":{"pots":[{"seed":"daisy","planted":"2024-02-06"},null,{"seed":"sweetpea","planted":"2024-02-07"}],"seeds":{"catnip":1},"water":"2024-02-07","box":1,"got":3},)"
    R"("clock":{"epoch":1707134400000,"dayMs":7500000,"seen":1707300000000,"meow":{"room":"lounge","at":1707299990000,"until":1707300198334}},)"
    R"("gstars":{"drip":[1,2],"sneak":{"0":3}},"audio":{"sfx":0.5,"music":0,"amb":1,"bass":2},)"
    R"("former":{"waiting":[{"base":2,"pat":0,"mark":1,"mark2":3,"eyeL":0,"eyeR":2,"nose":1,"ears":1,"fluff":1,"tail":1,"build":2,"face":1,"acc":1,"collar":0,"pre":2,"name":5,"trait":0}],)"
    R"("guest":null,"came":1707134400000,"why":"chance"},"photo":{"frame":["gold",1.5]}})";

}  // namespace tuft
