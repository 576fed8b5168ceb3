using Client;
using Protocol.Rooms;

namespace PowerUpSlotSystem;

/// <summary>Gifts that fly out of opened boxes and out of those who fell.</summary>
public class PowerUpLootDrop_MP : SpawnerWatch
{
    const float kWait = 0.25f, kJump = 1.2f;

    /// <summary>How far they fly, by where they come from.</summary>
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

    public void SpawnLoot(Center center, string id) => SpawnLoot(center.angle, center.x / 1000f, center.y / 1000f, id);

    /// <summary>One that lies there already does not fly again.</summary>
    public void SpawnLoot(float angle, float centerX, float centerY, string id)
    {
        var center = new Vector2(centerX, centerY);
        if (!canSpawn || spawnedPowerUps.ContainsKey(id) || SpawnPowerUp(center) is not { } gift) return;
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(angle));
        var (way, flies) = (new Vector2(cos, sin), spawnRadius);
        if (avoidObstacles && Physics.Ray(center, way * flies, avoidObstaclesLayerMask) is { } wall) flies = MathF.Max(0, wall.Distance - hitPointMargin);
        InitPowerUp(id, gift);
        SpawnEffect(gift, center + way * flies, id);
    }

    /// <summary>Three that the room knows nothing of, to see how they fly.</summary>
    public void SpawnRandom()
    {
        var here = Node.WorldPosition;
        for (int i = 0; i < 3; i++) SpawnLoot(App.Random.NextSingle() * 360, here.X, here.Y, $"{App.Random.Next(1, 1000)}");
    }

    public void ActivatePowerUp(string id) => spawnedPowerUps.GetValueOrDefault(id)?.Activate();

    protected virtual Node? SpawnPowerUp(Vector2 position)
    {
        if (objectPooler.Take() is not { } gift) return null;
        (gift.WorldPosition, gift.Active) = (position, true);
        return gift;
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
        if (!spawnedPowerUps.Remove(id, out var gift) || !gift.IsAlive()) return;
        Tween.StopAll(gift.Node);
        gift.AttemptToDestroy();
    }

    void InitPowerUp(string id, Node gift)
    {
        if (gift.Get<PickablePowerUp_MP>() is not { } pickable)
        {
            Log.Write($"{gift.Name} is dropped as loot, but cannot be picked up");
            return;
        }
        pickable.Reset();
        pickable.Initialise(id);
        spawnedPowerUps[id] = pickable;
    }

    void SpawnEffect(Node gift, Vector2 target, string id) =>
        gift.JumpTo(target, kJump, 1, animationDuration).With(easeMode).After(kWait).OnEnd(() => ActivatePowerUp(id));
}
