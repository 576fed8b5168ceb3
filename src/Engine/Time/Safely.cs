namespace Engine;

/// <summary>Runs the game's handlers, so that a fault in one is logged and ends only that one.</summary>
static class Safely
{
    internal static void Call(Action? handlers)
    {
        if (handlers == null) return;
        foreach (var handler in Delegate.EnumerateInvocationList(handlers))
        {
            try
            {
                handler();
            }
            catch (Exception fault)
            {
                Log.Write(fault.ToString());
            }
        }
    }

    internal static void Call<T>(Action<T>? handlers, T value)
    {
        if (handlers == null) return;
        foreach (var handler in Delegate.EnumerateInvocationList(handlers))
        {
            try
            {
                handler(value);
            }
            catch (Exception fault)
            {
                Log.Write(fault.ToString());
            }
        }
    }
}
