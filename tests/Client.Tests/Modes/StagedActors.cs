using Protocol.Rooms;

namespace Client.Tests;

/// <summary>Puts actors and what they are made of into the room that the game believes to be in.</summary>
static class StagedActors
{
    static GameManager Game => GameManager.GetInstance();
    static State Room => Game.GameData.State!;

    public static Actor Add(string type, string id)
    {
        var actor = new Actor { Type = type, Id = new(id) };
        StateHelper.UpdateStateWithDiff(Room, new DiffState { NewActors = [actor] }, null);
        return actor;
    }

    public static void Give(Actor actor, string type, CompData data, string? id = null)
    {
        if (!actor.Comps.TryGetValue(type, out var known)) actor.Comps[type] = known = [];
        known[id ?? actor.Id] = new Comp { Type = type, Id = id ?? actor.Id, Data = data };
    }

    /// <summary>The room tells something new.</summary>
    public static void Change(string actorType, string actor, string type, CompData data, string? id = null) =>
        StateHelper.UpdateStateWithDiff(Room, new DiffState
        {
            UpdatedActors = [new DiffActor { Type = actorType, Id = actor, UpdatedComps = [new Comp { Type = type, Id = id ?? actor, Data = data }] }],
        }, Game.AcsEventsSystem);
}
