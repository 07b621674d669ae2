#pragma once

#include <memory>
#include <vector>

#include "engine/base/Ref.h"

class b2World;

namespace hearth {

class PhysicsBody;

// Moves all bodies, once a frame: at most 0.1 s, in equal parts of at most 0.02 s. Touches are told after each part.
class Physics {
public:
    Physics();
    ~Physics();
    static Physics& Get();

private:
    friend class PhysicsBody;
    class Touches;

    void Run();
    void Follow(PhysicsBody& body, float share);
    void Show(PhysicsBody& body);
    void TellTouches();
    void Add(PhysicsBody& body);
    void Remove(PhysicsBody& body);
    void Shape(PhysicsBody& body);

    std::unique_ptr<Touches> touches_;
    std::unique_ptr<b2World> world_;
    std::vector<PhysicsBody*> bodies_;
};

}  // namespace hearth
