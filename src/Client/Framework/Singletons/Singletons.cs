namespace Client;

/// <summary>Finds the only component of a type, or creates it.</summary>
static class Singletons
{
    public static T FindOrMake<T>(T? known, bool lasts) where T : Component, new()
    {
        if (known.IsAlive()) return known;
        var found = Scenes.FindAll<T>();
        if (found.Length > 1) Log.Write($"There are more than one instance of class of type: {typeof(T).Name}");
        if (found.Length > 0) return found[0];
        return new Node(typeof(T).Name) { Lasts = lasts }.Add<T>();
    }
}
