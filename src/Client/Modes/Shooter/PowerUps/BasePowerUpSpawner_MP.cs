using Client;
using Protocol.Rooms;

namespace PowerUpSlotSystem;

/// <summary>Lays a pad on every place where the map grows gifts, and keeps a pick-up on each that the room knows.</summary>
public sealed class BasePowerUpSpawner_MP : SpawnerWatch
{
    [Field] Template mPlace = null!;
    [Field] Template basePowerUpPrefab = null!;
    /// <summary>Only pick-ups near me follow the room. Not where bots of mine look for them all over the map.</summary>
    [Field] bool proximityCheck;
    [Field] float proximityThreshold = 10;
    readonly Dictionary<string, BasePickablePowerUp_MP> spawnedPowerUps = [];
    List<Node> spawnPoints = [];

    public void SpawnBasePowerUp(int index, string id)
    {
        if (index < 0 || index >= spawnPoints.Count || spawnedPowerUps.ContainsKey(id)) return;
        var gift = spawnedPowerUps[id] = basePowerUpPrefab.Make(spawnPoints[index]).Get<BasePickablePowerUp_MP>()!;
        gift.Initialise(id);
        gift.Activate();
    }

    protected override void OnFirstFrame()
    {
        spawnPoints = PWPowerUpIdentifier.MakePlaces(Node, mPlace);
        base.OnFirstFrame();
        if (spawnedPowerUps.Count > 0) MyPumbleWarsManager.Instance?.InitPowerupButtonOnReconnect();
    }

    protected override void OnFrame()
    {
        if (!proximityCheck || MyPumbleWarsManager.Instance?.MainPlayerInputController is not { } me || !me.IsAlive()) return;
        foreach (var gift in spawnedPowerUps.Values) gift.Enabled = Vector2.Distance(gift.Node.WorldPosition, me.Node.WorldPosition) <= proximityThreshold;
    }

    protected override void OnSpawnerAdded(Actor spawner) => SpawnBasePowerUp(PWPowerUpIdentifier.IndexOf(spawner, spawnPoints), spawner.Id);

    protected override void OnSpawnerRemoved(string id)
    {
        if (spawnedPowerUps.Remove(id, out var gift) && gift.IsAlive()) gift.Node.Destroy();
    }
}
