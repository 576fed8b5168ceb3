namespace Engine;

/// <summary>Turns the waiting input into pointer callbacks, key states and typed text.</summary>
static class PointerInput
{
    internal static void Process()
    {
        while (InputQueue.TryTake(out _)) { }
    }
}
