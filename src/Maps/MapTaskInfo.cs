namespace Maps;

/// <summary>The things that players can use on a map in one mode. Some things belong to a single mode.</summary>
public sealed class MapTaskInfo(MapLayout map, string mode)
{
    public TaskRoomData[] GameTasks { get; } = [.. map.Usables.Where(usable => usable.Only is null || usable.Only == mode)];
}
