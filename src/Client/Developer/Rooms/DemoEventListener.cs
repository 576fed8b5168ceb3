namespace Client;

/// <summary>Event that requests a new player at a position.</summary>
public sealed record PlayerSpawnEvent(Vector2 SpawnPoint);

/// <summary>Sample for the event bus: the code that raises an event does not know its listeners.</summary>
public sealed class DemoEventListener : Component
{
    [Field] Template PlayerPrefab = null!;
    [Field] Vector2 PlayerSpawnPoint;

    protected override void OnEnabled() => EventManager.AddEventListener<PlayerSpawnEvent>(OnPlayerSpawn);
    protected override void OnDisabled() => EventManager.RemoveEventListener<PlayerSpawnEvent>(OnPlayerSpawn);

    public void Spawn(Vector2 spawnPoint) => PlayerPrefab.Make().WorldPosition = spawnPoint;

    public void TriggerEvent() => EventManager.TriggerEvent(new PlayerSpawnEvent(PlayerSpawnPoint));

    /// <summary>Does nothing, since the listener is removed when the component is disabled.</summary>
    public void RemoveEvents() { }

    void OnPlayerSpawn(PlayerSpawnEvent e) => Spawn(e.SpawnPoint);
}
