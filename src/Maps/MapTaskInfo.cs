namespace Maps;

/// <summary>The objects that players can use on a map in one mode. Some of them exist only in that mode.</summary>
public sealed class MapTaskInfo(MapLayout map, string mode)
{
    public TaskRoomData[] GameTasks { get; } = [.. map.Usables.Where(usable => usable.Only is null || usable.Only == mode)];
}
