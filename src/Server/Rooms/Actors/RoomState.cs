using Protocol;
using Protocol.Rooms;

namespace Server.Rooms;

/// <summary>The actors of a room, and the changes that haven't been sent to its players yet.</summary>
public sealed class RoomState(Action<KeyValues> send)
{
    enum ChangeKind { ActorAdded, ActorRemoved, CompAdded, CompRemoved, CompChanged }

    readonly record struct PendingChange(ChangeKind Kind, Actor Actor, Comp? Comp = null);

    readonly List<PendingChange> mChanges = [];
    readonly Actor?[] mIndexed = new Actor?[sbyte.MaxValue + 1];

    public State State { get; } = new();
    public IReadOnlyList<Actor?> Indexed => mIndexed;
    public bool HasNews => mChanges.Count > 0;

    public Actor? Find(string type, string id) => State.FindOne(type, id);
    public List<Actor> All(string type) => State.FindAll(type);

    /// <summary>
    /// Creates an actor, in place of an older one with the same type and id. The caller adds the components before the next <see cref="Flush"/>.
    /// </summary>
    /// <param name="moves">True to give the actor a small number, which position messages use for it.</param>
    public Actor Add(string type, string id, bool moves = false)
    {
        if (Find(type, id) is { } old) Remove(old);
        // The removal of the old actor needs a message of its own. In a single message, clients would add the new actor first and then remove it.
        bool isRemovalUnsent = mChanges.Exists(c => c.Kind == ChangeKind.ActorRemoved && c.Actor.Type == type && c.Actor.Id.Text == id);
        if (isRemovalUnsent) Flush();
        var actor = new Actor { Type = type, Id = new(id) };
        if (moves)
        {
            int free = Array.IndexOf(mIndexed, null);
            if (free >= 0)
            {
                mIndexed[free] = actor;
                actor.Index = (sbyte)free;
            }
        }
        if (!State.Actors.TryGetValue(type, out var ofType)) State.Actors[type] = ofType = [];
        ofType[id] = actor;
        mChanges.Add(new PendingChange(ChangeKind.ActorAdded, actor));
        return actor;
    }

    public void Remove(Actor actor)
    {
        if (Find(actor.Type, actor.Id) != actor) return;
        State.Actors[actor.Type].Remove(actor.Id);
        if (actor.Index is { } index) mIndexed[index] = null;
        bool isUnsent = IsNew(actor);
        mChanges.RemoveAll(c => c.Actor == actor);
        if (!isUnsent) mChanges.Add(new PendingChange(ChangeKind.ActorRemoved, actor));
    }

    /// <summary>Gives an actor a component, or new data for the one it has.</summary>
    /// <param name="inline">True to give a new component a small number, which position messages use for it.</param>
    public Comp Set(Actor actor, string type, CompData data, string? id = null, bool inline = false)
    {
        id ??= actor.Id;
        if (actor.FindOneComp(type, id) is { } comp)
        {
            comp.Data = data;
            Touch(actor, comp);
            return comp;
        }
        // The removal of the old component needs a message of its own. In a single message, clients would add the new component first and then remove it.
        bool isRemovalUnsent = mChanges.Exists(c => c.Kind == ChangeKind.CompRemoved && c.Actor == actor && c.Comp!.Type == type && c.Comp.Id == id);
        if (isRemovalUnsent) Flush();
        comp = new Comp { Type = type, Id = id, Data = data };
        if (!actor.Comps.TryGetValue(type, out var ofType)) actor.Comps[type] = ofType = [];
        ofType[id] = comp;
        if (inline)
        {
            // The count is a free number, since components with a number stay as long as their actor.
            comp.Index = (sbyte)actor.IndexedComps.Count;
            actor.IndexedComps[comp.Index.Value] = comp;
        }
        mChanges.Add(new PendingChange(ChangeKind.CompAdded, actor, comp));
        return comp;
    }

    /// <summary>Notes that a component's data was changed in place, so that the next <see cref="Flush"/> sends it.</summary>
    public void Touch(Actor actor, Comp comp)
    {
        foreach (PendingChange c in mChanges)
        {
            bool isSentAnyway = c.Comp == comp || (c.Actor == actor && c.Kind == ChangeKind.ActorAdded);
            if (isSentAnyway) return;
        }
        mChanges.Add(new PendingChange(ChangeKind.CompChanged, actor, comp));
    }

