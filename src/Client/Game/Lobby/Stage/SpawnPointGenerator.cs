namespace Client;

/// <summary>Collects the spawn points of a lobby.</summary>
public sealed class SpawnPointGenerator : Component
{
    const string kSeats = "SpawnPoints";

    [Field] Node? defaultSpawnPoints;

    readonly List<Vector2> lobbySpawnPoints = [];
    Action<bool>? callBack;

    /// <summary>
    /// Collects the spawn points of a lobby. If the lobby has no node for them, the scene's default spawn points are used. If the node is empty, the spawn
    /// points that were collected last stay.
    /// </summary>
    public void SetSpawnPoints(Node? lobby)
    {
        if (lobby?.Find(kSeats) is not { } seats) SetDefaultSpawnPoints();
        else if (seats.Children is { Length: > 0 } places)
        {
            lobbySpawnPoints.Clear();
            lobbySpawnPoints.AddRange(places.Select(place => place.WorldPosition).Distinct());
        }
        callBack?.Invoke(true);
    }

    public void SetDefaultSpawnPoints()
    {
        lobbySpawnPoints.Clear();
        if (defaultSpawnPoints != null) lobbySpawnPoints.AddRange(defaultSpawnPoints.Below.Select(place => place.WorldPosition));
    }

    public Vector2[] GetSpawnPoints() => [.. lobbySpawnPoints];

    /// <summary>Sets what is called after each collection. Its argument is always true.</summary>
    public void SetCallBack(Action<bool>? action) => callBack = action;
}
