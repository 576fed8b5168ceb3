using System.Numerics;

namespace Maps;

/// <summary>A marble and its physics, which client and server calculate in the same way.</summary>
public sealed class MapMarble
{
    const float kStepSeconds = 0.02f, kGravity = 9.81f;

    /// <summary>Seconds for which the marble rolls after the throw. Then its distance is measured.</summary>
    public const float RollSeconds = 4;

    public float Radius { get; init; }
    public Vector2 Start { get; init; }
    /// <summary>Height of the marble while it lies on the ground.</summary>
    public float Rest { get; init; }
    public float Mass { get; init; } = 1;
    public float Drag { get; init; } = 1;
    public float Bounce { get; init; }

    /// <summary>Position of the marble some time after the throw.</summary>
    /// <param name="angle">In degrees: 90 throws the marble level, smaller angles throw it upwards.</param>
    public Vector2 At(double force, double angle, float seconds)
    {
        var (sin, cos) = Math.SinCos(angle * Math.PI / 180);
        // The force acts on the marble for a single step.
        float speed = (float)(force * kStepSeconds / Mass);
        // The throw has the direction (sin, sin * cos, cos * cos). Its third part leads into the depth of the scene, where the marble doesn't move.
        var velocity = new Vector2((float)(sin * speed), (float)(sin * cos * speed));
        Vector2 at = Start;
        for (float time = 0; time < seconds; time += kStepSeconds)
        {
            // Drag slows the marble in proportion to its speed. Because of the division, even a strong drag can't reverse it.
            velocity = (velocity - new Vector2(0, kGravity * kStepSeconds)) / (1 + Drag * kStepSeconds);
            at += velocity * kStepSeconds;
            if (at.Y >= Rest) continue;
            at.Y = Rest;
            velocity.Y = -velocity.Y * Bounce;
        }
        return at;
    }

    /// <summary>Force with which the marble gets this far along the ground.</summary>
    public double ForceFor(float way, double angle)
    {
        // The marble gets twice as far with twice the force.
        const float sampleForce = 100;
        float sampleWay = At(sampleForce, angle, RollSeconds).X - Start.X;
        return way / sampleWay * sampleForce;
    }
}
