namespace Engine;

/// <summary>The bodies of the running scene and who touches whom.</summary>
static class PhysicsWorld
{
    /// <summary>One physics step of <see cref="Clock.Step"/>, after all components had their <c>OnStep</c>.</summary>
    internal static void Step() { }

    /// <summary>Forgets everything when a scene ends or a test begins afresh.</summary>
    internal static void Clear() { }
}
