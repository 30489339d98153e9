#pragma once

#include <string_view>

// What the made-up players are called. Their ids choose from these lists: a change renames the friends that players
// have. A nickname has room for 12 letters or 6 full-width characters.
namespace localservice {

struct Name {
  std::string_view In(bool isJapanese) const { return isJapanese ? japanese : english; }

  std::string_view japanese, english;
};

// clang-format off
/// Men, then women.
inline constexpr Name NICKNAMES[2][32] = {
    {{"たろう", "Tom"},     {"けんた", "Kenny"},   {"ゆうじ", "Eugene"},  {"そうた", "Sonny"},
     {"ごろう", "Gordon"},  {"はると", "Harry"},   {"りく", "Rick"},      {"だいち", "Dave"},
     {"まさる", "Marcus"},  {"しんご", "Simon"},   {"てつや", "Ted"},     {"のぶお", "Noah"},
     {"ひろし", "Henry"},   {"かずま", "Carl"},    {"じゅん", "Julian"},  {"こうへい", "Cole"},
     {"いさむ", "Isaac"},   {"おさむ", "Oscar"},   {"わたる", "Walter"},  {"えいじ", "Eddie"},
     {"ぶんた", "Bruno"},   {"げん", "Glen"},      {"らいた", "Ralph"},   {"ふみや", "Felix"},
     {"くまきち", "Big Bear"}, {"ねぼすけ", "Sleepyhead"}, {"カレー王", "Curry King"}, {"ドット職人", "Pixel Pat"},
     {"とうふ", "Tofu"},    {"おやかた", "Chief"}, {"メガネ", "Specs"},   {"ぽんた", "Buster"}},
    {{"はなこ", "Hannah"},  {"さくら", "Sarah"},   {"みお", "Mina"},      {"ゆい", "Yvonne"},
     {"あかり", "Alice"},   {"りん", "Lynn"},      {"なつみ", "Natalie"}, {"えみ", "Emmy"},
     {"かえで", "Kate"},    {"ちひろ", "Chloe"},   {"まい", "Maya"},      {"のぞみ", "Nora"},
     {"るり", "Ruby"},      {"すず", "Susie"},     {"ともこ", "Tina"},    {"ひなた", "Holly"},
     {"れいな", "Rena"},    {"ことね", "Cora"},    {"いずみ", "Izzy"},    {"わかば", "Wendy"},
     {"ふうか", "Fiona"},   {"めぐみ", "Meg"},     {"あんず", "April"},   {"しおり", "Sheila"},
     {"こむぎ", "Biscuit"}, {"みかん", "Clementine"}, {"よふかし", "Night Owl"}, {"プリン姫", "Pudding"},
     {"もちこ", "Mochi"},   {"おかみ", "Captain"}, {"リボン", "Ribbon"},  {"たまこ", "Kitty"}},
};

/// A company's name is one of each.
inline constexpr Name COMPANY_HEADS[] = {
    {"どんぐり", "Acorn"},   {"こもれび", "Sunny"},   {"みかづき", "Moon"},    {"かたつむり", "Snail"},
    {"そよかぜ", "Breeze"},  {"やかん", "Kettle"},    {"ひよこ", "Chick"},     {"ちょうちん", "Lamp"},
    {"こいし", "Pebble"},    {"らっこ", "Otter"},     {"かぶら", "Turnip"},    {"えんとつ", "Attic"},
    {"つみき", "Block"},     {"わたぐも", "Cloud"},   {"もぐら", "Mole"},      {"ほおずき", "Berry"},
    {"てぶくろ", "Mitten"},  {"おはじき", "Marble"},  {"たけのこ", "Sprout"},  {"うたたね", "Nap"},
};
inline constexpr Name COMPANY_TAILS[] = {
    {"堂", " House"}, {"社", " Co."}, {"工房", " Works"}, {"ラボ", " Lab"}, {"企画", " Games"}, {"電算", " Soft"},
};
// clang-format on

}  // namespace localservice
