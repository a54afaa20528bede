#pragma once
#include "config/Table.h"

// Rows of Config/Extend/ about the campaign and its economy, and of Config/Language/.

// A challenge scenario.
struct XMLDataFuben {
    Naming<Targets::City> City;  // attacking it opens the challenge
    int Index = 0;               // the era that is played
    Naming<Targets::Item> Thing; // used up on entering
    std::string ToCity;          // of that era
    int Strength = 0;
    Naming<Targets::Item, std::string, ','> Award;
};
DESCRIBE(XMLDataFuben, City, Index, Thing, ToCity, Strength, Award)
KEYED(XMLDataFuben, City, "challenge")

struct XMLDataItemPrice {
    Naming<Targets::Item> Name;
    int Price = 0; // gold
};
DESCRIBE(XMLDataItemPrice, Name, Price)
KEYED(XMLDataItemPrice, Name, "item")

struct XMLDataEnchantMaterials {
    std::string Name;
    int Add = 0;    // the most levels that one success adds
    int Min = 0;    // the least chance, in percent
    int Chance = 0; // percent on top of the base chance
};
DESCRIBE(XMLDataEnchantMaterials, Name, Add, Min, Chance)
KEYED(XMLDataEnchantMaterials, Name, "material")

struct XMLDataTournamentAward {
    Naming<Targets::Item> Name;
};
DESCRIBE(XMLDataTournamentAward, Name)
KEYED(XMLDataTournamentAward, Name, "prize")

// What may be won from a general of a god force.
struct XMLDataAwardConfig {
    Naming<Targets::General> Name;
    Naming<Targets::Item, std::string, ','> Award;
};
DESCRIBE(XMLDataAwardConfig, Name, Award)
KEYED(XMLDataAwardConfig, Name, "general")

struct XMLDataLovePoem {
    int ID = 0;
    std::string Up, Down, From;
};
DESCRIBE(XMLDataLovePoem, ID, Up, Down, From)
KEYED(XMLDataLovePoem, ID, "poem")

// An entry of the era screen.
struct XMLDataTimesInfo {
    int Index = 0;
    Naming<Targets::Text, int> Name;
    std::string Scene;
    Naming<Targets::Text, int> Description;
    std::string Words; // instead of that text
};
DESCRIBE(XMLDataTimesInfo, Index, Name, Scene, Description, Words)
KEYED(XMLDataTimesInfo, Index, "era")

// A period of the calendar. A general's POS counts them in the order of the table.
struct XMLDataTimesYear {
    int ID = 0;
    int From = 0, To = 0; // years, both included
};
DESCRIBE(XMLDataTimesYear, ID, From, To)
KEYED(XMLDataTimesYear, ID, "period")

struct XMLDataMusicInfo {
    int ID = 0;
    std::string Description;
};
DESCRIBE(XMLDataMusicInfo, ID, Description)
KEYED(XMLDataMusicInfo, ID, "tune")

struct XMLDataEventsBG {
    std::string Path;
};
DESCRIBE(XMLDataEventsBG, Path)
KEYED(XMLDataEventsBG, Path, "picture")

// How the table editor shows one column.
struct XMLDataConfigPropertyDescription {
    int ID = 0;
    std::string Config, Property, Name;
    int Select = 0; // the kind of editor
    std::string Param1, Param2, Description;
};
DESCRIBE(XMLDataConfigPropertyDescription, ID, Config, Property, Name, Select, Param1, Param2, Description)
KEYED(XMLDataConfigPropertyDescription, ID, "column")

struct XMLDataLanguageUIText {
    int ID = 0;
    std::string CN, EN;
};
DESCRIBE(XMLDataLanguageUIText, ID, CN, EN)
KEYED(XMLDataLanguageUIText, ID, "text")
using XMLDataLanguageUITexture = XMLDataLanguageUIText;

struct XMLDataLanguageCN2EN {
    std::string CN, EN;
};
DESCRIBE(XMLDataLanguageCN2EN, CN, EN)
KEYED(XMLDataLanguageCN2EN, CN, "text")
