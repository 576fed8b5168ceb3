namespace Client;

/// <summary>Somebody is to appear there.</summary>
public sealed record PlayerSpawnEvent(Vector2 SpawnPoint);

/// <summary>Shows how the event bus works: who raises an event does not know who hears it.</summary>
public sealed class DemoEventListener : Component
{
    [Field] Template PlayerPrefab = null!;
    [Field] Vector2 PlayerSpawnPoint;

    protected override void OnEnabled() => EventManager.AddEventListener<PlayerSpawnEvent>(OnPlayerSpawn);
    protected override void OnDisabled() => EventManager.RemoveEventListener<PlayerSpawnEvent>(OnPlayerSpawn);

    public void Spawn(Vector2 spawnPoint) => PlayerPrefab.Make().WorldPosition = spawnPoint;

    public void TriggerEvent() => EventManager.TriggerEvent(new PlayerSpawnEvent(PlayerSpawnPoint));

    public void RemoveEvents() { }

    void OnPlayerSpawn(PlayerSpawnEvent told) => Spawn(told.SpawnPoint);
}
