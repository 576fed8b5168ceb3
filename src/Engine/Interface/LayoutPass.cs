namespace Engine;

/// <summary>Places everything whose layout has changed since the last time.</summary>
static class LayoutPass
{
    internal static void Finish() { }
}
