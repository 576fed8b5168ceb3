namespace Client;

/// <summary>A component that exists once: the first who asks for it makes it, and it outlives its scene.</summary>
public abstract class MonoBehaviorSingletonPersistentOnCreate<T> : Component where T : Component, new()
{
    static T? instance;

    public static T Instance => instance = Singletons.FindOrMake(instance, lasts: true);
}
