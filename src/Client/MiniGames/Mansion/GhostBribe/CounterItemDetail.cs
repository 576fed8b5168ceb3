namespace QZ_MiniTasks.GhostBribe;

/// <summary>Some equal coins of the pile.</summary>
public sealed class CounterItemDetail
{
    public int ItemValue, SpawnCount;
    public ItemType ItemType;
    public Sprite ItemSprite = null!;
}
