namespace Client;

/// <summary>A component that exists once in a scene: the first who asks for it makes it.</summary>
public abstract class MonoBehaviorSingleton<T> : Component where T : Component, new()
{
    static T? instance;

    public static T Instance => instance = Singletons.FindOrMake(instance, lasts: false);
}
