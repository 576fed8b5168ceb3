using Client;
using Protocol.Rooms;

namespace PowerUpSlotSystem;

/// <summary>Lets power-ups fly out of opened boxes and knocked-out players.</summary>
public class PowerUpLootDrop_MP : SpawnerWatch
{
    const float kDropDelay = 0.25f, kJumpHeight = 1.2f;

    /// <summary>Distance in units that loot flies, by the tag of its source.</summary>
    static Dictionary<string, float> lootDropTagConfig => MatchRules.Of<RoyaleRules>().Loot.Flies;

    [Field] Pool objectPooler = null!;
    [Field] bool canSpawn = true;
    [Field] float animationDuration = 1;
    [Field] Ease easeMode = Ease.OutQuad;
    [Field] bool avoidObstacles;
    [Field] Layers avoidObstaclesLayerMask;
    [Field] float hitPointMargin = 0.5f;
    readonly Dictionary<string, PickablePowerUp_MP> spawnedPowerUps = [];
    float spawnRadius = 1;

    public static bool IsTagInConfig(string tag) => lootDropTagConfig.ContainsKey(tag);

    public void UpdateSpawnRadius(string tag) => spawnRadius = lootDropTagConfig[tag];

    /// <summary>Lets a power-up fly out from a centre that the room has sent, in thousandths of a unit.</summary>
    public void SpawnLoot(Center center, string id) => SpawnLoot(center.angle, center.x / 1000f, center.y / 1000f, id);

    /// <summary>Lets a power-up fly out from a centre, unless it has been dropped already.</summary>
    public void SpawnLoot(float angle, float centerX, float centerY, string id)
    {
        if (!canSpawn || spawnedPowerUps.ContainsKey(id)) return;
        var center = new Vector2(centerX, centerY);
        Node? powerUp = SpawnPowerUp(center);
        if (powerUp is null) return;
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(angle));
        var direction = new Vector2(cos, sin);
        float distance = spawnRadius;
        if (avoidObstacles && Physics.Ray(center, direction * distance, avoidObstaclesLayerMask) is { } wall)
            distance = MathF.Max(0, wall.Distance - hitPointMargin);
        InitPowerUp(id, powerUp);
        SpawnEffect(powerUp, center + direction * distance, id);
    }

    /// <summary>Drops power-ups with random ids, to test how they fly.</summary>
    public void SpawnRandom()
    {
        var here = Node.WorldPosition;
        for (int i = 0; i < 3; i++) SpawnLoot(App.Random.NextSingle() * 360, here.X, here.Y, $"{App.Random.Next(1, 1000)}");
    }

    public void ActivatePowerUp(string id) => spawnedPowerUps.GetValueOrDefault(id)?.Activate();

    protected virtual Node? SpawnPowerUp(Vector2 position)
    {
        if (objectPooler.Take() is not { } powerUp) return null;
        powerUp.WorldPosition = position;
        powerUp.Active = true;
        return powerUp;
    }

    protected override void Begin()
    {
        foreach (var spawner in Room.GetLootSpawners()) OnSpawnerAdded(spawner);
    }

    protected override void OnSpawnerAdded(Actor spawner)
    {
        if (spawner.GetTagData() is not { } tag || !IsTagInConfig(tag.tagId) || spawner.GetCenter() is not { } center) return;
        UpdateSpawnRadius(tag.tagId);
        SpawnLoot(center, spawner.Id);
    }

    protected override void OnSpawnerRemoved(string id)
    {
        if (!spawnedPowerUps.Remove(id, out var powerUp) || !powerUp.IsAlive()) return;
        Tween.StopAll(powerUp.Node);
        powerUp.AttemptToDestroy();
    }

    void InitPowerUp(string id, Node powerUp)
    {
        if (powerUp.Get<PickablePowerUp_MP>() is not { } pickable)
        {
            Log.Write($"{powerUp.Name} is dropped as loot, but cannot be picked up");
            return;
        }
        pickable.Reset();
        pickable.Initialise(id);
        spawnedPowerUps[id] = pickable;
    }

    /// <summary>Lets a power-up jump to the target, where players can then pick it up.</summary>
    void SpawnEffect(Node powerUp, Vector2 target, string id) =>
        powerUp.JumpTo(target, kJumpHeight, jumps: 1, animationDuration).With(easeMode).After(kDropDelay).OnEnd(() => ActivatePowerUp(id));
}
