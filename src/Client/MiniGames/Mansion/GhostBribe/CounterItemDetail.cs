namespace QZ_MiniTasks.GhostBribe;

/// <summary>A kind of item in the pile, and how many there are of it.</summary>
public sealed class CounterItemDetail
{
    public int ItemValue, SpawnCount;
    public ItemType ItemType;
    public Sprite ItemSprite = null!;
}
