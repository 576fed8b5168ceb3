namespace Client;

/// <summary>Base class for a component that exists once. It is created when it is first requested, and stays when the scene changes.</summary>
public abstract class MonoBehaviorSingletonPersistentOnCreate<T> : Component where T : Component, new()
{
    static T? instance;

    public static T Instance => instance = Singletons.FindOrMake(instance, lasts: true);
}
