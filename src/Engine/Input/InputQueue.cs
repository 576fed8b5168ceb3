namespace Engine;

/// <summary>Queue of the input for the next frame, from the window as well as from drive mode.</summary>
public static class InputQueue
{
    static readonly Queue<InputEvent> sWaiting = new();

    public static void Post(InputEvent what) => sWaiting.Enqueue(what);

    internal static bool TryTake(out InputEvent next) => sWaiting.TryDequeue(out next);

    internal static void Clear() => sWaiting.Clear();
}
