#pragma once
#include "config/entity/AnimationComponent.h"
#include "config/entity/MovmentComponent.h"
#include "core/StateManager.h"
#include "engine/draw/SpriteRenderer.h"

class Entity;

// One state of an entity. Its class's name is the one to change to.
class StateBase : public IState {
public:
    explicit StateBase(Ref<::Entity> entity) : Entity(entity) {}
    std::string Name() const override;

    Ref<::Entity> Entity;

private:
    mutable std::string m_name; // found at the first asking
};

// The states of one entity.
class FSMBase : public StateManager {
public:
    explicit FSMBase(Ref<::Entity> entity) : Entity(entity) {}

    Ref<::Entity> Entity;
};

// Something that moves and is animated: an army on the map, a man in a battle. It is no component: whoever owns it
// calls Update each frame, and Destroy at its end.
class Entity : public Mortal {
public:
    std::shared_ptr<FSMBase> StateManager;
    Ref<::AnimationComponent> AnimationComponent;
    Ref<::MovmentComponent> MovmentComponent;
    Ref<SpriteRenderer> Sprite;
    Ref<Object> EntityObject;

    // Makes its object, then its states, then its components.
    virtual void Initialize();
    // Lets go of the components.
    virtual void UnInitialize();
    virtual void Destroy();

    // A hidden one neither thinks nor moves.
    virtual void Show(bool isVisible);
    virtual void Update();
    // A state that it does not have is logged.
    virtual void ChangeState(const std::string& stateName);
    virtual void SetPosition(Vec3 position);

protected:
    virtual void CreateEntityObject() = 0;
    virtual void InitStatesManager();
    virtual void AddRoleComponents();

    bool m_isShow = true;
};
DESCRIBE(StateBase, Entity)
DESCRIBE(FSMBase, Entity)
DESCRIBE(Entity, StateManager, AnimationComponent, MovmentComponent, Sprite, EntityObject, Initialize, UnInitialize,
         Destroy, Show, Update, ChangeState, SetPosition)
