using System.Buffers;

namespace Client;

/// <summary>Passes events on to the listeners for their type, so that senders and listeners needn't know each other.</summary>
/// <remarks>Works without an instance, and no scene has one. As a component, it would remove all listeners when its scene ends.</remarks>
public class EventManager : Component
{
    public delegate void EventCallback<in T>(T data);

    static readonly Dictionary<Type, List<Delegate>> eventDictionary = [];

    public static void AddEventListener<T>(EventCallback<T> listener)
    {
        if (!eventDictionary.TryGetValue(typeof(T), out var listeners))
        {
            listeners = [];
            eventDictionary[typeof(T)] = listeners;
        }
        if (!listeners.Contains(listener)) listeners.Add(listener);
    }

    public static void RemoveEventListener<T>(EventCallback<T> listener) => GetListenersOfEvent<T>()?.Remove(listener);

    public static void RemoveEvent<T>() => eventDictionary.Remove(typeof(T));

    public static void RemoveAllEvents() => eventDictionary.Clear();

    public static List<Delegate>? GetListenersOfEvent<T>() => eventDictionary.GetValueOrDefault(typeof(T));

    /// <summary>Calls all listeners. A listener may add or remove others, which takes effect at the next event.</summary>
    public static void TriggerEvent<T>(T data)
    {
        if (GetListenersOfEvent<T>() is not { Count: > 0 } listeners) return;
        int count = listeners.Count;
        // A match raises hundreds of events per second, so the copy comes from a pool.
        var copy = ArrayPool<Delegate>.Shared.Rent(count);
        listeners.CopyTo(copy);
        try
        {
            for (int i = 0; i < count; i++) ((EventCallback<T>)copy[i])(data);
        }
        finally
        {
            ArrayPool<Delegate>.Shared.Return(copy, clearArray: true);
        }
    }

    protected override void OnDisabled() => RemoveAllEvents();
}
