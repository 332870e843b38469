using System.Numerics;
using SkiaSharp;

namespace Engine;

/// <summary>What a particle got at its birth. Where it is follows from its age alone, so that the length of the steps changes nothing.</summary>
internal struct Particle
{
    public double Born;
    public float Life;
    public Vector2 Origin;
    public Vector2 Speed;
    public float Size;
    public float Turn;
    public float Spin;
    public SKColorF Color;
    public int Picture;

    public readonly Vector2 At(float age, Vector2 gravity, float drag)
    {
        if (drag <= 0)
            return Origin + Speed * age + gravity * (age * age / 2);
        var limit = gravity / drag;
        return Origin + limit * age + (Speed - limit) * ((1 - MathF.Exp(-drag * age)) / drag);
    }

    public readonly Vector2 SpeedAt(float age, Vector2 gravity, float drag)
    {
        if (drag <= 0)
            return Speed + gravity * age;
        var limit = gravity / drag;
        return limit + (Speed - limit) * MathF.Exp(-drag * age);
    }
}
