using System.Reflection;

namespace Engine;

/// <summary>A method or property that a template or an animation calls by name, as in <c>#Door.Open(2)</c>.</summary>
sealed class BoundOperation
{
    const BindingFlags kDeclared = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    readonly MethodInvoker mInvoker;
    readonly object?[] mValues;

    BoundOperation(MethodInfo method, object?[] values, int taken)
    {
        mInvoker = MethodInvoker.Create(method);
        mValues = values;
        Taken = taken;
    }

    /// <summary>Number of values that the method takes from the event.</summary>
    internal int Taken { get; }

    internal void Run(object target, ReadOnlySpan<object?> given)
    {
        if (Taken == 0)
        {
            mInvoker.Invoke(target, mValues);
            return;
        }
        var values = (object?[])mValues.Clone();
        given[..Taken].CopyTo(values);
        mInvoker.Invoke(target, values);
    }

    /// <summary>Finds the method or property of a class; null if there is none that takes these values.</summary>
    /// <param name="written">The values in the brackets; null if there are no brackets.</param>
    /// <param name="given">Types of the values that the event passes.</param>
    internal static BoundOperation? Find(Type type, string name, string[]? written, Type[] given)
    {
        for (var at = type; at is not null && at != typeof(object); at = at.BaseType)
            if (FindDeclared(at, name, written, given) is { } found) return found;
        return null;
    }

    /// <summary>Finds the method or property that a class itself declares. Of several overloads, it is the one that takes most values of the event.</summary>
    static BoundOperation? FindDeclared(Type type, string name, string[]? written, Type[] given)
    {
        BoundOperation? best = null;
        foreach (var method in type.GetMethods(kDeclared))
        {
            if (!IsNamed(method, name) || method.IsGenericMethodDefinition) continue;
            if (Bind(method, written, given) is { } bound && (best is null || bound.Taken > best.Taken)) best = bound;
        }
        return best;
    }

    /// <summary>Prepares a call of the method with these values; null if it doesn't take them.</summary>
    static BoundOperation? Bind(MethodInfo method, string[]? written, Type[] given)
    {
        var parameters = method.GetParameters();
        var values = new object?[parameters.Length];
        if (written is null)
        {
            // The values of the event are put in by Run.
            int taken = CountTaken(parameters, given);
            return FillInDefaults(parameters, values, first: taken) ? new BoundOperation(method, values, taken) : null;
        }
        if (written.Length > parameters.Length || !ReadAll(written, parameters, values)) return null;
        return FillInDefaults(parameters, values, first: written.Length) ? new BoundOperation(method, values, taken: 0) : null;
    }

    /// <summary>Sets the values from <paramref name="first"/> on to the defaults of their parameters. Returns false if a parameter has none.</summary>
    static bool FillInDefaults(ParameterInfo[] parameters, object?[] values, int first)
    {
        for (var i = first; i < parameters.Length; i++)
        {
            if (!parameters[i].HasDefaultValue) return false;
            values[i] = parameters[i].DefaultValue;
        }
        return true;
    }

    /// <summary>Number of values of the event that fit the parameters, counted from the first.</summary>
    static int CountTaken(ParameterInfo[] parameters, Type[] given)
    {
        var taken = 0;
        while (taken < given.Length && taken < parameters.Length && parameters[taken].ParameterType.IsAssignableFrom(given[taken])) taken++;
        return taken;
    }

    /// <summary>Whether the method, or the property that it sets, has this name. The case of the first letter doesn't matter.</summary>
    static bool IsNamed(MethodInfo method, string name)
    {
        bool setsProperty = method.IsSpecialName && method.Name.StartsWith("set_", StringComparison.Ordinal);
        var found = setsProperty ? method.Name.AsSpan("set_".Length) : method.Name;
        return found.Length == name.Length && char.ToLowerInvariant(found[0]) == char.ToLowerInvariant(name[0]) && found[1..].SequenceEqual(name.AsSpan(1));
    }

    static bool ReadAll(string[] written, ParameterInfo[] parameters, object?[] values)
    {
        for (var i = 0; i < written.Length; i++)
            if (!ValueReader.TryRead(parameters[i].ParameterType, written[i], out values[i])) return false;
        return true;
    }
}
