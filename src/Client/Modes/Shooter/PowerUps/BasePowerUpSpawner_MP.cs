using Client;
using Protocol.Rooms;

namespace PowerUpSlotSystem;

/// <summary>Creates the map's spawn points for power-ups, and a pick-up on each one that the room uses.</summary>
public sealed class BasePowerUpSpawner_MP : SpawnerWatch
{
    [Field] Template mPlace = null!;
    [Field] Template basePowerUpPrefab = null!;
    /// <summary>True if only pick-ups near the local player are enabled. No map uses this.</summary>
    [Field] bool proximityCheck;
    [Field] float proximityThreshold = 10;
    readonly Dictionary<string, BasePickablePowerUp_MP> spawnedPowerUps = [];
    List<Node> spawnPoints = [];
    Node? playerTransform;
    bool isBasePowerUpsSpawned;

    public void Initialise()
    {
        spawnPoints = GetSpawnPoints();
        if (Room.GetNumberOfSpawnPoints() == 0) return;
        SpawnBasePowerUps();
        MyPumbleWarsManager.Instance?.InitPowerupButtonOnReconnect();
    }

    public void SpawnBasePowerUp(int index, string id)
    {
        if (index < 0 || index >= spawnPoints.Count || spawnedPowerUps.ContainsKey(id)) return;
        var powerUp = basePowerUpPrefab.Make(spawnPoints[index]).Get<BasePickablePowerUp_MP>()!;
        spawnedPowerUps[id] = powerUp;
        powerUp.Initialise(id);
        powerUp.Activate();
    }

    /// <summary>Asks the room for the power-up of spawner 3. For developers.</summary>
    public void SendPowerUpPickedAction() => GameManager.GetInstance().SFS.SendPowerUpPickUpAction("3");

    /// <summary>Tells the room that the player uses the power-up in slot 4. For developers.</summary>
    public void SendPowerUpActivatedAction() => GameManager.GetInstance().SFS.SendPowerUpActivateAction("4");

    protected override void Begin() => Initialise();

    protected override void OnFrame()
    {
        if (!proximityCheck) return;
        playerTransform ??= MyPumbleWarsManager.Instance?.MainPlayerInputController?.Node;
        if (!playerTransform.IsAlive()) return;
        foreach (var powerUp in spawnedPowerUps.Values)
            powerUp.Enabled = Vector2.Distance(powerUp.Node.WorldPosition, playerTransform.WorldPosition) <= proximityThreshold;
    }

    protected override void OnSpawnerAdded(Actor spawner) => CheckAnSpawnRequiredBasePowerUps(spawner.GetTagData(), spawner.Id);

    protected override void OnSpawnerRemoved(string id)
    {
        if (spawnedPowerUps.Remove(id, out var powerUp) && powerUp.IsAlive()) powerUp.Node.Destroy();
    }

    List<Node> GetSpawnPoints() => PWPowerUpIdentifier.MakePlaces(Node, mPlace);

    int GetSpawnPointId(string tagId) => PWPowerUpIdentifier.IndexOfNode(spawnPoints, tagId);

    /// <summary>Creates the pick-ups of all spawners that the room already has. Does nothing the second time.</summary>
    void SpawnBasePowerUps()
    {
        if (isBasePowerUpsSpawned) return;
        isBasePowerUpsSpawned = true;
        foreach (var spawner in Room.GetAllPowerUpSpawners()) SpawnPickUpOf(spawner.GetTagData(), spawner.Id);
    }

    void CheckAnSpawnRequiredBasePowerUps(TagData? tagData, string actorId)
    {
        if (isBasePowerUpsSpawned) SpawnPickUpOf(tagData, actorId);
        else SpawnBasePowerUps(); // creates the pick-ups of all spawners, this one included
    }

    void SpawnPickUpOf(TagData? tagData, string actorId)
    {
        // A spawner can name its spawn point, as air drops in a battle royale do. Otherwise, its id is the number of the spawn point.
        string name = tagData?.tagId ?? "";
        int index = name.Length > 0 ? GetSpawnPointId(name) : PWPowerUpIdentifier.IndexOfNumber(actorId);
        SpawnBasePowerUp(index, actorId);
    }
}
