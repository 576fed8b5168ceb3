namespace Client;

/// <summary>Carries events between parts of the game that don't know each other, by the event's type.</summary>
public class EventManager : Component
{
    static readonly Dictionary<Type, List<Delegate>> eventDictionary = [];

    public static void AddEventListener<T>(Action<T> listener)
    {
        if (!eventDictionary.TryGetValue(typeof(T), out var listeners)) eventDictionary[typeof(T)] = listeners = [];
        if (!listeners.Contains(listener)) listeners.Add(listener);
    }

    public static void RemoveEventListener<T>(Action<T> listener) => GetListenersOfEvent<T>()?.Remove(listener);

    public static void RemoveEvent<T>() => eventDictionary.Remove(typeof(T));

    public static void RemoveAllEvents() => eventDictionary.Clear();

    public static List<Delegate>? GetListenersOfEvent<T>() => eventDictionary.GetValueOrDefault(typeof(T));

    /// <summary>Listeners may come and go meanwhile; who has left is still called this time.</summary>
    public static void TriggerEvent<T>(T data)
    {
        if (GetListenersOfEvent<T>() is not { } listeners) return;
        foreach (var listener in listeners.ToArray()) ((Action<T>)listener)(data);
    }

    protected override void OnDisabled() => RemoveAllEvents();
}
