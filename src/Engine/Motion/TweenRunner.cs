namespace Engine;

/// <summary>Moves all running tweens on, once a frame.</summary>
static class TweenRunner
{
    internal static void Advance(float gameSeconds, float appSeconds) { }

    internal static void Clear() { }
}
