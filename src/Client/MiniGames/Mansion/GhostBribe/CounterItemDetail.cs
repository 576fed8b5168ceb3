namespace QZ_MiniTasks.GhostBribe;

/// <summary>A number of equal items in the pile.</summary>
public sealed class CounterItemDetail
{
    public int ItemValue, SpawnCount;
    public ItemType ItemType;
    public Sprite ItemSprite = null!;
}
