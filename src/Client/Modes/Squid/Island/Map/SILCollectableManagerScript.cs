using Protocol.Rooms;

namespace Client;

/// <summary>Lays out the cookies and marbles that the room names, and takes away what somebody has.</summary>
public sealed class SILCollectableManagerScript : Component
{
    public const string kCookies = "si.cl.ck", kMarbles = "si.cl.mr";
    const float kStays = 1, kBeyondReach = 0.45f;

    [Field] Template mItem = null!;

    readonly Dictionary<int, SILCollectableItem> dicMapItems = [];

    /// <summary>What lies a little farther is felt already.</summary>
    static float maxRadiusForCollectable => MatchRules.Of<IslandRules>().Reach.Item + kBeyondReach;

    public static SILCollectableManagerScript? Instance { get; private set; }

    protected override void OnCreated() => Instance = this;

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    public void ReDrawMapItems()
    {
        foreach (var item in dicMapItems.Values) item.Node.Destroy();
        dicMapItems.Clear();
        SpawnCollectableItam();
    }

    void SpawnCollectableItam()
    {
        foreach (var item in GameManager.GetInstance().GameData.Game?.SquidIslandData?.Items ?? [])
        {
            var made = mItem.Make(Node).Get<SILCollectableItem>()!;
            made.Node.Position = SILSpawnPositionScript.GetMapItemPosByLocationId(item.LocationId);
            made.InitCollider(item);
            dicMapItems[item.LocationId] = made;
        }
    }

    /// <summary>Whoever took it is still seen to take it.</summary>
    public void HideItemByLocationId(int iLocId)
    {
        if (dicMapItems.TryGetValue(iLocId, out var item)) item.Schedule(item.Hide, kStays);
    }

    /// <summary>Others may have been busy while I heard nothing.</summary>
    public void RefreshItems()
    {
        foreach (var item in GameManager.GetInstance().GameData.Game?.SquidIslandData?.Items ?? [])
            if (item.Collected) dicMapItems.GetValueOrDefault(item.LocationId)?.Hide();
    }

    public void CollectNear(Vector2 middle)
    {
        float farthest = maxRadiusForCollectable;
        foreach (var item in dicMapItems.Values)
            if (Vector2.Distance(item.Node.WorldPosition, middle) is var distance && distance <= farthest) item.CollectSelf(distance);
    }
}
