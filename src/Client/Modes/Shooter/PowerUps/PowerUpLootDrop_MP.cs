using Client;
using Protocol.Rooms;

namespace PowerUpSlotSystem;

/// <summary>Gifts that fly out of opened boxes and out of those who fell.</summary>
public sealed class PowerUpLootDrop_MP : SpawnerWatch
{
    const float kWait = 0.25f, kJump = 1.2f;

    /// <summary>How far they fly, by where they come from.</summary>
    static readonly Dictionary<string, float> lootDropTagConfig = new() { ["lt"] = 1, ["lb"] = 2.5f };

    [Field] Pool objectPooler = null!;
    [Field] float animationDuration = 1;
    [Field] Layers avoidObstaclesLayerMask;
    [Field] float hitPointMargin = 0.5f;
    readonly Dictionary<string, PickablePowerUp_MP> spawnedPowerUps = [];

    public void SpawnLoot(Center told, float spawnRadius, string id)
    {
        if (spawnedPowerUps.ContainsKey(id) || objectPooler.Take()?.Get<PickablePowerUp_MP>() is not { } gift) return;
        var center = new Vector2(told.x, told.y) / 1000;
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(told.angle));
        var way = new Vector2(cos, sin) * spawnRadius;
        if (Physics.Ray(center, way, avoidObstaclesLayerMask) is { } wall) way *= MathF.Max(0, wall.Distance - hitPointMargin) / spawnRadius;
        (gift.Node.WorldPosition, gift.Node.Active) = (center, true);
        gift.Reset();
        gift.Initialise(id);
        spawnedPowerUps[id] = gift;
        gift.Node.JumpTo(center + way, kJump, 1, animationDuration).After(kWait).OnEnd(() => ActivatePowerUp(id));
    }

    public void ActivatePowerUp(string id) => spawnedPowerUps.GetValueOrDefault(id)?.Activate();

    protected override void OnSpawnerAdded(Actor spawner)
    {
        if (spawner.GetTagData() is { } tag && lootDropTagConfig.TryGetValue(tag.tagId, out float radius) && spawner.GetCenter() is { } center) SpawnLoot(center, radius, spawner.Id);
    }

    protected override void OnSpawnerRemoved(string id)
    {
        if (!spawnedPowerUps.Remove(id, out var gift) || !gift.IsAlive()) return;
        Tween.StopAll(gift.Node);
        gift.AttemptToDestroy();
    }
}
