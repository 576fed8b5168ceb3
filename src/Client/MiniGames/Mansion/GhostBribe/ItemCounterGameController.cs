namespace QZ_MiniTasks.GhostBribe;

/// <summary>Mini-game in which the player puts exactly the right amount into each of two bags or jars.</summary>
public sealed class ItemCounterGameController : QZMiniTaskBaseDetails
{
    const int kSpawnTries = 30;

    [Field] Template m_itemPrefab = null!;
    [Field] Node m_spawnRect = null!;
    [Field] Collider m_leftSinkBoundary = null!, m_rightSinkBoundary = null!;
    [Field] List<ItemCounterSinkArea> m_sinkAreaList = [];
    [Field] List<CounterItemDetail> m_ItemList = [];
    [Field] int m_minReqValue = 9, m_maxReqValue = 15;

    /// <summary>True if items stay where they are dropped, even outside the bags.</summary>
    [Field] bool m_canBePlacedAnywhere;

    public Node Pile => m_spawnRect;
    public bool CanBePlacedAnywhere => m_canBePlacedAnywhere;

    protected override void OnEnabled()
    {
        foreach (var sink in m_sinkAreaList) sink.InitializeCoinSinkArea(App.Random.Next(m_minReqValue, m_maxReqValue + 1));
        var takenPlaces = new List<Vector2>();
        foreach (var detail in m_ItemList)
            for (var i = 0; i < detail.SpawnCount; i++)
            {
                var coin = m_itemPrefab.Make(m_spawnRect);
                coin.Name = $"Item_{detail.ItemValue}___{i}";
                var place = FindFreePlace(takenPlaces);
                takenPlaces.Add(place);
                coin.Position = place;
                coin.Get<CounterItem>()!.InitializeCoin(this, detail);
            }
    }

    protected override void OnDisabled()
    {
        foreach (var coin in m_spawnRect.Children) coin.Destroy();
    }

    /// <summary>Returns the bag at a position, or null if there is none.</summary>
    public ItemCounterSinkArea? GetSinkArea(Vector2 point)
    {
        if (m_leftSinkBoundary.Contains(point)) return m_sinkAreaList[0];
        return m_rightSinkBoundary.Contains(point) ? m_sinkAreaList[1] : null;
    }

    /// <summary>Ends the hints at both bags.</summary>
    public void StopTextOutlineHighLight()
    {
        foreach (var sink in m_sinkAreaList) sink.StopTextOutlineHighLight();
    }

    public void CheckForTaskFinish()
    {
        if (m_sinkAreaList.All(sink => sink.mRequiredItemCount == 0)) Host.EndMiniTask(delay: 0.5f);
    }

    /// <summary>Tries some random positions in the pile, and returns the one that is farthest from all taken ones.</summary>
    Vector2 FindFreePlace(List<Vector2> taken)
    {
        var size = m_spawnRect.Rect!.Size;
        return Enumerable.Range(0, kSpawnTries).Select(_ => RandomPlace()).MaxBy(DistanceToNearest);

        Vector2 RandomPlace()
        {
            var share = new Vector2(App.Random.NextSingle(), App.Random.NextSingle());
            return (share - new Vector2(0.5f)) * size;
        }

        float DistanceToNearest(Vector2 at) => taken.Select(other => Vector2.Distance(at, other)).DefaultIfEmpty().Min();
    }
}
