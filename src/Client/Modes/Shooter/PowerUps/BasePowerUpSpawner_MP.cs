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
    Node? playerTransform;
    int numberOfSpawnPoints;
    bool isBasePowerUpsSpawned;

    public void Initialise()
    {
        spawnPoints = GetSpawnPoints();
        numberOfSpawnPoints = Room.GetNumberOfSpawnPoints();
        if (numberOfSpawnPoints == 0) return;
        SpawnBasePowerUps(numberOfSpawnPoints);
        MyPumbleWarsManager.Instance?.InitPowerupButtonOnReconnect();
    }

    public void SpawnBasePowerUp(int index, string id)
    {
        if (index < 0 || index >= spawnPoints.Count || spawnedPowerUps.ContainsKey(id)) return;
        var gift = spawnedPowerUps[id] = basePowerUpPrefab.Make(spawnPoints[index]).Get<BasePickablePowerUp_MP>()!;
        gift.Initialise(id);
        gift.Activate();
    }

    /// <summary>Tells the room that I take what lies on the third place.</summary>
    public void SendPowerUpPickedAction() => GameManager.GetInstance().SFS.SendPowerUpPickUpAction("3");

    /// <summary>Tells the room that I use what my fourth slot holds.</summary>
    public void SendPowerUpActivatedAction() => GameManager.GetInstance().SFS.SendPowerUpActivateAction("4");

    protected override void Begin() => Initialise();

    protected override void OnFrame()
    {
        if (!proximityCheck) return;
        playerTransform ??= MyPumbleWarsManager.Instance?.MainPlayerInputController?.Node;
        if (!playerTransform.IsAlive()) return;
        foreach (var gift in spawnedPowerUps.Values)
            gift.Enabled = Vector2.Distance(gift.Node.WorldPosition, playerTransform.WorldPosition) <= proximityThreshold;
    }

    protected override void OnSpawnerAdded(Actor spawner) => CheckAnSpawnRequiredBasePowerUps(spawner.GetTagData(), spawner.Id);

    protected override void OnSpawnerRemoved(string id)
    {
        if (spawnedPowerUps.Remove(id, out var gift) && gift.IsAlive()) gift.Node.Destroy();
    }

    List<Node> GetSpawnPoints() => PWPowerUpIdentifier.MakePlaces(Node, mPlace);

    int GetSpawnPointId(string tagId) => PWPowerUpIdentifier.IndexOfNode(spawnPoints, tagId);

    void SpawnBasePowerUps(int count)
    {
        if (isBasePowerUpsSpawned) return;
        isBasePowerUpsSpawned = true;
        foreach (var spawner in Room.GetAllPowerUpSpawners().Take(count)) OnSpawnerAdded(spawner);
    }

    /// <summary>Each takes the room's own id: a count would give one id twice after a removal.</summary>
    void CheckAnSpawnRequiredBasePowerUps(TagData? tagData, string actorId)
    {
        numberOfSpawnPoints = Room.GetNumberOfSpawnPoints();
        if (!isBasePowerUpsSpawned) SpawnBasePowerUps(numberOfSpawnPoints);
        else SpawnBasePowerUp(tagData is { tagId.Length: > 0 } ? GetSpawnPointId(tagData.tagId) : PWPowerUpIdentifier.IndexOfNumber(actorId), actorId);
    }
}
