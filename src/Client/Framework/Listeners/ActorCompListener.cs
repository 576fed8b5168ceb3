/*
 * Connects three handlers to the EventManager while the component is enabled, and takes the same
 * three off when it is disabled. The handlers are empty, so a subclass overrides just those it
 * needs.
 */
using Protocol.Rooms;

namespace Client;

/// <summary>Base class for components that react when a component of an actor is added, changed or removed.</summary>
public abstract class ActorCompListener : Component
{
    protected override void OnEnabled()
    {
        EventManager.AddEventListener<ActorCompUpdatedEventArgs>(OnActorCompUpdated);
        EventManager.AddEventListener<ActorCompAddedEventArgs>(OnActorCompAdded);
        EventManager.AddEventListener<ActorCompRemovedEventArgs>(OnActorCompRemoved);
    }

    /// <summary>
    /// Must mirror OnEnabled: a handler left registered here would still be called while the
    /// component is disabled.
    /// </summary>
    protected override void OnDisabled()
    {
        EventManager.RemoveEventListener<ActorCompUpdatedEventArgs>(OnActorCompUpdated);
        EventManager.RemoveEventListener<ActorCompAddedEventArgs>(OnActorCompAdded);
        EventManager.RemoveEventListener<ActorCompRemovedEventArgs>(OnActorCompRemoved);
    }

    protected virtual void OnActorCompUpdated(ActorCompUpdatedEventArgs e) { }
    protected virtual void OnActorCompRemoved(ActorCompRemovedEventArgs e) { }
    protected virtual void OnActorCompAdded(ActorCompAddedEventArgs e) { }
}
