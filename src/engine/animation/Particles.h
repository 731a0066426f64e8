#pragma once

#include "engine/animation/Curve.h"
#include "engine/draw/Drawable.h"
#include "engine/draw/Sprite.h"

#include <cstdint>
#include <vector>

// A number chosen anew for each particle.
struct Spread {
    float from = 0, to = 0;
    JSON_FIELDS(Spread, from, to)
};

// Throws small pictures that live for a while. Sizes and distances are units of its node.
class ParticleSystem final : public Drawable {
public:
    // Everything that an effect's author may set, as in the template.
    struct Settings {
        float duration = 1; // of one round of emission
        bool loops = false;
        float startDelay = 0;
        Spread lifetime { 0.6f, 1 };
        Spread speed { 1, 2 };
        Spread size { 0.3f, 0.5f };
        Spread rotation { 0, 360 };
        Spread spin; // degrees a second
        float rate = 0; // a second
        int burst = 12; // at the start of each round
        float angle = 90; // the middle of the directions, 90 is up
        float arc = 360; // how far directions spread around it
        float radius = 0; // particles start anywhere in this circle
        Vec2 box; // or in this rectangle
        float gravity = 0; // units a second each second, downwards
        float drag = 0; // share of the speed lost each second
        std::vector<Color> colors { Color {} }; // one for each particle
        Curve sizeOverLife; // factor, over 0 to 1
        Curve alphaOverLife;
        bool inWorld = false; // particles stay behind when the node moves
        int maxCount = 200;
        JSON_FIELDS(Settings, duration, loops, startDelay, lifetime, speed, size, rotation, spin, rate, burst,
            angle, arc, radius, box, gravity, drag, colors, sizeOverLife, alphaOverLife, inWorld, maxCount)
    };

    const Settings& GetSettings() const { return settings; }
    // For the particles that start from now on.
    void SetSettings(Settings newSettings) { settings = std::move(newSettings); }
    void Play(); // with all particle systems below its node
    void StopEmitting();
    void Clear(); // stops and removes all at once
    bool IsPlaying() const; // emits, or has particles left
    bool Loops() const { return settings.loops; }

    void OnEnable() override;
    void OnUpdate() override;
    void OnDisable() override;
    void Draw(Painter& painter, const Look& shown) override;
    Rect Bounds() const override;
    void Describe(Fields& field) override;

private:
    Settings settings;
    Ref<Sprite> sprite;
    bool playsOnEnable = true;

    struct Particle {
        Vec2 position, velocity;
        float age, lifetime;
        float size, rotation, spin;
        Color color;
    };
    void Start();
    void Emit(float seconds);
    void Add();
    void Move(float seconds);
    float SizeOf(const Particle& particle) const;
    void AddQuad(const Particle& particle, const Rect& picture, const Rect& uv);

    std::vector<Particle> particles; // in the node's space, or the world's
    std::vector<PaintVertex> vertices;
    std::vector<std::uint16_t> indices;
    float roundTime = 0; // below 0 until the start delay is over
    bool hasBurst = false; // in this round
    float waiting = 0; // share of a particle that the rate has not filled yet
    bool isEmitting = false;
};

// Draws a ribbon where its node has been.
class Trail final : public Drawable {
public:
    void Clear();
    void OnUpdate() override;
    void OnDisable() override;
    void Draw(Painter& painter, const Look& shown) override;
    Rect Bounds() const override;
    void Describe(Fields& field) override;

private:
    struct Point {
        Vec2 position; // in the world
        float time;
    };

    Ref<Sprite> sprite;
    float lifetime = 0.3f;
    float width = 0.2f; // where the node is; it runs out to nothing

    std::vector<Point> points; // the oldest first
    std::vector<PaintVertex> vertices;
    std::vector<std::uint16_t> indices;
};
