namespace Engine;

/// <summary>Calls handlers. An exception in one is logged and doesn't stop the others.</summary>
public static class Safely
{
    public static void Call(Action? handlers)
    {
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
            try { handler(a, b, c, d); }
            catch (Exception fault) { Log.Error(fault, handler.Target); }
        }
    }

    /// <summary>
    /// Returns the new value of a handler property, for its setter: <c>set => field = Safely.ReplaceButKeepBound(field, value)</c>. Replaces only handlers
    /// that were set by code. Those that a template has bound stay, and run first.
    /// </summary>
    public static T? ReplaceButKeepBound<T>(T? old, T? value) where T : Delegate
    {
        if (old is null) return value;
        var bound = HandlersOf(old, areBound: true);
        if (bound is null) return value;
        // When code uses +=, the new value contains the bound handlers, too.
        var added = HandlersOf(value, areBound: false);
        return (T?)Delegate.Combine(bound, added);
    }

    /// <summary>Those of the handlers that a template has bound, or all others; null if there are none.</summary>
    static Delegate? HandlersOf<T>(T? handlers, bool areBound) where T : Delegate
    {
        Delegate? found = null;
        foreach (var handler in Delegate.EnumerateInvocationList(handlers))
        {
            bool isBound = handler.Target is BoundCall;
            if (isBound == areBound) found = Delegate.Combine(found, handler);
        }
        return found;
    }
}
