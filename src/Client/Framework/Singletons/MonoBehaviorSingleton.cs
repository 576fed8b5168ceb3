namespace Client;

/// <summary>Base class for a component that exists once in a scene. <see cref="Instance"/> finds it, or creates it if there is none.</summary>
public abstract class MonoBehaviorSingleton<T> : Component where T : Component, new()
{
    static T? instance;

    public static T Instance => instance = Singletons.FindOrMake(instance, lasts: false);
}
