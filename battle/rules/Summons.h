#pragma once
class GeneralInfo;
struct DataMagic;

// The most men that this magic brings its caster; 0 for one that brings none.
int MostSummoned(const DataMagic& magic);
// How often his points still pay for the magic by which he calls up men.
int CallsLeft(const GeneralInfo& general);
// Whom his ranks lack. No magic brings more.
int MissingMen(const GeneralInfo& general);
