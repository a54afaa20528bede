#pragma once
#include "engine/Job.h"
#include "engine/Object.h"

#include <map>

class GeneralInfo;

// What is heard of a battle. A sound that is playing is never doubled, so a hundred blows are as loud as a few. Of what
// has several takes, none is heard twice running.
class FieldSounds : public Component {
public:
    FieldSounds(std::string ambience, Ref<Object> listener) : m_ambience(std::move(ambience)), m_listener(listener) {}

    // Only if the camera is near, lest a blow far away keep one in sight from being heard.
    void PlayAt(const std::string& sound, Vec3 place);
    // Many of them close together swell into the din of a melee.
    void Blow(const std::string& sound, Vec3 place);
    // The general's own words if he has any, and then his men's cry.
    void Charge(const GeneralInfo& general, bool hasWomen);

    static void Yell(const GeneralInfo& fallen);
    static void Outcome(const GeneralInfo& playersGeneral, bool hasWon);

private:
    void Started() override;
    void Step() override;
    void Destroyed() override;
    bool IsInEarshot(Vec3 place) const;
    const std::string& AnotherTake(const std::string& sound);
    Job KeepAmbience();

    std::string m_ambience;
    Ref<Object> m_listener;
    struct Takes {
        std::vector<std::string> names;
        int last = 0;
    };

    std::map<std::string, Takes> m_takes;
    float m_din = 0; // about the blows of the last second
};
