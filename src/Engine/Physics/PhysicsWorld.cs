using System.Numerics;
using PhysicsVector = nkast.Aether.Physics2D.Common.Vector2;

namespace Engine;

/// <summary>The physics of the running scene: one space for the world and one for the interface.</summary>
static class PhysicsWorld
{
    const float CanvasUnitsPerMetre = 100;

    internal static TouchSpace World { get; private set; } = new(unit: 1, onlyTouches: false);
    internal static TouchSpace Interface { get; private set; } = new(CanvasUnitsPerMetre, onlyTouches: true);

    internal static TouchSpace SpaceOf(Node node) => node.Rect == null ? World : Interface;

    /// <summary>Converts a vector to the type that the physics library uses.</summary>
    internal static PhysicsVector ToPhysics(this Vector2 v) => new(v.X, v.Y);

    /// <summary>Called before the physics steps of a frame. Puts moving nodes where the last step has left them.</summary>
    internal static void BeforeSteps() => World.Show(share: 1);

    /// <summary>Runs a physics step of <see cref="Clock.Step"/> seconds. Called after the <c>OnStep</c> of all components.</summary>
    internal static void Step()
    {
        World.Step(Clock.Step);
        Interface.Step(Clock.Step);
    }

    /// <summary>Called after the physics steps of a frame. Shows moving nodes between their positions of the last two steps.</summary>
    /// <param name="share">Fraction of the next step that has passed, from 0 to 1.</param>
    internal static void AfterSteps(float share) => World.Show(share);

    /// <summary>Removes everything when the game ends, since another one may start in the same process.</summary>
    internal static void Clear()
    {
        World = new(unit: 1, onlyTouches: false);
        Interface = new(CanvasUnitsPerMetre, onlyTouches: true);
    }
}
