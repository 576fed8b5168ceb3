namespace Protocol.Rooms;

/// <summary>Finds actors and components in a room. If there are none, the result is null or an empty list.</summary>
public static class StateExtensions
{
    public static Actor? FindOne(this State? state, string type, string? id) =>
        state is not null && id is not null && state.Actors.TryGetValue(type, out var ofType) ? ofType.GetValueOrDefault(id) : null;

    public static List<Actor> FindAll(this State? state, string type) =>
        state is not null && state.Actors.TryGetValue(type, out var ofType) ? [.. ofType.Values] : [];

    // Position messages contain indexes as signed bytes.
    public static Actor? FindOneByIndex(this State? state, int index) => state?.IndexedActors.GetValueOrDefault((sbyte)index);
    public static Comp? FindOneByIndex(this Actor? actor, int index) => actor?.IndexedComps.GetValueOrDefault((sbyte)index);

    public static Comp? FindOneComp(this Actor? actor, string type, string? id) =>
        actor is not null && id is not null && actor.Comps.TryGetValue(type, out var ofType) ? ofType.GetValueOrDefault(id) : null;

    /// <summary>Data of the component that has the same id as its actor. Components that are sent without an id get the actor's.</summary>
    public static T? FindOne<T>(this Actor? actor, string type) where T : class, CompData => actor.FindOne<T>(type, actor?.Id);

    public static T? FindOne<T>(this Actor? actor, string type, string? id) where T : class, CompData =>
        actor.FindOneComp(type, id)?.Data as T;

    /// <summary>Data of all components of a type, with null for data of another class. Returns null if there is no component of the type.</summary>
    public static List<T?>? FindAll<T>(this Actor? actor, string type) where T : class, CompData =>
        actor is not null && actor.Comps.TryGetValue(type, out var ofType) && ofType.Count > 0
            ? [.. ofType.Values.Select(c => c.Data as T)]
            : null;

    public static Dictionary<string, T>? FindAllWithId<T>(this Actor? actor, string type) where T : class, CompData
    {
        if (actor is null || !actor.Comps.TryGetValue(type, out var ofType) || ofType.Count == 0) return null;
        var found = new Dictionary<string, T>();
        foreach (var (id, comp) in ofType)
            if (comp.Data is T data) found[id] = data;
        return found;
    }

    public static void ReComputeCache(this State state, string? myPlayerShortId)
    {
        state.Cache = new StateCache
        {
            GameActor = state.FindOne(Types.GAME, Ids.GAME),
            MyPlayerActor = state.FindOne(Types.PLAYER, myPlayerShortId) ?? state.FindOne(Types.SPECTATOR, myPlayerShortId),
        };
        foreach (Actor player in state.FindAll(Types.PLAYER)) state.Cache.AllPlayers[player.Id] = player;
    }

    /// <summary>All players with whom the match began, including those who have left.</summary>
    public static List<Actor> MatchPlayers(this State? state) =>
        state.Members(state?.Cache?.GameActor.FindOne<Squad>(Types.SQUAD_COMP)?.Players);

    /// <summary>The players with these ids, including those who have left, each only once.</summary>
    public static List<Actor> Members(this State? state, IEnumerable<string>? ids)
    {
        var members = new List<Actor>();
        foreach (string id in ids ?? [])
        {
            Actor? player = state.FindOne(Types.PLAYER, id) ?? state.FindOne(Types.LEFT_PLAYER, id);
            if (player is not null && !members.Contains(player)) members.Add(player);
        }
        return members;
    }
}
