using Protocol.Rooms;

namespace Client.Tests;

/// <summary>Adds, changes and removes actors and their components in the state that the client has of its room.</summary>
static class StagedActors
{
    static GameManager Game => GameManager.GetInstance();
    static State Room => Game.GameData.State!;

    /// <summary>Adds an actor without components. Doesn't notify the listeners.</summary>
    public static Actor Add(string type, string id)
    {
        var actor = new Actor { Type = type, Id = new(id) };
        StateHelper.UpdateStateWithDiff(Room, new DiffState { NewActors = [actor] }, events: null);
        return actor;
    }

    /// <summary>Adds or replaces a component. Doesn't notify the listeners.</summary>
    public static void Give(Actor actor, string type, CompData data, string? id = null)
    {
        if (!actor.Comps.TryGetValue(type, out var known)) actor.Comps[type] = known = [];
        known[id ?? actor.Id] = new Comp { Type = type, Id = id ?? actor.Id, Data = data };
    }

    /// <summary>Adds an actor with these components and notifies the listeners.</summary>
    public static void Appear(string type, string id, params (string Type, CompData Data)[] parts)
    {
        var actor = new Actor { Type = type, Id = new(id) };
        foreach (var (part, data) in parts) Give(actor, part, data);
        StateHelper.UpdateStateWithDiff(Room, new DiffState { NewActors = [actor] }, Game.AcsEventsSystem);
    }

    public static void Vanish(string type, string id) =>
        StateHelper.UpdateStateWithDiff(Room, new DiffState { RemovedActors = [new DiffActor { Type = type, Id = id }] }, Game.AcsEventsSystem);

    /// <summary>Adds or updates one component and notifies the listeners.</summary>
    public static void Change(string actorType, string actor, string type, CompData data, string? id = null) =>
        ApplyChanges(Changed(actorType, actor, (type, id, data)));

    /// <summary>Applies several changes as one message of the room.</summary>
    public static void ApplyChanges(params DiffActor[] changes) =>
        StateHelper.UpdateStateWithDiff(Room, new DiffState { UpdatedActors = [.. changes] }, Game.AcsEventsSystem);

    /// <summary>Describes changes of an actor's components. A component without data is removed, any other is added or updated.</summary>
    public static DiffActor Changed(string actorType, string actor, params (string Type, string? Id, CompData? Data)[] parts)
    {
        var known = Room.FindOne(actorType, actor);
        var diff = new DiffActor { Type = actorType, Id = actor, NewComps = [], UpdatedComps = [], RemovedComps = [] };
        foreach (var (type, id, data) in parts)
        {
            var list = diff.UpdatedComps;
            if (data is null) list = diff.RemovedComps;
            else if (known.FindOneComp(type, id ?? actor) is null) list = diff.NewComps;
            list.Add(new Comp { Type = type, Id = id ?? actor, Data = data });
        }
        return diff;
    }
}
