/*
 * Holds the choreography of each activity as constant tables. ACTS has one row per Act, a row
 * leads to its variants, and a variant leads to its steps. The columns of a step are name, pose,
 * duration, move, timing, cues and details of the pose. make_plan() gets the variants through
 * variants() and keeps pointers into these tables. No variant has more than one step with
 * `fills_time`, and none of those steps depends on a chance, so that step takes up all the time
 * that a plan lacks. Weights count relative to the other variants of the same activity.
 */
#include "den/simulation/acts/tables.h"

#include <algorithm>

#include "rules/den/catalogue.h"

namespace tuft::den {
namespace {

using enum FipPose;
using enum Value::Kind;
using FipEars::flat, FipEars::forward, FipEars::twitch;
using FipEyes::closed, FipEyes::focus, FipEyes::half_closed, FipEyes::wide;
using FipTail::flick, FipTail::low, FipTail::puff, FipTail::swish, FipTail::up;

// Shared by several activities, from the feather to the taps, so a change here shows in all of
// them.
constexpr PoseDetails KEEN{.ears = forward, .eyes = wide, .tail = up};
// Each step that uses this has the pose `crouch`. A hop straight after it therefore gets the short
// crouch of 0.05 s from crouch_secs_before(), not 0.12 s.
constexpr PoseDetails ABOUT_TO_LEAP{.ears = forward, .eyes = focus, .tail = flick, .wiggle = true};
// Each step that uses this is either repeated or has beats, so the strokes come in series.
constexpr PoseDetails PAWING{.swipe_progress = swipe, .alternates_paws = true};
// Each step that uses this also plays the sound "yawn"; the details alone are silent.
constexpr PoseDetails YAWNING{.eyes = closed, .mouth = swipe};
constexpr PoseDetails POSE_ONCE{.pose_progress = progress};  // plays the pose's animation once during the step

// ---- A feather on a spring: the Fip stalks it, leaps at it, and sometimes misses

constexpr Step FEATHER_POUNCE[] = {
    {"notice",     sit,    {0.35, 0.55}, {.face = Facing::thing}, {.chance = 0.7}, {.sound = {"brrrt"}}, KEEN},
    {"creep_back", crouch, 0.45,         {.to = {-10, 0}}, {}, {}, {.eyes = focus, .tail = low}},
    {"wiggle",     crouch, {0.6, 1.1},   {}, {}, {}, ABOUT_TO_LEAP},
    {"pounce",     pounce, 0.4,          {.to = {15, -2}, .hop = 22}, {}, {.reaction = {Reaction::bob, 1.2, 0.75}, .sound = {"pounce", 0.7}}, POSE_ONCE},
    {"bat",        rear,   0.3,          {.to = {16, 0}}, {.repeats = {2, 4}}, {.reaction = {Reaction::bob, 0.7}, .sound = {"swat", 0.45}}, PAWING},
    {"bat_more",   rear,   1,            {.to = {15, 0}}, {.fills_time = true, .beat_secs = 0.34}, {.reaction = {Reaction::bob, 0.55}, .sound = {"swat"}}, PAWING},
    {"settle",     sit,    0.45,         {.to = Spot::home}, {}, {}, {.tail = swish}},
};
// Without the three optional steps, this takes 0.35 + 1.2 + 0.45 = 2 s. "hop_swat" doesn't follow
// a crouching pose, so its hop of 18 units adds a crouch of 0.12 s and the step lasts 0.5 s.
constexpr Step FEATHER_REAR_UP[] = {
    {"notice",     sit,    {0.35, 0.55}, {.face = Facing::thing}, {.chance = 0.7}, {.sound = {"brrrt"}}, KEEN},
    {"rear",       rear,   0.35,         {.to = {14, 0}}, {}, {}, {.swipe_progress = 0}},
    {"double_paw", rear,   1.2,          {.to = {16, -2}}, {.fills_time = true, .beat_secs = 0.28}, {.reaction = {Reaction::bob, 0.8}, .sound = {"swat"}}, PAWING},
    {"hop_swat",   pounce, 0.38,         {.to = {10, 0}, .hop = 18}, {.chance = 0.6}, {.reaction = {Reaction::bob, 1, 0.6}, .sound = {"pounce", 0.55}}},
    {"look_round", sit,    {0.8, 1.2},   {}, {.chance = 0.8}, {.sound = {"chirp"}}, {.ears = twitch, .gaze = sway}},
    {"settle",     sit,    0.45,         {.to = Spot::home}, {}, {}, {.tail = swish}},
};
// "pounce_miss" has a sound but no reaction, so the feather isn't moved until "bat_again" makes it
// bob. The wiggle before the leap cuts the leap's crouch to 0.05 s, which makes 0.47 s in all.
constexpr Step FEATHER_MISS[] = {
    {"creep_back",  crouch, 0.5,        {.to = {-12, 0}}, {}, {}, {.eyes = focus, .tail = low}},
    {"wiggle",      crouch, {0.6, 1.1}, {}, {}, {}, ABOUT_TO_LEAP},
    {"pounce_miss", pounce, 0.42,       {.to = {20, -1}, .hop = 24}, {}, {.sound = {"pounce", 0.7}}, POSE_ONCE},
    {"miss_look",   sit,    {0.9, 1.3}, {.to = {14, 0}}, {}, {.sound = {"chirp"}}, {.ears = twitch, .eyes = wide, .gaze = sway}},
    {"groom_cover", groom,  0.9,        {}, {.chance = 0.6}, {}, {.pose_progress = slow_cycle}},
    {"bat_again",   rear,   1,          {.to = {16, 0}}, {.fills_time = true, .beat_secs = 0.36}, {.reaction = {Reaction::bob, 0.7}, .sound = {"swat"}}, PAWING},
    {"settle",      sit,    0.45,       {.to = Spot::home}, {}, {}, {.tail = swish}},
};
// The weights give shares of 3/6, 2/6 and 1/6. In FEATHER_POUNCE, "bat" is planned two to four
// times, and each time is a step of its own, so its cues start afresh. "bat_more" runs on beats
// instead: in its 1 s, they come at about 0.17, 0.51 and 0.85 s, because the first beat of a plan
// waits half of 0.34 s.
constexpr Variant FEATHER[] = {
    {.name = "pounce", .weight = 3, .steps = FEATHER_POUNCE},
    {.name = "rear_up", .weight = 2, .steps = FEATHER_REAR_UP},
    {.name = "miss", .weight = 1, .steps = FEATHER_MISS},
};

// ---- Ribbons on the wall

constexpr Step RIBBON_BAT_RIBBONS[] = {
    {"look_up",  sit,    0.5,  {}, {.chance = 0.6}, {.sound = {"brrrt"}}, KEEN},
    {"rear",     rear,   0.3,  {.to = {-10, -18}}, {}, {}, {.swipe_progress = 0}},
    {"bat",      rear,   1.6,  {}, {.fills_time = true, .beat_secs = 0.3}, {.reaction = {Reaction::sway, 0.8}, .sound = {"swat"}}, PAWING},
    {"hop_swat", pounce, 0.4,  {.hop = 20}, {.chance = 0.6}, {.reaction = {Reaction::sway, 1.4, 0.55}, .sound = {"pounce", 0.5}}},
    {"settle",   sit,    0.45, {.to = Spot::home}, {}, {}, {.tail = swish}},
};
// The shortest plan takes 0.6 + 0.5 + 1.4 = 2.5 s, where the 0.5 s are the leap's 0.45 s and a
// crouch of 0.05 s. "look_round" adds up to 1.2 s in four plans out of five.
constexpr Step RIBBON_JUMP_GRAB[] = {
    {"wiggle",     crouch, {0.6, 1.1}, {}, {}, {}, ABOUT_TO_LEAP},
    {"leap",       pounce, 0.45,       {.to = {-10, -18}, .hop = 28}, {}, {.reaction = {Reaction::sway, 1.6}, .sound = {"pounce", 0.5}}},
    {"bat",        rear,   1.4,        {}, {.fills_time = true, .beat_secs = 0.32}, {.reaction = {Reaction::sway, 0.7}, .sound = {"swat"}}, PAWING},
    {"look_round", sit,    {0.8, 1.2}, {}, {.chance = 0.8}, {.sound = {"chirp"}}, {.ears = twitch, .gaze = sway}},
};
// Three draws in four give "bat_ribbons". Its step "bat" beats every 0.3 s, the first time after
// 0.15 s, which makes five swats in the 1.6 s of the table and more in an extended plan.
constexpr Variant RIBBON[] = {
    {.name = "bat_ribbons", .weight = 3, .steps = RIBBON_BAT_RIBBONS},
    {.name = "jump_grab", .weight = 1, .steps = RIBBON_JUMP_GRAB},
};

// ---- Balls: batted, chased and kicked

constexpr Step BALL_BAT_CHASE[] = {
    {"notice", crouch, {0.35, 0.5}, {.face = Facing::thing}, {}, {}, {.ears = forward, .eyes = wide}},
    {"wiggle", crouch, {0.6, 1.1},  {}, {}, {}, ABOUT_TO_LEAP},
    {"bat",    swat,   0.4,         {.to = {6, 0}}, {}, {.reaction = {Reaction::roll, 1, 0.45}, .sound = {"swat", 0.4}}},
    {"chase",  walk,   0.45,        {.chase = true}},
    {"pounce", pounce, 0.4,         {.face = Facing::thing, .to = {13, -1}, .hop = 16}, {}, {.reaction = {Reaction::squash, 0.8, 0.85}, .sound = {"pounce", 0.8}}},
    {"pat",    swat,   1,           {.to = {8, 0}}, {.fills_time = true, .beat_secs = 0.45}, {.reaction = {Reaction::nudge, 0.6}, .sound = {"swat"}}},
    {"settle", sit,    0.45,        {.to = Spot::home}, {}, {}, {.tail = swish}},
};
// The kicks come every 0.22 s, the first after 0.11 s: six in the 1.4 s of the table. As this step
// also fills time, a longer plan means more kicks, while the pounce keeps its length.
constexpr Step BALL_KICK_BUNNY[] = {
    {"notice",     crouch, 0.4,        {.face = Facing::thing}, {}, {}, {.ears = forward, .eyes = wide}},
    {"wiggle",     crouch, {0.6, 1.1}, {}, {}, {}, ABOUT_TO_LEAP},
    {"pounce",     pounce, 0.42,       {.to = {12, -1}, .hop = 18}, {}, {.reaction = {Reaction::squash, 1, 0.85}, .sound = {"pounce", 0.8}}},
    {"kick_bunny", roll,   1.4,        {.to = {24, 2}}, {.fills_time = true, .beat_secs = 0.22}, {.reaction = {Reaction::nudge, 0.35}, .sound = {"swat"}}, {.eyes = focus, .pose_progress = cycle}},
    {"sit_up",     sit,    0.4,        {.to = Spot::home}, {}, {}, {.tail = swish}},
    {"groom",      groom,  0.8,        {}, {.chance = 0.5}, {}, {.pose_progress = slow_cycle}},
};
constexpr Step BALL_DRIBBLE[] = {
    {"bat",    swat, 0.38, {.face = Facing::thing, .to = {6, 0}}, {}, {.reaction = {Reaction::roll, 1, 0.45}, .sound = {"swat", 0.4}}},
    {"chase",  walk, 0.42, {.chase = true}},
    {"bat2",   swat, 0.38, {.face = Facing::thing, .to = {6, 0}}, {.chance = 0.7}, {.reaction = {Reaction::roll, 1, 0.45}, .sound = {"swat", 0.4}}},
    {"chase2", walk, 0.42, {.chase = true}},
    {"pat",    swat, 0.8,  {.to = {8, 0}}, {.fills_time = true, .beat_secs = 0.45}, {.reaction = {Reaction::nudge, 0.5}, .sound = {"swat"}}},
    {"proud",  sit,  0.6,  {.to = Spot::home}, {}, {.sound = {"brrrt"}, .sign = Sign::heart}, {.tail = up}},
};
// For a Fip that hasn't learned "bunny_kicks", choose_variant() drops the second row. The odds go
// from 3 : 2 : 1 to 3 : 1, so "bat_chase" rises from a half to three quarters.
constexpr Variant BALL[] = {
    {.name = "bat_chase", .weight = 3, .steps = BALL_BAT_CHASE},
    {.name = "kick_bunny", .weight = 2, .steps = BALL_KICK_BUNNY, .trick = "bunny_kicks"},
    {.name = "dribble", .weight = 1, .steps = BALL_DRIBBLE},
};

// ---- A cardboard box: the Fip hops in and looks over the edge

constexpr Step BOX_HOP_IN[] = {
    {"look_in",   sit,    0.45,        {.face = Facing::thing, .from_entry = true, .in_front = true}, {}, {.sound = {"brrrt"}}, KEEN},
    {"crouch",    crouch, 0.5,         {.from_entry = true, .in_front = true}, {}, {}, ABOUT_TO_LEAP},
    {"hop_in",    pounce, 0.42,        {.from_entry = true, .to = Spot::rim, .hop = 30, .land_squash = 0, .in_front = true, .in_front_until = 0.8}, {}, {.sound = {"hop"}}, POSE_ONCE},
    {"drop_in",   peek,   0.2,         {.to = Spot::duck, .ease = Ease::in}, {}, {.reaction = {Reaction::flaps, 1.2, 0.35}, .sound = {"land", 0.4}}, {.shows_paws = false}},
    {"hidden",    peek,   {0.35, 0.6}, {.to = Spot::duck}, {}, {.reaction = {Reaction::squash, 0.5, 0.05}}, {.shows_paws = false}},
    {"sink",      peek,   0.3,         {.to = Spot::peek, .ease = Ease::out}, {}, {.reaction = {Reaction::flaps, 0.4, 0.6}}, {.ears = forward, .eyes = wide}},
    {"peek",      peek,   1.4,         {.to = Spot::peek}, {.fills_time = true}, {}, {.ears = twitch, .eyes = wide, .gaze = sway}},
    {"duck",      peek,   0.25,        {.to = Spot::duck, .ease = Ease::in}, {.chance = 0.55}},
    {"hide",      peek,   {0.6, 1},    {.to = Spot::duck}, {.chance = 0.55, .same_choice_as_steps_back = 1}, {}, {.shows_paws = false}},
    {"pop_up",    peek,   0.22,        {.to = Spot::peek, .ease = Ease::out}, {.chance = 0.55, .same_choice_as_steps_back = 2}, {.reaction = {Reaction::flaps, 0.7, 0.3}, .sound = {"chirp"}}},
    {"peek_more", peek,   0.8,         {.to = Spot::peek}, {}, {}, {.ears = forward, .gaze = sway}},
    {"climb_out", sit,    0.3,         {.to = Spot::rim}},
    {"hop_out",   pounce, 0.42,        {.to = Spot::exit, .hop = 22, .in_front = true}, {}, {.reaction = {Reaction::flaps, 0.8, 0.05}, .sound = {"hop"}}, POSE_ONCE},
    {"shake_off", sit,    0.4,         {}, {}, {}, {.ears = twitch, .tail = swish}},
};
// The Fip loafs at Spot::inside, which is the seat itself, and not at Spot::duck, 24 units below
// it. So it stays in view above the edge of the box while the plan is filled up.
constexpr Step BOX_LOAF_IN[] = {
    {"look_in", sit,    0.35, {.face = Facing::thing, .from_entry = true, .in_front = true}, {}, {}, {.ears = forward, .eyes = wide}},
    {"hop_in",  pounce, 0.42, {.from_entry = true, .to = Spot::rim, .hop = 30, .land_squash = 0, .in_front = true}, {}, {.sound = {"hop"}}, POSE_ONCE},
    {"drop_in", sit,    0.25, {.to = Spot::inside}, {}, {.reaction = {Reaction::flaps, 1, 0.3}, .sound = {"land"}}, {.tail = up, .faces_player = true}},
    {"loaf",    loaf,   1.5,  {.to = Spot::inside}, {.fills_time = true}, {}, {.eyes = half_closed, .faces_player = true}},
    {"sink",    peek,   0.3,  {.to = Spot::peek}},
    {"peek",    peek,   1,    {.to = Spot::peek}, {}, {}, {.ears = twitch, .gaze = sway}},
    {"hop_out", pounce, 0.42, {.to = Spot::exit, .hop = 22, .in_front = true}, {}, {.reaction = {Reaction::flaps, 0.7, 0.05}, .sound = {"hop"}}, POSE_ONCE},
    {"sit",     sit,    0.3},
};
// In BOX_HOP_IN, "hide" and "pop_up" look one and two rows back to "duck", so the three are done
// together or not at all, with a chance of 0.55. A row inserted among them would need new
// distances. Spot::peek and Spot::rim have the same offset in BOX_SPOTS, so "climb_out" changes
// the pose but not the place.
constexpr Variant BOX[] = {
    {.name = "hop_in", .weight = 3, .steps = BOX_HOP_IN},
    {.name = "loaf_in", .weight = 1, .steps = BOX_LOAF_IN},
};

// ---- Beds: the Fip turns round a few times before it sleeps

constexpr Step BED_NEST[] = {
    {"look_at",    sit,     0.3,  {.face = Facing::thing, .from_entry = true, .in_front = true}, {}, {}, {.ears = forward}},
    {"hop_on",     pounce,  0.4,  {.from_entry = true, .to = Spot::rim, .hop = 16, .in_front = true}, {}, {.reaction = {Reaction::dent, 0.6, 0.95}, .sound = {"hop"}}, POSE_ONCE},
    {"step_in",    sit,     0.25, {.to = Spot::nest}, {}, {.reaction = {Reaction::dent, 0.8}}},
    {"knead",      knead,   0.5,  {}, {.repeats = {3, 5}, .chance = 0.9}, {.reaction = {Reaction::dent, 0.25}, .sound = {"purr"}}, {.eyes = half_closed}},
    {"turn",       walk,    0.3,  {.face = Facing::turn_round, .to = {-5, -2}}},
    {"turn",       walk,    0.3,  {.face = Facing::turn_round, .to = {5, -2}}},
    {"turn_again", walk,    0.3,  {.face = Facing::turn_round, .to = {0, 0}}, {.chance = 0.6}},
    {"flop",       curl,    0.3,  {.to = Spot::nest}, {}, {.reaction = {Reaction::dent, 1, 0.2}}},
    {"sleep",      curl,    3,    {}, {.fills_time = true, .beat_secs = 1.3}, {.sign = Sign::z}},
    {"stretch",    stretch, 0.8,  {}, {}, {}, POSE_ONCE},
    {"yawn",       sit,     0.6,  {}, {}, {.sound = {"yawn"}}, YAWNING},
    {"sit",        sit,     0.3},
};
// Hops straight to Spot::nest, without a stop on the rim. With the crouch before the hop, the
// steps add up to 5.52 s. For a plan of 10 s, "sleep" grows by 4.48 s to 7.48 s. Its signs then
// rise from two to six, as they come at 0.65 s and every 1.3 s after that.
constexpr Step BED_FLOP[] = {
    {"hop_on",  pounce,  0.4, {.from_entry = true, .to = Spot::nest, .hop = 16, .in_front = true}, {}, {.reaction = {Reaction::dent, 0.8, 0.95}, .sound = {"hop"}}, POSE_ONCE},
    {"turn",    walk,    0.3, {.face = Facing::turn_round}},
    {"flop",    curl,    0.3, {.to = Spot::nest}, {}, {.reaction = {Reaction::dent, 1, 0.2}}},
    {"sleep",   curl,    3,   {}, {.fills_time = true, .beat_secs = 1.3}, {.sign = Sign::z}},
    {"stretch", stretch, 0.8, {}, {}, {}, POSE_ONCE},
    {"yawn",    sit,     0.6, {}, {}, {.sound = {"yawn"}}, YAWNING},
};
// Under a roof, choose_steps() leaves out "stretch" in both variants, so the yawn follows the
// sleep directly. In BED_NEST, the chance of "knead" is rolled once for all its repeats: there are
// three to five in nine plans out of ten, otherwise none.
constexpr Variant BED[] = {
    {.name = "nest", .weight = 3, .steps = BED_NEST},
    {.name = "flop", .weight = 1, .steps = BED_FLOP},
};

// ---- The cat tree: the Fip hops up from platform to platform, leaps to the top, or climbs the post

constexpr Step TREE_LEVELS[] = {
    {"look_up",    sit,    0.4,         {.face = Facing::thing, .from_entry = true, .in_front = true}, {}, {}, {.ears = forward}},
    {"hop_base",   pounce, 0.35,        {.from_entry = true, .to = Spot::base, .hop = 12}, {}, {.sound = {"hop"}}, POSE_ONCE},
    {"pause_base", sit,    {0.35, 0.6}, {.to = Spot::base}, {}, {}, {.gaze = sway}},
    {"hop_mid",    pounce, 0.38,        {.to = Spot::mid, .hop = 16}, {}, {.reaction = {Reaction::tilt, 0.4, 0.9}, .sound = {"hop"}}, POSE_ONCE},
    {"pause_mid",  sit,    {0.3, 0.55}, {.to = Spot::mid}, {}, {}, {.ears = forward}},
    {"hop_top",    pounce, 0.38,        {.to = Spot::top, .hop = 16}, {}, {.reaction = {Reaction::tilt, 0.6, 0.9}, .sound = {"hop"}}, POSE_ONCE},
    {"perch",      perch,  2,           {.to = Spot::top}, {.fills_time = true}, {}, {.tail = low, .gaze = sway}},
    {"hop_down",   pounce, 0.5,         {.to = Spot::exit, .hop = 14}, {}, {.sound = {"land", 0.9}}, POSE_ONCE},
    {"sit",        sit,    0.3},
};
constexpr Step TREE_LEAP[] = {
    {"size_up",  crouch, {0.6, 0.9}, {.face = Facing::thing, .from_entry = true}, {}, {}, {.eyes = focus, .wiggle = true}},
    {"leap_top", pounce, 0.55,       {.from_entry = true, .to = Spot::top, .hop = 34}, {}, {.reaction = {Reaction::tilt, 1, 0.95}, .sound = {"pounce", 0.9}}, POSE_ONCE},
    {"perch",    perch,  2.2,        {.to = Spot::top}, {.fills_time = true}, {}, {.tail = low, .gaze = sway}},
    {"proud",    sit,    0.5,        {.to = Spot::top}, {.chance = 0.5}, {.sound = {"brrrt"}}},
    {"hop_down", pounce, 0.5,        {.to = Spot::exit, .hop = 16}, {}, {.sound = {"land", 0.9}}, POSE_ONCE},
};
// From Spot::post to Spot::post_high, the Fip rises by 72 - 28 = 44 units, with a scratch at about
// 0.13 s and then every 0.25 s, four in all. The hops of 8 units are below LOW_HOP and get a
// crouch of 0.06 s. "hop_mid" is a stop on the way down in half of the plans.
constexpr Step TREE_CLIMB[] = {
    {"to_post",  walk,   0.35, {.face = Facing::as_thing, .from_entry = true, .to = Spot::post}},
    {"climb",    climb,  1,    {.face = Facing::as_thing, .to = Spot::post_high}, {.beat_secs = 0.25}, {.sound = {"scratch"}}, {.pose_progress = cycle}},
    {"scramble", pounce, 0.35, {.to = Spot::top, .hop = 8}, {}, {.reaction = {Reaction::tilt, 0.6, 0.9}}},
    {"perch",    perch,  2,    {.to = Spot::top}, {.fills_time = true}, {}, {.tail = low, .gaze = sway}},
    {"hop_mid",  pounce, 0.35, {.to = Spot::mid, .hop = 8}, {.chance = 0.5}},
    {"hop_down", pounce, 0.5,  {.to = Spot::exit, .hop = 14}, {}, {.sound = {"land", 0.9}}, POSE_ONCE},
};
// The weights add up to 10, so the shares are 45%, 35% and 20%. Until "big_leap" is learned, the
// other two share 6.5, which gives "levels" about 69%. In TREE_LEVELS, the base, the middle and
// the top lie 38 units apart in height, so the two upper hops can be equal.
constexpr Variant TREE[] = {
    {.name = "levels", .weight = 4.5, .steps = TREE_LEVELS},
    {.name = "leap", .weight = 3.5, .steps = TREE_LEAP, .trick = "big_leap"},
    {.name = "climb", .weight = 2, .steps = TREE_CLIMB},
};

// ---- Windows: the Fip watches the birds

constexpr Step WINDOW_SILL[] = {
    {"look_up",  sit,     0.45,     {}, {}, {}, {.ears = forward, .eyes = wide}},
    {"crouch",   crouch,  0.35,     {}, {}, {}, {.wiggle = true}},
    {"hop_sill", pounce,  0.45,     {.face = Facing::right, .to = Spot::sill, .hop = 18}, {}, {.reaction = {Reaction::birds, 1, 0.9}, .sound = {"hop"}}, POSE_ONCE},
    {"chatter",  chatter, 3,        {.face = Facing::right, .to = Spot::sill}, {.fills_time = true, .beat_secs = 0.9}, {.sound = {"chatter"}},
     {.ears = forward, .eyes = wide, .tail = flick, .pose_progress = cycle}},
    {"watch",    sit,     {0.6, 1}, {.to = Spot::sill}, {}, {}, {.tail = swish, .gaze = sway}},
    {"hop_down", pounce,  0.45,     {.to = Spot::home, .hop = 10}, {}, {.sound = {"land", 0.9}}, POSE_ONCE},
};
constexpr Step WINDOW_BELOW[] = {
    {"look_up",   sit,     0.4, {}, {}, {.reaction = {Reaction::birds}}, {.ears = forward}},
    {"chatter",   chatter, 2.5, {}, {.fills_time = true, .beat_secs = 0.9}, {.sound = {"chatter"}}, {.eyes = wide, .tail = flick, .pose_progress = cycle}},
    {"paw_glass", rear,    0.9, {}, {.beat_secs = 0.3, .chance = 0.6}, {}, PAWING},
    {"sit",       sit,     0.5, {}, {}, {}, {.tail = swish}},
};
// Three plans in four use the sill. There, the step "crouch" shortens the crouch of "hop_sill" to
// 0.05 s, while "hop_down" with its 10 units gets 0.06 s.
constexpr Variant WINDOW[] = {
    {.name = "sill", .weight = 3, .steps = WINDOW_SILL},
    {.name = "below", .weight = 1, .steps = WINDOW_BELOW},
};

// ---- Scratching posts

constexpr Step SCRATCH_SCRATCH[] = {
    {"rear",    rear,    0.3,  {.face = Facing::thing, .to = {14, 0}}, {}, {}, {.swipe_progress = 0}},
    {"scratch", scratch, 1.8,  {.to = {26, 0}}, {.fills_time = true, .beat_secs = 0.22}, {.reaction = {Reaction::shred, 0.6}, .sound = {"scratch"}}, {.ears = flat, .swipe_progress = swipe, .alternates_paws = true}},
    {"stretch", stretch, 0.8,  {.to = {4, 0}}, {}, {}, POSE_ONCE},
    {"sit",     sit,     0.35, {.to = Spot::home}},
};
// The first step also turns the Fip to the post. The table adds up to 2.75 s; for a plan of 5 s,
// "scratch" gets the missing 2.25 s and lasts 3.85 s.
constexpr Step SCRATCH_STRETCH_FIRST[] = {
    {"stretch", stretch, 0.8,  {.face = Facing::thing}, {}, {}, POSE_ONCE},
    {"scratch", scratch, 1.6,  {.to = {26, 0}}, {.fills_time = true, .beat_secs = 0.22}, {.reaction = {Reaction::shred, 0.6}, .sound = {"scratch"}}, PAWING},
    {"sit",     sit,     0.35, {.to = Spot::home}, {}, {}, {.tail = up}},
};
// The beat of 0.22 s sets both the sound and the shredding, about eight times in the 1.8 s of
// SCRATCH_SCRATCH. A change to the beat thus also changes how often the post reacts.
constexpr Variant SCRATCH[] = {
    {.name = "scratch", .weight = 3, .steps = SCRATCH_SCRATCH},
    {.name = "stretch_first", .weight = 1, .steps = SCRATCH_STRETCH_FIRST},
};

// ---- Food bowls

constexpr Step EAT_EAT[] = {
    {"sniff",     eat,   0.5, {.face = Facing::thing, .to = {6, 0}, .tilt = 0.2}, {.chance = 0.4}, {.sign = Sign::sniff}},
    {"eat",       eat,   3,   {.to = {8, 0}, .tilt = 0.18, .bob = {1.5, 8}}, {.fills_time = true, .beat_secs = 0.33}, {.sound = {"crunch"}, .sign = Sign::nom}},
    {"lick_lips", sit,   0.6, {.to = Spot::home}, {}, {}, {.eyes = half_closed}},
    {"groom",     groom, 0.8, {}, {.chance = 0.4}, {}, {.pose_progress = slow_cycle}},
};
// With a single variant, the weight doesn't matter, though choose_variant() still draws a number.
// Each beat of "eat" gives a crunch and a sign together, nine times in 3 s. "sniff" and "groom"
// are rolled separately, each with a chance of 0.4, so 36% of the plans have neither.
constexpr Variant EAT[] = {
    {.name = "eat", .weight = 3, .steps = EAT_EAT},
};

// ---- Water bowls: the Fip laps, or dips a paw in first

constexpr Step DRINK_LAP[] = {
    {"lap", drink, 2.6, {.face = Facing::thing, .to = {8, 0}, .tilt = 0.2, .bob = {1, 12}}, {.fills_time = true, .beat_secs = 0.25}, {.reaction = {Reaction::ripple, 0.3}, .sound = {"lap"}}},
    {"sit", sit,   0.4, {.to = Spot::home}},
};
// The paw causes the ripple here, once; the laps that follow have a sound but no reaction. The
// steps add up to 3.7 s, and beyond that the lapping alone grows.
constexpr Step DRINK_PAW_DIP[] = {
    {"look",     sit,   0.4, {.face = Facing::thing}, {}, {}, {.eyes = wide}},
    {"paw_dip",  swat,  0.5, {.to = {6, 0}}, {}, {.reaction = {Reaction::ripple, 1, 0.6}, .sound = {"lap", 0.6}}},
    {"lick_paw", groom, 0.9, {.to = Spot::home}, {}, {}, {.pose_progress = slow_cycle}},
    {"lap",      drink, 1.6, {.to = {8, 0}, .tilt = 0.2, .bob = {1, 12}}, {.fills_time = true, .beat_secs = 0.25}, {.sound = {"lap"}}},
    {"sit",      sit,   0.3, {.to = Spot::home}},
};
constexpr Variant DRINK[] = {
    {.name = "lap", .weight = 3, .steps = DRINK_LAP},
    {.name = "paw_dip", .weight = 1, .steps = DRINK_PAW_DIP},
};

// ---- Rugs

constexpr Step RUG_KNEAD[] = {
    {"knead", knead, 2.4, {}, {.fills_time = true, .beat_secs = 1.2}, {.sound = {"purr"}, .sign = Sign::heart}, {.eyes = half_closed}},
    {"loaf",  loaf,  0.8, {}, {}, {}, {.eyes = half_closed}},
};
constexpr Step RUG_ROLL[] = {
    {"flop",   roll, 0.35, {}, {}, {}, {.pose_progress = 0}},
    {"roll",   roll, 2,    {}, {.fills_time = true, .beat_secs = 1}, {.sign = Sign::heart}, {.pose_progress = cycle}},
    {"sit_up", sit,  0.4,  {}, {}, {}, {.tail = swish}},
};
// The step that fills time comes first, so an extended plan delays the fright instead of drawing
// it out. This kneading has neither beats nor cues and stays silent, unlike the one in RUG_KNEAD.
constexpr Step RUG_ZOOMIES[] = {
    {"knead",  knead,  1.4, {}, {.fills_time = true}, {}, {.eyes = half_closed}},
    {"freeze", crouch, 0.5, {}, {}, {}, {.ears = flat, .eyes = wide, .tail = puff}},
    {"wiggle", crouch, 0.4, {}, {}, {}, {.tail = puff, .wiggle = true}},
};
// Until the trick "zoomies" is learned, the draw is between 3 and 2, or 60% and 40%. make_plan()
// doesn't act on `dashes_after`; the caller finds it through the plan's pointer to the variant.
constexpr Variant RUG[] = {
    {.name = "knead", .weight = 3, .steps = RUG_KNEAD},
    {.name = "roll", .weight = 2, .steps = RUG_ROLL},
    {.name = "zoomies", .weight = 1, .steps = RUG_ZOOMIES, .trick = "zoomies", .dashes_after = true},
};

// ---- Catnip

constexpr Step CATNIP_NIP_ROLL[] = {
    {"sniff",  crouch, 0.8, {.face = Facing::thing, .to = {6, -2}, .tilt = 0.1}, {}, {.sign = Sign::sniff}},
    {"rub",    sit,    0.6, {.to = {8, 0}, .tilt = 0.2}, {.beat_secs = 0.3}, {.reaction = {Reaction::sway, 0.5}}, {.eyes = half_closed}},
    {"roll",   roll,   1.6, {}, {.fills_time = true}, {.sign = Sign::heart}, {.eyes = half_closed, .pose_progress = cycle}},
    {"freeze", crouch, 0.4, {.to = Spot::home}, {}, {}, {.ears = flat, .eyes = wide, .tail = puff}},
};
// "rub" sways the plant on beats, at 0.15 and 0.45 s. "roll" has no beats, so its heart appears
// once, at 0.3 of the step: after 0.48 s in the table's 1.6 s, and later if the step is extended.
constexpr Variant CATNIP[] = {
    {.name = "nip_roll", .weight = 1, .steps = CATNIP_NIP_ROLL, .dashes_after = true},
};

// ---- Plants

constexpr Step PLANT_NIBBLE[] = {
    {"sniff",  crouch, 0.8, {.face = Facing::thing, .to = {6, -2}, .tilt = 0.1}, {}, {.sign = Sign::sniff}},
    {"nibble", sit,    1,   {.to = {8, 0}, .bob = {1.2, 10}}, {.fills_time = true, .beat_secs = 0.4}, {.reaction = {Reaction::sway, 0.4}}},
    {"sit",    sit,    0.4, {.to = Spot::home}, {}, {}, {.ears = twitch}},
};
// The sign of "sniff" appears at 0.3 of its 0.7 s, so after 0.21 s. Extra time goes to the
// batting, where each beat gives a swat and a sway together.
constexpr Step PLANT_BAT_LEAF[] = {
    {"sniff", crouch, 0.7, {.face = Facing::thing, .to = {6, -2}, .tilt = 0.1}, {}, {.sign = Sign::sniff}},
    {"bat",   swat,   1,   {.to = {6, 0}}, {.fills_time = true, .beat_secs = 0.4}, {.reaction = {Reaction::sway, 0.9}, .sound = {"swat"}}},
    {"look",  sit,    0.5, {.to = Spot::home}, {}, {}, {.gaze = sway}},
};
// Two plans in three nibble. Both tables add up to 2.2 s, so the choice doesn't change the length
// of a plan.
constexpr Variant PLANT[] = {
    {.name = "nibble", .weight = 2, .steps = PLANT_NIBBLE},
    {.name = "bat_leaf", .weight = 1, .steps = PLANT_BAT_LEAF},
};

// ---- A television that shows birds

constexpr Step TV_WATCH[] = {
    {"watch",   sit,     3,   {.face = Facing::thing}, {.fills_time = true}, {}, {.ears = forward, .tail = flick, .gaze = sway}},
    {"chatter", chatter, 0.8, {}, {.chance = 0.5}, {.sound = {"chatter"}}, {.pose_progress = cycle}},
};
// Two steps are called "watch", but the first one fills time. In a long plan, the Fip therefore
// watches for longer and then paws at the screen, and the end stays brisk.
constexpr Step TV_PAW_SCREEN[] = {
    {"watch",      sit,  1.4, {.face = Facing::thing}, {.fills_time = true}, {}, {.ears = forward, .gaze = sway}},
    {"paw_screen", rear, 1,   {.to = {16, 0}}, {.beat_secs = 0.4}, {.reaction = {Reaction::screen}, .sound = {"swat"}}, PAWING},
    {"watch",      sit,  0.8, {.to = Spot::home}, {}, {}, {.gaze = sway}},
};
// In TV_WATCH, "chatter" has no beats and a chance of 0.5. So there is one chatter at most, and it
// comes after all the watching.
constexpr Variant TV[] = {
    {.name = "watch", .weight = 2, .steps = TV_WATCH},
    {.name = "paw_screen", .weight = 1, .steps = TV_PAW_SCREEN},
};

// ---- Things that have no use

constexpr Step SIT_SIT[] = {
    {"sit", sit, 2, {}, {.fills_time = true}},
};
// act_for_thing() returns this activity for things without a use. Its one step fills time, so it
// lasts as long as asked, but at least 2 s.
constexpr Variant SIT[] = {
    {.name = "sit", .weight = 1, .steps = SIT_SIT},
};

// ---- SelfAct::groom

constexpr Step SELF_GROOM_FACE[] = {
    {"lick_paw",  groom, 1.2, {}, {}, {}, {.eyes = closed, .pose_progress = slow_cycle}},
    {"wash_face", groom, 1.4, {}, {.fills_time = true}, {}, {.eyes = half_closed, .pose_progress = slow_cycle}},
    {"sit",       sit,   0.3},
};
// The shake at the end keeps its 0.4 s. For a plan of 6 s, "groom" gets the missing 3.6 s and
// lasts 5.6 s.
constexpr Step SELF_GROOM_QUICK[] = {
    {"groom", groom, 2,   {}, {.fills_time = true}, {}, {.eyes = closed, .pose_progress = slow_cycle}},
    {"shake", sit,   0.4, {}, {}, {}, {.ears = twitch}},
};
// Two plans in three wash the face. There, "wash_face" grows and "lick_paw" doesn't, so the
// licking stays a short beginning.
constexpr Variant SELF_GROOM[] = {
    {.name = "face", .weight = 2, .steps = SELF_GROOM_FACE},
    {.name = "quick", .weight = 1, .steps = SELF_GROOM_QUICK},
};

// ---- SelfAct::look

constexpr Step SELF_LOOK_LOOK[] = {
    {"look_a", sit, 1.2, {.face = Facing::right}, {}, {}, {.ears = forward, .gaze = sway}},
    {"look_b", sit, 1.2, {.face = Facing::left}, {.fills_time = true}, {}, {.ears = twitch, .gaze = sway}},
};
// The two looks are equally long in the table, but "look_b" alone is extended: in a plan of 5 s,
// the Fip looks right for 1.2 s and left for 3.8 s.
constexpr Variant SELF_LOOK[] = {
    {.name = "look", .weight = 1, .steps = SELF_LOOK_LOOK},
};

// ---- SelfAct::nap: on the floor, or wherever the Fip is

constexpr Step SELF_NAP_NAP[] = {
    {"turn",    walk,    0.3, {.face = Facing::turn_round}},
    {"flop",    curl,    0.3},
    {"sleep",   curl,    4,   {}, {.fills_time = true, .beat_secs = 1.3}, {.sign = Sign::z}},
    {"stretch", stretch, 0.7, {}, {}, {}, POSE_ONCE},
};
// The nap takes 5.3 s, or 4.6 s under a roof, where the stretch is left out. If a longer plan is
// asked for, "sleep" makes up the difference, so the whole is equally long in both cases.
constexpr Variant SELF_NAP[] = {
    {.name = "nap", .weight = 1, .steps = SELF_NAP_NAP},
};

// ---- SelfAct::wand: the human plays with the Fip

constexpr Step SELF_WAND_LEAP[] = {
    {"wiggle", crouch, {0.6, 1.1}, {}, {}, {}, ABOUT_TO_LEAP},
    {"leap",   pounce, 0.45,       {.hop = 24}, {}, {.sound = {"pounce", 0.5}}},
    {"swat",   rear,   1.6,        {}, {.fills_time = true, .beat_secs = 0.3}, {.sound = {"swat"}}, PAWING},
    {"leap2",  pounce, 0.45,       {.hop = 22}, {}, {.sound = {"pounce", 0.5}}},
};
// The crouched "watch" leads straight into the leap, which thus lasts 0.45 + 0.05 = 0.5 s. That
// gives 2.8 s in all; more swats fill the rest.
constexpr Step SELF_WAND_CHASE[] = {
    {"watch", crouch, 0.5,  {}, {}, {}, {.eyes = focus, .wiggle = true}},
    {"leap",  pounce, 0.45, {.hop = 28}, {}, {.sound = {"pounce", 0.5}}},
    {"swat",  swat,   1.8,  {}, {.fills_time = true, .beat_secs = 0.35}, {.sound = {"swat"}}},
};
// The weights are equal, so each variant comes up half of the time. In SELF_WAND_LEAP, the first
// leap follows a crouch and takes 0.5 s, while the second follows the swats and takes 0.57 s.
constexpr Variant SELF_WAND[] = {
    {.name = "leap", .weight = 1, .steps = SELF_WAND_LEAP},
    {.name = "chase", .weight = 1, .steps = SELF_WAND_CHASE},
};

// ---- SelfAct::cuddle: the human strokes the Fip

constexpr Step SELF_CUDDLE_CUDDLE[] = {
    {"lean_in", sit, 2.6, {}, {.fills_time = true, .beat_secs = 0.6}, {.sound = {"purr"}, .sign = Sign::heart}, {.eyes = half_closed, .tail = up}},
};
// Purr and heart come together on the beats, at 0.3 s and then every 0.6 s: four times in 2.6 s. A
// longer cuddle has more of them at the same pace.
constexpr Variant SELF_CUDDLE[] = {
    {.name = "cuddle", .weight = 1, .steps = SELF_CUDDLE_CUDDLE},
};

// ---- SelfAct::loaf: the Fip lies with its paws tucked in

constexpr Step SELF_LOAF_LOAF[] = {
    {"settle", loaf, 3,   {}, {.fills_time = true}, {}, {.eyes = half_closed}},
    {"blink",  loaf, 0.6, {}, {}, {}, {.eyes = closed}},
};
// The blink comes last and has a fixed length, so even in a long plan the eyes are closed just for
// the final 0.6 s.
constexpr Variant SELF_LOAF[] = {
    {.name = "loaf", .weight = 1, .steps = SELF_LOAF_LOAF},
};

// ---- SelfAct::stretch

constexpr Step SELF_STRETCH_STRETCH[] = {
    {"stretch", stretch, 1,   {}, {}, {}, POSE_ONCE},
    {"yawn",    sit,     0.6, {}, {.chance = 0.6}, {.sound = {"yawn"}}, YAWNING},
    {"groom",   groom,   0.9, {}, {.chance = 0.5}, {}, {.pose_progress = slow_cycle}},
};
// No step fills time, so extend() leaves the plan as it is: 1 s for the stretch alone, up to 2.5 s
// with the yawn and the grooming. These two are rolled separately, so 30% of the plans have both.
constexpr Variant SELF_STRETCH[] = {
    {.name = "stretch", .weight = 1, .steps = SELF_STRETCH_STRETCH},
};

// ---- SelfAct::tailchase

constexpr Step SELF_TAILCHASE_SPIN[] = {
    {"spot_tail", crouch, 0.5,  {}, {}, {}, {.eyes = wide, .wiggle = true}},
    {"spin",      walk,   0.24, {.face = Facing::turn_round, .to = {0, -2}}, {.repeats = {5, 8}}},
    {"dizzy",     sit,    0.8,  {.to = Spot::home}, {}, {.sound = {"chirp"}}, {.ears = twitch, .gaze = sway}},
};
constexpr Variant SELF_TAILCHASE[] = {
    {.name = "spin", .weight = 1, .steps = SELF_TAILCHASE_SPIN},
};

// ---- SelfAct::sunbeam: the Fip lies in the sun

constexpr Step SELF_SUNBEAM_BASK[] = {
    {"turn",    walk,    0.3, {.face = Facing::turn_round}},
    {"lie",     lie,     3.5, {}, {.fills_time = true, .beat_secs = 1.6}, {.sound = {"purr"}}, {.eyes = closed}},
    {"stretch", stretch, 0.7, {}, {}, {}, POSE_ONCE},
};
// The roll has no beats and no cues, so a longer plan is a longer quiet roll before the Fip sits
// up.
constexpr Step SELF_SUNBEAM_ROLL[] = {
    {"roll", roll, 3,   {}, {.fills_time = true}, {}, {.eyes = half_closed, .pose_progress = cycle}},
    {"sit",  sit,  0.4},
};
// Basking is twice as likely as rolling. Its purrs are far apart, at 0.8 and 2.4 s of the 3.5 s. A
// roof removes its stretch but changes nothing in the roll.
constexpr Variant SELF_SUNBEAM[] = {
    {.name = "bask", .weight = 2, .steps = SELF_SUNBEAM_BASK},
    {.name = "roll", .weight = 1, .steps = SELF_SUNBEAM_ROLL},
};

// ---- SelfAct::stare: the Fip stares at nothing, takes fright and runs

constexpr Step SELF_STARE_STARE_BOLT[] = {
    {"stare",  sit,    {1.4, 2.2}, {}, {}, {}, {.ears = forward, .eyes = wide, .gaze = 0.6}},
    {"freeze", crouch, 0.4,        {}, {}, {}, {.ears = flat, .eyes = wide, .tail = puff}},
};
// Nothing here fills time, so the plan lasts 1.8 to 2.6 s, whatever is asked for. The frozen
// crouch is the last step; the dash is no step of the plan, and `dashes_after` is what tells the
// caller of it.
constexpr Variant SELF_STARE[] = {
    {.name = "stare_bolt", .weight = 1, .steps = SELF_STARE_STARE_BOLT, .dashes_after = true},
};

// ---- SelfAct::blink: the Fip blinks slowly at the player, to show affection

constexpr Step SELF_BLINK_SLOW_BLINK[] = {
    {"look_at_you", sit, 0.8, {}, {}, {}, {.eyes = wide, .gaze = 0}},
    {"slow_blink",  sit, 1.2, {}, {}, {.sign = Sign::heart}, {.eyes = half_closed}},
    {"content",     sit, 0.8, {}, {}, {}, {.tail = up}},
};
// Fixed at 2.8 s, as no step fills time. The heart comes once, at 0.3 of "slow_blink", which is
// 0.36 s into it.
constexpr Variant SELF_BLINK[] = {
    {.name = "slow_blink", .weight = 1, .steps = SELF_BLINK_SLOW_BLINK},
};

// ---- SelfAct::sprawl: the Fip sleeps on its back

constexpr Step SELF_SPRAWL_SPRAWL[] = {
    {"yawn",    sit,  0.6,  {}, {}, {.sound = {"yawn"}}, YAWNING},
    {"flop",    roll, 0.35, {}, {}, {}, {.pose_progress = 0}},
    {"sprawl",  roll, 3.2,  {}, {.fills_time = true, .beat_secs = 1.4}, {.sign = Sign::z}, {.eyes = closed, .pose_progress = 0.5}},
    {"wriggle", roll, 0.6,  {}, {}, {}, {.eyes = half_closed, .pose_progress = cycle}},
    {"sit_up",  sit,  0.4},
};
// Three steps in a row have the pose `roll` and differ in its progress: it is held at 0 for the
// flop and at 0.5 for the sleep, and moves again in "wriggle". The signs come at 0.7 and 2.1 s of
// the sleep.
constexpr Variant SELF_SPRAWL[] = {
    {.name = "sprawl", .weight = 1, .steps = SELF_SPRAWL_SPRAWL},
};

// ---- SelfAct::tap: the Fip responds to a tap by the player. Its personality and mood influence the choice

constexpr Step SELF_TAP_FRONT_BLINK[] = {
    {"turn_to_you", front, 0.24, {}, {}, {.sound = {"brrrt"}}, {.ears = forward, .tail = up}},
    {"look_at_you", front, 0.4,  {}, {}, {}, KEEN},
    {"slow_blink",  front, 0.7,  {}, {}, {.sound = {"purr", 0.2}, .sign = Sign::heart}, {.eyes = closed, .tail = up}},
    {"purr",        front, 0.9,  {}, {.fills_time = true, .beat_secs = 0.45}, {.sign = Sign::heart}, {.eyes = half_closed, .tail = up}},
    {"turn_back",   sit,   0.24, {}, {}, {}, {.tail = up}},
};
// Two steps are called "bump", and the second goes a little further and tilts more. "ease_back"
// has to stay between them, or they would look like one long push. "rub" has its first beat after
// 0.25 s, so its 0.6 s show one heart.
constexpr Step SELF_TAP_HEAD_BUMP[] = {
    {"notice",    sit, 0.22, {.face = Facing::finger}, {}, {.sound = {"brrrt"}}, KEEN},
    {"bump",      sit, 0.3,  {.to = {7, -1}, .tilt = 0.2}, {}, {.sign = Sign::heart}, {.ears = forward, .eyes = closed, .tail = up}},
    {"ease_back", sit, 0.22, {.to = {1, 0}}, {}, {}, {.ears = forward, .eyes = half_closed, .tail = up}},
    {"bump",      sit, 0.3,  {.to = {8, -1}, .tilt = 0.24}, {}, {.sound = {"purr"}}, {.ears = forward, .eyes = closed, .tail = up}},
    {"rub",       sit, 0.6,  {.to = {4, 0}, .tilt = 0.08}, {.fills_time = true, .beat_secs = 0.5}, {.sign = Sign::heart}, {.eyes = half_closed, .tail = up}},
    {"settle",    sit, 0.25, {.to = Spot::home}, {}, {}, {.tail = up}},
};
// "hop" gets a crouch of 0.12 s by the general rule, while "hop_again" sets its own of 0.06 s, so
// they last 0.46 and 0.34 s. The table gives 1.26 s without the second hop and 1.6 s with it.
constexpr Step SELF_TAP_HAPPY_HOP[] = {
    {"perk_up",   sit, 0.2,  {}, {}, {.sound = {"brrrt"}}, KEEN},
    {"hop",       sit, 0.34, {.hop = 16}, {}, {}, KEEN},
    {"hop_again", sit, 0.28, {.hop = 9, .crouch = 0.06}, {.chance = 0.6}, {}, {.eyes = half_closed, .tail = up}},
    {"proud",     sit, 0.6,  {}, {.fills_time = true}, {.sign = Sign::heart}, {.eyes = half_closed, .tail = up}},
};
// "trill" has no beats, so a longer plan doesn't repeat its sound or its sign. The sign comes at
// 0.3 of the step, after 0.24 s of the table's 0.8 s.
constexpr Step SELF_TAP_CHIRP_TAIL[] = {
    {"chirp",   sit, 0.3, {.face = Facing::finger}, {}, {.sound = {"brrrt"}}, KEEN},
    {"trill",   sit, 0.8, {.bob = {1.2, 6}}, {.fills_time = true}, {.sound = {"chirp", 0.25}, .sign = Sign::prrt}, {.ears = forward, .tail = flick, .gaze = 0.35}},
    {"tail_up", sit, 0.4, {}, {}, {}, {.eyes = half_closed, .tail = up}},
};
// Takes 2.2 s and can't be extended, as no step fills time. As in RUG_ROLL, "flop" holds the pose
// at its start before it begins to move.
constexpr Step SELF_TAP_ROLL_OVER[] = {
    {"brrrt",    sit,  0.3, {}, {}, {.sound = {"brrrt"}}},
    {"flop",     roll, 0.3, {}, {}, {}, {.pose_progress = 0}},
    {"belly_up", roll, 1.2, {}, {}, {.sign = Sign::heart}, {.eyes = half_closed, .pose_progress = cycle}},
    {"sit_up",   sit,  0.4},
};
// "swat" is done two or three times, with equal chances, because 2 + random() is rounded up from a
// half. Each time is a step with its own sound. The table gives 1.64 or 1.94 s.
constexpr Step SELF_TAP_SWAT[] = {
    {"ears_back", sit,  0.16, {.face = Facing::finger}, {}, {.sound = {"brrrt"}}, {.ears = flat, .eyes = wide, .tail = flick}},
    {"rear",      rear, 0.16, {.to = {3, 0}}, {}, {}, {.eyes = wide, .swipe_progress = 0}},
    {"swat",      rear, 0.3,  {.to = {4, 0}}, {.repeats = {2, 3}}, {.sound = {"swat", 0.4}}, {.ears = forward, .eyes = focus, .swipe_progress = swipe, .alternates_paws = true}},
    {"drop",      sit,  0.22, {.to = Spot::home}, {}, {}, {.tail = flick}},
    {"pleased",   sit,  0.5,  {}, {.fills_time = true}, {.sign = Sign::heart}, {.eyes = half_closed, .tail = up}},
};
// Trait and mood multiply the weights: for a cuddly, content Fip, "front_blink" counts 3 × 2.2 ×
// 1.6 = 10.56. "swat" is left out on a first tap. When the Fip is tapped again, it joins the other
// five with its weight of 1, so it becomes possible but not certain.
constexpr Variant SELF_TAP[] = {
    {.name = "front_blink", .weight = 3, .steps = SELF_TAP_FRONT_BLINK, .weight_factors = {.cuddly = 2.2, .sleepy = 2, .content = 1.6}},
    {.name = "head_bump", .weight = 2.5, .steps = SELF_TAP_HEAD_BUMP, .weight_factors = {.cuddly = 2, .curious = 1.3, .lonely = 2.2}},
    {.name = "happy_hop", .weight = 2, .steps = SELF_TAP_HAPPY_HOP, .weight_factors = {.chaotic = 2.5, .curious = 1.3, .content = 1.5}},
    {.name = "chirp_tail", .weight = 2, .steps = SELF_TAP_CHIRP_TAIL, .weight_factors = {.chaotic = 1.2, .curious = 2, .sneaky = 1.5}},
    {.name = "roll_over", .weight = 1.5, .steps = SELF_TAP_ROLL_OVER, .weight_factors = {.cuddly = 1.3, .sleepy = 2, .content = 1.4}},
    {.name = "swat", .weight = 1, .steps = SELF_TAP_SWAT, .for_repeated_tap = true},
};

// ---- All activities, in the order of Act

constexpr struct {
    // Has to be unique, because find_act() returns the first match. The prefix "self_" keeps these
    // apart from the activities with things.
    std::string_view name;
    // Refers to the tables above, which exist for the whole run of the program, so the span stays
    // valid.
    std::span<const Variant> variants;
} ACTS[] = {
    {"feather", FEATHER}, {"ribbon", RIBBON}, {"ball", BALL}, {"box", BOX}, {"bed", BED}, {"tree", TREE}, {"window", WINDOW}, {"scratch", SCRATCH},
    {"eat", EAT}, {"drink", DRINK}, {"rug", RUG}, {"catnip", CATNIP}, {"plant", PLANT}, {"tv", TV}, {"sit", SIT}, {"self_groom", SELF_GROOM},
    {"self_look", SELF_LOOK}, {"self_nap", SELF_NAP}, {"self_wand", SELF_WAND}, {"self_cuddle", SELF_CUDDLE}, {"self_loaf", SELF_LOAF},
    {"self_stretch", SELF_STRETCH}, {"self_tailchase", SELF_TAILCHASE}, {"self_sunbeam", SELF_SUNBEAM}, {"self_stare", SELF_STARE},
    {"self_blink", SELF_BLINK}, {"self_sprawl", SELF_SPRAWL}, {"self_tap", SELF_TAP},
};
// Catches a missing or an extra row when compiling, but not two rows in the wrong order: each Act
// would then get the name and variants of the other. Act::count has to stay the last value of the
// enum.
static_assert(std::size(ACTS) == size_t(Act::count), "every Act needs a row in ACTS");

}  // namespace

// The index isn't checked, so Act::count must not be passed. The same holds for variants().
std::string_view act_name(Act act) { return ACTS[size_t(act)].name; }

// The inverse of act_name(). The name has to match exactly, and an unknown one gives an empty
// result.
std::optional<Act> find_act(std::string_view name) {
    const auto* found = std::ranges::find(ACTS, name, [](const auto& row) { return row.name; });
    // Without this test, an unknown name would give the position after the last row, which is
    // Act::count.
    if (found == std::end(ACTS)) return {};
    // The position of the row is the value of the Act: "ribbon" is in the second row, so the
    // difference is 1.
    return Act(found - ACTS);
}

// The span covers the constant table itself, not a copy, which is why an ActPlan can keep pointers
// to a variant and its steps.
std::span<const Variant> variants(Act act) { return ACTS[size_t(act)].variants; }

}  // namespace tuft::den
