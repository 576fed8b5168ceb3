/*
 * Runs the handlers of a multicast delegate one by one, in order and on the calling thread, each
 * in its own try block; the overloads differ only in how many arguments they pass on.
 */
namespace Engine;

/// <summary>Calls handlers. An exception in one is logged and doesn't stop the others.</summary>
public static class Safely
{
    public static void Call(Action? handlers)
    {
        // Null gives an empty list, so callers need no check. Delegates are immutable, so a
        // handler that adds or removes others affects only later calls.
        foreach (var handler in Delegate.EnumerateInvocationList(handlers))
        {
            try { handler(); }
            catch (Exception fault) { Log.Error(fault, handler.Target); }
        }
    }

    public static void Call<A>(Action<A>? handlers, A a)
    {
        foreach (var handler in Delegate.EnumerateInvocationList(handlers))
        {
            // The log names the place only if the handler's target is a component or node, not for
            // a static method.
            try { handler(a); }
            catch (Exception fault) { Log.Error(fault, handler.Target); }
        }
    }

    public static void Call<A, B>(Action<A, B>? handlers, A a, B b)
    {
        foreach (var handler in Delegate.EnumerateInvocationList(handlers))
        {
            try { handler(a, b); }
            catch (Exception fault) { Log.Error(fault, handler.Target); }
        }
    }

    public static void Call<A, B, C>(Action<A, B, C>? handlers, A a, B b, C c)
    {
        foreach (var handler in Delegate.EnumerateInvocationList(handlers))
        {
            try { handler(a, b, c); }
            catch (Exception fault) { Log.Error(fault, handler.Target); }
        }
    }

    public static void Call<A, B, C, D>(Action<A, B, C, D>? handlers, A a, B b, C c, D d)
    {
        foreach (var handler in Delegate.EnumerateInvocationList(handlers))
        {
            // If one handler changes an object passed here, the next one sees the change.
            try { handler(a, b, c, d); }
            catch (Exception fault) { Log.Error(fault, handler.Target); }
        }
    }
}
