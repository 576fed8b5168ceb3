namespace Engine;

/// <summary>The bodies of the running scene and who touches whom.</summary>
static class PhysicsWorld
{
    const float CanvasUnitsPerMetre = 100;

    internal static TouchSpace World { get; private set; } = new(1, onlyTouches: false);
    internal static TouchSpace Interface { get; private set; } = new(CanvasUnitsPerMetre, onlyTouches: true);

    internal static TouchSpace SpaceOf(Node node) => node.Rect == null ? World : Interface;

    /// <summary>Before the first <c>OnStep</c> of a frame: puts every node where its last step left it.</summary>
    internal static void BeforeSteps() => World.Show(1);

    /// <summary>One physics step of <see cref="Clock.Step"/>, after all components had their <c>OnStep</c>.</summary>
    internal static void Step()
    {
        World.Step(Clock.Step);
        Interface.Step(Clock.Step);
    }

    /// <summary>After the due steps of a frame: shows what moves between its last two places.</summary>
    /// <param name="share">How much of the next step has passed, 0 to 1.</param>
    internal static void AfterSteps(float share) => World.Show(share);

    /// <summary>Forgets everything when a test begins afresh.</summary>
    internal static void Clear()
    {
        World = new(1, onlyTouches: false);
        Interface = new(CanvasUnitsPerMetre, onlyTouches: true);
    }
}
