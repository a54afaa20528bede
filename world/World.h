#pragma once
#include "world/DataManager.h"
#include "world/Interlude.h"
#include "world/RelationshipInfo.h"

#include <climits>
#include <map>
#include <typeindex>

// All that a campaign changes.
// The current world is a part of GamePublic and keeps its address: another one becomes current by being moved there.
// So a reference to it, or a script's `GamePublic.Instance.DataManager`, stays good when a game is loaded.
class World {
public:
    class Scope;
    static World& Current();

    World() = default;
    World(World&&) = default;
    World& operator=(World&&) = default;

    ::DataManager DataManager;

    std::string RecordID;      // tells campaigns apart
    std::string AutomaticSave; // tells apart its automatic saves: the last one that it goes on from
    int CurrentTimes = 0;      // the era, from 1; 0 while there is no campaign
    int CurrentYear = 0;
    int CurrentMonth = 0;      // 0 during the year's affairs
    std::string CurrentKing;   // the player's
    int Gold = 0;              // the wallet's
    Vec3 CameraOffset;         // the map's camera, while the map is not shown
    bool IsFirstEnter = false; // from the beginning of a campaign or challenge until its map is first shown
    bool IsLoadRecord = false; // from its loading until the capital or the map has been entered

    bool HasForceFallen = false; // since the map has last found that the campaign goes on
    Names ListGod;               // forces that stand outside the contest
    int DefeatGodNum = 0;
    int TournamentTime = 0, SoloYear = 0; // the years in which a tournament and a god's duel were last offered
    int WorksYear = INT_MIN;              // the year whose one order, to develop or to search, has been given
    ::Interlude Interlude;                // under way
    std::string m_selectSoloGeneral;      // who is to fight a god
    // For scripts, which may also say that theirs is under way.
    bool IsTournament() const { return Interlude.kind == Interlude::Tournament; }
    bool IsInternalAffairsSolo() const { return Interlude.kind == Interlude::GodDuel; }
    bool IsMarrySolo() const { return Interlude.kind == Interlude::CourtshipDuel; }
    void SetIsTournament(bool isUnderWay) { SetInterlude(Interlude::Tournament, isUnderWay); }
    void SetIsInternalAffairsSolo(bool isUnderWay) { SetInterlude(Interlude::GodDuel, isUnderWay); }
    void SetIsMarrySolo(bool isUnderWay) { SetInterlude(Interlude::CourtshipDuel, isUnderWay); }

    OrderedMap<std::string, RelationPtr> ListRelation;                // by general
    OrderedMap<std::string, int> GeneralMustKillMagic;                // by general: one more special attack
    OrderedMap<std::string, OrderedMap<std::string, int>> DicEnchant; // by general and item: the level
    OrderedMap<std::string, int> DicEnchantMaterials;

    int FuBenID = 0;          // the challenge being played
    int FuBenBackupIndex = 0; // the slot in which the campaign waits meanwhile
    int FuBenYears = 0;       // for which that had been played
    Names FuBenGenerals, FuBenCompleteGenerals;

    // What another class keeps for the length of a campaign; made on first use.
    //   static Roads& Instance() { return World::Current().Part<Roads>(); }
    template<class T> T& Part() {
        Shared<void>& part = m_parts[typeid(T)];
        if (!part) part = std::make_shared<T>();
        return *static_cast<T*>(part.get());
    }

private:
    void SetInterlude(Interlude::Kind kind, bool isUnderWay) {
        if (isUnderWay || Interlude.kind == kind) Interlude = {isUnderWay ? kind : Interlude::None};
    }

    std::map<std::type_index, Shared<void>> m_parts;
};
DESCRIBE(World, DataManager, RecordID, AutomaticSave, CurrentTimes, CurrentYear, CurrentMonth, CurrentKing, Gold,
         CameraOffset, IsFirstEnter, IsLoadRecord, HasForceFallen, ListGod, DefeatGodNum, TournamentTime, SoloYear,
         WorksYear, IsTournament, IsInternalAffairsSolo, IsMarrySolo, m_selectSoloGeneral, ListRelation,
         GeneralMustKillMagic, DicEnchant, DicEnchantMaterials, FuBenID, FuBenBackupIndex, FuBenYears, FuBenGenerals,
         FuBenCompleteGenerals)

// While it lives, another world is the current one. Then that goes back into its variable, and the former is current
// again, however the scope is left.
//   World next;   World::Scope scope(next);   ...fill World::Current(), perhaps throw...   scope.Keep();
class World::Scope {
public:
    explicit Scope(World& other) : m_other(&other) { std::swap(Current(), other); }
    Scope(const Scope&) = delete;
    ~Scope() {
        if (m_other) std::swap(Current(), *m_other);
    }

    // The other world stays current; its variable holds the former one.
    void Keep() { m_other = nullptr; }

private:
    World* m_other;
};
