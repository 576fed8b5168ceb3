/*
 * Applies the parts of an update to a room's state, keeping the lookups by type and id in step
 * with those by index, which position messages use. Add, Remove and Update record what they did in
 * a StateChanges instead of raising events themselves.
 */
namespace Protocol.Rooms;

/// <summary>Adds, removes and changes actors and components of a room.</summary>
static class StateEdits
{
    /// <summary>
    /// Needs a non-null Id, since it is the dictionary key; StateHelper.CompFromSFS falls back to
    /// the actor's id. Records no event, so Update does that itself.
    /// </summary>
    public static void Store(this Actor actor, Comp comp)
    {
        if (!actor.Comps.TryGetValue(comp.Type, out var ofType))
        {
            ofType = [];
            actor.Comps[comp.Type] = ofType;
        }
        ofType[comp.Id!] = comp;
        if (comp.Index is { } index) actor.IndexedComps[index] = comp;
    }

    public static void Add(this State state, Actor actor, StateChanges changes)
    {
        if (!state.Actors.TryGetValue(actor.Type, out var ofType))
        {
            ofType = [];
            state.Actors[actor.Type] = ofType;
        }
        ofType[actor.Id] = actor;
        if (actor.Index is { } index) state.IndexedActors[index] = actor;
        // The actor's initial components get no CompsAdded entries of their own.
        changes.ActorsAdded.Add(new ActorAddedEventArgs { ActorAdded = actor });
    }

    public static void Remove(this State state, DiffActor removed, StateChanges changes)
    {
        // The update only names the actor. The stored one is needed for its index and for the
        // event; an unknown actor is skipped without an event.
        if (state.FindOne(removed.Type, removed.Id) is not { } actor) return;
        state.Actors[removed.Type].Remove(removed.Id);
        if (actor.Index is { } index) state.IndexedActors.Remove(index);
        changes.ActorsRemoved.Add(new ActorRemovedEventArgs { ActorRemoved = actor });
    }

    /// <summary>
    /// New components are stored first, so the later loops can also find those that this same
    /// update adds.
    /// </summary>
    public static void Update(this State state, DiffActor updated, StateChanges changes)
    {
        if (state.FindOne(updated.Type, updated.Id) is not { } actor) return;
        foreach (Comp comp in updated.NewComps ?? [])
        {
            actor.Store(comp);
            changes.CompsAdded.Add(new ActorCompAddedEventArgs { ActorId = actor.Id, ActorType = actor.Type, CompAdded = comp });
        }
        foreach (Comp named in updated.RemovedComps ?? [])
        {
            if (actor.FindOneComp(named.Type, named.Id!) is not { } comp) continue;
            // IndexedComps doesn't change, since components with an index stay as long as their actor.
            actor.Comps[named.Type].Remove(named.Id!);
            changes.CompsRemoved.Add(new ActorCompRemovedEventArgs { actorId = actor.Id, actorType = actor.Type, CompRemoved = comp });
        }
        foreach (Comp changed in updated.UpdatedComps ?? [])
        {
            if (actor.FindOneComp(changed.Type, changed.Id!) is not { } comp) continue;
            changes.CompsUpdated.Add(new ActorCompUpdatedEventArgs
            {
                Actor = actor,
                actorId = actor.Id,
                actorType = actor.Type,
                CompUpdated = changed,
                OldCompData = comp.Data,
            });
            // Must follow the event's creation, or OldCompData would already hold the new data.
            // Replacing only Data keeps the Comp object that Comps and IndexedComps share.
            comp.Data = changed.Data;
        }
    }
}