    /// <summary>
    /// Changes a component's data in place. It is sent with the next <see cref="Flush"/>. Does nothing if the actor doesn't have the component.
    /// </summary>
    public void Change<T>(Actor actor, string type, Action<T> change, string? id = null) where T : class, CompData
    {
        if (actor.FindOneComp(type, id ?? actor.Id) is not { Data: T data } comp) return;
        change(data);
        Touch(actor, comp);
    }

    /// <summary>Removes a component from its actor. Does nothing if the actor doesn't have it.</summary>
    public void Drop(Actor actor, string type, string? id = null)
    {
        id ??= actor.Id;
        if (actor.FindOneComp(type, id) is not { } comp) return;
        actor.Comps[type].Remove(id);
        // Only a precaution: no component with a number is dropped before its actor is removed.
        if (comp.Index is { } index) actor.IndexedComps.Remove(index);
        bool isUnsent = mChanges.Exists(c => c.Kind == ChangeKind.CompAdded && c.Comp == comp);
        mChanges.RemoveAll(c => c.Comp == comp);
        if (!isUnsent && !IsNew(actor)) mChanges.Add(new PendingChange(ChangeKind.CompRemoved, actor, comp));
    }

    /// <summary>Whether the players don't know the actor yet.</summary>
    bool IsNew(Actor actor) => mChanges.Exists(c => c.Kind == ChangeKind.ActorAdded && c.Actor == actor);

    /// <summary>Sends all changes since the last message together.</summary>
    public void Flush()
    {
        if (mChanges.Count == 0) return;
        KeyValues difference = TakeDifference();
        send(difference);
    }

    /// <summary>The whole state. It has the form of an update in which all actors are new.</summary>
    public KeyValues Full() => new KeyValues(capacity: 1).PutObjects("n",
        State.Actors.Values.SelectMany(ofType => ofType.Values).Select(ActorObject));

    public static KeyValues CompObject(Comp comp, bool withData = true)
    {
        var o = new KeyValues(capacity: 4).PutUtf("t", comp.Type).PutUtf("i", comp.Id);
        if (comp.Index is { } index) o.PutByte("x", (byte)index);
        if (withData && comp.Data is not null) o.PutObject("d", comp.Data.ToSFS());
        return o;
    }

    KeyValues TakeDifference()
    {
        var added = new List<KeyValues>();
        var removed = new List<KeyValues>();
        var updated = new List<Actor>();
        foreach (PendingChange c in mChanges)
        {
            if (c.Kind == ChangeKind.ActorAdded) added.Add(ActorObject(c.Actor));
            else if (c.Kind == ChangeKind.ActorRemoved) removed.Add(new KeyValues(capacity: 2).PutUtf("t", c.Actor.Type).PutUtf("i", c.Actor.Id));
            else if (!updated.Contains(c.Actor) && !IsNew(c.Actor)) updated.Add(c.Actor); // one of its components has changed
        }
        var difference = new KeyValues(capacity: 3);
        if (added.Count > 0) difference.PutObjects("n", added);
        if (removed.Count > 0) difference.PutObjects("r", removed);
        if (updated.Count > 0) difference.PutObjects("u", updated.Select(DiffActorObject));
        mChanges.Clear();
        return difference;
    }

    KeyValues DiffActorObject(Actor actor)
    {
        var o = new KeyValues(capacity: 5).PutUtf("t", actor.Type).PutUtf("i", actor.Id);
        PutComps(o, "n", actor, ChangeKind.CompAdded);
        PutComps(o, "r", actor, ChangeKind.CompRemoved);
        PutComps(o, "u", actor, ChangeKind.CompChanged);
        return o;
    }

    void PutComps(KeyValues o, string key, Actor actor, ChangeKind kind)
    {
        List<KeyValues>? comps = null;
        foreach (PendingChange c in mChanges)
        {
            if (c.Kind != kind || c.Actor != actor) continue;
            comps ??= [];
            comps.Add(CompObject(c.Comp!, withData: kind != ChangeKind.CompRemoved));
        }
        if (comps is not null) o.PutObjects(key, comps);
    }

    static KeyValues ActorObject(Actor actor)
    {
        var o = new KeyValues(capacity: 4).PutUtf("t", actor.Type).PutUtf("i", actor.Id);
        if (actor.Index is { } index) o.PutByte("x", (byte)index);
        return o.PutObjects("c", actor.Comps.Values.SelectMany(ofType => ofType.Values).Select(c => CompObject(c)));
    }
}
