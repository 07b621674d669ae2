#pragma once

#include <cstdint>
#include <random>
#include <vector>

#include "engine/base/Range.h"
#include "engine/draw/Sprites.h"
#include "engine/frame/Ease.h"
#include "engine/record/Record.h"
#include "engine/scene/Component.h"
#include "engine/ui/Drawn.h"

namespace hearth {

// Where particles are born: in one point, all over an ellipse or a rectangle, or on the rim of an ellipse.
enum class ParticleShape { Point, Ellipse, Rim, Rectangle };
BOOST_DESCRIBE_ENUM(ParticleShape, Point, Ellipse, Rim, Rectangle)

struct Particle {
    Vector2 position, velocity;
    float age = 0, lifetime = 1;
    float width = 10;
    float angle = 0, spin = 0;  // degrees, and degrees a second
    Color color;
};

// Many small pictures that fly, turn and fade: sparks, smoke, confetti, a glow. How to describe an effect in a layout:
// docs/effects.md. In the interface it is drawn in the order of the tree, and never takes the pointer.
//
// Switched on it begins by itself, unless told otherwise; switched off it is empty.
class ParticleSystem final : public Component, public Drawn {
    BOOST_DESCRIBE_CLASS(ParticleSystem, (Component), (), (),
                         (sprite_, isAdditive_, colors_, colorAtEnd_, alphaOverLife_, widthOverLife_, width_, lifetime_,
                          burst_, rate_, duration_, delay_, loops_, playsAtOnce_, shape_, area_, direction_, spread_,
                          speed_, gravity_, drag_, angle_, spin_, facesFlight_, staysInWorld_))

public:
    // With all particle systems below. Played while it plays, it goes on.
    void Play(bool withThoseBelow = true);
    // Nothing new is born; what flies goes on to its end.
    void Stop(bool withThoseBelow = true);
    // What flies is gone at once.
    void Clear(bool withThoseBelow = true);

    bool IsPlaying() const { return isPlaying_; }
    // Plays, or something still flies.
    bool IsAlive() const { return isPlaying_ || !particles_.empty(); }

    // Seconds during which particles are born; of one round, if it repeats itself.
    float Duration() const { return duration_; }
    // Seconds since it began to play.
    double Time() const { return time_; }

    // What flies now, in the object's own units; in the scene's when it stays in the world. May be taken over from
    // another.
    const std::vector<Particle>& Particles() const { return particles_; }
    void SetParticles(std::vector<Particle> particles) { particles_ = std::move(particles); }
    // Moves everything on by so much at once, as if it were a frame.
    void Simulate(float seconds);

    void Draw(Painter& painter, const DrawPlace& place) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void Move(float seconds);
    void Emit(double from, float seconds);
    void Emit(int count, float secondsAgo, float share);

    Ref<Sprite> sprite_;
    bool isAdditive_ = false;
    std::vector<Color> colors_;
    Color colorAtEnd_;
    Curve alphaOverLife_, widthOverLife_;
    Range width_ = 20, lifetime_ = 1;
    int burst_ = 0;
    float rate_ = 0, duration_ = 1, delay_ = 0;
    bool loops_ = false, playsAtOnce_ = true;
    ParticleShape shape_ = ParticleShape::Point;
    Vector2 area_;
    float direction_ = 90, spread_ = 360;
    Range speed_;
    Vector2 gravity_;
    float drag_ = 0;
    Range angle_, spin_;
    bool facesFlight_ = false, staysInWorld_ = false;

    std::vector<Particle> particles_;
    bool isPlaying_ = false;
    double time_ = 0;  // smoke rises for days, and a float would stand still then
    float unborn_ = 0;
    Matrix place_;  // where it stood when it was last moved on
};

// Moves all particle systems on, once a frame.
class ParticleSystems {
public:
    ParticleSystems();
    static ParticleSystems& Get();

    // At most so many particles fly at once; beyond that none is born. For slow machines.
    void SetBudget(int particles) { budget_ = particles; }
    // 1 lets as many be born as the effects say.
    void SetDensity(float density) { density_ = density; }

private:
    friend class ParticleSystem;
    void Run();

    std::vector<ParticleSystem*> playing_;
    int budget_ = 4096, count_ = 0;
    float density_ = 1;
    std::minstd_rand chance_;  // of its own: how many sparks fly must not change what the game draws by lot
};

}  // namespace hearth
