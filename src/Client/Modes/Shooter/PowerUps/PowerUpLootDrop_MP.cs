using Client;
using Protocol.Rooms;

namespace PowerUpSlotSystem;

/// <summary>Gifts that fly out of opened boxes and out of those who fell.</summary>
public sealed class PowerUpLootDrop_MP : Component
{
    const float kFlight = 1, kWait = 0.25f, kMargin = 0.5f;

    static readonly Dictionary<string, float> lootDropTagConfig = new() { ["lt"] = 1, ["lb"] = 2.5f };
    static readonly Layers sWalls = Layers.Of("World");

    [Field] Template mGift = null!;

    readonly Dictionary<string, PickablePowerUp_MP> spawnedPowerUps = [];

    static State? Room => GameManager.GetInstance().GameData.State;

    protected override void OnFirstFrame()
    {
        foreach (Actor spawner in Room.GetLootSpawners()) Spawn(spawner);
    }

    protected override void OnEnabled()
    {
        EventManager.AddEventListener<ActorAddedEventArgs>(OnActorAdded);
        EventManager.AddEventListener<ActorRemovedEventArgs>(OnActorRemoved);
    }

    protected override void OnDisabled()
    {
        EventManager.RemoveEventListener<ActorAddedEventArgs>(OnActorAdded);
        EventManager.RemoveEventListener<ActorRemovedEventArgs>(OnActorRemoved);
    }

    void OnActorAdded(ActorAddedEventArgs e)
    {
        if (e.ActorAdded.Type == Types.SPAWNER) Spawn(e.ActorAdded);
    }

    void OnActorRemoved(ActorRemovedEventArgs e)
    {
        if (!spawnedPowerUps.Remove(e.ActorRemoved.Id, out var gift) || !gift.IsAlive()) return;
        gift.Reset();
        gift.Node.Destroy(0.1f);
    }

    void Spawn(Actor spawner)
    {
        // the room may tell of the same one twice
        if (spawnedPowerUps.ContainsKey(spawner.Id) || spawner.GetTagData() is not { } tag || spawner.GetPowerUpSpawner() is null) return;
        if (!lootDropTagConfig.TryGetValue(tag.tagId, out float radius) || spawner.GetCenter() is not { } told) return;
        var center = new Vector2(told.x, told.y) / 1000;
        var (sin, cos) = MathF.SinCos(told.angle * MathF.PI / 180);
        var way = new Vector2(cos, sin) * radius;
        if (Physics.Ray(center, way, sWalls) is { } wall) way *= MathF.Max(0, wall.Distance - kMargin) / radius;

        var gift = mGift.Make(Node).Get<PickablePowerUp_MP>()!;
        spawnedPowerUps[spawner.Id] = gift;
        gift.Node.WorldPosition = center;
        gift.Initialise(spawner.Id);
        gift.DisablePicker();
        var end = Node.ToLocal(center + way);
        gift.Node.JumpTo(end, 1.2f, 1, kFlight).After(kWait).OnEnd(gift.Activate);
    }
}
