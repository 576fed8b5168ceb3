namespace QZ_MiniTasks.GhostBribe;

/// <summary>Count it out: both bags must hold exactly what they ask for.</summary>
public sealed class ItemCounterGameController : QZMiniTaskBaseDetails
{
    const int kTries = 30;

    [Field] Template m_itemPrefab = null!;
    [Field] Node m_spawnRect = null!;
    [Field] Collider m_leftSinkBoundary = null!, m_rightSinkBoundary = null!;
    [Field] List<ItemCounterSinkArea> m_sinkAreaList = [];
    [Field] List<CounterItemDetail> m_ItemList = [];
    [Field] int m_minReqValue = 9, m_maxReqValue = 15;

    /// <summary>Coins stay where they are dropped, also beside the bags.</summary>
    [Field] bool m_canBePlacedAnywhere;

    public Node Pile => m_spawnRect;
    public bool CanBePlacedAnywhere => m_canBePlacedAnywhere;

    protected override void OnEnabled()
    {
        foreach (var sink in m_sinkAreaList) sink.InitializeCoinSinkArea(App.Random.Next(m_minReqValue, m_maxReqValue + 1));
        var places = new List<Vector2>();
        foreach (var detail in m_ItemList)
            for (var i = 0; i < detail.SpawnCount; i++)
            {
                var coin = m_itemPrefab.Make(m_spawnRect);
                coin.Name = $"Item_{detail.ItemValue}___{i}";
                coin.Position = FreePlace(places);
                coin.Get<CounterItem>()!.InitializeCoin(this, detail);
            }
    }

    protected override void OnDisabled()
    {
        foreach (var coin in m_spawnRect.Children) coin.Destroy();
    }

    /// <summary>The bag at a point; null: back on the pile.</summary>
    public ItemCounterSinkArea? GetSinkArea(Vector2 point) =>
        m_leftSinkBoundary.Contains(point) ? m_sinkAreaList[0] : m_rightSinkBoundary.Contains(point) ? m_sinkAreaList[1] : null;

    public void StopTextOutlineHighLight()
    {
        foreach (var sink in m_sinkAreaList) sink.StopTextOutlineHighLight();
    }

    public void CheckForTaskFinish()
    {
        if (m_sinkAreaList.All(sink => sink.mRequiredItemCount == 0)) Host.EndMiniTask(0.5f);
    }

    /// <summary>Anywhere, but where no other coin hides it.</summary>
    Vector2 FreePlace(List<Vector2> taken)
    {
        var size = m_spawnRect.Rect!.Size;
        var tries = Enumerable.Range(0, kTries).Select(_ => (new Vector2(App.Random.NextSingle(), App.Random.NextSingle()) - new Vector2(0.5f)) * size);
        var place = tries.MaxBy(at => taken.Select(other => Vector2.Distance(at, other)).DefaultIfEmpty().Min());
        taken.Add(place);
        return place;
    }
}
