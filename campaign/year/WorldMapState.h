#pragma once
#include "core/StateManager.h"

// The twelve months of a year.
class WorldMapState : public IState {
public:
    std::string Name() const override { return "WorldMapState"; }
    void Prepare() override;
    void OnEnter() override;
    void Update() override;
    void OnExit() override;
};

// A screen that is all the scripts' own: they hear "<name>.OnEnter" and "<name>.OnExit".
class ScriptedState : public IState {
public:
    explicit ScriptedState(std::string name) : m_name(std::move(name)) {}
    std::string Name() const override { return m_name; }
    void OnEnter() override;
    void OnExit() override;

private:
    std::string m_name;
};
