/*
 * Ties an object in the scene to its states and components. Initialize has to come before Update,
 * ChangeState and SetPosition, and it creates the object first because the components are added to
 * that. Destroy lets go of the components before the object.
 */
#include "config/Entity.h"

void Entity::Initialize() {
    CreateEntityObject();
    InitStatesManager();
    AddRoleComponents();
}

void Entity::InitStatesManager() {
    StateManager = std::make_shared<FSMBase>(this);
}

void Entity::AddRoleComponents() {
    AnimationComponent = EntityObject->AddComponent<::AnimationComponent>();
    MovmentComponent = EntityObject->AddComponent<::MovmentComponent>();
    Sprite = EntityObject->GetOrAdd<SpriteRenderer>();
}

void Entity::UnInitialize() {
    AnimationComponent = {};
    MovmentComponent = {};
    Sprite = {};
}

void Entity::Destroy() {
    if (EntityObject) UnInitialize();
    if (EntityObject) EntityObject->Destroy();
    // Once this is empty, a second Destroy does nothing and Show only keeps the flag.
    EntityObject = {};
}

void Entity::Show(bool isVisible) {
    m_isShow = isVisible;
    if (EntityObject) EntityObject->SetActive(isVisible);
}

void Entity::Update() {
    // While hidden, neither the state nor the movement goes on.
    if (!m_isShow) return;
    StateManager->Update();
    if (MovmentComponent) MovmentComponent->Move(); // its state may have ended it
}

void Entity::ChangeState(const std::string& stateName) {
    if (StateManager->ContainsState(stateName))
        StateManager->ChangeState(stateName);
    else
        Log::Error("ChangeState: stateName:" + stateName);
}

void Entity::SetPosition(Vec3 position) {
    MovmentComponent->SetPosition(position);
}
