#pragma once
#include "core/script/Value.h"
#include "engine/Ref.h"

#include <map>
#include <typeinfo>

// What the binder knows of native classes and objects once their C++ types are gone. Bind.h fills it in.

class ScriptClass;
struct ScriptCall;

// A function or a field. The arguments of its thunks begin with the object, unless it is static.
struct ScriptMember {
    using Thunk = void (*)(ScriptCall&);

    Thunk call = nullptr, get = nullptr, set = nullptr;
    bool isStatic = false;
    size_t parameterCount = 0;
    alignas(void*) char target[16]{}, writer[16]{}; // the bits of what the thunks call or read
    std::string name;
    const ScriptClass* owner = nullptr;

    // Runs one of the thunks; `second` takes a function's second result.
    Value Run(Thunk thunk, Arguments arguments, Value* second = nullptr) const;
};

// One run of a thunk.
struct ScriptCall {
    const ScriptMember& member;
    Arguments arguments;
    Value result, second;
    // In place of a result: something that lives elsewhere, and that running the thunk again will find again.
    struct Loan {
        void* address = nullptr;
        const ScriptClass* type = nullptr;
        bool readOnly = false;
    } loan;

    // Nil for one that was left out.
    const Value& operator[](size_t index) const;
    // Nils at the end of a function's arguments count as left out.
    size_t GivenCount() const;
    [[noreturn]] void Blame(size_t index, const ScriptError& error) const;
};

// A native object in a script's hands. It never leads to freed memory: it shares the object, or asks whether the
// Mortal lives, or looks the object up anew at each use. Without any of the three it stands for the class itself.
struct Native {
    const ScriptClass* type = nullptr;
    void* address = nullptr;
    bool readOnly = false;
    std::shared_ptr<void> shared;
    LifeId mortal = 0;
    const ScriptMember* finder = nullptr;
    ScriptMember::Thunk finderThunk = nullptr;
    Values finderArguments;
    int finderDepth = 0;

    static Value OfShared(std::shared_ptr<void> object, const ScriptClass& type, bool readOnly);
    static Value OfMortal(const Mortal* mortal);
    static Value OfClass(const ScriptClass& type);

    bool IsClass() const { return !address && !finder; }
    void* Find() const; // none when it is gone

    // These throw ScriptError unless the value is a living object of that class, or of one derived from it.
    static void* AddressIn(const Value& value, const ScriptClass& wanted, bool toChange);
    static Mortal& MortalIn(const Value& value, const ScriptClass& wanted);
    static const std::shared_ptr<void>& OwnerIn(const Value& value);
};

// A name that scripts know, with its members. They are bound when the first of them is asked for.
class ScriptClass {
public:
    // One SCRIPT_... macro.
    struct Offer {
        const char* name;
        void (*fill)(ScriptClass&);
        const std::type_info* type = nullptr;
        void* (*fromMortal)(Mortal*) = nullptr;
        bool isGlobal = true;
        bool comesLast = false;
    };
    static bool Register(const Offer& offer);

    // A type that nobody offers gets a class without members: scripts can only pass its objects on.
    static ScriptClass& Of(const std::type_info& type);
    static const ScriptClass* Named(std::string_view name);
    static std::vector<const ScriptClass*> Offered();
    // The nearest offered class of a Mortal.
    static const ScriptClass& Of(Mortal& mortal);

    const std::string& Name() const { return m_name; }
    std::string WithArticle() const; // "an Object"
    bool IsOffered() const { return m_isOffered; }
    bool IsGlobal() const { return m_isGlobal; }
    void* FromMortal(Mortal& mortal) const { return m_fromMortal ? m_fromMortal(&mortal) : nullptr; }

    // Also in the base classes. "FadeInLua" and "FadeInCS" find "FadeIn".
    const ScriptMember* Find(std::string_view name) const;
    // Of a list or a map; a map's takes texts too.
    const ScriptMember* Indexer() const { return Fill(), m_indexer; }
    bool IsMap() const { return Fill(), m_isMap; }
    std::vector<std::string> MemberNames() const;
    bool IsKindOf(const ScriptClass& base) const;
    // None when `base` is no base of this.
    void* Upcast(void* address, const ScriptClass& base) const;

    // While it is filled. A later member replaces an earlier one of its name.
    ScriptMember& Add(std::string_view name);
    void Alias(std::string_view alias, std::string_view name);
    void AddBase(const ScriptClass& base, void* (*upcast)(void*));
    // For lists and maps, which need no offer.
    ScriptClass& Adopt(const char* name, void (*fill)(ScriptClass&));

private:
    struct Base {
        const ScriptClass* type;
        void* (*upcast)(void*);
    };
    static void SortOffers();
    void Fill() const;
    const ScriptMember* FindExactly(std::string_view name) const;

    std::string m_name;
    std::vector<void (*)(ScriptClass&)> m_fills; // those that have not run yet
    void* (*m_fromMortal)(Mortal*) = nullptr;
    bool m_isGlobal = true, m_hasObjects = false, m_isOffered = false, m_isMap = false;
    const ScriptMember* m_indexer = nullptr;
    std::map<std::string, ScriptMember, std::less<>> m_members;
    std::map<std::string, std::string, std::less<>> m_aliases;
    std::vector<Base> m_bases;
};

// The member behind `object[key]`; its thunks get the object, the key and perhaps the new value.
constexpr const char* ScriptIndexer = "[]";
