namespace Client;

/// <summary>Base class for a component that exists once in a scene. It is created when it is first requested.</summary>
public abstract class MonoBehaviorSingleton<T> : Component where T : Component, new()
{
    static T? instance;

    public static T Instance => instance = Singletons.FindOrMake(instance, lasts: false);
}
