namespace Maps;

/// <summary>What can be used on a map in one kind of match; each has things of its own.</summary>
public sealed class MapTaskInfo(MapLayout map, string mode)
{
    public TaskRoomData[] GameTasks { get; } = [.. map.Usables.Where(usable => usable.Only is null || usable.Only == mode)];
}
