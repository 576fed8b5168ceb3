using Protocol.Rooms;

namespace Client;

/// <summary>Creates the cookies and marbles on the island, and hides those that have been collected.</summary>
public sealed class SILCollectableManagerScript : Component
{
    public const string kCookies = "si.cl.ck", kMarbles = "si.cl.mr";
    const float kHideDelay = 1, kExtraReach = 0.45f;

    [Field] Template mItem = null!;

    readonly Dictionary<int, SILCollectableItem> dicMapItems = [];

    /// <summary>Distance within which items are checked. It is a little larger than the exact reach, which each item checks itself.</summary>
    static float maxRadiusForCollectable => MatchRules.Of<IslandRules>().Reach.Item + kExtraReach;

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

    /// <summary>Hides a collected item after a moment, so that its animation can be seen.</summary>
    public void HideItemByLocationId(int iLocId)
    {
        if (dicMapItems.TryGetValue(iLocId, out var item)) item.Schedule(item.Hide, kHideDelay);
    }

    /// <summary>Hides the items that others have collected while the player was disconnected.</summary>
    public void RefreshItems()
    {
        foreach (var item in GameManager.GetInstance().GameData.Game?.SquidIslandData?.Items ?? [])
            if (item.Collected) dicMapItems.GetValueOrDefault(item.LocationId)?.Hide();
    }

    public void CollectNear(Vector2 middle)
    {
        float farthest = maxRadiusForCollectable;
        foreach (var item in dicMapItems.Values)
        {
            float distance = Vector2.Distance(item.Node.WorldPosition, middle);
            if (distance <= farthest) item.CollectSelf(distance);
        }
    }
}
