namespace Client;

/// <summary>Base class for a component that exists once. <see cref="Instance"/> finds it, or creates one that stays when the scene changes.</summary>
public abstract class MonoBehaviorSingletonPersistentOnCreate<T> : Component where T : Component, new()
{
    static T? instance;

    public static T Instance => instance = Singletons.FindOrMake(instance, lasts: true);
}
